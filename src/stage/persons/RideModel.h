// Mounts: the model itself, and a place that shows one on a screen.
#pragma once
#include "data/mounts/User_animal.h"
#include "engine/motion/animator.h"
#include "ui/views/UIViewController.h"

class RidingAPetModel : public Component {
 public:
  static constexpr const char *RUN = "Run", *IDLE = "Idle", *IDLE2 = "Idle2";
  Ref<SceneObject> person;  // the rider; without one, a mount outside screens destroys itself
  Ref<Animator> animator;
  Vec2 seat{0, .6f};
  float size = 1;  // scale under a rider
  bool isUI = false;

  // Calls back in a later frame; null: no such mount. isStopAni: no animation.
  static void CreateRidingAPet(const std::string& loadId, const Ref<SceneObject>& layer, Callback<const Ref<RidingAPetModel>&> onComplete,
                               bool isStopAni, bool isUI);
  void SetAction(const std::string& action, bool update);  // an action that is playing goes on
  void setGrey(bool grey);
  void onLate() override;

 private:
  int idleTimes = 0;
};

class RideModel : public UIDataController<Base_animal> {
 public:
  Ref<SceneObject> modelContainer;  // by default a new ModelStand
  Ref<RidingAPetModel> ride;
  float size = 80;
  bool isStopAnimation = false;
  Callback<> LoadComplete;

  void UpdateUI() override;
  void UpdateUI(const std::string& urlSwf);
  void UpdateUINull() override;
  void setGrey(bool grey);

 private:
  int asked = 0;
  bool isGrey = false;
};
