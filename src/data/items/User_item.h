// Rows of the item table, and a stack in the player's bag.
#pragma once
#include "data/equipment/User_equip.h"

// Describes the kinds of items and the stacks that the player holds of them. A User_item has only
// ids and a number. It finds its Base_item through iid and takes type, price and the values in the
// property text from there. Type 0, a currency, has no enumerator.
struct Base_item : Object {
  int id = 0, career = 0, type = 0, quality = 0, maxInBag = 0, use = 0, red = 0;
  float reviveCost = 0;
  std::string cost, name, property, info, source, price, urlPic, code, codeType, property_red;
  enum {
    Type_UseItem = 1,
    Type_UseNormal,
    Type_EquipClip,
    Type_EquipSpar,
    Type_HeroSpar,
    Type_EquipBall,
    Type_Uncounted = 8,
    Type_SkillBook = 13,
    Type_Box = 15,
    Type_OptionalBox  // the player chooses one of its contents
  };
  bool isCurrency() const { return type == 0; }  // the amount is in the player's record
  const Json& propertyData() const;              // without a text: an empty object
  Json PropertyRed() const { return columnDocument(property_red); }

 private:
  Memo<Json> propertyData_;
};

// Apart from EquipableId, IsEquipStrengthenTypeSame, EquipStrengthenType and skillNum, the inline
// methods read the table row without a check, so iid must belong to an existing row.
struct User_item : IEquipStrengthenable {
  int id = 0, uid = 0, iid = 0, num = 0;
  User_item() = default;
  User_item(int iid, int num) : iid(iid), num(num) {}
  User_item(std::string_view codeid, int num);  // the first item with this code
  Ref<Base_item> BaseItem() const;

  int EquipableId() const override { return iid; }
  // 6 is Type_EquipBall. For other types the methods below return neutral values: experience 0,
  // part -1 and factor 1.
  bool IsCanSthrengthen() const override { return BaseItem()->type == 6; }
  int EquipStrengthenExp() const override { return IsCanSthrengthen() ? as<int>(BaseItem()->propertyData()["exp"]) : 0; }
  int EquipStrengthenPartType() const override { return IsCanSthrengthen() ? as<int>(BaseItem()->propertyData()["type"]) : -1; }
  float EquipStrengthenPartExpEx() const override { return IsCanSthrengthen() ? as<float>(BaseItem()->propertyData()["multiple"], 1) : 1; }
  int EquipStrengthenBaseExp() const override { return EquipStrengthenExp(); }
  int EquipStrengthenType() const override { return 1; }
  bool IsEquipStrengthenTypeSame(const IEquipStrengthenable&) const override { return false; }
  std::string price() const override { return BaseItem()->price; }
  // The same form of code that GetUserHasNum reads, such as "i_1001".
  std::string sellValue() const override { return "i_" + text(BaseItem()->id); }

  bool IsSkillBook() const { return BaseItem()->type == Base_item::Type_SkillBook; }
  // -1 stands both for an item that isn't a skill book and for a book without a "skillid".
  int AwakeSkillID() const { return IsSkillBook() ? as<int>(BaseItem()->propertyData()["skillid"], -1) : -1; }
  int skillNum() const { return num; }
};
