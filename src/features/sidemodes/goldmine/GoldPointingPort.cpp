/*
 * Keeps the records of gold exchanges and works out what further ones cost and bring. Loaded data
 * is merged into the queue before listeners hear its new size, so they can read the records at
 * once.
 */
#include "features/sidemodes/goldmine/GoldPointingPort.h"

#include <cmath>

#include "data/Base_init.h"
#include "data/player/UserPort.h"
#include "data/player/vip.h"
#include "engine/core/decimal.h"
#include "framework/PortLine.h"

namespace sidemodes {

DESCRIBE("zelq.ui.port.goldpointing.GoldPointingPort", GoldPointingPort, void, Load);
PORT(GoldPointingPort, {110, "user_gold_pointing", "Load"});

void GoldPointingPort::Load(const Json& json) {
  queue.merge(json);
  onValueChanged(int(queue.size()));
}

std::vector<Ref<User_gold_pointing>> GoldPointingPort::GetAllUserGoldPoint() const {
  std::vector<Ref<User_gold_pointing>> all;
  for (const Ref<User_gold_pointing> use : queue) all.push_back(use);
  std::ranges::sort(all, std::greater(), [](const Ref<User_gold_pointing>& use) { return use->id; });
  return all;
}

namespace GoldPointingModel {

int getNeedSpar(int made) {
  constexpr int initSpar = 5;
  // Integer division raises the price at every second exchange: 10 for made 0 and 1, 15 for 2 and
  // 3, 20 for 4.
  return initSpar + 5 * (made / 2 + 1);
}

int getNeedGold(int made) {
  return toInt(std::ceil(std::pow(decimalOf(port<Base_init>()->gold_pow), made) * port<Base_init>()->gold_pointing));
}

int GoldenTotal() { return Base_vip::ofPlayer() ? Base_vip::ofPlayer()->goldenTotal : 0; }

Batch getSparGold() {
  const int made = loadedPlayer()->goldenNum;
  // With a limit of 12 and 9 made, count is 3, and the loop adds the prices for 9, 10 and 11: 30 +
  // 35 + 35 = 100 rubies.
  Batch batch{std::min(5, GoldenTotal() - made)};
  for (int n = made; n < made + batch.count; ++n) {
    batch.spar += getNeedSpar(n);
    batch.gold += getNeedGold(n);
  }
  return batch;
}

}  // namespace GoldPointingModel
}  // namespace sidemodes
