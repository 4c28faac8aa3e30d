/*
 * Plays through the game's dealings with the publisher's kit: login, purchases, products, device
 * data, shares and analytics. The Bridge fixture puts a Kit in place of the native side, a local
 * web server in place of the account and pay services, and a function in place of the game server.
 * A test starts an action, sends the kit's reply with say(), and runs web server and loop with
 * soon(). What reached the game is collected in told, what reached the kit in calls; reading
 * either through events() or asked() empties it, so the order of the checks matters.
 */
#include <doctest/doctest.h>

#include "data/heroes/PetPort.h"
#include "data/player/UserPort.h"
#include "engine/draw/window.h"
#include "engine/io/device.h"
#include "engine/io/httpserver.h"
#include "engine/io/prefs.h"
#include "framework/DataPort.h"
#include "login/ZoneEntry.h"
#include "net/SocketController.h"
#include "platform/BrimletSDK.h"
#include "platform/KestruneSDK.h"
#include "platform/NativeSide.h"
#include "platform/OrvelUtil.h"
#include "platform/SDKRecordController.h"
#include "platform/events.h"
#include "services/GameVO.h"
#include "tests/inTime.h"
#include "tests/stage.h"
#include "ui/tips/TipDialog.h"
#include "ui/tips/TipPort.h"

namespace {
std::string told;  // what happened, in order
std::string events() { return std::exchange(told, {}); }

// The publisher's kit: notes each call, and returns what the test wants.
struct Kit : NativeSide {
  // A null answer makes the method throw, as if the kit lacked it; a method without an entry
  // answers with an empty string. std::less<> lets find() take the string_view as it is.
  std::map<std::string, Json, std::less<>> answers;
  std::string calls;
  std::string last;  // the arguments of the last call
  // Text goes into last without quotes and other values as JSON, joined with "|", so a whole call
  // can be compared as one string.
  Json call(std::string_view, std::string_view method, const NativeArguments& arguments) override {
    std::vector<std::string> words;
    for (const Any& argument : arguments)
      words.push_back(argument.json.kind() == Json::string ? argument.json.str() : argument.json.dump());
    last = join(words, "|");
    calls += std::string(method) + " ";
    const auto known = answers.find(method);
    if (known != answers.end() && known->second.isNull()) throw NativeError("no " + std::string(method));
    return known == answers.end() ? Json("") : known->second;
  }
  std::string asked() { return std::exchange(calls, {}); }
};

struct Bridge : Stage {
  const Kept kept{answeredOffline, showLoading, hideLoading, playerGuild, playerFriends, playerBlocks};
  Kit kit;
  HttpServer web;
  std::string query, answer;  // the last request to a web service, and its answer
  // Counts the web requests that carry a product's fpid, which tells orders from logins.
  int status = 200, orders = 0;
  Ref<KestruneSDK> sdk;

