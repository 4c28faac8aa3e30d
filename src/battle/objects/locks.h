// How a stage object is held by hits, and how it is to die.
#pragma once
#include <array>

#include "engine/core/ref.h"

struct DoKillInfo {
  Ref<Object> killer;        // none for deaths from effects
  bool immediately = false;  // without the dying animation
};

// Who holds a target: [0] in this fixed step, [1] in the one before.
using LockSlots = std::array<Ref<Object>, 2>;
