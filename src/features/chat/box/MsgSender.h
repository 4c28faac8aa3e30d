// A small chat box: tabs with a column of lines each, and a text field. It fades while unused, and can be dragged larger.
#pragma once
#include <deque>

#include "engine/interface/blocks.h"

namespace chat {

class ExpressionPanel;

enum class MsgType { SysMsg, OthersUserMsg, UserMsg };
struct BoxLine {
  std::string msg;
  Colour msgColor;
  MsgType type;
  std::string name;
  Colour senderColor;
  int channelId;  // a tab; -1: the first
};

// A sender's name. A tap opens the menu for that player.
class ChatNameHandler : public Component {
 public:
  Ref<Text> label;
  std::string uid;
  void OnClick();
};

class MsgPanel : public Component {
 public:
  Ref<ChatNameHandler> nameButton;
  Ref<Text> words;
  void show(const BoxLine& line);
};

// The column of lines in a tab.
class ChannelController : public Component {
 public:
  Ref<Scroll> scrollView;
  Ref<SceneObject> contentSize;
  Ref<Badge> blinkIcon;
  std::deque<Ref<MsgPanel>> panels;

  void notice() { blinkIcon->news = true; }
  void onCreate() override;
};

class MsgSender : public Component {
 public:
  Ref<Flow> frame;
  Ref<Tabs> channelTabs;
  std::vector<Ref<ChannelController>> channels;
  Ref<SceneObject> inputRow, ResizeAreaHorizontal, ResizeAreaVertical;
  Ref<InputField> inputField;
  Ref<ExpressionPanel> expressionPanel;

  std::string selfName = "Player", wordOfReplace = "***";
  std::vector<std::string> wordList;
  bool useChannel = true, useWordShield = true, canDisappear = true, touchWhenDisappear = false;
  bool horizontalResizable = false, verticalResizable = true;
  float disappearTime = 5, minAlpha = .15f;
  float senderMinWidth = 300, senderMaxWidth = 600, senderMinHeight = 110, senderMaxHeight = 400;
  int inputMaxLength = 100, msgMaxCount = 50;
  Callback<const std::string&> onSend;
  Callback<> onWorldTalk;

  void SendMsg(BoxLine line) { pending.push_back(std::move(line)); }
  void OnSendClick();
  void OnChannel(int id);
  void OnInputExpressionClick();
  void OnClickSendWorld() { onWorldTalk(); }
  void setInput(bool isShow) { show(inputRow, isShow); }
  void ToActivateField();
  void ActivateMsgSender() { timer = 0; }
  bool isDisappear() const { return canDisappear && timer >= disappearTime; }
  void onCreate() override;
  void onLate() override;

 private:
  void SendMsg2(const BoxLine& line);
  void resize(Vec2 by);
  std::deque<BoxLine> pending;
  int channelIdNow = -1;
  float timer = 0;  // seconds since the last use
};

}  // namespace chat
