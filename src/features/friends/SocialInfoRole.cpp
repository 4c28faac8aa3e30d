/*
 * Draws portraits into cells. A SocialInfoRole wraps its record in cell data, blanks the numbers
 * and shows it in one CommonCell, made on first use and then reused. The functions in friends fill
 * a plain Cell, where showLeader starts from showAvatar and may then replace the picture.
 */
#include "features/friends/SocialInfoRole.h"

#include "data/heroes/HeroTables.h"
#include "data/player/UserPort.h"
#include "data/social.h"

DESCRIBE("SocialInfoRole", SocialInfoRole, void, commonCell);

void SocialInfoRole::Data(Any record) {
  data = std::move(record);
  const Ref<CommonCellData> shown = make<CommonCellData>(data);
  shown->num = shown->lv = shown->quality = 0;
  shown->hideLv = true;
  if (!commonCell) commonCell = CommonCell::Create(&object());
  commonCell->Data(shown);
}

void friends::showAvatar(const Ref<Cell>& head, int avatar, int lv) {
  // An avatar id that the table doesn't know falls back to avatar 1.
  head->picture = port<UserPort>()->GetHeadIcon_Sprite(UserPort::ListBaseAvatar.find(avatar) ? avatar : 1);
  head->level = lv ? text(lv) : "";
  head->quality = theme::Quality::none;
}

void friends::showLeader(const Ref<Cell>& head, const SocialFriendInfo& player) {
  showAvatar(head, player.avatar, player.lv);
  // A dress wins over everything. The hero of iconId replaces the picture only if there is no
  // dress and avatar is 0.
  if (player.dressid) head->picture = "icon/head/" + text(player.dressid);
  else if (const Ref<Base_pet> leader = HeroTables::SelectFirstBase(player.iconId); leader && !player.avatar)
    head->picture = CommonCellData(leader).picture();
}
