// The screen of the gold mines: a page for the player's own, and one for a mine to rob.
#include "battle/session/FightStartPve.h"
#include "battle/session/GameInfo.h"
#include "data/columns.h"
#include "data/general.h"
#include "data/heroes/PetPort.h"
#include "data/heroes/Port_Formation.h"
#include "data/player/UserPort.h"
#include "features/heroes/requests.h"
#include "features/sidemodes/field/rivals.h"
#include "features/sidemodes/goldmine/Port_GoldSnatch.h"
#include "features/sidemodes/goldmine/popups.h"
#include "features/stages/trials/hub.h"
#include "net/refusal.h"
#include "services/Language.h"
#include "services/Singleton.h"
#include "stage/persons/HeroModel.h"
#include "ui/blocks.h"
#include "ui/blocks/needs.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"
#include "ui/views/asking.h"
#include "ui/views/renewal.h"

namespace sidemodes {
namespace {

// A mine in its landscape, with its defenders.
class GoldSnatchPage : public Component {
 public:
  Ref<Image> ani_dig;  // the heap before the mine
  Ref<Text> txt_name, txt_fight;
  std::vector<Ref<HeroModel>> heroModels;
  std::vector<Ref<CommonCell>> cells_formation;

  // These two do nothing here. Each page overrides them, so that CallForServer and the timer below
  // can drive either page: SetData redraws it whole, UpdateTime just what depends on the clock.
  virtual void SetData() {}
  virtual void UpdateTime() {}
  void CallForServer();
  void onEnable() override { every(1, &GoldSnatchPage::tick, 0); }
  void onDisable() override { cancelAll(); }

 protected:
  void showDefenders(const std::string& formation, const List<User_pet>& heroes);

 private:
  void tick() {
    // Waits for the counters from the server, because the raid page's UpdateTime reads them
    // without a check of its own.
    if (goldMines()->userOreNum) UpdateTime();
  }
  bool is2Java = false;  // waiting for a reply
};
DESCRIBE("zelq.ui.goldsnatch.GoldSnatchPage", GoldSnatchPage, void, ani_dig, txt_name, txt_fight, heroModels, cells_formation);

void GoldSnatchPage::CallForServer() {
  // The flag lets one request out at a time. The raid page's UpdateTime calls this at each tick
  // while something is due, and without the flag those calls would pile up until the reply came.
  if (std::exchange(is2Java, true)) return;
  const Asking own{.page = pageOf(*this)};
  const OrElse askNextTime{this, [this] { is2Java = false; }};
  // The flag is cleared before SetData, since SetData runs UpdateTime, which may find something
  // due and call CallForServer again. With the flag still set, that call would be dropped.
  api(this, "ExperienceOre.init", {}, [this] { is2Java = false, SetData(); });
}

// Matches heroes to places by id: the number at a slot's place in the formation is looked up among
// the heroes' pid. A slot without a match passes a null hero to its model and resets its cell. The
// two lists of views share one index, so cells_formation needs at least as many entries as
// heroModels.
void GoldSnatchPage::showDefenders(const std::string& formation, const List<User_pet>& heroes) {
  for (size_t slot = 0; slot < heroModels.size(); ++slot) {
    Ref<User_pet> defender;
    for (const Ref<User_pet> hero : heroes)
      if (hero->pid == numberOf(formation, int(slot))) defender = hero;
    showData(heroModels[slot], defender);
    if (defender) cells_formation[slot]->Data(make<CommonCellData>(defender));
    else cells_formation[slot]->setNormal();
  }
}

// --- the player's own mines

class GoldSnatchMineController : public GoldSnatchPage {
 public:
  Ref<MapBox> land;
  Ref<Image> imgMine;
  Ref<Text> txt_openlv, txt_time, txt_haveGet;
  Ref<Slider> barDug;
  Ref<SceneObject> obj_openlv, obj_formation;
  Ref<Button> btnPrevious, btnNext, btn_dig, btn_diging, btn_get;

  void SetData() override;
  void UpdateTime() override;
  void OnClickPrevious() {
    --curType;
    SetData();
  }
  void OnClickNext() {
    ++curType;
    SetData();
  }
  void OnClickDig();
  void OnClickDiging() { tip()->ViewSys(say("GoldSnatch/stillDug")); }
  void OnClickGet();
  void turnToDugOut();

