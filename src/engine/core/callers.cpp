#include "engine/core/callers.h"

#include <backtrace.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <csignal>
#include <cstring>
#include <exception>

#include "engine/core/callback.h"
#include "engine/core/log.h"

// "src/features/mail/Mail.cpp", wherever that lay as it was compiled; nothing: of a library, or only tells of faults.
static std::string_view ownFile(std::string_view path) {
  constexpr std::string_view tellers[] = {"core/callers.cpp", "core/log.cpp", "core/ref.cpp", "core/ref.h", "framework/FileDebug.cpp"};
  if (!path.starts_with('/') || path.starts_with("/usr/include/")) return {};
  if (std::ranges::any_of(tellers, [&](std::string_view own) { return path.ends_with(own); })) return {};
  const size_t joined = path.find("/./"), folder = path.rfind("/src/");
  return path.substr(joined != path.npos ? joined + 3 : folder != path.npos ? folder + 1 : 0);
}

std::string callers(size_t most) {
  constexpr auto unknown = [](void*, const char*, int) {};  // no file can be opened, or the program is stripped: nobody is named
  static backtrace_state* const state = backtrace_create_state(nullptr, 1, unknown, nullptr);  // once, as it reads the whole program
  struct Found {
    std::string places;
    size_t left;
  } found{{}, most};
  backtrace_full(
      state, 0,
      [](void* to, uintptr_t, const char* file, int line, const char*) {
        const std::string_view own = ownFile(file ? file : "");
        if (own.empty()) return 0;
        auto& [places, left] = *static_cast<Found*>(to);
        places += (places.empty() ? "" : " < ") + std::string(own) + ":" + std::to_string(line);
        return int(--left == 0);
      },
      unknown, &found);
  return found.places;
}

void logWhatBreaksOff() {
  static char room[1 << 17];  // what breaks off may have filled the usual stack
  const stack_t apart{room, 0, sizeof room};
  sigaltstack(&apart, nullptr);
  struct sigaction tell {};
  tell.sa_flags = SA_ONSTACK | SA_RESETHAND;
  tell.sa_handler = [](int signal) {
    const pid_t teller = _Fork();  // a copy, as what broke may be the heap or the log: then only the copy hangs
    if (teller == 0) {
      alarm(5);
      const std::string what = "it broke off at " + callers(1) + " (" + strsignal(signal) + ")";
      std::current_exception() && signal == SIGABRT ? report(what.c_str()) : logError(what);
      _exit(0);
    }
    if (teller > 0) waitpid(teller, nullptr, 0);
    raise(signal);
  };
  for (const int fault : {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT}) sigaction(fault, &tell, nullptr);
}
