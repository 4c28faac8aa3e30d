// The robbers' hoard, the camp raids and the horse drive: ladders of stages, fought one after the other and swept once they are won.
#include "data/columns.h"
#include "data/heroes/PetPort.h"
#include "data/heroes/Port_Formation.h"
#include "data/player/UserPort.h"
#include "features/sidemodes/experience/Port_experience.h"
#include "features/sidemodes/field/rivals.h"
#include "features/sidemodes/field/scenery.h"
#include "features/stages/enemies.h"
#include "features/stages/trials/hub.h"
#include "features/town/widgets/cells.h"
#include "net/api.h"
#include "stage/persons/HeroModel.h"
#include "ui/blocks.h"
#include "ui/screens.h"
#include "ui/views/WhenHidden.h"

namespace sidemodes {
namespace {

Ref<Port_experience> experience() { return port<Port_experience>(); }

// One step of the ladder. Its locked look comes from whyLocked, not from the isLock flag of its
// data, so it follows the same rules as the fight button.
class ExperienceSelectCell : public UIDataController<ExperienceSelectCellVo> {
 public:
  Ref<Image> img_bg;
  Ref<Text> img_level, txt_title, txt_fight, txt_openlv;
  Ref<SceneObject> obj_lock;
  Ref<CellItemList> itemList;

  void UpdateUI() override {
    const Base_experience& row = *Data()->baseData;
    const std::string lock = experience()->whyLocked(row);
    const bool isLocked = !lock.empty();
    setPicture(img_bg, "backdrops/" + row.backgroundPic);
    setGrey(img_bg, isLocked);
    // The number itself isn't capped, just its colour: stage 8 shows an 8 in the colour of quality
    // 6.
    setText(img_level, Func::ColorQuality(text(row.sort), std::min(row.sort, 6)));
    setText(txt_title, row.name);
    setText(txt_fight, isLocked ? "" : say("Stage/recommended", shortNumber(row.fight)));
    // A level that is too low takes precedence here, although whyLocked would name an unpassed
    // earlier stage first. For an open stage both are absent, which clears the text.
    setText(txt_openlv, loadedPlayer()->lv < row.open_lv ? say("Open/atLevel", row.open_lv) : lock);
    show(obj_lock, isLocked);
    show(itemList, !isLocked);
    story::showPrizes(itemList, row.awardShow);
  }
};
DESCRIBE("zelq.ui.experience.ExperienceSelectCell", ExperienceSelectCell, UIDataController<ExperienceSelectCellVo>, img_bg, img_level,
         txt_title, txt_fight, txt_openlv, itemList, obj_lock);

// The screen that the three modes share; etype decides whose ladder, attempts and sweep price it
// shows. renew sets the conditions of the buttons and requests the data, OnDataReturn fills the
// list, and OnChosen stores the stage in selectID, which the fight and sweep buttons then use.
class ExperienceLadder : public DataListController<ExperienceSelectCell> {
 public:
  Ref<Box> obj_ani;  // the mode's own scene
  Ref<HeroModelEnemy> foe;
  std::vector<Ref<CommonCell>> cells_formation;
  Ref<Text> txt_leastTime, txt_fightPower, txt_sweepcost;
  Ref<Button> obj_sweep;
  Ref<town::ManorBuildingButton> manorBuildingButton;  // leads to the building that opens some stages, if there is one
  int etype = int(ExperienceType::GoldDown);

  void renew() override;
  void OnChosen(const Ref<ExperienceSelectCellVo>& stage) override;
  void OnClickFight() { experience()->OnFight(Base_experience::table.find(selectID)); }
  void OnClickBtnSweep();
  void OnClickAddNum() { offerAttempts(attemptsLeft() > 0); }

