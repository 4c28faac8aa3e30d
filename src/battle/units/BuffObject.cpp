/*
 * Gives a holder of buffs its life cycle: InitializeData sets the tags before life begins, and
 * CleanData removes the buffs before the base class cleans up.
 */
#include "battle/units/BuffObject.h"

#include "battle/buffs/BuffController.h"

DESCRIBE("M.Battle.BuffObject", BuffObject, BattleStageObject);

void BuffObject::onCreate() {
  BattleStageObject::onCreate();
  secondaryObjTags = {StageObjectTag::IgnoreAISearch};
}

void BuffObject::InitializeData() {
  SetTags();
  beginLife();
}

void BuffObject::CleanData() {
  if (buff) buff->RemoveBuff(false);
  BattleStageObject::CleanData();
}
