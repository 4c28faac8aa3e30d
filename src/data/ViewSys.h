// Shows a small tip that fades by itself.
#pragma once
#include "net/SocketController.h"

inline Question<void(const std::string& text)>& ViewSys = showTip;
