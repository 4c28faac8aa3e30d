// One instance of an effect: it starts its animators, particles and trails anew at each use, and goes back to the pool when they are done.
#pragma once
#include <limits>
#include <optional>

#include "engine/motion/animator.h"

class Particles;
class Trail;

enum class RemoveType : int { RemoveOnDisableWithParnetActiveInHierarchy, RemoveOnDisableWithActiveSelf, RemoveOnDisable };

// A part of an effect that must forget something before it is used again.
class IResetDataBeforePool {
 public:
  virtual void ResetDataBeforePool() = 0;

 protected:
  ~IResetDataBeforePool() = default;
};

// Marks what takes the layer that an effect is given. By itself it puts its object on the highest layer of its mask.
class CustomLayerSet : public Component {
 public:
  int customLayer = 0;
  void onCreate() override;
};

class EffectController : public Component {
 public:
  static constexpr float endless = std::numeric_limits<float>::infinity();

  bool hasCustomLayer = false;
  RemoveType removeType = RemoveType::RemoveOnDisableWithParnetActiveInHierarchy;
  bool reverseByDirction = false;  // mirrored when it faces against the battle's forward direction
  std::vector<Ref<Animator>> animators;
  std::vector<Ref<Particles>> particles;

  int Id = 0;
  int age = 0;  // its number among those that play; 0: it is put away
  int layer = -1;
  float timer = 0, timeCounter = endless;  // seconds played, and left; endless: its content decides
  bool checkLoop = false, UseLimit = true, IsAutoDestroy = false, isPool = true, isDestroy = false;
  Callback<const Ref<EffectController>&> OnEffectDestory;  // once, at the next release

  // --- for the pool
  void InitData(float duration, bool checkLoop, bool useLimit, bool autoDestroy, bool pool);
  void Init(float duration, bool checkLoop, bool useLimit, bool autoDestroy, bool pool);
  void Init() { Init(timeCounter, checkLoop, UseLimit, IsAutoDestroy, isPool); }
  float scale() const { return m_scale; }
  void scale(float factor);  // of its size at creation, whatever it hangs on
  void SetLayer(int layer);
  void resetParts();
  void OnDisableRemove();

  // --- for whoever asked for it
  void SetCheckLoop(bool value) { checkLoop = value; }
  void SetLifeTime(float seconds);  // below 0: its content decides
  void SetFixedMirror(bool value, float fixedSpeed);
  void SetUnScaleTime(bool value, float timeScale);
  void AnimatorPlay(bool inFixedTime, int stateNameHash, float time) { AnimatorCrossFade(inFixedTime, stateNameHash, 0, time); }
  void AnimatorCrossFade(bool inFixedTime, int stateNameHash, float duration, float time);
  void SetTarget(const Ref<SceneObject>& target, Vec3 offset);
  void SetParticleScale(Vec3 scale, float scaleSize);
  void SetParticleInitScale();
  void ResetParticleScale();
  void SetScale(float scale);
  bool IsPlaying() const;
  void UpdateEffect(float deltaTime);
  void CheckActive();
  void Pause();
  void UnPause();
  void UpdateParticleSpeed();
  void ResetEffect();
  void InitReverseData();
  void ReverseTransform();

  void onCreate() override;
  void onEnable() override;
  void onDisable() override;
  void onFixed() override;
  void onLate() override;
  void onDestroy() override;

 private:
  struct OriAnimatorInfo {
    Ref<Animator> animator;
    float speed;
    AnimatorUpdateMode updateMode;
    std::string defaultState;
  };
  struct OriParticleInfo {
    Ref<Particles> particles;
    bool useUnscaledTime;
    std::optional<Vec2> sizes;  // at birth and at the end, before they were scaled
  };
  void paceAnimators();
  void giveBack();

  std::vector<OriAnimatorInfo> oriAnimatorInfos;
  std::vector<OriParticleInfo> oriParticleInfos;
  std::vector<Ref<Trail>> trailRenders;
  Ref<SceneObject> m_Target;
  Vec3 m_TargetPositionOffset;
  std::optional<Vec3> originalScale;
  float m_scale = 1, timeScale = 1, fixedSpeed = 1;
  bool unScaleTime = false, isFixedMirror = false, lastPause = false;
  int disableFrame = -1;
};
