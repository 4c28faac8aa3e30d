// What a fighter's stats are in a kind of fight: the screen that starts the fight says it, the fight asks.
#pragma once
#include <map>

#include "data/heroes/User_pet.h"
#include "framework/port.h"

enum class FightPropetyType { Others, Common, Ladder, Tower, Maid, Bay, Mine, Wild, BossGuild };

// Stats to fight with in place of the hero's own.
struct GivenStats : Object {
  Property prop;
};

// Gives a hero his stats for a fight. Its data may have the levels of the player's sciences, {"plv": "3,0,5"}, and GivenStats as its
// object.
class FightBasePropertyData : public Object {
 public:
  std::string roleType = "Role";
  FightPropetyType fightType = FightPropetyType::Others;
  Any data;
  virtual void SetData(Any to) { data = std::move(to); }
  virtual void Work(const Ref<User_pet>& hero) { hero->FightProperty(withSciences(*hero)); }
  void Destroy() { data = {}; }

 protected:
  Property withSciences(const User_pet& hero) const;
};

struct FightCommonPropertyData : FightBasePropertyData {
  FightCommonPropertyData() { fightType = FightPropetyType::Common; }
  void Work(const Ref<User_pet>& hero) override;  // leaves enemies alone
};

struct FightLadderPropertyData : FightBasePropertyData {
  FightLadderPropertyData() { fightType = FightPropetyType::Ladder; }
};

struct FightGuildBossPropertyData : FightBasePropertyData {
  FightGuildBossPropertyData() { fightType = FightPropetyType::BossGuild; }
  void Work(const Ref<User_pet>& hero) override;  // the guild's courage raises his attack
};

class FightProperty : public Port {
 public:
  int fightNo = 0;  // of the latest fight that the realm has noted; its report names it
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
