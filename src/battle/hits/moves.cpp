/*
 * Answers checks about moves in play and fits a fighter's moves to its records.
 * ChangeExternalMoves merges additional moves into a move set. SetInValidMove looks up each move's
 * skill and passes it to bindToSkill, which copies cost, cooldown and reach and has the damage
 * rows bound to the move's hits and projectiles. The results are written into the move objects
 * themselves, so whoever else holds the same moves sees them too.
 */
#include "battle/hits/moves.h"

#include "assets/LoadManager.h"
#include "battle/buffs/BaseBuff.h"
#include "battle/fighter/ControlsScript.h"
#include "battle/hits/HitBoxesScript.h"
#include "battle/hits/ProjectileMoveScript.h"
#include "battle/moves/FightHub.h"
#include "battle/moves/MoveSetScript.h"
#include "battle/objects/FightDataVo.h"
#include "battle/records/CharacterInfo.h"
#include "battle/units/Character.h"
#include "data/heroes/Base_pet.h"
#include "stage/camera/OrbitRig.h"

// --- checks

bool BattleUtility::IsActive(ActiveType activeType, const StageObject& unit, int oneLifeKey) {
  // Tested before Any, so a key already used in this life shuts out even a unit that Any would
  // admit.
  if (has(activeType, ActiveType::OneLifeOneTimes) && unit.oneLifeOneTimesKey.contains(oneLifeKey)) return false;
  if (has(activeType, ActiveType::Any)) return true;
  const StageObjectTag side = unit.stageObjectTag();
  const bool isPlayer = side == StageObjectTag::Player || &unit.object() == rigs::battlePlayer().get();  // also the hero on the car
  return (has(activeType, ActiveType::Player) && isPlayer) || (has(activeType, ActiveType::Enemy) && side == StageObjectTag::Opponent) ||
         (has(activeType, ActiveType::Friend) && side == StageObjectTag::Friend) ||
         (has(activeType, ActiveType::Boss) && unit.object().tag == "Boss");
}

bool BattleUtility::IsActive(ActiveCondition condition, const HitConfirm& confirmed) { return confirmed.meets(condition); }
bool BattleUtility::CanCasted(const MoveInfo& move, const CastingFrames& window) { return window.reached(move.currentFrame); }

// Keeps the order of the buttons. A button without an input in the config is left out.
static std::vector<std::string> buttonNames(const std::vector<ButtonPress>& buttons) {
  const auto& inputs = FightHub::config->player1_Inputs;
  std::vector<std::string> names;
  for (const ButtonPress button : buttons)
    if (const auto input = std::ranges::find_if(inputs, [&](const auto& each) { return each->engineRelatedButton == button; });
        input != inputs.end())
      names.push_back((*input)->inputButtonName);
  return names;
}

// For execution buttons named X and Y and a sequence button named Z, the key is X_Y|_Z: each
// sequence name brings its own underscore, even the first. Without execution buttons the key is
// empty, whatever the sequence holds.
std::string BattleUtility::GetInputKey(const std::vector<ButtonPress>& execution, const std::vector<ButtonPress>& sequence) {
  if (execution.empty()) return "";
  std::string key = join(buttonNames(execution), "_");
  if (!sequence.empty()) key += "|";
  for (const std::string& name : buttonNames(sequence)) key += "_" + name;
  return key;
}

std::string BattleUtility::GetMoveInfoState(std::string_view state) {
  return std::string(state.starts_with("W_Skill") ? "W_Skill" : state);
}

// --- additional moves

namespace {
// The attack moves of one move set, each name once.
struct MergedMoves {
  std::vector<Ref<MoveInfo>> moves;

  // The first move with a name stays and later ones are refused. The result tells addAllBehind
  // whether to walk on.
  bool add(const Ref<MoveInfo>& move) {
    if (!move || std::ranges::any_of(moves, [&](const Ref<MoveInfo>& known) { return known->moveName == move->moveName; })) return false;
    moves.push_back(move);
    return true;
  }
  // Adds the moves reachable through frame links, previous moves and required moves. It walks on
  // from a move if add accepted it, which ends loops: with A in the list, leading to B, and B
  // leading back to A, the second A is refused.
  void addAllBehind(const MoveInfo& move) {
    std::vector<Ref<MoveInfo>> next;
    for (const FrameLink& link : move.frameLinks) next.insert(next.end(), link.linkableMoves.begin(), link.linkableMoves.end());
    next.insert(next.end(), move.previousMoves.begin(), move.previousMoves.end());
    for (const auto& required : move.selfConditions.requiredMoveInfo) next.push_back(required.moveInfo);
    for (const Ref<MoveInfo>& each : next)
      if (add(each)) addAllBehind(*each);
  }
};
}  // namespace

