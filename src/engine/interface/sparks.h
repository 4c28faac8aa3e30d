// Light for what went well. It lies on any widget, takes no touches, and needs no art of its own.
#pragma once
#include "engine/interface/box.h"

void burst(const Ref<Component>& on);                     // once: a flash, and stars that fly apart
void sparkle(const Ref<Component>& on, bool lit = true);  // small stars twinkle on it, below what it says, until they are put out
