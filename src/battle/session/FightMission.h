// The goals of a battle beyond winning it: one star each.
#pragma once
#include <string>
#include <vector>

#include "engine/core/records.h"

struct CopyMission_Vo;

struct FightMissionVo {
  Ref<CopyMission_Vo> missionVo;
  bool isPass = false;
  std::string extraInfo = {};  // "(3/5)"
};

struct FightMission {
  static inline std::vector<FightMissionVo> listData;
  static void InitData(const List<CopyMission_Vo>& list);
  static void Destroy() { listData.clear(); }
  static List<CopyMission_Vo> starMissionDefault();
  static List<CopyMission_Vo> starMissionOnly();

  static void OnFightEnd(bool win);  // judges them all, as often as it is asked
  static bool HasPassAll();
  static std::string GetResult();  // "1,0,1"; a star without a mission is earned
  static int GetResultNum();
  static std::vector<std::string> GetResultNumStr();
  static std::vector<std::string> GetExtraInfo();
  static int GetIntData(const std::string& str);  // "30", "enemy_30"
};
