// Rows of the tables about heroes and their growth.
#pragma once
#include "data/heroes/Base_skill.h"
#include "data/stats/Base_Property.h"

struct Base_pet;
using HeroesByKey = std::map<int, List<Base_pet>>;

// A unit that the player collects as cards: a hero, a wagon part or a holy tower.
struct CardUnit : Base_Property {
  int lead = 0, sex = 0, runetype = 0, show_av = 0, need = 0, sortId = 0, isShow = 0, issuit = 0, callpet = 0, info_career = 0, fuse = 0,
      card = 0, sourceNum = 0;
  float drawnRatio = 0, viewDis = 0, focusDis = 0;
  std::string convert_card, tpid_list, source, sourceJump, fettersid, restraintid, info_trait, info_weapon, runeChane, skillProperty,
      skillAoyiProperty, skillAwakeProperty, tacticsSkill, aoyifrom;
  std::vector<std::string> UrlPicArr() const { return split(urlPic); }  // a portrait for each phase
  std::string DefalutURLPic() const override;
  std::vector<std::string> SpineSkins() const { return split(spineSkin); }
  std::string GetSpineSkin(int index) const override;
  std::vector<float> runeChaneList() const { return listOf<float>(runeChane); }
  const SkillsByCareer& ListSkillProperty() const override;  // by career, from "1:101,102|2:201"
  const SkillsByCareer& ListSkillAoyiProperty() const;
  const SkillsByCareer& ListSkillAwakeProperty() const;
  List<Base_skill> GetListSkills(int career) const override;
  List<Base_skill> GetListAoyi(int career) const override;
  const List<Base_skill_tactics>& TSkills() const;
  const HeroesByKey& ListAoyiFrom() const;  // by career: the heroes whose ultimate this one can use

 private:
  Memo<SkillsByCareer> normal, ultimate, awakened;
  Memo<List<Base_skill_tactics>> tactics;
  Memo<HeroesByKey> sources;
};

struct Base_pet : CardUnit {
  int upgrade = 0, status = 0, type = 0, bursttime = 0, aoyi = 0, sharetype = 0;
  std::string radar, price, burstneed, burstrequire, resource, twosuit, foursuit, sixsuit, twosuit_info, foursuit_info, sixsuit_info;
};

struct Base_pet_grade : Object {
  int id = 0, lv = 0, quality = 0, cost_card = 0, grade = 0;
  std::string cost;
  std::vector<std::string> Cost() const { return split(cost, '|'); }
};

struct Base_exp : Object {
  int id = 0, lv = 0, quality = 0, exp = 0, exp2 = 0, pexp = 0, pexp2 = 0, maxAction = 0, addExp = 0, cost_card = 0, grade = 0;
  std::string addAction, cost;
  std::vector<std::string> Cost() const { return split(cost, '|'); }  // one for each career, or a single one for all
};

struct Base_exp_part : Object {
  int id = 0, lv = 0, cost_card = 0, grade = 0;
  std::string cost, b_assetbundle, model;
  std::vector<std::string> Cost() const { return split(cost, '|'); }
};

struct Base_proficiency : Object {
  int id = 0;
  std::string lv, name, url_pic;
};

struct Base_rebirth_init : Object {
  int id = 0, lvFree = 0;
  float reRatio = 0;
  std::string cost;
};

struct Base_pet_basis : Object {
  int id = 0, quality = 0, decomposition = 0, max_lv = 0;
};

struct User_genius : Object {
  int id = 0, gid = 0, lv = 0, isUse = 0;
  std::string uid;
};

struct Base_grow : Object {
  int id = 0, grow = 0, pet_lv = 0, pet_limit_lv = 0, star = 0, star_type = 0, phase = 0, lvLimit = 0, card = 0;
  float growUp = 0, advanceRate = 0;
  std::string material, rank, addExp;
  std::vector<std::string> Material() const { return split(material, '|'); }  // one for each quality, from 1
  int GetPhaseUI() const { return phase; }
};

struct Base_grow_change_info : Object {
  int cid = 0;
  std::string name, info, property, urlPic;
};

enum class BuffType { Hit, BuffOption, BuffOption_Blind, Passive };

