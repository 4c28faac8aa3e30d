// What the server offers for a while: gifts, events and other entries of the main screen, each a module with its window.
#pragma once
#include <map>

#include "engine/core/describe.h"
#include "framework/port.h"

struct TimeModelDataResult : Object {  // a module as it stands now
  bool result = false, show = false;   // result: it is open
  int64_t curTimeLeast = 0;            // seconds to its end
  int timeSee = 5;
  std::string content;
  Json pro;
};

struct TipModuleData : Object {
  std::string nameModule, content;  // content: shown instead of the time that is left
  int64_t timeStart = 0, timeEnd = 0;
  int time_saw = 5;  // seconds that the shown time ends early
  bool show = false;
  Json pro;                        // flags of its own
  void SetData(const Json& json);  // keys that are absent leave their fields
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
  void TimeCheck() { OnTimeCheck(TimeCheckOpen()); }  // once a second while the main screen is there
  std::string CheckForServer() const;                 // the names of those that have ended

  Event<> OnValueChange;
  Event<const TipModules&> OnTimeCheck;

 private:
  std::map<std::string, Ref<TipModuleData>, std::less<>> dicTip;
  TipModules dd;
};
