#include "net/SocketServer.h"

#include <algorithm>
#include <chrono>
#include <deque>
#include <map>
#include <set>

#include "engine/core/log.h"
#include "engine/io/device.h"
#include "engine/io/hash.h"
#include "engine/io/sent.h"
#include "framework/DataPort.h"
#include "framework/GlobalData.h"
#include "net/SocketController.h"
#include "net/codec.h"
#include "net/refusal.h"
#include "services/GameVO.h"
#include "services/Language.h"
#include "services/Singleton.h"
#include "services/TimerGlobal.h"

Question<bool()> returnToRealms;
Question<void(float)> showLoading;
Question<void()> hideLoading;
Question<void(const std::string&, const std::string&)> askRetry;
Question<void(const std::string&, const std::string&)> sendErrorReport;

namespace {
struct APICMD {  // a call that waits for its reply
  std::string api, sig;
  Json args;
  Callback<const Json&> callback;
  ErrorReply errorCallBack;
  bool showload;
  double sent = -1;
  bool unseen = Asking::isUnseen();
};
struct Frame {
  std::string sig, bytes;  // sig: empty if no reply is expected
};
const std::string connectWait = "connect";

struct State {
  std::deque<Frame> outMessages;
  std::vector<APICMD> listApi;
  std::deque<std::string> sigQ;  // ids of the latest replies: if one comes again, it is dropped
  std::set<std::string> waits;   // ids of the calls that the player waits for, or connectWait
  double beginTime = 0;          // when the last wait began
  int reconnectTimes = 0;        // how often calls were sent again since the last awaited reply
  bool isAutoReConnected = false;
  int tries = 0;        // attempts to connect since the last message
  double lastTry = 0;   // when the last attempt began
  double nextLook = 0;  // when to check the connection again
  int muteLines = 0;    // connections in a row that brought no message, though calls waited
  Callback<const Json&> connected;
  std::string currentAPI, currentSig, currentCallingAPI;
};
State state;
std::unique_ptr<Link> line;
std::string curIP;  // the server's address; empty: no connection is wanted
int curPort = 0;
std::map<std::string, Event<const Json&>> named;
int64_t lastId = 0, droppedId = 0;
int sessions = 0;
}  // namespace

static Link& link() {
  if (!line) line = serverLink();
  return *line;
}
void SocketServer::Use(std::unique_ptr<Link> other) { line = std::move(other); }
bool SocketServer::connected() { return link().connected(); }
bool SocketServer::connecting() { return link().connecting(); }
bool SocketServer::isLost() { return (GameVO::isGaming || GameVO::status != GameStatus::OutWorld) && link().ended(); }
bool SocketServer::isWaiting() { return !state.waits.empty(); }
bool SocketServer::isMessageDue() {
  if (link().connecting() || (link().connected() && state.waits.contains(connectWait))) return !link().hasNews({});
  return link().connected() &&
         std::ranges::any_of(state.listApi, [](const APICMD& call) { return call.sent >= 0 && !link().hasNews(call.sig); });
}
int64_t SocketServer::bytesReceived() { return link().bytesReceived(); }
std::string SocketServer::lastCall() { return state.currentSig; }
bool SocketServer::unanswered(const std::string& sig) { return std::ranges::count(state.listApi, sig, &APICMD::sig); }
std::string SocketServer::getCurrentAPI() { return state.currentAPI; }
Event<const Json&>& SocketServer::handlers(const std::string& sig) { return named[sig]; }
void SocketServer::RemoveAll(const std::string& sig) { named.erase(sig); }

static void invoke(const std::string& sig, const Json& content) {
  if (const auto found = named.find(sig); found != named.end()) found->second(content);
}

// --- waiting players

static void beginWait(const std::string& sig) {
  if (!state.waits.insert(sig).second) return;  // sent again: the player has waited since the first time
  state.beginTime = loop.realTime;
  showLoading(1.5f);
}
static void endWait(const std::string& sig) {
  if (state.waits.erase(sig) && state.waits.empty()) hideLoading();
}
static void endWaits() {
  if (!std::exchange(state.waits, {}).empty()) hideLoading();
}

// --- request ids

std::string SigTime() {
  constexpr int64_t yearOne = 62135596800000;  // milliseconds before 1970
  const int64_t now =
      yearOne + std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::system_clock::now().time_since_epoch()).count();
  lastId = std::max(lastId + 1, now);
  return "t_" + text(lastId);
}
static bool isSigTime(std::string_view sig) { return sig.substr(0, sig.find('_')) == "t"; }

