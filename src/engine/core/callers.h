// The call stack as text, for logs and crash reports.
#pragma once
#include <string>

// Returns the call stack, innermost first, without libraries and error reporting:
// "src/features/mail/Mail.cpp:31 < src/engine/core/callback.h:88 < …"
std::string callers(size_t most = 20);

// Reports crashes. If a signal or an uncaught exception ends the program, the line of code is written to the terminal and passed to `log`.
// Then the program ends as usual. `log` must not use the heap, which may be damaged, or locked for ever.
using CrashLog = void (*)(const char* what, const char* callers);
void reportCrashes(CrashLog log = nullptr);
