// The name that DESCRIBE_ENUM gave a value; empty where it gave none.
#pragma once
#include "engine/core/describe.h"

template <class E> std::string enumName(E value) {
  for (const Member& member : Described<E>::type->members())
    if (int64_t(member.offset) == int64_t(value)) return std::string(member.name);
  return {};
}
