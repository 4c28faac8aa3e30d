/*
 * Holds the player's equipment towers and the timed shop offer as the server sends them, and
 * starts the fights. The loaders fill the records; GetSelectedTower picks the tower being climbed,
 * and currentRow joins it to its row in the floor table, on which the other questions and
 * OnNextFight rest. The answers below let the battle code and the hub ask without knowing this
 * class. SetLogined must come after the login data, because it decides which offers count as new.
 */
#include "features/towers/armoury/Port_towerEquip.h"

#include "battle/results/questions.h"
#include "battle/session/GameInfo.h"
#include "battle/session/launch.h"
#include "data/heroes/Port_Formation.h"
#include "engine/core/answer.h"
#include "features/stages/trials/hub.h"
#include "framework/PortLine.h"
#include "services/Singleton.h"
#include "shell/MainController.h"

DESCRIBE("Port_towerEquip", Port_towerEquip, void, LoadUserEquipTower, LoadUserEquipTowerNum, LoadUserEquipTowerShop,
         LoadBaseEquipTowerShop);
PORT(Port_towerEquip, {58, "base_equip_tower_shop", "LoadBaseEquipTowerShop"}, {59, "user_equip_tower_shop", "LoadUserEquipTowerShop"},
     {60, "user_equip_tower_num", "LoadUserEquipTowerNum"}, {61, "user_equip_tower", "LoadUserEquipTower"})
    .released();

static const Answer armouryAnswers[]{
    {equipTowerGoesOn, [] { return port<Port_towerEquip>()->HasNextLayer() && !port<Port_towerEquip>()->IsNextLargeLayer(); }},
    {equipTowerNextFight, [] { port<Port_towerEquip>()->OnNextFight(); }},
    {story::equipTowerShopCloses, [] { return port<Port_towerEquip>()->shopCloses(); }},
};

static const WithMain offersCount{WithMain::created, [] { port<Port_towerEquip>()->SetLogined(); }};

void Port_towerEquip::LoadUserEquipTower(const Json& json) { listUserEquipTower.merge(json); }

// A new offer opens by itself after the next battle, unless it was already there at the login.
void Port_towerEquip::LoadUserEquipTowerShop(const Json& json) {
  // Only the first piece is used, and an empty message leaves the old offer in place.
  for (const Json& offer : pieces(json)) {
    userEquipTowerShop = makeFrom<User_equip_tower_shop>(offer);
    // The exchange comes first in the test so that status is kept up to date even before the login
    // is done. With tsid 7 at login, status becomes 7 and nothing opens; 7 again changes nothing;
    // a later 8 sets needOpen.
    if (std::exchange(status, userEquipTowerShop->tsid) != userEquipTowerShop->tsid && isLogined) needOpen = true;
    return;
  }
}

Ref<User_equip_tower> Port_towerEquip::GetSelectedTower() const {
  for (const Ref<User_equip_tower> tower : listUserEquipTower)
    if (tower->challenge == 1) return tower;
  return nullptr;
}

Ref<Base_equip_tower> Port_towerEquip::layerRow(int type, int layer) {
  return Base_equip_tower::table.first([&](const Base_equip_tower& row) { return row.type == type && row.layers == layer; });
}

Ref<Base_equip_tower> Port_towerEquip::currentRow() const {
  const Ref<User_equip_tower> tower = GetSelectedTower();
  return tower ? layerRow(tower->type, tower->layers) : nullptr;
}

bool Port_towerEquip::IsNextLargeLayer() const {
  // Compares the current floor with the one below it. If floor 10 is in area 1 and floor 11 in
  // area 2, a player who now stands on 11 gets true. Without a row below, as under the lowest
  // floor, the answer is false.
  const Ref<Base_equip_tower> row = currentRow(), below = row ? layerRow(row->type, row->layers - 1) : nullptr;
  return below && HasNextLayer() && below->large_layer != row->large_layer;
}

bool Port_towerEquip::IsCurFormationPosition(int pos) const {
  static const Table<Base_formation_open> places{"base_formation_open"};
  const Ref<Base_formation_open> place = places.first("type='equipTowerFormation' AND position=?", {pos});
  // openlv is compared with the floor reached, not the player's level. A place without a row is
  // open; one with a row is closed while no tower is selected.
  return !place || (GetSelectedTower() && GetSelectedTower()->layers >= place->openlv);
}

bool Port_towerEquip::IsTowerEquipShopOpen() const {
  const Ref<User_equip_tower_shop> offer = userEquipTowerShop;
  // An offer with no '0' left in isbuy counts as closed even before its end_time.
  return offer && offer->end_time >= Singleton::curServerTime() && offer->isbuy.find('0') != std::string::npos;
}

static Ref<FightStartEquipTower> fightOfLayer(const Base_equip_tower& row) {
  const auto fight = make<FightStartEquipTower>(row.GetFormationType());
  fight->etid = row.id;
  fight->name = row.name;
  fight->conditionInfo = row.conditionInfo;
  fight->battleLv = row.battleLv;
  fight->battleData = row.battleData;
  fight->battleDataSetting = row.battleDataSetting;
  fight->LoadEnemyJsonData(row.enemyData);
  fight->time = row.passTime;
  fight->Buffs_boss = row.buffs_boss;
  fight->Buffs_self = row.buffs_self;
  fight->Buffs_enemy = row.buffs_enemy;
  return fight;
}

void Port_towerEquip::OnEnterFight(const Ref<Base_equip_tower>& bet) {
  // The battle loads only when the server has accepted the start. The callback holds the row
  // itself, so the fight is for the floor that was asked for, even if the records change
  // meanwhile.
  api(this, "EquipTower.startFight", {{"etid", bet->id}}, [bet] { GameInfo::LoadBattleScene(fightOfLayer(*bet)); });
}

void Port_towerEquip::OnNextFight() {
  if (const Ref<Base_equip_tower> row = currentRow())
    api(this, "EquipTower.startFight", {{"etid", row->id}}, [row] { BattleLaunch::NextEquipTower(fightOfLayer(*row)); });
}
