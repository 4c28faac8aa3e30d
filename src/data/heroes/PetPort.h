// The player's heroes, and the tables about heroes.
#pragma once
#include <optional>

#include "data/heroes/FormationType.h"
#include "data/heroes/User_pet.h"
#include "data/heroes/lineup.h"
#include "framework/port.h"

struct Base_power_award : Object {
  int id = 0, lv = 0;
  int fight = 0;  // the power of all heroes that this fight level needs
  std::string award;
  Json AwardData() const { return columnDocument(award); }
};

// A card of a picker of heroes.
struct HeroPetCardSort {
  int sortFormation = 0;  // 1: he stands in the line-up
  int sortId = 0;
  int sortCall = 0;  // 2 owned, 1 his shards suffice
  int sortStar = 0, sortQuality = 0, sortBaseId = 0, sortLV = -1000;
  Ref<User_pet> userPet = {};  // null: not even shards
  Ref<Base_pet> basePet = {};
  int sortCard = 0;
  bool owned() const { return userPet && userPet->lv > 0; }
};

struct ExpInfo {
  int exp = 0, max = 0, lv = 0;  // gathered within the level, and what the level takes
};

// Requests, and whatever asks the player, are in features/heroes/requests.h.
class PetPort : public Port {
 public:
  static inline const Table<Base_pet> ListBaseAll{"base_pet"};
  static inline const Table<Base_pet_grade> ListBaseGrade{"base_pet_grade"};
  static inline const Table<Base_exp> ListBaseExp{"base_exp"};
  static inline const Table<Base_exp_part> ListBaseExpPart{"base_exp_part"};
  static inline const Table<Base_proficiency> ListBaseProficiency{"base_proficiency"};
  static inline const Table<Base_grow> ListBaseGrow{"base_grow"};
  static inline const Table<Base_grow_change> ListBaseGrowChange{"base_grow_change"};
  static inline const Table<Base_pet_mutual> ListBaseMutual{"base_pet_mutual"};
  static inline const Table<Base_pet_bringup> ListBasePetBringUp{"base_pet_bringup"};
  static inline const Table<Base_fuse> BaseFusesArray{"base_fuse"};
  static inline const Table<Base_power_award> ListBasePowerAward{"base_power_award"};
  static inline const Table<Base_skill> ListBaseSkill{"base_skill"};
  static inline const Table<Base_skill_damage> ListBaseSkillDamage{"base_skill_damage"};
  static inline const Table<Base_skill_buff> ListBaseSkillBuffs{"base_skill_buff"};
  static inline const Table<Base_skill_bufftype> ListBaseSkillBuffTypes{"base_skill_bufftype"};
  static inline const Table<Base_skill_lv> ListBaseSkillLv{"base_skill_lv"};
  static inline const Table<Base_skill_open> ListBaseSkillOpen{"base_skill_open"};
  static inline const Table<Base_skill_point> ListBaseSkillPoint{"base_skill_point"};
  static inline const Table<Base_skill_tactics> ListBaseSkillTactics{"base_skill_tactics"};
  static inline const Table<Base_skill_tactics_open> ListBaseSkillTacticsOpen{"base_skill_tactics_open"};
  static inline const Table<Base_skill_aoyiopen> BaseSkilAoyiOpen{"base_skill_aoyiopen"};
  static inline const Table<Base_skill_awakeopen> ListBaseSkillAwakeOpen{"base_skill_awakeopen"};
  static inline const Table<Base_pet_skill> ListBasePetskill{"base_pet_skill"};
  static inline const Table<Base_fetters> ListFetters{"base_fetters"};
  static inline const Table<Base_fetters_restraint> ListFettersRestraint{"base_fetters_restraint"};

