/*
 * Runs the game by text commands, one frame at a time. run() reads a line, and answer() looks up
 * its verb in a table that DriveCommand objects fill as they are constructed. A command moves the
 * game through frame(), step() or until(), which lead to goOn(), where a frame is paced, played by
 * pass() and then recorded. Hurried frames first wait for replies, downloads and the server, so
 * that game time doesn't outrun them. Once the player has left, frame() throws GameLeft, which
 * unwinds the command back to run().
 */
#include "drive/drive.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <iostream>
#include <map>
#include <thread>

#include "assets/Download.h"
#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/interface/screen.h"
#include "engine/interface/thumb.h"
#include "engine/io/sent.h"
#include "engine/scene/loop.h"
#include "framework/AsyncUploadTimeSlice.h"
#include "net/SocketServer.h"
#include "ui/views/UIController.h"
#include "ui/views/UIViewManager.h"
#include "ui/views/UIViewSwitcher.h"
#include "ui/views/templates.h"

// --- frames

void Drive::frame() {
  if (!goOn()) throw GameLeft();
}

using SteadyClock = std::chrono::steady_clock;
static double secondsSince(SteadyClock::time_point begin) { return std::chrono::duration<double>(SteadyClock::now() - begin).count(); }

// Replies, downloads and file checks take real time, even when frames don't. Fast frames wait for them here, so that a drive runs the same
// on a busy machine.
bool Drive::awaitOthers() {
  if (!options.answersAtOnce || !options.answersAtOnce()) return !SocketServer::isWaiting();
  const auto isWaiting = [&] { return SocketServer::isMessageDue() || areWebAnswersOut() || worksBeside > 0 || isServerBusy(); };
  // After 6 real seconds the result is still true if no reply is outstanding, so a slow download
  // alone doesn't slow the frame down.
  return patience.outlasts(isWaiting, 6) || !SocketServer::isWaiting();
}

bool Drive::isServerBusy() const { return options.isQuiet && SocketServer::connected() && !options.isQuiet(); }

// The condition is tested before the time, so a call with nothing due returns at once. After a
// loss, later calls fail at their first check instead of using up the limit again, until
// isWaiting() has been false once.
bool Drive::Patience::outlasts(const std::function<bool()>& isWaiting, double longest) {
  for (const auto begin = SteadyClock::now(); isWaiting(); std::this_thread::sleep_for(std::chrono::microseconds(100)))
    if (isLost || secondsSince(begin) > longest) {
      isLost = true;
      return false;
    }
  isLost = false;
  return true;
}

// The server's clock keeps pace with the game's, however fast that is.
bool Drive::pass(double seconds) {
  if (options.answersAtOnce) {
    // Both are cut to whole seconds, so the clock keeps the fraction of the game's time: wall time
    // 1000.7 at real time 2.3 gives 1000 - 2 = 998, and the clock then starts near 998 + 2.3.
    if (!begun) begun = std::floor(wallTime()) - std::floor(loop.realTime);
    stopClockAt(*begun + loop.realTime + seconds);
    if (options.fast || steps) patienceWithServer.outlasts([&] { return isServerBusy(); }, 20);  // for timers that are due now
  }
  return options.frame(seconds);
}

Drive::~Drive() {
  if (begun) runClockFrom(wallTime());
}

bool Drive::goOn() {
  constexpr double step = 1. / 60;
  const auto begin = SteadyClock::now();
  AsyncUploadTimeSlice::isHurried = options.fast || steps;
  // If the wait fails, this frame takes its normal 1/60 s, which gives a missing reply real time
  // to arrive.
  const bool hurries = AsyncUploadTimeSlice::isHurried && awaitOthers();
  left |= !pass(step);
  countRubies();
  if (const Ref<UIViewManager> views = UIViewManager::safeInstance())
    for (const Ref<UIView>& view : views->managedViews)
      if (view && view->object().active() && view->viewState == ViewState::Show) recordShown(*view);
  // Time already spent counts: after 5 ms of work a normal frame sleeps about 11.7 ms more, a
  // hurried one not at all.
  const double rest = (hurries ? .002 : step) - secondsSince(begin);
  if (!left && rest > 0) std::this_thread::sleep_for(std::chrono::duration<double>(rest));
  return !left;
}

void Drive::step(double seconds) {
  const double end = loop.realTime + seconds - 1e-6;  // so that rounding never adds a frame
  for (steps = options.unseen; loop.realTime < end;) frame();
  steps = false;
}

