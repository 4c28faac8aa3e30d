// The newer modes end by an object of their own, which their descriptor carries: fightEndBase = make<FightEndMining>(sortId);
#pragma once
#include "battle/results/reporting.h"
#include "battle/results/screen/FRBase.h"

struct FightReturnVo;

class FightEndBase : public Object {
 public:
  using Win = std::optional<bool>;
  virtual void AppearResult(Win win);
  FightReport Report(Win win) const;
  virtual void FightEndApiCommonCallback(const Json& reply);

 protected:
  FightEndBase(const char* request, ResultViews views) : request(request), views(std::move(views)) {}
  virtual Json ownKeys() const { return {}; }  // the last of its report

 private:
  const char* request;
  ResultViews views;
  int lostTips = 0;
  Ref<FRBase> frBase;
};

class FightEndMining : public FightEndBase {
 public:
  explicit FightEndMining(int sortId)
      : FightEndBase("Dig.endFight", {"FEVictoryMining", "FEFailureCommon", "FRBtnMining"}), sortId(sortId) {}
  int sortId;

 protected:
  Json ownKeys() const override { return {{"sortId", sortId}}; }
};

class FightEndPlanetRuins : public FightEndBase {
 public:
  FightEndPlanetRuins() : FightEndBase("HangupCopy.endFight", {"FEVictoryPlanetRuins", "FEFailureCommon", "FRBtnPlanetRuins"}) {}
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

 protected:
  Json ownKeys() const override { return {{"pid", planId}, {"sortId", sortId}}; }
};
