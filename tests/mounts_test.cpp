/*
 * Checks what the player's mounts and their chips give, with tables of a few rows. Most tests
 * first call withTwoMounts() for a new RidePort, then feed it records through Load() and
 * LoadChip() as JSON and ask it what the player owns, rides or is told. The cost of a level is
 * worked out from a row alone and needs neither tables nor port.
 */
#include <doctest/doctest.h>

#include "engine/scene/loop.h"
#include "features/mounts/ports/RidePort.h"
#include "tests/kept.h"
#include "tests/tables.h"

using namespace mounts;

namespace {

// Mounts 1 and 2 are shown and cost 3 chips each. Mount 3 has isShow 0, so the port must not count
// it as owned even if a record of it arrives.
void withTwoMounts() {
  openTables(R"({"base_ride": [{"id": 1, "isShow": 1, "synnum": 3, "property": {"hp": 100}, "collectProperty": {"hp": 10}},
      {"id": 2, "isShow": 1, "synnum": 3, "property": {"hp": 200}, "collectProperty": {"hp": 20}}, {"id": 3, "isShow": 0}],
    "base_ride_chip": [{"rfid": 1}, {"rfid": 2}], "base_ride_exp": [{"rid": 1, "cost_chip": "rf_1:3"}, {"rid": 2, "cost_chip": "rf_2:3"}]})");
  DataPort::New("RidePort");
  loop.destroyEnded();
}

}  // namespace

TEST_CASE("an egg is owned, but can't be ridden and strengthens nobody") {
  withTwoMounts();
  const Ref<RidePort> stable = rides();
  int news = 0;
  stable->OnGetNewRide.add(stable.get(), [&] { ++news; });
  // Level 0 makes the first record an egg, although it is marked as equipped.
  stable->Load(Json::parse(R"([{"id": 7, "rid": 1, "lv": 0, "hatchTime": 9, "equip": 1}, {"id": 8, "rid": 3, "lv": 1}])"));
  CHECK((stable->IsContainRideId(1) && !stable->IsContainRideId(3)));
  CHECK(!stable->GetEquipedUserRide(FormationType::NORMAL));
  CHECK(stable->bonus().hp == 0);

  // A single record works like a list of one. It has no "equip", so the 1 from the earlier record
  // must survive for the hatched mount to be ridden.
  stable->Load(Json::parse(R"({"id": 7, "rid": 1, "lv": 1})"));
  CHECK(stable->GetEquipedUserRide(FormationType::NORMAL) == stable->GetUserRideId(1));
  CHECK(!stable->GetEquipedUserRide(FormationType::LADDER));
  CHECK(stable->bonus().hp >= 100);
  // One piece of news over both loads, though they brought an egg, a hidden mount and the
  // hatching.
  CHECK(news == 1);
}

TEST_CASE("the leader rides the mount of the line-up that came first, whatever its place") {
  withTwoMounts();
  // Both are equipped. The first record wins, even though its place is 2 and the other's is 1.
  rides()->Load(Json::parse(R"([{"id": 7, "rid": 1, "lv": 1, "equip": 2}, {"id": 8, "rid": 2, "lv": 1, "equip": 1}])"));
  CHECK(rides()->GetEquipedUserRide(FormationType::NORMAL) == rides()->GetUserRideId(1));
}

TEST_CASE("enough chips are announced only for a mount that the player lacks") {
  withTwoMounts();
  const Ref<RidePort> stable = rides();
  size_t announced = 0;
  // Sums the chips over all calls, so one announcement too many would show in the total.
  stable->OnContrastRideChipEvent = {stable.get(), [&](const std::vector<Ref<Object>>& chips, TipType) { announced += chips.size(); }};
  stable->Load(Json::parse(R"({"id": 7, "rid": 1, "lv": 1})"));
  // One chip of three is too few, and 44 isn't in the chip table, so its number stays 0.
  stable->LoadChip(Json::parse(R"([{"id": 1, "rfid": 1, "num": 1}, {"id": 9, "rfid": 44, "num": 5}])"));
  // Both mounts now have their 3 chips, but mount 1 is owned, which leaves one to announce.
  stable->LoadChip(Json::parse(R"([{"id": 1, "rfid": 1, "num": 3}, {"id": 2, "rfid": 2, "num": 3}])"));
  CHECK(announced == 1);
  CHECK(stable->GetChipNum(44) == 0);
  stable->LoadChip(Json::parse(R"({"id": 2, "rfid": 2, "remove": 1})"));
  CHECK(stable->GetChipNum(2) == 0);
}

TEST_CASE("the cost of a mount's level stops at the largest number") {
  Base_ride row;
  row.coin = 1;
  CHECK(RidePort::GetRideNextCostCoin(row, 1) == 1000);
  // The true cost doesn't fit into an int32, so it stops at the maximum instead of wrapping round
  // to a negative price.
  CHECK(RidePort::GetRideNextCostCoin(row, 5000) == INT32_MAX);
}
