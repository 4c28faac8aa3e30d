#include "data/guild/war.h"

#include "services/Singleton.h"

DESCRIBE("base_guild_fight", Base_guild_fight, void, id, openSort, awards, name, open_time, day_time, readytime, readytime_tip,
         clearing_time, type, room, seize, win, lose, scene);
DESCRIBE("base_guild_fight_award", Base_guild_fight_award, void, minlv, maxlv, award);
DESCRIBE("User_guild_fight_period", User_guild_fight_period, void, id, fight_stime, fight_etime, prize_time, status, city, bout);
DESCRIBE("User_guild_fight_ranking", User_guild_fight_ranking, void, id, gid, name, rank, period, point, win, total);
DESCRIBE("User_guild_fight_city", User_guild_fight_city, void, id, name, period, gid, city, point, win, total, (iconID, "iconid"),
         (iconBorder, "border"), (iconBG, "bg"));
DESCRIBE("User_guild_fight", User_guild_fight, void, id, uid, gid, period, point, win, total);
DESCRIBE("User_guild_fight_record", User_guild_fight_record, void, id, period, type, uid1, gid1, uid2, gid2, win, datetime);
DESCRIBE("User_guild_fight_room", User_guild_fight_room, void, id, room_id, gid, city, datetime, status, uids, roleids, icons, lvs, names,
         fights);

User_guild_fight_period::Phase User_guild_fight_period::statusTime() const {
  const int now = Singleton::curServerTime();
  if (now < readyTime()) return coming;
  if (now < fight_stime) return ready;
  if (now < fight_etime) return fighting;
  return now < prize_time ? prizes : over;
}
