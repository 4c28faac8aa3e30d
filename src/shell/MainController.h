// The town's main screen. There is one at a time; after each fight and each journey the town is loaded anew, and it with it.
// It opens and closes every screen by its name (elsewhere simply OpenUI and CloseUI), and its buttons call their operations here.
#pragma once
#include "data/Port_TipModule.h"
#include "engine/interface/blocks.h"
#include "ui/views/openings.h"
#include "ui/views/shell.h"

class MainCloudController;
struct Message;
struct User_dress;

struct ControllerMap {
  static inline int curSence = 1;
};                                        // the map that the player's town lies on
enum class InCityType { NORMAL, FIGHT };  // how the player came back into the town

// What begins with the main screen, said where it belongs:  static const WithMain letters{WithMain::there, [] { … }};
struct WithMain {
  enum When { created, running, there, gains, gone } when;  // gains: what was won meanwhile is shown, once nothing else is
  void (*run)();
  const WithMain* next;
  WithMain(When when, void (*run)());
};

extern Question<void()> fightLedHere;  // the page to which a fight has led back stands: what lies below it?

class MainController : public Component {
 public:
  static constexpr const char *CITY = "city", *FARM = "farm";
  static inline Ref<MainController> instance;
  static inline std::string curScene = CITY, READY_OPEN_NAME;  // the view that the next main screen opens, with its data
  static inline Any READY_OPEN_DATA;
  static inline InCityType inCityType = InCityType::NORMAL;
  static inline bool isOpenFarmUI = false, isShowCloud = true;
  static inline bool isContrast = false;  // gains are compared with what is worn
  static inline int TeamBossRobotLV = 25;

  // --- screens
  static bool OpenUI(const std::string& viewName, Opening how);
  static bool OpenUIJumpViewName(const std::string& jumpData, Opening how);  // a view, "ExchangeTab/ladder", or {"name": …, "data": …}
  static void OpenUI_Jump(const std::string& viewName, const Opening& how);  // and all popups go
  static void directOpen(const std::string& viewName, const Opening& how);   // whatever speaks against it
  static void CloseUI(const std::string& viewName, bool isAdd);
  static void CloseUIToView(const std::string& viewName, bool isAdd, bool queued = true, bool instant = false);
  static void CloseCountainerByView(const Ref<SceneObject>& container);
  static Any GetOpenData(const std::string& text);
  static inline Event<const std::string&> onOpening;  // before any view opens
  Ref<SceneObject> containerOf(Layer layer) const;

  // --- the town anew
  static void loadMainScene(const std::string& viewName = "", const Any& data = {}, InCityType type = InCityType::NORMAL);
  static void loadMainSceneF(std::string viewName = "", Any data = {},
                             InCityType type = InCityType::NORMAL);           // a forced tutorial lets no view open
  bool AddPopViewNameHandle(const std::string& nameView, bool isAdd = true);  // shown one after the other once the town is there
  void PopViewNameHandle();

  // --- clouds, sounds
  void SetCloudAnim(bool player, Callback<> acBack = {});  // true: they close, and acBack runs behind them
  void OpenUI_Cloud(const std::string& viewName);
  bool IsPlayingCloudAnim() const;
  static void PlayBGSound();
  static void PlaySound(const std::string& url, const std::string& key);  // what the tutorial says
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
  bool hideActivBtn();  // by a tap beside it, or back. False: it wasn't there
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
  static bool DressTip();  // clothes are on offer, and he has none of them
  void LimitGiftValueChanged();
  void UpdateTipUI();
  void OnModuleDataChange(const TipModules& modules);
  void GuildHandleEvent(const std::string& viewName, const Any& data);

  // --- set in the scene
  int m_TeamBossRobotLV = 25;
  Ref<SceneObject> m_mainMenu, m_FloorBtns, m_TopBarPanel, activBtnList, animXuZhangRes, UICamera;
  Ref<SceneObject> m_ContainerNormal, m_ContainerMiddle, m_ContainerTop, m_ContainerFrontTop, m_ContainerFarm;
  Ref<SceneObject> objBtnRankCharge, objBtnRankUse, FirstRecharge, obj_limitgift_btn, obj_canDress;  // entries that come and go
  Ref<class TownMenu> menu;
  Ref<MainCloudController> animCloud;

  std::vector<std::string> PopViewName;
  Ref<SceneObject> animXuzhangObj;  // the first chapter opens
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

// The server's word on two entries; it comes before there is a main screen.
struct MainSwitches : Port {
  bool IsShowRankCharge = false, IsShowRankUseSpar = false;
};

// What only features can tell the main screen, or do for it.
extern Question<bool()> pendingLevelUp;  // its popups come before all others
extern Question<bool()> teachWaits, teachAtStageSelection, teachAtFirstStage;
extern Question<void()> teachAfterFight;
extern Question<bool()> weakLasts, weakMission,
    weakShows;  // the weak guide's step outlives the scene; the main mission's has begun; it had one that is seen again
extern Question<void()> weakReset;
extern Question<bool()> weakHoldsMission;          // it waits for another tap than the mission's
extern Question<int()> weakFunction;               // the one that it leads to; -1: none
extern Question<void()> goToMission;               // acts on the main mission
extern Question<int()> lastStage;                  // the number of the main stage that he stands before; 0: none
extern Question<bool(const Any& data)> showGuild;  // asks the server which of its screens it is; always false
extern Question<int()> limitedGifts;
enum class TreasureEvent { none, open, over };
extern Question<TreasureEvent(const Json& plans)> treasureEvent;  // plans: a list just told by the server, or null
extern Question<bool()> clothesChanged;                           // and not saved
extern Question<void(Callback<> then)> saveClothes;
extern Question<bool()> plotIsDue;  // the town's opening scene
