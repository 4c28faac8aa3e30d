// The awards of a result: first those of the fight, then those that an advertisement adds.
#pragma once
#include "ui/cells/CommonCell.h"

class FightEndCell : public Component {
 public:
  Ref<CommonCell> prefa;
  Ref<Text> txtNum, txtTip;
  Ref<SceneObject> bgTip, newBg;
  std::string entry;
  void Show(const std::string& award, const std::string& tag, bool isAdded);
};

class FightEndCellItemList : public Component {
 public:
  Ref<FightEndCell> cellParent;
  bool isSortQuality = false;

  void SetData_First(const std::string& awards, const std::string& firstKill, const std::string& extra);
  void setData(const std::string& awards);  // awards: those of the fight, then those added; indexFirst() stays the same
  const std::vector<Ref<FightEndCell>>& listCell() const { return _list; }
  int indexFirst() const { return awardLength_first; }
  void MoveY(int num, Callback<> then);  // lets num cells slide down, one after the other
  void onCreate() override { show(cellParent, false); }

 private:
  int awardLength_first = 0;
  std::vector<std::string> firstKillAwards, extraAwards;
  std::vector<Ref<FightEndCell>> _list;
};
