// Answers about mounts and beasts for the rest of the game.
#include "battle/session/neighbours.h"
#include "data/heroes/Port_Formation.h"
#include "data/heroes/growth.h"
#include "data/heroes/lineup.h"
#include "engine/core/answer.h"
#include "features/equipment/EquipOpenVo.h"
#include "features/mounts/ports/Port_RidePet.h"
#include "features/mounts/ports/RidePort.h"
#include "features/shops/Port_Exchange.h"
#include "features/towers/climb/Port_Tower.h"

namespace mounts {

// Leaves out the chips of beasts, which are in the same list.
static List<User_ride_chip> shardsOfMounts() {
  // A chip whose BaseRide() is null has no mount behind it and is dropped.
  return allOf(rides()->GetAllUserChip(), [](const User_ride_chip& chip) { return bool(chip.BaseRide()); });
}

// Pairs each question with the function that answers it. Where an entry tests a port first, a port
// that doesn't exist yet gives an empty list, an empty Property, null or 0, so callers can ask
// early.
static const Answer answersOfMounts[]{
    {playerRides, [] { return rides() ? rides()->GetUserRides(true) : List<User_ride>(); }},
    {playerAnimals, [] { return beasts() ? beasts()->GetUserRides(true) : List<User_animal>(); }},
    {equipedRide, [] { return rides() ? rides()->GetEquipedUserRide(FormationType::NORMAL) : nullptr; }},
    {ridesBonus, [] { return rides() ? rides()->bonus() : Property(); }},
    {rideChipsHeld, [](int rid) { return rides() ? rides()->GetChipNum(rid) : 0; }},
    {fightFollowers, [] { return port<Port_Formation>() ? HeroLineups::GetFormationFuJiang() : List<User_pet>(); }},
    {fightBeasts,
     [] {
       // Without either port the beast is null. The conversion below then has to yield no fighter
       // for the list to stay empty.
       const Ref<User_animal> beast = beasts() && port<Port_Formation>() ? beasts()->GetUserRideByFormationPosition() : nullptr;
       List<User_pet> fighters;
       if (const Ref<User_pet> fighter = Port_RidePet::UserRide2UserPet(beast)) fighters.add(fighter);
       return fighters;
     }},
    {towerLayersPassed,
     [] {
       const Ref<User_tower> tower = port<::Port_Tower>()->GetMainTower();
       // Without a record of the main tower the answer is 0, so FloorBefore then withholds every
       // row with a positive tower.
       return tower ? tower->passlayer : 0;
     }},
    {equipment::mountShards, shardsOfMounts},
    {shops::rideIsWithheld,
     [](int rid) {
       // An id without a shown row counts as not withheld. Only the tower decides here; the other
       // sale conditions of IsSold aren't asked.
       const Ref<Base_ride> row = Base_ride::shown(rid);
       return row && RidePort::FloorBefore(*row) > 0;
     }},
};

}  // namespace mounts
