/*
 * Plays a light effect on a figure and keeps at most one instance of it. Show restarts the running
 * effect, or loads the bundle and then the asset before copying it; reset sets the timers that
 * fade and destroy it.
 */
#include "ui/tips/TipLevelUp.h"

#include "assets/AssetBundleMBController.h"
#include "assets/LoadManager.h"
#include "engine/world/particles.h"

DESCRIBE("TipLevelUp", TipLevelUp, void);

Question<Ref<SceneObject>()> townRole;

void TipLevelUp::Show(const Ref<SceneObject>& parent) {
  const Ref<SceneObject> on = parent ? parent : townRole();
  if (!on) return;
  if (instance) return instance->reset(on);
  static const std::string group = "TipLevelUp", bundle = "ui/views/fx_level_up";
  const auto shown = [on](const Ref<SceneObject>& effect) {
    // Another call may have made its copy while this one was loading.
    if (instance) return instance->reset(on);
    if (!effect) return;
    const Ref<SceneObject> copy = instantiate(effect, on);
    AssetBundleTrack::GetOrAddTrack(copy, {group});
    copy->add<TipLevelUp>()->reset(on);
  };
  const BundlesLoaded there{on.get(), [on, shown] {
                              LoadManager::GetBundleAsset<SceneObject>(bundle, "fx_level_up", {on.get(), shown}, {.group = group});
                            }};
  LoadManager::LoadAssetBundle(bundle, {.group = group, .onCompleted = there, .runInBackground = true});
}

void TipLevelUp::onCreate() { instance = this; }

// Plays the effect from its start.
void TipLevelUp::reset(const Ref<SceneObject>& parent) {
  object().setParent(parent, false);
  object().setActive(true);
  for (const Ref<Particles>& light : object().allBelow<Particles>()) light->emitting = true;
  // Timers of an earlier play would cut this one short: restarted after 1 s, it would fade 0.4 s
  // later.
  cancelAll();
  after(1.4, &TipLevelUp::fade);
  after(2.3, &TipLevelUp::remove);
}
// Particles already in the air keep 0.9 s before remove.
void TipLevelUp::fade() {
  for (const Ref<Particles>& light : object().allBelow<Particles>()) light->emitting = false;
}
