// Plays a battle's music when it is requested.
#pragma once
#include "framework/BaseISingleton.h"

struct Message;

class InGameSoundManager : public BaseISingleton<InGameSoundManager> {
 public:
  std::string bgSound, bgPlayListController = "BattleBgMusicPlayer";
  void PlayBgSound();

  void onEnable() override;
  void onDisable() override;

 private:
  void OnMessage(const Message& message);
};
