// Red dots that light at a time of the server's day. Each second every check is asked whether its moment has come.
#pragma once
#include <map>
#include <vector>

#include "engine/core/callback.h"

struct RedTimerCheck : Object {
  std::string name;
  virtual bool IsTimeOnce() { return false; }    // now is one of its moments
  virtual bool IsTimerEnter() { return false; }  // now is within its hours
};

class TimerCheckManager : public Object {
 public:
  using Checks = std::map<std::string, Ref<RedTimerCheck>>;
  Event<const Checks&> OnTimerOnce, OnTimerEnter;  // with those that said yes

  void AddTimerData(const std::string& name, const Ref<RedTimerCheck>& rtc);  // the first of a name stays
  Ref<RedTimerCheck> RemoveTimerData(const std::string& name);
  void Start();
  void Stop();
  bool IsRunning() const { return isStart; }
  void Destroy();

  // Seconds until the next of these moments, which count from the day's start and ascend.
  static int GetLeasetTargetTime(const std::vector<int>& times);

 private:
  void initAllUpdateTimerData();
  void UpdateTime();
  Checks _dicTimerCheck;
  bool isStart = false;
};
