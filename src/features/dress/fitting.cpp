/*
 * Lets the player try clothes on the main hero and then keep or drop the result. Two maps from
 * body part to dress hold the state: the outfit worn at the last refresh and the one being tried
 * on. Clicks in the lists, the suits and the detail popup change only the second map, through
 * DressUpController::Instance, and UpdateUIData then redraws the model, the list, the suits and
 * the bonus lines. Saving or leaving compares the two maps and opens the save popup if they
 * differ. Instance is set only while the room is open.
 */
#include "features/dress/fitting.h"

#include "data/heroes/PetPort.h"
#include "data/player/UserPort.h"
#include "data/player/honours.h"
#include "engine/core/answer.h"
#include "engine/interface/sparks.h"
#include "features/mounts/ports/RidePort.h"
#include "features/shops/Port_Exchange.h"
#include "shell/MainController.h"
#include "ui/FuncPort.h"
#include "ui/blocks.h"
#include "ui/blocks/needs.h"
#include "ui/popups/buying.h"
#include "ui/popups/pieces.h"
#include "ui/top/MainTopBtn.h"
#include "ui/views/WhenHidden.h"

namespace dress {

// One suit, which is put on and taken off as a whole.
class DressSingleListCell : public UIDataController<Base_dress_suit> {
 public:
  Ref<Text> txtName, txtBtn;
  Ref<DressComCell> lsDressComC;
  Ref<Button> btnSuit;

  void UpdateUI() override {
    List<Base_dress> byPart = Data()->Dresses();
    // Stable, so that two dresses for the same part keep the order in which Dresses() gave them.
    std::ranges::stable_sort(byPart.all, {}, [](const Ref<Object>& row) { return cast<Base_dress>(row)->part; });
    for (const Ref<DressComCell>& cell : showCopies(lsDressComC, byPart))
      cell->SetMark(DressUpController::Instance->IsDressEquiped(cell->Data()->id));
    setText(txtName, Data()->name);
    setText(txtBtn, say(isOn() ? "Dress/takeOff" : "Dress/tryOn"));
  }
  void OnClickSuit() {
    if (isOn()) DressUpController::Instance->OnClickOneKeyUndressSuit(Data()->Dresses());
    else DressUpController::Instance->OnClickOneKeyDressSuit(Data()->Dresses());
  }

 private:
  // Looks for a dress of the suit that isn't tried on; the suit is on if there is none. With three
  // of four dresses on, the fourth is found and the button still offers to try the suit on. A suit
  // without dresses would count as on, but UpdateUIData lists none.
  bool isOn() const {
    return !mounts::firstOf(Data()->Dresses(), [](const Base_dress& row) { return !DressUpController::Instance->IsDressEquiped(row.id); });
  }
};
DESCRIBE("zelq.ui.dress.DressSingleListCell", DressSingleListCell, void, txtName, lsDressComC, txtBtn, btnSuit, OnClickSuit);

namespace {

// Is false when no fitting room is open, so the detail popup can ask this from other screens too.
bool isTriedOn(const Base_dress& row) { return DressUpController::Instance && DressUpController::Instance->IsDressEquiped(row.id); }

// A row for a single dress in the list that DressController::Reload fills.
class DressSuitListCell : public UIDataController<Base_dress> {
 public:
  // What the row says about its dress: onSale can show a price, needsVip the VIP level, owned and
  // triedOn the same label. With drawn, both texts stay empty.
  enum Status { onSale, owned, triedOn, needsVip, drawn };
  Ref<DressComCell> dressComCells;
  Ref<Text> txtName, txtVip, txtBtn;
  Ref<CostLine> txtPrice;
  Ref<Button> btnEquip;

  void UpdateUI() override {
    const Status status = GetSuitActive();
    dressComCells->Data(Data());
    dressComCells->SetMark(isTriedOn(*Data()));
    showName(txtName, Data()->name, Data()->quality);
    txtPrice->set(status == onSale && Data()->shopId ? "spar:" + text(shopPrice(Data()->shopId)) : "");
    setText(txtVip, status == needsVip ? say("Dress/vip", Data()->vip) : status == owned || status == triedOn ? say("Item/owned") : "");
    // Goes by possession, as OnClickOneKeyEquip does, and not by status, so that the words on the
    // button match what a click does.
    setText(txtBtn, dresses()->holds(Data()->id) ? say(isTriedOn(*Data()) ? "Dress/takeOff" : "Equipment/wear") : say("Dress/details"));
  }
  // A dress in the wardrobe is put on or taken off at once. Any other opens its details, where it
  // can be tried on or bought.
  void OnClickOneKeyEquip() {
    if (dresses()->holds(Data()->id)) DressUpController::Instance->OnClickDressComCell(Data());
    else OpenUI("DressDetail", {container(Layer::Front), Any(Data())});
    weakNext("XXOOa");
  }

