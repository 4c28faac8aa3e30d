// Puts the floors together: the stand-in server, the window, the application's own package, and the launch scene.
#include <malloc.h>
#include <poll.h>
#include <unistd.h>

#include <chrono>
#include <cstdlib>
#include <iostream>
#include <sstream>
#include <thread>

#include "assets/package.h"
#include "drive/drive.h"
#include "engine/core/log.h"
#include "engine/interface/fields.h"
#include "engine/interface/screen.h"
#include "engine/io/files.h"
#include "engine/io/prefs.h"
#include "engine/scene/loop.h"
#include "engine/sound/sound.h"
#include "framework/GameSetting.h"
#include "framework/GlobalData.h"
#include "framework/SafeArea.h"
#include "framework/start.h"
#include "launch/Launch.h"
#include "world/world.h"

static const char help[] = R"(wallmarch [options]
  --headless          without a window
  --size 1560x720     of the window
  --drive FILE|-      plays by the commands in FILE, or as they are typed; see src/drive/drive.h
  --fast              a drive doesn't wait for the clock
  --server URL        a server elsewhere, instead of the one in this process
  --fresh             begins like the first start, and leaves nothing behind
)";

struct Arguments {
  bool headless = false, fast = false, fresh = false;
  int width = 1280, height = 720;
  std::string drive, server;
};

// The window says how large it is, the player's settings how much of that is drawn.
static void fitScreen(Painter& painter) {
  const int width = int(painter.window.x), height = int(painter.window.y);
  if (width != screenState.displayWidth || height != screenState.displayHeight) GameSetting::SetDisplay(width, height);
  painter.detail(float(screenState.height) / float(screenState.displayHeight));
  screen.side = SafeArea::sides();
}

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
    else if (name == "--drive") options.drive = value();
    else if (name == "--server") options.server = value();
    else if (name == "--size") {
      const std::vector<std::string> size = split(value(), 'x');
      if (size.size() == 2) options.width = as<int>(Json(size[0]), 1280), options.height = as<int>(Json(size[1]), 720);
    } else std::cout << help, std::exit(name == "--help" ? 0 : 2);
  }
  return options;
}

// The player's folder of this run alone. Made before all that writes into it, so gone after it.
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

// On the port of the last time, if it can be had: the game knows its server by it, and keeps its player logged in.
static void startWorld(World& world, WorldOptions options) {
  options.worldPort = prefs().get("WorldPort", 0);
  try {
    world.start(options);
  } catch (const std::exception&) {
    options.worldPort = 0;
    world.start(options);
  }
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

int main(int count, char** arguments) try {
  mallopt(M_TRIM_THRESHOLD,
          64 << 20);  // what a screen or a reply gave back is soon needed again, and fetching it anew costs more than filling it
  const Arguments options = readOptions(count, arguments);
  if (options.fresh) useFreshFolder();
  const bool typed = options.drive == "-";
  std::istringstream script(options.drive.empty() || typed ? "" : readFile(options.drive));
  World world;
  if (options.server.empty()) {
    startWorld(world, {.content = "content", .bundles = "build/content", .saves = dataFile("world")});
    GlobalData::I()->SetServer(ServerVo(world.url().substr(0, world.url().size() - 1), "127.0.0.1", world.worldPort()));
  } else GlobalData::I()->SetServer(ServerVo(options.server));

  Display shown = openDisplay(options);
  display = &shown;
  Sounds heard(options.headless ? Sounds::Target::none : Sounds::Target::device);
  sounds = &heard;
  useWords(packagedData("words"));
  startManagers();
  screen.start();
  Launch::start();

  const auto frame = [](double seconds) {
    const bool stays = pump([](const InputEvent& event) { screen.input(event); });
    fitScreen(display->painter);
    loop.step(seconds);
    if (sounds) sounds->update(float(seconds));
    return stays;
  };
  int status = 0;
  if (!options.drive.empty()) {
    if (typed) std::ios::sync_with_stdio(false);  // else nobody knows whether a line is there
    Drive drive({frame, [&](const std::string& command) { return world.command(command); }, options.fast, options.headless,
                 typed ? nothingTyped : nullptr});
    status = drive.run(typed ? std::cin : script, std::cout);
  } else {
    auto last = std::chrono::steady_clock::now();
    for (bool stays = true; stays;) {
      std::this_thread::sleep_until(
          last + std::chrono::duration<double>(.95 / screenState.frameRate));  // a little early: the display keeps the beat
      const auto now = std::chrono::steady_clock::now();
      stays = frame(std::chrono::duration<double>(now - std::exchange(last, now)).count());
    }
  }
  loop.quit();
  loop.clear();
  display = nullptr;
  sounds = nullptr;
  return status;
} catch (const std::exception& error) {
  std::cerr << "Wallmarch can't go on: " << error.what() << "\n";
  return 1;
}
