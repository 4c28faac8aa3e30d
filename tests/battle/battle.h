// A battle in the whole game, started by its real launch. until(), run() and outcome() play on in fixed steps.
//   BattleGame fight({.stage = 101, .seed = 7});   CHECK(fight.outcome() == true);   fight.leave();   fight.begin({.stage = 101});
// Other modes start in their own way: {.launch = [] { GameInfo::LoadBattleScene(make<FightStartHunt>()); }}
#pragma once
#include "battle/hud/panels/GameSettingUIManager.h"
#include "battle/hud/panels/NewEnemyTipController.h"
#include "battle/hud/widgets.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/manager/Trace.h"
#include "battle/session/GameInfo.h"
#include "battle/session/launch.h"
#include "battle/units/SiegeCar.h"
#include "data/stages/Port_copy.h"
#include "engine/draw/showing.h"
#include "framework/GameSetting.h"
#include "framework/TimeManager.h"
#include "tests/game.h"
#include "tests/kept.h"

struct BattleOptions {
  int stage = 101;
  uint32_t seed = 7;
  std::string heroes = {};  // on the wagon's stations, such as "1003,0,1004"; empty: the current crew
  bool onAuto = false;      // the heroes use their skills by themselves
  std::function<void()> launch = {};
  GameOptions player = {};
};

class BattleGame : public Game {
 public:
  Ref<Trace> trace;

  explicit BattleGame(const BattleOptions& options) : Game(options.player) { begin(options); }
  ~BattleGame() { loop.step(loop.fixedStep); }  // a fight that has only just begun needs one more frame to end its start

  // Starts a fight and waits until it has begun.
  void begin(const BattleOptions& options) {
    if (!options.heroes.empty()) play("server call Start.crew with heroes = \"" + options.heroes + "\"");
    GameSetting::AutoAiMode(options.onAuto);
    GameInfo::nextSeed = options.seed;
    trace = make<Trace>();
    if (options.launch) options.launch();
    else launchStage(options.stage);
    const auto hasBegun = [this] {
      drive.throwUnexpectedErrors();
      NewEnemyTipController::Dismiss();
      return InGameManager_Base::IsValid() && manager().isReadyStart;
    };
    REQUIRE(drive.until(hasBegun, 120));
    GameSetting::AutoAiMode(options.onAuto);  // even if the HUD doesn't offer it yet
  }

  static InGameManager_Base& manager() { return *InGameManager_Base::I(); }
  static Ref<Character> unit(std::string_view model) {  // the first living one
    for (const Ref<Character>& each : manager().units.all)
      if (each && !each->IsDied && Trace::nameOf(*each) == model) return each;
    return nullptr;
  }

  bool until(const std::function<bool()>& done, double seconds) {
    for (const double end = loop.realTime + seconds; !done(); loop.step(loop.fixedStep))
      if (loop.realTime >= end) return false;
    return true;
  }
  void run(double seconds) {
    until([] { return false; }, seconds);
  }
  // Minimises the game for a minute. Returns whether the fight was paused meanwhile, and continues it.
  bool restsWhileAway() {
    const Kept there{isNobodyThere};
    isNobodyThere = true;
    run(.1);
    const bool rests = TimeManager::GamePause() && isOn(GameSettingUIManager::I()->root);
    const float time = manager().clock.GameRunTime;
    run(rests ? 60 : 1);
    if (!rests) return false;
    GameSettingUIManager::I()->BattleClose();
    return manager().clock.GameRunTime == time;
  }
  std::optional<bool> outcome(double seconds = 400) {
    until([] { return GameInfo::isFightEnd() || !GameInfo::isLoadFight(); }, seconds);
    return GameInfo::outcome().isWin;
  }

  void leave() {
    GameInfo::CloseBattleScene();
    play("wait Main/Main 120");
    drive.until([this] { return drive.isStill(); }, 20);
  }

 private:
  // Starts any stage, even one that the player hasn't reached.
  void launchStage(int stage) {
    if (!port<Port_copy>()->GetSection(stage))
      play(format("server add user_copy with copyID = {0}, chapter = base_copy[{0}].part, num = 99", stage));
    play(format("server add fight with cid = {0}, at = now", stage));
    port<Port_copy>()->ToFightCB(Json::members({}), stage);
  }
};
