// Sources of values that are read by a key and a name, so that a reader needn't know their class.
#pragma once
#include <optional>

#include "engine/core/describe.h"
#include "engine/scene/reactive.h"
#include "engine/scene/scene.h"
#include "framework/port.h"

enum class DataSources { None = -1, BaseInit, ApplicationManager, DataPort };

class DataBind {
 public:
  virtual ~DataBind() = default;
  int dataBindHashCode = -1;   // the key it asked for last
  Reactive<Any> reactiveData;  // whoever listens reads again
  virtual std::optional<int> GetBindIntValue(std::string_view) { return {}; }
  virtual std::optional<std::string> GetBindStringValue(std::string_view) { return {}; }
  void AddDataBind(int key);
  void AddDataBind(DataSources key) { AddDataBind(int(key)); }
  void RemoveDataBind();
};

// A port, or another plain object of the game, that is a source.
class ClassDataBind : public Port, public DataBind {
 public:
  virtual void Reset() {}  // of a port that stays when the player logs out
};

class BehaviourDataBind : public Component, public DataBind {
 public:
  Bag reactiveDisposable;  // what ends with the component
  void onDestroy() override {
    RemoveDataBind();
    reactiveDisposable.clear();
  }
};

struct DataBindManager {
  static DataBind* find(int key);                      // null: nobody has the key
  static bool AddDataBind(int key, DataBind* source);  // false: another has it
  static void RemoveDataBind(int key, const DataBind* source);
  static void RemoveBindData(int key);
  static std::optional<int> GetBindIntValue(int key, std::string_view name);
  static std::optional<std::string> GetBindStringValue(int key, std::string_view name);
  static std::optional<int> GetBindIntValue(DataSources key, std::string_view name) { return GetBindIntValue(int(key), name); }
  static std::optional<std::string> GetBindStringValue(DataSources key, std::string_view name) {
    return GetBindStringValue(int(key), name);
  }
  // The object that a source holds at present; a port, of the source that holds the ports.
  template <class T> static Ref<T> GetBindValue(int key) {
    if (key == int(DataSources::DataPort)) return port<T>();
    const DataBind* source = find(key);
    return source ? source->reactiveData().template as<T>() : nullptr;
  }
  template <class T> static Ref<T> GetBindValue(DataSources key) { return GetBindValue<T>(int(key)); }
};
