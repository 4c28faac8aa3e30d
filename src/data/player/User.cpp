/*
 * Applies the server's replies to the player's account and works out a few values from it.
 * SetData() walks the members in the order of the description below and looks each key up in the
 * reply, so the reply's own order has no effect. A key with an entry in UserKey::rules goes to
 * that rule, which stores the value and may raise an event at once; other keys are just filled.
 * The names of changed values are collected on the way and announced together at the end.
 */
#include "data/player/User.h"

#include <algorithm>
#include <map>

#include "data/GameConfig.h"
#include "data/heroes/PetPort.h"
#include "data/player/UserPort.h"
#include "services/Singleton.h"

static bool readSplit(std::vector<std::string>& to, const Json& from) {  // keeps empty pieces
  if (!from.plain()) return false;
  to = splitAll(from.text(), ",");
  return true;
}

// The keys of a reply are applied in this order. Fields that a reply never fills have an empty key.
DESCRIBE("User", User, void, uid, name, lv, exp, avatar, roleId, town_roleID, action, actionTime, timeLogin, createtime, teachID, fight,
         fightlv, spar, gold, shovel, isRelicsMsg, goldenNum, vip, spartotal, chargenum, totalCharge, first_charge_statue, numAddAction,
         (shareNum, readSplit), actionDay, killDragonNum, waveNum, shareCity, (formation, readSplit), adventureFormation, nanManFormation,
         teamWarFormation, challengeFormation, rankingFormation, rewardFormation, tiantiFormation, towerFormation, equipTowerFormation1,
         equipTowerFormation2, equipTowerFormation3, (heavenboxformation, "heavenboxFormation"), (dartformation, "dartFormation"),
         mazeFormation, oreFormation, huntFormation, honor, forgeSk, gift, lively, badge, consCoin, teamCoin, equipcoin, consDis, cristal,
         jade, stone, wood, ironore, iron, idolbadge, town, getFirst, oldLv, tid, (weakIDString, "weakID"), firstCall, skillCount,
         skillCountET, buySkillTime, maidNum, touchNum, headoffNum, highNum, conNum, buyHeadoff, food, skillNum2, flower, social,
         flowerRank, mid, reds, strength, strength2, plv, gid, hitBoss, factor, soul, soulTime, overSoul, saveSoul, love, lostTips, pos,
         godOriginLv, godOriginExp, reiki, actGet, actGetTime, plotid, exitTime, flock, sevenGet, point, setmid, wishLv, wishTimes,
         wishFreeTime, haverole, pumpScore, dramaNum, ticket, chip, rankingIcon, country, ChoFurnNum, tower_hpnum, tower_revivalnum,
         technology, technologyScrap, thumbs, stagenum, winNum, comNum, creditScore, (adventureFormation_AID, ""),
         (heavenboxFormation_AID, ""), (phid_adventureFormation, ""), (phid_nanManFormation, ""), (phid_teamWarFormation, ""),
         (phid_challengeFormation, ""), (phid_rankingFormation, ""), (phid_rewardFormation, ""), (phid_tiantiFormation, ""),
         (phid_towerFormation, ""), (phid_equipTowerFormation1, ""), (phid_equipTowerFormation2, ""), (phid_equipTowerFormation3, ""),
         (phid_oreFormation, ""), (phid_huntFormation, ""), (phid_heavenboxformation, ""), (phid_dartformation, ""),
         (phid_mazeFormation, ""), (pet, ""), (ride, ""), (dress, ""), (equip, ""), (awardMailDaily, ""), (pkid, ""), (validityFund, ""),
         (skillNum, ""), (allwin1, ""), (allwin3, ""), (coinLeaveTime, ""), (free4wave, ""), (firstLoginDay, ""), IsFirstCharg, ListReds,
         CreateDay, SetData);

Question<void()> initLoadTip;
Question<int(int id)> weakSteps;
Question<bool(int id, int step)> weakCanRun;

// The count is limited to the guide's number of steps: with 4 steps, 9 becomes 4 and 2 stays 2. -1
// has to be tested first, as std::min would keep it.
WeakTip_VoSave::WeakTip_VoSave(int id, int count) : id(id), numMax(weakSteps(id)) {
  numCur = count == -1 ? numMax : std::min(count, numMax);
}
bool WeakTip_VoSave::CandStep(int step) const { return weakCanRun(id, step); }

// A key of a reply, and what it does besides filling a field.
struct UserKey {
  User& user;
  const Member& member;
  const Json& value;
  std::vector<std::string>& changes;  // announced at the end

  // Wraps the one value in an object under its key, so that the general fill() can read it while
  // the other fields wait for their turn.
  void fill() const { ::fill(user, Json::members({{std::string(member.key), value}})); }
  // The field written out as text, which lets fillAndReport() compare old and new whatever the
  // field's type.
  std::string now() const { return member.kind->write(*member.kind, member.in(&user)).text(); }
  void fillAndReport() const {
    const std::string old = now();
    fill();
    if (now() != old) changes.emplace_back(member.key);
  }

