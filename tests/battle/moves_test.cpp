/*
 * Runs scripted fights in simulated time and checks what moves, hits, buffs and deaths lead to.
 * The Dojo cases typically put moves written as short YAML into the bandit's move set, press its
 * button or let the goblin strike it, advance the clock with steps and then look at the state.
 * Started moves are logged in entered and messages in heard, so comparing those strings checks
 * order as well as number. The expected values work out at 30 steps and 60 move frames a second:
 * one step passes two frames, and a move of 48 frames lasts 24 steps. The last two cases use the
 * plain Duel, for the settings at the start of a fight and for a random brawl.
 */
#include "battle/hits/HitBoxesScript.h"
#include "battle/hits/HitStageObjectInfo.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/movement/CharacterController.h"
#include "battle/moves/inputs.h"
#include "battle/objects/TargetController.h"
#include "framework/GameSetting.h"
#include "net/SocketController.h"
#include "tests/battle/duel.h"

namespace {
// A bandit with moves made by the test, and a goblin in front.
struct Dojo : Duel {
  // Must stay the first member: the references below are taken from fighter, and members are
  // initialised in the order of their declaration.
  const Ref<Character> fighter = ally("bandit", 0), partner = foe("goblin-spearman", 2);
  ControlsScript& controls = *fighter->controlsScript();
  CharacterInfo& info = *fighter->characterInfo;
  MoveSetScript& moveSet = *fighter->moveSetScript();
  // Names of the started moves, each followed by a space, so one comparison shows a move that is
  // missing, repeated or out of order.
  std::string entered;

  Dojo() {
    controls.moves.OnMoveEnter.add(ear.get(),
                                   [this](const Ref<CharacterInfo>&, const Ref<MoveInfo>& move) { entered += move->moveName + " "; });
    steps(2);
  }

  // Makes a new move from shared defaults, then lays the given fields over them, so
  // "buttonExecution: []" yields a move that the button can't start. The fields are the inside of
  // a YAML map, without its braces.
  static Ref<MoveInfo> move(const std::string& name, const std::string& fields = "") {
    const auto made = makeFrom<MoveInfo>(parseYaml("{animationClip: {asset: clips/attack}, totalFrames: 48, buttonExecution: [Button1]}"));
    fill(*made, parseYaml("{" + fields + "}"));
    made->moveName = name;
    return made;
  }
  // Replaces the whole list of attack moves of the first stance; moves taught before are gone. The
  // list takes effect through Initialize, so changes to the move set data that a test makes itself
  // belong before this call.
  void teach(const std::vector<Ref<MoveInfo>>& moves) {
    info.moves[0].runtimeMoveSetData()->attackMoves = moves;
    moveSet.Initialize();
  }
  // Takes three steps in all, about six move frames. Timings in the tests count these in: after
  // press and steps(8), a move is near frame 22.
  void press() {
    fighter->SetKeyState(10, true);
    steps(1);
    fighter->SetKeyState(10, false);
    steps(2);
  }
  // The goblin strikes the bandit. Without a skill, the damage is damageOnHit times 100.
  void strike(const std::string& fields = "", int framesLeft = 0) {
    // Builds the hit by hand, since no move of the goblin is running: the empty move stands in as
    // its source, and realPushForce has to be copied from pushForce here. A hit that ValidateHit
    // refuses changes nothing. framesLeft matters to hits whose stun is given as a frame
    // advantage.
    const auto hit = makeFrom<Hit>(parseYaml("{" + fields + "}"));
    hit->owner = partner;
    hit->currentMoveInfo = make<MoveInfo>();
    hit->realPushForce = hit->pushForce;
    if (fighter->ValidateHit(hit)) fighter->GetHit(partner, {hit, framesLeft, {}});
  }
  bool stunned() const { return controls.currentSubState == SubStates::Stunned; }
};
}  // namespace

