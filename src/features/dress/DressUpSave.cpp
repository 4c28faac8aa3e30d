/*
 * Saves an outfit of dresses and mounts, after offering the missing pieces for sale. UpdateUI
 * turns the scheme into Wanted pieces, shows the missing ones and adds up their price in
 * expectSpar. Confirming and declining both lead to `save`, which sends the ids in one request,
 * and then to `end`, which closes the popup and runs the scheme's callback. What is listed, sold
 * and sent is decided by virtual methods, so a derived popup can change that and keep this flow.
 */
#include "features/dress/DressUpSave.h"

#include "data/player/UserPort.h"
#include "features/mounts/ports/RidePort.h"
#include "features/shops/Port_Exchange.h"
#include "net/SocketServer.h"

namespace dress {
namespace {

// Made anew at each call, so that purchases made in the meantime count as owned. Ids without a row
// are skipped.
std::vector<Wanted> wantedOf(const Scheme& scheme) {
  std::vector<Wanted> all;
  for (const int id : scheme.dresses)
    if (const Ref<Base_dress> dress = DressPort::ListBaseDress.find(id))
      all.push_back({dress, false, dresses()->holds(dress->id), DressPort::IsDressCanBuy(*dress), dress->id, dress->shopId, dress->vip,
                     shopPrice(dress->shopId)});
  for (const int id : scheme.mounts)
    if (const Ref<Base_ride> mount = Base_ride::shown(id))
      all.push_back({mount, true, mounts::rides()->IsContainRideId(mount->id), mounts::RidePort::IsCanBuyRide(*mount), mount->id,
                     mount->shopId, mount->vip, countOfEntry(mount->cost)});
  return all;
}

// Returns the dress that the player keeps on if this one isn't bought.
Ref<User_dress> wornInsteadOf(const Ref<Base_dress>& lacking) {
  // Expired clothes don't count. The test of `lacking` is there for mounts, whose rows `save` also
  // passes, cast to Base_dress.
  for (const Ref<User_dress> worn : dresses()->GetEquipedUserDresses(0))
    if (lacking && worn->BaseDress()->part == lacking->part && !hasRunOut(*worn)) return worn;
  return nullptr;
}

}  // namespace

DESCRIBE("Scheme", Scheme, void, dresses, mounts);
DESCRIBE("OutfitCell", OutfitCell, void, cell, txtSpar);
DESCRIBE("zelq.ui.dress.DressUpSaveController", DressUpSaveController, ViewController, txtReminder, conComCell, txtTotalSpar, txtBtnCancel,
         txtBtnConfirm, btnCancel, btnConfirm, OnClickBtnNotBuy, OnClickBtnBuyAndSave, OnClickClose);

void DressUpSaveController::UpdateUI() {
  std::vector<Wanted> lacking;
  // UpdateUI runs again after a visit to the tailor, so the sum must start from zero.
  expectSpar = 0;
  for (const Wanted& each : wantedOf(*Data())) {
    if (each.isOwn || !isListed(each)) continue;
    lacking.push_back(each);
    if (canBuy(each)) expectSpar += priceOf(each);
  }
  showCopies(conComCell, lacking, [this](OutfitCell& slot, const Wanted& each, int) {
    showThing(slot.cell, Any(each.row), !canBuy(each));
    slot.txtSpar->set(canBuy(each) ? "spar:" + text(priceOf(each)) : "");
  });
  const bool buys = expectSpar > 0;
  txtTotalSpar->set(buys ? "spar:" + text(expectSpar) : "");
  setText(txtReminder, lacking.empty() ? say("Dress/saving") : say(buys ? "Dress/askBuyMissing" : "Dress/noneForSale"));
  setText(txtBtnConfirm, say(buys ? "Dress/buy" : "Dress/understood"));
  setText(txtBtnCancel, say("Dress/dontBuy"));
  show(btnCancel, buys);
  show(btnConfirm, !lacking.empty());
  // Nothing is missing, so the outfit is saved without a click. The call is put off until this
  // method has returned, because saving can close the popup.
  if (lacking.empty()) after(0, &DressUpSaveController::OnClickBtnBuyAndSave);
}

void DressUpSaveController::OnAfterShow() { SocketServer::handlers("local_timeout").addOnce(this, &DressUpSaveController::OnClickClose); }
void DressUpSaveController::OnBeforeHide() { SocketServer::handlers("local_timeout").removeAll(this); }

// Returns whether a tailor sells a missing dress for less. The player then buys it there first, and the other prices are added up again.
bool DressUpSaveController::hasTailors() const {
  return Data() && std::ranges::any_of(wantedOf(*Data()), [this](const Wanted& each) {
           return !each.isOwn && !each.isMount && canBuy(each) && isTailors(*cast<Base_dress>(each.row));
         });
}

void DressUpSaveController::OnClickBtnBuyAndSave() {
  // Nothing is saved yet. On return UpdateUI shows what is still missing, or saves by itself if
  // nothing is.
  if (hasTailors()) return shops::goToTailor({this, &DressUpSaveController::UpdateUI});
  if (loadedPlayer()->spar < expectSpar) return tip()->ViewAnswer(say("Dress/askStore"), {this, [] { OpenUI("Charge"); }});
  save(false);
}

// Null tells `save` to finish without a request, whereas an empty object is still sent. In the
// fitting room a full save includes `did` even when it is empty, so that an outfit without dresses
// reaches the server too.
Json DressUpSaveController::parameters(const std::string& did, const std::string& rid, bool onlyOwn) const {
  const bool fitting = bool(DressUpController::Instance);
  if (onlyOwn && !fitting && did.empty() && rid.empty()) return {};
  Json sent = Json::members({});
  if (!did.empty() || (fitting && !onlyOwn)) sent.set("did", did);
  if (!rid.empty()) sent.set("rid", rid);
  return sent;
}

void DressUpSaveController::save(bool onlyOwn) {
  if (!Data()) return end(false);
  std::vector<std::string> did, rid;
  for (const Wanted& each : wantedOf(*Data())) {
    // With onlyOwn a missing dress gives way to the worn one of the same part, and a missing mount
    // is dropped. If 11 is owned, 12 is missing and 9 is worn in its place, 11 and 9 are sent;
    // otherwise 11 and 12.
    if (each.isOwn || !onlyOwn) (each.isMount ? rid : did).push_back(text(each.id));
    else if (const Ref<User_dress> worn = wornInsteadOf(cast<Base_dress>(each.row))) did.push_back(text(worn->did));
  }
  const Json sent = parameters(join(did), join(rid), onlyOwn);
  if (sent.isNull()) return end(true);
  api(this, "Dress.EquipDressAndRide", sent, [this] { end(true); });
}

void DressUpSaveController::end(bool goesOn) {
  // Taken before CloseUI, after which Data() may be gone.
  const Callback<> then = Data() && goesOn ? Data()->CB : Callback<>();
  CloseUI(viewName());
  then();
}

}  // namespace dress
