/*
 * Stages duels between the player and a copy of the player's own line-up, and checks what the
 * screen shows and which result is reported. A launch function fills in a start record and loads
 * the scene; ModeBattle takes such a function, and next() starts a further fight with one. While a
 * fight runs, the cases read its units and its display, wound or kill wagons, and let time pass.
 * Asking for the report ends the fight, so whatever depends on a running fight is checked before
 * it, and an answer is given after it.
 */
#include "battle/buffs/BaseBuff.h"
#include "battle/buffs/BuffController.h"
#include "battle/manager/InGameDataStatsManager.h"
#include "battle/manager/SpawnOrder.h"
#include "battle/manager/sides.h"
#include "battle/modes/EmojiContrl.h"
#include "battle/modes/duelHuds.h"
#include "battle/objects/FightDataVo.h"
#include "battle/objects/messages.h"
#include "battle/records/CharacterBattleData.h"
#include "battle/records/CharacterInfo.h"
#include "data/heroes/HeroTables.h"
#include "data/heroes/Port_Formation.h"
#include "data/heroes/User_pet.h"
#include "data/towers/Port_TowerBuild.h"
#include "framework/FixedMirrorManager.h"
#include "tests/battle/modes.h"
#include "tests/kept.h"
#include "ui/touch/M_TouchButton.h"

namespace {
// The opponent is a copy of the player.
template <class Fight> Ref<Fight> mirrored() {
  // Works for start records that share these field names. The building and the pets' places are
  // read from the player's own data, so both line-ups match, and a result depends on what a test
  // does to one side.
  const auto fight = make<Fight>();
  fight->enemyUserTowerBuilding = Port_TowerBuild::UTBToUP(port<Port_TowerBuild>()->user_Tower_Building, "Brannoc");
  fight->enemypetpostower = port<Port_Formation>()->GetPetPosTowers(-1);
  fight->OpponentName = "Brannoc";
  fight->OpponentIcon = "2101";
  fight->opLv = 31;
  // This id returns in the expected reports, as puid for the arena and as ouid for the mount; the
  // super arena's report has no id.
  fight->puid = "7";
  return fight;
}

void arena() {
  const auto fight = mirrored<FightStartArena>();
  fight->time = 180;
  // The arena case looks for 90002 on an enemy fighter and expects the enemy wagon to be without
  // it.
  fight->opBuffs_technology = "90002:2,1:9";
  fight->Init();
  BattleLaunch::LoadArenaBattleScene(fight, {.name = "Brannoc", .rank = 12, .countries = 2});
}

void superArena() {
  const auto fight = mirrored<FightStartArenaSuper>();
  fight->time = 180;
  // A count of 2 and one value make two equal wagons, and both sides get the same list. The
  // building has to be read before the next line clears it; in the other order the entries would
  // hold null.
  fight->my_SiegeCarInfos = fight->op_SiegeCarInfos = {2, {{}, fight->enemyUserTowerBuilding, {}, {}, fight->enemypetpostower}};
  fight->enemyUserTowerBuilding = nullptr;
  BattleLaunch::LoadArenaBattleScene(fight);
}

void forAMount() { BattleLaunch::LoadPetsBattleScene(mirrored<FightStartPets>(), {.name = "Brannoc"}); }

// Writes down the number of each face that m_43 announces, in order of arrival. The listener
// captures this, so a test must hold the object for as long as faces can be announced.
struct Faces : Object {
  std::vector<int> heard;
  Faces() {
    messages.add("m_43", {this, [this](const Message& told) { heard.push_back(told.data.as<EmojiMessage>()->tpye); }});
  }
};

bool hasBuff(const Ref<Character>& unit, int id) {
  return bool(unit->buff->FindBuff<BaseBuff>([id](const BaseBuff& buff) { return buff.sId == id; }));
}

// Calls three copies of a hero.
Characters callTroop() {
  // Asks the manager directly, so no skill has to be used first. The check counts the whole list
  // of called units, so this suits a fight in which none has been called yet.
  InGameManager_Base& battle = BattleGame::manager();
  const Ref<FightDataVo> hero = GameInfo::mine().crew.at(0);
  const Ref<SceneObject> model = LoadManager::GetBundleAsset<SceneObject>(hero->assetBundle, hero->name);
  battle.SpawnCharacter(
      {.master = {}, .obj = model, .position = {}, .rotation = {}, .petId = hero->eid, .roleType = "Role", .isFriend = true, .num = 3});
  REQUIRE(battle.units.mine.called.size() == 3);
  return battle.units.mine.called;
}

// Looks the display up anew on each call, so it stays right after next() has loaded another fight.
// A duel must be on the screen, because the result of the cast is dereferenced at once.
DuelHud& duelHud() { return *cast<DuelHud>(InGameUIManager::present()); }
}  // namespace

