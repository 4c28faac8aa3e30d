/*
 * Translates between buttons, input names and input codes by searching the first player's inputs
 * in the fight's options. A separate fixed table pairs four move names with codes, and one
 * function switches model shadows. Nothing is cached, so a change in the options shows in the next
 * lookup.
 */
#include "battle/moves/P_Utility.h"

#include "battle/moves/FightHub.h"
#include "engine/world/skeleton.h"

static constexpr std::pair<std::string_view, int> keyCodes[] = {{"attack1", 10}, {"skill1", 20}, {"skill10", 30}, {"AoYi1", 40}};

// The member pointer picks the field to compare, so one search serves names, codes and buttons.
// The first match wins. Without a config the result is null, which buttonOf turns into None.
template <class Field, class Value> static Ref<InputReferences> inputWith(Field InputReferences::*field, const Value& value) {
  if (!FightHub::config) return nullptr;
  for (const Ref<InputReferences>& input : FightHub::config->player1_Inputs)
    if ((*input).*field == value) return input;
  return nullptr;
}
static ButtonPress buttonOf(const Ref<InputReferences>& input) { return input ? input->engineRelatedButton : ButtonPress::None; }

// Switches the shadows of the model's figures on or off. Whatever kind is asked for, a shadow is an oval under the feet.
void P_Utility::SetShadow(const Ref<SceneObject>& model, bool useFs_Shadow, int runtimeShadow, bool useShadowLOD) {
  if (!model) return;
  // Any one of the three settings is enough to switch the shadow on.
  for (const Ref<Skeleton>& figure : model->allBelow<Skeleton>()) figure->shadow = useFs_Shadow || useShadowLOD || runtimeShadow != 0;
}

int P_Utility::GetInputKeyCode(std::string_view name) {
  for (const auto& [key, code] : keyCodes)
    if (key == name) return code;
  return -1;
}

// An unknown code gives an empty string, where the overload above gives -1 for an unknown name.
std::string P_Utility::GetInputKeyCode(int code) {
  for (const auto& [key, itsCode] : keyCodes)
    if (itsCode == code) return std::string(key);
  return {};
}

ButtonPress P_Utility::GetInputButtonPress(std::string_view name) { return buttonOf(inputWith(&InputReferences::inputButtonName, name)); }
ButtonPress P_Utility::GetInputButtonPress(int inputCode) { return buttonOf(inputWith(&InputReferences::inputCode, inputCode)); }
Ref<InputReferences> P_Utility::GetInputReference(ButtonPress button) { return inputWith(&InputReferences::engineRelatedButton, button); }

std::string P_Utility::GetInputButtonName(ButtonPress button) {
  const Ref<InputReferences> input = GetInputReference(button);
  return input ? input->inputButtonName : "";
}
