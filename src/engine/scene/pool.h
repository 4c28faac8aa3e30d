// Pools of objects that are used again, instead of being created each time.
#pragma once
#include <functional>

#include "engine/scene/scene.h"

// Starts with `size` items, and adds `step` more whenever all are in use. Items can come back in any order.
template <class T> class ObjectPool : public Object {
 public:
  using Make = std::function<T(ObjectPool&)>;
  ObjectPool(Make make, int size, int step = 1) : make(std::move(make)), step(step) { grow(size); }

  T Allocate() {
    destroyed = false;
    if (next == int(items.size())) grow(std::max(1, step));
    return items[size_t(next++)];
  }
  void Release(T item) {
    destroyed = false;
    if (next > 0) items[size_t(--next)] = std::move(item);
  }
  int Allocated() const { return next; }
  template <class Each> void Destroy(Each each) {
    const std::vector<T> all = std::exchange(items, {});
    next = 0;
    destroyed = true;
    for (const T& item : all) each(item);
  }
  void Destroy() {
    Destroy([](const T&) {});
  }

  std::vector<T> items;  // the free ones begin at index `next`
  bool destroyed = false;
  bool autoDestroy = false;  // for the pool's owner: destroy it when its last item comes back

 private:
  void grow(int by) {
    if (!make) return;
    for (int i = 0; i < by; ++i) items.push_back(make(*this));
  }
  Make make;
  int step, next = 0;
};

// Copies of one template. A copy that comes back is parked and used again, the longest parked first.
class TemplatePool : public Object {
 public:
  Ref<SceneObject> original, shelf;  // shelf: the parent of parked copies
  std::vector<Ref<SceneObject>> parked, out;

  Ref<SceneObject> take(const Ref<SceneObject>& parent = nullptr);
  bool giveBack(const Ref<SceneObject>& copy);  // false: it isn't in use
  void giveAllBack();
  void fill(int count);  // makes copies until there are this many, parked or in use
  int count() const { return int(parked.size() + out.size()); }
  void clear();  // destroys all copies
};

// How a SpawnPool makes and keeps the copies of one template.
struct SpawnOptions {
  int preload = 1;
  bool overTime = false;  // make the first copies over several frames
  int frames = 2;
  double delay = 0;
  bool limit = false;  // at most `most` copies are in use at the same time
  int most = 100;
  bool oldestFirst = false;  // at this limit, the oldest copy is taken back; false: there is no new one
  bool cull = false;         // destroy unused copies until `cullAbove` are left: `cullMost` of them every `cullDelay` seconds
  int cullAbove = 50, cullMost = 5;
  double cullDelay = 60;
};

// Has a name, and a pool for every template that it copies.
class SpawnPool : public Component {
 public:
  struct Served : TemplatePool {
    std::string name;
    SpawnOptions options;
    int target = 0;  // number of copies that it makes in advance
    bool culling = false;
  };
  std::string poolName;
  std::vector<Ref<Served>> pools;

  static Ref<SpawnPool> named(std::string_view name, bool make = true);
  static std::vector<Ref<SpawnPool>> all();

  Ref<Served> find(const Ref<SceneObject>& original) const;
  Ref<Served> serve(const Ref<SceneObject>& original, const SpawnOptions& options = {});  // options: only for a new template
  bool remove(const Ref<SceneObject>& original);                                          // also destroys all its copies
  Ref<SceneObject> Spawn(const Ref<SceneObject>& original, Pose at = {}, const Ref<SceneObject>& parent = nullptr);
  void Despawn(const Ref<SceneObject>& copy, double seconds = 0);
  void DespawnAll();
  void preload(const Ref<Served>& pool);  // makes the missing copies over several frames
  void PreloadAgain();                    // makes the missing copies of all templates

  void onDestroy() override;

 private:
  Routine fill(Ref<Served> pool);
  Routine cull(Ref<Served> pool);
};
