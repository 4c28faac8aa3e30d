// A sender's small card. It first shows what the player can do and, if asked, the sender's power and heroes.
#pragma once
#include "ui/cells/CommonCell.h"

class User_pet;

namespace chat {

class ChatNameTip : public Component {
 public:
  Ref<SceneObject> tip, data;
  Ref<CommonCell> icon;
  Ref<Text> nameTxt, fight;
  std::vector<Ref<CommonCell>> pets;
  std::string uid;

  void Show(std::string sender, Vec2 position, float moveX);
  void Close() { ShowSwitch(false, false, false); }
  void onClickData();
  void onClickSend();
  void onClickFriend();

 private:
  void ShowSwitch(bool all, bool withTip, bool withData);
  void ShowData(const Json& reply);
};

}  // namespace chat
