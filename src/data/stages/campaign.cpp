/*
 * Binds the campaign and side story tables and the player's records to their columns. The records
 * build on each other: SideProgress extends StageProgress, and both the campaign and the outcast
 * record extend SideProgress, so a column added there reaches both.
 */
#include "data/stages/campaign.h"

DESCRIBE("base_copyactivity_campaign", Base_copyactivity_campaign, StageRow, chapter, type, passTime, need, action, settlement, halfway,
         goldNum, goldDrop, battleData, battleLv, battleDataSetting, warnTip, newEnemysTip, BGM, dropMode, eid, story);
DESCRIBE("base_copyactivity_outcast", Base_copyactivity_outcast, StageRow, chapterName, chapter, stage, pid, cityID, needAction, expTeam,
         expHero, gold, goldextra, btnStatus, battleData, battleLv, battleDataSetting, warnTip, newEnemysTip, BGM, passTime, dropMode, eid,
         infostage, fightEndTips);
DESCRIBE("base_copyactivity_outcast_box", Base_copyactivity_outcast_box, void, id, chapter, stage, star, prize);
// The column is spelled ispass, unlike the field, so its name is given explicitly.
DESCRIBE("SideProgress", SideProgress, StageProgress, cid, (isPass, "ispass"));
DESCRIBE("User_copyactivity_campaign", User_copyactivity_campaign, SideProgress);
DESCRIBE("User_copyactivity_outcast", User_copyactivity_outcast, SideProgress, stage, pass, resetNum);
DESCRIBE("User_copyactivity_outcast_box", User_copyactivity_outcast_box, void, id, uid, chapter, stage, isopen);

std::vector<std::string> Base_copyactivity_outcast::FightEndTipList() const {
  std::vector<std::string> hints;
  // An id without a row is skipped and the order is kept: ids 4, 9 and 6 with no row 9 give the
  // texts of 4 and 6.
  for (const int hint : listOf<int>(fightEndTips))
    if (const Ref<Base_copy_failurehints> row = Base_copy_failurehints::table.find(hint)) hints.push_back(row->conn);
  return hints;
}
