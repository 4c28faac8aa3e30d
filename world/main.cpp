// The server as a program of its own, for several players. Its host types levers, one a line.
#include "world/world.h"

#include <fcntl.h>
#include <poll.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>
#include <iostream>
#include <map>
#include <optional>

#include "engine/core/callers.h"
#include "engine/core/json.h"
#include "engine/io/files.h"

static const char help[] =
    "world [--address A] [--web PORT] [--world PORT] [--zone PORT] [--saves FOLDER] [--bundles FOLDER] [--content FOLDER]\n";

// Returns the folder for saves. It is outside build/, which may be deleted, unless an older version has saved players there.
static std::string usualSaves() {
  const std::string old = "build/world";
  return isFile(old + "/world.db") || isFile(old + "/shared.json") ? old : dataFile("realm");
}

// Ctrl-C, "kill" and a closed terminal end the server as "quit" does, so that its file stays whole. A second Ctrl-C or "kill" ends it
// immediately. Signals that are already ignored, as by nohup, stay ignored.
static int toldToEnd[2];
static void endWhenToldTo() {
  if (::pipe2(toldToEnd, O_CLOEXEC)) throw std::runtime_error("there is no pipe left");
  for (const int told : {SIGINT, SIGTERM, SIGHUP}) {
    const auto before = std::signal(told, [](int signal) {
      if (signal != SIGHUP) std::signal(signal, SIG_DFL);  // a closing terminal sends it twice
      [[maybe_unused]] const ssize_t written = ::write(toldToEnd[1], "", 1);
    });
    if (before == SIG_IGN) std::signal(told, SIG_IGN);
  }
  std::signal(SIGTTIN, SIG_IGN);
}

// Returns the next typed line. Nothing: the server has to end.
static std::optional<std::string> typedLine() {
  static std::string typed;
  static int input = STDIN_FILENO;
  size_t end;
  while ((end = typed.find('\n')) == std::string::npos) {
    pollfd waits[]{{toldToEnd[0], POLLIN, 0}, {input, POLLIN, 0}};
    if (::poll(waits, 2, -1) < 0) continue;
    if (waits[0].revents) return {};
    char bytes[4096];
    const ssize_t many = ::read(input, bytes, sizeof bytes);
    if (many > 0) typed.append(bytes, size_t(many));
    else if (!isatty(input)) input = -1;  // input from a file or pipe has ended: run until stopped
    else if (many == 0) return {};
    else ::poll(waits, 1, 1000);  // the server is in the background, and the shell reads the terminal: try again later
  }
  const std::string line = typed.substr(0, end);
  typed.erase(0, end + 1);
  return line;
}

int main(int count, char** arguments) {
  reportCrashes();
  WorldOptions options{.bundles = "build/content",
                       .saves = usualSaves(),
                       .webPort = 6080,
                       .worldPort = 6001,
                       .zonePort = 7006,
                       .tutorial = true,
                       .hosted = true};
  const std::map<std::string_view, std::string WorldOptions::*> texts{{"--address", &WorldOptions::address},
                                                                      {"--saves", &WorldOptions::saves},
                                                                      {"--bundles", &WorldOptions::bundles},
                                                                      {"--content", &WorldOptions::content}};
  const std::map<std::string_view, int WorldOptions::*> ports{
      {"--web", &WorldOptions::webPort}, {"--world", &WorldOptions::worldPort}, {"--zone", &WorldOptions::zonePort}};
  for (int i = 1; i < count; i += 2) {
    if (i + 1 == count) {
      std::cerr << help;
      return 2;
    }
    if (const auto text = texts.find(arguments[i]); text != texts.end()) options.*text->second = arguments[i + 1];
    else if (const auto port = ports.find(arguments[i]); port != ports.end()) options.*port->second = as<int>(Json(arguments[i + 1]));
    else {
      std::cerr << help;
      return 2;
    }
  }
  try {
    endWhenToldTo();
    if (!options.saves.empty() && !claimFile(options.saves + "/lock", 10))
      throw std::runtime_error("another world keeps its players in " + options.saves);
    World world;
    world.start(options);
    std::cout << "The world is at " << world.url() << ", lines at " << world.worldPort() << " and " << world.zonePort() << ", its players ("
              << world.accounts() << ") " << (options.saves.empty() ? "nowhere" : "in " + std::filesystem::absolute(options.saves).string())
              << "." << std::endl;
    for (std::optional<std::string> line; (line = typedLine()) && line != "quit";) try {
        std::cout << world.command(*line) << std::endl;
        if (World::changesRecords(*line)) world.command("push api with api = 'OnApp.onAppHold'");
      } catch (const std::exception& error) {
        std::cout << error.what() << std::endl;
      }
  } catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
  }
}
