// For a leader's tactics that raise the stats of others. Today's strike or heal.
#pragma once
#include "data/stats/Property.h"

namespace skills {

// What a tactic adds to the stats of its targets.
class TacticsSkillProperty {
 public:
  explicit TacticsSkillProperty(Json data) : _data(std::move(data)) {}
  Stats GetAddProperty() const { return statsBy(""); }
  Stats GetMulProperty() const { return statsBy("%"); }
  std::vector<int> ListTarget() const;

 private:
  Stats statsBy(const char* suffix) const;
  Json _data;
};

}  // namespace skills