  // Ignores amounts that are sent as text.
  void money() const {
    if (value.kind() == Json::int32 || value.kind() == Json::int64) fillAndReport();
  }

  // "2#1101,0,0,0" is a line-up in phalanx 2. Without a number it is in phalanx 1.
  void lineup(std::string User::*line, std::string User::*phalanx, const std::string& from) const {
    const size_t mark = from.find('#');
    const std::vector<std::string> parts = split(from, '#');
    // Without '#' the whole text is the line-up. "2#" has only one part, so the phalanx is 2 and
    // the line-up is empty.
    user.*phalanx = mark == std::string::npos || parts.empty() ? "1" : parts[0];
    user.*line = mark == std::string::npos ? from : parts.size() > 1 ? parts[1] : "";
  }
  // The two fields are template arguments because a Rule is a plain function pointer and can't
  // carry them as state.
  template <std::string User::*line, std::string User::*phalanx> static void lineup(const UserKey& key) {
    key.lineup(line, phalanx, key.value.text());
  }

  using Rule = void (*)(const UserKey& key);
  static const std::map<std::string_view, Rule> rules;
};

// An entry replaces the plain fill, so it must store the value itself. OnSparChange, OnRMBNew and
// OnMissionDailyNew are raised whenever their key arrives, even with an unchanged value. In the
// first load the rules run inside User's constructor, before UserPort::data is set, so
// loadedPlayer() is still null. The table is a member of UserKey, a friend of User, because the
// rule for "reds" needs the private listReds.
const std::map<std::string_view, UserKey::Rule> UserKey::rules = {
    {"lv",
     [](const UserKey& key) {
       const int old = key.user.lv;
       key.fill();
       // Listeners see the new level but still the old exp, which comes later in the order.
       if (key.user.lv != old) key.user.OnLvChange();
       initLoadTip();
     }},
    {"town_roleID",
     [](const UserKey& key) {
       key.fill();
       // RoleTown() remembers its hero. Dropping it once the new id is stored makes the next call
       // look the hero up again.
       if (const Ref<UserPort> service = port<UserPort>()) service->ForgetRoleTown();
     }},
    {"spar", [](const UserKey& key) { key.money(), key.user.OnSparChange(); }},
    {"gold", [](const UserKey& key) { key.money(); }},
    {"vip", [](const UserKey& key) { key.fill(), key.changes.emplace_back("vip"); }},
    {"spartotal", [](const UserKey& key) { key.fill(), key.user.OnRMBNew(); }},
    {"totalCharge", [](const UserKey& key) { key.fillAndReport(); }},
    {"getFirst", [](const UserKey& key) { key.fillAndReport(); }},
    {"chip", [](const UserKey& key) { key.fillAndReport(); }},
    {"rankingIcon", [](const UserKey& key) { key.fillAndReport(); }},
    {"lively", [](const UserKey& key) { key.fill(), key.user.OnMissionDailyNew(); }},

    {"adventureFormation",
     [](const UserKey& key) {
       User_pet::UpdateUserFightPower();
       std::string line = key.value.text();
       if (line != key.user.adventureFormation) key.changes.emplace_back("formation");
       // Only a text without a phalanx is cut at '|': "1101,0,0,0|5,6" gives the line-up
       // "1101,0,0,0" and "5,6" for adventureFormation_AID, which becomes "0,0" when nothing
       // follows. With a '#', adventureFormation_AID keeps its value.
       if (line.find('#') == std::string::npos) {
         const std::vector<std::string> parts = split(line, '|');
         key.user.adventureFormation_AID = parts.size() > 1 ? parts[1] : "0,0";
         line = parts.empty() ? "" : parts[0];
       }
       key.lineup(&User::adventureFormation, &User::phid_adventureFormation, line);
     }},
    {"heavenboxFormation",
     [](const UserKey& key) {
       if (key.value.text() != key.user.heavenboxformation) key.changes.emplace_back("formation");
       std::string line = splitAll(key.value.text(), "|")[0];
       // Extends three slots to five. "2#1101,1102,0" also has three pieces between its commas and
       // becomes "2#1101,1102,0,0,0".
       if (split(line).size() == 3) line += ",0,0";
       key.lineup(&User::heavenboxformation, &User::phid_heavenboxformation, line);
     }},
    {"challengeFormation",
     [](const UserKey& key) {
       User_pet::UpdateLadderFightPower();
       lineup<&User::challengeFormation, &User::phid_challengeFormation>(key);
     }},
    {"towerFormation", [](const UserKey& key) { User_pet::UpdateTowerFightPower(), key.fillAndReport(); }},
    {"dartFormation",
     [](const UserKey& key) { User_pet::UpdateDartFightPower(), lineup<&User::dartformation, &User::phid_dartformation>(key); }},
    {"mazeFormation",
     [](const UserKey& key) {
       User_pet::UpdateDartFightPower();
       key.lineup(&User::mazeFormation, &User::phid_mazeFormation, key.value.text().empty() ? "0,0,0,0,0" : key.value.text());
     }},
    {"nanManFormation", lineup<&User::nanManFormation, &User::phid_nanManFormation>},
    {"rewardFormation", lineup<&User::rewardFormation, &User::phid_rewardFormation>},
    {"equipTowerFormation1", lineup<&User::equipTowerFormation1, &User::phid_equipTowerFormation1>},
    {"equipTowerFormation2", lineup<&User::equipTowerFormation2, &User::phid_equipTowerFormation2>},
    {"equipTowerFormation3", lineup<&User::equipTowerFormation3, &User::phid_equipTowerFormation3>},
    {"huntFormation", lineup<&User::huntFormation, &User::phid_huntFormation>},

    {"weakID",
     [](const UserKey& key) {
       key.fill();
       if (key.user.weakIDString.empty() || key.user.weakIDString == "-1") return;
       key.user.WeakArr.clear();
       for (const std::string& entry : split(key.user.weakIDString)) {
         // "3:2,7" gives guide 3 a count of 2 and guide 7 a count of 0, which weakID() passes
         // over. An entry with id 0 is skipped.
         const std::vector<std::string> parts = split(entry, ':');
         if (const int id = parts.empty() ? 0 : as<int>(parts[0]))
           key.user.WeakArr.emplace_back(id, parts.size() > 1 ? as<int>(parts[1]) : 0);
       }
     }},
    {"reds",
     [](const UserKey& key) {
       const std::string old = key.user.reds;
       key.fill();
       // The list remembered from the old text has to go before ListReds() is called for the
       // event, or the listeners would get the old ids.
       key.user.listReds.drop();
       if (key.user.reds != old) key.user.OnRedNew(key.user.ListReds());
     }},
    {"plv",
     [](const UserKey& key) {
       key.fill();
       if (const Ref<PetPort> heroes = port<PetPort>()) heroes->AddKeyWord("sciencePerson", 1);
       key.user.onPlvNew(key.user.plv);
     }},
};

