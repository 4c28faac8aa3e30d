#include "data/heroes/Port_Formation.h"

#include <algorithm>

#include "data/heroes/PetPort.h"
#include "data/tips.h"
#include "data/towers/Port_TowerBuild.h"
#include "services/Language.h"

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

bool Port_Formation::CheckFormation(bool IsTip, int type) const {
  const Ref<User_formation> lineup = GetFormationByType(type);
  const bool manned = lineup && std::ranges::any_of(listOf<int>(lineup->pet_pos), std::identity());
  if (!manned && IsTip) ViewSys(say(16009));
  return manned;
}

std::vector<LadderSuperForamtionFVO> Port_Formation::GetFormationLadderSuper() const {
  std::vector<LadderSuperForamtionFVO> cars;
  for (const int type : {fTypeLS1, fTypeLS2}) {
    if (!CheckFormation(false, type)) continue;
    LadderSuperForamtionFVO car{GetFormationByType(type), port<Port_TowerBuild>()->user_Tower_Building, {}, GetPetPosTowers(type)};
    for (const PetPosTower& station : car.listPetPosTower) car.listUserPet.add(station.pet);
    cars.push_back(std::move(car));
  }
  return cars;
}

// --- stations

// fill(station, id) for each; what a line holds beyond the car's stations is left out.
template <class Fill> static std::vector<PetPosTower> stationsOf(std::string_view heroes, std::string_view parts, Fill fill) {
  std::vector<PetPosTower> stations;
  const auto walk = [&](std::string_view line, std::span<const int> codes) {
    const std::vector<std::string> ids = split(line);
    for (size_t i = 0; i < std::min(ids.size(), codes.size()); ++i) fill(stations.emplace_back(PetPosTower{codes[i]}), as<int>(ids[i]));
  };
  walk(heroes, Port_Formation::PetPos);
  walk(parts, Port_Formation::PartPos);
  return stations;
}

std::vector<PetPosTower> Port_Formation::GetPetPosTowers(int formationType) const {
  const Ref<User_formation> lineup = GetFormationByType(formationType);
  if (!lineup) return {};
  return GetEmenyPosTowers(lineup->pet_pos, lineup->part_pos, port<PetPort>()->GetAllUserPet());
}

std::vector<PetPosTower> Port_Formation::GetEmenyPosTowers(std::string_view tPet, std::string_view tPart, const List<User_pet>& user_Pets) {
  return stationsOf(tPet, tPart, [&](PetPosTower& station, int pid) {
    for (const Ref<User_pet> hero : user_Pets)
      if (!station.pet && hero && hero->pid == pid) station.pet = hero;
    if (station.pet) station.pet->posBuff = station.pos;
  });
}

std::vector<PetPosTower> Port_Formation::GetEmenyPosTowers2(std::string_view tPet, std::string_view tPart,
                                                            const List<Base_Property>& enemyList) {
  return stationsOf(tPet, tPart, [&](PetPosTower& station, int id) {
    for (const Ref<Base_Property> row : enemyList)
      if (!station.baseProperty && row->id == id) station.baseProperty = row;
  });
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
