// Items that defeated units drop. They jump out, come to rest and fly to the player.
#pragma once
#include <map>

#include "data/fights/drops.h"
#include "framework/BaseISingleton.h"

class BattleStageObject;
class DropCommonItem;
class FightDataVo;

// One item to be dropped.
struct DropOrder {
  std::string prefab, particle = {};  // in the bundle "battle/buff"
  int buffId = 0;                     // 0: the item is loot
  std::vector<int> recycles = {};
  std::string picture = {};  // replaces the prefab's own picture
  int worth = 0;
  bool sound = false;
};

class DropManager : public BaseISingleton<DropManager> {
 public:
  using Source = const Ref<BattleStageObject>&;
  std::vector<Ref<DropCommonItem>> dropList;

  // --- drops by the rules of a drop mode, in all fights but story stages
  void Init(int dropModeId) { baseDropMode = Base_drop_mode::table.find(dropModeId); }
  using BaseISingleton::Init;
  void DropProcess(Source character);
  void DropCreateByItemId(Source object, int id) { DropByChance(object, Base_drop_item::table.find(id)); }
  void DropCreateByItemInMode(Source object, int id);
  void DorpBall(Source character);

  // --- gold and gems of a story stage
  // spec: "mode_total_least&most|#_mode_enemy&enemy_count". The first part splits the total of gold among `least` to `most` deaths. The
  // second one names the enemies that drop gems, and says how many of them there are.
  void InitMobs(const std::string& spec);
  void SetMobsDrop(int num);  // num: the ordinary enemies before the last wave
  void Mobsdrop(Source character);
  static std::vector<int> GetIntList(int total, int count);  // splits the total into unequal parts

  void DropCreate(Source object, const Base_drop_item& dropItem, int amount);
  void DropCreate(Source object, const Base_mobsdrop_mode& dropItem, int amount, int apiece);
  void DropCreate(Source object, const std::string& name, int amount);  // name: an award's code
  void DropCreateEach(Source object, const DropOrder& order);

  bool SetFollow();  // at the end of the fight, sends all items with AtFightEnd to the player; false: no items are left
  void TakeAll();    // collects these items and all gold and gems immediately, as the player leaves a fight that is over
  void AddAward(int createrId);
  void Despawn(const Ref<DropCommonItem>& item);
  void onUpdate() override;

 private:
  void DropByChance(Source object, const Ref<Base_drop_item>& item);
  void ReadGold(const std::string& part);
  void DropDiamond(const std::string& part);
  Ref<Base_mobsdrop_mode> GoldRowFor(int worth) const;

  Ref<Base_drop_mode> baseDropMode;
  std::map<int, Ref<FightDataVo>> dropGuidList;  // units whose loot isn't counted yet, with their records

  List<Base_mobsdrop_mode> base_Mobsdrop;
  int Totalgoldcoins = 0;
  std::vector<int> worthlist;  // gold for each death that drops some
  std::vector<int> dropenmey;  // numbers of the deaths that drop gold
  size_t crrentWorthIndex = 0;
  int currentDieIndex = 0;

  Ref<Base_mobsdrop_mode> EidBaseMM;
  std::vector<int> StrEid;  // the enemies that drop gems
  int diamondEnum = 0;
};
