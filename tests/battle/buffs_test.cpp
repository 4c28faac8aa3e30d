/*
 * Checks what the kinds of buffs do to the units of a small staged fight, and the rules by which
 * buffs are refused, stacked and ended. A Skirmish sets up six units with round numbers; give
 * hands one of them a buff, steps lets time pass, and loss or lifeAfter reads the outcome. The
 * first test walks through a table with at least one case per kind, and the others take up single
 * rules. Time is counted in steps, 30 to a second, so 31 steps are just over a second.
 */
#include <set>

#include "battle/buffs/Buff_Produce.h"
#include "battle/buffs/passives.h"
#include "battle/hits/HitStageObjectInfo.h"
#include "battle/hits/IHit.h"
#include "battle/hits/damage.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/units/SiegeCar.h"
#include "battle/units/kinds.h"
#include "data/heroes/HeroTables.h"
#include "engine/world/skeleton.h"
#include "spare/battle/passives.h"
#include "spare/battle/unlisted.h"
#include "tests/battle/duel.h"

namespace {

// A hero, a mate, a summoned unit and their wagon against two foes. All have 100 attack, and 500 of 1000 life.
struct Skirmish : Duel {
  using Unit = Ref<Character>;
  const Ref<InGameManager_Base> manager = InGameManager_Base::CreateInstance(false);
  Unit hero = ally("master-bowman", -2), mate = ally("Male", -3), summon = ally("risen", -1), car = ally("SiegeCar_1", -6);
  Unit goblin = foe("goblin-spearman", 2), orc = foe("orcish-grunt", 4);

  Skirmish() {
    open("battle/ai");
    open("battle/trees");
    manager->enable(false);  // the manager is only needed for its lists
    manager->units.mine.fighters = {car, hero, mate};
    manager->units.mine.called = {summon};
    manager->units.mine.cars = {cast<SiegeCar>(car)};
    hero->FightRoleVo()->base_property(HeroTables::ListBaseAll.find(1002));
    hero->FightRoleVo()->pos = 11;
    hero->FightRoleVo()->property.hp = 1000;
    hero->characterInfo->job = Job::Archer;
    car->FightRoleVo()->isSiege = true;
    car->SetTag(StageObjectTag::SiegeCar, true);
    summon->SetTag(StageObjectTag::Summon, true);
    // Half of the full life leaves room to see healing as well as damage, and a plain blow of 200
    // doesn't kill.
    for (const Unit& unit : {hero, mate, summon, car, goblin, orc}) unit->currentLifePoints(500);
    steps(2);
  }

  // Gives a buff from the game's tables, cast by the hero, with a chance of 100 %.
  Ref<BaseBuff> give(const Unit& bearer, int row) {
    const Ref<User_skill_buff> buff = make<User_skill_buff>(1, row);
    buff->ratio = 100;
    buff->callerCD = 10;
    return bearer->buff->AddBuff(hero, 1, SourceType::Skill, buff);
  }
  Ref<BaseBuff> give(const Unit& bearer, int kind, std::string_view values, BuffDataInfo data = {}) {
    data.id = kind;
    data.trigger = 1;
    data.probability = 100;
    data.value = Json::parse(values);
    // A duration of 0 counts as not given and becomes 5 seconds. A negative one passes unchanged,
    // which the test of wounds without a duration needs.
    if (!data.duration) data.duration = 5;
    return bearer->buff->AddBuff(hero, 1, SourceType::Skill, data, nullptr);
  }