  static List<Base_pet> ListBase();  // the heroes of the game; the table also has hidden ones
  static Ref<Base_pet> SelectFirstBase(int id);
  static Ref<Base_pet> SelectFirstBase(std::string_view urlSwf);
  static Ref<Base_pet> GetBasePetByID(int pid) { return ListBaseAll.find(pid); }
  static List<Base_pet> GetListBasePetByString(std::string_view ids);
  static Ref<Base_pet_grade> GetPetGrade(int upgrade, int quality);
  static Ref<Base_exp> GetBaseExp(int lv, int quality);  // a row of quality 0 serves all
  static Ref<Base_exp_part> GetBaseExpPart(int lv);
  static Ref<Base_grow> GetBaseGrow(int grow);
  static List<Base_skill> SkillsOf(std::string_view ids);                  // "101,102"
  static SkillsByCareer GetListAttack(std::string_view data, int career);  // "1:101,102|2:201"; the career of what names none
  static HeroesByKey GetListAoyiFrom(std::string_view data);
  static Ref<Base_proficiency> GetBaseProficiency(int _lv);
  static int GetCurrentPhase(const User_pet& hero);
  static std::pair<int, int> GetFormatPetExp(const User_pet& hero, int limitLv);  // what he has, and needs for the next level
  static std::string GetDressIconByDressID(const Ref<Base_pet>& bp, int dressid);
  static std::string SetResource(std::string_view text, int pid) { return heroResources(text, pid); }
  static std::string GetDressIconByDressID(int pid, int dressid) { return GetDressIconByDressID(SelectFirstBase(pid), dressid); }
  static int GetCareerByDressUrlSwf(std::string_view swf);
  static int GetOrderInLayerByInt(int index) { return index >= 0 && index <= 8 ? index % 3 + 1 : index; }
  static std::string GetStarInfo(std::string_view grow);
  static std::string GetSkillType(std::string_view kind);

  // --- records
  void Load(const Json& json);
  void CleanQueue() { heroes.clear(); }
  void AddKeyWord(const std::string& key, int data) { UpdateKeyWord.emplace(key, data); }
  void KeyWordClear() { UpdateKeyWord.clear(); }
  void UpdateRolePet(const KeyWords& updateType);  // once for each reply: heroes whom the changes touch are worked out anew
  void UpdateRolePet() {
    if (!UpdateKeyWord.empty()) UpdateRolePet(UpdateKeyWord);
  }

  const List<User_pet>& GetAllUserPet() const { return heroes; }  // in order of arrival; level 0: only cards
  Ref<User_pet> GetUserPetPID(int pid) const { return heroes.find(pid); }
  static bool IsPetUserHave(const Ref<User_pet>& hero) { return hero && hero->lv > 0; }
  List<User_pet> GetAllUserPetCalled(bool haseRole) const;
  List<User_pet> GetAllHeroPet() const { return GetAllUserPetCalled(false); }  // owned ones but for the main role
  List<User_pet> GetUserPetsWithQuality(int quality) const;
  List<User_pet> GetUserPetStone() const;  // of whom he has shards
  Ref<User_pet> GetUserPet() const;        // the first of GetAllHeroPet
  Ref<User_pet> GetUserPetName(std::string_view name) const;
  void setUserName(const std::string& name);
  static Ref<User_pet> GetMainRoleByList(const List<User_pet>& heroes, bool isUser);
  static int GetMainRolePosition(int petID);  // among the player's roles; -1: none of his
  static int GetCurrentRolePosition();
  std::string getMainRoleHeadIconName() const;
  std::string getMainRoleHeadIcon() const;  // a picture's full name
  int GetAllHeroPetFight() const;
  Ref<User_pet> GetRoleMain() const;
  const Stats& EquipProperty() const;                                         // of the main role's equipment
  const Stats& OldMainRolerProperty() const { return _oldMainRoleProperty; }  // before his latest level

