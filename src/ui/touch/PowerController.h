// Draws a floating stick: the pad where the finger landed, and a knob that follows it. Positions count from its parent's middle, y up.
#pragma once
#include "engine/interface/widgets.h"

class SlimeController;

class PowerController : public Box {
 public:
  Ref<SceneObject> m_RotateObj;
  Ref<Image> m_FingerLight;
  Ref<SlimeController> slimeController;  // null: onCreate makes this and the two above
  float crushAnimScale = 1.3f, moveToOrigPosWaitTime = 1.5f;
  Vec2 BasePos, ToPos;

  bool isFixed() const;  // the pad stays in place, and only the knob moves
  void StartController(Vec2 position);
  void MoveController(Vec2 position);
  void EndController(bool isCrushAnimation);
  void SetFingerIcon(const std::string& symbol);
  void SetVisible(bool isVisible);
  float GetStickDistance() const { return (ToPos - BasePos).length(); }
  void onCreate() override;
  void onStart() override;

 private:
  void IEMoveToOriginalPos();
  void lightKnob(float opacity);
  float m_FingerLightScale = 1;
  Vec2 m_originalPos, m_BasePosOffset;
  bool isStartController = false;
};
