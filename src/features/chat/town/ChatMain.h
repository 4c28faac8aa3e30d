// The chat on the town's wall: the latest line of any channel, and a dot when the world has spoken.
#pragma once
#include "features/chat/bubbles.h"

namespace chat {

class ChatMainBubble : public Component {
 public:
  Ref<Text> curText;
  void CreateChatBubble(const ChatData& line);
};

class ChatMain : public Component {
 public:
  static inline Ref<ChatMain> instance;
  Ref<Scroll> bar;
  Ref<SceneObject> chatContent, invitation;  // invitation: until somebody has spoken
  std::deque<Ref<ChatMainBubble>> bubbleList;

  void SendMsg(ChatData line, ChatMsgType channel);
  void OnClickChat();
  static Colour GetTextColor(ChatMsgType type);
  void onStart() override;
  void onLate() override;
  void onParentChanged() override;

 private:
  void SendMsg2(const ChatData& line);
  void showNext();
  void showKept();
  std::deque<ChatData> pending;
};

class ChatRed : public Component {
 public:
  static inline Ref<ChatRed> instance;
  Ref<Badge> red;
  int timeShowRed = 60;  // seconds in which it doesn't come again

  void OnClickOpenChat() { showRed(false); }
  void onStart() override;

 private:
  void ReceivedWorld();
  void showRed(bool on);
  int64_t timeCurr = 0;
};

}  // namespace chat