// Four fights in a row: the first is won, the second is lost with changed hero tables, and the
// last two run out of time.
TEST_CASE("an arena fight shows both players, and is decided by a lost wagon or by the remaining life") {
  ModeBattle fight(arena);
  fight.run(5);
  CHECK(fight.restsWhileAway());
  fight.holdStill();
  const auto faces = make<Faces>();
  CHECK(fight.drive.textOf("InGameUI_Arena").find("Lv31") != std::string::npos);
  CHECK(duelHud().enemyInfoBig[0].nameText->text == "Brannoc");
  CHECK(std::ranges::any_of(fight.manager().units.theirs.fighters, [](const Ref<Character>& unit) {  // auto is off for the player only
    const Ref<CharacterBattleData> told = unit->characterInfo->characterBattleData;
    return told && told->GetBySkillName("Skill1") > 0;
  }));
  CHECK(duelHud().enemyCountryIcon->picture == "icon/country/2");
  CHECK(isOn(duelHud().enemyAttackInfos[0].root));
  CHECK(InGameDataStatsManager::I()->battleStatsInfo.gameData.size() == 2);
  CHECK(hasBuff(duelHud().enemyAttackInfos[0].character, 90002));
  CHECK(!hasBuff(fight.manager().units.theirs.car(), 90002));

  // The second argument is the share of life that is left: the enemy wagon goes down to 45%, and
  // the player's wagon, below, to 29%.
  fight.wound(fight.manager().units.theirs.car(), .45f);
  fight.run(0.1);
  const Ref<Character> car = fight.manager().units.mine.car();
  fight.wound(car, .29f);
  fight.run(0.1);
  BuffController::ChangeLifePoint(nullptr, car, -1, 5);
  CHECK(InGameDataStatsManager::I()->battleStatsInfo.GetGameData(0, car->hashCode())->reply() < 0);  // healing is counted below 0
  fight.play("click InGameUI_Arena/emoji/btnEmoji");
  fight.play("click InGameUI_Arena/emoji/Emojilist/thumb-up");
  CHECK(!isOn(duelHud().emoji->Emojilist));
  CHECK(duelHud().emoji->showEmoji->object().active());
  fight.play("click InGameUI_Arena/emoji/btnEmoji");
  fight.shot("modes_arena");
  // A chosen face has to vanish by itself within this time; nothing is clicked to hide it.
  fight.run(5.1);
  CHECK(!duelHud().emoji->showEmoji->object().active());
  CHECK(fight.reportAfter("won") == R"(Ladder.fightEnd puid="7" isWin=1 +stats)");
  // The whole list is compared, so a face that is missing, repeated or out of order fails.
  CHECK(faces->heard == std::vector{6, 5, 8, 3});
  fight.answer(R"({"addWards": "badge:20,gold:900"})");
  fight.shot("modes_arena_won");

  // Reads the attack from the crew's data, not from a unit on the field, so it works before and
  // after a fight is loaded. It gives 0 if the crew has no hero 1004.
  const auto attack = [] {
    for (const Ref<FightDataVo>& vo : GameInfo::mine().crew)
      if (vo->userPet && vo->userPet->pid == 1004) return vo->property.pAtk;
    return 0.f;
  };
  const float before = attack();
  const Ref<Base_pet> dwarf = HeroTables::SelectFirstBase(1004);
  const Ref<Base_fetters_restraint> rule = HeroTables::ListFettersRestraint.find(2);
  // Both fields are handed over before they are changed, because the tables are shared and later
  // cases would meet the altered rows.
  const Kept kept{dwarf->restraintid, rule->pid};
  dwarf->restraintid = "2";
  rule->pid = "1003";  // now the archer on the other side is the dwarf's old enemy
  fight.next(arena);
  // The rule adds 8%: an attack of 100 becomes 108. The line-up has to be loaded again for this,
  // hence next() above.
  CHECK(attack() == doctest::Approx(before * 1.08f));
  CHECK(duelHud().emojihp == 0);
  const Characters troop = callTroop();
  // Here the copies have separate records; in the fight for a mount, below, they share one.
  CHECK(troop[0]->FightRoleVo() != troop[1]->FightRoleVo());
  // The request gave a zero position, so -1 is the distance by which the second copy is set aside.
  CHECK(troop[1]->position().x == doctest::Approx(-1));
  CHECK(fight.reportAfter("lost") == R"(Ladder.fightEnd puid="7" isWin=0 +stats)");
  // With equal shares of life the player loses when time runs out; one percent less on the enemy
  // wagon is enough to win.
  for (const float enemyLeft : {1.f, .99f}) {
    fight.next(arena);
    fight.holdStill();
    fight.wound(fight.manager().units.theirs.car(), enemyLeft);
    CHECK(fight.reportAtTimeOut().ends_with(enemyLeft < 1 ? "isWin=1 +stats" : "isWin=0 +stats"));
    CHECK(!isOn(duelHud().finalKillEffect));  // nobody has struck
  }
}

