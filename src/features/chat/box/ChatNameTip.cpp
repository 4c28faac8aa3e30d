/*
 * Shows a sender's card in two steps: first the tip with its buttons, then, once the server has
 * answered, the page with power and heroes. ShowSwitch sets the card and both pages together, so
 * they can't get out of step. The buttons work with the id that Show stored, so Show has to come
 * first.
 */
#include "features/chat/box/ChatNameTip.h"

#include "data/heroes/HeroTables.h"
#include "engine/core/log.h"
#include "features/chat/Port_chat.h"
#include "features/friends/SocialBLL.h"
#include "services/Language.h"

namespace chat {

DESCRIBE("zelq.ui.chat.ChatNameTip", ChatNameTip, void, tip, data, icon, nameTxt, fight, pets, Show, Close, onClickData, onClickSend,
         onClickFriend);

void ChatNameTip::Show(std::string sender, Vec2 position, float moveX) {
  uid = std::move(sender);
  hang(Ref<Box>(object().box), hangAt(0, 0, position.x + moveX, position.y));
  ShowSwitch(true, true, false);
}

void ChatNameTip::ShowSwitch(bool all, bool withTip, bool withData) {
  show(tip, withTip);
  show(data, withData);
  object().setActive(all);
}

void ChatNameTip::onClickData() { api(this, "Chat.GetChatPlayerData", {{"ouid", uid}}, &ChatNameTip::ShowData); }

static void showHeroOf(CommonCell& cell, const Json& pid, int lv) {
  const Ref<Base_pet> row = HeroTables::SelectFirstBase(as<int>(pid));
  // A hero without a table row empties the cell, or it would keep the one from the card shown
  // before.
  if (!row) return cell.setNormal();
  const Ref<CommonCellData> hero = make<CommonCellData>(row);
  hero->lv = lv;
  // A level of 0 hides the level. ShowData uses this for the row of heroes, and gives a level only
  // to the large icon.
  hero->hideLv = !lv;
  cell.Data(hero);
}

void ChatNameTip::ShowData(const Json& reply) {
  if (reply.has("noPlayer")) {
    logInfo("网络异常！");
    return Close();
  }
  setName(nameTxt, reply["name"].text());
  setName(fight, say("Chat/power") + shortNumber(as<double>(reply["fight"])));
  showHeroOf(*icon, reply.has("captain") ? reply["captain"] : reply["pets"][0]["pid"], as<int>(reply["lv"]));
  // The loop runs over the cells, so heroes beyond their number are ignored.
  for (size_t i = 0; i < pets.size(); ++i) showHeroOf(*pets[i], reply["pets"][int(i)]["pid"], 0);
  ShowSwitch(true, false, true);
}

void ChatNameTip::onClickSend() {
  socials()->chkIsFriend(as<int>(Json(uid)), {this, [this](bool isFriend) {
                                                if (isFriend) chats()->AddPrivateChat(uid);
                                                else logInfo("你们还不是好友，不能私聊！");
                                                Close();
                                              }});
}

void ChatNameTip::onClickFriend() {
  socials()->MakeFriendAskFor(uid, {this, [this] {
                                      logInfo("申请好友发送成功！！");
                                      Close();
                                    }});
}

}  // namespace chat
