// The latest match that the server has fought for the player: both wagons, who won, and when the next match is.
#pragma once
#include "engine/core/json.h"
#include "ui/screens.h"

namespace arenas {

class LastBout : public Component {
 public:
  Ref<SceneObject> ownCar, foeCar;
  Ref<Text> txtResult, txtNext;
  void set(const Json& bout);  // {"name", "won", "points", "next"} and the opponent's wagon. Without a name there was no match yet.
};

}  // namespace arenas
