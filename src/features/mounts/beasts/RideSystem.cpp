// The page of beasts: the list, and the chosen beast with the cost of its next step.
#include "data/heroes/Port_Formation.h"
#include "data/player/UserPort.h"
#include "engine/interface/sparks.h"
#include "features/mounts/openings.h"
#include "features/mounts/ports/Port_RidePet.h"
#include "features/mounts/skills.h"
#include "services/Language.h"
#include "services/Singleton.h"
#include "stage/persons/RideModel.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/blocks.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"
#include "ui/top/MainTopBtn.h"
#include "ui/views/renewal.h"

namespace mounts {
namespace {

// The line-up stores just an id, so the player's own beasts are asked as well.
bool standsInLineup(const Base_animal& row) {
  return beasts()->IsContainRideId(row.id) && port<Port_Formation>()->CheckFormationAnimal(row.id);
}

// One beast of each group: the player's own, or else the first grade.
List<Base_animal> listedBeasts() {
  List<Base_animal> rows;
  for (const Ref<User_animal> own : beasts()->GetUserRides(false)) rows.add(own->BaseRide());
  // The player's beasts are already in rows, so they keep out the first grade of their group. With
  // a grade 3 beast of group 7 and none of group 8, the list gets that beast and the grade 1 row
  // of group 8.
  for (const Ref<Base_animal> row : Port_RidePet::ListBase())
    if (row->grade == 1 && !firstOf(rows, [&](const Base_animal& listed) { return listed.groupId == row->groupId; })) rows.add(row);
  std::ranges::stable_sort(rows.all, {}, [](const Ref<Object>& row) { return cast<Base_animal>(row)->sortId; });
  return rows;
}

// Steps are looked up by level and then by grow: a beast at level 3 with grow 2 gets the level 3
// step whose grow is 2. Without a beast it is the first step of level 0, the cost of taming. Null
// if no step matches, which callers must expect.
Ref<Base_animal_exp> nextStep(const Base_animal& row) {
  const Ref<User_animal> own = beasts()->grown(row.id);
  return firstOf(Port_RidePet::stepsOf(row.id, own ? own->lv : 0),
                 [&](const Base_animal_exp& step) { return !own || step.grow == own->grow; });
}

class RideListCell : public UIDataController<Base_animal> {
 public:
  Ref<Cell> cardHead;
  Ref<Text> txtName, txtType;
  Ref<SceneObject> tipFight, selectObj;
  Ref<RedNodeController> redNode;

  void UpdateUI() override {
    const Ref<User_animal> own = beasts()->grown(Data()->id);
    cardHead->picture = "icon/ride/" + Data()->urlPic;
    cardHead->quality = frameOf(*Data());
    // getway is text that holds the level from which the beast counts as open. If it is 1, a beast
    // at level 0 still shows the padlock.
    const bool isOpen = own && own->lv >= as<int>(Json(Data()->getway));
    cardHead->state = isOpen ? Cell::normal : Cell::missing;
    cardHead->corner = isOpen ? "" : "padlock";
    redNode->SetNodeName("root/ride/rid_" + text(Data()->id));
    showName(txtName, Data()->name, Data()->quality);
    setText(txtType, own ? say("Ride/beastLevel", own->lv) : "");
    show(tipFight, standsInLineup(*Data()));
  }
  // Both nodes belong to the whole page, so the mark appears on every beast the player has, not on
  // the one that can rise.
  bool GetRed() const { return beasts()->IsContainRideId(Data()->id) && (isRed("root/ride/rideStar") || isRed("root/ride/rideUpgrade")); }
};
DESCRIBE("zelq.ui.ride.RideListCell", RideListCell, void, cardHead, txtName, txtType, tipFight, selectObj, redNode, GetRed);

// One kind of chip that the next step needs. A tap opens the popup for snatching it.
class RideSystemUpgradeCell : public UIDataController<std::string> {
 public:
  Ref<Cell> rimg_load;
  Ref<Text> txt_num, txt_name;
  int beast = 0;

