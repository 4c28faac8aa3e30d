/*
 * Leads the player from the connection to the choice of a realm. onStart prepares the page, then
 * connectToWorld waits for the SDK and opens the connection, and showLogin continues with an
 * existing login or asks for one. Successful logins meet in GetServers, whose reply takeWorld
 * stores in UserVO, GameVO and accounts before ViewServers builds the realm cells from them. The
 * chosen realm lives in startServerCell, which mayEnter checks and OnClickEnterCurrentZone passes
 * to ZoneEntry. The SDK answers through OnSDKLoginSucceed, so that callback must be set before a
 * login is asked for.
 */
#include "login/Cover.h"

#include <ctime>

#include "assets/AssetBundleManager.h"
#include "assets/UpdateTestingUI.h"
#include "data/ViewSys.h"
#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/io/device.h"
#include "engine/io/localisation.h"
#include "engine/io/prefs.h"
#include "engine/motion/tween.h"
#include "engine/scene/loop.h"
#include "launch/Launch.h"
#include "login/SDK.h"
#include "login/ZoneEntry.h"
#include "net/SocketController.h"
#include "platform/KestruneSDK.h"
#include "platform/OrvelUtil.h"
#include "platform/Port_PointLog.h"
#include "services/GamePrefs.h"
#include "services/GameVO.h"
#include "services/Language.h"
#include "services/Singleton.h"
#include "services/TimerGlobal.h"
#include "ui/blocks/needs.h"
#include "ui/effects/ClickEffGlobal.h"
#include "ui/tips/TipPort.h"
#include "ui/top/MainTopBtn.h"
#include "ui/views/HearsBack.h"
#include "ui/views/UIViewSwitcher.h"

DESCRIBE("zelq.ui.cover.Cover", Cover, void, startServerCell, serverListUI, bgPressed, btnNote, notePanel, btnChange, btnCloseServers,
         obj_child, obj_con_ios, obj_con_android, obj_faceBook_and, obj_faceBook_ios, BtnOpenS, toggle_confirm, stxt_user_private, txtTime,
         txtVersion, UICont, perspective, inputsLogin, dropDownAccount, inputsRegister, inputsRegister2, inputsForgetPwd, boundMobileInputs,
         registerTabController, registerBg, registerAgree, OnClickToConnectWorld, OnClickSelectServer, OnClickCloseServers,
         OnClickEnterZone, ChangeAccount, OnClickBtnIOSAccount, OnClickAndroidFacebook, onClickOpenGoogle, OnClickNotice, onDropDownChanged,
         InitAccount, removeAccount, onClickNote, OnClickCloseNote, OnClickArtists, OnClickLanguage, OnPause, OnClose, OnClickLogin,
         OnClickAccountLogin, OnClickVisitorLogin, ShowLoginTip, OnClickRegester2Skip, OnClickAccountRegisterAll,
         OnClickSendVarificationCode2, OnClickSendVarificationCode, OnClickSendVarificationCode3, OnClickSendVarificationCodeBoundMobile,
         OnClickSubmitResetPwd, OnClickBoundMobile, OnClickToggleConfirm, OnClickAgree, OnClickShowUserOrPriv, OnClickOpenProUser,
         OnClickOpenProPri, OnClickOpenChildTip, OnClickCloseChildTip, OnClickOpenDeclare);

void Cover::onCreate() {
  ClickEffGlobal::Show();
  Launch::isEnterGame = true;
  instance = this;
  try {
    // Repeated by a timer, so the texts follow changes of UserVO and SDK without a call from each
    // place that makes them.
    every(1, &Cover::tellWhoPlays, 0);
    initDropDown();
  } catch (const std::exception& error) {
    SocketServer::ReportErr(error.what());
  }
  // Stands outside the try block, so the forms are prepared even if the drop-down list could not
  // be filled.
  prepareForms();
}