 private:
  // Needs a type that has rows in the table, since at(0) throws on an empty list.
  Ref<Base_experience_ore> mineRow() const { return Port_GoldSnatch::optionsOf(curType).at(0); }
  int curType = 0;
  // The record of the mine on show, fetched by SetData. The clock and the buttons work from it, so
  // SetData has to run after curType or the port's records change.
  Ref<User_experience_ore> userData;
};
DESCRIBE("zelq.ui.goldsnatch.GoldSnatchMineController", GoldSnatchMineController, GoldSnatchPage, land, imgMine, txt_openlv, txt_time,
         txt_haveGet, barDug, obj_openlv, obj_formation, btnPrevious, btnNext, btn_dig, btn_diging, btn_get, OnClickPrevious, OnClickNext,
         OnClickDig, OnClickDiging, OnClickGet);

void GoldSnatchMineController::SetData() {
  userData = goldMines()->mineOf(curType);
  const bool isLocked = loadedPlayer()->lv < mineRow()->open_lv;
  // The shift's row is checked first because its index is needed for the lookup. A mine whose
  // record has no such row counts as unmanned.
  const bool isDefended = userData && userData->BaseOre() && goldMines()->IsGoldHasFormation(curType, userData->BaseOre()->index);
  const std::string formation = isDefended ? userData->formation : "";
  land->picture = "backdrops/" + Port_GoldSnatch::landOf(curType);
  setPicture(imgMine, "icon/field/mine" + text(curType + 1));
  setGrey(imgMine, isLocked);
  setGrey(btn_dig, isLocked);
  // Grey whatever the state: a tap on it just tells the player that the mine is still being dug.
  setGrey(btn_diging, true);
  setName(txt_name, say("GoldSnatch/mineOf", loadedPlayer()->name));
  show(obj_openlv, isLocked);
  setText(txt_openlv, isLocked ? say("Open/atLevel", mineRow()->open_lv) : mineRow()->name);
  setText(txt_fight, isDefended ? say("GoldSnatch/power", shortNumber(Port_GoldSnatch::GetMineFightPowerByFormation(formation)))
                                : say("GoldSnatch/unmanned"));
  showDefenders(formation, Port_GoldSnatch::GetListUserPetInFormation(formation));
  show(obj_formation, isDefended);
  // OnClickPrevious and OnClickNext step without checking, so these two lines keep curType in
  // range. With three mines it runs from 0 to 2: "previous" is off at 0 and "next" at 2.
  allow(btnPrevious, curType > 0);
  allow(btnNext, curType + 1 < Port_GoldSnatch::mineCount());
  UpdateTime();
}

// Turns to the first mine that can be emptied.
void GoldSnatchMineController::turnToDugOut() {
  // Just sets curType and draws nothing, so SetData must follow. If no mine is ready, the current
  // one stays. IsDigingGold already makes sure that mineOf finds a record, so its end_time can be
  // read.
  for (int type = 0; type < Port_GoldSnatch::mineCount(); ++type)
    if (goldMines()->IsDigingGold(type) && goldMines()->mineOf(type)->end_time <= Singleton::curServerTime()) {
      curType = type;
      return;
    }
}

void GoldSnatchMineController::UpdateTime() {
  const bool occupied = userData && userData->ismine == 1 && userData->BaseOre();
  // The -1 stands for a mine that isn't being dug: it blanks the clock and hides the button for
  // digging in progress. A mine being dug can also fall below zero once its time is past, which is
  // why the lines below test occupied as well.
  const int64_t left = occupied ? userData->end_time - Singleton::curServerTime() : -1;
  setText(txt_time, left >= 0 ? say("GoldSnatch/doneIn", Func::dateFormat("xx:xx:xx", left)) : "");
  setText(txt_haveGet, occupied ? say("GoldSnatch/dug", shortNumber(userData->gold_get())) : "");
  setPicture(ani_dig, !occupied ? "" : left > 0 ? "items/gold-coins-small" : "items/gold-coins-large");
  show(barDug, occupied);
  // With a dig_time of 3600 and 900 left, the bar stands at 1 - 900 / 3600 = .75.
  if (occupied) setPart(barDug, 1 - float(left) / float(userData->BaseOre()->dig_time));
  // Exactly one of the three buttons shows: dig if the mine isn't occupied, otherwise the grey one
  // while time is left, and the one for collecting from 0 on.
  show(btn_dig, !occupied);
  show(btn_diging, left > 0);
  show(btn_get, occupied && left <= 0);
}

void GoldSnatchMineController::OnClickDig() {
  // The grey button of a locked mine still gets an answer here, with the reason. A mine whose
  // record has any ismine but 0 is passed over silently.
  if (loadedPlayer()->lv < mineRow()->open_lv) return tip()->ViewSys(say("Open/levelTooLow"));
  if (userData && userData->ismine != 0) return;
  const auto choice = make<GoldSnatchSelectVo>();
  choice->gtype = curType;
  // The window for choosing a shift gets this callback to redraw the page, which otherwise would
  // go on showing the old record.
  choice->started = {this, [this] { SetData(); }};
  OpenUI("GoldSnatchSelect", {.parent = container(Layer::Front), .data = choice});
}

void GoldSnatchMineController::OnClickGet() {
  if (!userData || Singleton::curServerTime() < userData->end_time) return;
  api(this, "ExperienceOre.income", {{"eoid", userData->eoid}}, [this](const Json& reply) {
    // Redraws before the window opens, so the page behind it already shows the mine as it is after
    // the collection.
    SetData();
    if (reply.has("ore_award"))
      OpenUI("GoldSnatchRecovery", {.parent = container(Layer::Front), .data = makeFrom<GoldSnatchRecoveryVo>(reply["ore_award"])});
  });
}

// --- the mine to rob

class GoldSnatchOtherController : public GoldSnatchPage {
 public:
  Ref<Text> txt_gold, txt_cost, txt_change, txt_costTimes, txt_leastTime;
  Ref<Button> btn_change;

