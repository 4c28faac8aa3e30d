// A box for each day on which the player buys rubies, a big prize for all these days, and a free box every day.
#include "data/heroes/HeroTables.h"
#include "engine/interface/amounts.h"
#include "features/events/pieces.h"
#include "features/events/ports/Port_DailyGift.h"
#include "features/recharge/selling.h"
#include "stage/persons/HeroModel.h"
#include "ui/popups/awards.h"
#include "ui/popups/pieces.h"

namespace events {
namespace {

// One box as its cell shows it. `isGet` is 0 for a box not yet earned, 1 for one that can be
// collected and 2 for one already collected; the cell takes its picture, glow and tick from this
// number alone.
struct DailyGiftBoxCellVo {
  std::string info;
  int isGet = 0;
  Callback<> pressed;
};

class DailyGiftBoxCell : public UIDataController<DailyGiftBoxCellVo> {
 public:
  Ref<Image> img_box;
  Ref<Text> txt_info;
  Ref<SceneObject> obj_fx, objDone;

  void UpdateUI() override {
    setText(txt_info, Data().info);
    setPicture(img_box, Data().isGet == 2 ? "items/chest-open" : Data().isGet == 1 ? "items/chest" : "items/chest-plain-closed");
    show(obj_fx, Data().isGet == 1);
    show(objDone, Data().isGet == 2);
  }
  // Runs a copy of the callback, which stays whole even if the cell is given new data during the
  // call.
  void OnClickBtnCell() { Callback<>(Data().pressed)(); }
};

// Draws the plan from the gift record in Port_DailyGift. Opening the plan, returning from the
// store and collecting a box all end in UpdateUIData, which builds every box again from that
// record.
class ActivityYYDailyGiftController : public Component {
 public:
  Ref<PlanBanner> banner;
  Ref<Text> txt_progress, txt_gift_info;
  Ref<CellItemList> cellItemList;
  Ref<HeroModel> heroModel_show;
  Ref<Slider> img_progress;
  Ref<DailyGiftBoxCell> cell_free, cell_big, dailyGiftBox;

  void SetData(const Ref<Base_plan>& plan) {
    _plan = plan;
    showHero();
    ask();
  }
  void OnClickOpenRecharge() { recharge::openStoreThen({this, &ActivityYYDailyGiftController::ask}); }

 private:
  // These values are sent to the server as "type": 0, 1 and 2. Their order must not change.
  enum Prize { freePrize, dayPrize, bigPrize };
  void ask() { api(this, "PlanRechargeDay.open", {{"pid", _plan->id}}, &ActivityYYDailyGiftController::UpdateUIData); }

  // The plan's picture is a hero's id and look, such as "1005_2".
  void showHero() {
    // "1005_2" gives hero 1005 with look 2. An id that is not in the hero table hides the model,
    // and a look below 1 is raised to 1.
    const Ref<Base_pet> hero = HeroTables::GetBasePetByID(numberOf(_plan->pic, 0, '_'));
    show(heroModel_show, bool(hero));
    if (hero) heroModel_show->UpdateUI(hero, std::max(1, numberOf(_plan->pic, 1, '_')));
  }

  void UpdateUIData() {
    const Ref<activities::User_DailyGift> gift = port<activities::Port_DailyGift>()->userDailyGift;
    // Without a record there is nothing to draw, so the panel stays as it is.
    if (!gift) return;
    banner->set(_plan->name, gift->info, "");
    banner->setEnd(gift->et);
    cellItemList->setData(gift->awards);
    setText(txt_gift_info, gift->bigAwardsInfo);
    setText(txt_progress, say("Events/giftProgress", gift->cur, gift->max, withSeparators(text(gift->todayRecharge))));
    cell_free->Data(boxOf(say("Events/freeDaily"), gift->freeAwards, gift->freeAwardsGet, {{"type", int(freePrize)}}));
    DailyGiftBoxCellVo big = boxOf(say("Events/allDays", gift->max), gift->bigAwards, gift->bigAwardsGet, {{"type", int(bigPrize)}});
    // A collected big box loses its callback, so a tap on it does nothing. The free and daily
    // boxes keep theirs and show their contents.
    if (big.isGet > 1) big.pressed = {};
    cell_big->Data(big);

    std::vector<DailyGiftBoxCellVo> boxes;
    // `day` counts from 0: the first box is titled with 1 but sends index 0.
    for (const Ref<UserDataGiftDayData>& day : gift->listDays)
      boxes.push_back(boxOf(say("Events/day", day->day + 1), day->awards, day->awardsget, {{"type", int(dayPrize)}, {"index", day->day}}));
    showCopies(dailyGiftBox, boxes);
    // Collected boxes count as well as those still waiting. With 7 days, 3 collected and 1
    // waiting, the bar stands at 4/7.
    const auto earned = std::ranges::count_if(boxes, [](const DailyGiftBoxCellVo& box) { return box.isGet > 0; });
    setPart(img_progress, boxes.empty() ? 0 : float(earned) / float(boxes.size()), "");
  }

  // A tap collects an earned box, and shows the contents of any other.
  DailyGiftBoxCellVo boxOf(const std::string& name, const std::string& awards, int status, Json which) {
    // `which` is a copy, so adding the plan's id leaves the caller's value alone. The callback
    // keeps the status of this moment, which is why the boxes must be rebuilt after a collection.
    which.set("pid", _plan->id);
    const auto pressed = [this, name, awards, status, which] {
      if (status == 0 || status == 2) showBoxContents(awards, name);
      if (status == 1)
        api(this, "PlanRechargeDay.getAwards", which, [this](const Json& reply) { showGained(reply), UpdateUIData(), refreshPlanDots(); });
    };
    return {name, status, {this, pressed}};
  }

  Ref<Base_plan> _plan;
};

}  // namespace

DESCRIBE("DailyGiftBoxCell", DailyGiftBoxCell, void, img_box, txt_info, obj_fx, objDone, OnClickBtnCell);
DESCRIBE("zelq.ui.activityplan.ActivityYYDailyGiftController", ActivityYYDailyGiftController, void, banner, txt_progress, txt_gift_info,
         cellItemList, heroModel_show, img_progress, cell_free, cell_big, dailyGiftBox, SetData, OnClickOpenRecharge);

}  // namespace events
