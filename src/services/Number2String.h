// Names for numbers: qualities, careers, duties.
#pragma once
#include <string>

enum class ENumber2String {
  QUALITY_CH,
  QUALITY,
  QUALITY_COLOR,
  CAREER,
  GROUP,
  DRESS_PART,
  GUILD_DUTY,
  RANK_LIST_INFO,
  CAREER_NAME,
  NATION
};

struct Number2String {
  static std::string GetData(ENumber2String what, int index);  // "": it has no name
  static std::string QUALITY(int index);                       // 0: plain, 1: white, up to 6: red
  static std::string CAREER(int index);                        // 0 has no name
  static std::string CAREER_NAME(int index);
  static std::string NATION(int index);
  static std::string EquipType(int type);
  static std::string EquipEvoType(int type);
};
