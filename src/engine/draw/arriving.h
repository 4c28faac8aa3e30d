// Distinguishes a picture that is still loading from one that doesn't exist.
#pragma once
#include <string_view>

#include "engine/core/question.h"

inline Question<bool(std::string_view name)> pictureArrives;  // true: its bundle is being loaded, or has failed to load
