// Reports the player's data to the publisher's SDK at a few moments of the game.
#include "data/GameConfig.h"
#include "data/heroes/User_pet.h"
#include "data/player/UserPort.h"
#include "platform/KestruneSDK.h"
#include "services/Language.h"

Question<PlayerGuild()> playerGuild;
Question<std::vector<int>()> playerFriends, playerBlocks;

void KestruneSDK::submitLogin(const std::string& type, const std::string& purchase_price) {
  // Without a loaded user nothing is sent, since the report would lack the player's id, level and
  // name.
  if (!port<UserPort>()->GetUser()) return;
  const Ref<OrvelExtendDataInfo> info = createExtendData();
  info->type = type;
  info->purchase_price = purchase_price;
  SDKConnect->OrvelSDKSubmitExtendData(*info);
}

// The list's length is deduced as count, so the range check follows when a name is added. With
// four names, index 4 or -1 gives an empty string instead of reading past the array.
template <int count> static std::string named(const char* const (&names)[count], int index) {
  return index >= 0 && index < count ? names[index] : "";
}

// Fills the data in stages and stops where the player's data ends. Without a user only the
// account, zone and fixed texts are set, which showHelpCenter relies on.
Ref<OrvelExtendDataInfo> KestruneSDK::createExtendData() {
  const auto info = make<OrvelExtendDataInfo>();
  info->openid = UserVO::openid;
  info->userServerId = UserVO::zoneid;
  info->userServerName = UserVO::zoneName;
  info->sparName = Language::GetCover(78);
  info->isTestServer = GameConfig::testServer;
  const Ref<User> user = port<UserPort>()->GetUser();
  if (user) {
    info->userId = text(user->uid);
    info->userLv = text(user->lv);
    info->userName = user->name;
    info->userVipLv = text(user->vip);
    info->userSpar = text(user->spar);
    info->userCreateT = text(user->createtime);
  }
  const Ref<User_pet> role = user ? port<UserPort>()->Role() : nullptr;
  if (!role) return info;
  info->professionid = role->base_Property()->career;
  info->profession = named({"", "战士", "射手", "法师"}, info->professionid);
  info->gender = Language::GetCover(77);
  info->power = User_pet::UserFightPower();

  // A guild id of 0 means no guild, and the party fields then keep their defaults.
  if (const PlayerGuild guild = playerGuild(); guild.id) {
    info->userPartyId = guild.id;
    info->userPartyName = guild.name;
    info->partyroleid = guild.duty;
    info->partyrolename = named({"普通成员", "长老", "会长"}, guild.duty);
  }
  Json people = Json::list();
  // Friends and blocked players share one list, told apart only by nexusname: text 79 or 80.
  const auto add = [&people](const std::vector<int>& uids, int kind) {
    for (int uid : uids) people.add({{"roleid", uid}, {"intimacy", 0}, {"nexusid", 0}, {"nexusname", Language::GetCover(kind)}});
  };
  add(playerFriends(), 79);
  add(playerBlocks(), 80);
  info->friendlist = people.size() ? people.dump() : Language::GetCover(77);
  return info;
}
