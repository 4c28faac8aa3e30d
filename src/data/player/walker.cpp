/*
 * Picks the town hero by falling through three choices; the last, the leader, is returned without
 * the `canWalk` test.
 */
#include "data/player/walker.h"

#include "data/heroes/PetPort.h"
#include "data/player/UserPort.h"

bool canWalk(const User_pet& hero) { return hero.lv > 0 && hero.BasePet() && hero.BasePet()->card_type == 1; }

Ref<User_pet> walker() {
  const UserPort& player = *port<UserPort>();
  // A chosen hero that can't walk doesn't end the search: the portrait is tried next.
  if (const Ref<User_pet> chosen = player.RoleTown(); chosen && canWalk(*chosen)) return chosen;
  const Ref<User_pet> face = player.curBaseAvatar ? port<PetPort>()->GetUserPetPID(player.curBaseAvatar->pid) : nullptr;
  return face && canWalk(*face) && face->BasePet()->lead != 1 ? face : player.Role();  // a portrait of any leader means the current one
}
