/*
 * Counts what the player can spend on one entry of a cost. heldOf answers the kinds that need
 * other ports or lists and leaves the rest to ItemPort::GetUserHasNum.
 */
#include "data/items/holdings.h"

#include "data/equipment/EquipPort.h"
#include "data/equipment/Port_gem.h"
#include "data/heroes/PetPort.h"
#include "data/items/DressPort.h"
#include "data/items/ItemPort.h"
#include "data/mounts/User_ride.h"
#include "data/player/UserPort.h"
#include "data/towers/User_wartower.h"
#include "services/ids.h"

// Also counts what GetUserHasNum leaves out: gems, fragments, dresses, mounts, tower cards, and shards of heroes other than the leader.
int64_t heldOf(const std::string& entry) {
  const std::string code = entry.substr(0, entry.find(':'));
  const std::vector<std::string> halves = split(code, '_');
  const int id = halves.size() < 2 ? 0 : as<int>(Json(halves[1]));
  // Words such as "gold" have no id and go this way, as does "pf_0", the leader's own shards.
  if (id == 0 || !loadedPlayer()) return ItemPort::GetUserHasNum(code);
  if (halves[0] == "pf") {
    const Ref<User_pet> hero = port<PetPort>()->GetUserPetPID(id);
    return hero ? hero->card : 0;
  }
  if (halves[0] == "g") return port<Port_gem>()->GetGemInBag(id);
  if (halves[0] == "ef") return port<EquipPort>()->GetEquipChipNum(id);
  if (halves[0] == "df") return port<DressPort>()->GetDressPieces(id);
  // Becomes 1 or 0, since a dress is owned or not.
  if (halves[0] == "d") return port<DressPort>()->holds(id);
  if (halves[0] == "r") {
    // If no mount matches, control runs on to the last line, where GetUserHasNum gives 0 for this
    // kind.
    for (const Ref<User_ride> ride : playerRides())
      if (ride->rid == id) return 1;
  }
  if (halves[0] == "wtf") {
    for (const Ref<User_wartower> tower : playerTowers())
      if (tower->tid == id) return tower->card;
  }
  return ItemPort::GetUserHasNum(code);
}

bool isCounted(const Base_item& item) {
  return item.type != Base_item::Type_Uncounted && item.code != BaseIDSet::CHAR_DEVOTE && item.code != BaseIDSet::CHAR_GEXP;
}
