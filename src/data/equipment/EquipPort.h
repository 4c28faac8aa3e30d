// The player's equipment, fragments and collection book.
#pragma once
#include "data/equipment/User_equip.h"
#include "framework/port.h"

enum class TipType;

// The level that a piece would reach with more experience.
struct ExpPreview {
  bool capped = false;  // the highest level is reached
  int lv = 0, exp = 0, need = 0, gold = 0;
  bool operator==(const ExpPreview&) const = default;
};

class EquipPort : public Port {
 public:
  static inline const Table<Base_equip> ListBaseEquip{"base_equip"};
  static inline const Table<Base_equip_lv> ListBaseEquipLv{"base_equip_lv"};
  static inline const Table<Base_equip_exp> ListBaseEquipExp{"base_equip_exp"};
  static inline const Table<Base_equip_refine> ListBaseEquipRefine{"base_equip_refine"};
  static inline const Table<Base_enchant> ListBase_enchant{"base_enchant"};
  static inline const Table<Base_equip_evo> ListBaseEquipEvo{"base_equip_evo"};
  static inline const Table<Base_equip_suit> ListBaseSuit{"base_equip_suit"};

  void Load(const Json& json);
  void LoadChip(const Json& json);
  void LoadBook(const Json& json);
  void RemoveEquip(int id);
  void CleanQueue();
  void CleanBookQueue();
  void _FightEndCheck();      // passes new pieces to OnContrastEquipEvent
  void _FightEndChipCheck();  // passes new fragments to the new-item popup, once there is one

  const List<User_equip>& GetAllUserEquip() const { return equips; }  // in order of arrival
  List<User_equip> GetUserEquipList(int position) const;              // the pieces that this hero wears; 0: pieces that nobody wears
  Ref<User_equip> GetUserEquipList(int position, int career, int type) const;
  List<User_equip> GetUserEquipList(int career, int type, bool includeEquiped) const;
  List<User_equip> GetUserEqlipListOrderByFightPower(int career, int type, bool includeEquiped) const;
  Ref<User_equip> GetMostPowerfulEquip(int career, int type, bool includeEquiped) const;
  Ref<User_equip> GeUserEquipByID(int id) const { return equips.find(id); }
  List<User_equip_chip> GetAllUserEquipChip() const;
  int GetEquipChipNum(int eid) const;
  // Heroes whose equipment has changed since the last call.
  std::vector<int> TakeChangedHeroes() { return std::exchange(changedHeroes, {}); }

  static Ref<User_equip> GetLowLevelEquip(const List<User_equip>& list, int type);  // type 0: by lv, 1: by rank
  static int GetEquipExp(const User_equip& ue);
  static int GetStrengthenExpByUserEquip(const User_equip& ue, const IEquipStrengthenable& strengthItem);
  static Ref<Base_equip_suit> GetSuit(int eid);
  static Stats SuitProperty(const List<User_equip>& _ues);  // the sum of all active tiers of all sets
  static int FindIndex(const User_equip& ue, int gid);      // the hole that holds this gem; -1: none
  int FindIndex(int id, int gid) const;
  static std::string GetGrowPropColor(int per);  // colour for a rolled stat; per: its share of the best possible roll, in per cent

  // --- strengthening. In a level's row, exp is the experience since the previous level, and exp2 the total.
  static Ref<Base_equip_exp> expRow(const Base_equip& row, int lv);
  static ExpPreview GetInfoAddExp(const User_equip& ue, int add);
  bool IsEquipStrengthenMatEnough() const;

  // --- available upgrades
  bool IsHasMostPowerEquipCanDress(const User_equip& ue) const;
  static bool IsEquipSlotCanUpgrade(const Ref<User_equip>& ue, const Ref<User_gem>& ug);
  static bool IsEquipSlotCanUpgradeHighest(const User_gem& ug);
  static bool IsEquipSlotCanUpgradeCompose(const User_gem& ug);
  static Ref<Base_enchant> enchantRow(const Base_equip& row, int lv);
  static int EquipEnchantMaxLV(int quality_solve);
  static bool CheckIsEnchant(const User_equip& ue);
  enum Lack { nothing = -1, lacksGold, lacksItem, lacksEquip };
  // Without `evolving`, equipment in the cost isn't checked.
  Lack EvoMatEnough(std::string_view cost, const Ref<User_equip>& evolving = nullptr) const;
  bool IsEquipCanEvo(const Ref<User_equip>& ue) const;
  int HasEquipMatNum(const User_equip& ue, int eid) const;  // other pieces of this kind that nobody wears

  bool isContrastEquip = false, isContrastEquipChip = false;  // true after the first load: later pieces are new
  Callback<const std::vector<Ref<Object>>&, TipType> OnContrastEquipEvent, OnContrastEquipChipEvent;
  Event<int> onEquipRemoved;
  Event<> OnValueChange, OnValueChangeChip, OnClearAllEquip, OnClearBooksAll;
  Event<Ref<User_equip>> onEquipNewGet;
  Event<Ref<User_equip_book>> OnEquipBookNewGet;

  Records<User_equip_chip, &User_equip_chip::id> queueChip;
  Records<User_equip_book, &User_equip_book::id> user_Equip_Books;
  // Gains of the latest reply. Fragments are listed only if they suffice for a piece.
  List<User_equip> _Equips;
  List<User_equip_chip> _Equip_Chips;

  // --- not used by the game yet
  Ref<User_equip> GeUserEquipByEid(int eid) const;
  static std::string BasePropertyStr(const Base_equip& row, int lv);
  static Ref<struct Base_dress> GetUrlSwfByBaseEquip(const Base_equip& row);
  static int CompareToEquipExp(const User_equip& left, const User_equip& right);
  static bool IsCanBreakThroughEquip(const Ref<User_equip>& ue);
  static bool IsEquipMatrialEnough(const std::string& entry);

 private:
  void AddUserEquip(const Json& json);
  void AddUserChip(const Json& json);
  void AddEquipBook(const Json& json);
  Records<User_equip, &User_equip::id> equips;
  std::vector<int> changedHeroes;
};

// A leader's bonus if all worn pieces have reached a certain level.
namespace Port_EquipMaster {
inline const Table<Base_equip_master> ListBaseEquipMaster{"base_equip_master"};
constexpr int NEED_EQUIP_NUM = 6, OPEN_LV = 7;
inline bool IsEquipsEnough(const List<User_equip>& worn) { return worn.size() >= NEED_EQUIP_NUM; }
inline bool IsLvOpen(int lv) { return lv >= OPEN_LV; }
int GetLowStrengthenEquipLv(const List<User_equip>& worn);  // -1: nothing is worn
int GetLowRefineEquipRank(const List<User_equip>& worn);
Property GetProperty(const List<User_equip>& listEquips, int lv);  // lv: the leader's; -1: the player's
}  // namespace Port_EquipMaster
