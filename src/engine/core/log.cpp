/*
 * Sends each line to the console and the registered sinks, and keeps recent errors for
 * takeErrors(). The logging functions all go through say(), which uses the one shared Log under
 * its lock.
 */
#include "engine/core/log.h"

#include <cstdio>
#include <exception>
#include <mutex>
#include <utility>

#include "engine/core/callback.h"

// Has a lock, because worker threads log, too.
struct Log {
  std::mutex lock;
  std::vector<LogSink> sinks;
  std::vector<std::string> errors;
  bool quiet = false;
  LogLevel shown = LogLevel::info;
  int most = 3;
};

static Log& theLog() {
  static Log* log = new Log;  // never deleted, because others may still log while the program ends
  return *log;
}

static void say(LogLevel level, const std::string& text) {
  Log& log = theLog();
  std::vector<LogSink> sinks;
  {
    const std::lock_guard hold(log.lock);
    // Errors need a limit of at least 0, warnings 2 and infos 3, so -1 stops them all. Errors are
    // still collected below, whatever the limit.
    const bool said = log.most >= (level == LogLevel::error ? 0 : level == LogLevel::warning ? 2 : 3);
    if (said) sinks = log.sinks;
    if (said && !log.quiet && level >= log.shown)
      std::fprintf(stderr, "%s%s\n", level == LogLevel::error ? "error: " : level == LogLevel::warning ? "warning: " : "", text.c_str());
    if (level == LogLevel::error) {
      if (log.errors.size() >= 200) log.errors.erase(log.errors.begin());
      log.errors.push_back(text);
    }
  }
  // Runs on a copy after the lock is released, so a sink can call the log without waiting for a
  // mutex that its own thread holds.
  for (const LogSink sink : sinks) sink(level, text);
}

void logInfo(std::string text) { say(LogLevel::info, text); }
void logWarning(std::string text) { say(LogLevel::warning, text); }
void logError(std::string text) { say(LogLevel::error, text); }

void addLogSink(LogSink sink) {
  const std::lock_guard hold(theLog().lock);
  theLog().sinks.push_back(sink);
}

void quietLog(bool quiet) {
  const std::lock_guard hold(theLog().lock);
  theLog().quiet = quiet;
}

void consoleShows(LogLevel least) {
  const std::lock_guard hold(theLog().lock);
  theLog().shown = least;
}

void limitLog(int kind) {
  const std::lock_guard hold(theLog().lock);
  theLog().most = kind;
}

std::vector<std::string> takeErrors() {
  const std::lock_guard hold(theLog().lock);
  return std::exchange(theLog().errors, {});
}

void report(const char* where) {
  try {
    // Rethrows the exception being handled to learn its type, so report() must be called from a
    // catch block; elsewhere this would end the program.
    throw;
  } catch (const std::exception& error) {
    logError(std::string(where) + ": " + error.what());
  } catch (...) {
    logError(std::string(where) + ": unknown error");
  }
}
