/*
 * Joins the levels that the player has learned with the base tables, and turns them into costs,
 * bonuses and buff texts. Load merges the server's records into listUser, from which technology
 * and GetBuffs read, so they reflect the sections loaded so far. GetBuffs_Jason works on the
 * records passed in and leaves listUser alone.
 */
#include "features/manor/ManorScienceHousePort.h"

#include "data/OpenFunc.h"
#include "data/player/UserPort.h"
#include "data/stages/Port_copy.h"
#include "features/manor/Port_Manor.h"
#include "framework/PortLine.h"

namespace manor {

DESCRIBE("zelq.ui.manorscience.ManorScienceHousePort", ManorScienceHousePort, void, Load, GetBuffs);
PORT(ManorScienceHousePort, {221, "user_homeland_technology", "Load"});

std::string Technology::cost() const {
  const auto step = Base_homeland_technology_lv::table.first(
      [&](const Base_homeland_technology_lv& each) { return each.tid == row->id && each.lv == lv; });
  return step && !costsNothing(step->cost) ? step->cost : "";
}

static float lastNumberOf(const std::string& column) {
  const Json values = columnDocument(column);
  // Only the last member of the column counts, whatever its key. An empty column gives 0.
  return values.members().empty() ? 0 : as<float>(values.members().back().second);
}
float Technology::first() const { return lastNumberOf(row->property); }
float Technology::growth() const { return lastNumberOf(row->property_growth); }
bool Technology::isLock() const {
  // Without open_cid, or if no stage is found for it, the technology counts as open.
  const Ref<Base_copy> gate = row->open_cid ? Port_copy::GetBaseByCID(row->open_cid) : nullptr;
  return gate && !stagePassed(gate->id);
}

Technology ManorScienceHousePort::technology(int tid) const {
  const auto learned = firstOf(listUser, [&](const User_homeland_technology& each) { return each.tid == tid; });
  return {Base_homeland_technology::table.find(tid), learned ? learned->lv : 0};
}

int ManorScienceHousePort::mostStar() {
  int most = 0;
  Base_homeland_technology_star::table.each([&](const Base_homeland_technology_star& row) {
    // A later row overwrites an earlier one, so the table has to list the tiers in rising order.
    if (row.open_lv <= loadedPlayer()->lv) most = row.star;
  });
  return most;
}

static std::string buffsOf(const List<User_homeland_technology>& records, int leastLevel) {
  std::vector<std::string> pairs;
  // A record with buffId 31 at level 4 becomes "31:4". Records without a base row are skipped.
  for (const Ref<User_homeland_technology> learned : records)
    if (const auto row = Base_homeland_technology::table.find(learned->tid); row && learned->lv >= leastLevel)
      pairs.push_back(text(row->buffId) + ":" + text(learned->lv));
  return join(pairs);
}
std::string ManorScienceHousePort::GetBuffs() const { return buffsOf(listUser, 1); }
std::string ManorScienceHousePort::GetBuffs_Jason(const Json& records) { return buffsOf(recordsOf<User_homeland_technology>(records), 0); }

}  // namespace manor
