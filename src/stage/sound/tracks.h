// The objects that sounds play on, and the pools that they come from.
#pragma once
#include "stage/sound/AudioExtensions.h"

// A component of each object that plays a sound. When the sound has ended, it returns the object to its pool.
class DynamicSoundGroupTrack : public Component {
 public:
  // --- set by the template; with a clip, the object is never pooled
  std::string clip, busName;
  bool loop = false;
  float minDistance = 10, maxDistance = 40;  // a placed sound has full volume up to the first distance, and is silent beyond the second

  std::string key;  // names this play
  bool isRuning = false, usePool = false;
  bool isPlaced = false;
  struct Song {
    std::string clip, player;
    bool loop;
    double from;
    float volume;
    bool apart;
  };
  std::optional<Song> song;  // set for music
  int hashcode = -1;         // id of its template
  Ref<Sound> sound;
  Ref<SceneObject> followed;
  float volume = 1;

  bool plays(const std::string& name) const;
  void beginSong();
  bool DoUpdate();  // false: it has ended
  void EndTrack(bool isDisable);
  void hearFrom(const Pose& listener);
  void onDisable() override;
};

namespace AudioExtensions {
enum Usual { M2DS, M3DS, MPL };
Ref<SceneObject> usualTemplate(Usual which);
Ref<SceneObject> GetPoolDynamicObject(const Ref<SceneObject>& original);  // the one that has waited longest, or a new one
void addToPool(int hashCode, const Ref<SceneObject>& object);
void poll(const Pose& listener);  // called once a frame
}  // namespace AudioExtensions
