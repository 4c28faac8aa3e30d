// What the player has researched, and the buffs that battles get of it.
#pragma once
#include "data/manor/technology.h"
#include "framework/port.h"

namespace manor {

// One technology at one level.
struct Technology {
  Ref<Base_homeland_technology> row;
  int lv = 0;
  std::string cost() const;  // of the next level; empty at the top
  float first() const;       // what its first level gives, as a share
  float growth() const;      // and each further one
  float percentAt(int level) const { return level < 1 ? 0 : (first() + growth() * float(level - 1)) * 100; }
  bool isLock() const;  // its stage isn't passed
};

class ManorScienceHousePort : public Port {
 public:
  Records<User_homeland_technology, &User_homeland_technology::id> listUser;
  int CurrentId = 1;  // the one that the screen shows

  void Load(const Json& section) { listUser.merge(section); }
  Technology technology(int tid) const;
  static int mostStar();  // the highest tier that is open to him
  std::string GetBuffs() const;
  static std::string GetBuffs_Jason(const Json& records);  // of another player
};
inline Ref<ManorScienceHousePort> science() { return port<ManorScienceHousePort>(); }

}  // namespace manor
