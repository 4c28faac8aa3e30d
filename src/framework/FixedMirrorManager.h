// The hit pause: when a blow lands the whole game slows down for a moment, all but whoever struck it.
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
    float speed = 1;               // the owner's own
    float fixedMirrorSpeed = 1;    // of everything else
    std::optional<float> duration = {};  // real seconds, in all or with an action; without any it lasts until it is reset
    bool fixedOwnerEffect = true;  // his effects have a speed of their own
    float fixedEffectSpeed = -1;   // below 0: his
    bool unscaledTime = true;
    int actionType = 0;
  };
  // One at a time: false while somebody else's is running.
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
  void CheckFixedOwnerEffect(const Fighter& owner, const Ref<SceneObject>& effect);  // for each effect that is made
  bool isOwner(const Fighter& fighter) const { return std::ranges::count(owners, fighter); }

  void onCreate() override;
  void onUpdate() override;  // it ends with its owner

 private:
  void reset(const Ref<Animator>& animator);
  void complete(int owner);
  Fighter Owner;
  int ownerId = 0;  // also once he is gone
  std::vector<Fighter> owners;
  std::vector<Ref<Animator>> ownerAnimators;
  std::vector<Ref<SceneObject>> FixedMirrorEffect;
  std::map<int, std::vector<Completed>> fixedOnCompletedDict;  // by the owner's number
  bool fixedOwnerEffect = false;
};
