/*
 * Takes the player from the chosen realm into the game. EnterZone asks for the player's uid in the
 * realm, entered publishes the realm's addresses and connects to the game server, and
 * OnConnectGameServer requests the player's data there. begin keeps that reply in
 * SocketController::updateData, and handOver sends a known player to OnDownloadCompleted and a new
 * one through the opening to noSelectHero. Both load the town unless CoverGoFight leads elsewhere.
 * Until begin sets Cover::isStart, turnedAway can lead back to the realms. curServer must be set
 * before EnterZone, as name, addresses and ports come from it.
 */
#include "login/ZoneEntry.h"

#include "assets/LoadProgressUI.h"
#include "data/player/UserPort.h"
#include "engine/core/answer.h"
#include "engine/core/log.h"
#include "engine/scene/loop.h"
#include "engine/scene/messages.h"
#include "engine/sequence/sequencer.h"
#include "framework/GameSetting.h"
#include "framework/GlobalData.h"
#include "launch/PlayNewUserPlot.h"
#include "login/Cover.h"
#include "login/SDK.h"
#include "login/loadTest.h"
#include "net/SocketController.h"
#include "platform/KestruneSDK.h"
#include "platform/OrvelUtil.h"
#include "platform/Port_PointLog.h"
#include "platform/events.h"
#include "services/ConstUtility.h"
#include "services/GamePrefs.h"
#include "services/GameVO.h"
#include "services/Language.h"
#include "services/ids.h"
#include "shell/MainController.h"
#include "ui/views/Loader.h"
#include "ui/views/UISceneLoader.h"

Question<void(const std::string&)> InitAd;

Ref<ZoneEntry> ZoneEntry::I() {
  static Ref<ZoneEntry> entry;
  if (!entry) entry = managerObject("ZoneEntry", true)->add<ZoneEntry>();
  return entry;
}

// Adds what each request of the login says about device and channel.
Json withDevice(Json parameters) {
  const Ref<DeviceInfo> device = DeviceInfo::deviceInfo();
  const Json told{{"deviceid", device->deviceid},
                  {"SystemHardward", device->SystemHardward},
                  {"SystemSoftware", device->SystemSoftware},
                  {"resolution", device->resolution},
                  {"network", DeviceInfo::network()},
                  {"TelcomOper", device->TelcomOper},
                  {"sdkChannel", SDKConnector::getChannelId()},
                  {"subSdkChannel", SDKConnector::getSubChannelId()}};
  for (const auto& [key, value] : told.members()) parameters.set(key, value);
  return parameters;
}

// --- the realm

// Reports an answer without a player's data. It may come from something else, such as a gateway.
static void tellNonsense(const char* request, const Json& reply) {
  logError(std::string(request) + " brings nobody: " + masked(reply).dump());
  showDialog(Language::GetCover(164));
}

void ZoneEntry::EnterZone(const std::string& zoneid) {
  UserVO::zoneid = zoneid;
  UserVO::zoneName = curServer["name"].text();
  SocketServer::Drop("World.enterZone");  // each press sends a new request, and only the last answer counts
  api(this, "World.enterZone", withDevice({}), &ZoneEntry::entered);
}

