/*
 * Keeps the player's progress along the relic stages and works out from it what the wagon has
 * gathered, what a quick award costs and which stage prizes can be claimed. The server's
 * user_hangupcopy message fills userData and then tells the listeners, so they see the new values.
 * The award methods read userData without a test and must wait for that message; the fight helpers
 * treat missing data as stage 0.
 */
#include "features/worldboss/starrelics/Port_HangupCopy.h"

#include "battle/modes/ventures.h"
#include "battle/results/questions.h"
#include "battle/session/GameInfo.h"
#include "data/columns.h"
#include "engine/core/answer.h"
#include "framework/PortLine.h"
#include "net/SocketController.h"
#include "services/Singleton.h"
#include "ui/func/Func.h"

using namespace relics;

DESCRIBE("zelq.ui.port.dig.Port_HangupCopy", Port_HangupCopy, void);
PORT(Port_HangupCopy).stays();

Port_HangupCopy::Port_HangupCopy() { SocketController::SetHandler("user_hangupcopy", {this, &Port_HangupCopy::HandlerOpen}); }

void Port_HangupCopy::HandlerOpen(const Json& json) {
  if (!userData) userData = make<User_hangupcopy>();
  fill(*userData, json);
  OnChangeValueUser();
}

// --- awards

std::string Port_HangupCopy::GetBaseAwCostByNum() const {
  std::string cost;
  // Expects steps sorted by num; the last one reached wins. With steps at 1, 3 and 5, three used
  // awards give the price of step 3, and none used gives the first.
  for (const Ref<Base_hangupcopy_awardsquick> step : ListBaseAwCost())
    if (cost.empty() || step->num <= userData->num4awardsQuick) cost = step->cost;
  return cost;
}

bool Port_HangupCopy::hasQuickAwardsLeft() const {
  const List<Base_hangupcopy_awardsquick> steps = ListBaseAwCost();
  return !steps.empty() && userData->num4awardsQuick < steps[steps.size() - 1]->num;
}

int64_t Port_HangupCopy::secondsSinceSaved() const {
  return Singleton::curServerTime() - (userData->timeSave >= 1 ? userData->timeSave : userData->timeStart);
}

std::string Port_HangupCopy::pendingAward() const {
  const Ref<Base_hangupcopy> stage = GetBaseByCID(userData->cid);
  const Ref<Base_hangupcopy_init> rules = BaseInit();
  if (!stage || userData->timeStart == 0) return {};
  // Time beyond timeMax hours earns nothing, and only full periods count: with a timeMax of 12 and
  // a ratetime of 5, 13 hours are cut to 43200 seconds, which makes 144 periods.
  const int64_t seconds = std::min<int64_t>(secondsSinceSaved(), rules->timeMax * 3600);
  const int64_t periods = rules->ratetime > 0 ? seconds / (rules->ratetime * 60) : 0;
  std::vector<std::string> entries;
  if (periods >= 1)
    for (const std::string& entry : split(stage->awardsMinute))
      entries.push_back(format("{0}:{1}", pieceOf(entry, 0, ':'), periods * countOfEntry(entry)));
  if (!userData->awardSave.empty()) entries.push_back(userData->awardSave);
  return Func::List2AwardsString(entries);
}

Port_HangupCopy::StepState Port_HangupCopy::stateOfStep(int cid) const {
  if (userData->cid < cid) return unearned;
  // Claimed is tested before claimable, as a claimed stage would pass that test too. The current
  // stage counts only once isPass is set.
  if (userData->cidAwardStep >= cid) return claimed;
  return cid != userData->cid || userData->isPass ? claimable : unearned;
}

// --- the fight

static int stageOfPlayer() { return port<Port_HangupCopy>()->userData ? port<Port_HangupCopy>()->userData->cid : 0; }

static Ref<FightStartTypeBase> fightOfPlayer() {
  const Ref<Base_hangupcopy> stage = Port_HangupCopy::GetBaseByCID(stageOfPlayer());
  return stage ? make<FightStartPlanetRuins>(stage) : nullptr;
}

static const Answer answersRuins[]{
    {ruinsStage, stageOfPlayer},
    {ruinsFight, fightOfPlayer},
};

void Port_HangupCopy::ToFight() const {
  if (GameInfo::isLoadFight()) return;
  if (const Ref<FightStartTypeBase> fight = fightOfPlayer()) GameInfo::LoadBattleScene(fight);
}
