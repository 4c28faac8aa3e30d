// The main screen's buttons and hints.
#include <algorithm>

#include "data/heroes/PetPort.h"
#include "data/items/DressPort.h"
#include "data/player/UserPort.h"
#include "engine/core/answer.h"
#include "engine/io/prefs.h"
#include "engine/motion/animator.h"
#include "engine/scene/loop.h"
#include "net/api.h"
#include "services/GameVO.h"
#include "services/Language.h"
#include "services/Singleton.h"
#include "shell/MainController.h"
#include "shell/TownMenu.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/effects/small.h"
#include "ui/popups/TipGetNewItem.h"
#include "ui/tips/TipPort.h"
#include "ui/views/Loader.h"
#include "ui/views/UIController.h"

static Ref<User> self() { return port<UserPort>()->GetUser(); }
static const Json nothing = Json::members({});

// --- entries

void MainController::OnClickFloorBtn(const std::string& viewname) {
  if (viewname == "HeroUpgradeMainRole") teachNext("11");
  if (!OpenFunc::IsOpen(viewname, {}, false)) return tip()->ViewSys(say("Open/notYet"));
  ::OpenUI(viewname);
}

void MainController::OnClickChargeBtn() { ::OpenUI(self()->IsFirstCharg() ? "Charge" : "ActivityFirstImpulse"); }
void MainController::OnClickFormation() {
  const Ref<FormationNewOpenVO> vo = make<FormationNewOpenVO>();
  vo->isShowBtn2Tower = true;
  ::OpenUI("FormationNew", {.data = Any(vo)});
}
void MainController::OnClickOpenActivitYY(int openType) {
  const Ref<ActivitYYOpenData> hub = make<ActivitYYOpenData>();
  hub->activityOpenType = openType;
  ::OpenUI("ActivityYY", {.data = Any(hub)});
}
void MainController::OnClikShowRankCharge(bool isCharge) {
  ::OpenUI("ActivityRankRecharge", {.parent = container(Layer::FrontTop), .data = isCharge});
}
void MainController::OnClickLieZhuan() { ::OpenUI("LieZhuan", {.parent = container(Layer::Middle), .isAdd = true}); }

void MainController::OnClickOpenActivityCrazyNew() {
  if (!OpenFunc::IsOpen(BtnFuncCellType::q七日狂欢) || !port<Port_TipModule>()->IsModuleOpen("plan_1")) return;
  const Ref<ActivityCarzyCtrl_VO> vo = make<ActivityCarzyCtrl_VO>();
  vo->isBigSeven = true;
  ::OpenUI("ActivityCrazy_new", {.data = Any(vo)});
}

void MainController::OnClickOpenSign(bool) {
  const Ref<Base_openFunc> row = OpenFunc::OpenDB(BtnFuncCellType::d登录礼包);
  // A missing row, too low a level or a closed module ends the tap without a message.
  if (!row || self()->lv < row->lv || !port<Port_TipModule>()->IsModuleOpen("sign")) return;
  ::OpenUI("SignSevenDay", {.parent = container(Layer::Front), .data = Any(make<SignSevenDataOpenVo>())});
}

void MainController::OnClickOpenHandBuy() {
  api(this, "RechargePack.open", nothing, [](const Json& reply) {
    // A reply with this member carries a text to show instead of the page.
    if (reply.has("rechargeGiftLvResult")) tip()->ViewSys(reply["rechargeGiftLvResult"].text());
    else ::OpenUI("HandBuy", {.parent = container(Layer::FrontTop)});
  });
}

void MainController::OnClickOpenTreasure() { treasure(false); }
// Asks the feature first with what it knows already. Only if that gives none does it fetch the
// plans from the server and let the feature judge the reply; if the answer is none again, the
// player reads that it isn't open yet.
void MainController::treasure(bool asked) {
  const auto show = [](TreasureEvent event) {
    if (event == TreasureEvent::open) ::OpenUI("ActivityPanelTreasure");
    else tip()->ViewSys(say(event == TreasureEvent::over ? "Games/allOffered" : "Open/notYet"));
  };
  if (const TreasureEvent event = treasureEvent({}); event != TreasureEvent::none || asked) return show(event);
  // show is copied into the callback, as the reply comes after this method has returned.
  api(this, "Plan.open", nothing, [show](const Json& reply) { show(treasureEvent(reply["list"])); });
}

