// Small components for effects and screens.
#pragma once
#include "engine/interface/blocks.h"

// Destroys or hides its object after a while.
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

// Forwards the events of an animation to the listeners in its template.
class AnimEventCommon : public Component {
 public:
  Event<> evt;
  std::vector<Event<>> Events, EventIndex;
  Callback<const std::string&> actionType;
  int index = 0;
  void PlayEnd() { evt(); }
  void EventHandle();       // calls all of Events
  void EventIndexHandle();  // calls the next one of EventIndex
  void EndType(const std::string& type) { actionType(type); }
  void onEnable() override { index = 0; }
};

// One line of a result. After a delay it appears, rises and disappears.
class TweenTxt : public Component {
 public:
  void TweenTo(float delayTime, float timeNum, float endY, Callback<> compCB = {});
  void StartPlayAnim();
  void onDisable() override;

 private:
  float seconds = .5f, high = 80;
  Callback<> then;
};
