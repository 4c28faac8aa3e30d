// Rules that compute a fighter's stats for each kind of fight. The screen that starts a fight adds its rule, and the fight applies it.
#pragma once
#include <map>

#include "data/heroes/User_pet.h"
#include "framework/port.h"

enum class FightPropetyType { Others, Common, Ladder, Tower, Maid, Bay, Mine, Wild, BossGuild };

// Stats that replace the hero's own.
struct GivenStats : Object {
  Property prop;
};

// Computes a hero's stats for a fight. `data` can have the levels of the player's sciences, {"plv": "3,0,5"}, and a GivenStats object.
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
  void Work(const Ref<User_pet>& hero) override;  // does nothing for enemies
};

struct FightLadderPropertyData : FightBasePropertyData {
  FightLadderPropertyData() { fightType = FightPropetyType::Ladder; }
};

struct FightGuildBossPropertyData : FightBasePropertyData {
  FightGuildBossPropertyData() { fightType = FightPropetyType::BossGuild; }
  void Work(const Ref<User_pet>& hero) override;  // adds the attack bonus of the guild science Courage
};

class FightProperty : public Port {
 public:
  int fightNo = 0;  // the latest fight's number, from the server. The game sends it back with the result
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

// Returns a fighter's row in the configuration. roleType receives the name of the fighter's kind, even if there is no row.
Ref<Base_Property> GetFightBaseVo(int id, User_pet::DataType dataType, std::string* roleType = nullptr);
