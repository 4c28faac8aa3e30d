// Starts everything: the game's own server, the window, the application's package, and the launch scene.
#include <malloc.h>
#include <poll.h>
#include <unistd.h>

#include <cmath>
#include <csignal>
#include <cstdlib>
#include <iostream>
#include <sstream>

#include "assets/package.h"
#include "drive/drive.h"
#include "drive/hand.h"
#include "engine/core/callers.h"
#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/interface/fields.h"
#include "engine/interface/screen.h"
#include "engine/io/device.h"
#include "engine/io/files.h"
#include "engine/scene/layers.h"
#include "engine/scene/loop.h"
#include "engine/sound/sound.h"
#include "framework/FileDebug.h"
#include "framework/GameSetting.h"
#include "framework/GlobalData.h"
#include "framework/VersionInit.h"
#include "framework/start.h"
#include "launch/Launch.h"
#include "login/ownWorld.h"
#include "net/SocketServer.h"
#include "platform/NativeSide.h"
#include "services/GameVO.h"
#include "services/Singleton.h"
#include "world/world.h"

#ifndef COMMIT
#define COMMIT "files without their history"
#endif

static const char help[] = R"(wallmarch [options]
  --headless          runs without a window
  --size 1560x720     sets the window's size
  --safe-area SIDES   sets what a notch or the system covers: left, top, right and bottom in pixels, such as 90,0,0,30
  --drive FILE|-      plays by the commands in FILE, or by those that you type; see docs/driving.md
  --fast              runs a drive as fast as possible
  --server URL        uses another server, not the one in this process; the default port is 6080
  --port 6001         sets the TCP port of that server, if it names a wrong one
  --store             tells the game that this other server accepts the development store's money
  --start town        logs in as a new player on a new server
  --start veteran     the same, at the highest level and with some of everything
  --level 40          lets new players begin at this level
  --no-tutorial       lets new players begin without the tutorial, as --start does
  --language zh_CN    sets the language at the first start, instead of the machine's
  --zone Asia/Tokyo   sets the time zone, instead of the machine's; the server in this process uses it, too
  --clock TIME        sets the time at the start: 2026-06-17T23:50 in that zone, or seconds since 1970
  --seen FILE         writes the names of all views that a drive has shown
  --verbose           prints the whole log, not only warnings and errors
  --fresh             begins like the first start, and leaves nothing behind
)";

struct Arguments {
  bool headless = false, fast = false, fresh = false, verbose = false, store = false, tutorial = true;
  int width = 1280, height = 720, port = 0, level = 0;
  std::string drive, server, start, seen;
};

static Arguments readOptions(int count, char** arguments) {
  Arguments options;
  for (int i = 1; i < count; ++i) {
    const std::string name = arguments[i];
    const auto value = [&] {
      return i + 1 < count ? std::string(arguments[++i]) : (std::cerr << name << " needs a value\n", std::exit(2), "");
    };
    if (name == "--headless") options.headless = true;
    else if (name == "--fast") options.fast = true;
    else if (name == "--fresh") options.fresh = true;
    else if (name == "--store") options.store = true;
    else if (name == "--drive") options.drive = value();
    else if (name == "--server") options.server = value();
    else if (name == "--verbose") options.verbose = true;
    else if (name == "--port") options.port = as<int>(Json(value()));
    else if (name == "--level") options.level = as<int>(Json(value()));
    else if (name == "--start") {
      options.start = value();
      options.fresh = true;
      options.tutorial = false;
    } else if (name == "--no-tutorial") options.tutorial = false;
    else if (name == "--seen") options.seen = value();
    else if (name == "--language") setenv("LC_ALL", value().c_str(), 1);
    else if (name == "--zone") {
      setenv("TZ", value().c_str(), 1);
      tzset();
    } else if (name == "--clock") setenv("WALLMARCH_CLOCK", value().c_str(), 1);
    else if (name == "--size") {
      const std::vector<std::string> size = split(value(), 'x');
      if (size.size() == 2) {
        options.width = as<int>(Json(size[0]), 1280);
        options.height = as<int>(Json(size[1]), 720);
      }
    } else if (name == "--safe-area") {
      const std::vector<float> covered = listOf<float>(Json(value()));
      if (covered.size() == 4) screenState.margins = {covered[0], covered[1], covered[2], covered[3]};
    } else {
      std::cout << help;
      std::exit(name == "--help" ? 0 : 2);
    }
  }
  if (options.start == "veteran" && !options.level) options.level = 60;
  return options;
}

// Uses a temporary folder for the player. It is created before everything that writes to it, so it is deleted last.
static void useFreshFolder() {
  static const struct Folder {
    std::string path = "/tmp/wallmarch.XXXXXX";
    Folder() {
      if (!mkdtemp(path.data()) || setenv("WALLMARCH_DATA", path.c_str(), 1))
        throw std::runtime_error("--fresh can't make a folder in /tmp");
    }
    ~Folder() {
      guarded("the fresh folder", [&] { removeFile(path); });
    }
  } folder;
}

// Locks the player's folder, as two games would overwrite each other's files.
// Another game may just be closing, so this one waits for it, up to 10 seconds.
static void claimFolder() {
  const std::string lock = dataFile("lock");
  bool ours = true;
  try {
    ours = claimFile(lock);
    if (!ours) {
      std::cerr << "Wallmarch is open already; waiting for it to close\n";
      ours = claimFile(lock, 10);
    }
  } catch (const FileError& error) {
    if (!error.full && ::access(dataFile().c_str(), W_OK) != 0)
      throw std::runtime_error(error.what() + std::string("; WALLMARCH_DATA=FOLDER keeps the player elsewhere"));
    report("the lock of the player's folder");  // plays without the lock: on a full disk, nothing can be overwritten either
  }
  if (!ours) throw std::runtime_error("it is open already, with the player of " + dataFile());
}