void BattleUtility::ChangeExternalMoves(CharacterInfo& info, CombatStances stance, const std::vector<Ref<MoveInfo>>& newMoves) {
  for (MoveSetData& set : info.moves) {
    const Ref<MoveSetDataScriptableObj> data = set.combatStance == stance ? set.runtimeMoveSetData() : nullptr;
    if (!data) continue;
    MergedMoves merged;
    for (const Ref<MoveInfo>& old : data->attackMoves) {
      // A successor takes the old move's place in the list, so the order stays. With Jab and Kick
      // in the set and a new Kick that leads to Jab and Throw, the result is Jab, the new Kick,
      // Throw; the linked Jab is refused because the old one holds the name.
      const auto successor =
          std::ranges::find_if(newMoves, [&](const Ref<MoveInfo>& move) { return old && move->moveName == old->moveName; });
      merged.add(successor == newMoves.end() ? old : *successor);
    }
    for (const Ref<MoveInfo>& move : newMoves) {
      merged.add(move);
      // Runs even if add refused the move: a successor is already in the list, but the moves it
      // leads to may not be.
      merged.addAllBehind(*move);
    }
    data->attackMoves = merged.moves;
  }
}

void BattleUtility::ChangeExternalMoves(const Ref<Character>& fighter, CombatStances stance, const std::string& skillId,
                                        const std::string& skillName, const std::string& extra) {
  if (!fighter || skillId.empty() || skillName.empty()) return;
  // `extra` is put before the id without a separator, so a folder must bring its own slash. If no
  // asset is found, nothing changes.
  if (const Ref<MoveInfo> move = LoadManager::GetBundleAsset<MoveInfo>("battle/skills/" + extra + skillId, skillName))
    ChangeExternalMoves(*fighter->characterInfo, stance, {move});
}

// --- a transformed hero's buffs

bool BattleUtility::AddGrowChangeBuff(const Ref<BattleStageObject>& from, const Ref<BattleStageObject>& to, const Ref<MoveInfo>& move,
                                      SourceType sourceType, BuffType buffType, Callback<const BuffData&, const Ref<BaseBuff>&> added) {
  const Ref<FightDataVo> record = from ? from->FightRoleVo() : nullptr;
  if (!record || !record->currentGrowChange()) return false;
  const auto& byKey = record->currentGrowChange()->blindBuffDic();
  // Passive buffs are looked up under one fixed key, others under both the move's name and its
  // data id.
  const std::vector<std::string> keys =
      buffType == BuffType::Passive ? std::vector<std::string>{"Passive"} : std::vector{move->moveName, move->CurrentDataID1()};
  const int attackType = move ? int(move->moveType) : 0;
  bool any = false;
  for (const std::string& key : keys) {
    if (key.empty() || !byKey.contains(key)) continue;
    for (const BuffData& entry : byKey.at(key)) {
      // The entry's `to` picks the receiver: 0 is `from`, 1 is `to`, and another value skips the
      // entry.
      const Ref<BattleStageObject> receiver = entry.to == 0 ? from : entry.to == 1 ? to : nullptr;
      if (entry.type != buffType || !receiver) continue;
      const Ref<BaseBuff> buff = receiver->buff->AddBuff(from, attackType, sourceType, entry.skillBuff(), record);
      // The callback also runs if AddBuff returned null, so it has to check the buff.
      added(entry, buff);
      any |= bool(buff);
    }
  }
  return any;
}

// --- moves and skills

void BattleUtility::UpdateDamageValue(const User_skill& skill, DamageValue& value) {
  const List<User_skill_damage>& rows = skill.DamageList();
  if (rows.empty()) return;
  Ref<User_skill_damage> row;
  // The row is sought by position, then by id, and failing both the first is taken. With 3 rows,
  // position 1 gives the second row; position 5 is out of range, so the id decides unless it is
  // negative.
  if (value.damagePos >= 0 && value.damagePos < int(rows.size())) row = rows[size_t(value.damagePos)];
  else if (value.damageId >= 0) row = skill.Damage(value.damageId);
  if (!row) row = rows[0];
  value.user_Skill_Damage = row;
  // The id of the row found is written back, so a later call without a usable position searches by
  // this id.
  value.damageId = row->bid;
  value.buffIds = row->BaseDamage() ? row->BaseDamage()->buffIds : "";
}

// way: the templates that led here. The walk ends at a template that leads back to itself.
static void bindProjectile(Projectile& entry, const User_skill& skill, std::vector<Ref<SceneObject>> way) {
  // This comes before the test for a loop, so an entry that leads back to a known template still
  // gets its row. TestTrigger entries keep their value, but their children are bound all the same.
  if (entry.hitConfirmType != HitConfirmType::TestTrigger) BattleUtility::UpdateDamageValue(skill, entry.damageValue);
  const Ref<ProjectileMoveScript> script = entry.projectilePrefab ? entry.projectilePrefab->get<ProjectileMoveScript>() : nullptr;
  if (!script || std::ranges::count(way, entry.projectilePrefab)) return;
  // Each call has its own copy of `way`, so two branches may pass through the same template; a
  // repeat on one path stops the walk.
  way.push_back(entry.projectilePrefab);
  for (const Ref<Projectile>& child : script->P2PData)
    if (child) bindProjectile(*child, skill, way);
}

