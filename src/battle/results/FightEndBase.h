// Ends a fight of the newer modes: reports it and shows the result. The descriptor holds it: fightEndBase = make<FightEndMining>(sortId);
#pragma once
#include "battle/results/reporting.h"
#include "battle/results/screen/FRBase.h"

class FightEndBase : public Object {
 public:
  using Win = std::optional<bool>;
  virtual void AppearResult(Win win);
  FightReport Report(Win win) const;
  virtual void FightEndApiCommonCallback(const Json& reply);
  virtual bool LeaveBack() const;  // false: the fight's row of Ending says where to go

 protected:
  FightEndBase(const char* request, ResultViews views, const char* back = nullptr)
      : request(request), views(std::move(views)), back(back) {}
  virtual Json ownKeys() const { return {}; }                                               // the last keys of the report
  virtual Ref<FightEndVo> FinalRecord(const Json& reply, const FightAwards& awards) const;  // by default only the awards
  PlayerBefore before;

 private:
  const char* request;
  ResultViews views;  // empty: the views in the fight's row of Ending
  const char* back;
  Ref<FRBase> frBase;
};

// Ends a stage outside the story. It also reports the stars and, if each kill pays, the gold and awards so far. Its row of Ending defines
// the screen, and how to read the reply.
class FightEndStage : public FightEndBase {
 public:
  FightEndStage(const char* request, Json stage) : FightEndBase(request, {}), stage(std::move(stage)) {}

 protected:
  Json ownKeys() const override;
  Ref<FightEndVo> FinalRecord(const Json& reply, const FightAwards& awards) const override;

 private:
  Json stage;  // the keys that name the stage, as in the request that started it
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
  std::string endRetunViewName;  // the view to return to
  Any endReturnData;
  bool LeaveBack() const override;

 protected:
  Json ownKeys() const override { return {{"pid", planId}, {"sortId", sortId}}; }
};
