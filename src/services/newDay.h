// Raised when the server's day has turned, before the rest of the reply that says so is applied. Singleton::dayZero() is the new one.
#pragma once
#include "engine/core/callback.h"

inline Event<> onNewDay;

// Raised when he has another level, or has bought rubies, and may do more. The rest of the reply that says so is still to come.
inline Event<> onRisen;