TEST_CASE_FIXTURE(Dojo, "a held button starts its move once, and each start resets the move") {
  teach({move("Cut", "gaugeUsage: 4, hits: [{activeFramesBegin: 4, activeFramesEnd: 8}]")});
  info.fightRoleVo->maxEnergy = info.fightRoleVo->energy = 9;
  // Without recovery the gauge changes by payments alone, so the exact comparisons below hold.
  info.gaugeRecover = 0;
  fighter->SetKeyState(10, true);
  // Two seconds, or 120 frames, is more than twice the length of the move; a held button that
  // started it again would show up as a second "Cut".
  steps(60);
  CHECK(entered == "Cut ");
  CHECK(info.currentGaugePoints() == 5);

  fighter->SetKeyState(10, false);
  steps(2);
  press();
  REQUIRE(controls.moves.currentMove);
  // The first run went past frame 8, the end of the hit's window. The second run is at about frame
  // 6, so a mark left over from the first would show here.
  CHECK(!controls.moves.currentMove->hits[0]->isFramesEnd);
  // Playing a move must not write the owner into the hit that the move set keeps.
  CHECK(!moveSet.GetMove("Cut")->hits[0]->owner);
  steps(30);
  press();
  // Two starts have cost 8 of 9 points, and the one that is left is less than the 4 needed.
  CHECK(entered == "Cut Cut ");  // the gauge isn't enough for a third
}

TEST_CASE_FIXTURE(Dojo, "a button starts a follow-up move only within its link, and at the frame that the link names") {
  const Ref<MoveInfo> first = move("First", "frameLinks: [{activeFramesBegin: 24, activeFramesEnd: 40, nextMoveStartupFrame: 13}]");
  const Ref<MoveInfo> second = move("Second");
  // A link is stated on both sides: the first move lists what may follow it, and the second names
  // what must come before it.
  first->frameLinks[0].linkableMoves = {second};
  second->previousMoves = {first};
  // Second stands first in the list and answers to the same button, so it would be the easy choice
  // if its previous move weren't required.
  teach({second, first});
  press();
  // Comes at about frame 6, long before the link opens at 24, so this press must be lost rather
  // than saved up for later.
  press();
  steps(30);
  CHECK(entered == "First ");

  press();
  // Together with the press this makes 15 steps, or frame 30, inside the link's 24 to 40.
  steps(12);
  press();
  CHECK(entered == "First First Second ");
  // The press has run only three steps since, so a move that began at its first frame would be at
  // about 6. Frame 13 of the link is index 12 when counted from zero.
  CHECK(controls.moves.currentMove->currentFrame >= 12);
  // The two moves hold each other through Ref; emptying one side breaks the ring.
  second->previousMoves.clear();
}

TEST_CASE_FIXTURE(Dojo, "a move that links to itself is paid once, and a cast without force waits for the current move") {
  const Ref<MoveInfo> spin =
      move("Spin", "canLoopMove: true, gaugeUsage: 1, frameLinks: [{activeFramesBegin: 20, activeFramesEnd: 30, ignoreInputs: true}]");
  // The move links to itself and ignores input there, so it goes round without a further press.
  spin->frameLinks[0].linkableMoves = {spin};
  teach({spin, move("Bow", "buttonExecution: []")});
  info.fightRoleVo->maxEnergy = info.fightRoleVo->energy = 9;
  info.gaugeRecover = 0;
  press();
  const Ref<MoveInfo> playing = controls.moves.currentMove;
  // 200 frames, more than four times the move's length. It must still be the same object, with 1
  // of 9 points paid and one entry in the log.
  steps(100);
  CHECK(controls.moves.currentMove == playing);
  CHECK(info.currentGaugePoints() == 8);

  controls.moves.KillCurrentRunMove();
  controls.moves.CastMove(moveSet.GetMove("Bow"), true);
  // The first cast is forced and starts at once; this one has to wait. After 20 steps Bow is at
  // about frame 40 of 48, and 10 steps later it has ended and the second Bow runs.
  controls.moves.CastMove(moveSet.GetMove("Bow"));
  steps(20);
  CHECK(entered == "Spin Bow ");
  steps(10);
  CHECK(entered == "Spin Bow Bow ");
  // Breaks the reference that the move holds to itself.
  spin->frameLinks.clear();
}