  // An attack of twice the attacker's strength.
  static Ref<Hit> attack(const Unit& attacker, std::string_view fields = "{}") {
    // Points multiplies the attack, so 2 with an attack of 100 makes a blow of 200. fields is laid
    // over this and keeps what it doesn't name: a damagePercentage of 0.5 alone still finds the 2,
    // and the blow becomes 100.
    const Ref<Hit> hit = makeFrom<Hit>(Json::parse(R"({"damageValue": {"damageType": "Points", "damageOnHit": 2}})"));
    fill(*hit, Json::parse(fields));
    hit->owner = attacker;
    hit->hitGameObjectInfo = make<HitStageObjectInfo>();
    hit->currentMoveInfo = make<MoveInfo>();
    hit->currentMoveInfo->fightRoleVo = attacker->FightRoleVo();
    hit->currentMoveInfo->skillData = make<SkillData>(make<User_skill>(1, 0, 200011, 1));
    hit->currentMoveInfo->skillData->us->Data(1);
    return hit;
  }
  // Strikes once and returns the life it took, 200 if no buff interferes and 0 if ValidateHit
  // refuses the hit. The blow also sets off buffs, so some cases call this only for that and read
  // something else afterwards.
  static float loss(const Unit& attacker, const Unit& target) {
    const float before = target->currentLifePoints();
    const Ref<Hit> hit = attack(attacker);
    if (target->ValidateHit(hit)) target->GetHit(attacker, {hit, 10, {}});
    return before - target->currentLifePoints();
  }
  static float lifeAfter(const Unit& unit, float seconds) {
    steps(toInt(seconds * 30));
    return unit->currentLifePoints();
  }
};

struct KindCase {
  int kind;
  // A pointer to a member rather than a unit, because the table exists before a Skirmish does and
  // each case builds its own.
  Skirmish::Unit Skirmish::*bearer;
  float (*look)(Skirmish&);  // returns what the buff changes, one step after it was given
  float expected;
};
// Wraps an expression in a lambda without captures, which converts to the function pointer in
// look. Commas chain actions, and the last operand is the value that is compared. Truth values
// become 1 and 0.
#define LOOK(...) [](Skirmish& f) -> float { return __VA_ARGS__; }

// The blow takes the goblin from 500 to 300, so what is missing from 300 after 1.5 seconds is the
// bleeding alone.
float bledAfterAHit(Skirmish& f) {
  f.loss(f.hero, f.goblin);
  return 300 - f.lifeAfter(f.goblin, 1.5f);
}

// Some cases fold two facts into one number. For 1016 the attack counts only if the goblin has
// become a friend, 1 * 120. For 1025 the full life, 1000 + 200, and the current life, 500 + 200,
// are added up, while 2210 scales both by 1.16, to 1160 and 580. Four plain blows cost 800, so
// 2213 spares 660 of them. The expected numbers rest on the game's own rows and change with them.
const KindCase kindCases[] = {
    {1000, &Skirmish::summon, LOOK(f.summon->FightRoleVo()->SetLifeTime(1), f.steps(32), f.summon->IsDied), true},
    {1001, &Skirmish::goblin, LOOK(f.goblin->buff->isFreeze), true},
    {1002, &Skirmish::goblin, LOOK(f.goblin->currentRunForwardSpeed()), 1.3f},
    {1003, &Skirmish::goblin, LOOK(f.goblin->buff->isChaos), true},
    {1004, &Skirmish::goblin, LOOK(f.lifeAfter(f.goblin, 6)), 500 - 82},
    {1005, &Skirmish::hero, LOOK(f.lifeAfter(f.hero, 2.5f)), 540},
    {1006, &Skirmish::hero, LOOK(f.car->currentLifePoints()), 580},
    {1007, &Skirmish::hero, LOOK(f.summon->currentLifePoints()), 750},
    {1008, &Skirmish::hero, LOOK(f.lifeAfter(f.hero, 1)), 650},
    {1009, &Skirmish::goblin, LOOK(f.goblin->buff->ExistsBuff(1009)), true},
    {1010, &Skirmish::goblin, LOOK(f.goblin->buff->isFreeze), true},
    {1011, &Skirmish::hero, LOOK(f.loss(f.goblin, f.summon)), 0},
    {1012, &Skirmish::hero, LOOK(f.loss(f.goblin, f.car)), 0},
    {1012, &Skirmish::goblin, LOOK(f.loss(f.goblin, f.car) > 0), true},  // it protects the wagon of the bearer's own side
    {1013, &Skirmish::summon, LOOK(f.goblin->SetPosition({0, 0, 0}), f.steps(60), f.summon->DoKill(nullptr), f.lifeAfter(f.goblin, 0.8f)),
     460},
    {1014, &Skirmish::mate, LOOK(f.hero->buff->critRate.flat - f.mate->buff->critRate.flat), 0.1f},
    {1015, &Skirmish::goblin, LOOK(f.goblin->buff->canNormalAttack + f.goblin->currentRunForwardSpeed()), 1},
    {1016, &Skirmish::goblin, LOOK(f.goblin->IsTag(StageObjectTag::Friend) * f.goblin->currentAttack()), 120},
    {1017, &Skirmish::hero, LOOK(f.loss(f.mate, f.goblin) - f.loss(f.orc, f.mate)), 31},
    {1018, &Skirmish::hero, LOOK(f.hero->buff->critRate.flat + f.hero->buff->critHurt.multiply), 0.35f},
    {1019, &Skirmish::goblin, LOOK(f.loss(f.hero, f.goblin)), 170},
    {1020, &Skirmish::hero, LOOK(f.loss(f.hero, f.goblin)), 255},
    {1021, &Skirmish::hero, LOOK(f.loss(f.hero, f.goblin)), 300},
    {1022, &Skirmish::goblin, LOOK(f.loss(f.hero, f.goblin), f.hero->buff->critRate.flatTemp), 0.3f},
    {1023, &Skirmish::hero, LOOK(f.mate->buff->cd.multiply), -0.2f},
    {1025, &Skirmish::hero, LOOK(f.hero->LifePoints() + f.hero->currentLifePoints()), 1200 + 700},
    {1026, &Skirmish::hero, LOOK(f.car->currentLifePoints()), 1100},
    {1027, &Skirmish::goblin, LOOK(f.lifeAfter(f.goblin, 2) * f.goblin->buff->ExistsBuff(1027)), 500},
    {1028, &Skirmish::hero, LOOK(f.lifeAfter(f.hero, 7)), 650},
    {1033, &Skirmish::hero, LOOK(f.loss(f.goblin, f.summon)), 0},
    {1034, &Skirmish::goblin, LOOK(f.goblin->IsDied), true},
    {1035, &Skirmish::hero, LOOK(f.loss(f.hero, f.goblin), f.hero->currentLifePoints()), 540},
    {1038, &Skirmish::hero, LOOK(f.hero->currentRunForwardSpeed()), 2.6f},
    {1039, &Skirmish::hero, LOOK(f.hero->FightRoleVo()->property.crit = 1, f.loss(f.hero, f.goblin)), 400},
    {1040, &Skirmish::hero, LOOK(f.hero->buff->breakArmor), true},
    {1041, &Skirmish::summon, LOOK(f.summon->currentAttack() + f.summon->LifePoints()), 120 + 1200},
    {1042, &Skirmish::hero, LOOK(f.hero->buff->attackDis.multiply + f.hero->buff->skillDis.multiply), 0.5f},
    {1043, &Skirmish::hero, LOOK(f.loss(f.goblin, f.hero), f.goblin->currentLifePoints()), 460},
    {1044, &Skirmish::hero, LOOK(f.hero->buff->magicImmunity && !f.hero->buff->physicalImmunity), true},
    {2201, &Skirmish::hero, LOOK(f.steps(30), f.manager->units.mine.summoned.size() * f.manager->units.mine.summoned.at(1)->LifePoints()),
     2 * 500},
    {2202, &Skirmish::hero, LOOK(f.hero->buff->cd.multiply), -0.15f},
    {2205, &Skirmish::hero, LOOK(f.loss(f.hero, f.goblin)), 222},
    {2209, &Skirmish::summon, LOOK(f.steps(240), f.summon->IsDied ? 0 : (f.steps(70), f.summon->IsDied)), true},
    {2210, &Skirmish::hero, LOOK(f.hero->LifePoints() + f.hero->currentLifePoints()), 1160 + 580},
    {2211, &Skirmish::hero, LOOK(f.loss(f.mate, f.goblin)), 210},
    {2212, &Skirmish::hero, LOOK(f.mate->SetMove("Attack1"), f.steps(3), f.mate->buff->critRate.flat - f.hero->buff->critRate.flat), 0.1f},
    {2213, &Skirmish::hero, LOOK(f.loss(f.orc, f.car) + f.loss(f.orc, f.car) + f.loss(f.orc, f.car) + f.loss(f.orc, f.car)), 800 - 660},
    {2214, &Skirmish::hero, LOOK(f.car->currentLifePoints()), 700},
    {2214, &Skirmish::goblin, LOOK(f.car->currentLifePoints()), 500},
    {2215, &Skirmish::hero, LOOK(f.give(f.mate, 2215), f.steps(1), f.hero->buff->critRate.flat - f.mate->buff->critRate.flat), 0.2f},
    {2216, &Skirmish::hero, LOOK(f.loss(f.mate, f.goblin)), 216},
    {2217, &Skirmish::goblin, LOOK(f.loss(f.goblin, f.summon) - f.loss(f.goblin, f.hero)), 80},
    {2218, &Skirmish::hero, LOOK(f.orc->currentRunForwardSpeed() + f.mate->currentRunForwardSpeed()), 1.7f + 2},
    {2219, &Skirmish::hero, LOOK(f.loss(f.hero, f.goblin)), 320},
    {6061, &Skirmish::goblin, bledAfterAHit, 2 * 30},
    {6062, &Skirmish::goblin, bledAfterAHit, 2 * 30},
    {6063, &Skirmish::goblin, bledAfterAHit, 2 * 30},
    {20018, &Skirmish::goblin, LOOK(f.goblin->buff->canMovement), false},
};
#undef LOOK

}  // namespace