void MainController::onClickCopy() {
  // The start value -1 lets the first tap through at any time. After a tap at 10.0, one at 10.3 is
  // ignored and doesn't extend the pause; one at 10.5 counts.
  if (copyTime >= 0 && loop.realTime - copyTime < .5) return;
  copyTime = loop.realTime;
  weakNext("MainCopy");
  static int begunFor = 0;  // id of the player who has seen the chapter's animation: it isn't repeated after a defeat
  // The id is noted last, only if the first stage is being taught and there is an animation to
  // play. For player 42, exchange first gives 0, so the animation plays; on the next tap it gives
  // 42, and the map opens directly.
  if (!teachAtFirstStage() || !animXuZhangRes || std::exchange(begunFor, UserVO::uid) == UserVO::uid) return void(::OpenUI(""));
  animXuzhangObj = instantiate(animXuZhangRes, &object());
  animXuzhangObj->setActive(true);
  if (const auto events = animXuzhangObj->getBelow<AnimEventCommon>()) events->actionType = {this, &MainController::XuZhangCB};
  if (const auto animator = animXuzhangObj->getBelow<Animator>()) animator->Play("章节动画");
}
// Events inside the animation call this, so their order is set there and not here. An unknown name
// does nothing. At "end" the member is emptied along with the object, so that it doesn't keep a
// destroyed one.
void MainController::XuZhangCB(const std::string& type) {
  if (type == "open") ::OpenUI("");
  else if (type == "removeCamera") destroy(animXuzhangObj ? animXuzhangObj->child("Camera") : nullptr);
  else if (type == "play") teachNext("-1");
  else if (type == "end") destroy(std::exchange(animXuzhangObj, nullptr));
}

void MainController::OnClickMainMission(const Ref<SceneObject>& btn) {
  // currTime holds whole seconds. After a tap in second 100, others are ignored until 101, even if
  // that is only a moment later.
  if (Singleton::curServerTime() - currTime < 1) return;
  currTime = Singleton::curServerTime();
  if (!weakIgnoresMissionTap()) weakNext("MainToMission");
  teachNext("MissionGoTo");
  goToMission();
  // Without a button, or when the hint leads to no function (-1), nothing is said.
  if (btn && weakFunction() != -1 && !OpenFunc::IsOpen(weakFunction())) tip()->ViewSys(say("Open/notYet"));
}

void MainController::OnClickActivBtn() {
  if (!activBtnList) return;
  showActivBtn(!activBtnList->activeSelf());
  if (menu && menu->pages) menu->pages->set(0);
  const Ref<SceneObject> side = activBtnList->parent();
  side->setIndex(int(side->parent()->children().size()) - 1);  // above everything that features have added
  static Ref<MainController> askedBy;                          // the main screen that has asked for the treasure's plans: it asks only once
  // askedBy is tested last, so it is set only when a request really goes out. The reply is just
  // handed to the feature; no page opens here.
  if (activBtnList->activeSelf() && treasureEvent({}) == TreasureEvent::none && std::exchange(askedBy, this) != this)
    api(this, "Plan.open", nothing, [](const Json& reply) { treasureEvent(reply["list"]); });
}
bool MainController::hideActivBtn() {
  // Read first, because the next call closes the panel and the result must tell whether it was
  // open.
  const bool there = activBtnList && activBtnList->activeSelf();
  showActivBtn(false);
  return there;
}
void MainController::showActivBtn(bool isShow) {
  show(activBtnList, isShow);
  show(TipGetNewItem::instance, !isShow);  // the panel would cover half of that card
}
void MainController::OnClickBackCity() { loadMainScene(); }
void MainController::onClickCity() {
  const auto leave = [] {
    if (curScene == CITY) ::CloseUI("");
  };
  // With unsaved clothes, the player leaves only when saveClothes runs the callback.
  if (!clothesChanged()) return leave();
  CloseUIToView("DressUp", true, true, false);
  saveClothes({this, leave});
}
void MainController::InitFreeBox() {
  api(this, "BoxFree.init", nothing, [] {});
}

