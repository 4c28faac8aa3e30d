// Plays at random and goes back at any moment, while connection, server and files have troubles. "Back" must always lead home.
#include <algorithm>
#include <deque>
#include <limits>
#include <map>
#include <random>

#include "drive/looking.h"
#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/interface/screen.h"
#include "engine/scene/loop.h"
#include "services/Language.h"
#include "ui/views/UIController.h"
#include "ui/views/UIViewManager.h"
#include "ui/views/templates.h"

namespace {

// Presses things at random under random disturbances and checks again and again that the player
// can return to the town. run draws the deeds; they tap and press keys, then call settle, which
// waits until the game is still and sorts the logged errors. Errors that the deeds cause
// themselves are known by texts such as busyRealm and left out. checkWayHome tries the back key
// first and buttons second. tell collects the findings, and any finding makes the command fail at
// the end.
constexpr const char* busyRealm = "The clerk is busy.";

class Roam {
 public:
  Roam(Drive& drive, uint32_t seed) : drive(drive), dice(seed), seed(seed) {}

  std::string run(int deeds) {
    constexpr int quietDeeds = 9, longDeeds = 100;
    isLong = deeds >= longDeeds;
    if (!goHome()) throw std::runtime_error("roam has to begin in the town");
    // Views that are open in the town from the start aren't reported as left over later.
    atHome = openViews();
    // The way home is checked after a deed that returns true, or after nine quiet ones in a row.
    // The || skips the count when deed() is true, and the reset follows in both cases.
    for (int i = 0, quiet = 0; i < deeds; ++i)
      if (deed() || ++quiet == quietDeeds) {
        quiet = 0;
        checkWayHome();
      }
    const std::string told = format("{0} deeds, {1} things pressed", deeds, pressed.size());
    return findings.empty() ? told : throw std::runtime_error(told + all());
  }

 private:
  // --- deeds

  // Does one thing at random. True: the way home has to be checked next.
  bool deed() {
    if (fightGoesOn()) {
      fight();
      return false;
    }
    // next points into this list, so the list must live until the deed is done.
    const std::vector<Pressable> sight = pressablesInSight(true);
    const Pressable* next = choose(sight);
    if (!next) {
      back();
      settle();
      return false;
    }
    if (lower(next->path).find("dropdown") != std::string::npos) {
      chooseFromList(*next);
      return true;
    }
    using Deed = void (Roam::*)(const Pressable&);
    // An entry listed twice comes up twice as often. outdated has to stay last, because short runs
    // drop the last entry.
    constexpr Deed disturbed[] = {&Roam::refused,    &Roam::refused, &Roam::slow, &Roam::impatient, &Roam::hurried,
                                  &Roam::twoFingers, &Roam::late,    &Roam::late, &Roam::outdated};
    constexpr int quiet = 8, backs = 2;
    const int disturbances = int(std::size(disturbed)) - (isLong ? 0 : 1);
    // A long run rolls 0 to 16: 0 to 8 disturb, 9 and 10 go back, and 11 to 16 press. A short run
    // has 8 disturbances and rolls 0 to 15.
    const int kind = roll(disturbances + quiet);
    if (kind < disturbances) {
      (this->*disturbed[kind])(*next);
      return true;
    }
    kind < disturbances + backs ? back() : press(*next);
    settle();
    return false;
  }

  void fight() {
    // Two times out of three the player tries to leave the fight by the back key instead of
    // winning it.
    if (roll(3)) {
      back();
      return settle();
    }
    note("wins the fight");
    drive.answer("finish won");
    drive.step(5);
    settle();
  }

  void chooseFromList(const Pressable& list) {
    press(list);
    settle();
    if (roll(2)) {
      back();
      settle();
    }
  }

  void refused(const Pressable& next) {
    note("(refused)");
    // Set before the press, so that a request made by the press meets the refusal. If it makes
    // none, the refusal can wait for a later one.
    drive.options.server(std::string("error ") + busyRealm);
    press(next);
    settle();
  }