void Cover::onStart() {
  UIViewManager::instance()->AddViews(&object());
  UpdateTestingUI::hideLoad = false;
  setText(txtVersion, Language::GetCover(47) + device().version());
  wordsTick(toggle_confirm);
  wordsTick(registerAgree);
  show(btnNote, false);
  show(bgPressed, false);
  needs("Enter", this, &Cover::mayEnter);
  onBackKey(*notePanel, {this, &Cover::OnClickCloseNote});
  onBackKey(*obj_child, {this, &Cover::OnClickCloseChildTip});
  InitAccount();
  isStart = false;
  Launch::onClosed.add(this, &Cover::tellClosed);
  SocketController::onSystemError.addOnce(this, &Cover::startAgain);
  // Set before the connection starts, because connectToWorld can lead to a login whose answer
  // arrives here.
  KestruneSDK::Instance()->setLoginCallback({this, &Cover::OnSDKLoginSucceed});
  DeviceInfo::Init({this, [this] { run(connectToWorld()); }});
  forgetTownPlace();
  UpdateUICount();
}

// Shows the account's id and the player's name in the game. People who share a device recognise their accounts by this name.
void Cover::tellWhoPlays() {
  if (Singleton::curServerTime() > 99) setText(txtTime, UserVO::openid.empty() ? "" : say("Cover/accountId") + UserVO::openid);
  // SDK::lord belongs to SDK::uid. The comparison keeps the name of one account from appearing
  // while another is logged in.
  const bool isKnown = SDK::uid == UserVO::openid && !SDK::lord.empty();
  btnChange->get<Seal>()->name = isKnown ? SDK::lord : say("Cover/account");
}

// Says why nobody may play, once the launch scene with its dialogs is gone.
void Cover::tellClosed() {
  // The exchange empties the text, so a reason appears once, although both Launch::onClosed and
  // showLogin lead here.
  if (GameVO::status == GameStatus::InWorld && !Launch::closed.empty()) tip()->ViewDialogTop(std::exchange(Launch::closed, {}));
}

void Cover::onDestroy() {
  // Another Cover may have put itself into instance in its onCreate before this one is destroyed;
  // its entry must stay.
  if (instance == Ref<Cover>(this)) instance = nullptr;
}
// Offers the login again when the player comes back, as the SDK's own login screen may be gone.
void Cover::onPause(bool away) {
  if (!away && !KestruneSDK::isLogin && SDKConnector::IsShowSDKLogin) show(bgPressed, true);
}

void Cover::UpdateUICount() {
  const bool ios = device().platform() == "iOS", korean = GlobalData::I()->currentLanguage() == LanguageType::ko;
  show(obj_con_ios, ios);
  show(obj_con_android, !ios);
  // Buttons 0 and 1 are for other languages, those from 2 on for Korean, and button 1 also needs
  // channel 1. With four buttons, English and channel 2, just button 0 is shown; with Korean,
  // buttons 2 and 3 are.
  for (size_t i = 0; i < BtnOpenS.size(); ++i) show(BtnOpenS[i], (i >= 2) == korean && !(i == 1 && GlobalData::I()->channelID() != 1));
  if (BtnOpenS.size() > 1) {  // the golden button is the likely choice: logging in or, without an account, playing as a guest
    const bool isKnown = !SDK::getHistory().empty();
    BtnOpenS[0]->get<Button>()->kind = isKnown ? "gold" : "plain";
    BtnOpenS[1]->get<Button>()->kind = isKnown ? "plain" : "gold";
  }
  const bool facebook = as<int>(OrvelUtil::GetMeta("QRTZ_Config", "ShowFBLogin")) != 0;
  show(obj_faceBook_and, facebook);
  show(obj_faceBook_ios, facebook);
}

// --- connection and login

Routine Cover::connectToWorld() {
  showLoading(0);
  while (!KestruneSDK::inited) co_await frame();
  co_await frame();
  OnClickToConnectWorld();
}

void Cover::OnClickToConnectWorld() {
  // A connection that already stands is used again, and the page goes straight on to the login.
  if (GameVO::status == GameStatus::InWorld) {
    hideLoading();
    return showLogin();
  }
  SocketController::connectWorld({this, [this] {
                                    show(bgPressed, false);
                                    // Must be set before showLogin, because tellClosed, its first
                                    // step, stays silent unless the status is InWorld.
                                    GameVO::status = GameStatus::InWorld;
                                    showLogin();
                                  }});
}

void Cover::showLogin() {
  tellClosed();
  // An SDK that is already logged in needs no second login. Otherwise the loading display stays
  // until OnSDKLoginSucceed hides it.
  if (KestruneSDK::isLogin) return GetServers(SDKConnector::openid, SDKConnector::sessionkey);
  showLoading(.2f);
  KestruneSDK::Instance()->login();
}

