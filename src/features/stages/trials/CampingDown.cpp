// Camp raids: a ladder of stages, fought one after the other and swept once they are won.
#include "data/heroes/PetPort.h"
#include "data/player/UserPort.h"
#include "features/stages/enemies.h"
#include "features/stages/trials/Port_experience.h"
#include "features/stages/trials/hub.h"
#include "net/api.h"
#include "stage/persons/HeroModel.h"
#include "ui/screens.h"

using namespace story;

namespace {

// A stage on the ladder. It can be closed by the player's level or by its own isLock, and only the
// first of these shows the level needed, in place of the stage's power. Either one covers the
// prizes with the lock.
class CampingDownSelectCell : public UIDataController<ExperienceSelectCellVo> {
 public:
  Ref<Text> txt_title, txt_fight, txt_openlv;
  Ref<SceneObject> obj_lock;
  Ref<CellItemList> itemList;

  void UpdateUI() override {
    const Base_experience& row = *Data()->baseData;
    const bool tooYoung = loadedPlayer()->lv < row.open_lv, isLocked = tooYoung || Data()->isLock;
    setText(txt_title, row.name);
    setText(txt_fight, tooYoung ? "" : say(60015, shortNumber(row.fight)));
    setText(txt_openlv, tooYoung ? say(38502, row.open_lv) : "");
    show(obj_lock, isLocked);
    show(itemList, !isLocked);
    showPrizes(itemList, row.awardShow);
  }
};

class CampingDownFormationCell : public UIDataController<ExperienceFormationCellVo> {
 public:
  Ref<CommonCell> cell;
  void UpdateUI() override {
    // A place whose pid belongs to none of the player's heroes is drawn empty.
    if (const Ref<User_pet> hero = port<PetPort>()->GetUserPetPID(Data()->pid)) cell->Data(make<CommonCellData>(hero));
    else cell->setNormal();
  }
};

class CampingDownController_p2d : public DataListController<CampingDownSelectCell> {
 public:
  Ref<HeroModelEnemy> sentry;
  std::vector<Ref<CampingDownFormationCell>> cells_formation;
  Ref<Text> txt_leastTime, txt_fightPower, txt_sweepcost;
  Ref<Button> obj_sweep;
  // The kind of trial by which the ladder, the attempts and the sweep cost are looked up.
  int etype = int(ExperienceType::GoldDown);

  void OnBeforeShow() override;
  void OnChosen(const Ref<ExperienceSelectCellVo>& stage) override;
  void OnClickFight();
  void OnClickBtnSweep();
  void OnClickAddNum() { offerAttempts(attemptsLeft() > 0); }

 private:
  int attemptsLeft() const { return port<Port_experience>()->GetLeastNumByType(etype); }
  // isNum tells whether attempts are left. The plus button passes the real state, while a refused
  // fight or sweep passes false.
  void offerAttempts(bool isNum) {
    port<Port_experience>()->BuyNumTip(etype, {this, &CampingDownController_p2d::UpdateUILeastTime}, isNum);
  }
  void OnDataReturn();
  void UpdateUILeastTime() { setText(txt_leastTime, say(38503, attemptsLeft())); }
  void UpdateFormation();
  // The id of the chosen stage, not its index, so the choice survives a new list. -1 means that
  // none is chosen.
  int selectID = -1;
};

}  // namespace

using Camps = CampingDownController_p2d;
DESCRIBE("zelq.ui.campingdown.CampingDownSelectCell", CampingDownSelectCell, UIDataController<ExperienceSelectCellVo>, txt_title, txt_fight,
         txt_openlv, itemList, obj_lock);
DESCRIBE("zelq.ui.campingdown.CampingDownFormationCell", CampingDownFormationCell, UIDataController<ExperienceFormationCellVo>, cell);
DESCRIBE("zelq.ui.campingdown.CampingDownController_p2d", CampingDownController_p2d, DataListController<CampingDownSelectCell>, sentry,
         cells_formation, txt_fightPower, txt_leastTime, obj_sweep, txt_sweepcost, etype, OnClickAddNum, OnClickBtnSweep, OnClickFight);

