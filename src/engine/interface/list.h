// A list of any length, with cells only for the items in sight. A cell that scrolls out of sight is used again for another item.
#pragma once
#include "engine/interface/widgets.h"

class ListView : public Scroll {
 public:
  Ref<Box> nothing;       // shown while there are no rows
  Ref<SceneObject> cell;  // the hidden template. Its box gives the size; without a width, cells fill their columns
  float gap = 10, gapX = 18, before = 0, behind = 0, middle = 0;  // middle: extra room between the left and right half of the columns
  int most = 99;                                                  // columns
  int rows = 0;                                                   // how many items there are
  int spare = 1;                                                  // lines kept ready beyond each edge
  Callback<Ref<SceneObject>, int> made;                           // called for each new cell
  Callback<Ref<SceneObject>, int> fill;                           // writes an item into a cell, before it is shown
  Callback<int, float&> lengthOf;       // sets the length of an item's line, if lines differ; only with one column
  Callback<int, std::string&> groupOf;  // sets an item's group; each cell is used for one group only
  struct Section {
    int first;  // index of its first item
    std::string title;
  };
  std::vector<Section> sections;  // each starts a new line with its title. Sorted by `first`; changes count from the next reload()

  void reload(bool toTop = false);  // fills all visible cells again
  void showItem(int index);         // scrolls until the item is in sight
  Ref<SceneObject> shownCell(int index);
  std::vector<Ref<SceneObject>> shownCells();  // in the order of their items
  int itemOf(const SceneObject& cell) const;   // the item that it shows; -1: none
  void forgetCells();                          // deletes all cells; new ones are copied from the template
  float startOf(int line) const;               // where the line begins
  void settle();                               // updates the cells now, instead of just before the next frame is drawn

  Vec2 want(float width) override;
  void place(Rect rect) override;
  void paint(Painter& to) override;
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
  void breakLines();
  int lines() const { return starts.empty() ? (rows + columns - 1) / columns : int(lengths.size()); }
  int firstOf(int line) const;  // the line's first item
  int lineOf(int item) const;
  float lengthOfLine(int line) const { return starts.empty() ? high : lengths[size_t(std::clamp(line, 0, lines() - 1))]; }
  Slot& slotFor(int item, int last);
  std::vector<Slot> slots;
  std::vector<float> starts, lengths;  // empty without sections and `lengthOf`; `starts` also has the end of the last line
  std::vector<int> firsts;
  std::vector<Writing> titles;
  int columns = 1, first = 0, laidRows = -1;
  float high = 0, across = 0;
  bool reloaded = false, linesChanged = true, placing = false;
};
