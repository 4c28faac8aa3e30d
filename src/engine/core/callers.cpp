#include "engine/core/callers.h"

#include <backtrace.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <cstring>
#include <exception>

// Returns the path within the project. Empty: a library, or code that only reports errors.
static std::string_view ownFile(std::string_view path) {
  constexpr std::string_view rooms[] = {"src/", "world/", "tests/", "tools/", "spare/", "benchmarks/"};
  constexpr std::string_view tellers[] = {"core/callers.cpp", "core/log.cpp", "core/ref.cpp", "core/ref.h", "framework/FileDebug.cpp"};
  if (path.starts_with("./")) path.remove_prefix(2);
  const bool isOwn = std::ranges::any_of(rooms, [&](std::string_view room) { return path.starts_with(room); }) &&
                     std::ranges::none_of(tellers, [&](std::string_view own) { return path.ends_with(own); });
  return isOwn ? path : std::string_view();
}

// The call stack as text. It doesn't use the heap, which may be damaged.
struct Places {
  char text[2000] = "";
  size_t length = 0, left;
};

static Places placesHere(size_t most) {
  constexpr auto unknown = [](void*, const char*, int) {};  // called if the program is stripped or can't be read: the stack stays empty
  static backtrace_state* const state = backtrace_create_state(nullptr, 1, unknown, nullptr);  // created once: it reads the whole program
  Places found{.left = most};
  backtrace_full(
      state, 0,
      [](void* to, uintptr_t, const char* file, int line, const char*) {
        const std::string_view own = ownFile(file ? file : "");
        if (own.empty()) return 0;
        auto& [text, length, left] = *static_cast<Places*>(to);
        const size_t room = sizeof text - length;
        const int added = std::snprintf(text + length, room, "%s%.*s:%d", length ? " < " : "", int(own.size()), own.data(), line);
        length += std::min(size_t(added), room - 1);
        return int(--left == 0);
      },
      unknown, &found);
  return found;
}

std::string callers(size_t most) { return placesHere(most).text; }

static CrashLog note;

static void tellOf(int signal) {
  const char* why = "";
  try {
    if (signal == SIGABRT && std::current_exception()) throw;
  } catch (const std::exception& error) {
    why = error.what();
  } catch (...) {}
  const Places places = placesHere(20);
  char what[1000];
  std::snprintf(what, sizeof what, "it broke off at %.*s (%s)%s%s", int(std::string_view(places.text).find(" < ")), places.text,
                sigdescr_np(signal), *why ? ": " : "", why);
  for (const std::string_view piece : {std::string_view("error: "), std::string_view(what), std::string_view("\n")})
    (void)!write(STDERR_FILENO, piece.data(), piece.size());
  if (note) note(what, places.text);
}

void reportCrashes(CrashLog to) {
  struct sigaction tell {};
  if (sigaction(SIGSEGV, nullptr, &tell); tell.sa_handler != SIG_DFL) return;  // a sanitizer handles crashes already, and reports more
  note = to;
  static char room[1 << 17];  // a separate stack for the handler, because the usual one may be full
  const stack_t apart{room, 0, sizeof room};
  sigaltstack(&apart, nullptr);
  tell.sa_flags = SA_ONSTACK | SA_RESETHAND;
  tell.sa_handler = [](int signal) {
    const pid_t teller = _Fork();  // a child process reports: if the damage makes it hang, this one still ends
    if (teller == 0) {
      alarm(5);
      tellOf(signal);
      _exit(0);
    }
    if (teller > 0) waitpid(teller, nullptr, 0);
    raise(signal);
  };
  for (const int fault : {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT}) sigaction(fault, &tell, nullptr);
}
