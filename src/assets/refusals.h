// A bundle that the store refuses again and again: whoever waits for it hears why, and says what becomes of it.
#pragma once
#include "assets/AssetBundleUpdate.h"

// Every third time in a row. True: he is asked, and sets downloadNetErrorWWWs when it shall go on, or gives the update up.
extern Question<bool(AssetBundleUpdate& update)> refusedByStore;

extern Question<void()> mustEnterAnew;  // what the game can't go on without isn't in its files: he reads so, and enters anew

void askForNewVersion(Callback<bool> then);  // the store has a newer one than what runs
