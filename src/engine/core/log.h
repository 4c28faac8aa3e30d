// What the game says about itself: to the console, to the log file, and to tests.
#pragma once
#include <string>
#include <vector>

enum class LogLevel { info, warning, error };

void logInfo(std::string text);
void logWarning(std::string text);
void logError(std::string text);

// Each line also goes to whoever listens: the log file, an error report. Called on the thread that logs.
using LogSink = void (*)(LogLevel level, const std::string& text);
void addLogSink(LogSink sink);
void quietLog(bool quiet);  // nothing to the console
void consoleShows(LogLevel least);
void limitLog(int kind);  // to nobody: 0 leaves errors, 2 warnings too, 3 everything, -1 nothing

std::vector<std::string> takeErrors();  // the last two hundred, for tests and for drives
