/*
 * Follows a running fight and turns it into lines of text. Frame by frame it polls units and
 * effects and reports what differs from the look before, while blows, deaths and announcements
 * arrive as messages. Both sources append to the same per-fighter deeds, effect counts and events.
 * The two describing methods empty these as they read them, so whatever one of them has reported
 * won't appear in the other. The tally reads the battle's own totals instead and leaves the
 * records alone.
 */
#include "drive/course.h"

#include <algorithm>
#include <numeric>

#include "battle/buffs/BaseBuff.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/manager/Trace.h"
#include "battle/manager/sides.h"
#include "battle/objects/messages.h"
#include "battle/records/MoveInfo.h"
#include "battle/session/FightMission.h"
#include "battle/session/GameInfo.h"
#include "data/heroes/HeroTables.h"
#include "engine/scene/loop.h"
#include "stage/effects/EffectController.h"

static constexpr std::pair<std::string_view, const char*> announced[] = {{ConstUtility::MESSAGEALARM, "an alarm"},
                                                                         {ConstUtility::MESSAGEONSPAWNOPEN, "a wave begins"},
                                                                         {ConstUtility::MESSAGEONSPAWNEND, "it is in"},
                                                                         {ConstUtility::MESSAGEWARNINGIP, "a warning"},
                                                                         {ConstUtility::MESSAGEEXTERMINATE, "all are beaten"}};

static std::string nameOf(const Ref<BattleStageObject>& unit) { return "{" + Trace::nameOf(*unit) + "}"; }

static std::string nameOf(const BaseBuff& buff) {
  const Ref<Base_skill_buff> row = HeroTables::ListBaseSkillBuffs.find(buff.sId);
  return row && !row->name.empty() ? row->name : text(buff.sId);
}

static std::string counted(const std::string& what, int times) { return times > 1 ? what + "×" + text(times) : what; }

Course::Course() {
  // This look stores the present units, moves, buffs and effects as a baseline, so that later
  // looks report only changes.
  look();
  for (Fighter& fighter : fighters) fighter.deeds.clear();  // not reported: they happened before the recording
  effects.clear();
  loop.onBegin.add(this, &Course::look);
  messages.add(ConstUtility::MESSAGECHARACTERDIED, this, [this](const Message& m) {
    const auto fall = m.data.as<CharacterDiedEveneMessage>();
    of(fall->died).deeds.push_back({fall->killer ? "falls to " + nameOf(fall->killer) : "falls"});
  });
  messages.add(ConstUtility::MESSAGEHITINFO, this, [this](const Message& m) { hear(*m.data.as<HitInfoMessage>()); });
  for (const auto& [id, words] : announced) messages.add(id, this, [this, words = words](const Message&) { events.push_back(words); });
}

// --- descriptions

Lines Course::surroundings() {
  Lines all, seen;
  if (!events.empty()) all.push_back(join(std::exchange(events, {}), ", "));
  for (const auto& [effect, times] : std::exchange(effects, {})) seen.push_back(counted(effect, times));
  if (!seen.empty()) all.push_back("seen: " + join(seen, ", "));
  return all;
}

Lines Course::moment() {
  Lines all = surroundings();
  for (Fighter& fighter : fighters) {
    Lines deeds;
    for (const Deed& deed : std::exchange(fighter.deeds, {})) {
      deeds.push_back(deed.what);
      for (const int amount : deed.amounts) deeds.back() += " " + text(amount);
    }
    // A fighter that only walked or lost life stays unmentioned; its new state waits for its next
    // deed.
    if (deeds.empty()) continue;
    all.push_back(fighter.name + ": " + join(deeds, ", "));
    if (!fighter.unit || fighter.unit->IsDied) continue;
    const std::string state = format("; has {0} at {1}", toInt(fighter.unit->currentLifePoints()), decimals(fighter.unit->position().x, 1));
    // The old state is swapped out and compared, so life and position appear only if they differ
    // from what was last told.
    if (std::exchange(fighter.state, state) != state) all.back() += state;
  }
  return all;
}

Lines Course::whole() {
  // Keyed by fighter name, then by deed, so units of one name merge and the output is
  // alphabetical. If one {troll} hits {hero} for 120 and 300 and another for 80, the line is
  // "{troll}: {hero} 500 in 3"; two arrivals become "comes×2".
  std::map<std::string, std::map<std::string, Deed>> sums;
  for (Fighter& fighter : fighters)
    for (const Deed& deed : std::exchange(fighter.deeds, {})) {
      // The first deed of a kind is copied with its amounts and a count of 1, so only repeats need
      // adding.
      const auto [sum, isNew] = sums[fighter.name].try_emplace(deed.what, deed);
      if (isNew) continue;
      ++sum->second.times;
      sum->second.amounts.insert(sum->second.amounts.end(), deed.amounts.begin(), deed.amounts.end());
    }
  Lines all = surroundings();
  for (const auto& [name, deeds] : sums) {
    Lines words;
    for (const auto& [what, deed] : deeds)
      words.push_back(deed.amounts.empty() ? counted(what, deed.times)
                                           : format("{0} {1} in {2}", what, std::accumulate(deed.amounts.begin(), deed.amounts.end(), 0),
                                                    int(deed.amounts.size())));
    all.push_back(name + ": " + join(words, ", "));
  }
  return all;
}

