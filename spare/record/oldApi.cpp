/*
 * Sends requests to a game server and routes what comes back to events, waiting callbacks and map
 * handlers. A frame enters at CmdDispatcher, which passes API bodies to APIDispatcher; there a
 * number wakes the callback that expect stored, and a signal picks a handler. The map calls attach
 * their reply handlers directly, while InitCallback registers the handlers of named pushes. The
 * map handlers share static clocks and one reused user record. Responder stands apart and fetches
 * text over HTTP.
 */
#include "spare/record/oldApi.h"

#include <cmath>

#include "engine/core/log.h"
#include "engine/io/http.h"
#include "engine/scene/loop.h"
#include "features/record/debug/switches.h"
#include "net/SocketServer.h"

using record::OutputString;

DESCRIBE("Responder", Responder, void, CallServer2);

bool UserVo::LimitCompare(const UserVo& target) const {
  const Vec3 way = target.position - position;
  // Each axis is judged alone, not the distance as a whole: a step of 0.6 on x and 0.6 on z is
  // still false, while 0.2 on y alone is true.
  return std::abs(way.x) > .7f || std::abs(way.y) > .15f || std::abs(way.z) > .7f;
}

namespace OldAPI {

std::string MainDispatcher::expect(Reply callback) {
  // Starting at lastSig makes the first number 100. After 200 it turns back to 100, so a callback
  // still waiting after 101 further requests is replaced by the new one.
  static int dynamicSig = lastSig;
  dynamicSig = dynamicSig == lastSig ? firstSig : dynamicSig + 1;
  callbacks[text(dynamicSig)] = std::move(callback);
  return text(dynamicSig);
}

void MainDispatcher::CmdDispatcher(const Json& frame) {
  enum { nothing, login, call = 8, leaveRoom = 11, enterNode = 26, connect = 1001, disconnect };
  static const std::map<int, const char*> lines{{login, "Login server"},
                                                {leaveRoom, "User[{0}] Leave Room"},
                                                {enterNode, "User[{0}] Enter Node"},
                                                {connect, "connect : {0}"},
                                                {disconnect, "disconnect : {0}"}};
  const int command = as<int>(frame["0"], -1);
  const std::string argument = frame["1"].text();
  // The body may come as an object or as text that holds one. This way out skips hideLoading,
  // which APIDispatcher calls itself once a waiting callback has been served.
  if (command == call) return APIDispatcher(frame["1"].isObject() ? frame["1"] : Json::parse(argument));
  if (!lines.contains(command)) return OutputString::Log(command == nothing ? "Recv Null CMD" : "unknow msg");
  hideLoading();
  OutputString::Log(format(lines.at(command), argument));
  // The lookup above lets only known commands through, so this means 1001 or 1002. Their argument
  // must be JSON text, as it is parsed for the listeners.
  if (command >= connect) SocketServer::handlers(command == connect ? "local_connect" : "local_disconnect")(Json::parse(argument));
}

void MainDispatcher::APIDispatcher(const Json& body) {
  const int id = as<int>(body["name"]);
  const Json content = Json::parse(body["content"].text());
  // Signals run from 0 to 13 and so never meet the numbers 100 to 200. Taking the entry out before
  // the call makes a callback run once; a second reply with its number finds nothing and is
  // dropped.
  if (id >= firstSig && id <= lastSig) {
    if (const auto waiting = callbacks.extract(text(id))) {
      waiting.mapped()(content);
      hideLoading();
    }
    return;
  }
  // The data is a document as text inside the content, itself text, so it is parsed once more. It
  // has the shape that SendGlobalMessage packs: an inner key for the listeners, and the data that
  // goes with it.
  const auto tell = [&](const Event<int, const Json&>& listeners) {
    const Json data = Json::parse(content["data"].text());
    listeners(as<int>(data["key"]), data["data"]);
  };
  switch (id) {
    case SIG_ENTER_ROOM: return OutputString::Log("enter room : " + content.dump());
    case SIG_LEAVE_ROOM: return OutputString::Log("leave room : " + content.dump());
    case SIG_GLOBAL_MSG: return tell(EvGlobalMessage);
    case SIG_USERS_MSG: return tell(EvUsersMessage);
    case SIG_NODE_SYNCTIME: return MapAPIDispatcher::RetSyncServerTime(content);
    case SIG_NODE_ENTER: return MapAPIDispatcher::RetEnterNode(content);
    case SIG_NODE_GETUSERDATA: return MapAPIDispatcher::RetGetAllUserState(content);
    case SIG_NODE_SENDUSERDATA: return;
    case TOSIG_NODE_ENTER: return MapAPIDispatcher::RecvEnterNode(content);
    case TOSIG_NODE_GETUSERDATA: return MapAPIDispatcher::RecvGetAllUserState(content);
    case TOSIG_NODE_SENDUSERDATA: return MapAPIDispatcher::RecvBroadcastPDU(content);
    case SIG_LOGIN: return OutputString::Log("login  : " + content.dump());
    case SIG_LOGOUT: return OutputString::Log("Logout : " + content.dump());
    default: return OutputString::Log(format("Not handled API[{0}] called!", id));
  }
}

// Their replies come by the number, through the dispatcher.
static void sendNumbered(const std::string& request, Json json, const Json& sig, const std::string& game = {}) {
  json.set("sig", sig);
  SocketServer::GameAPI(request, json, game);
}
void TestAPI::CurVisitors(Json json, Reply callback) { sendNumbered("TestAPI.CurVisitors", json, MainDispatcher::expect(callback)); }
// No callback waits here: 1 lies outside the numbers that expect gives out, and a reply named 1
// would be logged as SIG_ENTER_ROOM.
void TestAPI::EnterNode(Json json) { sendNumbered("TestAPI.EnterNode", json, 1); }
void TestAPI::PrintGameNum(Json json, Reply callback) { sendNumbered("MapAPI.PrintGameNum", json, MainDispatcher::expect(callback)); }
void TestAPI::NodeUserNum(Json json, Reply callback) { sendNumbered("Common.NodeUserNum", json, MainDispatcher::expect(callback), "1002"); }

void GlobalMsg::SendGlobalMessage(const std::string& uid, int key, const Json& data) {
  msg = {{"uid", uid}, {"data", Json{{"key", key}, {"data", data}}.dump()}, {"key", "3"}, {"func", "Game.boGlobal"}};
}
// The global message is built first, since it replaces msg as a whole; key and func are then
// overwritten and uids added. The caller's key stays untouched within the packed data.
void GlobalMsg::SendUsersMessage(const std::string& uid, int key, const Json& data, const Json& uids) {
  SendGlobalMessage(uid, key, data);
  msg.set("uids", uids);
  msg.set("key", "4");
  msg.set("func", "Game.boUsers");
}

}  // namespace OldAPI

