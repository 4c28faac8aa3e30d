/*
 * Opens the popups of the interface and decides which of them have to wait. Many methods just fill
 * a data object and pass it to open, which offers it to a view already on the screen through
 * tellOpen and loads a new view only if that fails. Dialogs above every screen wait in _words
 * instead, and showWord, run from loop.onBegin, keeps the first of them visible. Apart from these,
 * a queue holds callbacks to run one at a time, and StartLoginShowTip chooses the next popup after
 * the login each time one has closed.
 */
#include "ui/tips/TipPort.h"

#include <algorithm>

#include "data/ViewSys.h"
#include "data/equipment/EquipPort.h"
#include "data/heroes/User_pet.h"
#include "data/items/DressPort.h"
#include "data/items/ItemPort.h"
#include "data/player/UserPort.h"
#include "engine/core/log.h"
#include "engine/interface/blocks.h"
#include "engine/io/prefs.h"
#include "framework/DataPort.h"
#include "framework/PortLine.h"
#include "net/api.h"
#include "services/Language.h"
#include "services/Singleton.h"
#include "ui/func/Func.h"
#include "ui/popups/buying.h"
#include "ui/tips/TipDialog.h"
#include "ui/tips/TipLevelUp.h"
#include "ui/tips/chain.h"
#include "ui/tips/small.h"
#include "ui/views/UIController.h"
#include "ui/views/UIViewSwitcher.h"

DESCRIBE("TipPort", TipPort, Port, isShowLoginPanel, ViewSys, (ViewDialog, overload<void(const std::string&)>), ViewExplain, ViewTipUp,
         ViewAwardList_BOX, ViewUserInfoCity);
PORT(TipPort);

Question<bool()> sparedAds;
Question<void()> startWeekTip;
Question<ManorGold()> manorGold;
// The default answer opens nothing and goes straight on with the callback, so a chain of popups
// doesn't stop here.
Question<void(const std::string&, Callback<>)> openBoxes([](const std::string&, Callback<> then) { then(); });
Question<void()> forgetShare;
// The list is static and outlives a session, and StartLoginShowTip passes over several popups
// whose names are in it.
static const AtReentry forgetGreetings{[] { TipPort::listShowViewKey.clear(); }};

TipAwardNewVo::TipAwardNewVo() : title(say("Popups/youReceive")) {}
TipAwardInfoVo::TipAwardInfoVo(std::string info) : info(std::move(info)), title(say("Popups/youReceive")) {}
void TipAwardInfoVo::award(const std::string& awards) { award_ = Func::ConverstOrgAward2CommonCellData(awards); }

// --- opening popups

Ref<SceneObject> TipPort::tipCanvasTf() { return UIController::canvas("CanvasFront"); }
Ref<SceneObject> TipPort::tipCanvasTeach() { return isTipDialog() ? UIController::canvas("CanvasDialog") : tipCanvasTf(); }

// The callback gets the view's object either way: at once if the view was there, otherwise after
// loading. The parent matters only for a new view, as one that is already open stays where it is.
void TipPort::open(const char* view, const Any& data, Opening how) {
  if (const Ref<SceneObject> there = tellOpen(view, data)) how.callBack(there);
  else
    UIViewSwitcher::LoadToState(
        view, ViewState::Show,
        {.parent = how.parent ? how.parent : tipCanvasTf(), .data = data, .additional = true, .loaded = how.callBack});
}

// Does the same as TipPort::open, but through OpenUI. True means that a view already open took the
// data.
bool tellOrOpen(const std::string& view, const Opening& how) {
  const Ref<SceneObject> there = tellOpen(view, how.data);
  if (!there) OpenUI(view, how);
  else if (how.callBack) how.callBack(there);
  return bool(there);
}

// Gives new data to an open view and returns its object. Null means that the caller has to open
// the view: there is none, it is inactive, or it is on its way out.
Ref<SceneObject> tellOpen(std::string_view name, const Any& data) {
  const Ref<UIViewManager> manager = UIViewManager::safeInstance();
  const Ref<UIView> view = manager ? UIViewManager::FindPanel(name) : nullptr;
  if (!view || !view->object().active()) return nullptr;
  for (const Ref<UIMovingView>& entry : manager->movingViews)
    // It is closing already: the caller has to open another one.
    if (entry->panel == view && entry->targetState == ViewState::Hide) {
      // Takes the old view out of the manager and renames it, so that a new one can have the name
      // while this one fades.
      CloseDialog(view);
      return nullptr;
    }
  UIViewPipeline::Add(std::string(name), data);
  if (const Ref<ViewController> controller = view->object().get<ViewController>()) controller->OnBeforeShow();
  const Ref<SceneObject> object = &view->object();
  // Moves the view behind its siblings in the list: among 4 children it gets index 3.
  if (object->parent()) object->setIndex(int(object->parent()->children().size()) - 1);
  return object;
}

