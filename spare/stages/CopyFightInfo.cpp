/*
 * Fills the inherited pause page from a stage's table row, titled by conditionInfo or, where that
 * is empty, by name, and adds missionTip.
 */
#include "spare/stages/CopyFightInfo.h"

#include "data/stages/selection.h"

using namespace story;

DESCRIBE("zelq.ui.copy.CopyFightInfo", CopyFightInfo, PauseInfo);

void CopyFightInfo::setData(const CopySelectChapterVO& stage) {
  const Base_copy& row = *stage.dataBase_Copy;
  showStage(row.label() + " " + (row.conditionInfo.empty() ? row.name : row.conditionInfo), row.fightAdvice, row.awardShow);
  showPay(text(row.expTeam), row.gold);
  showLeader(row.eid);
  missionTip->setData(stage);
}
