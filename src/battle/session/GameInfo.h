// The battle that is loading or running: its descriptor, the fighters of both sides, what it has brought so far, and how it ended.
#pragma once
#include <set>

#include "battle/session/FightStartType.h"
#include "engine/scene/routine.h"

class Character;
class FightDataVo;
class SceneObject;
struct Base_Property;
struct Base_ai;
struct Base_enemy;
struct Base_pet;
struct CareerRestraint;
class FormationData;
struct Property;

enum class FightProcessType { Result, Other };

using Fighters = std::vector<Ref<FightDataVo>>;

// A fighter to be made from a row of the configuration.
struct FighterOrder {
  int id = 0, lv = 1;
  int sIndex = -1, fIndex = -1;  // its spawner, and its entry there
  std::string roleType = "Enemy";
  bool isFriend = false, summon = false, ignoreSuppress = false;
  const Property* externalPro = nullptr;  // in place of the row's stats
  std::string skin = {};
  float hpCoefficient = 1, atkCoefficient = 1;
  int upgrade = 1;
};

struct GameInfo {
  struct SiegeCarInfo {
    Ref<FightDataVo> siegeCarVo;
    Fighters fightVoList;  // its crew
  };
  // The offer to watch an advertisement for more, from the reply to the fight's report.
  struct AdBtnInfo : Object {
    explicit AdBtnInfo(const Json& data = {});
    int open = 0, needAd = 0, ratio = 0, type = 0;
    std::string award, sdkId, txt, pic;
  };

  // --- its life; launch.h has the ways in of single features
  // False: another battle loads or runs, or this one is refused. showFirst: seconds for which its screen only stands there.
  static bool LoadBattleScene(const Ref<FightStartTypeBase>& data, double showFirst = 0);
  static void CloseBattleScene(bool isReFight = false);  // not for a re-fight: back to town
  static void LoadFailed();                              // closes it, and tells the player
  static void Init();
  static void run(Routine routine);  // until the battle closes; one that throws fails the loading

  static inline bool isLoadFight = false, isStartFight = false, isDailyCopy = false;
  static inline Ref<FightStartType> fightSType;  // null between battles
  static inline Ref<FightReturnVo> fightReturnVo;
  static inline std::optional<uint32_t> nextSeed;  // of the next battle's dice; without one they are left to chance
  static inline int CurScene = 0;                  // of the town

  // --- the descriptor; between battles one with the defaults
  static FightStartTypeBase& descriptor();
  static const FightStartType& kind();
  static const std::string& ui_Battle() { return descriptor().ui_Battle; }
  static const std::string& ui_Pause() { return descriptor().ui_Pause; }
  static const std::string& battleScene() { return descriptor().battleScene; }
  static const std::string& battleData() { return descriptor().battleData; }
  static const std::string& battleJsonData() { return descriptor().jsonData; }
  static const std::string& battleBgm() { return descriptor().battleBgm; }
  static const std::string& battleBg() { return descriptor().battleBg; }
  static const std::string& mobsdrop() { return descriptor().mobsdrop; }
  static const std::string& warnTip() { return descriptor().warnTip; }
  static const std::string& newEnemysTip() { return descriptor().newEnemysTip; }
  static const std::string& killTip() { return descriptor().killTip; }
  static int battleTime() { return descriptor().time; }
  static int dropMode() { return descriptor().dropMode; }
  static bool showMission() { return descriptor().showMission; }
  static bool hasAutoAi() { return descriptor().autoAi; }
  static bool frontData() { return descriptor().frontData.empty(); }  // true: the line-up fights as it is
  static List<CopyMission_Vo> listStarMission();

  static int AutoFightCid();  // the stage that opens auto battle, or -1
  static bool IsOpenAutoFight(bool hasEqual);

  // --- both sides
  static inline Ref<FightDataVo> mySiegeCarVo, opSiegeCarVo;
  static inline Fighters listMyVo, listOpVo, my_idols, op_idols, defensiveTowerVoList;
  static inline std::vector<SiegeCarInfo> my_siegeCarList, op_siegeCarList;  // those that wait their turn
  static inline float opSiegeCarHpCoefficient = 0;
  static inline std::map<int, std::string> dicOpPetCoefficient;  // by row: "attack_life"
  static inline int enemyCountryId = 0;
  static constexpr int idolStation = 41;
  static inline std::vector<Ref<Character>> BuffSummonEnemyList;
  static void BuffSummonKillAllEnemy();
  static inline std::map<int, std::vector<Ref<User_pet>>> netUserPet;  // by actor
  static void SetNetUserPet(int actorNumber, int index, const Ref<User_pet>& pet);

