/*
 * Keeps a borrowed list of records in order, beside a map from each id to its index in that list.
 * Lookups go through the map, so whatever changes the list has to keep the map in step: appending
 * adds one entry, while sorting and removing rebuild it. Merging JSON fills known records in place
 * and creates the others from their type's description.
 */
#include "engine/core/records.h"

#include <unordered_map>

#include "engine/core/log.h"

struct Places : std::unordered_map<int, size_t> {};

// Only the address of the type pointer is kept, and it is first followed when a record is handled,
// not here.
AnyRecords::AnyRecords(const Type* const* type, size_t key, std::vector<Ref<Object>>& all)
    : type(type), key(key), all(all), places(new Places) {}
AnyRecords::~AnyRecords() { delete places; }
void AnyRecords::clear() {
  all.clear();
  places->clear();
}

// key is an offset from the start of the described type, which needn't be where its Object part
// begins, so from() converts the pointer first.
int& AnyRecords::idOf(Object* object) const {
  return *static_cast<int*>(static_cast<void*>(static_cast<char*>((*type)->from(object)) + key));
}

Object* AnyRecords::find(int id) const {
  const auto found = places->find(id);
  return found == places->end() ? nullptr : all[found->second].get();
}

void AnyRecords::place() {
  places->clear();
  for (size_t i = 0; i < all.size(); ++i) (*places)[idOf(all[i].get())] = i;
}

AnyRecords::Change AnyRecords::merge(const Json& from) {
  Change change;
  const Type& kind = **type;
  std::string_view name;
  for (const Member& member : kind.members())
    if (member.kind && member.offset == key) name = member.key;
  for (const Json& item : pieces(from)) {
    int id;
    if (!read(item[name], id)) {
      logError(std::string(kind.name) + " without " + std::string(name) + " is left out: " + item.dump().substr(0, 60));
      continue;
    }
    Ref<Object> record = find(id);
    (record ? change.changed : change.added).push_back(record ? record : makeRecord(kind));
    // The new record is indexed at once, so a second item with the same id finds it and is listed
    // under changed, too.
    if (!record) {
      record = change.added.back();
      (*places)[id] = all.size();
      all.push_back(record);
    }
    readAll(kind, kind.from(record.get()), item);
  }
  return change;
}

// A merge sort, because std::sort can crash if the rule contradicts itself.
void AnyRecords::sort(bool (*less)(void*, Object*, Object*), void* rule) {
  std::vector<Ref<Object>> from = all;
  for (size_t width = 1; width < all.size(); width *= 2, std::swap(from, all))
    for (size_t begin = 0; begin < all.size(); begin += 2 * width) {
      size_t a = begin, b = std::min(begin + width, all.size());
      const size_t aEnd = b, bEnd = std::min(b + width, all.size());
      // On a tie the left run goes first, which keeps the sort stable. The indexes stay within
      // their runs whatever less answers.
      for (size_t to = begin; to < bEnd; ++to)
        from[to] = b == bEnd || (a < aEnd && !less(rule, all[b].get(), all[a].get())) ? all[a++] : all[b++];
    }
  place();
}

AnyRecords::Change AnyRecords::replace(const Json& from) {
  clear();
  return merge(from);
}

Ref<Object> AnyRecords::remove(int id) {
  const Ref<Object> gone = find(id);
  if (gone) {
    std::erase(all, gone);
    // Every record behind the removed one has moved forward, so its old index would be wrong.
    place();
  }
  return gone;
}

void AnyRecords::add(const Ref<Object>& record) {
  // emplace leaves an existing entry alone, so a replacement takes over the old record's position.
  const auto [place, fresh] = places->emplace(idOf(record.get()), all.size());
  if (fresh) all.push_back(record);
  else all[place->second] = record;
}
