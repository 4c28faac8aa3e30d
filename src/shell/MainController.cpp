/*
 * Runs the life of the town's main screen and the ways into the town. load() only notes the wanted
 * page in static fields and starts the loader; start() of the next main screen takes the notes and
 * opens the page. On the way, onCreate, start, PopViewNameHandle and onDestroy run the code that
 * features have registered with WithMain. The rest queues popups, hides changes of page behind
 * clouds, and plays the town's music and the tutorial's voices.
 */
#include "shell/MainController.h"

#include <algorithm>

#include "data/items/DressPort.h"
#include "data/player/UserPort.h"
#include "engine/core/answer.h"
#include "engine/draw/showing.h"
#include "engine/interface/screen.h"
#include "engine/scene/messages.h"
#include "engine/sound/sound.h"
#include "framework/DataPort.h"
#include "framework/GameSetting.h"
#include "framework/PortLine.h"
#include "platform/KestruneSDK.h"
#include "services/ConstUtility.h"
#include "services/GameVO.h"
#include "shell/MainCarScene.h"
#include "shell/MainCloudController.h"
#include "shell/TownMenu.h"
#include "shell/maps.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/tips/TipPort.h"
#include "ui/top/MainTopBtn.h"
#include "ui/views/UISceneLoader.h"
#include "ui/views/UIViewManager.h"
#include "ui/views/UIViewSwitcher.h"

Question<void()> fightLedHere;

DESCRIBE("MainController", MainController, void, m_TeamBossRobotLV, m_mainMenu, m_FloorBtns, m_TopBarPanel, m_ContainerNormal,
         m_ContainerMiddle, m_ContainerTop, m_ContainerFrontTop, m_ContainerFarm, activBtnList, animXuZhangRes, UICamera, menu, animCloud,
         OnClickOpenUI, OnClickFloorBtn, onClickCopy, XuZhangCB, OnClickMainMission, OnClickChargeBtn, OnClickOpenHandBuy,
         OnClickOpenTreasure, OnClickOpenSign, OnClickOpenActivityCrazyNew, OnClickOpenActivitYY, OnClikShowRankCharge, OnClickFormation,
         OnClickLieZhuan, OnClickActivBtn, OnClickBackCity, onClickCity, InitFreeBox, DelayFashionEquip, WeakTipEnabled, hideActivBtn);
DESCRIBE("MainSwitches", MainSwitches, void, IsShowRankCharge, IsShowRankUseSpar);
PORT(MainSwitches, {103, "showRBt", "IsShowRankCharge"}, {104, "showCBt", "IsShowRankUseSpar"}).awaited();

Question<bool()> pendingLevelUp, teachWaits, teachAtStageSelection, teachAtFirstStage, weakLasts, weakMission, weakShows,
    weakIgnoresMissionTap, clothesChanged, plotIsDue;
Question<void()> teachAfterFight, weakReset, goToMission([] { ::OpenUI("Mission"); });
Question<int()> weakFunction([] { return -1; }), lastStage, limitedGifts;
// The comma makes the answer false whatever happens. The page itself opens later, through
// GuildHandleEvent, so a main screen must exist by then.
Question<bool(const Any&)> showGuild([](const Any& data) { return MainController::instance->GuildHandleEvent("GuildList", data), false; });
Question<TreasureEvent(const Json&)> treasureEvent;
// Goes straight on to the callback, because onClickCity leaves through it when clothes have
// changed.
Question<void(Callback<>)> saveClothes([](Callback<> then) { then(); });

// Head of a list made of the static WithMain objects themselves. It is null before any constructor
// runs, so objects in other files can join in whatever order they are built.
static const WithMain* withMain = nullptr;
// Each object puts itself at the head, so begin() meets the last one built first. Code for the
// same moment must not count on an order between files.
WithMain::WithMain(When when, void (*run)()) : when(when), run(run), next(std::exchange(withMain, this)) {}
static void begin(WithMain::When when) {
  for (const WithMain* each = withMain; each; each = each->next)
    if (each->when == when) guarded("main screen", each->run);
}

