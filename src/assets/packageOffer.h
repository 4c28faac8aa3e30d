// Downloads a new package of the game, once the player has accepted its offer. The launch code implements this.
#pragma once
#include <string>

#include "engine/core/question.h"

extern Question<void(const std::string& url)> downloadPackage;
