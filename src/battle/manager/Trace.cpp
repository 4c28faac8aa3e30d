/*
 * Writes a battle down as lines of text, each with the game time in front. Messages about
 * arrivals, hits and deaths add lines as they come in, and noteUnits() adds the state of all units
 * about once per second of game time. Both go through note(), and count() searches the collected
 * lines.
 */
#include "battle/manager/Trace.h"

#include "battle/buffs/BaseBuff.h"
#include "battle/buffs/BuffController.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/manager/sides.h"
#include "battle/objects/FightDataVo.h"
#include "battle/objects/messages.h"
#include "battle/records/MoveInfo.h"
#include "engine/scene/loop.h"

static std::string nameOrNobody(const Ref<BattleStageObject>& unit) { return unit ? Trace::nameOf(*unit) : "nobody"; }

Trace::Trace() {
  messages.add(ConstUtility::MESSAGESPAWNITEM, this, [this](const Message& m) {
    note("comes " + nameOrNobody(m.data.as<SpawnItemMessage>()->gameObject->get<BattleStageObject>()));
  });
  messages.add("m_16", this, [this](const Message& m) {
    const auto blow = m.data.as<CharacterOnHitEveneMessage>();
    note(format("{0} hits {1} for {2}", nameOrNobody(blow->hit), nameOrNobody(blow->hurt), toInt(blow->hurtValue)));
  });
  messages.add("m_8", this, [this](const Message& m) { note("dies " + nameOrNobody(m.data.as<CharacterDiedEveneMessage>()->died)); });
  loop.onBegin.add(this, &Trace::noteUnits);  // later in a frame, bodies are moved to the places where they are drawn
}

int Trace::count(std::string_view piece) const {
  // Counts lines, not occurrences: a line with the piece in it twice counts once, and an empty
  // piece matches all lines.
  return int(std::ranges::count_if(lines, [piece](const std::string& line) { return line.find(piece) != std::string::npos; }));
}

void Trace::note(const std::string& what) {
  // Without a battle manager, the time is written as 0.
  lines.push_back(decimals(InGameManager_Base::IsValid() ? InGameManager_Base::I()->clock.GameRunTime : 0, 2) + " " + what);
}

void Trace::noteUnits() {
  const Ref<InGameManager_Base> battle = InGameManager_Base::IsValid() ? InGameManager_Base::I() : nullptr;
  // The exchange stores the current second and compares it with the one before. From 3.98 to 4.01
  // it changes from 3 to 4 and the units are noted; at 4.03 it is still 4. Until the battle is
  // ready, the test ends earlier and `second` stays untouched.
  if (!battle || !battle->isReadyStart || std::exchange(second, int(battle->clock.GameRunTime)) == int(battle->clock.GameRunTime)) return;
  for (const Ref<Character>& unit : battle->units.all)
    if (unit) note("  " + describe(*unit));
}

std::string Trace::nameOf(const BattleStageObject& unit) { return unit.FightRoleVo() ? unit.FightRoleVo()->name : unit.object().name; }

std::string Trace::describe(const Character& unit) {
  const Vec3 place = unit.position();
  // Gives lines such as "Tank own 80/100 at 1.25,0.75,2.25 - +12 +7": life and full life, the
  // place, a dash for no current move, then the sId of each buff.
  std::string line = format("{0} {1} {2}/{3} at {4},{5},{6} {7}", nameOf(unit), isOwnSide(unit) ? "own" : "foe",
                            toInt(unit.currentLifePoints()), toInt(unit.LifePoints()), decimals(place.x, 2), decimals(place.y, 2),
                            decimals(place.z, 2), unit.currentMove() ? unit.currentMove()->moveName : "-");
  for (const Ref<BaseBuff>& buff : unit.buff->buffs) line += " +" + text(buff->sId);
  return line;
}