constexpr const char* voices = "npcSound";  // the group of bundles with the tutorial's voices

// --- start and end

void MainController::onCreate() {
  TeamBossRobotLV = m_TeamBossRobotLV;
  // The flag is cleared even without an SDK instance, as the left side of && runs first.
  if (std::exchange(GameVO::firstLogin, false) && KestruneSDK::Instance()) KestruneSDK::Instance()->firstMainUI4Login();
  port<Port_TipModule>()->OnTimeCheck.add(this, &MainController::OnModuleDataChange);
  messages.add(ConstUtility::MESSAGEPLAYSCENEBG, this, &MainController::setAudio);
  show(activBtnList, false);
  screen.onWorldTouch.add(this, [this](const Touch& touch) {
    if (touch.kind == Touch::down) hideActivBtn();
  });
  // Set before begin(created), so that the registered code can already use the instance.
  instance = this;
  begin(WithMain::created);
  // With isLand set, this is left to start(), which does it after it has opened the noted page.
  if (!GameVO::isLand && !pendingLevelUp()) tip()->StartLoginShowTip();
}

// Keeps the last picture until the page is open, so that the town doesn't flash up before it.
static Routine awaitPage() {
  constexpr double moment = .1;
  const Ref<UIViewManager> views = UIViewManager::instance();
  // Each frame moves the end of the still picture to .1 second ahead, so it lifts by itself soon
  // after the loop ends. max() keeps a later end that is already set.
  for (; UIViewLoader::busy() || !views->movingViews.empty(); co_await frame()) stillUntil = std::max(stillUntil, loop.realTime + moment);
}

// A coroutine, because it may have to pause for the tutorial. What follows that pause can run many
// frames after onStart().
Routine MainController::start() {
  GameSetting::InitAudio();  // since the login, the player's volumes are known
  if (menu) {
    objBtnRankCharge = menu->entry("RankCharge");
    objBtnRankUse = menu->entry("RankUse");
    FirstRecharge = menu->entry("FirstRecharge");
    obj_limitgift_btn = menu->entry("LimitGift");
    if (const Ref<SceneObject> heroes = menu->entry("Heroes")) {
      const Ref<Symbol> sign = hang(put<Symbol>(*heroes->box, "canDress"), hangAt(0, 0, -6, -8), 34, 34);
      sign->symbol = "upgrade";
      obj_canDress = &sign->object();
    }
  }
  const Ref<MainSwitches> switches = port<MainSwitches>();
  show(objBtnRankCharge, switches && switches->IsShowRankCharge);
  show(objBtnRankUse, switches && switches->IsShowRankUseSpar);
  begin(WithMain::running);
  every(
      1, [] { port<Port_TipModule>()->TimeCheck(); }, 0);
  if (port<DressPort>()) port<DressPort>()->onValueChanged.add(this, &MainController::DelayFashionEquip);
  DelayFashionEquip();
  while (isTeach() && teachWaits()) co_await frame();
  if (const Ref<Port_RedMessageV2> reds = redV2()) {
    // Attached before Init() and UpdateAll(), so that no update they raise is missed.
    reds->OnAfterUpdateNode.add(this, &MainController::UpdateTipUI);
    reds->Init();
    reds->UpdateAll();
  }
  LimitGiftValueChanged();
  // Drops the noted page here, before the lines below take it.
  if (teachAtStageSelection()) {
    READY_OPEN_NAME.clear();
    READY_OPEN_DATA = {};
  }

  // In the city, isLand is cleared even during the tutorial, since exchange runs before isTeach()
  // is asked. In another scene the flag stays set.
  const bool city = curScene == CITY, landed = city && std::exchange(GameVO::isLand, false) && !isTeach();
  // Only queued here; PopViewNameHandle opens it, half a second after the end of this method at
  // the earliest.
  if (landed && DressTip()) AddPopViewNameHandle("TimelimitDressTip");
  show(m_TopBarPanel, !city);
  // fightLedHere waits until the page has entered its Show state. addOnce keeps it from running
  // again when the same page is shown later.
  const Callback<const Ref<SceneObject>&> ledHere{
      this, [this](const Ref<SceneObject>& page) {
        const Ref<UIView> view = page->get<UIView>();
        if (view) view->stateTransform(ViewState::Show).callAfterEnterState.addOnce(this, [] { fightLedHere(); });
      }};
  // Taken and emptied in one step, so the next main screen doesn't open the same page again.
  // Outside the city, both notes are left as they are.
  const std::string ready = city ? std::exchange(READY_OPEN_NAME, "") : "";
  const Any readyData = city ? std::exchange(READY_OPEN_DATA, {}) : Any();
  // The map of stages has an empty name. It is recognised by its data, the stage.
  if (!ready.empty() || readyData.given()) {
    MainTopBtn::comesBackTo(ready);
    ::OpenUI(ready, {.data = readyData, .callBack = ledHere});
    run(awaitPage());
  }
  if (landed) tip()->StartLoginShowTip();

  if (m_ContainerNormal) UIViewManager::instance()->AddViews(m_ContainerNormal);
  begin(WithMain::there);
  if (FirstRecharge && port<UserPort>()->GetUser() && port<UserPort>()->GetUser()->getFirst) destroy(FirstRecharge);
  isContrast = true;
  // Needed even when no popup is queued, as this call also begins "gains".
  after(.5, &MainController::PopViewNameHandle);
}

