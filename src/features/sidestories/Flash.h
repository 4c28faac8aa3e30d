// Lights up what was pressed, and blocks all touches until `then` runs.
#pragma once
#include "engine/scene/scene.h"

namespace sidestories {

void flashThen(const Ref<Component>& pressed, Callback<> then);

}  // namespace sidestories
