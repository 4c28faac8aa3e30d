// An ad kit for where there is none: it shows a short film of our own, and rewards whoever sees it to its end.
#pragma once
#include "platform/NativeSide.h"

Json developmentAds(std::string_view method);
