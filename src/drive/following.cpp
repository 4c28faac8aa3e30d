// Plays as the game suggests: reads talks, follows the guides' hand, then does the errands and habits that the tour has set.
#include "battle/session/GameInfo.h"
#include "data/player/UserPort.h"
#include "drive/looking.h"
#include "drive/wording.h"
#include "engine/core/log.h"
#include "engine/interface/screen.h"
#include "features/guides/Teach.h"
#include "features/guides/WeakTip.h"
#include "features/missions/talk/bubbles.h"
#include "framework/Util.h"
#include "ui/views/UIController.h"
#include "ui/views/shell.h"

namespace {

struct Habit {
  std::string path, unless;  // unless: while the widget shows this text, it isn't pressed
};
std::vector<Habit> habits;
std::vector<std::string> errands;  // each is pressed once, in this order, as soon as possible
std::string album;                 // how the pictures' names begin; empty: none are taken
int picturesTaken = 0;

// Each fight gets the next seed, so that a lost one doesn't repeat itself.
struct Fights {
  std::optional<uint32_t> seed;
  int rescueAfter = 0;  // the fight after so many defeats in a row is won; 0: never
  int defeats = 0;
  bool wasOver = false;

  void watch(Drive& drive) {
    if (seed && !GameInfo::nextSeed) GameInfo::nextSeed = (*seed)++;
    const bool isOver = GameInfo::isLoadFight() && GameInfo::isFightEnd();
    if (!std::exchange(wasOver, isOver) && isOver) {
      defeats = GameInfo::hasWon() ? 0 : defeats + 1;
      if (defeats) logWarning("the player loses a fight");
    }
    if (!rescueAfter || defeats < rescueAfter || !GameInfo::isLoadFight() || isOver) return;
    logWarning(format("the player wins this fight without fighting, after {0} defeats", defeats));
    drive.answer("finish won");
  }
} fights;

// Takes one picture of each talk, and of each place that the hand points at.
void takePicture(Drive& drive, Rect of) {
  static Rect last;
  if (std::exchange(last, of) != of && !album.empty()) drive.answer(format("shot {0}{1}.png", album, padded(++picturesTaken, 2)));
}

// Records the line that a guide has just finished, with the speaker's name.
void hearGuide(Drive& drive, const guides::TeachTalk& talk) {
  const missions::TalkPoPoCellV3& bubble = *talk.talkPopo;
  if (!bubble.isCanNext()) return;
  const Text& speaker = talk.txtName_L->alpha < 1 ? *talk.txtName_R : *talk.txtName_L;
  const Text& line = *bubble.txt_Talk;
  drive.recordWords((speaker.text.empty() ? "" : speaker.text + ": ") + wordsOf(line.text, line.look, line.plain));
}

bool followsGuide(Drive& drive, const Ref<guides::GuideLayer>& guide) {
  if (!guide || !guide->isSeen()) return false;
  if (guide->teachTalk->running()) {
    drive.step(1.6);
    if (!guide || !guide->teachTalk->running()) return true;
    takePicture(drive, {0, 0, 1, 1});
    hearGuide(drive, *guide->teachTalk);
    drive.tap({640, 400});
    return true;
  }
  const guides::Spotlight::Aim aim = guide->spotlight->aim();
  if (const Ref<Button> onward = guide->bar->btnMsg; onward->object().active()) {
    drive.tap(seenAt(*onward).middle());
    return true;
  }
  if (!aim.window) return false;
  takePicture(drive, *aim.window);
  Drive::press(aim.window->middle());
  const Vec2 way = aim.dragTo.value_or(aim.window->middle()) - aim.window->middle();
  for (int part = 1; aim.dragTo && part <= 8; ++part) {
    drive.frame();
    screen.move(aim.window->middle() + way * (float(part) / 8));
  }
  drive.frame();
  screen.up(aim.window->middle() + way);
  return true;
}

}  // namespace

bool followsHand(Drive& drive) { return followsGuide(drive, guides::Teach::instances) || followsGuide(drive, guides::WeakTip::instances); }

std::string followsHabit(Drive& drive) {
  if (const std::optional<Vec2> at = errands.empty() ? std::nullopt : reachable(errands[0])) {
    const std::string errand = errands[0];
    errands.erase(errands.begin());
    drive.tap(*at);
    return errand;
  }
  for (const auto& [path, unless] : habits) {
    const std::optional<Vec2> at = reachable(path);
    if (at && (unless.empty() || Drive::textOf(path) != unless)) {
      drive.tap(*at);
      return path;
    }
  }
  return "";
}

namespace {

bool holds(Drive& drive, const std::string& claim) try {
  drive.answer(claim);
  return true;
} catch (const std::runtime_error&) {
  return false;
}

const DriveCommand habitCommand{"habit", "PATH [UNLESS ITS TEXT IS]", [](Drive&, DriveWords& words) {
                                  const std::string path = words.word();
                                  habits.push_back({path, words.rest});
                                  return std::string("ok");
                                }};

const DriveCommand errandCommand{"errand", "PATH…", [](Drive&, DriveWords& words) {
                                   while (!words.rest.empty()) errands.push_back(words.word());
                                   return std::string("ok");
                                 }};

const DriveCommand diceCommand{"dice", "SEED", [](Drive&, DriveWords& words) {
                                 fights.seed = uint32_t(words.number());
                                 chance().seed(*fights.seed);
                                 return std::string("ok");
                               }};

const DriveCommand rescueCommand{"rescue", "DEFEATS", [](Drive&, DriveWords& words) {
                                   fights.rescueAfter = int(words.number());
                                   return std::string("ok");
                                 }};

const DriveCommand lessonCommand{"lesson", "", [](Drive&, DriveWords&) { return text(loadedPlayer()->teachID); }};

const DriveCommand albumCommand{"album", "[NAME]", [](Drive&, DriveWords& words) {
                                  album = words.rest;
                                  picturesTaken = 0;
                                  return std::string("ok");
                                }};

// Plays until the command gives the expected answer. Goes back if there is nothing else to do. Fails if it keeps repeating one deed, finds
// none, or takes too long. Fights have a longer limit of their own, so that a lost one can be fought again.
std::string follow(Drive& drive, DriveWords& words) {
  constexpr int mostLooks = 1500, mostFightLooks = 6000, mostRepeats = 40, patience = 4;
  std::string last;
  for (int looks = 0, fightLooks = 0, repeats = 0; looks < mostLooks && fightLooks < mostFightLooks && repeats < mostRepeats;) {
    drive.step(.6);
    drive.throwUnexpectedErrors();
    fights.watch(drive);
    if (holds(drive, "within " + words.rest)) return "ok";
    const bool isLed = followsHand(drive);
    const std::string deed = isLed ? "the guide" : followsHabit(drive);
    const bool watchesFight = GameInfo::isLoadFight() && !GameInfo::isFightEnd();
    ++(watchesFight ? fightLooks : looks);
    repeats = deed == last && !watchesFight ? repeats + 1 : 0;
    if (deed.empty() && repeats % patience == patience - 1 && !isTeach() && !GameInfo::isLoadFight() && !reachable("Main/toMarch"))
      backKey();
    if (std::exchange(last, deed) != deed && !deed.empty()) logInfo("follow: " + deed);
  }
  throw std::runtime_error("the player gets no further after " + (last.empty() ? "nothing" : last) + pictureOf(drive, "lost"));
}
const DriveCommand followCommand{"follow", "TEXT = COMMAND…", follow};

}  // namespace
