#include "battle/results/FightEndBase.h"

#include "battle/results/FightEndManager.h"
#include "battle/session/FightMission.h"
#include "battle/session/GameInfo.h"
#include "data/player/UserPort.h"
#include "net/api.h"
#include "ui/views/asking.h"

void FightEndBase::AppearResult(Win win) {
  const auto early = make<FightEndCommonVo>();
  early->win = win == true;
  early->failureCause = GameInfo::outcome().failureCause;
  frBase = ResultFrame::Open<Battles::FightResultCommon>(views, early, FightEndManager::centerTrans());
  lostTips = loadedPlayer()->lostTips, lastExp = int(loadedPlayer()->exp), lv = loadedPlayer()->lv;
  const UntilAnswered paid;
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
  Tell(*record, awards);
  reporting::complete(*record, awards);
  if (const Ref<FRBase> waiting = std::exchange(frBase, nullptr)) waiting->Reset(record);
  reporting::announceResult();
}

Json FightEndStage::ownKeys() const {
  Json keys = stage.copy();
  keys.set("star", FightMission::GetResult());
  if (GameInfo::descriptor().halfAward) keys.set("gold", GameInfo::loot().GetTotalAward());
  return keys;
}

void FightEndStage::Tell(FightEndCommonVo& record, const FightAwards& awards) const {
  record.expRole = awards.expRole, record.expPet = awards.expPet;
  record.lastExp = lastExp, record.lv = lv;
  record.star = FightMission::GetResultNum(), record.starStr = FightMission::GetResultNumStr();
}
