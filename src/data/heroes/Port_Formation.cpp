/*
 * Stores the player's line-ups and phalanxes from the server and answers which card stands where,
 * what is still free and which places a phalanx covers. A line-up is kept as lists of ids in text,
 * where the position of an entry is its slot and 0 is an empty slot. Load fills the records
 * through setData, which pads short lists, and later methods rely on that length. Methods that
 * take a type find their line-up through GetFormationByType, which reads the current type that
 * Load sets.
 */
#include "data/heroes/Port_Formation.h"

#include <algorithm>

#include "data/ViewSys.h"
#include "data/heroes/PetPort.h"
#include "data/player/UserPort.h"
#include "data/towers/Port_TowerBuild.h"
#include "framework/PortLine.h"
#include "services/Language.h"

DESCRIBE("User_formation", User_formation, void, id, uid, type, pet_pos, part_pos, turret_pos, ride_pos, animal_pos, tower_skin, used);
DESCRIBE("User_phalanx", User_phalanx, void, id, uid, lv, phid, phalanx_formation, phalanx_reinforcement);
DESCRIBE("base_phalanx", Base_phalanx, void, id, name, formationPos, isopen);
DESCRIBE("base_phalanx_lv", Base_phalanx_lv, void, id, lv, phid, restrain, cost, open_homeland, info);
DESCRIBE("base_formation_open", Base_formation_open, void, type, position, openlv);
DESCRIBE("Port_Formation", Port_Formation, void, Load, CleanQueue);
PORT(Port_Formation, {129, "user_formation", "Load", "", "formation"});
DESCRIBE("Port_phalanx", Port_phalanx, void, Load, CleanQueue);
PORT(Port_phalanx, {34, "user_phalanx", "Load"});

void User_formation::setData(const Json& json) {
  fill(*this, json);
  // A record is updated in place, so ids of cards that have left the line-up must go first.
  ids.clear();
  // Collects the non-zero ids and pads a short line with "0". With count 8, "12,15" gains six
  // zeros; a line that is already long enough keeps its text.
  const auto slots = [&](std::string& line, size_t count) {
    std::vector<std::string> entries = split(line);
    for (const std::string& entry : entries)
      if (const int id = as<int>(entry)) ids.insert(id);
    if (entries.size() >= count) return;
    entries.resize(count, "0");
    line = join(entries);
  };
  slots(pet_pos, 8);
  slots(part_pos, 4);
  slots(turret_pos, 4);
  // ride_pos holds one id rather than a list, so it needs no padding.
  if (const int mount = as<int>(ride_pos)) ids.insert(mount);
}

void Port_Formation::Load(const Json& json) {
  for (const Json& each : pieces(json)) {
    Ref<User_formation> lineup;
    // Matching by id updates a known line-up in place; an unknown id adds a new one.
    for (const Ref<User_formation> held : queue)
      if (held->id == as<int>(each["id"])) lineup = held;
    if (!lineup) queue.add(lineup = make<User_formation>());
    lineup->setData(each);
    if (lineup->used != 1) continue;
    // Line-ups of these two types can be in use beside the current one, so they don't change
    // CurFormation_type. If several others are in use, the last one loaded becomes current.
    if (lineup->type != fTypeLS1 && lineup->type != fTypeLS2) CurFormation_type = lineup->type;
    onValueChanged(lineup);
  }
  onValueChangedAll();
}

// An index of -1 stands for the current line-up. Null if the player has none of that type.
Ref<User_formation> Port_Formation::GetFormationByType(int index) const {
  for (const Ref<User_formation> lineup : queue)
    if (lineup->type == (index == -1 ? CurFormation_type : index)) return lineup;
  return nullptr;
}

// Only heroes count: a line-up with parts or turrets but an empty pet_pos isn't manned. The
// message is shown only when IsTip is set.
bool Port_Formation::CheckFormation(bool IsTip, int type) const {
  const Ref<User_formation> lineup = GetFormationByType(type);
  const bool manned = lineup && std::ranges::any_of(listOf<int>(lineup->pet_pos), std::identity());
  if (!manned && IsTip) ViewSys(say("Lineup/heroFirst"));
  return manned;
}

bool hasCrew(bool tell) { return port<Port_Formation>()->CheckFormation(tell); }

// Gives up to two cars, fTypeLS1 before fTypeLS2, and leaves out a line-up without heroes. Both
// cars use the same tower building.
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

