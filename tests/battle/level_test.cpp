/*
 * Plays stages until a prop, trap or volume has had its effect, and reads it from places, life
 * points and counters. Most tests start a Lane, whose idle crew leaves the enemy to the props, and
 * fetch a prop with partOf once the stage stands. Blows are dealt by hand through strike where a
 * prop needs them. Loot goes through DropManager and BoxDropManager, whose state is shared, so it
 * is read before the next fight begins.
 */
#include <numeric>

#include "battle/hud/InGameUIManager.h"
#include "battle/hud/panels/notices.h"
#include "battle/level/BaseTrap.h"
#include "battle/level/BoxDropManager.h"
#include "battle/level/DropManager.h"
#include "battle/level/obstacles.h"
#include "battle/level/props.h"
#include "battle/level/volumes.h"
#include "battle/objects/dice.h"
#include "battle/records/Hit.h"
#include "battle/units/BallZhu.h"
#include "engine/physics/body.h"
#include "services/Language.h"
#include "tests/battle/battle.h"

namespace {
// The prop is found by its name below the stage's root. Both must exist, as neither step is
// checked, so call this only after the stage has begun.
template <class T> Ref<T> partOf(const char* prop) { return loop.find("root")->child(prop)->getBelow<T>(); }

// A stage whose crew holds still, so that only the lane's props hurt the enemy.
struct Lane : BattleGame {
  explicit Lane(int stage) : BattleGame({.stage = stage}) {
    for (const Ref<Character>& own : manager().units.mine.fighters) own->DespawnAI();
  }
  static int foesHurt() {
    return int(std::ranges::count_if(manager().units.all, [](const Ref<Character>& unit) {
      return unit && unit->IsTag(StageObjectTag::Opponent) && unit->GetHpPercent() < 1;
    }));
  }
  // The number of blows matters here, not their strength: a box withstands one and is open after
  // six.
  void strike(const Ref<StageObject>& target, int blows) {
    for (int i = 0; i < blows; ++i) target->GetHit(manager().units.mine.car(), {make<Hit>(), 0, {}});
  }
};

class Tally : public BaseTriggerAction {
 public:
  int entries = 0, exits = 0;
  void OnEachEnterAction(Target) override { ++entries; }
  void OnEachExitAction(Target) override { ++exits; }
};
}  // namespace

TEST_CASE("a stage's gold is split without loss, and orbs drop by their weights") {
  // A fixed seed makes the dice repeat, so the bounds below can't fail by chance.
  Dice::seed(3);
  int orbs[3] = {};
  for (int i = 0; i < 2000; ++i) {
    const std::vector<int> parts = DropManager::GetIntList(100, 4);
    REQUIRE(std::accumulate(parts.begin(), parts.end(), 0) == 100);
    REQUIRE(std::ranges::min(parts) >= 0);
    // The x is passed over and takes no place, which leaves the weights 50, 30 and 20. Of 2000
    // orbs, about 1000, 600 and 400 are expected.
    ++orbs[OrbItem::Choose("50,x,30,20")];
  }
  // The counts spread by about 22 and 18, so both bounds are roughly four times the usual
  // deviation.
  CHECK(std::abs(orbs[0] - 1000) < 90);
  CHECK(std::abs(orbs[2] - 400) < 70);
}

TEST_CASE("all gold that fallen foes drop has reached the player when the fight is reported") {
  // Stays empty in the first subcase, which gives the usual crew.
  std::string crew;
  SUBCASE("with the leader") {}
  SUBCASE("without the leader") { crew = "1003,1004"; }
  BattleGame fight({.stage = 104, .heroes = crew, .player = {.level = 40, .veteran = true}});
  REQUIRE(fight.until([] { return !DropManager::I()->dropList.empty(); }, 60));
  fight.run(0.4);
  fight.shot("level_coins");
  CHECK(fight.outcome() == true);
  CHECK(GameInfo::loot().worth == Base_copy::table.find(104)->gold / 5);
}

