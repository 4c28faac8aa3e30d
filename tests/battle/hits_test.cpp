/*
 * Checks how melee hits, triggers, weapons, missiles and pulls find their targets, and how moves
 * get their damage and follow-ups. Range sets up the ground, the managers and an attacker with a
 * move; Straw objects are the targets. Most tests describe a hit or missile in JSON, run it with
 * swing() or shoot(), step the loop and then compare blows, missiles in flight or the move's
 * reference count. Range's destructor demands an empty error log, so a test that expects an error
 * has to take it first, and then clears the shared loop, so one Range must end before the next
 * begins.
 */
#include <doctest/doctest.h>

#include "battle/hits/HitBoxesScript.h"
#include "battle/hits/HitStageObjectInfo.h"
#include "battle/hits/HitTriggerController.h"
#include "battle/hits/HitTriggerInfo.h"
#include "battle/hits/ProjectileMoveScript.h"
#include "battle/hits/PullIn.h"
#include "battle/hits/launch.h"
#include "battle/hits/moves.h"
#include "battle/hits/strike.h"
#include "battle/hits/triggers.h"
#include "battle/objects/FightDataVo.h"
#include "battle/objects/StageObject.h"
#include "battle/records/CharacterInfo.h"
#include "battle/records/MoveInfo.h"
#include "engine/core/space.h"
#include "engine/scene/template.h"
#include "framework/DelayActionManager.h"
#include "framework/TimeManager.h"
#include "stage/effects/EffectManager.h"
#include "tests/tables.h"

namespace {

// A body that counts the blows it takes.
struct Straw : StageObject {
  // Accepts any hit, so a blow that is missing in a test was held back by the hit's own rules and
  // not by the target.
  bool ValidateHit(const Ref<Hit>&) override { return true; }
  // Counts first and calls onBlow last, because the callback may kill the target or destroy the
  // missile. In between, spare() tells the hit to leave this target alone for the given time; the
  // tests of spacing rely on it.
  void GetHit(const Ref<StageObject>&, const HitPayload& blow) override {
    ++blows;
    push = blow.hit->realPushForce;
    blow.hit->hitGameObjectInfo->spare(*blow.hit, this, blow.hit->customSpaceBetweenHits);
    onBlow();
  }
  void AddGauge(const Ref<MoveInfo>&, float gain) override { gauge += gain; }
  Ref<SceneObject> GetTransform(BodyPart part) const override { return m_hitBoxesScript->GetTransform(part); }
  Vec3 GetPosition(BodyPart part) const override { return m_hitBoxesScript->GetPosition(part); }

  int blows = 0;
  float gauge = 0;
  Vec3 push;
  // Called on each blow even if no test has set it, so an empty callback has to be harmless.
  Callback<> onBlow;
};

// The ground, and an attacker at the origin that faces along x.
struct Range {
  Range() {
    build(Json::parse(R"({"components": {"M.Common.TimeManagerCore": {}}})"));
    // The box is 1 high and its centre lies at -0.5, which puts the surface of the ground at y =
    // 0.
    build(Json::parse(R"({"layer": "Ground", "position": [0, -0.5, 0], "components": {"BoxCollider": {"size": [100, 1, 10]}}})"));
    EffectManager::CreateInstance(false);
    DelayActionManager::CreateInstance(false);
    // Thirty steps make one second; the step counts in the tests are worked out from this.
    TimeManager::targetFixedFrameRate(30);
    attacker = stand(0, StageObjectTag::Friend);
    // A quarter turn about y makes the attacker's own z axis point along the world's x. Pushes,
    // offsets and missile speeds given along z therefore go towards the targets.
    attacker->SetRotation(Quat::euler({0, 90, 0}));
    // The test holds one reference itself. A count of 1 at the end of a test shows that triggers
    // and missiles have given theirs back.
    move->AddReferenceCount(1);
  }
  ~Range() {
    CHECK(join(takeErrors(), "\n") == "");
    loop.clear();
  }

