#include "engine/interface/list.h"

DESCRIBE("ListView", ListView, Scroll, cell, gap, gapX, before, most);

static Box* boxOf(const Ref<SceneObject>& object) { return object ? object->box : nullptr; }

Vec2 ListView::cellSize(float width) const {
  const Box* box = boxOf(cell);
  return box ? Vec2{box->wish.w ? box->wish.w : width, box->wish.h} : Vec2{width, 92};
}

float ListView::length() const { return before + std::ceil(float(rows) / float(columns)) * (high + gap) - gap; }

Vec2 ListView::want(float width) {
  const Vec2 size = cellSize(width);
  high = size.y;
  columns = std::clamp(int((width + gapX + .5f) / (size.x + gapX)), 1, std::max(most, 1));
  return {width, std::max(0.f, length())};
}

bool ListView::changed() { return Scroll::changed() | std::exchange(again, false) | (std::exchange(laidRows, rows) != rows); }

void ListView::reload(bool toTop) {
  if (toTop) scroll = 0;
  for (Slot& slot : slots) slot.item = -1;
  again = true;
}

void ListView::showItem(int index) {
  const float from = before + float(index / columns) * (high + gap);
  if (from < scroll) scrollTo(from);
  else if (from + high > scroll + at.h) scrollTo(from + high - at.h);
}

Ref<SceneObject> ListView::shownCell(int index) const {
  for (const Slot& slot : slots)
    if (slot.item == index) return slot.object;
  return nullptr;
}

void ListView::place(Rect rect) {
  at = rect;
  const Vec2 size = cellSize(rect.w);
  want(rect.w);
  const float across = columns > 1 ? std::max(gapX, (rect.w - float(columns) * size.x) / float(columns - 1)) : 0, step = high + gap;
  if (scroll > furthest() && !takes(Touch::click)) scroll = std::min(scroll, std::max(furthest(), 0.f));
  first = std::max(0, int((scroll - before) / step)) * columns;
  const int last = std::min(rows, (std::max(0, int((scroll + rect.h - before) / step)) + 1) * columns);
  const auto inSight = [&](const Slot& slot) { return slot.object && slot.item >= first && slot.item < last; };
  for (int i = first; i < last; ++i) {
    size_t at_ = 0;
    while (at_ < slots.size() && slots[at_].item != i) ++at_;
    if (at_ == slots.size())
      for (at_ = 0; at_ < slots.size() && inSight(slots[at_]); ++at_) {}
    if (at_ == slots.size()) slots.emplace_back();
    if (!slots[at_].object) slots[at_] = {instantiate(cell, &object())};
    if (std::exchange(slots[at_].item, i) != i) {
      const Ref<SceneObject> object = slots[at_].object;
      fill(object, i);  // may do anything, even reload
      if (at_ >= slots.size()) break;
    }
    show(slots[at_].object, true);
    if (Box* box = boxOf(slots[at_].object))
      box->place({rect.x + float(i % columns) * (size.x + across), rect.y + before - scroll + float(i / columns) * step, size.x, high});
  }
  for (Slot& slot : slots)
    if (!inSight(slot)) slot.item = -1, show(slot.object, false);
}
