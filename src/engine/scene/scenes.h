// The open scenes. Each is a root object with everything in it. Objects that are made without a parent go into the active scene.
#pragma once
#include "engine/scene/template.h"

class SceneLoading : public Object {
 public:
  bool isDone = false;
  float progress = 0;
};

class Scenes {
 public:
  // Opens a scene soon, at the latest in the next frame. additive: the other scenes stay open.
  Ref<SceneLoading> load(const std::string& name, const Json& document, bool additive);
  void loadNow(const std::string& name, const Json& document, bool additive);
  bool unload(const std::string& name);  // false: it isn't open, or it is the last one
  void activate(const std::string& name);
  void merge(const std::string& from, const std::string& into);  // moves all objects of `from` into the other scene, and closes it
  std::vector<std::string> open() const;
  Event<> onLoaded, onUnloaded;

 private:
  Ref<SceneObject> find(const std::string& name) const;
  std::vector<Ref<SceneObject>> all;
};
extern Scenes scenes;