TEST_CASE_FIXTURE(Dojo, "cool-downs and charges recover with time, separately for each stance") {
  teach({move("Slow", "cdOnUsage: 8"), move("Dart", "times: 3, timesCD: 10"), move("Never", "times: 2, timesCD: 0")});
  // Zero means ready, while a name that the fighter has no move for gives -1. A move with charges
  // starts with all of them, but with none if its timesCD is 0.
  CHECK(info.GetLaveCD("Slow") == 0);
  CHECK(info.GetLaveCD("Unknown") == -1);
  CHECK(info.GetCurrentMoveTimes("Never") == 0);
  CHECK(info.GetCurrentMoveTimes("Dart") == 3);
  for (const char* name : {"Slow", "Dart", "Dart"}) info.UseMove(name);
  // Five seconds: Slow has 8 - 5 = 3 left. Dart is down from three charges to one and halfway
  // through the 10 seconds for the next, so no charge is back yet.
  steps(150);
  CHECK(info.GetLaveCD("Slow") == doctest::Approx(3).epsilon(0.01));
  CHECK(info.GetCurrentMoveTimes("Dart") == 1);
  CHECK(info.GetCurrentMoveTimesCD("Dart") == doctest::Approx(5).epsilon(0.01));

  MoveSetData& other = info.moves.emplace_back();
  other.combatStance = CombatStances::Stance2;
  // The second stance gets a clone of the same moves, so Slow exists in both under one name. It is
  // ready in the new stance and still cooling down in the old one.
  other.moveSetData = Clone(info.moves[0].runtimeMoveSetData());
  moveSet.ChangeMoveStances(CombatStances::Stance2);
  CHECK(moveSet.HasEnoughCD("Slow"));
  moveSet.ChangeMoveStances(CombatStances::Stance1);
  CHECK(!moveSet.HasEnoughCD("Slow"));
  // The factor applies before the flat part: 8 * 0.75 - 2 = 4. In the other order it would be 4.5.
  fighter->buff->cd = {.flat = -2, .multiply = -0.25f};
  CHECK(info.GetCD("Slow") == 4);
  const Kept shortened{fighter->buff->cd};
  fighter->buff->cd.multiply = -1.2f;
  CHECK(info.GetCD("Slow") == doctest::Approx(1.6f));  // bonuses leave at least a fifth of the cool-down
  // With the 150 steps before, 303 have passed, just over the 10 seconds that one charge of Dart
  // takes. Charges come back one by one, so there are two and not three.
  steps(153);
  CHECK(info.GetCurrentMoveTimes("Dart") == 2);
}

TEST_CASE_FIXTURE(Dojo, "during a window of invincibility a fighter can't be hit, and stays on the ground") {
  teach({move("Roll", "invincibleBodyParts: [{activeFramesBegin: 10, activeFramesEnd: 30, ignoreColliderLayer: 8}]")});
  const auto hidden = [this] { return fighter->hitBoxesScript()->triggerBoxes[0]->hide; };
  // The window covers frames 10 to 30. The checks fall near frame 6, before it, 22, inside it, and
  // 38, after it.
  press();
  CHECK(!hidden());
  steps(8);
  CHECK(hidden());
  steps(8);
  CHECK(!hidden());
  // Hiding the box that takes hits must not make the fighter sink through the floor.
  CHECK(fighter->position().y == doctest::Approx(0).epsilon(0.05));
}

TEST_CASE_FIXTURE(Dojo, "a basic move's invincibility is only for the kinds of fighters that it names") {
  for (const auto& [kind, hides] : {std::pair(ActiveType::Friend, true), std::pair(ActiveType::Enemy, false)}) {
    InvincibleBodyParts window;
    window.activeType = kind;
    window.activeFramesEnd = 10;
    moveSet.basicMoves->idle->invincibleBodyParts = {window};
    // Starts the idle move again, so that its new window is met from the beginning. The fighter is
    // an ally, hence the window for Friend hides its box and the one for Enemy doesn't. Eight
    // steps later, at about frame 16, the window is over in both cases.
    controls.PlayIdle();
    steps(2);
    CHECK(fighter->hitBoxesScript()->triggerBoxes[0]->hide == hides);
    steps(6);
    CHECK(!fighter->hitBoxesScript()->triggerBoxes[0]->hide);
  }
}

