// The victory panel of most kinds of fight: stars, awards and the player's level. A mode's own panel derives from it.
#pragma once
#include "battle/results/panels/AwardPanel.h"

class FEMainExp;

class FEVictoryCommon : public AwardPanel {
 public:
  Ref<FEStar> starCtrl;
  Ref<Text> txtRank, txtBestRank;  // on a ladder, or among a boss's attackers
  Ref<Text> txtNothing;            // shown if the fight has brought neither awards nor experience
  Ref<SceneObject> goAwardList;
  Ref<FEMainExp> mainExp;
  Ref<Text> txt_gold;  // the player's gold; awarded gold flies there
  bool delayBtn = false, fullStar = false;

  void Init(const Ref<FightEndVo>& record) override;
  void Reset(const Ref<FightEndVo>& record) override;
  void MoveY_ItemCell(Callback<> onComplete);  // the cells slide away; then a box is opened, or else gold flies
  void InvokeOverBtn() override;

 protected:
  void Collect(bool) override;

 private:
  Routine viewAwake();
  void ShowRanks();
  void OpenBox(Callback<> onComplete);
  void MoveGold(Callback<> onComplete);
  void goldVOcb();
  Ref<FightEndCommonVo> commonVo;
  enum { Waiting, Collecting, Collected } progress = Waiting;
};
