// The tournament's screen: the player's level between two wagons, and the start of a match.
#include "battle/session/launch.h"
#include "engine/interface/arrangements.h"
#include "features/arenas/ladder/Port_Ladder.h"
#include "features/arenas/shared/Emblem.h"
#include "features/arenas/shared/Opponent.h"
#include "features/arenas/sport/Port_LadderSuper.h"
#include "features/heroes/lineup/CarWithCrew.h"
#include "framework/Util.h"
#include "services/Singleton.h"
#include "ui/FuncPort.h"
#include "ui/blocks/CostLine.h"
#include "ui/blocks/needs.h"
#include "ui/screens.h"
#include "ui/views/openings.h"

namespace arenas {
namespace {

// Counts the seconds of the search for an opponent. Nothing else can be pressed meanwhile.
class LadderSuperTipGoFight : public Component {
 public:
  Ref<Text> txtTime;

  // Counts upwards, one step at each tick, and calls then after the last. With 3 seconds, four
  // ticks show 0 to 3, and the fifth closes the window and calls back.
  void StarTime(int seconds, Callback<> then) {
    showTime = seconds;
    time = 0;
    CallBack = std::move(then);
    object().setActive(true);
    // Drops a count that is still running; otherwise two timers would advance the same time.
    cancelAll();
    every(1, &LadderSuperTipGoFight::UpDateTime, 0);
  }
  // Doesn't call back, so closing from outside gives up the search.
  void Close() {
    cancelAll();
    object().setActive(false);
  }

 private:
  void UpDateTime() {
    if (time > showTime) {
      // The timer has to stop before the callback, or the next tick would call it again.
      Close();
      return CallBack();
    }
    setText(txtTime, text(time++));
  }
  int time = 0, showTime = 3;
  Callback<> CallBack;
};
DESCRIBE("zelq.ui.LadderSuper.LadderSuperTipGoFight", LadderSuperTipGoFight, void, txtTime, Close);

void startMatch(const Json& reply) {
  const Json& player = reply["player"];
  // Without a player in the reply there is no opponent, and no battle is loaded.
  if (player.isNull()) return;
  FightPlayerVO fighter;
  fighter.formationType = FormationType::LADDER_SUPER;
  fighter.SetData(player, FightStartTypeEnum::LadderSuper);

  const auto fight = make<FightStartArenaSuper>();
  const Json& cars = player["cars"];
  // A wagon without a formation is left out. If only the second has one, it becomes the first
  // entry, but its lineup is still read from cars[1].
  if (!fighter.formation.empty()) fight->op_SiegeCarInfos.push_back(carOf(fighter, cars[0]["user_formation"], fighter.listUserPets));
  if (!fighter.formation2.empty()) fight->op_SiegeCarInfos.push_back(carOf(fighter, cars[1]["user_formation"], fighter.listUserPets2));
  describeOpponent(*fight, fighter, player);
  // Has to follow describeOpponent, which sets the time for one wagon: 90 seconds become 180 with
  // two. The lower limit of 1 keeps the time from becoming 0 when there is no wagon.
  fight->time *= std::max(1, int(fight->op_SiegeCarInfos.size()));
  fight->puid = player["uid"].text();
  fight->opLv = fighter.lv;
  fight->country = fighter.country;
  BattleLaunch::LoadArenaBattleScene(fight);
}

class LadderSuperController : public UIViewController<> {
 public:
  Ref<Text> txtSeasonNum, txtTime, txtMyLevel, txtNum, txtNumPer, txtTotalNum, txtWinPer;
  Ref<Emblem> emblem;
  Ref<Slider> toNextLevel;
  Ref<CostLine> price;
  Ref<Button> btnFightSearch, btnFightNext;
  Ref<FigurePlace> firstCar, secondCar;
  Ref<LadderSuperTipGoFight> objGoFightTimeTip;
  int intMaxtTime = 3;

  void renew() override;
  void OnBeforeHide() override;

