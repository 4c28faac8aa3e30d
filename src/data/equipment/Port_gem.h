// The player's gems.
#pragma once
#include "data/equipment/Base_gem.h"
#include "framework/port.h"

class Port_gem : public Port {
 public:
  static inline const Table<Base_gem> ListBaseGem{"base_gem"};
  static inline const Table<Base_gem_hole> ListGemHole{"base_gem_hole"};
  static inline const Table<Base_gem_compose> ListBaseGemCompose{"base_gem_compose"};
  static inline const Table<Base_gem_change> ListBasegemChange{"base_gem_change"};

  void Load(const Json& json);
  const List<User_gem>& GetAllUserGem() const { return gems; }
  Ref<User_gem> GetUserGemByGid(int gid) const { return gems.find(gid); }
  int GetGemInBag(int gid) const;
  static Ref<User_gem> GetNewUserGem(int gid, int num, int uid);  // held by nobody; uid -1: the player's

  Event<Ref<User_gem>> onValueChanged;

 private:
  void AddUserGem(const Json& json);
  Records<User_gem, &User_gem::gid> gems;
};
