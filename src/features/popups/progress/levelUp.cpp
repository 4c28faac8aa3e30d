// Popups for a new level, and for each function that it opens.
#include "data/player/UserPort.h"
#include "engine/io/localisation.h"
#include "engine/motion/tween.h"
#include "engine/scene/loop.h"
#include "features/sign/givingWay.h"
#include "features/stages/trials/hub.h"
#include "features/town/hud/entries.h"
#include "framework/PortLine.h"
#include "shell/MainController.h"
#include "shell/TownMenu.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/blocks.h"
#include "ui/popups/functions.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"
#include "ui/tips/chain.h"
#include "ui/views/UIController.h"
#include "ui/views/openings.h"

namespace popups {
namespace {

constexpr double unskippable = 1;  // seconds in which taps are ignored: they were meant for something else

class OpenFuncLvUpCellV2 : public Component {
 public:
  Ref<Cell> icon;
  Ref<Text> txtName, txtCondition;
  void setData(const Base_openFunc& data, bool isNowOpen);
};

// Type 1 goes by level alone, even if `mid` is set. Type 0 with a `mid` gives an empty text, as
// does a mission without words. A level below 1 isn't worth naming, so that is empty too.
std::string conditionInShort(const Base_openFunc& row) {
  if (row.openType == 1 || row.mid == 0) return row.lv < 1 ? "" : say("Open/atLevel", row.lv);
  if (row.openType == 4) return stageOpenTip(row.mid, false);
  const std::string mission = missionOpening(row);
  return mission.empty() || row.openType == 0 ? "" : say(row.openType == 3 ? "Open/missionFirst" : "Open/takeMissionFirst", mission);
}

void OpenFuncLvUpCellV2::setData(const Base_openFunc& data, bool isNowOpen) {
  showFunction(icon, data, isNowOpen);
  setText(txtName, data.name2);
  setText(txtCondition, isNowOpen ? say("Open/openNow") : conditionInShort(data));
  txtCondition->look.colour = isNowOpen ? theme::good : theme::ash;
  sparkle(icon, isNowOpen);
}

// The awards of new levels, until the popup shows them.
class LevelGifts : public Port {
 public:
  // UpdateUI of Tip_TeamLvUp empties this as it reads it, so an award isn't shown again by the
  // next popup.
  std::string levelGifts;
};

// Can be filled more than once while it is open, so its lists and awards grow with each UpdateUI.
// On closing, `list` goes to announceFunctions. If that takes over, the later popup continues the
// chain and the queue; otherwise this one does so itself.
class Tip_TeamLvUp : public UIViewController<Tip_TeamLvUpVO> {
 public:
  Ref<Text> txtOldLv, txtNewLv;
  Ref<OpenFuncLvUpCellV2> funcCell;
  Ref<SceneObject> giftBox, gifts;

  void onCreate() override;
  void UpdateUI() override;
  void OnClose();
  void onDestroy() override;

