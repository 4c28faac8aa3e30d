// The missions of a battle: each earns a star.
#pragma once
#include <string>
#include <vector>

#include "engine/core/records.h"

struct CopyMission_Vo;

struct FightMissionVo {
  Ref<CopyMission_Vo> missionVo;
  bool isPass = false;
  std::string extraInfo = {};  // the progress: "(3/5)"
};

struct FightMission {
  static inline std::vector<FightMissionVo> listData;
  static void InitData(const List<CopyMission_Vo>& list);
  static void Destroy() { listData.clear(); }
  static List<CopyMission_Vo> starMissionDefault();
  static List<CopyMission_Vo> starMissionOnly();

  static void OnFightEnd(bool win);  // judges all missions; can also be called during the fight
  static bool HasPassAll();
  static std::string GetResult();  // such as "1,0,1": 1 for an earned star. A star without a mission is earned
  static int GetResultNum();
  static std::vector<std::string> GetResultNumStr();
  static std::vector<std::string> GetExtraInfo();
  static int GetIntData(const std::string& str);  // the number in "30" or "enemy_30"
};
