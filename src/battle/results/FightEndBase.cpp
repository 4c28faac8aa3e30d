/*
 * Takes a finished fight from the result screen to the server and back. AppearResult opens the
 * screen with a provisional record and sends the report; the reply becomes awards and a final
 * record, which the waiting screen then shows. The other classes supply their own keys, record or
 * way back.
 */
#include "battle/results/FightEndBase.h"

#include "battle/results/FightEndManager.h"
#include "battle/results/endings.h"
#include "battle/session/FightMission.h"
#include "battle/session/GameInfo.h"
#include "data/player/UserPort.h"
#include "net/refusal.h"

void FightEndBase::AppearResult(Win win) {
  const auto early = make<FightEndCommonVo>();
  early->win = win == true;
  early->failureCause = GameInfo::outcome().failureCause;
  const ResultViews shown = views.uiBtn.empty() ? Ending::present().views() : views;
  frBase = ResultFrame::Open<Battles::FightResultCommon>(shown, early, FightEndManager::centerTrans());
  // Has to be noted before the reply is taken, since the final record is worked out against it.
  before = PlayerBefore::now();
  const Asking paid{.insists = true};
  const OrElse refused{frBase.get(), [frame = frBase.get()](const Json&, const std::string&) { frame->Refuse(); }};
  // The screen owns the callback, so that a reply after the battle is ignored: this object still exists then.
  api(frBase.get(), request, Report(win).parameters,
      [self = Ref<FightEndBase>(this)](const Json& reply) { self->FightEndApiCommonCallback(reply); });
}

FightReport FightEndBase::Report(Win win) const {
  Json parameters = reporting::aidsUsed();
  parameters.set("realLost", int(win == false));
  parameters.set("win", reporting::outcomeOf(win));
  reporting::FightEndApiCommom(parameters);
  // Set last, so that a kind of fight can replace a common key.
  for (const auto& [key, value] : ownKeys().members()) parameters.set(key, value);
  return {request, parameters};
}

void FightEndBase::FightEndApiCommonCallback(const Json& reply) {
  const FightAwards awards = reporting::takeReply(reply, before.lostTips);
  const Ref<FightEndVo> record = FinalRecord(reply, awards);
  reporting::complete(*record, awards);
  // Clears frBase first, so a second call finds no screen to reset.
  if (const Ref<FRBase> waiting = std::exchange(frBase, nullptr)) waiting->Reset(record);
  reporting::announceResult();
}

Ref<FightEndVo> FightEndBase::FinalRecord(const Json&, const FightAwards& awards) const {
  const auto record = make<FightEndCommonVo>();
  record->awards = join(awards.drops());
  return record;
}

bool FightEndBase::LeaveBack() const {
  if (back) FightResult::LeaveTo(back);
  // False tells the caller that there was nowhere to go back to.
  return back;
}

bool FightEndSiegeCarChallenge::LeaveBack() const {
  FightResult::LeaveTo(endRetunViewName, endReturnData);
  return true;
}

// --- stages

Json FightEndStage::ownKeys() const {
  // A copy, so that the keys added below don't end up in `stage`.
  Json keys = stage.copy();
  keys.set("star", FightMission::GetResult());
  if (GameInfo::descriptor().halfAward) {
    keys.set("gold", GameInfo::loot().GetTotalAward());
    keys.set("awards", commaList(GameInfo::loot().awardsNum));
  }
  return keys;
}

Ref<FightEndVo> FightEndStage::FinalRecord(const Json& reply, const FightAwards& awards) const {
  return Ending::read(before, reply, awards);
}