  // The object stays inactive until its tag and hit box are filled in, so its components wake with
  // complete data. CreateHitBox() follows the activation. The chest is a sphere of radius 0.3 at a
  // height of 0.6.
  static Ref<Straw> stand(float x, StageObjectTag side = StageObjectTag::Opponent) {
    const Ref<SceneObject> object = create("straw", nullptr, false);
    const Ref<Straw> straw = object->add<Straw>();
    object->local.position.x = x;
    straw->mainObjTag = side;
    straw->isActivated = true;
    straw->m_hitBoxesScript = object->add<HitBoxesScript>();
    HitBox& chest = straw->m_hitBoxesScript->hitBoxes.emplace_back();
    chest.bodyPart = BodyPart::upperTorso;
    chest.radius = 0.3f;
    chest.position = create("chest", object);
    chest.position->local.position.y = 0.6f;
    object->setActive(true);
    straw->m_hitBoxesScript->CreateHitBox(straw);
    return straw;
  }
  static void step(int steps = 1) {
    while (steps--) loop.step(loop.fixedStep);
  }

  // By default the hit reaches 3 around the attacker's torso; with the chest's 0.3 that includes a
  // target at 3 but not one at 5. Fields passed in are laid over these defaults.
  Ref<Hit> hit(std::string_view fields) {
    const Ref<Hit> made = makeFrom<Hit>(Json::parse(R"({"hurtBoxes": [{"bodyPart": "upperTorso", "radius": 3}]})"));
    fill(*made, Json::parse(fields));
    made->owner = attacker;
    made->currentMoveInfo = move;
    return made;
  }
  // Plays the part of a move's active frames: creates and switches on the triggers, tries to
  // strike after each step, and finally removes them.
  void swing(const Ref<Hit>& of, int steps) {
    BattleUtility::CreateHitTrigger(*of, attacker, *attacker->hitBoxesScript());
    BattleUtility::SetHurtActiveTrue(*of);
    while (steps--) {
      step();
      BattleUtility::strikeWithMove(of, move, attacker, *attacker->hitBoxesScript());
    }
    BattleUtility::DestroyHitTrigger(*of);
  }

  // The parent is inactive, so the template itself never runs or counts as flying; only copies
  // made from it do.
  static Ref<SceneObject> original(std::string_view document) { return build(Json::parse(document), create("templates", nullptr, false)); }
  // The missile covers 6 units a second, or 0.2 a step, for at most 3 seconds. Its radius of 0.15
  // and the chest's 0.3 mean that it strikes within 0.45 of the chest's centre.
  static Ref<Projectile> missile(std::string_view fields) {
    const Ref<Projectile> entry = makeFrom<Projectile>(Json::parse(
        R"({"bodyPart": "upperTorso", "speed": [0, 0, 6], "duration": 3, "hurtBox": {"radius": 0.15}, "spawnProjectileTargetType": 13})"));
    fill(*entry, Json::parse(fields));
    entry->projectilePrefab = original(R"({"name": "missile", "components": {"ProjectileMoveScript": {}}})");
    return entry;
  }
  // The result is null if no missile was launched.
  Ref<EffectController> shoot(const Ref<Projectile>& entry) {
    return BattleUtility::CreateProjectile(attacker, attacker->m_transform, *entry, move);
  }
  static int flying() { return int(loop.findAll<ProjectileMoveScript>().size()); }

  Ref<Straw> attacker;
  Ref<MoveInfo> move = make<MoveInfo>();
};

}  // namespace

TEST_CASE("a hit strikes the nearest target first, as often as its limits, spacing and locks allow") {
  // The swing lasts 30 steps, one second. A spacing of 0.45 leaves room for strikes at about 0,
  // 0.45 and 0.9 seconds, so 3 of the 9 allowed; a spacing of 0.25 leaves room for 4. The box with
  // an offset of 2 covers only the middle target.
  const struct {
    const char* hit;
    std::array<int, 3> blows;
  } cases[] = {
      {"{}", {1, 0, 0}},
      {R"({"totalAllHits": 2})", {1, 1, 0}},
      {R"({"totalAllHits": 99, "totalHits": 3})", {3, 3, 3}},
      {R"({"totalAllHits": 99, "totalHits": 9, "customSpaceBetweenHits": 0.45})", {3, 3, 3}},
      {R"({"continuousHit": true, "customSpaceBetweenHits": 0.25})", {4, 4, 4}},
      {R"({"hitConfirmType": "Throw", "totalAllHits": 9})", {0, 0, 0}},
      {R"({"hitConfirmType": "TestTrigger", "totalAllHits": 9})", {0, 0, 0}},
      {R"({"hurtBoxes": [{"bodyPart": "upperTorso", "radius": 3, "isBlock": true}]})", {0, 0, 0}},
      {R"({"totalAllHits": 9, "hurtBoxes": [{"bodyPart": "upperTorso", "shape": "box", "offSet": [0, 0, 2]}]})", {0, 1, 0}},
  };
  for (const auto& each : cases) {
    INFO(std::string(each.hit));
    Range range;
    // Created out of order, so that striking the nearest first can't come from the order of
    // creation.
    const Ref<Straw> far = range.stand(3), near = range.stand(1), middle = range.stand(2), beyond = range.stand(5);
    const Ref<Straw> comrade = range.stand(1, StageObjectTag::Friend);
    range.swing(range.hit(each.hit), 30);
    CHECK(std::array{near->blows, middle->blows, far->blows} == each.blows);
    CHECK(beyond->blows + comrade->blows + range.attacker->blows == 0);
    // The end of the swing must also forget whom it struck, or the next hit would start with old
    // targets.
    CHECK(range.attacker->hitBoxesScript()->hitTargets().empty());
  }
}

