// The statue: here the player obtains mounts, raises them step by step, and puts them into the line-up.
#include "data/heroes/Port_Formation.h"
#include "engine/core/answer.h"
#include "engine/core/sorting.h"
#include "features/manor/ManorScienceHousePort.h"
#include "features/manor/buildings/RideBuildingUpgrade.h"
#include "features/manor/forge/pieces.h"
#include "features/mounts/openings.h"
#include "features/mounts/ports/RidePort.h"
#include "features/mounts/skills.h"
#include "ui/blocks/needs.h"
#include "ui/blocks/waiting.h"
#include "ui/popups/buying.h"

namespace manor {
namespace {
using ManorBuildingID::StatueHall;

// Shows the mounts as a grid of cards beside a panel for the chosen one, and sends the requests
// that obtain, raise or deploy it. The lookups at the top read the player's mounts and the table
// of steps; cards, prices and panel share them and so agree. Choosing a card puts its row into
// CurGodVo, which the panel and the buttons work on. Replies to raising and deploying end in a
// redraw from the player's data. The table at the end gives the mounts code its answers about the
// manor.
Ref<User_ride> ownedMount(int rid) {
  return firstOf(playerRides(), [&](const User_ride& mount) { return mount.rid == rid && mount.lv > 0; });
}
Ref<User_ride> eggOf(int rid) {
  return firstOf(playerRides(), [&](const User_ride& mount) { return mount.rid == rid && mount.IsHatching(); });
}
// 0 means not owned. It can't be a real level, because ownedMount skips rows at level 0, so
// callers may test the result as a yes or no.
int mountLevel(const Base_ride& row) { return ownedMount(row.id) ? ownedMount(row.id)->lv : 0; }
List<Base_ride_exp> stepsOf(int rid, int lv) {
  return Base_ride_exp::table.where([&](const Base_ride_exp& step) { return step.rid == rid && step.lv == lv; });
}

// The cost of obtaining the mount, or of its next step. "": it is at the highest level, or hatching.
std::string nextCost(const Base_ride& row) {
  const Ref<User_ride> own = ownedMount(row.id);
  if (eggOf(row.id) || (own && own->lv >= row.lvMax)) return "";
  // An owned mount at level 3 with grow 2 pays the cost in the row for level 3 and grow 2. One not
  // owned has level 0 and takes the first row of that level, whatever its grow.
  const auto step = firstOf(stepsOf(row.id, mountLevel(row)), [&](const Base_ride_exp& each) { return !own || each.grow == own->grow; });
  return step ? step->cost : "";
}

class GodstatueCell : public UIDataController<Base_ride> {
 public:
  Ref<Cell> card;
  Ref<Text> txtName;

  void UpdateUI() override {
    const int lv = mountLevel(*Data());
    card->picture = "icon/ride/" + Data()->urlPic;
    card->quality = mounts::frameOf(*Data());
    card->level = lv ? text(lv) : "";
    card->state = lv ? Cell::normal : Cell::missing;
    card->corner = ridingMount() == Data()->id ? "crossed-swords" : "";
    setText(txtName, Data()->name);
  }
};

class GodstatueController : public GridDataListController<GodstatueCell> {
 public:
  Ref<RideModel> god_model;
  Ref<Image> imgSkill;
  Ref<Text> txtName, txtLv, txtSkill, txtSkillLv, txtUpgrade, txtFormation;
  Ref<Slider> growth;
  Ref<CostLine> cost, stablesPrice;
  Ref<Button> btnStables, btnSkill, btnEquipOn, btnUpgrade;
  float growthRate = .01f;  // how far the bar moves in each frame

