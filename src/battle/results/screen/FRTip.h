// Plays the music of a victory or a defeat, and its animation if there is one.
#pragma once
#include "battle/results/FightEndVo.h"
#include "engine/scene/scene.h"

class Animator;

class FRTip : public Component {
 public:
  Ref<FightEndVo> vo;
  virtual void Reset(const Ref<FightEndVo>& record) { vo = record; }
};

class FRTipWin : public FRTip {
 public:
  enum class WinAnimatorState { Null, ViewVictory, HoldVictory, ViewStar, HoldStar };
  Ref<Animator> victory, star;
  std::string acWin = "music/victory";
  WinAnimatorState anState = WinAnimatorState::Null;

  void Reset(const Ref<FightEndVo>& record) override;
  void ViewStar();
  void ViewVictory();
  void onCreate() override;
  void onUpdate() override;
};

class FRTipLost : public FRTip {
 public:
  std::vector<Ref<SceneObject>> boar0;  // shown after a boar hunt only
  std::string acLose = "music/defeat";

  void Reset(const Ref<FightEndVo>& record) override;
  void OnClickGetHero();
  void OnClickEquip();
  void OnClickHero();
  void OnClickShop();
  void onCreate() override;
};
