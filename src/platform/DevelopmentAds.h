// Replaces the ad SDK where there is none: shows a short film, and rewards players who watch it to the end.
#pragma once
#include "platform/NativeSide.h"

Json developmentAds(std::string_view method);