  void UpdateUI() override {
    // Data() is an entry such as "rf_5101:4": the part before the colon finds the chip, the 4 is
    // the amount needed. With two in stock the cell reads "2/4" in the bad colour. An unknown code
    // leaves the cell as it was.
    const auto chip = Base_animal_chip::table.first([&](const Base_animal_chip& row) { return row.code == kindOfEntry(Data()); });
    if (!chip) return;
    rimg_load->picture = "icon/ridechip/" + chip->urlpic;
    rimg_load->corner = "puzzle";
    rimg_load->quality = theme::Quality(std::clamp(chip->quality, 0, 5));
    setText(txt_name, chip->name);
    setText(txt_num, format("{0}/{1}", ItemPort::GetUserHasNum(Data()), countOfEntry(Data())));
    txt_num->look.colour = ItemPort::Holds(Data()) ? theme::good : theme::bad;
    // Snatching is allowed only while chips are short; with enough of them the tap gets a message
    // instead.
    needs("OnClickUseCell", this, [this](bool tell) { return !ItemPort::Holds(Data()) || unmet(tell, "Ride/enoughTokens"); });
  }
  void OnClickUseCell() { OpenUI("TipRideSnatch", {container(Layer::FrontTop), Any(make<TipRideSnatchVo>(Data(), beast))}); }
};
DESCRIBE("zelq.ui.ride.RideSystemUpgradeCell", RideSystemUpgradeCell, void, rimg_load, txt_name, txt_num, OnClickUseCell);

// bCurRide is the state that the whole page hangs on. renew asks the server, then UpdateUI refills
// the list and chooses a row; OnChosen stores that row and draws the model, cost, progress and
// times from it. Both upgrade calls and the line-up call end in UpdateUI again, so the same path
// redraws everything.
class RideSystemController : public DataListController<RideListCell> {
 public:
  Ref<RideModel> rideModel;
  Ref<RideSystemUpgradeCell> obj_pref_mat;
  Ref<Text> txt_name, txt_btn, txt_price, txt_get, txt_lv, txt_property_num, txt_time, txt_time_noFight;
  Ref<Slider> img_Slide, img_progress;
  Ref<SceneObject> obj_property, obj_cost;
  Ref<Button> btnUpgrade, btnFormation;

  void onCreate() override {
    DataListController::onCreate();
    renewAt(*this, "Ride.init");  // the server sends this when another player has snatched a chip
    port<UserPort>()->onValueChanged.add(this, &RideSystemController::showNeeds);
  }
  void renew() override {
    needs(btnUpgrade, this, &RideSystemController::ready);
    // An id kept for this page replaces the earlier choice, so that coming back shows the beast
    // last looked at; OnChosen stores it.
    if (int fought = 0; take(UIViewPipeline::Get("RideSystem", true), fought)) bCurRide = Base_animal::table.find(fought);
    api(this, "Ride.init", Json::members({}), [this] {
      UpdateUI();
      if (chosen >= 0) tbView->showItem(chosen);
      // renew can run again while the clock is on, and a second clock must not join the first.
      cancel(&RideSystemController::UpdateUITime);
      every(1, &RideSystemController::UpdateUITime, 1);
    });
  }
  void OnBeforeHide() override { cancelAll(); }

  void OnChosen(const Ref<Base_animal>& row) override {
    bCurRide = row;
    if (!row) return;
    MainTopBtn::AddVoToBackView("RideSystem", row->id);
    const Ref<User_animal> own = beasts()->grown(row->id);
    // UpdateUI chooses again after each reply, mostly the same beast; its model is then left
    // alone.
    if (rideModel->Data() != row) rideModel->Data(row);
    showName(txt_name, row->name, row->quality);
    setText(txt_btn, !own ? say("Ride/tame") : say(own->lv < row->lvMax ? "Popups/levelUp" : "Popups/atHighestLevel"));
    show(btnFormation, own && !standsInLineup(*row));
    showNeeds();
    UpdateUIRideUpgrade(own);
    UpdateUITime();
  }