  // --- line-ups
  static std::string GetFormationValue(FormationType formationType);
  static std::string GetFormationValue_AID(FormationType formationType);
  List<User_pet> GetUserPetsInPosition(FormationType formationType) const { return heroesOf(GetFormationValue(formationType)); }
  List<User_pet> GetUserPetsForAID(FormationType formationType) const { return heroesOf(GetFormationValue_AID(formationType)); }
  static std::string FormationType2String(FormationType formationType);  // the key under which it is saved
  static std::string GetFormationValueAID(FormationType formationType);  // without helpers of its own: the line-up
  static std::string GetFormationPhid(FormationType formationType);
  static std::vector<std::string> GetFormationAndPhid(std::string_view stored) { return split(stored, '#'); }
  List<User_pet> GetUserPetsForAID() const { return GetUserPetsForAID(currFormation); }
  List<User_pet> GetPetInfFormation_AID(FormationType formationType) const { return heroesOf(GetFormationValueAID(formationType)); }
  List<User_pet> GetUserPetsForFight(FormationType formationType) const;  // nobody: the main role
  static List<User_pet> GetUserPetsForFight(const List<User_pet>& pets, bool position0);
  List<User_pet> GetListUserPetByString(std::string_view ids, const List<User_pet>& among = {}) const;
  static List<User_pet> GetFormationFuJiang();  // the mount on the car, as a fighter
  int GetFightNumFormation(FormationType formationType) const;
  static std::vector<PetPosSoldier> GetPetStateSoldierFormation(const List<User_pet>& heroes);
  static std::vector<int> GetUserPetsPhalanx(std::string_view formation);  // in any phalanx, by chance
  static bool IsPetInFormation(int pid, std::string_view formation);
  static bool InFormationBuyPID(int pid, FormationType type) { return IsPetInFormation(pid, GetFormationValue(type)); }
  static bool InFormationAIDByPID(int pid, FormationType type) { return IsPetInFormation(pid, GetFormationValueAID(type)); }
  static bool HasPetInFormation(FormationType formationType, int num);
  static bool HasPetInFormation_TD(int num);  // on the car
  static int FormationPosOpenLv(int index);
  std::string GetFormationCampOneKey() const;
  void UpdateFightlv();
  FormationType currFormation = FormationType::NORMAL;

  // --- pickers: all heroes of the game but the leaders, the owned ones first. Career and type 0: any.
  std::vector<HeroPetCardSort> GetPetSortList(int career, int heroType, bool lvUp, bool qualityUp, std::string_view lineup) const;
  std::vector<HeroPetCardSort> GetPetSort(int career, int heroType, bool lvUp, bool qualityUp, FormationType formationType) const;

  // --- levels
  enum LevelState { highest, needsGrade, canRise };
  static LevelState CheckMaxLv(const User_pet& hero);
  static std::optional<ExpInfo> GetExpInfo(int total, bool role);
  static int GetAchieveLvExp(int lv, bool isRole);
  static std::optional<std::string> costOfLevel(const User_pet& hero, int lv);  // nothing: there is no such level
  static bool IsHeroCanLvUp(const User_pet& hero);
  static int IsHeroExpCostEnough(int career, const Base_exp& level);  // -1 it is, 0 gold is short, 1 an item
  static bool IsHeroCanAddExp(const User_pet& hero, bool hasBottles);
  static bool IsPetCanUpgrade(const User_pet& hero);
  static bool IsPetInit(const User_pet& hero);

  // --- summoning, stars and skills
  static bool IsPetCanCallUp(const Ref<User_pet>& hero);
  bool IsUserPetCanCallUp(int pid, const List<User_pet>& among = {}) const;
  bool IsHasCanCallHero() const;
  static bool IsPetCanRiseUp2(const User_pet& hero);
  static int GetCurUpStarNeedNum(const User_pet& hero);
  static bool IsPetCanUpgradeSkills(const User_pet& hero, int64_t gold);  // -1: whatever it costs
  static bool IsPetCanStudySkill(const User_pet& hero);
  static bool IsRoleMainSkillFull();
  static int GetCurrentSkillNumByIndex(int position);
  static int GetCurrentSkillNumByPetID(int petID) { return GetCurrentSkillNumByIndex(GetMainRolePosition(petID)); }

  Callback<const Ref<User_pet>&, const Json&> CheckForUserPetAction;  // before a record is overwritten
  Event<Ref<User_pet>> onValueChanged, OnMainRoleValueChanged;
  Event<> onValueChangedPetOne, onUpdateUserFightPower, onPetNewChanged;
  KeyWords UpdateKeyWord;

 private:
  void AddUserPet(const Json& json);
  List<User_pet> heroesOf(std::string_view lineup) const;
  Records<User_pet, &User_pet::pid> heroes;
  Memo<Ref<User_pet>> curRole;
  Memo<Stats> equipProperty;
  Stats _oldMainRoleProperty;
  int fightlv = 0;  // the player's, when heroes were last refreshed
};

// The manor's own line-up, of its barracks.
extern Question<std::string()> barracksLineup, barracksPhalanx;
