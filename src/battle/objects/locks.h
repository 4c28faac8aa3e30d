// How hits lock a stage object, and how it is to die.
#pragma once
#include <array>

#include "engine/core/ref.h"

struct DoKillInfo {
  Ref<Object> killer;        // null: it dies from an effect
  bool immediately = false;  // without the dying animation
};

// The hits that have locked a target, so that no other hit can strike it: [0] in this fixed step, [1] in the one before.
using LockSlots = std::array<Ref<Object>, 2>;
