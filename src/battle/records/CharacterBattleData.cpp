/*
 * Keeps the tally of one fighter: hits taken, falls, the time of death, the killer and the uses of
 * each skill. Uses are counted by name, and a second map leads from a skill's id to that name, so
 * both queries read the same count.
 */
#include "battle/records/CharacterBattleData.h"

#include "battle/objects/FightDataVo.h"
#include "battle/records/MoveInfo.h"
#include "engine/scene/loop.h"

CharacterBattleData::CharacterBattleData(const Ref<FightDataVo>& record) : Id(record ? record->eid : 0), TimeBorn(float(loop.time)) {}

void CharacterBattleData::SetHurt(bool died, const Ref<FightDataVo>& killer) {
  ++countHurt;
  // Hits on a dead fighter still count, but can't change its killer or time of death.
  if (!died || isDied) return;
  SetDied();
  if (killer) KillerId = killer->eid;
}

void CharacterBattleData::SetDied() {
  if (!std::exchange(isDied, true)) TimeDied = float(loop.time);
}

void CharacterBattleData::SetFall(PossibleStates states) {
  // Only the change into Down counts: Stand, Down, Down, Stand, Down makes 2.
  if (states != _states && states == PossibleStates::Down) ++countDown;
  _states = states;
}

// Counts the uses of a skill. Its follow-up moves have other names, and don't count.
void CharacterBattleData::SetSkill(const Ref<MoveInfo>& move) {
  if (!move) return;
  // Moves without skill data are all counted under "Roll", and only if that is their name.
  const std::string key = move->skillData ? move->skillData->state : "Roll";
  if (move->skillData) skillIdToName.emplace(move->skillData->id, key);
  if (move->moveName == key) ++skillNameToCount[key];
}

int CharacterBattleData::GetBySkillName(const std::string& name) const {
  const auto found = skillNameToCount.find(name);
  return found == skillNameToCount.end() ? 0 : found->second;
}

int CharacterBattleData::GetBySkillId(int id) const {
  const auto found = skillIdToName.find(id);
  return found == skillIdToName.end() ? 0 : GetBySkillName(found->second);
}

void CharacterBattleData::Clear() {
  skillIdToName.clear();
  skillNameToCount.clear();
}
