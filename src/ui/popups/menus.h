// Small menus that float beside what was tapped.
#pragma once
#include "engine/scene/scene.h"

void closeOnTapBeside(Component& view, const Ref<SceneObject>& menu, Callback<> close);
// Always inside the screen. Without anything tapped: in its middle.
void standBeside(const Ref<SceneObject>& menu, const Ref<SceneObject>& tapped, bool atItsRight);
