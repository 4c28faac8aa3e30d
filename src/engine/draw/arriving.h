// Tells a picture that is on its way from one that doesn't exist.
#pragma once
#include <string_view>

#include "engine/core/question.h"

inline Question<bool(std::string_view name)> pictureArrives;  // its bundle is being loaded