  void slow(const Pressable& next) {
    note("(slow)");
    drive.options.server("delay 3 4");
    press(next);
    drive.step(.1);
    if (roll(2)) back();
    else pressAnother();
    // The delay is lifted only after this long step, so the second action comes while the first
    // answer may still be on its way.
    drive.step(14);
    drive.options.server("delay 0 0");
    settle();
  }

  // What the player has paid for arrives after they have gone back. The game logs an error if no page is left to show it.
  void impatient(const Pressable& next) {
    note("(slower, and BACK is pressed)");
    drive.options.server("delay 6 3");
    // A golden button takes the place of the chosen thing if there is one.
    if (const Button* gold = goldenButton()) {
      note("the golden button of " + viewsOf(pressablesInSight()));
      drive.tap(seenAt(*gold).middle());
    } else press(next);
    drive.step(1);
    for (int times = 0; times < 3; ++times) {
      back();
      drive.step(.3);
    }
    drive.step(18);
    drive.options.server("delay 0 0");
    settle();
  }

  void hurried(const Pressable& next) {
    press(next);
    drive.step(.1);
    back();
    settle();
  }

  void twoFingers(const Pressable& next) {
    const Vec2 rest{float(200 + roll(900)), float(150 + roll(450))};
    note(format("(a finger rests at {0} {1})", rest.x, rest.y));
    // Finger 0 goes down first and up last, so the other finger's whole press, and BACK if it is
    // rolled, happen while it rests.
    finger(0, InputEvent::down, rest);
    finger(1, InputEvent::down, next.at);
    // This deed doesn't go through press(), so it has to count and note the thing itself.
    ++pressed[next.path];
    note(next.path);
    finger(1, InputEvent::up, next.at);
    drive.step(.3);
    if (roll(2)) back();
    finger(0, InputEvent::up, rest);
    settle();
  }

  void late(const Pressable& next) {
    note("(its file comes late)");
    drive.options.server("missing ui/views");
    press(next);
    drive.step(2);
    const std::set<std::string> before = openViews(true);  // with pages whose files were already there
    // True only if a second thing was really pressed. Without one, a page that comes late is no
    // surprise, and tellLatePage isn't asked.
    const bool goesOn = roll(2) && pressAnother();
    drive.step(1);
    drive.options.server("missing");
    drive.step(8);
    settle();
    if (goesOn) tellLatePage(before);
  }

  // Publishes an update. Files that aren't downloaded yet are then missing until the player enters the game again.
  void outdated(const Pressable& next) {
    // Takes whichever of the two states isn't published now, so that every call publishes a
    // change.
    const char* const newest = *published ? "" : "ui/views";
    const auto publish = [&](const char* piece) { drive.options.server(std::string("changed ") + piece); };
    note("(an update is published)");
    publish(newest);
    // From here to the end of settle() errors about bundles are expected. Clearing the flag before
    // settle() would report them as findings.
    misses = true;
    press(next);
    drive.step(12);
    const bool isTold =
        reachable("TipDialogTop/btnEnter") && Drive::textOf("TipDialogTop").find(say("Fetch/newVersion")) != std::string::npos;
    // Only a new login makes the update the player's own, and only then does `published` change.
    // Otherwise the former state is published again, so that later deeds don't run with files
    // missing.
    if (isTold && roll(2)) {
      logInAgain();
      published = newest;
    } else {
      publish(published);
      drive.step(4);
    }
    settle();
    misses = false;
  }

  void logInAgain() {
    note("(logs in again)");
    drive.options.server("busy");  // a refusal may still be waiting: the login mustn't get it
    for (const char* command : {"click TipDialogTop/btnEnter", "wait Account.Start 60", "click Account.Start/Enter", "wait Main/Main 120"})
      drive.answer(command);
    drive.step(5);
  }

