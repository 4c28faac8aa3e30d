// The prison: its cells, a captive's page, and the choice of guards for a new captive.
#include "data/OpenFunc.h"
#include "features/manor/camp/ManorHeroPick.h"
#include "features/manor/raids/openings.h"
#include "features/manor/widgets.h"
#include "features/stages/trials/hub.h"
#include "stage/persons/HeroModel.h"
#include "ui/views/renewal.h"

namespace manor {
namespace {

void prepareRaid(int type, int uid = 0) {
  OpenUI("ManorSkookumHouseReadyFight", {.data = Any(make<ManorSkookumHouseReadyFightVo>(type, uid))});
}

// Why a cell is closed; "": it is open.
std::string lockOf(const Base_homeland& row) {
  if (row.ishow != 1) return say("Open/notYet");
  if (loadedPlayer()->lv < row.open_userlv) return say("Open/atLevel", row.open_userlv);
  for (const ManorBuildingUpLvVO& need : ManorBuildingUpLvVO::of(row.open_lv))
    if (home()->levelOf(need.hid) < need.openLV) return say("Manor/needs", need.name(), need.openLV);
  return "";
}

// Draws one row of the prison table from its lock and from the record that home() keeps under the
// same id. The record may be missing, may name a captive, or may hold gold after the captive has
// gone.
class PrisonCell : public UIDataController<Base_homeland> {
 public:
  Ref<HeroModel> heroModel;
  Ref<Image> imgSign;
  Ref<Text> txtName, txtLock, txtTime;
  Ref<SceneObject> objGetAward, objLock;

  void UpdateUI() override {
    const std::string lock = lockOf(*Data());
    const Ref<User_homeland_cell> cell = captive(), record = home()->cellOf(Data()->id);
    // A captive whose lock_times is 0 doesn't count as held yet: no time runs and the cell reads
    // as unguarded. Captivity is over in the very second of its end, which agrees with the strict
    // comparison in OnClick.
    const bool isHeld = cell && cell->lock_times, isOver = isHeld && serverNow() >= Port_Manor::captivityEnd(*cell),
               leftGold = record && !cell && record->total > 0;  // from a captive who has broken out
    const Ref<Base_pet> figure = cell ? figureOf(cell->avatar) : nullptr;
    show(heroModel, bool(figure));
    show(objLock, !lock.empty());
    if (figure) heroModel->UpdateUI(figure, 1);
    setName(txtName, cell ? cell->name : "");
    setText(txtLock, !lock.empty() ? lock : isHeld || leftGold ? "" : !cell ? say("Manor/emptyCell") : say("Manor/unguarded"));
    show(txtTime, isHeld && !isOver);
    show(objGetAward, isOver || leftGold);
    countdown(txtTime, isHeld && !isOver ? Port_Manor::captivityEnd(*cell) : 0, {this, &PrisonCell::UpdateUI});
  }
  void OnClick() {
    if (const std::string lock = lockOf(*Data()); !lock.empty()) return tip()->ViewSys(lock);
    const Ref<User_homeland_cell> cell = home()->cellOf(Data()->id);
    // A record without captive and without gold is treated like no record, and the click leads to
    // a raid on a matched player. With gold left, say total 40 and lock_uid 0, the click gets past
    // this line and can reach GetCaptivityApi.
    if (!cell || (!cell->lock_uid && cell->total < 1)) return prepareRaid(attack);
    // This comes before the question of time, because a captive who still waits for guards needs
    // the choice of guards, not the captivity page.
    if (cell->is_lock == 1) return openOver("TipManorFormation", Any(cell));
    if (cell->lock_uid && serverNow() < Port_Manor::captivityEnd(*cell)) return openOver("ManorCaptivity", Any(cell));
    home()->GetCaptivityApi(cell->hid, {this, [](const Json& reply) { showGained(reply); }});
  }
  Ref<User_homeland_cell> captive() const {
    const Ref<User_homeland_cell> cell = home()->cellOf(Data()->id);
    return cell && cell->lock_uid ? cell : nullptr;
  }
};

class Prison : public ViewController {
 public:
  Ref<PrisonCell> cellRes;
  Ref<Text> txtMyStatus, txtNum;
  Ref<Button> btnFanKang, btnRaid;

  void onCreate() override {
    ViewController::onCreate();
    renewAt(*this, "Homeland.init");
  }
  void renew() override {
    story::backLeadsToHome("Manor");  // "Back" leads there even after a raid
    home()->onChangedUserHomelandCell.addOnce(this, &Prison::cellChanged);
    UpdateUIData();
    api(this, "Homeland.init", {}, [this](const Json&) {
      // The page was drawn from the data at hand before the request. The reply draws it again, and
      // only then is the choice of guards opened for a captive who needs it.
      UpdateUIData();
      askForPendingArrest();
    });
  }
  void OnBeforeHide() override { cancelAll(); }
  void OnClickFanKang() {
    if (isCaptured()) prepareRaid(fightBack, home()->userHomelandHall->be_lock);
  }
  void OnClickRaid() { prepareRaid(attack); }
  void OnClickToHelp() { openOver("PrisonFriends"); }

