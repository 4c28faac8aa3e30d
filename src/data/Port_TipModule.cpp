/*
 * Keeps the server's timed modules by name and reports their state. LoadData updates them in place
 * and then raises OnValueChange, while TimeCheckOpen turns each module into a result for the
 * regular check of the main screen. Both the open and the ended test use the server's clock, not
 * the device's.
 */
#include "data/Port_TipModule.h"

#include "framework/PortLine.h"
#include "services/Singleton.h"

DESCRIBE("TipModuleData", TipModuleData, void, content, timeStart, timeEnd, time_saw, show, pro);
DESCRIBE("Port_TipModule", Port_TipModule, void, LoadData);
PORT(Port_TipModule, {7, "tipModule", "LoadData"}).released();

static int64_t now() { return Singleton::curServerTime(); }

void TipModuleData::SetData(const Json& json) {
  // The next TipDR() makes a new result, so one handed out earlier keeps its old state.
  tmdr = nullptr;
  fill(*this, json);
}
// Only planBox waits for its timeStart. With timeEnd 0 a module is not open, yet IsTimeEnd() does
// not call it ended either.
bool TipModuleData::IsOpen() const { return now() < timeEnd && (nameModule != "planBox" || now() > timeStart); }
bool TipModuleData::IsTimeEnd() const { return timeEnd && now() >= timeEnd; }
Ref<TimeModelDataResult> TipModuleData::TipDR() {
  if (!tmdr) tmdr = make<TimeModelDataResult>();
  tmdr->result = IsOpen();
  // Negative after the end: timeEnd 1000 at time 1010 gives -10.
  tmdr->curTimeLeast = timeEnd - now();
  tmdr->content = content;
  tmdr->timeSee = time_saw;
  tmdr->pro = pro;
  tmdr->show = show;
  return tmdr;
}

void Port_TipModule::LoadData(const Json& modules) {
  for (const auto& [name, about] : modules.members()) {
    // A new name gets a null entry here, filled on the next line. Modules that the message does
    // not name stay as they were.
    Ref<TipModuleData>& module = dicTip[name];
    if (!module) module = make<TipModuleData>();
    module->nameModule = name;
    module->SetData(about);
  }
  OnValueChange();
}

Ref<TipModuleData> Port_TipModule::GetTipModuleData(std::string_view name) const {
  const auto found = dicTip.find(name);
  return found == dicTip.end() ? nullptr : found->second;
}
bool Port_TipModule::IsModuleOpen(std::string_view name) const { return GetTipModuleData(name) && GetTipModuleData(name)->IsOpen(); }
bool Port_TipModule::IsModelOpen(std::string_view modelName, std::string_view flag) const {
  return IsModuleOpen(modelName) && GetTipModuleData(modelName)->pro[flag] == 1;
}

const TipModules& Port_TipModule::TimeCheckOpen() {
  // The same map is refilled at each call, so a reference from an earlier call shows the new state
  // too.
  dd.clear();
  for (const auto& [name, module] : dicTip) dd[name] = module->TipDR();
  return dd;
}

std::string Port_TipModule::CheckForServer() const {
  std::vector<std::string> ended;
  for (const auto& [name, module] : dicTip)
    if (module->IsTimeEnd()) ended.push_back(name);
  return join(ended);
}
