/*
 * Starts the battle with a guild boss, decides whether one may be fought, and builds the ranking
 * by damage. The checks are stacked: mayFight asks about living bosses first and about attempts
 * second, so the reason given is the first that applies. The ranking is asked for when its
 * component is enabled or a tab is chosen. The reply supplies the places and the guild's damage,
 * while the player's own row is completed from data already loaded.
 */
#include "features/guild/boss/fights.h"

#include "battle/session/FightStartPve.h"
#include "battle/session/GameInfo.h"
#include "data/FightProperty.h"
#include "data/FightStartTypeEnum.h"
#include "ui/blocks/needs.h"

namespace guild {

DESCRIBE("zelq.ui.guildenemy.GuildEnemyRanking", GuildEnemyRanking, void, tab, ranks, OnClickSelectTab);

void startBossFight() {
  api(guilds().get(), "GuildBoss.fightStart", {}, [](const Json& reply) {
    const auto stats = make<FightGuildBossPropertyData>();
    stats->SetData(Json{{"plv", loadedPlayer()->plv}});
    // The stats are in place before the battle scene is loaded further down. The boss and its life
    // come from the reply, not from the page.
    port<FightProperty>()->Add("Role", int(FightStartTypeEnum::BossGuild), stats);
    const auto fight = make<FightStartBossGuild>(as<int>(reply["bid"]), as<int>(reply["hp"]));
    fight->conditionInfo = say("WorldBoss/goal");
    GameInfo::LoadBattleScene(fight);
  });
}

int attemptsLeft() { return ownGuildBoss() ? ownGuildBoss()->num : 0; }

bool bossLives(bool tell) {
  if (Func::dayEndsSoon()) return unmet(tell, "Guild/bossCounts");
  const std::vector<std::string> left = split(ownGuild() ? ownGuild()->bossblood : "");
  // Lives are compared as text: 0, 0 and 15 pass because of the last one. The message is reached
  // when none is left.
  return std::ranges::any_of(left, [](const std::string& life) { return life != "0"; }) || unmet(tell, "Guild/bossFallen");
}

bool mayFight(bool tell) { return bossLives(tell) && (attemptsLeft() > 0 || unmet(tell, "Guild/noAttempts")); }

Standing standingOf(const User_guild_boss& line, int type) {
  const bool ofGuild = type == 1;
  // A tier covers the ranks from s to e, both included: one from 4 to 10 holds rank 7. Without a
  // matching tier the prizes stay empty.
  const Ref<Base_guild_boss_prize> tier = Base_guild_boss_prize::table.first("s<=? and e>=? and type=?", {line.rank, line.rank, type});
  return {.rank = line.rank,
          .name = ofGuild ? line.gname : line.name,
          .detail = say("Guild/damageDone", shortNumber(double(line.count))),
          .picture = ofGuild ? emblemOf(line.iconid) : headOf(line.avatar),
          .prizes = tier ? tier->award : ""};
}

void GuildEnemyRanking::onCreate() { renewAsFellowsAct(*this, {this, &GuildEnemyRanking::ask}); }

void GuildEnemyRanking::OnClickSelectTab(int selectTab) {
  // The tab is remembered with the request, so a reply is read by the tab it was asked for even if
  // another has been chosen since.
  const auto show = [this, ofGuilds = selectTab == 1](const Json& reply) {
    if (!ownGuild() || !ownGuildBoss()) return;
    const int type = ofGuilds ? 1 : 2;
    std::vector<Standing> rows;
    // Records with rank 0 are left out of the list.
    for (const Ref<User_guild_boss> line : guilds()->userGuildBossList)
      if (line->rank != 0) rows.push_back(standingOf(*line, type));
    const Ref<User_guild_boss> own = make<User_guild_boss>();
    own->name = loadedPlayer()->name;
    own->avatar = loadedPlayer()->avatar;
    own->gname = ownGuild()->name;
    own->iconid = ownGuild()->iconid;
    own->rank = as<int>(reply[ofGuilds ? "rank2" : "rank1"]);
    own->count = ofGuilds ? as<int64_t>(reply["guildHurt"]) : ownGuildBoss()->count;
    ranks->show(rows, standingOf(*own, type));
  };
  guilds()->ToApiGetRankEnemy({{"type", selectTab}}, {this, show});
}

}  // namespace guild
