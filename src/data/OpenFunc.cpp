/*
 * Decides whether a function or view of the game is open to the player, and can tell the player
 * why it isn't. For a function the server's switch comes first; without one, its row in
 * base_openfunc asks for a level or VIP level, a stage or a main mission. A view is first mapped
 * to a function by functionOf, or else to the row with its name, and then takes the same path
 * through IsOpenRow. The switches are shared state: each SetServerOpenFunc replaces them all.
 */
#include "data/OpenFunc.h"

#include <algorithm>

#include "data/GameConfig.h"
#include "data/ViewSys.h"
#include "data/missions.h"
#include "data/player/UserPort.h"
#include "engine/core/log.h"
#include "engine/io/prefs.h"
#include "framework/DataPort.h"
#include "framework/PortLine.h"
#include "services/Language.h"

DESCRIBE("base_openfunc", Base_openFunc, void, id, typeID, name, name2, openType, mid, lv, vipLv, teachstep, sort, (tipColumn, "tip"),
         (tipNextColumn, "tipNext"), (weakTipColumn, "weakTip"), beforState, noShowBtn, enterType, tipico, lockico, tweenTo, within,
         viewName, ico, info);
DESCRIBE("OpenFunc", OpenFunc, void, SetServerOpenFunc);
PORT(OpenFunc, {8, "openfunc", "SetServerOpenFunc"});
static const AtReentry forgetSwitches{[] {  // the server sent them for the previous player
  if (port<OpenFunc>()) port<OpenFunc>()->SetServerOpenFunc({});
}};

Question<bool(int, bool)> stageOpens([](int, bool) { return true; });
Question<bool(int)> stagePassed([](int) { return true; });
Question<std::string(int, bool)> stageOpenTip;
Question<bool(const std::string&, bool)> exerciseOpen([](const std::string&, bool) { return true; });
Question<bool()> noticesThere([] { return true; }), firstChargeOffered, signMonthRuns;

enum { byLevel = 1, byStage = 4 };  // openType; all others depend on main missions
// closed is 0 and open is 1. isOpenServer returns -1 if the server has sent no switch, and then
// the row decides.
enum { closed, open };              // the server's switches
// A row with this level isn't meant to be reached by level: Explain then names only the VIP level,
// and IsOpenRow refuses without a message.
constexpr int noLevel = 999;

// Returns false in both cases, so a caller can explain and refuse in one return statement.
static bool refuse(bool tell, const std::string& why) {
  if (tell) ViewSys(why);
  return false;
}

static Ref<Base_mission> missionNamed(int mid) {
  static const Table<Base_mission> missions{"base_mission"};
  return missions.find(mid);
}

// Returns 3 while the condition in noShowBtn isn't met, else the row's beforState. Only one
// condition counts, in the order mid, lv, cid. With {"lv": 30} a player of level 20 gets 3, and
// one of level 30 gets beforState. The lv condition needs a loaded player.
int Base_openFunc::BeforStatus() const {
  const Json when = noShowBtn.starts_with('{') ? Json::parse(noShowBtn) : Json();
  const auto lacks = [&](const char* key, bool (*has)(int)) {
    const int needed = as<int>(when[key], -1);
    return needed != -1 && !has(needed);
  };
  const bool hidden = when.has("mid")  ? lacks("mid", [](int mid) { return port<UserPort>()->HasMid(3, mid); })
                      : when.has("lv") ? lacks("lv", [](int lv) { return loadedPlayer()->lv >= lv; })
                                       : lacks("cid", [](int cid) { return stagePassed(cid); });
  return hidden ? 3 : beforState;
}

// A switch from the server, open or closed, turns the column's value into 0.
int Base_openFunc::unlessServer(int column) const { return OpenFunc::isOpenServer(typeID) == -1 ? column : 0; }

std::string Base_openFunc::OpenInfoTipMain() const {
  if (!openType || !mid) return lv > 0 ? say("Open/atLevel", lv) : "";
  if (openType == byStage) return stageOpenTip(mid, false);
  return missionNamed(mid) ? say("Open/withMission", lv) : "";
}
// Differs from OpenInfoTipMain in that it names the mission and passes true to stageOpenTip.
// Without an openType or mid only the level can be told, and a level of 0 gives an empty text.
std::string Base_openFunc::OpenInfoTip() const {
  if (!openType || !mid) return lv > 0 ? say("Open/atLevel", lv) : "";
  if (openType == byStage) return stageOpenTip(mid, true);
  const Ref<Base_mission> mission = missionNamed(mid);
  return mission ? say(openType == 2 ? "Open/whenTaken" : "Open/whenFinished", text(lv) + mission->name) : "";
}

Ref<Base_openFunc> OpenFunc::GetBaseListTypeID(int tid) {
  return baseList.first([tid](const Base_openFunc& row) { return row.typeID == tid; });
}

