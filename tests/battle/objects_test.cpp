/*
 * Checks how objects on the battle stage are tagged, listed, found as targets and scaled, and how
 * the records and helpers around them compute their values. The stage cases place objects with
 * stand, change them and read the answers of TagManager as strings of one-letter names, in which
 * order and repetition count. Where an effect needs time, steps moves the loop on; checks without
 * it demand that a change shows at once. The other cases feed small tables of input to fighter
 * records, siege car stations, rotations and pools.
 */
#include <doctest/doctest.h>

#include "battle/objects/BattleStageObject.h"
#include "battle/objects/FightDataVo.h"
#include "battle/objects/TagArea.h"
#include "battle/objects/TagManager.h"
#include "battle/objects/dataPools.h"
#include "battle/objects/space.h"
#include "battle/records/CharacterInfo.h"
#include "battle/units/SiegeCar.h"
#include "data/heroes/User_pet.h"
#include "engine/core/space.h"
#include "engine/io/authored.h"
#include "engine/scene/template.h"
#include "tests/tables.h"

namespace {
using Tag = StageObjectTag;
using Ask = GetTargetType;

// Puts an object on the stage. It is switched on last, so that its side, tags and position are in
// place by the time it becomes active.
Ref<BattleStageObject> stand(const std::string& name, Tag side, Vec3 at = {}, StageObjectTags secondary = {}) {
  const Ref<SceneObject> object = create(name, nullptr, false);
  const Ref<BattleStageObject> made = object->add<BattleStageObject>();
  made->mainObjTag = side;
  made->secondaryObjTags = std::move(secondary);
  made->isActivated = true;
  object->local.position = at;
  object->setActive(true);
  return made;
}

// Joins the names without a gap, in the order of the marks, so "ba" differs from "ab" and a target
// listed twice shows twice.
std::string names(const TagMarks& marks) {
  std::vector<std::string> all;
  for (const Ref<TagMark>& mark : marks) all.push_back(mark->owner->object().name);
  return join(all, "");
}
std::string listed(Tag tag) { return names(TagManager::I()->GetTargets(tag)); }

void steps(int count = 1) {
  // Aims half a step short of the goal, so that rounding in the summed time can't add or drop a
  // step. For two steps the goal is 1.5: after one step the loop goes on, after two it stops.
  for (const double until = loop.fixedTime + loop.fixedStep * (count - 0.5); loop.fixedTime < until;) loop.step(loop.fixedStep);
}
}  // namespace

TEST_CASE("an object is listed under its side and its groups for as long as it is on the stage") {
  const auto a = stand("a", Tag::Friend, {}, {Tag::Leader}), b = stand("b", Tag::Friend);
  CHECK(listed(Tag::AllNoObstacles) == "ab");
  // A secondary tag is found by IsTag on the object, but puts it in no list of its own.
  CHECK(listed(Tag::Leader) == "");

  a->SetHide(true);
  CHECK(listed(Tag::Friend) == "b");
  a->SetHide(false);
  // Hiding takes the object off the lists, and showing it appends it at the end; its secondary
  // tags survive.
  CHECK(listed(Tag::Friend) == "ba");
  CHECK(a->IsTag(Tag::Leader));

  // A change of side moves the object between the lists of both sides and into that of the
  // obstacles, while its place under All stays.
  a->stageObjectTag(Tag::OpponentObstacles);
  CHECK(listed(Tag::FriendAll) == "b");
  CHECK(listed(Tag::OpponentAll) == "a");
  CHECK(listed(Tag::AllObstacles) == "a");
  CHECK(listed(Tag::All) == "ba");
  CHECK_FALSE(a->IsTag(Tag::Friend));

  destroy(b->m_transform);
  steps();
  CHECK(listed(Tag::All) == "a");
}

TEST_CASE("clearing secondary tags removes them at once, except those to keep") {
  const auto unit = stand("a", Tag::Friend, {}, {Tag::Leader, Tag::Fly, Tag::Summon});
  unit->ClearSecondaryTag({Tag::Leader, Tag::Summon});
  CHECK_FALSE(unit->IsTag(Tag::Fly));
  // RemoveTag tells whether the tag was there: the first call finds the Summon that was kept, the
  // second finds nothing.
  CHECK(unit->m_targetController->RemoveTag(Tag::Summon));
  CHECK_FALSE(unit->m_targetController->RemoveTag(Tag::Summon));
  unit->SetTag(Tag::Fly, true);
  // A removal put off until the next step would take away the Fly that was just set again. The
  // three tags left are the side, Leader and Fly.
  steps();
  CHECK(unit->m_tags().size() == 3);
  CHECK((unit->IsTag(Tag::Friend) && unit->IsTag(Tag::Leader) && unit->IsTag(Tag::Fly)));
}

