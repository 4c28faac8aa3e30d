/*
 * Keeps the records of the player's hunt, answers questions about them and starts its fights. Load
 * merges incoming records into the queue and then raises onValueChanged, from which screens
 * redraw. The lookups return the first match in queue order, or null. A fight begins with a
 * request, and its reply is turned into a battle in which both crews keep their wounds.
 */
#include "features/sidemodes/hunting/Port_Hunt.h"

#include "battle/objects/FightDataVo.h"
#include "battle/results/questions.h"
#include "battle/session/FightStartPve.h"
#include "battle/session/GameInfo.h"
#include "data/columns.h"
#include "data/heroes/User_pet.h"
#include "data/player/UserPort.h"
#include "data/player/VipPort.h"
#include "engine/core/answer.h"
#include "features/sidemodes/field/rivals.h"
#include "framework/PortLine.h"

namespace sidemodes {

DESCRIBE("zelq.ui.port.hunt.Port_Hunt", Port_Hunt, void, Load, LoadNum);
PORT(Port_Hunt, {197, "user_experience_hunt", "Load"}, {198, "user_experience_hunt_num", "LoadNum"}).released();

// Answers 0 when no stage is open.
static const Answer tellsChapter{openHuntChapter, [] { return hunt()->GetIsOpenByAll() ? hunt()->GetIsOpenByAll()->chapter : 0; }};

using Record = const User_experience_hunt&;

void Port_Hunt::Load(const Json& json) {
  // Reads and lowers the flag in one step, so only the first load after a reset empties the queue.
  // Later loads merge into it.
  if (std::exchange(isRefresh, false)) queue.clear();
  queue.merge(json);
  onValueChanged();
}

Port_Hunt::Stage Port_Hunt::GetUserByBaseID(int ehid) const {
  return first([&](Record stage) { return stage.ehid == ehid; });
}
Port_Hunt::Stage Port_Hunt::GetUserBychapter(int chapter) const {
  return first([&](Record stage) { return stage.chapter == chapter; });
}
Port_Hunt::Stage Port_Hunt::GetIsOpenByAll() const {
  return first([](Record stage) { return stage.isopen == 1; });
}
// Ignores isopen, so the stage found may not be open yet. GetUserHuntByOpen asks for both.
Port_Hunt::Stage Port_Hunt::GetUserByPass() const {
  return first([](Record stage) { return stage.ispass == 0; });
}
Port_Hunt::Stage Port_Hunt::GetUserHuntByOpen() const {
  return first([](Record stage) { return stage.ispass == 0 && stage.isopen == 1; });
}
Port_Hunt::Stage Port_Hunt::GetUserHuntByLast(int chapter) const {
  Stage last;
  for (const Stage stage : queue)
    if (stage->chapter == chapter) last = stage;
  return last;
}
bool Port_Hunt::GetIsFightBychapter(int chapter) const {
  return bool(first([&](Record stage) { return stage.chapter == chapter && stage.isopen == 1; }));
}
bool Port_Hunt::hasFullBox(int chapter) const {
  return bool(first([&](Record stage) { return stage.chapter == chapter && stage.ispass && !stage.isget; }));
}

// Takes the last matching row in table order without comparing seq, so it relies on the table
// listing a chapter's stages in order. Null for a chapter without rows.
Ref<Base_experience_hunt> Port_Hunt::Get_seq_Last(int chapter) {
  Ref<Base_experience_hunt> last;
  for (const Ref<Base_experience_hunt> row : Base_experience_hunt::table.all())
    if (row->chapter == chapter) last = row;
  return last;
}

bool Port_Hunt::isChapterLocked(const Base_experience_hunt& firstStage) const {
  // An open_chapter of 0 means that no earlier chapter is required.
  if (firstStage.open_chapter == 0) return false;
  // With a record for this chapter, the test is milder: it looks at the first record of the
  // required chapter, and if there is none the chapter stays open.
  if (GetUserByBaseID(firstStage.id)) {
    const Stage before = GetUserBychapter(firstStage.open_chapter);
    return before && (before->history_pass != 1 || loadedPlayer()->lv < firstStage.open_lv);
  }
  // Without a record, the last stage of the required chapter must have one, with history_pass 1.
  const Ref<Base_experience_hunt> last = Get_seq_Last(firstStage.open_chapter);
  const Stage before = last ? GetUserByBaseID(last->id) : nullptr;
  return !before || before->history_pass != 1;
}

// Finds the first row that isn't passed or has no record, and goes back to the start of its group
// of five: index 7 gives 7 - 2 = 5. If all are passed it gives the last index, which is -1 for an
// empty list.
int Port_Hunt::indexJump(const std::vector<Ref<Base_experience_hunt>>& rows) const {
  constexpr int group = 5;
  for (int i = 0; i < std::ssize(rows); ++i)
    if (const Stage stage = GetUserByBaseID(rows[size_t(i)]->id); !stage || !stage->ispass) return i - i % group;
  return int(rows.size()) - 1;
}

// Never negative: an allowance of 3 with 5 used gives 0.
int Port_Hunt::resetsLeft() const { return std::max(0, VipPort::GetCurrLvBase()->hunt - userExperienceHuntNum->num); }

story::AttemptOffer Port_Hunt::resetsOnSale(Callback<> onSuccess) const {
  return {.costType = 11,
          .bought = [] { return hunt()->userExperienceHuntNum->buy_num; },
          .hasAttempts = resetsLeft() > 0,
          .onSuccess = onSuccess,
          .title = "Purse/moreResets"};
}

// --- the fight

namespace {

// Both crews fight with the life that they have left, without the fallen. A wagon starts with the average life of its crew.
class FightStartWoundedHunt : public FightStartHunt {
 public:
  std::map<int, User_experience_hunt::Left> opponents;

