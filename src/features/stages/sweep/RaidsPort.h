// The older count of sweeps, which comes back with time and can be bought.
#pragma once
#include "data/stages/activity.h"
#include "framework/port.h"

namespace story {

class RaidsPort : public Port {
 public:
  Ref<User_Raids> userRaids;
  Event<Ref<User_Raids>> onValueChange;  // not for the first
  void Load(const Json& json);
  void RecoveryFinish();  // asks for those that are due, once a minute at most
  void AddRaids();        // offers five more

 private:
  double recoversAt = 0;  // real time
  int64_t currTime = 0;
};

// What one fight of a sweep has brought, as its row shows it: without experience, gold first, then pieces, gems and the rest.
std::string inOrderOfRank(const std::string& award);

}  // namespace story