void MainController::onDestroy() {
  if (LoadManager::IsValid()) LoadManager::UnloadAssetBundleGroup(voices);
  // The voice is held in a static variable and would outlive this screen.
  StopSound();
  isContrast = false;
  begin(WithMain::gone);
}

// --- loading the town

static const AtReentry beginsInOwnTown{[] {  // if the player leaves while the town loads, the next login opens no page
  mapAfterFight.clear(), MainController::READY_OPEN_NAME.clear();
  MainController::READY_OPEN_DATA = {}, MainController::inCityType = InCityType::NORMAL;
}};

// The notes are static because they must survive the change of scene, until the new main screen
// reads them.
static void load(const std::string& viewName, const Any& data, InCityType type, const std::string& uiViewName) {
  MainController::READY_OPEN_NAME = viewName;
  MainController::READY_OPEN_DATA = data;
  MainController::curScene = MainController::CITY;
  MainController::isOpenFarmUI = false;
  MainController::inCityType = type;
  if (type == InCityType::FIGHT) teachAfterFight();
  const Callback<const Ref<UISceneLoader>&> music{forever(), [] { MainController::PlayBGSound(); }};
  // Emptied whatever the type, so a map left by a fight can't turn up on a later visit. Without
  // one, the number of the town map decides: curSence 1 gives "scene_1".
  std::string map = std::exchange(mapAfterFight, "");
  if (map.empty() || type != InCityType::FIGHT) map = "scene_" + text(ControllerMap::curSence);
  UISceneLoader::Create({{map, true, 40}, {"Main", true, 40}}, {.uiViewName = uiViewName, .onComplete = music});
}
void MainController::loadMainScene(const std::string& viewName, const Any& data, InCityType type) { load(viewName, data, type, ""); }
void MainController::loadMainSceneF(std::string viewName, Any data, InCityType type) {
  if (isTeach()) {
    viewName.clear();
    data = {};
  }
  // The main screen and the loader both open the view. GuildTownUI leads on to another page, which its second opening would cover.
  load(viewName, data, type, viewName == "GuildTownUI" ? "" : viewName);
}

