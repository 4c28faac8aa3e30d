// The chat's window: a page each for the world, private conversations, the guild and the herald. It sends what the player says.
#pragma once
#include <deque>

#include "features/chat/ChatWorldTalk.h"
#include "ui/screens.h"

namespace chat {

class ChatBubblePC;
class ChatFly;
class ChatList;
class ChatPrivate;
class ChatPrivateController;
class ExpressionPanel;

// Opened with a ChatJumpType as a number, or with {"nameTabs": true} for the private page in its older form.
class ChatAll : public ViewController {
 public:
  static inline Ref<ChatAll> instance;
  Ref<Flow> objCloseMask;  // the window itself
  Ref<SceneObject> topRow, control, joinGuild;
  Ref<TabController> tabController;
  Ref<ChatList> worldChannel, sysChannel, guildChannel;
  Ref<ChatPrivateController> chatPrivateController;
  Ref<ChatPrivate> chatPrivate;
  Ref<Scroll> lastLines;  // the latest world lines, while the window is folded
  Ref<SceneObject> lastContent;
  Ref<ExpressionPanel> expressionPanel;
  Ref<InputField> input;
  Ref<Toggle> KeyChatFly;
  Ref<Button> guildBossButton, btnEnter, btnFold;
  Ref<ChatFly> chatFly;
  bool isClose = true;  // folded: shows only the last lines, and leaves the town usable
  float maskHeight = 170, maskCloseHeight = 170, maskCloseHeightOne = 170;
  std::string curPrivateChannel;
  bool IsGotoBottom = false;  // the next line is the player's own, so the list scrolls down to it

  const std::string& CurChannel() const { return curChannel; }
  void CurChannel(std::string channel);
  void clickBtn(int page) { JumpType(page); }
  void JumpType(int page);  // -1: loads the current page again
  void SwitchPrivateChat() { JumpType(int(ChatJumpType::PRIVATE)); }
  void SetPrivateChannel(const std::string& uid);
  void SetPrivateNum();
  void CleanInput() { input->set(""); }
  bool IsInputFocused() const;

  void OnClickSendWorld();
  void SendWorld(const std::string& words, bool isWorldTalk, Accepted handler = {});
  void OnClickSendPrivate(const std::string& words, Callback<> done);
  static bool mayBeHeard(bool tell);  // whether the player's level allows writing outside the guild
  bool maySay(const std::string& words, std::string_view channel, bool tell = true) const;
  void OnClickSendGuild(const std::string& words, Callback<> done, bool isGuildTalk);

  void ControllerChatUI();
  void updateKeyChatFly();
  void autoChatFly();  // runs every second
  void onClickWorldTalk();
  void OnInputExpressionClick();
  void OnClickGuildBoss();
  void OnClickJoinGuild();
  void OnClickTest();
  void OnClickBack();

  void onCreate() override;
  void OnBeforeShow() override;
  void onEnable() override;
  void onStart() override;
  void onDestroy() override;

 private:
  void ToApiGetData_World();
  void ToApiGetData_Guild();
  void OpenPage(ChatJumpType page);
  void ReceivedWorld(const ChatData& line);
  void followGuild();
  void fold(bool folded);
  void showLast(const ChatData& line);
  std::string senderText() const;
  void SendPrivate(const std::string& words, Callback<> done);
  void SendGuild(const std::string& words, Callback<> done, bool isGuildTalk);

  Ref<Box> objBg;
  std::deque<Ref<ChatBubblePC>> lastBubbles;
  std::string curChannel;
  ChatJumpType curJumpType = ChatJumpType::NOT;
  bool isChatFly = false, isFirstOpenSys = true, hasNameTabs = false;
  int autoFlyShowTime = 30, gid = 0;
};

}  // namespace chat
