// An older limit on sweeps, which recovers with time. More can be bought.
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
  double recoversAt = 0;  // in real time
  int64_t currTime = 0;
};

// Sorts what one fight of a sweep has brought: first gold, then pieces, gems and the rest. Leaves out experience.
std::string inOrderOfRank(const std::string& award);

}  // namespace story
