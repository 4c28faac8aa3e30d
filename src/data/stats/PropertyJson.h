// Rows whose bonuses are texts: {"hp":100,"pAtk%":0.1,"crit_20":0.05,"buffs":{"id":3,"target":"2,20"}}
#pragma once
#include "data/memo.h"
#include "data/stats/Property.h"

// A possible target of a bonus. Types: 1 everyone, 10 wagons, 20 towers, all others some kinds or places of heroes.
struct IPropertyJson {
  virtual bool IsTargetToProperty(int _type) const = 0;

 protected:
  ~IPropertyJson() = default;
};

struct PropertyJsonOV {
  explicit PropertyJsonOV(std::string_view _str = {}, float _value = 0);
  std::string NameUI() const;  // the name of the target or, without a target, of the stat
  std::string nameProperty() const { return Property::GetPropertyNameByString(namePropertyValue); }

  std::string strType;            // "crit_20"
  std::string namePropertyValue;  // "crit"
  int targetTo = 0;
  float value = 0;
  bool isPer = false;
  bool isPerShowUI = false;
};

struct BuffJsonOV {
  void AddBuffTarget(std::string_view _target);
  bool ISInBuffTage(const IPropertyJson& _ip) const;

  int buffId = 0;
  std::vector<int> listBuffTarget;
};

struct PropertyJson : Object {
  std::string property, propertyUp;  // the stats at level 1, and their growth with each level

  const std::vector<PropertyJsonOV>& DicProperty() const;
  const std::vector<PropertyJsonOV>& DicPropertyUp() const;
  const std::vector<BuffJsonOV>& DicBuffs() const;

  // Return the bonus that _self gives to _who or, if _who is null, to itself. Percentages are fractions.
  Property GetProperty(const IPropertyJson* _self, const IPropertyJson* _who) const;
  Property GetPropertyPer(const IPropertyJson* _self, const IPropertyJson* _who) const;
  Property GetPropertyUp(const IPropertyJson* _self, const IPropertyJson* _who) const;
  Property GetPropertyPerUp(const IPropertyJson* _self, const IPropertyJson* _who) const;
  std::vector<BuffJsonOV> GetBuff(const IPropertyJson* _self, const IPropertyJson* _who) const;

 private:
  Memo<std::vector<PropertyJsonOV>> _dicProperty, _dicPropertyUp;
  Memo<std::vector<BuffJsonOV>> _dicBuffs;
};