  void OnBeforeShow() override {
    weakNext("statueChooseBtn");
    SetList(Base_ride::table.where([](const Base_ride& row) { return row.isShow == 1; }));
    // Owned mounts come first, highest level on top; those not owned count as 0 and sink to the
    // end. Sorting happens only here, so cards keep their places when a mount rises while the
    // screen is open.
    sortBy(dataList, [](const auto& a, const auto& b) { return mountLevel(*a) > mountLevel(*b); });
    // The mount in use is the default; an id handed over under "Godstatue" replaces it. The search
    // below must follow the sort, since it yields a position in the sorted list. An id that isn't
    // listed falls back to the first card.
    int wanted = ridingMount();
    take(UIViewPipeline::Get("Godstatue", true), wanted);
    const auto riding = std::ranges::find(dataList, wanted, [](const auto& row) { return row->id; });
    Reload();
    choose(riding == dataList.end() ? 0 : int(riding - dataList.begin()));
    mounts::rides()->onValueChanged.addOnce(this, &GodstatueController::redraw);  // an egg may hatch
  }
  void OnChosen(const Ref<Base_ride>& row) override {
    // Stored before the null check, so that with no row chosen the upgrade, deploy and skill
    // buttons find CurGodVo empty and do nothing.
    CurGodVo = row;
    if (!row) return;
    god_model->UpdateUI(row->urlSwf);
    needs(btnUpgrade, this, &GodstatueController::ready);
    SetCurInfo();
    // Jumps straight to the new mount's value, which SetCurInfo has just worked out. Without this
    // the bar would slide over from the previous mount's value.
    growth->set(grown);
  }
  void onUpdate() override {
    // After a redraw the bar glides to the new target. The minimum stops it there: from .495
    // towards .5 it ends at .5, not .505. A target below the current value is reached at once.
    if (growth->value != grown) growth->set(std::min(grown, growth->value + growthRate));
  }

  void OnClickUpgrade() {
    if (!CurGodVo || port<FuncPort>()->NoTimeToNext("kejiguan", .3f)) return;
    // The row is captured by value, so the purchase goes to the mount that was asked about, even
    // if CurGodVo has changed by the time the player agrees.
    askToBuy(CurGodVo->name, nextCost(*CurGodVo), {this, [this, row = CurGodVo] { grow(row); }}, CurGodVo->getway);
  }
  void OnClickEquipOn() {
    const Ref<User_formation> lineup = port<Port_Formation>()->GetFormationByType(-1);
    if (!CurGodVo || !mountLevel(*CurGodVo) || !lineup) return;
    // Pet, part and turret positions go back as the line-up holds them; only ridepos is chosen on
    // this screen.
    const Json ask{{"pidpos", lineup->pet_pos},
                   {"partpos", lineup->part_pos},
                   {"turretpos", lineup->turret_pos},
                   {"type", port<Port_Formation>()->CurFormation_type},
                   {"ridepos", CurGodVo->id}};
    api(this, "Formation.towerFormation", ask, [this](const Json&) {
      weakNext("GodFormation");
      redraw();
    });
  }
  void OnClickOpenSkill() {
    if (CurGodVo) openOver("TipRideSkillInfo", Any(make<mounts::TipRideSkillInfoVo>(CurGodVo)));
  }
  void OnClickHall() { openOver("RideBuildingUpgrade", Any(make<RideBuildingUpgradeVo>(RideBuildingUpgradeShowType::upGradePanel))); }
  void OnClickStables() { OpenUI("RideDressUpV2", {.data = CurGodVo->id}); }
  void OnClickGear() { OpenUI("GodEquipBag"); }
  void OnOpenWorldboss() { OpenUI("WorldBossV2"); }

