// A panel whose awards the player collects. An advertisement may add more.
#pragma once
#include "battle/results/screen/FRBase.h"

class FightEndCellItemList;

class AwardPanel : public FRContent {
 public:
  Ref<FightEndCellItemList> itemCtrl;
  Ref<FightEndCellItemList> adItemCtrl;  // what the advertisement would bring

  void Init(const Ref<FightEndVo>& record) override;
  void RefreshReward(const Json& reply) override;
  void NextBtn() override;
  void OverBtn() override;
  void GetDownAD() override { Collect(true); }
  void GetDownNoAD() override { Collect(false); }
  virtual void InvokeOverBtn() = 0;  // leaves the battle

 protected:
  void ShowAwards();
  virtual void Collect(bool addedOnesToo);

 private:
  void AddAwards(const std::string& more);
};
