/*
 * Merges farm, friend and visitor records into lists kept by id, so a record about one plot or
 * player leaves the others alone.
 */
#include "features/friends/FarmPort.h"

#include "data/fights/FightPlayerVO.h"
#include "framework/PortLine.h"
#include "services/Singleton.h"

DESCRIBE("zelq.ui.port.farm.FarmPort", FarmPort, void, Load, LoadFriendFarm, LoadWish, LoadFriend, LoadSocialVisit);
PORT(FarmPort, {114, "user_farm", "Load"}, {116, "user_social_visit", "LoadSocialVisit"});

void FarmPort::Load(const Json& json) {
  for (const Json& plot : pieces(json)) {
    queue.merge(plot);
    onValueChanged(GetUserFarmNum());
  }
}

void FarmPort::LoadFriendFarm(const Json& json) {
  // A single plot only updates the farm at hand. Without clearing on a list, plots of the friend
  // visited before would remain among the new ones.
  if (json.isArray()) friendFarmqueue.clear();
  for (const Json& plot : pieces(json)) friendFarmqueue.merge(plot);
}

void FarmPort::LoadWish(const Json& json) {
  if (json.isNull()) return;
  if (!wishData) wishData = make<User_wish>();
  fill(*wishData, json);
  onValueChangedWish(wishData);
}

void FarmPort::LoadFriend(const Json& json) {
  for (const Json& each : pieces(json)) friendqueue.merge(each);
}

void FarmPort::LoadSocialVisit(const Json& json) {
  for (const Json& each : pieces(json)) socialvisitqueue.merge(each);
}

Ref<User_farm> FarmPort::GetUserFarmLandId(int landId, const List<User_farm>& plots) {
  for (const Ref<User_farm> plot : plots)
    if (plot->farmid == landId) return plot;
  return nullptr;
}

// A ripe plot outranks an empty one, so the search goes on after finding an empty one: empty,
// growing, ripe gives 0. A plot ripens in the very second of matureET. Without plots the result is
// -1.
int FarmPort::isCanPlant() const {
  int result = -1;
  for (const Ref<User_farm> plot : queue) {
    if (plot->seedid == 0) result = 1;
    else if (plot->matureET <= Singleton::curServerTime()) return 0;
  }
  return result;
}
