// What happens if bundles can't be downloaded: the player reads why, and decides how to go on.
#pragma once
#include "assets/AssetBundleUpdate.h"

// Asked after several failures in a row, if the disk is full, or if a downloaded bundle can't be opened. True: the update then waits until
// the answering code sets downloadNetErrorWWWs or calls GiveUp().
extern Question<bool(AssetBundleUpdate& update)> refusedByStore;

extern Question<void()> mustRestart;  // a file or table is missing or out of date: the player reads so, and restarts the game

void askForNewVersion(Callback<bool> then);  // asks whether the bundle store has a newer version than the running one

std::string roomWanted(const AssetBundleUpdate& update);  // message for the player if the remaining files don't fit on the device, else ""
