// The wagon's skins: the list, and a page for each skin.
#include "data/Port_Charge.h"
#include "data/heroes/HeroTables.h"
#include "data/items/ItemPort.h"
#include "data/towers/Port_TowerBuild.h"
#include "engine/core/answer.h"
#include "platform/KestruneSDK.h"
#include "services/Language.h"
#include "stage/persons/HeroModel.h"
#include "ui/FuncPort.h"
#include "ui/blocks.h"
#include "ui/blocks/needs.h"
#include "ui/popups/buying.h"
#include "ui/popups/neighbours.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"

namespace {

// These values are compared with type in the skin table, so the start and the order must stay:
// collected is 3, forCurrency 4 and forMoney 5.
enum SkinKind { collected = 3, forCurrency, forMoney };

// A skin with its one possible action: use, get or buy.
class SkinOffer : public UIDataController<TowerDressVo> {
 public:
  Ref<HeroModel> contModel;
  Ref<Text> txt_name, txt_lock, txt_money;
  Ref<Slider> progress;
  Ref<Button> btnUse, btnGet, btnBuy;
  Ref<SceneObject> objInUse;

  void UpdateUI() override;
  void OnClickSelect();
  void OnClickGet();
  void OnClickBuy();

 protected:
  // The key is the same for all offers, so a tap on one skin also holds back a tap on another.
  static bool tapsTooFast() { return port<FuncPort>()->NoTimeToNext("towerskin", 1.2f); }

 private:
  void SetSlideNum();
  void BuySkinMoney();
  Ref<OrvelSkuDetail> product() const { return port<Port_Gear>()->GetPrizeByFPID(Data()->dataBase->fpid); }
};

class TowerDressCell : public SkinOffer {
 public:
  void OnClickInfo() {
    if (!tapsTooFast()) OpenUI("TowerDressInfoPanel", {.parent = container(Layer::Front), .data = Any(Data())});
  }
};

class TowerDressController : public GridDataListController<TowerDressCell> {
 public:
  void onStart() override { port<Port_TowerBuild>()->onValueChangedSkin.add(this, &TowerDressController::UpdateUI); }
  void renew() override { Port_TowerBuild::ToApiOpen({this, &TowerDressController::UpdateUI}); }

 private:
  void UpdateUI();
};

class TowerDressInfoCell : public UIDataController<Base_skill_buff> {
 public:
  Ref<Image> imgIcon;
  Ref<Text> txtName, txtInfo;
  void UpdateUI() override {
    setPicture(imgIcon, "icon/skillbuff/" + Data()->urlPic);
    setText(txtName, Data()->name);
    setText(txtInfo, User_skill_buff(1, Data()->id).Info());
  }
};

// Shows one skin through the SkinOffer it contains, and the skin's buffs below. Opened without a
// skin, it takes the first of allSkins, and the arrows walk through that same order.
class TowerDressInfoController : public UIViewController<TowerDressVo> {
 public:
  Ref<SkinOffer> offer;
  Ref<Text> txt_info;
  Ref<TowerDressInfoCell> cellRes;
  Ref<SceneObject> objNoPro;

  void onStart() override { port<Port_TowerBuild>()->onValueChangedSkin.add(this, &TowerDressInfoController::redraw); }
  void UpdateUI() override;
  void UpdateUINull() override;
  void OnClickLeft() { turn(-1); }
  void OnClickRight() { turn(1); }

 private:
  void turn(int by);
  // A turn by 0 looks up the same id in a fresh list, so the page gets the skin's present record,
  // for example after a purchase.
  void redraw() { turn(0); }
};

// Owned skins must come first: TowerDressController places its second heading at the number of
// owned skins.
std::vector<Ref<TowerDressVo>> allSkins() {
  std::vector<Ref<TowerDressVo>> skins = port<Port_TowerBuild>()->GetVoListUser();
  std::ranges::copy(port<Port_TowerBuild>()->GetVoListBase(), std::back_inserter(skins));
  return skins;
}

Reply thenSay(TextId textId) {
  // Tied to the tip and not to a cell, so the message doesn't depend on the cell that sent the
  // request.
  return {tip().get(), [textId] { tip()->ViewSys(say(textId)); }};
}

static const Answer skinsAnswer{ownsCarSkin, [](int id) { return bool(port<Port_TowerBuild>()->GetListUserByID(id)); }};

}  // namespace

DESCRIBE("zelq.ui.tower.SkinOffer", SkinOffer, UIDataController<TowerDressVo>, contModel, txt_name, txt_lock, txt_money, progress, btnUse,
         btnGet, btnBuy, objInUse, OnClickSelect, OnClickGet, OnClickBuy);
DESCRIBE("zelq.ui.tower.TowerDressCell", TowerDressCell, SkinOffer, OnClickInfo);
DESCRIBE("zelq.ui.tower.TowerDressController", TowerDressController, GridDataListController<TowerDressCell>);
DESCRIBE("zelq.ui.tower.TowerDressInfoCell", TowerDressInfoCell, UIDataController<Base_skill_buff>, imgIcon, txtName, txtInfo);
DESCRIBE("zelq.ui.tower.TowerDressInfoController", TowerDressInfoController, UIViewController<TowerDressVo>, offer, txt_info, cellRes,
         objNoPro, OnClickLeft, OnClickRight);

// --- one skin

