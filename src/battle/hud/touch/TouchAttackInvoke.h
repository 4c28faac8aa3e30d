// What a skill button does in the battle: it asks the HUD to cast its fighter's move.
#pragma once
#include "engine/scene/scene.h"

class Animator;
class Character;

class TouchAttackInvoke : public Component {
 public:
  int Slot = -1;
  Ref<Character> character;
  std::string attackStr = "attack1", tipInfo;
  std::string defaultTexture;
  bool useCd = false, useMoveIcon = false, checkCanUse = false, isPetSkill = false;
  bool IsDown = false;

  Ref<SceneObject> effClickRes;
  std::string soundClickRes;
  std::vector<Ref<Animator>> effectAnimator;
  float scaleValue = -1, scaleTime = -1;  // the button's size while it is held, and the number of frames to get there
  std::vector<Ref<SceneObject>> effects;  // a highlight
  float effectTime = 2;

  void AttackDown();
  void AttackUp();
  void ButtonUpdate(bool isDown);
  void ShowEffects();
  void SetEffects(bool on);
  void onUpdate() override;
  void onDisable() override;

 private:
  void fire();
  void playAll(const std::string& state);
  float scaleGoal = 1, effectDeltaTime = 0;
};
