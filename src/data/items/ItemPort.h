// The player's bag, and counts of all that the player owns.
#pragma once
#include <span>

#include "data/items/User_item.h"
#include "engine/core/question.h"
#include "framework/port.h"

enum class TipType { equip, item, equip_chip, ride_chip };  // kinds of things for the new-item popup

class ItemPort : public Port {
 public:
  static inline const Table<Base_item> ListBaseItem{"base_item"};
  static Ref<Base_item> Find(int id) { return ListBaseItem.find(id); }

  void Load(const Json& json);
  void _FightEndCheck();  // passes gained items to the new-item popup, once there is one
  // These raise no event.
  void RemoveUserBag(int iid) { bag.remove(iid); }
  void RemoveUserBag(const Ref<User_item>& stack) { bag.remove(stack->iid); }
  void RemoveUserBag(int iid, int num);
  void CleanQueue() { bag.clear(); }

  // --- stacks
  Ref<User_item> GetUserBag(int iid) const;  // for a currency: a new record with the player's amount
  const List<User_item>& GetAllUserBag() const { return bag; }
  List<User_item> GetAllUserByType(const std::vector<int>& types) const;
  List<User_item> GetAllItemsInSet(std::span<const int> idSet) const;  // in the order of the set
  List<User_item> GetAllItemsOpen(std::string_view open) const;        // with this "open" in their property
  List<User_item> GetAllExpBottle() const;
  List<User_item> GetAllUpEnchant() const;
  List<User_item> GetAllEquipRefineDust() const;
  List<User_item> GetAllLuckyPaper() const;
  List<User_item> GetAllEquipBalls() const { return GetAllUserByType({Base_item::Type_EquipBall}); }
  Ref<User_item> GetUserItemByUID(int uid) const;  // searches the heroes' stones only
  static void ItemSort(List<User_item>& list);     // the highest type first, then by id

  // --- counting
  static int64_t GetUserHasNum(const Any& data);  // data: a row, a stack or a code: "gold", "i_1001:5", "e_301", "wh_1003", "pf_0", "rf_2"
  // Whether the player has all of "i_1000:5,gold:100". If not, isTip shows what is missing. Without isTip, isTipShopBuy offers to buy it.
  static bool GetUserIsHasNum(const std::string& str, bool isTip = false, bool isTipShopBuy = false);
  static bool Holds(std::string_view cost) { return GetUserIsHasNum(std::string(cost)); }
  static int64_t GetCoinByCode(std::string_view codeType);  // -1: no player yet

  Event<Ref<User_item>> onValueChanged;  // null: a stack was added or removed
  // With a stack whose `num` is what was gained of a usable item, else the present number. Null: none left.
  Event<Ref<Base_item>, Ref<User_item>> OnItemValueChanged;
  Event<int> onValueChanged_iid;
  Event<const std::vector<int>&> OnItemValueChange;  // ids of the changed items, once for each reply
  Callback<const std::vector<Ref<Object>>&, TipType> OnContrastItemEvent;

  List<User_item> _Items;  // usable items gained by the latest reply, for the new-item popup

 private:
  void AddUserBag(const Json& json);
  Records<User_item, &User_item::iid> bag;
  std::vector<int> ItemChangNum;
  bool isContrastItem = false;  // the bag has been loaded: later items are new
};

extern Question<int(int rid)> rideChipsHeld;
// Questions about one entry of a cost that the player can't pay.
extern Question<bool(const std::string& entry)> offerShortfall;  // true: the shop offers it
// tellShortfall informs the player, reportShortfall the server, which can then make an offer.
extern Question<void(const std::string& entry)> tellShortfall, reportShortfall;
