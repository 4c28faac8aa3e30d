// Every sound and piece of music plays on an object of its own, out of a pool. A clip is a name of content/sounds.
#pragma once
#include <optional>

#include "engine/scene/scene.h"

class Sound;

struct PlaySoundResult {
  Ref<SceneObject> dynamicObject;  // hiding it stops the sound
  Ref<Sound> soundResult;          // null for music, and for what didn't start
};

struct SoundPlay {
  std::string busName = {};  // "UI", "FX", "FX_Hit", "BG"; empty: none
  std::string key = {};
  Ref<SceneObject> parent = {};  // it hangs there, and never goes back to a pool
  float volumePercentage = 1;
  std::optional<float> pitch = {};
  float delaySoundTime = 0;
  std::string variationName = {};
  bool destroyOnLoad = true;           // it ends with the scene
  Ref<SceneObject> dynamicSound = {};  // a template in place of the usual one
  bool usePool = true;
};

struct MusicPlay {
  std::string playListName = {};  // the music player; empty: the default one
  std::string key = {};
  Ref<SceneObject> parent = {};
  std::optional<bool> isLoop = true;
  double from = 0;  // the second with which it begins
  float volume = 1;
  bool apart = false;  // it is heard also while the game's music is muted
  bool destroyOnLoad = false;
  Ref<SceneObject> dynamicList = {};
  bool usePool = true;
};

// Without a clip and without a template of one's own, nothing plays and the result is empty.
namespace AudioExtensions {
PlaySoundResult PlayKeySound2D(const std::string& clip, const SoundPlay& how = {});
PlaySoundResult PlayKeySound3DAtVector3(const std::string& clip, Vec3 sourcePosition, const SoundPlay& how = {});
PlaySoundResult PlayKeySound3DAtTransform(const std::string& clip, const Ref<SceneObject>& sourceTrans, const SoundPlay& how = {});
PlaySoundResult PlayKeySound3DFollowTransform(const std::string& clip, const Ref<SceneObject>& sourceTrans, const SoundPlay& how = {});
PlaySoundResult PlayKeyList(const std::string& clip, const MusicPlay& how = {});
}  // namespace AudioExtensions