  Bridge() {
    prefs().clear();
    for (const char* name : {"TipPort", "UserPort", "Port_Charge", "Port_Gear", "PetPort"}) DataPort::New(name);
    // One handler serves both /auth and /pay, and query keeps the last request alone. The values
    // arrive decoded, so a "&" inside one shows whether the game had encoded it.
    web.on("/", [this](const HttpCall& call) {
      query.clear();
      for (const auto& [name, value] : call.query) query += name + "=" + value + " ";
      orders += !call["fpid"].empty();
      return HttpAnswer{status, answer};
    });
    GlobalData::I()->authURL = web.url("/auth");
    GlobalData::I()->payURL = web.url("/pay");
    // Answers at once, within the call, so the api's name is in told as soon as the game has
    // asked. Every api except Recharge.execute gets the list with one product.
    answeredOffline = [](const std::string& api, const Json&, const Reply& then, bool) {
      told += api + " ";
      then(api == "Recharge.execute"
               ? Json{{"ok", 1}}
               : Json{{"list", Json::parse(R"([{"id":7,"fpid":"ruby","priceInfo":"$5","price":"4.99","currency":"USD"}])")}});
      return true;
    };
    showLoading = [](float) {};
    hideLoading = [] {};
    // These are static and would otherwise carry the state of one test into the next.
    KestruneSDK::inited = KestruneSDK::isLogin = KestruneSDK::isPaying = KestruneSDK::isLogOut = false;
    SDKConnector::openid = SDKConnector::sessionkey = "";
    SDKConnector::ACID = "1";
    GlobalData::I()->currentLanguage(LanguageType::en);
    setNativeSide(&kit);
    create("bridge")->add<KestruneSDK>();
    sdk = KestruneSDK::Instance();
    sdk->setLoginCallback(
        {forever(), [](const std::string& code, const std::string& openid, const std::string& key, const std::string& msg) {
           told += "login:" + join({code, openid, key, msg}) + " ";
         }});
    takeErrors();
  }
  ~Bridge() {
    answeredOffline = nullptr;
    // The native side holds a pointer to kit, so it is detached before the fixture's members are
    // destroyed.
    setNativeSide(nullptr);
    loop.clear();
    events();
  }
  void start(bool withKit) {
    // The four nulls make these methods throw, which is how a machine without the kit looks to the
    // game.
    if (!withKit) kit.answers = {{"init", {}}, {"login", {}}, {"getChannelId", {}}, {"excuteDataGet", {}}};
    sdk->init({forever(), [](bool success, const std::string&) { told += success ? "inited " : "failed "; }});
    // With the kit, the game counts as started once this reply comes; its acid, 9, then appears as
    // AC_ID in the login request.
    if (withKit) say("OrvelSDKInitCallBack", R"({"code":"0","acid":"9","platformType":"kkk"})");
    CHECK(events() == "inited ");
    // Drops the calls made while starting, so that tests see only their own.
    kit.asked();
  }
  void player(const char* record) {
    port<UserPort>()->Load(Json::parse(record));
    takeErrors();
  }
  void say(const char* operation, const std::string& text) { tellGame("KestruneSDK", operation, text); }
  template <class Done> bool soon(Done done, double step = 0.02) {
    // Tries done() first, then serves the web and steps the loop; the comma expression yields
    // false, which asks for another try. While a web answer is awaited, the step is 0, so the
    // game's clock doesn't run ahead of the real network.
    return inTime([&] { return done() || (web.serve(), loop.step(isWebAwaited() ? 0 : step), false); });
  }
  Ref<Dialog> dialog(const char* name) {
    Ref<Dialog> found;
    soon([&] {
      // A panel can be there before its data, so both are awaited.
      return (found = UIViewManager::FindPanel(name) ? UIViewManager::FindPanel(name)->object().get<Dialog>() : nullptr) && found->Data();
    });
    // Stops the test here, as the callers use the dialog without checking it.
    REQUIRE(found);
    return found;
  }
  Paid paid{forever(), [](bool success, const Json&) { told += success ? "bought " : "not bought "; }};
};
const Product ruby{3, "ruby", "4.99", "60 rubies", "Ruby", ""};
}  // namespace

TEST_CASE_FIXTURE(Bridge, "without the publisher's kit the game runs on its own accounts") {
  start(false);
  sdk->login();
  // The code -2 tells the game to use its own accounts. It isn't a login with the publisher, so
  // isLogin stays false.
  CHECK(events() == "login:-2,,, ");
  CHECK(!KestruneSDK::isLogin);
  // getChannelId throws here, and the game falls back to "main".
  CHECK(SDKConnector::getChannelId() == "main");
  CHECK(SDKConnector::CanLogout());
  sdk->pay(ruby, paid, {forever(), [](bool success, int id) { told += text(success) + text(id) + " "; }});
  sdk->bindConnect(OrvelProviderType::GOOGLE);
  sdk->adjust(AdjustLogout());
  // The "0" is false and the "3" the product's id, both from the second callback. The first one,
  // paid, hears nothing, and neither binding nor analytics reports anything.
  CHECK(events() == "03 ");
  CHECK(kit.asked() == "login getChannelId excuteDataGet ");
  sdk->Exit();
  InputEvent event;
  // Exit() doesn't end the process itself: it queues a quit event, which the main loop would read.
  CHECK(nextInput(event));
  CHECK(event.kind == InputEvent::quit);
}

