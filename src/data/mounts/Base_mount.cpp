/*
 * Describes the columns of the records that mounts and beasts share, and computes an animal's
 * stats from its row.
 */
#include "data/mounts/Base_mount.h"

DESCRIBE("MountRow", MountRow, Base_Property, groupId, grade, rare, typeinfo, lvMax, exId, nextId, collectProperty, propertyGradeUp, shopId,
         achvId, activityId, coin, stone, showMan, sound, vip, getway, synnum, sortId, cam_pos, signId, firstRecharge, tower, food,
         isPokedex, cost, upcost, isHatch, move, jump, nobuyinfo, beast, isShow, skillid, skillProperty);
DESCRIBE("MountStep", MountStep, void, grow, lv, rid, rolelv, isupgrade, grade, star, exp, cost, cost_chip, property);
DESCRIBE("MountSoulRow", MountSoulRow, void, id, name, quality, info, property, propertyUp, urlPic, urlSwf);
DESCRIBE("MountSoul", MountSoul, void, id, uid, bid, lv, exp, rid, pos);
DESCRIBE("MountChipRow", MountChipRow, void, rfid, name, quality, info, urlpic, code, grade);
DESCRIBE("MountChallenge", MountChallenge, void, id, uid, fight_num, fight_num_time, free_time, explore_records, explore_time,
         fight_num_recovery);

// Adds the base stats, propertyUp times levelUps and propertyGradeUp times gradeUps. The arguments
// count steps taken, not levels: an animal at level 5 with two grade-ups needs statsAt(4, 2), and
// statsAt(0, 0) gives the base stats alone.
Stats MountRow::statsAt(int levelUps, int gradeUps) const {
  const auto times = [](const std::string& stats, int factor) { return Stats(stats, {.isUpRate = true}) * float(factor); };
  return PropertyBase() + times(propertyUp, levelUps) + times(propertyGradeUp, gradeUps);
}
