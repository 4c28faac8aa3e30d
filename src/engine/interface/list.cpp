/*
 * Lays out and scrolls a long list while keeping cells just for the lines near the visible
 * stretch. measure() works out the cell size and columns, breakLines() builds tables of line
 * starts if lines differ, and place() turns the scroll offset into a range of items and gives each
 * a slot. Slots outlive the items they show: an item of -1 marks one as unused. reload() and a new
 * number of rows only mark the list as out of date, so methods that look at cells call settle()
 * first.
 */
#include "engine/interface/list.h"

#include <algorithm>

#include "engine/interface/blocks.h"
#include "engine/interface/screen.h"
#include "engine/interface/taller.h"

DESCRIBE("ListView", ListView, Scroll, nothing, cell, gap, gapX, before, behind, middle, most, spare);

static Box* boxOf(const Ref<SceneObject>& object) { return object ? object->box : nullptr; }

// --- position of lines

// Returns a cell's size, and updates the number of columns. In a sideways list, each line is a column.
Vec2 ListView::measure(float width) {
  const Box* box = boxOf(cell);
  // With a width of 582, a gap of 18 and three columns, a cell gets (582 + 18) / 3 - 18 = 182, and
  // 3 * 182 + 2 * 18 is 582 again. 99 stands for no limit, and then a cell takes the full width.
  const float share = most < 99 ? (width + gapX) / float(std::max(most, 1)) - gapX : width;  // cells without a width fill their columns
  const Vec2 size = sideways ? Vec2{box && box->wish.w ? box->wish.w : 96, box && box->wish.h ? box->wish.h : width}
                             : Vec2{box && box->wish.w ? box->wish.w : share, box ? box->wish.h : 92};
  high = sideways ? size.x : size.y;
  across = sideways ? size.y : size.x;
  // The half pixel keeps rounding from costing a column: 600.5 / 200 still gives 3 where 599.99 /
  // 200 would give 2. There is at least one column, even if the cell is wider than the list.
  const int fitting = std::clamp(int((width + gapX + .5f) / (across + gapX)), 1, std::max(most, 1));
  // The last entry of `firsts` is the number of rows at the time of breaking, so a difference
  // shows that rows came or went. `|=` keeps a request made by reload().
  linesChanged |= std::exchange(columns, fitting) != fitting || (!firsts.empty() && firsts.back() != rows);
  if (std::exchange(linesChanged, false)) breakLines();
  return size;
}

static constexpr float titleRoom = 44;

// Uses `high` and `columns`, so measure() sets both before it calls this. With three columns,
// seven rows and sections at 0 and 4, `firsts` becomes 0, 3, 4, 7.
void ListView::breakLines() {
  starts.clear();
  lengths.clear();
  firsts.clear();
  // Lines of equal length need no tables. The other methods take empty ones as a sign to calculate
  // positions instead.
  if (!rows || (!lengthOf && sections.empty())) return;
  float at = before;
  size_t section = 0;
  for (int item = 0; item < rows;) {
    // If several sections start at the same item, the last one's title counts, and an empty title
    // takes no room.
    bool titled = false;
    while (section < sections.size() && sections[section].first <= item) titled = !sections[section++].title.empty();
    if (titled) at += titleRoom;
    float own = high;
    lengthOf(item, own);
    starts.push_back(at);
    lengths.push_back(own);
    firsts.push_back(item);
    at += own + gap;
    item = std::min(item + columns, section < sections.size() ? sections[section].first : rows);
  }
  // One entry more than there are lines: the end of the last line, with its gap, and the number of
  // rows. length() and firstOf() rely on them.
  starts.push_back(at);
  firsts.push_back(rows);
}
int ListView::firstOf(int line) const { return firsts.empty() ? line * columns : firsts[size_t(std::clamp(line, 0, lines()))]; }
int ListView::lineOf(int item) const {
  return firsts.empty() ? item / columns : int(std::ranges::upper_bound(firsts, item) - firsts.begin()) - 1;
}
float ListView::startOf(int line) const {
  return starts.empty() ? before + float(line) * (high + gap) : starts[size_t(std::clamp(line, 0, int(starts.size()) - 1))];
}
int ListView::lineAt(float offset) const {
  const int last = std::max(lines() - 1, 0);
  if (starts.empty()) return std::clamp(int(std::floor((offset - before) / (high + gap))), 0, last);
  return std::clamp(int(std::ranges::upper_bound(starts, offset) - starts.begin()) - 1, 0, last);
}
// The start of the line after the last includes one gap too many. Three lines of 92 with gaps of
// 10 end at 306 - 10 = 296.
float ListView::length() const { return rows ? startOf(lines()) - gap + behind : before + behind; }
Vec2 ListView::want(float width) {
  measure(width);
  return {width, std::max(0.f, length())};
}