TEST_CASE("an object finds its targets by side, tags and distance") {
  // Along x the others stand at f 1, D 1, Z 2, F 5 and C 9. Z is also 50 deep, which would make it
  // the farthest if depth counted.
  const auto me = stand("m", Tag::Friend), mate = stand("f", Tag::Friend, {1, 0, 0});
  const auto far = stand("F", Tag::Opponent, {5, 0, 0}), dead = stand("D", Tag::Opponent, {1, 0, 0});
  const auto deep = stand("Z", Tag::Opponent, {2, 0, 50}), car = stand("C", Tag::Opponent, {9, 0, 0}, {Tag::SiegeCar});
  dead->IsDied = true;
  me->AddlockTarget(far);

  // An answer is two lists run together, the narrowed one and then the wide one. NoCar drops C
  // from the first part alone: FDZ, then FDZC. Without sorting, targets come in the order in which
  // they were placed, and without Target there are none.
  const std::pair<Ask, const char*> cases[] = {
      {Ask::Opponent, ""},
      {Ask::Target | Ask::Opponent | Ask::RemoveInvalidTarget, "ZFCDZFC"},  // valid targets, then all; depth doesn't count as distance
      {Ask::Target | Ask::Opponent | Ask::NoCar | Ask::NoSortDistance, "FDZFDZC"},
      {Ask::Target | Ask::Opponent | Ask::Friend | Ask::NoSelf, "ff"},
      {Ask::Target | Ask::Friend | Ask::NoSelf | Ask::Self | Ask::NoSortDistance, "fmfm"},
      {Ask::Target | Ask::Friend | Ask::Leader, ""},
      {Ask::Target | Ask::Opponent | Ask::LockTarget, "FF"},
  };
  for (const auto& [type, answer] : cases) CHECK(names(TagManager::I()->GetSpawnTargets(me->m_targetController, type)) == answer);

  // Only touched objects can be struck, so F and Z are out although they are opponents. Of the
  // three here, the mate is on the same side and D is dead, which leaves C.
  const StageObjects touched{mate, dead, car};
  const auto struck = [&] {
    return names(TagManager::I()->GetHitTargets(me->m_targetController, &touched, Ask::Opponent | Ask::Trigger | Ask::RemoveInvalidTarget));
  };
  CHECK(struck() == "C");
  mate->stageObjectTag(Tag::Opponent);  // in the same frame, so the cached answer must be dropped
  CHECK(struck() == "fC");
  // The car is now in an area that the attacker isn't in, and so is out of its reach.
  car->m_targetController->area = {3};
  CHECK(struck() == "f");
}

TEST_CASE("an attacker's target kinds must all fit, and a target that both flies and walks fits either") {
  const auto attacker = stand("a", Tag::Friend);
  attacker->characterInfo = make<CharacterInfo>();
  // With "1,2" a flying target is refused, because it fits just one of the kinds, while one tagged
  // FlyAndFloor fits both. The row "1,4,2" shows that a further code can let the flying target
  // through after all.
  const struct {
    const char* codes;
    StageObjectTags target;
    bool may;
  } cases[] = {{"1", {Tag::Floor}, true},         {"1", {Tag::Fly}, false},    {"1,2", {Tag::Fly}, false},
               {"1,2", {Tag::FlyAndFloor}, true}, {"1,4,2", {Tag::Fly}, true}, {"3", {Tag::FlyAndFloor}, false}};
  for (const auto& [codes, target, may] : cases) {
    // A new record for each row, so that no target kinds remain from the one before.
    attacker->FightRoleVo(make<FightDataVo>());
    attacker->FightRoleVo()->SetAtkTargetTypes(codes);
    CHECK_MESSAGE(BattleUtility::IsAttackTarget(Ref<StageObject>(attacker), stand("t", Tag::Opponent, {}, target)) == may, codes);
  }
}

TEST_CASE("an object knows the areas that it is in") {
  const auto area = [](int id, float x) {
    return build(parseYaml(format("{{tag: TagArea, position: [{1}, 0, 0], components: {{TagArea: {{m_area: {0}, layer: Area}, "
                                  "BoxCollider: {{isTrigger: true, size: [4, 4, 4]} } }",
                                  id, x)));
  };
  // The boxes are 4 wide, so they span -2 to 2, 1 to 5 and 4 to 8. The first two overlap and share
  // the id 3.
  const Ref<SceneObject> first = area(3, 0), second = area(3, 3), other = area(5, 6);
  const auto unit = stand("a", Tag::Friend);
  unit->m_targetController->targetObject->add<TagMarkTrigger>();
  const auto at = [&](float x) {
    unit->SetPosition({x, 0, 0});
    steps(2);
    return unit->area();
  };
  // The unit stands in both volumes of area 3, which must still be listed once.
  CHECK(at(1.5f) == Areas{3});
  CHECK(at(4.5f) == Areas{3, 5});  // it has left one volume of area 3, but not the other
  // Switching a volume off has to end the stay in it, though the unit hasn't moved.
  other->setActive(false);
  CHECK(at(4.5f) == Areas{3});
  CHECK(at(20) == Areas{});
}

