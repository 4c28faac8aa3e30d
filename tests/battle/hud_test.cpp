// The HUD in a real fight.
#include "battle/camera/InGameCameraManager.h"
#include "battle/fighter/ControlsScript.h"
#include "battle/hud/InGameUIManager.h"
#include "battle/hud/bars/BarkOnIdle.h"
#include "battle/hud/bars/BloodInfoController.h"
#include "battle/hud/bars/BossBloodInfoController.h"
#include "battle/hud/bars/HitNumberController.h"
#include "battle/hud/guides/MiniMap.h"
#include "battle/hud/panels/AutoAndSpeedController.h"
#include "battle/hud/panels/FightMissionUIController.h"
#include "battle/hud/panels/notices.h"
#include "battle/hud/touch/InGameUI_SkillSelectController.h"
#include "battle/hud/touch/TouchAttackInvoke.h"
#include "battle/hud/tutorial/TutorialController.h"
#include "battle/hud/widgets.h"
#include "battle/objects/messages.h"
#include "battle/records/CharacterInfo.h"
#include "battle/records/MoveInfo.h"
#include "battle/units/kinds.h"
#include "data/stages/CopyMission_Vo.h"
#include "engine/interface/screen.h"
#include "engine/scene/template.h"
#include "engine/world/camera.h"
#include "engine/world/label.h"
#include "framework/TimeManager.h"
#include "services/readingTime.h"
#include "spare/battle/TeamBossUIController.h"
#include "tests/battle/battle.h"
#include "ui/tips/TipPort.h"
#include "ui/touch/M_TouchButton.h"
#include "ui/views/shell.h"

namespace {

// Looks the HUD up at each call instead of keeping it, since several tests leave one fight and
// begin another. The pointer is dereferenced unchecked, so call this only while a fight is
// present.
InGameUIManager& battleHud() { return *InGameUIManager::present(); }

// Waits until a hero's button can be pressed, and returns its path.
std::string readyButtonOf(BattleGame& fight, std::string_view model) {
  // The hero is the key, not the place in attackInfos. REQUIRE ends the test if he has no button,
  // before the wait below dereferences the iterator.
  const auto button = std::ranges::find(battleHud().attackInfos, fight.unit(model), &InGameUIManager::AttackButtonInfo::character);
  REQUIRE(button != battleHud().attackInfos.end());
  // An active button isn't enough: while the hero is still busy with another move, the button
  // isn't taken as ready. After 30 seconds the test fails.
  REQUIRE(fight.until([&] { return button->touchButton->object().active() && !button->character->currentMove(); }, 30));
  return "InGameUI_New/" + button->root->name + "/button";
}

// Polls the unit list for up to 20 seconds, as the first wave takes time to arrive, and returns
// the first opponent in list order.
Ref<Character> firstOfTheEnemy(BattleGame& fight) {
  Ref<Character> found;
  const auto isThere = [&] {
    // The list can hold empty entries, hence the test of unit. Once found is set, the rest of the
    // loop changes nothing, so the first match stays.
    for (const Ref<Character>& unit : fight.manager().units.all)
      if (unit && !found && unit->IsTag(StageObjectTag::Opponent)) found = unit;
    return bool(found);
  };
  REQUIRE(fight.until(isThere, 20));
  return found;
}

}  // namespace

