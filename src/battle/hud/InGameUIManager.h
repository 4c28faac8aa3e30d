// The battle's screen (HUD), which the battle, its fighters and its tutorial call. It builds its widgets when it is created. A mode with
// its own HUD derives from it and adds widgets in Furnish. Any widget may be missing.
#pragma once
#include "battle/hud/HudParts.h"
#include "battle/session/neighbours.h"
#include "engine/scene/messages.h"
#include "framework/BaseISingleton.h"

class AutoAndSpeedController;
class BossBloodInfoController;
class GameDataStatsUIController;
class InGameUI_SkillSelectController;
class M_TouchJoystick;
class MoveInfo;
class SiegeCar;
class Sound;
class StageObject;

class InGameUIManager : public BaseISingleton<InGameUIManager>, public BattleHud, public HudParts {
 public:
  using Buttons = std::vector<AttackButtonInfo>;
  using Panels = std::vector<RoleInfo>;
  using Unit = const Ref<Character>&;

  static Ref<InGameUIManager> present() { return instance; }  // null between battles

  // --- layers, from back to front
  Ref<Box> backCanvas, centerCanvas, frontCanvas;
  Ref<Ground> wall;                       // at the bottom of the screen, behind the other controls
  Ref<SceneObject> MainUI, TopUI, TipUI;  // all controls, their upper row, and the hit numbers
  Ref<SceneObject> FightResultUI, PauseUI;

  Ref<SceneObject> hudObject() const override { return &object(); }
  void InitData() override;
  void Refresh() override;
  void ActiveMainUI(bool value, int weights = 0) override;  // controls hidden with a weight need at least that weight to be shown
  void ShowMainUI(const Message& message);
  bool isRun = true;

  void onCreate() override;
  void onStart() override;
  void onEnable() override;
  void onDisable() override;
  void onLate() override;
  void onPause(bool) override { restWhileAway(); }
  void onTaken() override;
  void onReturned() override;

  // --- skills
  Buttons attackInfos;
  AttackButtonInfo petSkillInfo;
  AttackButtonInfo strikeInfo, ownSkillInfo, rallyInfo, rollInfo;  // the buttons of the player's hero on foot
  Ref<Image> petSkillBg;
  Ref<InGameUI_SkillSelectController> skillSelectController;
  Ref<SceneObject> skillEffect;
  std::vector<std::string> nation;  // a picture for each country
  Callback<const Ref<Character>&, const Ref<MoveInfo>&> skillInvokeCallBack;

  void SetAttackInfo() override;
  virtual void SetAttackInfo(const Ref<SiegeCar>& siegeCar, const std::vector<Ref<Character>>& characters, Buttons& buttons,
                             bool enableButton);
  void SetAttackInfo(const Ref<SiegeCar>& siegeCar, AttackButtonInfo& button, Unit character, const std::string& skillName,
                     bool enableButton);
  std::vector<Rect> skillButtonsSeen() const;  // their places on the screen; numbers and speech avoid them
  virtual void UpdateSkillButton();
  void UpdateSkillButton(AttackButtonInfo& button);
  void UpdateSkillButton(AttackButtonInfo& button, float cd, float laveCd);
  virtual void CleanAttackInfo();
  bool CanUseMove(const Ref<StageObject>& stageObject, const std::string& moveName) const;
  void InvokeAttack(Unit character, int slot, const std::string& moveName);
  void InvokePetSkill(Unit character, const std::string& moveName);
  void ShowSkillInfoUI(const Message& message);
  void SetCombo(Unit unit, int combo) override;
  void ResetCombo(Unit unit) override;
  int maxCombo() const override;

  // --- numbers and bars over the fighters
  HitNumberInfo hitNumberInfo;
  BloodUIInfo bloodUIInfo;
  CdUIInfo cduiinfo;
  Ref<BossBloodInfoController> bossBloodUI;  // of the boss that was hit last
  virtual void OnHitNumber(const Message& message);
  void TellState(const std::string& word, Colour colour, const Ref<SceneObject>& bearer, Vec3 place);
  virtual void OnBloodCreate(const Message& message);
  virtual void OnCdCreate(const Message& message);

  // --- the clock and the panels
  LevelInfo gameInfo;
  int remainingTimeCount = 10;  // number of last seconds in which the clock beats
  Panels roleInfoBig, enemyInfoBig;
  Ref<SceneObject> goldParent;
  Ref<Slider> rallyBar;
  virtual void InitUIOriginalInfo();
  virtual void ShowGameTime();
  virtual void ProgerssTimeWarningTip();
  virtual void ShowGamePingAndFPS();
  virtual void UpdateLevelInfo();
  virtual void SetRoleInfoProcess(Panels& panels);
  virtual void SetRoleInfoBig(Panels& panels, Unit unit, int index);
  virtual void SetLieutenantInfo(RoleInfo& panel, Unit player);
  virtual void SetHeadImage(const Ref<Image>& image, Unit character, const std::string& assetBundle, bool oneSet);
  void ActiveBuffHpInfo(bool isMyCar, bool isActive, float buffHp) override;
  void UpdateBuffHpInfo(bool isMyCar, float current, float total) override;
  void AddGold(int num, bool shown) override;

