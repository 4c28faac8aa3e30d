/*
 * Binds biography stages and reset prices to their columns, and reads the daily limit and the next
 * price from the reset table. Both methods count on its rows being in rising order of buyReset.
 */
#include "data/stages/biography.h"

#include "data/columns.h"

DESCRIBE("base_biography", Base_biography, Base_FightData, chapterName, formationpos, conditionInfo, npc_ctrl, part, pass, nextPass,
         opencid, openLv, starMission, needAction, expTeam, gold, num, first_award, part_award, awardShow, awardFullStar, battleLv,
         opSiegeCar, opSiegeCarFormation, passTime, copyIcon, eid, partPicUrl, ename, map);
DESCRIBE("base_biography_reset", Base_biography_reset, void, buyReset, buyResetCost);

int Base_biography_reset::mostADay() {
  const List<Base_biography_reset> steps = table.all();
  return steps.empty() ? 0 : steps[steps.size() - 1]->buyReset;
}

// The next reset is the one priced, hence the + 1: with steps at 1, 3 and 5 and 2 bought, the
// third reset costs the step at 3. If no step is reached the first row applies, and an empty table
// gives 0.
int Base_biography_reset::priceAfter(int boughtToday) {
  Ref<Base_biography_reset> reached;
  for (const Ref<Base_biography_reset> step : table.all())
    if (!reached || step->buyReset <= boughtToday + 1) reached = step;
  return reached ? countOfEntry(reached->buyResetCost) : 0;
}