// --- hints, which begin after the login's last popup or the tutorial

void MainController::StartDelayShowWeekTip() {
  // The first call on a main screen waits .3 seconds. Later ones act at once if the main menu is
  // visible; otherwise they set isNewWeakTip, and WeakTipEnabled() makes up for the hint once.
  if (std::exchange(isWeakTipAwake, false)) after(.3, &MainController::delayWeaktip);
  else if (m_mainMenu && m_mainMenu->active()) delayWeaktip();
  else isNewWeakTip = true;
}
void MainController::WeakTipEnabled() {
  if (std::exchange(isNewWeakTip, false)) delayWeaktip();
}

void MainController::delayWeaktip() {
  // An announcement takes the place of the hint. While lv differs from oldLv, the saved
  // announcements aren't even looked at, since HasCopyOpenFuncTip() empties their list when it
  // reads it.
  if (!self() || (self()->lv == self()->oldLv && HasCopyOpenFuncTip()) || CopyNextOpenFuncTip()) return;
  // Unless the present step lasts, the main mission's hint is tried first, then the interrupted
  // step. Only if there is neither is the hint reset and begun anew from "Main".
  if (!weakLasts()) {
    if (weakMission() || weakShows()) return;
    weakReset();
  }
  weakNext("Main");
}

static bool announce(const List<Base_openFunc>& rows, bool isHerald) {
  // False tells delayWeaktip() that nothing was shown, so that the hint can go on.
  if (rows.empty()) return false;
  const Ref<TipOpenFuncVO> vo = make<TipOpenFuncVO>();
  vo->list = rows;
  vo->isHerald = isHerald;
  tip()->ViewOpenFunc(Any(vo));
  return true;
}

bool MainController::HasCopyOpenFuncTip() {
  const std::string ids = prefs().get(OpenFunc::announcementKey());
  if (ids.empty()) return false;
  List<Base_openFunc> rows;
  for (const int id : listOf<int>(ids))
    if (const Ref<Base_openFunc> row = OpenFunc::GetBaseListTypeID(id)) rows.add(row);
  // Emptied before the announcement, so that it is made only once. Ids without a row are dropped
  // with the rest.
  prefs().set(OpenFunc::announcementKey(), "");
  return announce(rows, false);
}

// Before some stages, announces a function that opens soon: once on this device, and only if its level is near.
bool MainController::CopyNextOpenFuncTip() {
  constexpr int nearLevels = 2;
  struct Herald {
    int stage, type;
  };
  for (const auto [stage, type] : {Herald{4, 1050}, {7, 201}, {12, 1102}}) {
    if (lastStage() != stage) continue;
    const Ref<Base_openFunc> row = OpenFunc::GetBaseListTypeID(type);
    // The player's id keeps accounts on one device apart: stage 4 and id 42 give
    // "WeakTipCopyIDS4next42".
    const std::string key = "WeakTipCopyIDS" + text(stage) + "next" + text(self()->uid);
    // The default, stage - 1, is 3, 6 or 11 here and so never -1: a missing key means not
    // announced yet. At level 10, a function of level 12 passes; one of level 13 is refused
    // without marking the key, so it can still be announced later.
    if (prefs().get(key, stage - 1) == -1 || (row && row->lv > self()->lv + nearLevels)) return false;
    // Marked even if the function is open already. The list then stays empty, nothing is shown,
    // and this stage isn't tried again.
    prefs().set(key, -1);
    List<Base_openFunc> rows;
    if (row && !OpenFunc::IsOpen(type)) rows.add(row);
    return announce(rows, true);
  }
  return false;
}

// --- clothes that expire

