/*
 * Keeps one map from keys to data sources and passes each read on to the source found there. A key
 * without a source gives no value instead of an error.
 */
#include "framework/DataBind.h"

#include <map>

#include "engine/core/log.h"

// Refs to objects, so that a destroyed source frees its key.
static std::map<int, Ref<Object>>& bindSources() {
  static std::map<int, Ref<Object>> sources;
  return sources;
}

DataBind* DataBindManager::find(int key) {
  const auto found = bindSources().find(key);
  // An entry whose object is gone also gives null, so its key counts as free although the entry is
  // still in the map.
  return found == bindSources().end() ? nullptr : dynamic_cast<DataBind*>(found->second.object());
}

bool DataBindManager::AddDataBind(int key, DataBind* source) {
  if (find(key)) {
    logError(format("AddBindData Error hashCode: {0}, You Must Remove Old Data", key));
    return false;
  }
  bindSources()[key] = dynamic_cast<Object*>(source);
  return true;
}

void DataBindManager::RemoveDataBind(int key, const DataBind* source) {
  // A source that was refused because its key was taken has remembered that key, too. Without this
  // test, its end would unregister the rightful holder.
  if (find(key) == source) RemoveBindData(key);
}
void DataBindManager::RemoveBindData(int key) { bindSources().erase(key); }

std::optional<int> DataBindManager::GetBindIntValue(int key, std::string_view name) {
  DataBind* source = find(key);
  return source ? source->GetBindIntValue(name) : std::nullopt;
}
std::optional<std::string> DataBindManager::GetBindStringValue(int key, std::string_view name) {
  DataBind* source = find(key);
  return source ? source->GetBindStringValue(name) : std::nullopt;
}

void DataBind::AddDataBind(int key) {
  dataBindHashCode = key;
  DataBindManager::AddDataBind(key, this);
}
void DataBind::RemoveDataBind() { DataBindManager::RemoveDataBind(dataBindHashCode, this); }
