// The player's beasts. A line-up stores which beast is in it; the beast's own record doesn't.
#pragma once
#include "data/mounts/User_animal.h"
#include "features/mounts/ports/Stable.h"

namespace mounts {

class Port_RidePet : public Stable<Base_animal, Base_animal_exp, User_animal, Base_animal_chip, User_animal_chip, Base_animal_beast,
                                   User_animal_beast, User_animal_challenge> {
 public:
  void Load(const Json& json) { Stable::Load(json); }
  void LoadChip(const Json& json) { Stable::LoadChip(json); }
  void LoadSoul(const Json& json) { Stable::LoadSoul(json); }
  void LoadUserRideChallenge(const Json& json) { Stable::LoadUserRideChallenge(json); }

  Ref<User_animal> GetUserRideByFormationPosition() const;
  static Ref<User_animal> GetLastStatusUserRide(int groupID, const List<User_animal>& among);
  static Ref<User_pet> UserRide2UserPet(const Ref<User_animal>& beast);
  // Returns the given beasts that are in the player's own line-up, as fighters.
  static List<User_pet> GetUserRideFromJson(const Json& rides) { return linedUp(rides, 1); }
  static List<User_pet> GetListUserRideFromJson(const Json& rides);  // includes beasts that haven't hatched

 private:
  static List<User_pet> linedUp(const Json& rides, int leastLevel);
};
inline Ref<Port_RidePet> beasts() { return port<Port_RidePet>(); }

}  // namespace mounts