// The game speed tells whether a skill is being aimed: .01 while the player chooses a place, and 1
// once the skill is cast or the choice is closed. The bowman's skill needs no place, so its click
// casts at once.
TEST_CASE("a skill's button casts it and cools down; an aimed skill waits for its place, or is cancelled") {
  BattleGame fight({.stage = 102, .heroes = "1001,1003,1004"});
  const Ref<Character> archer = fight.unit("master-bowman"), dwarf = fight.unit("dwarvish-fighter");
  const std::string volley = readyButtonOf(fight, "master-bowman");
  fight.play("click " + volley);
  fight.run(.2);
  CHECK(archer->currentMoveName() == "Skill1");
  // A button that cools down isn't shown. That is why each later cast begins with readyButtonOf,
  // which waits until the button is back.
  CHECK(fight.play("shown " + volley) == "false");

  const std::string lob = readyButtonOf(fight, "dwarvish-fighter");
  fight.play("click " + lob);
  CHECK(TimeManager::GameSpeed() == .01f);
  fight.play("click SkillSelect/buttonClose");
  fight.run(.2);
  CHECK(TimeManager::GameSpeed() == 1);
  // A cancelled aim costs nothing: the skill is still ready, and the next click can start a new
  // aim.
  CHECK(dwarf->HasEnoughCD("Skill1"));

  fight.play("click " + readyButtonOf(fight, "dwarvish-fighter"));
  fight.shot("hud_aim");
  fight.play("tap 900 400");
  fight.run(.2);
  // REQUIRE, not CHECK, as the lines below dereference the move and its position.
  REQUIRE(dwarf->currentMoveName() == "Skill1");
  REQUIRE(dwarf->currentMove()->movePosition);
  // The place chosen in the world is projected back to the screen and has to lie under the tap.
  // The tolerance is a share of the value: .01 of 900 allows about 9 pixels.
  CHECK(battleCamera()->toScreen(dwarf->currentMove()->movePosition->position).x == doctest::Approx(900).epsilon(.01));

  // Aims with the second thumb, while the first rests elsewhere.
  readyButtonOf(fight, "dwarvish-fighter");
  const auto lobs = std::ranges::find(battleHud().attackInfos, dwarf, &InGameUIManager::AttackButtonInfo::character);
  const Vec2 button = seenAt(*lobs->touchButton).middle();
  // Sends a raw event with the finger's number, so that two touches can overlap. The tap command
  // takes only a place.
  const auto finger = [](int number, InputEvent::Kind kind, Vec2 at) {
    InputEvent event;
    event.kind = kind;
    event.finger = number;
    event.at = at;
    screen.input(event);
  };
  // Finger 0 stays down from before the skill is pressed until after it is cast. Finger 1 taps the
  // button, which starts the aim, then touches the field at 700 and is lifted at 800, which ends
  // it.
  finger(0, InputEvent::down, {640, 300});
  finger(1, InputEvent::down, button);
  finger(1, InputEvent::up, button);
  fight.run(.1);
  CHECK(TimeManager::GameSpeed() == .01f);
  finger(1, InputEvent::down, {700, 400});
  finger(1, InputEvent::up, {800, 400});
  finger(0, InputEvent::up, {640, 300});
  fight.run(.2);
  CHECK(TimeManager::GameSpeed() == 1);
  CHECK(dwarf->currentMoveName() == "Skill1");

  // Aims with the finger that pressed the button. Lifted over "Cancel", the finger casts nothing. After a phone call, or if the finger has
  // only rolled on the button, the player aims again.
  fight.leave();
  // With a crew of one, attackInfos[0] is sure to be the dwarf's button. The hero has to be looked
  // up again, as the one above belongs to the fight just left.
  fight.begin({.stage = 102, .heroes = "1004"});
  const Ref<Character> lobber = fight.unit("dwarvish-fighter");
  // none is zero, so the plain test of loss below holds for call and roll alone.
  enum Loss { none, call, roll };
  // Each row tells whether the last lift should cast, and how the first touch is lost. The first
  // row lifts over the button that cancels, the next two lose the touch and aim with a new one,
  // and the last aims in one unbroken touch. The last row has to be a cast, because the checks
  // after the loop read its move.
  for (const auto& [strikes, loss] : {std::pair(false, none), {true, call}, {true, roll}, {true, none}}) {
    // Called only for its wait: the skill has to cool down from the row before. The path it
    // returns isn't needed, as the finger presses the place on the screen.
    readyButtonOf(fight, "dwarvish-fighter");
    const Vec2 skill = seenAt(*battleHud().attackInfos[0].touchButton).middle();
    finger(0, InputEvent::down, skill);
    fight.run(.1);
    const Vec2 to = strikes ? Vec2{800, 400} : seenAt(*battleHud().skillSelectController->object().getBelow<Button>()).middle();
    // A roll moves the finger by 18 and 5 pixels, about 19 in all, which must still count as
    // resting on the button. The other rows drag it well away, to the field.
    finger(0, InputEvent::move, loss == roll ? skill + Vec2{18, 5} : Vec2{700, 400});
    if (loss) {
      if (loss == call) screen.letGo();
      else finger(0, InputEvent::up, skill + Vec2{18, 5});
      fight.run(.1);
      // Losing the touch must neither cast nor cancel. The speed of .01 shows that the aim is
      // still on, so the fresh touch at 700 can carry on with it.
      CHECK(TimeManager::GameSpeed() == .01f);
      finger(0, InputEvent::down, {700, 400});
    }
    finger(0, InputEvent::move, to);
    finger(0, InputEvent::up, to);
    fight.run(.2);
    CHECK(TimeManager::GameSpeed() == 1);
    // Compares two truths, so the check fails both for a cast that should have been cancelled and
    // for a missing one.
    CHECK((lobber->currentMoveName() == "Skill1") == strikes);
  }
  REQUIRE(lobber->currentMove()->movePosition);
  CHECK(battleCamera()->toScreen(lobber->currentMove()->movePosition->position).x == doctest::Approx(800).epsilon(.01));
}