void SkinOffer::UpdateUI() {
  const Base_tower_building_skin& skin = *Data()->dataBase;
  const Ref<User_tower_building_skin> own = Data()->dataUser;
  // An owned skin gets 0, which matches no SkinKind, so the parts for getting and buying disappear
  // together.
  const int offered = own ? 0 : skin.type;
  const Ref<User_tower_building> car = port<Port_TowerBuild>()->user_Tower_Building;
  contModel->UpdateUI(modelOf(car ? car->BaseData() : nullptr, Data()->dataBase), false);
  showName(txt_name, skin.name, skin.quality - 1);
  setText(txt_lock, own ? "" : skin.openlockinfo);
  show(btnUse, own && !own->used);
  show(objInUse, own && own->used);
  show(btnGet, offered == collected);
  show(progress, offered == collected);
  show(btnBuy, offered == forCurrency || offered == forMoney);
  if (offered == collected) SetSlideNum();
  // Owned and collected skins end in the else branch with empty texts, which clears a price left
  // by the skin this cell showed before.
  if (offered == forCurrency) sayPrice(txt_money, skin.price, Func::MoneyItemToIcon(skin.price, 30, " "));
  else sayPrice(txt_money, "", offered == forMoney && product() ? product()->priceInfo : "");
  for (const Ref<Button>& button : {btnGet, btnBuy})
    needs(button, this, [this](bool tell) {
      // Data() is read when the check runs, as the local skin above is gone by then. Money needs a
      // product in the store; the other kinds need enough of the price.
      if (Data()->dataBase->type == forMoney) return product() || unmet(tell, "Store/none");
      return canPay(Data()->dataBase->price, tell);
    });
}

void SkinOffer::SetSlideNum() {
  const Base_tower_building_skin& skin = *Data()->dataBase;
  const int64_t held = Func::GetUserHasNum(skin.PriceType());
  // A price of 0 counts as 1 to avoid a division by zero, and the bar stops at full: 30 of 40
  // gives 0.75, while 50 of 40 gives 1 with the text 50/40.
  setPart(progress, std::min(float(held) / float(std::max(skin.PriceNum(), 1)), 1.f), format("{0}/{1}", held, skin.PriceNum()));
}

void SkinOffer::OnClickSelect() { Port_TowerBuild::ToApiSelectUse(Data()->dataBase->id, thenSay("Popups/used")); }

void SkinOffer::OnClickGet() {
  if (!tapsTooFast()) Port_TowerBuild::ToApiBuy(Data()->dataBase->id, thenSay("Car/paintBought"));
}

void SkinOffer::OnClickBuy() {
  if (tapsTooFast()) return;
  if (Data()->dataBase->type == forMoney) return BuySkinMoney();
  const Base_tower_building_skin& skin = *Data()->dataBase;
  // The id is copied because the player confirms later, when this cell may already show another
  // skin.
  askToBuy(skin.name, skin.price, {this, [this, id = skin.id] { Port_TowerBuild::ToApiBuy(id, thenSay("Popups/bought")); }});
}

void SkinOffer::BuySkinMoney() {
  const Base_tower_building_skin& skin = *Data()->dataBase;
  // The message needs both a credited payment and an ok in the reply; in other cases nothing is
  // said here.
  const Paid paid{tip().get(), [](bool credited, const Json& reply) {
                    if (credited && reply.has("ok")) tip()->ViewSys(say("Popups/bought"));
                  }};
  const Json order{{"sid", skin.id}};
  // product() must not be null here. The condition that UpdateUI puts on btnBuy asks for it.
  KestruneSDK::Instance()->payCommon({1, skin.fpid, product()->price, skin.name, skin.name, ""}, paid, ChargeType::TowerSkin, order.dump());
}

// --- the list

void TowerDressController::UpdateUI() {
  dataList = allSkins();
  const int owned = int(port<Port_TowerBuild>()->GetVoListUser().size());
  tbView->sections.clear();
  const bool isOneRow = itemCount() <= tbView->most;  // needs no headings, as all skins are in sight
  // A section is a first index and a heading. With 3 of 8 skins owned, the headings stand at 0 and
  // 3. If none or all are owned, one part would be empty, so there are no headings.
  if (!isOneRow && owned > 0 && owned < itemCount()) tbView->sections = {{0, say("Car/owned")}, {owned, say("Car/others")}};
  Reload();
}

// --- the detail

void TowerDressInfoController::UpdateUI() {
  std::vector<Ref<Base_skill_buff>> buffs;
  for (const BuffJsonOV& buff : Data()->dataBase->DicBuffs())
    if (const Ref<Base_skill_buff> row = HeroTables::ListBaseSkillBuffs.find(buff.buffId)) buffs.push_back(row);
  offer->Data(Data());
  setText(txt_info, Data()->dataBase->info);
  showCopies(cellRes, buffs);
  show(objNoPro, buffs.empty());
}

void TowerDressInfoController::UpdateUINull() {
  if (const std::vector<Ref<TowerDressVo>> skins = allSkins(); !skins.empty()) Data(skins[0]);
}

void TowerDressInfoController::turn(int by) {
  if (!Data()) return;
  const std::vector<Ref<TowerDressVo>> skins = allSkins();
  // Compared by id, since the list may hold other objects than the page does, and a purchase moves
  // a skin into the owned part.
  const auto shown = std::ranges::find(skins, Data()->dataBase->id, [](const Ref<TowerDressVo>& skin) { return skin->dataBase->id; });
  // Adding the size keeps the sum from going below zero before the cast. With 5 skins, a turn by
  // -1 from 0 gives 4, and a turn by 1 from 4 gives 10 % 5 = 0. An id that isn't found counts as
  // 5, so a turn by 0 then shows the first skin.
  Data(skins[size_t(shown - skins.begin() + std::ssize(skins) + by) % skins.size()]);
}
