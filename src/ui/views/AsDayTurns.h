// A page that shows what holds for the day looks anew when the day has turned, once nothing lies over it and nothing is owed to it:
//   object().getOrAdd<AsDayTurns>()->then = {this, &RollCall::ask};
#pragma once
#include "engine/scene/scene.h"

struct AsDayTurns : Component {
  Callback<> then;
  void onCreate() override;
  void look();
};