// --- the nodes of a map

static int64_t nowInMilliseconds() { return int64_t(loop.realTime * 1000); }
static Reply heardBy(void (*handler)(const Json&)) {
  return {forever(), [handler](const Json& json) { handler(json); }};
}
static Json walkerState(const char* tosig, const UserVo& user) {
  const auto three = [](Vec3 v) { return Json::list({double(v.x), double(v.y), double(v.z)}); };
  return {{"tosig", tosig}, {"p", three(user.position)}, {"r", three(user.rotation)}, {"v", three(user.velocity)}, {"s", user.state}};
}

void MapAPI::InitCallback() {
  logInfo("Init Map Callbac");
  using Dispatcher = MapAPIDispatcher;
  for (const auto& [push, handler] : {std::pair{"node_enter", &Dispatcher::RecvEnterNode},
                                      {"node_getuserdata", &Dispatcher::RecvGetAllUserState},
                                      {"node_senduserdata", &Dispatcher::RecvBroadcastPDU},
                                      {"node_leave", &Dispatcher::RecvUserLeave}}) {
    // Clearing each push first keeps a second call of InitCallback from having every message
    // handled twice.
    SocketServer::RemoveAll(push);
    SocketServer::handlers(push).add(heardBy(handler));
  }
}
void MapAPI::SyncServerTime() {
  // The time must be noted before the request leaves, because RetSyncServerTime measures the round
  // trip from it. EnterNode does the same, as its reply also passes through there.
  MapAPIDispatcher::gameTime = nowInMilliseconds();
  api("MapAPI.SyncServerTime", {}, heardBy(MapAPIDispatcher::RetSyncServerTime));
}
void MapAPI::EnterNode(const UserVo& userdata) {
  MapAPIDispatcher::gameTime = nowInMilliseconds();
  api("MapAPI.EnterNode", walkerState("node_enter", userdata), heardBy(MapAPIDispatcher::RetEnterNode));
}
void MapAPI::GetAllUserState() {
  api("MapAPI.GetAllUserState", {{"tosig", "node_getuserdata"}}, heardBy(MapAPIDispatcher::RetGetAllUserState));
}
void MapAPI::BroadcastPDU(const UserVo& userdata) { api("MapAPI.BroadcastPDU", walkerState("node_senduserdata", userdata), {}); }
void MapAPI::LeaveNode() { api("MapAPI.LeaveNode", {{"tosig", "node_leave"}}, {}); }
void MapAPI::UserLogin() { api("MapAPI.UserLogin", {}, {}); }
void MapAPI::PrintNodeUserNum(const std::string& path) { api("MapAPI.PrintNodeUserNum", {{"path", path}}, {}); }

