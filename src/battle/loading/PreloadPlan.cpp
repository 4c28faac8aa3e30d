/*
 * Walks the records of a fight's units, tallies how many copies of each will be needed, and then
 * creates them over several frames. InitPreLoad empties the shared preloadPlan and must come
 * before any counting. Next, addFighter goes down from a unit to its move sets, moves, hits and
 * projectiles, filling the tallies. StartProcessPreLoad then runs carryOutThePlan, which turns the
 * tallies into pooled objects, clears the plan and sets doPreLoadEnd. Nothing may change the plan
 * between that start and doPreLoadEnd, as the creating routines walk it across frames.
 */
#include "battle/loading/PreloadPlan.h"

#include "battle/hits/ProjectileMoveScript.h"
#include "battle/hits/moves.h"
#include "battle/moves/FightHub.h"
#include "battle/objects/FightDataVo.h"
#include "battle/objects/messages.h"
#include "battle/records/CharacterInfo.h"
#include "battle/records/MoveInfo.h"
#include "battle/session/GameInfo.h"
#include "battle/session/neighbours.h"
#include "battle/units/Character.h"
#include "engine/core/log.h"
#include "engine/scene/pool.h"
#include "framework/GlobalData.h"
#include "stage/effects/EffectManager.h"
#include "stage/sound/SoundManager.h"

using BattleUtility::CalculatePreLoadCount;

// --- counting what the fight needs

void PreloadPlan::addEffect(const Ref<SceneObject>& effect, int amount, bool add) {
  CalculatePreLoadCount(effects, effect, amount, add, true);
}

// The text in "of" is only used for the debug log. Clips land in a set, so a clip shared by many
// moves is played only once.
void PreloadPlan::addSounds(const BaseSoundEffect& sounds, const std::string& of) {
  for (const BaseSoundEffect::Sounds& each : sounds.sounds) {
    if (!each.sound.empty()) clips.insert(each.sound);
    else if (GlobalData::I()->debugBattleLoadInfo) logInfo(of + " has a sound without a clip");
  }
}

void PreloadPlan::addHitEffect(const Ref<HitTypeOptions>& hit, int amount, bool add) {
  if (!hit) return;
  addEffect(hit->hitParticle, amount, add);
  addSounds(hit->soundEffect, "a hit");
}

// Counting and creating both go through this list, so they agree on which basic moves matter.
// Empty slots are dropped here, and callers may use each entry without a check.
static std::vector<Ref<BasicMoveInfo>> eachBasicMove(const BasicMoves& all) {
  std::vector<Ref<BasicMoveInfo>> each{all.idle, all.moveForward, all.getHitHigh, all.diedFromStanding, all.moveing, all.moveEnd};
  std::erase_if(each, std::logical_not());
  return each;
}

// Plans only the sounds and effects. The basic moves themselves aren't counted here: carryOut
// derives them from the planned move sets.
void PreloadPlan::addBasicMoves(const BasicMoves& basics, int amount, bool add) {
  for (const Ref<BasicMoveInfo>& basic : eachBasicMove(basics)) {
    for (const SoundEffect& sound : basic->soundEffects) addSounds(sound.soundEffect, "a basic move");
    for (const MoveParticleEffect& cast : basic->particleEffects) addEffect(cast.particleEffect.prefab, amount, add);
  }
}

void PreloadPlan::addMove(const Ref<MoveInfo>& move, int amount, bool add) {
  // Caps the hit effects of a single hit. With a totalAllHits of 25 it plans 10 copies, with 3 it
  // plans 3.
  constexpr int mostPerHit = 10;
  if (!move) return;
  CalculatePreLoadCount(moves, move, amount, add, true);
  for (const SoundEffect& sound : move->soundEffects) addSounds(sound.soundEffect, move->moveName);
  // One copy for each cast, whatever the amount of the move. With add, two moves that cast the
  // same effect still plan two copies.
  for (const MoveParticleEffect& cast : move->particleEffects) addEffect(cast.particleEffect.prefab, 1, add);
  for (const Ref<Hit>& hit : move->hits)
    if (hit->overrideHitEffects) addHitEffect(hit->currentHitEffect(), std::min(hit->totalAllHits, mostPerHit), add);
  for (const Ref<Projectile>& projectile : move->projectiles) addProjectile(projectile, amount, add);
}

