// The player's VIP awards, and the next level that raises a privilege.
#pragma once
#include <optional>

#include "data/player/vip.h"
#include "framework/port.h"

class VipPort : public Port {
 public:
  Ref<User_vip> userVipPower;          // null: not loaded yet
  Event<Ref<User_vip>> onValueChange;  // after each load but the first

  void Load(const Json& json);
  void Destroy() override { onValueChange.clear(); }
  static int VipLv();
  static int vipMax() { return int(ListBase().size()) - 1; }
  static List<Base_vip> ListBase() { return Base_vip::table.all(); }
  static Ref<Base_vip> SelectFirstBase(int lv) { return Base_vip::ofLevel(lv); }
  static Ref<Base_vip> GetCurrLvBase() { return Base_vip::ofPlayer(); }
  static Ref<Base_vip> SelectFirstBaseSoulSP(int soulSP);  // the first level with a higher soulSP
  static Ref<Base_vip> nextByCharge();                     // the next level to reach by purchases; null: none is left
  static Ref<Base_vip_power> powerOf(int lv);
  static bool CheckVipMax() { return !nextByCharge(); }
  struct Growth {
    int lv, more;
  };
  static std::optional<Growth> GetVipNextNum(std::string_view propertyName);  // none: no higher level gives more
  static int AwardInVipLv(std::string_view award);                            // the lowest level whose award has this item; 0: none

  bool CanReceiveAwards() const;  // an award for a level below the player's can be collected
  bool awardWaits(int lv) const { return userVipPower && entry(userVipPower->isGet, lv) == "0"; }
  bool awardTaken(int lv) const { return userVipPower && entry(userVipPower->isGet, lv) == "1"; }
  bool giftBought(int lv) const { return userVipPower && entry(userVipPower->buy_gift, lv) == "1"; }
  bool boxOpened(int lv) const;  // today; also true if the record doesn't have this level

 private:
  static std::string entry(const std::vector<std::string>& list, int lv) {
    return lv >= 0 && lv < std::ssize(list) ? list[size_t(lv)] : "";
  }
};
inline Ref<VipPort> vips() { return port<VipPort>(); }