TEST_CASE("every kind of buff does what its row says") {
  std::set<int> seen;
  for (const KindCase& each : kindCases) {
    CAPTURE(each.kind);
    Skirmish field;
    // Long enough that the summoned unit doesn't expire in the middle of a case. The case of 1000
    // sets the span to 1 second itself.
    field.summon->FightRoleVo()->SetLifeTime(60);
    REQUIRE(field.give(field.*each.bearer, each.kind));
    field.steps(1);
    CHECK(each.look(field) == doctest::Approx(each.expected));
    seen.insert(each.kind);
  }
  // The set is sorted and free of duplicates, so this fails as soon as Buff_Produce lists a kind
  // that has no case, or drops one that has.
  CHECK(std::vector(seen.begin(), seen.end()) == Buff_Produce::kinds());
}

TEST_CASE_FIXTURE(Skirmish, "cooldown, chance, immunity and the target's kind can refuse a buff") {
  // The cooldown of 1 second is 30 steps: the same buff is refused after 28 and accepted after 31.
  CHECK(give(hero, 1020, "{}", {.sId = 7, .cd = 1}));
  steps(28);
  CHECK(!give(hero, 1020, "{}", {.sId = 7, .cd = 1}));
  steps(3);
  CHECK(give(hero, 1020, "{}", {.sId = 7, .cd = 1}));

  const Ref<User_skill_buff> hopeless = make<User_skill_buff>(1, 1002);
  hopeless->ratio = 0;
  CHECK(!goblin->buff->AddBuff(hero, 1, SourceType::Hit, hopeless));

  // The entry "0" covers 1002, whose own number isn't listed, but not 1038. The other entry names
  // a kind directly.
  goblin->buff->immunity = {"0", "1020"};
  CHECK(!give(goblin, 1002));
  CHECK(!give(goblin, 1020));
  CHECK(give(goblin, 1038));

  for (const int hold : {1001, 1002, 1003, 1004, 1010, 1015, 1016, 20018}) CHECK(!give(car, hold));
  CHECK(!give(hero, 1041));
  // Buff_Produce doesn't list 1024, so its number alone yields no buff. Code has to make the
  // object, as a later test does.
  CHECK(!give(hero, 1024, "{}"));
  CHECK(!give(hero, 1020, R"({"petUpgrade": 2})"));
  // A longer id finds its kind by the leading digits, here 20018.
  CHECK(give(hero, 200181, "{}")->id1() == 20018);
}

