/*
 * Keeps the player's wagon and its skins and derives from them what screens and battles need. The
 * Load functions listed in PORT fill this state from Json: Load replaces the wagon, LoadSkin
 * merges owned skins, and LoadBaseSkin adds offers to rows of the skin table. The first two then
 * report the change. The other functions read the current state on each call, so their results are
 * snapshots.
 */
#include "data/towers/Port_TowerBuild.h"

#include <algorithm>

#include "data/heroes/User_pet.h"
#include "data/items/ItemPort.h"
#include "data/player/UserPort.h"
#include "engine/core/answer.h"
#include "framework/PortLine.h"
#include "services/Language.h"

DESCRIBE("Port_TowerBuild", Port_TowerBuild, void, Load, LoadSkin, LoadBaseSkin);
PORT(Port_TowerBuild, {126, "base_tower_building_skin", "LoadBaseSkin"}, {127, "user_tower_building_skin", "LoadSkin"},
     {128, "tower_building", "Load"});

// By default missions don't hold back an upgrade.
Question<bool(const std::string&)> missionsComplete([](const std::string&) { return true; });

static const Answer answersWornSkin{wornCarSkin, [] { return port<Port_TowerBuild>() ? port<Port_TowerBuild>()->GetCurrSkin() : nullptr; }};

void Port_TowerBuild::Load(const Json& json) {
  user_Tower_Building = makeFrom<User_tower_building>(json);
  onValueChanged(user_Tower_Building);
}

void Port_TowerBuild::LoadSkin(const Json& json) {
  // Nothing is cleared first, so owned skins that this Json doesn't mention stay in the queue.
  for (const Json& skin : pieces(json)) queueSkin.merge(skin);
  onValueChangedSkin();
  // Listeners for the wagon are told as well, but receive null instead of a wagon and must cope
  // with that.
  onValueChanged(nullptr);
}

void Port_TowerBuild::LoadBaseSkin(const Json& json) {
  for (const Json& offer : pieces(json))
    if (const Ref<Base_tower_building_skin> row = Base_tower_building_skin::table.find(as<int>(offer["id"]))) row->SetFidData(offer);
}

// --- the wagon

Ref<User_pet> Port_TowerBuild::UTBToUP(const Ref<User_tower_building>& building, const std::string& enemyName) {
  if (!building) return nullptr;
  const auto car = make<User_pet>(User_pet::DataType::SiegeCar);
  // The wagon's pid is the id of the row for its level. If no row has this level, pid keeps its
  // default.
  if (const auto level = Base_tower_building::table.first([&](const Base_tower_building& row) { return row.lv == building->lv; }))
    car->pid = level->id;
  car->assetBundle = building->bundleName();
  car->urlSwf = building->SkinModeUrl();
  // Without a skin row, the picture and name keep the defaults of User_pet.
  if (const Ref<Base_tower_building_skin> skin = building->building_skin()) {
    car->urlPic = skin->iconurl;
    car->nameInfo = skin->name;
  }
  car->lv = building->lv;
  car->uid = building->uid;
  // An empty enemyName means the player's own wagon. Before the player is loaded, the name stays
  // empty.
  car->userName = enemyName.empty() && loadedPlayer() ? loadedPlayer()->name : enemyName;
  return car;
}

std::string Port_TowerBuild::NameToStrong(std::string_view part) {
  if (part == "top") return say("Car/top");
  if (part == "middle") return say("Car/middle");
  return part == "bottom" ? say("Car/bottom") : "";
}

bool Port_TowerBuild::IsCanLvUp() const {
  const Ref<User_tower_building> car = user_Tower_Building;
  // Both prices must be covered, and a wagon that is missing or at its highest level can't rise.
  if (!car || car->isMaxLv || !port<ItemPort>()->Holds(car->cost) || !port<ItemPort>()->Holds(car->cost_gold)) return false;
  const Ref<Base_tower_building> next = Base_tower_building::ofLevel(car->lv + 1);
  // The condition belongs to the level to be reached: a wagon at level 4 needs the missions in the
  // row of level 5. Without such a row no mission is asked for.
  return !next || missionsComplete(next->lvUpLimit);
}

// --- skins

Ref<User_tower_building_skin> Port_TowerBuild::GetListUserByID(int sid) const {
  // `sid` is the id of the skin's row in Base_tower_building_skin, which is how GetVoListBase
  // tells owned skins from others.
  for (const Ref<User_tower_building_skin> skin : queueSkin)
    if (skin->sid == sid) return skin;
  return nullptr;
}

Ref<User_tower_building_skin> Port_TowerBuild::GetCurrSkin() const {
  for (const Ref<User_tower_building_skin> skin : queueSkin)
    if (skin->used) return skin;
  return nullptr;
}

std::vector<Ref<TowerDressVo>> Port_TowerBuild::GetVoListUser() const {
  std::vector<Ref<TowerDressVo>> owned;
  // Skins without a table row are left out, because the rank below reads dataBase.
  for (const Ref<User_tower_building_skin> skin : queueSkin)
    if (skin->baseData()) owned.push_back(make<TowerDressVo>(skin->baseData(), skin));
  const auto rank = [](const Ref<TowerDressVo>& each) {
    // Tuples compare from left to right, so a used skin of quality 2 outranks an unused one of
    // quality 5. The id settles ties.
    return std::tuple(each->dataUser->used, each->dataBase->quality, each->dataBase->id);
  };
  if (owned.size() > 2) std::ranges::sort(owned, std::greater(), rank);
  return owned;
}

std::vector<Ref<TowerDressVo>> Port_TowerBuild::GetVoListBase() const {
  std::vector<Ref<TowerDressVo>> others;
  // These entries have a null dataUser, so unlike in GetVoListUser the rank must not touch it.
  for (const Ref<Base_tower_building_skin> row : Base_tower_building_skin::table.all())
    if (!GetListUserByID(row->id)) others.push_back(make<TowerDressVo>(row, nullptr));
  const auto rank = [](const Ref<TowerDressVo>& each) {
    // Price weighs most here: a skin with PriceNum 300 outranks one with 100, whatever their
    // quality.
    return std::tuple(each->dataBase->PriceNum(), each->dataBase->quality, each->dataBase->id);
  };
  if (others.size() > 2) std::ranges::sort(others, std::greater(), rank);
  return others;
}
