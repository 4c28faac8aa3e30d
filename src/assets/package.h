// What ships inside the application and is there from the first moment.
#pragma once
#include "assets/AssetBundleManager.h"

Ref<LoadedAssetBundle> packaged();        // its assets go by their whole path: "Textures/Loading/1"
void readTexts(LoadedAssetBundle& from);  // for screens that come before any text table

// Pictures and sounds that came and couldn't be opened are left alone until this: another version may have them.
void askForMediaAnew();
