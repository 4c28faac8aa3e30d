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
