/*
 * Connects walking to the server in both directions. The "W." calls need a loaded player and a
 * connection, and are dropped without notice otherwise. Pushes come in through InitEventListener,
 * and hear passes their contents to RemoteRoleCreater or Port_Chest. EnterRoom starts a stay and
 * LeaveRoom(true) ends it; entered and isLeaving keep track of that for sending and receiving.
 */
#include "features/town/walk/WalkServerAPI.h"

#include "data/player/UserPort.h"
#include "engine/core/log.h"
#include "features/town/map/ControllerScene.h"
#include "features/town/treasure/Port_Chest.h"
#include "features/town/walk/remotes.h"
#include "net/SocketServer.h"
#include "net/api.h"
#include "shell/MainController.h"

namespace town {

static bool canTell() { return loadedPlayer() && SocketServer::connected(); }

static void removeRemote(const std::string& uid) {
  if (RemoteRoleCreater::instance) RemoteRoleCreater::instance->Delete(uid);
}

void WalkServerAPI::InitEventListener(Object* owner) {
  for (const char* sig : {"SL", "SN"}) SocketServer::handlers(sig).add(owner, [](const Json& push) { removeRemote(push["uid"].text()); });
  SocketServer::handlers("SR").add(owner, [](const Json& push) {
    if (!isLeaving) hear(push["d"].text());
  });
  // With entered false, keepTelling is silent until EnterRoom runs again.
  SocketServer::reconnecting.add(owner, [] { entered = false, ClearRemotes(); });
}

// --- sending

void WalkServerAPI::EnterRoom(const WalkData& data, const EquieData& equie) {
  if (!canTell()) return;
  const Json where{{"tosig", "SE"}, {"town", ControllerMap::curSence}, {"d", data.Encode(ControllerScene::roomId, *loadedPlayer())}};
  api("W.E", equie.ToJsonData(where), {}, false);
  entered = true;
  isLeaving = false;
}

void WalkServerAPI::BroadcastMoveData(const WalkData& data) {
  if (!canTell()) return;
  api("W.B", {{"d", data.Encode(ControllerScene::roomId, *loadedPlayer())}}, {}, false);
  // A move sent after LeaveRoom(true) also makes "SR" pushes heard again.
  isLeaving = false;
}

void WalkServerAPI::SaveMoveData(const std::string& place) {
  // Kept in the player's data even when there is no connection to send it.
  if (loadedPlayer()) loadedPlayer()->pos = place;
  if (canTell()) api("W.P", {{"d", place}}, {}, false);
}

void WalkServerAPI::ACT(const std::string& command) {
  if (canTell()) api("W.A", {{"d", command}}, {}, false);
}

void WalkServerAPI::LeaveRoom(bool del) {
  // The stay goes on: entered remains true, and records still update the hidden figures.
  if (!del) return HideRemotes();
  isLeaving = true;
  ClearRemotes();
  // The exchange lets "W.L" go out at most once per entry, and clears entered even if the
  // connection is gone.
  if (std::exchange(entered, false) && canTell()) api("W.L", Json::members({}), {}, false);
}

// --- other players

void WalkServerAPI::ClearRemotes() {
  if (RemoteRoleCreater::instance) RemoteRoleCreater::instance->DeleteAll();
}
void WalkServerAPI::HideRemotes() { show(RemoteRoleCreater::instance, false); }
void WalkServerAPI::ShowRemotes() { show(RemoteRoleCreater::instance, !RemoteRoleCreater::unwanted); }

// Removes a marker from the text. False: it had none.
static bool takeMarker(std::string& news, std::string_view marker) {
  if (news.find(marker) == std::string::npos) return false;
  news = replaced(std::move(news), marker, "");
  return true;
}

// The markers are tested in turn, each on the text that the previous ones left; text without a
// marker has no effect. "B@7|2|1|0|3|0|0^9|C1" holds two records: player 7 in room 2 at (1, 0, 3),
// and a run action of player 9.
void WalkServerAPI::hear(std::string news) {
  if (takeMarker(news, "B@") && RemoteRoleCreater::instance)
    for (const std::string& record : split(news, '^')) RemoteRoleCreater::instance->RecvMove(record);
  if (takeMarker(news, "L@")) removeRemote(news);
  if (takeMarker(news, "C@")) {
    ClearRemotes();
    // The reply sets entered to false, so the player counts as absent until the next EnterRoom.
    api("Main.GotoTown", {{"town", ControllerMap::curSence}}, {forever(), [] { entered = false; }});
  }
  if (takeMarker(news, "D@"))
    for (const std::string& entry : split(news, '^')) port<Port_Chest>()->LoadUserChestCommon(split(entry, '|'));
  if (takeMarker(news, "E@") && !read(Json(news), port<Port_Chest>()->chestET)) logWarning("开发异常输出：WalkCmds:::InitEventListener");
  if (takeMarker(news, "R@")) port<Port_Chest>()->LoadRain(split(news, '|'));
  if (takeMarker(news, "F@")) ClearRemotes();
}

}  // namespace town
