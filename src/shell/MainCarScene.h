// A balloon drifts over the town while there is a gift. A tap on it shows the gift.
#pragma once
#include "engine/interface/box.h"

class MainCarScene : public Component {
 public:
  static inline Ref<MainCarScene> instance;
  Ref<SceneObject> QIQIU;       // the balloon
  Vec2 leftPos, rightPos;       // relative to its place in the scene
  float balloonMoveSpeed = 50;  // per second
  std::string audioClip;        // the town's music, if its map names none
  void OnRandomReward();        // a gift has appeared, or is gone
  void ClickQiQiu();
  void PlaySceneSound();
  void onStart() override;
  void onDestroy() override;
  void onUpdate() override;

 private:
  std::vector<Vec2> way;  // the balloon's next points; after the last one, it disappears
  float wait = 0;
};
extern Question<bool()> randomReward;
