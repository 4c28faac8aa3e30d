// Who uses which loaded resource, so that what nobody uses any more can be let go, with its pools.
#pragma once
#include <map>
#include <set>

#include "framework/BaseISingleton.h"

// A user is a scene object, or any number that stands for one.
class ObjectRefManager : public BaseISingleton<ObjectRefManager> {
 public:
  enum UnLoadResult { None = 0, Normal = 1, NotAll = 2, PoolManager = 4, NetPool = 8 };  // flags; NotAll: others still use something
  struct RefInfo {
    Ref<Object> obj;
    std::set<int> countHash;  // its users
    bool isNetGame = false;
  };

  static Ref<ObjectRefManager> I() { return CreateInstance(true); }
  void AddObjRef(const Ref<Object>& res, int key, bool isNetGame);
  void AddObjRef(const Ref<Object>& res, const Ref<SceneObject>& user, bool isNetGame);
  int UnLoadRef(int key, bool checkPool);  // checkPool: templates that he was the last to use lose their pools
  int UnLoadRef(const Ref<SceneObject>& user, bool checkPool) { return user ? UnLoadRef(user->id(), checkPool) : None; }
  const RefInfo* GetRObjectRefInfo(const Ref<Object>& res) const;  // null: nobody uses it
  std::vector<Ref<Object>> GetResObject(int key) const;            // in the order in which he took them
  std::vector<Ref<Object>> GetResObject(const Ref<SceneObject>& user) const;
  void ClearRef() {
    resourcesOf.clear();
    resources.clear();
  }

 private:
  using Id = const Life*;  // stays unique while a Ref to the resource is held, also after its end
  std::map<int, std::vector<Id>> resourcesOf;
  std::map<Id, RefInfo> resources;
};
