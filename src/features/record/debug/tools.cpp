// Small tools that a scene or a view may carry, and the page on which a developer finds them.
#include <cmath>

#include "assets/LoadManager.h"
#include "engine/core/log.h"
#include "engine/interface/keys.h"
#include "engine/interface/screen.h"
#include "engine/scene/loop.h"
#include "engine/scene/scenes.h"
#include "engine/world/trail.h"
#include "features/record/debug/switches.h"
#include "features/record/options/panels.h"
#include "net/SocketServer.h"
#include "net/api.h"
#include "services/GameVO.h"
#include "ui/effects/tilt.h"
#include "ui/screens.h"

namespace record {
namespace {

// Frames and fixed steps in a second, and the scale of time.
class FrameRate : public Component {
 public:
  Ref<Text> m_guiTex;
  float updateInterval = .5f;

  void onStart() override {
    if (!m_guiTex) {
      logInfo("FramesPerSecond needs a GUIText component!");
      enable(false);
    }
  }
  void onFixed() override { ++fixedUpdateTimes; }
  void onUpdate() override {
    ++frames;
    if ((accum += loop.realDelta) < updateInterval) return;
    setText(m_guiTex, format("fps : {0}  {1}  {2}", decimals(frames / accum, 1, 1), decimals(fixedUpdateTimes / accum, 1, 1), loop.scale));
    frames = fixedUpdateTimes = 0;
    accum = 0;
  }

 private:
  int frames = 0, fixedUpdateTimes = 0;
  double accum = 0;
};

// The frames of the last second, in red in the screen's corner, over everything.
class DebugScreen : public Component {
 public:
  void onCreate() override {
    constexpr float size = 720 * 30 / 640;
    const Ref<Canvas> canvas = object().add<Canvas>();
    canvas->order = 30000;
    label = hang(putText(*canvas, "fps", theme::text(size, size + 8, 0xFF0000), 1, 0, "fps: 0"), hangAt(0, 0));
    mLastFrameTime = loop.realTime;
  }
  void onUpdate() override {
    ++mFrameCount;
    const double passed = loop.realTime - mLastFrameTime;
    if (passed < 1) return;
    setText(label, "fps: " + text(toInt(mFrameCount / passed)));
    mFrameCount = 0;
    mLastFrameTime = loop.realTime;
  }

 private:
  Ref<Text> label;
  int mFrameCount = 0;
  double mLastFrameTime = 0;
};

// Loads its scene again and again, to look at an effect; also when the space key is let go.
class Replay : public Component {
 public:
  bool AutoReplay = true;
  float replayTimer = 1.5f, playSpeed = 1;

