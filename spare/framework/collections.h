// Collections with an order that callers rely on.
#pragma once
#include <algorithm>
#include <memory>
#include <optional>
#include <stdexcept>
#include <unordered_map>
#include <vector>

#include "engine/scene/scene.h"

// In the order of arrival, but that a new key takes the place that was left last. Stored as two lists, of keys and of values.
template <class Key, class Value> class UDictionary {
 public:
  using Pair = std::pair<const Key, Value>;
  // Asking for a missing key adds it with a default value, which also breaks off a walk in
  // progress. The reference holds only until the next new key, because entries may move when it
  // grows.
  Value& operator[](const Key& key) {
    if (Pair* found = find(key)) return found->second;
    return put(key, {});
  }
  const Value& at(const Key& key) const {
    const auto found = places.find(key);
    if (found == places.end()) throw std::out_of_range("no such key");
    return entries[found->second]->second;
  }
  void Add(const Key& key, Value value) {
    // put doesn't look for the key itself; a second entry for it would still be walked, though
    // places knew only the newer one.
    if (ContainsKey(key)) throw std::invalid_argument("the key is there already");
    put(key, std::move(value));
  }
  bool ContainsKey(const Key& key) const { return places.contains(key); }
  bool ContainsValue(const Value& value) const {
    return std::ranges::any_of(*this, [&](const Pair& pair) { return pair.second == value; });
  }
  // Null when the key is missing. The value may be changed through the pointer without disturbing
  // a walk, since version counts only changes of keys.
  Pair* find(const Key& key) {
    const auto found = places.find(key);
    return found == places.end() ? nullptr : &*entries[found->second];
  }
  bool Remove(const Key& key) {
    const auto found = places.find(key);
    if (found == places.end()) return false;
    // The slot is emptied and not erased, so the indexes in places stay right for the other keys.
    // From here on key isn't read, so it may refer into the entry itself.
    entries[found->second].reset();
    left.push_back(found->second);
    places.erase(found);
    ++version;
    return true;
  }
  void Clear() {
    // Without slots nothing changes and walks go on. A dictionary emptied by Remove still has
    // slots, so clearing it counts as a change.
    if (entries.empty()) return;
    entries.clear();
    left.clear();
    places.clear();
    ++version;
  }
  int Count() const { return int(places.size()); }

  // Whoever changes the keys while he walks is told.
  struct Iterator {
    using difference_type = std::ptrdiff_t;
    using value_type = Pair;
    const UDictionary* in = nullptr;
    size_t at = 0;
    int version = 0;
    const Pair& operator*() const { return *in->entries[at]; }
    const Pair* operator->() const { return &**this; }
    Iterator& operator++() {
      // A change is noticed at the next step, not when it happens, so whoever removes a key and
      // leaves the loop at once gets no exception.
      if (version != in->version) throw std::logic_error("the dictionary was changed meanwhile");
      // Passes over slots that Remove has emptied.
      for (++at; at < in->entries.size() && !in->entries[at]; ++at) {}
      return *this;
    }
    Iterator operator++(int) {
      Iterator before = *this;
      ++*this;
      return before;
    }
    // Places behind the last slot are all equal: a finished walk stands at entries.size(), while
    // end() holds the largest size_t.
    bool operator==(const Iterator& other) const { return at == other.at || (at >= in->entries.size() && other.at >= in->entries.size()); }
  };
  Iterator begin() const {
    // Leading slots may be empty; if all of them are, this stops at entries.size(), which equals
    // end().
    size_t first = 0;
    while (first < entries.size() && !entries[first]) ++first;
    return {this, first, version};
  }
  Iterator end() const { return {this, size_t(-1), version}; }

 private:
  // The key must not be there yet. The slot emptied last is filled first: after a, b, c and the
  // removal of a, then b, a new d takes slot 1 and the next e slot 0, so the walk gives e, d, c.
  Value& put(const Key& key, Value value) {
    size_t at = entries.size();
    if (left.empty()) entries.emplace_back();
    else {
      at = left.back();
      left.pop_back();
    }
    entries[at].emplace(key, std::move(value));
    places[key] = at;
    ++version;
    return entries[at]->second;
  }
  // Each slot is either filled and named in places or empty and listed in left, so the sizes of
  // those two add up to the size of this.
  std::vector<std::optional<Pair>> entries;
  std::vector<size_t> left;
  std::unordered_map<Key, size_t> places;
  int version = 0;
};

