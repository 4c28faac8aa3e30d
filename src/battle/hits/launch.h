// Launches projectiles.
#pragma once
#include <vector>

#include "engine/core/ref.h"

class EffectController;
class IOnTriggerTest;
class MoveInfo;
class Projectile;
class SceneObject;
class StageObject;
class TagMark;

namespace BattleUtility {

// Called in each step of a move. Launches the projectile when the move has reached one of the projectile's casting frames.
void castProjectile(Projectile& entry, const Ref<MoveInfo>& move, const Ref<StageObject>& owner, const Ref<IOnTriggerTest>& body);

// Returns the flying effect. Null: nothing was launched.
Ref<EffectController> CreateProjectile(const Ref<StageObject>& owner, const Ref<SceneObject>& ownerTr, Projectile& entry,
                                       const Ref<MoveInfo>& move);
Ref<EffectController> CreatepP2Projectile(const Ref<StageObject>& owner, const Ref<SceneObject>& center,
                                          const std::vector<Ref<TagMark>>& parentTargets, Projectile& entry, const Ref<MoveInfo>& move,
                                          Projectile& parentEntry);

}  // namespace BattleUtility
