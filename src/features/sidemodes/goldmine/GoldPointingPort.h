// "Buy gold": the player exchanges rubies for gold. Later exchanges of a day cost more and bring more.
#pragma once
#include "data/shops/goods.h"
#include "framework/port.h"

namespace sidemodes {

class GoldPointingPort : public Port {
 public:
  void Load(const Json& json);
  void Destroy() override { onValueChanged.clear(); }
  std::vector<Ref<User_gold_pointing>> GetAllUserGoldPoint() const;  // the latest first
  Event<int> onValueChanged;                                         // given the number of records

 private:
  Records<User_gold_pointing, &User_gold_pointing::id> queue;
};

namespace GoldPointingModel {
struct Batch {
  int count = 0, spar = 0, gold = 0;
};
int getNeedSpar(int made);  // made: exchanges so far
int getNeedGold(int made);
int GoldenTotal();
Batch getSparGold();  // the next five exchanges, or those that are left
}  // namespace GoldPointingModel

}  // namespace sidemodes
