/*
 * Opens, closes and merges scenes, each of which is a root object built from a document. load()
 * leaves the work to a timer that calls loadNow(), which builds the scene inactive, makes it known
 * and then activates it. `loop.scene` is the scene that receives objects without a parent, so it
 * is changed along with the list.
 */
#include "engine/scene/scenes.h"

#include <algorithm>

#include "engine/scene/loop.h"

Scenes scenes;

Ref<SceneObject> Scenes::find(const std::string& name) const {
  for (const auto& scene : all)
    if (scene && scene->name == name) return scene;
  return nullptr;
}

std::vector<std::string> Scenes::open() const {
  std::vector<std::string> names;
  for (const auto& scene : all)
    if (scene) names.push_back(scene->name);
  return names;
}

void Scenes::loadNow(const std::string& name, const Json& document, bool additive) {
  if (!additive) {
    for (const auto& scene : std::exchange(all, {})) destroy(scene);
    onUnloaded();
  }
  // With no current scene, build() makes the new object a root instead of a child of the open
  // scene.
  const Ref<SceneObject> before = std::exchange(loop.scene, nullptr);
  Json whole = document.isObject() ? document.copy() : Json::members({});
  whole.set("name", name);
  whole.set("active", false);                   // until `loop.scene` is set
  const Ref<SceneObject> scene = build(whole);  // as one document, so that all its objects can refer to each other
  std::erase_if(all, [](const Ref<SceneObject>& one) { return !one; });
  all.push_back(scene);
  // Set before activation, so that objects created by the first hooks land in the right scene. An
  // additive scene becomes the current one only if there was none.
  loop.scene = additive && before ? before : scene;
  scene->setActive(true);
  onLoaded();
}

Ref<SceneLoading> Scenes::load(const std::string& name, const Json& document, bool additive) {
  const auto loading = make<SceneLoading>();
  loop.after(0,
             {forever(),
              [=, this] {
                guarded("scene", [&] { loadNow(name, document, additive); });
                loading->progress = 1;
                loading->isDone = true;
              }},
             Clock::real);
  return loading;
}

bool Scenes::unload(const std::string& name) {
  const Ref<SceneObject> scene = find(name);
  if (!scene || open().size() < 2) return false;
  std::erase(all, scene);
  if (loop.scene == scene) loop.scene = all[0];
  destroy(scene);
  onUnloaded();
  return true;
}

void Scenes::activate(const std::string& name) {
  if (const Ref<SceneObject> scene = find(name)) loop.scene = scene;
}

void Scenes::merge(const std::string& from, const std::string& into) {
  const Ref<SceneObject> old = find(from), target = find(into);
  if (!old || !target || old == target) return;
  // A copy, because each setParent() takes a child out of the original list.
  for (const Ref<SceneObject>& child : std::vector<Ref<SceneObject>>(old->children().begin(), old->children().end()))
    child->setParent(target, true);
  unload(from);
}