// --- short texts

void TipPort::ViewSys(const std::string& content, bool isWait) {
  // With isWait, the same text is dropped for 2 s: shown at 10.0, it is ignored at 11.5 and shown
  // again at 12.0. A dropped call doesn't touch _timeSys, so repeating it can't put off the next
  // showing.
  if (isWait && content == _lastContent && loop.realTime - _timeSys < 2) return;
  _timeSys = loop.realTime;
  _lastContent = content;
  open("TipSys", content, {.parent = UIController::canvas("CanvasAlert")});
}
void TipPort::ViewGoodTip(const Ref<GoodTipVO>& vo) { open("TipUp", vo); }
void TipPort::ViewTipUp(const std::string& award) { open("TipUp", award); }
void TipPort::ViewBriefShow(const Ref<TipBriefVO>& vo) { TipBrief::Show(tipCanvasTf(), vo); }
void TipPort::ViewBriefHide() { TipBrief::Hide(); }
void TipPort::ViewBlock() { Tip_Block::Show(tipCanvasTf()); }
void TipPort::ViewUnblock() { Tip_Block::Hide(); }
void TipPort::ViewNoTouchShow() { UIViewNoTouch::OnShow(tipCanvasTeach()); }
void TipPort::ViewNoTouchUnLock() { UIViewNoTouch::OnHide(); }

// --- dialogs

static Ref<TipDialogVo> said(const std::string& content) {
  const Ref<TipDialogVo> vo = make<TipDialogVo>();
  vo->content = content.empty() ? Language::GetCover(164) : content;  // a refusal may have no text
  return vo;
}
static Ref<TipDialogVo> asked(const std::string& content, Callback<> onEnter, Callback<> onCancel) {
  const Ref<TipDialogVo> vo = said(content);
  vo->isAnswer = true;
  vo->onEnter = std::move(onEnter);
  vo->onCancel = std::move(onCancel);
  return vo;
}

// isAnswer stays false, so the dialog has no enter button and serves as a notice.
void TipPort::ViewDialog(const std::string& content) { ViewDialog(said(content)); }
void TipPort::ViewDialog(const Ref<TipDialogVo>& vo, Loaded loaded) {
  open("TipDialog", vo, {.parent = tipCanvasTeach(), .callBack = std::move(loaded)});
}
void TipPort::ViewAnswer(const std::string& content, Callback<> onEnter, Callback<> onCancel, Callback<> onCancelEmpty,
                         const Ref<SceneObject>& cont) {
  const Ref<TipDialogVo> vo = asked(content, std::move(onEnter), std::move(onCancel));
  vo->onCancelEmpty = std::move(onCancelEmpty);
  open("TipDialog", vo, {.parent = cont ? cont : tipCanvasTeach()});
}
void TipPort::ViewAnswerGo(const std::string& content, const std::string& enterBtnName, Callback<> onEnter, Callback<> onCancel,
                           const std::string& cancelBtnName) {
  // Has to be found before the next line moves onCancel away.
  const bool hasTwoWays = onCancel && !cancelBtnName.empty();
  const Ref<TipDialogVo> vo = asked(content, std::move(onEnter), std::move(onCancel));
  vo->enterBtnName = enterBtnName.empty() ? Language::GetCover(94) : enterBtnName;
  vo->cancelBtnName = cancelBtnName;
  // Both buttons do something here, so the back key or a tap beside the dialog mustn't choose
  // either. Without this callback, which does nothing, Dialog::OnClickBack would fall back on
  // onCancel.
  if (hasTwoWays) vo->onCancelEmpty = {forever(), [] {}};
  ViewDialog(vo);
}
void TipPort::ViewAnswerJump(const std::string& content, Callback<> onEnter, const std::string& jumpName, const Any& jumpData,
                             bool isShowMoreBtn, Callback<> evtMore, Callback<> onCancel, const Ref<SceneObject>& cont) {
  const Ref<TipDialogVo> vo = asked(content, std::move(onEnter), std::move(onCancel));
  vo->enterBtnName = say("Popups/go");
  // On enter, TipDialog opens this view first, then closes itself and runs onEnter. An empty name
  // opens nothing.
  vo->openViewName = jumpName;
  vo->openViewData = jumpData;
  vo->isShowMoreBtn = isShowMoreBtn;
  vo->evtShowMoreBtn = std::move(evtMore);
  open("TipDialog", vo, {.parent = cont ? cont : tipCanvasTeach()});
}
void TipPort::ViewAnswerUnless(const std::string& preference, const std::string& content, Callback<> onEnter) {
  // 1 means ask, and is also what a missing preference gives, so the question comes up until the
  // player has ticked the box. After that onEnter runs at once, without a dialog.
  if (prefs().get(preference, 1) != 1) return onEnter();
  const Ref<TipDialogVo> vo = asked(content, std::move(onEnter), {});
  vo->isShowToggle = true;
  // Dialog::OnEnter alone calls this, so a ticked box is forgotten if the player cancels.
  vo->toggleChange = {forever(), [preference](bool enough) { prefs().set(preference, enough ? 0 : 1); }};
  ViewAnswerVO(vo);
}
// Runs none of the dialog's callbacks, as it goes around Dialog::close. CloseDialog ignores a null
// view.
void TipPort::KillViewDialog() { CloseDialog(UIViewManager::FindPanel("TipDialog")); }

