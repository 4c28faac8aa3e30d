// Other players in a slot and on a small card.
#pragma once
#include "engine/interface/blocks.h"

// A place in a team's room.
class PleyerIconCell : public Component {
 public:
  Ref<Cell> _IconHero;
  Ref<Button> btncClick, btnCloss;  // to look at him; to send him away
  int uid = 0, heroid = 0;
  std::string playername;
  void setData(const std::vector<std::string>& bb, bool isMaster);  // head, level, hero, uid, name
  void setNull();
  const std::string& getLv() const { return _IconHero->level; }
};

class PlayerInfoPanel : public Component {
 public:
  Ref<Image> PlayerIcon;
  Ref<Text> PlayerName;
  Ref<Button> BtnAddFriend;
  void SetInfo(const std::string& lv, const std::string& playername, int uid, const std::string& playericon, Vec2 above);
  void OnClickAddFriend();
  void OnClickSendFlower();
  void Closs() { object().setActive(false); }

 private:
  int TargetUid = 0;
};

// The friends' list answers.
enum class Acquaintance { stranger, friend_, blocked };
extern Question<Acquaintance(int uid)> acquaintanceOf;
extern Question<void(int uid, Callback<> then)> askForFriendship, sendFlowerTo;

// A career in a list of missions; its screen fills it.
class MissionCareerCell : public Component {
 public:
  Ref<Image> img;
  Ref<Text> txtName, txtNum, txtTip;
  Ref<SceneObject> lockObj, selectObj;
};
