// Returns the name that DESCRIBE_ENUM gives a value. Empty: it has none.
#pragma once
#include "engine/core/describe.h"

template <class E> std::string enumName(E value) {
  for (const Member& member : Described<E>::type->members())
    if (int64_t(member.offset) == int64_t(value)) return std::string(member.name);
  return {};
}
