// Fights on foot: the player steers the leader, and the other heroes walk along.
#include "battle/buffs/BuffController.h"
#include "battle/camera/InGameCameraManager.h"
#include "battle/fighter/ControlsScript.h"
#include "battle/hud/InGameUIManager.h"
#include "battle/movement/NavMeshDriver.h"
#include "battle/objects/FightDataVo.h"
#include "battle/objects/TagManager.h"
#include "battle/objects/space.h"
#include "battle/records/MoveInfo.h"
#include "battle/session/FightStartPve.h"
#include "battle/units/kinds.h"
#include "data/heroes/User_skill_buff.h"
#include "engine/draw/window.h"
#include "engine/interface/screen.h"
#include "services/Language.h"
#include "tests/battle/battle.h"
#include "ui/touch/M_TouchButton.h"
#include "ui/touch/M_TouchJoystick.h"

// The first stage, without a wagon.
static BattleOptions onFoot(const std::string& scene = "battle_scene_foot", const std::string& data = "Data_Foot",
                            const std::string& enemies = "") {
  // Captures copies of the three texts, because the parameters are references and the function is
  // called after onFoot has returned. The stage's record is made first and then changed, and its
  // own enemies stay if no others are given. All this has to precede the loading of the scene.
  const auto launch = [=] {
    const Ref<FightStartCommon> fight = BattleLaunch::Copy2FightStart(port<Port_copy>()->GetSection(101), 0);
    fight->battleScene = scene;
    fight->battleData = data;
    if (!enemies.empty()) fight->LoadEnemyJsonData(enemies);
    GameInfo::LoadBattleScene(fight);
  };
  return {.heroes = "1001,1003", .launch = launch};
}

// Asks about the unit's whole area, not just its middle.
static bool isOnField(const Ref<Character>& unit) { return BattleUtility::IsInCurrentBattleSceneArea(unit->area()); }

TEST_CASE("on foot, the stick moves the hero and the view, and a hero left alone soon fights") {
  BattleGame fight(onFoot());
  const Ref<Character> hero = fight.manager().player;
  REQUIRE(hero);
  CHECK(fight.manager().isOnFoot());
  CHECK(fight.manager().units.mine.fighters.size() == 2);
  fight.run(.5);
  CHECK(InGameUIManager::present()->joystick->object().active());

  // Steering moves the hero to smaller x, and the view's target has to follow.
  const float before = hero->position().x;
  fight.play("press a 0.4");
  const float steered = hero->position().x;
  CHECK(steered < before - .5f);
  CHECK(InGameCameraManager::I()->moveTarget->position().x == doctest::Approx(steered).epsilon(.05));
  fight.run(1);
  // The hero must stay put during this second, as the AI is still off after the steering. The
  // tolerance grows with the distance from 0: at x = -3 it is .05 * (1 + 3) = .2.
  CHECK(hero->position().x == doctest::Approx(steered).epsilon(.05));
  CHECK(fight.until([&] { return hero->currentMove() || hero->position().x > steered + .2f; }, 15));

  // Counts attacks as they begin, so that holding the button can be told from a single long blow.
  int blows = 0;
  hero->controlsScript()->moves.OnMoveEnter.add(
      &fight.manager(), [&](const Ref<CharacterInfo>&, const Ref<MoveInfo>& move) { blows += move->moveName == "Attack1"; });
  fight.play("press a 0.1");  // this turns the hero's AI off for two seconds
  // Held for less than the two seconds without AI, so the blows counted are those of the button.
  fight.play("hold InGameUI_New/Strike/button 1.8");
  CHECK(blows > 1);
  REQUIRE(fight.until([&] { return !hero->currentMove(); }, 3));
  // Turns the AI off again, and the count starts anew, so that a blow within the next half second
  // comes from the tap.
  fight.play("press a 0.1");
  blows = 0;
  fight.play("drag /field 24 8");  // a hurried tap, in which the thumb slips a little
  CHECK(fight.until([&] { return blows > 0; }, .5));

  // The roll needs its cooldown to be over and no other move under way, or the click would do
  // nothing.
  REQUIRE(fight.until([&] { return hero->HasEnoughCD("Roll") && !hero->currentMove(); }, 15));
  fight.play("click InGameUI_New/Roll/button");
  fight.run(.1);
  CHECK(hero->currentMoveName() == "Roll");
  REQUIRE(fight.until([&] { return !hero->currentMove(); }, 1));
  CHECK(hero->IsInvincable());  // the hero can't be hurt for a moment after the roll, either
}

