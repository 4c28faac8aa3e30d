// The names under which this device keeps accounts and small marks. Those of different world servers stay apart.
//   prefs().get(GamePrefs::NoticeShow(), -1)        GamePrefs::secret(GamePrefs::GamePassword())
#pragma once
#include "framework/GlobalData.h"

struct GamePrefs {
  struct Key {
    int number;
    std::string operator()() const { return GlobalData::I()->worldIP + "gpf_" + text(number); }
  };
  static constexpr Key KeepAccount{0}, KeepPassword{1}, NewPet{4}, Notes{5}, GameRunningSpeed{6}, WheelSkin{7}, NoticeShow{8},
      NoticeShowNew{9};
  static constexpr Key NoticeTodayTime{10}, Goddess{11}, AutoTiped{12}, FightAuto{13}, RoleEff{15}, Film{16}, OpenId{17};
  // Secrets, never in plain preferences.
  static constexpr Key GameAccount{2}, GamePassword{3}, AccountHistory{14};
  static std::string SessionKey() { return Key{18}() + text(GlobalData::I()->channelID()); }
  static std::string secret(const std::string& key);  // one that still lies in the plain preferences moves over
};
