// Constants of the game. Named lists of numbers come from the configuration.
#pragma once
#include "data/general.h"
#include "data/table.h"
#include "services/GameVO.h"

// Mixes settings that can change while the game runs (static inline), constants fixed at compile
// time (static constexpr) and answers that depend on GameVO. Some constants share their name with
// an entry in GameConfigName, but nothing in this header links the two: one is a value, the other
// is the name of a row.
struct GameConfig {
  static inline int PET_LV_MAX = 90;  // highest level of heroes and the player; the server can change it
  // secondsOnGameClock reads this at each call, so a new value moves the realm's midnight at once.
  // It holds whole hours only: a zone of 5.5 hours can't be stored.
  static inline int TIMEZONE = 8;     // hours that the realm's time is ahead of UTC
  static inline int testServer = 0;
  static inline bool playCoverLogo = true, playCoverFangChenMi = false;
  static constexpr const char* KEY_HERO_EQUP_LIST_FILTER = "Hero.EquipListFilter";

  // Compile-time values: a change needs a rebuild. Some names have a lowercase l in SOCIAl, and
  // uses must spell them the same way.
  static constexpr int SKILL_LV_MAX = 20, SKILL_HERO_LV_MAX = 60, EXIT_GUILD_TIME_REFRESH = 24, GAME_FRAMERATE = 30,
                       FORGE_COMPOSE_QUALITY_NUM = 5, FORGE_DECOMPOSE_COIN_COST = 100, EQUIP_LV_MAX = 30, EQUIP_REFINE_LV_MAX = 12,
                       EQUIP_MASTER_STRENGTHEN_LV_MAX = 12, EQUIP_MASTER_STRENGTHEN_RANGE = 10, EQUIP_MASTER_REFINE_LV_MAX = 12,
                       EQUIP_MASTER_REFINE_RANGE = 1, GEMS_COMPOSE_NUM = 2, SOCIAl_ACTION_GET = 3, SOCIAl_ACTION_SEND_CB = 0,
                       SOCIAl_ACTION_GET_NUMMAX = 20, SOCIAl_SEND_FLOWER_NUMMAX = 5, CHAT_SYSTEM_NUM = 20, CHAT_PRIVATE_NUM = 20,
                       CHAT_WORLD_NUM = 50, CHAT_GUILD_NUM = 50, CHAT_ALL = 30, CHEST_OPEN_NUM = 50, ARTIFACTPOINTNUM = 8,
                       TEACH_SHOW_BTN_TIME = 10, PERSON_MODEL_SIZE = 130;
  static constexpr float heroEulerAngles = 20, FORGE_DECOMPOSE_HERO_COIN_COE = 0.8f, FORGE_DECOMPOSE_HERO_CARD_COE = 0.8f,
                         FORGE_DECOMPOSE_HERO_EXP_COE = 0.75f, FORGE_DECOMPOSE_HERO_STONE_COE = 1, FORGE_DECOMPOSE_EQUIP_COIN_COE = 0.75f,
                         FORGE_DECOMPOSE_EQUIP_DUST_COE = 0.75f, SKILL_BUFF_AT_LEAST_TIME = 2, RATIO_RIDE_PROPERTY = 0.25f,
                         RATIO_ATK2 = 0.8f, RATIO_USER_SKILL_BUFF_START = 0.5f, RATIO_TALENT_BASE_PROPERTY = 0.5f,
                         RATIO_SKILL_LV_PROPERTY = 0.8f, RATIO_PET_BASE_PROPERTY = 0.5f, RATIO_HP_PER = 0.5f, RATIO_ATK_FIGHT = 2.0955f,
                         RATIO2_ATK_FIGHT = 2;
  // Holds each number from 1 to 6 once, in an order of its own: position 0 gives 3, and the number
  // 1 is at position 4.
  static constexpr int SORT_EQUIPS[] = {3, 4, 5, 6, 1, 2};
  static constexpr int SORT_EQUIP_ITEM[] = {0, 1, 2, 3, 4, 5, 6};
  // Seven entries, so the valid indexes are 0 to 6. The next array has the same length and its
  // zeros at the same indexes, 0, 1 and 6; index 3 gives 4 here and 2000 there.
  static constexpr int FORGE_COMPOSE_QUALITY_MAT_NUM[] = {0, 0, 4, 4, 3, 2, 0};
  static constexpr int FORGE_COMPOSE_COIN_COST[] = {0, 0, 500, 2000, 5000, 10000, 0};
  // Eight entries, one more than in the two arrays above: index 7 is valid here and out of range
  // there.
  static constexpr int FORGE_DECOMPOSE_CRISTAL_NUM[] = {0, 50, 120, 300, 600, 1440, 3000, 0};
  static constexpr int SKILL_BUY_COST[] = {15, 30, 30, 60};
  // Running totals of EQUIP_REFINE_EXP_SPAN: 0.25, then 0.25 + 0.25 = 0.5, and so on up to 1.
  // Change both arrays together, or the totals no longer match the spans.
  static constexpr float EQUIP_REFINE_EXP_TOTAL[] = {0.25f, 0.5f, 0.75f, 1};
  static constexpr float EQUIP_REFINE_EXP_SPAN[] = {0.25f, 0.25f, 0.25f, 0.25f};
  static constexpr float FORGE_DECOMPOSE_CRISTAl_EXTRA_PERCENT[] = {0, 0.4f, 0.6f, 0.8f, 1, 1.2f};
  static constexpr float RATIO_SKILL_CD[] = {1, 0};
  static constexpr float RATIO_SKILL_FIGHTPOWER[] = {1.7f, 0.02f};
  static constexpr float RATIO_EQUIP[] = {0.3f, 0.7f};
  static constexpr float RATIO_FIGHTPOWER_PROPERTY[] = {0.306f, 2.295f, 3.059f, 2.295f, 3.059f};
  static constexpr float RATIO_FIGHTPOWER_SKILL[] = {1, 1};
  static constexpr float RageArray[] = {5, 20, 0, 100, 10};

