// The hit pause: when a blow lands, everything but the attacker slows down for a moment.
#pragma once
#include <map>
#include <optional>

#include "engine/motion/animator.h"
#include "framework/BaseISingleton.h"

class FixedMirrorManager : public BaseISingleton<FixedMirrorManager> {
 public:
  using Fighter = Ref<SceneObject>;
  using Completed = Callback<const Fighter&>;
  struct Options {
    float speed = 1;                     // of the owner, the attacker
    float fixedMirrorSpeed = 1;          // of everything else
    std::optional<float> duration = {};  // real seconds; empty: until it is reset
    bool fixedOwnerEffect = true;        // the owner's effects have a speed of their own
    float fixedEffectSpeed = -1;         // below 0: the same as `speed`
    bool unscaledTime = true;
    int actionType = 0;
  };
  // Starts a hit pause. False: another fighter's is running.
  bool FixedMirror(const Fighter& owner, const Ref<Animator>& animator, const Options& options);
  bool DoFixedMirror(const Fighter& owner, const std::vector<Fighter>& with, const std::vector<Ref<Animator>>& animators,
                     const Options& options, Completed action);
  void AddFixedCompletedAction(const Fighter& owner, Completed action);
  void ResetFixedMirror() { reset(nullptr); }
  void ResetFixedMirror(const Fighter& owner, const Ref<Animator>& animator = nullptr) {
    if (owner && owner == Owner) reset(animator);
  }
  void ResetFixedMirror(const Ref<Animator>& animator) { reset(animator); }
  bool isFreeFor(const Fighter& who) const { return !Owner || (who && std::ranges::count(owners, who)); }
  void CheckFixedOwnerEffect(const Fighter& owner, const Ref<SceneObject>& effect);  // call it for each new effect
  bool isOwner(const Fighter& fighter) const { return std::ranges::count(owners, fighter); }

  void onCreate() override;
  void onUpdate() override;  // ends the hit pause if its owner is gone

 private:
  void reset(const Ref<Animator>& animator);
  void complete(int owner);
  Fighter Owner;
  int ownerId = 0;  // stays after the owner is gone
  std::vector<Fighter> owners;
  std::vector<Ref<Animator>> ownerAnimators;
  std::vector<Ref<SceneObject>> FixedMirrorEffect;
  std::map<int, std::vector<Completed>> fixedOnCompletedDict;  // by ownerId
  bool fixedOwnerEffect = false;
};