TEST_CASE("only broken boxes add their awards, and none remains for the next fight") {
  // The bars separate the boxes: the first holds spar, the second gold and an item. This must come
  // before the stage, which places the boxes.
  BoxDropManager::ResolveBox({{"box_type", "1|1"}, {"box_award", "spar:9|gold:50,i_1000:2"}});
  Lane lane(105);
  const auto boxes = loop.find("root")->allBelow<BaseObstacles>();
  REQUIRE(boxes.size() == 2);
  CHECK(boxes[0]->position() != boxes[1]->position());
  lane.shot("level_boxes");
  lane.strike(boxes[1], 1);
  CHECK(BoxDropManager::I()->IsOpen.empty());
  lane.strike(boxes[1], 5);
  CHECK(BoxDropManager::I()->IsOpen == std::vector{1});
  // One drop for each of the two awards in the broken box.
  CHECK(DropManager::I()->dropList.size() == 2);
  // The gold is added to what was won, 100 + 50 = 150, and the item is appended. The spar is
  // missing, as its box is whole.
  CHECK(join(BoxDropManager::Aawards({"gold:100"})) == "gold:150,i_1000:2");

  // A crate of the stage itself drops something too, but isn't one of the awarded boxes, so IsOpen
  // stays as it was.
  const Ref<BaseObstacles> crate = StageProp::Place("Crate", 1, 0)->get<BaseObstacles>();
  lane.run(0.1);
  lane.strike(crate, 2);
  CHECK(DropManager::I()->dropList.size() == 3);
  CHECK(BoxDropManager::I()->IsOpen == std::vector{1});
  CHECK(lane.until([] { return DropManager::I()->dropList.empty(); }, 8));

  BoxDropManager::FightCopyBoxCB(Json::members({}));
  CHECK(BoxDropManager::boxDatas.empty());
}

TEST_CASE("the enemy must break a fence, and an alarm raises a barricade") {
  Lane lane(103);
  const Ref<BaseObstacles> fence = partOf<BaseObstacles>("Bales");
  REQUIRE(lane.until([&] { return fence->currentTimes < 7; }, 30));
  lane.shot("level_fence");
  CHECK(lane.until([&] { return !fence; }, 30));
  CHECK(lane.until([&] { return lane.unit("flour-cart")->GetHpPercent() < 1; }, 30));  // the cart is behind the fence
  CHECK(lane.outcome() == false);                                                      // without the cart, the fight is lost
  CHECK(GameInfo::outcome().failureCause == say("Battle/wardFell"));
  CHECK(InGameUIManager::present()->object().getBelow<FUITopInfo>()->label->text == "Keep the cart whole: 0%");
  // The wagon still stands, so the fight was lost for the cart alone.
  CHECK(lane.manager().units.mine.car()->GetHpPercent() > 0);

  lane.leave();
  // begin doesn't pass through Lane's constructor, so in this second fight the crew keeps its AI.
  lane.begin({.stage = 108});
  const Ref<BaseObstacles> gate = partOf<BaseObstacles>("Barricade");
  CHECK_FALSE(gate->isActivated);
  CHECK(lane.until([&] { return gate->isActivated; }, 30));
  lane.run(0.5);
  lane.shot("level_barricade");
  // No blow has landed on the barricade yet, so its count is still full.
  CHECK(gate->currentTimes == 10);
}

TEST_CASE("traps hurt the enemy and spare the player") {
  const std::pair<int, const char*> traps[] = {{104, "Keg"}, {105, "Runes"}, {206, "Boulder"}};
  for (const auto& [stage, prop] : traps) {
    INFO(prop);
    Lane lane(stage);
    const Ref<BaseTrap> trap = partOf<BaseTrap>(prop);
    const auto isNear = [&](const Ref<Character>& unit) { return unit && unit->IsTag(StageObjectTag::Opponent) && unit->position().x < 4; };
    REQUIRE(lane.until([&] { return std::ranges::any_of(lane.manager().units.all, isNear); }, 30));
    // Nobody is hurt before the trap works, so any wound seen later is the trap's.
    CHECK(lane.foesHurt() == 0);
    // The idle crew won't shoot at the keg, so it is struck by hand. The other two work by
    // themselves.
    if (cast<ObstaclesBoom>(trap)) lane.strike(trap, 3);
    CHECK(lane.until([&] { return lane.foesHurt() > 0; }, 6));
    lane.run(0.1);
    lane.shot(std::string("level_") + prop);
    CHECK(lane.manager().units.mine.car()->GetHpPercent() == 1);
    if (cast<ObstaclesBoom>(trap)) CHECK(lane.until([&] { return !trap; }, 2.1));
  }
}

