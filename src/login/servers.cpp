/*
 * Turns the server's realm records into what the login screen shows: rows of a list, and a panel
 * for the chosen realm. ServerListUI keeps all records and copies those of the current page to
 * dataList; each row draws its own record, and a click passes the raw Json to the callback stored
 * in it. The list needs both its records and onStart(), in either order: the later of the two runs
 * initData().
 */
#include "login/servers.h"

#include "services/Language.h"

DESCRIBE("zelq.ui.cover.CellServerV2_VO", CellServerV2_VO, void, name, status, Zone, lv, career, lastTimeID, data);
DESCRIBE("zelq.ui.cover.CellServerV2", CellServerV2, void, txtName, txtZone, txt_status, txtRoleLv, imgRole, sprRole, OnClick);
DESCRIBE("zelq.ui.cover.CellServer", CellServer, void, txtName, txtZone, status1, status2, OnClick);
DESCRIBE("zelq.ui.cover.ServerListUI", ServerListUI, GridDataListController<CellServerV2>, tabCtrl, objMyLast, txtTitleAll, cellMyLastTime,
         OnClickMyServer, OnClickAllServer);

static std::string statusOf(const Json& server) { return server.has("isNew") ? server["isNew"].text() : "-1"; }
// A realm may show another number, "o", than its id. Roles and the last realm are still matched by
// id.
static std::string zoneOf(const Json& server) { return (server.has("o") ? server["o"] : server["id"]).text() + Language::GetCover(87); }

CellServerV2_VO::CellServerV2_VO(const Json& server, std::string lastTimeID, const Roles& accounts, OnSelect onClick)
    : name(server["name"].text()),
      status(statusOf(server)),
      Zone(zoneOf(server)),
      lastTimeID(std::move(lastTimeID)),
      onClick(std::move(onClick)),
      data(server) {
  const auto role = accounts.find(as<int>(server["id"]));
  // Without a role here, lv and career stay -1, which the row and the list take as not played.
  if (role == accounts.end()) return;
  read(role->second["career"], career);
  // With career 0 the level isn't read, so lv stays -1 and the realm is missing from the first
  // page.
  if (career > 0) read(role->second["lv"], lv);
}

void CellServerV2::UpdateUI() {
  object().setActive(true);
  const Ref<CellServerV2_VO> server = Data();
  setText(txtName, server->name);
  SetCurStatus(server->status);
  setText(txtZone, server->Zone);
  const bool played = server->lv != -1 && server->career > 0;
  show(imgRole, played);
  if (!played) return;
  // GetRole() gives 1 for career 3000 and 0 for others. If sprRole is too short for that, the
  // picture stays as it was.
  if (const auto role = size_t(GetRole(server->career)); role < sprRole.size()) setPicture(imgRole, sprRole[role]);
  setText(txtRoleLv, text(server->lv));
}

void CellServerV2::SetCurStatus(const std::string& value) {
  const std::string busy = "<color=#FF9160>" + Language::GetCover(146) + "</color>",
                    fresh = "<color=#BEEC55>" + Language::GetCover(145) + "</color>";
  // Other values, such as the "-1" of a record without "isNew", clear the label.
  setText(txt_status, value == "0" ? busy : value == "1" ? fresh : "");
}

void CellServerV2::OnClick() {
  if (Data()) Data()->onClick(Data()->data);
}

void CellServer::SetData(const Json& server) {
  data = server;
  object().setActive(true);
  setText(txtName, server["name"].text());
  SetCurStatus(statusOf(server));
  setText(txtZone, zoneOf(server));
}

void CellServer::Clear() {
  // A click now passes on an empty record, not the former realm.
  data = {};
  setText(txtName, say("Cover/noRealm"));
  setText(txtZone, "");
  SetCurStatus("");
}

void CellServer::SetCurStatus(const std::string& value) {
  show(status1, value == "1");
  show(status2, value == "0");
}

// --- the list

void ServerListUI::onStart() {
  tabCtrl->setNames({Language::GetCover(169), Language::GetCover(170)});
  tabCtrl->clickCB = {this, &ServerListUI::turnTo};
  isAwake = false;
  if (!listDataAll.empty()) initData();
}

void ServerListUI::SetData(std::vector<Ref<CellServerV2_VO>> all) {
  listDataAll = std::move(all);
  if (!isAwake) initData();
}

void ServerListUI::initData() {
  bool played = false;
  for (const Ref<CellServerV2_VO>& server : listDataAll) {
    if (server->IsLastTime()) cellMyLastTime->SetData(server);
    // One realm with a role is enough to offer the first tab.
    played |= server->lv > 0;
  }
  tabCtrl->SetShowHide(0, played);
  show(objMyLast, played && cellMyLastTime->Data());
  tabCtrl->OnSwitchTab(1);
}

void ServerListUI::turnTo(int page) {
  currPage = page;
  setText(txtTitleAll, Language::GetCover(page ? 170 : 169));
  UpdateUI();
}

void ServerListUI::UpdateUI() {
  dataList.clear();
  for (const Ref<CellServerV2_VO>& server : listDataAll)
    if (currPage || server->lv > 0) dataList.push_back(server);
  ReloadToTop();
}
