// From a projectile's entry to the thing that flies.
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

// For each read of a move: launches whatever the entry has due by the move's frame.
void castProjectile(Projectile& entry, const Ref<MoveInfo>& move, const Ref<StageObject>& owner, const Ref<IOnTriggerTest>& body);

// Null when nothing was launched.
Ref<EffectController> CreateProjectile(const Ref<StageObject>& owner, const Ref<SceneObject>& ownerTr, Projectile& entry,
                                       const Ref<MoveInfo>& move);
Ref<EffectController> CreatepP2Projectile(const Ref<StageObject>& owner, const Ref<SceneObject>& center,
                                          const std::vector<Ref<TagMark>>& parentTargets, Projectile& entry, const Ref<MoveInfo>& move,
                                          Projectile& parentEntry);

}  // namespace BattleUtility
