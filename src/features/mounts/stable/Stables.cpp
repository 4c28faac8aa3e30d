// The stables: the list of mounts, the chosen one, and the popup for buying it.
#include "features/mounts/openings.h"
#include "features/mounts/ports/RidePort.h"
#include "features/mounts/skills.h"
#include "services/Language.h"
#include "stage/persons/RideModel.h"
#include "ui/blocks.h"
#include "ui/popups/buying.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"
#include "ui/top/MainTopBtn.h"
#include "ui/views/renewal.h"

namespace mounts {
namespace {

// A mount's picture, name and level. It is dim if the player doesn't own the mount.
class RideInfo : public UIDataController<Base_ride> {
 public:
  Ref<Cell> rideComCell;
  Ref<Text> txtRideName, txtRideInfo;
  Ref<SceneObject> selectObj;

  void UpdateUI() override {
    const Ref<User_ride> own = rides()->GetUserRideId(Data()->id);
    // A mount that the player doesn't own counts as level 0, so with an lvMax of 50 its label
    // reads "0/50". From lvMax on, the numbers give way to the text "Ride/top".
    const int lv = own ? own->lv : 0;
    rideComCell->picture = "icon/ride/" + Data()->urlPic;
    rideComCell->quality = frameOf(*Data());
    rideComCell->state = own ? Cell::normal : Cell::missing;
    rideComCell->corner = own && own->equip > 0 ? "check-mark" : "";
    setText(txtRideName,
            say("Ride/nameAndLevel", Data()->name, lv < Data()->lvMax ? format("{0}/{1}", lv, Data()->lvMax) : say("Ride/top")));
    setText(txtRideInfo, Data()->info);
  }
};
DESCRIBE("zelq.ui.common.ride.RideInfo", RideInfo, void, rideComCell, txtRideName, txtRideInfo, selectObj);

// A mount's first four stats at a level, compared with those at its highest.
class RideStats : public Component {
 public:
  std::vector<Ref<Text>> txtProperty;
  std::vector<Ref<Slider>> slidProperty;

  // Here lv counts from 1, but statsAt takes it from 0, so callers must pass at least 1. The bars
  // measure against the highest level: with an lvMax of 50, top is statsAt(49, 4), because 49 / 10
  // gives 4 grades.
  void set(const Base_ride& row, int lv, int gradeUps = 0) {
    static constexpr std::pair<PropertyField, float StatValues::*> shown[] = {{PropertyField::Hp, &StatValues::hp},
                                                                              {PropertyField::PAtk, &StatValues::pAtk},
                                                                              {PropertyField::PDef, &StatValues::pDef},
                                                                              {PropertyField::MAtk, &StatValues::mAtk},
                                                                              {PropertyField::MDef, &StatValues::mDef}};
    const Stats now = row.statsAt(lv - 1, gradeUps),
                top = row.statsAt(row.lvMax - 1, (row.lvMax - 1) / 10);  // each tenth level brings a grade
    size_t line = 0;
    for (const auto& [field, stat] : shown) {
      // A stat whose top value isn't positive takes no line, and the next stat moves up into its
      // place. This also keeps the division below from having a zero divisor. The number of text
      // fields sets the limit: with four of them and five positive stats, MDef is left out.
      if (line == txtProperty.size() || top.*stat <= 0) continue;
      setText(txtProperty[line], Property::GetFieldName(field));
      // The index moves on only here, after both parts of the line are filled. slidProperty must
      // have a slider for each text, as only the size of txtProperty is checked. A stat of 30 with
      // a top of 120 fills a quarter of the bar.
      setPart(slidProperty[line++], now.*stat / top.*stat, shortNumber(now.*stat));
    }
  }
};
DESCRIBE("RideStats", RideStats, void, txtProperty, slidProperty);

// Offers one mount for its cost. The BuyRideVo brings the mount, OnSucceed for the time after the
// purchase and, if the opener wants it, OnCostNotEnough, which replaces the usual reaction to a
// cost that can't be paid.
class TipRideBuyController : public UIViewController<BuyRideVo> {
 public:
  Ref<RideInfo> rideInfo;
  Ref<RideStats> stats;
  Ref<Image> skillIcon;
  Ref<Text> txtSkillName, txtSkillInfo;
  Ref<CostLine> txtSpar;

  void onCreate() override {
    UIViewController::onCreate();
    const Ref<TouchEvents> touches = skillIcon->object().getOrAdd<TouchEvents>();
    touches->onDown.add(this, [this](const Touch&) { onPointerClickDownSkillIcon(); });
    touches->onUp.add(this, [](const Touch&) { tip()->ViewBriefHide(); });
    touches->onExit.add(this, [](const Touch&) { tip()->ViewBriefHide(); });
  }

