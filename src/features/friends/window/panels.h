// The tabs and popups of the friends page.
#pragma once
#include "engine/io/localisation.h"
#include "features/friends/SocialBLL.h"
#include "net/api.h"
#include "ui/blocks/needs.h"
#include "ui/screens.h"

namespace friends {

// A player in a list. A tap on the portrait opens the player's card.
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
void searchFor(const Ref<InputField>& input, Callback<> found);  // does nothing if the field is empty

// Shows how many friends the player can have.
class Social_UserDetail : public Component {
 public:
  void hidden() { object().setActive(false); }
  void OnClickClose() { hidden(); }
};

class Social_MyFriends : public TableViewList<SocialFriendInfo> {
 public:
  static inline Ref<Social_MyFriends> Instance;  // the tab, while it is shown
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

// Players found by a search. They are listed until the text in the search field changes.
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

// Suggests players, and has buttons to collect and give all gifts.
class Social_Notice : public TableViewList<SocialFriendInfo> {
 public:
  Ref<Badge> txt_notice_amount;  // the number on the panel's tab
  Ref<Text> txtWaiting;
  Ref<InputField> tMP_Input;
  Ref<SocialSearch> socialSearch;

  void onCreate() override;
  void display();
  void setRedTipPoint(int count);
  void OnUpdateCell(const Ref<SceneObject>& cell, int index) override;
  void OnClickAllAddFirend();
  void OnClickChange();
  void OnClickSearch();  // searches for the typed text; if there is none, asks for it
  void search();
  void OnClickAllGet();
  void OnClickAllGive();

 private:
  static constexpr int showNum = 8;
  void ls(bool isOpen);
  std::vector<std::string> strangers() const;  // ids of the listed players who can get a friend request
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

// Friend requests.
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

// Gifts of stamina to collect.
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
void giveStamina(const std::vector<std::string>& receivers, Callback<> given);  // if the player can't, says why
void collectAllGifts(Callback<> collected);
void noticesChanged();  // updates the page's counts and red dots

}  // namespace friends