// Calls fill(station, id) for each entry. Entries beyond the wagon's stations are ignored.
template <class Fill> static std::vector<PetPosTower> stationsOf(std::string_view heroes, std::string_view parts, Fill fill) {
  // Hero stations come first, then part stations. An empty slot still gets a station, with nothing
  // attached.
  std::vector<PetPosTower> stations;
  const auto walk = [&](std::string_view line, std::span<const int> codes) {
    const std::vector<std::string> ids = split(line);
    // The shorter of the two lists sets the limit: three ids with two codes give two stations. The
    // reference passed to fill must not be kept, because the next emplace_back may move the
    // stations.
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

// The first hero with a matching pid takes the station. Its posBuff is written to the hero's own
// record, which other lists may share, so the latest call decides the value.
std::vector<PetPosTower> Port_Formation::GetEmenyPosTowers(std::string_view tPet, std::string_view tPart, const List<User_pet>& user_Pets) {
  return stationsOf(tPet, tPart, [&](PetPosTower& station, int pid) {
    for (const Ref<User_pet> hero : user_Pets)
      if (!station.pet && hero && hero->pid == pid) station.pet = hero;
    if (station.pet) station.pet->posBuff = station.pos;
  });
}

// Matches rows by id instead of heroes by pid. Unlike the hero lists, enemyList must not contain
// null.
std::vector<PetPosTower> Port_Formation::GetEmenyPosTowers2(std::string_view tPet, std::string_view tPart,
                                                            const List<Base_Property>& enemyList) {
  return stationsOf(tPet, tPart, [&](PetPosTower& station, int id) {
    for (const Ref<Base_Property> row : enemyList)
      if (!station.baseProperty && row->id == id) station.baseProperty = row;
  });
}

// Finds the same heroes as GetEmenyPosTowers but leaves their posBuff unchanged.
std::vector<PetPosTower> Port_Formation::GetPetPosTowers(const User_formation& lineup, const List<User_pet>& user_Pets) {
  return stationsOf(lineup.pet_pos, lineup.part_pos, [&](PetPosTower& station, int pid) {
    for (const Ref<User_pet> hero : user_Pets)
      if (!station.pet && hero && hero->pid == pid) station.pet = hero;
  });
}

std::vector<PetPosTower> Port_Formation::GetTowers2(int type) const {
  std::vector<PetPosTower> turrets;
  const Ref<User_formation> lineup = GetFormationByType(type);
  for (const int pid : listOf<int>(lineup ? lineup->turret_pos : "")) {
    // The size is read before the new entry is added, so stations are numbered from 0. An empty
    // place or a hero not held still takes a number, which keeps the numbers equal to the slots in
    // turret_pos.
    const PetPosTower& station = turrets.emplace_back(PetPosTower{int(turrets.size()), port<PetPort>()->GetUserPetPID(pid)});
    if (station.pet) station.pet->posBuff = station.pos;
  }
  return turrets;
}

// --- filling the wagon

std::string User_formation::line(int PanelIndex) const {
  // The same numbers serve as card_type in cardsOwned and as the argument of places, so the three
  // must stay in step.
  return PanelIndex == 1 ? pet_pos : PanelIndex == 2 ? part_pos : PanelIndex == 3 ? turret_pos : "";
}

// Takes the level from the first matching row in table order; without such a row the top counts as
// open. A player must be loaded if there is a row.
bool Port_Formation::CheckTopOpen() {
  const Ref<Base_tower_building> opens =
      Base_tower_building::table.first([](const Base_tower_building& row) { return row.Isladder == 0 && row.IstopOpen(); });
  return !opens || loadedPlayer()->lv >= opens->lv;
}

// Zero is refused first, because it marks an empty place and isn't an animal.
bool Port_Formation::CheckFormationAnimal(int aid, int type) const {
  const Ref<User_formation> lineup = GetFormationByType(type);
  return lineup && aid != 0 && PetPort::IsPetInFormation(aid, lineup->animal_pos);
}

// IsPetUserHave must come first: the card may be null when an id in the line-up isn't held, and
// BasePet is read only after that check passes.
static bool isPlaceable(const Ref<User_pet>& card) { return PetPort::IsPetUserHave(card) && !card->BasePet()->lead; }

// partType matters only for cards of type 2; for the other types all placeable cards count.
static int cardsOwned(int cardType, int partType) {
  int count = 0;
  for (const Ref<User_pet> card : port<PetPort>()->GetAllUserPet()) {
    const Ref<Base_pet> row = card->BasePet();
    count += isPlaceable(card) && row->card_type == cardType && (cardType != 2 || row->part_type == partType);
  }
  return count;
}

// True if the panel has a free slot and the player owns a card that could go into it. False if the
// line-up or the wagon's data is missing.
bool Port_Formation::FormationHavePos(int PanelIndex, int part_type, int type) const {
  const Ref<User_formation> lineup = GetFormationByType(type);
  const Ref<User_tower_building> car = port<Port_TowerBuild>()->user_Tower_Building;
  if (!lineup || !car || !car->BaseData()) return false;
  const std::vector<int> entries = listOf<int>(lineup->line(PanelIndex));
  const int slots = car->BaseData()->places(PanelIndex), owned = cardsOwned(PanelIndex, part_type);
  const int used = int(std::ranges::count_if(entries, [](int id) { return id > 0; }));
  if (used >= slots) return false;
  const auto isOwnCard = [](int id) { return isPlaceable(port<PetPort>()->GetUserPetPID(id)); };
  // Panels other than parts accept any card of their type, so it is enough that fewer own cards
  // are placed than owned. Ids that aren't placeable cards of the player don't count as placed.
  if (PanelIndex != 2) return std::ranges::count_if(entries, isOwnCard) < owned;
  int free = 0, taken = 0;
  // Parts fit only slots of their own type. If two slots fit and one is filled, owning two such
  // parts gives true and owning one gives false. Indexing up to four entries relies on the padding
  // done in setData.
  for (int slot = 0; slot < std::min(slots, 4); ++slot)
    if (partTypeOfSlot[slot] == part_type) ++(entries[size_t(slot)] ? taken : free);
  return free > 0 && owned > taken;
}

// Gives the first position that holds pid, or -1. Since empty slots are 0, a pid of 0 finds the
// first empty one: 1 in "12,0,15".
int Port_Formation::GetIndexByPid(int pid, int PanelIndex, int type) const {
  const Ref<User_formation> lineup = GetFormationByType(type);
  const std::vector<int> entries = listOf<int>(lineup ? lineup->line(PanelIndex) : "");
  const auto found = std::ranges::find(entries, pid);
  return found == entries.end() ? -1 : int(found - entries.begin());
}

// With "12,0,15", pid 9 and index 1 the result is "12,9,15". An index out of range changes
// nothing, and pid 0 empties the slot.
std::string Port_Formation::GetStrByOnFight(std::string_view line, int pid, int index) {
  std::vector<std::string> entries = split(line);
  if (index >= 0 && size_t(index) < entries.size()) entries[size_t(index)] = text(pid);
  return join(entries);
}

// Puts part type 1 in the first slot, type 3 in the second and type 2 in the last two. Unknown and
// hidden parts are dropped.
std::string Port_Formation::SortPart(std::string_view formation_part) {
  std::vector<std::string> slots(4, "0");
  for (const Ref<Base_pet> part : PetPort::GetListBasePetByString(formation_part)) {
    if (part->part_type == 1) slots[0] = text(part->id);
    if (part->part_type == 3) slots[1] = text(part->id);
    // The first part of type 2 goes to slot 2 and the next to slot 3; a third would replace the
    // one in slot 3.
    if (part->part_type == 2) slots[slots[2] == "0" ? 2 : 3] = text(part->id);
  }
  return join(slots);
}

// --- models

template <class T> static T byModel(int number, T small, T middle, T large, T unknown) {
  // Models 1 and 2 are small, 3 to 6 middle and 7 to 11 large; any other number gets the value for
  // unknown.
  return number < 1 || number > 11 ? unknown : number <= 2 ? small : number <= 6 ? middle : large;
}
float Port_Formation::GetSizeByIndex(int index) { return byModel(index, .45f, .45f, .46f, 1.f); }
float Port_Formation::GetSizeByIndex2(int index) { return byModel(index, .53f, .56f, .6f, 1.f); }
float Port_Formation::GetSizeMainSceneByInidex(int index) { return byModel(index, 1.2f, 1.f, .6f, 1.f); }
Vec3 Port_Formation::GetTheCarSizeByIndex(int index) {
  // Within the large group, model 7 alone has .15 for x; models 8 to 11 have 0.
  return byModel<Vec3>(index, {.25f, .25f, 0}, {.25f, 1.5f, 0}, {index == 7 ? .15f : 0, 2.85f, 0}, {1, 1, 1});
}
Vec3 Port_Formation::GetPosMainSceneByIndex(int index) { return byModel<Vec3>(index, {0, 2.5f, 0}, {0, 4, 0}, {0, 6, 0}, {1, 1, 0}); }

// --- phalanxes

std::vector<int> Port_phalanx::placesOf(int phid, std::string_view lineup) {
  // Pairs heroes with places by index. If formationPos is "1,3,5" and the line-up is "12,0,15",
  // the result is 1 and 5. An unknown phid gives no places, and heroes beyond the last place are
  // ignored.
  const Ref<Base_phalanx> row = ListBase_phalanx.find(phid);
  const std::vector<int> heroes = listOf<int>(lineup), places = listOf<int>(row ? row->formationPos : "");
  std::vector<int> taken;
  for (size_t i = 0; i < std::min(heroes.size(), places.size()); ++i)
    if (heroes[i] > 0) taken.push_back(places[i]);
  return taken;
}

std::vector<int> Port_phalanx::GetUserPetsPhalanx(FormationType formationType) {
  return placesOf(as<int>(PetPort::GetFormationPhid(formationType)), PetPort::GetFormationValue(formationType));
}

void Port_phalanx::Load(const Json& json) {
  for (Json each : pieces(json)) {
    if (!each.has("id")) {
      // The copy keeps the added id out of the JSON that was received.
      each = each.copy();
      each.set("id", 0);
    }
    queue.merge(each);
  }
  // The first phalanx in the queue that has a formation becomes u_Phalanx. If none has one,
  // u_Phalanx stays as it was.
  for (const Ref<User_phalanx> phalanx : queue) {
    if (phalanx->phalanx_formation.empty()) continue;
    User_pet::UpdateUserFightPower();
    u_Phalanx = phalanx;
    return;
  }
}
