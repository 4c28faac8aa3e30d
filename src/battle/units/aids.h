// Helpers that keep near the hero whom they follow: one who has left the screen is put back beside him.
#pragma once
#include "battle/units/kinds.h"

// Looks once in sixty frames.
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

// He has no life bar and doesn't flash.
class AidPlayer : public Player, public KeepsNear {
 public:
  void InitPlayerData() override;
  void InitBloodInfo() override {}
  void WhiteShine() override {}
  void RedShine() override {}
  void onUpdate() override;
};
