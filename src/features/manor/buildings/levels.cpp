// Buildings that rise at once: the panel for any of them, the barracks, and the statue hall as the mounts' house.
#include "features/manor/widgets.h"

namespace manor {
namespace {
using ManorBuildingID::Barracks, ManorBuildingID::StatueHall;

// A building's picture and properties, what its next level costs, and the button that raises it.
class BuildingLevel : public ViewController {
 public:
  Ref<Image> imgBuilding;
  Ref<Text> txtName, txtTitle, txtNext, txtOpenTip, txtBtn;
  Ref<ManorBuilding_ProCell> resProCell;
  Ref<ManorBuilding_ResCell> resCell;
  Ref<Button> btnLvUp;

  void OnBeforeShow() override {
    home()->onChangedUser_homeland.addOnce(this, &BuildingLevel::UpdateUI);
    UpdateUI();
  }
  void OnClickLvUp() {
    const Ref<Base_homeland_lv> level = home()->levelRow(hid);
    if (tooFast(lastPress, 1) || !home()->IsCanLvUpBuilding(*level, true) || !canPay(level->cost)) return;
    api(this, "Homeland.upBuilding", {{"hid", hid}}, [this](const Json& reply) {
      burst(imgBuilding);
      showGained(reply);
    });
  }

 protected:
  virtual std::vector<ManorBuilding_ProCellVO> lines(const Json& now, const Json& next) const { return propertyLines(now, next); }
  virtual void UpdateUI() {
    const Ref<Base_homeland_lv> level = home()->levelRow(hid), next = home()->levelRow(hid, 1);
    if (!level) return;
    showBuilding(imgBuilding, level);
    setText(txtName, say(204, level->lv) + "  " + buildingName(hid));
    setText(txtTitle, Base_homeland::table.find(hid)->info);
    setText(txtNext, say(next ? 45037 : 45038));
    setText(txtBtn, say(next ? 45044 : 45045));
    const std::string needs = Port_Manor::GetNextLvUpInfo(*level);
    setText(txtOpenTip, home()->IsCanLvUpBuilding(*level, false) ? needs : "<color=red>" + needs + "</color>");
    showCopies(resProCell, lines(level->propertyData(), next ? next->propertyData() : Json()));
    showCopies(resCell, split(next ? level->cost : "stone:0,wood:0,ironore:0,jade:0"));
    setGrey(btnLvUp, !next), setInteractable(btnLvUp, bool(next));
    sparkle(btnLvUp, next && ItemPort::Holds(level->cost) && home()->IsCanLvUpBuilding(*level, false));
  }
  int hid = ManorBuildingID::Main;

 private:
  double lastPress = -1;
};

// It is given the building's id.
class ManorBuilding : public BuildingLevel {
 public:
  void OnBeforeShow() override {
    take(GetPinelineData(), hid);
    BuildingLevel::OnBeforeShow();
  }
};

class ManorBarracksController : public BuildingLevel {
 public:
  Ref<ManorLineup> cells_mine, cells_enemy;
  Ref<SceneObject> objEnemy;

  ManorBarracksController() { hid = Barracks; }
  void OpenUICityDef() { OpenUI("ManorCityDef"); }
  void OnClickGo2Mission() { openMissions(); }

 private:
  std::vector<ManorBuilding_ProCellVO> lines(const Json& now, const Json& next) const override {
    std::vector<ManorBuilding_ProCellVO> all = propertyLines(now, next);
    for (ManorBuilding_ProCellVO& line : all)
      if (line.key == "timeOut") line.curr = say(45016, line.curr), line.next = line.next.empty() ? "" : say(45016, line.next);
    all.push_back({"numMission", term("Manor/refreshes"), as<std::string>(now["updateNum"]), as<std::string>(next["updateNum"])});
    return all;
  }
  void UpdateUI() override {
    BuildingLevel::UpdateUI();
    cells_mine->show(lineupOf(home()->userHomelandCamp->formation), home()->levelOf(hid));
    show(objEnemy, !home()->IsCampMine());
    cells_enemy->show(home()->listOtherPets);
  }
};

class ManorBarracksEnemyController : public UIViewController<ManorBuildingCell_VO> {
 public:
  Ref<Image> imgBuilding;
  Ref<Text> txtLv, txtTimeOut, txtHp, txtMission, txtWhose;
  Ref<ManorLineup> cells;

