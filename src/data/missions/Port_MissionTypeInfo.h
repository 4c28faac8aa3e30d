// Conditions such as {"mType": 17, "num": 3, "lv": 20}, or lists of them. Only conditions that count heroes are checked; all others count
// as met.
#pragma once
#include "data/missions.h"
#include "framework/port.h"

class Port_MissionTypeInfo : public Port {
 public:
  static inline const Table<Base_mission_typeinfo> ListBase{"base_mission_typeinfo"};
  static Ref<Base_mission_typeinfo> GetBaseByID(int cid);

  static bool IsCompleteAll_Str(const std::string& conditions) { return IsCompleteAll_Json(columnDocument(conditions)); }
  static bool IsCompleteAll_Json(const Json& conditions);
  static bool IsComplete(const Json& condition);

  static std::string GetInfo_Str(const std::string& conditions, std::string_view line) {
    return GetInfo_JD(columnDocument(conditions), line);
  }
  static std::string GetInfo_JD(const Json& conditions, std::string_view line);  // line: the separator
  static std::string Get_Info(const Json& condition);                            // red until it is met, then green

  enum CardType { hero = 1, troop = 2, heroOrTroop = 10 };
  static int HasHeroNum(int card_type, int lv);
};