// Warns if the clock is past January 2038: the game and its server count seconds in 32 bits.
static void warnOfClock() {
  if (const double now = wallTime(); now > INT32_MAX)
    std::cerr << "The clock shows the year " << int(1970 + now / 31556952) << ", and the game reckons only until January 2038: "
              << "letters can't be collected, for one. Set the machine's clock, or begin with --clock 2030-01-01\n";
}

// Ends the game on a signal, as if the player had closed the window. After 20 seconds, or at a second signal, it ends in any case.
static void leaveWhenToldTo() {
  for (const int told : {SIGINT, SIGTERM, SIGHUP})
    std::signal(told, [](int signal) {
      std::signal(signal, SIG_DFL);
      quitGame();
      alarm(20);
    });
}

static Display openDisplay(const Arguments& options) try {
  return {options.width, options.height, options.headless ? Painter::Target::offscreen : Painter::Target::window, "Wallmarch"};
} catch (const std::exception& error) {
  throw std::runtime_error(error.what() + std::string(options.headless ? "" : "; --headless plays without a window"));
}

static bool nothingTyped() {
  pollfd typed{STDIN_FILENO, POLLIN, 0};
  return std::cin.rdbuf()->in_avail() <= 0 && ::poll(&typed, 1, 0) == 0;
}

static void chooseServer(World& world, const Arguments& options) {
  hasDevelopmentStore = options.store;
  if (!options.server.empty()) return nameServer(options.server, options.port);
  if (!GlobalData::I()->ServerVos.empty()) return;  // the package names a server
  hasDevelopmentStore = true;
  WorldOptions own{.bundles = "build/content",
                   .saves = dataFile("world"),
                   .level = options.level,
                   .veteran = options.start == "veteran",
                   .tutorial = options.tutorial};
  openOwnWorld([&](int port) { return own.worldPort = port, world.start(own), world.worldPort(); });
  GlobalData::I()->SetServer(ServerVo(world.url(""), "127.0.0.1", world.worldPort()));
}

// Returns the file with a tour's readings, which docs/driving.md explains: tests/tours/read/mail.txt for mail.drive.
// Without WALLMARCH_READS, there is none: the readings only hold for the day and dice of ./test.
static std::string keptBeside(const std::string& tour) {
  static constexpr std::string_view folder = "tests/tours/", ending = ".drive";
  if (!getenv("WALLMARCH_READS") || !tour.starts_with(folder)) return {};
  return std::string(folder) + "read/" + tour.substr(folder.size(), tour.size() - folder.size() - ending.size()) + ".txt";
}

static int playByCommands(World& world, const Arguments& options) {
  const bool typed = options.drive == "-";
  std::istringstream script(options.drive.empty() || typed ? "" : readFile(options.drive));
  if (typed) std::ios::sync_with_stdio(false);  // otherwise nothingTyped can't see whether a line is there
  Drive drive({playFrame, [&](const std::string& command) { return world.command(command); }, options.fast, options.headless,
               typed ? nothingTyped : nullptr, World::changesRecords, [&] { return !world.isOpen() || world.answersAtOnce(); }});
  if (world.isOpen()) {
    drive.options.isQuiet = [&] { return world.isQuiet(UserVO::uid, SocketServer::bytesReceived()); };
    drive.options.joining = {"/proc/self/exe", "--headless",           "--fast", "--store", "--drive", "-", "--server", world.url(""),
                             "--port",         text(world.worldPort())};
  }
  drive.options.kept = keptBeside(options.drive);
  display->painter.unseen = options.fast;
  if (!options.start.empty()) drive.answer("login");
  const int status = drive.run(typed ? std::cin : script, std::cout);
  if (!options.seen.empty()) writeFile(options.seen, join({drive.seen.begin(), drive.seen.end()}, "\n") + "\n");
  return status;
}

int main(int count, char** arguments) try {
  reportCrashes(&FileDebug::lastWords);
  // Keeps freed memory: the game soon needs it again, and the system would clear it first, which costs more than filling it.
  mallopt(M_TRIM_THRESHOLD, 64 << 20);
  mallopt(M_MMAP_THRESHOLD, 2 << 20);  // most sheets of figures are smaller
  const Arguments options = readOptions(count, arguments);
  consoleShows(options.verbose ? LogLevel::info : LogLevel::warning);
  if (options.fresh) useFreshFolder();
  claimFolder();
  warnOfClock();
  leaveWhenToldTo();
  if (!options.drive.empty()) stopClockAt(std::round(wallTime()));  // the drive's frames move it on
  World world;
  chooseServer(world, options);

  Display shown = openDisplay(options);
  display = &shown;
  Sounds heard(options.headless ? Sounds::Target::none : Sounds::Target::device);
  sounds = &heard;
  useWords(packagedData("words"));
  layers::use(packagedData("layers"));
  useWindowIcon(decode(pictureBytes("kit/icon")));
  startManagers();
  screen.start();
  Launch::start();
  logInfo("version " + device().version() + ", built from " COMMIT);

  int status = 0;
  try {
    if (!options.drive.empty() || !options.start.empty()) status = playByCommands(world, options);
    if (options.drive.empty()) playByHand();
  } catch (const GameLeft&) {  // during the login of --start: the drive hasn't run
    status = !options.drive.empty();
  } catch (const std::exception& error) {
    logError(error.what());
    status = 1;
  }
  loop.quit();
  loop.clear();
  closeDatabase();  // only now, as scenes may read from it until they end
  display = nullptr;
  sounds = nullptr;
  return status;
} catch (const std::exception& error) {
  std::cerr << "Wallmarch can't go on: " << error.what() << "\n";
  return 1;
}
