// Parts of a battle that no stage uses yet.
#include "tests/battle/battle.h"
#include "battle/ai/AIBase.h"
#include "battle/hits/triggers.h"
#include "battle/hud/tutorial/TutorialController.h"
#include "battle/hud/tutorial/TutorialItem.h"
#include "battle/spawn/points.h"
#include "battle/units/kinds.h"
#include "engine/motion/animator.h"
#include "engine/physics/physics.h"
#include "engine/scene/template.h"
#include "spare/battle/ThroughWallTrigger.h"
#include "spare/battle/tutorial.h"
#include "spare/ui/VirtualUI.h"
#include "ui/touch/VirtualJoyStick.h"

using doctest::Approx;

TEST_CASE("a grid of cubes becomes the chosen spawn points, and a volume for events doesn't move") {
  Stage stage(1280, 720, Painter::Target::none);
  // The grid is centred on the tool: three columns 1 apart lie at x 4, 5 and 6, and two rows 2
  // apart at z -1 and 1. So R0 is at (4, -1) and R5 at (6, 1).
  const Ref<Component> tool =
      build(parseYaml("{position: [5, 0, 0], components: {SmartSpawnFormation: {row: 2, col: 3, rowDis: 2, colDis: 1}}}"))
          ->get(*Type::find("SmartSpawnFormation"));
  call(*tool, "CreatePoint");
  const Ref<SceneObject> grid = tool->object().child("Ready");
  REQUIRE(grid->children().size() == 6);
  // The four cubes that aren't selected leave no point in the formation.
  for (const char* cube : {"R0", "R5"}) call(*grid->child(cube)->get(*Type::find("SmartSpawnFormationPoint")), "SetSelect");
  call(*tool, "CreateFormation");
  const std::vector<Ref<SmartSpawnPointCheck>> chosen = loop.find("Formation New")->allBelow<SmartSpawnPointCheck>();
  REQUIRE(chosen.size() == 2);
  CHECK(chosen[0]->object().position().x == Approx(4));
  CHECK(chosen[1]->object().position().x == Approx(6));
  CHECK(chosen[1]->object().position().z == Approx(1));
  // Counted among the chosen points, not in the grid, where this cube was number 5.
  CHECK(chosen[1]->pointIndex == 1);

  const Ref<SceneObject> volume = build(parseYaml("{position: [0, 9, 0], components: {BoxCollider: {}, InGameWorldEventTrigger: {}}}"));
  stage.wait(.5);
  CHECK(volume->position().y == 9);
}

TEST_CASE("a touch's background disappears from where its appearance had got to") {
  Stage stage(1280, 720, Painter::Target::none);
  // Created inactive, so that background and animator are in place before the component wakes up.
  const Ref<SceneObject> overlay = create("overlay", nullptr, false);
  const Ref<VirtualUI> touch = overlay->add<VirtualUI>();
  touch->bg = create("bg", overlay);
  const Ref<Animator> animator = touch->bg->add<Animator>();
  animator->animation = make<Animation>();
  for (const char* name : {"Appear", "Hold", "Disappear"}) {
    AnimationState& state = animator->animation->states.emplace_back();
    state.name = name;
    state.length = .4f;
  }
  overlay->setActive(true);
  VirtualUI::KeyUp();  // nothing is shown yet
  CHECK_FALSE(touch->bg->active());
  show(touch->bg, true);
  animator->Play("Hold");
  // Starts the disappearance, which lasts 0.4 s: the background is still there after 0.2 s and
  // hidden after 0.6 s.
  VirtualUI::KeyUp();
  stage.wait(.2);
  CHECK(touch->bg->active());
  stage.wait(.4);
  CHECK_FALSE(touch->bg->active());
}

