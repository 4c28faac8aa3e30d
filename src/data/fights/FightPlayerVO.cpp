/*
 * Builds one side of a fight from the server's reply: heroes, mount, manor towers, statue buffs,
 * phalanx and identity. SetData decides whether the reply has one team or two, and readSide calls
 * the other readers in order. They share this object's fields, and some need what an earlier step
 * has set, so the order matters. The last methods answer questions about the phalanx and the
 * places from the fields filled before.
 */
#include "data/fights/FightPlayerVO.h"

#include "data/columns.h"
#include "data/guild/science.h"
#include "data/heroes/HeroTables.h"
#include "data/heroes/Port_Formation.h"
#include "data/heroes/User_pet.h"
#include "data/manor/buildings.h"
#include "data/manor/statue.h"
#include "data/mounts/User_ride.h"
#include "data/player/UserPort.h"

DESCRIBE("FightPlayerVO", FightPlayerVO, void, uid, name, urlIcon, country, fight, fightRobot, fightLv, coe, homeland_p_tower_lv,
         homeland_m_tower_lv, homeland_cap_lv, homeland_cap_outtime, homeland_urlswf_p_tower, homeland_urlswf_m_tower, homeland_urlswf_camp,
         lv, skinID, phalanx, phid, phid_lv, formation, formation2, restrain, goldSnatchPlayerUID, goldSnatchGoldID, formation_str_my,
         homelandFightType, homelandmuid, homelandpkuid);

// Only LadderSuper has two teams, which come in "cars" instead of "pets".
void FightPlayerVO::SetData(const Json& data, FightStartTypeEnum fightstartType) {
  readSide(data, fightstartType == FightStartTypeEnum::LadderSuper);
}

void FightPlayerVO::readSide(const Json& data, bool twoTeams) {
  uid = as<int>(data["uid"]);
  // A reply without heroes sets the uid and nothing else; the other fields keep their values.
  if (!data.has(twoTeams ? "cars" : "pets")) return;
  read(data["fightlv"], fightLv);
  read(data["coe"], coe);
  read(data["lv"], lv);
  // Comes after lv, which stands in when the reply has no tower level.
  carLv = as<int>(data["tower_building"]["lv"], lv);
  read(data["skin"], skinID);
  readManor(data["homeList"]);
  readStatue(data["statueEquips"]);
  // The heroes are built with a reference to this object, so the level, manor and statue fields
  // are filled before.
  readHeroes(data, twoTeams);
  readIdentity(data);
  // The phalanx comes as a single object or as a list, of which the first entry is used.
  const Json& chosen = data["phalanx"].isArray() ? data["phalanx"][0] : data["phalanx"];
  read(chosen["phid"], phid);
  read(chosen["lv"], phid_lv);
  // Looks up the row by phid and phid_lv, so both have to be read first.
  restrain = Getrestrain();
}

void FightPlayerVO::readManor(const Json& buildings) {
  // Takes the first building with this hid. The level is set even if the table has no row for it,
  // but then the model stays as it was and the result is null. The same happens to the model, and
  // to the level too, if the building is absent.
  const auto take = [&](int hid, int& level, std::string& model) -> Ref<Base_homeland_lv> {
    for (const Json& building : pieces(buildings)) {
      if (building["hid"] != hid) continue;
      level = as<int>(building["lv"]);
      const Ref<Base_homeland_lv> row = Base_homeland_lv::of(hid, level);
      if (row) model = row->urlSwf;
      return row;
    }
    return nullptr;
  };
  take(3, homeland_p_tower_lv, homeland_urlswf_p_tower);
  take(4, homeland_m_tower_lv, homeland_urlswf_m_tower);
  // The camp also has a time, which comes from its row and not from the reply.
  if (const Ref<Base_homeland_lv> camp = take(7, homeland_cap_lv, homeland_urlswf_camp))
    read(camp->propertyData()["timeOut"], homeland_cap_outtime);
}

// Only pieces that are put on give buffs. The list is cleared first, so reading again doesn't add
// them twice.
void FightPlayerVO::readStatue(const Json& equipment) {
  GodEquipBuffs.clear();
  for (const Json& each : pieces(equipment))
    if (const auto piece = makeFrom<User_homeland_statue_equip>(each); piece->isequip)
      for (const Ref<User_skill_buff> buff : piece->GetBuffs()) GodEquipBuffs.add(buff);
}

