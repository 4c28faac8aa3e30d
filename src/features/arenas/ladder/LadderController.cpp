// The ladder's screen: the player's tier and place, opponents at places nearby, and the search that ends in a fight with one of them.
#include "battle/results/FightVo.h"
#include "battle/session/launch.h"
#include "data/FightProperty.h"
#include "data/FightStartTypeEnum.h"
#include "data/heroes/Port_Formation.h"
#include "data/player/UserPort.h"
#include "data/stages/activity.h"
#include "features/ads/Port_AD.h"
#include "features/arenas/ladder/panels.h"
#include "features/arenas/shared/Emblem.h"
#include "features/arenas/shared/Opponent.h"
#include "features/guides/WeakTip.h"
#include "features/heroes/lineup/CarWithCrew.h"
#include "features/town/map/LocalRoleCreater.h"
#include "framework/Util.h"
#include "net/ports.h"
#include "services/Language.h"
#include "ui/blocks/CostLine.h"
#include "ui/blocks/needs.h"
#include "ui/views/openings.h"
#include "ui/views/renewal.h"

namespace arenas {
namespace {

// The tip, its current step and that step's nextTypes are tested in this order, so a missing tip
// or step gives false before anything is read through it.
bool hintWaitsFor(const std::string& key) {
  const Ref<guides::WeakTip> hints = guides::WeakTip::instances;
  return hints && hints->stepGet() && std::ranges::count(hints->stepGet()->nextTypes, key) > 0;
}

// A fight passes through four stages here: OnClickFindPK picks an opponent and starts the timer,
// Countdown counts the seconds, OnClickFight asks for the line-ups, and startBattle builds the
// fight from the reply. currSelectVo carries the choice between them. The opponents themselves
// belong to Port_Ladder; this screen sorts that list in place and draws it again through
// UIUpdateBaseInfo.
class LadderController : public UIViewController<> {
 public:
  Ref<Emblem> emblem;
  Ref<Medal> medal;
  Ref<Text> txtTier, txtNextTier, txtRank, txtPower, txtCount, txtLeft, txtSearching, txtSearchTime;
  Ref<CostLine> ticketPrice;
  Ref<SceneObject> objCountdown;
  Ref<TableView> listPlayersInfo;
  Ref<Button> BtnFindPK, btnAD;
  Ref<LadderFightRecordController> contListHistory;
  Ref<LadderFightRank> contLadderFightRank;

  void OnBeforeShow() override;
  void renew() override { UIUpdateBaseInfo(); }
  void OnBeforeHide() override;

  void OnClickFindPK();
  void OnCancelFindPK();
  void OnClickChangeChallenge();
  void OnClickBtnShop() { OpenUI("ExchangeTab", {.data = Any(make<ExchangeOpenVO>("ladder"))}); }
  void ClickFormation() { OpenUI("FormationNew"); }
  void OnClickBtnRule();
  void OnClickBtnRankList() { contLadderFightRank->OnEnterShow(); }
  void onClickListHistory();
  void OnClickTopTicket() { tip()->ViewData(Any(std::string(ticketCode))); }
  void OnClickOtherContests() { OpenUI("PartSelect"); }
  void SeeAD() { port<ads::Port_AD>()->SeeAD(ads::ModelADType::LADDER_COUNT, false, {this, &LadderController::UIUpdateBaseInfo}); }

  Callback<const Ref<FightVo_Ladder>&> startFight;  // not used at present: fights begin in startBattle()
  void startFightGame(const Ref<FightVo_Ladder>& vo) {
    tellPort("Port_TitleRecevie.Close");
    startFight(vo);
  }

 private:
  static Ref<Port_Ladder> ladder() { return port<Port_Ladder>(); }
  static std::string cost();
  // An attempt in hand is enough; failing that, the player must still be allowed to buy one. unmet
  // is reached only when neither holds.
  static bool mayChallenge(bool tell) {
    return ladder()->isCanChanglle() || ladder()->isCanAddCountChanglle() || unmet(tell, "Popups/noneLeftToday");
  }
  void initialised();
  void UIUpdateBaseInfo();
  void showOpponents();
  void UpdateUIChangllePlayers();
  void OnClickSelect(const Ref<LadderPlayerChallengeVo>& opponent);
  void showSearch(bool searching);
  void Countdown();
  void OnClickFight();
  void startBattle(const Ref<LadderPlayerChallengeVo>& opponent, const Json& players);