TEST_CASE("a key casts a skill, but not during a pause; a hero without a wagon gets the stick and the roll") {
  BattleGame fight({.stage = 108});
  const Ref<Character> hero = fight.manager().player;
  // A remaining cool-down is the sign of a cast throughout this test. It outlasts the key press,
  // so it can be read afterwards.
  const auto coolsDown = [&] { return hero->characterInfo->GetLaveCD("Skill1") > 0; };
  battleHud().SetCombo(hero, 1);
  CHECK(battleHud().maxCombo() == 1);
  REQUIRE(battleHud().attackInfos[0].character == hero);
  readyButtonOf(fight, Trace::nameOf(*hero));
  // Escape pauses the fight, and the second escape resumes it. The same key is then pressed again
  // and does cast, which proves that the first press failed because of the pause and not for want
  // of a key.
  fight.play("key escape");
  fight.play("press 1 0.1");
  CHECK(!coolsDown());
  fight.play("key escape");
  fight.play("press 1 0.2");
  CHECK(coolsDown());
  // A key works through the same invoke as a finger, and must not leave the button held down once
  // it is released.
  CHECK(!battleHud().attackInfos[0].touchAttackInvoke->IsDown);

  // The roll's button is given the skill that coolsDown reads, so the last check of this test can
  // see whether that button worked.
  battleHud().rollInfo.touchAttackInvoke->attackStr = "Skill1";  // its cool-down is longer than a roll's
  battleHud().SetAttackInfo();
  CHECK(!battleHud().rollInfo.root->active());
  // Clears attackLock, taps the open field and reports whether the tap has set it again. Without
  // the clearing, the lock of an earlier tap would count as a strike.
  const auto tapStrikes = [] {
    InGameCameraManager::I()->orbitRig->attackLock = false;
    screen.down({640, 400});
    screen.up({640, 400});
    return InGameCameraManager::I()->orbitRig->attackLock;
  };
  CHECK(!tapStrikes());
  // Takes the wagons out of the list, leaves it empty and keeps them for later. The hero must also
  // be unfixed, and SetAttackInfo called again, before the HUD treats him as one on foot.
  const auto cars = std::exchange(fight.manager().units.mine.cars, {});
  hero->isFixed(false);
  battleHud().SetAttackInfo();
  CHECK(tapStrikes());
  // The hero's moves can have other listeners already, so the flick is judged by the increase and
  // not by the total.
  const size_t listeners = hero->controlsScript()->moves.OnNextMoveEnter.count();
  screen.down({640, 400});
  screen.move({700, 400});
  screen.up({700, 400});
  CHECK(hero->controlsScript()->moves.OnNextMoveEnter.count() == listeners + 1);  // the new listener gives the flick's roll its direction
  // The wagon is back, but SetAttackInfo isn't called again, so the roll's button stays on the
  // screen for the click below.
  fight.manager().units.mine.cars = cars;
  hero->isFixed(true);
  // Skill1 may still be cooling down from the key press. Without this wait, the last check would
  // pass even if the roll's button did nothing.
  REQUIRE(fight.until([&] { return !coolsDown() && !hero->currentMove(); }, 15));
  fight.shot("hud_on_foot");
  fight.play("click InGameUI_New/Roll/button");
  fight.run(.2);
  CHECK(coolsDown());
}

