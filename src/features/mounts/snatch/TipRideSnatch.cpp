// Players from whom a chip can be snatched, the fight for it, and the record of such fights.
#include "battle/session/FightStartPve.h"
#include "battle/session/launch.h"
#include "data/fights/FightPlayerVO.h"
#include "data/heroes/PetPort.h"
#include "data/heroes/Port_Formation.h"
#include "data/towers/Port_TowerBuild.h"
#include "features/heroes/lineup/CarWithCrew.h"
#include "features/mounts/openings.h"
#include "features/mounts/ports/RidePort.h"
#include "features/mounts/skills.h"
#include "features/mounts/snatch/shops.h"
#include "net/refusal.h"
#include "services/Language.h"
#include "services/Singleton.h"
#include "ui/blocks.h"
#include "ui/screens.h"
#include "ui/views/WhenHidden.h"
#include "ui/views/renewal.h"

namespace mounts {
namespace {

// Looks up the hero behind an avatar in two steps, avatar to pid to hero. If either is missing,
// the cell falls back to its normal look.
void showAvatar(const Ref<CommonCell>& cell, int avatar) {
  const Ref<Base_avatar> row = UserPort::ListBaseAvatar.find(avatar);
  const Ref<Base_pet> hero = row ? PetPort::SelectFirstBase(row->pid) : nullptr;
  // Replaces the cell's click action with an empty one, before the early return so that it holds
  // for both outcomes.
  cell->onPointerClick = {cell.get(), [] {}};
  if (!hero) return cell->setNormal();
  cell->Data(make<CommonCellData>(Any(hero)));
  cell->SetOnlyIcon();
}

// One opponent in the list. The server's reply fills the described fields; animal and
// hasMountsToken aren't among them, so showMatches sets both afterwards.
struct TipRideSnatchCellVo : Object {
  int lv = 0, uid = 0, fight = 0, roleid = 0, avatar = 1;
  int animal = 0;
  std::string name;
  bool hasMountsToken = false;  // false: the token is a beast's
};
DESCRIBE("TipRideSnatchVo", TipRideSnatchVo, void, need, animal);
DESCRIBE("TipRideSnatchCellVo", TipRideSnatchCellVo, void, lv, uid, fight, (roleid, "roleId"), avatar, name);

// Builds the opponent's side from the reply and loads the battle. The player pieces are read
// first, because the car, the building and the fight all take values from the finished side.
void startBattle(const TipRideSnatchCellVo& opponent, const Json& players) {
  FightPlayerVO side;
  Json last;
  // Every piece goes into the side, while last keeps the final one. Building, formation and
  // technology are read from that piece.
  for (const Json& each : pieces(players)) side.SetData(last = each, FightStartTypeEnum::Pets);

  const Ref<User_tower_building> building = makeFrom<User_tower_building>(last["user_tower_building"]);
  const Ref<heroes::OpponentCar> car = make<heroes::OpponentCar>();
  car->user_formation = makeFrom<User_formation>(last["user_formation"]);
  // The skin has to be set before UTBToUP converts the building further down.
  building->skinID = side.skinID;
  car->lv = building->lv;
  car->skin = side.skinID;
  car->listPets = side.listUserPets;

  const Ref<FightStartPets> fight = make<FightStartPets>();
  fight->puid = text(opponent.uid);
  fight->opLv = opponent.lv;
  // Tells the fight which kind of chip is at stake, as the same battle serves mounts and beasts.
  fight->isForMount = opponent.hasMountsToken;
  fight->data = Any(opponent.animal);
  fight->OpponentName = side.name;
  fight->OpponentIcon = side.urlIcon;
  fight->opIdol = side.UserRide_Pet;
  fight->enemyUserTowerBuilding = Port_TowerBuild::UTBToUP(building, side.name);
  // Reads the formation and the heroes from the car, so both must have been assigned by now.
  fight->enemypetpostower = Port_Formation::GetEmenyPosTowers(car->user_formation->pet_pos, car->user_formation->part_pos, car->listPets);
  fight->opBuffs_technology = last.has("technology") ? scienceBuffsOf(last["technology"]) : "";
  BattleLaunch::LoadPetsBattleScene(fight, {.name = side.name, .countries = side.country, .record = car});
}

// A row of the opponents' list. It starts the fight itself and reports through onGone when the
// opponent is no longer available, so that the popup can look for others.
class TipRideSnatchCell : public UIDataController<TipRideSnatchCellVo> {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txt_name, txt_lv, txt_fight;
  Callback<> onGone;

