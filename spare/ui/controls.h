// Controls that tell more of a finger than the kit's own.
#pragma once
#include "engine/interface/blocks.h"

// Scroll views that leave drags in one direction to what they stand in.
class ScrollLock : public Scroll {
 public:
  bool horizontal = false;  // the direction that it leaves
  bool dragsAlong(Vec2 by) const override { return horizontal != (std::abs(by.x) > std::abs(by.y)); }
};

class RichTextDropDownOverride : public Dropdown {
 public:
  Event<> evtClick;  // its list opens, or closes
  void touched(const Touch& touch) override;
  void onUpdate() override;

 private:
  Ref<SceneObject> list;
  bool isOpen = false;
};

// A button that tells press, release and holding apart.
class BtnDownUpEsc : public Button {
 public:
  enum BtnEscSoundType { SoundDown, SoundUp, SoundClick, SoundEsc };
  bool isPlaySound = true;
  BtnEscSoundType SoundType = SoundUp;
  std::string soundName = "Click3";
  float delay = .5f;        // until it counts as held
  float nextClickTime = 0;  // seconds between two presses; 0: as fast as he can
  Event<> Down, Up, Esc, LongDown;
  Event<>& Click = onClick;

  void touched(const Touch& touch) override;
  bool takes(Touch::Kind kind) const override { return kind <= Touch::exit; }

 private:
  void held() {
    if (isDown) LongDown();
  }
  void sound(BtnEscSoundType at) const;
  bool isDown = false;
  double startDownTime = 0;
};