TEST_CASE_FIXTURE(Skirmish, "buffs add up or replace each other, and leave nothing behind") {
  const Ref<BaseBuff> slow = give(goblin, 1002);
  steps(1);
  const Ref<SceneObject> effect = slow->currentUpdateEffect;
  CHECK(effect->active());
  give(goblin, 1002);
  give(goblin, 1002, R"({"speedM": 15})", {.duration = 1});
  steps(1);
  // The second buff from the same row replaces the first, while the one with other values adds to
  // it: 2 * (1 - 0.35 - 0.15) = 1.
  CHECK(goblin->currentRunForwardSpeed() == doctest::Approx(1));
  steps(95);
  CHECK(goblin->currentRunForwardSpeed() == 2);
  CHECK(goblin->buff->buffs.empty());
  CHECK(goblin->object().allBelow<EffectController>().empty());
}

TEST_CASE_FIXTURE(Skirmish, "a buff that protects the wagon is shown on the wagon") {
  for (const int guard : {1012, 2213}) {
    const Ref<BaseBuff> buff = give(hero, guard);
    steps(1);
    CHECK(buff->currentUpdateEffect->getAbove<Character>() == car);
  }
}

TEST_CASE_FIXTURE(Skirmish, "a life span that is given again starts over, and doesn't kill") {
  summon->FightRoleVo()->SetLifeTime(2);
  const Ref<BaseBuff> span = give(summon, 1000);
  steps(45);
  // The 90 steps in all exceed the span of 60, so the unit lives only because this call restarts
  // the buff it already has. It returns that same object and adds no second entry.
  CHECK(give(summon, 1000) == span);
  steps(45);
  CHECK(summon->buff->buffs.size() == 1);
  CHECK(!summon->IsDied);
}

