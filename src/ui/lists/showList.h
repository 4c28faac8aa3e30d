// Lists and copies for screens that have several, or that are no list themselves.
//   showList<RankCell>(rankView, ranks);                             each cell is given its item: Data(item)
//   showList<RankCell>(rankView, ranks, [this](RankCell& cell, const Ref<Rank>& rank, int index) { … });
//   showCopies(statCell, stats);                                     the same with all of them at once, beside their template
#pragma once
#include "engine/interface/list.h"
#include "net/refusal.h"
#include "ui/lists/TableView.h"

struct GiveData {
  template <class C, class Item> void operator()(C& cell, const Item& item, int) const { cell.Data(item); }
};

// The list stays where it is scrolled to. toTop: it begins at its top, if the player has asked for it.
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

// So many copies of a template stand beside it, and it is hidden. Those that are there are used again.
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