TEST_CASE_FIXTURE(Bridge, "a login counts once the account service has confirmed it") {
  start(true);
  // The "&" in the uid would split the request if it weren't encoded.
  const char* const good = R"({"code":"0","uid":"u&1","sessionkey":"k","isBind":false})";
  struct {
    const char* reply;
    int status;
    const char* result;
  } const cases[] = {
      {R"({"openid":"77","sessionkey":"fresh"})", 200, "login:0,77,fresh,login success "},
      {R"({"code":"-1"})", 200, "login:-1,,,Login verification error "},
      {R"({"err":"no","openid":"77"})", 200, "login:-1,,,Login verification error "},
      {"<html>", 200, "login:-1,,,Login verification error "},
      {"", 500, "login:-1,,,Login verification error "},  // the request was tried three times
  };
  for (const auto& each : cases) {
    CAPTURE(each.reply);
    // With the openid of the previous case still set, this login could pass for a change of
    // account.
    SDKConnector::openid.clear();
    answer = each.reply;
    status = each.status;
    sdk->login();
    say("OrvelSDKLoginCallBack", good);
    const double from = loop.realTime;
    // Larger steps than usual get through the pauses between the tries sooner.
    CHECK(soon([] { return !told.empty(); }, 0.1));
    CHECK(events() == each.result);
    CHECK(query == "api=SDK.login AC_ID=9 openid=u&1 sessionkey=k device=Ios sdkVersion=v1 ");
    // Only the failing server may take more than 6 seconds of loop time. The bad replies with
    // status 200 must end the login without another try.
    CHECK((loop.realTime - from > 6) == (each.status == 500));
  }
  // The kit's own failure is passed on with its code and text at once, without asking the account
  // service.
  say("OrvelSDKLoginCallBack", R"({"code":"-3","msg":"cancelled"})");
  CHECK(events() == "login:-3,,,cancelled ");
}

TEST_CASE_FIXTURE(Bridge, "another account in the kit restarts the game, unless it was bound") {
  start(true);
  answer = R"({"openid":"2","sessionkey":"s"})";
  KestruneSDK::onLogout.add(&loop.find("KestruneSDK")->get<KestruneSDK>()->object(), [] { told += "out "; });
  // The player is already known as 1, so uid 2 is another account. With isBind true it is accepted
  // as the same player, and nobody is logged out.
  SDKConnector::openid = "1";
  say("OrvelSDKLoginCallBack", R"({"code":"0","uid":"2","sessionkey":"s","isBind":true})");
  soon([] { return !told.empty(); });
  CHECK(events() == "login:0,2,s,login success ");
  CHECK(KestruneSDK::isLogin);
  KestruneSDK::loadCover = false;
  // Leaves a request waiting, so that the logout below has something to drop. The current API is
  // the name with the "sig" appended.
  SocketServer::Call("Old.request", {{"sig", "t_1"}}, {forever(), [] {}}, {}, false);
  CHECK(SocketServer::getCurrentAPI() == "Old.requestt_1");
  say("OrvelSDKLoginCallBack", R"({"code":"0","uid":"3","sessionkey":"s","isBind":false})");
  CHECK(events() == "out ");
  CHECK(SocketServer::getCurrentAPI() == "");  // no reply to the old account's requests is applied
  CHECK(SDKConnector::openid.empty());
  CHECK(!KestruneSDK::isLogin);
  CHECK(KestruneSDK::loadCover);
  // Just the end is compared, because the calls of the first login are still in the list.
  CHECK(kit.asked().ends_with("hideFloatView login "));  // the kit asks for another account on the cover
}

