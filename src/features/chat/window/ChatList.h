// The lines of one channel. One is added each frame. The list follows the newest unless the player has scrolled back.
#pragma once
#include "features/chat/bubbles.h"

namespace chat {

class ChatAll;
class ExpressionPanel;

class ChatList : public Component {
 public:
  Ref<SceneObject> chat, chatContent, nothing;
  Ref<Scroll> bar;
  Ref<Text> TxtOnlineNum;
  Ref<SceneObject> control;  // the text field of the guild or a partner, with its buttons
  Ref<InputField> input;
  Ref<ExpressionPanel> expressionPanel;
  Ref<Button> btnGuildDics;
  Ref<Badge> newMsg;
  int diceCD = 3;
  const Type* chatBubble = Described<ChatBubble>::type;  // the shape of its lines
  std::deque<Ref<Balloon>> bubbleList;
  Callback<std::string> onRemoved;  // called with the partner's uid when the list is removed

  void CreateChannel(const Ref<ChatAll>& window, std::string name);
  const std::string& Channel() const { return channel; }
  void keepLine();  // keeps the unsent text for this channel
  void IsChoose(bool value);
  void SendMsg(const ChatData& line);
  void Clear();
  void replaceWithLatest(size_t count);  // removes all lines but the `count` that came last
  void UpdateBar() { followNewest(bar); }
  void showChat(bool on);

  void OnClickSend();
  void SendGuildDice();
  void SetGuildDicsStatus();
  void OnClickJoinGuild();
  void OnInputExpressionClick();
  void deleteFriend();
  void removeChannel();
  void onLate() override;

 private:
  void SendMsg2(const ChatData& line);
  bool IsNew() const;
  void SetNew();
  void allowDice(bool may);
  void askWhoIsHere();

  Ref<ChatAll> chatAll;
  std::string channel;  // "world", "sys", "guild", or a partner's uid
  std::deque<ChatData> pending;
  bool isChoose = false, isInteractable = true;
  int curChatServerTime = 0;  // when the dice can be rolled again
};

}  // namespace chat