TEST_CASE_FIXTURE(Dojo, "a hit breaks the armour of a fighter on the ground only in the kind of fight that it names") {
  // The condition in the hit names the kind of fighter besides the kind of fight, so both have to
  // fit.
  fighter->m_isPlayer = true;
  // PVE has to come first: no step runs between the two rounds, so a stun from PVP would still be
  // in force.
  for (const GameType kind : {GameType::PVE, GameType::PVP}) {
    FightHub::StartFight(kind);
    controls.currentState = PossibleStates::Down;
    strike("downHit: true, downArmorBreaker: true, downUpArmorBreakCondition: 'PVP|Player'");
    CHECK(stunned() == (kind == GameType::PVP));
  }
}

TEST_CASE_FIXTURE(Dojo, "a throw stuns the locked target and moves it to the throw's position") {
  teach({move("Throw", "opponentOverride: [{castingFrame: 6, stun: true, stunTime: 1, position: [1, 0, 0]}]")});
  fighter->AddlockTarget(partner);
  press();
  steps(5);
  CHECK(partner->currentSubState() == SubStates::Stunned);
  CHECK(partner->position().x == doctest::Approx(1).epsilon(0.1));
  // The stun lasts 30 steps from casting frame 6, which is reached about three steps into the
  // move. By now 43 steps have passed.
  steps(35);
  CHECK(partner->currentSubState() != SubStates::Stunned);

  teach({move("Hurl", "opponentOverride: [{castingFrame: 6, stun: true, stunTime: 1, position: [4, 0, 0], blendSpeed: 10}]")});
  fighter->AddlockTarget(partner);
  press();
  steps(20);
  CHECK(partner->position().x > 3.3);  // the opponent is thrown slowly, but all the way

  // A target that rolls out of the blow isn't thrown.
  steps(40);
  const float before = partner->position().x;
  partner->controlsScript()->hits.SetInvincable(2, false, 0);
  // This version also has a hit, whose window opens at frame 4, before the throw at 6. The hit
  // fails on the invincible target, so the throw must not happen; the moves above have no hits and
  // throw without one. The aim at x = 1 lies far from where the target stands, which makes a wrong
  // throw plain.
  teach({move(
      "Hurl",
      "hits: [{activeFramesBegin: 4, activeFramesEnd: 8}], opponentOverride: [{castingFrame: 6, stun: true, stunTime: 1, position: [1, 0, 0]}]")});
  fighter->AddlockTarget(partner);
  press();
  steps(20);
  CHECK(partner->position().x == doctest::Approx(before).epsilon(0.1));
}

TEST_CASE_FIXTURE(Dojo, "a move's buff window gives the buffs that its skill lists, until the window or the move ends") {
  const auto skill = make<SkillData>(make<User_skill>(1, 0, 200061, 1));
  const Kept kept{skill->bs()->buffOptionIds};
  // The skill's list is split at the bar, one part for each window in turn: 1020 for the first,
  // 1038 for the second. It prevails over the windows' own lists, since the first of them names
  // both buffs and yet gives only 1020.
  skill->bs()->buffOptionIds = "1020|1038";
  info.fightRoleVo->skills.set("200061", skill);
  teach({move(
      "Roar",
      "dataId: '200061', buffOptions: [{activeFramesEnd: 20, buffs: '1020,1038'}, {activeFramesBegin: 30, activeFramesEnd: 99, buffs: '1038'}]")});
  const auto has = [this] { return std::array{fighter->buff->ExistsBuff(1020), fighter->buff->ExistsBuff(1038)}; };
  press();
  CHECK(has() == std::array{true, false});
  steps(16);
  CHECK(has() == std::array{false, true});
  // Now 29 steps in, past the move's 48 frames. The second window would run to 99, but the end of
  // the move closes it.
  steps(10);
  CHECK(has() == std::array{false, false});
}

