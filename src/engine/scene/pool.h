// Things that are used again instead of being made anew.
#pragma once
#include <functional>

#include "engine/scene/scene.h"

// It is made with a number of items and grows by a step when all are out. Items come back in any order.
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

  std::vector<T> items;  // those that are out stand first
  bool destroyed = false;
  bool autoDestroy = false;  // ends when its last item comes back

 private:
  void grow(int by) {
    if (!make) return;
    for (int i = 0; i < by; ++i) items.push_back(make(*this));
  }
  Make make;
  int step, next = 0;
};

// The copies of one template: handed out, and parked for the next who asks, the longest parked first.
class TemplatePool : public Object {
 public:
  Ref<SceneObject> original, shelf;  // parked copies hang below the shelf
  std::vector<Ref<SceneObject>> parked, out;

  Ref<SceneObject> take(const Ref<SceneObject>& parent = nullptr);
  bool giveBack(const Ref<SceneObject>& copy);  // false: it isn't out
  void giveAllBack();
  void fill(int count);  // copies that there are to be, parked and handed out
  int count() const { return int(parked.size() + out.size()); }
  void clear();  // ends every copy
};

// Pools by name, each with one pool for every template it serves.
struct SpawnOptions {
  int preload = 1;
  bool overTime = false;  // spread the making of them over frames
  int frames = 2;
  double delay = 0;
  bool limit = false;  // no more than so many at once
  int most = 100;
  bool oldestFirst = false;  // at the limit the oldest is taken back, else nothing is handed out
  bool cull = false;         // ends parked copies that nobody needs
  int cullAbove = 50, cullMost = 5;
  double cullDelay = 60;
};

class SpawnPool : public Component {
 public:
  struct Served : TemplatePool {
    std::string name;
    SpawnOptions options;
    int target = 0;  // copies that it is to hold
    bool culling = false;
  };
  std::string poolName;
  std::vector<Ref<Served>> pools;

  static Ref<SpawnPool> named(std::string_view name, bool make = true);
  static std::vector<Ref<SpawnPool>> all();

  Ref<Served> find(const Ref<SceneObject>& original) const;
  Ref<Served> serve(const Ref<SceneObject>& original, const SpawnOptions& options = {});  // the options count when it is new
  bool remove(const Ref<SceneObject>& original);                                          // with all its copies
  Ref<SceneObject> Spawn(const Ref<SceneObject>& original, Pose at = {}, const Ref<SceneObject>& parent = nullptr);
  void Despawn(const Ref<SceneObject>& copy, double seconds = 0);
  void DespawnAll();
  void preload(const Ref<Served>& pool);  // fills it up to its target, one after the other, over frames
  void PreloadAgain();                    // all of them

  void onDestroy() override;

 private:
  Routine fill(Ref<Served> pool);
  Routine cull(Ref<Served> pool);
};
