// Shared by the pages of guild bosses.
#pragma once
#include "features/guild/guildScreens.h"

namespace guild {

// Asks the server for the next boss and its life, and starts the battle.
void startBossFight();
int attemptsLeft();
bool bossLives(bool tell);  // whether any boss can still be fought today
bool mayFight(bool tell);

// A line of the ranking by damage, with the prize of its tier. type 1: guilds, 2: members.
Standing standingOf(const User_guild_boss& line, int type);

// The ranking by damage: the guild's members, or all guilds.
class GuildEnemyRanking : public Component {
 public:
  Ref<TabController> tab;
  Ref<Standings> ranks;
  void onCreate() override;
  void onEnable() override { ask(); }
  void OnClickSelectTab(int selectTab);

 private:
  void ask() { OnClickSelectTab(tab->curIndex); }
};

}  // namespace guild
