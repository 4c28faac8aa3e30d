// Finds a button by its name, by its code or by the moves' name for it, and sets a model's shadow.
#pragma once
#include <string_view>

#include "battle/records/enums.h"
#include "engine/core/ref.h"

class SceneObject;
struct InputReferences;

namespace P_Utility {
void SetShadow(const Ref<SceneObject>& model, bool useFs_Shadow, int runtimeShadow, bool useShadowLOD);
int GetInputKeyCode(std::string_view name);  // -1 for all names but "attack1", "skill1", "skill10" and "AoYi1"
std::string GetInputKeyCode(int code);
ButtonPress GetInputButtonPress(std::string_view name);
ButtonPress GetInputButtonPress(int inputCode);
std::string GetInputButtonName(ButtonPress button);
Ref<InputReferences> GetInputReference(ButtonPress button);  // from the player's inputs in the fight's options
}  // namespace P_Utility