 private:
  // If the hall's level is too low, offers to open the hall. If tokens pay for the mount, offers to open the stables.
  bool ready(bool tell) {
    const int lv = mountLevel(*CurGodVo);
    // The first check that fails decides the message. With `tell` false the method only answers
    // and shows nothing.
    if (eggOf(CurGodVo->id)) return unmet(tell, "Ride/hatching");
    if (mounts::rides()->isComposable(*CurGodVo)) {
      if (tell) tip()->ViewAnswer(say("Ride/tokensComplete"), {this, &GodstatueController::OnClickStables});
      return false;
    }
    if (lv >= CurGodVo->lvMax) return unmet(tell, "Popups/noHigherLevel");
    // With rideMaxLv 20, a mount at 19 goes on to the check of its cost, while one at 20 gets the
    // offer to open the hall.
    if (lv < propertyOf(home()->levelRow(StatueHall), "rideMaxLv", CurGodVo->lvMax))
      return ItemPort::GetUserIsHasNum(nextCost(*CurGodVo), tell);
    if (tell) tip()->ViewAnswer(say("Manor/mountLimit"), {this, &GodstatueController::OnClickHall});
    return false;
  }
  void grow(const Ref<Base_ride>& row) {
    // oldLv is read before the request leaves. Going from 0 to 1 opens "TipRideGet", from 1 to 2
    // "TipRideLvUp"; a step that only adds growth leaves the level equal and opens neither.
    api(this, "Ride.updataLv", {{"rid", row->id}}, [this, row, oldLv = mountLevel(*row)](const Json&) {
      if (const int lv = mountLevel(*row); lv != oldLv)
        openOver(oldLv ? "TipRideLvUp" : "TipRideGet", Any(make<mounts::TipRideLvUpVo>(row, lv)));
      redraw();
    });
  }
  void redraw() {
    Reload();
    SetCurInfo();
  }
  void SetCurInfo() {
    const Ref<User_ride> own = ownedMount(CurGodVo->id), egg = eggOf(CurGodVo->id);
    const mounts::AnimalSkill skill(*CurGodVo);
    const bool rides = ridingMount() == CurGodVo->id;
    const bool isWhole = own && own->lv >= CurGodVo->lvMax;
    // At level 3 with ten rows and grow 4, the bar reads "4 / 10" and fills to .4. A mount not
    // owned counts the steps of level 1, although its price comes from level 0.
    const int steps = isWhole ? 0 : int(stepsOf(CurGodVo->id, own ? own->lv : 1).size()), taken = own ? own->grow : 0;
    setText(txtName, CurGodVo->name);
    setText(txtLv, own ? say("Number/levelInFull", own->lv) : "");
    countdown(txtLv, egg ? egg->hatchTime : 0, {this, &GodstatueController::redraw}, {"h:m:s", say("Ride/hatchesIn")});
    setPicture(imgSkill, skill.icon);
    setText(txtSkill, skill.name());
    setText(txtSkillLv, own ? say("Number/level", own->lv) : "");
    // No steps means a full bar, which also avoids dividing by zero at the highest level.
    grown = steps ? float(taken) / float(steps) : 1;
    growth->text = steps ? text(taken) + " / " + text(steps) : isWhole ? say("Popups/atHighestLevel") : "";
    cost->set(nextCost(*CurGodVo));
    const bool waitsFree = mounts::rides()->isComposable(*CurGodVo);
    btnStables->kind = waitsFree ? "gold" : "plain";
    show(btnStables, !own && !egg && (waitsFree || mounts::RidePort::IsSold(*CurGodVo)));
    stablesPrice->set(waitsFree ? "" : pieceOf(CurGodVo->cost, 0));
    // Below the top, the caption depends on the level's last digit: 19 shows "Manor/levelUp", 20
    // shows "Manor/gradeUp".
    if (!own) setText(txtUpgrade, say("Manor/obtain"));
    else if (isWhole) setText(txtUpgrade, say("Popups/atHighestLevel"));
    else setText(txtUpgrade, own->lv % 10 ? say("Manor/levelUp") : say("Manor/gradeUp"));
    setText(txtFormation, say(rides ? "Lineup/deployed" : "Lineup/deploy"));
    show(btnEquipOn, bool(own));
    show(buttonOf(*this, "OnClickHall"), bool(home()->levelRow(StatueHall, 1)));
    allow(btnEquipOn, !rides);
  }
  Ref<Base_ride> CurGodVo;
  // The bar's target, from SetCurInfo; onUpdate moves the slider towards it.
  float grown = 0;
};

DESCRIBE("zelq.ui.godstatue.GodstatueCell", GodstatueCell, void, card, txtName);
DESCRIBE("zelq.ui.godstatue.GodstatueController", GodstatueController, GridDataListController<GodstatueCell>, god_model, txtName, txtLv,
         btnSkill, imgSkill, txtSkill, txtSkillLv, growth, cost, btnStables, stablesPrice, btnEquipOn, txtFormation, btnUpgrade, txtUpgrade,
         growthRate, OnClickUpgrade, OnClickEquipOn, OnClickOpenSkill, OnClickHall, OnClickStables, OnClickGear, OnOpenWorldboss);

// The lambdas look up home() when called, so they can answer before the manor exists: one open
// position, and no statue level.
static const Answer answersMounts[]{
    {mounts::openPositions, [] { return home() ? home()->GetPetOpenPos() : 1; }},
    {mounts::scienceBuffsOf, ManorScienceHousePort::GetBuffs_Jason},
    {mounts::levelForPosition, Port_Manor::GetOpenByPos},
    {mounts::statueLevel, [] { return home() && home()->GetUserHomeLand(StatueHall) ? home()->levelRow(StatueHall) : nullptr; }},
};

}  // namespace
}  // namespace manor