TEST_CASE("a pause releases the stick: the hero stops, and soon fights without orders") {
  BattleGame fight(onFoot());
  const Ref<Character> hero = fight.manager().player;
  REQUIRE(hero);
  fight.run(.5);
  // Sent as a bare event because the key has to stay down while the pause button is clicked.
  InputEvent left{.kind = InputEvent::key, .at = {}, .by = {}, .on = true, .text = "a"};
  screen.input(left);
  fight.run(.2);
  CHECK(hero->HorizontaDirection.x + hero->HorizontaDirection.z != 0);
  fight.play("click InGameUI_New/btnPause");
  // The key comes up while the pause window is open, so the stick has to be released by the pause
  // and not by this event.
  left.on = false;
  screen.input(left);
  fight.play("click GameSetting_Common/btnContinue");
  CHECK(fight.restsWhileAway());
  const float paused = hero->position().x;
  fight.run(1);
  CHECK(hero->position().x == doctest::Approx(paused).epsilon(.05));
  CHECK(fight.until([&] { return hero->currentMove() || hero->position().x > paused + .2f; }, 15));
}

TEST_CASE("one thumb steers the hero while the other strikes") {
  BattleGame fight(onFoot());
  const Ref<Character> hero = fight.manager().player;
  const InGameUIManager& hud = *InGameUIManager::present();
  fight.run(.5);
  // Sends a touch with its own finger number, so that two touches can overlap.
  const auto finger = [](int number, InputEvent::Kind kind, Vec2 at) {
    InputEvent event;
    event.kind = kind;
    event.finger = number;
    event.at = at;
    screen.input(event);
  };
  // Both places are read from the screen, so the case doesn't depend on where the layout puts
  // them.
  const Vec2 stick = seenAt(*hud.joystick).middle(), strike = seenAt(*hud.strikeInfo.touchButton).middle();
  finger(0, InputEvent::down, stick);
  finger(0, InputEvent::move, stick - Vec2(60, 0));
  fight.run(.2);
  finger(1, InputEvent::down, strike);
  // Moving the first finger must not take the button away from the second.
  finger(0, InputEvent::move, stick - Vec2(70, 0));
  CHECK(hud.strikeInfo.touchButton->isOnTouch);
  CHECK(fight.until([&] { return hero->currentMoveName() == "Attack1"; }, 1));
  finger(1, InputEvent::up, strike);
  CHECK(!hud.strikeInfo.touchButton->isOnTouch);
  // The walk is measured after the blow has ended. The first finger has been down all along, so
  // the hero must walk on without a new touch.
  REQUIRE(fight.until([&] { return !hero->currentMove(); }, 3));
  const float before = hero->position().x;
  fight.run(.3);
  CHECK(hero->position().x < before - .2f);
  finger(0, InputEvent::up, stick);
  fight.run(.2);
  const float let = hero->position().x;
  fight.run(.5);
  CHECK(hero->position().x == doctest::Approx(let).epsilon(.05));
}

TEST_CASE("on foot, nobody can be struck before entering the field, and the view never leaves the landscape") {
  BattleGame fight(onFoot());
  Ref<Character> struck;
  REQUIRE(fight.until(
      [&] {
        // Foes that have lost life are looked for at each check, and the empty places in the list
        // are passed over.
        for (const Ref<Character>& unit : fight.manager().units.all)
          if (unit && unit->IsTag(StageObjectTag::Opponent) && unit->currentLifePoints() < unit->LifePoints()) struck = unit;
        return bool(struck);
      },
      20));
  CHECK(struck->position().x < 7);
  // Puts the foe back outside the limit of 7 checked above, to see that it doesn't stay out of
  // reach there.
  struck->SetPosition({7.5f, 0, struck->position().z});
  fight.run(.4);
  CHECK(TagManager::IsInArea(&fight.manager().player->area(), &struck->area()));  // whatever the player sees can be struck
  struck->navMeshDriver->IsEnabled(false);                                        // the foe stops, as if a blow had ended its way back
  CHECK(fight.until([&] { return struck->IsDied || struck->position().x < 6.6f; }, 10));
  fight.play("press d 4");
  CHECK(isOnField(fight.manager().player));  // outside it the companions couldn't help
  const InGameCameraManager& camera = *InGameCameraManager::I();
  // The comparison below runs from -x to x, so this is half the width of the painting. Viewport 1
  // is the right edge of the view and 0 the left, with .01 allowed for rounding.
  const Vec3 landscape = camera.paintings.front()->extent();
  CHECK(camera.orbitRig->fromViewport({1, 0, 0}).x <= landscape.x + .01f);
  CHECK(camera.orbitRig->fromViewport({0, 0, 0}).x >= -landscape.x - .01f);
}