void ZoneEntry::entered(const Json& reply) {
  const int uid = as<int>(reply["uid"]);
  // Checked before this method stores anything, so after a useless answer status and settings are
  // unchanged and the player can choose again.
  if (uid <= 0) return tellNonsense("World.enterZone", reply);
  Port_PointLog::ToApiPointLog(1070);
  GameVO::status = GameStatus::OutGame;
  GameSetting::BelongTo(UserVO::uid = uid);
  InitAd(text(uid));
  GameVO::IP = curServer["ip"].text();
  GameVO::Port = as<int>(curServer["port"]);

  Json settings{{"appIp", GameVO::IP}, {"appPort", GameVO::Port}};
  // Each pair holds the name in the message and the name in the realm's record, which differ in
  // places: "photonIP" is read from "photonIp". An entry that the record lacks is sent as null,
  // not as an empty text.
  for (const auto& [key, from] : {std::pair{"appLocalIp", "localIp"},
                                  {"photonAppId", "photonAppId"},
                                  {"punCodeV", "punCodeV"},
                                  {"punLobby", "punLobby"},
                                  {"punMLobby", "punMLobby"},
                                  {"punPVELobby", "punPVELobby"},
                                  {"photonIP", "photonIp"},
                                  {"photonLocalIP", "photonLocalIp"},
                                  {"masterIP", "masterIp"},
                                  {"masterLocalIP", "masterLocalIp"}})
    settings.set(key, curServer.has(from) ? Json(curServer[from].text()) : Json());
  // A port that the record lacks becomes -1.
  for (const char* port : {"photonPort", "masterPort"}) settings.set(port, as<int>(curServer[port], -1));
  messages.send(ConstUtility::MESSAGENETWORKSETTING, settings);

  // Set before connecting, as leavesZone() refuses while it is false: the player can then also
  // leave a realm that never accepts the connection.
  GameVO::isGaming = true;
  SocketController::connectGame({this, &ZoneEntry::OnConnectGameServer});
  if (reply.has("addUser")) KestruneSDK::Instance()->adjust(AdjustRegister());
}

void ZoneEntry::OnConnectGameServer() {
  if (loadTestBegins()) return;
  SocketController::isUpdateBlock = true;  // the player's records wait until the login screen has ended
  const Json parameters = withDevice({{"name", GamePrefs::secret(GamePrefs::GameAccount())}});
  api("Main.test", parameters, {this, &ZoneEntry::begin}, {this, [this] { turnedAway(); }}, true);
}

// Connects to the world server again, which offers the other realms.
void ZoneEntry::turnedAway(bool refreshesRealms) {
  // With isGaming false, a second call of leavesZone() does nothing while the way back is under
  // way.
  SocketController::isUpdateBlock = GameVO::isGaming = false;
  SocketController::connectWorld({this, [refreshesRealms] {
                                    GameVO::status = GameStatus::InWorld;
                                    // The login screen may have gone by the time the connection
                                    // stands, so it is looked up here and not before.
                                    if (refreshesRealms && Cover::instance) Cover::instance->GetServers(UserVO::openid, UserVO::sessionkey);
                                  }});
}

// Leaves a realm that doesn't answer: it may have moved.
bool ZoneEntry::leavesZone() {
  if (!Cover::instance || Cover::isStart || !GameVO::isGaming) return false;
  // A late answer would otherwise still run begin() and pull the player into the realm just left.
  SocketServer::Drop("Main.test");
  I()->turnedAway(true);
  showDialog(Language::GetCover(99));
  return true;
}
static const Answer leavesIt{returnToRealms, ZoneEntry::leavesZone};

// --- into the game

void ZoneEntry::begin(const Json& reply) {
  isNewUser = reply.has("newuser");
  // A new player's reply may lack "user". For anyone else an empty "user" means there is nothing
  // to play with, so the way leads back to the realms.
  if (!isNewUser && !reply["user"].size()) {
    tellNonsense("Main.test", reply);
    return turnedAway();
  }
  // Kept until OnDownloadCompleted passes it on, as the login screen has yet to end.
  SocketController::updateData = reply;
  tellPort("OptionBLL.InitSetting");
  // From here on leavesZone() refuses, so it is set only after the reply has been accepted.
  Cover::isStart = true;
  run(handOver());
}

Routine ZoneEntry::handOver() {
  // straighten() returns how many seconds the login screen still needs. Without that screen the
  // way goes on at once.
  if (Cover::instance) co_await seconds(Cover::instance->straighten());
  GameVO::isLand = true;
  LoaderUI::SetLoaderUIShowHide(false);
  if (!isNewUser) co_return OnDownloadCompleted();
  // Must be lifted before noSelectHero sends its request: the answer to that counts as failed if
  // no player is loaded.
  SocketController::isUpdateBlock = false;
  Port_PointLog::ToApiPointLogSocket(2010);
  PlayNewUserPlot(true, {this, &ZoneEntry::noSelectHero});
}

// Stores each new name and level immediately, as phones end games without warning.
void ZoneEntry::noteLord() {
  if (const Ref<User> lord = loadedPlayer()) SDK::noteLord(lord->name, lord->lv);
}

