// Modules: entries of the main screen that the server offers for a limited time, such as gifts and events.
#pragma once
#include <map>

#include "engine/core/describe.h"
#include "framework/port.h"

struct TimeModelDataResult : Object {  // a module's current state
  bool result = false, show = false;   // result: whether it is open
  int64_t curTimeLeast = 0;            // seconds until its end
  int timeSee = 5;
  std::string content;
  Json pro;
};

struct TipModuleData : Object {
  std::string nameModule, content;  // content: shown instead of the time left
  int64_t timeStart = 0, timeEnd = 0;
  int time_saw = 5;  // seconds by which the countdown ends early
  bool show = false;
  Json pro;                        // other flags
  void SetData(const Json& json);  // missing keys leave their fields unchanged
  bool IsOpen() const;
  bool IsTimeEnd() const;
  Ref<TimeModelDataResult> TipDR();

 private:
  Ref<TimeModelDataResult> tmdr;
};

using TipModules = std::map<std::string, Ref<TimeModelDataResult>, std::less<>>;

class Port_TipModule : public Port {
 public:
  void LoadData(const Json& modules);
  Ref<TipModuleData> GetTipModuleData(std::string_view name) const;
  bool IsModuleOpen(std::string_view name) const;
  bool IsModelOpen(std::string_view modelName, std::string_view flag) const;
  const TipModules& TimeCheckOpen();
  void TimeCheck() { OnTimeCheck(TimeCheckOpen()); }  // called once a second while the main screen is open
  std::string CheckForServer() const;                 // names of the modules that have ended

  Event<> OnValueChange;
  Event<const TipModules&> OnTimeCheck;

 private:
  std::map<std::string, Ref<TipModuleData>, std::less<>> dicTip;
  TipModules dd;
};
