/*
 * Fills the panel shown before a stage of an activity: advised power, prizes and attempts. The
 * goblin panel lets the base fill everything, then puts its own texts in.
 */
#include "spare/sidestories/ReadyFightInfo.h"

#include "data/stages/Port_copyActivity.h"
#include "data/stages/selection.h"
#include "features/stages/enemies.h"
#include "spare/data/records.h"
#include "ui/screens.h"

using namespace sidestories;

DESCRIBE("zelq.ui.readyfight.ReadyFightInfo", ReadyFightInfo, void, txt_story, txt_lv, cellItemList, txt_action);
DESCRIBE("zelq.ui.readyfight.ReadyFightInfo_Goblin", ReadyFightInfo_Goblin, ReadyFightInfo);

void ReadyFightInfo::SetData(const Ref<Vo_CellCopy>& copy) {
  const Base_copyActivity& row = *copy->dataUserActiv->baseData();
  // There may be no record for the chapter; the panel then shows 0 attempts.
  const auto attempts = port<Port_copyActivity>()->GetCopyNumBuyChapter(copy->dataUserActiv->chapter);
  setText(txt_lv, say("Stage/advisedPower", row.fightAdvice));
  story::showPrizes(cellItemList, row.awardShow);
  setText(txt_action, say("Popups/attempts", attempts ? attempts->num : 0));
}

void ReadyFightInfo_Goblin::SetData(const Ref<Vo_CellCopy>& copy) {
  // The base must go first, as it writes the advised power into txt_lv, which is replaced below.
  ReadyFightInfo::SetData(copy);
  setText(txt_story, copy->dataUserActiv->baseData()->story);
  setText(txt_lv, copy->dataUserActiv->baseData()->info);
}
