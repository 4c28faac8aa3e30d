// One input of a fighter, a button or an axis, and its state in this step.
#pragma once
#include "battle/records/enums.h"
#include "engine/core/ref.h"

struct InputReferences : Object {
  int inputCode = -1;  // the code for Character::GetButton and GetAxis
  InputType inputType = InputType::HorizontalAxisFB;
  std::string inputButtonName, joystickAxisName;
  ButtonPress engineRelatedButton = ButtonPress::Foward;  // for an axis: its last direction
  std::string positiveKeyName, positiveDefaultKey, positiveAlternativeKey, negativeKeyName, negativeDefaultKey, negativeAlternativeKey;
  // During a fight:
  bool tempButton = false, tempDoButtonDown = false, tempDoButton = false, tempDoButtonUp = false;
  float tempAxisRaw = 0, tempLastHeldDown = 0, tempHeldDown = 0, heldDown = 0;
  int currentFrameCount = -1;  // the frame of the latest press

  void ResetInput();
};