 private:
  // The order of the checks matters: isPokedex is tested before vip, and a vip below 0 means that
  // no VIP level is asked for. A dress with vip 3 gives needsVip to a player at level 2 even if
  // they hold it, and owned or triedOn at level 3.
  Status GetSuitActive() const {
    const bool isOwn = dresses()->holds(Data()->id);
    const Status asOwn = isTriedOn(*Data()) ? triedOn : owned;
    if (Data()->isPokedex == 1) return isOwn ? asOwn : drawn;
    if (Data()->vip < 0) return isOwn ? asOwn : onSale;
    return isOwn && loadedPlayer()->vip >= Data()->vip ? asOwn : needsVip;
  }
};
DESCRIBE("zelq.ui.dress.DressSuitListCell", DressSuitListCell, void, dressComCells, txtName, txtPrice, txtVip, txtBtn, btnEquip,
         OnClickOneKeyEquip);

class DressDetailController : public UIViewController<Base_dress> {
 public:
  Ref<CommonCell> dressComCell;
  Ref<Text> txtName, txtProp, txtInfo, txtBtnEquipped, txtReminder, txtBuy, txtProcess;
  Ref<CostLine> txtSpar;
  Ref<Button> btnEquipped, btnBuy;

  void UpdateUI() override {
    const Base_dress& row = *Data();
    const bool isOwn = dresses()->holds(row.id), isOn = isTriedOn(row);
    showThing(dressComCell, Any(Data()));
    showName(txtName, row.name, row.quality);
    setText(txtProcess, say(isOwn ? "Item/owned" : "Item/notOwned"));
    setText(txtInfo, row.info);
    setText(txtProp, row.promise("Dress/onceYoursForAll"));
    // isOn is tested first, because a dress can be tried on without being owned.
    setText(txtBtnEquipped, say(isOn ? "Dress/takeOff" : isOwn ? "Equipment/wear" : "Dress/tryOn"));
    setText(txtReminder, isOwn ? say(isOn ? "Dress/wornNow" : "Dress/inWardrobe") : sourceOf(row));
    setText(txtBuy, row.isPokedex == 1 ? say("Popups/confirm") : row.vip < 0 ? say("Dress/buy") : say("Dress/vip", row.vip));
    txtSpar->set(!isOwn && row.shopId && DressPort::IsDressCanBuy(row) ? "spar:" + text(shopPrice(row.shopId)) : "");
    // Without a shop row, the buy button stays only for dresses that IsDressCanBuy refuses,
    // because their click can lead elsewhere, such as to the VIP page.
    const bool leadsSomewhere = row.shopId || !DressPort::IsDressCanBuy(row);
    show(btnBuy, !isOwn && leadsSomewhere);
    // OnClickEquipDress uses Instance without a test, so its button must stay hidden while no
    // fitting room is open.
    show(btnEquipped, bool(DressUpController::Instance));
  }

  void OnClickEquipDress() {
    DressUpController::Instance->OnClickDressComCell(Data());
    CloseUI("DressDetail");
  }

  // Takes the first way that fits: the save step, the VIP page, the tailor, and last the ordinary
  // purchase popup. The tailor has to come before the popup, or the player would be offered the
  // dearer price.
  void OnClickBuyDress() {
    if (Data()->isPokedex == 1) return saveClothes({});  // for clothes that only prize draws give; there are none yet
    if (Data()->vip >= 0) return openVip();
    if (isTailors(*Data())) return shops::goToTailor({this, &DressDetailController::closeIfBought});
    const Ref<TipBuyExchangeVo> offer = make<TipBuyExchangeVo>();
    offer->name = Data()->name;
    offer->originData = Any(Data());
    offer->baseId = Data()->shopId;
    offer->price = float(shopPrice(Data()->shopId));
    offer->onSuccess = {this, [] { CloseUI("DressDetail"); }};
    tip()->ViewBuy(Any(offer));
  }

 private:
  // Coming back from the tailor doesn't prove a purchase, so the popup closes only if the dress is
  // now in the wardrobe.
  void closeIfBought() {
    if (Data() && dresses()->holds(Data()->id)) CloseUI("DressDetail");
  }
  // Redraws when the VIP page closes, as the player may have got the dress there.
  void openVip() {
    // The view can be null. getOrAdd reuses a WhenHidden that is already on the page, so opening
    // it again replaces the callback instead of adding a second one.
    const auto watch = [this](const Ref<SceneObject>& view) {
      if (view) view->getOrAdd<WhenHidden>()->then = {this, &DressDetailController::redraw};
    };
    OpenUI("VIP", {.parent = container(Layer::Front), .isAdd = true, .callBack = {this, watch}});
  }
  // Runs later, when the popup may have lost its data or the room may have closed, so each is
  // tested separately.
  void redraw() {
    if (Data()) UpdateUI();
    if (DressUpController::Instance) DressUpController::Instance->UpdateUIData();
  }