 private:
  int attemptsLeft() const { return experience()->GetLeastNumByType(etype); }
  // With tell false this just answers. With tell true it also offers more attempts when none are
  // left, and then reads the count again for its result.
  bool hasAttempt(bool tell) {
    if (attemptsLeft() <= 0 && tell) offerAttempts(false);
    return attemptsLeft() > 0;
  }
  void offerAttempts(bool isNum) { experience()->BuyNumTip(etype, {this, &ExperienceLadder::UpdateUILeastTime}, isNum); }
  void OnDataReturn();
  void OnClickOpenBuilding(int building);
  void UpdateUILeastTime() { setText(txt_leastTime, say("Popups/attempts", attemptsLeft())); }
  void UpdateFormation();
  // -1 while no stage is chosen. It outlives a reload, so that OnDataReturn can find the same
  // stage again.
  int selectID = -1;
};
DESCRIBE("zelq.ui.experience.ExperienceLadder", ExperienceLadder, DataListController<ExperienceSelectCell>, obj_ani, foe, cells_formation,
         txt_fightPower, manorBuildingButton, txt_leastTime, obj_sweep, txt_sweepcost, etype, OnClickAddNum, OnClickBtnSweep, OnClickFight);

void ExperienceLadder::renew() {
  needs("OnClickFight", this, [this](bool tell) {
    const std::string why = experience()->whyNotToFight(Base_experience::table.find(selectID));
    // The checks run from left to right and stop at the first that fails, so the offer to buy
    // attempts comes after the stage and the crew have been checked.
    return (why.empty() || unmet(tell, why)) && hasCrew(tell) && hasAttempt(tell);
  });
  needs("OnClickAddNum", this,
        [this](bool tell) { return story::sellsAttempts(experience()->attemptsOnSale(etype, attemptsLeft() > 0), tell); });
  // Attempts are checked before the price, so the price isn't considered while there is nothing to
  // sweep with.
  needs(obj_sweep, this, [this](bool tell) { return hasAttempt(tell) && canPay(experience()->sweepCost(etype), tell); });
  manorBuildingButton->OnClickBtn = {this, &ExperienceLadder::OnClickOpenBuilding};
  port<UserPort>()->onValueChanged.addOnce(this, &ExperienceLadder::UpdateFormation);
  experience()->OnChangedValueNum.addOnce(this, &ExperienceLadder::UpdateUILeastTime);
  api(this, "Experience.init", {}, &ExperienceLadder::OnDataReturn);
}

// Selects the furthest open stage at first; later, keeps the player's choice.
void ExperienceLadder::OnDataReturn() {
  dataList = experience()->ladderOf(etype);
  int index = -1;
  // There is no break, so the last match wins. Without a choice, four open stages and a locked
  // fifth give index 3; with the second stage chosen, the index is 1. If the chosen stage is no
  // longer in the ladder, the index stays -1.
  for (int i = 0; i < itemCount(); ++i)
    if (const ExperienceSelectCellVo& stage = *dataList[size_t(i)]; selectID == -1 ? !stage.isLock : stage.baseData->id == selectID)
      index = i;
  Reload();
  choose(index);
  if (index >= 0) tbView->showItem(index);
  manorBuildingButton->UpdateUI();
  // Level 0 means that the player doesn't have the building, which whyLocked also treats as no
  // obstacle.
  show(manorBuildingButton, town::manorBuildingLevel(int(manorBuildingButton->mbid)) > 0);
  UpdateUILeastTime();
  UpdateFormation();
}

void ExperienceLadder::OnChosen(const Ref<ExperienceSelectCellVo>& stage) {
  // Set this first: the sweep button below depends on the new selectID. A null stage resets it to
  // -1 and clears the enemy.
  selectID = stage ? stage->baseData->id : -1;
  foe->Data(stage ? story::firstEnemy(stage->baseData->enemyId) : nullptr);
  // Sweeping is offered just for stages already won, which is why OnClickBtnSweep can send
  // selectID without checking that again.
  show(obj_sweep, experience()->hasPassed(selectID));
  sayPrice(txt_sweepcost, experience()->sweepCost(etype));
}

void ExperienceLadder::UpdateFormation() {
  setText(txt_fightPower, say("Stage/yourPower", shortNumber(User_pet::UserFightPower())));
  for (size_t i = 0; i < cells_formation.size(); ++i) {
    // Cell i shows the hero whose id is at place i of the formation. A place without a matching
    // hero hides its cell, so the others don't move up.
    const Ref<User_pet> hero = port<PetPort>()->GetUserPetPID(numberOf(loadedPlayer()->adventureFormation, int(i)));
    show(cells_formation[i], bool(hero));
    if (hero) cells_formation[i]->Data(make<CommonCellData>(hero));
  }
}

void ExperienceLadder::OnClickBtnSweep() {
  api(this, "Experience.sweep", {{"exid", selectID}}, [this](const Json& reply) { showGains(reply), UpdateUILeastTime(); });
}

// The mint has a page of its own, as its upgrades take time.
void ExperienceLadder::OnClickOpenBuilding(int building) {
  constexpr int mint = 4;
  if (building == mint) return void(OpenUI("CoinHouse"));
  const auto redrawAfter = [this](const Ref<SceneObject>& shown) {
    // An upgrade can open stages. Running OnDataReturn when the building's window is hidden works
    // out the ladder and the locks again, and selectID keeps the player's choice.
    shown->getOrAdd<WhenHidden>()->then = {this, &ExperienceLadder::OnDataReturn};
  };
  OpenUI("ManorBuilding", {.parent = container(Layer::Front), .data = building, .isAdd = true, .callBack = {this, redrawAfter}});
}

// Uses the default etype of the base class. The back button has to be set here because the base
// renew doesn't set it, and the modes lead back to different places.
class GoldDownController : public ExperienceLadder {
 public:
  void onStart() override { underlay<Masonry>(*obj_ani)->colour = 0xF0D0A0; }
  void renew() override {
    story::backLeadsToHub(*this);
    ExperienceLadder::renew();
  }
};
DESCRIBE("zelq.ui.golddown.GoldDownController", GoldDownController, ExperienceLadder);

class CampingDownController_p2d : public ExperienceLadder {
 public:
  void renew() override {
    story::backLeadsToHub(*this);
    ExperienceLadder::renew();
  }
};
DESCRIBE("zelq.ui.campingdown.CampingDownController_p2d", CampingDownController_p2d, ExperienceLadder);

class HorseProtectController : public ExperienceLadder {
 public:
  void onStart() override {
    underlay<Road>(*obj_ani)->landscape = "backdrops/war-hills-01";
    // The box is twice as wide as it is high, like the 172 by 86 layout in Cart::paint, so the
    // cart fills it without a margin. Quality 3 selects the third cart picture.
    hang(put<Cart>(*obj_ani, "cart"), hangAt(0, .62f, 8), 360, 180)->quality = 3;
  }
  void renew() override {
    // Unlike the other two modes, this one leads back to the manor and not to the hub.
    story::backLeadsToHome("Manor");
    ExperienceLadder::renew();
  }
};
DESCRIBE("zelq.ui.horseprotect.HorseProtectController", HorseProtectController, ExperienceLadder);

}  // namespace
}  // namespace sidemodes