TEST_CASE("a cage holds an enemy until it falls apart") {
  Lane lane(106);
  const Ref<BaseInGameTrigger> cage = partOf<BaseInGameTrigger>("Cage");
  REQUIRE(lane.until([&] { return cage->isTrigger; }, 30));
  lane.run(2);
  lane.shot("level_cage");
  const auto inside = [&](const Ref<Character>& unit) { return unit && std::abs(unit->position().x - cage->object().position().x) < .75f; };
  const auto found = std::ranges::find_if(lane.manager().units.all, inside);
  REQUIRE(found != lane.manager().units.all.end());
  const Ref<Character> caught = *found;
  // The cage was set off 3.5 seconds ago by now, and the same enemy has to be within .75 of its
  // middle still.
  lane.run(1.5);
  CHECK(inside(caught));
  CHECK(lane.until([&] { return caught->position().x < 0.5f; }, 5));
}

TEST_CASE("a trigger volume counts a fighter with two colliders once, until both have left") {
  Lane lane(101);
  const Ref<SceneObject> place = create("volume"), walker = create("walker");
  place->layer = layers::index("GameEventTrigger");
  // High above the lane, so no fighter of the stage can enter. The walker starts inside the
  // volume.
  place->local.position = walker->local.position = {0, 50, 0};
  place->add<BoxCollider>()->isTrigger = true;
  const Ref<Tally> tally = place->add<Tally>();
  const Ref<BaseInGameTrigger> volume = place->add<BaseInGameTrigger>();
  walker->add<BattleStageObject>();
  const Ref<Collider> first = walker->add<SphereCollider>(), second = walker->add<SphereCollider>();
  lane.run(0.2);
  CHECK(tally->entries == 1);
  // Switching off a collider counts as its leaving. With the second one still inside, the volume
  // has to stay triggered.
  first->enable(false);
  lane.run(0.2);
  CHECK(volume->isTrigger);
  second->enable(false);
  lane.run(0.2);
  CHECK(tally->exits == 1);
  CHECK_FALSE(volume->isTrigger);
}

TEST_CASE("an enemy in a thicket can't be struck until it comes out") {
  Lane lane(151);
  REQUIRE(lane.until([] { return bool(Lane::unit("goblin-spearman")); }, 30));
  const Ref<Character> first = Lane::unit("goblin-spearman");
  // At 4.2 the goblin is among the bushes and can't be struck; by 2 it has come out.
  REQUIRE(lane.until([&] { return first->position().x < 4.2f; }, 30));
  lane.shot("level_thicket");
  CHECK_FALSE(first->isActivated);
  CHECK(lane.until([&] { return first->position().x < 2; }, 10));
  CHECK(first->isActivated);
}

TEST_CASE("the enemy walks around a cairn") {
  Lane lane(305);
  const Vec3 cairn = loop.find("root")->child("Cairn")->position();
  float nearest = 9;
  const auto hasPassed = [&](const Ref<Character>& unit) {
    if (!unit || !unit->IsTag(StageObjectTag::Opponent)) return false;
    // A side effect of the search: each poll also notes the closest approach. count_if visits all
    // units, whereas any_of would stop early and miss some.
    nearest = std::min(nearest, std::hypot(unit->position().x - cairn.x, unit->position().z - cairn.z));
    return unit->position().x < cairn.x - 1;
  };
  CHECK(lane.until([&] { return std::ranges::count_if(lane.manager().units.all, hasPassed) > 2; }, 30));
  lane.shot("level_cairn");
  CHECK(nearest > 0.3f);
}

TEST_CASE("a box of powder releases a rolling bomb, which doesn't prevent the victory") {
  BattleGame fight({.stage = 505, .player = {.veteran = true}});
  // Searches anew at each call and gives null when there is no bomb, so it serves both to wait for
  // the bomb and to see it go.
  const auto bomb = [&] {
    const auto found =
        std::ranges::find_if(fight.manager().units.all, [](const Ref<Character>& unit) { return bool(cast<BallZhu>(unit)); });
    return found == fight.manager().units.all.end() ? nullptr : *found;
  };
  REQUIRE(fight.until([&] { return bool(bomb()); }, 20));
  const float from = bomb()->position().x;
  fight.run(0.2);
  fight.shot("level_bomb");
  // The bomb rolls towards the enemy, so its x must grow.
  CHECK(bomb()->position().x > from + 0.12f);
  fight.run(0.7);
  REQUIRE(bomb());  // the shots at its box missed it
  bomb()->GetHit(nullptr, {});
  CHECK(fight.until([&] { return !bomb(); }, 5));
  fight.play("finish won");
  CHECK(GameInfo::hasWon());
}
