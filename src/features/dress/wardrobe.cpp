/*
 * Answers questions about a dress through DressPort and the exchange shop, and draws it as an icon
 * or as an offer to trade for. Pressing an icon starts a delayed call that shows the description;
 * lifting the finger or sliding off cancels the call and hides the description. An offer checks
 * ownership and price before the trade is sent, and redraws after the reply.
 */
#include "features/dress/wardrobe.h"

#include "data/heroes/User_pet.h"
#include "data/player/UserPort.h"
#include "engine/interface/screen.h"
#include "features/shops/Port_Exchange.h"
#include "net/api.h"
#include "services/Singleton.h"
#include "ui/blocks.h"

namespace dress {

DESCRIBE("zelq.ui.dress.DressComCell", DressComCell, void, comCell);
DESCRIBE("zelq.ui.dress.FashionCell", FashionCell, void, cell, txt_name, txt_price, _btn, OnClickexchangeButton);

bool ownsForGood(const Base_dress& row) { return dresses()->IsUserHaveSameDresses(row, true); }
int piecesOf(const Base_dress& row) { return dresses()->GetDressPieces(DressPort::lookOf(row)); }

// Offers are looked up by a key made from the id: dress 205 gives "d_205:1".
bool isTailors(const Base_dress& row) { return shops::tailorOffers(format("d_{0}:1", row.id)); }

int shopPrice(int shopId) {
  const Ref<Base_shop> offer = shops::exchange()->GetBuyShopID(shopId);
  return offer ? offer->price : 0;
}

void showThing(const Ref<CommonCell>& cell, const Any& row, bool grey) {
  cell->Data(make<CommonCellData>(row));
  cell->setGrey(grey);
}

void DressComCell::UpdateUI() {
  showThing(comCell, Any(Data()));
  comCell->onPointerClick = {this, [this] { OnClickCommonCell(); }};
  comCell->onPointerDown = {this, [this] { OnPointerDownCommonCell(); }};
  comCell->onPointerUp = comCell->onPointerExit = {this, [this] { OnPointerUpCommonCell(); }};
}

// The corner picture is the only record of the mark, so IsMark takes any picture there for one.
void DressComCell::SetMark(bool marked) { comCell->object().get<Cell>()->corner = marked ? "check-mark" : ""; }
bool DressComCell::IsMark() const { return !comCell->object().get<Cell>()->corner.empty(); }

void DressComCell::OnClickCommonCell() { OpenUI("DressDetail", {container(Layer::Front), Any(Data())}); }

void DressComCell::OnPointerDownCommonCell() { after(screen.slowTap, &DressComCell::ActiveLongPress); }

void DressComCell::OnPointerUpCommonCell() {
  cancel(&DressComCell::ActiveLongPress);
  tip()->ViewBriefHide();
}

void DressComCell::ActiveLongPress() {
  screen.spend();
  const std::string owned = dresses()->holds(Data()->id) ? say("Dress/isOwned") : "";
  tip()->ViewBriefShow(make<TipBriefVO>(Data()->name, Data()->promise("Dress/onceYours") + owned, comCell->object().box->at.middle()));
}

void FashionCell::UpdateUI() {
  showThing(cell, Any(Data()));
  setText(txt_name, Data()->name);
  txt_price->set("chip:" + text(Data()->gain_exchange));
  needs(_btn, this, &FashionCell::ready);
}

// Ownership is tested before the price. The player may own only another version for good, so `own`
// can be null; validtime -1 means that this very dress is theirs for good.
bool FashionCell::ready(bool tell) const {
  const Ref<User_dress> own = dresses()->GetUserDressId(Data()->id);
  if (ownsForGood(*Data())) return unmet(tell, own && own->validtime == -1 ? "Dress/owned" : "Dress/ownedForGood");
  return txt_price->canPay(tell);
}

void FashionCell::OnClickexchangeButton() {
  // The callback tells the owner of the cell first, then redraws, which sets the button's
  // condition anew now that the dress has been traded for.
  api(this, "Dress.exchange", {{"did", Data()->id}}, [this] {
    OnClickCall();
    tip()->ViewSys(say("Dress/traded"));
    UpdateUI();
  });
}

}  // namespace dress
