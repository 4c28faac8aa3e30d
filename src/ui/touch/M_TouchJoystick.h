// The move stick of battles and the town. A static one stays in its place; a dynamic one appears under the finger.
#pragma once
#include "engine/motion/curve.h"
#include "ui/touch/FollowCamera.h"
#include "ui/touch/TouchControl.h"

class M_TouchJoystick : public TouchControl {
 public:
  enum JoystickType { Dynamic, Static };
  enum RadiusBase { Width, Height, UserDefinedRadius };
  enum JoystickArea { UserDefined, FullScreen, Left, Right, Top, Bottom, TopLeft, TopRight, BottomLeft, BottomRight };
  M_TouchJoystick();

  Event<> onMoveStart, onMoveEnd, onTouchStart, onTouchUp;
  Event<Vec2> onMove, onMoveSpeed;
  Event<> OnDownUp, OnDownDown, OnDownLeft, OnDownRight;      // an axis has just passed its threshold
  Event<> OnPressUp, OnPressDown, OnPressLeft, OnPressRight;  // in each later frame, until it is back at 0
  TouchAxis axisX, axisY;

  int joystickType = Static, joystickArea = FullScreen, radiusBase = Width;
  float radiusBaseValue = 0;
  Ref<Box> userArea;
  bool visibleInDynamic = false;  // a dynamic stick is also visible at rest, in its place
  float visibleAlpha = 1, visibleInDynamicAlpha = 1;
  bool followMove = false, allowJoystickOverTouchPad = false;
  bool isNoReturnThumb = false, isNoOffsetThumb = false;
  bool isRotateUI = false, visibleRotateUIOnMove = false;
  Ref<Symbol> rotateRectTransform;  // an arrow that turns with the stick

  // isTurnAndMove: the object of the x axis faces the stick's direction and moves forward, and the axes move nothing by themselves.
  bool isTurnAndMove = false, tmLockInJump = false;
  float tmSpeed = 10, tmAdditionnalRotation = 0;
  AnimationCurve tmMoveCurve = AnimationCurve::EaseInOut(0, 0, 1, 1);

  FollowCamera followCamera;

  Vec2 thumbPosition;
  bool isOnTouch = false;
  float GetRadius() const;
  void SetDynamic(bool dynamic);  // the player's choice; the stick is visible in any case

  Vec2 want(float) override { return {168, 168}; }
  void paint(Painter& to) override;
  bool solid() const override { return TouchControl::solid() && (joystickType == Static || following); }
  bool takes(Touch::Kind kind) const override { return kind != Touch::wheel; }
  void touched(const Touch& touch) override;
  void onStart() override;
  void onDisable() override;

 protected:
  void UpdateControlState() override;
  void DoActionBeforeEndOfFrame() override;
  void SetVisible() override;
  void SetActivated() override;
  void fingered(const Touch& touch) override;
  bool isHeld() const override { return following; }

 private:
  bool isInArea(Vec2 point) const;
  void appearAt(Vec2 point);
  void shift(Vec2 by);
  void drag(Vec2 to);
  void OnUp(bool real);
  void followKeys();
  void leadCamera();
  void tellMove();
  void actDirectly(bool moving);
  void DoTurnAndMove();
  void showArrow(bool moving);

  bool following = false;
  Vec2 pressPosition, noReturnOffset, OldTmpAxis;
  Vec3 tmLastMove;
};