std::string MainController::FashionIsOutOfDate() {
  std::string names;
  const Ref<User_pet> role = port<UserPort>()->Role();
  for (const Ref<User_dress> dress : port<DressPort>()->GetUserDresses()) {
    const Ref<Base_dress> row = dress->BaseDress();
    // Skips clothes that don't expire (-1), that the player hasn't gained, or that are for the
    // other sex than the role's.
    if (!row || row->expirydays == -1 || !dress->isgain || !role || !role->BasePet() || row->sex != role->BasePet()->sex) continue;
    // A day has 86400 seconds, so exactly one day left isn't listed yet, but 86399 is. Clothes
    // whose time is past give a negative number and are listed too.
    if (dress->validtime - Singleton::curServerTime() <= 86399) names += row->name + "  ";
  }
  return names;
}

void MainController::DelayFashionEquip() {
  // DressPort calls this at every change; without the cancel, a second timer would run beside the
  // first.
  cancel(&MainController::FashionEquipIsOutOfDate);
  every(5, &MainController::FashionEquipIsOutOfDate, 0);
}
void MainController::FashionEquipIsOutOfDate() {
  // Follows one dress only, the first worn one with a time limit; a validtime of -1 means no
  // limit.
  Ref<User_dress> worn;
  for (const Ref<User_dress> dress : port<DressPort>()->GetUserDresses())
    if (!worn && dress->isequip && dress->validtime != -1) worn = dress;
  // With nothing to watch, the timer ends itself. The next change in DressPort starts it again
  // through DelayFashionEquip().
  if (!worn) return cancel(&MainController::FashionEquipIsOutOfDate);
  if (Singleton::curServerTime() < worn->validtime) return;
  api(this, "Dress.drop", {{"did", worn->id}}, [] {
    tip()->ViewSys(say("Dress/hireOver"));
    const Ref<PetPort> heroes = port<PetPort>();
    // The key word must be set before UpdateRolePet() and is cleared right after it, so that it
    // applies to this update alone.
    heroes->AddKeyWord("dress", 1);
    heroes->UpdateRolePet();
    heroes->KeyWordClear();
  });
}

bool MainController::DressTip() {
  const Ref<User_dress_discount> offer = port<DressPort>()->IsShowDressDiscount() ? port<DressPort>()->user_Dress_Discount : nullptr;
  const Ref<Base_dress_discount> row = offer ? DressPort::GetBaseDressDiscount.find(offer->discount) : nullptr;
  if (!row) return false;
  const std::vector<std::string> awards = split(row->showaward);
  // Looks at the first two awards at most; min() keeps the range inside a shorter list. From an
  // award such as "3_1205:1" it takes "1205:1" and then 1205 as the dress id. An award without "_"
  // doesn't count as owned.
  return std::none_of(awards.begin(), awards.begin() + long(std::min<size_t>(2, awards.size())), [](const std::string& award) {
    const std::vector<std::string> parts = splitAll(award, "_");
    return parts.size() > 1 && port<DressPort>()->IsContainDressId(as<int>(Json(split(parts[1], ':')[0])));
  });
}

// --- entries that come and go

void MainController::LimitGiftValueChanged() { show(obj_limitgift_btn, limitedGifts() > 0); }
void MainController::UpdateTipUI() { show(obj_canDress, redV2()->IsTipRed("equipDress", nullptr)); }
void MainController::OnModuleDataChange(const TipModules& modules) {
  if (menu) menu->SetCurStatus(modules);
}

void MainController::GuildHandleEvent(const std::string& viewName, const Any& data) {
  // The name and data are copied, since the page opens half a second after this call. "GuildList"
  // is opened without the data that came along.
  after(.5, [viewName, data] { ::OpenUI(viewName, {.data = viewName == "GuildList" ? Any() : data}); });
}

// Lets other code start the hints without holding the main screen; if there is none, nothing
// happens.
static const Answer answersHints{
    startWeekTip,
    [] {
      if (MainController::instance) MainController::instance->StartDelayShowWeekTip();
    },
};
