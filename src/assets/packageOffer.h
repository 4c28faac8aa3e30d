// A whole new package of the game, which the launch fetches when the update asks for one.
#pragma once
#include <string>

#include "engine/core/question.h"

extern Question<void(const std::string& url)> downloadPackage;