// --- sending

static Scrambling scrambling() {
  const Ref<GlobalData> settings = GlobalData::I();
  return {settings->token, settings->publicKey};
}

static void send(const Frame& frame) {
  if (const auto call = std::ranges::find(state.listApi, frame.sig, &APICMD::sig); call != state.listApi.end()) {
    call->sent = loop.realTime;
    if (call->showload) beginWait(call->sig);
  }
  link().send(frame.bytes);  // without a connection only calls that need a reply are sent again
}

static void queue(const std::string& api, const Json& args, const std::string& sig) {
  if (link().ended()) return;  // calls that need a reply are sent again over the next connection
  state.outMessages.push_back({sig, framed(requestMessage(api, args, scrambling()).dump())});
  if (!args.has("nowApi") || !link().connected()) return;
  for (const Frame& frame : std::exchange(state.outMessages, {})) send(frame);
  link().flush(0.5);
}

void SocketServer::Call(const std::string& api, Json args, Callback<const Json&> callback, ErrorReply errorCallBack, bool showload) {
  if (args["sig"].text().empty()) args.set("sig", SigTime());
  const std::string sig = args["sig"].text();
  ++requestsSent;
  state.currentCallingAPI = api;
  state.currentSig = sig;
  if (api != "Main.test" && api != "W.B" && api != "OnApp.onAppHold" && api != "ItemBuy.actionAddAuto") state.currentAPI = api + sig;
  if (!callback) args.set("no_callback", 1);
  if (GlobalData::I()->debugAPIInfo) {
    const char* const start = connected() ? "API CALL:" : " NetChannels.link.connect.connected is fall API CALL:";
    logInfo(start + api + ":" + masked(args).dump());
  }
  const bool waits = !args.has("no_callback");
  if (waits && std::ranges::find(state.listApi, sig, &APICMD::sig) == state.listApi.end())
    state.listApi.push_back({api, sig, args, std::move(callback), std::move(errorCallBack), showload});
  const bool isAwaited = waits && showload;
  if (isAwaited && link().ended()) return ReConnectE();
  if (isAwaited && link().connecting() && state.waits.empty()) beginWait(connectWait);
  queue(api, args, waits ? sig : "");
}

void SocketServer::GameAPI(const std::string& api, const Json& args, const std::string& gameid) {
  Json message{{"0", 53}, {"1", 0}, {"2", 0}, {"gameid", gameid}};
  for (const auto& [key, value] : requestMessage(api, args, scrambling()).members()) message.set(key, value);
  if (connected()) state.outMessages.push_back({"", framed(message.dump())});
}

void SocketServer::Drop(const std::string& api) {
  std::erase_if(state.listApi, [&](const APICMD& call) {
    if (call.api != api) return false;
    std::erase_if(state.outMessages, [&](const Frame& frame) { return frame.sig == call.sig; });
    endWait(call.sig);
    return true;
  });
}

void SocketServer::ReCallApiList() {
  const std::vector<APICMD> calls = state.listApi;
  for (const APICMD& call : calls) {
    if (std::ranges::find(state.outMessages, call.sig, &Frame::sig) != state.outMessages.end()) continue;  // it is still to be sent
    logWarning("ReCallApi : " + call.api + " " + call.sig);
    if (call.showload) beginWait(call.sig);  // also if queue() sends nothing, because the connection is lost again
    queue(call.api, call.args, call.sig);
  }
}

// --- connection

static void openLine() {
  logInfo(">>SocketServer:::Connect to :" + curIP + ":" + text(curPort));
  link().connect(curIP, curPort);
}

void SocketServer::Connect(const std::string& host, int port, Callback<const Json&> callback) {
  state.connected = std::move(callback);
  if (host != curIP || port != curPort) link().close();  // an attempt under way would lead to the old address
  curIP = host;
  curPort = port;
  state.tries = 0;
  state.nextLook = 0;
  beginWait(connectWait);
  openLine();
}

// Replaces a lost connection. A spinner shows only if a reply is awaited. While the server doesn't answer, the pauses between attempts
// grow, up to half a minute if no reply is awaited. They differ between players, so that not all return to a restarted server together.
static void keepLine() {
  if (curIP.empty() || link().connecting() || loop.realTime < state.nextLook) return;
  state.nextLook = loop.realTime + .25;
  const bool isAwaited = std::ranges::any_of(state.listApi, &APICMD::showload);
  const int pause = (1 << std::min(state.tries, isAwaited ? 4 : 6)) / 2;
  if (!link().ended() || loop.realTime < state.lastTry + pause * (1 - UserVO::uid % 50 / 100.)) return;
  state.lastTry = loop.realTime;
  ++state.tries;
  SocketServer::reconnecting();
  openLine();
}