void TipPort::ViewSeeAD_VO(const Ref<TipDialogVo>& vo) { open("TipSeeAD", vo, {.parent = tipCanvasTeach()}); }

// --- above every screen

void TipPort::ViewDialogTop(const std::string& content) { ViewDialogTop(said(content)); }

// Ignores a notice without callbacks if the same text is already waiting. A new dialog replaces those that the player can't close.
void TipPort::ViewDialogTop(const Ref<TipDialogVo>& vo) {
  const auto isSame = [&](const Ref<TipDialogVo>& each) { return each->content == vo->content; };
  const auto isActedOn = [](const Ref<TipDialogVo>& each) { return each->onEnter || each->onCancel; };
  if (!isActedOn(vo) && std::ranges::any_of(_words, isSame)) return;
  // A waiting copy of the same text goes only if it has no callbacks; one that has them stays,
  // since its answer still has to reach someone.
  std::erase_if(_words, [&](const Ref<TipDialogVo>& each) { return each->isAlwaysShow || (isSame(each) && !isActedOn(each)); });
  _words.push_back(vo);
  // Shows the only dialog immediately. If others are waiting, or the first was just replaced, the
  // check at loop.onBegin takes care of it.
  if (_words.size() == 1) showWord();
}
// Looks for this very object, not for its text. It is false once the player has answered, and also
// if ViewDialogTop ignored or replaced the dialog.
bool TipPort::isUnread(const Ref<TipDialogVo>& vo) const { return std::ranges::count(_words, vo); }

// Keeps the first waiting dialog on the screen until the player has answered it, even if its view was hidden or destroyed.
void TipPort::showWord() {
  // While the view is loading, a second request would be made for the same dialog.
  if (UIViewLoader::isUnderWay("TipDialogTop") || (_words.empty() && !UIViewManager::safeInstance())) return;
  const Ref<TipDialogVo> first = _words.empty() ? nullptr : _words[0];
  const Ref<UIView> view = UIViewManager::FindPanel("TipDialogTop");
  const Ref<TipDialogVo> told = view ? view->object().get<Dialog>()->Data() : nullptr;
  const bool isPutAway = told && told == first && !view->object().activeSelf();  // it was hidden when the town opened
  // Leaves the view alone if it shows the right dialog or has no data yet. It goes on if there is
  // no view, if the view was put away, or if it shows a dialog that is no longer first.
  if (view && !isPutAway && (!told || told == first)) return;
  // A visible view that shows another dialog is given this one through tellOpen. With nothing left
  // to say, a remaining view is closed.
  if (first) open("TipDialogTop", first, {.parent = UIController::canvas("CanvasAlert")});
  else CloseDialog(view);
}
// The variable exists only so that its initialiser adds the check to the loop at startup. The port
// may not be there yet when the check runs, hence the test of tip().
static const bool showsWords = [] {
  loop.onBegin.add(forever(), [] {  // closed dialogs and their data are gone by then
    if (tip()) tip()->showWord();
  });
  return true;
}();

