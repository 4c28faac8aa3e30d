// Shortens a wait: all of it for rubies, or a part for an advertisement or a ticket. The callbacks in its data do the shortening.
#include "data/player/UserPort.h"
#include "features/ads/Port_AD.h"
#include "services/Singleton.h"
#include "ui/blocks/CostLine.h"
#include "ui/blocks/needs.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"
#include "ui/views/UIViewManager.h"

DESCRIBE("AD_SubCDVO", AD_SubCDVO, void, adMoney, adSubSecond, title, timeCur);

namespace town {
namespace {

class TipADSubCD : public UIViewController<AD_SubCDVO> {
 public:
  Ref<Text> txtTitle, txtTimeCD, txtMoney, txtBtnTime;
  Ref<Button> btnMoney, btnAd;

  void UpdateUI() override {
    // The number of seconds that one ruby buys, taken from the advertisement's parameters if they
    // name it.
    numOneSparSecond = rate("min4spar", Data()->adMoney);
    // Rounds up to whole minutes: 300 seconds give 5, 301 give 6.
    setText(txtBtnTime, say("Manor/minutesLess", (rate("timeSub", Data()->adSubSecond) + 59) / 60));
    setText(txtTitle, Data()->title.empty() ? say("Manor/shortenWait") : Data()->title);
    // needSpar is read when the condition is asked, so the check follows the falling price.
    needs(btnMoney, this, [this](bool tell) { return needSpar > 0 && hasRubies(needSpar, tell); });
    needs(btnAd, this, [this](bool tell) {
      return Data()->timeCur > Singleton::curServerTime() && port<ads::Port_AD>()->mayWatch(cast<ads::ModelADVo>(Data()->dataAD), tell);
    });
    cancelAll();
    UpdateTime();
    every(1, &TipADSubCD::UpdateTime, 1);
  }
  void OnClickMoneySub() {
    Data()->CB_MoneySubAD(Data()->dataAD);
    view->Close();
  }
  void OnClickSeeAD() {
    if (Data()) tip()->ViewSeeADSubItem({this, &TipADSubCD::ShowTipADSee});
  }
  void TimeEnd() {
    Data()->CB_TimeEnd();
    closeChoice();
    view->Close();
  }

 private:
  // A value in the model's ParamJD goes before the one in the popup's data, which serves when
  // there is no model or no readable number.
  int rate(const char* key, int otherwise) const {
    const Ref<ads::ModelADVo> model = cast<ads::ModelADVo>(Data()->dataAD);
    return model ? as<int>(model->ParamJD()[key], otherwise) : otherwise;
  }
  static void closeChoice() {
    if (UIViewManager::HasPanelActiv("TipADSeeSubItem")) CloseUI("TipADSeeSubItem");
  }
  void UpdateTime() {
    const int64_t left = std::max<int64_t>(0, Data()->timeCur - Singleton::curServerTime());
    // Rounds up, so that a started portion costs a whole ruby: with 601 seconds left and 300 per
    // ruby, (601 + 299) / 300 gives 3. The test also prevents a division by zero.
    needSpar = numOneSparSecond > 0 ? (left + numOneSparSecond - 1) / numOneSparSecond : 0;  // 0: not for sale
    setText(txtTimeCD, Func::FormatTimeLeast(left));
    sayPrice(txtMoney, "spar:" + text(needSpar));
    setInteractable(btnMoney, needSpar);
    setInteractable(btnAd, left);
    if (left) return;
    // The choice between advertisement and ticket is a popup of its own and would otherwise stay
    // open over a wait that has ended.
    closeChoice();
    // Must come before the next line, because it would drop the pending TimeEnd as well.
    cancelAll();
    after(1, &TipADSubCD::TimeEnd);  // there is nothing left to shorten
  }
  void ShowTipADSee(bool useTick) {
    // A ticket leaves this popup open, and the callback receives SetUpdateNowTime to report the
    // new end. An advertisement closes it, so nothing is passed to report back.
    if (useTick) return Data()->CB_OnCLickSeeAD(true, {this, &TipADSubCD::SetUpdateNowTime});
    Data()->CB_OnCLickSeeAD(false, {});
    view->Close();
  }
  void SetUpdateNowTime(int64_t end) {
    // With a minute or less to go the popup closes: 60 seconds close it, 61 keep it open with a
    // new price.
    if (end - Singleton::curServerTime() <= 60) return view->Close();
    Data()->timeCur = end;
    UpdateTime();
  }
  int numOneSparSecond = 0;
  int64_t needSpar = -1;
};

DESCRIBE("zelq.ui.tip.TipADSubCD", TipADSubCD, ViewController, txtTitle, txtTimeCD, txtMoney, txtBtnTime, btnMoney, btnAd, OnClickMoneySub,
         OnClickSeeAD, TimeEnd);

}  // namespace
}  // namespace town
