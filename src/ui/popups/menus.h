// Small menus beside what was tapped.
#pragma once
#include "engine/scene/scene.h"

void closeOnTapBeside(Component& view, const Ref<SceneObject>& menu, Callback<> close);
// Places a menu beside what was tapped, but inside the screen. tapped null: in the middle of the screen.
void standBeside(const Ref<SceneObject>& menu, const Ref<SceneObject>& tapped, bool atItsRight);
