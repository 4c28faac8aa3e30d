// A button that acts as soon as it is touched, and in each frame while it is held.
#pragma once
#include "ui/touch/TouchControl.h"

class M_TouchButton : public TouchControl {
 public:
  Event<> onDown, onPressed, onUp;
  Event<float> onPressedValue;
  TouchAxis axis;
  Ref<Image> rawImage;  // its picture; null: the first image in it
  std::string normalSprite, pressedSprite;
  Colour normalColor, pressedColor{0xB4B4B4};
  bool isSwipeIn = false;   // a finger that slides onto it presses it
  bool isSwipeOut = false;  // a finger that slides off it keeps it pressed
  bool isOnPress = false, isOnTouch = false;

  void ApllyState();
  bool takes(Touch::Kind kind) const override { return kind <= Touch::exit; }
  void touched(const Touch& touch) override;
  void onCreate() override;
  void onDisable() override;

 protected:
  void UpdateControlState() override;
  void DoActionBeforeEndOfFrame() override { axis.DoGravity(); }
  void SetVisible() override;
  void SetActivated() override;
  void fingered(const Touch& touch) override;
  bool isHeld() const override { return isOnTouch; }

 private:
  void press();
  void release();
  void followKey();
};
