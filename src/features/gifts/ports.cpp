/*
 * Keeps the state of the packs, the limited gifts and the pass in three ports, filled from JSON.
 * The rows of each PORT line name the methods that take the data, and DESCRIBE lists the same
 * methods. The limited gifts and the pass announce changes through events, which the windows use
 * to redraw. Both also pass on the product details that Port_Gear reports. The answers at the end
 * let callers ask about gifts without using the ports directly.
 */
#include "features/gifts/ports.h"

#include "data/Port_Charge.h"
#include "data/items/ItemPort.h"
#include "engine/core/answer.h"
#include "engine/core/sorting.h"
#include "framework/PortLine.h"
#include "net/api.h"
#include "shell/MainController.h"
#include "ui/screens.h"

namespace gifts {

DESCRIBE("UserHandBuyData", UserHandBuyData, void, id, stime, etime, award, name, info, info2, model, pic, tabtxt, cost, price, ctype, type,
         buy, fpid, recharge_value, position, index);
DESCRIBE("Port_HandBuy", Port_HandBuy, void, packid, LoadUserData, SetNeedSee, RechargePackPop, ApiUseMaterial);
PORT(Port_HandBuy, {144, "packTip", "RechargePackPop"}, {187, "packlist", "LoadUserData"}).released();
DESCRIBE("Port_LimitGift", Port_LimitGift, void, LoadUserData, LoadOpen, LoadTime);
PORT(Port_LimitGift, {189, "cGift_ggid", "LoadOpen"}, {190, "cGift_timeEnd", "LoadTime"}, {191, "user_charge_gift", "LoadUserData"})
    .released();
DESCRIBE("TargetRewardPort", TargetRewardPort, void, cur, LoadData, LoadCGiftSdkKey);
PORT(TargetRewardPort, {171, "cGift_sdkKey", "LoadCGiftSdkKey"}, {220, "plan_target_gift", "LoadData"});

// --- packs

void Port_HandBuy::LoadUserData(const Json& packs) {
  userhandBuyData.clear();
  userhandBuyData.merge(packs["list"]);
}

void Port_HandBuy::SetNeedSee(const Json& push) {
  read(push["isGiftLvPOP"], needSee);
  if (needSee) std::erase(TipPort::listShowViewKey, "HandBuy");
}

void Port_HandBuy::RechargePackPop(const Json& id) {
  if (read(id, packid)) std::erase(TipPort::listShowViewKey, "HandBuy");
}

// The lacking thing can be a stack that the player has or a plain item. For a stack the item is
// looked up by iid; if neither cast gives an item, nothing is sent.
void Port_HandBuy::ApiUseMaterial(const Ref<CommonCellData>& lacking) {
  const Ref<User_item> stack = lacking->originData.as<User_item>();
  if (const Ref<Base_item> item = stack ? ItemPort::Find(stack->iid) : lacking->originData.as<Base_item>()) SetStrMaterial(item->codeType);
}

void Port_HandBuy::SetStrMaterial(const std::string& code) {
  // Gold is the only material that is reported; other codes end here without a request.
  if (code == "gold") api(this, "RechargePack.useMaterial", {{"materilalType", code}}, [] {});
}

// Offers the pack window only while a pack is waiting in packid and no tutorial runs. The window
// sets packid back to -1 when it opens, so the same pack isn't offered twice.
static const LoginPopup packGreeting{
    "HandBuy", [] { return port<Port_HandBuy>() && port<Port_HandBuy>()->packid != -1 && !isTeach() && !OpenFunc::CheckOpenFuncLv(-1); },
    [] {
      port<Port_HandBuy>()->needSee = false;
      if (MainController::instance) MainController::instance->OnClickOpenHandBuy();
    }};

// --- limited gifts

Port_LimitGift::Port_LimitGift() {
  Port_Gear::onPriced.add(this, [this](const OrvelSkuDetail& detail) {
    for (const Ref<User_charge_gift>& gift : list) detail.sells(*gift);
  });
}

bool Port_LimitGift::UpdateRedData(int group) {
  // True only the first time: with 3 already known, group 3 returns false, while 5 is added and
  // returns true.
  if (std::ranges::count(loginRed, group)) return false;
  loginRed.push_back(group);
  return true;
}

void Port_LimitGift::LoadUserData(const Json& records) {
  list.clear();
  bool news = false;
  // The |= always evaluates its right side, so each record is added to the list even after a new
  // group was found. A short-circuiting || would drop the rest.
  for (const Json& record : pieces(records)) news |= UpdateRedData(list.emplace_back(makeFrom<User_charge_gift>(record))->ggid);
  if (list.empty()) {
    isOpen = false;
    // With no gifts left the known groups are forgotten, so a group that comes back later counts
    // as new.
    loginRed.clear();
  }
  if (news) OnNewChargeCallBack();
  // Sorted before OnValueChanged, because the window numbers its tabs in the order of this list.
  sortBy(list, [](const Ref<User_charge_gift>& a, const Ref<User_charge_gift>& b) { return a->sort < b->sort; });
  OnValueChanged();
  if (MainController::instance) MainController::instance->LimitGiftValueChanged();
}

void Port_LimitGift::LoadOpen(const Json& groups) {
  // An empty array leaves isOpen unchanged, and a value that isn't an array opens the gifts. The
  // groups are marked as known here, so LoadUserData won't announce them as new.
  isOpen |= !groups.isArray() || groups.size();
  for (const Json& group : groups.items()) UpdateRedData(as<int>(group));
}

void Port_LimitGift::LoadTime(int time) {
  endTime = time;
  // -1 is stored like other times but not announced.
  if (time != -1) OnEndTimeNew(time);
}

// --- the pass

TargetRewardPort::TargetRewardPort() {
  Port_Gear::onPriced.add(this, [this](const OrvelSkuDetail& detail) { detail.sells(*user_Target_Gift); });
}

void TargetRewardPort::LoadData(const Json& event) {
  fill(*user_Target_Gift, event);
  read(event["cur"], cur);
  read(event["total"], total);
  read(event["et"], et);
  // Counts the targets that the points have reached, equality included: targets 100, 200, 300 with
  // 200 points give 2 tiers.
  tiers = int(std::ranges::count_if(listOf<int>(event["num_total"]), [&](int need) { return need <= as<int>(event["num"]); }));
  read(event["last"], last);
  read(event["name"], name);
  // Comes last, since the listeners read name, cur and total straight from this port.
  onTargetReward();
}

void TargetRewardPort::LoadCGiftSdkKey(const Json& products) {
  CGiftSdkKey.clear();
  for (const Json& product : products.items()) CGiftSdkKey.push_back(product.text());
}

// Each answer checks that its port exists, and otherwise gives 0, an empty list or does nothing.
static const Answer answersGifts[]{
    {limitedGifts, [] { return port<Port_LimitGift>() ? int(port<Port_LimitGift>()->GetListUserChargetGift().size()) : 0; }},
    {giftProducts, [] { return port<TargetRewardPort>() ? port<TargetRewardPort>()->CGiftSdkKey : std::vector<std::string>(); }},
    {reportShortfall,
     [](const std::string& entry) {
       if (port<Port_HandBuy>()) port<Port_HandBuy>()->SetStrMaterial(kindOfEntry(entry));
     }},
};

}  // namespace gifts
