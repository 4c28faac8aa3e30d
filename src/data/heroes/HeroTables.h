// Tables of heroes and their skills, and functions that find rows.
#pragma once
#include "data/heroes/Base_pet.h"

// Every member is static, so the struct needs no object, and PetPort inherits it to use the tables
// and finders by their short names. The tables are inline, so all source files that include this
// header share one instance of each.
struct HeroTables {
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

  static List<Base_pet> ListBase();  // all heroes except hidden ones
  // Null means either that the id is unknown or that the hero is hidden. Use GetBasePetByID when a
  // hidden hero must be found as well.
  static Ref<Base_pet> SelectFirstBase(int id);
  static Ref<Base_pet> SelectFirstBase(std::string_view urlSwf);
  static Ref<Base_pet> GetBasePetByID(int pid) { return ListBaseAll.find(pid); }
  // Keeps the order of ids, and an id listed twice gives its row twice. Unknown and hidden heroes
  // leave no gap, so an index in the result may differ from the index in ids.
  static List<Base_pet> GetListBasePetByString(std::string_view ids);
  static Ref<Base_pet_grade> GetPetGrade(int upgrade, int quality);
  static Ref<Base_exp> GetBaseExp(int lv, int quality);  // rows of quality 0 are for all heroes
  static Ref<Base_exp_part> GetBaseExpPart(int lv);
  static Ref<Base_grow> GetBaseGrow(int grow);
  static List<Base_skill> SkillsOf(std::string_view ids);                  // ids: "101,102"
  static SkillsByCareer GetListAttack(std::string_view data, int career);  // data: "1:101,102|2:201"; career: for groups without one
  // With "3:11,12|5:20", key 3 holds heroes 11 and 12 and key 5 holds hero 20. A group without a
  // colon is skipped, and a repeated key replaces the earlier list.
  static HeroesByKey GetListAoyiFrom(std::string_view data);
  static std::string GetDressIconByDressID(const Ref<Base_pet>& bp, int dressid);
  // Goes through SelectFirstBase, so a hidden or unknown pid gives an empty string.
  static std::string GetDressIconByDressID(int pid, int dressid) { return GetDressIconByDressID(SelectFirstBase(pid), dressid); }
  // Kinds "1" to "4" map to texts 1044 to 1047; other numbers give an empty string.
  static std::string GetSkillType(std::string_view kind);

  // --- not used by the game yet
  static Ref<Base_proficiency> GetBaseProficiency(int _lv);
  static std::string SetResource(std::string_view text, int pid) { return heroResources(text, pid); }
  static int GetCareerByDressUrlSwf(std::string_view swf);
  // Indexes 0 to 8 repeat the orders 1, 2, 3: index 4 gives 2 and index 8 gives 3. An index
  // outside that range is returned unchanged, so 9 gives 9.
  static int GetOrderInLayerByInt(int index) { return index >= 0 && index <= 8 ? index % 3 + 1 : index; }
  static std::string GetStarInfo(std::string_view grow);
};
