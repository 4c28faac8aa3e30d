// Helpers that stay near the hero that they follow. A helper that has left the screen is put back beside the hero.
#pragma once
#include "battle/units/kinds.h"

// Checks once in 60 frames whether the helper has left the screen.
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

// A helper that has no life bar and doesn't flash.
class AidPlayer : public Player, public KeepsNear {
 public:
  void InitPlayerData() override;
  void InitBloodInfo() override {}
  void WhiteShine() override {}
  void RedShine() override {}
  void onUpdate() override;
};