  void UpdateUI() override {
    showAvatar(cell, Data()->avatar);
    setName(txt_name, Data()->name);
    setText(txt_lv, say("Ride/beastLevel", Data()->lv));
    setText(txt_fight, shortNumber(Data()->fight));
    // Attempts are checked before the crew, so a player who lacks both hears about the attempts
    // first. The tell flag is passed on to both checks.
    needs("OnClickFight", this, [](bool tell) { return (attemptsLeft() > 0 || unmet(tell, "Popups/noAttempts")) && hasCrew(tell); });
  }
  void OnClickFight() {
    // Nothing reads this local; it works by being in scope, so it has to stand before the request.
    const OrElse gone{this, [this] { onGone(); }};  // the opponent has bought a truce, or lost the last token to somebody else
    // The request belongs to the port and the callback holds its own Ref to the opponent. Neither
    // depends on this cell, whose popup is closed before the battle is built.
    api(rides().get(), "Ride.startfight", {{"ouid", Data()->uid}}, [opponent = Data()](const Json& reply) {
      CloseUI("TipRideSnatch");
      startBattle(*opponent, reply["players"]);
    });
  }
};
DESCRIBE("zelq.ui.ride.TipRideSnatchCell", TipRideSnatchCell, void, cell, txt_name, txt_lv, txt_fight, OnClickFight);

// Shows opponents for one chip, the attempts left and the time until the next one. Opening it,
// pressing refresh, losing an opponent and returning from the line-up's editor all ask the server
// for new matches. A timer keeps the countdown going while the popup is shown.
class TipRideSnatch : public UIViewController<TipRideSnatchVo> {
 public:
  Ref<Text> txt_chip, txt_times, txt_times_least, txt_fight;
  Ref<TableView> tipRideSnatchList;
  Ref<TipRideBuyTimes> tipRideBuyTimes;

  void UpdateUI() override {
    // Takes the number after the underscore in the kind of the first entry: a kind such as "x_12"
    // gives 12.
    const int rfid = numberOf(kindOfEntry(pieceOf(Data()->need, 0)), 1, '_');
    _baseRideChip = firstOf(RidePort::ListBaseRideChip(), [&](const Base_ride_chip& row) { return row.rfid == rfid; });
    setText(txt_chip, _baseRideChip ? _baseRideChip->name : "");
    // The purchase pane calls this when it is closed and also after a purchased attempt has been
    // used, so the count is refreshed in both cases.
    tipRideBuyTimes->OnClickCloseUI = {this, [this] { show(tipRideBuyTimes, false), showAttempts(); }};
    OnClickRefresh();
    // UpdateUI runs again after the line-up's editor closes. Without this line a second countdown
    // would run beside the first.
    cancel(&TipRideSnatch::countDown);
    every(1, &TipRideSnatch::countDown, 1);
  }
  void renew() override { showAttempts(); }  // the opponents stay
  void OnBeforeHide() override { cancelAll(); }

  void OnClickRefresh() {
    // Without a known chip nothing is requested. showMatches relies on this, as it uses
    // _baseRideChip without a test.
    if (_baseRideChip) api(this, "Ride.matchUserChip", {{"iid", _baseRideChip->rfid}}, [this](const Json& reply) { showMatches(reply); });
  }
  void OnClickBuyTimes() {
    show(tipRideBuyTimes, true);
    tipRideBuyTimes->UpdateUI();
  }
  // Hides the popup while the line-up's editor is open.
  void OnClickFormation() {
    const auto stepAside = [this](const Ref<SceneObject>& editor) {
      // If the editor didn't open, the popup stays visible; hiding it would leave nothing to bring
      // it back.
      if (!editor) return;
      // UpdateUI, not just setActive, because a changed line-up changes the fighting power shown.
      editor->getOrAdd<WhenHidden>()->then = {this, [this] { object().setActive(true), UpdateUI(); }};
      object().setActive(false);
    };
    OpenUI("FormationNew", {.callBack = {this, stepAside}});
  }

 private:
  void showAttempts() { setText(txt_times, say("Popups/attempts", attemptsLeft())); }

