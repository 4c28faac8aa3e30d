// A second player: this program runs again in the same world, and gets its own commands.
#include <poll.h>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <memory>
#include <stdexcept>

#include "drive/drive.h"
#include "engine/core/clock.h"
#include "engine/io/files.h"

namespace {
class SecondGame {
 public:
  SecondGame(std::vector<std::string> words, const std::string& folder) {
    int ends[2];
    if (words.empty() || socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends)) throw std::runtime_error("nobody can join this world");
    line = ends[0];
    std::vector<char*> arguments;
    for (std::string& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);
    std::string home = "WALLMARCH_DATA=" + folder, clock = "WALLMARCH_CLOCK=" + text(wallTime());
    std::vector<char*> settings{home.data(), clock.data()};  // the first setting of a name counts
    for (char** setting = environ; *setting; ++setting) settings.push_back(*setting);
    settings.push_back(nullptr);
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    for (const int stream : {STDIN_FILENO, STDOUT_FILENO}) posix_spawn_file_actions_adddup2(&actions, ends[1], stream);
    const int failed = posix_spawn(&process, arguments[0], &actions, nullptr, arguments.data(), settings.data());
    posix_spawn_file_actions_destroy(&actions);
    ::close(ends[1]);
    if (failed) throw std::runtime_error("the second game can't be started");
  }
  ~SecondGame() {  // the game ends when no more commands can come
    ::close(line);
    waitpid(process, nullptr, 0);
  }

  void kill() const { ::kill(process, SIGKILL); }

  // Sends a command, and plays the first game on until the answer comes.
  std::string ask(Drive& first, const std::string& command) {
    ::send(line, (command + "\n").data(), command.size() + 1, MSG_NOSIGNAL);
    std::string answer;
    while (!answer.ends_with('\n')) {
      pollfd news{line, POLLIN, 0};
      char piece[4096];
      if (::poll(&news, 1, 16) == 0) first.frame();
      else if (const ssize_t size = ::read(line, piece, sizeof piece); size > 0) answer.append(piece, size_t(size));
      else throw std::runtime_error("the second game has ended");
    }
    answer.pop_back();
    if (answer.starts_with("line ")) throw std::runtime_error("the second game, " + answer);
    return answer;
  }

 private:
  int line = -1;
  pid_t process = 0;
};

// "zone Asia/Tokyo" as the first command sets the time zone of the second player's phone. After "quit", the next command starts a new
// guest. After "kill", it starts the same phone again, and the drive has to log in.
std::string playSecond(Drive& drive, DriveWords& words) {
  static std::unique_ptr<SecondGame> second;
  static bool wasKilled = false;
  static std::string zone;
  if (words.rest.starts_with("zone ")) {
    if (second) throw std::runtime_error("the second phone is somewhere already");
    zone = words.rest.substr(5);
    return "ok";
  }
  if (!second) {
    const std::string folder = dataFile("second");
    if (!wasKilled) removeFile(folder);
    std::vector<std::string> program = drive.options.joining;
    if (!program.empty() && !zone.empty()) program.insert(program.end(), {"--zone", zone});
    second = std::make_unique<SecondGame>(std::move(program), folder);
    if (!std::exchange(wasKilled, false)) second->ask(drive, "login");
  }
  wasKilled = words.rest == "kill";
  if (wasKilled) second->kill();
  const std::string answer = wasKilled ? "ok" : second->ask(drive, words.rest);
  if (wasKilled || words.rest == "quit") second.reset();
  return answer;
}
}  // namespace

static const DriveCommand secondCommand{"second", "COMMAND…", playSecond};