 private:
  List<Base_openFunc> list, opened;  // list: those that TipOpenFunc presents next, one by one
  std::string brought;
  double shownAt = 0;
  bool closed = false, handedOn = false;
};

void Tip_TeamLvUp::onCreate() {
  UIViewController::onCreate();
  holdBack(*this);
  // Paired with comeBack() in onDestroy, so the sign returns however the popup ends.
  sign::giveWay();
}

void Tip_TeamLvUp::UpdateUI() {
  constexpr size_t places = 3;
  for (const Ref<Base_openFunc> row : functionsOpened(Data()->oldLv, Data()->mid))
    list.add(row), opened.add(row);  // another level-up adds to the lists
  // These appear in the cells as open but aren't added to `list`, so they get no popup of their
  // own.
  for (const Ref<Base_openFunc> row : functionsOpenedQuietly(Data()->oldLv)) opened.add(row);
  setText(txtOldLv, say("Popups/levelBefore") + text(Data()->oldLv));
  setText(txtNewLv, text(loadedPlayer()->lv));
  // Opened functions come first and coming ones fill the rest. With one opened, three more are
  // added and the cut to three leaves one open and two ahead; with five opened, the first three
  // are shown.
  List<Base_openFunc> shown = opened;
  for (const Ref<Base_openFunc> row : functionsNext(places)) shown.add(row);
  shown.all.resize(std::min(shown.size(), places));
  showCopies(funcCell, shown, [this](OpenFuncLvUpCellV2& cell, const Ref<Base_openFunc>& row, int index) {
    // The opened ones lead the list, so the index alone tells whether a function is open.
    cell.setData(*row, size_t(index) < opened.size());
    popIn(&cell, .3 + .12 * index);
  });
  popIn(txtNewLv, .1);
  // The port is emptied, while `brought` keeps what was shown before: "a" followed by "b" gives
  // "a,b" after a second level-up.
  if (const std::string more = std::exchange(port<LevelGifts>()->levelGifts, ""); !more.empty())
    brought += (brought.empty() ? "" : ",") + more;
  show(giftBox, !showAwards(gifts, brought).empty());
  playKeySound("MissionOK");
  tip()->ViewUnblock();
  shownAt = loop.realTime;
}

void Tip_TeamLvUp::OnClose() {
  // The time is checked first, so a tap that comes too early doesn't set `closed` and block the
  // real one. After that the exchange lets a single tap through.
  if (loop.realTime - shownAt < unskippable || std::exchange(closed, true)) return;
  view->Close();
  handedOn = announceFunctions(list);
  if (!handedOn) LevelUpChain::finish("TipTeamLvUp");
}

void Tip_TeamLvUp::onDestroy() {
  sign::comeBack();
  // If the functions were handed on, the queue must wait: TipOpenFunc runs it when it is
  // destroyed. tip() may already be gone by then.
  if (tip() && !handedOn) tip()->RunQueueCB();
}

// Says where to find a function without its own button in the town: "Under Trials", or one step deeper "Under Heroes, Leader".
std::string wayTo(const Base_openFunc& row) {
  // `entry` is the button that leads to the function, `own` the menu row of the function itself.
  // If there is no entry, or the entry is the function's own button, nothing needs saying.
  const Ref<Base_menu> entry = TownMenu::rows.first([&](const Base_menu& each) { return each.key == row.tweenTo; });
  const Ref<Base_menu> own = TownMenu::rows.first([&](const Base_menu& each) { return each.func == row.typeID; });
  if (!entry || entry->func == row.typeID) return "";
  std::string further;
  if (const Ref<Base_openFunc> page = OpenFunc::GetBaseListTypeID(row.within)) further = page->name2;
  else if (entry->key == "Events" && own) further = term("Town/" + own->place);  // a tab of the events page
  return further.empty() ? say("Open/under", entry->title()) : say("Open/underBoth", entry->title(), further);
}

constexpr double flight = .8;

// Lets the function's picture fly to its button in the town. False: there is no such button in sight.
bool flyToItsPlace(const Base_openFunc& row, const Ref<Cell>& from) {
  constexpr double rest = .2;
  const Ref<MainController> main = MainController::instance;
  const Vec2 begin = from->at.middle(),
             end = main && main->m_mainMenu && main->m_mainMenu->active() ? town::MainPoints::getPoint(row) : Vec2();
  // Without a button the end stays at 0. This returns before anything is built, so there is
  // nothing to clean up.
  if (end.x <= 0) return false;
  const Ref<Box> flying = put<Box>(*UIController::canvas("CanvasAlert")->box, "opened");  // looks like a button of the town
  // The pivot is the middle, so `left` and `top` move the centre of the picture and the shrinking
  // doesn't shift it.
  hang(flying, hangAt(0, 0, begin.x, begin.y), 88, 98)->wish.hang.pivot = {.5f, .5f};
  const Ref<Ground> seal = put<Ground>(*flying, "seal");
  seal->kit = "seal";
  hang(seal, hangAt(.5f, 0), 72, 72);
  const Ref<Symbol> sign = put<Symbol>(*seal, "sign");
  sign->symbol = symbolOfFunction(row);
  hang(sign, hangAt(.5f, .5f), 42, 42);
  // The picture starts at double size and lands at its normal one: halfway along the path the
  // scale is 1.5.
  const auto fly = [flying, begin, end](float part) {
    const Vec2 at = begin + (end - begin) * part;
    const float scale = mix(2.f, 1.f, part);
    flying->wish.hang.left = at.x;
    flying->wish.hang.top = at.y;
    flying->object().local.scale = {scale, scale, 1};
  };
  // The tweens belong to the flying box, which hangs on the alert canvas, so they go on after the
  // popup has closed or shown its next function.
  tween(flight, {flying.get(), fly}, {.ease = EaseType::easeInOutCubic, .unscaled = true})->onComplete.add(flying.get(), [flying] {
    burst(flying);
  });
  // The fade starts at .8 + .2 = 1 second and ends at 1.3, and then the box removes itself.
  tween(Ref<Component>(flying), "alpha", 0, .3, {.delay = flight + rest, .unscaled = true})->onComplete.add(flying.get(), [flying] {
    destroy(Ref<SceneObject>(&flying->object()));
  });
  return true;
}

class TipOpenFunc : public UIViewController<TipOpenFuncVO> {
 public:
  Ref<Text> txtTitle, txtName, txtInfo, txtCondition;
  Ref<Cell> icon;

