// Definitions of fighters and moves are shared. To change one, allocate a copy; once its last user releases it, the copy is used again.
#pragma once
#include <algorithm>

#include "engine/core/copies.h"
#include "engine/core/log.h"
#include "engine/scene/pool.h"
#include "framework/GlobalData.h"

// class MoveInfo : public PoolObjectData<MoveInfo>. It needs a DESCRIBE, as its fields are copied by name.
template <class T> class PoolObjectData : public Object {
 public:
  // Returns a copy of this definition. count: how many copies the first call creates.
  Ref<T> Allocate(int count = 1) {
    T* const original = this->original();
    if (!GlobalData::I()->DataPool()) return copyOf(original);
    Ref<Pool>& pool = original->copies;
    if (!pool || pool->destroyed) pool = make<Pool>([original](ObjectPool<Ref<T>>&) { return copyOf(original); }, count);
    const Ref<T> copy = pool->Allocate();
    copy->pooled = true;
    return copy;
  }
  // Returns a copy of this definition with the values of `source`.
  Ref<T> Allocate(const T& source, int count) {
    const Ref<T> copy = Allocate(count);
    if (&source != original()) copy->Release(source);
    return copy;
  }
  Ref<T> Original() const { return static_cast<T*>(definition.get()); }  // null: this is the definition itself
  int poolLength() const { return copies && !copies->destroyed ? int(copies->items.size()) : 0; }
  void AddReferenceCount(int count) { referenceCount += count; }
  // Removes `count` users. Without users, the copy returns to its pool. poolDestroy: the pool is destroyed once all copies are back.
  void TryDestroy(int count, bool poolDestroy) {
    referenceCount -= count;
    T* const from = static_cast<T*>(definition.get());
    const Ref<Pool> pool = pooled && from ? from->copies : nullptr;
    if (pool && poolDestroy) pool->autoDestroy = true;
    if (referenceCount > 0 || !copied) return;
    referenceCount = 0;
    const Ref<T> self = static_cast<T*>(this);
    self->Release(from ? *from : *make<T>());  // even without a pool: copies that refer to each other would never be freed
    if (!pool || pool->destroyed) return;
    pooled = false;
    pool->Release(self);
    if (!pool->autoDestroy || pool->Allocated()) return;
    from->copies = nullptr;
    pool->Destroy();
  }
  // Takes over these values. T can have its own Release, which resets more.
  void Release(const T& values) { copyAll(*Described<T>::type, static_cast<T*>(this), &values, {}); }

  int referenceCount = 0;

 private:
  using Pool = ObjectPool<Ref<T>>;
  T* original() { return definition ? static_cast<T*>(definition.get()) : static_cast<T*>(this); }
  static Ref<T> copyOf(T* original) {
    const Ref<T> copy = make<T>();
    copy->definition = original;
    copy->copied = true;
    copy->Release(*original);
    return copy;
  }
  Watch definition;  // what this is a copy of
  Ref<Pool> copies;  // of this definition
  bool copied = false, pooled = false;
};