TEST_CASE("a hit's number shows the kind of hit, and no number covers another") {
  BattleGame fight({});
  fight.run(.1);
  using Type = HurtNumberType;
  // original is compared with the name of the number's object, and words with its text. The rows
  // also fix which sign wins: a miss beats a critical hit, and poison keeps its own words even
  // when critical. A modifier of -1 puts the shield before the magic number.
  const struct {
    Type type;
    bool crit, miss, immune;
    float modifier;
    const char *original, *words;
  } cases[] = {{Type::Poisoning, true, false, false, 0, "Poisoning", "-25<br><size=22>Poisoned</size>"},
               {Type::addHp, false, false, false, 0, "addHp", "+25"},
               {Type::Magic, true, true, false, 0, "miss", "Miss"},
               {Type::Physic, true, false, false, 1, "critHit", "<size=22>Critical</size><br>25"},
               {Type::Physic, false, false, false, 0, "normalHitMember", "-25"},
               {Type::Magic, false, false, false, -1, "magicHitMember", "<sprite name=symbols/magic-shield>-25"},
               {Type::Purely, false, false, true, 0, "normalHitMember", "Immune"}};
  std::vector<Vec3> places;
  for (const auto& each : cases) {
    const auto hit = make<HitInfoMessage>();
    // The amount is positive in each case. The plus or minus comes from the kind of hit: 25 reads
    // "+25" for a heal, "-25" for a normal hit and plain "25" for a critical one.
    hit->hurt = 25;
    hit->numberType = each.type;
    hit->typeHurtAdd = each.modifier;
    hit->position = {2, 1.5f, 0};
    hit->crit = each.crit;
    hit->miss = each.miss;
    hit->isImmunity = each.immune;
    messages.send(ConstUtility::MESSAGEHITINFO, hit);
    // The number just made is the last in the list, behind those of the earlier rows.
    const Ref<HitNumberController> number = battleHud().TipUI->allBelow<HitNumberController>(false).back();
    CHECK(number->object().name == each.original);
    CHECK(number->numberText->text == each.words);
    // No frame runs inside the loop, so all seven numbers are on the screen together. All were
    // sent for the same position, hence each must have been moved to a place of its own.
    CHECK(!std::ranges::count(places, number->object().local.position));
    places.push_back(number->object().local.position);
  }
  fight.run(.2);
  fight.shot("hud_numbers");
  fight.run(1);
  CHECK(battleHud().TipUI->allBelow<HitNumberController>(false).empty());

  const auto heal = make<HitInfoMessage>();
  heal->hurt = 25;
  heal->numberType = Type::addHp;
  heal->hurtObj = battleHud().attackInfos[0].character;
  heal->position = battleHud().attackInfos[0].character->position() + Vec3(0, 1, 0);
  // Unlike the cases above, these hits name the unit they concern. Two heals of the same hero
  // become one number, 25 + 25 = "+50".
  for (int i = 0; i < 2; ++i) messages.send(ConstUtility::MESSAGEHITINFO, heal);
  // A copy, so that the change of kind below leaves the heal's own message as it was.
  const auto wound = make<HitInfoMessage>(*heal);  // damage isn't added to healing
  wound->numberType = Type::Physic;
  messages.send(ConstUtility::MESSAGEHITINFO, wound);
  fight.run(.6);
  const auto healed = battleHud().TipUI->allBelow<HitNumberController>(false);
  // Three messages give two numbers: the joined heals, which come first as they were sent first,
  // and the wound.
  REQUIRE(healed.size() == 2);
  CHECK(healed[0]->numberText->text == "+50");
  // meet gives the part two rectangles share. A height of zero or less means that they don't
  // overlap.
  for (const Rect& button : battleHud().skillButtonsSeen()) CHECK(seenAt(*healed[0]->object().box).meet(button).h <= 0);

  const auto blow = make<HitInfoMessage>();
  blow->hurtObj = fight.manager().units.mine.car();
  blow->position = blow->hurtObj->position();
  for (const Type type : {Type::Physic, Type::Magic, Type::Poisoning, Type::bleed, Type::Bloodsucking}) {
    blow->hurt = 25;
    blow->numberType = type;
    messages.send(ConstUtility::MESSAGEHITINFO, blow);
  }
  fight.run(.6);
  for (const auto& told : battleHud().TipUI->allBelow<HitNumberController>(false))
    CHECK(seenAt(*told->object().box).meet(seenAt(*battleHud().wall)).h <= 0);  // the wall has the buttons for auto and speed
}