// Enter is the only way out, as the back key and the cancel button are turned off. With
// isAlwaysShow even enter is hidden, and the dialog stays until it is withdrawn or another top
// dialog replaces it. The result can be passed to isUnread.
Ref<TipDialogVo> TipPort::ViewRetry(const std::string& content, Callback<> then, const std::string& btnName, bool isAlwaysShow) {
  const Ref<TipDialogVo> vo = asked(content, std::move(then), {});
  vo->enterBtnName = btnName.empty() ? Language::GetCover(115) : btnName;
  vo->isClickBackClose = false;
  vo->isHidCancel = true;
  vo->isAlwaysShow = isAlwaysShow;
  ViewDialogTop(vo);
  return vo;
}
void TipPort::ViewSysErr(const std::string& content, Callback<> onCancel) {
  const Ref<TipDialogVo> vo = said(content);
  // With a callback the notice is never dropped as a repetition, so each caller gets its answer.
  vo->onCancel = std::move(onCancel);
  ViewDialogTop(vo);
}

// --- items, equipment and offers

void TipPort::ViewData(const Any& data, Loaded callback, const Ref<SceneObject>& parent) {
  // A cell only wraps what it shows, so the method starts again with its contents.
  if (const auto cell = data.as<CommonCellData>()) return ViewData(cell->originDataGet(), std::move(callback), parent);
  Any shown = data;
  const char* view = "TipItem";
  if (const Ref<Object>& thing = data.object) {
    // TipItem takes objects whose described type name is listed here, besides heroes and the table
    // rows of dresses. A new kind of item has to be added, or it ends in the log. The early
    // returns below never run the callback.
    static constexpr std::string_view told[] = {"User_item",          "base_item",
                                                "base_plan_egg_item", "base_wartower",
                                                "User_wartower",      "base_tower_building_skin",
                                                "base_dress",         "base_dress_chip",
                                                "User_ride_chip",     "Base_RideChip",
                                                "base_ride_chip",     "base_ride",
                                                "base_gem",           "base_equipchip",
                                                "User_equip_chip",    "base_homeland_statue_equip"};
    const Type* type = Type::of(*thing);
    const auto hero = cast<User_pet>(thing);
    const auto row = hero ? hero->BasePet() : cast<Base_pet>(thing);
    if (type && (type->name == "User_equip" || type->name == "base_equip")) view = "EquipInfo";
    else if (row) {
      // A lead hero has no popup.
      if (row->lead) return;
    } else if (const auto dress = cast<User_dress>(thing)) shown = dress->BaseDress();
    else if (const auto pieces = cast<User_dress_pieces>(thing)) shown = pieces->GetDressChip();
    else if (type && type->name == "base_enemy") return;  // an enemy's cell shows everything already
    else if (!type || !std::ranges::count(told, type->name))
      return logError("nothing tells of " + (type ? "a " + std::string(type->name) : "something without a name"));
  } else if (data.json.kind() != Json::string) return logError("nothing tells of " + data.json.dump());
  open(view, shown, {.parent = parent, .callBack = std::move(callback)});
}
void TipPort::ViewItem(const Any& data, Loaded callback) {
  const Type* type = data.object ? Type::of(*data.object) : nullptr;
  // Accepts these exact type names only. Anything else, even a cell or a text that ViewData could
  // show, is ignored without a log entry.
  for (const std::string_view name : {"User_item", "base_item", "base_plan_egg_item", "User_pet", "base_pet"})
    if (type && type->name == name) return ViewData(data, std::move(callback));
}
void TipPort::ShowTipAll(const Any& data) { data.as<Base_equip>() || data.as<User_equip>() ? ViewEquipOrProp(data) : ViewGetOrUse(data); }
void TipPort::ViewGetWayTo(const std::string& award) {
  // An open GetWayTo takes the new award, and the sweep window is closed. If GetWayTo has to be
  // opened, the sweep window is left as it is.
  if (tellOpen("GetWayTo", award)) CloseUI("RaidsV2", true);
  else open("GetWayTo", award);
}
void TipPort::ViewSeeADSubItem(Callback<bool> CB_L_R) {
  // A player who is spared ads sees no popup; the callback gets false at once.
  if (sparedAds()) CB_L_R(false);
  else open("TipADSeeSubItem", given(std::move(CB_L_R)), {.parent = tipCanvasTeach()});
}
void TipPort::ViewBuy(const Any& vo) { open(vo.as<TipBuyVO>() ? "TipBuy" : "TipBuyExchange", vo); }
void TipPort::ViewGoto(const Any& vo) {
  if (!tellOpen("TipGoto", vo)) open("TipGoto", vo, {.parent = UIController::canvas("CanvasMain")});
}
bool TipPort::ViewSysAgreement(Callback<> callBack) {
  open("TipAgreement", given(std::move(callBack)), {.parent = UIController::canvas("CanvasDialog")});
  // Comes back before the player has done anything, so the result says nothing about a choice.
  return true;
}

