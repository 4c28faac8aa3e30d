// Components with operations that the login screen's timeline calls.
#include "engine/motion/animator.h"
#include "engine/sequence/timeline.h"

namespace {

// The timeline and the figures' own animations take turns.
class CoverTimelineController : public Component {
 public:
  // Operations here switch this director on or off in step with the figures below.
  Ref<PlayableDirector> playableDirector;
  std::vector<Ref<Animator>> animators;

  // The figures stand still from the start; PauseAndPlay sets them moving.
  void onCreate() override { letFiguresMove(false); }
  void Play() {
    playableDirector->enable(true);
    // A director that is already playing is left to run on, so a repeated Play doesn't start it
    // twice.
    if (!playableDirector->isPlaying()) playableDirector->Play();
    letFiguresMove(false);
  }
  void PauseAndPlay() {
    playableDirector->enable(false);
    letFiguresMove(true);
  }

 private:
  // Empty entries in the list are skipped.
  void letFiguresMove(bool on) {
    for (const Ref<Animator>& figure : animators)
      if (figure) figure->enable(on);
  }
};

class CoverSceneAnimation : public Component {
 public:
  Ref<SceneObject> cover;
  void OnComplete() { show(cover, true); }
};

}  // namespace

DESCRIBE("CoverTimelineController", CoverTimelineController, void, playableDirector, animators, Play, PauseAndPlay);
DESCRIBE("CoverSceneAnimation", CoverSceneAnimation, void, cover, OnComplete);
