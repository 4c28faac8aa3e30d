// The sweep window: a stage's prizes, the buttons to sweep and reset it, and the results of the fights, row by row.
#include "data/Base_init.h"
#include "data/OpenFunc.h"
#include "data/items/ItemPort.h"
#include "data/player/UserPort.h"
#include "engine/core/answer.h"
#include "features/stages/sweep/RaidsPort.h"
#include "framework/DataPort.h"
#include "ui/popups/neighbours.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"
#include "ui/stages/sweep.h"
#include "ui/tips/chain.h"
#include "ui/top/MainTopBtn.h"
#include "ui/views/EndsWithDay.h"

namespace {

class RaidsCellV2 : public Component {
 public:
  Ref<Text> txtNum;
  Ref<CellItemList> listCell;
  void SetData(int num, const std::string& award) {
    setText(txtNum, say("Stage/fightNumber", num));
    listCell->setData(story::inOrderOfRank(award));
  }
};

class RaidsV2 : public UIViewController<RaidsV2VO> {
 public:
  Ref<TableView> tbView;
  Ref<SceneObject> objGetAward, objJinduPanel;
  Ref<Text> txtGetExp, txtGetGold, txtFightNum, txtAction, txtTick, txtBtnMax, txt_One_item1, txt_Max_item1, txtName;
  Ref<CellItemList> itemListGet;
  Ref<CommonCell> itemCell;
  Ref<Button> btnReset, btnSweepOne, btnSweepMax;

  void onStart() override;
  void onDestroy() override;
  void UpdateUI() override;
  // A renewal can come before the window has its data, and showSweepPanel reads Data() without a
  // check.
  void renew() override {
    if (Data()) showSweepPanel();
  }

  void OnClickSweepOne() { sweep(1); }
  void OnClickSweepMax() { sweep(sweepVO->sweepMax); }
  void OnClickReset();
  void OnClickAction() { leaveFor("TipBuyAction"); }
  void OnClickAddSweep();
  void OnClickClose() { CloseUI("RaidsV2", true); }

 private:
  void showWanted();
  void showSweepPanel();
  void sweep(int times);
  void StarShowAward(std::vector<std::string> awards);
  void ShowAward();
  void endReveal();
  void leaveFor(const std::string& viewName);

  // Made anew by showSweepPanel at each redraw. The button handlers read it without a null check,
  // so the panel must be drawn before they run.
  Ref<CopySweepBtnStatusVO> sweepVO;
  std::vector<std::string> dataList, dataListOld;  // rows that are shown, and rows still to come
  // Once set it stays set: the rows then keep the place of the prize panel through later redraws.
  bool hasRevealed = false;
  int oldLv = loadedPlayer() ? loadedPlayer()->oldLv : 0;  // before this window opened, an earlier sweep may have raised the level
};

class TipResetFight : public UIViewController<TipResetFightVO> {
 public:
  Ref<Text> txtTitle, txtInfo, txtBtnEnter;
  Ref<Button> btnEnter;
  void UpdateUI() override {
    endsWithDay(*this);
    setText(txtInfo, Data()->strInfo);
    setText(txtTitle, Data()->strTitle.empty() ? say("Popups/notice") : Data()->strTitle);
    setText(txtBtnEnter, Data()->enterBtnInfo.empty() ? say("Stage/reset") : Data()->enterBtnInfo);
  }
  // If the rubies do not suffice, the popup stays open and nothing is called. Otherwise the
  // callback runs first and the window closes after it, because the callback is read from this
  // window's own data.
  void OnClickEnter() {
    if (!Data() || !hasRubies(Data()->cost)) return;
    checkCallbackOwner(Data()->EnterCB, Data()->strInfo);
    Data()->EnterCB();
    OnClickClose();
  }
  void OnClickClose() { CloseUI("TipResetFight", true); }
};

}  // namespace

