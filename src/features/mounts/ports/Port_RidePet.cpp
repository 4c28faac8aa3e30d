/*
 * Answers which beast stands in the line-up and turns beasts, the player's or those in a JSON
 * list, into fighters for battle. Both JSON readers share linedUp, which builds a temporary beast
 * from each entry, filters it by level and line-up, and passes it to UserRide2UserPet.
 */
#include "features/mounts/ports/Port_RidePet.h"

#include "data/heroes/Port_Formation.h"
#include "data/heroes/User_pet.h"
#include "engine/core/log.h"
#include "framework/PortLine.h"

namespace mounts {

DESCRIBE("zelq.ui.port.ride.Port_RidePet", Port_RidePet, void, Load, LoadChip, LoadSoul, LoadUserRideChallenge);
// The chip and challenge loaders are each fed by two sources, the one for mounts and the one for
// beasts.
PORT(Port_RidePet, {31.05, "user_ride_challenge", "LoadUserRideChallenge"}, {33.05, "user_ride_chip", "LoadChip"},
     {35.1, "user_animal", "Load", "ride", "ride"}, {35.2, "user_animal_chip", "LoadChip"}, {35.3, "user_animal_beast", "LoadSoul"},
     {35.4, "user_animal_challenge", "LoadUserRideChallenge"});

Ref<User_animal> Port_RidePet::GetUserRideByFormationPosition() const {
  const Ref<User_formation> lineup = port<Port_Formation>()->GetFormationByType(-1);
  return lineup ? grown(as<int>(Json(lineup->animal_pos))) : nullptr;
}

Ref<User_animal> Port_RidePet::GetLastStatusUserRide(int groupID, const List<User_animal>& among) {
  return firstOf(among, [&](const User_animal& beast) { return belongs(beast, groupID); });
}

Ref<User_pet> Port_RidePet::UserRide2UserPet(const Ref<User_animal>& beast) {
  if (!beast || !beast->BaseRide()) return nullptr;
  const Ref<User_pet> fighter = make<User_pet>();
  fighter->pid = beast->rid;
  fighter->lv = beast->lv;
  fighter->Skills(SetSkill(beast->BaseRide()->skillId(), beast->lv));
  return fighter;
}

List<User_pet> Port_RidePet::GetListUserRideFromJson(const Json& rides) {
  // Only logs a zero rid; the entry still goes on to linedUp.
  for (const Json& each : rides.items())
    if (as<int>(each["rid"]) == 0) logError(format("坐骑rid为0   uid:{0}  id:{1}", each["uid"].text(), each["id"].text()));
  return linedUp(rides, 0);
}

List<User_pet> Port_RidePet::linedUp(const Json& rides, int leastLevel) {
  List<User_pet> fighters;
  for (const Json& each : rides.items()) {
    const Ref<User_animal> beast = makeFrom<User_animal>(each);
    // A least level of 1 drops beasts at level 0, which 0 lets through.
    if (beast->lv < leastLevel || !port<Port_Formation>()->CheckFormationAnimal(beast->rid)) continue;
    if (const Ref<User_pet> fighter = UserRide2UserPet(beast)) fighters.add(fighter);
  }
  return fighters;
}

}  // namespace mounts
