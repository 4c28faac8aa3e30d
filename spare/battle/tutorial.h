// What completes a tutorial's steps from outside, and hints that none of them shows.
#pragma once
#include "battle/hud/tutorial/TutorialItem.h"
#include "engine/physics/collider.h"

class TutorialCompleter : public Component {
 public:
  int step = 0;
  bool autoInit = false, autoDestory = false, isComplete = false;

 protected:
  void complete(bool isEnd);
};

// On an event object of a spawner.
class TutorialEvent : public TutorialCompleter {
 public:
  float waitTime = 0;
  bool onBegin = false, onEnd = false, isEnd = false;
  void OnSpawnBegin() { onEvent(onBegin); }
  void OnSpawnEnd() { onEvent(onEnd); }
  void enter() { complete(isEnd); }

 private:
  void onEvent(bool wanted);
};

// On a zone that the player's hero is to walk into.
class TutorialTrigger : public TutorialCompleter, public ContactListener {
 public:
  void onTriggerEnter(const Contact& contact) override;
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

// A mark in the world: under the camera, at the hero's height, facing him.
class TutorialPlayerBox : public TutorialItem {
 public:
  void SetItem(Vec3 pos, Vec3 scale, const std::string& str, int step) override;
  void SetPosRot(Vec3 cameraPos, Vec3 playerPos);
};
