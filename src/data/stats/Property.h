// Combat stats of heroes, equipment, dresses, towers, beasts and bonuses.
#pragma once
#include <map>

#include "engine/core/describe.h"

struct Base_Property;

enum class PropertyField {
  Hp = 46001,
  Energy,
  PAtk,
  PDef,
  MAtk,
  MDef,
  PArP,
  MArP,
  Crit,
  Crithurt,
  Tenacity,
  MovSpeed,
  HitRecover,
  Atk,
  Bd,
  Miss,
  Hit,
  Blk
};

struct StatValues {
  float hp = 0, energy = 0, atk = 0, pAtk = 0, mAtk = 0, pResis = 0, mResis = 0, block = 0, pDef = 0, mDef = 0, pArP = 0, mArP = 0,
        crit = 0, tenacity = 0, hit = 0, evd = 0, crithurt = 0, bd = 0, blk = 0, mov = 0, critDamageRate = 0, critReductionRate = 0,
        hitRecover = 0, cdRate = 0, cd = 0, moveSpd = 0, atkSpeed = 0;
};

// How to read a text of stats: {"hp":100,"pAtk%":0.1}
struct StatText {
  std::string_view keySub = "";  // "%": only keys that end with it
  bool isUpRate = false;
  int herotype = 1;      // "atk" is pAtk for 1, else mAtk
  bool isEquip = false;  // "atk" is read into `atk`
  bool keepJson = false;
};

// The stats of a unit, or a bonus to them. A bonus that doesn't apply has only zeros.
struct Property : StatValues {
  int hpNum = 0;
  bool _isUpRate = false;  // rates: multiplying by this record means times (1 + value)
  bool _isKeepJson = false;
  std::string keySub;
  Json jdata;  // the original text, if keepJson is set: stats that it lists are shown even if they are 0

  Property() = default;
  explicit Property(const std::string& json, const StatText& how = {}) { InitValueFromJson(json, how); }
  Property(const Base_Property& row, bool isUpRate);  // a unit's stats, or their growth with each level
  // A unit in battle at its level. ratioStrs has five factors, for pAtk, mAtk, pDef, mDef and hp, or is ignored.
  Property(const Base_Property& row, int lv, const std::vector<std::string>& ratioStrs);
  Property(bool isCopy, const Base_Property& row, int lv, const std::vector<std::string>& ratioStrs);  // two factors: both attacks, hp

  void InitValueFromJson(const std::string& json, const StatText& how = {});
  void InitValueFromJson(const Json& json, const StatText& how = {});
  float GetValue(std::string_view key) const;
  void Reset();
  Property Copy() const;
  void SetRobotCoe(std::string_view coe);  // "1,1,1,1,1": factors of pAtk, mAtk, pDef, mDef, hp

  // Computed once: later changes of stats don't count.
  float FightPower() const;
  float FightPowerTroops() const;
  float FightPowerNonPerson() const;

  // Texts for the screens. A stat is shown if it is above 0 or in `jdata`.
  std::vector<std::string> ToStringArray(std::string_view strSplit, bool isPercent) const;
  std::string inALine(bool isPercent = false) const;  // "Health +240  Defence +12"
  std::vector<std::pair<std::string, std::string>> ToDictionary(bool isPercent, int atkType) const;
  std::vector<std::pair<PropertyField, std::string>> ToFieldDictionary() const;
  std::vector<std::string> GetFirstProBuyEquip(std::string_view strSplit, bool isPercent, std::string_view color) const;
  std::string Print(bool print) const;

  static std::string GetFieldName(PropertyField field);
  static std::string GetLanguage(int value);
  static std::string GetPropertyNameByString(std::string_view field);
  static std::string GetAtkTypeName(int _atkHurtType);
  static void Destroy();

  // --- not used by the game yet
  void SetBase(const Property& other);
  std::vector<std::string> ToStringArrayF(std::string_view strSplit, bool isPercent, int f0) const;  // f0: decimals of plain values
  std::string ToStringArrayValueOnly() const;
  std::vector<std::pair<std::string, std::string>> ToDictionaryS(bool isPercent) const;
  std::vector<std::pair<PropertyField, std::string>> floorToFieldDictionary() const;
  std::vector<std::string> GetProBuyEquip(std::string_view strSplit, bool isPercent) const;
  std::vector<std::string> GetProBuyEquipType() const;
  std::string PrintDebug(bool print) const;

 private:
  mutable float fight_power = -1, fight_powerTroop = -1, fight_power_nonPerson = -1;
};

Property operator+(const Property& a, const Property& b);
Property operator-(const Property& a, const Property& b);
Property operator*(const Property& a, const Property& b);
Property operator*(const Property& a, float factor);

using Stats = Property;  // a second name, for classes that have a function Property()