TEST_CASE_FIXTURE(Bridge, "a purchase goes from the order through the store to the game server") {
  start(true);
  const char* const mara = R"({"uid":5,"lv":12,"name":"Mara","spar":70})";
  player(mara);
  UserVO::uid = 5;
  UserVO::dsessionkey = "d&";
  GlobalData::I()->channelID(1);
  answer = R"({"id":"o1"})";
  // Runs a fixed 60 rounds instead of waiting for something, to give an unwanted second order the
  // time to arrive.
  const auto serve = [&] {
    for (int frames = 0; frames < 60; ++frames) {
      web.serve();
      loop.step(.001);
    }
  };
  // Taps twice before the order is answered and once more while the payment runs. One order and
  // one "pay" may come of it.
  const auto buy = [&] {
    kit.asked();
    orders = 0;
    for (int taps = 0; taps < 2; ++taps) sdk->payCommon(ruby, paid, ChargeType::Shop, R"({"id":1,"slot":4})");
    CHECK(soon([] { return KestruneSDK::isPaying; }));
    sdk->payCommon(ruby, paid, ChargeType::Shop, R"({"id":1,"slot":4})");
    serve();
    CHECK(orders == 1);
    takeErrors();  // drops the errors about the message's view, which this test doesn't have
    CHECK(kit.asked() == "pay submitExtendData ");
  };
  buy();
  // The product's own id, 3, replaces the id 1 in the parameters given, the slot is kept and a
  // type is added.
  CHECK(query == "uid=5 sessionkey=d& sdkVersion=v1 fpid=ruby channelid=1 type=-1 gid=0 index=0 params={\"id\":3,\"slot\":4,\"type\":10} ");
  const Json role = Json::parse(kit.last);
  CHECK(role["type"] == "Type_CheckoutStart");
  CHECK(role["userName"] == "Mara");
  CHECK(role["friendlist"] == "无");  // friends are sent only once the leader is known

  say("OrvelSDKPayCallBack", R"({"code":"0"})");
  CHECK(events() == "Recharge.execute ");
  CHECK(kit.asked() == "submitExtendData excuteOther ");
  // Skips the 7 characters of "adjust|". The param is JSON written as text inside JSON, so it is
  // parsed twice.
  CHECK(Json::parse(Json::parse(kit.last.substr(7))["param"].str())["price"].text() == "4.99");
  // The page learns of its purchase once the player has closed the message, not when the game
  // server answers.
  dialog("TipDialogTop")->OnCancel();
  CHECK(soon([] { return !told.empty(); }));
  CHECK(events() == "bought ");

  // A purchase paid before a restart is credited, but no page gets a message about it.
  say("OrvelSDKPayCallBack", R"({"code":"0"})");
  CHECK(events() == "Recharge.execute ");
  CHECK(kit.asked() == "");

  buy();
  say("OrvelSDKPayCallBack", R"({"code":"-1","msg":"no money"})");
  CHECK(events() == "not bought ");
  takeErrors();
  buy();
  // A cancel frees the player to buy again, but paid gets no answer.
  say("OrvelSDKPayCancelCallBack", "");
  CHECK(!KestruneSDK::isPaying);
  kit.asked();
  say("OrvelSDKPayCallBack", R"({"code":"0"})");  // another purchase was paid: the cancelled one stays without an answer
  CHECK(events() == "Recharge.execute ");
  CHECK(kit.asked() == "");
  // The pay service refuses the order, so the kit isn't asked to pay and the message shows the
  // service's own words.
  answer = R"({"err":"session","msg":"session"})";
  sdk->pay(ruby, paid);
  CHECK(dialog("TipDialog")->Data()->content == "payerr:session");
  // A reply with neither an id nor an "err" gets a general text instead of the service's words.
  answer = R"({"message":"no healthy upstream"})";
  sdk->pay(ruby, paid);
  // The dialog of the previous error may still be found first, so the content is awaited too.
  CHECK(soon([&] { return dialog("TipDialog")->Data()->content == "payerr:" + Language::GetCover(164); }));
  CHECK(events() == "");

  // A logout ends the purchase in progress: the player can start it again, and the next player isn't asked to pay.
  answer = R"({"id":"o2"})";
  buy();
  // buy() checks for a new order and a new payment, so it would fail if the purchase from before
  // the reset still blocked it.
  DataPort::Reset();
  player(mara);
  buy();
  DataPort::Reset();
  player(mara);
  sdk->pay(ruby, paid);
  // The order was sent for player 5, but the web server answers only in serve(). By then player 6
  // is here, and the answer must not open a payment.
  player(R"({"uid":6})");
  UserVO::uid = 6;
  serve();
  CHECK(!KestruneSDK::isPaying);
  CHECK(kit.asked() == "");
}

