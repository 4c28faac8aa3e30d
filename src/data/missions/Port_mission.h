// The player's main missions, branch missions and feats, in order of arrival.
#pragma once
#include "data/OpenFunc.h"
#include "data/missions.h"

struct MissionLine {  // values of isMain
  enum { mainAndBranch = -1, branch, main, achievement };
};
struct MissionStatus {
  enum { open, fulfilled, finished };
};

// Kinds of conditions: values of c_id.
// clang-format off
enum MissionCondition {
  Mission_Copy = 1, Mission_LeadLv, Mission_HeroQuality, Mission_EquipQuality, Mission_HeroGrow, Mission_PKRank, Mission_Friend,
  Mission_AddUpSign, Mission_AddUpSkill, Mission_AddUpEquip, Mission_AddUpPk, Mission_AddUpRaids, Mission_AddUpCopy,
  Mission_Talk = 18, Mission_ChangeName, Mission__EquipSkill, Mission_LearnSkill, Mission_EquipRune, Mission_StarBox,
  Mission_CompositeHero, Mission_God, Mission_HatchEgg = 33, CID_SelectCareer = 46,
  Mission_TenCopy = 101, Mission_Elite, Mission_UpSkillLv, Mission_UpEquipLv, Mission_PK, Mission_Crop, Mission_Wish, Mission_Roke,
  Mission_PumpEquip, Mission_DotGold, Mission_AddAction, Mission_MonthCard, Mission_TopCard,
  Title_FightRank = 1000, Title_LadderRank, Title_Vip, Title_EquipLvUp, Title_EquipRank, Title_Pet
};
// clang-format on

class Port_mission : public Port {
 public:
  static inline const Table<Base_mission> ListBase{"base_mission"};
  Event<Ref<User_mission>> onValueChanged;  // null: one was removed

  void Load(const Json& data);
  void AddUserMission(const Json& data);
  void RemoveUserMission(int mid);
  void Destroy() override { onValueChanged.clear(); }

  Ref<User_mission> GetUserMission(int mid) const { return queue.find(mid); }
  List<User_mission> GetAllUserMission(int line) const;     // all but the finished ones
  List<User_mission> GetAllMissionBuyType(int line) const;  // the same, but not for mainAndBranch
  Ref<User_mission> currentMain() const;                    // the first main mission that isn't finished
  // Returns the first mission on the line user.setmid that the player's level allows, else the first main mission.
  Ref<User_mission> GetCurrDoMission() const;
  bool isHaveNew() const;

  static List<Base_mission> GetNextMissionNum(int currID, int num);
  List<Base_openFunc> GetOpenFuncNext() const;  // functions that the next five missions open

 private:
  template <class Rule> List<User_mission> those(Rule rule) const;
  Records<User_mission, &User_mission::mid> queue;
};

bool isReached(const User_mission& mission);    // the player's level is high enough
bool isClaimable(const User_mission& mission);  // accepted and done

extern Question<void()> recheckBgmVolume;  // the tutorial keeps the music low until a certain mission
