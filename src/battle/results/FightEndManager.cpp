#include "battle/results/FightEndManager.h"

#include "assets/LoadManager.h"
#include "battle/results/FightEndBase.h"
#include "battle/session/FightMission.h"
#include "battle/session/GameInfo.h"
#include "battle/session/launch.h"
#include "battle/session/neighbours.h"
#include "data/player/UserPort.h"
#include "engine/core/log.h"
#include "net/SocketServer.h"
#include "platform/Port_PointLog.h"
#include "ui/views/asking.h"
#include "ui/views/shell.h"

DESCRIBE("FightEndManager", FightEndManager, void);

namespace {
using WinType = FightResultWinType;
template <class Vo> Ref<FightEndVo> fresh() { return make<Vo>(); }

struct ResultOfKind {
  WinType kind;
  Ref<FightEndVo> (*earlyRecord)();
  bool tellsCause = false;
  const char* won = "FEVictoryCommon";
  const char* lost = "FEFailureCommon";
};
constexpr ResultOfKind resultsOfKinds[] = {
    {WinType::Common, fresh<FightEndCommonVo>, true},
    {WinType::TimeLimitBoss, fresh<FightEndCommonVo>, true},
    {WinType::Arena, fresh<FightEndArenaVo>},
    {WinType::ArenaSuper, fresh<FightEndArenaSuperVo>, false, "FEVictoryArenaSuper", "FEFailureArenaSuper"},
    {WinType::Pets, fresh<FightEndPets>, true},
    {WinType::Hunt, fresh<FightEndHuntVo>, false, "FEVictoryHunt"},
    {WinType::Escort, fresh<FightEndEscortVo>, false, "FEVictoryEscort"},
    {WinType::Gold, fresh<FightEndGoldVo>, false, "FEVictoryGold", "FEVictoryGold"},
    {WinType::BossWorld, fresh<FightEndBossWorldVo>},
    {WinType::BossWorldHelp, fresh<FightEndBossWorldHelpVo>, false, "FEVictoryBossWorldHelp", ""},
    {WinType::BossGuild, fresh<FightEndBossGuildVo>, false, "FEVictoryBossGuild"},
    {WinType::WuLin, fresh<FightEndWulinVo>},
    {WinType::Reward, fresh<FightEndRewardVo>, false, "FEVictoryGold"},
    {WinType::Tower, fresh<FightEndTowerVo>, false, "FEVictoryTower"},
    {WinType::EquipTower, fresh<FightEndEquipTowerVo>, false, "FEVictoryEquipTower"},
    {WinType::Homeland, fresh<FightEndHomelandVo>, false, "FEVictoryGold"},
    {WinType::Team, fresh<FightEndTeamVo>, true, "FEVictoryTeam"},
    {WinType::Maze, fresh<FightEndMazeVo>, true, "FEVictoryMaze"},
    {WinType::Ladder, fresh<FightEndLadderVo>, false, "FEVictoryLadder", "FEFailureLadder"},
    {WinType::Rank, nullptr, false, "FEVictoryNetRank", "FEFailureNetRank"},
    {WinType::Gaiden, fresh<FightEndGaidenVo>},
    {WinType::Famous, fresh<FightEndFamousVo>},
    {WinType::Campaign, fresh<FightEndCampaignVo>},
    {WinType::DailyCopy, fresh<FightEndDailyCopyVo>, false, "FEVictoryDailyCopy", "FEVictoryDailyCopy"},
    {WinType::Santa, fresh<FightEndSantaVo>, true, "FEVictorySanta", "FEFailureSanta"},
    {WinType::Siege, fresh<FightEndSiegeVo>, true},
    {WinType::Endless, fresh<FightEndEndlessVo>, false, "FEVictoryEndless", "FEVictoryEndless"},
};

const ResultOfKind* resultOf(WinType kind) {
  const ResultOfKind* found = std::ranges::find(resultsOfKinds, kind, &ResultOfKind::kind);
  return found == std::end(resultsOfKinds) ? nullptr : found;
}

const bool answersResults = [] {
  appearResult = [](FightStartTypeBase& descriptor, std::optional<bool> win) {
    if (const Ref<FightEndBase> own = cast<FightEndBase>(descriptor.fightEndBase)) own->AppearResult(win);
    else FightEndManager::I()->AppearResult(win);
  };
  closeResult = [] {
    ResultFrame::CloseShown();
    if (FightEndManager::IsValid()) destroy(Ref<SceneObject>(&FightEndManager::I()->object()));
  };
  return true;
}();

void logTutorialStage() {
  constexpr int afterFirstStage = 2050, afterSecondStage = 2130;
  const int level = GameInfo::descriptor().battleLv;
  if (isTeach() && GameInfo::kind().isCopy() && (level == 1 || level == 2))
    Port_PointLog::ToApiPointLogSocket(level == 1 ? afterFirstStage : afterSecondStage);
}
}  // namespace

void FightEndManager::FightEnd(Win win, bool) {
  if (GameInfo::isFightEnd()) return;
  GameInfo::outcome().isWin = win;
  stopRoutines();
  cancelAll();
  FightMission::OnFightEnd(win == true);
  logTutorialStage();
  GameInfo::descriptor().FightEndAppearResult(win);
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
  lastExp = int(loadedPlayer()->exp);
  lv = loadedPlayer()->lv;
  if (const ResultOfKind* result = resultOf(GameInfo::descriptor().winResultVo); result && result->earlyRecord) {
    const Ref<FightEndVo> early = result->earlyRecord();
    early->fightWinType = result->kind == WinType::TimeLimitBoss ? WinType::Common : result->kind;
    early->win = win == true;
    if (result->tellsCause) early->failureCause = GameInfo::outcome().failureCause;
    ViewResult(early, centerTrans(), true);
  }
  FightEndApi(win);
}

void FightEndManager::ViewResult(const Ref<FightEndVo>& vo, const Ref<SceneObject>& parent, bool isInit) {
  const Ref<FRBase> waiting = std::exchange(frBase, nullptr);
  if (!isInit) return waiting ? waiting->Reset(vo) : void();
  if (const std::optional<ResultViews> views = GetViewResultUIName(vo->fightWinType, vo))
    frBase = ResultFrame::Open<FightResultCommon>(*views, vo, parent);
}

std::optional<ResultViews> FightEndManager::GetViewResultUIName(FightResultWinType kind, const Ref<FightEndVo>& vo) {
  constexpr const char* bar = "FRBtnConnent";
  if (const ResultOfKind* result = resultOf(kind)) return ResultViews{result->won, result->lost, bar};
  if (cast<FightEndSantaVo>(vo)) return ResultViews{"FEVictoryCommon", "FEFailureCommon", bar};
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
  lostTips = loadedPlayer()->lostTips;
  const FightReport report = Report(win);
  if (!report.request) return;
  const UntilAnswered paid;
  api(this, report.request, report.parameters, [this, bringsOffer = report.bringsOffer](const Json& reply) {
    if (bringsOffer && reply.has("ads")) GameInfo::outcome().adInfo = make<AdBtnInfo>(reply["ads"]);
    FightEndApiCommonCallback(reply);
  });
}

void FightEndManager::FightEndApiCommonCallback(const Json& reply) {
  const FightAwards awards = reporting::takeReply(reply, lostTips);
  const Ref<FightEndVo> record = FinalRecord(reply, awards);
  reporting::complete(*record, awards);
  ViewResult(record, centerTrans(), false);
  reporting::announceResult();
}
