// Of the whole game, and there before the launch scene: they listen for what the launch and the login tell.
#pragma once
#include "engine/core/question.h"
#include "engine/scene/messages.h"
#include "framework/BaseISingleton.h"

void startLaunchManagers();

// Loads the patches that came with the update, each time anew.
class HotfixManager : public BaseISingleton<HotfixManager> {
 public:
  std::vector<std::string> patchAssemblys;  // those that are loaded
  void Init() override;
  void OnReload();
};

// Its step does nothing, and is there for patches.
class JsonLibraryManager : public BaseISingleton<JsonLibraryManager> {
 public:
  void Init() override;
  void OnLaunchUpdateCompleted();
};

// Where the chosen zone's servers are.
class NetworkManager : public BaseISingleton<NetworkManager> {
 public:
  void Init() override;
  void OnNetWorkSetting(const Message& message);
};

// What is known of the ground goes with its scene.
class PhysicsManager : public BaseISingleton<PhysicsManager> {
 public:
  void Init() override;
  void OnSceneLoaded();
};

// What battles look up is kept for one frame.
class CacheManager : public BaseISingleton<CacheManager> {
 public:
  void Init() override;
  void OnFrame();
};
extern Question<void()> ClearBattleCacheData;