// --- cells and their items

bool ListView::changed() { return Scroll::changed() | std::exchange(reloaded, false) | (std::exchange(laidRows, rows) != rows); }
void ListView::reload(bool toTop) {
  if (toTop) scroll = 0;
  // The objects stay for reuse. Without an item, they are filled again by the next place().
  for (Slot& slot : slots) slot.item = -1;
  reloaded = linesChanged = true;
  show(nothing, !rows);
}
void ListView::settle() {
  if (reloaded || laidRows != rows) screen.layout();
}
void ListView::forgetCells() {
  for (const Slot& slot : slots) destroy(slot.object);
  slots.clear();
}

void ListView::showItem(int index) {
  settle();
  const int line = lineOf(index);
  const float from = startOf(line), to = from + lengthOfLine(line), room = sideways ? at.w : at.h;
  // Scrolls no further than needed: a line above the visible stretch lands at its start, one below
  // at its end.
  if (from < scroll) scrollTo(from);
  else if (to > scroll + room) scrollTo(to - room);
}
Ref<SceneObject> ListView::shownCell(int index) {
  settle();
  for (const Slot& slot : slots)
    if (slot.item == index) return slot.object;
  return nullptr;
}
std::vector<Ref<SceneObject>> ListView::shownCells() {
  settle();
  std::vector<const Slot*> shown;
  for (const Slot& slot : slots)
    if (slot.item >= 0) shown.push_back(&slot);
  // Slots are in the order in which they were made, and reuse mixes their items.
  std::ranges::sort(shown, {}, &Slot::item);
  std::vector<Ref<SceneObject>> cells;
  for (const Slot* slot : shown) cells.push_back(slot->object);
  return cells;
}
int ListView::itemOf(const SceneObject& cell) const {
  for (const Slot& slot : slots)
    if (slot.object && cell.below(*slot.object)) return slot.item;
  return -1;
}

// --- layout

// Returns the cell that already shows this item. Otherwise it returns an unused one, or makes a new one.
ListView::Slot& ListView::slotFor(int item, int last) {
  for (Slot& slot : slots)
    if (slot.item == item) return slot;
  std::string group;
  groupOf(item, group);
  // Takes a cell of the same group whose item lies outside `first` to `last`. Cells for items
  // inside that range are spared even if the loop in place() hasn't reached them, so `first` must
  // be set before.
  for (Slot& slot : slots)
    if (slot.object && (slot.item < first || slot.item >= last) && slot.group == group) return slot;
  Slot& slot = slots.emplace_back(instantiate(cell, &object()), -1, group);
  // A copy, because the callback may do things that move the slots in memory. For the same reason
  // the slot is looked up again afterwards.
  const Ref<SceneObject> object = slot.object;
  made(object, item);
  return slots.back();
}

static constexpr float widestGap = 48;  // between tiles: with more room, tiles become wider. Cells and hero cards keep their size

static bool isTile(const SceneObject& cell) {
  const Ref<Row> row = cell.get<Row>();
  return row && row->tile && !row->plain;
}

