/*
 * Fills a fight with another player's data, shows gains, and limits fast taps. takeOpponent reads
 * the JSON into one side, copies it to the fight and returns the heroes. showGains passes control
 * on through its callback, with or without a popup.
 */
#include "features/sidemodes/field/rivals.h"

#include "battle/session/FightStartTypeBase.h"
#include "data/fights/FightPlayerVO.h"
#include "data/heroes/Port_Formation.h"
#include "data/heroes/User_pet.h"
#include "data/player/UserPort.h"
#include "data/towers/Port_TowerBuild.h"
#include "ui/FuncPort.h"
#include "ui/tips/TipPort.h"

namespace sidemodes {

List<User_pet> takeOpponent(FightStartTypeBase& fight, const Json& players, const std::string& backdrop) {
  constexpr int seconds = 120;
  FightPlayerVO side;
  Json last;
  // All parts add to the same side, but last keeps just the final one, so the formation and the
  // building are read from there.
  for (const Json& each : pieces(players)) side.SetData(last = each, FightStartTypeEnum::Ladder);

  const auto lineup = makeFrom<User_formation>(last["user_formation"]);
  const auto building = makeFrom<User_tower_building>(last["user_tower_building"]);
  // UTBToUP takes this building below, so the skin must be set first.
  building->skinID = side.skinID;
  fight.OpponentName = side.name;
  fight.OpponentIcon = side.urlIcon;
  fight.OpponentLv = side.lv;
  fight.opIdol = side.UserRide_Pet;
  fight.enemyRestrain = side.restrain;
  fight.enemyPetpossoldier = side.petpossoldier;
  fight.enemyUserTowerBuilding = Port_TowerBuild::UTBToUP(building, side.name);
  fight.enemyCountryId = side.country;
  fight.enemypetpostower = Port_Formation::GetEmenyPosTowers(lineup->pet_pos, lineup->part_pos, side.listUserPets);
  fight.battleBg = backdrop;
  fight.time = seconds;
  fight.autoAi = true;
  // A name that the caller has already set is kept.
  if (fight.name.empty()) fight.name = side.name;
  return side.listUserPets;
}

void showGains(const Json& reply, Callback<> then) {
  const auto popup = make<TipAwardNewVo>();
  popup->award = as<std::string>(reply["addWards"]);
  popup->isClickItem = true;
  // Without gains there is no popup to close, so then runs at once.
  if (popup->award.empty()) return then();
  popup->CloseCB = std::move(then);
  tip()->ViewAwardList_VO(popup, {}, container(Layer::FrontTop));
}

bool tapComesTooSoon(const std::string& key, float seconds) { return port<FuncPort>()->NoTimeToNext(key, seconds); }

}  // namespace sidemodes