  // Features that are on for this app's channel.
  static bool canCharge() { return on("1"); }
  static bool canCDKey() { return on("4"); }

  // --- not used by the game yet
  static bool canStarCharge() { return on("2"); }
  static bool canWXCharge() { return on("3"); }
  static bool canShowBtnKeFu() { return on("5"); }
  // Asks GameVO::JsonWInit, not the channel as the methods above do. A value other than 1 counts
  // as off.
  static bool ShowOptionBtn(std::string_view type) { return GameVO::JsonWInit[type] == 1; }

 private:
  // Looks into GameVO::channelC at each call and stores nothing, so the answers follow a change of
  // that data.
  static bool on(std::string_view id) { return GameVO::channelC.contains(id); }
};

int64_t secondsOnGameClock();  // Unix time plus the realm's time zone: it jumps when summer time begins or ends
// Ranges from 0 to 86399.
int secondOfDay();             // seconds since midnight in the realm

// Names of constants. Not all of them have a row in "base_game_data".
struct GameConfigName {
  // The lookup compares these with a row's name by ==, so spelling and case must match the
  // configuration exactly. A misspelt name raises no error: the result is an empty list or 0.
  static constexpr std::string_view RATIO_SKILL_BUFF_DURATION = "ratioSkillBuffDuration", SKILL_BUFF_AT_LEAST_TIME = "skillBuffAtLeastTime",
                                    RATIO_SKILL_CD = "ratioSkillCD", RATIO_SKILL_FIGHTPOWER = "ratioSkillFightPower",
                                    RATIO_SKILL_FIGHTPOWER_HERO = "ratioSkillFightPowerHero",
                                    RATIO_FIGHTPOWER_SKILL = "ratioFightPowerSkill", RATIO_FIGHTPOWER_PROPERTY = "ratioFightPowerProperty",
                                    RATIO_ATK_FIGHT = "ratioAtkFight", RATIO2_ATK_FIGHT = "ratio2AtkFight",
                                    RATIO_PET_BASE_PROPERTY = "ratioPetBaseProperty", RATIO_SKILL_LV_PROPERTY = "ratioSkillLvProperty",
                                    RATIO_ATK2 = "ratioAtk2", RATIO_USER_SKILL_BUFF_START = "ratioUserSkillBuffStart",
                                    RATIO_EQUIP = "ratioEquip", RATIO_HP_PER = "ratioHPPer", RATIO_RIDE_PROPERTY = "ratioRideProperty",
                                    EQUIP_MASTER_DATA = "equipMasterData", EQUIP_LV_MAX = "equipLvMax",
                                    EQUIP_REFINE_LV_MAX = "equipRefineLvMax", RATIO_ADD_PVP = "ratioAddPvp", SKILL_RESET = "skillReset",
                                    FORMATION_NUM = "formationNum", RATE_EQUIP_STONE_COMPOSE = "rateEquipStoneCompose",
                                    C_POWER = "powerCoef", C_AGILE = "agileCoef", C_STAMINA = "staminaCoef", C_DEFENSE = "defenseCoef",
                                    C_TENACITY = "tenacityCoef", C_DODGE = "dodgeCoef", C_BREAK = "brokenCoef", C_ACCURACY = "accuracyCoef",
                                    C_CRIT = "critCoef", LadderTimes = "ladderTimes", LadderTimeScores = "ladderTimeScores",
                                    LadderLifes = "ladderLifes", LadderLifeScores = "ladderLifeScores",
                                    LadderSkillScores = "ladderSkillScores", LadderScores = "ladderScores",
                                    LadderScoreIntegrals = "ladderScoreIntegrals", LadderFailureIntegral = "ladderFailureIntegral",
                                    PropertyCoefficient1 = "propertyCoefficient1", PropertyCoefficient2 = "propertyCoefficient2",
                                    PropertyCoefficient3 = "propertyCoefficient3", PropertyCoefficient6 = "propertyCoefficient6",
                                    PropertyCoefficient4 = "propertyCoefficient4", PropertyCoefficient5 = "propertyCoefficient5";
};

namespace Port_GameConfig {
inline const Table<Base_game_data> ListBaseGameData{"base_game_data"};
// For a missing row the reference is to one shared empty list, so a caller can loop over the
// result without a check.
const std::vector<float>& GetFloatData(std::string_view name);  // empty: no such row
// A stored 0 and a missing number look the same here. Where the difference matters, check the size
// of GetFloatData's list.
float GetFloatValue(std::string_view name, size_t index);       // 0: no such row or number
// The number passes through a float, which holds whole numbers exactly only up to 16777216:
// 16777217 would come back as 16777216.
int GetIntValue(std::string_view name, size_t index);
// Splits the row's text anew at each call and returns the caller's own list; it is empty if there
// is no such row.
std::vector<std::string> GetNameValue(std::string_view name);
}  // namespace Port_GameConfig

// Returns a random index: the higher its weight, the likelier.
int GetIdWeight(const std::vector<float>& weights);
