// Copies of templates that are used again: effects, icons that fly into place, badges.
//   ObjectPoolManager::Spawn(effect, parent, {}, 1, 0.5) goes back by itself after half a second.
#pragma once
#include "engine/scene/pool.h"

class ObjectPoolManager : public Component {
 public:
  using Copy = Ref<SceneObject>;
  // Pools are known by their template and by their number.
  static int CreatePool(const Copy& original, int preloadCount);  // one that is there stays as it is
  static int New(const Copy& original, int count);                // holds at least so many copies afterwards
  static Copy Spawn(const Copy& original, Vec3 at = {}, Quat turned = {});
  static Copy Spawn(int pool, Vec3 at = {}, Quat turned = {});
  static Copy Spawn(const Copy& original, const Copy& parent, Vec3 localPos, Vec3 localScale, float destroyTime);
  static void Unspawn(const Copy& copy);  // ended when no pool handed it out
  static void Unspawn(int pool, const Copy& copy);
  static void UnspawnAll(const Copy& original);
  static void UnspawnAll(int pool);
  static void ClearAll();  // the pools' numbers end too
  static Copy GetOPMTransform();

  void OnApplicationReset();  // copies end, pools and their numbers stay
  void onCreate() override;

 private:
  friend class ObjectDestroyInPool;
  using Pool = Ref<TemplatePool>;
  static Ref<ObjectPoolManager> manager();
  Pool find(int pool) const;
  Copy take(const Pool& pool, Vec3 at, Quat turned);
  std::vector<Pool> poolList;
};

// On a copy that goes back by itself. One that is put away before its time isn't used again.
class ObjectDestroyInPool : public Component {
 public:
  float delayTime = .5f;
  void onStart() override;
  void onDisable() override;

 private:
  bool IsAutoDestroy = false;
};