TEST_CASE_FIXTURE(Bridge, "all products cost what the store says, and keep the game's own ids") {
  start(false);
  // Prices come as a number or as text, and both must be read.
  port<Port_Charge>()->Load(Json::parse(R"([{"id":1,"fpid":"ruby","price":1},{"id":2,"fpid":"card","price":"2.5"}])"));
  sdk->getSku();
  CHECK(events() == "Recharge.getProductDetails ");
  const auto& rows = port<Port_Charge>()->GetListBaseCharge();
  CHECK(rows[0]->price == 4.99f);
  CHECK(rows[0]->symbol == "$5");
  // The store's list doesn't mention the card, so it keeps the price from the table.
  CHECK(rows[1]->price == 2.5f);
  // With the ACID 1 the game server was asked for the prices; with 9 it is the kit, which gets the
  // fpids joined by a comma.
  SDKConnector::ACID = "9";
  sdk->getSku();
  CHECK(kit.last == "ruby,card");
  say("OrvelSDKSkuDetailsCallBack",
      Json{{"details", R"([{"fpid":"ruby","price_info":"6 €","price":"6","currency":"EUR"},{"fpid":"more","price":"x"}])"}}.dump());
  // The kit's reply has no ids. The ruby keeps its 7 from the earlier list and takes the new price
  // text; "more" joins as a second entry although its price isn't a number.
  CHECK(port<Port_Gear>()->GetPrizeBy_ID_PriceInfo(7, "?") == "6 €");
  CHECK(port<Port_Gear>()->ListData.size() == 2);
  CHECK(rows[0]->currency == "EUR");
  SDKConnector::ACID = "1";
}

TEST_CASE_FIXTURE(Bridge, "the development store asks whether a purchase succeeds") {
  // Without a native side it is the development store alone that makes IsSDK() true.
  setNativeSide(nullptr);
  const Kept closedAfter{hasDevelopmentStore};
  hasDevelopmentStore = true;
  sdk->init({});
  CHECK(SDKConnector::IsSDK());
  sdk->login();
  CHECK(events() == "login:-2,,, ");  // there is no publisher's login: the game has accounts of its own
  player(R"({"uid":5})");
  const auto buy = [&] {
    answer = R"({"id":"o1"})";
    sdk->pay(ruby, paid);
    return dialog("TipDialog");
  };
  const Ref<Dialog> store = buy();
  shot("store");
  store->OnEnter();
  CHECK(soon([] { return !told.empty(); }));
  // The id of the order, o1, comes back as paid, which tells the pay service that it was settled.
  CHECK(query == "paid=o1 ");
  CHECK(events() == "Recharge.execute ");
  SDKConnector::ACID = "1";
}

