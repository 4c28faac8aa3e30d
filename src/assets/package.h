// Assets that ship inside the application, so that they are available from the start.
#pragma once
#include "assets/AssetBundleManager.h"

Ref<LoadedAssetBundle> packaged();        // its assets are named by their full path: "Textures/Loading/1"
void readTexts(LoadedAssetBundle& from);  // adds the bundle's texts to the game's

// Pictures and sounds that failed to load are requested again after this: another version may have them.
void retryMedia();
