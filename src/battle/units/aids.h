// Helpers that stay near the hero that they follow. A helper that has left the screen is put back beside the hero.
#pragma once
#include "battle/units/kinds.h"

// Checks the distance once in 60 frames.
class KeepsNear {
 public:
  Ref<Character> Follow;

 protected:
  bool hasSomeoneToFollow() const { return Follow && Follow->isActivated && Follow->object().active(); }
  void followFirstOfTheSide();
  void followPlayer();
  void ChangePostion(SceneObject& follower);

 private:
  int daley = 0;
};

// A helper without a life bar, which doesn't flash.
class AidPlayer : public Player, public KeepsNear {
 public:
  void InitPlayerData() override;
  void InitBloodInfo() override {}
  void WhiteShine() override {}
  void RedShine() override {}
  void onUpdate() override;
};
