/*
 * Times a real start of the game in a process of its own, from before the fork to the first "ok"
 * on its output. A drive file tells the game to wait for the login screen and then quit. The
 * starts share one folder for the player's data, so an unmeasured first start can fill it.
 */
#include <benchmark/benchmark.h>

#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <cstdio>
#include <cstring>
#include <filesystem>

#include "tests/folder.h"

namespace {
// Zero seconds mean that no "ok" came, which the benchmark reports as an error.
struct Took {
  double seconds = 0, megabytes = 0;
};
}  // namespace

// Starts the game like ./play, and waits until the login screen can be pressed.
static Took startOnce(const Folder& player) {
  const auto begun = std::chrono::steady_clock::now();
  // The game is expected beside this benchmark's own program, whatever the working folder is.
  const std::string program = (std::filesystem::read_symlink("/proc/self/exe").parent_path() / "wallmarch").string();
  int ends[2];
  if (pipe(ends)) return {};
  const pid_t game = fork();
  if (!game) {
    dup2(ends[1], 1);
    close(ends[0]);
    close(ends[1]);
    if (!std::freopen("/dev/null", "w", stderr)) _exit(1);
    setenv("WALLMARCH_DATA", player.path.c_str(), 1);
    execl(program.c_str(), "wallmarch", "--headless", "--drive", (player / "cover.drive").c_str(), nullptr);
    // Reached only if execl fails. _exit leaves out the exit handlers and buffered output copied
    // from the parent.
    _exit(1);
  }
  // While the parent holds this end open, the reading below would never come to an end of file.
  close(ends[1]);
  Took took;
  FILE* const answers = fdopen(ends[0], "r");
  // Only the first "ok" sets the time, but the reading goes on until the game closes its output,
  // so it can't get stuck on a full pipe or fail on a closed one.
  for (char line[1000]; std::fgets(line, sizeof line, answers);)
    if (!took.seconds && !std::strcmp(line, "ok\n"))
      took.seconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - begun).count();
  std::fclose(answers);
  rusage used{};
  // Gives the use of this one child, not of all starts together. Linux counts ru_maxrss in KiB, so
  // 204800 becomes 200.
  wait4(game, nullptr, 0, &used);
  took.megabytes = double(used.ru_maxrss) / 1024;
  return took;
}

static void startToTheCover(benchmark::State& state) {
  const Folder player;
  writeFile(player / "cover.drive", "wait Account.Select\nquit\n");
  startOnce(player);  // fills the cache for later starts
  for (auto _ : state) {
    const Took took = startOnce(player);
    if (!took.seconds) return state.SkipWithError("the cover didn't come");
    state.SetIterationTime(took.seconds);
    // Keeps the largest peak of all iterations.
    state.counters["MB"] = std::max(double(state.counters["MB"]), took.megabytes);
  }
}
BENCHMARK(startToTheCover)->UseManualTime()->Iterations(5)->Unit(benchmark::kMillisecond);
