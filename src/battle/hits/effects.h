// What is seen and heard of hits and moves.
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
  float duration = -1;                // 0 or less: its own
  bool limited = true;                // it may be pushed out by newer ones
  Ref<StageObject> keepsPaceOf = {};  // in his hit pause
  std::string key = {};
};
void hangOn(SceneObject& effect, const Ref<SceneObject>& place);                          // on a fighter it goes where his figure is drawn
Ref<EffectController> showEffect(const Ref<SceneObject>& effect, const EffectShow& how);  // from the pool; it goes back by itself
void playSounds(const BaseSoundEffect& sounds, const Ref<SceneObject>& at);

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
