// A component of which there is one. A further one is taken off its object, which stays.
#pragma once
#include "framework/BaseISingleton.h"

template <class T> class Single : public Component {
 public:
  static Ref<T> I() {
    if (instance) return instance;
    instance = loop.findAny<T>();
    if (instance) instance->Init();
    else noManager(typeName(Described<T>::type, typeid(T)));
    return instance;
  }
  static bool IsValid() { return bool(instance); }

  virtual void Init() {}
  void onCreate() override { CheckInstance(); }
  void onDestroy() override {
    if (isInstance()) instance = nullptr;
  }

 protected:
  bool CheckInstance() {
    if (!instance) I();
    if (!isInstance()) destroy(Ref<Component>(this));
    return isInstance();
  }

 private:
  bool isInstance() const { return static_cast<const Component*>(instance.get()) == this; }
  static inline Ref<T> instance;
};