TEST_CASE_FIXTURE(Skirmish, "an aura also reaches units that arrive later, and takes its buffs back when it ends") {
  const Ref<BaseBuff> aura = give(hero, 2218);
  const Unit late = foe("bandit", 6), helper = ally("bandit", -4);
  // This announcement is what lets the aura reach the newcomers. The helper stands on the hero's
  // side and so isn't slowed.
  for (const Unit& unit : {late, helper}) BuffManager::I()->OnBattleStageObjCreate(unit);
  CHECK(late->buff->ExistsBuff(1002));
  CHECK(!helper->buff->ExistsBuff(1002));
  hero->buff->RemoveBuff(SourceType::Skill);
  for (const Unit& unit : {late, goblin, orc}) CHECK(unit->buff->buffs.empty());
}

TEST_CASE_FIXTURE(Skirmish, "a charmed fighter returns to the old side when the last charm ends") {
  give(goblin, 1016, "{}", {.duration = 1});
  give(goblin, 1016, "{}", {.duration = 2});
  // After 1.5 seconds the first charm is over and the second still holds, so the end of one charm
  // mustn't restore the side. After 65 steps, about 2.2 seconds, both are gone.
  steps(45);
  CHECK(goblin->stageObjectTag() == StageObjectTag::Friend);
  steps(20);
  CHECK(goblin->stageObjectTag() == StageObjectTag::Opponent);
  CHECK(!goblin->buff->isCharm);
}

TEST_CASE_FIXTURE(Skirmish, "a charmed fighter counts for the old side in death, even if the fatal blow did the charming") {
  std::string fallen;
  messages.add(ConstUtility::MESSAGECHARACTERDIED, ear.get(), [&](const Message& told) {
    // The tag is read while the message is delivered, so the old side has to be back by then.
    const Unit unit = cast<Character>(told.data.as<CharacterDiedEveneMessage>()->died);
    fallen += unit->IsTag(StageObjectTag::Opponent) ? "foe " : "friend ";
  });
  give(goblin, 1016, "{}");
  CHECK(goblin->IsTag(StageObjectTag::Friend));
  goblin->DoKill(hero);
  // The orc has no life left when the charm arrives, as if one blow had done both.
  orc->currentLifePoints(0);
  give(orc, 1016, "{}");
  orc->DoKill(hero);
  steps(5);
  CHECK(fallen == "foe foe ");
}

