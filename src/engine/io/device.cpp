/*
 * Reads facts about a desktop machine from system files, environment variables and preferences,
 * and reaches the clipboard, the browser and notifications through SDL and notify-send. Callers go
 * through device(), which returns the object given to setDevice(), or else the built-in one. Its
 * first call also loads the saved reminders and hooks showDue() into loop.onEnd. Reminders are one
 * list in memory that is written to disk after each change; showDue() picks those that are due and
 * passes them to the current device's show().
 */
#include "engine/io/device.h"

#include <SDL2/SDL.h>
#include <spawn.h>
#include <sys/utsname.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <ctime>
#include <map>
#include <thread>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/io/files.h"
#include "engine/io/hash.h"
#include "engine/io/prefs.h"
#include "engine/scene/loop.h"

std::string Device::version() { return "1.6.0"; }

std::string Device::id() {
  static std::string id, from;
  const std::string path = dataFile("device");
  // The id belongs to a data folder. If dataFile() now leads elsewhere, the remembered id is
  // dropped and that folder's own is read.
  if (std::exchange(from, path) != path) id.clear();
  if (id.empty())
    guarded("device id", [&] {
      if (isFile(path)) id = readFile(path);
      // A GUID has 36 characters, 32 digits and 4 dashes. Any other length, such as 0 for a
      // missing file, gets a new id. It is assigned before the write, so this run has an id even
      // if writing fails.
      if (id.size() != 36) writeFile(path, id = guid());
    });
  return id;
}

// --- facts about the system

// Returns the value after "name: " or "name=" in a system file.
static std::string systemValue(const char* path, std::string_view name) {
  try {
    for (const std::string& line : split(readFile(path), '\n')) {
      // The first separator ends the name: "cpu MHz : 2400.0" gives the name "cpu MHz" and the
      // value "2400.0". A later ":" or "=" belongs to the value.
      const size_t at = line.find_first_of(":=");
      if (at != std::string::npos && trimmed(std::string_view(line).substr(0, at)) == name)
        return replaced(std::string(trimmed(std::string_view(line).substr(at + 1))), "\"", "");
    }
  } catch (const FileError&) {}
  return "";
}
static std::string systemText(const char* path) {
  try {
    return std::string(trimmed(readFile(path)));
  } catch (const FileError&) {
    return "";
  }
}
static utsname systemNames() {
  utsname names{};
  ::uname(&names);
  return names;
}

std::string Device::platform() { return SDL_GetPlatform(); }

std::string Device::hardware() {
  const std::string model =
      systemText("/sys/devices/virtual/dmi/id/sys_vendor") + " " + systemText("/sys/devices/virtual/dmi/id/product_name");
  // If neither file can be read, only the blank between the two is left, and the processor's
  // architecture has to do.
  return model == " " ? systemNames().machine : std::string(trimmed(model));
}

std::string Device::software() {
  const std::string name = systemValue("/etc/os-release", "PRETTY_NAME");
  return name.empty() ? std::string(systemNames().sysname) + " " + systemNames().release : name;
}

std::string Device::processor() {
  const std::string name = systemValue("/proc/cpuinfo", "model name");
  return name.empty() ? systemNames().machine : name;
}
int Device::cores() { return SDL_GetCPUCount(); }
// The first source counts in kilohertz, the second in megahertz: "2400.0" becomes 2400000.
int64_t Device::frequency() {
  const int64_t most = as<int64_t>(Json(systemText("/sys/devices/system/cpu/cpu0/cpufreq/cpuinfo_max_freq")));
  return most ? most : toLong(as<double>(Json(systemValue("/proc/cpuinfo", "cpu MHz"))) * 1000);
}
// Pages times bytes per page, in kilobytes: 4194304 pages of 4096 bytes give 16777216.
int64_t Device::memory() { return int64_t(::sysconf(_SC_PHYS_PAGES)) * ::sysconf(_SC_PAGESIZE) / 1024; }

std::string Device::network() { return devicePrefs().get("network", "wifi"); }
std::string Device::carrier() { return "none"; }
std::string Device::meta(const std::string& key) { return devicePrefs().get("meta_" + key, "[" + key + "]"); }

std::string Device::locale() {
  // The variables are tried in the order of their precedence, and an empty one counts as not set.
  for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"})
    if (const char* value = std::getenv(variable); value && *value) {
      // The encoding and the variant are cut off: "en_GB.UTF-8" becomes "en_GB", and "C.UTF-8"
      // becomes "C", which stands for no language and so gives "en_US".
      const std::string name = std::string(value).substr(0, std::string_view(value).find_first_of(".@"));
      return name == "C" || name == "POSIX" ? "en_US" : name;
    }
  return "en_US";
}

std::string Device::currency() {
  static const std::map<std::string, const char*> all = {{"CN", "CNY"}, {"HK", "HKD"}, {"TW", "TWD"}, {"KR", "KRW"},
                                                         {"JP", "JPY"}, {"TH", "THB"}, {"GB", "GBP"}};
  const std::string place = locale();
  // "en_GB" is searched as "GB". Without "_", find() gives npos, and npos + 1 wraps to 0, so the
  // whole name is searched: "de" isn't in the table and gives "USD".
  const auto found = all.find(place.substr(std::min(place.size(), place.find('_') + 1)));
  return found == all.end() ? "USD" : found->second;
}

