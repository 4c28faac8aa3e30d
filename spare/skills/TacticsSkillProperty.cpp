/*
 * Reads a tactic's targets and stat gains from its JSON.
 */
#include "spare/skills/TacticsSkillProperty.h"

namespace skills {

std::vector<int> TacticsSkillProperty::ListTarget() const {
  // "3|5" becomes "3,5" and so the numbers 3 and 5; without a "target" the list is a single 0.
  return listOf<int>(_data.has("target") ? replaced(_data["target"].text(), "|", ",") : "0");
}

Stats TacticsSkillProperty::statsBy(const char* suffix) const {
  Stats stats;
  stats.InitValueFromJson(_data, {.keySub = suffix, .isUpRate = true});
  return stats;
}

}  // namespace skills
