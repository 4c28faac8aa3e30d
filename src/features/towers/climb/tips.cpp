// The climbing tower's popups: its rules, its milestones, and the box of the ranking.
#include "features/towers/climb/tips.h"

#include "data/general.h"
#include "features/towers/climb/Port_Tower.h"
#include "services/Language.h"
#include "services/Singleton.h"
#include "ui/blocks.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"

namespace {

class TipTowerInfo : public UIViewController<TipTowerInfoVo> {
 public:
  Ref<Text> infoList;
  Ref<TableView> awardList;
  Ref<Button> btnAward;

  void UpdateUI() override {
    setText(infoList, Data()->ruleS);
    show(btnAward, Data()->isShowBtnAward);
    showList<AwardListCell>(awardList, Data()->listAward);
  }
  void OnClickAward() {
    CloseUI("TipTowerInfo");
    OpenUI("TipTowerUnLock", {.parent = container(Layer::Front)});
  }
};

// A list of the floors with a milestone prize, each marked as taken or still open. It only shows
// them; nothing can be claimed here.
class TipTowerUnLock : public UIViewController<> {
 public:
  Ref<TableView> tbView;
  void renew() override;
};

// Shows a closed chest. The first tap opens it.
class TipTowerOpenBox : public UIViewController<> {
 public:
  Ref<SceneObject> chest;
  Ref<CellItemList> boxCell;
  Ref<Button> btnOpen;
  Ref<Text> txt_btnOpen;

  void OnBeforeShow() override;
  // One button with two uses: the first press opens the chest, the next one leaves.
  void OnClickOpenAll() { isClose ? hide() : turnOver(); }
  void OnClickClose();

 private:
  void turnOver();
  void hide() { CloseUI("TipTowerOpenBox"); }
  std::string awards;
  // True once the chest has been opened, which means that the next press closes the popup.
  bool isClose = false;
};

}  // namespace

DESCRIBE("zelq.ui.tip.TipTowerInfoVo", TipTowerInfoVo, void, ruleS, isShowBtnAward);
DESCRIBE("zelq.ui.tip.TipTowerInfo", TipTowerInfo, UIViewController<TipTowerInfoVo>, infoList, awardList, btnAward, OnClickAward);
DESCRIBE("TowerUI.TipTowerUnLock", TipTowerUnLock, ViewController, tbView);
DESCRIBE("TowerUI.TipTowerOpenBox", TipTowerOpenBox, ViewController, chest, boxCell, btnOpen, txt_btnOpen, OnClickOpenAll, OnClickClose);

void openTowerInfo(int explanation, const Ref<TipTowerInfoVo>& info) {
  static const Table<Base_explain> explanations{"base_explain"};
  // Writes the rules into the caller's object before the popup gets it. If there is no such row,
  // ruleS keeps what the caller put there.
  if (const Ref<Base_explain> rules = explanations.first("eid=?", {explanation})) info->ruleS = rules->content;
  OpenUI("TipTowerInfo", {.parent = container(Layer::Front), .data = Any(info)});
}

bool TimedRefresh::isDue(int serverTime, int grace) {
  const int64_t now = Singleton::curServerTime();
  // With a serverTime of 1000 and a grace of 5 the answer is no up to 1004 and yes at 1005. That
  // yes is remembered, so the next can come at 1065 at the earliest, even if serverTime hasn't
  // moved. An unknown time, -1, is never due.
  if (serverTime == -1 || now < serverTime + grace || now - _toJavaTime < 60) return false;
  _toJavaTime = now;
  return true;
}

void TipTowerUnLock::renew() {
  const Ref<User_copyActTower> reached = port<Port_Tower>()->getCurrLayer();
  // The highest record may be a floor that is still being fought for. If floor 8 isn't passed, 7
  // counts as the last one done; without a record it is 0.
  const int passed = !reached ? 0 : reached->isPass ? reached->layer : reached->layer - 1;
  std::vector<Goal> milestones;
  for (const Ref<Base_copyActivityTower> row : Base_copyActivityTower::table.all()) {
    // Both columns become one list of prizes. A floor where both are blank has no milestone and is
    // left out.
    const std::string prizes = join(split(row->openRide + "," + row->intervalAward));
    if (prizes.empty()) continue;
    milestones.push_back({.title = say("Tower/floor", row->layer),
                          .detail = row->openRide.empty() ? "" : say("Tower/opensMount"),
                          .prizes = prizes,
                          .state = row->layer <= passed ? Goal::taken : Goal::open});
  }
  showGoals(tbView, milestones, false);
}

// Puts the popup back to a closed chest each time, since isClose and the cells may still be as the
// last box left them. The prizes are stored in awards but not shown yet.
void TipTowerOpenBox::OnBeforeShow() {
  take(GetPinelineData(), awards);
  isClose = false;
  show(chest, true);
  boxCell->setData("");
  setText(txt_btnOpen, say("Tower/openBox"));
}

void TipTowerOpenBox::turnOver() {
  isClose = true;
  show(chest, false);
  boxCell->setData(awards);
  setText(txt_btnOpen, say("Tower/takeBox"));
  playKeySound("AwardCell");
}

// Leaving with the chest still closed opens it first and hides the popup after 1.5 seconds, so
// that the player sees what was won. A second press in that time hides it at once.
void TipTowerOpenBox::OnClickClose() {
  if (isClose) return hide();
  turnOver();
  after(1.5, &TipTowerOpenBox::hide);
}