TEST_CASE("a hit that has locked on its first target strikes no later arrival") {
  Range range;
  const Ref<Straw> first = range.stand(2), later = range.stand(9);
  // The first blow brings the second target to x = 1, nearer than the first at 2. Without the lock
  // it would be struck.
  first->onBlow = {forever(), [later] { later->SetPosition({1, 0, 0}); }};
  range.swing(range.hit(R"({"continuousHit": true, "lockFirstTarget": true})"), 12);
  CHECK(first->blows > 1);
  CHECK(later->blows == 0);
}

TEST_CASE("a blow pushes the way the attacker faces and fills both gauges, unless it kills") {
  Range range;
  const Ref<Straw> survivor = range.stand(1), victim = range.stand(2);
  // Dies inside GetHit(), so the code that fills the gauges afterwards already sees a dead target.
  victim->onBlow = {victim.get(), [victim] { victim->IsDied = true; }};
  range.move->gaugeGainOnHit = 5;
  range.move->opGaugeGainOnHit = 2;
  range.swing(range.hit(R"({"totalAllHits": 2, "pushForce": [0, 1, 4]})"), 2);
  // The push of 4 along the attacker's z becomes 4 along the world's x; the upward 1 is unchanged.
  CHECK(space::distance(survivor->push, {4, 1, 0}) < 0.001f);
  CHECK(victim->blows == 1);
  // Two targets were struck, but only the survivor counts: 5 and not 10.
  CHECK(range.attacker->gauge == 5);
  CHECK(survivor->gauge == 2);
  CHECK(range.move->hitConfirmOnStrike);
  CHECK(survivor->hitBoxesScript()->GetStrokeHitBox());
}

TEST_CASE("hidden boxes and units that don't take part are not struck, and cost no strike") {
  Range range;
  const Ref<Straw> hidden = range.stand(1), absent = range.stand(1.5f), open = range.stand(2);
  hidden->hitBoxesScript()->HideHitBoxes(true);
  absent->isActivated = false;
  // This hit has a single strike. If a nearer target that can't be struck used it up, the open one
  // at 2 would get none.
  range.swing(range.hit("{}"), 3);
  CHECK(std::array{hidden->blows, absent->blows, open->blows} == std::array{0, 0, 1});
}

TEST_CASE("a hit trigger is placed on its target, waits for its delay and outlives the hit's window") {
  Range range;
  const Ref<Straw> target = range.stand(6);
  const Ref<Hit> hit =
      range.hit(R"({"hurtBoxes": [], "hitTriggers": [{"basedUpon": "Target", "spawnTriggerTargetType": 13, "stickGround": true,
                                                                        "delayHit": 0.2, "duration": 0.5}]})");
  // The trigger's own sphere does the striking, as the hit has no hurt boxes.
  hit->hitTriggers[0]->triggerPrefab =
      range.original(R"({"components": {"HitTriggerController": {}, "OnTriggerTest": {"triggerType": "Hit"},
                                                                         "SphereCollider": {"radius": 1, "isTrigger": true}}})");
  range.swing(hit, 4);
  const Ref<HitTriggerController> trigger = hit->hitTriggers[0]->hitTriggerController;
  // The trigger lies at the target's place, a hair above the ground, and not at the attacker's.
  CHECK(space::distance(trigger->object().position(), {6, 0.001f, 0}) < 0.002f);
  // Four steps are 0.13 seconds, less than the delay of 0.2. The swing is over by now, so the
  // later blow comes from the trigger alone.
  CHECK(target->blows == 0);
  // After 18 steps, 0.6 seconds, the trigger has struck and still exists. Delay and duration end
  // at 0.7 seconds, or 21 steps, so it is gone after 23.
  range.step(14);
  CHECK(target->blows == 1);
  CHECK(trigger);
  range.step(5);
  CHECK(!trigger);
  // The move's reference is checked one step after the trigger has gone, which gives its removal
  // time to finish.
  range.step();
  CHECK(range.move->referenceCount == 1);
}

