#include "features/manor/screen/tips.h"

namespace manor {

DESCRIBE("zelq.ui.manor.ManorTipBuilding", ManorTipBuilding, void, txtName, imgBuilding, txtInfo, line, OnClickClose);
DESCRIBE("zelq.ui.manor.ManorTipBarrack", ManorTipBarrack, void, txtName, txtHp, txtMission, heroes, OnClickClose);
DESCRIBE("zelq.ui.manor.ManorTipChooseBtn", ManorTipChooseBtn, void, txtName, arrBtn, OnClickBtn, OnClickClose);
DESCRIBE("zelq.ui.manor.ManorTipSilder", ManorTipSilder, void, txtName, imgSlider);
DESCRIBE("zelq.ui.manor.ManorEnemyFormation", ManorEnemyFormation, void, cells, txt_fight);

static std::string levelAndName(const Base_homeland_lv& level) { return say(204, level.lv) + " " + buildingName(level.hid); }

void ManorTipBuilding::SetContent(const Ref<Base_homeland_lv>& level) {
  object().setActive(true);
  setText(txtName, levelAndName(*level));
  setText(txtInfo, Base_homeland::table.find(level->hid)->info);
  showBuilding(imgBuilding, level);
  std::vector<ManorBuilding_ProCellVO> lines;
  for (const auto& [key, value] : level->propertyData().members())
    if (const std::string name = Port_Manor::GetPropertyName(key); !name.empty() && lines.size() < 2)
      lines.push_back({key, name, value.text()});
  showCopies(line, lines);
}

void ManorTipBarrack::SetContent(const Ref<Base_homeland_lv>& level, const List<User_pet>& listUserPet) {
  object().setActive(true);
  setText(txtName, levelAndName(*level));
  setText(txtHp, text(propertyOf(level, "hp")));
  setText(txtMission, text(propertyOf(level, "numMission")));
  heroes->show(listUserPet);
}

void ManorTipChooseBtn::SetData(const std::string& title, std::vector<Choice> offered) {
  object().setActive(true);
  choices = std::move(offered);
  setText(txtName, title);
  for (size_t i = 0; i < arrBtn.size(); ++i) {
    show(arrBtn[i], i < choices.size());
    if (i < choices.size()) setText(arrBtn[i]->label, choices[i].name);
  }
}

void ManorTipChooseBtn::OnClickBtn(int index) {
  OnClickClose();
  if (index < std::ssize(choices)) choices[size_t(index)].action();
}

void ManorTipSilder::UpdateSlider() {
  const int most = propertyOf(home()->levelRow(ManorBuildingID::Main), "earningTime");
  setText(txtName, buildingName(ManorBuildingID::Main));
  if (home()->userHomelandHall->harvest_time)
    setPart(imgSlider, most ? float(home()->hallSeconds()) / float(most) : 0, shortOf(home()->hallGold()));
}

void ManorEnemyFormation::SetData(const ManorBuildingCell_VO& vo) {
  cells->show(vo.listUserCampPet);
  setText(txt_fight, text(sumOfList(vo.userHomelandCamp->formation_fight)));
}

}  // namespace manor
