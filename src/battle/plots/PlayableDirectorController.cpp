// A cut-scene in the battle data, with a camera of its own. A spawner that lists it plays it when the spawner begins or ends.
#include "battle/hud/InGameUIManager.h"
#include "engine/sequence/timeline.h"
#include "engine/world/camera.h"

namespace {
class PlayableDirectorController : public Component {
 public:
  Ref<PlayableDirector> playableDirector;  // null: the director on the same object
  Ref<Camera> mCamera;
  bool hideMainCamera = false, hideMainUiOnBegin = false, showMainUiOnEnd = false;

  void OnSpawnBegin() { Open(); }
  void OnSpawnEnd() { Open(); }
  void Open() {
    if (!playableDirector) playableDirector = object().get<PlayableDirector>();
    if (playableDirector && playableDirector->playableAsset && battleManager()) run(process());
  }
  void onCreate() override { SetCamera(mCamera, false); }

 private:
  static void SetCamera(const Ref<Camera>& camera, bool on) {
    if (!camera) return;
    camera->enable(on);
    camera->object().tag = on ? "MainCamera" : "Untagged";
  }

  // Shows or hides the life bars. They are placed for the battle's camera, and would be wrong in the cut-scene's.
  static void ShowBars(bool on) {
    if (const Ref<InGameUIManager> screen = InGameUIManager::present()) screen->bloodUIInfo.parent->box->alpha = on;
  }

  Routine process() {
    constexpr int asAtTheOpening = 2;  // the weight with which a battle hides its HUD until it begins
    co_await frame();
    const Ref<Camera> usual = hideMainCamera ? battleCamera() : nullptr;
    if (hideMainUiOnBegin) hud().ActiveMainUI(false, asAtTheOpening);
    SetCamera(usual, false);
    SetCamera(mCamera, true);
    ShowBars(false);
    playableDirector->Play();
    while (playableDirector->isPlaying() && playableDirector->duration() - playableDirector->time() > .001) co_await frame();
    SetCamera(mCamera, false);
    SetCamera(usual, true);
    ShowBars(true);
    if (showMainUiOnEnd) hud().ActiveMainUI(true, asAtTheOpening);
  }
};
}  // namespace

DESCRIBE("M.Battle.PlayableDirectorController", PlayableDirectorController, void, playableDirector, mCamera, hideMainCamera,
         hideMainUiOnBegin, showMainUiOnEnd, OnSpawnBegin, OnSpawnEnd, Open);
