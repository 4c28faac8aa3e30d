// Raised when the server's day has changed, before the rest of that reply is applied. Singleton::dayZero() already belongs to the new day.
#pragma once
#include "engine/core/callback.h"

inline Event<> onNewDay;
