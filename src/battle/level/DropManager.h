// What the fallen leave behind: things that jump out, come to rest and fly to the player.
#pragma once
#include <map>

#include "data/fights/drops.h"
#include "framework/BaseISingleton.h"

class BattleStageObject;
class DropCommonItem;
class FightDataVo;

// One pick-up to be made.
struct DropOrder {
  std::string prefab, particle = {};  // in the bundle "battle/buff"
  int buffId = 0;                     // 0: it is loot
  std::vector<int> recycles = {};
  std::string picture = {};  // in place of its own
  int worth = 0;
  bool sound = false;
};

class DropManager : public BaseISingleton<DropManager> {
 public:
  using Source = const Ref<BattleStageObject>&;
  std::vector<Ref<DropCommonItem>> dropList;

  // --- by the rules of a drop mode, in all but story stages
  void Init(int dropModeId) { baseDropMode = Base_drop_mode::table.find(dropModeId); }
  using BaseISingleton::Init;
  void DropProcess(Source character);
  void DropCreateByItemId(Source object, int id) { DropByChance(object, Base_drop_item::table.find(id)); }
  void DropCreateByItemInMode(Source object, int id);
  void DorpBall(Source character);

  // --- a story stage's gold and gems: "mode_total_least&most|#_mode_enemy&enemy_count"
  void InitMobs(const std::string& spec);
  void SetMobsDrop(int num);  // how many enemies there are
  void Mobsdrop(Source character);
  static std::vector<int> GetIntList(int total, int count);  // unequal parts of the total

  void DropCreate(Source object, const Base_drop_item& dropItem, int amount);
  void DropCreate(Source object, const Base_mobsdrop_mode& dropItem, int amount, int apiece);
  void DropCreate(Source object, const std::string& name, int amount);  // an award's code
  void DropCreateEach(Source object, const DropOrder& order);

  bool SetFollow();  // at the fight's end; false: nothing lies about
  void TakeAll();    // the same, for who doesn't wait until it has flown to him
  void AddAward(int createrId);
  void Despawn(const Ref<DropCommonItem>& item);
  void onUpdate() override;

 private:
  void DropByChance(Source object, const Ref<Base_drop_item>& item);
  void ReadGold(const std::string& part);
  void DropDiamond(const std::string& part);
  Ref<Base_mobsdrop_mode> GoldRowFor(int worth) const;

  Ref<Base_drop_mode> baseDropMode;
  std::map<int, Ref<FightDataVo>> dropGuidList;  // whose loot isn't counted yet; who lies dead is soon gone

  List<Base_mobsdrop_mode> base_Mobsdrop;
  int Totalgoldcoins = 0;
  std::vector<int> worthlist;  // of each death that drops gold
  std::vector<int> dropenmey;  // which deaths those are
  size_t crrentWorthIndex = 0;
  int currentDieIndex = 0;

  Ref<Base_mobsdrop_mode> EidBaseMM;
  std::vector<int> StrEid;  // the enemies that drop gems
  int diamondEnum = 0;
};
