// The hints that a tutorial's steps put on the screen. Their places count from its middle, y upwards.
#pragma once
#include "engine/interface/widgets.h"

class Animator;
class Character;
class TutorialUIController;

class TutorialItem : public Component {
 public:
  Ref<Text> text;       // else the first below it
  Ref<Animator> guide;  // of a figure that greets
  Ref<TutorialUIController> uiController;

  virtual void InitItem();
  virtual void SetItem(Vec3 pos, Vec3 scale, const std::string& str, int step);
  void SetActive(bool on) { object().setActive(on); }
  void OnClick();
  void onEnable() override;
};

// Grows and fades in, stays, leaves, and then completes its step.
class TutorialTip : public TutorialItem {
 public:
  Vec3 changeStart, changeEnd;  // its scale and alpha before the intro and after the outro, and how long those take
  float waitOnEnd = 0;          // it stays at least so long
  void SetItem(Vec3 pos, Vec3 scale, const std::string& str, int step) override;

 private:
  Routine play(int step);
  Routine change(Vec3 from, Vec3 to, float seconds);
};

// What the player's hero says, with his name and head.
class TutorialPlayer : public TutorialItem {
 public:
  Ref<Image> playerHead;
  Ref<Text> nameText;
  void InitPlayerInfo(const Character& character);
  void SetItem(Vec3 pos, Vec3 scale, const std::string& str, int step) override;
};

// A mark in the world: under the camera, at the hero's height, facing him.
class TutorialPlayerBox : public TutorialItem {
 public:
  void SetItem(Vec3 pos, Vec3 scale, const std::string& str, int step) override;
  void SetPosRot(Vec3 cameraPos, Vec3 playerPos);
};