TEST_CASE_FIXTURE(Skirmish, "a hexed fighter is an animal until the hex ends") {
  const auto looks = [&] {
    // Joins the art of the skeletons that are running. A result with a single name thus proves
    // that the animal is shown and also that the orc's own skeleton has stopped.
    std::string all;
    for (const Ref<Skeleton>& each : orc->object().allBelow<Skeleton>()) all += each->running() ? each->art : "";
    return all;
  };
  give(orc, 1015);
  CHECK(!give(orc, 1015));
  for (const auto& [unit, row] : {std::pair(hero, 1020), {mate, 1044}, {summon, 2001801}, {goblin, 1001}, {goblin, 1013}}) give(unit, row);
  steps(20);
  shot();  // asks for the pictures
  stage.own.pictures.finish();
  shot("buffs");
  CHECK(looks() == "piglet");
  steps(105);
  CHECK(looks() == "orcish-grunt");
  CHECK(orc->buff->canUseSkill);

  orc->SetTag(StageObjectTag::Floor, true);  // troops that belong to the ground are immune
  give(orc, 1015);
  CHECK(looks() == "orcish-grunt");
}

TEST_CASE_FIXTURE(Skirmish, "a passive buff keeps its cooldown, and ignores excluded hits") {
  give(hero, 2219, R"({"hurtAll": 10, "hurt": 5})", {.cd = 1});
  // The bonus adds 10 to a blow of 200. The second blow falls within the cooldown of 1 second and
  // gets none; 31 steps later it is ready again.
  CHECK(loss(hero, goblin) == 210);
  CHECK(loss(hero, goblin) == 200);
  steps(31);
  CHECK(loss(hero, orc) == 210);
  give(mate, 2219, R"({"hurtAll": 10, "excludeTypes": [0, 3]})");
  CHECK(loss(mate, orc) == 200);
}

TEST_CASE_FIXTURE(Skirmish, "a buff's conditions choose among the units of a side") {
  mate->FightRoleVo()->pos = 22;
  // A number and a text are read differently: 1 picks the hero at 11 but not the mate at 22, while
  // "1,2" lists whole positions and matches neither. An unreadable entry such as a is passed over.
  // The order of the units counts in the comparison, and the wagon comes last although it is first
  // in fighters.
  const std::pair<const char*, BaseBuff::Units> cases[] = {
      {"{}", {hero, mate, summon, car}}, {R"({"pos": 1})", {hero}},     {R"({"pos": "22,a"})", {mate}}, {R"({"pos": "1,2"})", {}},
      {R"({"career": 2})", {hero}},      {R"({"career": -1})", {mate}}, {R"({"career": 5})", {summon}}, {R"({"atkType": 9})", {}}};
  for (const auto& each : cases) {
    INFO(std::string(each.first));
    CHECK(give(mate, 1009, each.first)->AllFriendTargetCondition() == each.second);
  }
}

TEST_CASE_FIXTURE(Skirmish, "regeneration heals the wounded within its reach") {
  // The hero stands at -2, so the mate at -3 and the summoned unit at -1 are 1 away and within
  // reach, but the wagon at -6 is 4 away. The bearer doesn't heal itself. With a spacing of 10,
  // two steps see one round of healing.
  give(hero, 1028, R"({"target": 6, "dis": 1.5, "hp": 50})", {.spacing = 10});
  steps(2);
  CHECK(std::array{mate->currentLifePoints(), summon->currentLifePoints()} == std::array{550.f, 550.f});
  CHECK(std::array{hero->currentLifePoints(), car->currentLifePoints(), goblin->currentLifePoints()} == std::array{500.f, 500.f, 500.f});
}

TEST_CASE_FIXTURE(Skirmish, "wounds without a duration take no life") {
  give(goblin, 1004, R"({"pid": 1002, "atk": 50})", {.duration = -1});
  give(goblin, 2209, "{}");
  CHECK(lifeAfter(goblin, 2) == 500);
}

