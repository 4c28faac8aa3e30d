/*
 * Takes a battle from its end to a completed result screen. FightEnd stores the outcome, judges
 * the missions and passes the win to the fight's descriptor. AppearResult opens an early screen
 * from local data and then sends the report; the reply returns through FightEndApiCommonCallback,
 * which builds the final record for the waiting screen. `before` must be filled ahead of the
 * request, since it keeps the player's values from before the reply, and the static frBase links
 * the two halves. GiveUp sends a report too, but opens no screen.
 */
#include "battle/results/FightEndManager.h"

#include "assets/LoadManager.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/results/FightEndBase.h"
#include "battle/results/Reporter.h"
#include "battle/results/endings.h"
#include "battle/session/FightMission.h"
#include "battle/session/GameInfo.h"
#include "battle/session/launch.h"
#include "battle/session/neighbours.h"
#include "data/player/UserPort.h"
#include "engine/core/answer.h"
#include "engine/core/log.h"
#include "engine/draw/window.h"
#include "net/SocketServer.h"
#include "net/refusal.h"
#include "platform/Port_PointLog.h"
#include "ui/views/shell.h"

DESCRIBE("FightEndManager", FightEndManager, void);

namespace {
static const Answer answersResults[]{
    {appearResult,
     [](FightStartTypeBase& descriptor, std::optional<bool> win) {
       if (const Ref<FightEndBase> own = cast<FightEndBase>(descriptor.fightEndBase)) own->AppearResult(win);
       else FightEndManager::I()->AppearResult(win);
     }},
    {closeResult,
     [] {
       ResultFrame::CloseShown();
       // I() would create a missing manager just to destroy it, hence the check.
       if (FightEndManager::IsValid()) destroy(Ref<SceneObject>(&FightEndManager::I()->object()));
     }},
};

void logTutorialStage() {
  constexpr int afterFirstStage = 2050, afterSecondStage = 2130;
  const int level = GameInfo::descriptor().battleLv;
  if (isTeach() && GameInfo::kind().isCopy() && (level == 1 || level == 2))
    Port_PointLog::ToApiPointLogSocket(level == 1 ? afterFirstStage : afterSecondStage);
}

// Returns whether all enemies are beaten in a fight that is won by its missions. A missed mission can still make it a defeat.
bool holdsTheField() {
  const std::optional<FieldState>& end = GameInfo::outcome().field;
  return GameInfo::descriptor().fightEndType == FightEndRule::PassMissions && end && end->foesLeft.empty() && end->mainstay > 0;
}
// Without a value, after giving up, the missions count as lost. A defeat (false) still passes true
// when holdsTheField() agrees, for example with no foes left and mainstay at 1 in a PassMissions
// fight.
void judgeGoals(FightEndManager::Win win) { FightMission::OnFightEnd(win == true || (win && holdsTheField())); }
}  // namespace

void FightEndManager::FightEnd(Win win, bool) {
  if (GameInfo::isFightEnd()) return;
  GameInfo::outcome().isWin = win;
  stopRoutines();
  cancelAll();
  // Judged before the descriptor is told, because the report and the final record read their stars
  // from FightMission.
  judgeGoals(win);
  logTutorialStage();
  GameInfo::descriptor().FightEndAppearResult(win);
}

bool FightEndManager::LeavingIsRetreat() { return !GameInfo::kind().isCopy() && !isTeach(); }

void FightEndManager::GiveUp() {
  const Ref<InGameManager_Base> battle = InGameManager_Base::IsValid() ? InGameManager_Base::I() : nullptr;
  // The manager is created when it is first needed, so an existing one is taken as a sign that the
  // ordinary ending has begun.
  const bool isReported = IsValid();
  if (!battle || !battle->isReadyStart || isReported || isTeach() || !SocketServer::connected()) return;
  const Win win = GameInfo::outcome().verdict;
  if (win != true && (!LeavingIsRetreat() || isEndedByGame())) return;
  // The drops are taken before the report is built, since reports read the loot and the opened
  // boxes.
  if (win == true || GameInfo::descriptor().halfAward) drops().TakeAll();
  battle->CheckGameRunInfo(true);
  judgeGoals(win);
  const Ref<FightEndBase> own = cast<FightEndBase>(GameInfo::descriptor().fightEndBase);
  FightReport report = own ? own->Report(win) : Report(win);
  if (!report.request) return;
  report.parameters.set("nowApi", 1);
  api(report.request, report.parameters, {}, false);
}