void Cover::OnSDKLoginSucceed(const std::string& code, const std::string& uid, const std::string& sessionkey, const std::string& msg) {
  hideLoading();  // the next page must be free for touches
  // An OK without a uid or session key does not count as a login. It falls through to the dialog
  // below, which has no cancel and asks the SDK to log in again.
  if (code == SDKConnector::OK && !uid.empty() && !sessionkey.empty()) return GetServers(uid, sessionkey);
  if (code == SDKConnector::LOGIN_DIALOG) return ShowLoginTip();  // the game shows its own login
  if (code == SDKConnector::LOGIN_WITHOUT_SDK) return logInAsBefore() ? void() : ShowLoginTip();
  const Ref<TipDialogVo> question = make<TipDialogVo>();
  question->content = msg;
  question->isAnswer = question->isHidCancel = true;
  question->onEnter = {this, [] { KestruneSDK::Instance()->login(); }};
  tip()->ViewDialog(question);
}

// Logs the last player in again, unless they had logged out or played on another server.
bool Cover::logInAsBefore() {
  const std::string openid = GamePrefs::secret(GamePrefs::OpenId()), key = GamePrefs::secret(GamePrefs::SessionKey());
  // Both saved values are needed. If GamePrefs::place is set, wasLastHere is not asked.
  if (openid.empty() || key.empty() || (GamePrefs::place.empty() && !GamePrefs::wasLastHere())) return false;
  SDK::resume(openid);
  GetServers(openid, key);
  return true;
}

void Cover::showPanel(const char* name, bool over) {
  UIViewSwitcher::SetState(name, ViewState::Show, {.additional = over, .queued = over});
}
void Cover::hidePanel(const char* name) { UIViewSwitcher::SetState(name, ViewState::Hide); }

void Cover::ShowLoginTip() {
  // tellWhoPlays then blanks the account id at its next tick.
  UserVO::openid.clear();  // nobody is logged in yet
  show(bgPressed, false);
  showPanel("Account.Select");
}

void Cover::OnClickLogin() {
  if (SDKConnector::PT != "hive") return comeAlong(GamePrefs::elsewhere(), {this, [this] { showPanel("Account.Login"); }});
  showLoading(.2f);
  KestruneSDK::Instance()->login(OrvelSDKLoginType::Guest);
}
void Cover::OnClickAndroidFacebook() {
  showLoading(.2f);
  KestruneSDK::Instance()->login(OrvelSDKLoginType::Facebook);
}
void Cover::onClickOpenGoogle() {
  showLoading(.2f);
  KestruneSDK::Instance()->login(OrvelSDKLoginType::Google);
}
void Cover::OnClickBtnIOSAccount(int index) {
  // The index comes from the buttons and selects by position: 0 is Apple, 1 Facebook, 2 Google.
  // Other values are ignored, so the order here must stay in step with the buttons.
  constexpr const char* types[] = {OrvelSDKLoginType::AppleSign, OrvelSDKLoginType::Facebook, OrvelSDKLoginType::Google};
  if (index >= 0 && index < 3) KestruneSDK::Instance()->login(types[index]);
}

void Cover::ChangeAccount() {
  ResetToggle();
  // This platform brings its own view for switching, so the page and the login data stay untouched
  // here.
  if (SDKConnector::PT == "kkk") return KestruneSDK::Instance()->showSwitchView();
  hidePanel("Account.Start");
  // Set again before the logout, so the answer to the next login reaches this page.
  KestruneSDK::Instance()->setLoginCallback({this, &Cover::OnSDKLoginSucceed});
  KestruneSDK::Instance()->logout(false);
  UserVO::openid.clear();
  offerLogin();
}
void Cover::offerLogin() {
  if (SDKConnector::IsShowSDKLogin) show(bgPressed, true);
  else ShowLoginTip();
}

// --- realms

void Cover::GetServers(const std::string& openid, const std::string& sessionkey) {
  Launch::SetGameData(openid, sessionkey);
  Port_PointLog::ToApiPointLog(1050);
  showLoading(.2f);
  const Json channel{{"sdkChannel", SDKConnector::getChannelId()}, {"subSdkChannel", SDKConnector::getSubChannelId()}};
  // If the request fails, offerLogin brings the login choice back instead of leaving the player
  // without a page.
  api("World.servers", channel, {this, &Cover::takeWorld}, {this, &Cover::offerLogin}, true);
}

