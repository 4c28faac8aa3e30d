/*
 * Binds the tables and records of the trials, the hunt, the gold mines and the gem dig to their
 * columns. Three values are worked out on request instead of being stored by the reading: the
 * state of a hunt opponent's heroes, the power of a mine's defenders and the gold dug so far. The
 * last depends on the server's clock, so it changes between calls.
 */
#include "data/stages/experience.h"

#include "data/columns.h"
#include "engine/core/log.h"
#include "services/Singleton.h"

DESCRIBE("base_experience", Base_experience, void, id, name, conditionInfo, type, sort, fight, passTime, open_lv, open_homeland, last_pass,
         next_pass, dropMode, battleLv, battleData, backgroundPic, enemyData, battleDataSetting, cost, award, awardShow, sweep_award,
         enemyId);
DESCRIBE("base_experience_type", Base_experience_type, void, id, name, type, num, sweep_cost);
DESCRIBE("User_experience", User_experience, void, id, uid, exid, type, open, ispass);
DESCRIBE("User_experience_num", User_experience_num, void, id, uid, type, num, buy_num);
DESCRIBE("base_experience_hunt", Base_experience_hunt, void, id, type, name, conditionInfo, chapter, open_lv, open_chapter, seq, match_lv,
         match_fight, backgroundPic, awards, battleData);
DESCRIBE("User_experience_hunt", User_experience_hunt, void, id, uid, ehid, ouid, ouid_pet, ouid_name, ouid_info, ispass, isget, isopen,
         history_pass, chapter);
DESCRIBE("User_experience_hunt_num", User_experience_hunt_num, void, id, uid, num, buy_num);
DESCRIBE("base_experience_ore", Base_experience_ore, void, id, name, type, index, open_lv, dig_time, money, robbed, robbed_modulus,
         battleData);
DESCRIBE("base_experience_ore_config", Base_experience_ore_config, void, id, trolley, trolley_recover, refresh_num);
DESCRIBE("User_experience_ore", User_experience_ore, void, id, uid, user_name, eoid, type, ismine, end_time, robbed_gold, formation,
         formation_fight, combat_status);
DESCRIBE("User_experience_ore_fight", User_experience_ore_fight, void, id, uid, ouid, other_name, robbed_gold, robbed_time);
DESCRIBE("User_experience_ore_num", User_experience_ore_num, void, id, uid, trolley, trolley_time, ore_refresh, ore_refresh_buy);
DESCRIBE("base_experience_dig_init", Base_experience_dig_init, void, id, free, digMaxNum, digMaxAward);
DESCRIBE("User_experience_dig", User_experience_dig, void, id, uid, num, status, content, free);

// Pairs the two lists by position: heroes 12 and 15 with states 80|50 and 100|0 give hero 12 80
// and 50, hero 15 100 and 0. The map is refilled by each call with valid lists, so a reference
// from an earlier call shows the new content.
const std::map<int, User_experience_hunt::Left>& User_experience_hunt::OpponentDic() const {
  const std::vector<std::string> heroes = split(ouid_pet), states = split(ouid_info);
  // Leaves before the clear, so that empty or unequal lists keep the previous result.
  if (heroes.empty() || heroes.size() != states.size()) return opponents;
  opponents.clear();
  for (size_t i = 0; i < heroes.size(); ++i) {
    const std::vector<std::string> pair = split(states[i], '|');
    int pid;
    Left left;
    // A bad entry is logged and left out, while the other heroes are still added.
    if (!read(heroes[i], pid)) logInfo("Hunt data opponent id " + heroes[i] + " can not be converted to Int");
    else if (pair.size() != 2 || !read(pair[0], left.hpPercent) || !read(pair[1], left.mpPercent))
      logInfo("Hunt data opponent id " + heroes[i] + " hpPercent or mpPercent can not be converted to Float");
    else opponents[pid] = left;
  }
  return opponents;
}

int User_experience_ore::Fight() const { return sumOfList(formation_fight); }

int User_experience_ore::gold_get() const {
  const Ref<Base_experience_ore> mine = end_time < 1 ? nullptr : BaseOre();
  // A dig_time below 1 has to stop here, as it is the divisor below.
  if (!mine || mine->dig_time < 1) return 0;
  // The share of the dig time that has passed, capped at 1 once end_time is over. With dig_time
  // 3600, 900 seconds to go and money 1000, the share is 0.75 and the yield 750; 100 stolen leaves
  // 650.
  const float share = std::min(1.f, 1 - float(end_time - Singleton::curServerTime()) / float(mine->dig_time));
  return toInt(share * float(mine->money)) - robbed_gold;
}
