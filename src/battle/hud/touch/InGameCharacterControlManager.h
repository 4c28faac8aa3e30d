// Steers the player's hero with the stick and with gestures. When the player lets go, the AI takes over again.
#pragma once
#include "framework/BaseISingleton.h"

class BattleStageObject;
class Animator;
class Character;
class CharacterInfo;
class MoveInfo;
class Text;
class TouchEvents;
struct Touch;

class InGameCharacterControlManager : public BaseISingleton<InGameCharacterControlManager> {
 public:
  Ref<Character> controller;
  float cameraRotateSpeed = 1.5f, cameraRotateSpeedMax = 10;
  bool canUseInput = true;
  bool IsMoveEnd() const { return moveEnd; }
  int autoDelayType() const { return object().id() + 100; }

  static bool isHeroOnFoot();         // a hero on a wagon can't be steered
  void listenTo(TouchEvents& field);  // a tap on it strikes, a flick rolls

  void OnMoveStart();
  void OnMove(Vec2 value, bool normalize);
  void OnMoveSpeed(Vec2 value) { OnMove(value, true); }
  void OnMoveEnd();
  void SkillLauncher_OnControlTap();
  void StrikeOn();  // called while the strike button is held
  void SkillLauncher_OnControlSwiftMove(Vec3 direction);
  void InvokeAttack(const std::string& attack, const std::string& moveName, bool value);
  void RollRotate(const Ref<CharacterInfo>& info, const Ref<MoveInfo>& move);
  Quat CalculateRotate(Vec2 value, Quat cameraRotation, float speed) const;
  Quat CalculateRotate(Vec2 value, Quat cameraRotation) const;
  void ReleaseInput();

  void RotateCamera(float x, float y);
  void ResetCamera();
  void LockTargetMode(bool value);

  void onLate() override;
  void onTaken() override;
  void onReturned() override;

 protected:
  bool CheckInstance() override;

 private:
  bool steers() const;
  bool takesGestures() const;
  void tap(const std::string& attack);
  void lockNearest();
  void dragEnded(const Touch& touch, const Event<const Touch&>& onTap);
  double dragBegan = 0;
  bool moveEnd = true, resetHeld = false;
  Vec3 rollDir;
};

// Counts the hits that the player's hero lands in a row.
class InGameComboManager : public BaseISingleton<InGameComboManager> {
 public:
  Ref<BattleStageObject> owner;
  Ref<Animator> animator;
  Ref<Text> text;
  int comboTimes = 0, maxCombo = 0;

  int SetCombo();
  void onUpdate() override;
  void onTaken() override { comboTimes = maxCombo = 0; }

 protected:
  bool CheckInstance() override;

 private:
  double lastTime = 0;
};
