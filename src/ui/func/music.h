// Screens are on a lower floor than the music, so they ask for it through this.
#pragma once
#include <string>

#include "engine/core/question.h"

extern Question<void(const std::string& music, const std::string& playlist, double from)> playBackground;
