// The small tip that fades by itself, under the popup service's own name for it.
#pragma once
#include "net/SocketController.h"

inline Question<void(const std::string& text)>& ViewSys = showTip;