TEST_CASE("a skill aimed as far as a duel allows strikes the other wagon") {
  ModeBattle fight(arena);
  fight.holdStill();
  const Ref<SiegeCar> car = fight.manager().units.theirs.car();
  const auto dwarf = std::ranges::find_if(duelHud().attackInfos, [](const InGameUIManager::AttackButtonInfo& button) {
    return button.character && Trace::nameOf(*button.character) == "dwarvish-fighter";
  });
  // Has to stop the case here, since the next lines dereference the iterator.
  REQUIRE(dwarf != duelHud().attackInfos.end());
  REQUIRE(fight.until([&] { return dwarf->touchButton->object().active(); }, 30));
  const float before = car->currentLifePoints();
  fight.play("click " + dwarf->root->name + "/button");
  // The button begins the aiming, and this tap gives the place to strike.
  fight.play("tap 1270 400");
  fight.run(2);
  CHECK(car->currentLifePoints() < before);
}

TEST_CASE("heroes at the very back of a wagon can strike the other wagon, too") {
  ModeBattle fight(arena);
  // ModeBattle has already begun a fight with its usual heroes, so that one is closed before
  // another line-up can begin. The zeros below are empty places, which puts the two heroes in the
  // fifth and sixth.
  GameInfo::CloseBattleScene(true);
  fight.run(0.2);
  fight.begin({.heroes = "0,0,0,0,1003,1010", .launch = arena});
  fight.run(8);
  for (const char* thrower : {"master-bowman", "heavy-infantryman"}) {
    CAPTURE(thrower);
    // Makes sure that the thrower really stands at the back; otherwise the hit below would prove
    // nothing about the range.
    CHECK(fight.unit(thrower)->position().x < -4.5f);
    CHECK(fight.trace->count(std::string(thrower) + " hits SiegeCar") > 0);
  }
}

TEST_CASE("an enemy's troops appear from behind their own wagon") {
  BattleGame fight({.stage = 405});
  // Leaves out fighters that stand on a wagon, so that a match is a foe on the ground.
  const auto isBefore = [](const Ref<Character>& unit) { return !isOwnSide(*unit) && !unit->isFixed() && unit->position().x < 3; };
  CHECK(fight.until([&] { return std::ranges::any_of(fight.manager().units.all, isBefore); }, 12));
}

