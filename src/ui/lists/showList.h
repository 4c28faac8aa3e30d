// Lists and copies, for screens that have several lists or aren't lists themselves.
//   showList<RankCell>(rankView, ranks);                             each cell gets its item: Data(item)
//   showList<RankCell>(rankView, ranks, [this](RankCell& cell, const Ref<Rank>& rank, int index) { … });
//   showCopies(statCell, stats);                                     the same without scrolling: all copies are beside their template
#pragma once
#include "engine/interface/list.h"
#include "net/refusal.h"
#include "ui/lists/TableView.h"

struct GiveData {
  template <class C, class Item> void operator()(C& cell, const Item& item, int) const { cell.Data(item); }
};

// The list keeps its scroll position. toTop: it begins at the top, unless the page updates itself.
template <class C, class All, class Draw = GiveData>
void showList(const Ref<ListView>& list, const All& all, Draw draw = {}, bool toTop = false) {
  if (!list) return;
  std::vector<std::decay_t<decltype(*std::begin(all))>> items;
  for (const auto& item : all) items.push_back(item);
  list->rows = int(items.size());
  list->fill = {list.get(), [items = std::move(items), draw](Ref<SceneObject> cell, int index) {
                  if (const Ref<C> drawn = cell->get<C>()) draw(*drawn, items[size_t(index)], index);
                }};
  list->reload(toTop && !Asking::isUnseen());
}

// Hides a template and returns so many copies beside it. Existing copies are used again.
std::vector<Ref<SceneObject>> copiesOf(const Ref<SceneObject>& original, int count);

template <class C, class All, class Draw = GiveData>
std::vector<Ref<C>> showCopies(const Ref<C>& original, const All& all, Draw draw = {}) {
  std::vector<Ref<C>> copies;
  if (!original) return copies;
  for (const Ref<SceneObject>& copy : copiesOf(&original->object(), int(all.size()))) copies.push_back(copy->template get<C>());
  int index = 0;
  for (const auto& item : all) {
    draw(*copies[size_t(index)], item, index);
    ++index;
  }
  return copies;
}
