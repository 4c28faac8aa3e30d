// Requests that the main screen sends when they are due: new provisions, hatched eggs, expired entries.
#include "data/Port_TipModule.h"
#include "data/general.h"
#include "data/heroes/PetPort.h"
#include "data/mounts/User_ride.h"
#include "data/player/UserPort.h"
#include "features/missions/actions.h"
#include "framework/DataPort.h"
#include "net/SocketServer.h"
#include "net/api.h"
#include "services/Singleton.h"
#include "shell/MainController.h"

namespace town {
namespace {

// A pass is used up when it is granted: after one at second 1000 the next is possible at 1060.
// Callers therefore ask last, when they know that there is something to send. Without a connection
// nothing is used up, so the request goes out at the first check after it returns.
struct OnceAMinute {  // even if the main screen is loaded again
  int64_t toJavaTime = 0;
  bool passes() {
    if (!SocketServer::connected() || Singleton::curServerTime() - toJavaTime < 60) return false;
    toJavaTime = Singleton::curServerTime();
    return true;
  }
};
OnceAMinute forProvisions, forEggs, forModules;
// The three times outlive the main screen, so they are set back here; otherwise a new entry into
// the game could wait for a minute that began before it.
const AtReentry forgetRequests{[] { forProvisions = forEggs = forModules = {}; }};
const Reply onlyRecords{forever(), [](const Json&) {}};

void RenewAction() {
  static const Table<Base_action_init> rules{"base_action_init"};
  const Ref<Base_action_init> rule = rules.first([](const Base_action_init&) { return true; });
  const Ref<User> player = loadedPlayer();
  if (!rule || !player || player->action >= rule->actionMax || rule->renewActionTime <= 0) return;
  // With an actionTime of 1000 and a renewActionTime of 300 the request is due from second 1302
  // on.
  if (Singleton::curServerTime() - player->actionTime >= rule->renewActionTime + 2 && forProvisions.passes())
    api("Action.renew", Json::members({}), onlyRecords, false);
}

// All eggs that are due go into one request, because forEggs lets just one through per minute.
void RideHatchReNew() {
  std::vector<std::string> due;
  for (const Ref<User_ride> ride : playerRides())
    if (ride->IsHatching() && ride->hatchTime <= Singleton::curServerTime()) due.push_back(text(ride->rid));
  const Reply hatched{forever(), [](const Json&) { missions::RideEggMissionComp(); }};
  if (!due.empty() && forEggs.passes()) api("Ride.hatchEnd", {{"rid", join(due)}}, hatched, false);
}

void RenewModel() {
  const std::string ended = port<Port_TipModule>()->CheckForServer();
  if (!ended.empty() && forModules.passes()) api("TipModule.getData", {{"key", ended}}, onlyRecords, false);
}

// Keeps the power in the player's record equal to the heroes' power.
void UpDatePower() {
  // The player is looked up when the delay is over, as the record may have changed by then.
  MainController::instance->after(.2, [] {
    if (loadedPlayer()) loadedPlayer()->fight = User_pet::UserFightPower();
  });
}

const WithMain polls{WithMain::there, [] {
                       MainController& main = *MainController::instance;
                       main.every(
                           5, [] { RenewAction(); }, 0);
                       main.every(
                           2, [] { RideHatchReNew(), RenewModel(); }, 2);
                       port<PetPort>()->onUpdateUserFightPower.add(&main, [] { UpDatePower(); });
                       // The event reports later changes, so the first value is set here.
                       UpDatePower();
                     }};

}  // namespace
}  // namespace town
