/*
 * Reads the guild bosses and a player's record against them, and derives the state of each damage
 * award. The record merges new data into old, so the readers here decide which fields survive when
 * an answer leaves them out.
 */
#include "data/guild/boss.h"

// An empty text keeps the earlier list and still counts as read.
static bool unlessEmpty(std::vector<std::string>& field, const Json& from) {
  if (from != "") field = listOf<std::string>(from);
  return true;
}

DESCRIBE("base_guild_boss", Base_guild_boss, void, id, name, conditionInfo, pid, hp, fid, sort, battleLv, battleData, enemyData,
         battleDataSetting, backgroundPic, passTime, count, award, cost, blood, bloodaward, info);
DESCRIBE("base_guild_boss_prize", Base_guild_boss_prize, void, id, o, s, e, name, type, award, info, isShow);
DESCRIBE("User_guild_boss", User_guild_boss, void, gid, uid, name, lv, fight, vip, count, countFirst, num, (bossnum, unlessEmpty), rank,
         challenge, hitBoss, gname, bossaward, iconid, bg, border, roleId, dressid, avatar);

Question<Ref<User_guild_boss>()> ownGuildBoss;

// Without "hitBoss" the reminder state falls back to -1, but a missing damage column leaves the
// earlier damage in the map. Keys run from 1 to 6, hence the sort + 1 in GetBossHit.
void User_guild_boss::afterRead(const Json& from) {
  if (!from.has("hitBoss")) hitBoss = -1;
  for (int boss = 1; boss <= 6; ++boss)
    if (int damage; read(from["count" + text(boss)], damage)) countDicNum[boss] = damage;
}

std::vector<GuildBossAward> User_guild_boss::awardStates(const Base_guild_boss& boss, std::string_view bossblood) const {
  const auto at = [](std::string_view list, std::string_view between, size_t index) {
    const std::vector<std::string> all = splitAll(list, between);
    return index < all.size() ? all[index] : "";
  };
  const std::string flags = at(bossaward, "|", size_t(boss.sort));
  // A boss missing from the list counts as having full life, so the damage is 0.
  const float damage = 100 - as<float>(at(bossblood, ",", size_t(boss.sort)), 100);
  std::vector<GuildBossAward> states;
  for (const float needed : listOf<float>(boss.blood)) {
    // The number of states found so far is also the position of the current award. With needs of
    // 20, 40 and 60, flags "1,0,0" and 55 per cent of life left, the damage is 45 and the states
    // are taken, waiting, ahead.
    const std::string flag = at(flags, ",", states.size());
    if (flag == "1") states.push_back(GuildBossAward::taken);
    else states.push_back(flag == "0" && damage >= needed ? GuildBossAward::waiting : GuildBossAward::ahead);
  }
  return states;
}
