// The town's main screen. It is loaded with the town, also after each fight and journey.
// It opens and closes all screens by name, for OpenUI() and CloseUI() in ui/views/shell.h. Its buttons call the operations here.
#pragma once
#include "data/Port_TipModule.h"
#include "engine/interface/blocks.h"
#include "ui/views/openings.h"
#include "ui/views/shell.h"

class MainCloudController;
struct Message;
struct User_dress;

struct ControllerMap {
  static inline int curSence = 1;  // number of the town map where the player is
};
enum class InCityType { NORMAL, FIGHT };  // how the player came back into the town

// Runs code at a moment of the main screen:  static const WithMain letters{WithMain::there, [] { … }};
struct WithMain {
  enum When { created, running, there, gains, gone } when;  // gains: half a second after "there", to announce new items and power
  void (*run)();
  const WithMain* next;
  WithMain(When when, void (*run)());
};

extern Question<void()> fightLedHere;  // after a fight, the page that led to it is open again: adds the page to which "Back" leads

class MainController : public Component {
 public:
  static constexpr const char *CITY = "city", *FARM = "farm";
  static inline Ref<MainController> instance;
  static inline std::string curScene = CITY;
  static inline std::string READY_OPEN_NAME;  // the view that the next main screen opens
  static inline Any READY_OPEN_DATA;          // given to that view
  static inline InCityType inCityType = InCityType::NORMAL;
  static inline bool isOpenFarmUI = false, isShowCloud = true;
  static inline bool isContrast = false;  // not used by the game yet
  static inline int TeamBossRobotLV = 25;

  // --- screens
  static bool OpenUI(const std::string& viewName, Opening how);
  static bool OpenUIJumpViewName(const std::string& jumpData, Opening how);  // "Mail", "ExchangeTab/ladder" or {"name": …, "data": …}
  static void OpenUI_Jump(const std::string& viewName, const Opening& how);  // also closes the views in the layers Middle, Top and Front
  static void directOpen(const std::string& viewName, const Opening& how);   // without any checks
  static void CloseUI(const std::string& viewName, bool isAdd);
  static void CloseUIToView(const std::string& viewName, bool isAdd, bool queued = true, bool instant = false);
  static void CloseCountainerByView(const Ref<SceneObject>& container);
  static Any GetOpenData(const std::string& text);
  static inline Event<const std::string&> onOpening;  // raised before OpenUI opens a view
  Ref<SceneObject> containerOf(Layer layer) const;

  // --- loading the town
  static void loadMainScene(const std::string& viewName = "", const Any& data = {}, InCityType type = InCityType::NORMAL);
  static void loadMainSceneF(std::string viewName = "", Any data = {},
                             InCityType type = InCityType::NORMAL);           // the same, but opens no view in the forced tutorial
  bool AddPopViewNameHandle(const std::string& nameView, bool isAdd = true);  // queues a popup; isAdd false: says if it is queued
  void PopViewNameHandle();                                                   // opens the next queued popup once no other view is open

  // --- clouds, sounds
  void SetCloudAnim(bool player, Callback<> acBack = {});  // true: they close, then acBack runs
  void OpenUI_Cloud(const std::string& viewName);
  bool IsPlayingCloudAnim() const;
  static void PlayBGSound();
  static void PlaySound(const std::string& url, const std::string& key);  // a voice of the tutorial
  static void StopSound();
  void setShowCont(bool isShow);
  void OpenUICamera(bool isshow) { show(UICamera, isshow); }

  // --- buttons
  void OnClickOpenUI(const std::string& viewName) { ::OpenUI(viewName); }
  void OnClickFloorBtn(const std::string& viewname);
  void onClickCopy();
  void XuZhangCB(const std::string& type);
  void OnClickMainMission(const Ref<SceneObject>& btn);
  void OnClickChargeBtn();
  void OnClickOpenHandBuy();
  void OnClickOpenTreasure();
  void OnClickOpenSign(bool isLoginShow);
  void OnClickOpenActivityCrazyNew();
  void OnClickOpenActivitYY(int openType);
  void OnClikShowRankCharge(bool isCharge);
  void OnClickFormation();
  void OnClickLieZhuan();
  void OnClickActivBtn();
  bool hideActivBtn();  // closes the panel of the seal "More"; false: it wasn't open
  void showActivBtn(bool isShow);
  void OnClickBackCity();
  void onClickCity();
  void InitFreeBox();

  // --- hints
  void StartDelayShowWeekTip();
  void WeakTipEnabled();
  void delayWeaktip();
  bool HasCopyOpenFuncTip();
  bool CopyNextOpenFuncTip();
  static std::string FashionIsOutOfDate();  // the names of clothes that last less than a day
  void DelayFashionEquip();
  void FashionEquipIsOutOfDate();
  static bool DressTip();  // clothes are on offer, and the player has none of them
  void LimitGiftValueChanged();
  void UpdateTipUI();
  void OnModuleDataChange(const TipModules& modules);
  void GuildHandleEvent(const std::string& viewName, const Any& data);

  // --- set in the scene
  int m_TeamBossRobotLV = 25;
  Ref<SceneObject> m_mainMenu, m_FloorBtns, m_TopBarPanel, activBtnList, animXuZhangRes, UICamera;
  Ref<SceneObject> m_ContainerNormal, m_ContainerMiddle, m_ContainerTop, m_ContainerFrontTop, m_ContainerFarm;
  Ref<SceneObject> objBtnRankCharge, objBtnRankUse, FirstRecharge, obj_limitgift_btn, obj_canDress;  // entries and a sign that come and go
  Ref<class TownMenu> menu;
  Ref<MainCloudController> animCloud;

  std::vector<std::string> PopViewName;
  Ref<SceneObject> animXuzhangObj;  // the animation of the first chapter
  void onCreate() override;
  void onStart() override { run(start()); }
  void onDestroy() override;

 private:
  static bool navigate(std::string viewName, Opening& how);
  Routine start();
  void setAudio(const Message& message);
  void treasure(bool asked);
  static void remindOfClothes();
  double copyTime = -1;
  int currTime = 0;
  bool isWeakTipAwake = true, isNewWeakTip = false;
};

// Whether the main screen shows these two entries. The server may say so before there is a main screen.
struct MainSwitches : Port {
  bool IsShowRankCharge = false, IsShowRankUseSpar = false;
};

// Answered by features, for the main screen.
extern Question<bool()> pendingLevelUp;  // a new level has popups, which come before all others
extern Question<bool()> teachWaits, teachAtStageSelection, teachAtFirstStage;
extern Question<void()> teachAfterFight;
extern Question<bool()> weakLasts,  // the hint's step outlives the scene
    weakMission,                    // begins the main mission's hint. False: it has none
    weakShows;                      // shows the interrupted step again. False: there is none
extern Question<void()> weakReset;
extern Question<bool()> weakIgnoresMissionTap;
extern Question<int()> weakFunction;               // the function that the hint leads to; -1: none
extern Question<void()> goToMission;               // does what the main mission asks for next
extern Question<int()> lastStage;                  // number of the next main stage; 0: none
extern Question<bool(const Any& data)> showGuild;  // asks the server which guild screen to open; always false
extern Question<int()> limitedGifts;
enum class TreasureEvent { none, open, over };
extern Question<TreasureEvent(const Json& plans)> treasureEvent;  // plans: a list just received from the server, or null
extern Question<bool()> clothesChanged;                           // the player has tried on clothes, and not saved them
extern Question<void(Callback<> then)> saveClothes;
extern Question<bool()> plotIsDue;  // the town's opening scene is still to come; no feature answers this yet
