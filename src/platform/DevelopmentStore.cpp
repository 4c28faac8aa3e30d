/*
 * Plays the store SDK's part. developmentStore() picks an action by the method's name and mostly
 * answers by calling an operation on "KestruneSDK" with JSON text, not through its return value.
 * For a purchase, ask() opens a dialog with three ways out: paying leads through paid() to the
 * code "0", failing gives "-1", and cancelling calls an operation of its own.
 */
#include "platform/DevelopmentStore.h"

#include "data/Port_Charge.h"
#include "engine/io/http.h"
#include "engine/scene/loop.h"
#include "platform/SDKConnector.h"
#include "services/GameVO.h"
#include "services/Language.h"
#include "ui/tips/TipPort.h"

static void answer(const char* operation, const Json& message) { tellGame("KestruneSDK", operation, message.dump()); }
static void result(const char* code, const std::string& msg) { answer("OrvelSDKPayCallBack", {{"code", code}, {"msg", msg}}); }

// Tells the order service about the payment, as a real store does, until the service confirms it.
static void paid(const std::string& order) {
  // The code "0" is sent only after the service has replied ok. Otherwise the same order is sent
  // again after a pause of 1 in real time, without a limit on the number of tries.
  http(withQuery(GameVO::payURL(), {{"paid", order}}), {}, {forever(), [order](const HttpRequest& reply) {
                                                              if (reply.ok()) return result("0", "");
                                                              loop.after(1, {forever(), [order] { paid(order); }}, Clock::real);
                                                            }});
}

// word("pay") looks up "Store/pay".
static std::string word(const std::string& name) { return Language::GetOriginal("Store/" + name); }

static void ask(const Json& purchase) {
  const auto vo = make<TipDialogVo>();
  const std::string price = port<Port_Gear>()->GetPrizeByFPID_PriceInfo(purchase["fpid"].text(), purchase["price"].text());
  vo->content = format("{0}\n{1}", purchase["productName"].text(), price);
  vo->isAnswer = true;
  vo->enterBtnName = word("pay");
  vo->strBtnName3 = word("fail");
  vo->cancelBtnName = word("cancel");
  // The order's id is copied into the callback, because `purchase` may be gone by the time the
  // player chooses.
  vo->onEnter = {forever(), [order = purchase["cporderid"].text()] { paid(order); }};
  vo->ActionClick3 = {forever(), [] { result("-1", word("refused")); }};
  vo->onCancel = {forever(), [] { answer("OrvelSDKPayCancelCallBack", {}); }};
  tip()->ViewDialog(vo);
}

Json developmentStore(std::string_view method, const NativeArguments& arguments) {
  // The order of the tests matters: "getSkuDetails" has to be matched before the general test for
  // "get" near the end, which throws. A method that matches no test gets an empty answer.
  if (method == "init") answer("OrvelSDKInitCallBack", {{"code", "0"}, {"acid", "store"}});
  else if (method == "logout") answer("OrvelSDKLogoutCallBack", {{"code", "0"}});
  else if (method == "getSkuDetails") answer("OrvelSDKSkuDetailsCallBack", {{"details", "null"}});  // the game server knows the prices
  else if (method == "bindInfo") return Json{{"binds", Json::list()}}.dump();
  else if (method == "bindConnect") answer("OrvelSDKCallBacks", {{"api", "BindConnect"}, {"code", 0}});
  else if (method == "showExitDialog") answer("OrvelSDKDoExitCallBack", {});
  else if (method == "pay") ask(Json::parse(arguments[0].json.str()));
  else if (method == "excuteOther" && arguments[0].json == "suppleOrder") result("0", "");
  else if (method == "excuteOther" && arguments[0].json == "bindAccount")
    answer("OrvelSDKCallBacks", {{"api", "TipC"}, {"msg", word("noAccounts")}});
  else if (method == "login" || method.starts_with("get") || method == "excuteDataGet")
    throw NativeError("the development store has no accounts");
  return {};
}
