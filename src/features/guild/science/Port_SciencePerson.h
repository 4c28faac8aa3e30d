// The player's own sciences, which strengthen heroes. User_sciencePerson calculates what they add.
#pragma once
#include "data/guild/science.h"
#include "framework/port.h"

class Port_SciencePerson : public Port {
 public:
  Port_SciencePerson();
  Ref<User_sciencePerson> UserSciencePerson = make<User_sciencePerson>();

  static Ref<Base_guild_science_person_lv> BaseScienceLv_ByLv(int lv) { return Base_guild_science_person_lv::table.find(lv); }
  static List<Base_guild_science_person_lv> BaseScienceLv_ByMiddleLv(int lv);
  Ref<User_sciencePersonData> GetUserSciencePerson(int id) const;
  int levelOf(int sort) const;
  void OnPlvChange();
};