TEST_CASE_FIXTURE(Bridge, "the device's data comes from the plug-in, and ends where the plug-in fails") {
  // With getSDKData empty, the device id comes from GetDeviceId. "fast" isn't a number, so the
  // frequency is 0, but the reading goes on to the model.
  kit.answers = {{"getSDKData", ""},   {"GetDeviceId", "d1"},     {"GetTelcomOper", "Crow"}, {"GetResolution", "HD|1080*1920"},
                 {"GetCpuCores", "8"}, {"GetMaxCpuFreq", "fast"}, {"GetCpuModel", "K9"}};
  const DeviceInfo whole;
  CHECK(whole.deviceid == "d1");
  CHECK(whole.resolution == "HD");
  CHECK(whole.screenHeight == 1920);
  CHECK(whole.CpuCores == 8);
  CHECK(whole.CpuFrequence == 0);
  CHECK(whole.CpuModel == "K9");
  // Without its size the resolution can't be read to the end. The name is kept, but what follows
  // stays unset: the cores are 0, though the kit would say 8.
  kit.answers["GetResolution"] = "HD";
  kit.answers["getSDKData"] = "s1";
  const DeviceInfo part;
  CHECK(part.deviceid == "s1");
  CHECK(part.resolution == "HD");
  CHECK(part.CpuCores == 0);

  // A name in brackets is a value that was never filled in and counts as 0. Other text that isn't
  // a number throws.
  kit.answers["getMeta"] = "[proxyid]";
  CHECK(OrvelUtil::getProxyId() == 0);
  kit.answers["getMeta"] = "12";
  CHECK(OrvelUtil::getSdkId() == 12);
  CHECK(kit.last == "sdkid");
  kit.answers["getMeta"] = "twelve";
  CHECK_THROWS(OrvelUtil::getSdkId());
  OrvelUtil::SetNotification(4, 1, 30, "Siege", "begins", "app", "small", "#ff0000", OrvelUtil::NotificationExecuteMode::Exact);
  // Seconds become milliseconds, the text is sent twice and the mode comes last, as a number. The
  // repeating kind below sends its interval, 60000, and no mode.
  CHECK(kit.last == "null|4|1|30000|Siege|begins|begins|app|small|#ff0000|1");
  OrvelUtil::SetRepeatingNotification(4, 1, 30, 60, "Siege", "begins", "app", "small", "#ff0000",
                                      OrvelUtil::NotificationExecuteMode::Exact);
  CHECK(kit.last == "null|4|1|30000|Siege|begins|begins|60000|app|small|#ff0000");

  setNativeSide(nullptr);  // this machine's own plug-in
  CHECK(DeviceInfo().deviceid == device().id());
  CHECK(DeviceInfo().CpuCores == device().cores());
  CHECK(DeviceInfo().screenWidth > 0);
  const auto listener = make<OrvelPermissionListener>();
  listener->setGrantedAction({forever(), [](const std::string& names) { told += names; }}).request({"storage", "camera"});
  CHECK(events() == "storage,camera");
}

TEST_CASE_FIXTURE(Bridge, "the kit learns the player's role, power, guild, friends and blocked players") {
  player(R"({"uid":5,"roleId":1001,"adventureFormation":"1001"})");
  port<PetPort>()->Load(Json::parse(R"([{"id":1,"pid":1001,"lv":3}])"));
  Ref<OrvelExtendDataInfo> about = sdk->createExtendData();
  CHECK(about->professionid == 1);
  CHECK(about->profession == "战士");
  CHECK(about->power == 2920);
  // Without a guild the kit gets this word for "none", not an empty string.
  CHECK(about->partyrolename == "无");
  playerGuild = [] { return PlayerGuild{8, 2, "Wardens"}; };
  playerFriends = [] { return std::vector{11}; };
  playerBlocks = [] { return std::vector{12}; };
  about = sdk->createExtendData();
  CHECK(about->partyrolename == "会长");
  // Friends and blocked players end up in one list, friends first, and nothing in an entry tells
  // them apart.
  CHECK(about->friendlist ==
        R"([{"roleid":11,"intimacy":0,"nexusid":0,"nexusname":"None"},{"roleid":12,"intimacy":0,"nexusid":0,"nexusname":"None"}])");
  CHECK(about->text().starts_with(R"({"Type_FirstOpen":"Type_FirstOpen","Type_CreateRole")"));
  playerGuild = nullptr;
  playerFriends = nullptr;
  playerBlocks = nullptr;
}

TEST_CASE_FIXTURE(Bridge, "the kit learns when a known player enters") {
  start(true);
  SocketController::updateData = Json::parse(R"({"user":{"uid":5,"name":"Ann","lv":7}})");
  ZoneEntry::I()->OnDownloadCompleted();
  // The analytics event comes before the player's data.
  CHECK(kit.asked() == "excuteOther submitExtendData ");
  takeErrors();  // drops the errors about the town, which this test doesn't have
}

