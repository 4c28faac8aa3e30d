/*
 * Turns a hero's stored costs into a list of entries, leaving out amounts that aren't above zero,
 * so a hero without a record yields no entries.
 */
#include "features/heroes/ports/HeroCostsPort.h"

#include "framework/PortLine.h"

DESCRIBE("User_pet_cost", User_pet_cost, void, pid, gold, factor);
DESCRIBE("HeroCostsPort", HeroCostsPort, void, Load);
PORT(HeroCostsPort, {37.1, "user_pet_cost", "Load"});

std::string HeroCostsPort::paidFor(int pid) const {
  const Ref<User_pet_cost> cost = costs.find(pid);
  std::vector<std::string> all;
  if (cost && cost->gold > 0) all.push_back("gold:" + text(cost->gold));
  if (cost && cost->factor > 0) all.push_back("factor:" + text(cost->factor));
  return join(all);
}