std::string Course::tally() {
  const InGameManager_Base& battle = *InGameManager_Base::I();
  // A recorded outcome takes precedence over a survey of the present field.
  const FieldState field = GameInfo::outcome().field.value_or(battle.Survey());
  Lines all{format("{0} of {1} foes felled", field.felled, field.foes),
            format("{0} of {1} of their life taken", toInt(field.lifeTaken), toInt(field.foesLife)),
            format("{0} of damage", battle.tally.totalDamage)};
  if (battle.tally.heroesFallen) all.push_back(format("{0} heroes fallen", battle.tally.heroesFallen));
  if (!FightMission::listData.empty()) all.push_back("goals " + FightMission::GetResult());
  return "counted: " + join(all, ", ");
}

// --- recording

Course::Fighter& Course::of(const Unit& unit) {
  // Units are matched by identity, not by name, so two of the same name stay separate here.
  for (Fighter& known : fighters)
    if (known.unit.object() == unit.object()) return known;
  // Whatever mentions a unit first, a look, a blow or a death, also records its arrival. Adding
  // may move the vector's elements, so don't keep the returned reference across another call.
  fighters.push_back({unit, nameOf(unit)});
  fighters.back().deeds.push_back({isOwnSide(*unit) ? "joins him" : "comes"});
  return fighters.back();
}

void Course::look() {
  if (!InGameManager_Base::IsValid()) return;
  if (frames++ % 6 == 0) lookAtEffects();
  for (const Ref<Character>& unit : Characters(InGameManager_Base::I()->units.all))
    if (unit) lookAt(*unit, of(unit));
}

void Course::lookAtEffects() {
  // The old limit must hold for the whole loop, as effects may come in any order. With latest at 7
  // and effects 9 and 8 found, both count; raising latest at once would lose 8.
  int age = latest;
  for (const Ref<EffectController>& effect : loop.findAll<EffectController>()) {
    if (effect->age <= latest) continue;
    age = std::max(age, effect->age);
    ++effects[effect->object().name];
  }
  latest = age;
}

void Course::lookAt(const Character& unit, Fighter& fighter) {
  const Ref<MoveInfo> move = unit.currentMove();
  // Compared by identity, so a move that lasts many frames is reported once.
  const bool isNew = std::exchange(fighter.move, move).object() != move.object();
  if (isNew && move && move->moveName != "Attack1") fighter.deeds.push_back({move->moveName});  // a normal attack shows in its blows
  Lines buffs;
  for (const Ref<BaseBuff>& buff : unit.buff->buffs) buffs.push_back(nameOf(*buff));
  // Only a name's presence is compared: a second buff of a name already held adds nothing, and "−"
  // waits until none is left.
  for (const std::string& buff : buffs)
    if (!std::ranges::count(fighter.buffs, buff)) fighter.deeds.push_back({"+" + buff});
  for (const std::string& buff : fighter.buffs)
    if (!std::ranges::count(buffs, buff)) fighter.deeds.push_back({"−" + buff});
  fighter.buffs = std::move(buffs);
}

// Blows at the same target are joined: "{troll} 120 300".
void Course::hear(const HitInfoMessage& blow) {
  if (!blow.hurtObj) return;
  const bool heals = blow.numberType == HurtNumberType::addHp;
  const std::string whom = blow.obj ? nameOf(blow.hurtObj)
                           : heals  ? "healed"
                                    : "loses",
                    how = blow.miss         ? " missed"
                          : blow.isImmunity ? " immune"
                          : blow.crit       ? " critically"
                                            : "";
  // Without an attacker, the deed belongs to the one hurt, as "loses" or "healed".
  std::vector<Deed>& deeds = of(blow.obj ? blow.obj : blow.hurtObj).deeds;
  // Only the latest deed can be continued. Hits of 120 and 300 share one entry, a critical 500
  // opens another, and a plain hit after that opens a third.
  if (deeds.empty() || deeds.back().what != whom + how) deeds.push_back({whom + how});
  deeds.back().amounts.push_back(blow.hurt);
}
