// How a move strikes.
#pragma once
#include "battle/hits/IHit.h"
#include "battle/records/enums.h"

class HitBoxesScript;
class HitStageObjectInfo;
class MoveInfo;

namespace BattleUtility {

// The life of a hit in a move. Each of the first three acts once in a use of the hit.
void CreateHitTrigger(Hit& hit, const Ref<StageObject>& owner, HitBoxesScript& body);
void SetHurtActiveTrue(Hit& hit);
void DestroyHitTrigger(Hit& hit);  // triggers with a duration of their own live on
// One tick of an open window: the triggers that last as long as the hit strike, then its hurt boxes.
void strikeWithMove(const Ref<Hit>& hit, const Ref<MoveInfo>& move, const Ref<StageObject>& owner, HitBoxesScript& body);

Ref<HitStageObjectInfo> bookOf(MoveInfo& move);  // whom its hits have struck
void ProcessTestTrigger(const Ref<Hit>& hit, const ContactPoints& positions, const Ref<StageObject>& attacker, const Ref<IHit>& target);

}  // namespace BattleUtility
