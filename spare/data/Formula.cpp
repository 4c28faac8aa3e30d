/*
 * Computes values of skills, attack, cooldown and equipment from a level, reading its ratios from
 * the game configuration at each call and keeping no state. Some curves grow by a constant factor
 * per level, others in a straight line.
 */
#include "spare/data/Formula.h"

#include <cmath>

#include "data/GameConfig.h"

static constexpr float e19 = 0.05263158f, e59 = 0.016949153f;  // from level 1 to 20, and to 60

static float constant(std::string_view name, size_t index = 0) { return Port_GameConfig::GetFloatValue(name, index); }

// n steps on the way from a start to its end by the factor end / start.
static float steps(float factor, float part, int n) { return std::pow(std::pow(factor, part), float(n)); }

float Formula::Formula_Skill_HP(float data, int lv, bool isRole) {
  const float start = constant("ratioHPPer") * data;
  // At level 1 the power is 0 and start comes out. With data 100 and a ratio of .25, a role goes
  // from 25 to 100 at level 20, others at level 60.
  return start * steps(data / start, isRole ? e19 : e59, lv - 1);
}

float Formula::Formula_Skill_buff(float baseData, int lv) {
  const float k = constant("ratioUserSkillBuffStart");
  return k * baseData * steps(1 / k, 1 / float(lv - 1), lv - 1);
}

int Formula::Formula_CD(int baseData, int lv) {
  // A whole percentage of level 210: level 21 gives 10, so a second constant of .005 makes the
  // factor .95.
  const float share = std::nearbyint(float(lv) / 210 * 100);  // halves to the even neighbour
  return toInt(float(baseData) / constant("ratioSkillCD") * (1 - constant("ratioSkillCD", 1) * share));
}

// Level 0 counts as level 1: neither adds anything.
float Formula::Formula_ATK(float baseData, float atkUp, int lv) { return baseData + atkUp * float(lv == 0 ? 0 : lv - 1); }

float Formula::Formula_ATK2(float baseData, int lv, int roleType) {
  const float start = constant("ratioAtk2") * baseData;
  if (roleType != 0 && roleType != 1) return start;
  return start * steps(baseData / start, roleType == 1 ? e59 : e19, lv == 0 ? 0 : lv - 1);
}

Property Formula::Formula_equipProperty(const Property& data, int lv) {
  // Both sides are floats because an integer division would give 0 below the top level.
  const float part = float(lv) / float(Port_GameConfig::GetIntValue("equipLvMax", 0));
  return data * constant("ratioEquip") + data * (constant("ratioEquip", 1) * part);
}
