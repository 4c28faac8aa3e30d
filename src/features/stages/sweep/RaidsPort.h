// A stock of sweeps that refills with time. The player can buy more. No screen uses it.
#pragma once
#include "data/stages/activity.h"
#include "framework/port.h"

namespace story {

class RaidsPort : public Port {
 public:
  Ref<User_Raids> userRaids;
  Event<Ref<User_Raids>> onValueChange;  // not raised for the first record
  void Load(const Json& json);
  void RecoveryFinish();  // requests recovered sweeps, once a minute at most
  void AddRaids();        // offers to sell five more

 private:
  double recoversAt = 0;  // the real time at which the next sweep is due
  int64_t currTime = 0;
};

// Sorts what one fight of a sweep has brought: experience, gold, pieces, gems, then the rest. Leaves out the experience of single heroes.
std::string inOrderOfRank(const std::string& award);

}  // namespace story
