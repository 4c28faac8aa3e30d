// The player's technologies, and the buffs that they give in battle.
#pragma once
#include "data/manor/technology.h"
#include "framework/port.h"

namespace manor {

// One technology at one level.
struct Technology {
  Ref<Base_homeland_technology> row;
  int lv = 0;
  std::string cost() const;  // the next level's cost; "": there is no next level
  float first() const;       // the bonus of the first level, as a fraction
  float growth() const;      // the bonus of each further level
  float percentAt(int level) const { return level < 1 ? 0 : (first() + growth() * float(level - 1)) * 100; }
  bool isLock() const;  // the stage that opens it isn't passed yet
};

class ManorScienceHousePort : public Port {
 public:
  Records<User_homeland_technology, &User_homeland_technology::id> listUser;
  int CurrentId = 1;  // the technology that the screen shows

  void Load(const Json& section) { listUser.merge(section); }
  Technology technology(int tid) const;
  static int mostStar();  // the highest tier that the player's level opens
  std::string GetBuffs() const;
  static std::string GetBuffs_Jason(const Json& records);  // the buffs of another player's technologies
};
inline Ref<ManorScienceHousePort> science() { return port<ManorScienceHousePort>(); }

}  // namespace manor