void User::SetData(const Json& json) {
  std::vector<std::string> changes;
  for (const Member& member : Described<User>::type->members()) {
    const Json* value = member.kind && !member.key.empty() ? json.find(member.key) : nullptr;
    if (value) {
      const UserKey key{*this, member, *value, changes};
      const auto rule = UserKey::rules.find(member.key);
      rule == UserKey::rules.end() ? key.fill() : rule->second(key);
    }
    // Stands outside the test for a value, so it runs even if the reply has no exitTime. actGet
    // and actGetTime come earlier in the order, so both have been applied by now and one event
    // covers them.
    if (member.key == "exitTime" && (json.has("actGet") || json.has("actGetTime"))) OnActionGetNew(actGet, actGetTime);
  }
  // Raised last, so its listeners see the whole reply applied.
  if (!changes.empty()) OnDataChange(changes);
}

// --- derived values

int User::CreateDay() const {
  constexpr int64_t day = 86400;
  // Counts calendar days in the zone of TIMEZONE, not spans of 24 hours. With TIMEZONE 8 and
  // createtime 57000, made is 85800 and its day began at 0. At server time 57700 the local time is
  // 86500, which divided by 86400 gives 1, so this is already day 2.
  const int64_t ahead = int64_t(GameConfig::TIMEZONE) * 3600, made = createtime + ahead;
  return int((Singleton::curServerTime() + ahead - made / day * day) / day) + 1;
}

int64_t User::Count(std::string_view codeType) const {
  // Fields that aren't currencies.
  static constexpr std::string_view uncounted[] = {
      "uid",      "name",      "lv",          "exp",       "roleId",     "town_roleID",   "pet",          "ride",
      "dress",    "equip",     "avatar",      "action",    "actionTime", "coinLeaveTime", "timeLogin",    "createtime",
      "teamCoin", "equipcoin", "consDis",     "cristal",   "gift",       "lively",        "isRelicsMsg",  "reiki",
      "teachID",  "fight",     "fightlv",     "actionDay", "free4wave",  "mid",           "thumbs",       "stagenum",
      "winNum",   "comNum",    "creditScore", "allwin1",   "allwin3",    "pkid",          "firstLoginDay"};
  const Member* member = Described<User>::type->member(codeType);
  if (!member || std::ranges::count(uncounted, codeType)) return 0;
  // The description also holds methods. For the name of one, its result is converted; call() takes
  // a User that isn't const, hence the cast.
  if (member->operation) return as<int64_t>(member->call(const_cast<User&>(*this)));
  // Written to Json first, so that one conversion serves fields of different types. A field
  // missing from the list above is counted as an amount.
  return as<int64_t>(member->kind->write(*member->kind, member->in(this)));
}