TEST_CASE("a weapon strikes with its own volume, and only while it is switched on") {
  Range range;
  const Ref<Straw> foe = range.stand(1);
  const Ref<SceneObject> blade = build(
      Json::parse(
          R"({"components": {"WeaponTriggerController": {"triggerType": "Hit"}, "SphereCollider": {"radius": 2, "isTrigger": true}}})"),
      range.attacker->m_transform);
  // Off comes before on, because the foe's count carries over: it must be 0 after the first swing
  // and 1 after the second.
  for (const bool on : {false, true}) {
    blade->get<WeaponTriggerController>()->SetActive(on);
    range.swing(range.hit(R"({"hurtBoxes": [{"shape": "weapon", "bodyPart": "weapon1"}]})"), 3);
    CHECK(foe->blows == int(on));
  }
}

TEST_CASE("a trigger without a template is an error") {
  Range range;
  range.move->moveName = "Smash";
  range.swing(range.hit(R"({"hitTriggers": [{}]})"), 1);
  // Taking the error here also empties the log, which Range's destructor would otherwise reject.
  CHECK(join(takeErrors()) == "Cant Find TriggerPrefab In Move:Smash");
}

TEST_CASE("a missile's settings decide how it flies and what it hits") {
  // A target 1 to the side is missed by a straight flight, since the reach is 0.45, and needs
  // aiming or homing. With delayHit 1 the missile is past x = 2, reached after a third of a
  // second, before it may strike. With hitDuration 0.3 it has flown only 1.8 of the 4 units when
  // its strikes end. The last case starts 3 above the target and falls on it in half a second.
  const struct {
    const char* missile;
    Vec3 target;
    int blows;
  } cases[] = {
      {"{}", {4, 0, 0}, 1},
      {"{}", {4, 0, 1}, 0},
      {R"({"lookAtTarget": true})", {4, 0, 1}, 1},
      {R"({"lookAtTarget": true})", {-4, 0, 0}, 1},
      {R"({"moveToTarget": true})", {4, 2, 1}, 1},
      {R"({"moveToTarget": true, "angleSpeed": 5})", {4, 2, 1}, 0},
      {R"({"ignoreGravity": false})", {6, 0, 0}, 0},
      {R"({"ignoreGravity": false, "moveToPosition": true, "useParabola": true})", {6, 0, 1}, 1},
      {R"({"ignoreGravity": false, "moveToPosition": true, "useParabola": true, "overrideGravity": true, "gravityMultiples": 0.5})",
       {6, 0, 0},
       1},
      {R"({"moveToPosition": true, "useParabola": true, "speed": [0, 0, 0]})", {6, 0, 0}, 0},
      {R"({"delayHit": 1})", {2, 0, 0}, 0},
      {R"({"hitDuration": 0.3})", {4, 0, 0}, 0},
      {R"({"delayPhysics": 2.8})", {4, 0, 0}, 0},
      {R"({"basedUpon": "Target", "positionOffSet": [0, 3, 0], "speedSpace": "World", "speed": [0, -6, 0]})", {9, 0, 1}, 1},
  };
  for (const auto& each : cases) {
    INFO(std::string(each.missile));
    Range range;
    const Ref<Straw> target = range.stand(0);
    target->SetPosition(each.target);
    const Ref<EffectController> missile = range.shoot(range.missile(each.missile));
    range.step(20);
    // Catches a flight path worked out by dividing by zero, as could happen for the parabola with
    // no speed.
    CHECK(std::isfinite(missile->object().position().length()));
    // Together 95 steps, just over the 3 seconds that a missile lasts, so even one that hit
    // nothing must have ended and released the move.
    range.step(75);
    CHECK(target->blows == each.blows);
    CHECK(range.flying() == 0);
    CHECK(range.move->referenceCount == 1);
  }
}

