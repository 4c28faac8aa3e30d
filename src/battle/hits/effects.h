// Effects and sounds of hits and moves.
#pragma once
#include "battle/hits/IHit.h"
#include "battle/records/enums.h"

struct BaseSoundEffect;
class EffectController;
struct HitTypeOptions;
class MoveInfo;
struct MoveParticleEffect;
struct ParticleInfo;
class SceneObject;

namespace BattleUtility {

struct EffectShow {
  Pose pose;
  Ref<SceneObject> parent = {};
  float scale = 1;
  float duration = -1;                // 0 or less: the effect's own
  bool limited = true;                // newer effects may replace it
  Ref<StageObject> keepsPaceOf = {};  // it pauses and slows down with this unit
  std::string key = {};
};
void hangOn(SceneObject& effect, const Ref<SceneObject>& place);  // on a fighter, it follows the figure, even in a leap
// Shows an effect from the pool. It returns there when it ends.
Ref<EffectController> showEffect(const Ref<SceneObject>& effect, const EffectShow& how);
void playSounds(const BaseSoundEffect& sounds, const Ref<SceneObject>& at);

void CreateHitEffect(const Ref<StageObject>& from, const Ref<StageObject>& to, const Hit& hit, const ContactPoints& location,
                     const HitTypeOptions& options, bool useHitOverrideEffect);
Vec3 GetParticleSpawnPoint(HitEffectSpawnPoint point, const ContactPoints& location);
void HitEffectShakeCamera(const Ref<StageObject>& from, const Ref<StageObject>& to, const HitTypeOptions& options, const SceneObject& at);
bool CanGetHitShake(const Ref<StageObject>& unit);
void PlayHitEffectSound(const HitTypeOptions& options, const Ref<SceneObject>& at);

Ref<SceneObject> CreateParticleEffect(const Ref<StageObject>& owner, MoveInfo& move, const MoveParticleEffect& entry,
                                      bool isNetCreate = false);
Ref<EffectController> CreateParticleEffect(const Ref<StageObject>& owner, const ParticleInfo& info);  // for a basic move
void FixedBeforeEffect(const Ref<SceneObject>& owner, const MoveInfo& move);  // its effects slow down with the owner
void DestroyParticleEffects(MoveInfo& move);                                  // ends the move's effects that still last

}  // namespace BattleUtility