// A buff that a battle move gives in a certain phase of the hero.
struct BuffData {
  int id = 0;
  std::string bind;  // the move
  BuffType type = BuffType::Hit;
  int to = 0;  // 0: the attacker gets it, 1: the target
  const Ref<struct User_skill_buff>& skillBuff() const;

 private:
  Memo<Ref<User_skill_buff>> m_skillBuff;
};

struct Base_grow_change : Object {
  int id = 0, pid = 0, phase = 0, MoveSetData = 0;
  std::string cid, dataUp, buffs;
  const List<Base_grow_change_info>& ListBaseGrowChangeInfo() const;
  Json dataUpDict() const { return columnDocument(dataUp); }  // what the phase adds to buffs, by the buff's id and the parameter's name
  const std::vector<BuffData>& buffDatas() const;
  const std::map<std::string, std::vector<BuffData>>& blindBuffDic() const;  // buffs by move; passive ones under "Passive"

 private:
  Memo<List<Base_grow_change_info>> infos;
  Memo<std::vector<BuffData>> buffDatas_;
  Memo<std::map<std::string, std::vector<BuffData>>> byMove;
};

// One class's advantage over others.
struct Base_pet_mutual : Object {
  int id = 0, attack_attribute = 0;
  float defaultPercen = 0;
  std::string atkname, defname, defense_attribute, percen, info, info2;
  float GetPercen() const { return as<float>(percen); }
  std::vector<int> listTargetType() const { return listOf<int>(defense_attribute); }
  float GetValue(int targetType) const;
};

struct Base_pet_bringup : Object {
  int id = 0, lv = 0, quality = 0, pet_lv = 0, ispercent = 0;
  std::string info, base_attributes, grow_attributes, full_attributes, info_full_attributes, cost;
  // "atk" counts as physical or magic attack, depending on the hero's type.
  const Property& baseStats(int heroType) const;
  const Property& fullStats(int heroType) const;

 private:
  Memo<Property> base[2], full[2];
};

struct Base_career : Object {
  int id = 0, sort = 0, star = 0, isShow = 0;
  std::string name, weapon, info, gift;
  static inline const Table<Base_career> ListBase{"base_career", "sort"};
  static Ref<Base_career> getBaseBuyID(int id) { return ListBase.find(id); }
  static std::string GetName(int index);
};

struct Base_herotype : Object {
  int id = 0, type = 0;
  std::string upType, upValue, downType, downValue, info;
  float GetValue(int type) const;  // the factor for one stat
};

struct Base_reiki : Object {
  int id = 0, lv = 0, exp = 0;
  std::string prop, cost, addExp, unlock;
  int CostReiki() const { return costOf(0); }
  int CostGold() const { return costOf(1); }
  Property GetProperty() const { return Property(prop); }

 private:
  int costOf(size_t entry) const;
};

struct Base_pet_refine : Object {
  int id = 0, refine_lv = 0, success_rate = 0, add_success_rate = 0, sid_num = 0, fixed_stone = 0, gold_num = 0, soul_num = 0,
      add_decomposition = 0;
  double lucky_stone = 0;
};

struct Base_pet_expend : Object {
  int id = 0, card = 0, crystalProperty = 0, type = 0, num = 0, needLv = 0, needLvD = 0, needStar = 0, limitLv = 0;
  std::string material;
};

struct Base_power_award : Object {
  int id = 0, lv = 0;
  int fight = 0;  // the total power of all heroes that this level needs
  std::string award;
  Json AwardData() const { return columnDocument(award); }
};

struct Base_fuse : Object {
  int quality = 0, two = 0, three = 0, sixran = 0, four = 0, sixapo = 0;
};

// Bonds between heroes.
struct Base_fetters : Object {
  int id = 0, type1 = 0, type2 = 0, role = 0;
  std::string name, prop, prop_up, lvup, hero, info, title;
};

struct Base_fetters_restraint : Object {
  int id = 0, type = 0, type2 = 0;
  std::string name, prop, pid, info;
};

struct User_fetters : Object {
  int id = 0, uid = 0;
  std::vector<std::string> fid, lv;
};
