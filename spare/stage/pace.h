// Components that change at what pace things play.
#pragma once
#include "engine/motion/animator.h"

class Particles;

// For an animation's events: slow motion for the whole game.
class AnimationTimeScale : public Component {
 public:
  void SetTime(float time);
  void Reset() { SetTime(1); }
};

// The animations and particles here and below run on real time, whatever the game's does.
class AnimatorUnScaledTime : public Component {
 public:
  static void Add(const Ref<SceneObject>& object) { object->getOrAdd<AnimatorUnScaledTime>(); }
  static void Remove(const Ref<SceneObject>& object) { destroy(Ref<Component>(object->get<AnimatorUnScaledTime>())); }
  void SetDataAnimator();
  void SetDataParticle();
  static void ResetParitcle(Particles& particles);

  void onCreate() override;
  void onUpdate() override;
  void onDestroy() override;

 private:
  struct ParticleVo {
    Ref<Particles> p;
    bool activeInHierarchy;
  };
  std::vector<ParticleVo> particles;
  std::vector<std::pair<Ref<Animator>, AnimatorUpdateMode>> ans;
};