void ZoneEntry::inGame(const char* type) {
  // The direct call stores the name and level already loaded, and the listener those that follow.
  noteLord();
  port<UserPort>()->onValueChanged.addOnce(this, &ZoneEntry::noteLord);
  KestruneSDK::Instance()->submitLogin(type);
  GameVO::status = GameStatus::InGame;
}

void ZoneEntry::OnDownloadCompleted() {
  LoaderUI::SetLoaderUIShowHide(false);
  // Comes before AdjustLogin and inGame, as both skip their work on the player while
  // loadedPlayer() is empty.
  SocketController::before(SocketController::updateData);
  AdjustLogin();
  initLoadTip();
  inGame(OrvelExtendDataInfo::Type_EnterGame);
  Cover::LoginTimeSave();
  destroy(loop.find("AssetBundleUpdates.AssetBundleUpdate"));
  // If the way into the town throws, the error is reported and the music starts all the same. The
  // player already counts as in the game by then.
  try {
    api(this, "Main.afterLogin", {}, [] {});
    messages.send(ConstUtility::MESSAGEPRELOADAI);
    if (CoverGoFight(true)) PlayNewUserPlot(false, {});
    else loadTown({});
  } catch (const std::exception&) {
    report("the way into the town");
    MainController::PlayBGSound();
  }
}

// Keeps the town dark until the opening begins.
static void darkenTown() { Sequencer::Play("M_Fade(out,0.06,#000000,true,899)"); }  // 899: just below the loading screen
static void showTownForTheFirstTime() {
  // Shared with the callback, which may run long after this function has returned.
  const auto isOver = std::make_shared<bool>(false);
  port<UserPort>()->CheckPlayPlot(nullptr, "plot/scene_1/Plot_scene_1", {forever(), [isOver] {
                                                                           *isOver = true;
                                                                           MainController::PlayBGSound();
                                                                         }});
  // True here only if the callback ran within CheckPlayPlot. Otherwise the town stays dark, and
  // lifting that is left to the opening.
  if (*isOver) Sequencer::Play("M_Fade(in,0.06,#000000)");  // the player has seen the opening already
}

void ZoneEntry::noSelectHero() {
  const Json parameters = withDevice({{"name", Language::GetCover(162)}, {"roleId", BaseIDSet::MAIN_ROLE[0]}});
  // The login screen is gone, so a player without a role is logged out.
  const ErrorReply failed{this, [](const Json&, const std::string& why) { showSystemError(why.empty() ? Language::GetCover(164) : why); }};
  const Reply made{this, [this, failed](const Json& reply) {
                     // An answer alone isn't enough: without a loaded player it is treated as an
                     // error, and the empty reason makes failed show the general text.
                     if (!loadedPlayer()) return failed(reply, "");
                     api(this, "Main.afterLogin", {}, [] {});
                     inGame(OrvelExtendDataInfo::Type_CreateRole);
                     messages.send(ConstUtility::MESSAGEPRELOADAI);
                     AdjustLogin();
                     KestruneSDK::Instance()->adjust(AdjustCreateRole());
                     // The first fight replaces the town here, so neither the loading screen nor
                     // the darkening is started.
                     if (CoverGoFight(true)) return GoTeachFight();
                     if (const Ref<LoadProgressUI> screen = LoadManager::CreateInstance(true)->LoadSceneUI) {
                       screen->SetActive(true, -1);
                       screen->Begin();
                     }
                     darkenTown();
                     loadTown({this, [] { showTownForTheFirstTime(); }});
                   }};
  api("Main.test", parameters, made, failed, true);
}

// Needs a loaded player, whose town names the scene: town 3 gives "scene_3". It is loaded together
// with "Main", and then runs after both.
void ZoneEntry::loadTown(Callback<> then) {
  const std::string town = text(port<UserPort>()->GetUser()->town);
  UISceneLoader::Create({{"scene_" + town, true, 50}, {"Main", true, 50}}, {.onComplete = {this, [then] { then(); }}});
}

void ZoneEntry::AdjustLogin() {
  // The "::" is needed, as the plain name would mean this method and not the event of the same
  // name.
  if (loadedPlayer()) KestruneSDK::Instance()->adjust(::AdjustLogin());
}
