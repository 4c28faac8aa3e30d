// Purchases: the order service creates an order, the store takes the money, the game server credits it.
#include "data/GameConfig.h"
#include "data/player/Port_Title.h"
#include "data/player/UserPort.h"
#include "data/player/VipPort.h"
#include "engine/io/http.h"
#include "framework/DataPort.h"
#include "framework/GlobalData.h"
#include "net/SocketServer.h"
#include "net/refusal.h"
#include "net/service.h"
#include "platform/KestruneSDK.h"
#include "platform/events.h"
#include "services/GameVO.h"
#include "services/Language.h"
#include "ui/popups/pieces.h"
#include "ui/tips/TipPort.h"
#include "ui/views/UIController.h"
#include "ui/views/UIViewSwitcher.h"
#include "ui/views/templates.h"

// --- prices

void KestruneSDK::getSku() {
  std::vector<std::string> ids;
  for (const auto& row : port<Port_Charge>()->GetListBaseCharge()) ids.push_back(row->fpid);
  for (const std::string& id : giftProducts()) ids.push_back(id);
  SDKConnect->OrvelSDKGetSkuDetail(ids);
}

void KestruneSDK::SkuCallback(const Json& list) {
  SkuList details;
  for (const Json& each : list.items()) details.push_back(makeFrom<OrvelSkuDetail>(each));
  SkuCallback(&details);
}

void KestruneSDK::SkuCallback(const SkuList* details) {
  if (!details)
    return api(this, "Recharge.getProductDetails", {}, [this](const Json& reply) {
      if (reply.has("list")) SkuCallback(reply["list"]);
    });
  port<Port_Gear>()->SetValueList(*details, true);
  for (const auto& detail : *details) {
    for (const auto& row : port<Port_Charge>()->GetListBaseCharge())
      if (detail->sells(*row)) {
        row->currency = detail->currency;
        break;
      }
    Port_Gear::onPriced(*detail);
  }
}

// --- buying

void KestruneSDK::waitBriefly() {
  showLoading(1.5f);
  const auto end = [] {
    if (!SocketServer::isWaiting()) hideLoading();  // otherwise a request still needs it
  };
  after(1, end, Clock::real);
}

static bool hasStore() {
  if (!SDKConnector::IsSDK()) tip()->ViewSys(say("Store/none"));
  return SDKConnector::IsSDK();
}

void KestruneSDK::pay(const Product& product, Paid callBack, NotPaid callBack2) {
  payGift(product, std::move(callBack), std::move(callBack2), 0, 0, 0);
}

void KestruneSDK::payGift(const Product& product, Paid callBack, NotPaid callBack2, int typePayment, int gid, int index) {
  waitBriefly();
  if (hasStore()) order(product, {{"type", typePayment}, {"gid", gid}, {"index", index}, {"params", ""}}, std::move(callBack));
  else callBack2(false, product.id);
}

void KestruneSDK::payCommonInt(const Product& product, Paid callBack, int type, const std::string& params) {
  waitBriefly();
  if (!hasStore()) return;
  Json more = params.starts_with("{") ? Json::parse(params) : Json::members({});
  more.set("type", type);
  more.set("id", product.id);
  order(product, {{"type", -1}, {"gid", 0}, {"index", 0}, {"params", more.dump()}}, std::move(callBack));
}

// Orders a purchase only once, however slow the services are and however often the player taps. After a logout nothing is bought, so that
// no other player is asked for the money.
void KestruneSDK::order(const Product& product, const Json& kind, Paid then) {
  const int buyer = UserVO::uid;
  const std::string wanted = text(buyer) + product.fpid + kind.dump();
  if (ordering.contains(wanted) || (isPaying && paying == wanted)) return tip()->ViewSys(say("Store/underWay"));
  ordering.insert(wanted);
  Json query{{"uid", buyer},
             {"sessionkey", UserVO::dsessionkey},
             {"sdkVersion", SDKConnector::SDKVersion},
             {"fpid", product.fpid},
             {"channelid", GlobalData::I()->channelID()}};
  for (const auto& [name, value] : kind.members()) query.set(name, value);
  const auto refused = [](const Json& problem) {
    if (problem.has("msg")) tip()->ViewDialog("payerr:" + problem["msg"].text());
  };
  const auto ordered = [this, product, wanted, then, refused](const Json& reply) {
    const std::string order = reply["id"].text();
    if (order.empty()) return refused({{"msg", Language::GetCover(164)}});  // otherwise the player would pay for an unknown order
    paying = wanted;
    buy(product, order, then);
  };
  const auto answered = [this, buyer, wanted, ordered, refused](const HttpRequest& request) {
    ordering.erase(wanted);
    if (!loadedPlayer() || UserVO::uid != buyer) return;
    if (!request.status) return tip()->ViewDialog("payerr:" + request.error);
    WWWFinished(request, {this, ordered}, {this, refused});
  };
  http(withQuery(GameVO::payURL(), query), {}, {this, answered});
}

