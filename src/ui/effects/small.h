// Small pieces that effects and screens carry for one job each.
#pragma once
#include "engine/interface/blocks.h"

// Ends its object, or only hides it, after a while.
class SpriteEff : public Component {
 public:
  float delayTime = 1.6f;
  bool isDestroy = true;
  Callback<> destroyCB;
  static Ref<SpriteEff> AddNewEff(const Ref<SceneObject>& res, const Ref<SceneObject>& parent, float delayTime);
  void delay();
  void onEnable() override;
  void onDisable() override { delay(); }
  void onDestroy() override { destroyCB(); }
};

// Passes an animation's events on to whoever its template names.
class AnimEventCommon : public Component {
 public:
  Event<> evt;
  std::vector<Event<>> Events, EventIndex;
  Callback<const std::string&> actionType;
  int index = 0;
  void PlayEnd() { evt(); }
  void EventHandle();       // all at once
  void EventIndexHandle();  // one after the other
  void EndType(const std::string& type) { actionType(type); }
  void onEnable() override { index = 0; }
};

// Flies to a target, wherever that goes, and is there after six seconds at the latest.
class FlyingObject : public Component {
 public:
  bool objectDestroy = true;
  void Fly(const Ref<SceneObject>& target, float speed, float minDistance, Callback<> then);
  void DestroyObj();
  void onUpdate() override;

 private:
  Ref<SceneObject> target;
  float speed = 0, minDistance = 1;
  Callback<> onFlyingEnd;
};

// Keeps a piece of the interface over something in the world.
class RectOverlay : public Component {
 public:
  Ref<SceneObject> target;
  Vec3 posTargetOff;  // in the world
  Vec2 posRectOff;    // on the screen
  void onLate() override;
};

// A line of a result that shows after its delay, rises and goes: one for each thing that grew.
class TweenTxt : public Component {
 public:
  void TweenTo(float delayTime, float timeNum, float endY, Callback<> compCB = {});
  void StartPlayAnim();
  void onDisable() override;

 private:
  float seconds = .5f, high = 80;
  Callback<> then;
};
