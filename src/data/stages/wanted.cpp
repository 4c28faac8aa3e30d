/*
 * Turns the chosen wanted orders into the texts and the Json that describe one battle. The orders
 * become numbered waves, and the lists in User_copyactivity_reward set the numbering by their
 * order.
 */
#include "data/stages/wanted.h"

#include "framework/Util.h"

DESCRIBE("User_rewardorder", User_rewardorder, void, id, uid, formation, resetNum, fightData, comdatData, awardData, statusData, buy_num);
DESCRIBE("base_rewardorder", Base_rewardorder, void, type, val, info);
DESCRIBE("base_rewardorder_enemy", Base_rewardorder_enemy, void, id, type, eid, quality, num, award, awardRange, award2, rate, enemyData);
DESCRIBE("base_rewardorder_enemy_quality", Base_rewardorder_enemy_quality, void, quality, name, code_color);
DESCRIBE("base_rewardorder_fight", Base_rewardorder_fight, void, id, lv, quality, fight, name, conditionInfo, fightFloat, battleLv,
         battleDataSetting, battleData, passTime);
DESCRIBE("User_copyactivity_reward", User_copyactivity_reward, void, id, uid);

// The single enemy is wrapped in a list, so that a wave has the same form whether it stands alone
// or among others.
Json Base_rewardorder_enemy::enemyDataJson() const { return enemyData.empty() ? Json() : Json::list({Json::parse(enemyData)}); }

// Draws anew on each call, so a caller that needs the same battle twice must keep the result.
std::string Base_rewardorder_fight::RandomBattleData() const { return Util::Random::GetRandom(split(battleData)); }

std::string User_copyactivity_reward::battleDataSetting() const {
  std::vector<std::string> settings;
  // The number is taken before the entry is added, so the first one gets 0 + 1 = 1.
  for (const Ref<Base_rewardorder_fight> fight : baseFightList)
    settings.push_back(format("{0}|{1}", fight->battleDataSetting, settings.size() + 1));
  return join(settings);
}

std::string User_copyactivity_reward::indexStr() const {
  std::vector<std::string> places;
  for (const int index : indexList) places.push_back(text(index));
  return join(places);
}

Json User_copyactivity_reward::enemyDataJson() const {
  Json waves = Json::members({});
  // Orders without enemies get no number: if the second of three is empty, the waves are "1" and
  // "2".
  for (const Ref<Base_rewardorder_enemy> order : baseEnemyList)
    if (!order->enemyData.empty()) waves.set(text(waves.size() + 1), order->enemyDataJson());
  return waves;
}
