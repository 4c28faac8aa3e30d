/*
 * Runs the life of a buff and reads its parameters. The roll comes first, through
 * GetSetRandomResult; Enter relies on its result, Update then acts at intervals until the duration
 * is over, and Exit closes the buff. Times count from enterTime on the clock of TimeManager.
 */
#include "battle/buffs/BaseBuff.h"

#include <cmath>

#include "battle/objects/BattleStageObject.h"
#include "battle/objects/FightDataVo.h"
#include "battle/objects/dice.h"
#include "framework/TimeManager.h"

BaseBuff::Unit BaseBuff::owner() const { return holder ? buffValue()->owner : nullptr; }
float BaseBuff::currentTime() const { return TimeManager::fixedTimeUnPause() - enterTime; }
// A buff that always works doesn't roll, so that it doesn't change later rolls in the fight.
bool BaseBuff::roll() const { return probability >= 100 || Dice::value() <= probability / 100; }

// With 4 seconds gone, a new duration of 10 leaves 6, or the full 10 if updateEnterTime is set.
void BaseBuff::SetDuration(float seconds, bool updateEnterTime) {
  if (updateEnterTime) enterTime = TimeManager::fixedTimeUnPause();
  duration = seconds;
}

bool BaseBuff::Enter() {
  enterTime = TimeManager::fixedTimeUnPause();
  if (!randomResult || !isValid) return false;
  CreateEnterEff();
  onEnterBuffAction(*this);
  // Update would end such a buff at its first call without acting, so its one action has to happen
  // here.
  if (duration <= 0) isTriggerBuffOnEnter = true;
  if (isTriggerBuffOnEnter) act();
  return true;
}

bool BaseBuff::Update() {
  // The end is checked before the trigger. With a duration of 3, a spacing of 1 and a first
  // trigger at 0, actions fall due at 0, 1 and 2, but not at 3.
  if (currentTime() >= duration) return false;
  CreateUpdateEff();
  if (triggerIsDue()) act();
  return true;
}

bool BaseBuff::triggerIsDue() {
  if (currentTime() < nextTriggerTime) return false;
  // Counts on from the planned time, not from now, so late steps don't shift the rhythm. It also
  // moves on if the buff is invalid at the moment.
  nextTriggerTime += spacing;
  return isValid && randomResult;
}

void BaseBuff::act() {
  if (!onUpdateBuffAction) return;
  CreateHitEff();
  onUpdateBuffAction(*this);
}

void BaseBuff::Exit() {
  if (giver) parent()->OnChildExit(*this);
  CreateExitEff();
  // The action is taken out before it runs, so a second Exit can't repeat it.
  std::exchange(onExitBuffAction, {})(*this);
}

// --- parameters

// Returns what the initiator's transformation adds to this parameter.
static float growthOf(const BaseBuff& buff, std::string_view key) {
  return buff.initiator ? as<float>(buff.initiator->buffdataUp(text(buff.sId), key)) : 0;
}

// A missing key gives nullopt, even if the transformation would add something to it.
template <class T> std::optional<T> BaseBuff::TryGetValue(std::string_view key) const {
  const Json* value = valueDict.find(key);
  if (!value) return std::nullopt;
  // An int is rounded before the growth is added: 2.6 with a growth of 1 gives 4.
  if constexpr (std::is_same_v<T, float>) return as<float>(*value) + growthOf(*this, key);
  else if constexpr (std::is_same_v<T, int>) return toInt(std::nearbyint(as<double>(*value)) + growthOf(*this, key));
  else if constexpr (std::is_same_v<T, std::vector<int>>) return listOf<int>(*value);
  else return as<T>(*value);
}
// The template's body is visible only here, so a further type needs its own line.
template std::optional<int> BaseBuff::TryGetValue(std::string_view) const;
template std::optional<float> BaseBuff::TryGetValue(std::string_view) const;
template std::optional<bool> BaseBuff::TryGetValue(std::string_view) const;
template std::optional<std::string> BaseBuff::TryGetValue(std::string_view) const;
template std::optional<std::vector<int>> BaseBuff::TryGetValue(std::string_view) const;