// Returns how far a single line moves down: on a high screen, tiles that nearly fill a page are in the middle.
static float toMiddle(float line, float room) { return line < mostOfAPage ? 0 : std::clamp(room - line, 0.f, taller()) / 2; }

void ListView::place(Rect rect) {
  at = rect;
  // The callbacks may ask for a layout, which would come back here in the middle of the loop. `at`
  // is set before this, so the new place isn't lost.
  if (!cell || std::exchange(placing, true)) return;
  Vec2 size = measure(sideways ? rect.h : rect.w);
  const float room = sideways ? rect.w : rect.h, wide = sideways ? rect.h : rect.w;
  // Spreads the spare width between the columns: three of 300 in 1000 are 50 apart. For tiles that
  // is above the limit of 48, so they widen to 1048 / 3 - 48, about 301.3.
  float apart = columns > 1 ? std::max(gapX, (wide - middle - float(columns) * across) / float(columns - 1)) : 0;
  if (apart > widestGap && !sideways && isTile(*cell)) {
    apart = widestGap;
    size.x = (wide - middle + apart) / float(columns) - apart;
  }
  if (sideways ? columns == 1 : lines() == 1) rect.y += toMiddle(sideways ? size.y : high, at.h);
  first = firstOf(std::max(0, lineAt(scroll) - spare));
  // `last` is one past the final item. firstOf() can go beyond the rows when lines are equal,
  // hence the min.
  const int last = std::min(rows, firstOf(lineAt(scroll + room) + 1 + spare));
  // `rows` is compared again in each round because the callback below may have made the list
  // shorter.
  for (int i = first; i < last && i < rows; ++i) {
    Slot& slot = slotFor(i, last);
    const Ref<SceneObject> object = slot.object;
    // The item is noted before the callback runs. If that reloads the list, the slot goes back to
    // -1 and is filled again at the next layout. The slot isn't used after the callback, as it may
    // have moved.
    if (std::exchange(slot.item, i) != i) {
      show(object, true);
      fill(object, i);  // the callback may do anything, even reload this list
    }
    Box* const box = boxOf(object);
    if (!box) continue;
    const int line = lineOf(i), column = i - firstOf(line);
    const float along = startOf(line) - scroll, own = lengthOfLine(line);
    // The right half is moved by `middle`. With five columns, (5 + 1) / 2 is 3, so columns 3 and 4
    // move and the odd one stays on the left.
    const float beside = float(column) * ((sideways ? size.y : size.x) + apart) + (column >= (columns + 1) / 2 && columns > 1 ? middle : 0);
    box->place(sideways ? Rect{rect.x + along, rect.y + beside, own, size.y} : Rect{rect.x + beside, rect.y + along, size.x, own});
  }
  for (Slot& slot : slots)
    if (slot.item < first || slot.item >= last) {
      slot.item = -1;
      show(slot.object, false);
    }
  placing = false;
  placeHung();
}

void ListView::paint(Painter& to) {
  Scroll::paint(to);
  if (sideways || starts.empty()) return;
  const Painter::State before = to.now;
  to.clip(at);
  titles.resize(sections.size());
  for (size_t i = 0; i < sections.size(); ++i) {
    const auto& [item, title] = sections[i];
    // Skips a section if the next one starts at the same item, just as breakLines() does, so there
    // is one title for the room reserved.
    if (item >= rows || title.empty() || (i + 1 < sections.size() && sections[i + 1].first <= item)) continue;
    // The title starts 44 + 4 above its line and is 32 high, which leaves 16 between it and the
    // cells.
    const Rect place{at.x, at.y + startOf(lineOf(item)) - scroll - titleRoom - 4, at.w, 32};
    const Look look = theme::strong(24, 32, theme::brassLight);
    const float end = titles[i].size(title, look, at.w).x + 16;
    titles[i].draw(title, look, place, 0, .5f);
    to.fill({place.x + end, place.y + 16, place.w - end, 2}, theme::edge);
  }
  to.now = before;
}