using Dictionary_String_Transform = UDictionary<std::string, Ref<SceneObject>>;

// By its keys. Small, and read more often than changed.
template <class Key, class Value> class SerializableDictionary {
 public:
  using Pair = std::pair<Key, Value>;
  // A missing key is inserted where lower_bound points, which keeps the pairs sorted: 3 goes
  // between 2 and 5. Inserting moves the pairs behind it, so references from earlier calls don't
  // outlast it.
  Value& operator[](const Key& key) {
    const auto place = placeOf(key);
    return place != pairs.end() && place->first == key ? place->second : pairs.insert(place, {key, {}})->second;
  }
  const Value& at(const Key& key) const {
    const auto found = std::ranges::find(pairs, key, &Pair::first);
    if (found == pairs.end()) throw std::out_of_range("no such key");
    return found->second;
  }
  void Add(const Key& key, Value value) {
    if (ContainsKey(key)) throw std::invalid_argument("the key is there already");
    (*this)[key] = std::move(value);
  }
  bool ContainsKey(const Key& key) const { return std::ranges::count(pairs, key, &Pair::first); }
  bool Remove(const Key& key) {
    return std::erase_if(pairs, [&](const Pair& pair) { return pair.first == key; });
  }
  int Count() const { return int(pairs.size()); }

  // Whoever changes their number while he walks is told.
  struct Iterator {
    const SerializableDictionary* in;
    int at, count;
    const Pair& operator*() const { return in->pairs[size_t(at)]; }
    Iterator& operator++() {
      // The number is compared only while another pair is ahead: with three pairs, a removal at
      // the first one throws at the next step, one at the last ends the walk quietly. One removed
      // and one added goes unnoticed.
      if (++at < count && count != in->Count()) throw std::logic_error("Collection was modified.");
      return *this;
    }
    bool operator==(const Iterator& other) const { return at == other.at; }
  };
  Iterator begin() const { return {this, 0, Count()}; }
  Iterator end() const { return {this, Count(), Count()}; }

 private:
  // The binary search needs sorted pairs; operator[] is the only place that inserts, and it does
  // so here.
  auto placeOf(const Key& key) { return std::ranges::lower_bound(pairs, key, {}, &Pair::first); }
  std::vector<Pair> pairs;
};

// False only when the JSON is no object.
template <class Dictionary> bool readDictionary(const Json& from, Dictionary& to) {
  if (!from.isObject()) return false;
  using Pair = std::remove_cvref_t<decltype(*to.begin())>;
  using Key = std::remove_const_t<typename Pair::first_type>;
  const Json &keys = from["keys"], &values = from["values"];
  if (!keys.isArray() || !values.isArray()) return true;  // one that was never stored keeps what it holds
  // Emptied only now, when both lists are known to be there, so that old keys don't mix with the
  // stored ones.
  to = {};
  // Keys and values belong together by index; of a key that is listed twice the last value stays.
  for (int i = 0; i < int(keys.size()); ++i) to[as<Key>(keys[i])] = as<typename Pair::second_type>(values[i]);
  return true;
}
template <class Dictionary> Json writeDictionary(const Dictionary& from) {
  Json keys = Json::list(), values = Json::list();
  // Stores in the order of the walk. Empty slots of a UDictionary are not written, so one that is
  // read back has none.
  for (const auto& [key, value] : from) {
    keys.add(write(key));
    values.add(write(value));
  }
  return {{"keys", keys}, {"values", values}};
}
template <class K, class V> bool read(const Json& from, UDictionary<K, V>& to) { return readDictionary(from, to); }
template <class K, class V> Json write(const UDictionary<K, V>& from) { return writeDictionary(from); }
template <class K, class V> bool read(const Json& from, SerializableDictionary<K, V>& to) { return readDictionary(from, to); }
template <class K, class V> Json write(const SerializableDictionary<K, V>& from) { return writeDictionary(from); }

