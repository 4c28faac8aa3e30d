// For features that have an entry on the main screen.
#pragma once
#include "engine/core/question.h"
#include "engine/scene/scene.h"

struct Base_openFunc;

namespace town {

// Beside an event's entry: that is there while the event's plan runs.
class MainActivityBtn : public Component {
 public:
  int typeID = 0, btnType = 0;  // of the plan: its kind, and its first entrance
  int type = 0;                 // the function that has to be open; 0: none
  void UpdateUI() { object().setActive(isDue()); }

 private:
  bool isDue() const;
};
extern Question<int(int planId)> treasureDraws;  // that the player has made

// Where on the screen an entry stands, for what flies there. (0, 0): no name holds that word.
struct MainPoints {
  static Vec2 getPoint(std::string_view name);
  static Vec2 getPoint(const Base_openFunc& function);
};

}  // namespace town
