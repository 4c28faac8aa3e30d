// Columns that all units share: heroes, enemies, mounts, beasts, towers.
#pragma once
#include <map>

#include "data/stats/PropertyJson.h"
#include "data/table.h"
#include "engine/core/question.h"

// A declaration is enough here, since the header only names lists of skills; the .cpp includes the
// full type.
struct Base_skill;
using SkillsByCareer = std::map<int, List<Base_skill>>;

// Holds a unit's columns as they are stored, with lists and documents still as text, which the
// methods parse on request. The virtual methods give empty defaults that a kind of unit with
// skills or skins can override.
struct Base_Property : PropertyJson {
  int id = 0, career = 0, profession = 0, show_type = 0, card_type = 0, part_type = 0, lvup_type = 0, nation = 0, survival_time = 0,
      survival_time_up = 0, Mobiledescription = 0, spe = 0, Attack_range = 0, atk_type = 0, heroType = 0, quality = 0, hpNum = 1,
      atkHurtType = 0, ai = 0, SheepSize = 0, grow = 0, phase = 1;
  // Most growing stats come in pairs, such as mAtk and mAtkUp: the second is added once for each
  // level above 1. The partner of hp is hpAdvanceRate.
  float hp = 0, energy = 0, Attack = 0, mAtk = 0, pResis = 0, mResis = 0, block = 0, pDef = 0, mDef = 0, pArP = 0, mArP = 0, crit = 0,
        crithurt = 0, bd = 0, blk = 0, hit = 0, evd = 0, tenacity = 0, hpAdvanceRate = 0, AttackUp = 0, mAtkUp = 0, pDefUp = 0, mDefUp = 0,
        pArPUp = 0, mArPUp = 0, CritUp = 0, tenacityUp = 0, bdUp = 0, blkUp = 0, hitUp = 0, evdUp = 0, hitRecover = 0,
        hitRecoverTime = 0.1f, mov = 0, WalkForwardSpeed = 0, RunForwardSpeed = 0, RunToDashTime = 0, DashForwardSpeed = 0, RotateSpeed = 0,
        size = 1;
  std::string name, monster_type = "0", Attack_target = "4", attack_attribute, defense_attribute, randomMov, info, story1, guide_award,
                    bundleName, urlSwf, skill_icon, urlPic, limitProperty, spineSkin, buffs, uiShowBuffs, summoned, summon, summonednumber;

  // The reference points into the row's Memo member, so it must not be used after the row is gone.
  const std::vector<int>& BuffIds() const {
    return buffIds([&] { return listOf<int>(buffs); });
  }
  const std::vector<int>& summonIds() const {
    return summonIds_([&] { return listOf<int>(summon); });
  }
  virtual std::vector<std::string> summonNames() const;  // leaves out ids without a row
  // Leaves out ids without a row too, so its entries line up with those of summonNames.
  virtual std::vector<std::string> summonBundleNames() const;
  int summonNum() const { return 0; }
  const Json& propertyData() const {
    return propertyData_([&] { return columnDocument(limitProperty); });
  }

  // An override must return a list that outlives the call, such as a member, because only a
  // reference is passed on.
  virtual const List<Base_skill>& listAtks() const;
  virtual const List<Base_skill>& skills() const;
  virtual const SkillsByCareer& ListSkillProperty() const;
  virtual List<Base_skill> GetListSkills(int career) const;
  virtual List<Base_skill> GetListAoyi(int career) const;
  virtual std::string GetSpineSkin(int index) const;
  virtual std::string DefalutURLPic() const { return urlPic; }

 private:
  // Filled from const methods, each from one text column, so the columns should be complete before
  // those methods are first called.
  Memo<std::vector<int>> buffIds, summonIds_;
  Memo<Json> propertyData_;
};

struct Base_property_info : Object {
  int id = 0, isPercent = 0;
  std::string key, shortName, longName;
};

// Returns the row of any unit that can fight.
extern Question<Ref<Base_Property>(int id)> unitRow;