TEST_CASE("in the super arena the next wagon brings its crew, and only the last wagon decides") {
  ModeBattle fight(superArena);
  fight.run(1);
  fight.shot("modes_super");
  CHECK(fight.restsWhileAway());
  const Ref<SiegeCar> first = fight.manager().units.mine.car();
  // Counted before the wagon falls, to compare with the crew that the next wagon brings.
  const size_t aboard = fight.manager().units.mine.fighters.size();
  first->DoKill(nullptr, false);
  // Half a second is enough for the crew and its button to go, but the reserve comes later, within
  // the four seconds below.
  fight.run(0.5);
  CHECK(fight.manager().units.mine.fighters.empty());
  CHECK(!isOn(duelHud().attackInfos[0].root));
  fight.run(4);
  CHECK(!fight.manager().isGameEnd);
  CHECK(!fight.manager().lastKill.doEndFixedMirror);
  CHECK(fight.manager().units.mine.fighters.size() == aboard);
  REQUIRE(duelHud().attackInfos[0].character);
  CHECK(!duelHud().attackInfos[0].character->IsDied);
  CHECK(!duelHud().attackInfos[0].character->isStopAi());
  // Sets the clock ahead instead of playing two minutes; the buff is expected within the next
  // second.
  fight.manager().clock.GameRunTime = 121;
  fight.run(1);
  CHECK(hasBuff(duelHud().attackInfos[0].character, 90001));
  fight.shot("modes_super_second");
  CHECK(fight.reportAfter("won") == "SuperSport.endFight win=1 +stats");
  // The list keeps fallen wagons, so 2 shows that the enemy's reserve came out before the fight
  // was decided.
  CHECK(fight.manager().units.theirs.cars.size() == 2);
  fight.answer(R"({"sSportEndFight": {"point": 1240, "pointC": 18}})");
  fight.shot("modes_super_won");

  fight.next(superArena);
  CHECK(fight.reportAfter("lost") == "SuperSport.endFight win=0 +stats");

  fight.next(superArena);  // a damaged wagon with one in reserve beats a whole one without
  // Taken before the kill, because car() may give the reserve wagon afterwards. The text must
  // appear before that wagon replaces the fallen one.
  const std::string fallen = lifeText(0, fight.manager().units.theirs.car()->LifePoints());
  fight.manager().units.theirs.car()->DoKill(nullptr, false);
  CHECK(fight.until([&] { return duelHud().enemyInfoBig[0].hpText->text == fallen; }, 2));
  // The player now has a wagon at 80% and a whole one in reserve, against a single whole wagon.
  fight.wound(fight.manager().units.mine.car(), .8f);
  fight.run(4);
  CHECK(fight.reportAtTimeOut() == "SuperSport.endFight win=1 +stats");
}

TEST_CASE("the fight for a mount has no time limit, and its life bars show the sums of the line-ups") {
  ModeBattle fight(forAMount);
  fight.run(3);
  const LifeSum own = LifeSum::of(fight.manager().units.mine.fighters);
  // The sum must differ from the wagon's own life, or the next check couldn't tell which of them
  // the bar shows.
  CHECK(own.full > fight.manager().units.mine.car()->LifePoints());
  CHECK(duelHud().roleInfoBig[0].hpText->text == lifeText(own.current, own.full));
  CHECK(fight.manager().clock.GameTimeRemaining() == -1);
  fight.shot("modes_pets");
  CHECK(fight.reportAfter("won") == R"(Ride.endfight ouid="7" win=1 +stats)");
  fight.next(forAMount);
  const Characters troop = callTroop();
  CHECK(troop[0]->FightRoleVo() == troop[1]->FightRoleVo());
  CHECK(fight.reportAfter("lost") == R"(Ride.endfight ouid="7" win=0 +stats)");
}

TEST_CASE("a reserve wagon with an entry move can't be hurt until it is in place") {
  ModeBattle fight(superArena);
  const auto lendMove = [](const Message& told) {  // the game's own wagons have no entry move
    if (const Ref<SiegeCar> car = told.data.as<SpawnItemMessage>()->gameObject->get<SiegeCar>()) car->SetMoveToVictory();
  };
  // Registered before the first wagon falls, so that it hears the reserve being spawned. Other
  // spawned objects have no SiegeCar and are passed over.
  messages.add("m_0", {&fight.manager(), lendMove});
  fight.manager().units.mine.car()->DoKill(nullptr, false);
  REQUIRE(fight.until([&] { return fight.manager().units.mine.cars.size() == 2; }, 10));
  const Ref<SiegeCar> second = fight.manager().units.mine.cars[1];
  const auto isSeenInPlace = [&] { return std::abs(second->station(11)->position().x - second->position().x) < 3; };
  CHECK_FALSE(isSeenInPlace());
  // Protection and the hold on the mirror must begin together, and the next line expects both to
  // end.
  CHECK(fight.until([&] { return second->IsInvincable() && FixedMirrorManager::I()->isOwner(&second->object()); }, 2));
  CHECK(fight.until([&] { return !second->IsInvincable() && FixedMirrorManager::I()->isFreeFor(nullptr); }, 6));
  CHECK(isSeenInPlace());
  CHECK(!duelHud().attackInfos[0].character->isStopAi());
  CHECK(fight.reportAfter("won") == "SuperSport.endFight win=1 +stats");
}
