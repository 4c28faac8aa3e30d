// The player's mounts: owned, ridden and in the line-up.
#pragma once
#include "data/heroes/FormationType.h"
#include "data/mounts/User_ride.h"
#include "features/mounts/ports/Stable.h"

struct Base_homeland_lv;

namespace mounts {

class RidePort : public Stable<Base_ride, Base_ride_exp, User_ride, Base_ride_chip, User_ride_chip, Base_ride_beast, User_ride_beast,
                               User_ride_challenge> {
 public:
  RidePort();
  void Load(const Json& json) { Stable::Load(json); }
  void LoadChip(const Json& json) { Stable::LoadChip(json); }
  void LoadSoul(const Json& json) { Stable::LoadSoul(json); }
  void LoadUserRideChallenge(const Json& json) { Stable::LoadUserRideChallenge(json); }

  Ref<User_ride> GetEquipedUserRide(FormationType formationType, int guildTeam = -1) const;
  Ref<User_ride> GetUserRideByFormationPosition(int index) const;
  Ref<User_ride> GetUserRidesInMaid() const { return GetEquipedUserRide(FormationType::MAID); }
  int GetPetFightOnNum() const;
  bool isComposable(const Base_ride& row) const { return !IsContainRideId(row.id) && GetChipNum(row.id) >= row.synnum; }
  static Ref<User_ride> GetLastStatusUserRide(int groupID, const List<User_ride>& among);
  Property bonus() const;  // for each hero: the stats of the mounts in the line-up, and the bonus for owning mounts

  static Ref<User_pet> UserRide2UserPet(const Ref<User_ride>& mount);
  Ref<User_pet> GetUserRideInEquip() const { return UserRide2UserPet(GetUserRideByFormationPosition(1)); }
  using Stable::SetSkill;
  // Returns the open skills, but only the best of each kind of bonus (skill_ride 1 to 5).
  static List<User_skill> SetSkill(const std::string& skills, const std::string& openFlags);

 private:
  bool isComposable(const User_ride_chip& chip) const override;
};
inline Ref<RidePort> rides() { return port<RidePort>(); }

// Questions to the manor.
extern Question<int()> openPositions;                                 // open places in the mounts' line-up; 1 by default
extern Question<int(int position)> levelForPosition;                  // the statue's level that opens it; 999: none
extern Question<Ref<Base_homeland_lv>()> statueLevel;                 // null: no statue
extern Question<std::string(const Json& technology)> scienceBuffsOf;  // from another player's sciences: "id:level,…"

}  // namespace mounts
