// The row of buttons that sort a list of heroes. After each change, EvtSortClickAll gets the kind of hero, the quality, whether the lowest
// level comes first, and whether the lowest quality does.
#pragma once
#include "engine/interface/widgets.h"

class SortRow : public Component {
 public:
  Callback<int, int, bool, bool> EvtSortClickAll;
  void startSorting();  // sets the default, once all widgets are assigned
  Ref<class QualityDropDown> qulaityDropdown;
  std::vector<Ref<SceneObject>> lvLabs, qualityLabs;  // the marks for the order: down, up
  int currHeroType = -1;
  bool isLvSortUp = false, isQualitySortUp = false;
  void ClickSortQuality() { sort(); }
  void ClickSortQuality2();
  void ClickSortLv();
  void SetDefaltSort();

  // --- not used by the game yet
  void ClickSortAll(int heroType);

 private:
  void sort();
};
