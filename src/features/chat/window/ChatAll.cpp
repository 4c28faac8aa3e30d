/*
 * Runs the chat window: it switches the pages, folds the window down to the latest world lines and
 * lets world lines fly past. JumpType sets curJumpType and asks for the page's lines; the reply
 * leads to OpenPage, which shows the page unless another was chosen meanwhile. A chosen ChatList
 * then sets curChannel, so the two can differ while a reply is awaited. New lines reach their
 * lists through the port's events, whichever page is open. onStart has to create the channels
 * before it connects those events.
 */
#include "features/chat/window/ChatAll.h"

#include "data/guild/boss.h"
#include "data/player/UserPort.h"
#include "engine/interface/screen.h"
#include "engine/io/prefs.h"
#include "features/chat/ChatFly.h"
#include "features/chat/ExpressionPanel.h"
#include "features/chat/Port_chat.h"
#include "features/chat/town/ChatMain.h"
#include "features/chat/window/ChatList.h"
#include "features/chat/window/ChatPrivate.h"
#include "features/chat/window/ChatPrivateController.h"
#include "features/chat/wording.h"
#include "features/friends/SocialBLL.h"
#include "framework/Util.h"
#include "net/SocketServer.h"
#include "net/refusal.h"
#include "shell/MainBarShowHide.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/blocks/drafts.h"
#include "ui/blocks/needs.h"
#include "ui/views/asking.h"
#include "ui/views/openings.h"

