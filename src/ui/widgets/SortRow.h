// The row by which a list of heroes is sorted. Whoever owns the list hears of each change: kind of hero, quality, lowest level first,
// lowest quality first.
#pragma once
#include "engine/interface/widgets.h"

class SortRow : public Component {
 public:
  Callback<int, int, bool, bool> EvtSortClickAll;
  void startSorting();  // with the widgets that were given to it, from the default
  Ref<class QualityDropDown> qulaityDropdown;
  std::vector<Ref<SceneObject>> lvLabs, qualityLabs;  // which way it is sorted: down, up
  int currHeroType = -1;
  bool isLvSortUp = false, isQualitySortUp = false;
  void ClickSortQuality() { sort(); }
  void ClickSortQuality2();
  void ClickSortLv();
  void SetDefaltSort();

  // --- nothing in the game asks this yet
  void ClickSortAll(int heroType);

 private:
  void sort();
};
