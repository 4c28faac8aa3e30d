// What is no view but closes by "back" all the same, as the panels of a battle do, while it is shown:
//   hearBack(root->object(), {this, &PausePanel::BattleClose});
#pragma once
#include "engine/scene/scene.h"

class HearsBack : public Component {
 public:
  Callback<> close;
  static Ref<HearsBack> top();  // the one that is drawn last
  void onCreate() override;
};
inline void hearBack(SceneObject& piece, Callback<> close) { piece.getOrAdd<HearsBack>()->close = std::move(close); }
