// What the player sets for himself, and the way out for whoever plays next.
#pragma once
#include "engine/interface/widgets.h"
#include "ui/views/UIViewController.h"

class Options : public ViewController {
 public:
  Ref<Toggle> music;
  Ref<Slider> musicVolume;
  Ref<Toggle> sounds;
  Ref<Slider> soundVolume;
  Ref<Button> btnLogout;
  void OnBeforeEnter();
  void OnLogout();
  void OnClickLanguage();
  void OnClickSharpness();
  void OnClickAccount();

 private:
  void show();
};