  void SetData() override;
  void UpdateTime() override;
  void OnClickChange();
  void OnClickAttack();
  void onStart() override {
    needs("OnClickAttack", this, [](bool tell) { return hasTrolley(tell) && hasCrew(tell); });
    // Free changes are tested first and need no trolley. A paid one needs both a purchase left and
    // a trolley: with no free change, 2 purchases left and 0 trolleys, the player is told about
    // the trolley. Before the counters have arrived, nothing is held against the player.
    needs(btn_change, this, [](bool tell) {
      const Ref<User_experience_ore_num> counters = goldMines()->userOreNum;
      return !counters || counters->ore_refresh > 0 ||
             (goldMines()->GetBuyLeastTimes() > 0 ? hasTrolley(tell) : unmet(tell, "World/noPurchases"));
    });
  }

 private:
  static bool hasTrolley(bool tell) {
    const Ref<User_experience_ore_num> counters = goldMines()->userOreNum;
    return !counters || counters->trolley > 0 || unmet(tell, "GoldSnatch/noTrolley");
  }
  static Ref<Base_cost_get> priceOfChange();
  void change() {
    api(this, "ExperienceOre.updateOre", {}, [this] { SetData(); });
    holdUntilAnswered(btn_change, .5);
  }
};
DESCRIBE("zelq.ui.goldsnatch.GoldSnatchOtherController", GoldSnatchOtherController, GoldSnatchPage, txt_gold, txt_cost, txt_change,
         txt_costTimes, txt_leastTime, btn_change, OnClickChange, OnClickAttack);

// The price depends on how many changes were bought so far. The counters must be loaded, and
// callers have to expect null when the table has no row for that number.
Ref<Base_cost_get> GoldSnatchOtherController::priceOfChange() {
  constexpr int costType = 7;
  return Base_cost_get::GetBase(costType, goldMines()->userOreNum->ore_refresh_buy);
}

void GoldSnatchOtherController::SetData() {
  // Until a mine to rob has been loaded there is nothing to draw. Past this check the counters are
  // read directly, so they must have arrived too.
  const Ref<User_experience_ore> mine = goldMines()->otherUserOre;
  if (!mine) return;
  setName(txt_name, say("GoldSnatch/mineOf", mine->user_name));
  setText(txt_fight, say("GoldSnatch/power", shortNumber(mine->Fight())));
  setText(txt_gold, say("GoldSnatch/dug", shortNumber(mine->gold_get())));
  setText(txt_cost, say("GoldSnatch/attackTakes", 1));
  setPicture(ani_dig, "items/gold-coins-medium");
  showDefenders(mine->formation, goldMines()->listOtherPet);

  // Free changes come before paid ones: with 2 free the button names them; with 0 free and 3
  // purchases left it names the price. If there is no price row, the text stays as it was.
  const int free = goldMines()->userOreNum->ore_refresh;
  const bool mayChange = free >= 1 || goldMines()->GetBuyLeastTimes() >= 1;
  if (free >= 1) setText(txt_change, say("GoldSnatch/freeChanges", free));
  else if (!mayChange) setText(txt_change, say("GoldSnatch/noChanges"));
  else if (const Ref<Base_cost_get> price = priceOfChange()) setText(txt_change, say("GoldSnatch/changePrice", price->costSpar()));
  UpdateTime();
}

void GoldSnatchOtherController::UpdateTime() {
  const User_experience_ore_num& counters = *goldMines()->userOreNum;
  const Base_experience_ore_config& config = *Port_GoldSnatch::Config();
  // With trolley_time 1000, a trolley_recover of 600 and the clock at 1450, 150 is left until the
  // next trolley. A trolley_time of 0 means that no trolley is on its way, so left is used just
  // when it is above 0.
  const int64_t left = counters.trolley_time + config.trolley_recover - Singleton::curServerTime();
  setText(txt_costTimes, text(counters.trolley) + "/" + text(config.trolley));
  setText(txt_leastTime, counters.trolley_time > 0 && left >= 1 ? say("GoldSnatch/nextTrolley", Func::dateFormat("xx:xx:xx", left)) : "");
  const Ref<User_experience_ore> mine = goldMines()->otherUserOre;
  // Once a raid has begun, comesFromRaid holds this back, so the end of the shift doesn't make the
  // page ask for new data while the fight is loading.
  const bool isShiftOver = mine && mine->end_time < Singleton::curServerTime() && !goldMines()->comesFromRaid;
  // Asks again at later ticks for as long as the condition holds.
  if ((counters.trolley_time > 0 && left < 1) || isShiftOver) CallForServer();
}

void GoldSnatchOtherController::OnClickChange() {
  if (goldMines()->userOreNum->ore_refresh >= 1) return change();
  // The purchase is confirmed first, and the rubies are checked in the answer's callback, at the
  // price named in the question.
  if (const Ref<Base_cost_get> price = priceOfChange(); price && goldMines()->GetBuyLeastTimes() >= 1)
    tip()->ViewAnswer(say("GoldSnatch/askChange", price->costSpar()), {this, [this, price] {
                                                                         if (hasRubies(price->costSpar())) change();
                                                                       }});
}

// Saves the wagon's crew as the line-up of the attack. The reply brings the defenders.
void GoldSnatchOtherController::OnClickAttack() {
  const Ref<User_experience_ore> mine = goldMines()->otherUserOre;
  if (!mine) return;
  const auto attack = [mine](const Json& reply) {
    const auto fight = make<FightStartRobGold>();
    fight->ouid = mine->uid;
    fight->eoid = mine->eoid;
    fight->battleData = mine->BaseOre()->battleData;
    takeOpponent(*fight, reply["players"], Port_GoldSnatch::landOf(mine->BaseOre()->type));
    // Set before the scene loads. It quiets the shift check in UpdateTime and later makes
    // OnBeforeShow open the page of raids.
    goldMines()->comesFromRaid = true;
    GameInfo::LoadBattleScene(fight);
  };
  const OrElse findAnother{this, [this] { CallForServer(); }};  // the mine's shift may be over
  heroes::FormationSave2Api(FormationType::GOLD_SNATCH, loadedPlayer()->adventureFormation, {this, attack});
}

// --- the screen

class GoldSnatchController : public UIViewController<> {
 public:
  Ref<GoldSnatchMineController> mineController;
  Ref<GoldSnatchOtherController> otherSnatchController;
  Ref<TabController> pages;

