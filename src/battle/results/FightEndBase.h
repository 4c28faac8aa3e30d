// The newer modes end by an object of their own, which their descriptor carries: fightEndBase = make<FightEndMining>(sortId);
#pragma once
#include "battle/results/reporting.h"
#include "battle/results/screen/FRBase.h"

class FightEndBase : public Object {
 public:
  using Win = std::optional<bool>;
  virtual void AppearResult(Win win);
  FightReport Report(Win win) const;
  virtual void FightEndApiCommonCallback(const Json& reply);
  virtual bool LeaveBack() const;  // false: its kind's row of Ending tells where to

 protected:
  FightEndBase(const char* request, ResultViews views, const char* back = nullptr)
      : request(request), views(std::move(views)), back(back) {}
  virtual Json ownKeys() const { return {}; }                                               // the last of its report
  virtual Ref<FightEndVo> FinalRecord(const Json& reply, const FightAwards& awards) const;  // the awards alone
  PlayerBefore before;

 private:
  const char* request;
  ResultViews views;  // none: its row's
  const char* back;
  Ref<FRBase> frBase;
};

// A stage of a trial: also the stars, and for each of the fallen what the gold counter says. Its row of Ending tells the rest.
class FightEndStage : public FightEndBase {
 public:
  FightEndStage(const char* request, Json stage) : FightEndBase(request, {}), stage(std::move(stage)) {}

 protected:
  Json ownKeys() const override;
  Ref<FightEndVo> FinalRecord(const Json& reply, const FightAwards& awards) const override;

 private:
  Json stage;  // as the request that began it named it
};

class FightEndMining : public FightEndBase {
 public:
  explicit FightEndMining(int sortId)
      : FightEndBase("Dig.endFight", {"FEVictoryMining", "FEFailureCommon", "FRBtnMining"}, "DigAStar"), sortId(sortId) {}
  int sortId;

 protected:
  Json ownKeys() const override { return {{"sortId", sortId}}; }
};

class FightEndPlanetRuins : public FightEndBase {
 public:
  FightEndPlanetRuins()
      : FightEndBase("HangupCopy.endFight", {"FEVictoryPlanetRuins", "FEFailureCommon", "FRBtnPlanetRuins"}, "StarRelics") {}
};

class FightEndSiegeCarChallenge : public FightEndBase {
 public:
  FightEndSiegeCarChallenge(int planId, int sortId)
      : FightEndBase("PlanFight.endFight", {"FEVictorySiegeCarChallenge", "FEFailureCommon", "FRBtnSiegeCarChallenge"}),
        planId(planId),
        sortId(sortId) {}
  int planId, sortId;
  std::string endRetunViewName;  // where its screen leads back to
  Any endReturnData;
  bool LeaveBack() const override;

 protected:
  Json ownKeys() const override { return {{"pid", planId}, {"sortId", sortId}}; }
};
