/*
 * Keeps the VIP record that the server sends and searches the VIP tables for the player. `Load`
 * fills the record, and the award checks read it. The static searches use just the tables and the
 * loaded player, so they don't depend on `Load`.
 */
#include "data/player/VipPort.h"

#include "data/player/UserPort.h"
#include "framework/PortLine.h"

DESCRIBE("VipPort", VipPort, void, Load);
PORT(VipPort, {106, "user_vip", "Load", "", "vip"});

void VipPort::Load(const Json& json) {
  // Must be read before the record is made, or the first load would raise the event too.
  const bool known = bool(userVipPower);
  if (!known) userVipPower = make<User_vip>();
  fill(*userVipPower, json);
  if (known) onValueChange(userVipPower);
}

int VipPort::VipLv() { return loadedPlayer() ? loadedPlayer()->vip : 0; }
Ref<Base_vip> VipPort::SelectFirstBaseSoulSP(int soulSP) {
  return Base_vip::table.first([&](const Base_vip& row) { return row.soulSP > soulSP; });
}
// A level whose needspar equals spartotal counts as reached. The player must be loaded.
Ref<Base_vip> VipPort::nextByCharge() {
  Ref<Base_vip> next;
  for (const Ref<Base_vip> row : ListBase())
    if (row->needspar > loadedPlayer()->spartotal && (!next || row->needspar < next->needspar)) next = row;
  return next;
}
Ref<Base_vip_power> VipPort::powerOf(int lv) {
  return Base_vip_power::table.first([&](const Base_vip_power& row) { return row.lv == lv; });
}

std::optional<VipPort::Growth> VipPort::GetVipNextNum(std::string_view propertyName) {
  const Ref<Base_vip> own = GetCurrLvBase();
  if (!own) return {};
  for (const Ref<Base_vip> row : ListBase())
    if (const int more = row->privilege(propertyName) - own->privilege(propertyName); row->lv > own->lv && more > 0)
      return Growth{row->lv, more};
  return {};
}
int VipPort::AwardInVipLv(std::string_view award) {
  // Rows come by rising lv, so the first hit is the lowest level. An entry counts up to its colon;
  // without one, `substr` takes it whole.
  for (const Ref<Base_vip_power> row : Base_vip_power::table.where("1 ORDER BY lv"))
    for (const std::string& each : split(row->award))
      if (each.substr(0, each.find(':')) == award) return row->lv;
  return 0;
}

bool VipPort::CanReceiveAwards() const {
  if (!userVipPower || std::ssize(userVipPower->isGet) < VipLv()) return false;
  for (int lv = 0; lv < VipLv(); ++lv)
    if (awardWaits(lv)) return true;
  return false;
}
bool VipPort::boxOpened(int lv) const {
  const std::string status = userVipPower ? entry(split(userVipPower->dailystatus), lv) : "";
  return status.empty() || status == "1";
}
