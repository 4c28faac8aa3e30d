/*
 * Keeps the caravan record and the leaders met on the way, and turns the server's compact texts
 * into numbers the screens can use. Load replaces the player's record and then tells the
 * listeners, while SetEncounter is called by the page with the part of a reply that lists leaders.
 * The kind of a caravan follows from its owner's VIP level.
 */
#include "features/sidemodes/escort/Port_dart.h"

#include <algorithm>

#include "data/columns.h"
#include "data/player/VipPort.h"
#include "framework/PortLine.h"

namespace sidemodes {

DESCRIBE("zelq.ui.escort.EscortOtherDataVo", EscortOtherDataVo, void, dartFormation, uid, ouid, vip, dartFight, name, lv, avatar,
         fight_status, start_time);
DESCRIBE("zelq.ui.port.dart.Port_dart", Port_dart, void, Load);
PORT(Port_dart, {42, "user_dart", "Load"});

// In "2#1001,1003", the formation comes before the heroes.
void EscortOtherDataVo::afterRead(const Json&) {
  const size_t mark = dartFormation.find('#');
  // The example gives phid 2 and leaves "1001,1003"; a text without the mark stays whole, with
  // phid 1.
  phid = mark == std::string::npos ? 1 : numberOf(dartFormation, 0, '#');
  if (mark != std::string::npos) dartFormation.erase(0, mark + 1);
}

Journey Journey::of(std::string_view encounter) {
  Journey journey;
  for (const std::string& entry : split(encounter)) {
    // An entry "5|1" counts as passed, while "7|0" makes 7 the leader in the way.
    if (numberOf(entry, 1, '|')) ++journey.overNum;
    else journey.CurEncounterUid = numberOf(entry, 0, '|');
  }
  return journey;
}

void Port_dart::Load(const Json& json) {
  // Each piece makes a new record, so callers should go through u_Dart again instead of keeping
  // the old one.
  for (const Json& each : pieces(json)) u_Dart = makeFrom<User_dart>(each);
  OnValueChanged();
}

void Port_dart::SetEncounter(const Json& json) {
  List_encounter.clear();
  for (const Json& each : pieces(json)) List_encounter.add(makeFrom<EscortOtherDataVo>(each));
}

Ref<EscortOtherDataVo> Port_dart::GetEncounter(int uid) const {
  for (const Ref<EscortOtherDataVo> each : List_encounter)
    if (each->uid == uid) return each;
  return nullptr;
}

int Port_dart::robberiesLeft() const { return std::max(0, VipPort::GetCurrLvBase()->dart_robber_num - u_Dart->robber_num); }

Ref<Base_dart> Port_dart::kindOfVip(int vip) {
  return Base_dart::table.first([&](const Base_dart& row) { return row.vip == vip; });
}

Ref<Base_dart> Port_dart::ownKind() { return kindOfVip(VipPort::VipLv()); }

std::string Port_dart::ownLoad() const {
  // A caravan that has left keeps its own load, which may differ from what the current VIP level
  // would get.
  if (u_Dart->schedule != idle && !u_Dart->load.empty()) return u_Dart->load;
  return ownKind() ? ownKind()->award : "";
}

std::vector<Ref<EscortOtherDataVo>> Port_dart::inLanes(const Json& caravans) {
  constexpr size_t lanes = 4;
  std::vector<Ref<EscortOtherDataVo>> all;
  for (const Json& each : pieces(caravans)) all.push_back(makeFrom<EscortOtherDataVo>(each));
  std::ranges::stable_sort(all, {}, [](const Ref<EscortOtherDataVo>& caravan) { return caravan->start_time; });
  // In order of departure the lanes are 1, 2, 3, 0, 1 and so on, so neighbours in time don't share
  // one.
  for (size_t i = 0; i < all.size(); ++i) all[i]->index = int((i + 1) % lanes);
  return all;
}

}  // namespace sidemodes
