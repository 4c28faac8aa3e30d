// The player's bag, and how much he has of anything.
#pragma once
#include <span>

#include "data/items/User_item.h"
#include "engine/core/question.h"
#include "framework/port.h"

enum class TipType { equip, item, equip_chip, ride_chip };  // what the new-item popup is told of

class ItemPort : public Port {
 public:
  static inline const Table<Base_item> ListBaseItem{"base_item"};
  static Ref<Base_item> Find(int id) { return ListBaseItem.find(id); }

  void Load(const Json& json);
  void _FightEndCheck();  // what was gained while there was no popup to offer it
  // These tell nobody.
  void RemoveUserBag(int iid) { bag.remove(iid); }
  void RemoveUserBag(const Ref<User_item>& stack) { bag.remove(stack->iid); }
  void RemoveUserBag(int iid, int num);
  void CleanQueue() { bag.clear(); }

  // --- stacks
  Ref<User_item> GetUserBag(int iid) const;  // of a currency: a fresh record of what the player has
  const List<User_item>& GetAllUserBag() const { return bag; }
  List<User_item> GetAllUserByType(const std::vector<int>& types) const;
  List<User_item> GetAllItemsInSet(std::span<const int> idSet) const;  // in the order of the set
  List<User_item> GetAllItemsOpen(std::string_view open) const;        // by the "open" of their property
  List<User_item> GetAllExpBottle() const;
  List<User_item> GetAllUpEnchant() const;
  List<User_item> GetAllEquipRefineDust() const;
  List<User_item> GetAllLuckyPaper() const;
  List<User_item> GetAllEquipBalls() const { return GetAllUserByType({Base_item::Type_EquipBall}); }
  Ref<User_item> GetUserItemByUID(int uid) const;  // among the heroes' stones
  static void ItemSort(List<User_item>& list);     // the highest type first, then by id

  // --- counting
  static int64_t GetUserHasNum(const Any& data);  // of a row, a stack, or a code: "gold", "i_1001:5", "e_301", "wh_1003", "pf_0", "rf_2"
  // He has all of "i_1000:5,gold:100". isTip: he is told what he lacks; isTipShopBuy: or offered to buy it.
  static bool GetUserIsHasNum(const std::string& str, bool isTip = false, bool isTipShopBuy = false);
  static bool Holds(std::string_view cost) { return GetUserIsHasNum(std::string(cost)); }
  static int64_t GetCoinByCode(std::string_view codeType);  // -1 before there is a player

  Event<Ref<User_item>> onValueChanged;                      // nothing when a stack came or went
  Event<Ref<Base_item>, Ref<User_item>> OnItemValueChanged;  // with what was gained of a usable item, else with what there is now
  Event<int> onValueChanged_iid;
  Event<const std::vector<int>&> OnItemValueChange;  // once for each reply
  Callback<const std::vector<Ref<Object>>&, TipType> OnContrastItemEvent;

  List<User_item> _Items;  // usable ones gained by the latest reply, for the new-item popup

 private:
  void AddUserBag(const Json& json);
  Records<User_item, &User_item::iid> bag;
  std::vector<int> ItemChangNum;
  bool isContrastItem = false;  // the bag is known: what comes from now on is new
};

extern Question<int(int rid)> rideChipsHeld;
// Of one entry of a cost that he can't pay.
extern Question<bool(const std::string& entry)> offerShortfall;                  // true: the shop offers it to him
extern Question<void(const std::string& entry)> tellShortfall, reportShortfall;  // to him; to the server, which may make him an offer
