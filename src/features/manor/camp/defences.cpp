// The manor's defences, in the yard and as a list.
#include "features/manor/camp/ManorYard.h"

namespace manor {
namespace {

// 0 stands for a defence the player has not built; the code below relies on that.
int defenceLevelOf(const Base_homeland_defense& row) {
  const Ref<User_homeland_defense> own = home()->queueHomeland_defense.find(row.id);
  return own ? own->lv : 0;
}
bool standsGuard(const Base_homeland_defense& row) {
  const Ref<User_homeland_defense> own = home()->queueHomeland_defense.find(row.id);
  return own && own->equiped == 1;
}

class ManorCityDefCell : public UIDataController<Base_homeland_defense> {
 public:
  Ref<Image> icon;
  Ref<Text> txtName, txtLv;
  Ref<SceneObject> objLock, objEquiped;

  void UpdateUI() override {
    const int lv = defenceLevelOf(*Data());
    setPicture(icon, "icon/manor/" + Data()->urlPic);
    setGrey(icon, !lv);
    setText(txtName, Data()->name);
    setText(txtLv, lv ? say("Number/level", lv) : say("Manor/unbuilt"));
    // The lock appears only if the defence is unbuilt and its condition unmet. One that could be
    // built now is grey without a lock.
    show(objLock, !lv && !home()->meetsUnlock(*Data()));
    show(objEquiped, standsGuard(*Data()));
  }
};

// The defences of one kind, and beside them the selected one. The player can build it, raise it or put it up.
class DefencePanel : public TableViewList<ManorCityDefCell> {
 public:
  Ref<Image> imgHead;
  Ref<Text> txtName, txtInfo, txtLock, txtLvUp, txtPut;
  Ref<ManorBuilding_ProCell> ProCell;
  Ref<ManorBuilding_ResCell> cells;
  Ref<Button> btnLvUp, btnPut;
  Callback<> changed, posted;  // posted: called when a defence was put up or taken down

  void showType(int type) {
    // The list has to be set before the search, which goes through dataList. If no defence of this
    // kind stands guard, the first one is chosen.
    SetList(Port_Manor::Basehomelanddefense(type));
    ReloadToTop();
    const auto current = std::ranges::find_if(dataList, [](const auto& row) { return standsGuard(*row); });
    choose(current == dataList.end() ? 0 : int(current - dataList.begin()));
  }
  void OnChosen(const Ref<Base_homeland_defense>& row) override {
    // Both buttons act on curVo. For a null row the panel keeps its last picture and texts.
    curVo = row;
    if (row) SetCurInfoState();
  }
  void onCreate() override {
    TableViewList::onCreate();
    // Set once is enough, because canRise reads curVo when it is asked and so follows the
    // selection.
    needs(btnLvUp, this, &DefencePanel::canRise);
  }
  void onClickBtnLvUp() {
    // Building and raising use the same request; only the button's text tells them apart.
    api(this, "Homeland.defenseUpgrade", {{"did", curVo->id}}, [this](const Json& reply) {
      burst(imgHead);
      redraw(reply);
    });
  }
  void onPutOrDown() {
    if (!defenceLevelOf(*curVo)) return tip()->ViewSys(say("Manor/buildFirst"));
    // The same request puts a defence up and takes it down. posted comes after redraw, so the yard
    // is already up to date when the panel that covers it closes.
    api(this, "Homeland.equipedDefense", {{"did", curVo->id}}, [this](const Json& reply) {
      redraw(reply);
      posted();
    });
  }

