// What became of one fighter in a fight: missions ask at its end.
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
  void SetDied();  // of whatever: a wound or a curse strikes no blow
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