TEST_CASE_FIXTURE(Skirmish, "a wound keeps the strength of its caster, even if others add buffs") {
  const auto grown = make<FightDataVo>();
  grown->eid = 1019;
  grown->phase = 3;
  const Ref<BaseBuff> wound = goblin->buff->AddBuff(hero, 1, SourceType::Hit, make<User_skill_buff>(1, 6061), grown);
  const float poisoning = wound->number("poisoning");
  // number() includes the growth from the record of the caster, so it exceeds the raw value in
  // valueDict. The buff given next comes without that record and mustn't cause the wound to be
  // worked out anew.
  CHECK(poisoning > as<float>(wound->valueDict["poisoning"]));
  give(goblin, 1002);
  CHECK(wound->number("poisoning") == poisoning);
}

TEST_CASE_FIXTURE(Skirmish, "life stolen for a wagon heals it, and is shown only over its own crew, or on foot over the hero") {
  BaseBuff::Units healed;
  messages.add(ConstUtility::MESSAGEHITINFO, ear.get(), [&](const Message& told) {
    const auto number = told.data.as<HitInfoMessage>();
    if (number->numberType == HurtNumberType::addHp) healed.push_back(cast<Character>(number->hurtObj));
  });
  const Unit theirCar = foe("SiegeCar_1", 6);
  manager->units.theirs.fighters = {theirCar, orc};
  manager->units.theirs.cars = {cast<SiegeCar>(theirCar)};
  for (const Unit& thief : {hero, orc}) give(thief, 1035, R"({"bloodsucking": 20, "toCar": 1})");
  loss(hero, goblin);
  loss(orc, mate);
  CHECK(healed == BaseBuff::Units{hero, orc});
  // The hero is no longer among the fighters, so this theft heals the wagon without showing a
  // number. Each theft is 20 % of 200, and two of them make 500 + 40 + 40 = 580.
  manager->units.mine.fighters = {car};
  loss(hero, orc);
  CHECK(healed.size() == 2);
  CHECK(car->currentLifePoints() == 580);

  manager->units.mine.cars.clear();
  manager->player = cast<Player>(mate);  // on foot, this hero gets the healing
  loss(hero, goblin);
  CHECK(healed.back() == mate);
}

TEST_CASE_FIXTURE(Skirmish, "buff kinds without a table row work when code adds them") {
  const auto handOver = [](const Unit& bearer, const Ref<BaseBuff>& buff, float duration, std::string_view values) {
    buff->probability = 100;
    buff->duration = duration;
    buff->valueDict = Json::parse(values);
    bearer->buff->AddBuff(buff, 1, 0);
  };
  handOver(goblin, make<Buff_1024>(), 0, R"({"all": 1, "SummontimeM": -50})");
  handOver(mate, make<Buff_ExistsMove>(), 9, R"({"existsMove": "Attack1", "buffId": 1038, "speed": 1})");
  mate->SetMove("Attack1");
  steps(5);
  // The goblin bears the buff, yet it halves the span of a summoned unit on the other side. The
  // value -50 is a percentage and is kept as -0.5.
  CHECK(summon->buff->lifeTime.multiply == -0.5f);
  CHECK(mate->buff->moveSpeed.flat == 1);
}

TEST_CASE_FIXTURE(Skirmish, "shields are used up before life, the shortest first") {
  hero->buff->AddHPAdd(1, 100, 5, 10);
  hero->buff->AddHPAdd(2, 50, 7, 10);
  hero->buff->AddHPAdd(3, 30, 1, 3);
  // The last two arguments of the calls above differ by 5, 3 and 2, and the smallest difference is
  // used up first: 60 takes all 30 of shield 3, then 30 of the 50 of shield 2. What is left of the
  // shields counts as life, 500 + 20 + 100 = 620.
  hero->buff->DoUpdateHpAdd(-60);
  CHECK(std::array{hero->buff->GetHpAdd(3)->hp, hero->buff->GetHpAdd(2)->hp, hero->buff->GetHpAdd(1)->hp} == std::array{0.f, 20.f, 100.f});
  CHECK(hero->currentLifePoints() == 620);
  // The mate has 500 of 1000, so only 500 of the 900 fit, and the result is the amount really
  // added.
  CHECK(BuffController::ChangeLifePoint(hero, mate, 1, 900) == 500);
}

