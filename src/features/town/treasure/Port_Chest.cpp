/*
 * Takes in what the server tells about the gulf's chests and passes it on through events. Shared
 * chests are merged into one list by id, the player's own record is filled in place, and the
 * rain's end and buyer arrive in a message of their own. Opening a chest takes two steps: it is
 * locked for the player first, and only then opened or its guards fought.
 */
#include "features/town/treasure/Port_Chest.h"

#include "data/heroes/Port_Formation.h"
#include "features/town/treasure/guards.h"
#include "framework/PortLine.h"
#include "net/api.h"
#include "net/refusal.h"
#include "services/Language.h"
#include "ui/popups/pieces.h"
#include "ui/tips/TipPort.h"

DESCRIBE("zelq.ui.port.chest.Port_Chest", town::Port_Chest, void, LoadUserChest);

namespace town {

PORT(Port_Chest, {147, "user_chest", "LoadUserChest"});

void Port_Chest::LoadUserChestCommon(const std::vector<std::string>& fields) {
  const Ref<User_chest_common> told = make<User_chest_common>();
  // Read into a new object first, so that unusable fields leave the list untouched.
  if (!told->SetData(fields)) return;
  for (const Ref<User_chest_common> known : queueNotSort)
    if (known->id == told->id) {
      // Updated in place, so the chest keeps its position and others who hold it see the new
      // values.
      known->SetData(fields);
      return onValueChanged(known);
    }
  queueNotSort.add(told);
  onValueChanged(told);
}

void Port_Chest::LoadUserChest(const Json& json) {
  fill(*userChest, json);
  onValueChangedUserChest();
}

void Port_Chest::LoadRain(const std::vector<std::string>& fields) {
  if (!fields.empty()) read(Json(fields[0]), buyChestET);
  if (fields.size() > 1) onRain(fields[1]);
}

void Port_Chest::open(const Ref<User_chest_common>& chest) {
  // Asked before the lock, so that a player without a crew does not take a guarded chest from the
  // others.
  if (chest->fightid && !hasCrew(true)) return;
  const int id = chest->id;
  api(this, "Chest.LockBox", {{"id", id}}, [this, id, chest](const Json& lock) {
    if (lock["ok"] != 1) return tip()->ViewSys(say("Gulf/tooLate"));
    if (chest->fightid) return fightGuards(*chest);
    const Asking locked{.insists = true};
    api(this, "Chest.OpenBox", {{"id", id}}, [](const Json& reply) { showGained(reply); });
  });
}

}  // namespace town
