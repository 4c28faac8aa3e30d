// The pause panel: the battle's goals, settings, and the buttons to leave or restart.
#pragma once
#include "engine/interface/blocks.h"
#include "framework/BaseISingleton.h"

class GameSettingUIManager : public BaseISingleton<GameSettingUIManager> {
 public:
  Ref<SceneObject> root, panelSetting;
  Ref<Button> goBtnAgain, goBtnExit, btnLayout;
  Ref<Tabs> tableCtrl;
  Ref<Toggle> toggleHDR, attackAutoRotateToTarget;
  Ref<Slider> musicVolume, soundVolume;
  bool ignoreTimeScale = false;  // the battle goes on behind the panel

  void PauseClick();
  void BattleOpen();
  virtual void BattleClose();
  void SetSettingVisable(bool value) { show(root, value); }
  void InitUI();
  void onClickSetting() { tableCtrl->set(1); }
  void onClickCopyInfo() { tableCtrl->set(0); }
  void SetMusicVolume(float volume) {
    musicVolume->set(volume);
    ChangeMusicVolume();
  }
  void SetSoundVolume(float volume) {
    soundVolume->set(volume);
    ChangeSoundVolume();
  }
  void ChangeMusicVolume();
  void ChangeSoundVolume();
  void onChangHDR();
  void OnAttackAutoRotateTargetChange();
  void OnClickLayout();
  void OnClick_ReFight();
  void BattleExit();
  void BattleExitImmediate() { BattleExit(); }
  void onClickLogOut();

  void onCreate() override;
  void onTaken() override { CheckInstance(); }
  void onReturned() override;

 protected:
  bool CheckInstance() override;
  virtual void showGoals(const Flow& list);

 private:
  void putSettings(const Flow& page);
  void askToRetreat();
  Ref<Flow> goals;
  Ref<Text> title;
  bool drawing = false;  // code is setting the sliders: their events don't count
};
