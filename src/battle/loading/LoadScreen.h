// The loading screen of a battle.
#pragma once
#include <string>

#include "engine/scene/routine.h"

class AssetBundleUpdate;
class LoadProgressUI;
class LoadingProgressInfo;

struct LoadScreen {
  static inline Ref<LoadProgressUI> loadProgressUI;
  static inline Ref<LoadingProgressInfo> loadProgressInfo;
  static inline bool networkDownload = false;  // the player has agreed to a download for this battle
  static Routine RaiseLoadUI();
  static Routine StartAsyncLoadUI();  // also unloads the town
  static void SetLoadUI(const std::string& url);
  static void CheckNetWorkDownload(const Ref<AssetBundleUpdate>& update);
};