// --- players

void TipPort::ViewUserInfoCity(const std::string& fid, const Any& guildVo, bool isAdd) {
  // A player's own card isn't opened: with uid 17, the fid "17" ends here. While uid is 0 there is
  // nothing to compare with, and the request is sent.
  if (fid.empty() || (::player().uid && as<int>(Json(fid)) == ::player().uid)) return;
  api(this, "Chat.getPlayersData", {{"fid", fid}, {"_isAdd", isAdd}}, [guildVo, isAdd](const Json& reply) {
    if (!reply.has("player")) return;
    const Ref<TipUserInfoOpenVO> card = make<TipUserInfoOpenVO>();
    card->player = reply["player"];
    card->guildVo = guildVo;
    OpenUI("TipUserInfoV2", {container(Layer::FrontTop), card, isAdd});
  });
}

// --- announcements and awards

void TipPort::ViewTeamLvUp(int oldlv) {
  // Plays only if the town's figure is there; the popup below opens in either case.
  TipLevelUp::Show();
  const Ref<Tip_TeamLvUpVO> vo = make<Tip_TeamLvUpVO>();
  vo->oldLv = oldlv;
  open("TipTeamLvUp", vo, {.parent = container(Layer::FrontTop)});
}
void TipPort::ShowNotePanel(const Any& list, const Ref<SceneObject>& panel) { open("NotePanel", list, {.parent = panel}); }

void TipPort::ViewAwardList(const std::string& award, Loaded loaded, Callback<> closeCB, bool isAdd) {
  const Ref<TipAwardNewVo> vo = make<TipAwardNewVo>();
  vo->award = award;
  vo->CloseCB = std::move(closeCB);
  OpenUI("TipAwardNew", {.parent = container(Layer::Front), .data = vo, .isAdd = isAdd, .callBack = std::move(loaded)});
}
// An award popup that is already open is given the new data, while ViewAwardList goes through
// OpenUI without looking for one.
void TipPort::ViewAwardList_VO(const Ref<TipAwardNewVo>& vo, Loaded loaded, const Ref<SceneObject>& parent) {
  tellOrOpen("TipAwardNew", {.parent = parent ? parent : container(Layer::Front), .data = vo, .callBack = std::move(loaded)});
}
void TipPort::ViewAwardList_BOX(const std::string& award) {
  const bool onlyBoxes = std::ranges::all_of(cellsOf(award), [](const Ref<CommonCellData>& cell) {
    const Ref<Base_item> item = cell->originData.as<Base_item>();
    return item && item->type == 15;
  });
  // The test for an empty award is needed because all_of is true for an empty list. A single cell
  // of another kind sends the whole award to the ordinary list.
  onlyBoxes && !award.empty() ? openBoxes(award, {}) : ViewAwardList(award);
}
void TipPort::ViewAwardListShop(const Any& vo, Loaded loaded) {
  tellOrOpen("TipAwardShop", {.parent = container(Layer::Front), .data = vo, .callBack = std::move(loaded)});
}
void TipPort::AwardInfo(const std::string& award, const std::string& info, const std::string& title, Loaded loaded) {
  const Ref<TipAwardInfoVo> vo = make<TipAwardInfoVo>(info);
  vo->award(award);
  // An empty title keeps the one set by the constructor.
  if (!title.empty()) vo->title = title;
  OpenUI("TipAwardInfo", {.parent = container(Layer::Front), .data = vo, .callBack = std::move(loaded)});
}

void TipPort::MoveGold(const Any& vo, Callback<> over) {
  if (tellOpen("MoveGold", vo)) return;
  open("MoveGold", vo, {.callBack = {this, [over](const Ref<SceneObject>& object) {
                                       // The view starts towards Hide as soon as it has loaded,
                                       // and the callback runs when it has arrived there.
                                       object->get<UIView>()->stateTransform(ViewState::Hide).callAfterEnterState.add(over);
                                     }}});
}

// --- the queue

