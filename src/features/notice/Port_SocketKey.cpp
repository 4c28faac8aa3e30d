/*
 * Routes what the server sends unasked to the part of the game concerned. SendUser() looks the
 * kind up in a table, whose handlers pass pieces of the push to ports by name, send a request
 * back, light a red dot or show a message. LoadOthsHofix() does similar work for ordinary replies,
 * picking out a few optional fields. The class keeps no state: results land in the player's record
 * or in other ports, so a push can be handled without any view being open.
 */
#include "features/notice/Port_SocketKey.h"

#include "data/player/UserPort.h"
#include "framework/PortLine.h"
#include "framework/TimeManager.h"
#include "net/api.h"
#include "net/ports.h"
#include "platform/OrvelUtil.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/tips/TipPort.h"

DESCRIBE("Port_SocketKey", Port_SocketKey, void, SendUser, LoadOthsHofix);
PORT(Port_SocketKey);

// The status is set before the redraw, so that the dot at `path` is drawn from the new value.
static void light(int type, const char* path) {
  if (redV2()) redV2()->SetServerIDStatus(type);
  updateRed(path);
}
// The push serves as the request: its "api" field names the method and the whole push goes along
// as the parameters.
static void call(const Json& push) {
  // Works out the flag now and captures it by value, because `push` is a reference that may be
  // gone when the reply comes.
  const auto redraw = [all = push["api"] == "RedsNew.returnRed"] {
    if (all) updateRed("root");
  };
  api(forever(), push["api"].text().c_str(), push, redraw, false);  // no spinner: the server asked for this, not the player
}
// Asks the server for the red dots, as other players may have turned some on or off.
static void askDots(const Json&) { call({{"api", "RedsNew.returnRed"}}); }

// Shows why the game has to end. A fight is paused, so that it can't be lost while the player reads.
static void leave(const std::string& why) {
  if (isLoadFight()) TimeManager::GamePause(true);
  // Quitting hangs on the message's callback instead of following at once, which would take the
  // text away unread.
  tip()->ViewSysErr(why, {forever(), [] { OrvelUtil::Quit(); }});
}

namespace {
// `run` does nothing if the port for this kind isn't there.
struct PushKind {
  std::string_view kind;
  // A plain function pointer, which lambdas without captures convert to. That lets the table be
  // constexpr, so a handler can't capture anything and gets all it needs from `push`.
  void (*run)(const Json& push);
};
}  // namespace
// A new kind needs just a row here. Rows that test has() first ignore a push without that field,
// while the others hand on whatever the lookup yields.
static constexpr PushKind kinds[] = {
    {"Chat",
     [](const Json& push) {
       if (push.has("ChatType")) tellPort("Port_chat.Received", {push["ChatType"], push});
     }},
    {"api", call},
    {"SocialApply", askDots},
    {"Mail_Get_Red", [](const Json&) { light(RedNodeType::Mail, "root/mail"); }},
    {"PlanSevenAct", [](const Json&) { light(RedNodeType::Plan, "root/plan"); }},
    {"Guild_Apply_Red",
     [](const Json& push) {
       tellPort("Port_Guild.SetHaveMemberApply", {false});  // the applicants may be gone
       askDots(push);
     }},
    {"GuildNews",
     [](const Json& push) {
       tellPort("Port_Guild.LoadUserGuild", {push["user_guild"]});
       askDots(push);  // another member may have earned something for the player
     }},
    {"WorldBossHelp", askDots},
    {"Maze", [](const Json& push) { tellPort("Port_Maze.TipMazeFightLost", {push}); }},
    {"flower999", [](const Json& push) { tellPort("SocialBLL.CreateFlower999Tip", {push}); }},
    {"remindBoss", [](const Json& push) { tellPort("UserPort.Load", {push["updateUser"]}); }},
    {"ChargeGiftLv", [](const Json& push) { tellPort("Port_HandBuy.SetNeedSee", {push}); }},
    {"randomReward",
     [](const Json& push) {
       // A "show" of 1 opens it and another value shuts it. A push without "show" leaves the state
       // as it is.
       if (push.has("show")) tellPort("Port_Activity.SetRandomRewardOpen", {push["show"] == 1});
     }},
    {"syserr", [](const Json& push) { leave(push["syserr"].text()); }},
    {"appQuit", [](const Json& push) { leave(push["info"].text()); }},
    {"unline", [](const Json& push) { leave(push["info"].text()); }},
    {"msg", [](const Json& push) { tip()->ViewSysErr(push["info"].text()); }},
    {"Notable",
     [](const Json& push) {
       if (push.has("activeCodeInfo")) tellPort("NotePort.AddNote", {push["activeCodeInfo"]});
     }},
    {"radioNotable", [](const Json& push) { tellPort("NotePort.Load", {push["notes"]}); }},
    {"Wheel",
     [](const Json& push) {
       tellPort("Port_ActivityYY.planLuckGameLog.InsertData", {push["wheel_log"], true, "ALL"});
     }},
    {"evict", [](const Json&) { tellPort("Port_Guild.LoadOutGuild", {Json()}); }},
    {"GuildFight", [](const Json& push) { tellPort("Port_GuildFight.LoadRadioData", {push}); }},
    {"inviteGuildFight", [](const Json& push) { tellPort("Port_GuildFight.InviteGuildFight", {push}); }},
    {"user_complain", [](const Json& push) { tellPort("UserPort.SetJinYanData", {push["user_complain"]}); }},
};

void Port_SocketKey::SendUser(const std::string& kind, const Json& push) {
  // A kind without a row is passed over silently, so the server may send kinds that this client
  // doesn't know.
  for (const PushKind& each : kinds)
    if (each.kind == kind) each.run(push);
}

void Port_SocketKey::LoadOthsHofix(const Json& reply) {
  const Ref<User> user = loadedPlayer();
  // The fund's fields go straight into the player's record, so this part is skipped until a player
  // is loaded. The parts below go through ports and don't depend on it.
  if (const Json* fund = reply.find("monthlyFundInit"); fund && user) {
    read((*fund)["awardMailDaily"], user->awardMailDaily);
    read((*fund)["validityFund"], user->validityFund);
    user->free4wave = as<int>((*fund)["free4wave"]);
  }
  if (const Json* ban = reply.find("user_complain")) tellPort("UserPort.SetJinYanData", {*ban});
  // Either number may be missing. A null is not passed on, so the port keeps the number it has
  // instead of getting an empty one.
  for (const auto& [key, to] : {std::pair("buyNum", "PortBiography.buActionNum"), {"buyMax", "PortBiography.buyMax"}})
    if (const Json& value = reply["biography"][key]; !value.isNull()) tellPort(to, {value});
}