void PreloadPlan::addProjectile(const Ref<Projectile>& projectile, int amount, bool add) {
  // Stops at a projectile that is already being planned further up. If A launches B and B launches
  // A, then A and B are counted once each and the second A ends the descent. Without this the
  // recursion would never end.
  if (!projectile || std::ranges::count(launchers, projectile)) return;
  if (projectile->overrideHitEffects)
    addHitEffect(projectile->hitEffects, std::min(projectile->totalAllHits, GlobalData::I()->BattlePreLoadHitCount()), add);
  for (const ProjectileSoundEffect& sound : projectile->soundEffects) addSounds(sound.soundEffect, "a missile");
  addEffect(projectile->hitGroundPrefab, amount, add);
  addEffect(projectile->impactPrefab, amount, add);
  CalculatePreLoadCount(effects, projectile->projectilePrefab, amount, add, false);

  // Only a prefab with a ProjectileMoveScript can name children. For others the work ends here,
  // before anything is pushed to launchers.
  const Ref<ProjectileMoveScript> flight =
      projectile->projectilePrefab ? projectile->projectilePrefab->get<ProjectileMoveScript>() : nullptr;
  if (!flight) return;
  launchers.push_back(projectile);
  for (const Ref<Projectile>& child : flight->P2PData) addProjectile(child, amount, add);
  // Taken off again, so that the same projectile is counted once more when another move or
  // launcher uses it. The list holds just the current chain, not everything seen so far.
  launchers.pop_back();
}

// Compares by prefix: a skill counts if the move's name begins with the text for its state,
// whatever follows. Skills whose us isn't set are passed over.
static bool hasSkillFor(const FightDataVo& record, const MoveInfo& move) {
  return std::ranges::any_of(record.skills, [&](const auto& known) {
    return known.second->us && move.moveName.starts_with(BattleUtility::GetMoveInfoState(known.second->state));
  });
}

// The amount goes only to the falldown effects. The set itself counts once for each call, and its
// moves get a fixed number of copies. Ordinary attacks are always planned, while skills are left
// out if there is a record that doesn't have them. Without a record, all attack moves are planned.
void PreloadPlan::addMoveSet(const Ref<MoveSetDataScriptableObj>& set, int amount, const Ref<FightDataVo>& record) {
  constexpr int copies = 2;  // one belongs to the stance, the other is played
  if (!set) return;
  if (set->overrideFalldownEffect)
    for (const Ref<HitTypeOptions>& fall : {set->FallDownLowEffect, set->FallDownHightEffect}) addHitEffect(fall, amount, true);
  CalculatePreLoadCount(moveSets, set, 1, true, true);
  addBasicMoves(*set->basicMoves, 1, true);
  for (const Ref<MoveInfo>& move : {set->appearMoveInfo, set->cinematicIntro, set->cinematicOutro, set->diedMoveInfo, set->substitution,
                                    set->victory, set->failure, set->moveingMoveInfo, set->moveEndMoveInfo})
    addMove(move, copies, true);
  for (const Ref<MoveInfo>& move : set->attackMoves)
    if (move && (!record || !move->isSkill() || hasSkillFor(*record, *move))) addMove(move, copies, true);
}

void PreloadPlan::addFighter(const Character& fighter, int amount, const Ref<FightDataVo>& record) {
  const Ref<CharacterInfo> definition = fighter.originalCharacterInfo;
  if (!definition) return;
  CalculatePreLoadCount(definitions, definition, 1, true, true);
  addEffect(fighter.destroyEffect, 1, true);
  addEffect(fighter.createEffect, 1, true);
  // With a record, just the stance it names is planned: from stances 1, 2 and 3 and a record with
  // 2, only 2. A lone stance is planned even if its number differs.
  for (MoveSetData& stance : definition->moves)
    if (!record || definition->moves.size() == 1 || int(stance.combatStance) == record->moveSetData())
      addMoveSet(stance.originalMoveSetData(), amount, record);
}