  void UpdateUI() override {
    const Ref<Base_homeland_lv> cur = Base_homeland_lv::of(Barracks, Data()->levelOf(Barracks));
    const bool isHeld = Data()->userHomelandHall->be_lock;
    showBuilding(imgBuilding, cur);
    setText(txtLv, say(45059, Data()->levelOf(Barracks)));
    setText(txtTimeOut, say(45016, propertyOf(cur, "timeOut")));
    setText(txtHp, text(propertyOf(cur, "hp")));
    setText(txtMission, text(propertyOf(cur, "numMission")));
    setText(txtWhose, isHeld ? term("Manor/occupiers") : term("Manor/guards"));
    cells->show(isHeld ? Data()->listUserHostPet : Data()->listUserCampPet);
  }
};

// Its prices are those of the level that it reaches.
class RideBuildingUpgradeControl : public ViewController {
 public:
  Ref<Image> imgHead;
  Ref<Text> txtName, info, txt_gold, txt_spar, txt_maxLv;
  Ref<ManorBuilding_ProCell> line;
  Ref<Button> btnGold, btnSpar;

  void OnBeforeShow() override {
    weakNext("OpenRideBuildingUpgrade");
    InitPanel();
  }
  void OnBeforeHide() override { weakNext("OpenManor"); }
  void OnClickUpgrade(int type) {
    const Ref<Base_homeland_lv> next = home()->levelRow(StatueHall, 1);
    if (!next) return;
    if (!ItemPort::Holds(pieceOf(type == 1 ? next->cost : next->cost2, 0))) return tip()->ViewSys(say(56548));
    api(this, "Homeland.upBuilding", {{"hid", int(StatueHall)}, {"update_type", type}}, [this](const Json&) {
      InitPanel();
      burst(imgHead);
    });
  }

 private:
  void InitPanel() {
    const Ref<Base_homeland_lv> cur = home()->levelRow(StatueHall), next = home()->levelRow(StatueHall, 1);
    const auto compared = [&](const std::string& name, const char* key) {
      return ManorBuilding_ProCellVO{key, name, text(propertyOf(cur, key)), text(propertyOf(next, key))};
    };
    showBuilding(imgHead, cur);
    setText(txtName, buildingName(StatueHall));
    setText(info, Base_homeland::table.find(StatueHall)->info);
    showCopies(line, std::vector<ManorBuilding_ProCellVO>{{"lv", say(45114), text(cur->lv), next ? text(next->lv) : ""},
                                                          compared(term("Manor/mountLevel"), "rideMaxLv"),
                                                          compared(term("Manor/mountPlaces"), "formationRide")});
    show(btnGold, bool(next)), show(btnSpar, bool(next));
    setText(txt_maxLv, next ? "" : say(364));
    if (next) setText(txt_gold, priceOf(next->cost)), setText(txt_spar, priceOf(next->cost2));
  }
};

DESCRIBE("BuildingLevel", BuildingLevel, ViewController, txtName, imgBuilding, txtTitle, resProCell, txtNext, resCell, txtOpenTip, btnLvUp,
         txtBtn, OnClickLvUp);
DESCRIBE("zelq.ui.manor.ManorBuilding", ManorBuilding, BuildingLevel);
DESCRIBE("zelq.ui.manor.barrack.ManorBarracksController", ManorBarracksController, BuildingLevel, cells_mine, objEnemy, cells_enemy,
         OpenUICityDef, OnClickGo2Mission);
DESCRIBE("zelq.ui.manor.barrack.ManorBarracksEnemyController", ManorBarracksEnemyController, ViewController, txtLv, imgBuilding, txtTimeOut,
         txtHp, txtMission, txtWhose, cells);
DESCRIBE("zelq.ui.manor.RideBuildingUpgradeControl", RideBuildingUpgradeControl, ViewController, txtName, imgHead, info, line, txt_maxLv,
         btnSpar, txt_spar, btnGold, txt_gold, OnClickUpgrade);

}  // namespace
}  // namespace manor
