/*
 * Turns the state of a result button into its caption, its availability and its effect.
 * OnResultBtn looks a pressed state up in viewsOfStates first and falls back on a switch for those
 * that need data, a request or a new fight. Buttons that leave end in LeaveTo, which stores the
 * view to open next and closes the battle scene. Another try at a story stage, or the next one, is
 * checked, requested from the server and then handed to BattleLaunch. The ad states work on
 * FRContent::Panel, which therefore has to be set.
 */
#include "battle/results/FightResult.h"

#include "battle/results/FightEndBase.h"
#include "battle/results/endings.h"
#include "battle/results/panels/FEVictoryCommon.h"
#include "battle/results/questions.h"
#include "battle/results/screen/FRBtnCommon.h"
#include "battle/session/GameInfo.h"
#include "battle/session/launch.h"
#include "battle/session/neighbours.h"
#include "data/heroes/PetPort.h"
#include "data/player/UserPort.h"
#include "data/stages/PortBiography.h"
#include "data/stages/Port_copy.h"
#include "data/stages/selection.h"
#include "engine/core/log.h"
#include "services/Language.h"
#include "shell/MainController.h"
#include "ui/views/openings.h"

namespace FightResult {
using State = ResultBtnState;

bool IsOfferOpen() { return GameInfo::outcome().adInfo && GameInfo::outcome().adInfo->open == 1; }

static bool leadsBack(State state) {
  using enum ResultBtnState;
  // Both ends belong to a range, and the states between them follow the order in ResultBtnState. A
  // state inserted there gets the back caption without a change here, and moving one can take it
  // away.
  constexpr std::pair<State, State> ranges[] = {{ToCopy, ToCopy},          {ToArena, BossGuild},     {Wulin, Tower},
                                                {ToLadder, Guild},         {ToChest, ToEquipTower},  {ToHomeland, ToPets},
                                                {ActiveCopy, ActiveList},  {BreakOutAD, BreakOutAD}, {ToEnterFightUI, ToEnterFightUI},
                                                {Campaign, Campaign},      {Gaiden, Gaiden},         {Famous, Famous},
                                                {ToDailyCopy, ToDailyCopy}};
  return std::ranges::any_of(ranges, [&](const auto& range) { return range.first <= state && state <= range.second; });
}

std::string State2Str(State state) {
  switch (state) {
    case State::ToTownNoData:
    case State::ToTown:
      return say(GameInfo::kind().type == FightStartTypeEnum::Bay ? "Result/back" : "Result/toTown");  // gulf fights return to the gulf
    case State::NextCopy:
    case State::GaidenNextCopy:
    case State::NextEquipTower: return say("Result/nextStage");
    case State::ReFight:
    case State::GaidenReFight:
    case State::ReFightBossGuild:
    case State::ReTower: return say("Result/fightAgain");
    case State::NextTower: return say("Result/nextFloor");
    case State::Share: return say("Result/share");
    case State::TeamNext:
    case State::GoOnAD: return say("Result/continue");
    case State::ShowAD:
    // The caption comes with the offer; when that is closed or missing, the button has no text.
    case State::GetDownAD: return IsOfferOpen() ? GameInfo::outcome().adInfo->txt : "";
    case State::OverADGetDown:
    case State::GetDownNoAD: return say("Result/collect");
    case State::Bay: return say("Result/toBay");
    default: return leadsBack(state) ? say("Result/back") : "";
  }
}

static bool canFightStage(int cid, bool tell = true) { return Port_copy::isCanFight(cid, {.isTip = tell, .isAction = true}); }

// Answers whether the button's fight can be started. Just the four states below are checked, so
// the others return true, as does a fight that isn't a story stage or side story. With tell set,
// the check may also show a tip.
bool MayFight(State state, bool tell) {
  const Ref<FightStartCommon> stage = cast<FightStartCommon>(GameInfo::kind().fightStartType);  // a story stage or a side story
  if (!stage) return true;
  if (state == State::ReFight) return canFightStage(stage->id, tell);
  if (state == State::NextCopy) return canFightStage(stage->nextPass, tell);
  if (state == State::GaidenReFight) return canFightSideStory(stage->id, tell);
  return state != State::GaidenNextCopy || canFightSideStory(stage->nextPass, tell);
}

// Runs the check for its tip alone and drops the answer.
void TipInGrey(const BtnData& data) { MayFight(data.state, true); }

// --- leaving

void LeaveTo(const std::string& viewName, const Any& data) {
  GameInfo::outcome().back = make<FightReturnVo>(viewName, data);
  GameInfo::CloseBattleScene();
}

// clang-format off
constexpr std::pair<State, const char*> viewsOfStates[] = {
    {State::ToTown, ""}, {State::ActiveCopy, ""}, {State::ActiveList, ""}, {State::Card, ""},
    {State::ToArena, "Ladder"}, {State::ToArenaSuper, "LadderSuper"}, {State::ToLadder, "LadderCompetition"},
    {State::Rank, "RankingCompetition"}, {State::ToRobGold, "GoldSnatch"},
    {State::Wulin, "WuLing"}, {State::Reward, "RewardOrder"}, {State::Tower, "Tower"}, {State::Mine, "CopyActiv_dig"},
    {State::TeamBoss, "TeamBoss"}, {State::Guild, "GuildFight"}, {State::GuildTrain, "GuildTownUI"},
    {State::ToChest, "GoldDown"}, {State::ToCamp, "CampingDown"}, {State::ToProtect, "HorseProtect"},
    {State::ToHomeland, "Manor"}, {State::ToPrison, "Prison"}, {State::ToEscort, "Escort"},
    {State::ToMaze, "Maze"}, {State::ToCityFightTimeLimitBoss, "CityFight"},
    {State::Equip, "EquipSystem"}, {State::Rider, "RideDressUpV2"}, {State::Skill, "HeroUpgradeMainRole"},
    {State::Hero, "MainRoleUpgrade"}, {State::Pet, "HeroPet"}, {State::Shop, "Exchange"}, {State::TowerPanel, "TowerPanel"},
    {State::FormationNew, "FormationNew"}, {State::Famous, "HeroContents"}, {State::Maid, "MaidLive2D"},
};
// clang-format on

// Returns the biography's stage to show: the latest one of the chapter, or the one just fought.
static Any biographyToShow() {
  const Ref<BiographyPassVo> fought = GameInfo::descriptor().data.as<BiographyPassVo>(), latest = port<PortBiography>()->getLastCopy(false);
  // With chapter 3 fought and chapter 4 the latest, the stage just fought is shown; within one
  // chapter, the latest is. If either is missing, the result is `fought`, which may itself be
  // null.
  return fought && latest && latest->chapter == fought->chapter ? latest : fought;
}

// Returns to where this kind of fight is started. After a story stage, that is the town.
void LeaveBack() {
  MainController::isShowCloud = false;
  const Ref<FightEndBase> own = cast<FightEndBase>(GameInfo::descriptor().fightEndBase);
  const Ref<FightStartCommon> stage = GameInfo::kind().as<FightStartCommon>();
  if (own && own->LeaveBack()) return;
  if (stage && !stage->isAct) return LeaveTo("");
  // Works as if the button of that state were pressed, but without a bar, so a row's back state
  // can't be one that needs it, such as NextCopy.
  OnResultBtn(nullptr, Ending::present().back);
}

static void leaveWithoutReply() {
  SocketController::AddGetDbData({"user_mission", "user_copy"});
  LeaveTo("");
}

static void leaveToStages() {
  const Ref<FightStartCommon> stage = GameInfo::kind().as<FightStartCommon>();
  if (stage->isAct) return LeaveTo("CopyActivity", stage->data);
  if (GameInfo::hasWon()) return LeaveTo("");
  const auto select = make<Vo_CopySelect>(stage->id);  // after a defeat, the player may want to try it again
  select->isOpenReady = false;
  LeaveTo("", select);
}

// Returns false for the boss of the day, whether it is the player's own or a friend's.
static bool isChallengeOfBosses() {
  const Ref<FightStartBossWorld> boss = GameInfo::kind().as<FightStartBossWorld>();
  // difId is 0 for the boss of the day; a fight of another kind gives false too.
  return boss && boss->difId;
}

static void leaveToHunt() {
  // The owner is forever(), not the panel, because the next line closes the battle while the
  // request may still be running.
  api(forever(), "ExperienceHunt.openChapter", {{"chapter", openHuntChapter()}}, [] {});
  LeaveTo("EnemyFormation");
}

static Ref<User_pet> heroToImprove() {
  // Prefers the first hero in the normal formation for whom IsRole() is false, then the first of
  // the sorted list. The result is null if neither gives one, so callers have to pass that on.
  for (const Ref<User_pet>& hero : port<PetPort>()->GetUserPetsInPosition(FormationType::NORMAL))
    if (hero && !hero->IsRole()) return hero;
  const std::vector<HeroPetCardSort> others = port<PetPort>()->GetPetSort(0, 0, false, false, FormationType::NORMAL);
  return others.empty() ? nullptr : others.front().userPet;
}

static void leaveToHero(int tab) { LeaveTo("HeroPet", rosterOpening(heroToImprove(), tab)); }

// Keeps the data of another kind of fight from reaching the view, which then opens with an empty
// value instead.
static Any dataOf(bool isThatKind) { return isThatKind ? GameInfo::descriptor().data : Any(); }

// --- more fights

static void startStage(int cid, const Json& reply) {
  // A missing ok counts as 1, so just an explicit other value stops the start.
  if (as<int>(reply["ok"], 1) != 1) return;
  const Ref<User_copy> stage = port<Port_copy>()->GetCopyBuyID(cid);
  // The stage is brought up to date before Copy2FightStart builds the next fight from it.
  if (reply.has("base_copy")) fill(*stage->baseData(), reply["base_copy"]);
  registerRoleForFight();
  drops().FightCopyBoxCB(reply);
  const Ref<FightStartCommon> next = BattleLaunch::Copy2FightStart(stage, 0);
  next->ft = as<int>(reply["FT"]);
  BattleLaunch::NextFight(next);
}

static void fightNextStage(const Ref<FRBtnCommon>& bar) {
  const Ref<FightStartCommon> stage = GameInfo::kind().as<FightStartCommon>();
  if (!stage || stage->isAct || !canFightStage(stage->nextPass)) return;
  const Ref<FEVictoryCommon> panel = cast<FEVictoryCommon>(cast<ResultFrame>(bar->frBase)->content());
  // The request goes out from the callback of the panel's movement, not at the press itself. The
  // stage number is copied, so the later reply doesn't depend on the fight's data.
  panel->MoveY_ItemCell({panel.get(), [owner = panel.get(), cid = stage->nextPass] {
                           Port_copy::GoFightApi(cid, false, {owner, [cid](const Json& reply) { startStage(cid, reply); }});
                         }});
}

static void fightAgain() {
  // Handled first, so the stage checks and the request below don't apply to these fights.
  if (GameInfo::kind().isSanta()) return BattleLaunch::ReFightSinta();
  const Ref<FightStartCommon> stage = GameInfo::kind().as<FightStartCommon>();
  if (!stage) return logError("再次挑战出错");
  if (stage->isAct || !canFightStage(stage->id)) return;
  // The fight restarts from the reply, not at the press, because the reply brings the boxes and
  // the FT value for the new run.
  Port_copy::GoFightApi(stage->id, false, {FRContent::Panel.get(), [cid = stage->id](const Json& reply) {
                                             drops().FightCopyBoxCB(reply);
                                             BattleLaunch::ReFight(port<Port_copy>()->GetSection(cid), as<int>(reply["FT"]));
                                           }});
}

// One function serves both buttons: the pointer to member picks id for another try or nextPass for
// the next story, and the same number is checked and then started.
static void fightSideStory(int FightStartCommon::*which) {
  const Ref<FightStartGaiden> story = GameInfo::kind().as<FightStartGaiden>();
  if (story && canFightSideStory(*story.*which, true)) refightSideStory(*story.*which);
}

// --- advertisements

static Reply refreshingReward() { return {FRContent::Panel.get(), &FRContent::RefreshReward}; }

static void showTestAd() {
  // The two requests are chained, as adEnd needs the oid from the first reply. The reward is
  // refreshed after the second.
  api(FRContent::Panel.get(), "ADS.testSdk", {{"type", GameInfo::outcome().adInfo->type}}, [](const Json& reply) {
    api("ADS.adEnd", {{"oid", reply["oid"].text()}}, refreshingReward());
  });
}

static void goOnToAd() {
  if (Ending::present().offersNow()) FRContent::Panel->NextBtn();
}

static void collectWithAd() {
  const Ref<FightStartCommon> stage = GameInfo::kind().as<FightStartCommon>();
  // Stages 1011 and 1021 go straight to a request instead of seeFightAd. Both ways are given
  // RefreshReward as their reply handler.
  const bool isFree = stage && (stage->id == 1011 || stage->id == 1021);
  if (isFree) api("ADS.copyWinFreeAd", Json::members({}), refreshingReward());
  else seeFightAd(refreshingReward());
}

void OnResultBtn(const Ref<FRBtnCommon>& frbtn, State state) {
  constexpr int runesTab = 1, artifactTab = 3;
  // Plain destinations are settled here, so a state in this table never reaches the switch below.
  for (const auto& [leaving, view] : viewsOfStates)
    if (leaving == state) return LeaveTo(view);
  switch (state) {
    case State::ToTownNoData: return leaveWithoutReply();
    case State::ToCopy: return leaveToStages();
    case State::ToEndless: return LeaveTo("EndlessUIReadyFight", GameInfo::kind().as<FightStartEndless>()->type);
    case State::ToHunt: return leaveToHunt();
    case State::WorldBoss: return LeaveTo(isChallengeOfBosses() ? "WorldBossV2" : "WorldBoss", GameInfo::descriptor().data);
    case State::ToBiographies: return LeaveTo("LieZhuan", biographyToShow());
    case State::ToDailyCopy: return LeaveTo("Dailycopy", GameInfo::descriptor().data);
    case State::BossGuild: return LeaveTo("GuildTownUI", std::string("GuildEnemyList"));
    case State::ToEquipTower: return LeaveTo("TowerEquip", make<TowerEquipOpenVo>(1));
    case State::ToCityFight: return LeaveTo("CityFight", std::string("CityFight"));
    case State::Rune: return leaveToHero(runesTab);
    case State::God: return leaveToHero(artifactTab);
    case State::Gaiden: return LeaveTo("Swordsman", dataOf(GameInfo::kind().isGaiden()));
    case State::Campaign: return LeaveTo("Campaign", dataOf(GameInfo::kind().isCampaign()));
    // This state requires a FightStartPets fight, whose isForMount chooses the view.
    case State::ToPets:
      return LeaveTo(GameInfo::kind().as<FightStartPets>()->isForMount ? "RideDressUpV2" : "RideSystem", GameInfo::descriptor().data);

    case State::NextCopy: return fightNextStage(frbtn);
    case State::ReFight: return fightAgain();
    // Starts again from the descriptor of the fight that just ended, without a request at this
    // point.
    case State::ReFightBossGuild: return BattleLaunch::ReFight(Ref<FightStartTypeBase>(&GameInfo::descriptor()));
    case State::NextTower:
    case State::ReTower: return towerNextFight();
    case State::NextEquipTower: return equipTowerNextFight();
    case State::GaidenReFight: return fightSideStory(&FightStartCommon::id);
    case State::GaidenNextCopy: return fightSideStory(&FightStartCommon::nextPass);

    case State::ShowAD: return showTestAd();
    case State::GoOnAD: return goOnToAd();
    case State::BreakOutAD: return FRContent::Panel->RefreshReward({});
    case State::OverADGetDown: return FRContent::Panel->OverBtn();
    case State::GetDownNoAD: return FRContent::Panel->GetDownNoAD();
    case State::GetDownAD: return collectWithAd();
    // States not handled above, such as Share, have no action here.
    default: return;
  }
}

}  // namespace FightResult