// Adds to the text that is already there, with a comma only if it isn't empty: heroes 12 and 7
// give "12,7".
static void appendIds(std::string& formation, const List<User_pet>& heroes) {
  for (const Ref<User_pet> hero : heroes) formation += (formation.empty() ? "" : ",") + text(hero->pid);
}

// The levels are parsed once for the whole team. Each hero gets two separate sets of stats, for
// the modes 0 and 1 of GetProperty, calculated from its own base stats.
static void giveSciences(const List<User_pet>& heroes, const std::string& levels) {
  const User_sciencePerson sciences(levels);
  for (const Ref<User_pet> hero : heroes) {
    hero->Set(User_pet::SciencePersonProperty, sciences.GetProperty(*hero->base_Property(), 0));
    hero->Set(User_pet::SciencePersonPropertyMul, sciences.GetProperty(*hero->base_Property(), 1));
  }
}

void FightPlayerVO::readHeroes(const Json& data, bool twoTeams) {
  // A formation of only zeros and commas, such as "0,0,0", is an empty car, and its team stays as
  // it is. "0,12,0" has a hero, so the car's pets are read.
  const auto takeCar = [&](const Json& car, List<User_pet>& team) {
    const std::string places = as<std::string>(car["user_formation"]["pet_pos"]);
    if (places.find_first_not_of("0,") != std::string::npos) team = GetUserPetsFromJson(car["pets"], data, *this);
  };
  if (twoTeams) {
    takeCar(data["cars"][0], listUserPets);
    takeCar(data["cars"][1], listUserPets2);
  } else {
    listUserPets = GetUserPetsFromJson(data["pets"], data, *this);
  }
  std::vector<Json> onWagon;  // `rides` also has mounts in the stable, which only strengthen the heroes
  std::ranges::copy_if(data["rides"].items(), std::back_inserter(onWagon), [](const Json& ride) { return as<int>(ride["equip"]) > 0; });
  // The mount is kept in a list of its own and doesn't appear in the formation texts.
  if (const Ref<User_pet> mount = User_ride::GetUserRideFromJson(Json::list(onWagon))) UserRide_Pet = {{mount}};
  appendIds(formation, listUserPets);
  appendIds(formation2, listUserPets2);
  // Covers both teams, and comes before FightPower() is asked for below.
  if (data["splv"].plain())
    for (const List<User_pet>& team : {listUserPets, listUserPets2}) giveSciences(team, data["splv"].text());
  // The server's number wins. Otherwise the power of the first team's heroes is added to `fight`;
  // the second team isn't counted.
  if (read(data["fight"], fight)) return;
  for (const Ref<User_pet> hero : listUserPets) fight += hero->FightPower();
}

void FightPlayerVO::readIdentity(const Json& data) {
  read(data["name"], name);
  read(data["country"], country);
  // The role's picture is set first, and an avatar with a row replaces it. The default -1 stands
  // for a reply without a role.
  if (const Ref<Base_pet> role = HeroTables::SelectFirstBase(as<int>(data["roleId"], -1))) urlIcon = role->DefalutURLPic();
  if (!data.has("avatar")) return;
  if (const Ref<Base_avatar> avatar = UserPort::ListBaseAvatar.find(as<int>(data["avatar"])))
    urlIcon = port<UserPort>()->GetHeadIcon(avatar);
}

void FightPlayerVO::Clear() {
  listUserPets.clear();
  fight = 0;
}

// Gives an empty text if the table has no row for this phalanx and level.
std::string FightPlayerVO::Getrestrain() const {
  const Ref<Base_phalanx_lv> level =
      Port_phalanx::ListBase_phalanxlv.first([&](const Base_phalanx_lv& row) { return row.phid == phid && row.lv == phid_lv; });
  return level ? level->restrain : "";
}

std::vector<PetPosSoldier> FightPlayerVO::GetPetStateSoldierFormation() const {
  std::vector<PetPosSoldier> places;
  for (const Ref<User_pet> hero : listUserPets) places.emplace_back().pet = hero;
  return places;
}

// The index in `formation` chooses the place in the phalanx, and zeros are empty places. "12,0,9"
// asks formationPos for the indexes 0 and 2. An unknown phid gives an empty list.
std::vector<int> FightPlayerVO::GetUserPetsPhalanx() const {
  std::vector<int> taken;
  const Ref<Base_phalanx> row = Port_phalanx::ListBase_phalanx.find(phid);
  const std::vector<int> heroes = listOf<int>(formation);
  for (size_t i = 0; row && i < heroes.size(); ++i)
    if (heroes[i] > 0) taken.push_back(numberOf(row->formationPos, int(i)));
  return taken;
}
