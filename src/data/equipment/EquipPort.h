// The player's equipment, its fragments and its book.
#pragma once
#include "data/equipment/User_equip.h"
#include "framework/port.h"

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

  const List<User_equip>& GetAllUserEquip() const { return equips; }  // in order of arrival
  List<User_equip> GetUserEquipList(int position) const;              // what a hero wears, or with 0 what nobody does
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

  Event<> OnValueChange, OnValueChangeChip, OnClearAllEquip, OnClearBooksAll;
  Event<Ref<User_equip>> onEquipNewGet;
  Event<Ref<User_equip_book>> OnEquipBookNewGet;

  Records<User_equip_chip, &User_equip_chip::id> queueChip;
  Records<User_equip_book, &User_equip_book::id> user_Equip_Books;
  // Gained by the latest reply, for the new-item popup; fragments only when they suffice for a piece.
  List<User_equip> _Equips;
  List<User_equip_chip> _Equip_Chips;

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
Property GetProperty(const List<User_equip>& listEquips, int lv);  // lv -1: the player's
}  // namespace Port_EquipMaster
