// Helpers for battle records: parts that are copied with their owner, and numbers that identify records.
#pragma once
#include "engine/core/describe.h"

// A Ref to a record that belongs to its owner: a copy of the owner gets a copy of the record.
template <class T> class Own : public Ref<T> {
 public:
  using Ref<T>::Ref;
  Own() = default;
  Own(Ref<T> record) : Ref<T>(std::move(record)) {}
};
void copyOwn(const Kind& kind, void* to, const void* from, const Copies& copies);
template <class T> inline constexpr Kind kindOf<Own<T>> = {&readRef, &writeRef, &copyOwn, &Described<T>::type, true};

// Returns a copy of the record, with the members that its DESCRIBE lists; null for null.
template <class T> Ref<T> Clone(const Ref<T>& record) {
  extern Ref<Object> cloneRecord(const Ref<Object>& record);
  return cast<T>(cloneRecord(record));
}

int newHashCode();                    // another number at each call, never 0
int nameHash(std::string_view name);  // turns the name of a move or a sound into a key for maps
