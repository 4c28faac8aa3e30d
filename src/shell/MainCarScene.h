// Over the town drifts a balloon while there is a gift to be had: out over the hill and back. Who touches it is shown the gift.
#pragma once
#include "engine/interface/box.h"

class MainCarScene : public Component {
 public:
  static inline Ref<MainCarScene> instance;
  Ref<SceneObject> QIQIU;       // the balloon
  Vec2 leftPos, rightPos;       // from where it stands in the scene
  float balloonMoveSpeed = 50;  // a second
  std::string audioClip;        // the town's own music
  void OnRandomReward();        // there is a gift now, or none any more
  void ClickQiQiu();
  void PlaySceneSound();
  void onStart() override;
  void onDestroy() override;
  void onUpdate() override;

 private:
  std::vector<Vec2> way;  // where it still goes; at the end it is gone
  float wait = 0;
};
extern Question<bool()> randomReward;
