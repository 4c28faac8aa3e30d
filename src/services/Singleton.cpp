#include "services/Singleton.h"

#include "engine/core/log.h"
#include "engine/scene/loop.h"
#include "services/PushMessage.h"
#include "services/TimerGlobal.h"

DESCRIBE("Singleton", Singleton, void, ReConnect, delayConnect);

Question<void(const char*, const Json&, Callback<const Json&>, bool)> tellServer;
Question<void()> reconnect, connectLine, closeDatabase, resetLoader;
Question<bool()> lineLost;
Question<PlayerBrief()> player;

bool Singleton::isValue() { return bool(instance); }

Ref<Singleton> Singleton::Instance() {
  if (!instance) {
    const Ref<SceneObject> god = create("God(Clone)");
    keep(god);
    god->add<Singleton>();
  }
  return instance;
}

void Singleton::onCreate() {
  if (instance && instance.get() != this) return destroy(Ref<SceneObject>(&object()));
  instance = this;
  // In real time: a paused battle doesn't stop the server's clock.
  every(
      1, [] { curServerTime_MainThread = curServerTime(); }, 0, Clock::real);
  curServerTime_MainThread = curServerTime();
  // These components work during the whole game.
  for (const char* name : {"CheckForMailNew", "UICache"})
    if (const Type* type = Type::find(name)) object().add(*type);
}

Ref<GlobalTimer> Singleton::globalTimer() { return Instance()->object().getOrAdd<GlobalTimer>(); }

void Singleton::ReConnect() {
  logInfo("Singleton.ReConnect");
  reconnect();
}

void Singleton::delayConnect() {
  resetLoader();
  after(0.2, &Singleton::ReConnect, Clock::real);  // in a paused battle, too
}

// Tells the server that the player leaves or returns. "nowApi" sends that before the system suspends the game. A phone loses its connection
// while the player is away. When they return, the game restores the connection without a message.
void Singleton::onPause(bool away) {
  const bool lost = lineLost();
  if (lost && !away) ReConnect();
  if (!lost || !away) tellServer("OnApp.onAppPause", {{"nowApi", 1}}, {}, true);
  if (const auto push = port<PushMessage>()) push->OnPause(away);
}
void Singleton::onQuit() { tellServer("OnApp.onAppQuit", {{"nowApi", 1}}, {}, true); }
