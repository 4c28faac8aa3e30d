// The game's list. Its owner says how many rows there are, and fills the cells. A DataListController does both by itself.
#pragma once
#include "engine/interface/list.h"

class TableView : public ListView {
 public:
  enum ScrollType { Lock_Horizontal, Lock_Vertical };
  Callback<int&> delegateNumberOfCells;
  bool movable = true;
  bool eventToParent = false;  // drags in the locked direction move the scroll view around it
  ScrollType m_ScrollLockType = Lock_Vertical;

  // startIndex: the row at the top. -1: the first row glides into place. -2: the list stays where it is. cleanCell: makes new cells.
  void ReloadData(int startIndex = -1, bool cleanCell = false);
  void showItem(int index);
  std::vector<Ref<SceneObject>> GetCellsTrans() { return shownCells(); }

  bool takes(Touch::Kind kind) const override { return movable && ListView::takes(kind); }
  bool dragsAlong(Vec2 by) const override {
    const bool across = std::abs(by.x) > std::abs(by.y);
    return eventToParent ? across != (m_ScrollLockType == Lock_Horizontal) : ListView::dragsAlong(by);
  }
};
