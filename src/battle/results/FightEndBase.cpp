#include "battle/results/FightEndBase.h"

#include "battle/results/FightEndManager.h"
#include "battle/session/GameInfo.h"
#include "data/player/UserPort.h"
#include "net/api.h"

void FightEndBase::AppearResult(Win win) {
  const auto early = make<FightEndCommonVo>();
  early->win = win == true;
  early->failureCause = GameInfo::failureCause;
  frBase = ResultFrame::Open<Battles::FightResultCommon>(views, early, FightEndManager::centerTrans());
  lostTips = loadedPlayer()->lostTips;
  // A descriptor outlives its battle, so the reply belongs to the screen.
  api(frBase.get(), request, Report(win).parameters,
      [self = Ref<FightEndBase>(this)](const Json& reply) { self->FightEndApiCommonCallback(reply); });
}

FightReport FightEndBase::Report(Win win) const {
  Json parameters = reporting::aidsUsed();
  parameters.set("realLost", int(win == false));
  parameters.set("win", reporting::outcomeOf(win));
  reporting::FightEndApiCommom(parameters);
  for (const auto& [key, value] : ownKeys().members()) parameters.set(key, value);
  return {request, parameters};
}

void FightEndBase::FightEndApiCommonCallback(const Json& reply) {
  const FightAwards awards = reporting::takeReply(reply, lostTips);
  const auto record = make<FightEndCommonVo>();
  record->awards = join(awards.drops());
  reporting::complete(*record, awards);
  if (const Ref<FRBase> waiting = std::exchange(frBase, nullptr)) waiting->Reset(record);
  reporting::announceResult();
}