  void OnClickUpgrade() {
    const Ref<User_animal> own = beasts()->grown(bCurRide->id);
    own ? CallForLvUp(own) : CallForRide();
  }
  void OnClickOpenFormation() {
    const Ref<User_formation> car = port<Port_Formation>()->GetFormationByType(-1);
    if (!car || !bCurRide) return;
    // Sends the line-up with its other places as they stand; only the beast is exchanged.
    const Json lineup{{"type", car->type},
                      {"pidpos", car->pet_pos},
                      {"partpos", car->part_pos},
                      {"turretpos", car->turret_pos},
                      {"animalpos", bCurRide->id}};
    api(this, "Formation.towerFormation", lineup, [this] { UpdateUI(); });
  }
  void OnClickAddFood() { OpenUI("GetWayPanelV2", {container(Layer::Front), "i_food:10", true}); }
  void OnClickOpenBattleLog() { OpenUI("TipRideFightRecord", {container(Layer::Front)}); }
  void OnClickOpenSkill() { OpenUI("TipAnimalSkillInfo", {container(Layer::Front), Any(make<TipAnimalSkillInfoVo>(bCurRide))}); }
  void OnClickOpenNonBattle() { OpenUI("TipAnimalNoFightShop", {container(Layer::Front)}); }

 private:
  // Keeps the chosen group. At first, chooses the beast in the line-up.
  void UpdateUI() {
    SetList(listedBeasts());
    // Compares groups, not ids, because listedBeasts may now hold another grade of the chosen
    // beast: its old id would no longer be found and the choice would jump to the first row.
    const auto isWanted = [&](const Ref<Base_animal>& row) { return bCurRide ? row->groupId == bCurRide->groupId : standsInLineup(*row); };
    // Has to follow SetList, as the iterator and the index made from it must refer to the new
    // rows.
    const auto wanted = std::ranges::find_if(dataList, isWanted);
    Reload();
    choose(wanted == dataList.end() ? 0 : int(wanted - dataList.begin()));
    int chips = 0;
    for (const Ref<User_animal_chip> chip : beasts()->GetAllUserChip()) chips += chip->num;
    setText(txt_price, text(chips));
    setText(txt_get, format("{0}/{1}", beasts()->GetUserRidesNoFormation().size(), Port_RidePet::ListBase().size()));
  }

  void showNeeds() {
    if (!bCurRide) return;
    const Ref<User_animal> own = beasts()->grown(bCurRide->id);
    UpdateUICost(own && own->lv >= bCurRide->lvMax ? nullptr : nextStep(*bCurRide));
  }
  void UpdateUICost(const Ref<Base_animal_exp>& step) {
    show(obj_cost, bool(step));
    if (!step) return;
    const int64_t food = ItemPort::GetUserHasNum("food:1");
    int need = 0;
    for (const std::string& entry : split(step->cost))
      if (!need && kindOfEntry(entry) == "food") need = countOfEntry(entry);
    // With 30 food and a need of 40 the bar stands at 0.75; with 90 it stops at 1 though the text
    // reads "90/40". A step without food shows a full bar and avoids dividing by zero.
    setPart(img_Slide, need ? std::min(1.f, float(food) / float(need)) : 1, format("{0}/{1}", food, need));
    showCopies(obj_pref_mat, split(step->cost_chip), [this](RideSystemUpgradeCell& cell, const std::string& token, int) {
      cell.beast = bCurRide->id;
      cell.Data(token);
    });
  }