TEST_CASE("on foot, a companion makes room for the hero and fights on, even at the edge of the picture") {
  BattleGame fight(onFoot());
  const Ref<Character> comrade = fight.unit("master-bowman");
  fight.play("press a 1.4");
  // Both now stand on the same spot near the left edge, the tightest place from which the
  // companion has to get free.
  comrade->SetPosition(fight.manager().player->position());  // no foe has come yet
  CHECK(fight.until([&] { return comrade->currentMoveName() == "Attack1"; }, 10));
}

TEST_CASE("on foot, each hero of the crew fights from a separate place") {
  BattleOptions five = onFoot();
  // The zeros are empty places, so five heroes are expected from eight entries.
  five.heroes = "1003,1001,1004,1011,0,0,0,1002";  // one hero has the eighth place
  five.player = {.level = 40, .veteran = true};
  BattleGame fight(five);
  const auto fights = [](const Ref<Character>& hero) { return hero->currentMoveName() == "Attack1"; };
  const Characters& crew = fight.manager().units.mine.fighters;
  REQUIRE(crew.size() == 5);
  const Ref<Character> leader = fight.manager().player;
  CHECK(leader->LifePoints() > 1.1f * leader->FightRoleVo()->property.hp);  // on foot, the leader gets the wagon's bonuses
  // The heroes are waited for one after another, so they needn't attack at the same time.
  for (const Ref<Character>& hero : crew) CHECK(fight.until([&] { return fights(hero); }, 15));
  fight.run(1);
  for (const Ref<Character>& hero : crew)
    for (const Ref<Character>& other : crew) CHECK((hero == other || std::abs(hero->position().x - other->position().x) > .3f));
}

TEST_CASE("skill buttons are a thumb apart, with eight heroes on the wagon and on foot") {
  // Compares each pair of visible buttons once and returns how many there are. The larger of the
  // two distances counts: middles that are 90 across and 10 down pass, but 60 and 60 fail,
  // although the slanting distance is nearly 85.
  const auto buttonsApart = [](BattleGame& fight) {
    fight.run(2);
    std::vector<Vec2> middles;
    for (const InGameUIManager::AttackButtonInfo& button : InGameUIManager::present()->attackInfos)
      if (button.root->active()) middles.push_back(seenAt(*button.root->box).middle());
    for (size_t i = 0; i < middles.size(); ++i)
      for (size_t other = 0; other < i; ++other) {
        const Vec2 apart = middles[i] - middles[other];
        CHECK(std::max(std::abs(apart.x), std::abs(apart.y)) > 84);
      }
    return middles.size();
  };
  BattleOptions eight{.heroes = "1001,1002,1003,1004,1005,1006,1007,1008", .player = {.level = 60, .veteran = true}};
  BattleGame fight(eight);
  CHECK(buttonsApart(fight) == 8);
  fight.leave();
  // Keeps the eight heroes and their level, and replaces just the way the fight is launched.
  eight.launch = onFoot().launch;
  fight.begin(eight);
  CHECK(buttonsApart(fight) == 7);  // the leader has separate buttons near the thumb
}

TEST_CASE("on foot and on auto, the leader alone uses the rally that the side has gathered") {
  BattleOptions onAuto = onFoot("battle_scene_foot", "Data_Foot", R"({"1": [{"id": 20001, "amount": 20}]})");
  onAuto.onAuto = true;
  // Copies the earlier launch function before it is replaced, then calls it from the new one. The
  // table has to be changed first, since the launch makes its record from that stage.
  onAuto.launch = [launch = onAuto.launch] {
    Base_copy::table.find(101)->mobsdrop = "1_94_2&3";  // drops the orbs that fill the rally
    launch();
  };
  BattleGame fight(onAuto);
  const Ref<Character> hero = fight.manager().player, comrade = fight.unit("master-bowman");
  bool shared = false;
  // Notes the companion's move before looking at the hero's, and shared stays true once set, so a
  // rally by the companion at one of the earlier checks isn't forgotten.
  const auto rallies = [&] {
    shared |= comrade->currentMoveName() == "AoYi1";
    return hero->currentMoveName() == "AoYi1";
  };
  CHECK(fight.until(rallies, 40));
  CHECK_FALSE(shared);
}