 private:
  static bool isCaptured() { return !home()->IsCampMine() && home()->manorPlayerData; }
  void cellChanged(Ref<User_homeland_cell>) { UpdateUIData(); }
  void UpdateUIData() {
    // The cells shown are also the ones counted, so both numbers come from one list. Closed cells
    // count in the second number, and captives without guards or past their time in the first: 2
    // captives in 6 cells read "2/6".
    const auto listCell = showCopies(cellRes, Base_homeland::table.where([](const Base_homeland& row) { return row.type == prisonType; }));
    const int held = int(std::ranges::count_if(listCell, [](const Ref<PrisonCell>& cell) { return bool(cell->captive()); }));
    setText(txtNum, text(held) + "/" + text(int(listCell.size())));
    setText(txtMyStatus, say(isCaptured() ? "Manor/youAreHeld" : held ? "Manor/captivesHeld" : "Manor/cellsEmpty"));
    show(btnFanKang, isCaptured());
    show(btnRaid, !isCaptured());
  }
};

// The page of one cell. UpdateUI draws what changes with the record, UpdateTime what changes with
// the clock. Once the captive has gone, the page offers the gold left behind or a search.
class ManorCaptivity : public UIViewController<User_homeland_cell> {
 public:
  Ref<HeroModel> heroModel;
  Ref<Text> txtName, txtFree;
  Ref<SceneObject> objTime, objEarned;
  Ref<Slider> imgSlider;
  Ref<CellItemList> itemView;
  Ref<Button> btnRelease, btnGetAward, btnSearch;

  void UpdateUI() override {
    const bool holds = Data()->lock_uid;
    const Ref<Base_pet> figure = holds ? figureOf(Data()->avatar) : nullptr;
    if (figure) heroModel->UpdateUI(figure, 1);
    show(heroModel, bool(figure));
    setName(txtName, holds ? Data()->name : say("Manor/emptyCell"));
    show(objTime, holds);
    setText(txtFree, holds ? "" : say("Manor/hisFreedom"));
    home()->onChangedUserHomelandCell.addOnce(this, &ManorCaptivity::UpdateUI);
    // UpdateUI runs again when a cell changes, so the earlier timer has to go before a new one
    // starts; otherwise timers would pile up.
    cancelAll();
    UpdateTime();
    every(1, &ManorCaptivity::UpdateTime, 1);
  }
  void OnClickRelease() {
    const auto release = [this] { api(this, "Homeland.cellFreed", {{"hid", Data()->hid}}, &ManorCaptivity::paid); };
    tip()->ViewAnswer(say("Manor/askLetGo", Data()->name), {this, release});
  }
  void OnClickGetAward() { home()->GetCaptivityApi(Data()->hid, {this, &ManorCaptivity::paid}); }
  void OnClickSearch() {
    view->Close();
    prepareRaid(attack);
  }

 private:
  void UpdateTime() {
    // The time left stops at 0 instead of going negative. With lock_times 1000, an end of 4600 and
    // a server time of 1900, limitTime is 3600, left is 2700 and the slider stands at 900 / 3600 =
    // 0.25.
    const int64_t end = Port_Manor::captivityEnd(*Data()), limitTime = end - Data()->lock_times,
                  left = std::max<int64_t>(end - serverNow(), 0);
    const bool holds = Data()->lock_uid, leftGold = !holds && Data()->total > 0;
    // Exactly one of the three buttons shows: release while time is left, the award once it's up
    // or when gold was left behind, the search for an empty cell.
    show(btnRelease, holds && left);
    show(btnGetAward, leftGold || (holds && !left));
    show(btnSearch, !holds && !leftGold);
    setPart(imgSlider, limitTime ? float(limitTime - left) / float(limitTime) : 1, clockOf(left));
    // This runs once a second, so the items are redrawn only when the amount changes. currGold
    // starts at -1, which no amount of 0 or more equals, so the first run draws even 0.
    if (const int gold = holds ? Port_Manor::captiveGold(*Data()) : Data()->total; std::exchange(currGold, gold) != gold) {
      show(objEarned, gold > 0);
      itemView->setData("gold:" + text(gold));
    }
  }
  void paid(const Json& reply) {
    view->Close();
    showGained(reply);
  }
  int currGold = -1;
};

class TipManorFormationController : public UIViewController<User_homeland_cell> {
 public:
  Ref<Cell> head;
  Ref<Text> txtInfo, txt_fight;
  Ref<ManorLineup> cells;

