/*
 * Fills the chat's balloons and plain lines from ChatData, and answers taps on them. A balloon's
 * CreateChatBubble stores the line, has Sender::parse read its name, corrects the sender where
 * needed, and then calls SetName and SetText, which work from those stored fields and so must come
 * last. The taps wired up in Balloon::onCreate reach virtual methods, so the same face or link can
 * open a profile, a menu or another page, depending on the kind of balloon. ScrollController works
 * apart from this and holds a list at its end.
 */
#include "features/chat/bubbles.h"

#include "data/OpenFunc.h"
#include "engine/interface/screen.h"
#include "features/chat/Port_chat.h"
#include "features/chat/wording.h"
#include "features/guild/Port_Guild.h"
#include "features/guild/Port_GuildFight.h"
#include "features/guild/joining/admission.h"
#include "features/town/popups/TipMenu.h"
#include "shell/MainController.h"
#include "ui/screens.h"

namespace chat {

DESCRIBE("zelq.ui.chat.Balloon", Balloon, void, sides, words, header, background, headIcon, sysHeader, nameText, lvText, timeText, curText,
         widthMax);
DESCRIBE("zelq.ui.chat.ChatBubble", ChatBubble, Balloon);
DESCRIBE("zelq.ui.chat.ChatBubbleN", ChatBubbleN, Balloon);
DESCRIBE("zelq.ui.chat.ChatPrivateContent", ChatPrivateContent, Balloon);
DESCRIBE("ScrollController", ScrollController, void);
DESCRIBE("zelq.ui.chat.ChatBubblePC", ChatBubblePC, void, curText);

void setSaid(const Ref<Text>& label, std::string markup) {
  label->object().tag = "said";
  label->text = std::move(markup);
}

// For a team boss call, the second field of the name is read as a level. If TeamBossRobotLV is 30,
// a call at level 30 is hidden and one at 31 is shown. A name with fewer than two fields, or with
// a level that can't be read, counts as shown.
bool IsShowMsg(const ChatData& line) {
  constexpr int teamBoss = 5;
  if (line.jump != teamBoss) return true;
  const std::vector<std::string> fields = split(line.name);
  int lv = 0;
  return fields.size() < 2 || !read(Json(fields[1]), lv) || MainController::TeamBossRobotLV < lv;
}

void openMenuOf(const std::string& uid, const Ref<SceneObject>& beside) {
  if (uid.empty() || uid == ownUid() || uid == ChatUserPrivateData::official) return;
  const Ref<town::TipMenuData> menu = make<town::TipMenuData>();
  menu->uid = uid;
  menu->positionTranform = beside;
  menu->isLeftPivot = false;
  tip()->ViewTipMenu(menu);
}

void ScrollController::onCreate() {
  object().get<Scroll>()->onScroll.add(this, [this] { sticks = isAtEnd(*object().get<Scroll>()); });
}

// `sticks` changes with scroll events, so it still tells where the player left the list when a new
// line makes the content longer. A finger on the screen suspends the pull to the end, which would
// otherwise fight the drag.
void ScrollController::onLate() {
  const Ref<Scroll> list = object().get<Scroll>();
  if (sticks && !screen.touching()) list->scroll = list->furthest();
}

// --- balloons

void Balloon::onCreate() {
  headIcon->onClick.add(this, [this] { OnPointerClick(); });
  curText->onLink.add(this, [this] { OnClickJump(); });
}

// The herald's look and the herald's name are decided apart: a SysMsg line with a real sender
// keeps that sender's name and time, but takes the herald's colour and loses level and face.
void Balloon::SetName(bool isOwn) {
  const bool isHerald = sender.isSystem || line.type == ChatMsgType::SysMsg;
  setName(nameText, sender.isSystem ? say("Chat/herald") : sender.name);
  nameText->look.colour = isHerald ? theme::brassLight : isOwn ? theme::good : theme::qualityName[int(theme::Quality::blue)];
  setText(lvText, isHerald || !sender.lv ? "" : GetChatString(ChatStringType::Lv, text(sender.lv)));
  setName(timeText, sender.isSystem ? "" : sender.time);
  show(sysHeader, isHerald);
  show(headIcon, !isHerald && !sender.portrait.empty());
  // A reused balloon may still hold an earlier speaker's picture. That doesn't show, as the icon
  // is hidden when the portrait is empty.
  if (!sender.portrait.empty()) headIcon->picture = pictureOf(sender.portrait);
  headIcon->quality = theme::Quality::none;

  words->object().setIndex(isOwn ? 0 : 2);
  header->along = background->wish.across = isOwn ? 1 : 0;
  background->ground = isOwn ? "row-on" : "row";
}

// Measures the text once, so that a list of balloons can be laid out without measuring again.
void Balloon::SetText(bool withLink) {
  setSaid(curText, drawnMessage(line.msg) + (withLink ? linkLabel() : ""));
  curText->lines = 0;
  const Vec2 size = curText->want(widthMax);
  // The lower bounds keep an empty text from collapsing: it still gets a width of 8 and the height
  // of one line.
  curText->wish.w = std::max(size.x + 1, 8.f);
  curText->wish.h = std::max(size.y, curText->look.line);
}

void ChatBubble::CreateChatBubble(const ChatData& said) {
  line = said;
  sender = Sender::parse(said.name);
  SetName(sender.isOwn());
  SetText(line.jump && line.type != ChatMsgType::MyMsg);
}

void ChatBubble::OnPointerClick() { tip()->ViewUserInfoCity(sender.uid); }

// The data for the world boss's page, made by type name, as the chat can't include that feature's screens.
static Any bossOf(const std::string& uid) {
  // If the type isn't registered or can't be made, the page opens with empty data.
  const Type* type = Type::find("WorldBossReadyFightData");
  if (!type || !type->make) return {};
  const Ref<Object> fight = makeRecord(*type);
  std::vector<Fault> faults;
  fill(*type, type->from(fight.get()), Json{{"fid", as<int>(Json(uid))}}, faults);
  return fight;
}

// `prote` is the target for the guild and room links, while the world boss is found by the
// sender's uid. Other kinds of link do nothing here.
void ChatBubble::OnClickJump() {
  if (line.jump == guild) askForGuild();
  else if (line.jump == room) enterRoom();
  else if (line.jump == worldBoss && OpenFunc::IsOpen("WorldBoss", {}, true)) {
    CloseUI("Chat");
    OpenUI("WorldBoss", {.data = bossOf(sender.uid)});
  }
}

void ChatBubble::askForGuild() {
  if (guilds()->userGuild) return tip()->ViewSys(say("Chat/inGuild"));
  if (OpenFunc::IsOpen("GuildTownUI", {}, true)) api(this, "Guild.showGuildInfo", {{"gid", line.prote}}, &ChatBubble::CB_ToGuild);
}

// A reply without guild_info leaves the chat open and changes nothing.
void ChatBubble::CB_ToGuild(const Json& reply) {
  if (!reply.has("guild_info")) return;
  const auto about = make<::guild::GuildTipInfoVO>();
  about->userGuild = makeFrom<User_guild>(reply["guild_info"]);
  about->fight = as<int>(reply["guild_info"]["totalfight"]);
  CloseUI("Chat");
  OpenUI("TipGuildInfo", {.parent = container(Layer::Top), .data = about});
}

// Accepts an invitation to a room of the guild war: stores it as if the server had pushed it, and opens the guild's town.
void ChatBubble::enterRoom() const {
  // "12,3,Ann,7" stands for uid 12, city 3, name Ann and room 7. Any other number of fields is
  // ignored, so a name with a comma in it would void the invitation.
  const std::vector<std::string> room = splitAll(line.prote, ",");
  if (room.size() != 4) return;
  const Json invitation{{"uid", room[0]}, {"city", room[1]}, {"name", room[2]}, {"invite_uid", ownUid()}, {"room_id", room[3]}};
  const Ref<Port_GuildFight> war = port<Port_GuildFight>();
  if (!war->IsCandToGuildFight(true)) return;
  war->InviteGuildFight(invitation);
  CloseUI("Chat");
  OpenUI("GuildTownUI");
}

void ChatBubbleN::CreateChatBubble(const ChatData& said) {
  line = said;
  sender = Sender::parse(said.name);
  // Time and system flag are cleared before SetName reads them, so a sender parsed as system still
  // appears under the name that was sent. The VIP text has to follow SetName, which writes the
  // level into the same label.
  sender.time.clear();
  sender.isSystem = false;
  SetName(sender.isOwn());
  setText(lvText, sender.vip ? GetChatString(ChatStringType::Vip, text(sender.vip)) : "");
  SetText(false);
}

void ChatBubbleN::OnPointerClick() { openMenuOf(sender.uid, &headIcon->object()); }

void ChatPrivateContent::CreateChatBubble(const ChatData& said) {
  line = said;
  sender = Sender::parse(said.name);
  // The line's uid decides who is the herald and who is the player, replacing what the parser
  // concluded from the name. The link goes with MyMsg lines here, the very ones that ChatBubble
  // leaves without a link.
  sender.isSystem = line.uid == ChatUserPrivateData::official;
  SetName(line.uid == ownUid());
  SetText(line.jump && line.type == ChatMsgType::MyMsg);
}

void ChatPrivateContent::OnPointerClick() {
  if (!sender.isSystem) tip()->ViewUserInfoCity(line.uid);
}

void ChatPrivateContent::OnClickJump() {
  if (line.jump == 1) Port_chat::ChatJump(SocialFlowerJumpType::SOCIALFLOWERONE);
  else if (line.jump == 2) Port_chat::ChatJump(SocialFlowerJumpType::SOCIALFLOWERTWO);
  else if (line.jump == 3 || line.jump == 4) Port_chat::ChatJump(SocialFlowerJumpType::SOCIALNOTICE);
}

void ChatBubblePC::CreateChatBubble(const ChatData& said) {
  setSaid(curText, "<color=#7CBEF5>" + asText(Sender::parse(said.name).name) + ":</color> " + drawnMessage(said.msg));
}

}  // namespace chat
