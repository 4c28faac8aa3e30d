// Countdowns by name, updated every second of real time: Singleton::globalTimer()->AddTimer("LuckTurn", 60, {this, &LuckTurn::step}).
#pragma once
#include "engine/scene/scene.h"

class GlobalTimer;

class TimerClass : public Object {
 public:
  using Handler = Callback<float, const std::string&>;  // seconds left, key
  TimerClass(double time, Handler perHandler) : time(time), perHandler(std::move(perHandler)), max_(time) {}
  std::string key;
  double time;  // double, as the countdown of a season lasts for weeks
  Handler perHandler;
  Event<> TimeEndEvent, TimeAfterEndEvent;  // both at the end: before and after the key is free again

  // Makes it count up to this limit.
  void Max(float limit) {
    max_ = limit;
    sign = 1;
  }
  bool start(const std::string& key);  // true: the key is in use already
  void reset(const std::string& key);  // replaces the timer with this key
  bool cancel(const std::string& key);
  void update();

 private:
  void begin(const std::string& key);
  double max_, sign = -1, lastTime = 0;
};

class GlobalTimer : public Component {
 public:
  // True: a timer with this key is running already, and continues with the new values.
  bool AddTimer(const std::string& key, double time, TimerClass::Handler perHandler);
  Ref<TimerClass> GetTimer(std::string_view key) const;
  void CancelTimer(const std::string& key);
  void onUpdate() override;

 private:
  friend class TimerClass;
  std::vector<Ref<TimerClass>> HandlerList;
};

// A repeating interval. Its owner calls Update each frame.
class UpdateTimer {
 public:
  UpdateTimer() = default;
  UpdateTimer(float second, Callback<> action) { Init(second, std::move(action)); }
  void Init(float second, Callback<> action) {
    time = second;
    this->action = std::move(action);
  }
  void SetTime(float second) {
    curTime = 0;
    time = second;
  }
  void Update();

 private:
  float curTime = 0, time = 0;
  Callback<> action;
};
