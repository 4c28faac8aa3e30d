// The private page in its older form: a name tab and a list for each partner.
#pragma once
#include "features/chat/window/ChatList.h"

namespace chat {

class ChatPrivateName : public Component {
 public:
  Ref<Cell> icon;
  Ref<Text> nameText, vip, statusText;
  Ref<Badge> newMsg;
  Ref<SceneObject> imgSelected;
  Ref<ChatList> chat;

  void setIcon(const ChatUserData& partner, const Ref<ChatList>& list);
  void setTitle();
  void updateTitle(const std::string& openChannel);
  void IsUserChoose(bool isChoose);
  void OnClick();
  void OnClickDelete() { chat->deleteFriend(); }
  const ChatUserData& Data() const { return data; }

 private:
  void markRead();
  ChatUserData data;
};

class ChatPrivate : public Component {
 public:
  Ref<Scroll> bar;
  Ref<SceneObject> tabColumn, lists, addFriend;
  std::vector<Ref<ChatPrivateName>> names;

  void IsPrivateChoose(bool isChoose);
  void getUserData(bool isInit);
  void file(const ChatData& line);  // adds a line that comes while the page is open
  void choose(const Ref<ChatPrivateName>& name);
  void OnRemoveChat(std::string channel);
  void updatePrivateScreen();
  void OnClickFriend();
  void onCreate() override;
  void onLate() override;

 private:
  void SendMsg(ChatData line);  // adds it to its channel's list
  void addPartner(const std::string& channel);
  Ref<ChatPrivateName> nameOf(std::string_view channel) const;
  void SetNoChat();
  bool wasEmpty = false;
};

}  // namespace chat
