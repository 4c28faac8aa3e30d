// One control of a fighter, and what became of it in this step.
#pragma once
#include "battle/records/enums.h"
#include "engine/core/ref.h"

struct InputReferences : Object {
  int inputCode = -1;  // by which the fighter is asked
  InputType inputType = InputType::HorizontalAxisFB;
  std::string inputButtonName, joystickAxisName;
  ButtonPress engineRelatedButton = ButtonPress::Foward;  // of an axis: the way in which it was last held
  std::string positiveKeyName, positiveDefaultKey, positiveAlternativeKey, negativeKeyName, negativeDefaultKey, negativeAlternativeKey;
  // While it plays:
  bool tempButton = false, tempDoButtonDown = false, tempDoButton = false, tempDoButtonUp = false;
  float tempAxisRaw = 0, tempLastHeldDown = 0, tempHeldDown = 0, heldDown = 0;
  int currentFrameCount = -1;  // in which it was last pressed anew

  void ResetInput();
};
