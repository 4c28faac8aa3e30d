// Plays the tutorial as an impatient beginner: follows the hand, but sometimes goes back or presses a golden button. Fails if a lesson is
// left out, or if nothing leads on.
#include <deque>
#include <random>

#include "data/player/UserPort.h"
#include "drive/looking.h"
#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/interface/screen.h"
#include "ui/views/UIController.h"

namespace {

// Each look steps the game by 0.6 s and then does at most one thing, so the game can react in
// between. Deeds are noted as they happen, and the latest of them end up in the message of a
// failure. One seed gives one sequence of dice.
class Learner {
 public:
  Learner(Drive& drive, uint32_t seed, int backs, int golds) : drive(drive), dice(seed), seed(seed), backs(backs), golds(golds) {}

  std::string run() {
    constexpr int mostLooks = 2500, lastLesson = 10, patience = 66;  // looks: one takes 0.6 s, so patience lasts some 40 s
    // A player must be loaded as the run begins. Later looks without one are skipped, but count
    // towards mostLooks.
    int lesson = loadedPlayer()->teachID, fights = 0, idle = 0;
    bool fought = false;
    for (int looks = 0; looks < mostLooks; ++looks) {
      drive.step(.6);
      drive.throwUnexpectedErrors();
      if (!loadedPlayer()) continue;
      const int now = loadedPlayer()->teachID;
      // From 3 to 4 passes, from 3 to 5 fails.
      if (now > lesson + 1) fail(format("lesson {0} comes after {1}", now, lesson));
      // A change of lesson restarts the patience. Going back uses it up, since look returns false
      // then, while looks during a fight leave it as it is.
      if (std::exchange(lesson, now) != now) idle = 0;
      if (lesson >= lastLesson) return format("all lessons, {0} fights", fights);
      const bool fighting = fightGoesOn();
      // Counts the look at which a fight begins, so a fight that spans many looks counts once.
      if (!std::exchange(fought, fighting) && fighting) ++fights;
      if (fighting) {
        if (looks % 8 == 0) drive.answer("finish won");
      } else if (look()) idle = 0;
      else if (++idle > patience) fail(format("nothing leads the player on in lesson {0}", lesson));
    }
    fail(format("the player never gets beyond lesson {0}", lesson));
  }

 private:
  // Does one thing. False: there was nothing to do, or it went back.
  bool look() {
    // With 10 backs and 25 golds, 0 to 9 goes back, 10 to 34 prefers a golden button, and the rest
    // tries the hand first.
    const int luck = int(dice() % 100);
    if (luck < backs) {
      note("BACK");
      backKey();
      return false;
    }
    const Button* gold = goldenButton();
    if (gold && luck < backs + golds) {
      press(*gold);
      return true;
    }
    if (followsHand(drive)) {
      note("the hand");
      return true;
    }
    if (gold) {
      press(*gold);
      return true;
    }
    const std::string habit = followsHabit(drive);
    return !habit.empty() && (note(habit), true);
  }

  void press(const Button& button) {
    note(button.object().path());
    drive.tap(seenAt(button).middle());
  }

  void note(const std::string& what) {
    constexpr size_t most = 8;
    // A step repeated in a row is kept once, so it can't push the earlier ones out of the list.
    if (!last.empty() && last.back() == what) return;
    last.push_back(what);
    if (last.size() > most) last.pop_front();
  }

  [[noreturn]] void fail(const std::string& why) {
    throw std::runtime_error(why + " in " + viewsOf(pressablesInSight()) + pictureOf(drive, format("learner-{0}", seed)) + ", after " +
                             join({last.begin(), last.end()}, " > "));
  }

  Drive& drive;
  std::mt19937 dice;
  const uint32_t seed;
  const int backs, golds;  // in a hundred looks
  std::deque<std::string> last;
};

const DriveCommand learnerCommand{"learner", "[SEED BACKS GOLDS]", [](Drive& drive, DriveWords& words) {
                                    const auto seed = uint32_t(words.number(seedOfDice()));
                                    const int backs = int(words.number(10)), golds = int(words.number(25));
                                    return Learner(drive, seed, backs, golds).run();
                                  }};

}  // namespace
