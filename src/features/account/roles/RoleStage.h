// Where the leading roles stand while one of them is chosen: a landscape, their portraits in it, and their figures before these.
#pragma once
#include "engine/interface/widgets.h"

namespace account {

class RoleStage : public Box {
 public:
  enum class Kind {
    turntable,  // both stand on a disc, which brings one to the front
    camera,     // each has a place of his own, and only one is in sight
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
  int marked = -1;  // he stands in a pool of light

  int roleAt(Vec2 point) const { return point.x > at.middle().x; }
  void paint(Painter& to) override;
  void onLate() override;

 private:
  float nearness(int role) const;  // 1 in front, 0 behind
  Vec2 footOf(int role) const;
  float sideOf(int role) const { return (float(role) - turn) * at.w; }  // how far the camera has left him behind
  void paintPortrait(Painter& to, int role) const;
  void paintGround(Painter& to) const;
};

}  // namespace account
