// A box of hero cards opens: the cards appear one by one, side by side.
#include "data/items/ItemPort.h"
#include "engine/motion/tween.h"
#include "features/popups/cards.h"
#include "net/api.h"
#include "services/Language.h"
#include "services/Singleton.h"
#include "ui/FuncPort.h"
#include "ui/awards/TipAwardNew.h"
#include "ui/blocks.h"
#include "ui/blocks/CountingBar.h"
#include "ui/popups/awards.h"
#include "ui/popups/neighbours.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"
#include "ui/tips/chain.h"

namespace popups {
namespace {

class TipAwardShopCell : public UIDataController<TipAwardShopCellVo> {
 public:
  Ref<HeroCard> card;
  Ref<Text> txtCount;
  Ref<SceneObject> newTip;
  Ref<CountingBar> _expSlider;

  void UpdateUI() override;
  void reveal();
  void SkipOver();
  // The routine that reveals the cards waits for this before it goes on to the next one.
  bool OverAnim() const { return _expSlider->IsFinsh(); }
};

void TipAwardShopCell::UpdateUI() {
  const TipAwardShopCellVo& vo = *Data();
  const int quality = vo.basePet->quality, grade = vo.userPet->pet_upgrade;
  showOwnCard(card, vo.basePet);
  setText(txtCount, "×" + shortNumber(vo.num));
  show(newTip, vo.isNew);
  // The bar aims at the next grade if there is a row for it, and otherwise stays with the current
  // one. At grade 4 it takes the cards of grade 5 if that row exists, else those of 4.
  const int ofGrade = cardsOfGrade(gradeRow(grade + 1, quality) ? grade + 1 : grade, quality);
  _expSlider->SetData(vo.num, vo.oldNum, vo.isNew ? vo.basePet->need : ofGrade);  // a new hero costs `need` cards
}

void TipAwardShopCell::reveal() {
  // Full alpha also marks the card as revealed, which SkipOver() reads.
  object().box->alpha = 1;
  popIn(this);
  burst(card);
  sparkle(card, card->quality >= theme::Quality::orange);
  playKeySound("AwardCell");
  if (Data()->isPlayCardAnim) _expSlider->Play();
}

void TipAwardShopCell::SkipOver() {
  // A card that is already out doesn't pop in a second time; its bar alone is brought to the end.
  if (object().box->alpha < 1) reveal();
  if (Data()->isPlayCardAnim) _expSlider->StopAnimFinish();
}

class TipAwardShop : public UIViewController<TipAwardShopVo> {
 public:
  Ref<Cell> box;
  Ref<TipAwardShopCell> m_cell;
  Ref<Text> txtCount, txtChangeNum;
  Ref<Button> btnSkip, btnChangeCard, btnKeep, btnClose, btnAgain5, btnAgain;

  void onCreate() override;
  void UpdateUI() override;
  void OnClickSkip();
  void OnClick_Close();
  void OnClick_AD();
  void ToApiAgain() { buyAgain(1); }
  void ToApiAgainMany() { buyAgain(Data()->numAgain5); }
  void OnClickClose();
  void onDestroy() override;