  // --- choosing and pressing

  int roll(int most) { return int(dice() % uint32_t(most)); }

  // Prefers what was pressed least.
  const Pressable* choose(const std::vector<Pressable>& sight) {
    const Pressable* best = nullptr;
    int bestScore = std::numeric_limits<int>::max();
    for (const Pressable& one : sight) {
      // The lowest score wins. A thing pressed three times has at least 30, so a new one with at
      // most 29 goes first; if the new one leaves the page, its 25 extra may turn that round.
      const int score = pressed[one.path] * 10 + (one.leaves ? 25 : 0) + roll(30);
      if (score < bestScore) {
        best = &one;
        bestScore = score;
      }
    }
    return best;
  }

  void press(const Pressable& what) {
    ++pressed[what.path];
    note(what.path);
    drive.tap(what.at);
  }

  bool pressAnother() {
    // Looks again instead of using the earlier list, since the first press may have changed what
    // is in sight.
    const std::vector<Pressable> sight = pressablesInSight(true);
    const Pressable* other = choose(sight);
    if (other) {
      press(*other);
      drive.step(.1);
    }
    return other;
  }

  void back() {
    note("BACK");
    backKey();
    drive.step(.1);
  }

  void finger(int number, InputEvent::Kind kind, Vec2 at) {
    InputEvent event;
    event.kind = kind;
    event.finger = number;
    event.at = at;
    screen.input(event);
    // A frame after each event lets the interface react before the next finger moves.
    drive.frame();
  }

  void settle() {
    constexpr double patience = 60;
    // Gives a press time to start something, before the game is asked whether it is still.
    drive.step(.25);
    if (!drive.until([&] { return drive.isStill(); }, patience)) {
      const std::string views = viewsOf(pressablesInSight());
      tell("hangs " + views, "it waits for more than a minute in " + views);
    }
    for (const std::string& error : takeErrors()) {
      const std::string line = error.substr(0, error.find('\n'));
      // Refusals and missing files are caused by the deeds. Errors that mention a bundle are
      // excused only while an update's files may be missing.
      const bool isOurs = line.find(busyRealm) != std::string::npos || line.find("answers 404") != std::string::npos ||
                          (misses && lower(line).find("bundle") != std::string::npos);
      // The key is the start of the line, so errors that differ only after 60 characters are one
      // finding.
      if (!isOurs) tell("error " + line.substr(0, 60), "an error: " + line.substr(0, 300));
    }
  }

  // --- the way home

  static std::set<std::string> openViews(bool pagesOnly = false) {
    std::set<std::string> names;
    if (const Ref<UIViewManager> views = UIViewManager::safeInstance())
      for (const Ref<UIView>& view : views->managedViews)
        if (view && view->object().active() && view->viewState == ViewState::Show && (view->isBack || !pagesOnly))
          names.insert(fileOfView(view->name()));
    return names;
  }

  // Reports a page that still opens although the player has gone on to another.
  void tellLatePage(const std::set<std::string>& before) {
    std::set<std::string> pages = openViews(true);
    for (const std::string& page : before) pages.erase(page);
    const std::string names = join({pages.begin(), pages.end()}, " and ");
    // One new page is what the second press may open. Two mean that the page of the first press
    // came as well.
    if (pages.size() > 1) tell("late " + names, "one of " + names + " opened after the player had gone on");
  }

  static bool isHome() { return bool(reachable("Main/toBag")); }