void BattleUtility::ProcessMoveInfoDamageValue(MoveInfo& move, const Ref<SkillData>& skill) {
  if (!skill || !skill->us) return;
  for (const Ref<Hit>& hit : move.hits)
    if (hit->hitConfirmType != HitConfirmType::TestTrigger) UpdateDamageValue(*skill->us, hit->damageValue);
  for (const Ref<Projectile>& entry : move.projectiles) bindProjectile(*entry, *skill->us, {});
}

static void bindToSkill(MoveInfo& move, const std::string& id, const Ref<SkillData>& skill) {
  move.CurrentDataID1(id);
  if (!skill || !skill->us) return;
  BattleUtility::ProcessMoveInfoDamageValue(move, skill);
  if (!move.ignoreSqlMp) move.gaugeUsage = skill->us->Cost();
  if (!move.ignoreSqlCd) move.cdOnUsage = float(skill->us->CD());
  // A negative distance in the skill leaves the move's own. ProjectileLaunch::stretch later
  // divides by this value to lengthen flights.
  if (skill->us->atkDis() >= 0) move.attackDistance = skill->us->atkDis();
}

void BattleUtility::SetInValidMove(MoveSetScript& moveSet, const Ref<FightDataVo>& record) {
  // Without skills nothing is marked invalid, and the moves stay as they are.
  if (!record || record->skills.empty()) return;
  for (const Ref<MoveInfo>& move : moveSet.moves) {
    if (!move || move->CurrentDataID1().empty()) continue;
    const std::string id = record->GetSkilByNameStartsWidthState(move->moveName);
    if (id.empty()) moveSet.invalidMoveHashSet.insert(move->moveName);
    else bindToSkill(*move, id, record->skills.find(id));
  }
}

// The callbacks are kept for later, so they capture the config reference and the side by value.
// The side is fixed here, while the gauge is read anew whenever a callback runs.
static void shareGauge(CharacterInfo& info, const std::string& move, bool mine) {
  const Ref<GlobalInfo> options = FightHub::config;
  info.SetGaugePointsPublicFun(
      move, [=] { return options->GetMaxPublicGauge(); }, true);
  info.SetGetCurrentGaugePointsPublicFun(
      move, [=] { return mine ? options->GetMyPublicGauge() : options->GetOpPublicGauge(); }, true);
  info.SetSetCurrentGaugePointsPublicFun(
      move, [=](float to) { mine ? options->SetMyPublicGauge(to) : options->SetOpPublicGauge(to); }, true);
}

static void shareCooldown(CharacterInfo& info, const std::string& move, bool mine) {
  const Ref<GlobalInfo> options = FightHub::config;
  info.SetMoveCDPublicFun(
      move, [=] { return options->GetMovePublicSkillCD(); }, true);
  info.SetMoveUseTimePublicAct(
      move, [=] { mine ? options->UseMyPublicSkill() : options->UseOpPublicSkill(); }, true);
  info.SetMoveUseTimePublicFun(
      move, [=] { return mine ? options->GetMyPublicSkillUse() : options->GetOpPublicSkillUse(); }, true);
}

void BattleUtility::UpdateCharacterSkill_CD_Gauge(const Ref<Character>& fighter) {
  if (!fighter || !fighter->IsTag(StageObjectTag::PlayerController)) return;
  const std::string& tag = fighter->object().tag;
  const bool mine = tag == "Friend" || tag == "Player";
  if (!mine && tag != "Enemy" && tag != "Boss") return;
  // A leader's AoYi moves use the side's shared cooldown, those of other fighters its shared
  // gauge.
  for (const Ref<MoveInfo>& move : fighter->moveSetScript()->moves)
    if (move->moveType == MoveType::AoYi) (fighter->leader ? shareCooldown : shareGauge)(*fighter->characterInfo, move->moveName, mine);
}

void BattleUtility::ToKillCharacter(const Ref<Character>& fighter) {
  fighter->controlsScript()->moves.SetStoredMove(nullptr);
  fighter->StopAI();
  fighter->IsDied = true;
  fighter->hitBoxesScript()->HideHitBoxes(true);
  fighter->DespawnAI();
  // Both events come after IsDied is set and the AI is despawned, so listeners find the fighter
  // already dead.
  FightHub::FireOnCharacterDied(fighter, nullptr, false);
  FightHub::FireOnCharacterDestroy(fighter, 0);
}
