// What is pressed lights up, and nothing can be touched until it acts.
#pragma once
#include "engine/scene/scene.h"

namespace sidestories {

void flashThen(const Ref<Component>& pressed, Callback<> then);

}  // namespace sidestories