  void UpdateUI() override {
    // The ids add up to 0 when all four places are empty, so one hero is enough to confirm.
    needs("OnClickConfirm", this, [this](bool tell) { return sumOfList(form) > 0 || unmet(tell, "Manor/noHero"); });
    showPlayer(head, Data()->avatar);
    setName(txtInfo, say("Manor/arrest", Data()->name));
    cells->OnClickCell = {this, &TipManorFormationController::OnClickFormation};
    cells->show(lineupOf(form), barracksLevel(), places);
    explainClosedPlaces();
    setText(txt_fight, shortNumber(sumOfList(powers())));
  }
  void OnClickFormation() {
    // Counts the open places up to the first closed one: with places 0 and 1 open and 2 closed,
    // the hero choice gets 2.
    const Ref<ManorHeroPickVo> pick = make<ManorHeroPickVo>();
    while (pick->places < places && Port_Manor::GetInfoFromPosOther(pick->places, barracksLevel()).isOpen) ++pick->places;
    pick->chosen = listOf<int>(form);
    std::erase(pick->chosen, 0);
    pick->done = {this, [this](std::string guards) {
                    std::vector<std::string> slots = split(guards);
                    // The answer may name fewer heroes than there are places. "12,7" becomes
                    // "12,7,0,0", which keeps four entries for the lineup, the powers and the
                    // request.
                    slots.resize(places, "0");
                    form = join(slots);
                    UpdateUI();
                  }};
    openOver("ManorHeroPick", Any(pick));
  }
  void OnClickConfirm() {
    api(this, "Homeland.cellArrests",
        {{"ouid", Data()->lock_uid}, {"hid", Data()->hid}, {"formation", form}, {"formation_fight", powers()}},
        &TipManorFormationController::answered);
  }
  void OnClickCancel() { api(this, "Homeland.offArrest", {{"ouid", Data()->lock_uid}}, &TipManorFormationController::answered); }

 private:
  static constexpr int places = 4;
  // The captive's barracks; null: they aren't known any more.
  static Ref<User_homeland> theirBarracks() {
    return firstOf(home()->listOtherHomeland, [](const User_homeland& each) { return each.hid == ManorBuildingID::Barracks; });
  }
  static int barracksLevel() { return theirBarracks() ? theirBarracks()->lv : home()->levelOf(ManorBuildingID::Barracks); }
  // Makes closed places say that the level of the captive's barracks opens them, not that of the player's own.
  void explainClosedPlaces() {
    for (int place = 0; theirBarracks() && place < places; ++place)
      if (!Port_Manor::GetInfoFromPosOther(place, barracksLevel()).isOpen)
        cells->cells[size_t(place)]->onPointerClick = {this, [](Ref<CommonCell>) { tip()->ViewSys(say("Manor/captiveBarracks")); }};
  }
  // An empty place counts as 0 instead of being skipped, so that each entry here belongs to the
  // same entry of form: "12,0,7,0" with powers 500 and 300 gives "500,0,300,0".
  std::string powers() const {
    std::vector<std::string> each;
    for (const Ref<User_pet>& hero : lineupOf(form)) each.push_back(text(hero ? hero->FightPower() : 0));
    return join(each);
  }
  void answered(const Json&) { view->Close(); }
  std::string form = "0,0,0,0";
};

DESCRIBE("zelq.ui.manor.PrisonCell", PrisonCell, void, imgSign, heroModel, txtName, txtLock, txtTime, objGetAward, objLock, OnClick);
DESCRIBE("zelq.ui.manor.Prison", Prison, ViewController, txtNum, cellRes, txtMyStatus, btnRaid, btnFanKang, OnClickToHelp, OnClickRaid,
         OnClickFanKang);
DESCRIBE("zelq.ui.manor.ManorCaptivity", ManorCaptivity, ViewController, txtName, txtFree, objTime, objEarned, heroModel, imgSlider,
         itemView, btnRelease, btnSearch, btnGetAward, OnClickRelease, OnClickGetAward, OnClickSearch);
DESCRIBE("zelq.ui.manor.TipManorFormationController", TipManorFormationController, ViewController, head, txtInfo, cells, txt_fight,
         OnClickFormation, OnClickCancel, OnClickConfirm);

}  // namespace

// Opens nothing while prisonFunction is closed. The popup gets the cell's record itself and takes
// the captive's uid and the hid for its requests from it.
void askForPendingArrest() {
  if (const Ref<User_homeland_cell> cell = home()->pendingArrest(); cell && OpenFunc::IsOpen(prisonFunction))
    openOver("TipManorFormation", Any(cell));
}

}  // namespace manor