void Camps::OnBeforeShow() {
  backLeadsToHub(*this);
  // The ladder is filled in OnDataReturn, once the server has answered.
  api(this, "Experience.init", {}, &Camps::OnDataReturn);
}

// At first the furthest stage is chosen; later what he chose stays.
void Camps::OnDataReturn() {
  dataList = port<Port_experience>()->ladderOf(etype);
  int index = -1;
  // The loop does not stop at a match, so the last one counts. On the first visit, with two open
  // stages and then a locked one, index ends at 1. If nothing matches it stays -1, and the list is
  // not scrolled.
  for (int i = 0; i < itemCount(); ++i)
    if (const ExperienceSelectCellVo& stage = *dataList[size_t(i)]; selectID == -1 ? !stage.isLock : stage.baseData->id == selectID)
      index = i;
  Reload();
  choose(index);
  if (index >= 0) tbView->showItem(index);
  UpdateUILeastTime();
  UpdateFormation();
}

// Runs with null when there is no stage to choose: selectID goes back to -1 and the sentry gets no
// enemy. The sweep button shows only for a stage that has been passed.
void Camps::OnChosen(const Ref<ExperienceSelectCellVo>& stage) {
  selectID = stage ? stage->baseData->id : -1;
  // Compares the references, so the mark moves from the old row to the new one in a single pass.
  for (const Ref<ExperienceSelectCellVo>& each : dataList) each->isSelect = each == stage;
  sentry->Data(stage ? firstEnemy(stage->baseData->enemyId) : nullptr);
  show(obj_sweep, port<Port_experience>()->hasPassed(selectID));
  setText(txt_sweepcost, Func::MoneyItemToIcon(Port_experience::sweepCost(etype), 28, "", true));
}

void Camps::UpdateFormation() {
  setText(txt_fightPower, say(60016, shortNumber(User_pet::UserFightPower())));
  // The position in the list is the place in the formation, and 0 is an empty place. With the list
  // 5, 0, 7 and four cells, the first and third get heroes, while the second and fourth keep the
  // default pid.
  const std::vector<int> heroes = listOf<int>(loadedPlayer()->adventureFormation);
  for (size_t i = 0; i < cells_formation.size(); ++i) {
    const auto place = make<ExperienceFormationCellVo>();
    if (i < heroes.size() && heroes[i]) place->pid = heroes[i];
    cells_formation[i]->Data(place);
  }
}

void Camps::OnClickFight() {
  const Ref<Base_experience> row = Base_experience::table.find(selectID);
  // The stage's own conditions come before the attempts, so that none are offered for a stage that
  // could not be fought anyway.
  if (const std::string why = port<Port_experience>()->whyNotToFight(row); !why.empty()) return tip()->ViewSys(why);
  if (attemptsLeft() <= 0) return offerAttempts(false);
  port<Port_experience>()->OnFight(row);
}

// Checks the attempts, then that the stage was won, then the cost; too little for the cost leads
// to the "Charge" window. The request goes out only after all three.
void Camps::OnClickBtnSweep() {
  if (attemptsLeft() <= 0) return offerAttempts(false);
  if (!port<Port_experience>()->hasPassed(selectID)) return;
  if (!Port_experience::GetSweepCostEnough(etype)) return tip()->ViewAnswerGo(say(8), say(4), {this, [] { OpenUI("Charge"); }});
  api(this, "Experience.sweep", {{"exid", selectID}}, [this](const Json& reply) {
    if (reply.has("addWards")) tip()->ViewAwardList(reply["addWards"].text());
    // The count is read again from the port, as the sweep has used an attempt.
    UpdateUILeastTime();
  });
}