DESCRIBE("zelq.ui.raids.RaidsCellV2", RaidsCellV2, void, txtNum, listCell);
DESCRIBE("zelq.ui.raids.RaidsV2", RaidsV2, UIViewController<RaidsV2VO>, tbView, objGetAward, txtGetExp, txtGetGold, itemListGet,
         objJinduPanel, itemCell, txtName, txtFightNum, txtAction, txtTick, btnReset, btnSweepOne, txt_One_item1, btnSweepMax, txtBtnMax,
         txt_Max_item1, OnClickSweepOne, OnClickSweepMax, OnClickReset, OnClickAction, OnClickAddSweep, OnClickClose);
DESCRIBE("zelq.ui.tip.TipResetFight", TipResetFight, UIViewController<TipResetFightVO>, txtTitle, txtInfo, btnEnter, txtBtnEnter,
         OnClickEnter, OnClickClose);

// The wanted prize is static and outlives the window. It is cleared here and in onDestroy, so that
// sweptFor does not report a prize from an earlier visit.
static const AtReentry forgetsWanted{[] { RaidsV2VO::wanted.clear(); }};
static const Answer tellsWanted{sweptFor, [] { return RaidsV2VO::wanted; }};

// Redraws the ticket count, the costs and the button states when the number of tickets changes
// while the window is open. After a sweep openType is showResults, so this listener no longer
// redraws; StarShowAward does it instead.
void RaidsV2::onStart() {
  port<ItemPort>()->onValueChanged_iid.add(this, [this](int item) {
    if (item == CopySweepBtnStatusVO::ticket && Data() && Data()->openType == RaidsV2VO::toSweep) showSweepPanel();
  });
}

void RaidsV2::onDestroy() {
  UIViewController::onDestroy();
  RaidsV2VO::wanted.clear();
  // Rows still waiting mean that endReveal has not run, so the block set by StarShowAward is still
  // in place. Without this call it would outlast the window.
  if (!dataListOld.empty()) TipPort::ViewUnblock();
  if (loadedPlayer()) CheckOldLvUp();
}

void RaidsV2::UpdateUI() {
  showWanted();
  showSweepPanel();
  // The awards are moved out of the data, so a second UpdateUI, such as the one after a reset,
  // does not play the same results again.
  if (!Data()->awardShowArr.empty()) StarShowAward(std::exchange(Data()->awardShowArr, {}));
}

// The panel with the wanted item is for pieces alone, known by "f_" in the prize's code. For other
// prizes it is hidden and its old contents are left alone.
void RaidsV2::showWanted() {
  const bool isPiece = Data()->awardNeed.find("f_") != std::string::npos;
  show(objJinduPanel, isPiece);
  if (!isPiece) return;
  const auto wanted = make<CommonCellData>(Data()->awardNeed);
  wanted->hideNum = true;
  itemCell->Data(wanted);
  setText(txtName, wanted->name);
}

// Draws everything but the rows and the wanted piece. It builds a new sweepVO first, since the
// counts, the costs and the state of the buttons are read from it.
void RaidsV2::showSweepPanel() {
  setText(txtGetExp, shortNumber(Data()->exp));
  setText(txtGetGold, shortNumber(Data()->gold));
  itemListGet->setData(Data()->award);
  show(objGetAward, !hasRevealed);
  show(tbView, hasRevealed);

  sweepVO = make<CopySweepBtnStatusVO>(Data()->cid, Data()->dataType);
  const std::string ticket = "i_" + text(CopySweepBtnStatusVO::ticket);
  setText(txtFightNum, say("Popups/attempts", format("{0}/{1}", sweepVO->fightNum, sweepVO->fightNumMax)));
  setText(txtAction, format("{0}/{1}", loadedPlayer()->action, port<Base_init>()->actionMax));
  setText(txtTick, text(Func::GetUserHasNum(ticket)));
  // A reset is offered only when the attempts are used up and a reset is left for today.
  show(btnReset, sweepVO->fightNum == 0 && sweepVO->resetNumToday > 0);

  const bool allowed = sweepVO->status == CopySweepBtnStatusVO::allowed;
  // The price of a number of sweeps: provisions for each fight and one ticket per fight. With
  // needAction 6, ten sweeps cost 60 action and 10 tickets. While sweeping is not allowed the
  // price is left blank.
  const auto costOf = [&](int times) {
    return allowed ? Func::MoneyItemToIcon(format("action:{0},{1}:{2}", sweepVO->needAction * times, ticket, times), 28, "", false, "  ")
                   : "";
  };
  setGrey(btnSweepOne, !allowed);
  setGrey(btnSweepMax, !allowed);
  setText(txtBtnMax, say("Stage/sweepTimes", allowed ? sweepVO->sweepMax : 0));
  setText(txt_One_item1, costOf(1));
  setText(txt_Max_item1, costOf(sweepVO->sweepMax));
}

