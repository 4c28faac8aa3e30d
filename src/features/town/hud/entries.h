// For features that have an entry on the main screen.
#pragma once
#include "engine/core/question.h"
#include "engine/scene/scene.h"

struct Base_openFunc;

namespace town {

// Shows an event's entry while the event's plan runs.
class MainActivityBtn : public Component {
 public:
  int typeID = 0, btnType = 0;  // the plan's type and its BasePlanButtonType
  int type = 0;                 // the function that has to be open; 0: none
  void UpdateUI() { object().setActive(isDue()); }

 private:
  bool isDue() const;
};
extern Question<int(int planId)> treasureDraws;  // how many draws the player has made

// Where an entry is on the screen, for things that fly there. (0, 0): there is none.
struct MainPoints {
  static Vec2 getPoint(std::string_view name);
  static Vec2 getPoint(const Base_openFunc& function);
};

}  // namespace town
