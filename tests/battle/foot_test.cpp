// Fights on foot: the player steers his own hero, beside whom the others walk.
#include "battle/camera/InGameCameraManager.h"
#include "battle/hud/InGameUIManager.h"
#include "battle/records/MoveInfo.h"
#include "battle/session/FightStartPve.h"
#include "battle/units/kinds.h"
#include "services/Language.h"
#include "tests/battle/battle.h"
#include "ui/touch/M_TouchJoystick.h"

// The first stage, without a car.
static BattleOptions onFoot() {
  const auto launch = [] {
    const Ref<FightStartCommon> fight = BattleLaunch::Copy2FightStart(port<Port_copy>()->GetSection(101), 0);
    fight->battleScene = "battle_scene_foot", fight->battleData = "Data_Foot";
    GameInfo::LoadBattleScene(fight);
  };
  return {.heroes = "1001,1003", .launch = launch};
}

TEST_CASE("a hero on foot goes where he is steered, and the view with him; let go, he soon fights by himself") {
  BattleGame fight(onFoot());
  const Ref<Character> hero = fight.manager().player;
  REQUIRE(hero);
  CHECK(fight.manager().isOnFoot());
  CHECK(fight.manager().units.mine.fighters.size() == 2);
  fight.run(.5);
  CHECK(InGameUIManager::present()->joystick->object().active());

  const float before = hero->position().x;
  fight.play("press a 0.4");
  const float steered = hero->position().x;
  CHECK(steered < before - .5f);
  CHECK(InGameCameraManager::I()->moveTarget->position().x == doctest::Approx(steered).epsilon(.05));
  fight.run(1);
  CHECK(hero->position().x == doctest::Approx(steered).epsilon(.05));
  CHECK(fight.until([&] { return hero->currentMove() || hero->position().x > steered + .2f; }, 15));

  REQUIRE(fight.until([&] { return hero->HasEnoughCD("Roll") && !hero->currentMove(); }, 15));
  fight.play("click InGameUI_New/Roll/button");
  fight.run(.1);
  CHECK(hero->currentMoveName() == "Roll");
}

TEST_CASE("on foot it is the hero's fall that loses the fight") {
  BattleGame fight(onFoot());
  fight.unit("master-bowman")->DoKill(nullptr, false);
  fight.run(3);
  CHECK_FALSE(GameInfo::isFightEnd());
  fight.manager().player->DoKill(nullptr, false);
  CHECK(fight.outcome(20) == false);
  CHECK(GameInfo::outcome().failureCause == say(22064));
}
