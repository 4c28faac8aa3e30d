// Checks for moves that play, and the binding of a fighter's moves to skills.
#pragma once
#include <string>
#include <vector>

#include "battle/buffs/Buff_ConstEnum.h"
#include "battle/records/enums.h"
#include "engine/core/callback.h"

class BaseBuff;
class BattleStageObject;
struct CastingFrames;
class Character;
class CharacterInfo;
struct DamageValue;
class FightDataVo;
struct HitConfirm;
class MoveInfo;
class MoveSetScript;
class SkillData;
class StageObject;
class User_skill;
struct BuffData;
enum class BuffType;

namespace BattleUtility {

bool IsActive(ActiveType activeType, const StageObject& unit, int oneLifeKey);
bool IsActive(ActiveCondition condition, const HitConfirm& confirmed);
bool CanCasted(const MoveInfo& move, const CastingFrames& window);
std::string GetInputKey(const std::vector<ButtonPress>& execution, const std::vector<ButtonPress>& sequence);
std::string GetMoveInfoState(std::string_view state);

// Gives a fighter additional moves. They replace moves with the same name, and bring along all moves that they lead to.
void ChangeExternalMoves(const Ref<Character>& fighter, CombatStances stance, const std::string& skillId, const std::string& skillName,
                         const std::string& extra);
void ChangeExternalMoves(CharacterInfo& info, CombatStances stance, const std::vector<Ref<MoveInfo>>& newMoves);

// Adds the buffs that a transformed hero's move brings. Returns true if any was added.
bool AddGrowChangeBuff(const Ref<BattleStageObject>& from, const Ref<BattleStageObject>& to, const Ref<MoveInfo>& move,
                       SourceType sourceType, BuffType buffType, Callback<const BuffData&, const Ref<BaseBuff>&> added = {});

void SetInValidMove(MoveSetScript& moveSet, const Ref<FightDataVo>& record);  // binds moves to skills. A move without a skill can't be used
void ProcessMoveInfoDamageValue(MoveInfo& move, const Ref<SkillData>& skill);
void UpdateDamageValue(const User_skill& skill, DamageValue& value);
void UpdateCharacterSkill_CD_Gauge(const Ref<Character>& fighter);  // makes moves of the type AoYi use the side's shared gauge or cooldown

void ToKillCharacter(const Ref<Character>& fighter);  // removes the fighter immediately, whatever life is left

}  // namespace BattleUtility