  void onStart() override {
    Ref<SceneObject> root = &object();
    while (root->parent()) root = root->parent();
    myScene = root->name;
    myTime = replayTimer;
    logInfo("Replay!");
  }
  void onUpdate() override {
    if ((myTime -= loop.delta) <= 0 && AutoReplay) {
      Jason();
      myTime = replayTimer;
    }
    loop.scale = playSpeed;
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
    for (Ref<SceneObject> at = &object(); at && !pers; at = at->parent()) pers = at->getBelow<Perspective>();
    if (!pers) {
      logError("场景没有 Perspective");
      return object().setActive(false);
    }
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
    std::vector<float> n;
    for (const Ref<InputField>& input : {txtDis, txtTShort, txtTLong, txtPosX_, txtPosX, txtPosY_, txtPosY, txtXMin, txtXMax, txtYMin,
                                         txtYMax, txtXRMin, txtXRMax, txtYRMin, txtYRMax})
      if (!read(Json(input->text), n.emplace_back())) return;
    enum { dis, quick, slow, baseX0, baseX1, baseY0, baseY1, xMin, xMax, yMin, yMax, xrMin, xrMax, yrMin, yrMax };
    pers->basePosX = {n[baseX0], n[baseX1]};
    pers->basePosY = {n[baseY0], n[baseY1]};
    pers->rangePosX = {posInit.x - n[xMin], posInit.x + n[xMax]};
    pers->rangePosY = {posInit.y - n[yMin], posInit.y + n[yMax]};
    pers->rangeRotX = {rotInit.x - n[xrMin], rotInit.x + n[xrMax]};
    pers->rangeRotY = {rotInit.y + n[yrMin], rotInit.y - n[yrMax]};
    pers->SetData(n[dis], n[quick], n[slow]);
  }
  void onUpdate() override {
    constexpr float pad = 350;
    if (!togMouse->isOn()) return;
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

// The steps of a login, a button for each, against a server on this machine.
class TestNewSocketProcess : public Component {
 public:
  Ref<Text> txtServer;

  void onStart() override {
    logInfo("SocketServer.Start ");
    setText(txtServer, format("{0}:{1}", ConfigForTest::HOST, ConfigForTest::PORT));
    SocketServer::handlers("local_notconnect").add(this, [](const Json& json) { logInfo("Send No Connect : " + json.dump()); });
    SocketServer::handlers("local_timeout").add(this, [](const Json& json) { logInfo("Send Timeout : " + json.dump()); });
  }
  void Init() {
    SocketServer::Init();
    logInfo("SocketServer.Init ");
  }
  void Connect() {
    logInfo(format("SocketServer.Connect {0}:{1}", GameVO::WorldIP(), GameVO::WorldPort()));
    SocketServer::Connect(ConfigForTest::HOST, ConfigForTest::PORT, {});
  }
  void Hello() { call("World.hello", {}); }
  void Servers() {
    call("World.servers", {{"uid", "0"}, {"openid", "1"}, {"channelid", "0"}, {"sessionkey", "none"}},
         {this, &TestNewSocketProcess::onServers});
  }
  void EnterZone() { call("World.enterZone", signedAs("0", "zoneid", zoneID), {this, &TestNewSocketProcess::onEnterZone}); }
  void Register() { call("Main.register", signedAs(uid, "name", "Kestrune")); }
  void Login() { call("Main.login", signedAs(uid)); }
  void Disconnect() { SocketServer::Disconnect(); }
  void UnInit() { SocketServer::Reset(); }
  void CallbackConnect(const Json& reply) {
    logInfo(masked(reply).dump());
    call("TestAPI.TestServerCall", {});
  }

 private:
  static void call(const std::string& request, const Json& parameters, Reply then = {}) {
    SocketServer::Call(request, parameters, then, {}, true);
  }
  Json signedAs(const std::string& who, const char* key = nullptr, const std::string& value = {}) const {
    Json all{{"uid", who}, {"openid", openid}, {"dsessionkey", dsessionkey}};
    if (key) all.set(key, value);
    return all;
  }
  void onServers(const Json& reply) {
    dsessionkey = reply["dsessionkey"].text();
    openid = reply["openid"].text();
    logInfo(zoneID = reply["servers"][0]["id"].text());
  }
  void onEnterZone(const Json& reply) { logInfo(uid = reply["uid"].text()); }
  std::string dsessionkey, openid, uid, zoneID;
};

class DebugTools : public ViewController {
 public:
  Ref<FrameRate> frameRate;
  Ref<OptionsSounds> fourSwitches;
  Ref<OptionsSoundsSwitch> twoSwitches;
  Ref<TestNewSocketProcess> socket;
  Ref<Text> txtOutput;

  void onUpdate() override { setName(txtOutput, OutputString::strvalue); }
  void OnClickGM() { OpenUI("GM_Manage"); }
  void OnClickChat() { OpenUI("ChatTest"); }
  void OnClickPing() {
    api(this, "MapAPI.SyncServerTime", {}, [asked = loop.realTime](const Json& reply) {
      if (reply.has("serverTime")) OutputString::Log(format("time delay[{0}]", toInt((loop.realTime - asked) * 500)));
    });
  }
  void OnClickOverlay() {
    static Ref<SceneObject> overlay;
    if (overlay) return destroy(overlay);
    keep(overlay = create("DebugScreen"));
    overlay->add<DebugScreen>();
  }
};

DESCRIBE("M.Common.FrameRate", FrameRate, void, m_guiTex, updateInterval);
DESCRIBE("DebugScreen", DebugScreen, void);
DESCRIBE("Replay", Replay, void, AutoReplay, replayTimer, playSpeed, Jason);
DESCRIBE("TestPerspective", TestPerspective, void, txtDis, txtTShort, txtTLong, txtPosX_, txtPosX, txtPosY_, txtPosY, txtXMin, txtXMax,
         txtYMin, txtYMax, txtXRMin, txtXRMax, txtYRMin, txtYRMax, togMouse, togView, view, gobjMouse, mouse, UpdateView, UpdateMouse,
         UpdateD);
DESCRIBE("XWeaponTrailDemo", XWeaponTrailDemo, void, ProTrailDistort, ProTrailShort, ProTraillong, SimpleTrail);
DESCRIBE("TestNewSocketProcess", TestNewSocketProcess, void, txtServer, Init, Connect, Hello, Servers, EnterZone, Register, Login,
         Disconnect, UnInit, CallbackConnect);
DESCRIBE("DebugTools", DebugTools, ViewController, frameRate, fourSwitches, twoSwitches, socket, txtOutput, OnClickGM, OnClickChat,
         OnClickPing, OnClickOverlay);

}  // namespace
}  // namespace record