TEST_CASE("a life bar follows its fighter's life and side, disappears with the fighter, and is reset for the next one") {
  BattleGame fight({.stage = 102});
  // The second round puts the next foe through the same checks, so anything his bar kept from the
  // dead one would show.
  for (int round = 0; round < 2; ++round) {
    const Ref<Character> foe = firstOfTheEnemy(fight);
    const Ref<BloodInfoController> bar = cast<BloodInfoController>(foe->bloodInfo);
    REQUIRE(bar);
    foe->currentLifePoints(foe->LifePoints() / 4);
    fight.run(.1);
    // At most a quarter, not exactly one: the battle goes on, and the foe may have lost more life
    // by now.
    CHECK(bar->hpSlider->part() <= .25f);
    CHECK(bar->hpSlider->object().active());
    // An icon belongs to the foe if it points to the very same scene object, so the addresses are
    // compared.
    const auto dot =
        std::ranges::find(MiniMapManager::I()->IconUse, &foe->object(), [](const auto& icon) { return &icon->item->object(); });
    REQUIRE(dot != MiniMapManager::I()->IconUse.end());
    // The hostile colour is taken from the map before the side changes, so the test holds for
    // whatever colour the map uses.
    const Colour hostile = (*dot)->top;
    for (const StageObjectTag side : {StageObjectTag::Friend, StageObjectTag::Opponent}) {  // a charm changes the foe's side, and ends
      foe->stageObjectTag(side);
      fight.run(.1);
      CHECK(bar->hpSlider->kind == (side == StageObjectTag::Friend ? "own" : "enemy"));
      CHECK(((*dot)->top == hostile) == (side == StageObjectTag::Opponent));
    }
    foe->DoKill(nullptr);
    // The bar outlives its fighter. It counts as released once its Owner is another unit or none.
    CHECK(fight.until([&] { return bar->Owner != foe; }, .7));
    // The result is ignored on purpose: this only gives the list time to drop the dead foe, so
    // that the next round finds a new one.
    fight.until([&] { return !std::ranges::count(fight.manager().units.all, foe); }, 3);
  }
  const Ref<Character> last = firstOfTheEnemy(fight);
  last->currentLifePoints(last->LifePoints() / 4);
  fight.run(.1);
  const Ref<BloodInfoController> bar = cast<BloodInfoController>(last->bloodInfo);
  REQUIRE(bar->hpSlider->object().active());
  // The foe isn't killed here, so the bar has to notice by itself that its fighter is no longer
  // active.
  last->object().setActive(false);  // as when the field is cleared for the result
  fight.run(.05);
  CHECK(!bar->hpSlider->object().active());
}

TEST_CASE("controls hidden with a priority return only with the same one, and banners let the battle continue") {
  BattleGame fight({.stage = 102});
  fight.run(.1);
  InGameUIManager& hud = battleHud();
  hud.ActiveMainUI(false, 5);
  hud.ActiveMainUI(true);
  CHECK(!hud.MainUI->active());
  const Ref<killTip> fallen = hud.object().getBelow<killTip>();
  for (int i = 0; i < 3; ++i) fallen->AddObject("Troll", killTip::enemy, "Ann", killTip::own);
  hud.ActiveMainUI(true, 5);
  CHECK(hud.MainUI->active());
  CHECK(fallen->object().allBelow<Cue>().size() == 2);  // a third line would cover the upper deck's skills

  for (const std::string_view id : {ConstUtility::MESSAGEWARNINGIP, ConstUtility::MESSAGEEXTERMINATE}) {
    int calls = 0;
    const auto banner = make<BannerMessage>();
    banner->then = {banner.get(), [&] { ++calls; }};
    messages.send(id, banner);
    fight.run(1);
    // Checked at one second and again at two: the callback must come neither while the banner is
    // still up nor more than once.
    CHECK(calls == 0);
    fight.shot("hud_banner_" + std::string(id));
    fight.run(1);
    CHECK(calls == 1);
    CHECK(hud.MainUI->active());
  }

  // Leaves 9.95 seconds on the clock. After the .4 seconds below about 9.5 remain, and both
  // displays drop the fraction: "0:09" and "9".
  fight.manager().clock.GameRunTime = fight.manager().clock.GameCountDown - 9.95f;
  fight.manager().units.mine.car()->currentLifePoints(fight.manager().units.mine.car()->LifePoints() / 4);
  hud.ActiveBuffHpInfo(true, true, 800);
  const Ref<TeamBossUIController> party = hang(put<TeamBossUIController>(*hud.frontCanvas, "Party"), hangFull());
  party->InitUI(0, "");
  // The rows are given out of order, and the panel has to list them by falling figure: 1200, 800,
  // 300.
  party->SetData(4, {{7, "1001", "Ann", 300}, {9, "1002", "Bo", 1200}, {4, "1003", "Cy", 800}});
  fight.run(.4);
  fight.shot("hud_last_seconds");
  CHECK(hud.gameInfo.gameRunningTimeInfos[0].gameRunningTimeText->text == "0:09");
  CHECK(hud.gameInfo.warningTipText->text == "9");
  CHECK(hud.object().getBelow<FlashRedUIController>()->state == 1);
  CHECK(fight.play("text Party/infos") == "Bo 1200 Cy 800 Ann 300");
}

