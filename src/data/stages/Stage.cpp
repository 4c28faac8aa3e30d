/*
 * Binds the shared stage types to their columns and derives the star count of a progress record.
 */
#include "data/stages/Stage.h"

#include <algorithm>

DESCRIBE("StageRow", StageRow, void, id, name, conditionInfo, pass, nextPass, isBoss, openLv, fightAdvice, fightID, num, starMission,
         awardShow, scene, info);
DESCRIBE("StageProgress", StageProgress, void, id, uid, chapter, num, starMissionStatus);
DESCRIBE("BaseCopyIconData", BaseCopyIconData, void, type, data, awardIcon, board);
DESCRIBE("BaseCopyMapConfig", BaseCopyMapConfig, void, bg, bg_map, bg_map_elite);
DESCRIBE("base_copy_failurehints", Base_copy_failurehints, void, id, conn);

// Counts the entries that are "1", so 1, 0, 1 gives 2. starNum has no column in the list above.
void StageProgress::afterRead(const Json&) { starNum = int(std::ranges::count(starMissionStatus, "1")); }
