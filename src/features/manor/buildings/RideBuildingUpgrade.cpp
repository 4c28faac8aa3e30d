// The statue hall: its level decides how far mounts can rise, and how many ride along.
#include "features/manor/buildings/RideBuildingUpgrade.h"

#include "features/manor/widgets.h"
#include "ui/popups/buying.h"

namespace manor {

// Shows the statue hall on two pages, one that raises it and one that explains it. The control
// picks the page from the data it was opened with and fills the upgrade page once on opening.
// After a raise, that page reads the hall's rows again and redraws itself. Both pages build their
// property lines with mountLines, the info page without a next level.
DESCRIBE_ENUM("RideBuildingUpgradeShowType", RideBuildingUpgradeShowType, none, upGradePanel, infoPanel);
DESCRIBE("zelq.ui.manor.RideBuildingUpgradeVo", RideBuildingUpgradeVo, void, showType, buildLv);

namespace {
using ManorBuildingID::StatueHall;

// The hall's level, the mounts' highest level and their places; with `next`, also those of the next level.
std::vector<ManorBuilding_ProCellVO> mountLines(const Ref<Base_homeland_lv>& cur, const Ref<Base_homeland_lv>& next) {
  const auto compared = [&](const std::string& name, const char* key) {
    return ManorBuilding_ProCellVO{key, name, text(propertyOf(cur, key)), text(propertyOf(next, key))};
  };
  return {{"lv", say("Manor/levelName"), text(cur->lv), next ? text(next->lv) : ""},
          compared(say("Manor/mountLevel"), "rideMaxLv"),
          compared(say("Manor/mountPlaces"), "formationRide")};
}

// Raises the statue hall. Unlike that of other buildings, its price is in the next level's row.
class RideBuildingUpgradePanel : public Component {
 public:
  Ref<BuildingScene> imgHead;
  Ref<ManorBuilding_ProCell> line;
  Ref<SceneObject> upgradeGo;
  Ref<Button> btnGold, btnSpar;
  Ref<Text> txt_gold, txt_spar, txt_maxLv;

  // Runs on opening and again after each raise, since the rows for the current and the next level
  // both change then.
  void SetData() {
    next = home()->levelRow(StatueHall, 1);
    showBuilding(imgHead, home()->levelRow(StatueHall));
    showCopies(line, mountLines(home()->levelRow(StatueHall), next));
    show(upgradeGo, bool(next));
    setText(txt_maxLv, next ? "" : say("Popups/topLevel"));
    // At the highest level there are no prices to show, and upgradeGo is already hidden.
    if (!next) return;
    sayPrice(txt_gold, next->cost, priceOf(next->cost));
    sayPrice(txt_spar, next->cost2, priceOf(next->cost2));
    // The lambda copies its price, because the loop's variables are gone when the button is
    // tested. btnGold is tied to cost, btnSpar to cost2.
    for (const auto& [button, price] : {std::pair(btnGold, next->cost), std::pair(btnSpar, next->cost2)})
      needs(button, this, [price](bool tell) { return canPay(pieceOf(price, 0), tell); });
  }
  void OnClickUpgrade(int type) {
    if (!next) return;
    const auto rise = [this, type] { raise({{"hid", int(StatueHall)}, {"update_type", type}}); };
    // Type 2 shows cost2 in the question, any other type cost. The request is sent only through
    // `rise`, after the player agrees.
    askToRaise(buildingName(StatueHall), type == 2 ? next->cost2 : next->cost, "", {this, rise});
  }
  void OnClickAnyPrice() { raise({{"hid", int(StatueHall)}}); }  // for the older button: the server picks the price

 private:
  void raise(const Json& ask) {
    api(this, "Homeland.upBuilding", ask, [this](const Json&) {
      SetData();
      burst(imgHead);
    });
  }
  // The row of the level above, empty at the top. SetData must have run before OnClickUpgrade,
  // which takes its price from here.
  Ref<Base_homeland_lv> next;
};

class RideBuildingUpgradeInfoPanel : public Component {
 public:
  Ref<BuildingScene> imgHead;
  Ref<Text> txtExplain;
  Ref<ManorBuilding_ProCell> line;

  void SetData(const Base_homeland& info, const std::string& picUrl, int homeLv) {
    setPicture(imgHead->imgBuild, "icon/manor/" + picUrl);
    setText(txtExplain, info.info);
    showCopies(line, mountLines(Base_homeland_lv::of(info.id, homeLv), nullptr));
  }
};

class RideBuildingUpgradeControl : public ViewController {
 public:
  Ref<Text> txtName;
  Ref<Tabs> pages;
  Ref<RideBuildingUpgradePanel> m_upGradePanel;
  Ref<RideBuildingUpgradeInfoPanel> infoGo;

  void OnBeforeShow() override {
    weakNext("OpenRideBuildingUpgrade");
    vo = GetPinelineData().as<RideBuildingUpgradeVo>();
    // Opened without data, the screen uses a default object. Its showType is none, which leads to
    // the upgrade page like upGradePanel does.
    if (!vo) vo = make<RideBuildingUpgradeVo>();
    setText(txtName, vo->baseHomeland->name);
    m_upGradePanel->SetData();
    // The comparison serves as the page index: 1 for infoPanel, 0 for anything else.
    pages->chosen = vo->showType == RideBuildingUpgradeShowType::infoPanel;
    OnClickPart(pages->chosen);
  }
  void OnBeforeHide() override { weakNext("OpenManor"); }
  void OnClickPart(int index) { index ? ShowUI_InfoPanel() : ShowUI_UpGradePanel(); }

 private:
  void ShowUI_UpGradePanel() {
    show(m_upGradePanel, true);
    show(infoGo, false);
  }
  void ShowUI_InfoPanel() {
    show(m_upGradePanel, false);
    show(infoGo, true);
    // Level and picture are read at each switch to this page, so a raise made on the other page
    // shows here.
    infoGo->SetData(*vo->baseHomeland, home()->levelRow(StatueHall)->urlPic, home()->levelOf(StatueHall));
  }
  Ref<RideBuildingUpgradeVo> vo;
};

DESCRIBE("zelq.ui.manor.RideBuildingUpgradePanel", RideBuildingUpgradePanel, void, imgHead, line, txt_maxLv, upgradeGo, btnSpar, txt_spar,
         btnGold, txt_gold, OnClickUpgrade, OnClickAnyPrice);
DESCRIBE("zelq.ui.manor.RideBuildingUpgradeInfoPanel", RideBuildingUpgradeInfoPanel, void, imgHead, txtExplain, line);
DESCRIBE("zelq.ui.manor.RideBuildingUpgradeControl", RideBuildingUpgradeControl, ViewController, txtName, pages, m_upGradePanel, infoGo,
         OnClickPart);

}  // namespace
}  // namespace manor