bool Drive::until(const std::function<bool()>& done, double seconds) {
  // done() is tested before the limit, so success in the last frame counts. It runs before each
  // frame, and some callers also act in it.
  for (const double end = loop.realTime + seconds; !done(); frame())
    if (loop.realTime >= end) return false;
  return true;
}

bool Drive::isStill() const {
  const Ref<UIViewManager> views = UIViewManager::safeInstance();
  return !UIViewNoTouch::isOn() && !UIViewLoader::busy() && !SocketServer::isWaiting() && (!views || views->movingViews.empty());
}

void Drive::press(Vec2 at) {
  thumb.forgetLastPress();
  screen.down(at);
}

void Drive::tap(Vec2 at, bool looks) {
  notePayingButton(at);
  if (looks) thumb.forgetLastPress();
  screen.down(at);
  frame();
  screen.up(at);
  frame();
}

// --- commands

std::string DriveWords::word() {
  const size_t end = rest.find(' ');
  const std::string first = rest.substr(0, end);
  rest = end == std::string::npos ? "" : std::string(trimmed(std::string_view(rest).substr(end)));
  return first;
}

double DriveWords::number() {
  const std::string next = word();
  double value = 0;
  if (!read(Json(next), value)) throw std::runtime_error("\"" + next + "\" is no number");
  return value;
}

static std::map<std::string_view, const DriveCommand*>& driveCommands() {
  // Built at first use, because commands in other files may register before this file's own
  // statics exist. The keys only view the names, so these must live as long as the table, as
  // literals do.
  static std::map<std::string_view, const DriveCommand*> all;
  return all;
}

DriveCommand::DriveCommand(const char* name, const char* usage, std::string (*run)(Drive&, DriveWords&)) : usage(usage), run(run) {
  driveCommands()[name] = this;
}

static const DriveCommand helpCommand{"help", "", [](Drive&, DriveWords&) {
                                        std::vector<std::string> all;
                                        for (const auto& [name, command] : driveCommands())
                                          all.emplace_back(trimmed(std::string(name) + " " + std::string(command->usage)));
                                        return join(all, "\n");
                                      }};

std::string Drive::answer(const std::string& line) {
  DriveWords words{std::string(trimmed(line))};
  const std::string verb = words.word();
  const auto known = driveCommands().find(verb);
  if (known == driveCommands().end()) throw std::runtime_error("unknown command " + verb);
  const std::string usage(known->second->usage);
  // "fight" alone fails here and answers with its usage, while "outcome" passes because its usage
  // begins with "[".
  if (words.rest.empty() && !usage.empty() && usage[0] != '[') throw std::runtime_error(verb + " " + usage);
  if (verb == "server") paidFrom.clear();  // a lever may take rubies
  return known->second->run(*this, words);
}

void Drive::throwUnexpectedErrors() {
  std::vector<std::string> errors = takeErrors();
  std::erase_if(errors, [&](const std::string& error) {
    return std::ranges::any_of(allowed, [&](const std::string& piece) { return error.find(piece) != std::string::npos; });
  });
  if (!errors.empty()) throw std::runtime_error("an error was logged: " + errors[0].substr(0, errors[0].find('\n')));
}

int Drive::run(std::istream& commands, std::ostream& answers) {
  int number = 0, status = 0;
  display->painter.unseen = options.fast;  // frames are drawn only for pictures
  for (std::string line; !left;) {
    while (options.idle && options.idle() && goOn()) {}
    if (left || !std::getline(commands, line)) break;
    ++number;
    if (trimmed(line).empty() || trimmed(line)[0] == '#') continue;
    try {
      const std::string said = answer(line);
      // Checked before the answer is written, so a command that logged an unexpected error fails
      // even if it returned normally.
      throwUnexpectedErrors();
      recordRequests();
      answers << said << std::endl;
    } catch (const std::exception& error) {
      answers << "line " << number << ": " << error.what() << std::endl;
      status = 1;
      if (!options.idle) break;  // a person who types can try again
    }
  }
  // Readings are kept only if no command has failed, since status never goes back to 0.
  if (!status && !options.kept.empty()) {
    recordLeftPage();
    recordRequests();
    recordPassing();
    readings.end();
    if (!readings.hold(options.kept, answers)) status = 1;
  }
  return status;
}