TEST_CASE("a missile ends with its last strike, and one reused from the pool flies like a new one") {
  Range range;
  const Ref<Straw> first = range.stand(1), second = range.stand(2), third = range.stand(3);
  const Ref<Projectile> entry = range.missile(R"({"totalAllHits": 2})");
  const Ref<EffectController> missile = range.shoot(entry);
  // After 14 steps an unstopped missile would be at 2.8, within reach of the third target, and
  // still flying; it must have ended at the second.
  range.step(14);
  CHECK(range.flying() == 0);
  // The same controller comes back from the pool. Its strikes must be counted from zero again, or
  // the second flight would strike nobody.
  CHECK(range.shoot(entry) == missile);
  range.step(30);
  CHECK(std::array{first->blows, second->blows, third->blows} == std::array{2, 2, 0});
}

TEST_CASE("the ground stops a missile, or ends it") {
  Range range;
  const Ref<EffectController> stuck =
      range.shoot(range.missile(R"({"ignoreGravity": false, "obstaclesLayers": "Ground", "overgoObstacles": false})"));
  const Ref<EffectController> burst =
      range.shoot(range.missile(R"({"ignoreGravity": false, "obstaclesLayers": "Ground", "destroyOnHitObstacles": true})"));
  // Forty steps are 1.3 seconds, well within the duration, so it is the ground and not time that
  // ends the second missile.
  range.step(40);
  CHECK(std::abs(stuck->object().position().y) < 0.2f);
  CHECK(!burst->object().active());
}

TEST_CASE("a missile that needs a target isn't launched without one") {
  Range range;
  CHECK(!range.shoot(range.missile(R"({"spawnProjectileTargetType": 1037})")));
}

TEST_CASE("a missile launches its child missiles when they are due") {
  // The parent strikes three targets and ends with the third. Hence a delay of 9 seconds never
  // falls due, a child for each strike gives 3, and of the strike numbers 2 and 4 only the second
  // is reached.
  const struct {
    const char* child;
    int launched;
  } cases[] = {
      {R"({"p2pTriggerType": "Delay", "castingTimes": [0.1, 0.3, 9]})", 2},
      {R"({"p2pTriggerType": "FirstHitTargetDealy", "p2pDelayTriggerTime": [0, 0.1]})", 2},
      {R"({"p2pTriggerType": "HitTargetDelay", "p2pCastingTimes": 9})", 3},
      {R"({"p2pTriggerType": "HitTargetTimes", "p2pTimesTrigger": [2, 4]})", 1},
      {R"({"p2pTriggerType": "HitObstaclesDelay"})", 0},
      {R"({"p2pTriggerType": "Delay", "useConditions": true, "onStrike": false})", 0},
  };
  for (const auto& each : cases) {
    INFO(std::string(each.child));
    Range range;
    for (const float x : {1.f, 2.f, 3.f}) range.stand(x);
    const Ref<Projectile> parent = range.missile(R"({"totalAllHits": 3})"), child = range.missile(each.child);
    // A strike could end a child before it is counted, so it gets no target type. Its 3 seconds
    // also outlast the 30 steps below.
    child->getTargetType = GetTargetType::None;
    // Set on the template's script, from which the launched parent is copied.
    parent->projectilePrefab->get<ProjectileMoveScript>()->P2PData = {child};
    range.shoot(parent);
    range.step(30);
    CHECK(range.flying() == each.launched);
  }
}

TEST_CASE("a move launches each missile once, at its frame") {
  Range range;
  const Ref<Projectile> entry = range.missile(R"({"castingFrames": [3, 8, 20]})");
  // At frame 9 the casts of frames 3 and 8 are due, even though neither frame is the current one,
  // and that of frame 20 is not. Reading the same frame twice must not launch them again.
  range.move->currentFrame = 9;
  for (int read = 0; read < 2; ++read) BattleUtility::castProjectile(*entry, range.move, range.attacker, range.attacker->hitBoxesScript());
  CHECK(range.flying() == 2);
}

TEST_CASE("a missile's own hit may destroy the missile") {
  Range range;
  // So close behind the target that the missile can reach both in one step. Once the first blow
  // has destroyed the missile, the second must not follow, although the hit allows two.
  const Ref<Straw> target = range.stand(1), behind = range.stand(1.05f);
  target->onBlow = {forever(), [] { EffectManager::I()->DestroyAllActiveEffects(); }};
  range.shoot(range.missile(R"({"totalAllHits": 2})"));
  range.step(10);
  CHECK(std::array{target->blows, behind->blows} == std::array{1, 0});
}

