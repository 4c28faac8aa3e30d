// Where the program is, for who looks for a fault.
#pragma once
#include <string>

// "src/features/mail/Mail.cpp:31 < src/engine/core/callback.h:88 < …": the innermost first, without what only tells of faults.
std::string callers(size_t most = 20);

// What breaks the program off, as a signal or an exception that nobody takes, is told on the terminal and to the log, with its place; then
// it ends as it would have. The heap may be what broke, or a thread may have held its lock: the log takes nothing from there.
using LastWords = void (*)(const char* what, const char* callers);
void logWhatBreaksOff(LastWords log = nullptr);
