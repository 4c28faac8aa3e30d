/*
 * Keeps two directions and a kind of hero, and sends them with the chosen quality in one event.
 * startSorting has to run before a choice in the drop-down reaches the row; like SetDefaltSort, it
 * sends nothing itself.
 */
#include "ui/widgets/SortRow.h"

#include "ui/widgets/QualityDropDown.h"

DESCRIBE("SortRow", SortRow, void, qulaityDropdown, lvLabs, qualityLabs, ClickSortLv, ClickSortQuality2);

static void mark(const std::vector<Ref<SceneObject>>& labels, bool up) {
  // Only the mark at index 1 shows for up.
  for (size_t i = 0; i < labels.size(); ++i) show(labels[i], up == (i == 1));
}

void SortRow::startSorting() {
  if (qulaityDropdown) qulaityDropdown->SetData({this, [this] { ClickSortQuality(); }});
  mark(lvLabs, isLvSortUp = false);
  mark(qualityLabs, isQualitySortUp = false);
}
void SortRow::sort() { EvtSortClickAll(currHeroType, qulaityDropdown ? qulaityDropdown->Quality() : -1, isLvSortUp, isQualitySortUp); }

void SortRow::ClickSortAll(int heroType) {
  currHeroType = heroType;
  sort();
}
void SortRow::ClickSortQuality2() {
  mark(qualityLabs, isQualitySortUp = !isQualitySortUp);
  sort();
}
void SortRow::ClickSortLv() {
  mark(lvLabs, isLvSortUp = !isLvSortUp);
  sort();
}
void SortRow::SetDefaltSort() { mark(lvLabs, isLvSortUp = false); }
