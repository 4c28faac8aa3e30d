/*
 * Sorts wheel draws into two logs for each plan id, one of the player's own draws and one of lucky
 * draws. Every call of InsertData ends by calling the panel's callback once, even with nothing to
 * announce.
 */
#include "features/events/games/wheel/Port_LuckyGameLog.h"

#include <algorithm>

#include "data/player/UserPort.h"

DESCRIBE_ENUM("LuckGameLogType", activities::LuckGameLogType, MY, ALL);

namespace activities {

DESCRIBE("Port_LuckyGameLog", Port_LuckyGameLog, void, InsertData);

void Port_LuckyGameLog::InsertData(const Json& jsonData, bool, LuckGameLogType ltype) {
  std::vector<GetLuckyGameAwardsVo> announcements;
  for (const Json& each : pieces(jsonData)) {
    const Ref<User_wheel_log> entry = makeFrom<User_wheel_log>(each);
    if (entry->uid == loadedPlayer()->uid) AddUserData(entry, LuckGameLogType::MY);
    if (ltype != LuckGameLogType::ALL || (entry->type != 2 && entry->type != 3)) continue;
    AddUserData(entry, LuckGameLogType::ALL);
    // A lone entry that is not in an array is logged but not announced.
    if (jsonData.isArray()) announcements.push_back({entry->name, entry->content});
  }
  OnInsertData(announcements);
}

void Port_LuckyGameLog::AddUserData(const Ref<User_wheel_log>& entry, LuckGameLogType type) {
  Log& log = dictLog[type][entry->pid];
  // Goes before the first entry that is as old or older, so the log stays sorted with the newest
  // first, and cutting its end drops the oldest.
  log.insert(std::ranges::find_if(log, [&](const Ref<User_wheel_log>& older) { return older->time <= entry->time; }), entry);
  log.resize(std::min<size_t>(log.size(), type == LuckGameLogType::ALL ? 20 : 30));
}

}  // namespace activities
