// The stage for choosing a leading role: a landscape, the roles' portraits, and in front of them their figures.
#pragma once
#include "engine/interface/widgets.h"

namespace account {

class RoleStage : public Box {
 public:
  enum class Kind {
    turntable,  // both are on a disc, which turns one to the front
    camera,     // the camera moves from one to the other
    places      // side by side
  };
  struct Role {
    std::string portrait;
    Ref<Box> figure;
  };

  Kind kind = Kind::places;
  std::string backdrop = "war-bridge";
  std::vector<Role> roles;
  float turn = 0;   // 0: the first role is in front, 1: the second
  int marked = -1;  // the role in a pool of light; -1: none

  int roleAt(Vec2 point) const { return point.x > at.middle().x; }
  void paint(Painter& to) override;
  void onLate() override;

 private:
  float nearness(int role) const;  // 1 in front, 0 behind
  Vec2 footOf(int role) const;
  float sideOf(int role) const { return (float(role) - turn) * at.w; }  // how far the role is from the place in front
  void paintPortrait(Painter& to, int role) const;
  void paintGround(Painter& to) const;
};

}  // namespace account
