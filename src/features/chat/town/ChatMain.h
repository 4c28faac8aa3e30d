// The chat strip on the town's wall: the latest line of any channel, and a red dot for new world lines.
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
  Ref<SceneObject> chatContent, invitation;  // invitation: shown until the first line comes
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
  int timeShowRed = 60;  // seconds until the dot can light up again

  void OnClickOpenChat() { showRed(false); }
  void onStart() override;

 private:
  void ReceivedWorld();
  void showRed(bool on);
  int64_t timeCurr = 0;
};

}  // namespace chat
