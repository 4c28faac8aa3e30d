// Plays the opening film, before a new player's first hero is created. Players who left during their first fight see it again, and the
// fight starts over.
#pragma once
#include "engine/core/callback.h"
#include "engine/core/question.h"

void PlayNewUserPlot(bool isNewUser, Callback<> createRole);  // replaces the login scene
void GoTeachFight();                                          // begins the first fight, once what all battles share is loaded

extern Question<bool(bool isGetBool)> CoverGoFight;  // whether the tutorial's first fight is due. isGetBool false: also begins it
