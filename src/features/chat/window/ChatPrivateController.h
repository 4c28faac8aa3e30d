// The chat window's private page: the partners at the left, and beside them the conversation with one of them.
#pragma once
#include "features/chat/Port_chat.h"
#include "features/chat/bubbles.h"
#include "ui/screens.h"

namespace chat {

// Declared ahead because the cell and the page refer to each other.
class ChatPrivateController;
class ExpressionPanel;

class ChatPrivateIconCell : public UIDataController<ChatUserPrivateData> {
 public:
  Ref<Cell> icon;
  Ref<Text> nameText, statusText;
  Ref<SceneObject> nofri, imgSelected;
  Ref<RedNodeController> rnode;

  void UpdateUI() override;
  void OnChangedValue();

 private:
  Ref<ChatPrivateController> page() const;
};

class ChatPrivateIcon : public TableViewList<ChatPrivateIconCell> {};

class ChatPrivateController : public Component {
 public:
  Ref<ChatPrivateIcon> partners;
  Ref<SceneObject> conversation, nobody, controller;  // controller: buttons, hidden for the herald
  Ref<Text> txtPartner;
  Ref<Button> btnAddFriend;
  Ref<Scroll> viewport;
  Ref<SceneObject> messages;
  Ref<ExpressionPanel> expressionPanel;
  Ref<InputField> input;
  // The partner whose conversation is shown; null shows `nobody` instead. The cells compare it
  // with their own record to mark the chosen one.
  Port_chat::Partner selectChatUserPrivateData;
  // One bubble per line of the conversation, in the same order. UpdateDatalist reuses them and
  // adds or destroys the difference at the end.
  std::vector<Ref<ChatPrivateContent>> listContent;

  void IsPrivateChoose(bool isChoose);
  void UpdateUI();
  void UpdateDatalist();
  void showOwnLine();
  void ReceivedPrivate(const ChatData& line);
  // Selects the partner and then marks the conversation as read, so `partner` must not be null
  // here, whereas `select` accepts null.
  void OnClickIcon(const Port_chat::Partner& partner);

  void OnClickGM();
  void OnClickSendPrivate();
  void OnClickCloseChat();
  void OnClickAddFriend();
  void OnClickExpressionClick();
  void OnClickOpenFriend();

 private:
  void askForAll();
  void select(const Port_chat::Partner& partner);
  void followFriends();
  // The selected partner's channel, empty for none. IsPrivateChoose finds the partner again by it
  // after the list was reloaded.
  std::string curSelectFid;
};

}  // namespace chat
