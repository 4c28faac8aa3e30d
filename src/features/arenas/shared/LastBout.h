// The latest bout that the world has fought for the player: both cars on the level's ground, who won, and when the next one is.
#pragma once
#include "engine/core/json.h"
#include "ui/screens.h"

namespace arenas {

class LastBout : public Component {
 public:
  Ref<SceneObject> ownCar, foeCar;
  Ref<Text> txtResult, txtNext;
  void set(const Json& bout);  // {"name", "won", "points", "next"} and his car; without a name there was none yet
};

}  // namespace arenas