// The result has two meanings. When adding, true says that the name was new and is now queued; a
// duplicate gives false and changes nothing. When asking, true says that it is queued already.
bool MainController::AddPopViewNameHandle(const std::string& nameView, bool isAdd) {
  const bool queued = std::ranges::count(PopViewName, nameView);
  if (!isAdd) return queued;
  if (!queued) PopViewName.push_back(nameView);
  return !queued;
}
// Opens at most one popup for each call. While something is in the way, it tries again every
// second; once it has opened one, it sets no timer, so the next popup needs another call.
void MainController::PopViewNameHandle() {
  const bool mustWait = pendingLevelUp() || UIViewLoader::busy() || topView();  // another popup, such as the news, comes first
  if (!PopViewName.empty() && mustWait) {
    after(1, &MainController::PopViewNameHandle);
  } else if (!PopViewName.empty()) {
    // Copied and removed before OpenUI, so that code run by the opening finds the queue up to
    // date.
    const std::string first = PopViewName[0];
    PopViewName.erase(PopViewName.begin());
    ::OpenUI(first);
  }
  DataPort::isFirstLogin = true;
  static Ref<MainController> gaining;  // the main screen that has begun "gains": each does so only once
  // This is reached on every call, also on the retries each second. The comparison with the screen
  // served last lets only the first call of each main screen through.
  if (std::exchange(gaining, Ref<MainController>(this)).get() != this) begin(WithMain::gains);
}

// --- clouds

void MainController::SetCloudAnim(bool player, Callback<> acBack) {
  // Without clouds the callback runs at once, so an opening or a step back that waits for it still
  // goes on.
  if (!animCloud) return acBack();
  animCloud->PlayAnim(player, std::move(acBack));
}
void MainController::OpenUI_Cloud(const std::string& viewName) {
  const Callback<const Ref<SceneObject>&> there{this, [this](const Ref<SceneObject>&) { SetCloudAnim(false); }};
  SetCloudAnim(true, {this, [this, viewName, there] {
                        // If the view is refused, no page will arrive to part the clouds, so they
                        // are parted here.
                        if (!::OpenUI(viewName, {.callBack = there})) SetCloudAnim(false);
                      }});
}
bool MainController::IsPlayingCloudAnim() const { return animCloud && animCloud->IsPlaying(); }

// --- sounds

void MainController::PlayBGSound() { messages.send(ConstUtility::MESSAGEBGSOUND, std::string(ConstUtility::BGSTYPETOWN)); }
void MainController::setAudio(const Message& message) {
  if (message.data.json == ConstUtility::BGSTYPETOWN && MainCarScene::instance) MainCarScene::instance->PlaySceneSound();
}

static Ref<Sound> voice;
static bool AudioPlay(const std::string& key) {  // true: it has to be loaded first
  if (!sounds || !soundAbout(key)) return true;
  voice = sounds->play(key, {.bus = "UI"});
  return false;
}
// Plays at once if the sound is known. Otherwise it loads the bundle and tries once more; a key
// that is still unknown then stays silent. The key is copied into the callback, which runs after
// this call has returned.
void MainController::PlaySound(const std::string& url, const std::string& key) {
  if (!AudioPlay(key)) return;
  LoadManager::LoadAssetBundle(url, {.group = voices, .onCompleted = {forever(), [key] { AudioPlay(key); }}, .runInBackground = true});
}
void MainController::StopSound() {
  if (voice) voice->stop();
  voice = nullptr;
}

void MainController::setShowCont(bool isShow) {
  // The top bar and the containers FrontTop and Farm keep their state.
  for (const Ref<SceneObject>& each : {m_ContainerMiddle, m_ContainerNormal, m_ContainerTop, m_FloorBtns}) show(each, isShow);
}

static const Answer answersBackButton{
    throughClouds,
    [](Callback<> then) {
      const Ref<MainController> main = MainController::instance;
      // A press while the clouds move is dropped, and "then" doesn't run: SetCloudAnim would put
      // the new callback in place of the one still waiting.
      if (!main || main->IsPlayingCloudAnim()) return !main;
      main->SetCloudAnim(true, {main.get(), [main, then] {
                                  then();
                                  main->SetCloudAnim(false);
                                }});
      return true;
    },
};
