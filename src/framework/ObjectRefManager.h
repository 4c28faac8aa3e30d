// Knows the users of each loaded resource, so that unused ones can be released, with their pools.
#pragma once
#include <map>
#include <set>

#include "framework/BaseISingleton.h"

// A user is a scene object, or a number that the caller chooses.
class ObjectRefManager : public BaseISingleton<ObjectRefManager> {
 public:
  enum UnLoadResult { None = 0, Normal = 1, NotAll = 2, PoolManager = 4, NetPool = 8 };  // flags; NotAll: some resources have other users
  struct RefInfo {
    Ref<Object> obj;
    std::set<int> countHash;  // its users
    bool isNetGame = false;
  };

  static Ref<ObjectRefManager> I() { return CreateInstance(true); }
  void AddObjRef(const Ref<Object>& res, int key, bool isNetGame);
  void AddObjRef(const Ref<Object>& res, const Ref<SceneObject>& user, bool isNetGame);
  int UnLoadRef(int key, bool checkPool);  // checkPool: templates without users lose their pools
  int UnLoadRef(const Ref<SceneObject>& user, bool checkPool) { return user ? UnLoadRef(user->id(), checkPool) : None; }
  const RefInfo* GetRObjectRefInfo(const Ref<Object>& res) const;  // null: it has no users
  std::vector<Ref<Object>> GetResObject(int key) const;            // in the order of AddObjRef
  std::vector<Ref<Object>> GetResObject(const Ref<SceneObject>& user) const;
  void ClearRef() {
    resourcesOf.clear();
    resources.clear();
  }

 private:
  using Id = const Life*;  // unique as long as a Ref to the resource exists, even after its end
  std::map<int, std::vector<Id>> resourcesOf;
  std::map<Id, RefInfo> resources;
};
