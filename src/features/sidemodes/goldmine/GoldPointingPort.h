// "Buy gold": they are turned into gold, each time more of them into more of it.
#pragma once
#include "data/shops/goods.h"
#include "framework/port.h"

namespace sidemodes {

class GoldPointingPort : public Port {
 public:
  void Load(const Json& json);
  void Destroy() override { onValueChanged.clear(); }
  std::vector<Ref<User_gold_pointing>> GetAllUserGoldPoint() const;  // the latest first
  Event<int> onValueChanged;                                         // how many there are

 private:
  Records<User_gold_pointing, &User_gold_pointing::id> queue;
};

namespace GoldPointingModel {
struct Batch {
  int count = 0, spar = 0, gold = 0;
};
int getNeedSpar(int made);  // made: uses so far
int getNeedGold(int made);
int GoldenTotal();
Batch getSparGold();  // of the next five uses, or those that are left
}  // namespace GoldPointingModel

}  // namespace sidemodes