// --- clipboard and browser

static std::string copied;  // the clipboard, if there is no window

std::string Device::clipboard() {
  char* const text = SDL_WasInit(SDL_INIT_VIDEO) ? SDL_GetClipboardText() : nullptr;
  // If the window system has no text, what the game itself copied last is returned. The text is
  // copied before SDL_free releases it.
  const std::string found = text && *text ? text : copied;
  SDL_free(text);
  return found;
}
void Device::setClipboard(const std::string& text) {
  copied = text;
  if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_SetClipboardText(text.c_str());
}

bool isWebAddress(std::string_view address) {
  const std::string start = lower(address.substr(0, 8));
  return (start.starts_with("http://") || start.starts_with("https://")) &&
         std::ranges::none_of(address, [](unsigned char c) { return c <= ' ' || c == 127; });
}

bool Device::open(const std::string& address) {
  if (isWebAddress(address) && SDL_OpenURL(address.c_str()) == 0) return true;
  // Only the part before "?" is logged, so the values in a query stay out of the log.
  logWarning("this address can't be opened: " + address.substr(0, address.find('?')));
  return false;
}

// --- notifications

struct Reminder {
  int id;
  double due, every;  // in seconds; due: by the wall clock, as the game may be off meanwhile
  std::string title, text;
};
static std::vector<Reminder> reminders;

static void keepReminders() {
  // Everything is written anew each time. device() reads the same keys back, so a key must be
  // changed in both places.
  Json all = Json::list();
  for (const Reminder& one : reminders)
    all.add({{"id", one.id}, {"due", one.due}, {"every", one.every}, {"title", one.title}, {"text", one.text}});
  guarded("notifications", [&] { writeFile(dataFile("notifications.json"), all.dump()); });
}

static void showDue() {
  static double last = -1;
  // Looks at most twice a second. As `last` starts at -1, the first look isn't held back at time
  // 0.
  if (reminders.empty() || std::abs(loop.realTime - last) < 0.5) return;
  last = loop.realTime;
  const double now = wallTime();
  std::vector<Reminder> due;
  for (Reminder& one : reminders)
    if (one.due <= now) {
      // Copies are shown after the loop, because show() can be replaced, and a replacement that
      // calls notify() would change the list while it is being walked.
      due.push_back(one);
      // The next time counts from now and not from the missed time: an hourly reminder that is
      // five hours late shows once, then again in an hour. -1 marks one that is finished.
      one.due = one.every > 0 ? now + one.every : -1;
    }
  if (due.empty()) return;
  std::erase_if(reminders, [](const Reminder& one) { return one.due < 0; });
  // The list is saved before anything is shown, so a crash while showing doesn't bring the same
  // reminders back.
  keepReminders();
  for (const Reminder& one : due) device().show(one.title, one.text);
}

void Device::notify(int id, double seconds, const std::string& title, const std::string& text, double every) {
  std::erase_if(reminders, [id](const Reminder& one) { return one.id == id; });
  reminders.push_back({id, wallTime() + seconds, every, title, text});
  keepReminders();
}

void Device::cancelNotifications() {
  // Saves writing the file when there is nothing to cancel.
  if (reminders.empty()) return;
  reminders.clear();
  keepReminders();
}

void Device::show(const std::string& title, const std::string& text) {
  logInfo("notification: " + title + ": " + text);
  // After "--" a title that starts with "-" isn't taken for an option. No shell is involved, so
  // quotes and "$" in the texts have no special meaning.
  std::string words[] = {"notify-send", "--", title, text};
  char* arguments[] = {words[0].data(), words[1].data(), words[2].data(), words[3].data(), nullptr};
  pid_t child;
  // Someone has to wait for the child, or it would stay as a zombie after it ends. A thread does
  // so, and the game doesn't stop meanwhile.
  if (::posix_spawnp(&child, "notify-send", nullptr, nullptr, arguments, environ) == 0)
    std::thread([child] { ::waitpid(child, nullptr, 0); }).detach();
}

// --- the current device

static Device* chosenDevice = nullptr;

Device& device() {
  static Device own;
  // This runs once, on the first call, even if setDevice() has already chosen another device.
  [[maybe_unused]] static const bool ready = [] {
    const std::string path = dataFile("notifications.json");
    if (isFile(path))
      guarded("notifications", [&] {
        for (const Json& one : Json::parse(readFile(path)).items())
          reminders.push_back(
              {as<int>(one["id"]), as<double>(one["due"]), as<double>(one["every"]), one["title"].text(), one["text"].text()});
      });
    loop.onEnd.add(forever(), [] { showDue(); });
    return true;
  }();
  return chosenDevice ? *chosenDevice : own;
}
// The pointer is only borrowed: the object must live until another one, or null, is set.
void setDevice(Device* other) { chosenDevice = other; }
