// The player's settings, as the server stores them.
#pragma once
#include "engine/core/describe.h"
#include "engine/core/question.h"

enum class SoundPlace { Town, Fight, Ui, All };

// A changed switch takes effect immediately if it is for the place where the player is.
struct User_options : Object {
  int uid = 0;
  std::string setting, personaldata;
  bool isPlayTownsMusic() const { return town; }
  bool isPlayFightMusic() const { return fight; }
  bool isPlayUiMusic() const { return ui; }
  bool isStopAllMusic() const { return stopAll; }
  void isPlayTownsMusic(bool on) {
    town = on;
    apply(SoundPlace::Town);
  }
  void isPlayFightMusic(bool on) {
    fight = on;
    apply(SoundPlace::Fight);
  }
  void isPlayUiMusic(bool on) {
    ui = on;
    apply(SoundPlace::Ui);
  }
  void isStopAllMusic(bool on) {
    stopAll = on;
    apply(SoundPlace::All);
  }
  void apply(SoundPlace place) const;  // also called when the player gets there

 private:
  bool town = false, fight = false, ui = false, stopAll = false;
};

extern Question<SoundPlace()> soundPlace;                         // where the player is
extern Question<void(SoundPlace place, bool on)> setSoundStatus;  // Town, Fight: music, Ui: sounds

struct User_extra : Object {
  int rp = 0, sound = 0, scene = 0, scenes = 0, action_buy = 0, active = 0, giftLv = 0, inviteSucNum = 0, cardChangeNum = 0,
      cardChangeTime = 0, istakeriding = 0;
  std::string id, chooseFive;
};
