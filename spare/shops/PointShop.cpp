#include "features/shops/tabs/PointShopController.h"

namespace shops {
namespace {

// The shop on a page of its own.
class PointShop : public ViewController {
 public:
  Ref<PointShopController> shop;
  void OnBeforeShow() override { shop->newOnBeforeShow(); }
};

}  // namespace
}  // namespace shops

namespace shops {

DESCRIBE("zelq.ui.exchange.PointShop", PointShop, ViewController, shop);

}  // namespace shops
