/*
 * Clears what buffs wrote: the whole step part at once, or only the temporary halves of the stats
 * a single hit can change.
 */
#include "battle/buffs/modifiers.h"

// The cast limits the assignment to the base part, so lifeTime, inverseHurt and isCharm keep their
// values.
void Modifiers::BeforeUpdateData() { static_cast<StepModifiers&>(*this) = {}; }

void Modifiers::BeforeHitDataUpdate() {
  for (Modifier* stat :
       {&atk,           &resistancePhy, &resistanceMag,      &puncture, &block,       &critRate,  &critHurt,       &bearCritHurt,
        &critRateSkill, &critHurtSkill, &bearCritHurtSkill,  &hurt,     &hurtFinal,   &hurtSkill, &hurtFinalSkill, &bearHurt,
        &bearHurtFinal, &bearHurtSkill, &bearHurtFinalSkill, &cd,       &moveTimesCD, &moveTimes, &gaugeUsage,     &gaugeHit,
        &gaugeHurt,     &gaugeKill})
    stat->flatTemp = stat->multiplyTemp = 0;
}
