// Raised when a reply says that a new day has begun, before the rest of it is applied. Singleton::dayZero() already belongs to the new day.
#pragma once
#include "engine/core/callback.h"

inline Event<> onNewDay;
