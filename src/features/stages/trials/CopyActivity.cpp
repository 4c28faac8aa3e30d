// The stages of the running activities. Each activity has a short chain of them, which share a few attempts a day.
#include "battle/session/launch.h"
#include "data/heroes/Port_Formation.h"
#include "data/player/UserPort.h"
#include "data/stages/Port_copy.h"
#include "data/stages/Port_copyActivity.h"
#include "features/stages/enemies.h"
#include "features/stages/trials/hub.h"
#include "stage/persons/HeroModel.h"
#include "ui/blocks/needs.h"
#include "ui/screens.h"
#include "ui/stages/StarGoals.h"

using namespace story;

namespace {

// Null for a stage that the player has not reached. lockOf takes the mere presence of a record as
// the sign that the stage is open.
Ref<User_copyActivity> recordOf(const Base_copyActivity& row) { return port<Port_copyActivity>()->GetCopyBuyID(row.id); }

// Attempts are counted by part, so the stages of one activity draw on the same number. No record
// counts as none left.
int attemptsLeft(const Base_copyActivity& row) {
  const Ref<User_copyActNum> count = port<Port_copyActivity>()->GetCopyNumBuyChapter(row.part);
  return count ? count->num : 0;
}

// Returns why the stage is closed, or nothing if it is open.
std::string lockOf(const Base_copyActivity& row) {
  if (loadedPlayer()->lv < row.openLv) return say("Open/atLevel", row.openLv);
  const Ref<Base_copyActivity> before = Base_copyActivity::table.first("nextPass=?", {row.id});
  return recordOf(row) ? "" : before ? say("Stage/winFirst", before->name) : say("Battle/notReached");
}

class CopyActivityCell : public UIDataController<Base_copyActivity> {
 public:
  Ref<Text> txtName, txtChapter;
  Ref<Stars> stars;
  Ref<SceneObject> obj_lock;

  // The stars are hidden while the stage is closed. An open stage without stars shows three empty
  // ones.
  void UpdateUI() override {
    const Ref<User_copyActivity> mine = recordOf(*Data());
    const bool isOpen = lockOf(*Data()).empty();
    setText(txtName, Data()->name);
    setText(txtChapter, format("{0} {1}", Data()->chapterName, Data()->pass));
    show(obj_lock, !isOpen);
    show(stars, isOpen);
    stars->most = 3;
    stars->have = mine ? mine->starNum : 0;
  }
};

class CopyActivity : public DataListController<CopyActivityCell> {
 public:
  Ref<HeroModelEnemy> leader;
  Ref<Text> txtName, txt_story, txt_lv, txtAttempts, txtAction;
  Ref<StarMissionTip> missionTip;
  Ref<CellItemList> itemView;

  void OnBeforeShow() override;
  void renew() override { Reload(), choose(chosen); }
  void OnChosen(const Ref<Base_copyActivity>& row) override;
  void OnClickFight();

 private:
  // Reads stage without a check, so it must not be called before a stage is chosen.
  std::string whyNotToFight() const;
  // The chosen stage, set by OnChosen; null when there is none.
  Ref<Base_copyActivity> stage;
};

}  // namespace

DESCRIBE("CopyActivityCell", CopyActivityCell, UIDataController<Base_copyActivity>, txtName, txtChapter, stars, obj_lock);
DESCRIBE("CopyActivity", CopyActivity, DataListController<CopyActivityCell>, leader, txtName, txt_story, txt_lv, missionTip, itemView,
         txtAttempts, txtAction, OnClickFight);

// After a fight, the furthest stage of the same activity is chosen.
void CopyActivity::OnBeforeShow() {
  backLeadsToHub(*this);
  // The lock, the attempts and the crew are checked here, ahead of the fight button's handler,
  // which is why OnClickFight itself looks only at the provisions. With no stage chosen there is
  // no reason to give, and OnClickFight returns by itself.
  needs("OnClickFight", this, [this](bool tell) {
    const std::string why = stage ? whyNotToFight() : "";
    return (why.empty() || unmet(tell, why)) && hasCrew(tell);
  });
  SetList(Base_copyActivity::table.all(),
          [](const Base_copyActivity& row) { return port<Port_copyActivity>()->isOpenChapterID(row.part); });
  Reload();
  if (dataList.empty()) return;
  // After a fight the page receives the record that was fought. Opened in the ordinary way it has
  // none, and the activity of the first row is taken.
  const Ref<User_copyActivity> fought = GetPinelineData().as<User_copyActivity>();
  const int chapter = fought ? fought->chapter : dataList[0]->part;
  int furthest = 0;
  // The last open row of the activity wins. If its rows are 3 to 5 and row 5 is closed, furthest
  // is 4. If none is open it stays 0, the first row of the whole list.
  for (int i = 0; i < itemCount(); ++i)
    if (const Base_copyActivity& row = *dataList[size_t(i)]; row.part == chapter && lockOf(row).empty()) furthest = i;
  choose(furthest);
  tbView->showItem(furthest);
}

// The stage is stored before the check for null, so an empty choice also clears the old one and
// the fight button does nothing.
void CopyActivity::OnChosen(const Ref<Base_copyActivity>& row) {
  stage = row;
  if (!row) return;
  const Ref<User_copyActivity> mine = recordOf(*row);
  const std::vector<Ref<FightEnemy>> foes = Port_copyActivity::GetEnemysInCopy(*row);
  // The stage's last group of enemies provides the leader on show.
  leader->Data(foes.empty() ? nullptr : firstEnemy(text(foes.back()->eid)));
  setText(txtName, row->name);
  setText(txt_story, row->story);
  setText(txt_lv, say("Stage/advisedPower", shortNumber(row->fightAdvice)));
  // A stage without a record still shows its goals, with an empty list for their state.
  missionTip->setData({row->listStarMission(), mine ? mine->starMissionStatus : std::vector<std::string>()});
  showPrizes(itemView, row->awardShow);
  setText(txtAttempts, say("Popups/attempts", attemptsLeft(*row)));
  setText(txtAction, text(row->needAction));
}

// The lock is reported before the attempts: a closed stage gives its own reason even when no
// attempts are left.
std::string CopyActivity::whyNotToFight() const {
  if (const std::string lock = lockOf(*stage); !lock.empty()) return lock;
  return attemptsLeft(*stage) <= 0 ? say("Stage/noAttempts") : "";
}

void CopyActivity::OnClickFight() {
  if (!stage) return;
  // Too few provisions end the click here, before the server is asked for a fight.
  if (loadedPlayer()->action < stage->needAction) {
    offerProvisions();
    return tip()->ViewSys(say("Purse/fewProvisions"));
  }
  // The record is taken at the click and kept in the callback, so the battle belongs to the stage
  // chosen then, even if the choice changes before the reply.
  const auto begin = [mine = recordOf(*stage)](const Json& reply) {
    // Comes before the scene is loaded.
    registerRoleForFight();
    BattleLaunch::LoadBattleScene(mine, as<int>(reply["FT"]));
  };
  Port_copyActivity::GoFightApi(stage->id, {this, begin});
}
