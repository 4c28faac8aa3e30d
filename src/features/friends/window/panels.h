// The tabs of the social window, and the pieces that lie over them.
#pragma once
#include "engine/io/localisation.h"
#include "features/friends/SocialBLL.h"
#include "net/api.h"
#include "ui/blocks/needs.h"
#include "ui/screens.h"

namespace friends {

// A player in a list. A tap on his portrait opens his card.
class PlayerRow : public Component {
 public:
  Ref<Cell> icon;
  Ref<Text> txt_name, txt_fight;
  virtual void click() { tip()->ViewUserInfoCity(uid()); }

 protected:
  void draw(const Ref<SocialFriendInfo>& who);
  std::string uid() const { return player ? text(player->uid) : ""; }
  Ref<SocialFriendInfo> player;
};

// Asks for a name or an id.
class SocialSearch : public Component {
 public:
  enum Type { players, blackList };
  Ref<Text> txtTitle, txtAccount;
  Ref<InputField> tMP_Input;
  void SetContent(int type, Callback<> found);
  void search();
  void OnClickClose() { object().setActive(false); }

 private:
  Callback<> callBakc;
};
void searchFor(const Ref<InputField>& input, Callback<> found);  // nothing typed: nothing is asked

// Tells how many friends he can have.
class Social_UserDetail : public Component {
 public:
  void hidden() { object().setActive(false); }
  void OnClickClose() { hidden(); }
};

class Social_MyFriends : public TableViewList<SocialFriendInfo> {
 public:
  static inline Ref<Social_MyFriends> Instance;  // while it is shown
  Ref<Text> txt_pageInfo, txtSendNums, txtItemNums;
  Ref<Social_UserDetail> obj_tip;

  void onCreate() override;
  void onEnable() override { Instance = this; }
  void onDisable() override { Instance = nullptr; }
  void display() { ls(); }
  void StartLs() { ls(); }
  void ls();
  void OnUpdateCell(const Ref<SceneObject>& cell, int index) override;
  void OnClickOnekSend();
  void oneKeySendAction();
  void friendGive();
  void OnClickFriendNumberTip() { show(obj_tip, true); }

 private:
  void refreshPage();
  bool maySendHearts(bool tell) const;
  bool mayAskForGifts(bool tell) const;
  bool isAwake = true, isRequestFriActions = false;
  float requestFriActionsTime = 5;
};

// Whom he has searched for stands there until the field holds something else.
struct FoundPlayers {
  std::optional<std::string> words = {};
  std::vector<Ref<SocialFriendInfo>> players = {};
  const std::vector<Ref<SocialFriendInfo>>& orElse(const Ref<InputField>& field, const std::vector<Ref<SocialFriendInfo>>& others) const {
    return words && field->text == *words ? players : others;
  }
};

class Social_AddMyFriends : public TableViewList<SocialFriendInfo> {
 public:
  Ref<InputField> searchTxt;
  Ref<Text> myUidTxt;

  void display(bool isMandatory);
  void ls();
  void search();
  void OnUpdateCell(const Ref<SceneObject>& cell, int index) override;

 private:
  void askCallBack(const Ref<SocialFriendInfo>& asked);
  FoundPlayers found;
};

// Players whom he might like, and what he can do for all his friends at once.
class Social_Notice : public TableViewList<SocialFriendInfo> {
 public:
  Ref<Badge> txt_notice_amount;  // on its tab
  Ref<Text> txtWaiting;
  Ref<InputField> tMP_Input;
  Ref<SocialSearch> socialSearch;

  void onCreate() override;
  void display();
  void setRedTipPoint(int count);
  void OnUpdateCell(const Ref<SceneObject>& cell, int index) override;
  void OnClickAllAddFirend();
  void OnClickChange();
  void OnClickSearch();  // for what he has typed; else it asks
  void search();
  void OnClickAllGet();
  void OnClickAllGive();

 private:
  static constexpr int showNum = 8;
  void ls(bool isOpen);
  std::vector<std::string> strangers() const;  // of those listed
  int room() const;
  void fetch(int count);
  void showFound();
  void AskCallBack(const Ref<SocialFriendInfo>& asked);
  FoundPlayers found;
};

class Social_Black_Item;
class Social_Black : public TableViewList<User_social_black> {
 public:
  Ref<Text> txtNum;
  Ref<Social_Black_Item> searchBlack;
  Ref<SocialSearch> socialSearch;

  void display();
  void OnUpdateCell(const Ref<SceneObject>& cell, int index) override;
  void OnClickSearch();

 private:
  void found();
  bool isAwake = true;
};

// Those who ask to be his friends.
class Social_Inivte : public TableViewList<user_social_fid_applyfor> {
 public:
  void onCreate() override;
  void display() { ls(true); }
  void ls(bool isOpen);
  void OnUpdateCell(const Ref<SceneObject>& cell, int index) override;
  void OnClickOneKeyAskForPass() { answerAll("Social.oneKeyAskForPass"); }
  void OnClickOneKeyAskForCancel() { answerAll("Social.oneKeyAskForCancel"); }
  void accept(const Ref<user_social_fid_applyfor>& request);
  void refuse(const Ref<user_social_fid_applyfor>& request);

 private:
  void answerAll(const char* request);
  void del(const Ref<user_social_fid_applyfor>& request);
};

// The gifts of stamina that wait for him.
class Social_GiveFriends : public TableViewList<user_social_action_notice> {
 public:
  Ref<Text> txt_pageInfo;

  void onCreate() override;
  void onEnable() override;
  void display();
  void OnUpdateCell(const Ref<SceneObject>& cell, int index) override;
  void oneKeyGetActionGift();
  void OnClickClose() { object().setActive(false); }

 private:
  void ls();
  void dropExpired();
};

bool mayGive(const std::vector<std::string>& receivers, bool tell);
bool mayCollect(bool tell);
void giveStamina(const std::vector<std::string>& receivers, Callback<> given);  // to nobody: he is told why
void collectAllGifts(Callback<> collected);
void noticesChanged();  // the window counts them again

}  // namespace friends