TEST_CASE("a hit stuns for its stated time, but never for less than the minimum") {
  // Frames count as sixtieths of a second: 45 give 0.75. An advantage is added to the attacker's
  // remaining frames: 18 + 6 = 24, or 0.4 seconds. Stuns of 0.05 seconds and of 6 frames are
  // raised to 0.2, and a hit that states nothing stuns for 0.5.
  const struct {
    std::string hit;
    int framesLeft;
    float seconds;
  } cases[] = {
      {"", 0, 0.5f},
      {"hitStunOnHit: 0.05", 0, 0.2f},
      {"hitStunType: Frames, hitStunOnHit: 45", 0, 0.75f},
      {"hitStunType: Frames, hitStunOnHit: 6", 0, 0.2f},
      {"hitStunType: FrameAdvantage, frameAdvantageOnHit: 6", 18, 0.4f},
  };
  for (const auto& each : cases) {
    CAPTURE(each.hit);
    // A new fight for each row, so that no stun is carried over into the next.
    Dojo dojo;
    dojo.strike("resetPreviousHitStun: true, " + each.hit, each.framesLeft);
    CHECK(dojo.controls.hits.stunTime1 == doctest::Approx(each.seconds));
    CHECK(!dojo.controls.CanControlMovement());
    // The length of the stun in steps, plus three to spare for the return to idle.
    dojo.steps(toInt(each.seconds * 30) + 3);
    CHECK(!dojo.stunned());
    CHECK(dojo.moveSet.IsAnimationPlaying("idle"));
  }
}

TEST_CASE_FIXTURE(Dojo, "armour and poise keep a move going; a hit in its wind-up stuns 1.5 times as long") {
  teach({move("Cut", "startUpFrames: 24, armorOptions: {activeFramesEnd: 48, hitAbsorption: 1}")});
  press();
  // Uses up the one hit that the armour absorbs. The next one is borne by the poise set through
  // hitRecover, and the third gets through.
  strike();
  CHECK(controls.moves.currentMove);
  info.fightRoleVo->hitRecover = 80;
  strike();
  CHECK(controls.moves.currentMove);
  CHECK(!stunned());
  strike("resetPreviousHitStun: true");
  CHECK(!controls.moves.currentMove);
  // The move is at about frame 6 of its 24 start-up frames, so the usual 0.5 seconds become 0.75.
  CHECK(controls.hits.stunTime1 == doctest::Approx(0.75));
  // Armour and poise save the move, not the life: each of the three strikes has cost 100 of 1000.
  // The attacker's combo counts them too, and lapses within two seconds.
  CHECK(fighter->currentLifePoints() == 700);
  CHECK(partner->comboAttack() == 3);
  steps(60);
  CHECK(partner->comboAttack() == 0);
}

TEST_CASE_FIXTURE(Dojo, "shields absorb damage first, immunity all of it, and a hit that can't kill leaves one life") {
  // The shield of 150 takes the first 100 whole and then 50 of the second, so life falls to 950.
  fighter->buff->AddHPAdd(1, 150, TimeManager::fixedTimeUnPause(), 99);
  strike();
  CHECK(info.fightRoleVo->hp == 1000);
  strike();
  CHECK(info.fightRoleVo->hp == 950);
  fighter->buff->purelyImmunity = true;
  strike();
  CHECK(info.fightRoleVo->hp == 950);
  fighter->buff->purelyImmunity = false;
  strike("doesntKill: true, damageValue: {damageOnHit: 50}");
  CHECK(fighter->currentLifePoints() == 1);
  // The fighter survived damage of 5000 with one life, so no message of a death may have been
  // sent.
  CHECK(heard == "");
}

TEST_CASE_FIXTURE(Dojo, "a fighter thrown into the air lands and fights on; one killed in the air leaves only after landing") {
  strike("pushForce: [0, 280, 0]");
  steps(8);
  CHECK(fighter->position().y > 0.4f);
  steps(70);
  CHECK(!stunned());
  CHECK(controls.CanControlMovement());

  strike("pushForce: [0, 350, 0], damageValue: {damageOnHit: 50}");
  // Hits a fighter that is already dead. The first pair of messages must still come once.
  strike();
  steps(15);
  CHECK(heard == "m_8 m_9 ");
  // In the air the dead fighter stays active; the second pair of messages has to wait for the
  // landing.
  CHECK(fighter->isActivated);
  steps(90);
  CHECK(heard == "m_8 m_9 m_1 m_12 ");
}

