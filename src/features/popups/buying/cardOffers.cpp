// One offer of the mall, and the exchange of universal shards for those that a hero's next grade needs.
#include "data/heroes/HeroProgress.h"
#include "data/heroes/PetPort.h"
#include "data/items/ItemPort.h"
#include "data/shops/goods.h"
#include "features/popups/cards.h"
#include "net/api.h"
#include "services/Language.h"
#include "ui/blocks.h"
#include "ui/blocks/CountingBar.h"
#include "ui/popups/buying.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"
#include "ui/views/EndsWithDay.h"

namespace popups {
namespace {

class TipShopShow : public UIViewController<TipShopVo> {
 public:
  Ref<Text> txtTitle, txtCount, txtInfo, txtPrice, txtBought;
  Ref<HeroCard> card;
  Ref<CommonCell> cell;
  Ref<CellItemList> others;  // the other things in the offer
  Ref<CountingBar> bar;
  Ref<CostLine> price;
  Ref<Button> btnEnter;

  void UpdateUI() override;
  void OnClickItem() { tip()->ViewData(cell->Data()->originDataGet()); }
  void ClickBtnEnter();
  void OnClickClose() { view->Close(); }

 private:
  void showPrice(const Base_shop_mall& offer);
  void playCards();
};

// A whole number in onEnterObj is taken as the amount bought: 10 cards bought 3 times show 30.
// With any other content the award's own number stands.
int countShown(const TipShopVo& vo, const CommonCellData& award) {
  return vo.onEnterObj.json.kind() == Json::int32 ? award.num * as<int>(vo.onEnterObj.json) : award.num;
}

void TipShopShow::UpdateUI() {
  endsWithDay(*this);
  const Base_shop_mall& offer = *Data()->shopmall;
  // The first award gets the large cell, the rest goes to the list. Without a comma, find gives
  // npos, which min turns into the length, so the first part is everything and the rest is empty.
  const size_t first = std::min(offer.award.find(','), offer.award.size());
  const Ref<CommonCellData> shown = showSubject(cell, offer.award.substr(0, first));
  others->setData(offer.award.substr(first));
  cell->onPointerClick = {this, &TipShopShow::OnClickItem};
  shown->num = countShown(*Data(), *shown);
  // Stays null for offers that aren't shown as a hero's card, and the plain cell is then used.
  const Ref<Base_pet> hero = Data()->ShowType == TipShopVo::heroCard ? shown->originData.as<Base_pet>() : nullptr;
  const Ref<User_pet> owned = hero ? port<PetPort>()->GetUserPetPID(hero->id) : nullptr;
  const bool isOwned = HeroProgress::IsPetUserHave(owned);  // then the player gets cards instead of the hero
  // Whole heroes turn into cards, need for each: 2 heroes with a need of 30 become 60. This
  // follows countShown, so the bought amount is already included.
  if (isOwned && offer.award.starts_with("p_")) shown->num *= hero->need;
  setText(txtTitle, offer.info.empty() ? shown->name : offer.info);
  // A hero new to the player is shown without a number.
  setText(txtCount, hero && !isOwned ? "" : "×" + shortNumber(shown->num));
  setText(txtInfo, shown->info);
  show(cell, !hero);
  showOwnCard(card, hero);
  show(bar, isOwned);
  // Measures against the grade after the present one. cardsOfGrade gives 0 if the table has no
  // such grade.
  if (isOwned) bar->SetData(shown->num, owned->card, cardsOfGrade(owned->pet_upgrade + 1, hero->quality));
  showPrice(offer);
  // An offer with an fpid isn't paid from the purse, so there is nothing to check.
  needs(btnEnter, this, [this](bool tell) { return !Data()->shopmall->fpid.empty() || canPay(Data()->shopmall->price, tell); });
  // These two lines undo what playCards changed, in case the popup is filled again.
  show(btnEnter, true);
  show(txtBought, false);
}

void TipShopShow::showPrice(const Base_shop_mall& offer) {
  const bool forMoney = !offer.fpid.empty();
  // Reads the amount after the colon. Without a colon, npos + 1 wraps to 0 and the whole text is
  // read.
  const bool isFree = !forMoney && as<int64_t>(Json(offer.price.substr(offer.price.find(':') + 1))) == 0;
  price->set(forMoney || isFree ? "" : offer.price);
  setText(txtPrice, forMoney ? offer.price : "");
  setText(btnEnter->label, isFree ? say("Popups/free") : say("Popups/buy"));
}

void TipShopShow::ClickBtnEnter() {
  const Ref<TipShopVo> vo = Data();
  checkCallbackOwner(vo->onEnter, "TipShopShow");
  vo->onEnter(vo->onEnterObj);
  // The bar is visible just for heroes the player owns. Then the popup stays open to show the
  // cards arriving, and otherwise it closes at once.
  vo->shopmall->isCard() && bar->object().activeSelf() ? playCards() : OnClickClose();
}

void TipShopShow::playCards() {
  constexpr int mostCards = 5;
  // Limits the pictures, not the gain: 30 cards fly as 5.
  flyCards(card, bar, cell->Data()->picture(), std::min(cell->Data()->num, mostCards));
  bar->Play();
  price->set("");
  setText(txtPrice, "");
  // Takes the button away, so the offer can't be bought twice from the same popup.
  show(btnEnter, false);
  show(txtBought, true);
}

class TipCardpShow : public UIViewController<TipCardpShowVo> {
 public:
  Ref<Text> txtTitle, txtCount, txtHas, txtMax;
  Ref<CommonCell> shards;
  Ref<HeroCard> card;
  Ref<CountingBar> bar;
  Ref<Button> btnEnter, btnCancel;
  int curTabIndex = 0;  // 0: the shards become this hero's cards

