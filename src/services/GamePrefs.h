// The keys under which this device keeps accounts and small settings. Each realm has its own, by its address and the name that it reports.
// Any server can report any name. So a password or session is sent only to the address where it was made, unless the player agrees to more.
//   prefs().get(GamePrefs::NoticeShow(), -1)        GamePrefs::secret(GamePrefs::GamePassword())
#pragma once
#include "framework/GlobalData.h"

struct GamePrefs {
  static inline std::string place;  // prefix of the realm's keys. "": the host is the prefix (own realm, or a realm without a name)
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
  static std::string secret(const std::string& key);  // returns a secret; moves it first if it is still in the plain preferences

  static void endSession();
  static bool wasLastHere();  // true: of all servers without a name, the player used this one last

  // Switches to the accounts and preferences of a realm. address: "192.168.1.5:6080"; isOlder: it is from before realms had names.
  static void belongTo(const std::string& address, const std::string& realm, bool isOlder);
  static std::vector<std::string> elsewhere();      // other places with accounts for this realm, according to its server
  static void takeAlong(const std::string& place);  // the player agrees: this address gets those accounts, too
  static std::string addressOf(const std::string& place) { return place.substr(0, place.find(' ')); }
  static bool isBare(const std::string& place);  // a host from before realms had names, so the realm is unknown
};
