// A biography's pass, as the player sees it before the fight.
#pragma once
#include "data/stages/PortBiography.h"
#include "ui/cells/holders.h"
#include "ui/stages/CopySweepBtnStatus.h"
#include "ui/stages/StarGoals.h"

namespace story {

class BiographiesReadyFight : public Component {
 public:
  Ref<Text> txtCopyName, txtAction, txtFightNum;
  Ref<Cell_TipCopyMission> missionTip;
  Ref<CellItemList> itemView;
  Ref<CellEmenyList> emenyView;
  Ref<CopySweepBtnStatus> sweepPanel;
  Ref<Button> btnFight;
  Ref<SceneObject> objTipFormation, imgFirst;  // imgFirst: the prizes are those of the first victory

  void onCreate() override;
  void setData(int pass);
  void UpdateUI();
  void OnClickFight();
  void OnClickFormation();

 private:
  void updateChageValue();
  void GoFighting(const Json& reply);
  int cid = 0;
  Ref<BiographyPassVo> m_vo;
  Ref<CopySweepBtnStatusVO> sweepVo;
};

}  // namespace story
