// Sets the process up at the launch, and holds what the launch service said.
#pragma once
#include "framework/BaseISingleton.h"

class ApplicationManager : public BaseISingleton<ApplicationManager> {
 public:
  int maxResolution = 1920, minResolution = 1280, refreshRate = 60;
  float limitAspectRatio = -1;  // of the screen's used part; 0 and below: none

  const Json& launchData() const { return launchDataReactive()().json; }
  void launchData(const Json& to) { reactiveData(to); }
  const Reactive<Any>& launchDataReactive() const { return reactiveData; }
  std::optional<int> GetBindIntValue(std::string_view name) override;
  std::optional<std::string> GetBindStringValue(std::string_view name) override;
  static void SetApplicationTime();  // also when a battle ends

  void onCreate() override;
  void onEnable() override;
  void onDisable() override;

 private:
  bool isDisable = false;
};
