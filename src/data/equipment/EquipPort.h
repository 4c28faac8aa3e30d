// The player's equipment, its fragments and its book.
#pragma once
#include "data/equipment/User_equip.h"
#include "framework/port.h"

enum class TipType;

// Where more experience would take a piece.
struct ExpPreview {
  bool capped = false;  // it reaches the highest level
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
  void _FightEndCheck();  // these two hand over what was gained while there was no popup to offer it
  void _FightEndChipCheck();

  const List<User_equip>& GetAllUserEquip() const { return equips; }  // in order of arrival
  List<User_equip> GetUserEquipList(int position) const;              // what a hero wears, or with 0 what nobody does
  Ref<User_equip> GetUserEquipList(int position, int career, int type) const;
  List<User_equip> GetUserEquipList(int career, int type, bool includeEquiped) const;
  List<User_equip> GetUserEqlipListOrderByFightPower(int career, int type, bool includeEquiped) const;
  Ref<User_equip> GetMostPowerfulEquip(int career, int type, bool includeEquiped) const;
  Ref<User_equip> GeUserEquipByID(int id) const { return equips.find(id); }
  List<User_equip_chip> GetAllUserEquipChip() const;
  int GetEquipChipNum(int eid) const;
  // Heroes whose equipment changed since they were last refreshed.
  std::vector<int> TakeChangedHeroes() { return std::exchange(changedHeroes, {}); }

  static Ref<User_equip> GetLowLevelEquip(const List<User_equip>& list, int type);  // by lv (0) or rank (1)
  static int GetEquipExp(const User_equip& ue);
  static int GetStrengthenExpByUserEquip(const User_equip& ue, const IEquipStrengthenable& strengthItem);
  static Ref<Base_equip_suit> GetSuit(int eid);
  static Stats SuitProperty(const List<User_equip>& _ues);  // each active tier of each set adds its own
  static int FindIndex(const User_equip& ue, int gid);      // the hole that holds this gem; -1: none
  int FindIndex(int id, int gid) const;
  static std::string GetGrowPropColor(int per);  // of a roll, by how near it is to the best one

  // --- strengthening. A level's row tells the step that ends at it (exp) and all steps up to it (exp2).
  static Ref<Base_equip_exp> expRow(const Base_equip& row, int lv);
  static ExpPreview GetInfoAddExp(const User_equip& ue, int add);
  bool IsEquipStrengthenMatEnough() const;

  // --- what can be done with a piece now
  bool IsHasMostPowerEquipCanDress(const User_equip& ue) const;
  static bool IsEquipSlotCanUpgrade(const Ref<User_equip>& ue, const Ref<User_gem>& ug);
  static bool IsEquipSlotCanUpgradeHighest(const User_gem& ug);
  static bool IsEquipSlotCanUpgradeCompose(const User_gem& ug);
  static Ref<Base_enchant> enchantRow(const Base_equip& row, int lv);
  static int EquipEnchantMaxLV(int quality_solve);
  static bool CheckIsEnchant(const User_equip& ue);
  enum Lack { nothing = -1, lacksGold, lacksItem, lacksEquip };
  Lack EvoMatEnough(std::string_view cost, const Ref<User_equip>& evolving = nullptr) const;  // without one, equipment isn't counted
  bool IsEquipCanEvo(const Ref<User_equip>& ue) const;
  int HasEquipMatNum(const User_equip& ue, int eid) const;  // others that nobody wears

  bool isContrastEquip = false, isContrastEquipChip = false;  // what he had is known: what comes from now on is new
  Callback<const std::vector<Ref<Object>>&, TipType> OnContrastEquipEvent, OnContrastEquipChipEvent;
  Event<int> onEquipRemoved;
  Event<> OnValueChange, OnValueChangeChip, OnClearAllEquip, OnClearBooksAll;
  Event<Ref<User_equip>> onEquipNewGet;
  Event<Ref<User_equip_book>> OnEquipBookNewGet;

  Records<User_equip_chip, &User_equip_chip::id> queueChip;
  Records<User_equip_book, &User_equip_book::id> user_Equip_Books;
  // Gained by the latest reply, for the new-item popup; fragments only when they suffice for a piece.
  List<User_equip> _Equips;
  List<User_equip_chip> _Equip_Chips;

  // --- nothing in the game asks these yet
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

// The bonus for a hero whose pieces have all reached a level.
namespace Port_EquipMaster {
inline const Table<Base_equip_master> ListBaseEquipMaster{"base_equip_master"};
constexpr int NEED_EQUIP_NUM = 6, OPEN_LV = 7;
inline bool IsEquipsEnough(const List<User_equip>& worn) { return worn.size() >= NEED_EQUIP_NUM; }
inline bool IsLvOpen(int lv) { return lv >= OPEN_LV; }
int GetLowStrengthenEquipLv(const List<User_equip>& worn);  // these two: -1 of none
int GetLowRefineEquipRank(const List<User_equip>& worn);
Property GetProperty(const List<User_equip>& listEquips, int lv);  // lv -1: the player's
}  // namespace Port_EquipMaster