TEST_CASE_FIXTURE(Dojo, "a fighter whose stun ends in the air can't strike before landing") {
  teach({move("Cut")});
  strike("pushForce: [0, 350, 0], hitStunOnHit: 0.2, overrideAirRecoveryType: true, newAirRecoveryType: CantMove");
  steps(18);
  // Makes sure that the case is really met: the stun of 0.2 seconds is over, but the push still
  // keeps the fighter up.
  REQUIRE((!stunned() && !fighter->IsGrounded()));
  press();
  CHECK(entered == "");
  steps(40);
  press();
  CHECK(entered == "Cut ");
}

TEST_CASE_FIXTURE(Dojo, "a death move is played to its end, and an immediate kill sends all messages at once") {
  // Set before teach, which initialises the move set again. The move is logged as DiedMove, not
  // under the name given here.
  info.moves[0].runtimeMoveSetData()->diedMoveInfo = move("Last words");
  teach({move("Stubborn", "hitAnimationOverride: true")});
  press();
  strike("damageValue: {damageOnHit: 50}");
  // The death move takes 24 steps. After 20 it is still playing and just the first two messages
  // are out; 20 more take it past its end.
  steps(20);
  CHECK(entered == "Stubborn DiedMove ");
  CHECK(heard == "m_8 m_9 ");
  steps(20);
  CHECK(heard == "m_8 m_9 m_1 m_12 ");

  heard.clear();
  partner->DoKill(nullptr, true);
  // Killing the same fighter again must add nothing. No step runs in between, so the four messages
  // come from within the call itself.
  partner->DoKill(nullptr, true);
  CHECK(heard == "m_8 m_9 m_1 m_12 ");
}

TEST_CASE_FIXTURE(Dojo, "event handlers may end a move, start the next one or kill the fighter") {
  teach({move("Cut", "hits: [{activeFramesBegin: 2, activeFramesEnd: 20, hurtBoxes: [{bodyPart: root, radius: 4}]}]"),
         move("Bow", "buttonExecution: []")});
  controls.hits.OnHit.add(ear.get(), [this] {
    // Registered before the move is killed, because the kill raises the exit event at which Bow is
    // cast. So a new move starts while the hit of the old one is still being handled.
    controls.moves.OnCurrentMoveExit.add(ear.get(), [this] { controls.moves.CastMove(moveSet.GetMove("Bow"), true); });
    controls.moves.KillCurrentMove();
  });
  press();
  steps(6);
  CHECK(entered == "Cut Bow ");
  // One hit of 100, although the window stays open until frame 20: the move ended at its first
  // hit.
  CHECK(partner->currentLifePoints() == 900);
  controls.moves.OnMoveUpdate.add(ear.get(), [this] { fighter->DoKill(nullptr, false); });
  steps(70);
  CHECK(heard == "m_8 m_9 m_1 m_12 ");
}

TEST_CASE_FIXTURE(Duel, "a fight starts on auto and at the highest speed only if the player has some left") {
  // Static, because the handlers below capture nothing and can reach only variables of static
  // storage. The loop therefore resets them for each row.
  static FightAllowance left;
  static int windows, told;
  // A setting that has no uses left falls back, auto to 0 and speed to 1.5, and adds one message.
  // The window opens once if at least one of the two can be used, not once for each.
  const struct {
    int autoTimes, speed3Times, autoMode;
    float speed;
    int windows, told;
  } cases[] = {{0, 0, 0, 1.5f, 0, 2}, {1, 0, 1, 1.5f, 1, 1}, {0, 1, 0, 3, 1, 1}, {1, 1, 1, 3, 1, 0}};
  const auto before = fightAllowance;
  showTip = [](const std::string&) { ++told; };
  fightAllowance = [] { return std::optional(left); };
  for (const auto& each : cases) {
    left = {
        .currentAutoTimes = each.autoTimes, .currentSpeed3Times = each.speed3Times, .FightStartUseAuto = {forever(), [] { ++windows; }}};
    windows = told = 0;
    // The player wants both settings. They are set anew for each row, since starting the fight may
    // have lowered them.
    GameSetting::AutoAiMode(1);
    GameSetting::GameSpeed(3);
    FightHub::StartFight(GameType::PVP);
    CHECK(GameSetting::AutoAiMode() == each.autoMode);
    CHECK(GameSetting::GameSpeed() == each.speed);
    CHECK(windows == each.windows);
    CHECK(told == each.told);  // one message for each setting that the player wanted but lacks
  }
  CHECK(FightHub::gameType == GameType::PVP);
  CHECK(FightHub::config->myPublicGauge == 4);

  static Callback<> spend;  // a setting that is turned off before this is called costs nothing
  const Ref<InGameManager_Base> manager = InGameManager_Base::CreateInstance(false);
  manager->enable(false);
  // Keeps the completion callback instead of running it, so that the speed can be changed before
  // the costs are settled. The counts in left are still those of the last row, one use of each.
  left.FightStartUseAuto = {forever(), [](const Callback<>&, const Callback<>& complete) { spend = complete; }};
  FightHub::StartFight(GameType::PVP);
  GameSetting::GameSpeed(1.5f);
  spend();
  CHECK(manager->isAutoUsed);
  CHECK(!manager->isSpeed3Used);
  // The allowance and the settings outlive this test, so they are put back for the others.
  fightAllowance = before;
  GameSetting::AutoAiMode(0);
  GameSetting::GameSpeed(1);
}

