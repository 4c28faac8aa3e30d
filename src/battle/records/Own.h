// What the records of battles share: parts that are copied with their holder, and numbers to know them by.
#pragma once
#include "engine/core/describe.h"

// A Ref to a record that belongs to its holder: a described copy of the holder gets a record of its own.
template <class T> class Own : public Ref<T> {
 public:
  using Ref<T>::Ref;
  Own() = default;
  Own(Ref<T> record) : Ref<T>(std::move(record)) {}
};
void copyOwn(const Kind& kind, void* to, const void* from, const Copies& copies);
template <class T> inline constexpr Kind kindOf<Own<T>> = {&readRef, &writeRef, &copyOwn, &Described<T>::type, true};

// A new record with the described values of this one; null stays null.
template <class T> Ref<T> Clone(const Ref<T>& record) {
  extern Ref<Object> cloneRecord(const Ref<Object>& record);
  return cast<T>(cloneRecord(record));
}

int newHashCode();                    // given at birth, never 0 and never again
int nameHash(std::string_view name);  // the key of a move or a sound in tables
