// The bars over fighters: their life, and how long a summoned one will stay.
#pragma once
#include "battle/objects/BattleStageObject.h"
#include "engine/interface/widgets.h"

class BaseBloodInfo : public IBloodInfo {
 public:
  std::string overrideOwnerName;

  // The bar hangs in parent, over worldTr if it is one that follows.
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
  bool isShow = false;     // it was asked for
  bool isDestroy = false;  // it is on its way out

 private:
  void hurt(const Ref<CharacterInfo>&, const Ref<CharacterInfo>&) { OnGetHit(); }
};

class BloodInfoController : public BaseBloodInfo {
 public:
  float fadeInTime = .5f, fadeOutTime = .5f;
  float duration = 5;  // it stays so long after a hit
  bool alwaysShow = false;
  Ref<Slider> hpSlider;

  void SetFollowTransform(const Ref<Character>& owner, const Ref<SceneObject>& parent, const Ref<SceneObject>& worldTr) override;
  void ShowBlood() { isShow = alwaysShow = true; }
  void ShowUI();
  void HideUI();
  void UpdatePosition() override;

 protected:
  virtual bool showValues();  // false: its time is over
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

// Over an elite enemy, with his name.
class LieutenantGeneralBloodInfoController : public BloodInfoController {
 public:
  Ref<Text> textName;

 protected:
  bool showValues() override;
  void leave() override;
};

// Its slider shows how much of an ally's stay is left.
class CDInfoController : public BloodInfoController {
 public:
  Ref<Image> aidImage;  // with one it is always shown
  void SetFollowTransform(const Ref<Character>& owner, const Ref<SceneObject>& parent, const Ref<SceneObject>& worldTr) override;
  float currentTime() const;

 protected:
  bool showValues() override;

 private:
  float enterTime = 0, lifeTime = 0;
};
