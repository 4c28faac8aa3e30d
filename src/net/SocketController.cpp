/*
 * Turns a feature's request into a signed call over SocketServer, and picks the address to connect
 * to. api() adds the player's session and the device's data to the parameters, then wraps both
 * callbacks, so that replies pass through handReply and refusals through asksAgain. Two things
 * outside its parameters shape a request: the tables gathered in getDbs, which the next request
 * sent takes along, and the innermost Asking, which supplies a page, flags and a fallback for
 * errors.
 */
#include "net/SocketController.h"

#include <algorithm>

#include "engine/core/answer.h"
#include "engine/core/log.h"
#include "engine/io/device.h"
#include "framework/GlobalData.h"
#include "net/refusal.h"
#include "net/signature.h"
#include "services/GameVO.h"
#include "services/Language.h"
#include "services/Singleton.h"
#include "services/TimerGlobal.h"

Question<bool(const std::string&, const Json&, const Reply&, bool)> answeredOffline;
Question<int()> tablesChecksum;
Question<std::string()> channelAccount;
Question<void(Asked&)> beforeAsked;
Question<void(const Asked&, const Json&)> handReply([](const Asked& asked, const Json& reply) { asked.then(reply); });
Question<bool(const Asked&, const Json&, const std::string&)> asksAgain;

static std::vector<std::string> getDbs;

void SocketController::AddGetDbData(const std::vector<std::string>& tables) {
  for (const std::string& table : tables)
    if (std::ranges::find(getDbs, table) == getDbs.end()) getDbs.push_back(table);
}

// The new Asking becomes the latest and takes from the one around it what it lacks, so api() needs
// to look only at the latest. Flags only add up: inside an unseen Asking, an inner one is unseen
// too.
Asking::Standing::Standing(Asking& own) : around(std::exchange(latest, &own)) {
  if (!around) return;
  if (!own.page) own.page = around->page;
  own.unseen |= around->unseen;
  own.insists |= around->insists;
  if (!own.orElse) own.orElse = around->orElse;
}

void api(const char* name, const Json& parameters, Reply then, ErrorReply orElse, bool wait) {
  // Returns before getDbs is emptied, so its tables wait for a request that is really sent.
  if (answeredOffline(name, parameters, then, wait)) return logInfo("Api No Server Need");
  Json all = Json::members(parameters.members());  // a copy, as the caller may use its parameters again
  const Ref<GlobalData> settings = GlobalData::I();
  all.set("lang", std::max(0, int(settings->currentLanguage())));
  all.set("uid", text(UserVO::uid));
  all.set("openid", UserVO::openid);
  all.set("channelid", UserVO::channelid);
  all.set("sessionkey", UserVO::sessionkey);
  all.set("zoneid", UserVO::zoneid);
  all.set("dsessionkey", UserVO::dsessionkey);
  all.set("RSize", TimerGlobal::SEVER_TIME());
  all.set("acid", channelAccount());
  all.set("clientVersion", device().version());
  if (const int tables = tablesChecksum()) all.set("tables", tables);
  all.set("currency", device().currency());
  if (!getDbs.empty()) all.set("getDbs", join(std::exchange(getDbs, {})));
  // Computed after the other fields are set, as it is made from them; a field added below this
  // line would not be part of it.
  all.set("signP", signP(all, settings->k4signP));
  // Without a callback, orElse is dropped too, and neither beforeAsked nor asksAgain hears of the
  // request.
  if (!then) return SocketServer::Call(name, all, {}, {}, wait);
  // Keeps the caller's own parameters, without the session fields added above.
  Asked asked{name, parameters.copy(), then, orElse, wait};
  if (const Asking* how = Asking::latest) {
    if (!orElse) asked.orElse = how->orElse;
    asked.page = how->page.value_or(Watch());
    asked.unseen = how->unseen;
    asked.insists = how->insists;
  }
  // May still change the request, so it must run before the two callbacks below copy it.
  beforeAsked(asked);
  const auto success = [asked](const Json& reply) { handReply(asked, reply); };
  const auto failure = [asked](const Json& reply, const std::string& why) {
    // If asksAgain returns true, the caller's orElse doesn't run for this refusal.
    if (!asksAgain(asked, reply, why)) asked.orElse(reply, why);
  };
  SocketServer::Call(name, all, {forever(), success}, {forever(), failure}, asked.wait);
}

void api(const char* name, const Json& parameters, Reply then, bool wait) { api(name, parameters, std::move(then), {}, wait); }

void SocketController::connectWorld(Reply onConnect) {
  // Does its work only the first time, so each way to connect may call it.
  SocketServer::Init();
  SocketServer::Connect(GameVO::WorldIP(), GameVO::WorldPort(), std::move(onConnect));
}

void SocketController::connectGame(Reply onConnect) {
  SocketServer::Init();
  if (GameVO::Port == GameVO::WorldPort()) {  // a realm can't have the port of the connection over which players log in
    logError("<color=red>Connect to :" + GameVO::IP + ":" + text(GameVO::Port) + "</color>");
    // No connection is tried, and onConnect is dropped.
    return showDialog(Language::GetCover(115));
  }
  // SocketServer::ReConnectE() comes here too, so a lost line leads back to the realm during play,
  // and otherwise to the login server.
  if (GameVO::isGaming) SocketServer::Connect(GameVO::IP, GameVO::Port, std::move(onConnect));
  else SocketServer::Connect(GameVO::WorldIP(), GameVO::WorldPort(), std::move(onConnect));
}

void SocketController::Close() {
  // SocketServer::Reset() calls this, so that a reply held for one session isn't left for the
  // next.
  isUpdateBlock = false;
  updateData = {};
}

// Lower floors reach the server through these.
static const Answer answersServices[]{
    {tellServer, [](const char* request, const Json& parameters, Callback<const Json&> then,
                    bool wait) { api(request, parameters, std::move(then), wait); }},
    {reconnect, [] { SocketServer::ReConnectE(); }},
    {lineLost, SocketServer::isLost},
    {connectLine, [] { SocketServer::Init(); }},
};
