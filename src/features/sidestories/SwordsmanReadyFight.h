// The panel before a side story's fight: cost, prizes, defender, and sweep.
#pragma once
#include "features/sidestories/Port_copySwordsman.h"
#include "ui/screens.h"
#include "ui/stages/CopySweepBtnStatus.h"
#include "ui/stages/StarGoals.h"

namespace sidestories {

class SwordsmanReadyFight : public Component {
 public:
  Ref<Text> txtCopyName, txtAction, text_Fight_number, text_info, text_reward_exp, text_reward_gold, txtFightNum, txtNameEmy, txtNoOpen,
      text_explain_info;
  Ref<StarMissionTip> missionTip;
  Ref<CellItemList> itemView;
  Ref<CommonCell> cellEmy;
  Ref<CopySweepBtnStatus> sweepPanel;
  Ref<Toggle> tog_FrenzyMode;
  Ref<Button> btnFight;
  Ref<SceneObject> g_explain;
  Callback<> onBack;

  void onCreate() override;
  void setData(const Ref<PassVo>& pass);
  void onClickFight();
  void onClickBack() { onBack(); }
  void ExplainHandle() { show(g_explain, !g_explain->activeSelf()); }
  void EffectHandle();

 private:
  void redrawSoon();
  void updateUI();
  bool mayRage() const;
  void GoFight();
  void goFightCB(const Json& reply);

  Ref<PassVo> data;
  double currTime = 0;  // when a press of the fight button last counted
  bool isGoFight = false;
};

}  // namespace sidestories
