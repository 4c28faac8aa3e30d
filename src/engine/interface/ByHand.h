// Marks a golden button that "Done" on the keyboard must not press, because it uses something up.
//   buttonOf(*this, "Send")->object().getOrAdd<ByHand>();
#pragma once
#include "engine/scene/scene.h"

struct ByHand : Component {};