// Takes one object, {"101": 1}, or a list of them, [{"101": 1}, {"121": 0}]. If a type comes
// twice, the last value wins. An empty reply removes all switches, which is how they are forgotten
// at reentry.
void OpenFunc::SetServerOpenFunc(const Json& switches) {
  listServerOpenFunc.clear();
  const auto take = [](const Json& some) {
    for (const auto& [type, on] : some.members()) listServerOpenFunc[as<int>(Json(type))] = as<int>(on);
  };
  take(switches);
  for (const Json& some : switches.items()) take(some);
}
int OpenFunc::isOpenServer(int typeID) {
  const auto found = listServerOpenFunc.find(typeID);
  return found == listServerOpenFunc.end() ? -1 : found->second;
}

// Level or VIP level is enough: with lv 30 and vipLv 3, a player of level 10 and VIP 3 passes. A
// vipLv of 0 means that VIP doesn't help.
static bool reached(const Base_openFunc& row, const User& player) { return player.lv >= row.lv || (row.vipLv && player.vip >= row.vipLv); }

static bool opens(const Base_openFunc& row, const User& player) {
  if (row.openType == byLevel) return reached(row, player);
  if (row.openType == byStage) return stageOpens(row.mid, false);
  return port<UserPort>()->IsMissionOpenFun(row.openType, row.mid, false);
}

// Answers without telling the player anything. needs is cleared first and filled only when the row
// gets to decide, so it stays empty for a function that the server has switched. No player means
// closed; no row means open.
bool OpenFunc::IsOpen(int type, Needs* needs) {
  if (needs) *needs = {};
  const Ref<User> player = loadedPlayer();
  if (!player || isOpenServer(type) == closed) return false;
  if (isOpenServer(type) == open) return true;
  const Ref<Base_openFunc> row = GetBaseListTypeID(type);
  if (!row) return true;
  if (type == int(BtnFuncCellType::h活动公告) && !noticesThere()) return false;
  if (needs) *needs = {row->lv, row->vipLv};
  // Starts as false, so the function counts as closed if the check below doesn't get to its end.
  bool is = false;
  guarded("OpenFunc", [&] { is = opens(*row, *player); });
  return is;
}

// Unlike IsOpen by type, can show the reason, and lets a level row pass while no player is loaded.
// The order matters: the server's switch wins over the stage, mission and level of the row.
bool OpenFunc::IsOpenRow(const Ref<Base_openFunc>& row, bool isOpenTip, const std::string& viewName) {
  if (!row) return true;
  const int server = isOpenServer(row->typeID);
  if (server == closed) return refuse(isOpenTip, say("Open/notYet"));
  if (server == open) return true;
  if (row->openType == byStage) return stageOpens(row->mid, isOpenTip);
  if (row->openType != byLevel) return port<UserPort>()->IsMissionOpenFun(row->openType, row->mid, isOpenTip);
  const Ref<User> player = loadedPlayer();
  if (!player) return true;  // before the login
  if (isOpenTip && player->lv < row->lv) {
    if (row->vipLv && player->vip >= row->vipLv) return true;
    if (row->vipLv) return refuse(true, say("Open/atVipOrLevel", row->vipLv, row->lv));
    return refuse(row->lv != noLevel, say("Open/atLevelTold", row->lv));
  }
  // The caller's view name comes before the row's own, since one row can serve several views:
  // DressUp and FittingRoom both lead to 161.
  return exerciseOpen(viewName.empty() ? row->viewName : viewName, isOpenTip) && reached(*row, *player);
}

// Runs the same checks as IsOpenRow with the tip on, only for their message; their result is
// ignored. A row with just a level says nothing once the player has reached it.
void OpenFunc::Explain(const Base_openFunc& row) {
  if (row.openType == byStage) stageOpens(row.mid, true);
  else if (row.openType != byLevel) port<UserPort>()->IsMissionOpenFun(row.openType, row.mid, true);
  else if (row.vipLv) ViewSys(row.lv == noLevel ? say("Open/atVip", row.vipLv) : say("Open/atVipOrLevel", row.vipLv, row.lv));
  else if (loadedPlayer() && loadedPlayer()->lv < row.lv) ViewSys(say("Open/atLevelTold", row.lv));
}

// --- opening by view

// Returns, as text, the data with which a view is opened. If the data is a record, returns this field of it.
static std::string word(const Any& data, const char* field) {
  // Plain data is returned as it is, whatever the field: ExchangeTab opened with the text ladder
  // matches the typeOpen entry. Other JSON without an object gives an empty text.
  if (!data.object) return data.json.plain() ? data.json.text() : "";
  const Type* type = Type::of(*data.object);
  if (!type) logError(std::string("a view is opened with what isn't described, so nobody can read its ") + field);
  const Member* member = type ? type->member(field) : nullptr;
  // Reads the field through the type's description, so it works only for types and fields that are
  // described. An unknown field gives an empty text, which matches no entry that asks for a word.
  return member && member->kind ? member->kind->write(*member->kind, member->in(type->from(data.object.get()))).text() : "";
}

