// A list of any length on a dozen cells: those that leave on one side come back in on the other.
#pragma once
#include "engine/interface/box.h"

class ListView : public Scroll {
 public:
  Ref<SceneObject> cell;  // the template, hidden. Its box tells the size; without a width it fills the list's
  float gap = 10, gapX = 18, before = 0;
  int most = 99;          // columns
  int rows = 0;           // how many items there are
  Callback<Ref<SceneObject>, int> fill;  // writes an item into a cell, before it is shown

  void reload(bool toTop = false);       // fills all that is shown again
  void showItem(int index);              // scrolls until it is in sight
  Ref<SceneObject> shownCell(int index) const;
  int firstShown() const { return first; }

  Vec2 want(float width) override;
  void place(Rect rect) override;
  float length() const override;
  bool changed() override;
  bool blank() const override { return false; }

 private:
  struct Slot { Ref<SceneObject> object; int item = -1; };
  Vec2 cellSize(float width) const;
  std::vector<Slot> slots;
  int columns = 1, first = 0, laidRows = -1;
  float high = 0;
  bool again = false;
};
