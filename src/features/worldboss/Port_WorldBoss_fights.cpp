// The battles against world bosses.
#include "battle/objects/FightDataVo.h"
#include "battle/session/FightStartPve.h"
#include "battle/session/GameInfo.h"
#include "data/fights/Base_enemy.h"
#include "data/player/UserPort.h"
#include "features/town/map/LocalRoleCreater.h"
#include "features/worldboss/Port_WorldBoss.h"

using namespace worldboss;

// Adds the enemies to the fight, and the face and name that the HUD shows for the boss. Returns the id of the boss, the first enemy.
static int bringBoss(FightStartBossWorld& fight, const std::string& enemyData) {
  fight.LoadEnemyJsonData(enemyData);
  const int id = as<int>(columnDocument(fight.jsonData)["1"][0]["id"]);
  if (const Ref<Base_enemy> boss = Base_enemy::table.find(id)) {
    fight.emenyPicUrl = boss->urlPic;
    // fightToday has already set a name from the boss's row, which stays. fightChallenge sets
    // none, so the enemy's name is used.
    if (fight.name.empty()) fight.name = boss->name;
  }
  return id;
}

// This fight always counts as won: only the damage matters.
void Port_WorldBoss::fightToday(int fid) const {
  // Does nothing without a boss of the day or while another fight is being loaded.
  if (!baseWorldbossToday || GameInfo::isLoadFight()) return;
  const Base_worldboss& boss = *baseWorldbossToday;
  const bool isOwn = fid == loadedPlayer()->uid;
  if (isOwn) town::LocalRoleCreater::SavePos(false);
  // A fid other than the player's own makes it a fight for a friend, which has its own type. Such
  // a fight also goes without the boss's buffs, and the position in town isn't saved.
  const Ref<FightStartBossWorld> fight = isOwn ? make<FightStartBossWorld>() : Ref<FightStartBossWorld>(make<FightStartBossWorldHelp>());
  fight->uid = loadedPlayer()->uid;
  fight->fid = fid;
  fight->name = boss.name;
  fight->conditionInfo = boss.conditionInfo;
  fight->time = boss.passTime;
  fight->fightEndType = FightEndRule::AlwaysWon;
  fight->battleData = boss.battleData;
  fight->battleDataSetting = boss.battleDataSetting;
  fight->battleBg = boss.backgroundPic;
  if (isOwn) fight->bossBuffs = boss.buffs;
  // Comes after the name is set, because bringBoss fills in only an empty one.
  bringBoss(*fight, boss.enemyData);
  GameInfo::LoadBattleScene(fight);
}

void Port_WorldBoss::fightChallenge(const WorldBossDif& difficulty, const Json& field, const Json& back) {
  if (field.isNull() || GameInfo::isLoadFight()) return;
  const auto fight = make<FightStartBossWorld>();
  fight->uid = fight->fid = loadedPlayer()->uid;
  fight->difId = difficulty.id;
  fight->data = back;
  const std::pair<const char*, std::string*> texts[] = {
      {"battleData", &fight->battleData},  {"battleDataSetting", &fight->battleDataSetting},
      {"backgroundPic", &fight->battleBg}, {"bgm", &fight->battleBgm},
      {"buffs_self", &fight->Buffs_self},  {"buffs_enemy", &fight->Buffs_enemy},
      {"buffs_boss", &fight->Buffs_boss}};
  // Keys that the field doesn't have leave the fight's defaults as they are; passTime below is
  // treated the same way.
  for (const auto& [key, value] : texts)
    if (field.has(key)) *value = field[key].text();
  fight->time = as<int>(field["passTime"], fight->time);
  const int bossId = bringBoss(*fight, as<std::string>(field["enemyData"]));
  // Each factor is tied to the boss's id, so bringBoss has to run first. A factor of 1.5 for
  // career 2 becomes {bossId, 2, 1.5}; whether it came from add or sub no longer matters here.
  for (const Ref<WBCareerVo> factor : difficulty.wBCareerVos) fight->listCareerRestraint.push_back({bossId, factor->career, factor->value});
  GameInfo::LoadBattleScene(fight);
}
