// The realms that the login screen offers, and the chosen one. Each is a record from the server's list.
#pragma once
#include <map>

#include "engine/interface/blocks.h"
#include "ui/lists/DataListController.h"
#include "ui/lists/TabController.h"

using Roles = std::map<int, Json>;  // the player's roles by realm: {"career", "lv"}

struct CellServerV2_VO : Object {
  using OnSelect = Callback<const Json&>;
  CellServerV2_VO(const Json& server, std::string lastTimeID, const Roles& accounts, OnSelect onClick);
  std::string name, status = "-1", Zone;  // status: "1" new, "0" busy
  int lv = -1, career = -1;               // of the player's role in this realm
  std::string lastTimeID;
  OnSelect onClick;
  Json data;
  bool IsLastTime() const { return data["id"] == lastTimeID; }
};

class CellServerV2 : public UIDataController<CellServerV2_VO> {
 public:
  Ref<Text> txtName, txtZone, txt_status, txtRoleLv;
  Ref<Image> imgRole;
  std::vector<std::string> sprRole;  // pictures of the main roles, indexed by GetRole()
  void SetData(const Ref<CellServerV2_VO>& record) { Data(record); }
  void UpdateUI() override;
  void SetCurStatus(const std::string& value);
  static int GetRole(int roleId) { return roleId == 3000; }
  void OnClick();
};

// The chosen realm, on the login screen itself.
class CellServer : public Component {
 public:
  Ref<Text> txtName, txtZone;
  Ref<SceneObject> status1, status2;  // new, busy
  Json data;
  Callback<const Json&> delegateOnSelect;
  void SetData(const Json& server);
  void Clear();  // no realm is chosen
  void SetCurStatus(const std::string& value);
  void OnClick() { delegateOnSelect(data); }
};

// Two pages: realms where the player has a role, and all realms. Above them is the one played last.
class ServerListUI : public GridDataListController<CellServerV2> {
 public:
  Ref<TabController> tabCtrl;
  Ref<SceneObject> objMyLast;
  Ref<Text> txtTitleAll;
  Ref<CellServerV2> cellMyLastTime;
  int currPage = 1;  // 0: realms where the player has a role, 1: all
  std::vector<Ref<CellServerV2_VO>> listDataAll;
  bool isAwake = true;  // onStart hasn't run yet

  void SetData(std::vector<Ref<CellServerV2_VO>> all);
  void OnClickMyServer() { turnTo(0); }
  void OnClickAllServer() { turnTo(1); }
  void onStart() override;

 private:
  void initData();
  void UpdateUI();
  void turnTo(int page);
};