 private:
  bool canRise(bool tell) const {
    // The lock matters only before the first level; a defence once built is not tested for it
    // again.
    if (!defenceLevelOf(*curVo) && !home()->meetsUnlock(*curVo)) return unmet(tell, lockText());
    // A level's row holds the price of the step to the next one: at level 3, row 3 is what level 4
    // costs, and row 0 is the price of building. A row that costs nothing marks the highest level.
    const Ref<Base_homeland_defense_lv> level = Port_Manor::defenseLevel(curVo->id, defenceLevelOf(*curVo));
    return costsNothing(level->cost) ? unmet(tell, "Popups/noHigherLevel") : canPay(level->cost, tell);
  }
  std::string lockText() const {
    // open holds two numbers with # between them. Example: 12#3 names the defence with id 12 and
    // puts 3 into the text. An unknown id gives an empty text.
    const Ref<Base_homeland_defense> before = Base_homeland_defense::table.find(numberOf(curVo->open, 0, '#'));
    return before ? say("Manor/needsFirst", before->name, numberOf(curVo->open, 1, '#')) : "";
  }
  // Ignores the reply's content and reads the levels from home() again: first the list, then the
  // selected defence, then whoever listens to changed.
  void redraw(const Json&) {
    Reload();
    SetCurInfoState();
    changed();
  }
  void SetCurInfoState() {
    const int lv = defenceLevelOf(*curVo);
    // next is null at the highest level. The price is then left out, although the current row
    // exists, and the button says that no level is left.
    const Ref<Base_homeland_defense_lv> cur = Port_Manor::defenseLevel(curVo->id, lv), next = Port_Manor::defenseLevel(curVo->id, lv + 1);
    setPicture(imgHead, "icon/manor/" + curVo->urlPic);
    setText(txtName, curVo->name);
    setText(txtInfo, curVo->info);
    setText(txtLock, lv || home()->meetsUnlock(*curVo) ? "" : lockText());
    showCopies(ProCell, propertyLines(cur ? cur->propertyData() : Json(), next ? next->propertyData() : Json()));
    showCopies(cells, split(cur && next ? cur->cost : ""));
    setText(txtLvUp, say(!lv ? "Manor/build" : next ? "Popups/levelUp" : "Popups/atHighestLevel"));
    setText(txtPut, standsGuard(*curVo) ? say("Manor/standDown") : say("Manor/standGuard"));
    show(btnPut, lv > 0);
  }
  Ref<Base_homeland_defense> curVo;
};

class ManorMilitaryHomeUpGrade : public Component {
 public:
  Ref<DefencePanel> defences;
  void OnClickClose() { object().setActive(false); }
};

class ManorMilitaryController : public ViewController {
 public:
  Ref<ManorYard> yard;
  Ref<ManorMilitaryHomeUpGrade> m_UpGradePanel;

  void renew() override {
    SetHomeCell();
    yard->SetHero(*home()->userHomelandCamp);
  }
  void OnClickList() { OpenUI("ManorCityDef"); }

 private:
  void SetHomeCell() {
    // Only the kind is passed on, since showType finds out for itself which defence stands there.
    yard->SetHome(home()->queueHomeland_defense, {this, [this](int type, Ref<User_homeland_defense>) { ShowUpGardePanel(type); }});
  }
  void ShowUpGardePanel(int type) {
    show(m_UpGradePanel, true);
    // SetHomeCell redraws the places behind the panel after each change; the guards are not
    // affected by it.
    m_UpGradePanel->defences->changed = {this, &ManorMilitaryController::SetHomeCell};
    m_UpGradePanel->defences->posted = {m_UpGradePanel.get(), &ManorMilitaryHomeUpGrade::OnClickClose};  // uncovers the yard
    m_UpGradePanel->defences->showType(type);
  }
};

class ManorCityDefController : public ViewController {
 public:
  Ref<Tabs> types;
  Ref<DefencePanel> defences;

  void OnBeforeShow() override {
    std::vector<std::string> names;
    for (const Ref<Base_homeland_defense_type> row : Base_homeland_defense_type::table.all()) names.push_back(row->name);
    types->setNames(names);
    onClickBtnIndex(0);
  }
  // A tab's index is a position in the table, not a type, so the type is read from the row there.
  // The names above are taken in the same order, which keeps tabs and types together.
  void onClickBtnIndex(int index) { defences->showType(Base_homeland_defense_type::table.all()[size_t(index)]->type); }
};

DESCRIBE("zelq.ui.manor.ManorCityDefCell", ManorCityDefCell, void, icon, txtName, txtLv, objLock, objEquiped);
DESCRIBE("DefencePanel", DefencePanel, TableViewList<ManorCityDefCell>, imgHead, txtName, txtInfo, ProCell, cells, txtLock, btnPut, txtPut,
         btnLvUp, txtLvUp, onClickBtnLvUp, onPutOrDown);
DESCRIBE("zelq.ui.manormilitary.ManorMilitaryHomeUpGrade", ManorMilitaryHomeUpGrade, void, defences, OnClickClose);
DESCRIBE("zelq.ui.manormilitary.ManorMilitaryController", ManorMilitaryController, ViewController, yard, m_UpGradePanel, OnClickList);
DESCRIBE("zelq.ui.manor.ManorCityDefController", ManorCityDefController, ViewController, types, defences, onClickBtnIndex);

}  // namespace
}  // namespace manor
