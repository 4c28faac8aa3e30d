// A button by its name, its code and what the moves call it; and a model's shadow.
#pragma once
#include <string_view>

#include "battle/records/enums.h"
#include "engine/core/ref.h"

class SceneObject;
struct InputReferences;

namespace P_Utility {
void SetShadow(const Ref<SceneObject>& model, bool useFs_Shadow, int runtimeShadow, bool useShadowLOD);
int GetInputKeyCode(std::string_view name);  // -1 for what isn't "attack1", "skill1", "skill10" or "AoYi1"
std::string GetInputKeyCode(int code);
ButtonPress GetInputButtonPress(std::string_view name);
ButtonPress GetInputButtonPress(int inputCode);
std::string GetInputButtonName(ButtonPress button);
Ref<InputReferences> GetInputReference(ButtonPress button);  // the player's, as the options have it
}  // namespace P_Utility
