/*
 * Copies records by their described members and makes the numbers that identify them.
 */
#include "battle/records/Own.h"

#include "engine/core/copies.h"

Ref<Object> cloneRecord(const Ref<Object>& record) {
  if (!record) return nullptr;
  // The object's actual type, not the Ref's, so a derived record is copied whole.
  const Type& type = *Type::of(*record);
  const Ref<Object> copy = makeRecord(type);
  copyAll(type, type.from(copy.get()), type.from(record.get()), {});
  return copy;
}

void copyOwn(const Kind& kind, void* to, const void* from, const Copies&) {
  point(kind, to, cloneRecord(static_cast<const AnyRef*>(from)->object()).get());
}

int newHashCode() {
  static int last = 0;
  // Runs from 1 to INT32_MAX, then starts at 1 again without overflowing.
  return last = last % INT32_MAX + 1;
}

int nameHash(std::string_view name) {
  uint32_t hash = 2166136261u;
  // The cast to uint8_t gives the same hash whether char is signed or not.
  for (const char letter : name) hash = (hash ^ uint8_t(letter)) * 16777619u;
  return int(hash);
}
