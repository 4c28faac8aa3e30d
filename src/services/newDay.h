// Raised when the server's day has turned, before the rest of the reply that says so is applied. Singleton::dayZero() is the new one.
#pragma once
#include "engine/core/callback.h"

inline Event<> onNewDay;