TEST_CASE_FIXTURE(Duel, "fighters that cast, stagger, buff and kill each other at random inside handlers all leave after death") {
  static std::vector<Ref<Character>> all;
  static int depth;
  const auto stir = [] {
    const Ref<Character> one = all[size_t(Dice::below(int(all.size())))];
    // What is done below raises events that call this again. The limit lets three calls nest and
    // stops the fourth, which keeps the recursion finite.
    if (depth > 2 || one->IsDied) return;
    ++depth;
    // Seven of the 60 results do something; the rest leave the fight to run on.
    switch (Dice::below(60)) {
      case 0: one->CastMove(one->GetMove("Skill1"), Dice::below(2), false, false); break;
      case 1: one->SetMove("Attack1"); break;
      case 2: one->KillCurrentMove(); break;
      case 3: one->controlsScript()->PlayIdle(); break;
      case 4: one->buff->AddBuff(all[0], 0, SourceType::Hit, make<User_skill_buff>(1, Dice::below(2) ? 1001 : 1043)); break;
      case 5: one->SetDoKillInfo(nullptr, Dice::below(2)); break;
      case 6: one->DoKill(all[0], Dice::below(2)); break;
    }
    --depth;
  };
  const auto join = [&](int i) {
    const Ref<Character> one = i % 2 ? foe("revenant", 0.5f, {201031, 201032}) : ally("dark-sorcerer-female", -0.5f, {201021, 201022});
    one->SetPosition(one->position() + Vec3(0, 0, Dice::between(-1, 1)));
    // Without cool-downs the fighters can go on casting their skills for the whole brawl.
    for (const Ref<MoveInfo>& move : one->moveSetScript()->moves) move->cdOnUsage = 0;
    ControlsScript& controls = *one->controlsScript();
    for (auto* event : {&controls.moves.OnMoveBeforeEnter, &controls.moves.OnMoveEnter, &controls.moves.OnMoveExit})
      event->add(ear.get(), stir);
    for (auto* event : {&controls.hits.OnHurt, &controls.hits.OnHit}) event->add(ear.get(), stir);
    all.push_back(one);
  };
  // Messages stir things up as well, so fighters may also act, stagger or die while a death is
  // being announced.
  for (const char* id : {"m_3", "m_8", "m_16", "m_19"}) messages.add(id, ear.get(), stir);
  for (int step = 0; step < 900; ++step) {
    // One fighter joins every 30 of the 900 steps, on alternating sides, which makes the 30 that
    // are counted at the end.
    if (step % 30 == 0) join(step / 30);
    for (const Ref<Character>& one : std::vector(all))
      if (!one->IsDied && !one->currentMove() && Dice::below(8) == 0) one->SetMove(Dice::below(2) ? "Attack1" : "Skill1");
    steps(1);
  }
  // Kills whoever is left. Those that died earlier are called too and must not announce it again,
  // or the counts would exceed 30.
  for (const Ref<Character>& one : all) one->DoKill(nullptr, false);
  steps(150);
  for (const char* id : {"m_8", "m_12"}) CHECK(std::ranges::count(split(heard, ' '), id) == 30);
  // The list is static and would otherwise hold the fighters beyond the end of the fixture.
  all.clear();
}
