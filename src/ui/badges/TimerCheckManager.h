// Red dots that light up at certain times of the server's day. Every check is asked once a second.
#pragma once
#include <map>
#include <vector>

#include "engine/core/callback.h"

struct RedTimerCheck : Object {
  std::string name;
  virtual bool IsTimeOnce() { return false; }    // true: this second is one of its moments
  virtual bool IsTimerEnter() { return false; }  // true: it is within its hours
};

class TimerCheckManager : public Object {
 public:
  using Checks = std::map<std::string, Ref<RedTimerCheck>>;
  Event<const Checks&> OnTimerOnce, OnTimerEnter;  // with the checks that returned true

  void AddTimerData(const std::string& name, const Ref<RedTimerCheck>& rtc);  // ignored if the name is taken
  Ref<RedTimerCheck> RemoveTimerData(const std::string& name);
  void Start();
  void Stop();
  bool IsRunning() const { return isStart; }
  void Destroy();

  // Returns the seconds until the next of these times: seconds of the day, in ascending order.
  static int GetLeasetTargetTime(const std::vector<int>& times);

 private:
  void initAllUpdateTimerData();
  void UpdateTime();
  Checks _dicTimerCheck;
  bool isStart = false;
};