TEST_CASE("a hit that strikes in two successive steps locks its target for other hits") {
  const auto target = stand("t", Tag::Opponent);
  const Ref<Object> holder = make<Object>(), other = make<Object>();
  // One strike alone locks nothing. The holder has to strike again in the next step, and from then
  // on the target is locked for others but not for the holder.
  target->LockHitOwner[0] = holder;
  CHECK_FALSE(target->IsLockHitOwner(other));
  target->SetHide(true);
  target->SetHide(false);  // the lock still ages only once a step
  steps();
  target->LockHitOwner[0] = holder;
  CHECK(target->IsLockHitOwner(other));
  CHECK_FALSE(target->IsLockHitOwner(holder));
  // A step without a new strike from the holder is enough to lift the lock.
  steps();
  CHECK_FALSE(target->IsLockHitOwner(other));
}

TEST_CASE("scaling twice doesn't add up, and a temporary scale has its stated size and ends") {
  const auto unit = stand("a", Tag::Friend);
  unit->scale(2);
  // The scale is set, not multiplied, so the result is 2 and not 4.
  unit->scale(2);
  CHECK(unit->object().world().scale.y == 2);
  // The temporary factor works on the present scale: 2 * 1.5 = 3. It is read after 0.3 seconds,
  // while the effect holds, and after 0.8, when the scale must be exactly 2 again.
  unit->ShowScaleEffect(1.5f, 0.5f, 0.1f, 0.1f, 1, false);
  steps(toInt(0.3 / loop.fixedStep));
  CHECK(unit->object().world().scale.y == doctest::Approx(3));
  steps(toInt(0.5 / loop.fixedStep));
  CHECK(unit->object().world().scale.y == 2);
}

TEST_CASE("a fighter's record holds life, summons and suppression") {
  // The table is opened before the records that depend on it are made. Doctest runs the case from
  // the top for each subcase, so none of them sees the changes of another.
  openTables(R"({"base_game_data": [{"id": 1, "name": "propertyCoefficient5", "data": "2,1"}]})");
  const auto record = make<FightDataVo>();
  const auto row = make<Base_Property>();
  record->base_property(row);

  SUBCASE("life is carried over from the last fight") {
    const auto hero = make<User_pet>();
    hero->Property(Stats(R"({"hp": 200, "energy": 80})"));
    // The percentage is taken of 200 life: 25 gives 50, and 150 is capped at the full 200. A text
    // that isn't a number gives full life too.
    for (const auto& [percent, life] : {std::pair("25", 50), {"150", 200}, {"", 200}, {"half", 200}}) {
      hero->hpPercent = percent;
      record->SetPro(hero);
      const auto unit = stand("a", Tag::Friend);
      const auto info = make<CharacterInfo>();
      info->buffValue = unit->buff;
      info->InitCharacterData(record->Clone());
      CHECK_MESSAGE(info->currentLifePoints() == life, percent);
    }
  }
  SUBCASE("the grade decides how many units are summoned") {
    // The steps are pairs of grade and count, and the highest grade reached decides: with 1:2,5:3,
    // grade 4 summons two and grade 5 three. Below the first step it is one, as with 3:4 at grade
    // 2. The pairs may follow the bar in summoned or stand in summonednumber.
    const std::tuple<const char*, const char*, int, int> cases[] = {{"0", "1:9", 5, 1},      {"x|1:2,5:3", "", 0, 1},
                                                                    {"x|1:2,5:3", "", 4, 2}, {"x|1:2,5:3", "", 5, 3},
                                                                    {"x", "3:4", 2, 1},      {"x", "3:4", 3, 4}};
    for (const auto& [summoned, number, grade, count] : cases) {
      row->summoned = summoned;
      row->summonednumber = number;
      record->pet_upgrade = grade;
      CHECK(record->summonnum() == count);
    }
  }
  SUBCASE("a stronger side weakens the fighter, and a weaker one strengthens only where that is allowed") {
    const auto attackAt = [&](int mine, int theirs, bool outFight) {
      // The properties are set again before each reading, so that the suppressions don't pile up.
      // Life must stay at 50 whatever happens to the attack.
      record->SetPro(Stats(R"({"pAtk": 110, "hp": 50})"));
      record->SetSuppress(mine, theirs, outFight);
      CHECK(record->property.hp == 50);
      return record->iAttack();
    };
    CHECK(attackAt(100, 100, false) == 110);
    // Even against an overwhelming side some attack is left, about 20 of 110. Being stronger
    // raises it to 200 with outFight and changes nothing without.
    CHECK(attackAt(1, 100000, false) == doctest::Approx(20).epsilon(0.001));
    CHECK(attackAt(200, 100, false) == 110);
    CHECK(attackAt(200, 100, true) == doctest::Approx(200));
  }
}

