// Downloads a new package of the game if the update asks for one. The launch code implements this.
#pragma once
#include <string>

#include "engine/core/question.h"

extern Question<void(const std::string& url)> downloadPackage;
