// A stage of the story, as the player sees it before the fight.
#pragma once
#include "ui/blocks/CostLine.h"
#include "ui/cells/holders.h"
#include "ui/stages/CopySweepBtnStatus.h"
#include "ui/stages/StarGoals.h"

namespace story {

class ReadyFightV2 : public Component {
 public:
  Ref<Text> txtCopyName, txtTwist, txtScore, txtAction, txtFightMy, text_Fight_number, txtFightNum, txtNoOpen, text_explain_info;
  Ref<Cell_TipCopyMission> missionTip;
  Ref<CellItemList> itemView;
  Ref<CellEmenyList> emenyView;
  Ref<CopySweepBtnStatus> sweepPanel;
  Ref<Button> btnFight;
  Ref<Toggle> tog_FrenzyMode;
  Ref<SceneObject> objTipFormation, g_explain;

  void onCreate() override;
  void setData(const Ref<CopySelectChapterVO>& stage);
  void updateUI();
  void Close() { object().setActive(false); }

  void clickFight2();
  void OnClickFormation();
  void EffectHandle();  // called when the frenzy toggle changes
  void ExplainHandle() { show(g_explain, !g_explain->activeSelf()); }
  bool isFrenzy() const { return tog_FrenzyMode->isOn(); }

 private:
  const Base_copy& row() const { return *data->dataBase_Copy; }
  void updateChageValue();
  void UpdateFight();
  bool mayFight(bool tell) const;  // doesn't check provisions or the frenzy's price: clickFight2() does
  void SetFightFinger();
  bool mayRage() const;
  void GoFight();
  void goFightCB(const Json& reply);

  Ref<CopySelectChapterVO> data;
  double currTime = 0;
};

// The town's button that starts the next stage in one tap.
class BtnGoFight : public Component {
 public:
  static inline Ref<BtnGoFight> instance;
  Ref<Text> txtNext, currentChapter, txtItemNum;
  Ref<Image> iconTipItem;
  Ref<SceneObject> bossBackground, objTipItem;

  void onStart() override;
  void GetCurrentCheckpoint();
  void OnClickFight();
  static void GoFight(const Ref<User_copy>& stage);
  static bool CoverGoFight(bool isGetBool);  // starts the fight of the third lesson. isGetBool: only checks for it

 private:
  void SetIcon(const Base_copy& row);
  static void goFightCB(const Json& reply, int cid);
  double currTime = 0;
  bool islast = false;  // the player has finished the story
};

}  // namespace story
