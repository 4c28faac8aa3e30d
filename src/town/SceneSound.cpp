#include "engine/scene/messages.h"
#include "engine/sound/sound.h"
#include "ui/func/Func.h"

namespace {
// What is heard in a place when nothing else plays: birds above the town. It goes with its scene.
class SceneSound : public Component {
 public:
  std::string audioClip;
  void onEnable() override {
    messages.add("MainCarScene.PlaySceneSound", this, &SceneSound::play);
    play();
  }
  void onDisable() override {
    messages.remove("MainCarScene.PlaySceneSound", this, &SceneSound::play);
    if (const Ref<Sound> now = sounds ? sounds->music(playlist) : nullptr; now && now->name == audioClip) now->stop(1);
  }

 private:
  static constexpr const char* playlist = "PlaylistController";
  void play() { Func::PlayBGM2Clip(audioClip, playlist); }
};
DESCRIBE("SceneSound", SceneSound, void, audioClip);
}  // namespace