TEST_CASE("on foot, the fight is lost when the leader falls, not when a companion does") {
  BattleGame fight(onFoot());
  fight.unit("master-bowman")->DoKill(nullptr, false);
  // Gives the fight time to end, if the companion's fall were to end it.
  fight.run(3);
  CHECK_FALSE(GameInfo::isFightEnd());
  fight.manager().player->DoKill(nullptr, false);
  CHECK(fight.outcome(20) == false);
  CHECK(GameInfo::outcome().failureCause == say("Battle/youFell"));
}

TEST_CASE("after two waves a door opens, the heroes go through, and the view stays in the inner hall") {
  // Three waves: one foe, one foe, then three. The first two are fought before the door, the third
  // behind it.
  BattleOptions halls =
      onFoot("battle_scene_rooms", "Data_Rooms", R"({"1": [{"id": 20001}], "2": [{"id": 20001}], "3": [{"id": 20001, "amount": 3}]})");
  halls.heroes = "1001,1024";  // the second hero raises skeletons
  BattleGame fight(halls);
  const Ref<Character> hero = fight.manager().player;
  const auto isInside = [](const Ref<Character>& unit) { return unit->position().x > 27; };
  // Makes a new list on each call, without empty places, fallen units and the player's side, so it
  // can be used while waves come and go.
  const auto foes = [&] {
    Characters living = fight.manager().units.all;
    std::erase_if(living, [](const Ref<Character>& unit) { return !unit || unit->IsDied || !unit->IsTag(StageObjectTag::Opponent); });
    return living;
  };
  // Adds the buff directly instead of waiting for the hero's skill. The enormous life keeps the
  // skeletons standing through the fights that follow, so the list holds 2 after the first call
  // and 4 after the second.
  const auto raiseSkeletons = [&] {
    constexpr int oldComrades = 220111;
    hero->buff->AddBuff(hero, 1, SourceType::Skill, make<User_skill_buff>(1, oldComrades));
    fight.run(1.5);
    for (const Ref<Character>& unit : fight.manager().units.mine.summoned) {
      unit->LifePoints(1e7f);
      unit->currentLifePoints(1e7f);
    }
    return fight.manager().units.mine.summoned;
  };
  REQUIRE(raiseSkeletons().size() == 2);
  fight.play("press d 1.5");
  constexpr float pictureEnds = 11.3f;
  REQUIRE(fight.until([&] { return !foes().empty() && foes()[0]->position().x < pictureEnds; }, 10));
  CHECK(isOnField(foes()[0]));  // whatever the player sees can be struck
  // Kills whatever foes there are at each check, so waiting for the door also carries the fight
  // through both waves.
  const auto door = [&] {
    for (const Ref<Character>& foe : foes()) foe->DoKill(nullptr, false);
    return bool(fight.manager().rooms.way);
  };
  REQUIRE(fight.until(door, 60));
  CHECK_FALSE(isInside(hero));
  CHECK(foes().empty());
  // No key is pressed here: the heroes have to find their way through the door by themselves.
  REQUIRE(fight.until([&] { return isInside(hero); }, 20));
  fight.run(2);
  CHECK(std::ranges::all_of(fight.manager().units.mine.fighters, isInside));
  CHECK(std::ranges::all_of(fight.manager().units.mine.summoned, isInside));
  CHECK(!foes().empty());

  // Walks back towards the door; the hero may come close to it but has to stay on the inner field,
  // while the camera keeps its place at 35.1.
  fight.play("press a 3");
  CHECK(hero->position().x < 32);
  CHECK(isOnField(hero));
  CHECK(InGameCameraManager::I()->mainCamera()->object().position().x == doctest::Approx(35.1).epsilon(.01));
  CHECK(raiseSkeletons().size() == 4);
  // The second pair must appear in the inner hall too, not at a place before the door.
  CHECK(std::ranges::all_of(fight.manager().units.mine.summoned, isInside));
  CHECK(fight.outcome(120) == true);
  CHECK(GameInfo::outcome().field->foesLeft == "");  // the heroes who still stand aren't foes
}
