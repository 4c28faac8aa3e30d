// What a fighter's stats are in a kind of fight: the screen that starts the fight says it, the fight asks.
#pragma once
#include <map>

#include "data/heroes/User_pet.h"
#include "framework/port.h"

class FightBasePropertyData : public Object {
 public:
  std::string roleType = "Role";
  Any data;
  virtual void SetData(Any to) { data = std::move(to); }
  virtual void Work(const Ref<User_pet>& hero) { hero->FightProperty(hero->Property()); }
  void Destroy() { data = {}; }
};

class FightProperty : public Port {
 public:
  using Builder = Ref<FightBasePropertyData>;
  void Add(const std::string& roleType, int fightType, Builder data) { dictFightData[roleType][fightType] = std::move(data); }
  Builder Get(std::string_view roleType, int fightType) const;
  void Clear(std::string_view roleType, int fightType);
  void SetData(const Ref<User_pet>& hero, std::string_view roleType, int fightType) const;
  void ClearAll();
  void Destroy() override { ClearAll(); }

 private:
  std::map<std::string, std::map<int, Builder>, std::less<>> dictFightData;
};

// The configuration row of a fighter. roleType: what his kind is called, also when there is no such row.
Ref<Base_Property> GetFightBaseVo(int id, User_pet::DataType dataType, std::string* roleType = nullptr);
