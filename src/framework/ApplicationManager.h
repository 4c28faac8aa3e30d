// Applies the build's settings at launch, and keeps the launch service's reply.
#pragma once
#include "framework/BaseISingleton.h"

class ApplicationManager : public BaseISingleton<ApplicationManager> {
 public:
  int maxResolution = 1920, minResolution = 1280, refreshRate = 60;
  float limitAspectRatio = -1;  // width to height, of the used part of the screen; 0 and below: no limit

  const Json& launchData() const { return launchDataReactive()().json; }
  void launchData(const Json& to) { reactiveData(to); }
  const Reactive<Any>& launchDataReactive() const { return reactiveData; }
  std::optional<int> GetBindIntValue(std::string_view name) override;
  std::optional<std::string> GetBindStringValue(std::string_view name) override;
  static void SetApplicationTime();  // sets the frame rates; runs again after each battle

  void onCreate() override;
  void onEnable() override;
  void onDisable() override;

 private:
  bool isDisable = false;
};