void KestruneSDK::buy(const Product& product, const std::string& order, Paid then) {
  const Ref<User> user = port<UserPort>()->GetUser();
  isPaying = true;
  payCallBack = std::move(then);
  spi = make<OrvelPayInfo>();
  spi->fpid = product.fpid;
  spi->price = product.price;
  spi->productInfo = product.productInfo;
  spi->productName = product.productName;

  spi->property = product.property;
  spi->cporderid = order;
  spi->openid = SDKConnector::openid;
  spi->userId = text(user->uid);
  spi->userLv = text(user->lv);
  spi->userName = user->name;
  spi->userSpar = text(user->spar);

  spi->userVipLv = text(user->vip);
  spi->userCreateT = text(user->createtime);
  spi->userServerId = UserVO::zoneid;
  spi->userServerName = UserVO::zoneName;
  spi->userPartyName = Language::GetCover(77);
  spi->sparName = Language::GetCover(78);
  spi->isTestServer = GameConfig::testServer;
  SDKConnect->OrvelSDKPay(spi);
  submitLogin(OrvelExtendDataInfo::Type_CheckoutStart);
}

static bool vipHasRisen = false;  // the player hasn't read it yet
static const AtReentry forgetPurchase{[] {
  vipHasRisen = false;
  if (const Ref<KestruneSDK> sdk = KestruneSDK::Instance()) sdk->PurchaseCanceledCallback();
}};

// Tells the player of a new VIP level: after showing what was bought, and not during a fight or lesson.
Routine KestruneSDK::tellVipLevel() {
  const auto isOccupied = [this] {
    const Ref<UIView> top = topView();
    return isTeach() || guideSpeaks() || !mainThere() || !ordering.empty() || UIViewLoader::busy() ||
           UIViewManager::HasPanelActiv("TipSys") || !UIViewManager::instance()->movingViews.empty() ||
           (top && kindOfView(top->name()) == "popup");
  };
  constexpr int looks = 2;  // one popup may lead to another
  for (int quiet = 0; quiet < looks; quiet = isOccupied() ? 0 : quiet + 1) co_await seconds(.3);
  if (std::exchange(vipHasRisen, false)) OpenUI("VIPLvUpSucceed", {.parent = container(Layer::Front), .isAdd = true});
}

void KestruneSDK::settle(Reply then, bool wait) {
  const auto settled = [this, then, before = VipPort::VipLv()](const Json& reply) {
    if (VipPort::VipLv() > before && !std::exchange(vipHasRisen, true)) run(tellVipLevel());
    if (then) then(reply);
    else if (reply.has("ok")) run(thank({}, reply));
  };
  api(this, "Recharge.execute", {}, settled, wait);
}

// Returns whether a list of prizes is open or loading. No other can open meanwhile.
static bool hasList() { return UIViewLoader::isUnderWay("TipAwardNew") || UIViewManager::FindPanel("TipAwardNew"); }

// Thanks the player for a purchase, and shows it. Without `then`, it was paid in an earlier run or confirmed late: the thanks then wait
// until the player is in the town. Several purchases are shown one after the other.
Routine KestruneSDK::thank(Paid then, Json reply) {
  static Ref<TipDialogVo> thanks;
  const Ref<TipPort> popups = tip();
  while (popups && ((!then && (GameVO::isLand || !mainThere())) || popups->isUnread(thanks) || hasList())) co_await seconds(.3);
  if (!popups) co_return;  // the player has logged out
  thanks = make<TipDialogVo>();
  thanks->content = Language::GetCover(163);
  thanks->onCancel = {this, [this, then, reply] { run(showBought(then, reply)); }};
  popups->ViewDialogTop(thanks);
}
Routine KestruneSDK::showBought(Paid then, Json reply) {
  const Ref<TipPort> popups = tip();
  while (popups && ((!then && !mainThere()) || hasList())) co_await seconds(.3);
  if (!popups) co_return;
  then ? then(true, reply) : void(showGained(reply));
}

// Calls back once the player is in the town. On a slow connection they may have left the store for a fight.
static Routine onceHome(Callback<> then) {
  const Ref<TipPort> popups = tip();
  while (popups && !mainThere()) co_await seconds(.3);
  if (popups) then();
}

// Ends the last purchase. A payment without a known order, as after a restart, is credited, too; a failed one is ignored.
void KestruneSDK::PurchaseCallback(bool success, const std::string& msg) {
  isPaying = false;
  const Ref<OrvelPayInfo> paid = std::exchange(spi, nullptr);
  const Paid then = std::exchange(payCallBack, {});
  if (success) {
    const Asking paidFor{.insists = true};
    const auto settled = [this, paid, then, inTown = mainThere()](const Json& reply) {  // fights have a store, too
      if (!reply.has("ok")) return then(false, {});
      if (paid) submitLogin(OrvelExtendDataInfo::Type_Purchase, paid->price.text());
      const Callback<> thanks{this, [this, then, reply] { run(thank(then, reply)); }};
      inTown ? run(onceHome(thanks)) : thanks();
    };
    settle({this, settled});
  } else if (paid) {
    tip()->ViewSys(say("Store/notThrough") + " " + msg);
    then(false, {});
  }
  if (paid) adjust(AdjustPay(*paid, success));
}

void KestruneSDK::PurchaseCanceledCallback() {
  isPaying = false;
  spi = nullptr;
  payCallBack = {};
}

void KestruneSDK::suppleOrder(const std::string& order) { excute("suppleOrder", {{"id", order}}); }
