// What both screens of the bosses need.
#pragma once
#include "features/guild/guildScreens.h"

namespace guild {

// Asks the server for the boss who is next and his life, and goes into the battle.
void startBossFight();
int attemptsLeft();
bool bossLives(bool tell);  // any of them
bool mayFight(bool tell);

// A line of the ranking by damage, with the prize of its tier. type 1: of guilds, 2: of members.
Standing standingOf(const User_guild_boss& line, int type);

// The ranking by damage: of the guild's members, or of all guilds.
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