  void onCreate() override;
  void UpdateUI() override;
  void OnClickClose();
  void onDestroy() override;

 private:
  void showBtn();
  void finish();
  Ref<Base_openFunc> shown;
  double readyAt = 0;
  bool finished = false;
};

void TipOpenFunc::onCreate() {
  UIViewController::onCreate();
  holdBack(*this);
  sign::giveWay();
}

void TipOpenFunc::UpdateUI() {
  setText(txtTitle, say(Data()->isHerald || !Data()->isOpen ? "Open/comingSoon" : "Open/nowOpen"));
  // showBtn takes list[0] without a check, so an empty list must not reach it.
  if (!Data()->list.empty()) showBtn();
}

void TipOpenFunc::showBtn() {
  // A reference, as the row shown is removed from the shared list. What remains there is still to
  // come, and OnClickClose goes by that.
  TipOpenFuncVO& vo = *Data();
  const Ref<Base_openFunc> row = shown = vo.list[0];
  vo.list.all.erase(vo.list.all.begin());
  // A herald has `isOpen` set but announces something still ahead, so it gets the condition
  // instead of the way, though it keeps the sound and the burst.
  const bool isUnlocked = vo.isOpen && !vo.isHerald;
  showFunction(icon, *row, isUnlocked);
  setText(txtName, row->name2);
  setText(txtInfo, row->info);
  setText(txtCondition, isUnlocked ? wayTo(*row) : conditionInShort(*row));
  if (isUnlocked) story::standNextAt(row->viewName);
  if (!vo.isOpen) return;
  playKeySound("FuncOpen");
  popIn(icon);
  burst(icon);
  // Taps are ignored for half a second after each new function, so that one tap too many doesn't
  // skip it.
  readyAt = loop.realTime + .5;
}

void TipOpenFunc::OnClickClose() {
  // A preview of something not yet open just closes; it neither walks through the list nor
  // finishes the chain.
  if (!Data() || !Data()->isOpen) return view->Close();
  if (loop.realTime < readyAt || finished) return;
  // The flight must start before showBtn, which replaces both `shown` and the icon it starts from.
  const bool flies = shown && !Data()->isHerald && flyToItsPlace(*shown, icon);
  if (!Data()->list.empty()) return showBtn();
  // Set before the wait for the flight, during which more taps may arrive and would finish twice.
  finished = true;
  if (redV2()) redV2()->UpdateAll();
  if (!flies) return finish();
  object().box->alpha = 0;  // hidden at once, but closed after the flight, which the next popup would cover
  // .8 + .5 = 1.3 seconds, which is when the flying picture has faded.
  after(flight + .5, &TipOpenFunc::finish, Clock::real);
}

void TipOpenFunc::finish() {
  view->Close();
  LevelUpChain::finish("TipOpenFunc");
}

void TipOpenFunc::onDestroy() {
  sign::comeBack();
  // The power banner holds back while this is false, so it is set here, where each way of closing
  // passes, and before the queue goes on.
  LevelUpChain::isShowPower = true;
  if (tip()) tip()->RunQueueCB();
}

}  // namespace

DESCRIBE("zelq.ui.tip.OpenFuncLvUpCellV2", OpenFuncLvUpCellV2, void, icon, txtName, txtCondition);
DESCRIBE("zelq.ui.tip.Tip_TeamLvUp", Tip_TeamLvUp, ViewController, txtOldLv, txtNewLv, funcCell, giftBox, gifts, OnClose);
DESCRIBE("LevelGifts", LevelGifts, void, levelGifts);
PORT(LevelGifts, {"levelGifts", "levelGifts"});
DESCRIBE("zelq.ui.tip.TipOpenFunc", TipOpenFunc, ViewController, txtTitle, icon, txtName, txtInfo, txtCondition, OnClickClose);

}  // namespace popups
