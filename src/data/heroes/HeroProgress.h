// How far a hero has come, and whether he can go on. All of it is silent.
#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "engine/core/ref.h"

class User_pet;
struct Base_exp;

struct ExpInfo {
  int exp = 0, max = 0, lv = 0;  // gathered within the level, and what the level takes
};

struct HeroProgress {
  // --- levels
  enum LevelState { highest, needsGrade, canRise };
  static LevelState CheckMaxLv(const User_pet& hero);
  static std::optional<ExpInfo> GetExpInfo(int total, bool role);
  static std::pair<int, int> GetFormatPetExp(const User_pet& hero, int limitLv);  // what he has, and needs for the next level
  static int GetAchieveLvExp(int lv, bool isRole);
  static std::optional<std::string> costOfLevel(const User_pet& hero, int lv);  // nothing: there is no such level
  static bool IsHeroCanLvUp(const User_pet& hero);
  static bool IsPetCanUpgrade(const User_pet& hero);

  // --- summoning, stars and skills
  static bool IsPetUserHave(const Ref<User_pet>& hero);
  static bool IsPetCanCallUp(const Ref<User_pet>& hero);
  static int GetCurrentPhase(const User_pet& hero);
  static bool IsPetCanRiseUp2(const User_pet& hero);
  static bool IsPetCanUpgradeSkills(const User_pet& hero, int64_t gold);  // -1: whatever it costs
  static bool IsPetCanStudySkill(const User_pet& hero);
  static int GetCurrentSkillNumByIndex(int position);
  static int GetCurrentSkillNumByPetID(int petID);

  // --- nothing in the game asks these yet
  static int IsHeroExpCostEnough(int career, const Base_exp& level);  // -1 it is, 0 gold is short, 1 an item
  static bool IsHeroCanAddExp(const User_pet& hero, bool hasBottles);
  static bool IsPetInit(const User_pet& hero);
  static int GetCurUpStarNeedNum(const User_pet& hero);
  static bool IsRoleMainSkillFull();
};
