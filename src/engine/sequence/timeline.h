// A scripted scene: what moves when, and which sequences are played at which moment.
//   PlayableDirector:
//     playableAsset:
//       duration: 6
//       moves: [{part: Stage/Knight, field: position, to: [200, 0, 0], at: 1, seconds: 2}]
//       cues: [{at: 1, sequence: "AnimatorPlay(Run,Knight)"}]
// A move's field is "position", "scale", or a field in the DESCRIBE of one of the part's components. Without `from`, the move starts at the
// current value.
#pragma once
#include "engine/motion/clip.h"
#include "engine/motion/tween.h"

class Sequencer;

struct TimelineCue {
  float at = 0;
  std::string sequence;  // its speaker is the director's object
};

struct Timeline : Object {
  float duration = 0;
  std::vector<AnimationMove> moves;
  std::vector<TimelineCue> cues;
};

enum class DirectorWrapMode : int { Hold, Loop, None };

class PlayableDirector : public Component {
 public:
  Ref<Timeline> playableAsset;
  DirectorWrapMode extrapolationMode = DirectorWrapMode::None;
  bool playOnAwake = false;
  Event<const Ref<PlayableDirector>&> stopped;

  void Play();               // from its beginning, in real time
  void Stop();               // also closes the sequences that it has begun
  void goOn(double moment);  // jumps to this moment: running sequences end, and the next update does all that was due until then
  bool isPlaying() const { return playing; }
  double time() const { return now; }
  double duration() const { return playableAsset ? playableAsset->duration : 0; }

  void onStart() override;
  void onUpdate() override;
  void onDisable() override { closeSequences(); }

 private:
  struct Moving {
    bool begun = false, done = false;
    Ref<SceneObject> part;
    Vec3 Pose::*ofPose = nullptr;
    Vec3 from;
    FieldMix field;
  };
  void rewind();
  void bind(const AnimationMove& move, Moving& state) const;
  void show(const AnimationMove& move, Moving& state) const;
  void closeSequences();

  std::vector<Moving> moving;
  std::vector<Ref<Sequencer>> sequences;
  double now = 0, cuedUntil = 0;
  bool playing = false;
};