TEST_CASE("a lesson's steps are completed by a wave, by a place and by a hint that has been read") {
  // With AutoStart the lesson enters its first step by itself, so half a second of the fight is
  // enough to reach step 1.
  BattleGame fight({.stage = 102});
  const Ref<TutorialSteps> steps = build(Json::parse(R"({"components": {"TutorialController_XinShou": {"AutoStart": true, "stepInfos": [
      {"stepInt": 1, "slot": -1}, {"stepInt": 2, "slot": -1, "lastStep": true}]}}})"))
                                       ->get<TutorialSteps>();
  fight.run(.5);
  REQUIRE(steps->CurrentStep == 1);

  const Ref<TutorialEvent> wave = create("wave")->add<TutorialEvent>();
  wave->step = 1;
  wave->onEnd = true;
  // Counted from the end of the wave: 0.2 s after it the event is still open, 0.8 s after it
  // complete.
  wave->waitTime = .5f;
  wave->OnSpawnBegin();
  wave->OnSpawnEnd();
  fight.run(.2);
  CHECK_FALSE(wave->isComplete);
  fight.run(.6);
  CHECK(wave->isComplete);

  const Ref<Player> hero = fight.manager().player;
  const Ref<SceneObject> zone = create("zone", nullptr, false);
  const Ref<TutorialTrigger> trigger = zone->add<TutorialTrigger>();
  // Taken from the running lesson, since the wave may have moved it on. The zone is switched on
  // afterwards and so starts with its step known.
  trigger->step = steps->CurrentStep;
  zone->setActive(true);
  ContactListener::Contact contact{};
  // The goblin may be missing, and the contact then has no collider. Neither that nor an enemy may
  // complete the step; the hero's collider does.
  contact.other = fight.unit("goblin-spearman") ? fight.unit("goblin-spearman")->object().get<Collider>() : nullptr;
  trigger->onTriggerEnter(contact);
  CHECK_FALSE(trigger->isComplete);
  contact.other = hero->object().get<Collider>();
  REQUIRE(contact.other);
  trigger->onTriggerEnter(contact);
  CHECK(trigger->isComplete);

  const Ref<TutorialPlayerBox> mark = create("mark")->add<TutorialPlayerBox>();
  mark->SetPosRot({3, 10, -8}, {0, 1, 0});
  // The place is taken over in x and z, while the given height of 10 becomes 1. The next check
  // wants the mark's front turned towards negative x.
  CHECK(mark->object().position() == Vec3(3, 1, -8));
  CHECK((mark->object().world().rotation * Vec3(0, 0, 1)).x < 0);

  const Ref<Box> place = put<Box>(*container(Layer::Front)->box, "tip");
  const Ref<TutorialTip> tip = place->object().add<TutorialTip>();
  tip->changeStart = {.5f, 0, .2f};
  tip->changeEnd = {1, 0, .2f};
  tip->waitOnEnd = 1;
  tip->SetItem({}, {1, 1, 1}, "", 1);
  // The tip is fully visible at 0.6 s and has faded out again by 1.6 s, as waitOnEnd holds it for
  // a while in between.
  fight.run(.6);
  CHECK(place->alpha == Approx(1));
  fight.run(1);
  CHECK(place->alpha == Approx(0));
}

TEST_CASE("an AI that starts asleep is set up once, and the player's side passes a gate that holds the others") {
  Stage stage(1280, 720, Painter::Target::none);
  // Inactive until the field behaviorTree has been filled in, because the starter does its work
  // when the unit is switched on.
  const Ref<SceneObject> unit = create("unit", nullptr, false);
  const Ref<AIBase> mind = unit->add<AIBase>();
  const Ref<Component> starter = unit->add(*Type::find("AutoBehaviorTreeInit"));
  const Json tree{{"behaviorTree", "/"}};
  std::vector<Fault> faults;
  fill(*Type::of(*starter), Type::of(*starter)->from(starter.get()), tree, faults);
  unit->setActive(true);
  stage.settle();
  CHECK_FALSE(mind->isEnable);
  // The reference is empty: the starter has removed itself after its one task.
  CHECK_FALSE(starter);

  const Ref<SceneObject> gate = build(parseYaml("{components: {BoxCollider: {}}}"));
  const Ref<ThroughWallTrigger> way = build(parseYaml("{tag: Player, components: {ThroughWallTrigger: {}}}"))->get<ThroughWallTrigger>();
  way->ignoreCollider = gate->get<Collider>();
  // Sends a runner with this tag in and out again. The result has to be read between the two
  // calls, as leaving ends the exception for the pair, and that is checked for both tags.
  const auto passes = [&](const char* tag) {
    const Ref<SceneObject> runner = build(parseYaml("{components: {SphereCollider: {}}}"));
    runner->tag = tag;
    const ContactListener::Contact contact{nullptr, runner->get<Collider>(), 1};
    way->onTriggerEnter(contact);
    const bool isLetThrough = physics::ignored(*way->ignoreCollider, *contact.other);
    way->onTriggerExit(contact);
    CHECK_FALSE(physics::ignored(*way->ignoreCollider, *contact.other));
    return isLetThrough;
  };
  CHECK(passes("Player"));
  CHECK_FALSE(passes("Enemy"));
}