TEST_CASE_FIXTURE(Skirmish, "damage depends on its kind, criticals, resistance and careers") {
  // An ordinary blow is 200 * damagePercentage, * 1.5 if critical, * (1 - resistance) and not
  // below 0. marker is what resistance took: from 200 to 100 gives -100. FixedValue ignores
  // criticals and resistance. totalHits divides only hitRecover, which is cut towards zero, 10 / 3
  // = 3 and -7 / 2 = -3, and a totalHits of 0 has to work as well.
  const struct {
    const char* hit;
    bool crit;
    float resistance, damage, marker;
    int hitRecover;
  } cases[] = {
      {R"({"damageValue": {"damageType": "Percentage", "damageOnHit": 10, "damagePercentage": 3}})", true, 0.5f, 100, 0, 0},
      {R"({"damageValue": {"damageType": "FixedValue", "damageOnHit": 250}})", true, 0.5f, 250, 0, 0},
      {R"({"totalHits": 3, "damageValue": {"hitRecoverOnHit": 10, "damagePercentage": 0.5}})", false, 0, 100, 0, 3},
      {R"({"totalHits": 0})", true, 0, 300, 0, 0},
      {R"({"totalHits": 2, "damageValue": {"hitRecoverOnHit": -7}})", false, 0.5f, 100, -100, -3},
      {"{}", false, 1.5f, 0, -200, -1},
  };
  for (const auto& each : cases) {
    INFO(std::string(each.hit));
    Stats& stats = goblin->FightRoleVo()->property;
    stats.pResis = stats.mResis = stats.block = each.resistance;
    const DamageResult result = BattleUtility::CalculateTheDamage(*attack(hero, each.hit), *goblin, each.crit);
    CHECK(std::tuple(result.damage, result.typeHurtAdd, result.hitRecover) == std::tuple(each.damage, each.marker, each.hitRecover));
  }

  hero->buff->atk.flat = 50;  // a skill uses the hero's plain attack, a move without a skill the current one
  // The orc is the target from here on, as the goblin keeps the resistance of 1.5 from the last
  // case.
  const Ref<Hit> hit = attack(hero);
  const Kept lookup{BattleUtility::CareerRestraint};
  BattleUtility::CareerRestraint = [](int, int, int, int) { return 1.5f; };
  CHECK(BattleUtility::CalculateTheDamage(*hit, *orc, false).typeHurtAdd == 1);
  // However low critHurt is, a tenth of the blow remains: 100 * 2 * 1.5 for the career * 0.1 = 30.
  // Without a skill neither career nor critical counts, and the attack is 150: 150 * 2 = 300.
  hero->buff->critHurt.flat = -9;
  CHECK(BattleUtility::CalculateTheDamage(*hit, *orc, true).damage == doctest::Approx(30));
  hit->currentMoveInfo->skillData = nullptr;
  CHECK(BattleUtility::CalculateTheDamage(*hit, *orc, true).damage == 300);
}

TEST_CASE_FIXTURE(Skirmish, "life stays a finite number through a storm of random buffs, blows and deaths") {
  const std::vector<int> kinds = Buff_Produce::kinds();
  const Unit units[] = {hero, mate, summon, car, goblin, orc};
  const auto anybody = [&] { return units[Dice::below(6)]; };
  const auto anyBuff = [&] { give(anybody(), kinds[size_t(Dice::below(int(kinds.size())))]); };
  int depth = 0;
  messages.add(ConstUtility::MESSAGEHITINFO, ear.get(), [&] {
    // A buff given during a message can hurt or heal and so cause the next message; the counter
    // stops this at the third level. One time in eight buffs are removed instead, in the midst of
    // the work that sent the message.
    if (++depth < 3) Dice::below(8) ? anyBuff() : anybody()->buff->RemoveBuff(SourceType::Skill);
    --depth;
  });
  for (int step = 0; step < 200; ++step) {
    anyBuff();
    if (step % 10 == 0) loss(anybody(), anybody());
    steps(1);
    for (const Unit& unit : units) REQUIRE(std::isfinite(unit->currentLifePoints()));
  }
  // Shows that units did die on the way, so the storm covered deaths too.
  CHECK(!heard.empty());
}
