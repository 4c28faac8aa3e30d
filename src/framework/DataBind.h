// Sources of values that others read by key and name, without knowing their class.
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
  int dataBindHashCode = -1;   // the key that it last registered with
  Reactive<Any> reactiveData;  // listeners read the values again when this changes
  virtual std::optional<int> GetBindIntValue(std::string_view) { return {}; }
  virtual std::optional<std::string> GetBindStringValue(std::string_view) { return {}; }
  void AddDataBind(int key);
  void AddDataBind(DataSources key) { AddDataBind(int(key)); }
  void RemoveDataBind();
};

// A source that is a port or another plain object.
class ClassDataBind : public Port, public DataBind {
 public:
  virtual void Reset() {}  // empties a port that stays after a logout
};

class BehaviourDataBind : public Component, public DataBind {
 public:
  Bag reactiveDisposable;  // subscriptions that end with the component
  void onDestroy() override {
    RemoveDataBind();
    reactiveDisposable.clear();
  }
};

struct DataBindManager {
  static DataBind* find(int key);                      // null: no source has this key
  static bool AddDataBind(int key, DataBind* source);  // false: the key is taken
  static void RemoveDataBind(int key, const DataBind* source);
  static void RemoveBindData(int key);
  static std::optional<int> GetBindIntValue(int key, std::string_view name);
  static std::optional<std::string> GetBindStringValue(int key, std::string_view name);
  static std::optional<int> GetBindIntValue(DataSources key, std::string_view name) { return GetBindIntValue(int(key), name); }
  static std::optional<std::string> GetBindStringValue(DataSources key, std::string_view name) {
    return GetBindStringValue(int(key), name);
  }
  // Returns the object that a source holds now. The source DataPort returns the port of this type.
  template <class T> static Ref<T> GetBindValue(int key) {
    if (key == int(DataSources::DataPort)) return port<T>();
    const DataBind* source = find(key);
    return source ? source->reactiveData().template as<T>() : nullptr;
  }
  template <class T> static Ref<T> GetBindValue(DataSources key) { return GetBindValue<T>(int(key)); }
};
