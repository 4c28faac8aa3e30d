/*
 * Holds the small steps that several player cards share: opening a private chat or a manor, giving
 * taps back to the town, and reading a portrait and a line-up out of a player's JSON card.
 */
#include "features/friends/cards/card.h"

#include <algorithm>

#include "data/heroes/User_pet.h"
#include "features/friends/openings.h"
#include "features/manor/ManorPlayerData.h"
#include "features/town/popups/TipMenu.h"
#include "stage/camera/CameraPlayerInfo.h"
#include "ui/tips/TipPort.h"
#include "ui/views/shell.h"

DESCRIBE("zelq.ui.tip.TipUserInfoVo", TipUserInfoVo, void, uid, name, urlPic, fight, data);
DESCRIBE("zelq.ui.tip.TipUserInfoCityVo", TipUserInfoCityVo, void, uid, name, urlPic, vip, lv);
DESCRIBE("zelq.ui.tip.TipUserInfoEdgeOpenVO", TipUserInfoEdgeOpenVO, void, jd, index);

namespace friends {

void whisperTo(const std::string& uid) { town::social::privateChat(uid, {}, {}); }

void visitManor(int uid, const std::string& name, int avatar, int roleId) {
  const Ref<ManorPlayerData> lord = make<ManorPlayerData>();
  lord->uid = uid;
  lord->name = name;
  lord->avatar = avatar;
  lord->roleId = roleId;
  if (tellOrOpen("Manor", {.data = lord})) CloseUI("Chat");  // a manor was open already, covered by the chat
}

void letTheTownPick() {
  // Without a camera instance there is nothing to switch, so closing a card does no harm then.
  if (CameraPlayerInfo::Instance) CameraPlayerInfo::Instance->isClick = true;
}

std::string wornHead(const Json& card) {
  // The first dress that is worn, has base data and names a head wins; a worn dress without a head
  // is passed over, so a later one can still give the portrait.
  for (const Json& each : card["dresses"].items())
    if (const Ref<User_dress> dress = make<User_dress>(each); dress->isequip && dress->BaseDress() && !dress->BaseDress()->head.empty())
      return dress->BaseDress()->head;
  return "";
}

std::vector<Ref<User_pet>> troopsOf(const std::string& lineup, const Json& pool) {
  std::vector<std::string> halves = split(lineup, '|');
  // With a pool of 12 and 31, "12,0,15|31" gives hero, null, null, hero; halves after the second
  // are dropped.
  if (halves.size() > 2) halves.resize(2);
  std::vector<Json> left = pool.items();
  std::vector<Ref<User_pet>> troops;
  for (const int pid : listOf<int>(join(halves))) {
    // A pid of 0 marks an empty place and must not match a hero whose pid reads as 0.
    const auto found = std::ranges::find_if(left, [pid](const Json& hero) { return pid && as<int>(hero["pid"]) == pid; });
    troops.push_back(found == left.end() ? nullptr : make<User_pet>(*found));
    // The hero is built before its entry is erased, as erasing invalidates the iterator. For
    // "12,12" and a single 12 in the pool, the second place becomes null.
    if (found != left.end()) left.erase(found);
  }
  return troops;
}

}  // namespace friends
