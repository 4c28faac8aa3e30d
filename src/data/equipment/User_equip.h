// The player's equipment.
#pragma once
#include "data/equipment/Base_equip.h"

struct User_gem;

// Anything that can be sold.
struct ISell : Object {
  virtual std::string price() const = 0;
  virtual std::string sellValue() const = 0;  // its key in the request, such as "e_7" or "i_3001"
};

// Material for strengthening equipment: other equipment, or items.
struct IEquipStrengthenable : ISell {
  virtual int EquipableId() const = 0;
  virtual bool IsCanSthrengthen() const = 0;
  virtual int EquipStrengthenExp() const = 0;
  virtual int EquipStrengthenPartType() const = 0;     // the type of equipment that gains more from this material; 0: all, -1: none
  virtual float EquipStrengthenPartExpEx() const = 0;  // the factor for that type
  virtual int EquipStrengthenBaseExp() const = 0;
  virtual int EquipStrengthenType() const = 0;  // 0: equipment, 1: item
  virtual bool IsEquipStrengthenTypeSame(const IEquipStrengthenable& material) const = 0;
};

// A random extra stat of a piece.
struct User_equip_grow {
  int type = 0, num = 0, isLock = 0;
  Stats GetProperty() const;
};

struct User_equip : IEquipStrengthenable {
  int id = 0, uid = 0, eid = 0, lv = 0, energy = 0, enchant_lv = 0, enchant_exp = 0, rank = 0, position = 0, exp = 0, riselv = 0,
      skillLv = 0, evolv = 0;
  std::string gem, growth, growthnew;
  int pid = 0, num = 0, isNew = 0;  // not sent by the server

  void SetData(const Json& json);
  Ref<User_equip> Copy() const;

  Ref<Base_equip> BaseEquip() const;
  Ref<Base_equip_lv> BaseEquipLv() const;

  // The four holes. 0: closed, 1: open and empty, else the gem's id.
  std::array<int, 4> GemData() const;
  bool HasEmptySlot() const;
  int GemOpenNum() const;  // open holes that the player's level allows
  const std::map<int, Ref<User_gem>>& Gems() const;
  int GetGemNum() const { return int(Gems().size()); }

  const Stats& BaseProperty() const { return BaseEquip()->BaseStats(); }
  const Stats& BaseProperty2() const { return BaseEquip()->BaseStatsAsEquip(); }
  Stats StrengthenProperty() const { return BaseEquip()->UpStats() * float(lv - 1); }
  Stats GrowProperty() const { return {}; }  // empty: Property() adds the rolls itself
  Stats BProperty() const;
  Stats GemProperty() const;
  const Stats& Property() const;   // all stats that the piece gives the hero
  Stats Only_En_Property() const;  // all stats except those of gems and rolls

  float RankCoefficient() const;
  int TotalExp() const;
  int SortOrder() const;
  const std::vector<User_equip_grow>& DicUserEquipGrow() const {
    return rolls([&] { return readRolls(growth); });
  }
  const std::vector<User_equip_grow>& DicUserEquipGrowNew() const {
    return newRolls([&] { return readRolls(growthnew); });
  }
  int GetCurGrowPropertyNum() const;

  int EquipableId() const override { return id; }
  bool IsCanSthrengthen() const override { return true; }
  int EquipStrengthenExp() const override { return TotalExp(); }
  int EquipStrengthenPartType() const override { return BaseEquip()->type; }
  float EquipStrengthenPartExpEx() const override { return 1.5f; }
  int EquipStrengthenBaseExp() const override;
  int EquipStrengthenType() const override { return 0; }
  bool IsEquipStrengthenTypeSame(const IEquipStrengthenable& material) const override;
  std::string price() const override { return BaseEquip()->price; }
  std::string sellValue() const override { return "e_" + text(BaseEquip()->id); }

 private:
  std::vector<User_equip_grow> readRolls(const std::string& text) const;
  void drop();
  Memo<Ref<Base_equip>> baseEquip;
  Memo<Ref<Base_equip_lv>> baseEquipLv;
  Memo<std::map<int, Ref<User_gem>>> gems;
  Memo<Stats> property;
  Memo<float> rankCoe;
  Memo<int> _totalExp;
  Memo<std::vector<User_equip_grow>> rolls, newRolls;
};

// Fragments of one piece.
struct User_equip_chip : Object {
  int id = 0, uid = 0, eid = 0, num = 0;
  Ref<Base_equip> BaseEquip() const;
};

// A piece in the collection book.
struct User_equip_book : Object {
  int id = 0, uid = 0, eid = 0;
  bool isOne = false;
};
