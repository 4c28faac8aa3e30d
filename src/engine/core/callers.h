// Where the program is, for who looks for a fault.
#pragma once
#include <string>

// "src/features/mail/Mail.cpp:31 < src/engine/core/callback.h:88 < …": the innermost first, without what only tells of faults.
std::string callers(size_t most = 20);

// What breaks the program off, as a signal or an exception that nobody takes, is logged with its place; then it ends as it would have.
void logWhatBreaksOff();
