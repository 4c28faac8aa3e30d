// What happened to one fighter in a fight. Missions read it at the end.
#pragma once
#include <map>

#include "battle/records/enums.h"
#include "engine/core/ref.h"

class FightDataVo;
class MoveInfo;

class CharacterBattleData : public Object {
 public:
  explicit CharacterBattleData(const Ref<FightDataVo>& record);
  int Id = 0, KillerId = 0;
  float TimeBorn = 0, TimeDied = 0;
  int countHurt = 0, countDown = 0;
  bool isDied = false;

  void SetHurt(bool died, const Ref<FightDataVo>& killer);
  void SetDied();  // for any cause of death: buffs can kill without a hit
  void SetFall(PossibleStates states);
  void SetSkill(const Ref<MoveInfo>& move);
  int GetBySkillName(const std::string& name) const;
  int GetBySkillId(int id) const;
  void Clear();

 private:
  std::map<int, std::string> skillIdToName;
  std::map<std::string, int> skillNameToCount;
  PossibleStates _states = PossibleStates::Stand;
};
