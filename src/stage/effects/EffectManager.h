// The pool of all effects. Register a template once, with the key of the feature that needs it. Create instances by the template's id().
//   effects->RegisterAssetPool(spark, "battle");   effects->Create(spark->id(), at, {}, 1, CONST_BOOL_DEFAULT_LIMIT);
#pragma once
#include <map>
#include <set>

#include "framework/BaseISingleton.h"
#include "stage/effects/EffectController.h"

class AsyncUploadTimeSlice;

enum class BoolEnum : int {
  None = 0,
  Pool = 1,         // reused instead of destroyed
  Limit = 2,        // counts against the limits
  AutoInit = 4,     // starts at once; otherwise call Init()
  AutoDestroy = 8,  // returns to the pool by itself, and newer effects can replace it
  CheckLoop = 16,   // looping particles keep it playing
  IgnorePoolCheck = 32,
  NetCreate = 64,
};
constexpr BoolEnum operator|(BoolEnum a, BoolEnum b) { return BoolEnum(int(a) | int(b)); }
constexpr BoolEnum& operator|=(BoolEnum& a, BoolEnum b) { return a = a | b; }
constexpr bool operator&(BoolEnum a, BoolEnum b) { return int(a) & int(b); }

class EffectManager : public BaseISingleton<EffectManager> {
 public:
  using Effect = Ref<EffectController>;
  using Place = const Ref<SceneObject>&;
  using Key = const std::string&;
  using Keys = std::vector<std::string>;
  static constexpr int NULL_EFFECT_ID = -1;
  static constexpr BoolEnum CONST_BOOL_DEFAULT_LIMIT_UNINIT = BoolEnum::Pool | BoolEnum::Limit | BoolEnum::AutoDestroy,
                            CONST_BOOL_DEFAULT = BoolEnum::Pool | BoolEnum::AutoInit | BoolEnum::AutoDestroy,
                            CONST_BOOL_DEFAULT_LIMIT = CONST_BOOL_DEFAULT | BoolEnum::Limit;

  Vec3 effectForward{1, 0, 0};
  Vec3 (*effectForwardFun)() = nullptr;
  Vec3 EffectForward() const { return effectForwardFun ? effectForwardFun() : effectForward; }

  // --- templates
  void RegisterAssetPool(Place effect, Key key);
  void RegisterAssetPool(int id, Place effect, Key key);  // the first one for an id counts
  void AddEffectOwner(Place object, Key key);
  void SetLimit(int id, int maxActiveCount);  // the limit can only grow
  Routine PreLoad(int id, int maxPoolCount, AsyncUploadTimeSlice* slice = nullptr);
  void PreLoad(const std::vector<int>& ids, int maxPoolCount);  // runs in the background
  static bool IsEffectEnable(int id) { return id != 0; }
  bool IsActiveEffect(const Effect& effect) const { return effect && m_ActiveEffects.contains(effect->age); }

  // --- instances: never null, a missing effect is an empty "null_Eff". Duration -1: until the content has played.
  Effect Create(Key key, int id, Vec3 at, Quat turn, float scaleRate, float duration, int layer, BoolEnum flags);
  Effect Create(Key key, int id, Place parent, Vec3 at, Quat turn, float scaleRate, float duration, int layer, BoolEnum flags);
  Effect Create(Key key, int id, Place parent, float scaleRate, float duration, int layer, BoolEnum flags);
  Effect Create(Key key, int id, BoolEnum flags) { return Create(key, id, Vec3(), Quat(), 1, -1, 0, flags); }
  Effect Create(int id, BoolEnum flags = CONST_BOOL_DEFAULT) { return Create("", id, flags); }
  Effect Create(int id, Vec3 at, Quat turn, float scaleRate, BoolEnum flags) { return Create("", id, at, turn, scaleRate, -1, 0, flags); }
  Effect Create(int id, Vec3 at, Quat turn, float scaleRate, float duration, int layer, BoolEnum flags) {
    return Create("", id, at, turn, scaleRate, duration, layer, flags);
  }
  Effect Create(int id, Place parent, BoolEnum flags) { return Create("", id, parent, 1, -1, 0, flags); }
  Effect Create(int id, Place parent, float scaleRate, float duration, int layer, BoolEnum flags) {
    return Create("", id, parent, scaleRate, duration, layer, flags);
  }
  Effect Create(int id, Place parent, Vec3 at, Quat turn, float scaleRate, float duration, int layer, BoolEnum flags) {
    return Create("", id, parent, at, turn, scaleRate, duration, layer, flags);
  }
  Effect CreateNullEffect(int id = 0, bool log = true);

  // --- release: at the end of the frame, unless `immediately`
  void DestroyEffect(const Effect& effect, bool isRealDestroy = false, bool immediately = false);
  void DestroyEffect(Place object, bool immediately = false);
  void DestroyEffect(Place object, Key key);  // destroys the effect if this was its last owner
  void DestroyEffects(int id);
  void DestroyEffectsEachLayer(int layer);
  void DestroyAllActiveEffects();
  void HideEffectIfParentNull();
  void CollectionEffect(Place target);  // makes all effects below it children of the pool again
  void UnregisterEffectObject(const Effect& effect);
  void UnregisterEffectObject(Place object);
  std::vector<Effect> EffectOnDisableRemove;  // hidden in this frame, so they are released at its end

  // --- clean-up
  void DestroyAllEffects(const Keys& keepKey = {});
  void DestroyAllAssetEffect(const Keys& keepKey) { dropTemplates("", keepKey, true); }
  void DestroyAllAssetEffect(Key startsWithKey, const Keys& keepKeys) { dropTemplates(startsWithKey, keepKeys, false); }
  void Reset();

  void onEnable() override { loop.onEnd.add(this, &EffectManager::endFrame); }
  void onDisable() override { loop.onEnd.remove(this, &EffectManager::endFrame); }
  void onDestroy() override;

 private:
  Effect instantiateEffect(int id, Place original);
  Effect takeIdle(int id);
  void makeRoom(int id);
  int limitOf(int id, int otherwise) const;
  void park(const Effect& effect);
  void forget(const Effect& effect);
  void destroyInstances(int id);
  void dropTemplates(Key prefix, const Keys& keep, bool ownerless);
  void endFrame();

  std::map<int, std::vector<Effect>> m_EffectPool;  // by template id: all instances, idle or not
  std::map<int, Ref<SceneObject>> m_EffectAssetPool;
  std::map<int, int> m_activeEffectLimit;
  struct Owned {
    Ref<SceneObject> object;
    std::set<std::string> keys;
  };
  std::map<int, Owned> effectOwnerKey;     // by the id of a template or an instance
  std::map<int, Effect> m_ActiveEffects;   // by age
  std::map<int, Effect> m_limitedEffects;  // effects that count against the limits
  int lastAge = 0;
  std::vector<Effect> m_nextFrameReleaseEff;
};
