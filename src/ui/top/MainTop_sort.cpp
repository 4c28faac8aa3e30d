/*
 * Keeps the hero type and both sort directions, and sends them with the dropdown's quality at each
 * click, whereas SetDefaltSort resets the level direction without sending.
 */
#include "ui/top/MainTop.h"
#include "ui/widgets/QualityDropDown.h"

// Label 1 stands for up and label 0 for down: with `up` true, only label 1 shows.
static void mark(const std::vector<Ref<SceneObject>>& labels, bool up) {
  for (size_t i = 0; i < labels.size(); ++i) show(labels[i], up == (i == 1));
}

void MainTop::startSorting() {
  if (qulaityDropdown) qulaityDropdown->SetData({this, [this] { ClickSortQuality(); }});
  mark(lvLabs, isLvSortUp = false);
  mark(qualityLabs, isQualitySortUp = false);
}
void MainTop::sort() { EvtSortClickAll(currHeroType, qulaityDropdown ? qulaityDropdown->Quality() : -1, isLvSortUp, isQualitySortUp); }

void MainTop::ClickSortAll(int heroType) {
  currHeroType = heroType;
  sort();
}
void MainTop::ClickSortQuality2() {
  mark(qualityLabs, isQualitySortUp = !isQualitySortUp);
  sort();
}
void MainTop::ClickSortLv() {
  mark(lvLabs, isLvSortUp = !isLvSortUp);
  sort();
}
void MainTop::SetDefaltSort() { mark(lvLabs, isLvSortUp = false); }
