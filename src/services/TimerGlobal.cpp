#include "services/TimerGlobal.h"

#include "engine/core/log.h"
#include "engine/io/prefs.h"
#include "services/Singleton.h"

DESCRIBE("TimerGlobal", TimerGlobal, void, onTimerSecond, settime, actionFunc);

static Ref<TimerGlobal> tick;
Ref<TimerGlobal> TimerGlobal::single() { return tick; }

void TimerGlobal::restart() {
  if (tick) destroy(Ref<SceneObject>(&tick->object()));
  const Ref<SceneObject> object = create("TimerGlobal");
  keep(object);
  tick = object->add<TimerGlobal>();
}

// In real time, so that the connection is kept while a battle is paused.
void TimerGlobal::onStart() {
  toApiTime = 0;
  every(1, &TimerGlobal::settime, 0, Clock::real);
}

void TimerGlobal::settime() {
  onTimerSecond();
  if (toApiTime > 0) --toApiTime;
  if (SEVER_TIME() < holdUntil || toApiTime) return;
  SERVER_TIME_HOLD_LINK(SEVER_TIME());
  toApiTime = 20;
  tellServer("OnApp.onAppHold", {}, {}, false);
}

static std::string coinKey() { return "coinLeaveTime" + text(player().uid); }
int64_t TimerGlobal::COINLEAVE_TIME() { return player().uid ? prefs().get(coinKey(), int64_t(0)) : 0; }
void TimerGlobal::COINLEAVE_TIME(int64_t time) {
  if (player().uid) prefs().set(coinKey(), text(time));
}

void TimerGlobal::actionFunc() {
  const PlayerBrief now = player();
  if (!now.uid || now.action > 9 || toAddAction || SEVER_TIME() - now.actionTime < 1) return;
  logInfo("访问后台加体力");
  toAddAction = true;
  addAction();
}

// Asks the server for an action point. Without an answer, it may ask again after eight seconds.
void TimerGlobal::addAction() {
  const auto answered = [this] { toAddAction = false; };
  after(8, answered);
  tellServer("ItemBuy.actionAddAuto", {}, {this, answered}, false);
}
