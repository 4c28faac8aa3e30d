// Each sound and each piece of music plays on its own object from a pool. Clips are names in content/sounds.
#pragma once
#include <optional>

#include "engine/scene/scene.h"

class Sound;

struct PlaySoundResult {
  Ref<SceneObject> dynamicObject;  // hiding it stops the sound
  Ref<Sound> soundResult;          // null for music, and if nothing has started
};

struct SoundPlay {
  std::string busName = {};  // "UI", "FX", "FX_Hit", "BG"; empty: none
  std::string key = {};
  Ref<SceneObject> parent = {};  // its object becomes a child of this, and never returns to a pool
  float volumePercentage = 1;
  std::optional<float> pitch = {};
  float delaySoundTime = 0;
  std::string variationName = {};
  bool destroyOnLoad = true;           // ends with the scene
  Ref<SceneObject> dynamicSound = {};  // a template that replaces the usual one
  bool usePool = true;
};

struct MusicPlay {
  std::string playListName = {};  // the music player; empty: the default one
  std::string key = {};
  Ref<SceneObject> parent = {};
  std::optional<bool> isLoop = true;
  double from = 0;  // the second to start from
  float volume = 1;
  bool apart = false;  // plays even while the game's music is muted
  bool destroyOnLoad = false;
  Ref<SceneObject> dynamicList = {};
  bool usePool = true;
};

// If both clip and template are missing, nothing plays and the result is empty.
namespace AudioExtensions {
PlaySoundResult PlayKeySound2D(const std::string& clip, const SoundPlay& how = {});
PlaySoundResult PlayKeySound3DAtVector3(const std::string& clip, Vec3 sourcePosition, const SoundPlay& how = {});
PlaySoundResult PlayKeySound3DAtTransform(const std::string& clip, const Ref<SceneObject>& sourceTrans, const SoundPlay& how = {});
PlaySoundResult PlayKeySound3DFollowTransform(const std::string& clip, const Ref<SceneObject>& sourceTrans, const SoundPlay& how = {});
PlaySoundResult PlayKeyList(const std::string& clip, const MusicPlay& how = {});
}  // namespace AudioExtensions
