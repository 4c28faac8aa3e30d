// Sparks on a widget, to celebrate a success. They take no touches.
#pragma once
#include "engine/interface/box.h"

void burst(const Ref<Component>& on);                     // once: a flash, and stars that fly apart
void sparkle(const Ref<Component>& on, bool lit = true);  // small stars that twinkle around its text; lit: false removes them
