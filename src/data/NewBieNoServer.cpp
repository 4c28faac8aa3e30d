/*
 * Plays the server's part for a new player, with the replies stored in base_newbie.
 * OnStartApiBefore starts it at login and replays the steps up to the saved one. Then OnApi finds
 * the step that each request leads to, saves it and applies the replies up to it, until teachID
 * shows the end and endTutorial hands over to the server. The saved step and career have keys with
 * uidTrue, so uidTrue must be set before they are read.
 */
#include "data/NewBieNoServer.h"

#include <algorithm>
#include <optional>

#include "data/player/UserPort.h"
#include "engine/core/answer.h"
#include "engine/core/log.h"
#include "engine/io/prefs.h"
#include "framework/DataPort.h"
#include "net/SocketController.h"
#include "services/GameVO.h"

DESCRIBE("base_newbie", Base_newbie, void, id, step, stepForLogin, api, reJson);
static const Table<Base_newbie> newbieSteps{"base_newbie"};

namespace {
bool serving = false;
// uidTrue keeps the real id while UserVO::uid can hold the id from the stored replies; endTutorial
// puts it back.
int uidTrue = 0, roleId = 0;  // the player's ids, for the placeholders in the stored replies
std::string playerName;
}  // namespace

int NewBieNoServer::newbieID() { return prefs().get("newbieID_" + text(uidTrue), 0); }
void NewBieNoServer::newbieID(int step) {
  prefs().set("newbieID_" + text(uidTrue), step);
  prefs().save();
}
int NewBieNoServer::career() { return prefs().get("newbieCareer_" + text(uidTrue), 1); }
// Doesn't save by itself. In OnApi the call of newbieID that follows saves both values.
void NewBieNoServer::career(int id) { prefs().set("newbieCareer_" + text(uidTrue), id); }

bool NewBieNoServer::newbieEnd() {
  const Ref<UserPort> user = port<UserPort>();
  return user && user->GetUser() && user->GetUser()->teachID > 9;
}

// Careers 2 to 4 give groups 120000 to 140000, anything else 110000: career 3 makes #equip1#
// 130101 and #equip2# 130901. The name is escaped by dump and loses its outer quotes, so it fits
// inside a JSON string.
std::string NewBieNoServer::ReplaceJson(std::string json) {
  const int chosen = career(), group = chosen >= 2 && chosen <= 4 ? chosen * 10000 + 100000 : 110000;
  const std::string quotedName = Json(playerName).dump();
  const std::pair<const char*, std::string> marks[] = {{"#uid#", text(uidTrue)},
                                                       {"#equip1#", text(group + 101)},
                                                       {"#equip2#", text(group + 901)},
                                                       {"#name#", quotedName.substr(1, quotedName.size() - 2)},
                                                       {"#roleid#", text(roleId)}};
  for (const auto& [mark, value] : marks) json = replaced(std::move(json), mark, value);
  return json;
}

// Applies the replies of these steps in order, and returns the last one.
static Json applySteps(int from, int to) {
  Json reply;
  for (const Ref<Base_newbie>& row : newbieSteps.all()) {
    if (row->step < from || row->step > to) continue;
    logInfo("step handle: " + text(row->step));
    reply = Json::parse(NewBieNoServer::ReplaceJson(row->reJson));
    SocketController::before(reply);
  }
  return reply;
}

bool NewBieNoServer::OnStartApiBefore(const Json& reply) {
  if (!reply.has("baseInit")) return false;
  // -1 means not yet received. Only the first value is kept; a reply without the switch counts as
  // 0.
  if (newBieUnusedInit == -1) newBieUnusedInit = as<int>(reply["baseInit"]["newBieUnused"], 0);
  // The exchange must stay last: it marks the login as checked only if the tests before it haven't
  // already returned.
  if (isServerMode || newBieUnusedInit == 1 || std::exchange(firstTrueLogin, true)) return false;
  const Json& user = reply["user"];
  // A missing teachID reads as 99, so such a player counts as past the tutorial.
  if (as<int>(user["teachID"], 99) > 8 || newbieSteps.all().empty()) return false;
  playerName = user["name"].text();
  roleId = as<int>(user["roleId"]);
  uidTrue = UserVO::uid;
  serving = true;
  // A saved step 7 with stepForLogin 5 becomes 5: the next line replays steps 0 to 5, and the next
  // request is matched from step 6.
  if (const Ref<Base_newbie> row = newbieSteps.first("step=" + text(newbieID()))) newbieID(row->stepForLogin);
  applySteps(0, newbieID());
  if (const Ref<User> made = port<UserPort>()->GetUser()) UserVO::uid = made->uid;
  return true;
}