  // The order matters. The lives are written into the heroes first, because muster reads them
  // there to drop the fallen and work out the averages. The base class then loads the scene with
  // the reduced crews.
  void LoadBattleScene() override {
    for (const PetPosTower& place : petpostower)
      if (place.pet) place.pet->hpPercent = pieceOf(place.pet->hunt_blood, 0, '|');
    for (const PetPosTower& place : enemypetpostower)
      if (place.pet && opponents.contains(place.pet->pid)) place.pet->hpPercent = write(opponents[place.pet->pid].hpPercent).text();
    ownLife = muster(petpostower);
    otherLife = muster(enemypetpostower);
    FightStartHunt::LoadBattleScene();
    for (const PetPosTower& place : petpostower)
      if (place.pet) place.pet->hpPercent = "";  // wounds count only in the hunt
  }
  void SetSiegeCarHP() override {
    GameInfo::mine().car->carriedLife = ownLife;
    GameInfo::theirs().car->carriedLife = otherLife;
  }

 private:
  // Removes the fallen and returns the average life of the others as a fraction: 100, 50 and 0
  // percent give (1 + 0.5) / 2 = 0.75. Places without a hero stay and don't count. With nobody
  // alive the result is 1.
  static float muster(std::vector<PetPosTower>& crew) {
    float life = 0, living = 0;
    std::erase_if(crew, [&](const PetPosTower& place) {
      if (!place.pet) return false;
      // An empty text means unhurt.
      const float left = place.pet->hpPercent.empty() ? 1 : as<float>(place.pet->hpPercent) / 100;
      if (left <= 0) {
        // Cleared here because the clean-up after loading runs over the crew and no longer finds a
        // removed hero.
        place.pet->hpPercent = "";
        return true;
      }
      life += left;
      ++living;
      return false;
    });
    return living > 0 ? life / living : 1;
  }
  float ownLife = 1, otherLife = 1;
};
DESCRIBE("FightStartWoundedHunt", FightStartWoundedHunt, FightStartHunt);

const AddMode woundedHunt{{.descriptor = "FightStartWoundedHunt", .type = FightStartTypeEnum::Hunt, .type2 = FightStartTypeEnum::PVP}};

}  // namespace

void Port_Hunt::fight(const Stage& stage) {
  // The callback holds its own reference to the stage, which therefore lives until the reply even
  // if a reset empties the queue.
  api(this, "ExperienceHunt.startFight", {{"ehid", stage->ehid}}, [stage](const Json& reply) {
    const Ref<Base_experience_hunt> row = Base_experience_hunt::table.find(stage->ehid);
    if (!row) return;
    const auto fight = make<FightStartWoundedHunt>();
    fight->name = row->name;
    fight->conditionInfo = row->conditionInfo;
    fight->battleData = row->battleData;
    fight->hId = stage->ehid;
    // Must be filled before the battle loads, since LoadBattleScene takes the opponents' wounds
    // from it by pid.
    fight->opponents = stage->OpponentDic();
    takeOpponent(*fight, reply["players"], row->backgroundPic);
    GameInfo::LoadBattleScene(fight);
  });
}

}  // namespace sidemodes