TEST_CASE("a fight pauses while the game is minimised, unless it is on auto, teaches the player, or is decided") {
  // isTeach is replaced further down, so Kept takes it before the first change.
  const Kept kept{isTeach};
  BattleGame fight({.stage = 102, .heroes = "1004"});
  CHECK(fight.restsWhileAway());
  loop.pause(false);  // the device wakes up after its lid was closed
  CHECK(TimeManager::GamePause());
  // Waking up leaves the fight paused. The pause window has to be closed before the hero's button
  // can be used.
  GameSettingUIManager::I()->BattleClose();
  readyButtonOf(fight, "dwarvish-fighter");
  fight.play("click InGameUI_New/" + battleHud().attackInfos[0].root->name + "/button");  // the skill still has to be aimed
  CHECK(TimeManager::GameSpeed() == .01f);
  CHECK(fight.restsWhileAway());
  // Going away in the middle of an aim also ends the aim, or the fight would come back at a speed
  // of .01.
  CHECK(TimeManager::GameSpeed() == 1);

  // Neither an open question nor a pause the player chose himself may keep the fight from resting.
  tip()->ViewAnswer("Shall we?", {forever(), [] {}});
  fight.play("wait TipDialog/btnEnter");
  CHECK(fight.restsWhileAway());
  fight.play("click TipDialog/btnEnter");
  battleHud().PauseClick();
  CHECK(fight.restsWhileAway());

  // Each exception is switched on alone and off again before the next, so each check has a single
  // reason to hold.
  GameSetting::AutoAiMode(true);
  CHECK(!fight.restsWhileAway());
  GameSetting::AutoAiMode(false);
  isTeach = [] { return true; };
  CHECK(!fight.restsWhileAway());
  isTeach = [] { return false; };
  battleHud().ClickAutoBtn();
  CHECK(!fight.restsWhileAway());  // the open window pauses it already
  fight.play("click AutoAndSpeed/buttonClose");

  const auto strike = [&] {
    // Walks over a copy of the list, since a kill may change the list itself. One pass isn't
    // enough, as further waves arrive, so until repeats it until the game has ended.
    for (const Ref<Character>& unit : Characters(fight.manager().units.all))
      if (unit->IsTag(StageObjectTag::Opponent)) unit->DoKill(nullptr, false);
    return fight.manager().isGameEnd;
  };
  REQUIRE(fight.until(strike, 60));
  const Kept there{isNobodyThere};
  isNobodyThere = true;
  CHECK(fight.outcome(30) == true);
}

TEST_CASE("the button for auto appears from its stage on") {
  BattleGame fight({.stage = 103, .player = {.level = 10}});
  fight.run(.1);
  CHECK(!battleHud().autoObj->object().active());
  fight.leave();
  // The stage is asked for and not written as a number, so the test follows when the button is
  // offered from another stage.
  fight.begin({.stage = GameInfo::AutoFightCid()});
  fight.run(.1);
  fight.play("click InGameUI_New/autoObj");
  fight.run(.1);
  fight.play("click AutoAndSpeed/buttonOk");
  CHECK(GameSetting::IsAutoAI());
  battleHud().ShowMissions();
  fight.run(14);
  battleHud().object().getBelow<FightMissionUIController>()->OnClick();
  fight.run(.5);
  fight.shot("hud_on_auto");
  CHECK(fight.play("text InGameUI_New/Missions").starts_with(GameInfo::descriptor().listStarMission[0]->info));
}

