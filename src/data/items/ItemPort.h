// The player's bag.
#pragma once
#include "data/items/User_item.h"
#include "framework/port.h"

class ItemPort : public Port {
 public:
  static inline const Table<Base_item> ListBaseItem{"base_item"};
  static Ref<Base_item> Find(int id) { return ListBaseItem.find(id); }

  void Load(const Json& json);
  void RemoveUserBag(int iid) { bag.remove(iid); }
  void CleanQueue() { bag.clear(); }

  Ref<User_item> GetUserBag(int iid) const;  // of a currency: a fresh record of what the player has
  const List<User_item>& GetAllUserBag() const { return bag; }
  bool Holds(std::string_view cost) const;                  // all of "gold:5,i_1001:2"
  static int64_t GetCoinByCode(std::string_view codeType);  // -1 before there is a player

  Event<Ref<User_item>> onValueChanged;                      // nothing when a stack came or went
  Event<Ref<Base_item>, Ref<User_item>> OnItemValueChanged;  // with what was gained of a usable item, else with what there is now
  Event<int> onValueChanged_iid;
  Event<const std::vector<int>&> OnItemValueChange;  // once for each reply

  List<User_item> _Items;  // usable ones gained by the latest reply, for the new-item popup

 private:
  void AddUserBag(const Json& json);
  Records<User_item, &User_item::iid> bag;
  std::vector<int> ItemChangNum;
};
