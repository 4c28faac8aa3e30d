// The player's heroes, and the tables about heroes.
#pragma once
#include "data/heroes/FormationType.h"
#include "data/heroes/User_pet.h"
#include "framework/port.h"

struct Base_power_award : Object {
  int id = 0, lv = 0;
  int fight = 0;  // the power of all heroes that this fight level needs
  std::string award;
  Json AwardData() const { return columnDocument(award); }
};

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

  static List<Base_pet> ListBase();  // the heroes of the game; the table also has hidden ones
  static Ref<Base_pet> SelectFirstBase(int id);
  static List<Base_skill> SkillsOf(std::string_view ids);                  // "101,102"
  static SkillsByCareer GetListAttack(std::string_view data, int career);  // "1:101,102|2:201"; the career of what names none
  static HeroesByKey GetListAoyiFrom(std::string_view data);
  static Ref<Base_proficiency> GetBaseProficiency(int _lv);
  static int GetCurrentPhase(const User_pet& hero);
  static std::pair<int, int> GetFormatPetExp(const User_pet& hero, int limitLv);  // what he has, and needs for the next level
  static std::string GetDressIconByDressID(const Ref<Base_pet>& bp, int dressid);
  static std::string SetResource(std::string_view text, int pid) { return heroResources(text, pid); }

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
  List<User_pet> GetAllHeroPet() const;  // owned ones but for the main role
  int GetAllHeroPetFight() const;
  Ref<User_pet> GetRoleMain() const;
  const Stats& EquipProperty() const;                                         // of the main role's equipment
  const Stats& OldMainRolerProperty() const { return _oldMainRoleProperty; }  // before his latest level

  // --- line-ups
  static std::string GetFormationValue(FormationType formationType);
  static std::string GetFormationValue_AID(FormationType formationType);
  List<User_pet> GetUserPetsInPosition(FormationType formationType) const { return heroesOf(GetFormationValue(formationType)); }
  List<User_pet> GetUserPetsForAID(FormationType formationType) const { return heroesOf(GetFormationValue_AID(formationType)); }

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
extern Question<std::string()> barracksLineup;
