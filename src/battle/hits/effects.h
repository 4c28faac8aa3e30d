// What is seen and heard of hits and moves.
#pragma once
#include "battle/hits/IHit.h"
#include "battle/records/enums.h"

class EffectController;
struct HitTypeOptions;
class MoveInfo;
struct MoveParticleEffect;
struct ParticleInfo;
class SceneObject;

namespace BattleUtility {

void CreateHitEffect(const Ref<StageObject>& from, const Ref<StageObject>& to, const Hit& hit, const ContactPoints& location,
                     const HitTypeOptions& options, bool useHitOverrideEffect);
Vec3 GetParticleSpawnPoint(HitEffectSpawnPoint point, const ContactPoints& location);
void HitEffectShakeCamera(const Ref<StageObject>& from, const Ref<StageObject>& to, const HitTypeOptions& options, const SceneObject& at);
bool CanGetHitShake(const Ref<StageObject>& unit);
void PlayHitEffectSound(const HitTypeOptions& options, const Ref<SceneObject>& at);

Ref<SceneObject> CreateParticleEffect(const Ref<StageObject>& owner, MoveInfo& move, const MoveParticleEffect& entry,
                                      bool isNetCreate = false);
Ref<EffectController> CreateParticleEffect(const Ref<StageObject>& owner, const ParticleInfo& info);  // of a basic move
void FixedBeforeEffect(const Ref<SceneObject>& owner, const MoveInfo& move);  // its effects keep their pace in the owner's hit pause
void DestroyParticleEffects(MoveInfo& move);                                  // those whose window is still open

}  // namespace BattleUtility