  void UpdateUI() override;
  // Closes through a timer and not at once, because this is called while the view is still being
  // filled.
  void UpdateUINull() override { after(0, &TipCardpShow::OnClickClose, Clock::real); }
  void ClickBtnEnter();
  void OnClickClose() { view->Close(); }

 private:
  bool ready(bool tell) const;
  // Shards still missing for the next grade. UpdateUI sets it, and the condition, the request and
  // the flight all use it.
  int nowRequired = 0;
};

void TipCardpShow::UpdateUI() {
  const TipCardpShowVo& vo = *Data();
  if (!vo.pet || !vo.bItem) return UpdateUINull();
  const int currHold = vo.uPet ? vo.uPet->card : 0;
  // Null without an owned hero or a higher grade. An upgrade of 0 counts as 1, so the first grade
  // looked for is 2.
  const Ref<Base_pet_grade> next = vo.uPet ? gradeRow(std::max(vo.uPet->pet_upgrade, 1) + 1, vo.pet->quality) : nullptr;
  const int upgradeNum = next ? next->cost_card : 0;
  // With a cost of 50, 20 cards held leave 30 to exchange, and 60 held leave 0 instead of a
  // negative number.
  nowRequired = std::clamp(upgradeNum - currHold, 0, upgradeNum);
  setText(txtTitle, vo.pet->name);
  showSubject(shards, vo.bItem);
  showOwnCard(card, vo.pet);
  setText(txtCount, "×" + text(nowRequired));
  sayOwned(txtHas, "Item/ownedCount", "i_" + text(vo.bItem->id));
  bar->SetData(nowRequired, currHold, upgradeNum);
  needs(btnEnter, this, &TipCardpShow::ready);
  show(btnEnter, bool(next));
  setText(txtMax, next ? "" : say("Heroes/highestGrade"));
}

bool TipCardpShow::ready(bool tell) const {
  if (nowRequired == 0) return unmet(tell, "Heroes/enoughShards");
  // The missing cards are paid one to one with the universal item: 30 missing ask for 30 of it.
  return canPay(format("i_{0}:{1}", Data()->bItem->id, nowRequired), tell);
}

void TipCardpShow::ClickBtnEnter() {
  Json ask{{"type", curTabIndex}, {"num", nowRequired}};
  // uPet is there, since the button is shown just when a next grade was found, and that takes an
  // owned hero.
  if (curTabIndex == 0) ask.set("pid", Data()->uPet->pid);
  api(this, "Pet.convertOrSynthesisPetChips", ask, [this] { setText(txtCount, "×0"); });
  constexpr int mostCards = 4;
  // The cards fly without waiting for the reply. At most four do, however many are exchanged.
  flyCards(shards->object().box, card, shards->Data()->picture(), std::min(nowRequired, mostCards));
  bar->Play();
  setText(txtCount, "");
  show(btnEnter, false);
  show(btnCancel, false);
  // Leaves time for the flight: the fourth card starts after .3 seconds and takes .3 more. With
  // both buttons hidden, the popup has to close by itself.
  after(1.2, &TipCardpShow::OnClickClose, Clock::real);
}

}  // namespace

DESCRIBE("zelq.ui.tip.TipShopShow", TipShopShow, ViewController, txtTitle, card, cell, txtCount, txtInfo, others, bar, price, txtPrice,
         txtBought, btnEnter, OnClickItem, ClickBtnEnter, OnClickClose);
DESCRIBE("zelq.ui.tip.TipCardpShow", TipCardpShow, ViewController, txtTitle, shards, card, txtCount, txtHas, bar, txtMax, btnEnter,
         btnCancel, curTabIndex, ClickBtnEnter, OnClickClose);

}  // namespace popups
