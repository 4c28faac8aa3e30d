// The prizes won at the lucky wheels: in the player's own draws, and in the lucky draws of all players.
#pragma once
#include <map>

#include "data/activities/games.h"
#include "engine/core/callback.h"

namespace activities {

enum class LuckGameLogType : int { MY, ALL };

// A lucky draw that is worth an announcement.
struct GetLuckyGameAwardsVo {
  std::string name, data;
};

class Port_LuckyGameLog : public Object {
 public:
  using Log = std::vector<Ref<User_wheel_log>>;
  Callback<const std::vector<GetLuckyGameAwardsVo>&> OnInsertData;  // set by the open panel

  void Load(const Json& data, LuckGameLogType type) { InsertData(data, false, type); }
  void LoadSpecialLog(const Json& data) { Load(data, LuckGameLogType::ALL); }
  void InsertData(const Json& jsonData, bool needAction, LuckGameLogType ltype);
  const Log& GetListUserLog(int pid, LuckGameLogType type) { return dictLog[type][pid]; }  // the newest first
  void ClearData() { dictLog.clear(); }
  void Destroy() {
    OnInsertData = {};
    ClearData();
  }

 private:
  void AddUserData(const Ref<User_wheel_log>& entry, LuckGameLogType type);
  std::map<LuckGameLogType, std::map<int, Log>> dictLog;
};

}  // namespace activities
