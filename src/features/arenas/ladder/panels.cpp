/*
 * Turns ladder data into what the rows and panels display. An opponent's row draws the team at a
 * size that fits the row and passes taps out through callbacks. Past fights arrive as
 * comma-separated text, are parsed into records and then become Duel rows, while the best places
 * are requested each time their panel opens.
 */
#include "features/arenas/ladder/panels.h"

#include "data/heroes/HeroTables.h"
#include "data/heroes/User_pet.h"
#include "data/player/UserPort.h"
#include "data/player/faces.h"
#include "net/api.h"
#include "services/Language.h"

namespace arenas {

DESCRIBE("zelq.ui.ladder.LadderPlayerChallenge", LadderPlayerChallenge, void, medal, txtName, fight, heroes, btnSweep, objSelect,
         onClickCell, sweep);
DESCRIBE("zelq.ui.ladder.LadderFightRecordVo", LadderFightRecordVo, void, id, uid, time, dressid, avatar);
DESCRIBE("zelq.ui.ladder.LadderFightRecordController", LadderFightRecordController, void, view, text_nonRecord, onClickClose);
DESCRIBE("zelq.ui.ladder.LadderFightRank", LadderFightRank, void, ranks, OnClose);

// --- an opponent

void LadderPlayerChallenge::UpdateUI() {
  const LadderPlayerChallengeVo& opponent = *Data();
  medal->rank = opponent.rank;
  setName(txtName, opponent.name);
  setText(fight, shortNumber(opponent.fight));
  show(btnSweep, opponent.isLowChallenge);
  show(objSelect, opponent.isSelect);

  std::vector<std::string> crew;
  // Each hero becomes an item code with a count of one: pid 12 gives "p_12:1".
  for (const Ref<User_pet> hero : opponent.pets) crew.push_back("p_" + text(hero->pid) + ":1");
  heroes->isShowNum = heroes->isShowStar = false;
  heroes->OnClickCell = {this, [this] { onClickCell(); }};
  heroes->setData(join(crew));
  constexpr float room = 350, gap = 6, largest = 64;  // room: the width for up to eight heroes
  // Icons and the gaps between them share the width. Five heroes would get 65.2 each and are held
  // to 64; eight get 356 / 8 - 6 = 38.5. Counting an empty team as one avoids a division by zero.
  const float side = std::min(largest, (room + gap) / float(std::max<size_t>(crew.size(), 1)) - gap);
  for (size_t i = 0; i < heroes->commList.size(); ++i)
    if (const Ref<Cell> icon = heroes->commList[i]->object().get<Cell>()) {
      icon->side = side;
      // Icons and pets are matched by index, so the cells must keep the order of the codes and
      // must not outnumber the pets.
      icon->level = text(opponent.pets[i]->lv);
      icon->flip = true;
    }
}

// --- past fights

void LadderFightRecordVo::setData(const Json& data) {
  fill(*this, data);
  if (!data.has("content")) return;
  std::vector<std::string> fields = splitAll(data["content"].text(), ",");
  const auto number = [&](size_t index) { return as<int>(Json(fields[index])); };
  // The ninth field has to be read before the resize below cuts it off. Without it fightBeforeRank
  // stays -1.
  if (fields.size() == 9) fightBeforeRank = number(8);
  // Short text is padded with empty fields, so the fixed indexes below always exist.
  fields.resize(8);
  fightResult = fields[0];
  pid = number(1);
  name = fields[2];
  _lv = number(3);
  fight = number(4);
  grow = number(5);
  rank = number(6);
  isRaids = number(7);
}

// For a raid the player's current level stands in for the recorded one.
int LadderFightRecordVo::lv() const { return isRaids ? loadedPlayer()->lv : _lv; }

std::string LadderFightRecordVo::RankChange() const {
  if (fightBeforeRank == -1) return "error";
  // A smaller number is a better place, so a rise in the number is "Down".
  return rank > fightBeforeRank ? "Down" : rank == fightBeforeRank ? "Level" : "Up";
}

Duel LadderFightRecordVo::shown() const {
  // The icon comes from the second part of dressid. If there is no such part, or no icon is found
  // for it, the avatar's head is used below.
  const std::string dressed = split(dressid).size() > 1 ? HeroTables::GetDressIconByDressID(pid, numberOf(dressid, 1)) : "";
  const std::string change = RankChange();
  return {.result = Duel::resultOf(as<int>(Json(fightResult), -1)),
          .picture = dressed.empty() ? headOf(avatar) : "icon/head/" + dressed,
          .name = name,
          .detail = say("Ranking/lv") + text(lv()),
          .outcome = say("Ranking/rank", rank),
          .trend = (change == "Up") - (change == "Down"),
          .time = Func::formationLastDay(time)};
}

// There are three cases: null shows the waiting text, a reply with only noRecord shows that there
// were no fights, and a reply with a record fills the list.
void LadderFightRecordController::setData(const Json& reply) {
  setText(text_nonRecord, reply.isNull()                                  ? say("Popups/noRecords")
                          : !reply.has("record") && reply.has("noRecord") ? say("Arena/noFights")
                                                                          : "");
  show(view, reply.has("record"));
  // A null reply goes on and draws zero rows, which clears the old ones. Any other reply without a
  // record stops here, with the list already hidden.
  if (!reply.isNull() && !reply.has("record")) return;
  std::vector<Duel> duels;
  for (const Json& each : reply["record"].items()) {
    LadderFightRecordVo record;
    record.setData(each);
    duels.push_back(record.shown());
  }
  showList<DuelRow>(view, duels, GiveData(), true);
}

// --- the best places

void LadderFightRank::OnEnterShow() {
  object().setActive(true);
  api(this, "Ranking.getRanking", {{"type", "Pk"}}, &LadderFightRank::ServerCb);
}

void LadderFightRank::ServerCb(const Json& reply) {
  read(reply["awardTime"], endTime);
  std::vector<Standing> rows;
  for (const Json& each : reply["ranking"].items())
    rows.push_back({.rank = int(rows.size()) + 1,
                    .name = each["name"].text(),
                    .detail = say("Ranking/lv") + each["lv"].text(),
                    .picture = headInRanking(as<int>(each["avatar"])),
                    .score = shortNumber(as<double>(each["fight"])),
                    .caption = say("Arena/power"),
                    .own = each["uid"] == loadedPlayer()->uid});
  ranks->show(rows);
}

}  // namespace arenas
