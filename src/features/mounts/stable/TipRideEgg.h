// A new egg. After a tap it flies to the main screen's menu.
#pragma once
#include "ui/views/UIViewController.h"

class Box;

namespace mounts {

class TipRideEgg : public ViewController {
 public:
  static void Show();  // does nothing if it is already open
  Ref<Box> eggTweenCont;
  Ref<SceneObject> eggFX;

  void OnBeforeShow() override;
  void OnAfterHide() override;
  void onClickClose();

 private:
  Vec2 pointTo() const;
  void tweenTo();
  static inline Ref<TipRideEgg> instance;
  bool flies = false;
};

}  // namespace mounts