void Cover::takeWorld(const Json& reply) {
  hideLoading();
  Port_PointLog::ToApiPointLog(1060);
  isWorld = true;
  read(reply["dsessionkey"], UserVO::dsessionkey);
  // The last zone and the accounts must be in place before ViewServers runs, which reads both for
  // its cells.
  UserVO::lastzone = UserVO::zoneid = reply["lastzone"].text();
  accounts.clear();
  // Keyed by the zone's number; if a zone occurs twice, its last entry remains.
  for (const Json& role : reply["accounts"].items()) accounts[as<int>(role["zoneid"])] = role;
  if (reply.has("wInit")) takeBinding(reply["wInit"]);
  GameVO::channelC.clear();
  for (const std::string& id : split(reply["channel"]["sids"].text())) GameVO::channelC[id] = 1;
  takeNotice(reply.has("notice"));
  ViewServers(reply["servers"]);
  show(btnChange, Launch::isShowBtnChange && SDKConnector::CanLogout());
  tellWhoPlays();
  TimerGlobal::restart();
}

void Cover::takeBinding(const Json& wInit) {
  GameVO::JsonWInit = wInit;
  // A bound account starts as Unknown and keeps that if the server sends no bindType.
  GameVO::accountBindType = wInit["bind"] == 1 ? AccountBindType::Unknown : AccountBindType::None;
  if (GameVO::accountBindType != AccountBindType::None) {
    if (wInit.has("bindType")) GameVO::accountBindType = AccountBindType(as<int>(wInit["bindType"]));
    if (wInit.has("bindList"))
      guarded("bindList", [&] {
        // bindList is a text that itself contains JSON, so it is parsed separately. The entries
        // gather in a local list and replace the old one at the end, so a text that fails to parse
        // leaves accountBindInfos unchanged.
        std::vector<AccountBindInfo> all;
        for (const Json& info : Json::parse(wInit["bindList"].text()).items())
          all.push_back({info["type"].text(), info["name"].text(), as<bool>(info["bind"])});
        GameVO::accountBindInfos = std::move(all);
      });
    // Marks the first entry of each type named here as bound. A type that is missing from
    // accountBindInfos is passed over, not added.
    for (const Json& bound : wInit["binds"].items())
      for (AccountBindInfo& info : GameVO::accountBindInfos)
        if (bound["type"] == info.type) {
          info.bind = true;
          break;
        }
  }
  GlobalData::I()->serverCallBackVo.SetData(wInit);
}

static std::string today() {
  const std::time_t now = std::time_t(wallTime());
  const std::tm day = *std::localtime(&now);
  // tm counts years from 1900 and months from 0. The text is compared for equality with the saved
  // one, so changing its form would make the current day look new once.
  return text(day.tm_year + 1900) + "/" + text(day.tm_mon + 1) + "/" + text(day.tm_mday);
}

// Shows the button of the notice board, if the server has notices. The board itself opens in the town after each login, until the
// player ticks "Not again today".
void Cover::takeNotice(bool there) {
  const bool isNew = prefs().get(GamePrefs::NoticeTodayTime()) != today();
  show(btnNote, there);
  show(btnNote->child("News"), isNew);
  if (!there) {
    GameVO::isShowNotes = false;
  } else if (isNew) {
    // On the first visit with notices nothing is saved, so this reads -1 and the board is not
    // asked for. The 0 saved below changes that: another login on the same day finds NoticeShow at
    // 0, and the first login of a later day finds NoticeShowNew at 0.
    if (prefs().get(GamePrefs::NoticeShowNew(), -1) == 0) GameVO::isShowNotes = true;
    prefs().set(GamePrefs::NoticeTodayTime(), today());
    prefs().set(GamePrefs::NoticeShow(), 0);
    prefs().set(GamePrefs::NoticeShowNew(), 0);
  } else if (prefs().get(GamePrefs::NoticeShow(), -1) == 0) {
    GameVO::isShowNotes = true;
  }
}