// A list that changes every frame and is walked many times in it. What ToArray gives stays as it is, whatever happens to the
// list meanwhile, and is made anew only after a change.
template <class T> class CacheObjectSimpleArray {
 public:
  // Shares ownership of the copy, so it stays valid after the list has changed or is gone.
  class Snapshot {
   public:
    explicit Snapshot(std::shared_ptr<const std::vector<T>> all) : all(std::move(all)) {}
    auto begin() const { return all->begin(); }
    auto end() const { return all->end(); }
    int size() const { return int(all->size()); }
    const T& operator[](int index) const { return (*all)[size_t(index)]; }
    // While one snapshot is held, the same id from a later one means that the list wasn't changed
    // in between.
    const void* id() const { return all.get(); }

   private:
    std::shared_ptr<const std::vector<T>> all;
  };

  // Only the sign of growSize matters: (8, -1) holds eight at most, (8, 2) makes room for eight
  // and grows without a limit.
  explicit CacheObjectSimpleArray(int count = 0, int growSize = 2) : most(growSize < 0 ? count : -1) { all.reserve(size_t(count)); }
  bool Contains(const T& value) const { return std::ranges::count(all, value); }
  void Add(const T& value) {  // nothing when it is full and may not grow
    if (most >= 0 && Length() >= most) return;
    all.push_back(value);
    // Lets go of the shared copy only; snapshots that were given out keep it alive.
    snapshot.reset();
  }
  template <class Values> void AddRange(const Values& values) {
    for (const T& value : values) Add(value);
  }
  int Remove(const T& value) {  // its place, or -1
    const int at = int(std::ranges::find(all, value) - all.begin());
    if (at == Length()) return -1;
    RemoveAt(at);
    return at;
  }
  // The index must lie within the list. Later elements move up, so the order stays.
  void RemoveAt(int index) {
    all.erase(all.begin() + index);
    snapshot.reset();
  }
  // Goes from the back, so that no element has to move. A from at or beyond the length changes
  // nothing and keeps the snapshot.
  void RemoveAll(int from) {
    while (Length() > from) RemoveAt(Length() - 1);
  }
  void Clear() { RemoveAll(0); }
  void Resize(int size, bool keep) {  // its room; what doesn't fit is lost
    RemoveAll(keep ? size : 0);
    all.reserve(size_t(size));
    // A fixed list takes the size as its new limit; for a growing one it is just reserved room.
    if (most >= 0) most = size;
  }
  void AsyncResize(int size, bool keep) { Resize(size, keep); }  // too quick to be worth a worker
  // T() also stands for "not found", so a stored value equal to it can't be told apart.
  template <class Match> T Find(Match match) const {
    const auto found = std::ranges::find_if(all, match);
    return found == all.end() ? T() : *found;
  }
  const T& operator[](int index) const { return all[size_t(index)]; }
  int Length() const { return int(all.size()); }
  Snapshot ToArray() {
    // The elements are copied at the first call after a change; further calls share that copy.
    if (!snapshot) snapshot = std::make_shared<const std::vector<T>>(all);
    return Snapshot(snapshot);
  }

 private:
  std::vector<T> all;
  std::shared_ptr<const std::vector<T>> snapshot;
  // The limit of a list that may not grow, or -1 for none.
  int most;
};

// Asked all the time whether something is in it: at a hundred objects a look through them is quicker than any map.
template <class T> using CacheObjectArray = CacheObjectSimpleArray<T>;
