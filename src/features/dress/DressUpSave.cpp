// An outfit is saved: what the player lacks of it is shown first, with its price.
#include "data/player/UserPort.h"
#include "features/dress/fitting.h"
#include "features/mounts/ports/RidePort.h"
#include "net/SocketServer.h"
#include "ui/blocks.h"

namespace dress {
namespace {

// A dress or a mount of the outfit.
struct Wanted {
  Ref<Object> row;
  bool isMount = false, isOwn = false, isSold = false;
  int id = 0, shopId = 0, vip = 0, price = 0;
};

std::vector<Wanted> wantedOf(const Scheme& scheme) {
  std::vector<Wanted> all;
  for (const int id : scheme.dresses)
    if (const Ref<Base_dress> dress = DressPort::ListBaseDress.find(id))
      all.push_back({dress, false, dresses()->IsContainDressId(dress->id), DressPort::IsDressCanBuy(*dress), dress->id, dress->shopId,
                     dress->vip, shopPrice(dress->shopId)});
  for (const int id : scheme.mounts)
    if (const Ref<Base_ride> mount = Base_ride::shown(id))
      all.push_back({mount, true, mounts::rides()->IsContainRideId(mount->id), mounts::RidePort::IsCanBuyRide(*mount), mount->id,
                     mount->shopId, mount->vip, countOfEntry(mount->cost)});
  return all;
}

struct OutfitCell : Component {
  Ref<CommonCell> cell;
  Ref<CostLine> txtSpar;
};
DESCRIBE("OutfitCell", OutfitCell, void, cell, txtSpar);

class DressUpSaveController : public UIViewController<Scheme> {
 public:
  Ref<OutfitCell> conComCell;
  Ref<CostLine> txtTotalSpar;
  Ref<Text> txtReminder, txtBtnCancel, txtBtnConfirm;
  Ref<Button> btnCancel, btnConfirm;

  void UpdateUI() override {
    std::vector<Wanted> lacking;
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
    setText(txtReminder, lacking.empty() ? term("Dress/saving") : say(buys ? 30018 : 30021));
    setText(txtBtnConfirm, say(buys ? 30019 : 30022)), setText(txtBtnCancel, say(30020));
    show(btnCancel, buys), show(btnConfirm, !lacking.empty());
    if (lacking.empty()) after(0, &DressUpSaveController::OnClickBtnBuyAndSave);
  }
  void OnAfterShow() override { SocketServer::handlers("local_timeout").addOnce(this, &DressUpSaveController::OnClickClose); }
  void OnBeforeHide() override { SocketServer::handlers("local_timeout").removeAll(this); }

  void OnClickBtnBuyAndSave() {
    if (loadedPlayer()->spar < expectSpar) return tip()->ViewAnswer(say(19062), {this, [] { OpenUI("Charge"); }});
    save(false);
  }
  void OnClickBtnNotBuy() { save(true); }
  void OnClickClose() { end(continuesWhenClosed() && !(Data() && Data()->staysOn)); }

 protected:
  virtual bool isListed(const Wanted& each) const { return !each.shopId || each.isSold; }
  virtual bool canBuy(const Wanted& each) const { return each.shopId && each.isSold; }
  virtual int priceOf(const Wanted& each) const { return each.price; }
  virtual bool continuesWhenClosed() const { return true; }
  virtual const char* viewName() const { return "DressUpSave"; }

  // Null: there is nothing to send.
  virtual Json parameters(const std::string& did, const std::string& rid, bool onlyOwn) const {
    const bool fitting = bool(DressUpController::Instance);
    if (onlyOwn && !fitting && did.empty() && rid.empty()) return {};
    Json sent = Json::members({});
    if (!did.empty() || (fitting && !onlyOwn)) sent.set("did", did);
    if (!rid.empty()) sent.set("rid", rid);
    return sent;
  }

 private:
  void save(bool onlyOwn) {
    if (!Data()) return end(false);
    std::vector<std::string> did, rid;
    for (const Wanted& each : wantedOf(*Data())) {
      if (each.isOwn || !onlyOwn) (each.isMount ? rid : did).push_back(text(each.id));
      else if (const Ref<User_dress> worn = wornInsteadOf(cast<Base_dress>(each.row))) did.push_back(text(worn->did));
    }
    const Json sent = parameters(join(did), join(rid), onlyOwn);
    if (sent.isNull()) return end(true);
    api(this, "Dress.EquipDressAndRide", sent, [this] { end(true); });
  }

  // He keeps on what he doesn't replace.
  static Ref<User_dress> wornInsteadOf(const Ref<Base_dress>& lacking) {
    for (const Ref<User_dress> worn : dresses()->GetEquipedUserDresses(0))
      if (lacking && worn->BaseDress()->part == lacking->part) return worn;
    return nullptr;
  }

  void end(bool goesOn) {
    const Callback<> then = Data() && goesOn ? Data()->CB : Callback<>();
    CloseUI(viewName());
    then();
  }

  int64_t expectSpar = 0;
};
DESCRIBE("zelq.ui.dress.DressUpSaveController", DressUpSaveController, ViewController, txtReminder, conComCell, txtTotalSpar, txtBtnCancel,
         txtBtnConfirm, btnCancel, btnConfirm, OnClickBtnNotBuy, OnClickBtnBuyAndSave, OnClickClose);

// The older one: it goes by the player's VIP level and the shop's prices, and always names both lists.
class RideUpSaveController : public DressUpSaveController {
  bool isListed(const Wanted&) const override { return true; }
  bool canBuy(const Wanted& each) const override { return each.shopId && each.vip < loadedPlayer()->vip; }
  int priceOf(const Wanted& each) const override { return shopPrice(each.shopId); }
  bool continuesWhenClosed() const override { return false; }
  const char* viewName() const override { return "RideUpSave"; }
  Json parameters(const std::string& did, const std::string& rid, bool onlyOwn) const override {
    return onlyOwn && did.empty() && rid.empty() ? Json() : Json{{"did", did}, {"rid", rid}};
  }
};
DESCRIBE("zelq.ui.common.ride.RideUpSaveController", RideUpSaveController, DressUpSaveController);

}  // namespace

DESCRIBE("Scheme", Scheme, void, dresses, mounts);

}  // namespace dress