  void UpdateUI() override {
    const Ref<Base_ride> row = Data()->ride;
    const AnimalSkill skill(*row);
    rideInfo->Data(row);
    // This writes to the same label as RideInfo::UpdateUI, so it has to come after the row is
    // handed over.
    if (!row->getway.empty()) setText(rideInfo->txtRideInfo, row->info + "\n" + row->getway);
    // The offer describes the mount at level 1, in its stats as well as in its skill.
    stats->set(*row, 1);
    setPicture(skillIcon, skill.icon);
    setText(txtSkillName, skill.name());
    setText(txtSkillInfo, skill.info(1));
    txtSpar->set(pieceOf(row->cost, 0));
    // OnCostNotEnough runs only if tell is true, so a silent check never sets it off. It returns
    // false afterwards, which keeps the purchase from going ahead. In the other cases the cost
    // line decides.
    needs("OnClickBtnBuyRide", this, [this](bool tell) {
      if (!tell || !Data()->OnCostNotEnough || holdsAll(pieceOf(Data()->ride->cost, 0))) return txtSpar->canPay(tell);
      Data()->OnCostNotEnough(Data()->ride);
      return false;
    });
  }

  void OnClickBtnBuyRide() {
    const Ref<BuyRideVo> offer = Data();
    // The lambda keeps its own reference to the offer, so the answer is matched with the mount
    // that was asked for even if the popup's data has changed by then.
    if (offer) api(this, "Ride.Buy", {{"rid", offer->ride->id}}, [offer] { offer->OnSucceed(offer->ride), CloseUI("TipRideBuy"); });
  }

 private:
  void onPointerClickDownSkillIcon() {
    if (!Data()) return;
    const AnimalSkill skill(*Data()->ride);
    tip()->ViewBriefShow(make<TipBriefVO>(skill.name(), skill.info(1), skillIcon->at.middle()));
  }
};
DESCRIBE("zelq.ui.tip.TipRideBuyController", TipRideBuyController, ViewController, rideInfo, stats, skillIcon, txtSkillName, txtSkillInfo,
         txtSpar, OnClickBtnBuyRide);

// The page follows the chosen row: OnChosen fills in the model, stats, skill, chips and buttons
// for it. Changes to the player's mounts or chips lead to redraw, which reloads the list and makes
// the choice again. The ways to get a mount (buying, composing and the statue price) all end in
// welcome.
class Stables : public DataListController<RideInfo> {
 public:
  Ref<RideModel> rideModel;
  Ref<RideStats> stats;
  Ref<Image> skillIcon;
  Ref<Text> txtSkillName, txtSkillInfo, txtHatch, txtLineup;
  Ref<Slider> chips;
  Ref<SceneObject> objChips;
  Ref<Button> btnGrow, btnCompose, btnStatue, btnBuy, btnLineup;
  Ref<CostLine> statuePrice, price;

  void onCreate() override {
    DataListController::onCreate();
    renewAt(*this, "Ride.init");
    needs(btnBuy, this, [this](bool tell) {
      // A floor of 0 means that nothing blocks the purchase, which also holds before a mount is
      // chosen. Any other number blocks it and goes into the message.
      const int floor = shown ? RidePort::FloorBefore(*shown) : 0;
      return !floor || unmet(tell, say("Shop/towerFirst", floor));
    });
  }
  void OnBeforeShow() override {
    rides()->onValueChanged.addOnce(this, &Stables::redraw);
    rides()->OnValueChangeChip.addOnce(this, &Stables::redraw);
    SetList(RidePort::ListBase());
    int fought = 0;
    // OnChosen stores the mount's id under this same name, so coming back to the page finds the
    // mount that was last looked at. If no row has the id, chosen keeps its value.
    take(UIViewPipeline::Get("RideDressUpV2", true), fought);
    for (int i = 0; i < itemCount(); ++i)
      if (dataList[size_t(i)]->id == fought) chosen = i;
    redraw();
  }
  void renew() override { redraw(); }

  void OnChosen(const Ref<Base_ride>& row) override {
    // The model is loaded only when the row really changes. A redraw after new chips passes the
    // same row again and leaves the model alone.
    if (std::exchange(shown, row) != row && row) rideModel->UpdateUI(row->urlSwf);
    if (!row) return;
    MainTopBtn::AddVoToBackView("RideDressUpV2", row->id);
    const Ref<User_ride> own = rides()->GetUserRideId(row->id);
    // Level 0 is raised to 1, because stats->set subtracts 1 from the level to get its index.
    const int lv = own ? std::max(own->lv, 1) : 1, held = rides()->GetChipNum(row->id);
    const AnimalSkill skill(*row);
    stats->set(*row, lv, own ? own->starAdd : 0);
    setPicture(skillIcon, skill.icon);
    setText(txtSkillName, skill.title(lv));
    setText(txtSkillInfo, skill.info(lv));
    // The divisor is at least 1, so a synnum of 0 can't divide by zero. Holding 30 of 80 chips
    // fills .375 of the bar. With 100 of 80 the bar stops at full, while the text still says
    // "100/80".
    setPart(chips, std::min(1.f, float(held) / float(std::max(row->synnum, 1))), format("{0}/{1}", held, row->synnum));
    show(objChips, !own);
    // An owned mount has the buttons for growing and for the line-up. One that isn't owned has the
    // compose button, in gold if it can be composed now. Only if it can't are the statue price
    // and, for mounts on sale, the purchase offered as well.
    const bool waitsFree = rides()->isComposable(*row);
    btnCompose->kind = waitsFree ? "gold" : "plain";
    show(btnCompose, !own);
    show(btnStatue, !own && !waitsFree);
    show(btnGrow, bool(own));
    statuePrice->set(row->priceAtStatue());
    show(btnBuy, !own && !waitsFree && RidePort::IsSold(*row));
    price->set(pieceOf(row->cost, 0));
    show(btnLineup, bool(own));
    setText(txtLineup, say(waitsForPlace() ? "Lineup/deploy" : "House/FormationNew"));
    const bool hatches = own && own->IsHatching();
    show(txtHatch, hatches);
    countdown(txtHatch, hatches ? own->hatchTime : 0, renewsPage, {"h:m:s", say("Ride/hatchesIn")});
  }