  // No fight of this game weakens a side for its fight power.
  static constexpr int myFight = 0, enemyFight = 0;
  static constexpr bool outFight = false, IsMySuppress = false, IsOpSuppress = false;

  static std::vector<CareerRestraint> listCareerRestraint;
  static void InitCareerRestraint();
  static void ClearCareerRestraint();
  static float GetHeroTypeValue(int attCarrer, int tarCarrer, int selfId, int tarId);

  // --- fighters from rows; null without one
  static inline List<Base_ai> AllAI;
  static inline std::vector<int> AllBossId;
  static List<Base_pet> AllBasePet();
  static List<Base_enemy> AllBaseEnemy();
  static Ref<Base_Property> GetFightBaseVo(std::string& roleType, int id, std::set<std::string>* keys = nullptr);
  static Ref<FightDataVo> GetFightData(const FighterOrder& order);
  static FighterOrder OrderOf(const FormationData& entry, int fIndex, const std::string& roleType, bool ignoreSuppress, bool isFriend);
  static void SetFightRoleVo(const Ref<FightDataVo>& vo, const Ref<Base_Property>& pro, int lv, int pet_upgrade);
  static void AddRoleOfEnemy(const std::vector<PetPosTower>& enemys, Fighters& list);
  static void SetFrontData(const std::string& data);
  static void ApplyCoefficient(FighterOrder& order);  // the opponent's for that row, if he has one

  // --- fighters from heroes
  static Ref<FightDataVo> GetFightData(const Ref<User_pet>& pet, bool toDoSuppress, bool newPet, bool isMy);
  static void AddRole(const std::vector<PetPosTower>& pets, Fighters& list, bool toDoSuppress);
  static void AddRole(const List<User_pet>& pets, Fighters& list, bool toDoSuppress, bool isRide);
  static void MakeCrew(const Fighters& list);  // they stand on a car

  // --- what it brings
  static inline std::vector<std::string> listAwards;       // on the way
  static inline std::vector<int> awardsNum;                // of each of them
  static inline std::map<int, int> awardsNumDic;           // kills by enemy type
  static inline int worth = 0, diamond = 0;                // picked up
  static int AddAwardNum(const Ref<FightDataVo>& killed);  // the gold so far
  static void AddAwardNum(int id);
  static int GetTotalAward();
  static int GetTotalAwardNum();

  // --- how it ended
  static inline std::optional<bool> isWin;
  static bool isFightEnd() { return isWin.has_value(); }
  static int fightState() { return isWin ? int(*isWin) : -1; }
  static inline std::string failureCause;
  static inline FightProcessType curProcessType = FightProcessType::Other;
  static inline bool isFirstLost = true, hasAddWards = false;
  static inline Ref<AdBtnInfo> adInfo;

  // --- what is made ready for it
  static inline std::vector<std::string> resourcesPreparation, resourcesPreparationRole;  // bundle, asset, bundle, asset, …
  static inline std::vector<std::string> resourcesOthers;                                 // their bundles
  static void AddPreparation(const std::string& assetBundle, const std::string& asset);
  static void AddPreparationRole(const std::string& assetBundle, const std::string& asset);
  static void InitPreLoadRole();
  static void ClearPreLoadRole();
  static void PreLoadRole(const Ref<SceneObject>& obj, int amount, const Ref<FightDataVo>& frv);
  static inline std::string PreRoleName;
  static std::string GetAudioPath(const std::string& name);  // the bundle of what a fighter says
  static std::string GetAudioPath(const Ref<SceneObject>& obj);
};

// Counters of a series of fights.
struct FightTypeFights {
  static inline int curFightId = 0, maxFight = 0;
  static inline float rage = 0;
  static void OnLoadBattleScene(int curFightId, int maxFight);
  static bool OnEndHoldAI() { return false; }
  static bool OnControlRoleAtk() { return true; }
};
