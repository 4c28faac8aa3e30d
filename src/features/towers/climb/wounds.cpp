// The camp between two floors: the player picks the crew and, for rubies, heals or revives heroes and mounts.
#include <algorithm>

#include "data/heroes/PetPort.h"
#include "data/heroes/Port_Formation.h"
#include "data/player/UserPort.h"
#include "data/towers/climbing.h"
#include "features/towers/climb/Port_Tower.h"
#include "features/towers/climb/TowerVoManage.h"
#include "features/towers/climb/widgets.h"
#include "net/api.h"
#include "services/Language.h"
#include "ui/blocks.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"

namespace {

// Nothing is healed after the last floor, or shortly before the day ends.
bool isClimbing(bool tell) {
  const Ref<User_tower> mine = port<Port_Tower>()->GetMainTower();
  // A player without a record counts as not finished, so only the time of day can still refuse.
  if (mine && mine->ispass) return unmet(tell, "Tower/allClimbed");
  return !Func::dayEndsSoon() || unmet(tell, "Tower/healSoon");
}

// A hero's cell in the camp. It keeps no picks itself: a click goes to the manager shared by all
// cells, and the camp redraws its lists when that manager reports a change.
class TowerCellPet : public UIDataController<TowerPetVO> {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txt_name, txt_power, txt_btnLabe;
  Ref<Slider> slide;
  Ref<Button> btnAdd;
  Ref<SceneObject> isOutImg;
  Ref<TowerVoManage> manager;

  void UpdateUI() override;
  void OnClickAddHP_Revive();
  void onClickCell();

 private:
  const User_pet& hero() const { return *Data()->pvo; }
  bool hasFallen() const { return hero().blood <= 0; }
  // The general refusal is tested first, so a player who has finished the climb reads about that
  // and not about used-up healing. After that the hero's state picks the counter: at 0 blood
  // revival must be above 0, at 40 blood addBloodNum must be.
  bool mayBeHelped(bool tell) const {
    return isClimbing(tell) &&
           ((hasFallen() ? hero().revival : hero().addBloodNum) > 0 || unmet(tell, hasFallen() ? "Tower/noRevivals" : "Tower/noHealing"));
  }
};

class TowerCellRide : public UIDataController<TowerRideVO> {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txt_name, txt_lv, txt_pro, txt_info;
  Ref<Button> btn_again;
  Ref<SceneObject> isOutImg;
  Ref<TowerVoManage> manager;

  void UpdateUI() override;
  void onClickOut();
  void onClickAgain();

 private:
  // Mounts have no partial health here, so revival is the one counter to check.
  bool mayRest(bool tell) const { return isClimbing(tell) && (Data()->pvo->revival > 0 || unmet(tell, "Tower/noRevivals")); }
};

class TowerViewPets : public UIViewController<> {
 public:
  Ref<TableView> heroes, mounts;
  Ref<Text> txtPicked;

  void onStart() override {
    port<PetPort>()->onValueChanged.add(this, &TowerViewPets::fill);
    // The manager is made in OnBeforeShow, and this condition may be asked before that, hence the
    // test for null.
    needs("OnClickTakeCrew", this, [this](bool tell) { return manager && manager->CanFight(tell); });
  }
  void OnBeforeShow() override;
  void onClickIndex(int index) {
    selectIndex = index;
    // Only the filter changes. The manager stays, and with it the picks made under another career.
    fill();
  }
  void OnClickTakeCrew();

 private:
  void fill();
  // Made anew for each showing and handed to each cell that is drawn.
  Ref<TowerVoManage> manager;
  int selectIndex = 0;  // a career; 0: all
};

// Heals or revives for rubies, if the player agrees. priceRow: the row of Base_tower with the price. question: a text with a place for it.
void payForCare(int priceRow, TextId question, const char* request, const Json& whom, Reply then = {}) {
  // The row must exist, as its price is read at once.
  const int price = Base_tower::table.find(priceRow)->price;
  // Runs when the player answers, long after this function has returned, so it captures copies.
  // The request is copied as a bare pointer: pass a literal, or text that outlives the question.
  const auto pay = [price, request, whom, then] {
    // Checked at the answer and not before the question, because the rubies may have changed while
    // it was open.
    if (!hasRubies(price)) return;
    api(request, whom, then);
  };
  tip()->ViewAnswer(say(question, price), {tip().get(), pay});
}

}  // namespace

DESCRIBE("TowerUI.TowerCellPet", TowerCellPet, UIDataController<TowerPetVO>, cell, txt_name, txt_power, txt_btnLabe, slide, btnAdd,
         isOutImg, OnClickAddHP_Revive, onClickCell);
DESCRIBE("TowerUI.TowerCellRide", TowerCellRide, UIDataController<TowerRideVO>, cell, txt_name, txt_lv, txt_pro, txt_info, btn_again,
         isOutImg, onClickOut, onClickAgain);
DESCRIBE("TowerUI.TowerViewPets", TowerViewPets, ViewController, heroes, mounts, txtPicked, onClickIndex, OnClickTakeCrew);

// --- the camp

void TowerViewPets::OnBeforeShow() {
  manager = make<TowerVoManage>();
  // The listener belongs to this one manager, so each new manager needs it again, or picking a
  // hero would no longer redraw the camp.
  manager->onChanged.add(this, &TowerViewPets::fill);
  fill();
}

