// Managers that exist only once: DelayActionManager::I().
#pragma once
#include "engine/scene/loop.h"
#include "framework/DataBind.h"

std::string typeName(const Type* type, const std::type_info& info);
void noManager(const std::string& name);
Ref<SceneObject> managerObject(std::string name, bool lasting);

// A scene's manager is found on first use and ends with its scene. Managers of the whole game are created at the start and stay.
template <class T> class BaseISingleton : public BehaviourDataBind {
 public:
  static Ref<T> I() {
    if (instance) return instance;
    instance = loop.findAny<T>();
    if (instance) instance->Init();
    else noManager(typeName(Described<T>::type, typeid(T)));
    return instance;
  }
  static Ref<T> CreateInstance(bool dontDestroyOnLoad) {
    if (instance) return instance;
    const std::string name = typeName(Described<T>::type, typeid(T));
    const Ref<SceneObject> object = managerObject(name.substr(name.rfind('.') + 1), dontDestroyOnLoad);
    instance = object->template add<T>();
    instance->Init();
    return instance;
  }
  static bool IsValid() { return bool(instance); }  // doesn't search the scene, and logs no error

  virtual void Init() {}  // may run twice
  void onCreate() override { CheckInstance(); }
  void onDestroy() override {
    if (!isInstance()) return;
    instance = nullptr;
    BehaviourDataBind::onDestroy();
  }

 protected:
  // False: there is another, so this one's object is destroyed.
  virtual bool CheckInstance() {
    if (!instance) I();
    if (isInstance()) return true;
    destroy(Ref<SceneObject>(&object()));
    return false;
  }
  virtual void SetInstance(Ref<T> to) { instance = to; }
  bool isInstance() const { return static_cast<const Component*>(instance.get()) == this; }
  static inline Ref<T> instance;
};
