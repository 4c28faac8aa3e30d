// What the others hear of the player's own way, and where the server keeps his place.
#pragma once
#include "features/town/walk/WalkData.h"

namespace town {

class Town_MoveControl;

class WalkReports {
 public:
  void enter(const Town_MoveControl& legs);
  void tell(const Town_MoveControl& legs);
  void keepTelling(const Town_MoveControl& legs);  // once a frame: they hear of him when he isn't where they think
  static void savePlace(const Town_MoveControl& legs);

 private:
  WalkData told;
  double toldAt = 0;
};

}  // namespace town
