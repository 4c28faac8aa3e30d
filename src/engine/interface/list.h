// A list of any length on a dozen cells: those that leave on one side come back in on the other.
#pragma once
#include "engine/interface/box.h"

class ListView : public Scroll {
 public:
  Ref<Box> nothing;       // shown while there are no rows
  Ref<SceneObject> cell;  // the template, hidden. Its box tells the size; without a width it fills the list's
  float gap = 10, gapX = 18, before = 0, behind = 0, middle = 0;  // middle: how far the right half of the columns stands apart
  int most = 99;                                                  // columns
  int rows = 0;                                                   // how many items there are
  int spare = 1;                                                  // lines kept ready beyond each edge
  Callback<Ref<SceneObject>, int> made;                           // a new cell
  Callback<Ref<SceneObject>, int> fill;                           // writes an item into a cell, before it is shown
  Callback<int, float&> lengthOf;                                 // of an item's line, when they differ; in a list with one column
  Callback<int, std::string&> groupOf;                            // a cell serves only items of its group

  void reload(bool toTop = false);  // fills all that is shown again
  void showItem(int index);         // scrolls until it is in sight
  Ref<SceneObject> shownCell(int index);
  std::vector<Ref<SceneObject>> shownCells();  // by their items
  int itemOf(const SceneObject& cell) const;   // which one it shows; -1: none
  void forgetCells();                          // new ones are made of the template
  float startOf(int line) const;               // where it begins
  void settle();                               // at once what else happens before the next frame is drawn

  Vec2 want(float width) override;
  void place(Rect rect) override;
  float length() const override;
  bool changed() override;
  bool blank() const override { return false; }

 private:
  struct Slot {
    Ref<SceneObject> object;
    int item = -1;
    std::string group;
  };
  Vec2 measure(float width);
  int lineAt(float offset) const;
  int lines() const { return (rows + columns - 1) / columns; }
  Slot& slotFor(int item, int last);
  std::vector<Slot> slots;
  std::vector<float> starts;  // of lines that differ in length, and where the last one ends
  int columns = 1, first = 0, laidRows = -1;
  float high = 0, across = 0;
  bool again = false, anew = true, placing = false;
};
