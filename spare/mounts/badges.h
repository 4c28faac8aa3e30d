// Red dots for the mount that he rides, and for a new one. No branch of the tree has them yet.
#pragma once
#include "features/mounts/ports/RidePort.h"
#include "ui/badges/Port_RedMessageV2.h"

namespace mounts {

using Node_Ride = Node_Red;

// Its own state is that of the ridden mount; GetRed answers for any.
struct Node_OfMount : Node_Red {
  Node_OfMount(std::string name, int rid) : Node_Red(std::move(name)), _rid(rid) {}
  const int _rid;
  bool GetSelfRed() override { return GetRed(Any(rides()->GetEquipedUserRide(FormationType::NORMAL))); }
  bool canPayNextStep(const Ref<User_ride>& ur) const;
};

struct Node_RideCanUpgrade : Node_OfMount {
  using Node_OfMount::Node_OfMount;
  bool GetRed(const Any& data) override { return IsUserRideCanUpgrade(data.as<User_ride>()); }
  bool IsUserRideCanUpgrade(const Ref<User_ride>& ur) const;
};
// Each tenth level is passed by a star.
struct Node_RideCanUpgStar : Node_OfMount {
  using Node_OfMount::Node_OfMount;
  bool GetRed(const Any& data) override { return IsRideCanUpgStar(data.as<User_ride>()); }
  bool IsRideCanUpgStar(const Ref<User_ride>& ur) const { return canPayNextStep(ur) && ur->lv % 10 == 0; }
};

struct Node_RideGetNew : Node_Red {
  using Node_Red::Node_Red;
  bool GetSelfRed() override;
};

}  // namespace mounts
