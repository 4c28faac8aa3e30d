/*
 * Runs a real battle while random actions strike it from inside its own event handlers, to show
 * that lists and fighters withstand changes in the middle of an event. Storm hangs its stir on the
 * moves and hits of the fighters it sends in, and the test hangs it on a set of messages as well.
 * What stir does can raise further events, which call it again, so a depth counter limits the
 * nesting. The test steps the loop by hand, keeps the field filled and checks after each step that
 * the fighters' numbers are still finite.
 */
#include "battle/buffs/BuffController.h"
#include "battle/buffs/Buff_Produce.h"
#include "battle/fighter/ControlsScript.h"
#include "battle/manager/SpawnOrder.h"
#include "battle/objects/dice.h"
#include "battle/objects/messages.h"
#include "battle/session/fighters.h"
#include "tests/battle/battlefield.h"

namespace {
// At about one in four of the battle's events, does something random to a random fighter.
struct Storm : Object {
  Battlefield& field;
  // depth is the number of stirs now running inside one another. The other counters let the test
  // prove that each kind of disturbance really took place.
  int depth = 0, casts = 0, kills = 0, summons = 0, buffs = 0;
  static constexpr int rows[] = {20001, 20002, 20004, 20008, 20041, 20010, 20101, 20102};
  static constexpr const char* minds[] = {"Enemy", "Skirmisher", "PackLeader", "Pack",    "Flanker",
                                          "Brute", "Bodyguard",  "Prowler",    "Warlord", "Sorcerer"};

  explicit Storm(Battlefield& field) : field(field) {}
  // The list must not be empty, since below(n) picks an index under n.
  template <class List> static auto anyOf(const List& list) { return list[size_t(Dice::below(int(std::size(list))))]; }
  static Vec3 anywhere() { return {Dice::between(0, 5), 0, Dice::between(-1, 1)}; }

  // Returns a new list, so a caller can kill or summon while it still uses it. Fighters that are
  // dead, not yet running or fixed in place are left out.
  static Characters living() {
    Characters all;
    for (const Ref<Character>& unit : Battlefield::manager().units.all)
      if (unit && !unit->IsDied && unit->running() && unit->characterInfo && !unit->isFixed()) all.push_back(unit);
    return all;
  }

  void sendIn() {
    const Ref<Character> unit = field.enter(anyOf(rows), anyOf(minds), anywhere(), Dice::below(2));
    ControlsScript& controls = *unit->controlsScript();
    for (auto* event : {&controls.moves.OnMoveBeforeEnter, &controls.moves.OnMoveEnter, &controls.moves.OnMoveExit})
      event->add(this, &Storm::stir);
    for (auto* event : {&controls.hits.OnHurt, &controls.hits.OnHit}) event->add(this, &Storm::stir);
  }

  void summon(const Ref<Character>& master) {
    const int row = anyOf(rows);
    const Ref<SceneObject> model = field.templateOf(*GetFightData({.id = row}));
    // The side is drawn at random, so a summoned unit may well be its master's enemy.
    Battlefield::manager().SpawnCharacter(
        {.master = master, .obj = model, .position = anywhere(), .rotation = {}, .petId = row, .isFriend = Dice::below(2) > 0});
  }

  void stir() {
    // Stirs act at depths 0, 1 and 2, so at most three run inside one another. Without this limit
    // a kill or cast that raises another event could recurse without end.
    const Characters all = depth > 2 ? Characters() : living();
    if (all.empty()) return;
    // Both are drawn from the same list, so a fighter may also be killed by, or get a buff from,
    // itself.
    const Ref<Character> one = anyOf(all), other = anyOf(all);
    ++depth;
    // Of the 30 outcomes, 0 to 7 act and the rest do nothing: 8 / 30 is about 27 percent. Buffs
    // have two of the eight.
    switch (Dice::below(30)) {
      case 0:
        ++casts;
        one->CastMove(one->GetMove("Skill1"), Dice::below(2), false, false);
        break;
      case 1:
        ++casts;
        one->CastMove(one->GetMove("Attack1"), true, false, false);
        break;
      case 2: one->KillCurrentMove(); break;
      case 3:
        one->isStopAi(true);
        one->isStopAi(false);
        break;
      case 4:
        ++kills;
        one->DoKill(other, Dice::below(2));
        break;
      case 5:
        // Summoned units can summon in turn, so the storm stops adding to the crowd at 24 living
        // fighters.
        if (all.size() < 24) {
          ++summons;
          summon(one);
        }
        break;
      case 6:
      case 7:
        ++buffs;
        one->buff->AddBuff(other, 1, SourceType::Skill, make<User_skill_buff>(1, anyOf(Buff_Produce::kinds())));
        break;
    }
    --depth;
  }
};
}  // namespace

TEST_CASE("a real battle survives random casts, kills, summons and buffs from inside handlers") {
  Battlefield field;
  // Every row that Storm can draw has its template prepared here, before the dice are seeded.
  for (const int row : Storm::rows) field.templateOf(*GetFightData({.id = row}));
  Dice::seed(7);  // the same dice, however long the loading took
  const Ref<Storm> storm = make<Storm>(field);
  for (const char* id : {"m_1", "m_3", "m_8", "m_9", "m_12", "m_16", "m_19", "m_33"}) messages.add(id, storm.get(), &Storm::stir);

  for (int step = 0; step < 1200 && !GameInfo::isFightEnd(); ++step) {
    // Reinforcements come at most every tenth step, and only while fewer than 14 are alive.
    if (step % 10 == 0 && Storm::living().size() < 14) storm->sendIn();
    loop.step(loop.fixedStep);
    // A NaN or an infinity in either the life or the position makes the sum non-finite, so one
    // check covers both.
    for (const Ref<Character>& unit : Storm::living()) REQUIRE(std::isfinite(unit->currentLifePoints() + unit->position().length()));
  }
  // A battle that ended early or had few events would survive too easily, so each kind must have
  // happened at least ten times.
  CHECK(std::min({storm->casts, storm->kills, storm->summons, storm->buffs}) >= 10);
  // With a depth above 2, every stir that leave() may still cause returns at once.
  storm->depth = 9;  // ends the storm
  field.leave();
}