  void showMatches(const Json& reply) {
    float power = 0;
    // The player's power is the sum over the heroes in the normal line-up. It is worked out anew
    // with each reply.
    for (const Ref<User_pet> hero : port<PetPort>()->GetUserPetsInPosition(FormationType::NORMAL)) power += hero->FightPower();
    setText(txt_fight, shortNumber(power));
    showAttempts();
    List<TipRideSnatchCellVo> opponents;
    for (const Json& each : reply["matchList"].items()) {
      const auto opponent = makeFrom<TipRideSnatchCellVo>(each);
      // A chip with a mount behind it makes the opponent's token a mount's; otherwise it counts as
      // a beast's. The choice is the same for the whole list.
      opponent->hasMountsToken = bool(_baseRideChip->BaseRide());
      opponent->animal = Data()->animal;
      opponents.add(opponent);
    }
    showList<TipRideSnatchCell>(tipRideSnatchList, opponents,
                                [this](TipRideSnatchCell& cell, const Ref<TipRideSnatchCellVo>& opponent, int) {
                                  // Set before Data, so the cell is complete by the time it shows
                                  // the opponent.
                                  cell.onGone = {this, &TipRideSnatch::OnClickRefresh};
                                  cell.Data(opponent);
                                });
  }

  // Asks the server for an attempt that is due. After a refusal, or without an answer, it asks again after a pause.
  void countDown() {
    constexpr int pause = 61;
    const Ref<User_ride_challenge> contest = rides()->GetUserRideChallenge();
    // A due time of 0 means that no attempt is pending, and then nothing is shown or requested.
    const int64_t now = Singleton::curServerTime(), due = contest ? contest->fight_num_time : 0;
    setText(txt_times_least, due > now ? "+1  " + Func::dateFormat("xx:xx:xx", due - now) : "");
    // Example: with due at 1000, the label counts down until 999 and the first request goes out at
    // 1000. If due hasn't changed by then, the next one follows at 1061. A time_java of -1 means
    // no request yet, so the pause doesn't apply.
    if (due <= 0 || due > now || (time_java != -1 && now - time_java < pause)) return;
    // Noted before the request, so the ticks that pass while the reply is under way don't send it
    // again.
    time_java = now;
    api(this, "Ride.recovery", Json::members({}), [this] { showAttempts(); });
  }

  Ref<Base_ride_chip> _baseRideChip;
  int64_t time_java = -1;  // time of the last request
};
DESCRIBE("zelq.ui.ride.TipRideSnatch", TipRideSnatch, ViewController, txt_chip, txt_times, txt_times_least, txt_fight, tipRideSnatchList,
         tipRideBuyTimes, OnClickBuyTimes, OnClickFormation, OnClickRefresh);

// Shows one past fight from its record. It has no buttons and changes nothing.
class TipRideFightRecordCell : public UIDataController<User_ride_challenge_record> {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txt_name, txt_time, txt_fight, txt_rank, txt_info, txt_lv, txt_result;

  void UpdateUI() override {
    const User_ride_challenge_record& record = *Data();
    showAvatar(cell, record.avatar);
    setName(txt_name, record.name);
    setName(txt_info, record.info);
    setText(txt_lv, say("Ride/beastLevel", record.lv));
    setText(txt_fight, shortNumber(record.fight));
    // A rank of 0 or less means unranked and leaves the text blank.
    setText(txt_rank, record.ladder_rank > 0 ? say("Ranking/rank", record.ladder_rank) : "");
    setText(txt_time, Func::formationLastDay(record.time));
    setText(txt_result, record.iswin ? say("Ride/won") : say("Ride/lost"));
    // Set for both outcomes, so a cell that shows another record doesn't keep the old colour.
    txt_result->look.colour = record.iswin ? theme::good : theme::bad;
  }
};
DESCRIBE("zelq.ui.ride.TipRideFightRecordCell", TipRideFightRecordCell, void, cell, txt_name, txt_time, txt_fight, txt_rank, txt_info,
         txt_lv, txt_result);

// Fetches the fight records and fills the list. renewAt ties it to "Ride.init", and each renewal
// replaces the whole list.
class TipRideFightRecordController : public DataListController<TipRideFightRecordCell> {
 public:
  void onCreate() override {
    DataListController::onCreate();
    renewAt(*this, "Ride.init");
  }
  void renew() override {
    api(this, "Ride.getRecord", Json::members({}), [this](const Json& reply) {
      // Cleared only once the reply is here, so the old records stay in the list until then.
      dataList.clear();
      for (const Json& each : reply["user_ride_challenge_record"].items()) dataList.push_back(makeFrom<User_ride_challenge_record>(each));
      ReloadToTop();
    });
  }
};
DESCRIBE("zelq.ui.ride.TipRideFightRecordController", TipRideFightRecordController, DataListController<TipRideFightRecordCell>);

}  // namespace
}  // namespace mounts
