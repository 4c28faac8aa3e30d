// A shop with new goods has a red dot until the player opens its tab.
#include "data/GameConfig.h"
#include "data/OpenFunc.h"
#include "engine/scene/loop.h"
#include "services/Singleton.h"
#include "ui/badges/Port_RedMessageV2.h"

namespace {

// The name serves as the red dot's node name and as the timer's key, so both must use the same
// text.
struct RefreshingShop {
  const char* name;
  TypeShopRefresh type;
  BtnFuncCellType function;
  bool isTimed = true;
};
constexpr RefreshingShop refreshingShops[] = {{"shopCommonRefresh", TypeShopRefresh::ShopCommon, BtnFuncCellType::s商店},
                                              {"shopLadderRefresh", TypeShopRefresh::ShopLadder, BtnFuncCellType::j竞技商店},
                                              {"shopGuildRefresh", TypeShopRefresh::ShopGuild, BtnFuncCellType::g公会商店},
                                              {"shopHuntRefresh", TypeShopRefresh::ShopHunt, BtnFuncCellType::s狩猎商店, false}};

// Keeps a reference, so the shop must outlive the node. The entries of refreshingShops do, as they
// last as long as the program.
struct Node_ShopRefresh : Node_Red {
  explicit Node_ShopRefresh(const RefreshingShop& shop) : Node_Red(shop.name), shop(shop) {}
  const RefreshingShop& shop;
  bool SetOpenSelf() override { return redV2()->IsOpen(shop.function); }
  bool GetSelfRed() override { return redV2()->GetShopRefreshData(shop.type) > 0; }
};

constexpr int day = 86400;

struct TimerCheck_Shop : RedTimerCheck {
  explicit TimerCheck_Shop(const RefreshingShop& shop) : shop(shop) {}
  const RefreshingShop& shop;
  double looked = loop.realTime;
  // True around the second in which new goods come. A long frame doesn't miss it.
  bool IsTimeOnce() override {
    // looked moves on with each call, so slack covers the time since the previous one, but at
    // least 2 seconds.
    const int slack = std::max(2, toInt(loop.realTime - std::exchange(looked, loop.realTime)));
    for (const int moment : redV2()->GetShopRefresh(shop.type))
      if ((secondOfDay() - moment + 1 + day) % day <= slack) return OpenFunc::IsOpen(shop.function);
    return false;
  }
};

void OnTimerMangerTimerOnce(const TimerCheckManager::Checks& due) {
  // Several shops can be due at once; the dots are redrawn once, after their data is set.
  for (const RefreshingShop& shop : refreshingShops)
    if (due.contains(shop.name)) redV2()->SetShopRefreshData(shop.type, 1);
  updateRed("root/shop");
}

const RedBranch shopDots{[](Port_RedMessageV2& reds, Node_Red& root) {
  for (const RefreshingShop& shop : refreshingShops) {
    root.add("shop")->AddNode(make<Node_ShopRefresh>(shop));
    // The untimed shop gets a dot but no timer, so OnTimerMangerTimerOnce isn't triggered for it
    // from here.
    if (shop.isTimed) reds.timerCheck->AddTimerData(shop.name, make<TimerCheck_Shop>(shop));
  }
  reds.timerCheck->OnTimerOnce.add(&reds, [](const TimerCheckManager::Checks& due) { OnTimerMangerTimerOnce(due); });
}};

}  // namespace