 private:
  // UpdateUI() starts at `revealing`. offerChange() leads on to `changing` if cards may be
  // swapped, or straight to `settled`, and both answers to the offer end in `settled`.
  enum class Stage { revealing, changing, settled };
  void enter(Stage next);
  Routine IE_ShowAward();
  void offerChange();
  void UpdataTime();
  bool isOfferPaused() const { return Data()->hasOffer && Data()->teAd > Singleton::curServerTime(); }
  void buyAgain(int num);
  std::vector<Ref<TipAwardShopCell>> listCell;
  Stage stage = Stage::settled;
};

constexpr const char* changeAd = "chargeCard";

// Returns the picture of a chest of this quality.
std::string chestOf(int quality, bool open) {
  if (quality < int(theme::Quality::orange)) return open ? "items/chest-plain-open" : "items/chest-plain-closed";
  return open ? "items/chest-open" : "items/chest";
}

void TipAwardShop::onCreate() {
  UIViewController::onCreate();
  holdBack(*this);
  every(1, &TipAwardShop::UpdataTime, 1, Clock::real);
  needs(btnChangeCard, this, [](bool tell) { return mayWatchAd(changeAd, tell); });
  // The condition is evaluated against the current time, so the buttons work again once the pause
  // is over, without being set up anew.
  for (const Ref<Button>& again : {btnAgain, btnAgain5})
    needs(again, this, [this](bool tell) { return !isOfferPaused() || unmet(tell, "Shop/notYet"); });
}

void TipAwardShop::UpdateUI() {
  // Has to come before listCell is replaced, or a routine from the previous box would go on with
  // the new cards.
  stopRoutines();
  listCell = showCopies(m_cell, Data()->listVo);
  for (const Ref<TipAwardShopCell>& cell : listCell) {
    // Alpha 0 stands for "not yet revealed", apart from show(), which keeps the cards away until
    // the chest is gone.
    cell->object().box->alpha = 0;
    show(cell, false);
  }
  box->picture = chestOf(Data()->boxType, false);
  box->plain = true;
  show(box, true);
  sparkle(box);
  setText(txtCount, "");
  enter(Stage::revealing);
  run(IE_ShowAward());
}

// Derives the buttons from the stage and the data alone, so calling it with the current stage is a
// plain refresh. UpdataTime() uses it that way.
void TipAwardShop::enter(Stage next) {
  stage = next;
  const TipAwardShopVo& vo = *Data();
  const bool again = stage == Stage::settled && !vo.isShowCloseBtn && vo.CB_BUY && !vo.txt_again.empty();
  show(btnSkip, stage == Stage::revealing);
  show(btnChangeCard, stage == Stage::changing);
  show(btnKeep, stage == Stage::changing);
  // Shows the changes left out of the total: with totalNum 3 and curNum 1 it reads "2/3".
  setText(txtChangeNum, stage == Stage::changing ? text(vo.totalNum - vo.curNum) + "/" + text(vo.totalNum) : "");
  show(btnClose, stage == Stage::settled);
  setText(btnClose->label, again ? say("Popups/close") : say("Caption/Continue"));
  show(btnAgain, again);
  show(btnAgain5, again && !vo.txt_again5.empty());
  setText(btnAgain5->label, Func::GetIconRichText(vo.txt_again5));
  // Comes after the buttons are set, because UpdataTime() does nothing while btnAgain is hidden,
  // and it writes that button's label.
  UpdataTime();
  if (stage == Stage::settled) tip()->ViewUnblock();
}

void scrollTo(const TipAwardShopCell& card) {
  const Ref<Scroll> scroll = card.object().getAbove<Scroll>();
  // Measures how far the card reaches past the lower edge of the list: edges at 700 and 600 scroll
  // it on by 100. Without a list the result is 0, so the null `scroll` isn't used below.
  const float hidden = scroll ? card.object().box->at.bottom() - scroll->at.bottom() : 0;
  if (hidden > 0) scroll->scrollTo(scroll->scroll + hidden);
}

Routine TipAwardShop::IE_ShowAward() {
  popIn(box);
  co_await realSeconds(.4);
  // The shake lasts .5 seconds and so ends within the .6 second wait, before the lid opens.
  shake(&box->object(), {10, 4, 0}, .5, {.unscaled = true});
  co_await realSeconds(.6);
  playKeySound("AwardOpen");
  box->picture = chestOf(Data()->boxType, true);
  burst(box);
  co_await realSeconds(.5);
  show(box, false);
  // All cards get their places at once but are still transparent, so they don't shift as they
  // appear one by one.
  for (const Ref<TipAwardShopCell>& cell : listCell) show(cell, true);
  for (size_t i = 0; i < listCell.size(); ++i) {
    listCell[i]->reveal();
    scrollTo(*listCell[i]);
    // Counts the cards still to come: with five, it runs from 4 down to 0.
    setText(txtCount, text(listCell.size() - 1 - i));
    co_await realSeconds(.5);
    while (!listCell[i]->OverAnim()) co_await frame();
  }
  offerChange();
}

void TipAwardShop::OnClickSkip() {
  if (stage != Stage::revealing) return;
  // Stops the routine first, as it would otherwise go on revealing cards and call offerChange() a
  // second time.
  stopRoutines();
  show(box, false);
  for (const Ref<TipAwardShopCell>& cell : listCell) {
    show(cell, true);
    cell->SkipOver();
  }
  offerChange();
}

void TipAwardShop::offerChange() {
  const AdOffer ad = adOffer(changeAd);
  setText(txtCount, "");
  if (!ad.txt.empty()) setText(btnChangeCard->label, ad.txt);
  // Both the full show and the skip end here. A change is offered if the box allows it, the ad is
  // available and some changes are left.
  enter(Data()->isChange && ad.open && Data()->curNum < Data()->totalNum ? Stage::changing : Stage::settled);
}

void TipAwardShop::OnClick_Close() {
  // The stage changes with the reply, not with the tap, so the offer stays up until the server has
  // answered.
  api(this, "Item.getBoxAward", {{"id", Data()->boxId}}, [this](const Json&) { enter(Stage::settled); });
}

void TipAwardShop::OnClick_AD() {
  const auto changed = [this](const Json& reply) {
    for (const Ref<TipAwardShopCellVo>& drawn : drawnCards(reply["award"].text()))
      for (const Ref<TipAwardShopCell>& cell : listCell) {
        // Matches cards by hero, not by position. A drawn card whose hero isn't on show is passed
        // over, and cards without a match stay as they are.
        if (cell->Data()->basePet->id != drawn->basePet->id) continue;
        cell->Data(drawn);
        cell->reveal();
      }
    // Settles after one change, so the offer doesn't come back for this box while the popup shows
    // it.
    enter(Stage::settled);
  };
  watchAd(changeAd, {{"id", Data()->boxId}}, {this, changed});
}

void TipAwardShop::UpdataTime() {
  if (!Data() || !btnAgain->object().activeSelf()) return;
  const TipAwardShopVo& vo = *Data();
  // This can't go round in circles: without CB_BUY, enter() hides btnAgain, so the call it makes
  // back to here returns at the first check.
  if (!vo.CB_BUY) return enter(stage);  // the shop has closed: hides the buttons to buy again
  const int64_t now = Singleton::curServerTime();
  if (vo.hasOffer && vo.te >= now) {
    show(btnAgain, false);
    return show(btnAgain5, false);
  }
  // While the offer is paused, the label counts down to teAd; the timer from onCreate() rewrites
  // it every second.
  setText(btnAgain->label,
          isOfferPaused() ? say("Popups/againIn", Func::dateFormat("d/h/m/s", vo.teAd - now)) : Func::GetIconRichText(vo.txt_again));
}

void TipAwardShop::buyAgain(int num) {
  // Both buttons pass the same key, so a tap on one counts against the other as well.
  if (port<FuncPort>()->NoTimeToNext("shopToBuy", 1.2f)) return;
  Data()->CB_BUY(num);
}

// Skips while cards are being revealed, keeps cards that could still be changed, and otherwise closes the popup.
void TipAwardShop::OnClickClose() {
  // With a change on offer, closing means keeping the cards, and the popup stays open until a
  // later tap.
  if (stage == Stage::changing) return OnClick_Close();
  if (stage != Stage::settled) return OnClickSkip();
  view->Close();
  // Data() is tested again because closing the view comes first. The callback is emptied before it
  // runs, so it runs at most once.
  if (Data()) std::exchange(Data()->closeCB, {})();
}

void TipAwardShop::onDestroy() { TipAwardNew::onGone(); }

}  // namespace

DESCRIBE("zelq.ui.tip.TipAwardShopCell", TipAwardShopCell, void, card, txtCount, newTip, _expSlider);
DESCRIBE("zelq.ui.tip.TipAwardShop", TipAwardShop, ViewController, box, m_cell, txtCount, txtChangeNum, btnSkip, btnChangeCard, btnKeep,
         btnClose, btnAgain5, btnAgain, OnClickSkip, OnClick_Close, OnClick_AD, ToApiAgain, ToApiAgainMany, OnClickClose);

}  // namespace popups