namespace chat {

DESCRIBE("zelq.ui.chat.ChatAll", ChatAll, ViewController, objCloseMask, topRow, tabController, guildBossButton, KeyChatFly, btnFold,
         worldChannel, sysChannel, guildChannel, chatPrivateController, chatPrivate, lastLines, lastContent, joinGuild, expressionPanel,
         control, input, btnEnter, isClose, maskHeight, maskCloseHeight, maskCloseHeightOne, clickBtn, SwitchPrivateChat, OnClickSendWorld,
         ControllerChatUI, updateKeyChatFly, autoChatFly, onClickWorldTalk, OnInputExpressionClick, OnClickGuildBoss, OnClickJoinGuild,
         OnClickTest, OnClickBack);

static constexpr int flyPause = 30;  // seconds without a new line until an old one flies

// Gives the tab's position, which follows this table and not the enum's numbers: PRIVATE is 1,
// GUILD is 2. A page that is not in the table would give 4, one past the last tab.
static int tabOf(ChatJumpType page) {
  constexpr ChatJumpType tabs[] = {ChatJumpType::NOT, ChatJumpType::PRIVATE, ChatJumpType::GUILD, ChatJumpType::NOTICE};
  return int(std::ranges::find(tabs, page) - std::begin(tabs));
}

// --- opening and closing

void ChatAll::onCreate() {
  ViewController::onCreate();
  instance = this;
  const Ref<Ground> shade = hang(put<Ground>(*this, "objBg"), hangFull());
  shade->tint = shade->tint2 = Colour(theme::night, .55f);
  shade->stops = shade->wish.behind = true;
  shade->object().setIndex(0);
  shade->object().add<TouchEvents>()->onClick.add(this, &ChatAll::OnClickBack);
  objBg = shade;
  chatFly = ChatFly::over(*this);
}

void ChatAll::OnBeforeShow() {
  chats()->onOpenChat(true);
  const Json asked = GetPinelineData().json;
  hasNameTabs = asked.has("nameTabs");
  // The mere presence of nameTabs selects the private page; otherwise the data is the page's
  // number, and the clamp below moves one out of range to the nearest page.
  const int page = hasNameTabs ? int(ChatJumpType::PRIVATE) : as<int>(asked);
  curJumpType = ChatJumpType(std::clamp(page, int(ChatJumpType::NOT), int(ChatJumpType::NOTICE)));
  tabController->OnSwitchTab(tabOf(curJumpType));
  const Ref<User_guild_boss> siege = ownGuildBoss();
  // Needs a guild, hitBoss at 1 and either no siege at all or one with num of 2 or more; a siege
  // with num 1 hides the button.
  show(guildBossButton, loadedPlayer()->gid >= 1 && loadedPlayer()->hitBoss == 1 && (!siege || siege->num >= 2));
}

void ChatAll::onEnable() { townJoystick(false); }

void ChatAll::onStart() {
  input->hint = say("Chat/saySomething");
  keepsWords(input, "chat world");
  // Sets the same channel again for its side effect: btnFold disappears with the first character
  // typed and returns when the field is empty.
  input->onChange.add(this, [this] { CurChannel(curChannel); });
  needs("OnClickSendWorld", this,
        [this](bool tell) { return maySay(input->text, "world", tell) && (!chats()->isTooSoon() || unmet(tell, "Chat/tooSoon")); });
  worldChannel->CreateChannel(this, "world");
  sysChannel->CreateChannel(this, "sys");
  guildChannel->CreateChannel(this, "guild");
  const Ref<Tabs> tabs = tabController->object().get<Tabs>();
  worldChannel->newMsg = dotOn(*tabs->tab(tabOf(ChatJumpType::NOT)));
  sysChannel->newMsg = dotOn(*tabs->tab(tabOf(ChatJumpType::NOTICE)));
  // Has to come before fold, which reads curChannel: choosing the world list sets it to "world".
  // Other pages stay hidden until OpenPage.
  worldChannel->IsChoose(curJumpType == ChatJumpType::NOT);
  fold(isClose);

  // World lines go through the window and not straight to the list, because they also feed the
  // folded view and the flying lines.
  chats()->onReceivedWorld.add(this, &ChatAll::ReceivedWorld);
  chats()->onReceivedSys.add(sysChannel.get(), &ChatList::SendMsg);
  chats()->onReceivedGuild.add(guildChannel.get(), &ChatList::SendMsg);
  chats()->onReceivedPrivate.add(chatPrivateController.get(), &ChatPrivateController::ReceivedPrivate);
  for (const ChatData& line : chats()->worldChat) worldChannel->SendMsg(line);
  gid = loadedPlayer()->gid;
  port<UserPort>()->onValueChanged.add(this, &ChatAll::followGuild);
  socials()->onBlocked.add(this, [this] { JumpType(-1); });
  SocketServer::handlers("local_connect").add(this, [this] {  // loads the lines that were missed while the connection was lost
    const Asking own{.page = pageOf(*this), .unseen = true};
    JumpType(-1);
  });
  JumpType(-1);
  every(1, &ChatAll::autoChatFly, 1);
  updateRed(chatDots);
}

void ChatAll::OnClickBack() {
  if (ChatRed::instance) ChatRed::instance->OnClickOpenChat();
  CloseUI("Chat");
}

// Gives back the joystick that onEnable took, even when the port is already gone; the unread state
// can be saved only while the port exists.
void ChatAll::onDestroy() {
  ViewController::onDestroy();
  townJoystick(true);
  if (!chats()) return;
  chats()->onOpenChat(false);
  updateRed(chatDots);
  chats()->SaveRedRecord();
}

// --- pages

void ChatAll::CurChannel(std::string channel) {
  // Also called with the unchanged channel to refresh these parts after the text or the fold has
  // changed. The shared field serves only the unfolded world page; the guild's list and the
  // partners' lists have their own.
  curChannel = std::move(channel);
  show(control, curChannel == "world" && !isClose);
  show(KeyChatFly, curChannel == "world");
  show(btnFold, curChannel == "world" && input->text.empty());
}

// Numbers outside the pages are ignored, except -1. A folded window shows only world lines, so any
// other page unfolds it first. The old page stays visible until OpenPage runs.
void ChatAll::JumpType(int page) {
  if (page != -1 && (page < int(ChatJumpType::NOT) || page > int(ChatJumpType::NOTICE))) return;
  if (page != -1) curJumpType = ChatJumpType(page);
  if (isClose && curJumpType != ChatJumpType::NOT) fold(false);
  tabController->OnSwitchTab(tabOf(curJumpType));
  switch (curJumpType) {
    case ChatJumpType::NOT: return ToApiGetData_World();
    case ChatJumpType::GUILD: return ToApiGetData_Guild();
    case ChatJumpType::PRIVATE: return chats()->ToApiGetPrivate({this, [this] { OpenPage(ChatJumpType::PRIVATE); }});
    case ChatJumpType::NOTICE: return OpenPage(ChatJumpType::NOTICE);
  }
}

// worldChannel receives the lines through the port's event, before the callback below runs.
void ChatAll::ToApiGetData_World() {
  chats()->ToApiGetWorld({this, [this](const Json& reply) {
                            // Keeps only as many lines as the port holds, so nothing shows twice:
                            // if onStart queued 12 lines and the reply brings the same 12 again,
                            // the first 12 are dropped.
                            if (reply.has("worldchat")) worldChannel->replaceWithLatest(chats()->worldChat.size());
                            OpenPage(ChatJumpType::NOT);
                          }});
}

void ChatAll::ToApiGetData_Guild() {
  chats()->ToApiGetGuild({this, [this](const Json& reply) {
                            if (reply.has("list")) {
                              // Has to run before replaceWithLatest, which counts back from the
                              // newest queued line. An empty list gives a count of 0 and so
                              // empties the page.
                              chats()->LoadGuildChatData(reply["list"]);
                              guildChannel->replaceWithLatest(reply["list"].size());
                            }
                            // Also runs without a list in the reply, so a player who has no guild
                            // still gets the page with joinGuild.
                            OpenPage(ChatJumpType::GUILD);
                          }});
}

// Clears the guild's page if the player has joined or left a guild while the window is open.
void ChatAll::followGuild() {
  if (loadedPlayer()->gid == gid) return;
  gid = loadedPlayer()->gid;
  guildChannel->Clear();
  // The guild's id is part of the name under which unsent text is kept, so the field needs a new
  // name.
  guildChannel->keepLine();
  // ChatList::IsChoose ignores an unchanged value. Without this reset, the next OpenPage would
  // leave the visibility and the online count of the former guild in place.
  guildChannel->IsChoose(false);
  show(guildBossButton, false);
  if (curJumpType == ChatJumpType::GUILD) ToApiGetData_Guild();
}

void ChatAll::OpenPage(ChatJumpType page) {
  if (page != curJumpType) return;  // the player has chosen another page meanwhile
  if (ChatRed::instance) ChatRed::instance->OnClickOpenChat();
  show(joinGuild, page == ChatJumpType::GUILD && !loadedPlayer()->gid);
  worldChannel->IsChoose(page == ChatJumpType::NOT);
  guildChannel->IsChoose(page == ChatJumpType::GUILD);
  chatPrivateController->IsPrivateChoose(page == ChatJumpType::PRIVATE && !hasNameTabs);
  chatPrivate->IsPrivateChoose(page == ChatJumpType::PRIVATE && hasNameTabs);
  sysChannel->IsChoose(page == ChatJumpType::NOTICE);
  // The exchange runs only for the herald's page, so the flag lasts until that page first opens.
  // The list is then cleared and filled from the port, or lines that had already arrived through
  // the event could show twice.
  if (page != ChatJumpType::NOTICE || !std::exchange(isFirstOpenSys, false)) return;
  sysChannel->Clear();
  for (const ChatData& line : chats()->sysChat) sysChannel->SendMsg(line);
}

void ChatAll::SetPrivateChannel(const std::string& uid) {
  curPrivateChannel = uid;
  SetPrivateNum();
}

// Shows the unread total on the private tab: 99 appears as "99", 100 as "99+", and 0 switches the
// mark off.
void ChatAll::SetPrivateNum() {
  const int unread = chats()->privateNum();
  const Ref<Button> privateChannel = tabController->object().get<Tabs>()->tab(tabOf(ChatJumpType::PRIVATE));
  const Ref<Badge> newMsg = dotOn(*privateChannel, "newMsg");
  newMsg->news = unread > 0;
  newMsg->count = unread > 99 ? "99+" : text(unread);
}

// --- folding

void ChatAll::ControllerChatUI() {
  // One button does both jobs: with text in the open window it sends, otherwise it folds or
  // unfolds.
  if (!isClose && !input->text.empty()) return OnClickSendWorld();
  fold(!isClose);
  if (!isClose) screen.setFocus(input);
}

// A folded window sits on the town's wall.
void ChatAll::fold(bool folded) {
  isClose = folded;
  const float low = chats()->worldChat.size() <= 1 ? maskCloseHeightOne : maskCloseHeight;
  objCloseMask->wish.h = folded ? low : maskHeight;
  objCloseMask->wish.across = 1;
  cast<Flow>(Ref<Box>(objCloseMask->parentBox()))->bottom = folded ? theme::wall + 16 : 0;
  show(objBg, !folded);
  show(topRow, !folded);
  show(btnEnter, folded);
  // Has to follow the change of isClose, on which the visibility of the text field depends.
  CurChannel(curChannel);
  worldChannel->UpdateBar();
  worldChannel->showChat(!folded && curChannel == "world");
  show(lastLines, folded);
  for (const Ref<ChatBubblePC>& bubble : std::exchange(lastBubbles, {})) destroy(&bubble->object());
  // showLast returns at once in an unfolded window, so this fills the short list only when
  // folding; the old bubbles are destroyed in both cases.
  for (const ChatData& line : chats()->worldChat) showLast(line);
}

void ChatAll::showLast(const ChatData& line) {
  constexpr size_t mostLines = 6;
  if (!isClose || !IsShowMsg(line)) return;
  nextBubble(lastBubbles, *lastContent, mostLines)->CreateChatBubble(line);
  followNewest(lastLines);
}

// --- flying lines

void ChatAll::ReceivedWorld(const ChatData& line) {
  // Serves both the port's event and SendWorld, which passes the player's own accepted line here
  // directly.
  worldChannel->SendMsg(line);
  showLast(line);
  if (isChatFly) chatFly->sendChatFly(line.msg);
  autoFlyShowTime = flyPause;
}

void ChatAll::updateKeyChatFly() {
  isChatFly = KeyChatFly->isOn();
  prefs().set("isChatFly", isChatFly ? "1" : "0");
}

// The dice are checked before the early return, so they unlock even when flying is switched off. A
// new line sets the count to 30; thirty calls bring it to 0 and the next one flies a random old
// line. After that flight the count ends at 29, so further ones follow every 30 seconds. It stands
// still while flying is off or fewer than two lines exist.
void ChatAll::autoChatFly() {
  guildChannel->SetGuildDicsStatus();
  const std::vector<ChatData>& lines = chats()->worldChat;
  if (!isChatFly || lines.size() < 2) return;
  if (autoFlyShowTime < 1) {
    chatFly->sendChatFly(lines[size_t(randomBelow(int(lines.size())))].msg);
    autoFlyShowTime = flyPause;
  }
  --autoFlyShowTime;
}

// --- buttons

bool ChatAll::IsInputFocused() const { return screen.focus.get() == input.get(); }
void ChatAll::OnInputExpressionClick() { ExpressionPanel::toggle(expressionPanel, input); }
void ChatAll::OnClickJoinGuild() { guildChannel->OnClickJoinGuild(); }
void ChatAll::OnClickTest() { api("Test.test", {}, {}); }

void ChatAll::onClickWorldTalk() {
  // The true marks a world talk, which skips the waiting time, leaves the text field alone and
  // does not appear on the banner.
  ShowWorldTalk({this, [this](const std::string& words, Accepted handler) { SendWorld(words, true, handler); }});
}

void ChatAll::OnClickGuildBoss() {
  api(this, "GuildBoss.checkRemind", {}, [this] {
    show(guildBossButton, false);
    tip()->ViewAnswerGo(say("Chat/calledToBoss", asText(loadedPlayer()->name)), say("Chat/go"),
                        {this, [] {
                           CloseUI("Chat");
                           OpenUI("GuildTownUI", {.data = make<GuildJumpVo>("GuildBoss")});
                         }});
  });
}

}  // namespace chat