  void UpdateUIRideUpgrade(const Ref<User_animal>& own) {
    show(obj_property, bool(own));
    if (!own) return;
    // The number of steps at this level is the full length of the bar: grow 2 of 5 steps gives 0.4
    // and "2/5". A level without steps counts as the highest, which also keeps zero out of the
    // division.
    const size_t steps = Port_RidePet::stepsOf(own->rid, own->lv).size();
    if (own->lv >= bCurRide->lvMax || !steps) setPart(img_progress, 1, say("Popups/atHighestLevel"));
    else setPart(img_progress, float(own->grow) / float(steps), format("{0}/{1}", own->grow, steps));
    setText(txt_lv, say("Ride/beastLevel", own->lv));
    setText(txt_property_num, shortNumber(bCurRide->heroType == 1 ? own->Property().pAtk : own->Property().mAtk));
  }

  void UpdateUITime() {
    const Ref<User_animal_challenge> contest = beasts()->GetUserRideChallenge();
    const Ref<User_animal> own = bCurRide ? beasts()->grown(bCurRide->id) : nullptr;
    // The truce covers the player, the rest only the chosen beast. A missing record counts as 0
    // and so leaves its text empty.
    const int64_t now = Singleton::curServerTime(), truce = contest ? contest->free_time - now : 0,
                  rest = own ? own->cooling_time - now : 0;
    setText(txt_time_noFight, truce > 0 ? say("Ride/truceLeft") + Func::dateFormat("xx:xx:xx", truce) : "");
    setText(txt_time, rest > 0 ? say("Ride/resting", Func::dateFormat("xx:xx:xx", rest)) : "");
  }

  // Checks run from the most final obstacle to the cheapest to mend, and the first that fails ends
  // the check, so one tap gives one reason.
  bool ready(bool tell) const {
    const Ref<Base_animal_exp> step = bCurRide ? nextStep(*bCurRide) : nullptr;
    const Ref<User_animal> own = bCurRide ? beasts()->grown(bCurRide->id) : nullptr;
    if (!step || (own && own->lv >= bCurRide->lvMax)) return unmet(tell, "Popups/noHigherLevel");
    if (own && Singleton::curServerTime() < own->cooling_time) return unmet(tell, "Ride/stillRests");
    if (!ItemPort::GetUserIsHasNum(step->cost, tell)) return false;
    // The || belongs to the second branch only: taming has its own message for missing chips,
    // while for an owned beast GetUserIsHasNum does the telling.
    return own ? ItemPort::GetUserIsHasNum(step->cost_chip, tell) : ItemPort::Holds(step->cost_chip) || unmet(tell, "Ride/lacksTokens");
  }

  void CallForRide() {
    // row keeps the beast that was asked for, since the player may choose another before the reply
    // comes.
    api(this, "Ride.updataLv", {{"rid", bCurRide->id}}, [this, row = bCurRide] {
      OpenUI("TipGetRide", {container(Layer::FrontTop), Any(row)});
      UpdateUI();
    });
  }

  void CallForLvUp(const Ref<User_animal>& own) {
    // own is a shared record and before a copy of its level, so they differ after the reply only
    // if that record rose. A step that merely adds to grow plays the burst without the popup.
    api(this, "Ride.updataLv", {{"rid", own->rid}}, [this, own, before = own->lv] {
      if (own->lv != before) OpenUI("TipAnimalLvUp", {container(Layer::FrontTop), Any(make<TipAnimalLvUpVo>(own->BaseRide(), own->lv))});
      burst(img_progress);
      UpdateUI();
    });
  }

  // Null until the first choice; UpdateUI then looks for the beast in the line-up.
  Ref<Base_animal> bCurRide;
};
DESCRIBE("zelq.ui.ride.RideSystemController", RideSystemController, DataListController<RideListCell>, rideModel, obj_pref_mat, txt_name,
         txt_btn, txt_price, txt_get, txt_lv, txt_property_num, txt_time, txt_time_noFight, img_Slide, img_progress, obj_property, obj_cost,
         btnUpgrade, btnFormation, OnClickUpgrade, OnClickOpenFormation, OnClickAddFood, OnClickOpenBattleLog, OnClickOpenSkill,
         OnClickOpenNonBattle);

}  // namespace
}  // namespace mounts