  void OnClickFightSearch() { search(); }
  void OnClickFightNext() { search(); }
  void OnClickFormation(int index);
  void FormationChangeValue() {
    showCars();
    UpdateUI();
  }
  void OnClickLevel() { openOver("LadderSuperTipLevelAll"); }
  void OnClickAward() { openUnlessHurried("LadderSuperAwards"); }
  void OnClickRank() { openUnlessHurried("LadderSuperFightRank"); }
  void OnClickFightHistory() { openUnlessHurried("LadderSuperFightInfo"); }
  void OnClickHelp_1() { tip()->ViewExplain(110); }
  void OnClickHelp_2() { tip()->ViewExplain(111); }
  void OnClickTicket() { tip()->ViewData(Any(std::string(ticketCode))); }
  void OnClickShop() { OpenUI("ExchangeTab", {.data = Any(make<ExchangeOpenVO>("ladder"))}); }

 private:
  // Awards, rankings, history and formation share this key, so a press on one also holds back the
  // others for a moment.
  static bool hurried() { return port<FuncPort>()->NoTimeToNext("ladderSuper", 1); }
  static void openOver(const char* view, Any data = {}) { OpenUI(view, {container(Layer::FrontTop), std::move(data), true}); }
  static void openUnlessHurried(const char* view) {
    if (!hurried()) openOver(view);
  }
  // True if at least one of the two wagons has a crew.
  static bool hasCar(bool tell) {
    const Ref<Port_Formation> cars = port<Port_Formation>();
    // One crew is enough, so the first check is made without telling. Only when it fails does the
    // second one get to tell the player.
    return cars->CheckFormation(false, Port_Formation::fTypeLS1) || cars->CheckFormation(tell, Port_Formation::fTypeLS2);
  }
  // Empty until the server has sent the base data.
  static std::string matchCost() { return sport()->baseData ? pieceOf(sport()->baseData->cost, 0) : ""; }
  void UpdateUI();
  void showCars();
  void opened();
  void countSeason();
  void search();
  // Called when the count of the search has ended; only then is the server asked for an opponent.
  void match() {
    Port_LadderSuper::ToApiFightGoFight({this, [](const Json& reply) { startMatch(reply); }});
  }