TEST_CASE("a siege car finds its stations by their names") {
  const Ref<SiegeCar> car = build(parseYaml(R"({components: {SiegeCar: {lv: 2}}, children: [{name: Level2_per1}, {name: Level10_per1},
      {name: deck, children: [{name: Level1_per2}, {name: Level1_Atk}, {name: Level1_flag}]}, {name: Level3_per1}, {name: Level_Shoot}]})"))
                                ->get<SiegeCar>();
  // The tens of the code are the level and the units the station, with 9 for Atk: 12 is
  // Level1_per2 and 19 is Level1_Atk. Zero stands for Level_Shoot. Stations are also found below
  // other children, such as deck.
  for (const auto& [code, name] : {std::pair(12, "Level1_per2"), {19, "Level1_Atk"}, {21, "Level2_per1"}, {0, "Level_Shoot"}})
    CHECK(car->station(code)->name == name);
  // The four above and no more: for a car with lv 2, neither Level3_per1 nor Level10_per1 counts,
  // and Level1_flag isn't a station.
  CHECK(car->stationPos.size() == 4);
}

TEST_CASE("a fighter turns towards a direction as the camera sees it") {
  const Ref<SceneObject> walker = create("walker");
  // Brings the angle into the range from -180 to 180, so that a turn to the left reads -90 and not
  // 270.
  const auto yaw = [](Quat turn) { return std::remainder(turn.euler().y, 360.f); };
  CHECK(yaw(BattleUtility::CalculateMoveRotate(walker, -space::right, {}, 180, false)) == doctest::Approx(-90));
  // With the last argument true the turn is limited to 180 degrees a second, so one step covers
  // just a part of the way; with false it is made at once.
  CHECK(yaw(BattleUtility::CalculateMoveRotate(walker, space::right, {}, 180, true)) == doctest::Approx(180 * loop.fixedStep));
  // A sideways part as small as 0.005 keeps the present yaw of 10. Beyond that its sign alone
  // picks the side: the larger forward part of 1 doesn't pull the result away from -90.
  CHECK(yaw(BattleUtility::GetRotation2D({}, Quat::euler({0, 10, 0}), {0.005f, 0, 1})) == doctest::Approx(10));
  CHECK(yaw(BattleUtility::GetRotation2D({}, Quat::euler({0, 10, 0}), {-0.5f, 0, 1})) == doctest::Approx(-90));
}

TEST_CASE("pools are filled with as many objects as were asked for") {
  GlobalData::I()->BattlePreLoadCount.byDefault = 10;
  const Ref<CharacterInfo> asset = make<CharacterInfo>();
  Counts<CharacterInfo> counts;
  // The count goes 4, 4, 7, 10, 14. Without isAdd the larger number stays, so 3 doesn't lower 4.
  // With it amounts add up, and 7 + 9 is cut to the limit of 10 set above, which the last row goes
  // past because limit is false.
  const std::tuple<int, bool, bool, int> asked[] = {
      {4, false, true, 4}, {3, false, true, 4}, {3, true, true, 7}, {9, true, true, 10}, {4, true, false, 14}};
  for (const auto& [amount, isAdd, limit, wanted] : asked) {
    BattleUtility::CalculatePreLoadCount(counts, asset, amount, isAdd, limit);
    CHECK(counts[asset] == wanted);
  }
  std::vector<Ref<CharacterInfo>> taken;
  AsyncUploadTimeSlice slice(60);
  const auto owner = stand("a", Tag::None);
  // Filling comes first and collects the objects in taken; the second run gives them back to the
  // pool. Both work through pointers to the locals above, which must therefore outlive them.
  owner->run(BattleUtility::AsyncPreLoadDataPool(&counts, &taken, &slice));
  owner->run(BattleUtility::AsyncResetDataPool(&taken, &slice));
  // Takes out as many as were prepared. The length must stay 14, so no further object had to be
  // made.
  for (int i = 0; i < 14; ++i) asset->Allocate();
  CHECK(asset->poolLength() == 14);
}
