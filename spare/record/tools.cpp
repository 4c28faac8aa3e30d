/*
 * Holds three separate components for trying out effects in a running scene. Replay reloads the
 * scene by timer or key and sets the speed of the game loop. TestPerspective copies typed limits
 * into a Perspective and can feed it the pointer as acceleration. XWeaponTrailDemo restarts its
 * trails once at the start.
 */
#include "engine/core/log.h"
#include "engine/interface/keys.h"
#include "engine/interface/screen.h"
#include "engine/world/trail.h"
#include "ui/effects/tilt.h"
#include "ui/screens.h"

namespace record {
namespace {

// Loads its scene again and again, to look at an effect; also when the space key is let go.
class Replay : public Component {
 public:
  bool AutoReplay = true;
  float replayTimer = 1.5f, playSpeed = 1;

  void onStart() override {
    // The topmost object's name is taken as the name of the scene to load, so the two must agree.
    Ref<SceneObject> root = &object();
    while (root->parent()) root = root->parent();
    myScene = root->name;
    myTime = replayTimer;
    logInfo("Replay!");
  }
  void onUpdate() override {
    // The timer runs on while AutoReplay is off and is not reset then, so switching it on after
    // the time has passed reloads at once.
    if ((myTime -= loop.delta) <= 0 && AutoReplay) {
      Jason();
      myTime = replayTimer;
    }
    loop.scale = playSpeed;
    // The exchange yields last frame's state and stores the present one, so this holds only in the
    // frame where the key goes from held to free.
    if (std::exchange(spaceHeld, heldKeys.contains("space")) && !spaceHeld) Jason();
  }
  void Jason() { LoadManager::LoadLevelAsync(myScene, {}); }

 private:
  std::string myScene;
  float myTime = 0;
  bool spaceHeld = false;
};

// Tunes a tilting layer while the game runs; the pointer can stand in for the phone's sensor.
class TestPerspective : public Component {
 public:
  Ref<InputField> txtDis, txtTShort, txtTLong, txtPosX_, txtPosX, txtPosY_, txtPosY;
  Ref<InputField> txtXMin, txtXMax, txtYMin, txtYMax, txtXRMin, txtXRMax, txtYRMin, txtYRMax;
  Ref<Toggle> togMouse, togView;
  Ref<SceneObject> view, gobjMouse, mouse;
  Ref<Perspective> pers;

  void onCreate() override {
    // Climbs from this object and searches below each ancestor, so the nearest branch with a
    // Perspective wins. The other methods use pers untested, hence the object is switched off when
    // none is found.
    for (Ref<SceneObject> at = &object(); at && !pers; at = at->parent()) pers = at->getBelow<Perspective>();
    if (!pers) {
      logError("场景没有 Perspective");
      return object().setActive(false);
    }
    // The resting pose is kept before anything is tuned, as UpdateD measures its ranges from it.
    posInit = pers->tf->local.position;
    rotInit = pers->tf->local.rotation.euler();
    UpdateView();
    UpdateMouse();
  }
  void UpdateView() {
    show(view, togView->isOn());
    if (togView->isOn()) UpdateD();
  }
  void UpdateMouse() {
    pers->isInput = !togMouse->isOn();
    show(gobjMouse, togMouse->isOn());
  }
  void UpdateD() {
    // All fields are read before pers is touched, so one unreadable number leaves every setting as
    // it was. The fields must stand in the same order as the enum below.
    std::vector<float> n;
    for (const Ref<InputField>& input : {txtDis, txtTShort, txtTLong, txtPosX_, txtPosX, txtPosY_, txtPosY, txtXMin, txtXMax, txtYMin,
                                         txtYMax, txtXRMin, txtXRMax, txtYRMin, txtYRMax})
      if (!read(Json(input->text), n.emplace_back())) return;
    enum { dis, quick, slow, baseX0, baseX1, baseY0, baseY1, xMin, xMax, yMin, yMax, xrMin, xrMax, yrMin, yrMax };
    pers->basePosX = {n[baseX0], n[baseX1]};
    pers->basePosY = {n[baseY0], n[baseY1]};
    // The fields hold distances from rest: with posInit.x at 10, entries of 3 and 5 give a range
    // from 7 to 15.
    pers->rangePosX = {posInit.x - n[xMin], posInit.x + n[xMax]};
    pers->rangePosY = {posInit.y - n[yMin], posInit.y + n[yMax]};
    pers->rangeRotX = {rotInit.x - n[xrMin], rotInit.x + n[xrMax]};
    pers->rangeRotY = {rotInit.y + n[yrMin], rotInit.y - n[yrMax]};
    pers->SetData(n[dis], n[quick], n[slow]);
  }
  void onUpdate() override {
    constexpr float pad = 350;
    if (!togMouse->isOn()) return;
    // The pointer counts within a square of 350 and is held at its edges. At x 175, halfway, a
    // basePosX from -0.2 to 0.4 gives 0.1.
    const float x = std::clamp(screen.pointer().x, 0.f, pad), y = std::clamp(screen.pointer().y, 0.f, pad);
    if (mouse) mouse->local.position = Vec3(x, y, 0);
    pers->acceleration =
        Vec3(std::lerp(pers->basePosX.x, pers->basePosX.y, x / pad), std::lerp(pers->basePosY.x, pers->basePosY.y, y / pad), 0);
  }

 private:
  Vec3 posInit, rotInit;
};

class XWeaponTrailDemo : public Component {
 public:
  Ref<Trail> ProTrailDistort, ProTrailShort, ProTraillong, SimpleTrail;
  void onStart() override {
    for (const Ref<Trail>& trail : {ProTrailDistort, ProTrailShort, ProTraillong, SimpleTrail})
      if (trail) {
        trail->Clear();
        trail->enable(true);
      }
  }
};

DESCRIBE("Replay", Replay, void, AutoReplay, replayTimer, playSpeed, Jason);
DESCRIBE("TestPerspective", TestPerspective, void, txtDis, txtTShort, txtTLong, txtPosX_, txtPosX, txtPosY_, txtPosY, txtXMin, txtXMax,
         txtYMin, txtYMax, txtXRMin, txtXRMax, txtYRMin, txtYRMax, togMouse, togView, view, gobjMouse, mouse, UpdateView, UpdateMouse,
         UpdateD);

DESCRIBE("XWeaponTrailDemo", XWeaponTrailDemo, void, ProTrailDistort, ProTrailShort, ProTraillong, SimpleTrail);

}  // namespace
}  // namespace record