// Sends the sweep, or tells why it is refused. The reply's awards go to StarShowAward; a reply
// without "raidsAwards" changes nothing in the window.
void RaidsV2::sweep(int times) {
  if (sweepVO->status != CopySweepBtnStatusVO::allowed) return sweepVO->TipSys();
  // Noted before the request, because the sweep may raise the level and endReveal needs the level
  // from before it.
  oldLv = loadedPlayer()->lv;
  sweepVO->sweep(times, {this, [this](const Json& reply) {
                           if (!reply.has("raidsAwards")) return;
                           Data()->openType = RaidsV2VO::showResults;
                           StarShowAward(RaidsV2VO::awardsOf(reply));
                         }});
}

// --- showing the results row by row

void RaidsV2::StarShowAward(std::vector<std::string> awards) {
  constexpr double betweenRows = .2;
  hasRevealed = true;
  dataListOld = std::move(awards);
  dataList.clear();
  showSweepPanel();
  TipPort::ViewBlock();
  // An earlier reveal may still be running. Without the cancel, two timers would take rows from
  // the same list.
  cancel(&RaidsV2::ShowAward);
  every(betweenRows, &RaidsV2::ShowAward, 0);
}

// Moves one row per tick from the waiting list to the shown one. With three awards, the ticks show
// one, two and three rows, and the third tick ends the reveal. With no awards the first tick ends
// it at once.
void RaidsV2::ShowAward() {
  if (!dataListOld.empty()) {
    dataList.push_back(dataListOld.front());
    dataListOld.erase(dataListOld.begin());
  }
  showList<RaidsCellV2>(tbView, dataList, [](RaidsCellV2& row, const std::string& award, int index) { row.SetData(index + 1, award); });
  if (!dataList.empty()) tbView->showItem(int(dataList.size()) - 1);
  if (dataListOld.empty()) endReveal();
}

// Goes to the town if a new level has unlocked something, which is announced there.
void RaidsV2::endReveal() {
  cancel(&RaidsV2::ShowAward);
  TipPort::ViewUnblock();
  // The trip to the town is left out during a tutorial, and also when no function was unlocked
  // since oldLv. The window then stays open with its results.
  if (isTeach() || !OpenFunc::CheckOpenFuncLv(oldLv)) return;
  if (MainTopBtn::instance) MainTopBtn::instance->onClickCity();
  OnClickClose();
}

// --- more attempts

void RaidsV2::leaveFor(const std::string& viewName) {
  OnClickClose();
  OpenUI(viewName);
}

// Missing provisions are dealt with first, as a reset would not help there: the player is told,
// and sent to buy action. A missing ticket or no reset left for today ends in a message. Only then
// is the question about the reset asked.
void RaidsV2::OnClickReset() {
  using Status = CopySweepBtnStatusVO;
  if (sweepVO->status == Status::noProvisions) {
    sweepVO->TipSys();
    return OnClickAction();
  }
  if (sweepVO->status == Status::noTicket || sweepVO->resetNumToday <= 0) return sweepVO->TipSys();
  const auto isReset = [this] {
    tip()->ViewSys(say("Stage/attemptsReset"));
    // Draws the panel again with the new number of attempts, which also hides the reset button
    // once attempts are there.
    UpdateUI();
  };
  sweepVO->askToReset("", {this, isReset});
}

// Offers the month card as a way to more sweeps; both answers close this window through leaveFor.
void RaidsV2::OnClickAddSweep() {
  tip()->ViewAnswerGo(say("Stage/askMonthCard"), say("Stage/monthCard"), {this, [this] { leaveFor("MonThCardharge"); }},
                      {this, [this] { leaveFor(""); }}, say("Stage/toStage"));
}