TEST_CASE_FIXTURE(Bridge, "a rewarded film is reported once") {
  start(true);
  sdk->showAd("unit", "", Json::list(), {forever(), [](bool seen, const std::string&) { told += seen ? "seen " : "broken "; }});
  // Four statuses arrive for one film, but the callback may run just once.
  for (const char* code : {"1001", "1004", "0", "2002"}) say("OrvelSDKRewardedAdStatus", std::string("{\"code\":") + code + "}");
  CHECK(events() == "broken ");
}

TEST_CASE_FIXTURE(Bridge, "a share is rewarded once") {
  const BrimletSDK::Shared then{forever(),
                                [](bool success, const Json& reply) { told += (success ? "shared " : reply["meg"].text()) + " "; }};
  // On success the game server is asked for the reward before the callback runs. Failures skip
  // that: state 2 passes on the kit's text, and state 3 gives "cancel".
  for (const auto& [result, expected] : {std::pair{R"({"state":1})", "Share.shareAw shared  "},
                                         {R"({"state":2,"msg":"no line"})", "no line "},
                                         {R"({"state":3})", "cancel "}}) {
    BrimletSDK::Instance()->Share(4, "", "Look!", "http://a/b.png", then);
    for (int i = 0; i < 2; ++i) tellGame("BrimletSDK", "OnShareResultHandler", result);
    CHECK(events().starts_with(expected));
  }
  setNativeSide(nullptr);
  BrimletSDK::Instance()->Share(4, "", "Look!", "http://a/b.png", then);
  // With no kit to share through, text and picture link go to the clipboard, joined by a space.
  CHECK(device().clipboard() == "Look! http://a/b.png");
  BrimletSDK::Instance()->ShareTest();
  CHECK(device().clipboard().starts_with("this is a test string."));
}

TEST_CASE_FIXTURE(Bridge, "each player has a record of their own on the device, created only once") {
  SDKRecordController::InitData(7);
  CHECK(Json::parse(prefs().get("SDKRecord_7")).members().size() == 6);
  SDKRecordController::Save2Local(7, 10120, "seen");
  SDKRecordController::Save2Local(7, 5, "more");
  // A second InitData() must find the record and leave it alone, or both values saved above would
  // be lost.
  SDKRecordController::InitData(7);
  CHECK(SDKRecordController::GetFromLocal(7, 10120) == "seen");
  CHECK(SDKRecordController::GetFromLocal(7, 5) == "more");
  // Player 8 has no record; reading gives empty text instead of failing or showing another
  // player's value.
  CHECK(SDKRecordController::GetFromLocal(8, 5) == "");
}

TEST_CASE_FIXTURE(Bridge, "each analytics service knows the events by its own names") {
  start(true);
  struct {
    int key;
    const char *firebase, *kochava, *appsflyer;
  } const cases[] = {{0, "", "Tutorial Complete", "Game_login"},
                     {3, "level_2", "", "join_group"},
                     {19, "level_18", "", ""},
                     {21, "level_20", "", "level_20"},
                     {29, "level_60", "", "vip_1"},
                     {43, "", "", "vip_15"},
                     {46, "", "", ""},
                     {50, "", "", "normal_1_8"},
                     {72, "", "", "purchase"},
                     {73, "", "", ""}};
  for (const auto& each : cases) {
    CAPTURE(each.key);
    CHECK(FirebaseType::GetData(each.key) == each.firebase);
    CHECK(KochavaType::GetData(each.key) == each.kochava);
    CHECK(AppsflyerType::GetData(each.key) == each.appsflyer);
  }
  sdk->adjust(AdjustLogout());
  // The param repeats the key as JSON text inside the JSON, hence the escaped quotes.
  CHECK(kit.last == R"(adjust|{"key":"logout","param":"{\"key\":\"logout\"}"})");
  kit.asked();
  // With true as the last argument an event is sent once, so the second call doesn't reach the
  // kit.
  sdk->adjust("appsflyer", "first_pay", "{}", true);
  sdk->adjust("appsflyer", "first_pay", "{}", true);
  CHECK(kit.asked() == "excuteOther ");
  SDKConnector::ACID = "1";
}
