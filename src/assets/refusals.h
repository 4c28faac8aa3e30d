// A bundle that the store refuses again and again: whoever waits for it hears why, and says what becomes of it.
#pragma once
#include "assets/AssetBundleUpdate.h"

// Once it was tried often enough, or where there is no room. True: he is asked, and sets downloadNetErrorWWWs when it shall go on, or gives
// the update up.
extern Question<bool(AssetBundleUpdate& update)> refusedByStore;

extern Question<void()> mustEnterAnew;  // what the game can't go on without isn't in its files: he reads so, and enters anew

void askForNewVersion(Callback<bool> then);  // the store has a newer one than what runs

std::string roomWanted(const AssetBundleUpdate& update);  // what the player reads where the rest doesn't fit on his device, else ""
