/*
 * Takes in the server's messages on world bosses and keeps them as records for the pages and the
 * fights. PORT binds each numbered message to a handler, which reads the JSON into fields of the
 * port. Most handlers ignore null and so keep what is known, but LoadUser makes a blank entry from
 * it. The boss of the day is looked up in the boss table, so that table has to arrive before the
 * boss's id.
 */
#include "features/worldboss/Port_WorldBoss.h"

#include "data/player/UserPort.h"
#include "data/stages/search.h"
#include "engine/core/answer.h"
#include "engine/io/prefs.h"
#include "features/stages/trials/hub.h"
#include "framework/PortLine.h"

using namespace worldboss;

DESCRIBE("zelq.ui.port.worldboss.WorldBossDif", WorldBossDif, void, id, dif, add, sub, awards, awardsFirst);
DESCRIBE("zelq.ui.port.worldboss.WorldBossTD", WorldBossTD, void, id, bg, te, info, maxDif, difPass);
DESCRIBE("zelq.ui.port.worldboss.WorldBossRank", WorldBossRank, void, id, uid, fid, (rankNum, "rank"), total, times, invite, invite2, asked,
         mates);
DESCRIBE("zelq.ui.port.worldboss.Port_WorldBoss", Port_WorldBoss, void, GetBase_worldboss, GetBase_worldboss_award, LoadLog, LoadUser, Load,
         LoadV2, LoadInviteLog, LoadBossToday);
PORT(Port_WorldBoss, {177, "base_worldboss", "GetBase_worldboss"}, {178, "base_worldboss_award", "GetBase_worldboss_award"},
     {179, "user_worldboss", "LoadLog"}, {180, "user_worldboss_ranking", "LoadUser"}, {181, "user_worldboss_ranking_list", "Load"},
     {182, "wb_open", "LoadV2"}, {183, "user_worldboss_invite", "LoadInviteLog"}, {184, "user_worldboss_boss", "LoadBossToday"});

// The port is fetched only when the question is asked, not while static objects are being set up.
static const Answer tellsHubOfFights{story::worldBossAttemptsLeft, [] { return bosses()->fightsLeft(); }};

// --- records

static void addFactors(List<WBCareerVo>& all, const std::string& document, bool isUp) {
  // Text that isn't a JSON object, such as an empty one, adds no factors and is never parsed.
  if (!document.starts_with('{')) return;
  const Json factors = Json::parse(document);
  for (const auto& [career, factor] : factors.members()) {
    const auto entry = make<WBCareerVo>();
    // The career is the member's key: {"2": 1.5} gives career 2 with the value 1.5.
    entry->career = as<int>(Json(career));
    entry->IsUp = isUp;
    entry->value = as<float>(factor);
    all.add(entry);
  }
}

void WorldBossDif::afterRead(const Json&) {
  // Without this, reading into the same record again would double the factors.
  wBCareerVos.clear();
  addFactors(wBCareerVos, add, true);
  addFactors(wBCareerVos, sub, false);
}

template <class T> static List<T> recordsIn(const Json& json) {
  List<T> all;
  if (json.isArray())
    for (const Json& each : json.items()) all.add(makeFrom<T>(each));
  return all;
}

void WorldBossTD::afterRead(const Json& from) {
  // A message without "dif" keeps the difficulties that are already known.
  if (from.has("dif")) ListDif = recordsIn<WorldBossDif>(from["dif"]);
}

// Puts the player's name first and the helpers' names in the order of fid. With fid "12,34", the
// name of person 34 goes to name[2]. Helpers beyond the second have no slot.
static void takeNames(WorldBossRank& entry, const Json& people) {
  const std::vector<std::string> helpers = split(entry.fid);
  for (const Json& person : people.items()) {
    const std::string name = as<std::string>(person["name"]);
    if (as<int>(person["uid"]) == entry.uid) {
      entry.name[0] = name;
      entry.lv = as<int>(person["lv"]);
      entry.roleId = as<int>(person["roleId"]);
      continue;
    }
    for (size_t place = 0; place < std::min(helpers.size(), entry.name.size() - 1); ++place)
      if (helpers[place] == person["uid"].text()) entry.name[place + 1] = name;
  }
}

