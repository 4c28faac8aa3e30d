// The open scenes: each a root with all that stands in it. What is made without a parent belongs to the active one.
#pragma once
#include "engine/scene/template.h"

class SceneLoading : public Object {
 public:
  bool isDone = false;
  float progress = 0;
};

class Scenes {
 public:
  // From the next frame on it stands, in place of all others or beside them.
  Ref<SceneLoading> load(const std::string& name, const Json& document, bool additive);
  void loadNow(const std::string& name, const Json& document, bool additive);
  bool unload(const std::string& name);  // false: it isn't open, or it is the last one
  void activate(const std::string& name);
  void merge(const std::string& from, const std::string& into);  // what stands in the one moves to the other
  std::vector<std::string> open() const;
  Event<> onLoaded, onUnloaded;

 private:
  Ref<SceneObject> find(const std::string& name) const;
  std::vector<Ref<SceneObject>> all;
};
extern Scenes scenes;
