/*
 * Rolls recorded changes to JSON arrays and objects back, newest first, until only the first
 * `from` remain.
 */
#include "engine/core/journal.h"

constinit thread_local Journal* Journal::open = nullptr;

template <class T> static void takeBack(std::vector<T>& all, Journal::Change::Kind kind, size_t place, T before) {
  // When the last item was removed this is end(), where insert still works.
  const auto at = all.begin() + ptrdiff_t(place);
  if (kind == Journal::Change::added) all.erase(at);
  else if (kind == Journal::Change::replaced) *at = std::move(before);
  else all.insert(at, std::move(before));
}

void Journal::undo(size_t from) {
  // If c was added at 2 and item 0 then removed, item 0 must return first, or place 2 isn't c.
  for (; all.size() > from; all.pop_back()) {
    Change& change = all.back();
    if (change.document.isArray())
      takeBack(const_cast<std::vector<Json>&>(change.document.items()), change.kind, change.place, std::move(change.before));
    else
      takeBack(const_cast<std::vector<Json::Pair>&>(change.document.members()), change.kind, change.place,
               Json::Pair(std::move(change.name), std::move(change.before)));
  }
}
