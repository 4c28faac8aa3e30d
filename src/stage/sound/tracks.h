// The objects that sounds play on, and the pools that they come from.
#pragma once
#include "stage/sound/AudioExtensions.h"

// On each of them. It follows the play, and at its end puts the object back.
class DynamicSoundGroupTrack : public Component {
 public:
  // --- what its template says; one that names a clip is never pooled
  std::string clip, busName;
  bool loop = false;
  float minDistance = 10, maxDistance = 40;  // a placed sound is at its loudest up to the one, and silent beyond the other

  std::string key;  // of this play
  bool isRuning = false, usePool = false;
  bool isPlaced = false;
  struct Song {
    std::string clip, player;
    bool loop;
    double from;
    float volume;
    bool apart;
  };
  std::optional<Song> song;  // of music
  int hashcode = -1;         // of its template
  Ref<Sound> sound;
  Ref<SceneObject> followed;
  float volume = 1;

  bool plays(const std::string& name) const;
  void beginSong();
  bool DoUpdate();  // false: it is over
  void EndTrack(bool isDisable);
  void hearFrom(const Pose& listener);
  void onDisable() override;
};

namespace AudioExtensions {
enum Usual { M2DS, M3DS, MPL };
Ref<SceneObject> usualTemplate(Usual which);
Ref<SceneObject> GetPoolDynamicObject(const Ref<SceneObject>& original);  // the one that has waited longest, else a new one
void addToPool(int hashCode, const Ref<SceneObject>& object);
void poll(const Pose& listener);  // once a frame
}  // namespace AudioExtensions