void FightEndManager::AppearResult(Win win) {
  LoadManager::UnloadAllEmptyGroupAssetBundle({});
  try {
    ViewResult(win);
  } catch (const std::exception& fault) {
    logError(std::string("the battle's result: ") + fault.what());
    SocketServer::ReportErr(fault.what());
  }
}

void FightEndManager::ViewResult(Win win) {
  before = PlayerBefore::now();
  const FightResultWinType kind = GameInfo::descriptor().winResultVo;
  if (const Ending* ending = Ending::of(kind); ending && ending->early) {
    const Ref<FightEndVo> early = ending->early();
    // The screen for TimeLimitBoss is looked up under Common, because GetViewResultUIName is given
    // this field.
    early->fightWinType = kind == FightResultWinType::TimeLimitBoss ? FightResultWinType::Common : kind;
    early->win = win == true;
    if (ending->tellsCause) early->failureCause = GameInfo::outcome().failureCause;
    ViewResult(early, centerTrans(), true);
  }
  // Sent after the early screen is open, so that frBase is set when the reply looks for it.
  FightEndApi(win);
}

void FightEndManager::ViewResult(const Ref<FightEndVo>& vo, const Ref<SceneObject>& parent, bool isInit) {
  // Emptying frBase first means that a screen receives at most one final record. A reply that
  // finds no waiting screen has no effect here.
  const Ref<FRBase> waiting = std::exchange(frBase, nullptr);
  if (!isInit) return waiting ? waiting->Reset(vo) : void();
  if (const std::optional<ResultViews> views = GetViewResultUIName(vo->fightWinType, vo))
    frBase = ResultFrame::Open<FightResultCommon>(*views, vo, parent);
}

std::optional<ResultViews> FightEndManager::GetViewResultUIName(FightResultWinType kind, const Ref<FightEndVo>& vo) {
  constexpr const char* bar = "FRBtnConnent";
  if (const Ending* ending = Ending::of(kind)) return ending->views();
  if (cast<FightEndSantaVo>(vo)) return ResultViews{"FEVictoryCommon", "FEFailureCommon", bar};
  // Guild is tested before Boss because it derives from it; the other way round, a guild record
  // would get the boss views.
  if (cast<FightEndVo_Guild>(vo)) return ResultViews{"FEVictoryNetArmy", "FEFailureNetArmy", bar};
  if (cast<FightEndVo_Boss>(vo)) return ResultViews{"FEVictoryNetBoss", "FEFailureCommon", bar};
  return {};
}

Ref<SceneObject> FightEndManager::centerTrans() { return hud().resultNode(); }

Routine FightEndManager::FightNext() {
  co_await frame();
  BattleLaunch::ReFightNext();
}

void FightEndManager::FightEndApi(Win win) {
  const FightReport report = Report(win);
  if (!report.request) return;
  const Asking paid{.insists = true};
  const OrElse refused{this, [](const Json&, const std::string&) {
                         if (const Ref<FRBase> waiting = std::exchange(frBase, nullptr)) waiting->Refuse();
                       }};
  // bringsOffer is copied into the callback, as the local report is gone when the reply arrives.
  // The offer is stored before the screen gets its final record.
  api(this, report.request, report.parameters, [this, bringsOffer = report.bringsOffer](const Json& reply) {
    if (bringsOffer && reply.has("ads")) GameInfo::outcome().adInfo = make<AdBtnInfo>(reply["ads"]);
    FightEndApiCommonCallback(reply);
  });
}

void FightEndManager::FightEndApiCommonCallback(const Json& reply) {
  const FightAwards awards = reporting::takeReply(reply, before.lostTips);
  const Ref<FightEndVo> record = Ending::read(before, reply, awards);
  reporting::complete(*record, awards);
  ViewResult(record, centerTrans(), false);
  reporting::announceResult();
}

FightReport FightEndManager::Report(Win win) {
  Reporter reporter(win);
  if (const auto build = Ending::present().report) (reporter.*build)();
  return reporter.report;
}
