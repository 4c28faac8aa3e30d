// A hero's progress, and which upgrades are possible now. Nothing here shows a message.
#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "engine/core/ref.h"

class User_pet;
struct Base_exp;

struct ExpInfo {
  int exp = 0, max = 0, lv = 0;  // exp: gained within the level; max: needed for the next one
};

struct HeroProgress {
  // --- levels
  enum LevelState { highest, needsGrade, canRise };
  static LevelState CheckMaxLv(const User_pet& hero);
  static std::optional<ExpInfo> GetExpInfo(int total, bool role);
  static std::pair<int, int> GetFormatPetExp(const User_pet& hero, int limitLv);  // the hero's experience, and what the next level needs
  static int GetAchieveLvExp(int lv, bool isRole);
  static std::optional<std::string> costOfLevel(const User_pet& hero, int lv);  // none: there is no such level
  static bool IsHeroCanLvUp(const User_pet& hero);
  static bool IsPetCanUpgrade(const User_pet& hero);

  // --- summoning, stars and skills
  static bool IsPetUserHave(const Ref<User_pet>& hero);
  static bool IsPetCanCallUp(const Ref<User_pet>& hero);
  static int GetCurrentPhase(const User_pet& hero);
  static bool IsPetCanRiseUp2(const User_pet& hero);
  static bool IsPetCanUpgradeSkills(const User_pet& hero, int64_t gold);  // gold -1: any price will do
  static bool IsPetCanStudySkill(const User_pet& hero);
  static int GetCurrentSkillNumByIndex(int position);
  static int GetCurrentSkillNumByPetID(int petID);

  // --- not used by the game yet
  static int IsHeroExpCostEnough(int career, const Base_exp& level);  // -1: yes, 0: too little gold, 1: an item is missing
  static bool IsHeroCanAddExp(const User_pet& hero, bool hasBottles);
  static bool IsPetInit(const User_pet& hero);
  static int GetCurUpStarNeedNum(const User_pet& hero);
  static bool IsRoleMainSkillFull();
};
