/*
 * Fills the small panels of the manor screen. The panels beside a building set their texts first
 * and then call showBeside, which on first use moves them to the view and from then on only places
 * and shows them. The gold bars work differently: a timer recalculates them from the hall's data
 * while they are enabled.
 */
#include "features/manor/screen/tips.h"

#include "data/heroes/User_pet.h"
#include "engine/draw/display.h"
#include "ui/popups/menus.h"

namespace manor {

DESCRIBE("ManorTip", ManorTip, void, rectTip, OnClickClose);
DESCRIBE("zelq.ui.manor.ManorTipBuilding", ManorTipBuilding, ManorTip, txtName, txtInfo, line);
DESCRIBE("zelq.ui.manor.ManorTipBarrack", ManorTipBarrack, ManorTip, txtName, txtHp, txtMission, heroes);
DESCRIBE("zelq.ui.manor.ManorTipChooseBtn", ManorTipChooseBtn, ManorTip, arrBtn, OnClickBtn);
DESCRIBE("zelq.ui.manor.ManorTipSilderCell", ManorTipSilderCell, void, buildingID, goldMax, txtName, imgSlider, txtGold);
DESCRIBE("zelq.ui.manor.ManorTipSilder", ManorTipSilder, void, listCell);
DESCRIBE("zelq.ui.manor.ManorEnemyFormation", ManorEnemyFormation, void, cells, txt_fight);

// Shows the panel on the side of the building with more room. Fill the panel first: its place depends on its size.
void ManorTip::showBeside(const Ref<SceneObject>& building) {
  // exchange returns the old value, so this block runs at the first showing only. Repeating it
  // would move the panel and set up the tap handler again each time.
  if (!std::exchange(coversScreen, true)) {
    object().setParent(&object().getAbove<UIView>()->object());
    hang(Ref<Box>(object().box), hangFull());
    closeOnTapBeside(*this, rectTip, {this, &ManorTip::OnClickClose});
  }
  object().setActive(true);
  // The flag is true for a building in the left half: on a screen 1000 wide, x = 300 gives true
  // and x = 700 false. Without a building it is false.
  standBeside(rectTip, building, building && building->box->at.x < display->painter.screen.x / 2);
}

void ManorTipBuilding::SetContent(const Ref<SceneObject>& building, const Ref<Base_homeland_lv>& level) {
  setText(txtName, nameAndLevel(*level));
  setText(txtInfo, Base_homeland::table.find(level->hid)->info);
  std::vector<ManorBuilding_ProCellVO> lines;
  // Properties without a name are skipped and don't use up one of the two places.
  for (const auto& [key, value] : level->propertyData().members())
    if (const std::string name = Port_Manor::GetPropertyName(key); !name.empty() && lines.size() < 2)
      lines.push_back({key, name, shortNumber(as<double>(value))});
  showCopies(line, lines);
  showBeside(building);
}

void ManorTipBarrack::SetContent(const Ref<SceneObject>& building, const Ref<Base_homeland_lv>& level, const List<User_pet>& listUserPet) {
  setText(txtName, nameAndLevel(*level));
  setText(txtHp, shortNumber(propertyOf(level, "hp")));
  setText(txtMission, text(propertyOf(level, "numMission")));
  heroes->show(listUserPet);
  showBeside(building);
}

void ManorTipChooseBtn::SetData(const Ref<SceneObject>& building, std::vector<Choice> offered) {
  choices = std::move(offered);
  // Buttons without a choice are hidden, which also clears those of a building that offered more.
  // Choices beyond the number of buttons can't be reached.
  for (size_t i = 0; i < arrBtn.size(); ++i) {
    show(arrBtn[i], i < choices.size());
    if (i < choices.size()) setText(arrBtn[i]->label, choices[i].name);
  }
  showBeside(building);
}

void ManorTipChooseBtn::OnClickBtn(int index) {
  // The panel closes before the action runs, as the action may open another screen.
  OnClickClose();
  if (index < std::ssize(choices)) choices[size_t(index)].action();
}

void ManorTipSilderCell::UpdateSlider() {
  const Ref<Base_homeland_lv> level = home()->levelRow(buildingID);
  const int period = propertyOf(level, "goldRateTime", 1);
  const bool earns = buildingID == ManorBuildingID::Main && home()->userHomelandHall->harvest_time && period > 0;
  // While IsCampMine is false the level's goldSubRate applies, with the hall's normal rate if the
  // row has none.
  const int rate = home()->IsCampMine() ? home()->hallRate() : propertyOf(level, "goldSubRate", home()->hallRate());
  // The division comes first, so only full periods pay. With a total of 20, a period of 60 and a
  // rate of 5, 130 seconds give 20 + 2 * 5 = 30. A period of 0 is ruled out by earns.
  const auto goldAfter = [&](int seconds) { return earns ? home()->userHomelandHall->total + seconds / period * rate : 0; };
  // Without a goldMax the full bar is what the hall holds after earningTime. The gold shown is
  // capped there, so the bar can't run over.
  const int most = goldMax ? goldMax : goldAfter(propertyOf(level, "earningTime")),
            curGold = std::min(goldAfter(home()->hallSeconds()), most);
  setText(txtName, buildingName(buildingID));
  setText(txtGold, shortNumber(curGold));
  setPart(imgSlider, most > 0 ? float(curGold) / float(most) : 0, "");
}

void ManorTipSilder::UpdateTime() {
  for (const Ref<ManorTipSilderCell>& cell : listCell) cell->UpdateSlider();
}

void ManorEnemyFormation::SetData(const ManorBuildingCell_VO& vo) {
  // The holder's strength counts only if the holder's record is loaded, otherwise the sum of the
  // camp's own formation is shown.
  const bool isHeld = vo.userHomelandHall->be_lock && home()->manorPlayerData;
  cells->show(vo.defenders());
  setText(txt_fight, shortNumber(isHeld ? home()->manorPlayerData->fight() : sumOfList(vo.userHomelandCamp->formation_fight)));
}

}  // namespace manor
