#include "data/heroes/Port_Formation.h"

#include "data/heroes/User_pet.h"

DESCRIBE("User_formation", User_formation, void, id, uid, type, pet_pos, part_pos, turret_pos, ride_pos, animal_pos, tower_skin, used);
DESCRIBE("User_phalanx", User_phalanx, void, id, uid, lv, phid, phalanx_formation, phalanx_reinforcement);
DESCRIBE("base_phalanx", Base_phalanx, void, id, name, formationPos, isopen);
DESCRIBE("base_phalanx_lv", Base_phalanx_lv, void, id, lv, phid, restrain, cost, open_homeland, info);
DESCRIBE("base_formation_open", Base_formation_open, void, type, position, openlv);
DESCRIBE("Port_Formation", Port_Formation, void, Load);
DESCRIBE("Port_phalanx", Port_phalanx, void, Load);

void User_formation::setData(const Json& json) {
  fill(*this, json);
  ids.clear();
  const auto slots = [&](std::string& line, size_t count) {
    std::vector<std::string> entries = split(line);
    for (const std::string& entry : entries)
      if (const int id = as<int>(entry)) ids.insert(id);
    if (entries.size() >= count) return;
    entries.resize(count, "0");
    line = join(entries);
  };
  slots(pet_pos, 8), slots(part_pos, 4), slots(turret_pos, 4);
  if (const int mount = as<int>(ride_pos)) ids.insert(mount);
}

void Port_Formation::Load(const Json& json) {
  for (const Json& each : pieces(json)) {
    Ref<User_formation> lineup;
    for (const Ref<User_formation> held : queue)
      if (held->id == as<int>(each["id"])) lineup = held;
    if (!lineup) queue.add(lineup = make<User_formation>());
    lineup->setData(each);
    if (lineup->used != 1) continue;
    if (lineup->type != fTypeLS1 && lineup->type != fTypeLS2) CurFormation_type = lineup->type;
    onValueChanged(lineup);
  }
  onValueChangedAll();
}

Ref<User_formation> Port_Formation::GetFormationByType(int index) const {
  for (const Ref<User_formation> lineup : queue)
    if (lineup->type == (index == -1 ? CurFormation_type : index)) return lineup;
  return nullptr;
}

void Port_phalanx::Load(const Json& json) {
  for (Json each : pieces(json)) {
    if (!each.has("id")) each = each.copy(), each.set("id", 0);
    queue.merge(each);
  }
  for (const Ref<User_phalanx> phalanx : queue) {
    if (phalanx->phalanx_formation.empty()) continue;
    User_pet::UpdateUserFightPower();
    u_Phalanx = phalanx;
    return;
  }
}
