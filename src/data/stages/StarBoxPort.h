// Which star boxes of the story's chapters the player has opened.
#pragma once
#include "data/stages/Base_copy.h"
#include "framework/port.h"

class StarBoxPort : public Port {
 public:
  void Load(const Json& json);
  Event<> onValueChange;

  static List<Base_area_starBox> GetBaseStarByCid(int chapter, int copyType);
  static int MaxStar(int chapter, int copyType);  // the stars that the last box needs; 0: no boxes
  Ref<User_star_box> GetUserStarBoxByCid(int chapter, int copyType) const;
  bool isTaken(int chapter, int copyType, int index) const;
  bool HasGetStarBox(int chapter, int copyType) const;  // a box can be opened now

 private:
  Records<User_star_box, &User_star_box::id> queue;
};