  Ref<LadderPlayerChallengeVo> currSelectVo;
  int realTime = 0, readytime = 0;  // in seconds: how long the search takes, and has taken so far
  double currTime = 0;              // when the last search or request for the record was made
  // isTeach is set when a hint was waiting for this screen, and startBattle copies it into the
  // fight as isWeakTip. While searching is true, the selection can't change and replies with new
  // opponents are dropped.
  bool isTeach = false, searching = false;
};
DESCRIBE("zelq.ui.ladder.LadderController", LadderController, ViewController, emblem, medal, txtTier, txtNextTier, txtRank, txtPower,
         txtCount, txtLeft, txtSearching, txtSearchTime, ticketPrice, objCountdown, listPlayersInfo, BtnFindPK, btnAD, contListHistory,
         contLadderFightRank, OnClickFindPK, OnCancelFindPK, OnClickChangeChallenge, OnClickBtnShop, ClickFormation, OnClickBtnRule,
         OnClickBtnRankList, onClickListHistory, OnClickTopTicket, OnClickOtherContests, SeeAD);

// Only the first row of the table counts. An empty table gives an empty string instead of a read
// past the end.
std::string LadderController::cost() {
  const List<Base_ladder> rows = Base_ladder::table.all();
  return rows.empty() ? "" : rows[0]->cost;
}

// --- opening and closing

void LadderController::OnBeforeShow() {
  ladder()->redrawScreen = {this, &LadderController::UIUpdateBaseInfo};
  ladder()->OnValueChange.addOnce(this, &LadderController::UIUpdateBaseInfo);
  show(contListHistory, false);
  // The conditions stop at the first that fails: the crew, then the attempts, then the price.
  needs(BtnFindPK, this, [this](bool tell) { return hasCrew(tell) && mayChallenge(tell) && ticketPrice->canPay(tell); });
  needs("OnClickChangeChallenge", this,
        [this](bool tell) { return (!searching || unmet(tell, "Arena/searching")) && ticketPrice->canPay(tell); });
  needs(btnAD, this, [](bool tell) { return port<ads::Port_AD>()->mayWatch(ads::ModelADType::LADDER_COUNT, tell); });
  // Closing the screen doesn't clear searching, so a search cut short that way is reset here.
  // Otherwise the search button would stay disabled when the screen opens again.
  OnCancelFindPK();
  isTeach = false;
  emblem->skin = 0;
  api(this, "Ladder.InitLadder", Json::members({}), &LadderController::initialised);
  teachNext("OpenLadder");
}

void LadderController::OnBeforeHide() { cancelAll(); }

void LadderController::initialised() {
  UIUpdateBaseInfo();
  if (hintWaitsFor("LadderPanel")) {
    isTeach = true;
    weakNext("LadderPanel");
  }
  if (hintWaitsFor("WeakTeachTalk2")) weakNext("WeakTeachTalk2");
}

// --- drawing

void LadderController::UIUpdateBaseInfo() {
  const User_ladder& mine = *ladder()->userLadder;
  const Ref<Base_copyactivity_num> baseNum = Base_copyactivity_num::table.first("type=?", {"Ladder"});
  // While an attempt is left the price is empty; once none is left it is the first piece of the
  // cost.
  ticketPrice->set(ladder()->isCanChanglle() ? "" : pieceOf(cost(), 0));
  setText(txtCount, mine.count < 1 || !baseNum ? "" : say("Popups/attempts", format("{0}/{1}", mine.count, baseNum->num)));
  setText(txtLeft, say("Popups/attempts", mine.count));
  show(btnAD, port<ads::Port_AD>()->IsOpen(ads::ModelADType::LADDER_COUNT) && mine.count < 1);
  setText(txtPower, shortNumber(User_pet::UserLadderPower()));

  // Places 1 to 3 are shown by the medal alone, and other values by text alone.
  const bool hasMedal = mine.rank >= 1 && mine.rank <= 3;
  medal->rank = mine.rank;
  show(medal, hasMedal);
  setText(txtRank, hasMedal ? "" : say("Ranking/rank", mine.rank));

  const Ref<Base_ladder_rank> tier = ladder()->GetOneBaseRank(), next = ladder()->GetNextBaseRank();
  setText(txtTier, tier ? say("Arena/tier", tier->name) : "");
  setText(txtNextTier, next ? say("Arena/nextTier", next->LowNum()) : "");
  // Tier ids fall as tiers get better, while emblems are numbered the other way, so the id is
  // turned round: id 1 gives Emblem::highest, and id 2 gives one less.
  if (tier) emblem->appear(Emblem::highest + 1 - tier->id);
  showOpponents();
}

void LadderController::showOpponents() {
  // This reorders the port's own list, so indexes into it follow places from here on. Opponents
  // with equal places keep their earlier order.
  std::ranges::stable_sort(ladder()->listLadderPlayerInfoVo, {}, [](const Ref<LadderPlayerChallengeVo>& each) { return each->rank; });
  const auto draw = [this](LadderPlayerChallenge& cell, const Ref<LadderPlayerChallengeVo>& opponent, int) {
    cell.actionCell = {this, [](const Ref<LadderPlayerChallengeVo>& pressed) { tip()->ViewUserInfoCity(pressed->uid); }};
    // The mark is worked out again at each drawing by comparing objects, not uids. After
    // Port_Ladder::Load has rebuilt the list, an older currSelectVo matches none of the new rows.
    opponent->isSelect = opponent == currSelectVo;
    cell.Data(opponent);
  };
  showList<LadderPlayerChallenge>(listPlayersInfo, ladder()->listLadderPlayerInfoVo, draw);
}

// --- opponents

void LadderController::OnClickSelect(const Ref<LadderPlayerChallengeVo>& opponent) {
  if (searching) return;  // the opponent has been chosen
  currSelectVo = opponent;
  showOpponents();
}

// The choice goes through OnClickSelect, which also redraws the list but refuses while a search is
// on, so this must run before showSearch(true). With no opponents on offer the selection stays as
// it was.
void LadderController::UpdateUIChangllePlayers() {
  const auto& offered = ladder()->listLadderPlayerInfoVo;
  if (!offered.empty()) OnClickSelect(offered[size_t(randomFrom(0, int(offered.size())))]);
}

void LadderController::OnClickChangeChallenge() {
  api(this, "Ladder.RefreshPlayer", Json::members({}), [this](const Json& reply) {
    // A search may have begun while the request was under way. The reply is then dropped, so the
    // opponent already chosen isn't replaced.
    if (searching) return;
    // Cleared first because refreshPlayers raises OnValueChange, which redraws the list before a
    // new choice is made. If no opponents come back, nothing stays selected.
    currSelectVo = nullptr;
    ladder()->refreshPlayers(reply);
    UpdateUIChangllePlayers();
  });
}

// --- the search

void LadderController::showSearch(bool on) {
  searching = on;
  show(objCountdown, on);
  setInteractable(BtnFindPK, !on);
  cancel(&LadderController::Countdown);
}

void LadderController::OnClickFindPK() {
  // currTime is shared with onClickListHistory, so a tap on either one delays the other as well.
  if (tooFast(currTime, 1) || searching) return;
  UpdateUIChangllePlayers();
  // The length is drawn in two steps, the second around the first: a YTime of 3 gives the bounds 2
  // and 5. A YTime of 1 makes the lower bound 0, and a realTime of 0 ends the search at the first
  // call of Countdown.
  const int YTime = randomFrom(1, 5);
  realTime = randomFrom(YTime - 1, YTime + 2);
  readytime = 0;
  showSearch(true);
  // This has to follow showSearch, which cancels Countdown.
  every(1, &LadderController::Countdown, 0);
  teachNext("FindPK");
}

void LadderController::OnCancelFindPK() { showSearch(false); }

// Each call shows the time and then adds a second. With a realTime of 2, the first two calls show
// 0 and 1, and the third finds readytime at 2 and starts the fight. The dots after the text go
// from one to three and round again.
void LadderController::Countdown() {
  setText(txtSearching, say("Arena/searching") + std::string(size_t(readytime % 3 + 1), '.'));
  if (readytime >= realTime) {
    // The timer is stopped before the fight is requested; otherwise the next call would request it
    // again.
    showSearch(false);
    return OnClickFight();
  }
  setText(txtSearchTime, Func::dateFormat("xx:xx", readytime++));
}

// --- the fight

void LadderController::OnClickFight() {
  if (!currSelectVo) return;
  weakNext("LadderFightOver");
  // The lambda keeps its own reference to the opponent, because the selection can change once the
  // search is over and before the reply comes.
  api(this, "Ladder.ReadyFight", {{"puid", currSelectVo->uid}},
      [this, opponent = currSelectVo](const Json& reply) { startBattle(opponent, reply["players"]); });
}

void LadderController::startBattle(const Ref<LadderPlayerChallengeVo>& opponent, const Json& players) {
  const auto fight = make<FightStartArena>();
  fight->puid = opponent->uid;
  FightPlayerVO fighter;
  fighter.formationType = FormationType::LADDER;
  Json entry;
  // Each entry is applied to both objects in turn, and entry ends up holding the last one. With no
  // players at all it stays without a user_formation, and the check below ends the attempt before
  // the title bar is closed or the position saved.
  for (const Json& each : players.items()) {
    fighter.SetData(entry = each, FightStartTypeEnum::Ladder);
    opponent->SetData(each);
  }
  if (!entry.has("user_formation")) return tip()->ViewSys(say("Arena/noOpponent"));
  tellPort("Port_TitleRecevie.Close");
  // An empty team is only logged; the fight still goes ahead.
  if (fighter.listUserPets.empty()) logError(fighter.name + "没有Pets");
  town::LocalRoleCreater::SavePos(false);

  const auto stats = make<FightLadderPropertyData>();
  // These stats use the level of the player, not the opponent's.
  stats->SetData(Json{{"plv", loadedPlayer()->plv}});
  port<FightProperty>()->Add("Role", int(FightStartTypeEnum::Arena), stats);

  const FightStartArenaSuper::SiegeCarInfo car = carOf(fighter, entry["user_formation"], fighter.listUserPets);
  // The two_matches value is copied now, so the opponent keeps the one that held when the fight
  // began.
  opponent->Isladder = ladder()->userLadder->two_matches;
  opponent->user_tower_building = car.user_Tower_Building;
  opponent->user_formation = car.formation;
  opponent->pets = car.user_Pets;
  describeOpponent(*fight, fighter, entry);
  fight->opLv = fighter.lv;
  fight->isWeakTip = isTeach;
  fight->enemyUserTowerBuilding = car.userPetTowerBuilding;
  fight->enemypetpostower = car.petpostower;
  fight->Init();

  // A separate description of the opponent's car for the launch call. It uses the same formation
  // and pets as the fight, but carLv as its level where the fight has the fighter's lv.
  const auto shown = make<heroes::OpponentCar>();
  shown->user_formation = car.formation;
  shown->listPets = car.user_Pets;
  shown->lv = fighter.carLv;
  shown->skin = fighter.skinID;
  BattleLaunch::LoadArenaBattleScene(fight, {opponent->name, opponent->rank, opponent->countries, shown});
}

// --- panels

void LadderController::OnClickBtnRule() {
  // LadderInstructionController reads these two keys by name: rank finds the reward band, and
  // oldMaxRank is shown as the best place.
  const User_ladder& mine = *ladder()->userLadder;
  OpenUI("LadderInstruction", {.parent = container(Layer::Front), .data = Any(Json{{"oldMaxRank", mine.oldMaxRank}, {"rank", mine.rank}})});
}

void LadderController::onClickListHistory() {
  if (tooFast(currTime, 1)) return;
  show(contListHistory, true);
  // A null reply hides the list and empties it, so rows from an earlier visit don't show while the
  // request is under way.
  contListHistory->setData({});
  api(this, "Ladder.getRecord", Json::members({}), [this](const Json& reply) { contListHistory->setData(reply); });
}

}  // namespace
}  // namespace arenas
