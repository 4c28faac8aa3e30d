// The floating stick. It appears where a finger touches free ground, and turns the finger's movements into gestures.
//   const auto stick = layer->object().add<VirtualJoyStick>();     layer: a box that covers the screen
//   stick->launcher->OnControlMove.add(this, &Walker::walk);
#pragma once
#include "engine/interface/box.h"
#include "framework/BaseISingleton.h"

class Animator;
class PowerController;
class VirtualJoyStick;

struct Gesture {
  int fingerIndex = 0;
  Vec2 position;  // on the screen
};

// Recognises moves, taps, flicks and holds. Its times grow by one fixed step for each frame in which the finger is down.
class SkillLauncher : public Component {
 public:
  float EnableSwiftMoveTime = .3f, EnableTapTime = .5f, enableChargeTime = .5f;
  float zeroMinDistance = 20, swiftMoveDistance = 35;
  Ref<VirtualJoyStick> virtualStick;

  // OnControlTouchUp comes last, but not if the touch is cancelled.
  Event<const Gesture&> OnControlTouchDown, OnControlTouch, OnControlTap, OnControlTouchUp;
  Event<> OnControlTouchMinRoundingOffMagnitude, OnResetControllerUpData;  // the first: the finger rests near its starting point
  Event<const Gesture&, Vec3, bool> OnControlMove;                         // direction, with y up; whether a hold was recognised before
  Event<const Gesture&, Vec3> OnControlSwiftMove;
  Event<float> OnChargeDown, OnCharge, OnChargeUp;  // seconds since the hold was recognised
  Callback<> InvokeSkillAction;                     // after a hold, the finger was lifted over a box called "Skill1" to "Skill4"

  void ControlOnTouchDown(const Gesture& gesture);
  void ControlOnTouch(const Gesture& gesture);
  void ControlOnTouchUp(const Gesture& gesture);
  void ControlInvokeSkill(Vec2 position);
  Vec3 GetMoveVector() const;
  void ResetCharge();

  // --- not used by the game yet
  void ResetControllerUpData() { OnResetControllerUpData(); }

 private:
  void Move(const Gesture& gesture);
  void tellRelease(const Gesture& gesture);
  float touchTime = 0;
  bool isChargeDone = false, isDoMove = false;
};

class VirtualJoyStick : public BaseISingleton<VirtualJoyStick> {
 public:
  static constexpr int EMPTY_FINGER_ID = -1;
  static constexpr float stickMaxRadius = 250;
  std::vector<Ref<SceneObject>> ignoreOverDownUI;  // a finger that lands on these starts the stick all the same
  Ref<PowerController> powerController;
  Ref<SkillLauncher> launcher;
  Vec2 StickPosition, stickDirection;  // where the finger landed, and how far it has moved from there
  bool IsDispVirtualStick = false, IsCharging = false;

  bool isPressing() const { return powerControllFingerId != EMPTY_FINGER_ID; }
  float GetStickDistance() const { return stickDirection.length(); }
  Vec2 TouchPointToScreenPosition(Vec2 position) const;  // counts from the middle of its box, with y up
  void SetVirtualStickDisp(bool on);
  void UpdatePowerStick();
  void OnTouchDown(const Gesture& gesture);
  void OnTouch(const Gesture& gesture);
  void OnTouchUp(const Gesture& gesture);

  void onCreate() override;
  void onEnable() override;
  void onStart() override { SetVirtualStickDisp(false); }
  void onUpdate() override;
  void onDisable() override;

  // --- not used by the game yet
  void OnTouchUpArrowAction();  // fades out, without popping
  void HideMoveCircleForced();
  bool IsOverUI(Vec2 position) const;  // over a part of the stick that doesn't turn with the pad
  void ResetTouch() { OnTouchUp({}); }

 private:
  void hear(const Touch& touch);
  bool mayStartAt(Vec2 position) const;
  void release();
  Vec2 movedPosition;
  int powerControllFingerId = EMPTY_FINGER_ID;
  bool isDoTouch = false;
};