void TipPort::AddQueueCB(Callback<> then, const std::string& key) {
  _listAction.push_back({key, std::move(then)});
  // Entries with the key "Teach" stay behind all others, and the partition is stable, so the rest
  // keep their order: A, Teach and a new B become A, B, Teach.
  if (key != "Teach") std::ranges::stable_partition(_listAction, [](const TipQueueVO& entry) { return entry.key != "Teach"; });
}
void TipPort::RunQueueCB(bool isFirst) {
  if (_listAction.empty()) return;
  const auto at = isFirst ? _listAction.begin() : _listAction.end() - 1;
  const Callback<> then = at->CB;
  // The entry is copied and removed before it runs, as it may add to the queue or run the next one
  // itself.
  _listAction.erase(at);
  then();
}

// --- popups after the login

const std::vector<std::string> TipPort::listViewArr{"NoticeAct",    "TipTeamLvUp", "TipOpenFunc",         "ActivityYYPanelSignMth",
                                                    "SignSevenDay", "HandBuy",     "ActivityFirstImpulse"};

// A constant initialiser sets this before any constructor runs, so LoginPopup objects in other
// source files can register in any order. The list keeps bare pointers, so those objects have to
// last as long as the program.
static const LoginPopup* loginPopups = nullptr;
LoginPopup::LoginPopup(const char* name, bool (*due)(), void (*open)())
    : name(name), due(due), open(open), next(std::exchange(loginPopups, this)) {}
static const LoginPopup* popupOf(std::string_view name) {
  for (const LoginPopup* each = loginPopups; each; each = each->next)
    if (name == each->name) return each;
  return nullptr;
}

// A popup that nobody has registered is never due.
static bool isDue(std::string_view name) {
  const LoginPopup* popup = popupOf(name);
  return popup && popup->due();
}

// Opens the next popup after the one named destroyName, or begins anew if that is empty. True
// means that a popup came up for the first time since listShowViewKey was emptied, or that the
// monthly card was due. When the list is exhausted, startWeekTip takes over.
bool TipPort::StartLoginShowTip(const std::string& destroyName) {
  const auto over = [] { return startWeekTip(), false; };
  // A name that isn't listed gets the place after the last, 7. So "ManorAward" continues from 8,
  // which ends the chain, while "SignSevenDay" at 4 continues from 5 with HandBuy.
  const auto placeOf = [](std::string_view name) { return std::ranges::find(listViewArr, name) - listViewArr.begin(); };
  const auto from = destroyName.empty() ? 0 : placeOf(destroyName) + 1, end = placeOf("");
  if (from >= end) return over();

  std::string_view chosen;
  const auto mayCome = [&](std::string_view name) { return chosen.empty() && placeOf(name) >= from; };
  if (mayCome("NoticeAct") && isDue("NoticeAct")) chosen = "NoticeAct";
  if (mayCome("TipTeamLvUp") && CheckOldLvUp()) return false;  // the last popup about the level continues this chain
  // Has no place in listViewArr, so it is tried whatever was closed before, and it even displaces
  // a notice chosen above.
  if (isDue("ManorAward")) chosen = "ManorAward";
  // The first one due wins, as mayCome refuses once something is chosen. Unlike the popups above,
  // these come only once until the list is emptied.
  for (const std::string_view name : {"SignSevenDay", "HandBuy", "ActivityFirstImpulse"})
    if (mayCome(name) && !std::ranges::count(listShowViewKey, name) && isDue(name)) chosen = name;
  if (chosen.empty()) return isDue("MonthCard") || over();  // if the monthly card's popup is due, the check has opened it

  const LoginPopup* popup = popupOf(chosen);
  // The popup can't be null: a name is chosen only after isDue has found it. Without a function of
  // its own, it opens the view of the same name.
  popup->open ? popup->open() : void(OpenUI(popup->name));
  if (std::ranges::count(listShowViewKey, chosen)) return false;
  listShowViewKey.emplace_back(chosen);
  return true;
}

// Parts of a period count too: at 60 gold for each 30 of time, a wait of 45 makes 90; with a total
// of 100 and a goldMax of 150, the result is 150. A harvest time ahead of the server's clock makes
// 0, not less. The sum is 64 bits wide, so it can't overflow before it is capped.
int stockOf(const ManorGold& gold) {
  const double waited = double(Singleton::curServerTime() - gold.harvest_time);
  const int64_t made = gold.goldRateTime > 0 ? std::max(toInt(waited / gold.goldRateTime * gold.goldRate), 0) : 0;
  return int(std::min<int64_t>(gold.total + made, gold.goldMax));
}
// stockOf never exceeds goldMax, so this is true only when the store is exactly full and no
// upgrade is under way.
bool TipPort::IsOpenManorAward() {
  const ManorGold gold = manorGold();
  return !gold.upgrading && stockOf(gold) >= gold.goldMax;
}
