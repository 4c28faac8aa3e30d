// Commands for battles.
#include "battle/hud/panels/NewEnemyTipController.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/manager/Trace.h"
#include "battle/manager/sides.h"
#include "battle/objects/FightDataVo.h"
#include "battle/session/GameInfo.h"
#include "battle/session/neighbours.h"
#include "battle/units/Character.h"
#include "data/stages/Port_copy.h"
#include "drive/course.h"
#include "drive/drive.h"
#include "engine/draw/painter.h"
#include "engine/io/files.h"
#include "engine/scene/loop.h"
#include "framework/GameSetting.h"

namespace {

// Throws instead of returning null, so a command that needs a battle fails with a readable answer
// when there is none.
InGameManager_Base& runningBattle() {
  if (!InGameManager_Base::IsValid()) throw std::runtime_error("there is no battle");
  return *InGameManager_Base::I();
}

bool fightHasBegun() { return InGameManager_Base::IsValid() && InGameManager_Base::I()->isReadyStart; }

// Tells "fight" with "cards" when to stop early: an enemy card, a plot or a conversation can come
// before the battle is ready.
bool playerIsAddressed() { return loop.findAny<NewEnemyTipController>() || plots().isInPlot() || plots().isConversationActive(); }

Ref<Trace> traced;  // since the latest "fight", or since the first "seed"

const DriveCommand seedCommand{"seed", "NUMBER", [](Drive&, DriveWords& words) {
                                 GameInfo::nextSeed = uint32_t(words.number());
                                 GameSetting::AutoAiMode(0);  // with auto on at the start, the dice would fall in another order
                                 // An existing trace is kept here, but the next "fight" replaces
                                 // it.
                                 if (!traced) traced = make<Trace>();
                                 return std::string("ok");
                               }};

// Requests a stage and plays on for up to 60 s of game time, until the battle is ready, the
// request is refused or, with "cards", somebody addresses the player. In that last case the battle
// may not have begun yet, and "begun" can take it from there.
const DriveCommand fightCommand{
    "fight", "STAGE [cards]", [](Drive& drive, DriveWords& words) {
      const int stage = int(words.number());
      const bool cards = words.word() == "cards";
      const Ref<Port_copy> stages = port<Port_copy>();
      // Shared with the failure callback, which may still run after this command has timed out and
      // its locals are gone.
      const auto refusal = std::make_shared<std::string>();
      if (GameInfo::isLoadFight()) GameInfo::CloseBattleScene(true);
      traced = make<Trace>();
      Port_copy::GoFightApi(
          stage, false,
          {stages.get(), [stages, stage](const Json& reply) { drops().FightCopyBoxCB(reply), stages->ToFightCB(reply, stage); }},
          {stages.get(), [refusal](const Json&, const std::string& why) { *refusal = "refused: " + why; }});
      // Runs before each frame, so a logged error ends the wait at once rather than after 60 s.
      // Without "cards" it also dismisses the enemy card each time, as one may appear at any
      // frame.
      const auto settled = [&] {
        drive.throwUnexpectedErrors();
        if (!cards) NewEnemyTipController::Dismiss();
        return fightHasBegun() || (cards && playerIsAddressed()) || !refusal->empty();
      };
      if (!drive.until(settled, 60)) throw std::runtime_error("the fight doesn't begin");
      if (!refusal->empty()) throw std::runtime_error(*refusal);
      return std::string("ok");
    }};

const DriveCommand unitsCommand{"units", "", [](Drive&, DriveWords&) {
                                  std::vector<std::string> lines;
                                  for (const Characters& units : {runningBattle().units.all, runningBattle().units.towers})
                                    for (const Ref<Character>& unit : units)
                                      if (unit) lines.push_back(Trace::describe(*unit));
                                  return join(lines, "\n");
                                }};

// Picks the first living unit with this name, on whichever side it is. The checks run from unit to
// move to cooldown, so the error names the first thing that is wrong.
const DriveCommand castCommand{"cast", "MODEL MOVE", [](Drive&, DriveWords& words) {
                                 const std::string name = words.word(), move = words.word();
                                 const Characters& all = runningBattle().units.all;
                                 const auto found = std::ranges::find_if(all, [&](const Ref<Character>& unit) {
                                   return unit && !unit->IsDied && Trace::nameOf(*unit) == name;
                                 });
                                 if (found == all.end()) throw std::runtime_error("no " + name + " is alive");
                                 const Ref<MoveInfo> wanted = (*found)->GetMove(move);
                                 if (!wanted) throw std::runtime_error(name + " has no move " + move);
                                 if (!(*found)->HasEnoughCD(move)) throw std::runtime_error(move + " is cooling down");
                                 (*found)->CastMove(wanted, true, false, false);
                                 return std::string("ok");
                               }};

const DriveCommand untilCommand{"until", "MESSAGE [SECONDS]", [](Drive& drive, DriveWords& words) {
                                  const std::string id = words.word();
                                  const double end = loop.realTime + words.number(300);
                                  // Gives the handler an owner that belongs to this command alone.
                                  const auto listener = make<Object>();
                                  bool heard = false;
                                  messages.add(id, {listener.get(), [&heard] { heard = true; }});
                                  while (!heard && loop.realTime < end) drive.step(1. / 60);
                                  if (!heard) throw std::runtime_error("nobody has sent " + id);
                                  return std::string("ok");
                                }};

const DriveCommand watchCommand{"watch", "SECONDS", [](Drive& drive, DriveWords& words) {
                                  // Called only for its exception, so that nothing is recorded
                                  // without a battle.
                                  runningBattle();
                                  const Ref<Course> course = make<Course>();
                                  // The length is read once and cut to whole seconds: "watch 2.7"
                                  // plays two seconds and labels their lines "1 s" and "2 s". The
                                  // tally follows after the last one.
                                  for (int second = 1, last = int(words.number()); second <= last; ++second) {
                                    drive.step(1);
                                    for (const std::string& line : course->moment()) drive.readings.fought(text(second) + " s " + line);
                                  }
                                  drive.readings.fought(Course::tally());
                                  return std::string("ok");
                                }};

// Plays until the fight ends, the battle is closed or the time is up. A fight that has ended gives
// "won" or "lost"; otherwise "undecided" means that the battle is still loaded, and "left" that it
// isn't.
const DriveCommand outcomeCommand{"outcome", "[SECONDS]", [](Drive& drive, DriveWords& words) -> std::string {
                                    const double end = loop.realTime + words.number(300);
                                    // The course is recorded only for a seeded fight. The tally
                                    // below also needs a battle that still exists, which the
                                    // player may have left by then.
                                    const Ref<Course> course = GameInfo::hasSeed ? make<Course>() : nullptr;
                                    while (GameInfo::isLoadFight() && !GameInfo::isFightEnd() && loop.realTime < end) drive.step(1. / 60);
                                    if (course)
                                      for (const std::string& line : course->whole()) drive.readings.fought(line);
                                    if (course && InGameManager_Base::IsValid()) drive.readings.fought(Course::tally());
                                    if (GameInfo::isFightEnd()) return *GameInfo::outcome().isWin ? "won" : "lost";
                                    return GameInfo::isLoadFight() ? "undecided" : "left";
                                  }};

// Kills the enemies that are there. own: kills the player's wagons, or the hero on foot, instead.
void strikeDown(bool own) {
  // Goes through a copy of the list, because a kill may change the original during the loop.
  for (const Ref<Character>& unit : Characters(runningBattle().units.all)) {
    if (!unit || unit->IsDied || unit->IsTag(StageObjectTag::SiegeCarItem)) continue;
    // These are the units whose loss is meant to decide the fight against the player. Others on
    // the player's side are spared.
    const bool decides = isOwnSide(*unit) && (unit->isSiege() || unit == runningBattle().mainstay());
    if (own ? decides : isLivingOpponent(unit)) unit->DoKill(nullptr, false);
  }
}

void switchToAuto() {
  if (!GameInfo::descriptor().autoAi) throw std::runtime_error("this fight offers no auto");
  GameSetting::AutoAiMode(1);
}

const DriveCommand begunCommand{"begun", "[auto]", [](Drive& drive, DriveWords& words) {
                                  // The comma operator dismisses the card first and then returns
                                  // only whether the fight has begun.
                                  const auto begun = [] { return NewEnemyTipController::Dismiss(), fightHasBegun(); };
                                  if (!drive.until(begun, 60)) throw std::runtime_error("the fight doesn't begin");
                                  if (words.word() == "auto") switchToAuto();
                                  return std::string("ok");
                                }};

// Strikes one side down before each frame until the fight has ended, because new units may appear
// after the first blow. Only the word "lost" makes the player lose; another word wins.
const DriveCommand finishCommand{"finish", "won|lost", [](Drive& drive, DriveWords& words) -> std::string {
                                   const bool lose = words.word() == "lost", late = GameInfo::isLoadFight() && GameInfo::isFightEnd();
                                   const auto over = [lose] {
                                     NewEnemyTipController::Dismiss();
                                     if (fightHasBegun() && !runningBattle().isGameEnd) strikeDown(lose);
                                     return GameInfo::isLoadFight() && GameInfo::isFightEnd();
                                   };
                                   if (!drive.until(over, 300)) throw std::runtime_error("the fight doesn't end");
                                   const std::string result = *GameInfo::outcome().isWin ? "won" : "lost";
                                   // "already" marks a fight that had ended the other way before
                                   // the command came. With "finish lost" after a victory, lose
                                   // and hasWon() are both true, so the answer is "won already";
                                   // after a defeat they differ, and it is plain "lost".
                                   return late && GameInfo::hasWon() == lose ? result + " already" : result;
                                 }};

const DriveCommand lateCommand{"late", "SECONDS", [](Drive&, DriveWords& words) {
                                 BattleClock& clock = runningBattle().clock;
                                 if (clock.GameCountDown <= 0) throw std::runtime_error("this fight has no limit");
                                 // Leaves SECONDS on the clock: with a limit of 180, "late 10"
                                 // sets the run time to 170. If 175 have already passed, max()
                                 // keeps 175, so the clock never turns back.
                                 clock.GameRunTime = std::max(clock.GameRunTime, clock.GameCountDown - float(words.number()));
                                 return std::string("ok");
                               }};

const DriveCommand traceCommand{"trace", "FILE", [](Drive&, DriveWords& words) {
                                  if (!traced) throw std::runtime_error("there has been no fight");
                                  // The lines stay in the trace, so a later call writes them again
                                  // along with those added since.
                                  writeFile(words.word(), join(traced->lines, "\n") + "\n");
                                  return format("{0} lines", int(traced->lines.size()));
                                }};

// Copies every third pixel of every third line.
void pasteSmall(const Bitmap& shot, Bitmap& sheet, int left, int top) {
  // Pixels take 4 bytes each, and left and top count in pixels of the sheet. The division drops up
  // to two leftover columns and lines: a shot 1280 wide gives 426 columns. The sheet must have
  // room for the whole reduced shot.
  for (int y = 0; y < shot.h / 3; ++y)
    for (int x = 0; x < shot.w / 3; ++x)
      std::copy_n(&shot.pixels[size_t(y * 3 * shot.w + x * 3) * 4], 4, &sheet.pixels[size_t((top + y) * sheet.w + left + x) * 4]);
}

// True if the whole screen has changed, not only a part of it.
bool isAnotherScreen(const Bitmap& now, const Bitmap& before) {
  // The stride is 31 whole pixels, so each sample starts at a pixel's first value, and the fourth
  // value is left out.
  constexpr size_t apart = 4 * 31, enough = 30;  // enough: the mean difference of a colour value, which can be up to 255
  size_t sum = 0, count = 0;
  // The smaller size bounds the loop, so pictures of different sizes can be compared without
  // reading past either.
  for (size_t i = 0; i + 2 < std::min(now.pixels.size(), before.pixels.size()); i += apart)
    for (size_t colour = i; colour < i + 3; ++colour, ++count) sum += size_t(std::abs(now.pixels[colour] - before.pixels[colour]));
  // Compares the mean without dividing, so empty pictures count as unchanged. If all sampled
  // values differ by 60, the mean is 60 and the screen is another one; if only a third of them do,
  // it is 20 and the screen is the same.
  return sum > enough * count;
}

// Takes 16 shots at even intervals and pastes them, reduced to a third, into one sheet of 4 by 4,
// row by row. With "once" it fails if the whole picture changes more than once between
// neighbouring shots.
std::string film(Drive& drive, DriveWords& words) {
  constexpr int across = 4, shots = across * across;
  const std::string file = words.word();
  const double between = words.number() / shots;
  const bool once = words.word() == "once";
  // Static, so that a film that follows another within half a second can go on from the frame
  // already drawn.
  static double shownUntil = -1;                                               // when the latest film ended
  const bool goesOn = !drive.options.fast || loop.realTime < shownUntil + .5;  // false: no frame was drawn just before
  Bitmap sheet, last;
  int changes = 0;
  for (int i = 0; i < shots; ++i) {
    // Fixed before the shot, because shoot() may play frames itself. step() below then plays only
    // what is left of the interval, or nothing if it has passed.
    const double next = loop.realTime + between;
    Bitmap shot = drive.shoot(i > 0 || goesOn);
    const int w = shot.w / 3, h = shot.h / 3;
    // The first shot sets the size of the cells, so later shots must not be larger.
    if (!sheet) sheet = {w * across, h * across, std::vector<uint8_t>(size_t(w * h * shots * 4))};
    // Shot 6 goes to column 6 % 4 = 2 and row 6 / 4 = 1, so its corner is at 2 * w, h.
    pasteSmall(shot, sheet, i % across * w, i / across * h);
    changes += last && isAnotherScreen(shot, last);
    last = std::move(shot);
    drive.step(next - loop.realTime);
  }
  shownUntil = loop.realTime;
  // Written before the check for "once", so the sheet is there to look at when the command fails.
  writeFile(file, encodePng(sheet));
  if (once && changes > 1) throw std::runtime_error(format("{0}: the whole picture changes {1} times", file, changes));
  return file;
}
const DriveCommand filmCommand{"film", "FILE.png SECONDS [once]", film};

}  // namespace
