// Strikes targets with a move.
#pragma once
#include "battle/hits/IHit.h"
#include "battle/records/enums.h"

class HitBoxesScript;
class HitStageObjectInfo;
class MoveInfo;

namespace BattleUtility {

// The steps of a hit in a move. The first three act only once for each use of the hit.
void CreateHitTrigger(Hit& hit, const Ref<StageObject>& owner, HitBoxesScript& body);
void SetHurtActiveTrue(Hit& hit);
void DestroyHitTrigger(Hit& hit);  // keeps triggers that have a duration of their own
// Strikes once with an active hit: first its triggers without a duration of their own, then its hurt boxes.
void strikeWithMove(const Ref<Hit>& hit, const Ref<MoveInfo>& move, const Ref<StageObject>& owner, HitBoxesScript& body);

Ref<HitStageObjectInfo> bookOf(MoveInfo& move);  // the record of the targets that its hits have struck
void ProcessTestTrigger(const Ref<Hit>& hit, const ContactPoints& positions, const Ref<StageObject>& attacker, const Ref<IHit>& target);

}  // namespace BattleUtility