void SocketServer::Disconnect(Callback<const Json&> callback) {
  logInfo("<< client disconnected!");
  if (callback) handlers("local_disconnect").add(std::move(callback));
  curIP.clear();
  link().close();
}

void SocketServer::ReConnectE() {
  reconnecting();
  endWaits();
  SocketController::connectGame(state.connected);  // a callback that still waits for its first connection gets this one
}

void SocketServer::TimeOutHandler() {
  if (connected() && state.reconnectTimes < 1) {
    logInfo("TimeOutHandler 1:" + text(state.reconnectTimes));
    ++state.reconnectTimes;
    ReCallApiList();
  } else if (!std::exchange(state.isAutoReConnected, !state.isAutoReConnected)) {
    logInfo("TimeOutHandler 2:" + text(state.reconnectTimes));
    state.reconnectTimes = 0;
    ReConnectE();
  } else {
    logInfo("TimeOutHandler3:" + text(state.reconnectTimes));
    state.reconnectTimes = 0;
    endWaits();
    state.outMessages.clear();                             // unanswered calls are sent again over the next connection
    if (!connected() && returnToRealms()) return;          // a connected server is only slow, so the player may retry
    if (connected() || state.muteLines > 1) Disconnect();  // a new connection would be as silent, so only the next call opens one
    askRetry(Language::GetCover(96), Language::GetCover(115));
  }
}

// --- incoming messages

static void keepTime(const Json& content, double sent) {
  if (content.has("serverTime")) {
    if (sent >= 0) GameVO::LAST_NETWORK_LATENCY = int64_t((loop.realTime - sent) / 2);
    GameVO::TIME_SERVER_TIMESTAMP = as<int64_t>(content["serverTime"]) + GameVO::LAST_NETWORK_LATENCY;
    TimerGlobal::SEVER_TIME(GameVO::TIME_SERVER_TIMESTAMP);
  }
  TimerGlobal::SERVER_TIME_HOLD_LINK(TimerGlobal::SEVER_TIME());
}

static void reportFaults(const std::string& sig, const Json& message, const std::string& faults) {
  const std::string shown = masked(message).dump();
  SocketServer::ReportErr("[" + sig + "]" + (shown.size() < 512 ? shown : "") + faults);
}

static void takeReply(const std::string& sig, const Json& message, const Json& content) {
  if (as<int64_t>(sig.substr(2)) <= droppedId) return;  // a reply to the previous account
  const auto found = std::ranges::find(state.listApi, sig, &APICMD::sig);
  APICMD call;
  if (found != state.listApi.end()) {
    call = std::move(*found);
    state.listApi.erase(found);
  }
  keepTime(content, call.sent);
  endWait(sig);
  if (std::ranges::find(state.sigQ, sig) != state.sigQ.end()) return;
  state.sigQ.push_back(sig);
  if (state.sigQ.size() > 20) state.sigQ.pop_front();

  std::string problems;
  const Asking own{.unseen = call.unseen};  // also applies to requests that the changed records cause
  const SocketController::Result result = SocketController::before(content, &problems);
  try {
    if (result.success) call.callback(content);
    else call.errorCallBack(content, result.error);
  } catch (const std::exception& error) {
    problems += call.api + ": " + error.what() + "\n";
    logError(call.api + ": " + error.what());
  }
  if (state.currentAPI == call.api + sig) state.currentAPI.clear();
  if (!problems.empty()) reportFaults(sig, message, problems);
}

// Handlers log their errors, which are collected here for a report. "SR", the steps in the town, are too many to be reported.
static thread_local std::string* heardFaults = nullptr;
static void takePush(const std::string& sig, const Json& message, const Json& content) {
  std::string faults;
  heardFaults = &faults;
  invoke(sig, content);
  heardFaults = nullptr;
  if (!faults.empty() && sig != "SR") reportFaults(sig, message, faults);
}