  // The subscriptions of renew, which end when the screen is hidden.
  Bag reactiveDisposable;
};
DESCRIBE("zelq.ui.LadderSuper.LadderSuperController", LadderSuperController, ViewController, txtSeasonNum, txtTime, txtMyLevel, txtNum,
         txtNumPer, txtTotalNum, txtWinPer, emblem, toNextLevel, price, btnFightSearch, btnFightNext, firstCar, secondCar,
         objGoFightTimeTip, intMaxtTime, OnClickFightSearch, OnClickFightNext, OnClickFormation, OnClickLevel, OnClickAward, OnClickRank,
         OnClickFightHistory, OnClickHelp_1, OnClickHelp_2, OnClickTicket, OnClickShop);

void LadderSuperController::renew() {
  for (const Ref<Button>& button : {btnFightSearch, btnFightNext})
    needs(button, this, [this](bool tell) { return hasCar(tell) && price->canPay(tell); });
  // If renew runs again, the old subscriptions must go first, or each change would be handled
  // twice.
  reactiveDisposable.clear();
  reactiveDisposable.add(port<Port_Formation>()->onValueChangedAll, {this, &LadderSuperController::showCars});
  reactiveDisposable.add(sport()->Season, {this, [this](int number) { setText(txtSeasonNum, number ? say("Arena/season", number) : ""); }});
  reactiveDisposable.add(sport()->reactiveData, {this, &LadderSuperController::UpdateUI});
  // Asked after subscribing, so that the data in the answer reaches UpdateUI through reactiveData.
  Port_LadderSuper::ToApiOpen({this, &LadderSuperController::opened});
  // Leaves a single timer for the season, however often renew runs.
  cancelAll();
  every(1, &LadderSuperController::countSeason, 1);
}

void LadderSuperController::OnBeforeHide() {
  reactiveDisposable.clear();
  // Ends a search under way without a match, so no battle starts after the player has left the
  // screen.
  objGoFightTimeTip->Close();
  cancelAll();
}

void LadderSuperController::UpdateUI() {
  const Ref<User_LadderSuper> mine = sport()->userData;
  if (!mine) return;
  emblem->appear(mine->lv);
  setText(txtMyLevel, say("Arena/sportLevel", Port_LadderSuper::levelName(mine->lv)));
  setText(txtNum, shortNumber(mine->point));
  setText(txtNumPer, say("Arena/topShare", text(mine->rankR) + "%"));
  setText(txtTotalNum, say("Arena/matches", mine->fightNum));
  setText(txtWinPer, say("Arena/matchesWon", text(mine->winRate()) + "%"));

  // Null at the highest level. The bar is then hidden, as it is for a level that needs no points,
  // which also keeps the division below from a zero. With 300 points of 1200 it is a quarter full.
  const Ref<Base_LadderSuper_Lv> next = Port_LadderSuper::GetBaseLvBuyID(mine->lv + 1);
  show(toNextLevel, next && next->point > 0);
  if (next && next->point > 0) setPart(toNextLevel, float(mine->point) / float(next->point), format("{0}/{1}", mine->point, next->point));

  // Just one of the two buttons is shown. The price is empty for a promotion, and since the
  // condition set in renew asks price->canPay, this also decides whether the button may be used.
  const bool promotion = sport()->promotionIsOpen();
  show(btnFightNext, promotion);
  show(btnFightSearch, !promotion);
  price->set(promotion ? "" : matchCost());
}

void LadderSuperController::showCars() {
  heroes::CarWithCrew::in(&firstCar->object())->CreateTowerHaveHero(Port_Formation::fTypeLS1);
  heroes::CarWithCrew::in(&secondCar->object())->CreateTowerHaveHero(Port_Formation::fTypeLS2);
}

// Announces only the most important change since the last visit.
void LadderSuperController::opened() {
  const Ref<User_LadderSuper> mine = sport()->userData;
  if (!mine) return;
  // A first visit in the season goes before a promotion, and that before a change of points. The
  // window is told which of the first two it is by 1 or 0.
  if (!mine->enterInThisSeason) openOver("LadderSuperTipLevelUp", 1);
  else if (!mine->enterAfterUp) openOver("LadderSuperTipLevelUp", 0);
  else if (mine->pointC) openOver("LadderSuperTipPointChange", Any(mine));
  // Shows the time at once instead of at the next tick.
  countSeason();
}

void LadderSuperController::countSeason() {
  if (!sport()->userData) return;
  // An end that has passed counts as 0, which starts the request below.
  const int timeSeasonHas = std::max(sport()->timeSeason() - Singleton::curServerTime(), 0);
  if (!timeSeasonHas) {
    // Limits how often the server is asked once the season is over. This method runs at every
    // tick, and opened calls it too, so a reply that still had the old end would otherwise lead
    // straight to the next request.
    if (port<FuncPort>()->NoTimeToNext("LadderSuperTime", 10)) return;
    Port_LadderSuper::ToApiOpen({this, &LadderSuperController::opened});
  }
  setText(txtTime, say("Time/endsIn", Func::FormatTimeLeast(timeSeasonHas)));
}

void LadderSuperController::OnClickFormation(int index) {
  if (hurried()) return;
  // Index 0 is the first wagon, any other the second.
  OpenUI("FormationNew", {.data = Any(make<FormationNewOpenVO>(-1, index == 0 ? Port_Formation::fTypeLS1 : Port_Formation::fTypeLS2))});
}

// The wait has a random length of up to about intMaxtTime; match runs when it is over.
void LadderSuperController::search() { objGoFightTimeTip->StarTime(randomFrom(1, intMaxtTime + 1), {this, &LadderSuperController::match}); }

}  // namespace
}  // namespace arenas
