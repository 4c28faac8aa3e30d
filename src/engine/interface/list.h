// A list of any length on a dozen cells: those that leave on one side come back in on the other.
#pragma once
#include "engine/interface/widgets.h"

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
  struct Section {
    int first;  // item
    std::string title;
  };
  std::vector<Section> sections;  // each begins a new line under its title; in the order of their items, counted from the next reload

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
  int firstOf(int line) const;  // its first item
  int lineOf(int item) const;
  float lengthOfLine(int line) const { return starts.empty() ? high : lengths[size_t(std::clamp(line, 0, lines() - 1))]; }
  Slot& slotFor(int item, int last);
  std::vector<Slot> slots;
  std::vector<float> starts, lengths;  // of lines that differ, and where the last one ends
  std::vector<int> firsts;
  std::vector<Writing> titles;
  int columns = 1, first = 0, laidRows = -1;
  float high = 0, across = 0;
  bool again = false, anew = true, placing = false;
};
