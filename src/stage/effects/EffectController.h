// An instance of an effect. Restarts its animators, particles and trails at each use, and returns to the pool when they are done.
#pragma once
#include <limits>
#include <optional>

#include "engine/motion/animator.h"

class Particles;
class Trail;

enum class RemoveType : int { RemoveOnDisableWithParnetActiveInHierarchy, RemoveOnDisableWithActiveSelf, RemoveOnDisable };

// A part of an effect that has to be reset before the next use.
class IResetDataBeforePool {
 public:
  virtual void ResetDataBeforePool() = 0;

 protected:
  ~IResetDataBeforePool() = default;
};

// Marks objects that take the effect's layer when it is set. Before, they have the highest layer in the mask customLayer.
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
  bool reverseByDirction = false;  // mirrored if it faces against the battle's forward direction
  std::vector<Ref<Animator>> animators;
  std::vector<Ref<Particles>> particles;

  int Id = 0;
  int age = 0;  // its number in order of use; 0: idle
  int layer = -1;
  float timer = 0, timeCounter = endless;  // seconds played, and left; endless: until its content has played
  bool checkLoop = false, UseLimit = true, IsAutoDestroy = false, isPool = true, isDestroy = false;
  Callback<const Ref<EffectController>&> OnEffectDestory;  // called once, at the next release

  // --- called by the pool
  void InitData(float duration, bool checkLoop, bool useLimit, bool autoDestroy, bool pool);
  void Init(float duration, bool checkLoop, bool useLimit, bool autoDestroy, bool pool);
  void Init() { Init(timeCounter, checkLoop, UseLimit, IsAutoDestroy, isPool); }
  float scale() const { return m_scale; }
  void scale(float factor);  // relative to its size at creation, whatever its parent is
  void SetLayer(int layer);
  void resetParts();
  void OnDisableRemove();

  // --- how it plays
  void SetCheckLoop(bool value) { checkLoop = value; }
  void SetLifeTime(float seconds);  // below 0: until its content has played
  void SetFixedMirror(bool value, float fixedSpeed);
  void SetUnScaleTime(bool value, float timeScale);
  void AnimatorPlay(bool inFixedTime, int stateNameHash, float time) { AnimatorCrossFade(inFixedTime, stateNameHash, 0, time); }
  void AnimatorCrossFade(bool inFixedTime, int stateNameHash, float duration, float time);
  void SetTarget(const Ref<SceneObject>& target, Vec3 offset);
  void SetParticleScale(Vec3 scale, float scaleSize);
  void SetParticleInitScale();
  void ResetParticleScale();
  void SetScale(float scale);  // only records the current scale as the original one, if there is none. scale() scales the effect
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
    std::optional<Vec2> sizes;  // at birth and at the end, before scaling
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
