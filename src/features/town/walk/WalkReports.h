// Tells the other players where the player's own figure is. Also stores its place for the next login.
#pragma once
#include "features/town/walk/WalkData.h"

namespace town {

class Town_MoveControl;

class WalkReports {
 public:
  void enter(const Town_MoveControl& legs);
  void tell(const Town_MoveControl& legs);
  void keepTelling(const Town_MoveControl& legs);  // once a frame: sends the place if the others have an old one
  static void savePlace(const Town_MoveControl& legs);

 private:
  WalkData told;
  double toldAt = 0;
};

}  // namespace town
