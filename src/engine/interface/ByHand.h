// On a golden button: "Done" on the keyboard ends the typing and leaves the press to him, as it uses something up.
//   buttonOf(*this, "Send")->object().getOrAdd<ByHand>();
#pragma once
#include "engine/scene/scene.h"

struct ByHand : Component {};
