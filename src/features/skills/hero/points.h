// Skill points: one pool for all heroes, which fills with time, and a separate count for each leader.
#pragma once
#include "engine/scene/scene.h"

class User_pet;

namespace skills {

// Asks the server for the next point when it is due.
class HeroSkillReNew : public Component {
 public:
  static inline Ref<HeroSkillReNew> instance;
  Callback<> timeAction, OnActionCall;  // called on each tick; the second also after a refill

  static void AddCompAction();
  void UpdateTime();
  void onStart() override { every(2, &HeroSkillReNew::UpdateTime, 0, Clock::real); }

 private:
  void toSeverAction();
  int64_t toJavaTime = 0;
};

std::string poolLabel();
std::string rolePointsLabel(const User_pet& role);
void offerPoolPoints(Callback<> bought);
bool mayOfferPoints(bool tell);  // whether a leader's panel can offer points
void offerPointsToLeader(Component& panel);
void offerPointReset(Callback<> done);

}  // namespace skills
