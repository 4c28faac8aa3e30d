// The opening film of a new player, before his first hero is made. Who left during his first fight sees it again, and the fight begins
// anew.
#pragma once
#include "engine/core/callback.h"
#include "engine/core/question.h"

void PlayNewUserPlot(bool isNewUser, Callback<> createRole);  // in place of the login's scene
void GoTeachFight();                                          // as soon as it is prepared

extern Question<bool(bool isGetBool)> CoverGoFight;  // the tutorial's first fight is due; false: and it begins
extern Question<bool()> isPreladReady;               // what fights need is loaded
