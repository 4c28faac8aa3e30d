// Screens lie below the sound service, so they ask for their music through this.
#pragma once
#include <string>

#include "engine/core/question.h"

extern Question<void(const std::string& music, const std::string& playlist, double from)> playBackground;