static void endTutorial() {
  // Must come before the request below, because OnApi would answer it itself while serving is
  // true.
  serving = false;
  UserVO::uid = uidTrue;
  // Remove the tutorial's records: their ids differ, so the server's records wouldn't replace them.
  for (const char* operation : {"ItemPort.CleanQueue", "EquipPort.CleanQueue", "EquipPort.CleanBookQueue",
                                "Port_missionDaily.CleanMissionQueue", "PetPort.CleanQueue", "Port_Formation.CleanQueue",
                                "Port_phalanx.CleanQueue", "Port_copyActivity.CleanNumQueue", "Port_PlanBetting.CleanQueue",
                                "Port_ActivityYY.planTreasure.CleanQueue", "Port_ActivityTreasure.CleanQueue", "Port_Exchange.CleanRows"})
    tellPort(operation);
  api("Teach.End", {{"career", NewBieNoServer::career()}}, {forever(), [](const Json&) {}});
}

// Returns the step that a request leads to; nothing: no later step has this request.
// Steps whose requests the game sends by itself can be skipped: these requests may come after the player's next action.
static std::optional<int> stepReachedBy(const std::string& api, int next) {
  constexpr std::string_view byItself[] = {"Main.UpOldLv", "TowerBuilding.open"};
  // isDue stays true while the later steps passed so far are all sent by the game itself; isDone
  // tells that an earlier step had this request. A repeated request thus can't jump over a step
  // that needs the player. This relies on rows sorted by step.
  bool isDue = true, isDone = false;
  std::optional<int> later;
  for (const Ref<Base_newbie>& row : newbieSteps.all()) {
    if (row->step < next) {
      isDone |= row->api == api;
      continue;
    }
    if (row->api == api && (isDue || !isDone)) return row->step;
    isDue &= std::ranges::find(byItself, row->api) != std::end(byItself);
    // Skipping leads to the last step, so all the replies between are applied.
    if (api == "Teach.skip") later = row->step;
  }
  return later;
}

// Returns the latest stored reply to this request, for a page that is opened again.
static Json oldAnswer(const std::string& api, int next) {
  Json reply;
  for (const Ref<Base_newbie>& row : newbieSteps.all())
    if (row->step < next && row->api == api) reply = Json::parse(NewBieNoServer::ReplaceJson(row->reJson));
  return reply;
}

bool NewBieNoServer::OnApi(const std::string& api, const Json& parms, const Callback<const Json&>& callback, bool wait) {
  if (!serving || isServerMode || newbieEnd()) return false;
  if (api == "W.CL") {
    callback(Json());
    return true;
  }
  if (api == "Action.renew" || api == "OnApp.onAppHold" || api == "OnApp.onAppQuit" || api == "Main.GotoTown") return true;

  // Only victories are stored. After a defeat the player can repeat the same fight.
  if (api == "Copy.endFight" && as<int>(parms["win"], 1) != 1) {
    // Goes back to where a login would continue, so the requests that lead to the fight match
    // again.
    if (const Ref<Base_newbie> last = newbieSteps.first("step=" + text(newbieID()))) newbieID(last->stepForLogin);
    callback(Json{{"reason", 1}});
    return true;
  }
  const int next = newbieID() + 1;
  const std::optional<int> reached = stepReachedBy(api, next);
  // An empty result also differs from next. Such a request is dropped without a call of its
  // callback.
  if (!wait && reached != next) return true;  // regular polling needs no answer
  if (!reached) {
    callback(oldAnswer(api, next));
    return true;
  }
  // Must come before applySteps, since ReplaceJson derives the equipment ids from the career.
  if (api == "Copy.getaward") career(as<int>(parms["id"], career()));
  logInfo("api: " + api + "  newbieID: " + text(*reached));
  // Saved before the callback runs, so a request sent from inside it already starts from the new
  // step.
  newbieID(*reached);
  callback(applySteps(next, *reached));
  if (newbieEnd()) endTutorial();
  return true;
}

static const AtReentry anotherLogin{[] { serving = NewBieNoServer::firstTrueLogin = false; }};
static const Answer answersRequests[]{
    {answeredOffline, NewBieNoServer::OnApi},
    {replacedByTutorial, NewBieNoServer::OnStartApiBefore},
};
