// The lines of one channel. They are placed one in each frame, and the list follows the newest unless the player has scrolled back.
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
  Ref<SceneObject> control;  // the guild's and a partner's own field, with its buttons
  Ref<InputField> input;
  Ref<ExpressionPanel> expressionPanel;
  Ref<Button> btnGuildDics;
  Ref<Badge> newMsg;
  int diceCD = 3;
  const Type* chatBubble = Described<ChatBubble>::type;  // the shape of its lines
  std::deque<Ref<Balloon>> bubbleList;
  Callback<std::string> onRemoved;  // of a partner's list

  void CreateChannel(const Ref<ChatAll>& window, std::string name);
  const std::string& Channel() const { return channel; }
  void keepLine();  // what he types, for this channel
  void IsChoose(bool value);
  void SendMsg(const ChatData& line);
  void Clear();
  void fillAnew(size_t told);  // so many have just come, and are all there is: at once they take the place of what stands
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
  int curChatServerTime = 0;  // from when on the dice may be thrown
};

}  // namespace chat
