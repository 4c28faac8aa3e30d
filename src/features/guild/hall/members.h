// Members and applicants, each in a row, and what an officer can do with one.
#pragma once
#include "features/guild/guildScreens.h"
#include "ui/blocks/needs.h"

namespace guild {

bool hasRoom(bool tell);  // the player's guild has room for one more member

class Guild_MemberCellInfo : public UIDataController<Guild_ManageVo> {
 public:
  Ref<Cell> head;
  Ref<Text> txtManageName, txtPost, txtLv, txtManageStatus, txtPoint;
  Ref<Button> btnExit;  // impeaches a master who stays away
  Ref<Button> btnKick;  // shown only if the row has a `cbUpdate`
  Ref<SceneObject> select;

  void UpdateUI() override;
  void OnClickUserInfo();
  void OnClickPoint();
  void OnClickTanHe();
  void OnClick_Exit();

 private:
  double lastImpeached = -1;
};

class Guild_MemberApplicationCell : public UIDataController<Guild_ManageVo> {
 public:
  Ref<Cell> head;
  Ref<Text> txtApplyName, txtApplyLv, txtApplyFight;
  Reply audited;

  void onCreate() override { needs("OnClickYes", this, hasRoom); }
  void UpdateUI() override;
  void OnClickYes() { api("Guild.Audit", {{"fid", Data()->uid}, {"type", 1}}, audited); }
  void OnClickNo() { api("Guild.Audit", {{"fid", Data()->uid}, {"type", 0}}, audited); }
};

// A member's details: devotion, and today's activities.
class Guild_MemberCell : public UIDataController<Guild_ManageVo> {
 public:
  Ref<Cell> head;
  Ref<Text> txtManageName, txtManageFight, txtManageOfferAll;
  std::vector<Ref<StatLine>> active;
  void UpdateUI() override;
  void OnClickFriend();
};

// The buttons for what the player's rank allows with a member, beside the list and on the member's card.
class GuildManageBtns : public Component {
 public:
  std::vector<Ref<Button>> btns;  // in the order of Port_Guild::Deed, without the last
  void onCreate() override;
  void SetData(Ref<Guild_ManageVo> member, Callback<> done = {});
  void OnClickManage(int index);

 private:
  Ref<Guild_ManageVo> gvo;
  Callback<> CBToApi;
};

}  // namespace guild