void MapAPIDispatcher::MakeUserData(const Json& json, UserVo& user) {
  // A vector missing from the message leaves the user's old value in place, so a message may carry
  // only some of the three.
  for (const auto& [key, vector] : {std::pair{"p", &user.position}, {"v", &user.velocity}, {"r", &user.rotation}})
    if (json.has(key)) *vector = Vec3(as<float>(json[key][0]), as<float>(json[key][1]), as<float>(json[key][2]));
  read(json["s"], user.state);
  read(json["uid"], user.uid);
}
void MapAPIDispatcher::RetSyncServerTime(const Json& json) {
  if (!read(json["serverTime"], serverTime)) return;
  // Half the round trip counts as one way: asked at 5000 and answered at 5080 gives 40. Without a
  // readable serverTime the old delay stands.
  timeDelay = (nowInMilliseconds() - gameTime) / 2;
  OutputString::Log(format("time delay[{0}]", timeDelay));
}
void MapAPIDispatcher::RetEnterNode(const Json& json) {
  RetSyncServerTime(json);
  logInfo("** Enter node ret");
  // Entering leads straight on to asking for the others. The direct reply to that is only logged;
  // users are created when RecvGetAllUserState hears of them.
  MapAPI::GetAllUserState();
}
void MapAPIDispatcher::RetGetAllUserState(const Json&) { logInfo("** Get All User State Ret"); }
void MapAPIDispatcher::RecvEnterNode(const Json& json) {
  // The listeners get a reference to the one shared record, which the next message overwrites, so
  // whoever needs the values later must copy them.
  MakeUserData(json, tempUserData);
  EvCreateUser(tempUserData);
}
void MapAPIDispatcher::RecvBroadcastPDU(const Json& json) {
  MakeUserData(json, tempUserData);
  EvUpdateOtherUser(tempUserData);
}
void MapAPIDispatcher::RecvUserLeave(const Json& json) {
  if (json["uid"].kind() == Json::int32) EvDeleteUser(as<int>(json["uid"]));
}

// OnCallOver must be set beforehand, for instance by CallServer, which stores the callback but
// fetches nothing.
void Responder::CallServer2(const std::string& url) {
  ++Count;
  const auto over = [self = Ref<Responder>(this)](const HttpRequest& reply) {
    // Count falls before self is tested, so it keeps matching the open requests even when the
    // component is gone by the time the reply comes.
    --Count;
    logInfo("-- WWW : " + reply.body);
    if (self) reply.ok() ? self->HandleData(reply.body) : self->CallOver();
  };
  http(url, {.whole = double(OutTime)}, {forever(), over});
}
