// What the player sets for himself, and the way out for whoever plays next.
#pragma once
#include "ui/views/UIViewController.h"

class Options : public ViewController {
 public:
  Ref<Toggle> music;
  Ref<Slider> musicVolume;
  Ref<Toggle> sounds;
  Ref<Slider> soundVolume;
  void OnBeforeEnter();
  void OnClickChangeAccount();

 private:
  void show();
};