void TowerViewPets::fill() {
  // PetPort can report a change before the first showing, when there are no picks to draw from.
  if (!manager) return;
  const auto draw = [picks = manager](auto& cell, const auto& entry, int) {
    // The manager goes in before the data, so that a cell never draws or takes a click without it.
    // Both kinds of cell have a field of this name, which lets one function serve both lists.
    cell.manager = picks;
    cell.Data(entry);
  };
  showList<TowerCellPet>(heroes, manager->GetPetAll(selectIndex), draw);
  showList<TowerCellRide>(mounts, manager->GetRideAll(), draw);
  setText(txtPicked, say("Tower/picked", manager->towerFormat().size()));
}

// The climb uses the player's current wagon, with the picked heroes as its crew.
void TowerViewPets::OnClickTakeCrew() {
  const Ref<User_formation> car = port<Port_Formation>()->GetFormationByType(-1);
  if (!car) return;
  std::vector<std::string> crew;
  // The slots themselves aren't sent: the heroes go out in the order in which towerFormat() yields
  // them.
  for (const auto& [slot, entry] : manager->towerFormat()) crew.push_back(text(entry->pvo->pid));
  // Fills the free places with "0" up to the number that the wagon's own crew list has: three
  // picks for a wagon with five entries give three ids and two zeros. Taking the larger size keeps
  // resize from cutting off picked heroes.
  crew.resize(std::max(crew.size(), split(car->pet_pos).size()), "0");
  Json lineup{{"type", car->type}, {"pidpos", join(crew)}, {"partpos", car->part_pos}, {"turretpos", car->turret_pos}};
  // Without a picked mount the field is left out altogether, not sent as 0.
  if (const Ref<TowerRideVO> mount = manager->GetRideFormat()) lineup.set("ridepos", text(mount->pvo->rid));
  api(this, "Formation.towerFormation", lineup, [] { OpenUI("Tower"); });
}

// --- a hero

void TowerCellPet::UpdateUI() {
  cell->Data(make<CommonCellData>(Any(Data()->pvo)));
  cell->setGrey(hasFallen());
  cell->onPointerClick = {this, &TowerCellPet::onClickCell};
  setText(txt_name, hero().base_Property()->name);
  setText(txt_power, say("Tower/climberPower") + shortNumber(hero().FightPower()));
  SetBlood(slide, hero().blood);
  // The bar and the button share the limit of 100: an unhurt hero shows neither.
  show(slide, hero().blood < 100);
  show(isOutImg, Data()->positionTower > 0);
  show(btnAdd, hero().blood < 100);
  setText(txt_btnLabe, say(hasFallen() ? "Tower/revive" : "Tower/heal"));
  // The condition reads the hero when it is asked, so it switches from healing to reviving as soon
  // as the blood reaches 0.
  needs(btnAdd, this, &TowerCellPet::mayBeHelped);
}

// A fallen hero can be taken out, but not picked.
void TowerCellPet::onClickCell() {
  if (hasFallen() && !Data()->positionTower) return tip()->ViewSys(say("Tower/reviveFirst"));
  manager->setPetFormatUpDown(Data());
}

void TowerCellPet::OnClickAddHP_Revive() {
  const Json whom{{"pid", hero().pid}};
  // Neither request passes a reply handler. The camp listens to PetPort for changes to heroes, and
  // fill() then redraws the cells.
  if (hasFallen()) payForCare(Base_tower::ID_REVIVE, "Tower/askRevive", "Tower.RivivalPet", whom);
  else payForCare(Base_tower::ID_SPAR, "Tower/askHeal", "Tower.AddPetBlood", whom);
}

// --- a mount

void TowerCellRide::UpdateUI() {
  const User_ride& mount = *Data()->pvo;
  const Ref<Base_ride> row = mount.BaseRide();
  const Ref<User_skill> skill = mount.UserSkill();
  cell->Data(make<CommonCellData>(Any(Ref<Object>(row))));
  cell->setGrey(mount.isUsed);
  cell->onPointerClick = {this, &TowerCellRide::onClickOut};
  setText(txt_name, row->name);
  setText(txt_lv, say("Tower/wearersLevel") + format("{0}/{1}", mount.lv, row->lvMax));
  setText(txt_pro, mount.Property().inALine());
  // The empty text matters: a cell can be given another mount, and would otherwise keep the last
  // one's skill.
  setText(txt_info, skill ? skill->Info() : "");
  show(isOutImg, Data()->positionTower);
  show(btn_again, mount.isUsed);
  needs(btn_again, this, &TowerCellRide::mayRest);
}

// If the wagon has a mount, one must come along: it can be replaced, but not left behind.
void TowerCellRide::onClickOut() {
  // A spent mount is refused before its place is looked at, so it can be neither picked nor taken
  // out by a click until it is revived.
  if (Data()->pvo->isUsed) return tip()->ViewSys(say("Tower/mountSpent"));
  // Looks for a mount that is equipped and still fresh. While there is one, a click on the picked
  // mount is refused, but a click on another passes on to the manager as a replacement. If the
  // equipped mount is spent, the picked one may be taken out.
  const auto rides = [](const Ref<TowerRideVO>& entry) { return entry->pvo->equip == 1 && !entry->pvo->isUsed; };
  if (Data()->positionTower && std::ranges::any_of(manager->GetRideAll(), rides)) return tip()->ViewSys(say("Tower/mountStays"));
  manager->setRideFormatUpDown(Data());
}

void TowerCellRide::onClickAgain() {
  // The cell redraws itself on the reply, since the camp listens only to PetPort and the manager,
  // and neither is the source of a mount's record here.
  payForCare(Base_tower::ID_RIDE, "Tower/askReviveMount", "Tower.RivivalRide", {{"rid", Data()->pvo->rid}},
             {this, &TowerCellRide::UpdateUI});
}
