// The log: to the console, to the log file, and to tests.
#pragma once
#include <string>
#include <vector>

enum class LogLevel { info, warning, error };

void logInfo(std::string text);
void logWarning(std::string text);
void logError(std::string text);

// Each line also goes to all sinks, such as the log file. A sink is called on the thread that logs.
using LogSink = void (*)(LogLevel level, const std::string& text);
void addLogSink(LogSink sink);
void quietLog(bool quiet);  // true: nothing goes to the console
void consoleShows(LogLevel least);
void limitLog(int kind);  // for the console and all sinks. -1: nothing, 0: errors, 2: also warnings, 3: everything

std::vector<std::string> takeErrors();  // returns the last 200 errors and clears them, for tests and drives
