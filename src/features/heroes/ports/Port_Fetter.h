// The levels of the bonds between the player's heroes. Their rows are PetPort::ListFetters.
#pragma once
#include "data/heroes/User_pet.h"
#include "framework/port.h"

class Port_Fetter : public Port {
 public:
  void Load(const Json& json);
  const Ref<User_fetters>& Fetteres() const { return userFetters; }
  int GetUserFetterLv(int fid) const { return levelIn(userFetters, fid); }
  static Property GetFetterProperty(const User_pet& hero, const Ref<User_fetters>& bonds);
  static Property bonusAt(const Base_fetters& bond, int lv);  // at level 0: what each level will add

  Event<Ref<User_fetters>> onValueChanged;
  Event<> onValueChangedN;

 private:
  static int levelIn(const Ref<User_fetters>& bonds, int fid);
  Ref<User_fetters> userFetters;
};