TEST_CASE("auto and the highest speed are offered only as far as the player has them") {
  const Kept kept{fightAllowance, privileges::offers};
  BattleGame fight({.stage = 102});
  // This allowance lets auto be started once. The first OK below uses it up, and the window then
  // shows "0 left".
  fightAllowance = [] { return std::optional(FightAllowance{false, false, false, 1, 0, {}}); };
  privileges::offers = [] { return std::vector<PrivilegeOffer>{{1, "Ten more battles on auto", "gold:5", "", 0}}; };
  fight.run(.1);
  // The second click goes back to 1 instead of on to a higher speed, as the player doesn't have
  // that one.
  for (const float speed : {1.5f, 1.f}) {
    fight.play("click InGameUI_New/fastFightObj");
    CHECK(GameSetting::GameSpeed() == speed);
  }
  battleHud().ClickAutoBtn();
  CHECK(TimeManager::GamePause());
  fight.shot("hud_auto");
  fight.play("click AutoAndSpeed/buttonOk");
  CHECK(!TimeManager::GamePause());
  CHECK(GameSetting::IsAutoAI());
  CHECK(fight.manager().isAutoUsed);

  battleHud().ClickAutoBtn();
  CHECK(fight.play("text AutoAndSpeed/textAutoTimes") == "0 left");
  fight.play("click AutoAndSpeed/buttonOk");
  // With nothing left, OK neither starts auto nor closes the window, so it has to be closed by its
  // own button.
  CHECK(battleHud().autoAndSpeedController->isOpen());
  fight.play("click AutoAndSpeed/buttonClose");
  CHECK(!GameSetting::IsAutoAI());
}

TEST_CASE("a boss is introduced, and has a separate life bar until it dies") {
  BattleGame fight({.stage = 108, .heroes = "1001,1003,1004,1005,1009", .onAuto = true, .player = {.level = 10}});
  const auto bossHasBar = [&] {
    // Each poll refills the wagon's life, or the fight could be lost in the up to 170 seconds
    // before the boss comes.
    fight.manager().units.mine.car()->currentLifePoints(fight.manager().units.mine.car()->LifePoints());
    return bool(battleHud().bossBloodUI);
  };
  REQUIRE(fight.until(bossHasBar, 170));
  const Ref<BossBloodInfoController> bar = battleHud().bossBloodUI;
  const Ref<Character> boss = bar->Owner;
  fight.run(.6);
  fight.shot("hud_boss_comes");
  CHECK(battleHud().object().getBelow<IntroduceUIController>()->IsPlaying());
  const Ref<BarkOnIdle> voice = boss->object().getBelow<BarkOnIdle>();
  REQUIRE(voice);
  REQUIRE(fight.until([&] { return !voice->object().get<Label>()->text.empty(); }, 20));
  // Reading takes real time whatever the speed of the game, so the line is timed by realTime.
  const double since = loop.realTime;
  fight.shot("hud_bark");
  const Ref<Label> words = voice->object().get<Label>();
  const std::string said = words->text;
  const Ref<SceneObject> head = voice->object().parent();
  const Vec3 over = head->position();
  const Rect button = battleHud().skillButtonsSeen().back();
  // Moves the head so that its words would lie over the last skill button. The depth is that of
  // the old position, so the head keeps its distance from the camera.
  head->setPosition(battleCamera()->toWorld(button.middle() + Vec2{0, 60}, battleCamera()->toCamera(over).z));
  // Called by hand, so that the words are placed for the moved head before a frame can move it
  // again.
  voice->onLate();  // the boss's words move aside, as buttons would cover them
  CHECK(words->room(*battleCamera()).x > button.right());
  head->setPosition(over);
  voice->silence = 0;  // the next line is due, as happens early at high speed, but the last one stays until it can be read
  REQUIRE(fight.until([&] { return words->text != said; }, 20));
  CHECK(loop.realTime - since > readingTime(said) - .2);
  const Vec2 chest = battleCamera()->toScreen(boss->position() + Vec3(0, .4f, 0));
  fight.play(format("tap {0} {1}", chest.x, chest.y));
  fight.shot("hud_boss");
  CHECK(bar->hpText->text == lifeText(boss->currentLifePoints(), boss->LifePoints()));
  const Ref<SelectTargetInfoController> tapped = battleHud().object().getBelow<SelectTargetInfoController>();
  CHECK(tapped->targetStateObject());
  CHECK(tapped->hitRecover->object().active());
  battleHud().ShowGameDataStatsUI(true);
  fight.shot("hud_statistics");
  battleHud().ShowGameDataStatsUI(false);
  boss->DoKill(nullptr);
  fight.run(.2);
  CHECK(!bar->object().active());
  // The bar is only hidden, but the boss's voice is destroyed with him, and the reference held
  // since then turns false.
  CHECK(!voice);
}