// --- creating what was counted

static Routine makeEffects(const PreloadPlan* plan, AsyncUploadTimeSlice* slice) {
  const Ref<EffectManager> pool = EffectManager::CreateInstance(true);
  for (const auto& [effect, count] : plan->effects) {
    // The pool has to know the effect before PreLoad can ask for it by its id.
    pool->RegisterAssetPool(effect, "");
    co_await pool->PreLoad(effect->id(), count, slice);
  }
}

// Plays each clip once without volume, so that it later starts without delay.
static Routine playClips(const PreloadPlan* plan) {
  // Spreads the clips over frames: 75 clips pause after the 30th and the 60th, and the last 15 run
  // on without a pause.
  constexpr int inOneFrame = 30;
  int played = 0;
  for (const std::string& clip : plan->clips) {
    SoundManager::PlayKeySound3DAtVector3(clip, {}, {.volumePercentage = 0});
    if (++played % inOneFrame == 0) co_await frame();
  }
}

// The first step collects the records in taken and the second gives them back, so the second has
// to wait until the first is over.
template <class T> static Routine fillRecordPools(const Counts<T>* counts, AsyncUploadTimeSlice* slice) {
  std::vector<Ref<T>> taken;
  co_await BattleUtility::AsyncPreLoadDataPool(counts, &taken, slice);
  co_await BattleUtility::AsyncResetDataPool(&taken, slice);
}

static Routine carryOut(const PreloadPlan* plan, AsyncUploadTimeSlice* slice) {
  // A basic move that several sets share is one key here, so it is prepared once, with a count of
  // 1.
  Counts<BasicMoveInfo> basics;
  for (const auto& [set, count] : plan->moveSets)
    for (const Ref<BasicMoveInfo>& basic : eachBasicMove(*set->basicMoves)) basics[basic] = 1;
  co_await makeEffects(plan, slice);
  co_await playClips(plan);
  co_await fillRecordPools(&plan->moves, slice);
  co_await fillRecordPools(&plan->definitions, slice);
  co_await fillRecordPools(&plan->moveSets, slice);
  co_await fillRecordPools(&basics, slice);
}

// --- the current battle's plan

std::vector<Ref<HitTypeOptions>> sharedHitEffects(const HitOptions& options) {
  // Empty slots are removed, but an effect that sits in two slots stays in the list twice.
  // InitPreLoad plans with add false, so such a double doesn't raise the count.
  std::vector<Ref<HitTypeOptions>> all{options.weakHit,    options.mediumHit,         options.heavyHit,
                                       options.crumpleHit, options.customHit1,        options.customHit2,
                                       options.customHit3, options.FallDownLowEffect, options.FallDownHightEffect};
  for (const CustomHitTypeOption& custom : options.customHitTypeOptions) all.push_back(custom.hitEff);
  std::erase_if(all, std::logical_not());
  return all;
}

void BattleUtility::InitPreLoad() {
  messages.send(ConstUtility::MESSAGEPRELOADBATTLEASSET);
  SpawnPool::named(ConstUtility::POOLINGAMEPOOL)->PreloadAgain();
  // Must be reset before the next run: the flag is still true from the last battle, and MakeUnits
  // would go on without waiting.
  doPreLoadEnd = false;
  preloadPlan = {};
  for (const Ref<HitTypeOptions>& hit : sharedHitEffects(FightHub::config->hitOptions))
    preloadPlan.addHitEffect(hit, GlobalData::I()->BattlePreLoadHitCount(), false);
}

static Routine carryOutThePlan() {
  AsyncUploadTimeSlice slice(0.1);
  plots().warmUpBarks();
  // Even with preloading switched off, the plan is cleared and the flag is set below, or whoever
  // waits for doPreLoadEnd would wait forever. The slice lives in this routine, which outlasts the
  // routines that get its address.
  if (GlobalData::I()->UsePreLoad()) co_await carryOut(&BattleUtility::preloadPlan, &slice);
  BattleUtility::preloadPlan = {};
  BattleUtility::doPreLoadEnd = true;
}

void BattleUtility::StartProcessPreLoad() { GameInfo::run(carryOutThePlan()); }