  void OnClickBuy() {
    // OnCostNotEnough stays unset here, so the popup leaves a cost that is too high to its cost
    // line.
    const Ref<BuyRideVo> offer = make<BuyRideVo>();
    offer->ride = shown;
    offer->OnSucceed = {this, &Stables::welcome};
    OpenUI("TipRideBuy", {container(Layer::Front), Any(offer)});
  }
  // Makes the mount from its chips. If there are too few, opens the popup for snatching them.
  void OnClickCompose() {
    // The row is captured by value, because the player may have chosen another mount before the
    // answer comes.
    if (rides()->GetChipNum(shown->id) >= shown->synnum)
      return rides()->ToHeCheng(shown->id, {this, [this, row = shown] { welcome(row); }});
    // The first value names the wanted chips and their number: for id 7 and a synnum of 80 it is
    // "rf_7:80".
    OpenUI("TipRideSnatch",
           {container(Layer::FrontTop), Any(make<TipRideSnatchVo>(format("rf_{0}:{1}", shown->id, shown->synnum), shown->id))});
  }
  // Puts the mount in the next free place. If there is none, the player chooses whose place it takes.
  void OnClickLineup() {
    // This takes the places to be filled from the first without gaps, so the number of placed
    // mounts gives the next free one: with two placed, it is 3. If only two places are open, the
    // popup is opened instead.
    const int next = rides()->GetPetFightOnNum() + 1;
    if (waitsForPlace() && next <= openPositions())
      return api(this, "Ride.setFormation", {{"rid", shown->id}, {"index", next}}, &Stables::redraw);
    const auto lineup = make<TipRideFormationVo>();
    // A mount that already has a place isn't passed on as a newcomer, so the popup then opens just
    // to show and change the line-up.
    if (waitsForPlace()) lineup->newcomer = shown->id;
    OpenUI("TipRideFormation", {container(Layer::FrontTop), Any(lineup)});
  }
  void OnClickGrow() { OpenUI("Godstatue", {.data = shown->id}); }
  void OnClickObtain() {  // buys the mount at the price of the statue hall
    const auto obtain = [this, row = shown] { api(this, "Ride.updataLv", {{"rid", row->id}}, [this, row] { welcome(row); }); };
    // The price is checked before the question, so a player who can't pay isn't asked to confirm.
    // The request is sent only from the confirmation.
    if (statuePrice->canPay()) askToBuy(shown->name, shown->priceAtStatue(), {this, obtain}, shown->getway);
  }
  void OnClickBeasts() { OpenUI("RideSystem"); }
  void OnClickCollection() { OpenUI("CollectionAttribute", {container(Layer::Front), 1}); }

 private:
  // An equip of 0 means that the mount has no place in the line-up. A mount for which grown
  // returns null isn't waiting either.
  bool waitsForPlace() const {
    const Ref<User_ride> own = rides()->grown(shown->id);
    return own && own->equip == 0;
  }
  void redraw() {
    Reload();
    // If nothing has been chosen yet, the first row is taken. Choosing the same row again is what
    // refreshes the details beside the list.
    choose(std::max(chosen, 0));
  }
  // The page is redrawn first, so that it is up to date behind the popup. If grown returns null
  // for the mount, the redraw is all that happens.
  void welcome(const Ref<Base_ride>& row) {
    redraw();
    if (rides()->grown(row->id)) OpenUI("TipRideGet", {container(Layer::FrontTop), Any(make<TipRideGetVo>(row))});
  }

  // The row that OnChosen received last, null until then. The button handlers use it without a
  // check, so they count on a row having been chosen.
  Ref<Base_ride> shown;
};
DESCRIBE("Stables", Stables, DataListController<RideInfo>, rideModel, stats, skillIcon, txtSkillName, txtSkillInfo, txtHatch, chips,
         objChips, btnGrow, btnCompose, btnStatue, statuePrice, btnBuy, price, btnLineup, txtLineup, OnClickBuy, OnClickCompose,
         OnClickLineup, OnClickGrow, OnClickObtain, OnClickBeasts, OnClickCollection);

}  // namespace
}  // namespace mounts