void Cover::ViewServers(const Json& servers) {
  const std::string last = UserVO::zoneid;
  listServer.clear();
  // Removes the realm of an earlier login, which would otherwise stay chosen if the new list lacks
  // the last zone.
  startServerCell->Clear();
  for (const Json& server : servers.items()) {
    // A realm without an id could not be entered, so it is logged and left out while the rest of
    // the list is still used.
    if (server["id"].text().empty()) {
      logError("World.servers brings no realm: " + server.dump());
      continue;
    }
    // Only a realm that is in the list becomes the preset choice. For an unknown last zone the
    // cell stays empty, and mayEnter refuses until the player picks one.
    if (server["id"] == last) startServerCell->SetData(server);
    listServer.push_back(make<CellServerV2_VO>(server, last, accounts, CellServerV2_VO::OnSelect(this, &Cover::OnSelectServer)));
  }
  show(bgPressed, false);
  if (listServer.empty()) {
    // An empty list ends here without a panel. The retry asks for the servers again with the login
    // data in UserVO.
    const Callback<> again{this, [this] { GetServers(UserVO::openid, UserVO::sessionkey); }};
    return void(tip()->ViewRetry(term("Cover/allClosed"), again, Language::GetCover(94)));
  }
  if (last.empty()) showServers(false);  // the player has to choose first
  else showPanel("Account.Start");
  UpdateUIToggleConfirm();
}

void Cover::showServers(bool over) {
  serverListUI->SetData(listServer);
  show(btnCloseServers, over);  // players without a realm have to choose one
  showPanel("Account.Servers", over);
}
void Cover::OnClickSelectServer() {
  if (!listServer.empty()) showServers(true);
}
// The phone's back key calls this, too.
void Cover::OnClickCloseServers() {
  // The close button's state doubles as the permission to close: showServers(false) hides it, so
  // the back key cannot dismiss a choice that has to be made.
  if (btnCloseServers->activeSelf()) hidePanel("Account.Servers");
}
void Cover::OnSelectServer(const Json& server) {
  ZoneEntry::I()->curServer = server;
  startServerCell->SetData(server);
  hidePanel("Account.Servers");
  showPanel("Account.Start");
}

// Returns whether a realm is chosen and the user agreement accepted. No realm is chosen if that of the last visit no longer exists.
bool Cover::mayEnter(bool tell) const {
  if (startServerCell->data.isNull()) return unmet(tell, term("Cover/noRealm"));
  return toggle_confirm->isOn() || unmet(tell, "Account/agreementFirst");
}
void Cover::OnClickEnterZone() {
  if (mayEnter(true)) OnClickEnterCurrentZone();
}
void Cover::OnClickEnterCurrentZone() {
  // isWorld is set by takeWorld, so nobody enters before the server list has been answered.
  if (isStart || !isWorld) return;
  const Json& server = startServerCell->data;
  // Needed although OnSelectServer does the same: a realm preset by ViewServers goes into the cell
  // without passing through there.
  ZoneEntry::I()->curServer = server;
  ZoneEntry::I()->EnterZone(server["id"].text());
}

// --- other buttons

void Cover::OnClickNotice() { OpenUI("Notice", {.isAdd = true}); }
void Cover::OnClickArtists() { device().open(AssetBundleManager::BaseDownloadingURL + "licences.txt"); }
void Cover::OnClickLanguage() { OpenUI("TipLanguage", {.isAdd = true}); }
void Cover::setUIShow(bool isShow) {
  // The flag becomes an alpha of 0 or 1. Touches are switched along with it, because an invisible
  // canvas would otherwise still catch them.
  UICont->alpha = isShow;
  UICont->interactable = UICont->blocksTouches = isShow;
}
double Cover::straighten() {
  if (!perspective) return 0;
  constexpr double seconds = .5;
  // Switched off first, so it does not work against the two movements back to the original place
  // and rotation. The returned duration tells the caller how long they take; without a perspective
  // it is 0.
  perspective->enable(false);
  move(&perspective->object(), perspective->originalPosition, seconds);
  turn(&perspective->object(), perspective->originalRotation.euler(), seconds);
  return seconds;
}
void Cover::OnPause() { api("OnApp.OnAppPause", {}, {}); }
void Cover::OnClose() { api("OnApp.onAppQuit", {}, {}); }

// The uid is part of the key, so accounts on one device keep separate times. It must be set before
// saving or reading; an account without a saved time reads "0".
static std::string loginTimeKey() { return "LoginTime" + text(UserVO::uid); }
void Cover::LoginTimeSave() { prefs().set(loginTimeKey(), text(Singleton::curServerTime())); }
std::string Cover::LoginTimeGet() { return prefs().get(loginTimeKey(), "0"); }
