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

 protected:
  FightEndBase(const char* request, ResultViews views) : request(request), views(std::move(views)) {}
  virtual Json ownKeys() const { return {}; }                                   // the last of its report
  virtual void Tell(FightEndCommonVo& /*record*/, const FightAwards&) const {}  // what its result shows beside the awards
  int lostTips = 0, lastExp = 0, lv = 1;                                        // the player's, before the reply

 private:
  const char* request;
  ResultViews views;
  Ref<FRBase> frBase;
};

// A stage of a trial: stars, experience, and for each of the fallen what the gold counter says.
class FightEndStage : public FightEndBase {
 public:
  FightEndStage(const char* request, Json stage, const char* victory = "FEVictoryCommon")
      : FightEndBase(request, {victory, "FEFailureCommon", "FRBtnConnent"}), stage(std::move(stage)) {}

 protected:
  Json ownKeys() const override;
  void Tell(FightEndCommonVo& record, const FightAwards& awards) const override;

 private:
  Json stage;  // as the request that began it named it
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
