// Managers that are created before the launch scene, and stay for the whole run.
#pragma once
#include "engine/core/question.h"
#include "engine/scene/messages.h"
#include "framework/BaseISingleton.h"

void startLaunchManagers();

// Loads the patches of each update, in place of the previous ones.
class HotfixManager : public BaseISingleton<HotfixManager> {
 public:
  std::vector<std::string> patchAssemblys;  // names of the loaded patches
  void Init() override;
  void OnReload();
};

// Its operation is empty, so that patches can replace it.
class JsonLibraryManager : public BaseISingleton<JsonLibraryManager> {
 public:
  void Init() override;
  void OnLaunchUpdateCompleted();
};

// Stores the server addresses of the chosen realm.
class NetworkManager : public BaseISingleton<NetworkManager> {
 public:
  void Init() override;
  void OnNetWorkSetting(const Message& message);
};

// Forgets the ground's navigation data with each new scene.
class PhysicsManager : public BaseISingleton<PhysicsManager> {
 public:
  void Init() override;
  void OnSceneLoaded();
};

// Asks the battle in each frame to clear its lookups. Nothing answers this yet.
class CacheManager : public BaseISingleton<CacheManager> {
 public:
  void Init() override;
  void OnFrame();
};
extern Question<void()> ClearBattleCacheData;
