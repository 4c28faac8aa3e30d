#include "data/player/UserPort.h"
#include "features/dress/DressUpSave.h"

namespace dress {
namespace {

// An outfit is saved on an earlier page: it goes by the player's VIP level and the shop's prices, and always names both lists.
class RideUpSaveController : public DressUpSaveController {
  bool isListed(const Wanted&) const override { return true; }
  bool canBuy(const Wanted& each) const override { return each.shopId && each.vip < loadedPlayer()->vip; }
  int priceOf(const Wanted& each) const override { return shopPrice(each.shopId); }
  bool continuesWhenClosed() const override { return false; }
  const char* viewName() const override { return "RideUpSave"; }
  Json parameters(const std::string& did, const std::string& rid, bool onlyOwn) const override {
    return onlyOwn && did.empty() && rid.empty() ? Json() : Json{{"did", did}, {"rid", rid}};
  }
};
DESCRIBE("zelq.ui.common.ride.RideUpSaveController", RideUpSaveController, DressUpSaveController);

}  // namespace
}  // namespace dress
