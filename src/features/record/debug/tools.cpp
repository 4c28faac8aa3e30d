// Small tools for scenes and views, and the developer's page that shows them.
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

// Shows frames and fixed steps per second, and the time scale.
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

// Shows the frames of the last second in red, in the corner of the screen, above everything.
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
    zoneID = reply["servers"][0]["id"].text();
    logInfo(zoneID);
  }
  void onEnterZone(const Json& reply) {
    uid = reply["uid"].text();
    logInfo(uid);
  }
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
DESCRIBE("TestNewSocketProcess", TestNewSocketProcess, void, txtServer, Init, Connect, Hello, Servers, EnterZone, Register, Login,
         Disconnect, UnInit, CallbackConnect);
DESCRIBE("DebugTools", DebugTools, ViewController, frameRate, fourSwitches, twoSwitches, socket, txtOutput, OnClickGM, OnClickChat,
         OnClickPing, OnClickOverlay);

}  // namespace
}  // namespace record