// Not 0, so IsOpen doesn't go on to search by name. As long as no row has typeID -1, IsOpenRow
// gets no row and returns true.
constexpr int none = -1;  // open for everybody

// Returns the function that a view belongs to; 0: the row with the view's name decides.
static int functionOf(const std::string& viewName, const Any& data) {
  struct Special {
    std::string_view view;
    const char* field;
    std::string_view word;
    int type;
  };
  // The first match wins, so a view's entry without a field must come after its entries with one:
  // Mission gives 211 for missionDaily, 212 for missionAchieve and 201 for anything else. Entries
  // without a view name are for records passed without a name.
  static constexpr Special specials[] = {{"DressUp", "", "", 161},
                                         {"Mission", "openType", "missionDaily", 211},
                                         {"Mission", "openType", "missionAchieve", 212},
                                         {"Mission", "", "", 201},
                                         {"HeroStar", "", "", 231},
                                         {"GoldPointing", "", "", 101},
                                         {"Hunting", "", "", 1045},
                                         {"", "typePass", "2", 461},
                                         {"", "partType", "2", 461},
                                         {"GuildTownUI", "", "", 241},
                                         {"RideDressUpV2", "", "", 221},
                                         {"Activity", "", "", 401},
                                         {"TipFlowerRanking", "", "", 281},
                                         {"ExchangeTab", "typeOpen", "ladder", 441},
                                         {"ExchangeTab", "typeOpen", "guild", 261},
                                         {"ExchangeTab", "typeOpen", "ranking", 591},
                                         {"ExchangeTab", "typeOpen", "equiptower", 442},
                                         {"ExchangeTab", "typeOpen", "team", 521},
                                         {"ExchangeTab", "typeOpen", "hunt", 1045},
                                         {"ExchangeTab", "", "", 431},
                                         {"HeroUpgradeMainRole", "openType", "8", 141},
                                         {"HeroUpgradeMainRole", "openType", "1", 151},
                                         {"HeroUpgradeMainRole", "", "", 131},
                                         {"Charge", "", "", 121},
                                         {"ActivitySingleSnatch", "", "", 421},
                                         {"EnemyFormation", "", "", 1045},
                                         {"EquipStonesCompose", "", "", 581},
                                         {"EquipsSolveAll", "", "", 1050},
                                         {"FittingRoom", "", "", 161},
                                         {"GuildEnemyList", "", "", 241},
                                         {"IllustratedBook", "", "", 311},
                                         {"Halloffame", "", "", 301},
                                         {"LuckyTurntable", "", "", 421},
                                         {"RaidsV2", "dataType", "2", none}};  // sweeping biography stages
  if (viewName.empty() && !data.object) return 0;
  for (const Special& each : specials)
    if (each.view == viewName && (!*each.field || word(data, each.field) == each.word)) return each.type;
  return 0;
}

// The checks for single views come first, because their conditions aren't in the table. Charge,
// for instance, must be on for the channel and then still pass row 121.
bool OpenFunc::IsOpen(const std::string& viewName, const Any& data, bool isOpenTip) {
  if ((viewName == "FirstRecharge" || viewName == "Charge") && !GameConfig::canCharge()) return refuse(isOpenTip, say("Open/notYet"));
  // Refuses without a message, even if isOpenTip is true.
  if (viewName == "ActivityFirstImpulse" && (!loadedPlayer() || loadedPlayer()->getFirst || !firstChargeOffered())) return false;
  if (viewName == "SignMthPanel" && !(signMonthRuns() && IsOpen(BtnFuncCellType::y运营计划))) return refuse(isOpenTip, say("Open/notYet"));
  if (const int type = functionOf(viewName, data)) return IsOpenRow(GetBaseListTypeID(type), isOpenTip, viewName);
  // An empty name isn't searched, as it would match the first row that has no viewName.
  const Ref<Base_openFunc> row =
      viewName.empty() ? nullptr : baseList.first([&](const Base_openFunc& each) { return each.viewName == viewName; });
  return row ? IsOpenRow(row, isOpenTip, viewName) : exerciseOpen(viewName, isOpenTip);
}

// The player's id is part of the key, so players who share a device keep separate entries; 0
// stands in while no player is loaded.
std::string OpenFunc::announcementKey() { return "WeakTipCopyIDS" + text(loadedPlayer() ? loadedPlayer()->uid : 0); }

// Tells whether a rise in level has opened something to announce. From level 9 to 12, a row with
// lv 10 or 12 counts, and one with lv 9 doesn't. An oldLv of -1 skips this comparison, so only a
// stored text under announcementKey counts. An unchanged level returns false before that text is
// read.
bool OpenFunc::CheckOpenFuncLv(int oldLv) {
  const Ref<User> player = loadedPlayer();
  if (!player || oldLv == player->lv) return false;
  const auto opened = [&](const Base_openFunc& row) {
    return row.openType == byLevel && row.weakTip() == 1 && oldLv < row.lv && row.lv <= player->lv;
  };
  return (oldLv != -1 && baseList.first(opened)) || !prefs().get(announcementKey()).empty();
}