Ref<WorldBossRank> WorldBossRank::from(const Json& json, int defaultRank) {
  const auto entry = make<WorldBossRank>();
  // Set before fill, so that a rank in the JSON replaces it.
  entry->rankNum = defaultRank;
  fill(*entry, json);
  // Needs uid and fid, which fill has just read.
  takeNames(*entry, json["friend"]);
  if (!json.has("hurt")) return entry;
  // The total includes the helpers' damage, so the player's own is what remains: a total of 100
  // with helpers at 20 and 30 gives 50, 20, 30.
  entry->hurt = {entry->total};
  for (const int helped : listOf<int>(json["hurt"])) {
    entry->hurt.push_back(helped);
    entry->hurt[0] -= helped;
  }
  return entry;
}

// --- the boss of the day

void Port_WorldBoss::GetBase_worldboss(const Json& json) {
  if (!json.isNull()) ListBaseWorldboss = recordsIn<Base_worldboss>(json);
}

void Port_WorldBoss::GetBase_worldboss_award(const Json& json) {
  if (!json.isNull()) ListBaseWorldbossAward = recordsIn<Base_worldboss_award>(json);
}

void Port_WorldBoss::LoadBossToday(const Json& bossId) {
  if (bossId.isNull()) return;
  // If no boss has this id, the result is null and knowsToday() is false.
  baseWorldbossToday = firstWhere(ListBaseWorldboss, [&](const Base_worldboss& boss) { return boss.id == as<int>(bossId); });
}

void Port_WorldBoss::Load(const Json& json) {
  if (json.isNull()) return;
  queueNotSort.clear();
  // An entry without a rank gets its place in the list, counted from 1.
  if (json.isArray())
    for (const Json& entry : json.items()) queueNotSort.add(WorldBossRank::from(entry, int(queueNotSort.size()) + 1));
}

void Port_WorldBoss::LoadUser(const Json& json) {
  // For null, a blank entry with the player's own data takes its place. knowsToday() can then
  // hold, with no fights used so far.
  if (!json.isNull()) return void(userWorldBossRank = WorldBossRank::from(json, 1));
  const Ref<WorldBossRank> own = userWorldBossRank = make<WorldBossRank>();
  own->id = 1;
  own->rankNum = WorldBossRank::unknown;
  own->uid = loadedPlayer()->uid;
  own->lv = loadedPlayer()->lv;
  own->roleId = loadedPlayer()->roleId;
}

void Port_WorldBoss::LoadLog(const Json& json) {
  if (json.isNull()) return;
  // Leaves out the fights that were the player's own.
  queueNotSortLog = allWhere(recordsIn<User_worldboss>(json), [](const User_worldboss& fight) { return fight.fid != loadedPlayer()->uid; });
}

void Port_WorldBoss::LoadInviteLog(const Json& json) {
  if (!json.isNull()) queueNotSortInviteLog = recordsIn<User_worldboss_invite>(json);
}

// --- the challenge

void Port_WorldBoss::LoadV2(const Json& json) {
  // A message may carry only some of the fields; the others keep their values.
  for (const auto& [key, field] : {std::pair{"teCd", &teCd}, {"num", &num}, {"maxNum", &maxNum}, {"et", &et}})
    if (json.has(key)) read(json[key], *field);
  if (json.has("info")) info = json["info"].text();
  if (!json["tabs"].isArray()) return;
  for (const Json& told : json["tabs"].items()) {
    // Known bosses are updated in place, and new ids are added at the end.
    Ref<WorldBossTD> tab = firstWhere(queueTD, [&](const WorldBossTD& known) { return known.id == as<int>(told["id"]); });
    if (!tab) {
      queueTD.add(tab = make<WorldBossTD>());
      // fill doesn't read infoTime, as it isn't among the described fields. It is taken once, when
      // the boss is first seen.
      tab->infoTime = as<std::string>(told["infoTime"]);
    }
    fill(*tab, told);
  }
}

void Port_WorldBoss::Save2Local(const std::string& name, const std::string& data, int uid) {
  // Player 7 and the name "a" give the key "7{a}". While no player is loaded, -1 itself goes into
  // the key.
  prefs().set(text(uid == -1 && loadedPlayer() ? loadedPlayer()->uid : uid) + "{" + name + "}", data);
}