static const Json stands{{"state", true}};
static void take(const Json& message) {
  state.tries = 0;
  if (std::exchange(state.muteLines, 0) > 1) invoke("local_connect", stands);
  const Json& content = message["1"];
  if ((message.has("0") && message["0"] != 8) || !message.has("1")) return;
  const std::string sig = message["SIG"].text();
  if (state.waits.empty() || state.waits.contains(sig)) state.reconnectTimes = 0;  // other messages don't help a player who waits
  if (isSigTime(sig)) return takeReply(sig, message, content);
  keepTime(content, -1);
  takePush(sig, message, content);
}

static void take(const LinkNews& event) {
  if (event.kind == LinkNews::message) return take(event.content);
  state.reconnectTimes = 0;
  if (event.kind == LinkNews::closed && !event.asked) logInfo("Server disconnect");
  if (event.kind == LinkNews::closed) return invoke("local_disconnect", {{"state", event.asked}});
  if (event.kind == LinkNews::failed) return void(state.isAutoReConnected |= !state.waits.empty());  // the next timeout asks the player
  endWait(connectWait);
  std::exchange(state.connected, {})(stands);
  if (state.listApi.empty()) state.muteLines = 0;         // no answer is due, so this connection may be silent
  if (!state.muteLines) invoke("local_connect", stands);  // after silent connections, only once the server has answered
  SocketServer::ReCallApiList();
  if (!state.listApi.empty()) ++state.muteLines;
}

// Sends late calls again that the player doesn't wait for: their callers still need the reply.
static void askLateOnes() {
  if (!link().connected()) return;
  const double latest = loop.realTime - GlobalData::I()->timeWait4Server;
  for (APICMD& call : state.listApi) {
    if (call.showload || call.sent < 0 || call.sent > latest) continue;
    call.sent = loop.realTime;
    logWarning("ReCallApi : " + call.api + " " + call.sig);
    queue(call.api, call.args, call.sig);
  }
}

static void update() {
  const int session = sessions;
  for (const LinkNews& event : link().news())
    if (session == sessions) guarded("server", [&] { take(event); });
  if (!state.waits.empty() && !link().connecting() && loop.realTime >= state.beginTime + GlobalData::I()->timeWait4Server) {
    endWaits();
    SocketServer::TimeOutHandler();
  }
  keepLine();
  if (!state.listApi.empty()) askLateOnes();
  if (state.outMessages.empty() || link().connecting()) return;
  const Frame frame = std::move(state.outMessages.front());
  state.outMessages.pop_front();
  send(frame);
}

void SocketServer::Init() {
  static bool done = false;
  if (std::exchange(done, true)) return;
  addLogSink([](LogLevel level, const std::string& text) {
    if (heardFaults && level == LogLevel::error) *heardFaults += text + "\n";
  });
  loop.onBegin.add(forever(), [] { update(); });
  for (const char* sig : {"local_timeout", "local_notconnect"}) handlers(sig).add(forever(), [] { TimeOutHandler(); });
  handlers("sig_boUser").add(forever(), [](const Json& content) {
    for (const std::string& kind : split(content["sigType"].text())) tellPort("Port_SocketKey.SendUser", {kind, content});
  });
}

// --- the end of a session

void SocketServer::DropCalls() {
  droppedId = lastId;
  endWaits();
  Callback<const Json&> callback = std::move(state.connected);
  state = {};
  state.connected = std::move(callback);
  if (connecting()) beginWait(connectWait);
}

void SocketServer::Reset() {
  ++sessions;
  droppedId = lastId;
  endWaits();
  state = {};
  curIP.clear();
  SocketController::Close();
  link().close();
  link().news();
  GameVO::status = GameStatus::OutWorld;
  GameVO::isGaming = false;
}
static const AtReentry dropSession{[] { SocketServer::Reset(); }};

// --- reports

static bool isSecret(std::string_view key) { return key == "sessionkey" || key == "dsessionkey" || key == "openid"; }
Json masked(const Json& json) {
  if (json.isArray()) {
    Json all = Json::list();
    for (const Json& item : json.items()) all.add(masked(item));
    return all;
  }
  if (!json.isObject()) return json;
  std::vector<Json::Pair> all;
  for (const auto& [key, value] : json.members()) all.emplace_back(key, isSecret(key) ? Json("***") : masked(value));
  return Json::members(std::move(all));
}

void SocketServer::ReportErr(const std::string& msg) {
  sendErrorReport(UserVO::openid, join({"Quillan2", UserVO::openid, UserVO::zoneid, text(UserVO::uid), state.currentCallingAPI,
                                        base64("[currentSig:" + state.currentSig + "]" + msg), device().version()},
                                       "|"));
}