  // --- controls
  Ref<Button> btnPause, autoObj, fastFightObj;
  Ref<SceneObject> m_autoTip, skillBtnsRect, helpBtnsRect;
  Ref<M_TouchJoystick> joystick;
  Ref<AutoAndSpeedController> autoAndSpeedController;
  Ref<GameDataStatsUIController> gameDataStatsUIController;
  Ref<Symbol> arrowPath;
  bool disabledPause = false;
  void PauseSet(const Ref<SceneObject>& panel) override;
  virtual void PauseClick();
  bool goesOn() const;  // the fight is running: not loading, hidden or paused
  virtual void InitAutoBtn();
  virtual void ClickAutoBtn();
  virtual void ShowAutoAndSpeedUI();
  void SetAutoBtn(int aiMode);
  virtual void InitFastFightBtn();
  void ClickFastClick();
  void SetFastFightBtn(float speed);
  void FadeAutoBtn(float startAlpha, float alpha, float duration) override;  // duration 0: immediately
  void FadeFastBtn(float startAlpha, float alpha, float duration) override;
  void FadeAutoAndFastButton(float startAlpha, float alpha, float duration) override;
  void SetJoystick(bool value);
  void SetJoystickDir(bool dynamic);
  void SetSkillBtnActivity(bool value);
  void SetDirBtnsPos();
  void CareteDirBtnsPos();
  void SetArrowActive(bool active) { show(arrowPath, active); }
  void SetArrowAngle(float angleZ);
  void OnCameraDrag(const Touch& touch);
  void ShowMissions() override;
  void ShowGameDataStatsUI(bool value) override;

  // --- banners
  Ref<SceneObject> warningTipUI, cinemaUI, finalKillEffect;
  Ref<Animator> exterminateUI, animCrazyTime, blackTransitionUI;
  Ref<Box> topBg;
  virtual void OnWarningTip(const Message& message);
  virtual void OnExterminate(const Message& message);
  virtual void ShowCinemaUI(const Message& message);
  virtual void ShowStartGameInfoUI(const Message& message);
  void ShowStartGameUI(const Message& message);
  void ShowNewEnemyTip() override;
  virtual void OnNewEnemyTip(const Message& message);
  void SetNewEnemyTip(const std::string& idList);
  void PlayCrazyTime(bool isPlay) override;
  void SetKillEffect(bool active) override;
  bool IsPlayingKillEffect() const override;
  void PlayBlackTransition() override;
  bool IsPlayingBlackTransition() const override;
  void SetTopBgAlpha(float alpha) override;

  // --- the end
  std::string soundVictory, soundFailure;
  void HideCountdown() override { show(gameInfo.warningTip, false); }
  void FadeControls(float seconds) override;
  void PlayResultSound(bool isWin) override;
  void ShowFightEndUI(std::optional<bool> isWin) override;
  Ref<SceneObject> resultNode() const override { return FightResultUI; }
  void SetFightResultUI(bool active) { show(FightResultUI, active); }

 protected:
  bool CheckInstance() override;
  virtual void Furnish();
  virtual Ref<InGameUI_SkillSelectController> putSkillSelector(const Box& in);
  static RoleInfo putRoleInfo(const Box& in, std::string name, const Hang& where, bool isEnemy);
  static AttackButtonInfo putSkillButton(const Box& in, std::string name, float size, int slot);
  static void PlayUIAnimator(const Ref<Animator>& animator, const std::string& state);
  static void showLife(const RoleInfo& panel, float current, float full);
  void showEnemyLife(bool ofCarAlone) const;
  void showRally();
  virtual void showWave();

 private:
  struct ToldState {
    Ref<SceneObject> bearer;
    std::string word;
    double at;
  };
  std::vector<ToldState> toldStates;
  void furnishBack();
  void furnishTop(const Box& top);
  void furnishWall(const Box& wall);
  void furnishBanners(const Box& layer);
  std::vector<AttackButtonInfo*> buttonsOnFoot() { return {&strikeInfo, &ownSkillInfo, &rallyInfo, &rollInfo}; }
  void bindIcon(AttackButtonInfo& button, const MoveInfo& move, bool enableButton);
  void restWhileAway();
  void closeAutoAndSpeed(bool autoChosen, bool speed3Chosen);
  void stopDrums();
  void restoreMusic();
  Routine AsyncInvokeAttack(Ref<Character> character, int slot, Ref<MoveInfo> move);
  Routine AsyncInvokePetAttack(Ref<Character> pet, Ref<MoveInfo> move);
  Routine awaitAim();
  Routine watchWarning(Callback<> then);
  Routine watchExterminate(Callback<> then);
  Routine watchCinema(std::string state);
  Routine dipMusic(Ref<Sound> jingle);

  std::vector<Look> timeLooks;  // the original looks of the clock's labels
  int remainingTimeCountTemp = 0, currentActiveMainUIWeigths = -1, lastFrameCount = 0, waves = 0;
  double lastFrameTime = 0;
  bool lieutenantInit = false;
  std::optional<float> musicBeforeDip;
  Ref<Sound> drums;  // sound of the overtime
};

// Data of the message MESSAGESKILLSCALLEFFECT, which announces a skill.
struct SkillInfoMessage : Object {
  std::string text;
  Ref<Character> unit;
};
