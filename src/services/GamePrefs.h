// The names under which this device keeps accounts and small marks. Those of different realms stay apart: by address, and by who they say
// they are. Anybody can say that, so a password or session goes nowhere but to the address from which it came, unless the player says so.
//   prefs().get(GamePrefs::NoticeShow(), -1)        GamePrefs::secret(GamePrefs::GamePassword())
#pragma once
#include "framework/GlobalData.h"

struct GamePrefs {
  static inline std::string place;  // before the names of the realm in use. "": it tells no name, or it is his own, and its address will do
  static std::string here() { return place.empty() ? GlobalData::I()->worldIP : place; }
  struct Key {
    int number;
    std::string operator()() const { return at(here()); }
    std::string at(const std::string& where) const { return where + "gpf_" + text(number); }
  };
  static constexpr Key KeepAccount{0}, KeepPassword{1}, NewPet{4}, Notes{5}, GameRunningSpeed{6}, WheelSkin{7}, NoticeShow{8},
      NoticeShowNew{9};
  static constexpr Key NoticeTodayTime{10}, Goddess{11}, AutoTiped{12}, FightAuto{13}, RoleEff{15}, Film{16}, OpenId{17};
  // Secrets, never in plain preferences.
  static constexpr Key GameAccount{2}, GamePassword{3}, AccountHistory{14};
  static std::string SessionKey(const std::string& where = here()) { return Key{18}.at(where) + text(GlobalData::I()->channelID()); }
  static std::string secret(const std::string& key);  // one that still lies in the plain preferences moves over

  static void endSession();
  static bool wasLastHere();  // the device keeps only the last login among the realms that tell no name

  // Whose accounts and preferences are in use from here on. address: "192.168.1.5:6080"; isOlder: than the names of realms.
  static void belongTo(const std::string& address, const std::string& realm, bool isOlder);
  static std::vector<std::string> elsewhere();      // other places at which he has accounts, as he was told, of this realm
  static void takeAlong(const std::string& place);  // he says that it's true: from now on this address knows them, too
  static std::string addressOf(const std::string& place) { return place.substr(0, place.find(' ')); }
  static bool isBare(const std::string& place);  // from before realms had names: which of them stood there nobody has told
};