  void onStart() override { renewAt(*this, "MineRaid"); }
  void OnBeforeShow() override;
  // Unlike OnBeforeShow, this leaves the chosen mine alone, so that a renewal doesn't turn the
  // page under the player.
  void renew() override {
    api(this, "ExperienceOre.init", {}, [this] { OnClickChange(curSelectType); });
  }
  void OnClickChange(int page);
  void OnClickHistory();

 private:
  int curSelectType = 0;
};
DESCRIBE("zelq.ui.goldsnatch.GoldSnatchController", GoldSnatchController, ViewController, mineController, otherSnatchController, pages,
         OnClickChange, OnClickHistory);

void GoldSnatchController::OnBeforeShow() {
  story::backLeadsToHub(*this);
  // Reads and clears the flag in one step, so a raid leads back to its page once. Later openings
  // keep the page chosen last.
  if (std::exchange(goldMines()->comesFromRaid, false)) curSelectType = 1;
  api(this, "ExperienceOre.init", {}, [this] {
    // Has to wait for the reply, which brings the mines' records, and has to come before
    // OnClickChange, whose SetData draws the mine chosen here.
    mineController->turnToDugOut();
    pages->OnSwitchTab(curSelectType);
    OnClickChange(curSelectType);
  });
}

void GoldSnatchController::OnClickChange(int page) {
  // The page is remembered even when the counters are still missing, so the callback of a pending
  // request can open it. The check below keeps SetData of the raid page from reading counters that
  // aren't there.
  curSelectType = page;
  if (!goldMines()->userOreNum) return;
  show(mineController, page == 0);
  show(otherSnatchController, page != 0);
  if (page == 0) mineController->SetData();
  else otherSnatchController->SetData();
}

// The history is fetched anew at each click and handed to the window as a finished list. If the
// reply has no fights entry, no window opens.
void GoldSnatchController::OnClickHistory() {
  api(this, "ExperienceOre.battleInfo", {}, [](const Json& reply) {
    if (!reply.has("user_experience_ore_fight")) return;
    const auto history = make<GoldSnatchHistoryVo>();
    for (const Json& each : pieces(reply["user_experience_ore_fight"])) history->listFight.add(makeFrom<User_experience_ore_fight>(each));
    OpenUI("GoldSnatchHistory", {.parent = container(Layer::Front), .data = history});
  });
}

}  // namespace
}  // namespace sidemodes
