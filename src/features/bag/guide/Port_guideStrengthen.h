// Compares the player's power in each area with the usual power at this level, and leads to where it can be improved.
#pragma once
#include "data/general.h"
#include "framework/port.h"

namespace bag {

enum class GuideStrengthenType {
  strengthen,
  roleStarUpgrade,
  equipStrengthen,
  equipRefine,
  roleSkill,
  heroLevelUpgrade,
  heroRune,
  heroStarUpgrade,
  heroSkill,
  roleGem,
  heroGem,
  ride,
  maid
};

class Port_guideStrengthen : public Port {
 public:
  static inline const Table<Base_guide_grade> ListBaseGuideGrade{"base_guide_grade"};
  static float GetPower(GuideStrengthenType type);
  static float GetRecommendGradePower(GuideStrengthenType type, int lv);              // 0: not in the table
  static float ratio(float power, float recommended);                                 // to two decimals; 0: nothing is recommended
  static int GetGrade(GuideStrengthenType type, float power, float recommonedPower);  // 0 to 3; for the whole line-up 0 to 4
  static int GetGrade(GuideStrengthenType type, int lv) { return GetGrade(type, GetPower(type), GetRecommendGradePower(type, lv)); }
  static bool mayGo(const Base_guide_node& node, bool tell);
  static void WayToView(const Base_guide_node& node);
};

}  // namespace bag
