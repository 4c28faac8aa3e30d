// The bars over fighters: their life, and how long a summoned one will stay.
#pragma once
#include "battle/objects/BattleStageObject.h"
#include "engine/interface/widgets.h"

class BaseBloodInfo : public IBloodInfo {
 public:
  std::string overrideOwnerName;

  // Puts the bar into parent. A bar that follows its fighter stays over worldTr.
  virtual void SetFollowTransform(const Ref<Character>& owner, const Ref<SceneObject>& parent, const Ref<SceneObject>& worldTr);
  virtual void UpdatePosition() = 0;
  virtual void OnGetHit() { isShow = true; }
  void Despawn() override;
  void onLate() override { UpdatePosition(); }
  void onDisable() override;

 protected:
  virtual void forgetOwner();
  void listenTo(const Ref<Character>& fighter, bool on);
  std::string nameOf(const Character& fighter) const;
  Box& box() const { return *object().box; }
  bool isShow = false;     // to be shown in the next frame
  bool isDestroy = false;  // fading out for the last time

 private:
  void hurt(const Ref<CharacterInfo>&, const Ref<CharacterInfo>&) { OnGetHit(); }
};

class BloodInfoController : public BaseBloodInfo {
 public:
  float fadeInTime = .5f, fadeOutTime = .5f;
  float duration = 5;  // seconds that it stays after a hit
  bool alwaysShow = false;
  Ref<Slider> hpSlider;

  void SetFollowTransform(const Ref<Character>& owner, const Ref<SceneObject>& parent, const Ref<SceneObject>& worldTr) override;
  void ShowBlood() { isShow = alwaysShow = true; }
  void ShowUI();
  void HideUI();
  void UpdatePosition() override;

 protected:
  virtual bool showValues();  // false: the bar is no longer needed
  virtual void leave();
  float lifeLeft() const;

 private:
  void showOrHide();
  void hideSlider();
  void despawnIfDying();
  bool isInShow = false;
  double showTime = 0;
};

class SummonBloodInfoController : public BloodInfoController {
 public:
  Ref<Slider> lifeTimeSlider;

 protected:
  bool showValues() override;
};

// The bar of an elite enemy, with a name.
class LieutenantGeneralBloodInfoController : public BloodInfoController {
 public:
  Ref<Text> textName;

 protected:
  bool showValues() override;
  void leave() override;
};

// A bar for the time that an ally still stays.
class CDInfoController : public BloodInfoController {
 public:
  Ref<Image> aidImage;  // if it is set, the bar is always shown
  void SetFollowTransform(const Ref<Character>& owner, const Ref<SceneObject>& parent, const Ref<SceneObject>& worldTr) override;
  float currentTime() const;

 protected:
  bool showValues() override;

 private:
  float enterTime = 0, lifeTime = 0;
};
