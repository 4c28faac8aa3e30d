// The tabs of a screen, each with its page. It stands beside the kit's tabs.
#pragma once
#include "engine/core/question.h"
#include "engine/interface/blocks.h"

class TabController : public Component {
 public:
  Ref<Text> txtTitle;  // bears the chosen tab's name
  std::vector<Ref<SceneObject>> pannels;
  Callback<int> clickCB;
  int curIndex = 0;  // the one that was asked for last, also if it is locked

  int btnNum() const { return int(tabs().names.size()); }
  void setNames(std::vector<std::string> names) { tabs().setNames(std::move(names)); }
  void OnSwitchTab(int index);
  void SetShowHide(int i, bool isShow) { isShow ? show(i) : hide(i); }
  void show(int i);
  void hide(int i);  // and goes to another one
  bool IsShow(int i) const;
  void onCreate() override;

 private:
  Tabs& tabs() const { return *object().get<Tabs>(); }
  void pressed(int index);
  int shown = -1;
};
extern Question<bool(const Ref<SceneObject>& button)> isLocked;  // its function isn't open to the player yet

// Scroll views that leave drags in one direction to what they stand in.
class ScrollLock : public Scroll {
 public:
  bool horizontal = false;  // the direction that it leaves
  bool dragsAlong(Vec2 by) const override { return horizontal != (std::abs(by.x) > std::abs(by.y)); }
};

class RichTextDropDownOverride : public Dropdown {
 public:
  Event<> evtClick;
  void touched(const Touch& touch) override {
    Dropdown::touched(touch);
    if (touch.kind == Touch::click) evtClick();
  }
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
