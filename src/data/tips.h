// The small tip that fades by itself. The popup service shows it.
#pragma once
#include <string>

#include "engine/core/question.h"

extern Question<void(const std::string& text)> ViewSys;