TEST_CASE("a pull brings two body parts together, beside the fighter that stays in place") {
  Range range;
  const Ref<Straw> target = range.stand(4);
  PullIn recipe;
  recipe.enemyBodyPart = BodyPart::upperTorso;
  recipe.targetPosOffset = {0, 0, 1};
  recipe.lockMove = true;
  Ref<PullIn> pull;
  BattleUtility::ProcessPullEnemyIn(pull, recipe, *target, false, 0, *range.attacker);
  // The recipe doesn't yet name a body part of the attacker, so there is nothing to align and no
  // pull is made.
  CHECK(!pull);

  recipe.characterBodyPart = BodyPart::upperTorso;
  BattleUtility::ProcessPullEnemyIn(pull, recipe, *target, false, 0, *range.attacker);
  // The target is to come to 1 in front of the attacker, who stands at 0 and faces along x. Both
  // chests are equally high, so y stays 0.
  CHECK(space::distance(pull->position, {1, 0, 0}) < 0.001f);
  CHECK(!pull->lockMove);
  BattleUtility::ProcessPullSelfIn(pull, recipe, *range.attacker, true, 7, *target);
  // Now the attacker moves and the target is the anchor. The target isn't turned, so the offset of
  // 1 stays on z and is added to its x of 4.
  CHECK(space::distance(pull->position, {4, 0, 1}) < 0.001f);
  CHECK(pull->moveHash == 7);

  recipe.enemyBodyPart = BodyPart::head;
  // Clears the earlier result first, so that the null below proves that no pull was made: the
  // targets here have no head.
  BattleUtility::ProcessPullSelfIn(pull = nullptr, recipe, *range.attacker, true, 7, *target);
  CHECK(!pull);
}

TEST_CASE("a move's damage comes from its skill's rows, even for missiles that launch each other") {
  Range range;
  openTables(R"({"base_skill": [{"id": 1, "damageIds": "10,11,12"}], "base_skill_damage": [{"id": 10}, {"id": 11}, {"id": 12}]})");
  // Position 2 picks the third id, 12. Position 5 lies outside the list, so the hit keeps its own
  // 11. The last hit names no position and gets the first id, 10, in place of 99, which isn't one
  // of the skill's.
  for (const char* value : {R"({"damagePos": 2})", R"({"damagePos": 5, "damageId": 11})", R"({"damageId": 99})"})
    range.move->hits.push_back(range.hit(std::string(R"({"damageValue": )") + value + "}"));
  const Ref<Projectile> first = range.missile("{}"), second = range.missile(R"({"damageValue": {"damagePos": 1}})");
  // The two missiles name each other as children, so a walk through them that doesn't remember
  // where it has been would never end.
  first->projectilePrefab->get<ProjectileMoveScript>()->P2PData = {second};
  second->projectilePrefab->get<ProjectileMoveScript>()->P2PData = {first};
  range.move->projectiles.push_back(first);

  BattleUtility::ProcessMoveInfoDamageValue(*range.move, make<SkillData>(make<User_skill>(1, 0, 1, 1)));
  std::vector<int> rows;
  // Moves the hits out of the move, which leaves it empty; each hit refers back to the move, so
  // they would otherwise hold on to each other.
  for (const Ref<Hit>& hit : std::exchange(range.move->hits, {})) rows.push_back(hit->damageValue.damageId);
  CHECK(rows == std::vector{12, 11, 10});
  CHECK(second->damageValue.damageId == 11);
}

TEST_CASE("a move from another set replaces the one of the same name, and brings its follow-up moves") {
  const auto named = [](const char* name) { return makeFrom<MoveInfo>({{"moveName", name}}); };
  const Ref<MoveInfo> old = named("Slash"), jab = named("Jab"), slash = named("Slash"), finish = named("Finish");
  // The new move brings a follow-up that is new to the set and one whose name is already there.
  slash->frameLinks.emplace_back().linkableMoves = {finish, named("Jab")};
  // The follow-up still points back at the replaced move, which must not bring that one into the
  // set again.
  finish->previousMoves = {old};
  const Ref<CharacterInfo> info = make<CharacterInfo>();
  MoveSetData& set = info->moves.emplace_back();
  set.moveSetData = make<MoveSetDataScriptableObj>();
  set.moveSetData->attackMoves = {old, jab};

  BattleUtility::ChangeExternalMoves(*info, CombatStances::Stance1, {slash});
  // Compares the objects, not the names: the new Slash takes the old one's place, the set keeps
  // its own Jab, and Finish is added at the end.
  CHECK(set.runtimeMoveSetData()->attackMoves == std::vector{slash, jab, finish});
}
