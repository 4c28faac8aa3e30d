/*
 * Reads guilds, members, applications and logs, and works out what their packed columns mean. The
 * levels and experience of a guild's sciences arrive as two parallel lists in text;
 * ListGuildScience joins them into objects and keeps the result until new data replaces one of the
 * texts. The state of boss awards needs both the guild's record of the bosses' life and the
 * player's own record of awards.
 */
#include "data/guild/User_guild.h"

#include "data/columns.h"
#include "data/guild/boss.h"
#include "data/player/UserPort.h"
#include "data/social.h"
#include "services/Singleton.h"

// Current times in milliseconds exceed an int, so the number is read with 64 bits and divided
// before the cast: 1700000000000 becomes 1700000000. If the reading fails, seconds keeps its
// value.
static bool fromMilliseconds(int& seconds, const Json& from) {
  int64_t milliseconds;
  return read(from, milliseconds) && (seconds = int(milliseconds / 1000), true);
}

DESCRIBE("base_guild", Base_guild, void, lv, exp, max, elders, open, todayExp);
DESCRIBE("base_guild_icon", Base_guildIcon, void, id, urlPic);
DESCRIBE("base_guild_active", Base_guild_active, void, id, name, type, sort, num);
DESCRIBE("base_guild_activity", Base_guild_activity, void, id, viewName, title, info, img, isshow);
DESCRIBE("base_guild_devote", Base_guild_devote, void, id, num, cost, award);
DESCRIBE("base_guild_exchange_card", Base_guild_exchange_card, void, id, lv, quality, num, cooling_time);
DESCRIBE("base_guild_init", Base_guild_init, void, time4managerImpeach, time4memberImpeach, costRename);
DESCRIBE("base_guild_sign", Base_guild_sign, void, id, cost, signAward, signNum, award);
DESCRIBE("base_guild_town", Base_guild_town, void, id, name, id_openfunc, open);
// The column is called "auto", which C++ reserves, so the field has another name.
DESCRIBE("User_guild", User_guild, void, id, name, createuid, lv, exp, todayExp, iconid, border, bg, funds, note, innote, num, lvclaim,
         fightclaim, slv, sexp, carpsUid, carpsAward, signNum, embrave, hurt, enemy, enemytype, win, fail, allwin, fightrank, sname,
         newicon, leadername, bossblood, bosshp, statue_quality, devote, (autoAdmit, "auto"), (manitoTime, fromMilliseconds));
DESCRIBE("User_guild_member", User_guild_member, void, id, gid, uid, name, lv, duty, avatar, weekDevote, devote, todayDevote, timeLogin,
         exitTime, signTime, timeJoin, signAward, active, num, thumbs, score, fight, devotenum, splv, splvMain, donate_sum);
DESCRIBE("User_guild_apply", User_guild_apply, void, gid, uid, time);
DESCRIBE("User_guild_log", User_guild_log, void, id, zoneid, gid, info, time, type);

Question<Ref<User_guild>()> ownGuild;

// The kept list was built from these two texts and would go on showing the old levels. Code that
// changes them directly must call UpdateData itself.
void User_guild::afterRead(const Json& from) {
  if (from.has("slv") || from.has("sexp")) UpdateData();
}

bool User_guild::hasInspired(int uid) const { return hasId(embrave, text(uid)); }

std::pair<int, int> User_guild::GetScienceData(int index) const { return {numberOf(slv, index), numberOf(sexp, index)}; }

// The number of levels in slv decides the length. Positions count from 0 but ids from 1, so three
// levels give the sciences 1, 2 and 3.
const List<User_guild_science>& User_guild::ListGuildScience() const {
  return sciences([&] {
    List<User_guild_science> all;
    for (int i = 0, count = int(split(slv).size()); i < count; ++i) {
      const auto [level, experience] = GetScienceData(i);
      all.add(make<User_guild_science>(i + 1, level, experience));
    }
    return all;
  });
}

// Id 0 and ids past the end give null.
Ref<User_guild_science> User_guild::GetUserGuildScience(int sid) const {
  return sid >= 1 && size_t(sid) <= ListGuildScience().size() ? ListGuildScience()[size_t(sid - 1)] : nullptr;
}

// One waiting award is enough for 1. The result is 0 as well if the player or the boss record is
// not there, the player has no guild, or the id is unknown.
int User_guild::GetAwardInfo(int id) const {
  const Ref<User_guild_boss> own = ownGuildBoss();
  if (!own || !loadedPlayer() || loadedPlayer()->gid == 0) return 0;
  const Ref<Base_guild_boss> boss = Base_guild_boss::table.find(id);
  if (!boss) return 0;
  for (const GuildBossAward state : own->awardStates(*boss, bossblood))
    if (state == GuildBossAward::waiting) return 1;
  return 0;
}

// A part of a day is dropped: 90000 seconds are 1 day, 86399 are 0. A missing login time also
// gives 0.
int User_guild_member::LoginDay() const { return timeLogin ? int((int64_t(Singleton::curServerTime()) - timeLogin) / 86400) : 0; }

// The first and third numbers are added and divided by the second plus 1, which avoids a division
// by zero: 7, 2 and 5 give 12 / 3 = 4.
double User_guild_member::scoreShow() const {
  const auto count = [&](int index) { return double(numberOf(score, index)); };
  return as<double>(decimals((count(0) + count(2)) / (count(1) + 1), 1));
}
