// A player who does what the game shows him: he reads talks, follows the hand, and else presses what the tour has made his habit.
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
  std::string path, unless;  // not while this reads so
};
std::vector<Habit> habits;
std::vector<std::string> errands;  // each is pressed once, in this order, as soon as it can be
std::string album;                 // the beginning of the pictures' names; empty: none are taken
int picturesTaken = 0;

// His fights. Each has the next seed, so a lost one isn't repeated blow for blow.
struct Fights {
  std::optional<uint32_t> seed;
  int rescueAfter = 0;  // so many defeats in a row; 0: never
  int defeats = 0;
  bool wasOver = false;

  void watch(Drive& drive) {
    if (seed && !GameInfo::nextSeed) GameInfo::nextSeed = (*seed)++;
    const bool isOver = GameInfo::isLoadFight() && GameInfo::isFightEnd();
    if (!std::exchange(wasOver, isOver) && isOver) {
      defeats = GameInfo::hasWon() ? 0 : defeats + 1;
      if (defeats) logWarning("he loses a fight");
    }
    if (!rescueAfter || defeats < rescueAfter || !GameInfo::isLoadFight() || isOver) return;
    logWarning(format("he is rescued after {0} defeats", defeats));
    drive.answer("finish won");
  }
} fights;

// One of each talk, and of each place that is pointed at.
void takePicture(Drive& drive, Rect of) {
  static Rect last;
  if (std::exchange(last, of) != of && !album.empty()) drive.answer(format("shot {0}{1}.png", album, padded(++picturesTaken, 2)));
}

// The line that the guides have just finished, with who says it.
void hearGuide(Drive& drive, const guides::TeachTalk& talk) {
  const missions::TalkPoPoCellV3& bubble = *talk.talkPopo;
  if (!bubble.isCanNext()) return;
  const Text& speaker = talk.txtName_L->alpha < 1 ? *talk.txtName_R : *talk.txtName_L;
  const Text& line = *bubble.txt_Talk;
  drive.hearWords((speaker.text.empty() ? "" : speaker.text + ": ") + wordsOf(line.text, line.look, line.plain));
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

const DriveCommand habitCommand{"habit", "PATH [UNLESS IT READS]", [](Drive&, DriveWords& words) {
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

const DriveCommand albumCommand{"album", "[BEGINNING OF NAMES]", [](Drive&, DriveWords& words) {
                                  album = words.rest;
                                  picturesTaken = 0;
                                  return std::string("ok");
                                }};

// Where nothing is left to do he goes back. He is lost when he does the same, or nothing, over and over.
// The time of a fight isn't counted against him, so he can fight a lost one again.
std::string follow(Drive& drive, DriveWords& words) {
  constexpr int mostLooks = 1500, mostFightLooks = 6000, mostRepeats = 40, patience = 4;
  std::string last;
  for (int looks = 0, fightLooks = 0, repeats = 0; looks < mostLooks && fightLooks < mostFightLooks && repeats < mostRepeats;) {
    drive.step(.6);
    drive.hearErrors();
    fights.watch(drive);
    if (holds(drive, "within " + words.rest)) return "ok";
    const bool isLed = followsHand(drive);
    const std::string deed = isLed ? "the guide" : followsHabit(drive);
    const bool watchesFight = GameInfo::isLoadFight() && !GameInfo::isFightEnd();
    ++(watchesFight ? fightLooks : looks);
    repeats = deed == last && !watchesFight ? repeats + 1 : 0;
    if (deed.empty() && repeats % patience == patience - 1 && !isTeach() && !GameInfo::isLoadFight() && !reachable("Main/toMarch"))
      backKey();
    if (std::exchange(last, deed) != deed && !deed.empty()) logInfo("he follows " + deed);
  }
  throw std::runtime_error("he is lost after " + (last.empty() ? "nothing" : last) + pictureOf(drive, "lost"));
}
const DriveCommand followCommand{"follow", "TEXT = COMMAND…", follow};

}  // namespace