TEST_CASE("a tutorial step pauses the battle, and releases it when the hero dies") {
  BattleGame fight({.stage = 102});
  // Step 1 completes by itself after its two lines. Step 2 doesn't, so it still holds the battle
  // and the pause button when the hero dies.
  const Ref<TutorialSteps> steps = build(Json::parse(R"({"components": {"TutorialController_XinShou": {"AutoStart": true,
      "limitedMoves": ["Skill1"], "stepInfos": [
        {"stepInt": 1, "slot": -1, "pauseTime": true, "resumeTime": true, "autoComplete": true,
         "dialogues": [{"info": "Look"}, {"info": "I see", "isPlayer": true, "enter": 1}]},
        {"stepInt": 2, "slot": -1, "pauseTime": true, "disableButton": true, "lastStep": true}]}}})"))
                                       ->get<TutorialSteps>();
  fight.run(4.3);
  CHECK(steps->CurrentStep == 1);
  CHECK(loop.scale < .001);
  // The step changes within half a second although loop.scale is close to zero, so the steps can't
  // depend on the slowed time.
  fight.run(.5);
  CHECK(steps->CurrentStep == 2);
  CHECK(battleHud().disabledPause);

  // Only the flag is set, with no kill to announce it. The steps have to see it and give back all
  // they took: the time, the pause and the skill buttons.
  fight.manager().player->IsDied = true;
  fight.run(.1);
  CHECK(!steps->enabled());
  CHECK(loop.scale == 1);
  CHECK(!battleHud().disabledPause);
  CHECK(battleHud().attackInfos[0].touchButton->activated());
}

TEST_CASE("the texts of a newcomer's first fight stay long enough to be read") {
  BattleGame fight({.stage = 102, .heroes = "1001,1003,1004"});
  build(parseYaml("{components: {TutorialProcess: {key: words, stepIndex: 1, obj: {asset: battle/ui/hud/firstBattle}}}}"));
  // Adds up the seconds for each text. The loop looks ten times a second for 45 seconds, and each
  // sight counts as .1.
  std::map<std::string, double> stood;
  for (int i = 0; i < 450; ++i) {
    fight.run(.1);
    for (const std::string speaker : {"captainSays", "leaderSays", "hint"})
      if (fight.play("shown InGameUI_New/" + speaker) == "true") stood[fight.play("text InGameUI_New/" + speaker)] += .1;
  }
  // The count catches a text that never appeared, which the loop below couldn't miss.
  CHECK(stood.size() == 5);
  for (const auto& [words, seconds] : stood) {
    INFO(words << " stood for " << seconds);
    // The .2 allows for the steps of the polling, which can lose up to one at either end.
    CHECK(seconds > readingTime(words) - .2);
  }
}

TEST_CASE("a tap continues the dialogue that pauses a newcomer's first fight") {
  BattleGame fight({.stage = 102, .heroes = "1001,1003,1004"});
  build(parseYaml("{components: {TutorialProcess: {key: words, stepIndex: 1, obj: {asset: battle/ui/hud/firstBattle}}}}"));
  const auto isSaidBy = [&](const std::string& speaker) { return fight.play("shown InGameUI_New/" + speaker) == "true"; };
  REQUIRE(fight.until([&] { return isSaidBy("captainSays"); }, 10));
  fight.run(.4);
  for (int taps = 0; taps < 2; ++taps) {  // the second tap comes too soon to be meant for the leader's words
    fight.play("tap 640 400");
    fight.run(.1);
    CHECK(!isSaidBy("captainSays"));
    CHECK(isSaidBy("leaderSays"));
    CHECK(loop.scale < .001f);
  }
  // The leader's words have now stood for about half a second since the first tap, long enough for
  // a tap to be meant for them.
  fight.run(.3);
  fight.play("tap 640 400");
  fight.run(.1);
  CHECK(!isSaidBy("leaderSays"));
  CHECK(loop.scale == 1);
}

TEST_CASE("the lesson about skills is given once") {
  BattleGame fight({.stage = 102, .heroes = "1001,1003,1004"});
  GameSetting::AutoAiMode(true);  // on auto there is nothing to press
  fight.run(11);
  CHECK(fight.play("shown InGameUI_New/hint") != "true");
  GameSetting::AutoAiMode(false);
  readyButtonOf(fight, "master-bowman");
  fight.run(.2);
  CHECK(fight.play("text InGameUI_New/hint") == "Tap a skill when it lights up");
  fight.shot("hud_lesson");
  fight.leave();
  fight.begin({.stage = 102});
  fight.run(1);
  // The lesson is remembered from one fight to the next, so the second fight has no controller for
  // it at all.
  CHECK(!TutorialController::present);
}
