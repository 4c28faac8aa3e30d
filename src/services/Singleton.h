// The application object. It exists from its first use until the game ends.
#pragma once
#include <atomic>

#include "engine/core/question.h"
#include "framework/TimeManager.h"
#include "services/GlobalTimer.h"

// Answered by higher floors, which services can't include.
extern Question<void(const char* request, const Json& parameters, Callback<const Json&> then, bool wait)> tellServer;
extern Question<void()> reconnect, connectLine, closeDatabase, resetLoader;

// What services need to know about the player. The full record is on a higher floor.
struct PlayerBrief {
  int uid = 0;  // 0: no player is in the game
  int lv = 0, vip = 0, action = 0;
  int64_t actionTime = 0;
};
extern Question<PlayerBrief()> player;

enum class GameEventType { spar, gold, action, fight };

class Singleton : public Component {
 public:
  static Ref<Singleton> Instance();  // creates it if there is none
  static bool isValue();             // true: it exists already
  static Ref<GlobalTimer> globalTimer();

  // The server's time in seconds, and when its day began.
  static int curServerTime() { return TimeManager::CurrentServerTime(); }
  static void curServerTime(int seconds) { TimeManager::CurrentServerTime(seconds); }
  static int dayZero() { return TimeManager::ServerDayZero(); }
  static void dayZero(int seconds) { TimeManager::ServerDayZero(seconds); }
  static inline std::atomic<int> curServerTime_MainThread{-1};  // a copy for other threads, at most a second old

  void AddEvent(GameEventType type, Callback<const Json&> action) { events[int(type)].add(std::move(action)); }
  template <class C, class F> void RemoveEvent(GameEventType type, C* owner, F action) { events[int(type)].remove(owner, action); }
  void SendEvent(GameEventType type, const Json& data) { events[int(type)](data); }

  void ReConnect();
  void delayConnect();
  void init_net() { connectLine(); }
  void LoadBattleScene(Callback<> load) { after(0.1, load); }  // not used by the game yet

  void onCreate() override;
  void onPause(bool) override;
  void onQuit() override;

 private:
  static inline Ref<Singleton> instance;
  Event<const Json&> events[4];
};