  // Says where a dress comes from if no shop has it. The achievement goes before the event, and
  // the row's own info3 is the last resort. An achvId without a row in the table is passed over,
  // and the event is tried next.
  static std::string sourceOf(const Base_dress& row) {
    if (row.shopId) return "";
    if (const Ref<Base_achieve> deed = row.achvId ? Base_achieve::table.find(row.achvId) : nullptr)
      return say("Dress/fromAchievement", deed->nameRep());
    return row.activityId ? say("Dress/fromEvent") : say("Dress/source", row.info3);
  }
};
DESCRIBE("zelq.ui.dress.DressDetailController", DressDetailController, ViewController, dressComCell, txtName, txtProcess, txtProp, txtInfo,
         txtReminder, txtSpar, txtBtnEquipped, txtBuy, btnEquipped, btnBuy, OnClickEquipDress, OnClickBuyDress);

// How other screens reach the fitting room without knowing its class. saveClothes runs `then` at
// once if no room is open. beforeBack returns true when the save popup has taken charge of `then`;
// with nothing changed it returns false and doesn't run `then`.
static const Answer answersFitting[]{
    {clothesChanged, DressUpController::isChanged},
    {saveClothes,
     [](Callback<> then) { DressUpController::Instance ? DressUpController::Instance->OpenDressUpSaveController(then) : then(); }},
    {beforeBack, [](Callback<> then) { return clothesChanged() && (saveClothes(then), true); }},
    {beforeTown, [](Callback<> then) { return beforeBack(then); }},
};

}  // namespace

DESCRIBE("zelq.ui.dress.DressController", DressController, void, tbView);
DESCRIBE("FittingRoom", DressUpController, ViewController, modelRole, dressController, suitCell, tabController, txtProperty,
         OnClickBtnReset, OnClickSave, ChangePage);

void DressController::Reload(bool toTop) {
  const int career = port<PetPort>()->GetRoleMain()->base_Property()->career;
  // A row with career 0 suits every career: a hero of career 2 sees rows with 0 and 2, but not
  // those with 1.
  const auto isListed = [&](const Base_dress& row) {
    return row.part == currentPage && fitsLeader(row) && (!row.career || row.career == career);
  };
  showList<DressSuitListCell>(tbView, DressPort::ListBaseDress.where(isListed), GiveData(), toTop);
}

// Instance has to be set before UpdateUIDress, because the cells drawn there ask it what is tried
// on.
void DressUpController::OnBeforeShow() {
  Instance = this;
  needs("OnClickBtnReset", this, [this](bool tell) { return !lsEquipedDress.empty() || unmet(tell, "Dress/nothingOn"); });
  needs("OnClickSave", this, [](bool tell) { return isChanged() || unmet(tell, "Dress/unchanged"); });
  dresses()->onValueChanged.addOnce(this, &DressUpController::UpdateUIData);
  // The model may finish loading after UpdateUIDress has dressed it, so the outfit is put on again
  // then.
  modelRole->onLoadModelComplete = {this, [this] { dressModel(); }};
  UpdateUIDress();
}

// Instance is cleared before the callback runs, so isChanged is already false there and no save is
// offered for a closed room.
void DressUpController::OnAfterHide() {
  Instance = nullptr;
  dresses()->onValueChanged.removeAll(this);
  saveCallBack(saveCallBackObj);
  clesrCB();
}

// Reads the worn clothes again and drops whatever was being tried on, leaving both maps equal.
// Clothes that have run out are left out. Runs on opening and after the save popup.
void DressUpController::UpdateUIDress() {
  const Ref<User_pet> role = port<PetPort>()->GetRoleMain();
  lsEquipedDressOri.clear();
  for (const Ref<User_dress> worn : dresses()->GetEquipedUserDresses(role->pid))
    if (!hasRunOut(*worn)) lsEquipedDressOri[worn->BaseDress()->part] = worn->BaseDress();
  lsEquipedDress = lsEquipedDressOri;
  modelRole->Data(role);
  UpdateUIData();
}

// Resets parts 1 to 4 first. A bare part has no entry in lsEquipedDress, so the second loop alone
// would leave a dress on the model after it was taken off.
void DressUpController::dressModel() {
  for (int part = 1; part <= 4; ++part) modelRole->SetDress(part);
  for (const auto& [part, row] : lsEquipedDress) modelRole->ModelCell::SetDress(row);
}

void DressUpController::UpdateUIData() {
  dressModel();
  dressController->Reload();
  // A suit is judged by its first dress, so the test for an empty suit must come first.
  const auto fits = [](const Base_dress_suit& suit) { return !suit.Dresses().empty() && fitsLeader(*suit.Dresses()[0]); };
  showCopies(suitCell, DressPort::ListBaseDressSuit.where(fits));
  const Stats& bonus = User_dress::PerminentProperty();
  // Matched to txtProperty by position, so at most three texts may be bound. A bonus of 0 empties
  // its line.
  const std::pair<PropertyField, float> lines[] = {
      {PropertyField::Hp, bonus.hp}, {PropertyField::PAtk, bonus.pAtk}, {PropertyField::PDef, bonus.pDef}};
  for (size_t i = 0; i < txtProperty.size(); ++i)
    setText(txtProperty[i], lines[i].second > 0 ? Property::GetFieldName(lines[i].first) + " +" + shortNumber(lines[i].second) : "");
}

bool DressUpController::isChanged() { return Instance && Instance->lsEquipedDress != Instance->lsEquipedDressOri; }

// Asks about the outfit being tried on, which may hold dresses the player doesn't own.
bool DressUpController::IsDressEquiped(int did) const {
  return std::ranges::any_of(lsEquipedDress, [&](const auto& on) { return on.second->id == did; });
}

// One dress of the suit is enough here, whereas DressSingleListCell::isOn needs all of them.
bool DressUpController::IsDressSuitEquip(int dsid) const {
  return std::ranges::any_of(lsEquipedDress, [&](const auto& on) { return on.second->suitId == dsid; });
}

void DressUpController::OnClickDressComCell(const Ref<Base_dress>& row) {
  const List<Base_dress> alone{{row}};
  IsDressEquiped(row->id) ? OnClickOneKeyUndressSuit(alone) : OnClickOneKeyDressSuit(alone);
}

// Each dress replaces the one on its part, and other parts keep theirs: a suit for parts 1 and 3
// leaves 2 and 4 alone. Possession isn't checked, since this is only a trial.
void DressUpController::OnClickOneKeyDressSuit(const List<Base_dress>& rows) {
  for (const Ref<Base_dress> row : rows) lsEquipedDress[row->part] = row;
  burst(modelRole);
  playKeySound("HeroExpUp");
  UpdateUIData();
}

// The id is compared before erasing by part. If dress 50 is on part 2 and the list names dress 40
// for it, 50 stays on.
void DressUpController::OnClickOneKeyUndressSuit(const List<Base_dress>& rows) {
  for (const Ref<Base_dress> row : rows)
    if (IsDressEquiped(row->id)) lsEquipedDress.erase(row->part);
  UpdateUIData();
}

// Leaves the hero with nothing on, not in the outfit worn before, so a reset can itself be a
// change to save. ChangePage does nothing if page 1 is already showing; UpdateUIData refreshes the
// marks in either case.
void DressUpController::OnClickBtnReset() {
  lsEquipedDress.clear();
  tabController->OnSwitchTab(0);
  ChangePage(1);
  UpdateUIData();
  weakNext("XXOOa");
}

void DressUpController::ChangePage(int page) {
  // Stores the new page and compares the old one with it. Going from 1 to 3 reloads the list from
  // the top, while choosing 3 again leaves it where it was scrolled.
  if (std::exchange(dressController->currentPage, page) != page) dressController->Reload(true);
}

// Offers to save the outfit, then runs `then`, saved or not. Without `then`, closing the popup keeps the trial outfit on.
void DressUpController::OpenDressUpSaveController(Callback<> then) {
  if (!isChanged()) return then();
  const Ref<Scheme> scheme = make<Scheme>();
  // Clothes that are neither owned nor for sale can be tried on but not saved, so they are left
  // out.
  for (const auto& [part, row] : lsEquipedDress)
    if (dresses()->holds(row->id) || DressPort::IsDressCanBuy(*row)) scheme->dresses.push_back(row->id);
  // UpdateUIDress goes first, so that the maps are equal when `then` runs and leaving doesn't
  // offer to save again.
  scheme->CB = {this, [this, then] { UpdateUIDress(), then(); }};
  scheme->staysOn = !then;
  OpenUI("DressUpSave", {container(Layer::Front), Any(scheme)});
}

void DressUpController::OnClickSave() { OpenDressUpSaveController({}); }

}  // namespace dress
