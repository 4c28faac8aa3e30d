// The player's VIP standing: what he has taken of its gifts, and where a privilege grows next.
#pragma once
#include <optional>

#include "data/player/vip.h"
#include "framework/port.h"

class VipPort : public Port {
 public:
  Ref<User_vip> userVipPower;          // null until the server has told it
  Event<Ref<User_vip>> onValueChange;  // but for the first load

  void Load(const Json& json);
  void Destroy() override { onValueChange.clear(); }
  static int VipLv();
  static int vipMax() { return int(ListBase().size()) - 1; }
  static List<Base_vip> ListBase() { return Base_vip::table.all(); }
  static Ref<Base_vip> SelectFirstBase(int lv) { return Base_vip::ofLevel(lv); }
  static Ref<Base_vip> GetCurrLvBase() { return Base_vip::ofPlayer(); }
  static Ref<Base_vip> SelectFirstBaseSoulSP(int soulSP);  // the first that gives more
  static Ref<Base_vip> nextByCharge();                     // the level that his purchases reach next; null at the top
  static Ref<Base_vip_power> powerOf(int lv);
  static bool CheckVipMax() { return !nextByCharge(); }
  struct Growth {
    int lv, more;
  };
  static std::optional<Growth> GetVipNextNum(std::string_view propertyName);  // nothing: it grows no further
  static int AwardInVipLv(std::string_view award);                            // the level whose prize holds this code; 0: none

  bool CanReceiveAwards() const;  // of the levels below his own
  bool awardWaits(int lv) const { return userVipPower && entry(userVipPower->isGet, lv) == "0"; }
  bool awardTaken(int lv) const { return userVipPower && entry(userVipPower->isGet, lv) == "1"; }
  bool giftBought(int lv) const { return userVipPower && entry(userVipPower->buy_gift, lv) == "1"; }
  bool boxOpened(int lv) const;  // today; one that the record doesn't know counts as opened

 private:
  static std::string entry(const std::vector<std::string>& list, int lv) {
    return lv >= 0 && lv < std::ssize(list) ? list[size_t(lv)] : "";
  }
};
inline Ref<VipPort> vips() { return port<VipPort>(); }