  // Goes home by the back key. If the key does nothing, reports that, and tries a golden button.
  bool goHome() {
    constexpr int most = 30, deafAfter = 4;
    for (int i = 0, deaf = 0; i < most && !isHome(); ++i) {
      // A fight is won first, so that its result can be left like any other view.
      if (fightGoesOn()) {
        drive.answer("finish won");
        drive.step(6);
      }
      const std::string before = viewsOf(pressablesInSight());
      if (const std::optional<Vec2> collect = reachable("FightResult/R1")) drive.tap(*collect);
      else backKey();
      drive.step(1);
      settle();
      // Counts the rounds in a row that left the same views in sight. From the fourth on, a golden
      // button is tried, and any change starts the count again.
      deaf = before == viewsOf(pressablesInSight()) ? deaf + 1 : 0;
      const Button* gold = deaf < deafAfter ? nullptr : goldenButton();
      if (!gold) continue;
      tell("deaf " + before, "the back key does nothing in " + before);
      drive.tap(seenAt(*gold).middle());
      drive.step(2);
      settle();
    }
    return isHome();
  }

  void checkWayHome() {
    if (!goHome()) {
      const std::string stuck = viewsOf(pressablesInSight());
      // Getting home by buttons is still a finding, because the back key has failed. If the
      // buttons fail too, the run stops at once, as no further deed could start from the town.
      if (!leaveByButtons()) {
        tell("trap " + stuck, "there is no way out of " + stuck);
        throw std::runtime_error("the player can't go on" + all());
      }
      tell("key " + stuck, "the back key doesn't lead out of " + stuck);
    }
    std::set<std::string> open = openViews();
    // What remains after taking out the views of the start and the passing notices was left open
    // by a deed.
    for (const std::string& view : atHome) open.erase(view);
    for (const char* passing : {"TipSys", "TipUp", "TipGoto", "LoaderUI", "TipPowerUpV2", "TipTitle"}) open.erase(passing);
    if (!open.empty()) tell("under " + *open.begin(), "still open in the town: " + join({open.begin(), open.end()}, " "));
    // The next finding then lists only what was done since this visit to the town.
    last.clear();
  }

  bool leaveByButtons() {
    constexpr size_t most = 24;
    for (size_t i = 0; i < most && !isHome(); ++i) {
      std::vector<Pressable> ways = pressablesInSight();
      // Things that leave the page come first, and i moves on through the list each round: in
      // round 5 with 3 ways, the one at index 2 is tapped.
      std::ranges::stable_partition(ways, &Pressable::leaves);
      if (!ways.empty()) drive.tap(ways[i % ways.size()].at);
      drive.step(ways.empty() ? 3 : 1.5);
      if (fightGoesOn()) {
        drive.answer("finish won");
        drive.step(6);
      }
      settle();
    }
    return isHome();
  }

  // --- reports

  void note(const std::string& what) {
    constexpr size_t most = 14;
    // Keeps the latest 14 steps, which a finding gives as the way that led to it.
    last.push_back(what);
    if (last.size() > most) last.pop_front();
    logInfo("roam: " + what);
  }

  // Reports each finding once, with a picture.
  void tell(const std::string& key, const std::string& what) {
    // The key goes in before the picture is named, so the pictures count from 1: with seed 7 the
    // first is "roam-7-1".
    if (!known.insert(key).second) return;
    findings.push_back(what + pictureOf(drive, format("roam-{0}-{1}", seed, known.size())) + ", after " +
                       join({last.begin(), last.end()}, " > "));
    logWarning("roam: " + findings.back());
  }
  std::string all() const { return "\n" + join(findings, "\n"); }

  Drive& drive;
  std::mt19937 dice;
  const uint32_t seed;
  std::deque<std::string> last;
  std::map<std::string, int> pressed;
  std::set<std::string> known, atHome;
  bool isLong = false;         // only long runs publish updates
  const char* published = "";  // part of the paths that the published update changes
  bool misses = false;         // files of the update are missing
  std::vector<std::string> findings;
};

const DriveCommand roamCommand{"roam", "DEEDS [SEED]", [](Drive& drive, DriveWords& words) {
                                 const int deeds = int(words.number());
                                 return Roam(drive, uint32_t(words.number(seedOfDice()))).run(deeds);
                               }};

}  // namespace
