// Lets the back key close something that isn't a view, such as a panel in a battle, while it is shown:
//   onBackKey(root->object(), {this, &PausePanel::BattleClose});
#pragma once
#include "engine/scene/scene.h"

class HearsBack : public Component {
 public:
  Callback<> close;
  static Ref<HearsBack> top();  // the topmost one on the screen
  void onCreate() override;
};
inline void onBackKey(SceneObject& piece, Callback<> close) { piece.getOrAdd<HearsBack>()->close = std::move(close); }
