// Bars with a fixed place on the screen: for a boss, for a group of bosses, and for the target that the player has tapped.
#pragma once
#include "battle/hud/bars/BloodInfoController.h"
#include "ui/effects/WorldPointToRectangleController.h"

class SliderValues;

// A portrait, a name, life in layers, and below it the poise. It creates these parts itself; its template only has a box.
class PanelBloodInfo : public BaseBloodInfo {
 public:
  Ref<SceneObject> root;
  Ref<Image> icon, nameImg;
  Ref<Text> nameText, hpText;
  Ref<SliderValues> hpValueBar;
  Ref<Slider> hitRecover;
  void onCreate() override;

 protected:
  void showWho(const Character& fighter, float life, int layersWithoutRecord);
  void showLife(float current, float most);
  void showPoise(const Ref<Character>& fighter);
};

// If there are several bosses, only the one that was hit last has its bar shown.
class BossBloodInfoController : public PanelBloodInfo {
 public:
  void SetFollowTransform(const Ref<Character>& owner, const Ref<SceneObject>& parent, const Ref<SceneObject>& worldTr) override;
  void UpdatePosition() override;
  void OnGetHit() override;
  void setRoot(bool active) { show(root, active); }
};

class BossCombineBloodInfoController : public PanelBloodInfo {
 public:
  std::vector<Ref<Character>> ownerList;
  void SetFollowTransform(const Ref<Character>& owner, const Ref<SceneObject>& parent, const Ref<SceneObject>& worldTr) override;
  void UpdatePosition() override;
  bool isAlive() const;
  float currentHp() const;
  float totalHp() const;

 protected:
  void forgetOwner() override { ownerList.clear(); }
};

class SelectTargetInfoController : public PanelBloodInfo {
 public:
  static constexpr int DelayId = 99991;
  float duration = 5;
  const Ref<Character>& targetStateObject() const { return m_targetStateObject; }
  void targetStateObject(const Ref<Character>& target);
  void UpdatePosition() override;

 private:
  void forgetTarget() { m_targetStateObject = nullptr; }
  Ref<Character> m_targetStateObject;
};

// A mark over the hero that the player steers.
class SelectTipController : public WorldPointToRectangleController {
 public:
  Ref<SceneObject> effect;
  void UpdatePosition() override;
};
