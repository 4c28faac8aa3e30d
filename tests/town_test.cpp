// The town with its main screen, as after the login.
#include "tests/stage.h"

#include "assets/LoadProgressUI.h"
#include "data/OpenFunc.h"
#include "data/heroes/PetPort.h"
#include "data/items/DressPort.h"
#include "data/missions/Port_mission.h"
#include "data/missions/Port_missionDrama.h"
#include "data/player/UserPort.h"
#include "engine/interface/screen.h"
#include "engine/io/prefs.h"
#include "engine/scene/scenes.h"
#include "features/town/hud/MainMenuNpcTalkBtn.h"
#include "framework/DataPort.h"
#include "framework/GameSetting.h"
#include "net/SocketController.h"
#include "net/ports.h"
#include "services/GameVO.h"
#include "services/Language.h"
#include "services/Singleton.h"
#include "shell/MainBarShowHide.h"
#include "shell/MainCarScene.h"
#include "shell/MainController.h"
#include "shell/TownMenu.h"
#include "shell/scenery.h"
#include "ui/tips/TipPort.h"
#include "ui/top/MainTopBtn.h"
#include "ui/views/UIController.h"
#include "ui/views/templates.h"

namespace {

// Each name is followed by a space, in the order of the requests, so a test can compare the whole
// list at once. Town() empties it.
std::string asked;  // requests to the server
// The reply to each request by its name. A request without an entry gets an empty Json, so a test
// needs to fill in only what its page can't do without.
std::map<std::string, Json, std::less<>> answers;
// Whether a lesson is running, as the game sees it through isTeach. Town() sets it back to false.
bool teaching = false;
constexpr const char* emptyMap = R"({"children": [
  {"name": "Camera", "components": {"Town_Camera": {}}},
  {"name": "Town", "components": {"TownStage": {"picture": "backdrops/town"}, "ControllerScene": {"curScene": "scene_1"}}}]})";

// The town on a stage without a server: requests are answered on the spot from the table above,
// and the ports are filled with one fixed player. Without a width nothing is drawn, so a test that
// takes pictures has to give one. A level given here sets both lv and oldLv.
struct Town : Stage {
  // Takes the values of these hooks before the constructor's body replaces them, and puts them
  // back when the town ends. A test may therefore change any of them freely, but has to keep other
  // hooks itself.
  const Kept kept{answeredOffline, isTeach, exerciseOpen, lastStage, townJoystick, randomReward};
  explicit Town(int width = 0, int lv = 38) : Stage(width ? width : 1280, 720, width ? Painter::Target::offscreen : Painter::Target::none) {
    GlobalData::I()->currentLanguage(LanguageType::en);
    DataPort::CreatPort_DataPort();
    loop.destroyEnded();
    prefs().clear();
    asked.clear();
    answers.clear();
    teaching = false;
    answeredOffline = [](const std::string& api, const Json& parameters, const Reply& then, bool) {
      // Left out of the record and not answered, or the list of requests would depend on how long
      // a test runs.
      if (parameters.has("checkRed")) return true;  // the mailbox sends this once a minute
      asked += api + " ";
      // The reply arrives before the request returns, so pages never wait for the net here.
      then(answers[api]);
      return true;
    };
    isTeach = [] { return teaching; };
    GameVO::channelC = {{"1", 1}};
    tellPort("NoticeAct_port.LoadNoticeActList", {Json::parse(R"([{"id": 1, "pic": "market"}])")});
    // The clock starts at this fixed second. The times in the data below and in the tests are
    // reckoned from it; the sign-in, for example, ends 872 seconds later.
    Singleton::curServerTime(1700000000);
    port<UserPort>()->Load({{"uid", 7},
                            {"name", "Lord Aldwin"},
                            {"lv", lv},
                            {"teachID", 10},
                            {"oldLv", lv},
                            {"avatar", 1},
                            {"gold", 128400},
                            {"spar", 2360},
                            {"iron", 96200},
                            {"fight", 482600},
                            {"mid", "0|110"},
                            {"first_charge_statue", "0,0,0"}});
    port<Port_TipModule>()->LoadData(
        {{"sign", {{"timeEnd", 1700000872}, {"show", true}}}, {"packs", {{"timeEnd", 1700000872}, {"show", true}}}});
    tellPort("Port_HandBuy.LoadUserData", {Json::parse(R"({"list": [{"id": 1, "etime": 1800000000}]})")});  // else HandBuy would close
    tellPort("Port_LimitGift.LoadUserData", {Json{{"ggid", 1}, {"pic", "books"}}});
    DataPort::New("PortFirstChargeAward");
    tellPort("PortFirstChargeAward.LoadData", {Json::parse(R"([{"id": 1, "day": 1, "prizes": "gold:5"}])")});
    // Comes last, so that the main screen finds all its data when it is built.
    enter();
  }
  // Loads the map first and then adds the main screen to it. Tests call it again after
  // loop.clear() to build the town anew, while the data in the ports remain.
  void enter() {
    scenes.loadNow("scene_1", Json::parse(emptyMap), false);
    scenes.loadNow("Main", bundledData("town/main", "Main"), true);
    wait(1.2);
  }
  // Looked up at each call, because the controller is another one after the town has been built
  // again.
  Ref<MainController> main() const { return MainController::instance; }
  // Runs whole frames of a tenth of a second and so rounds up: .25 takes three frames.
  void pass(double seconds) {
    for (; seconds > 0; seconds -= .1) loop.step(.1);
  }
  // The pause lets a page finish opening before the test looks at it. Tests that care about the
  // moments in between pass a shorter one.
  void click(const std::string& path, double then = .6) {
    play("click " + path);
    pass(then);
  }
  void open(const char* view, const Any& data = {}) {
    OpenUI(view, {.data = data});
    pass(.6);
  }
  void back() {
    backKey();
    pass(.6);
  }
  static std::string opened() {  // all visible views except TipSys
    std::vector<std::string> names;
    for (const Ref<UIView>& view : UIViewManager::instance()->managedViews)
      if (view && view->object().active() && view->name() != "TipSys") names.push_back(view->name().empty() ? "stages" : view->name());
    return join(names, " ");
  }
  // Empty if no message is shown, so a test can also check that nothing was said.
  std::string said() { return UIViewManager::HasPanelActiv("TipSys") ? play("text TipSys") : ""; }
  void goHome() {
    // Loops over a copy, since closing a view may change the list it is in. TipSys is closed as
    // well, so an old message can't be taken for a new one.
    for (const Ref<UIView>& view : std::vector(UIViewManager::instance()->managedViews))
      if (view && view->object().active()) CloseUI(view->name());
    pass(.3);
  }
};

}  // namespace

TEST_CASE("the main screen fits at both widths, and each of its buttons can be pressed") {
  for (const int width : {1280, 1560}) {
    Town town(width);
    // The seals appear one after the other, so the texts and buttons are measured only when all
    // have arrived.
    town.pass(3);
    town.shot("town-" + text(width));
    for (const Ref<Text>& each : town.main()->m_mainMenu->allBelow<Text>(false)) CHECK_MESSAGE(!each->cut(), each->text);
    // A touch at the middle of a button has to reach that very button. If anything lies over it,
    // the hit is another box, and the check names the button.
    for (const Ref<Button>& each : town.main()->m_mainMenu->allBelow<Button>(false))
      CHECK_MESSAGE(screen.hit(each->at.middle()) == Ref<Box>(each.get()), each->object().name);
    town.click("toEvents");
    town.shot("town-events-" + text(width));
  }
}

TEST_CASE("each button of the main screen opens its view, or says why not") {
  // What is pressed is the name of an entry in the menu, or else the name or path of an object on
  // the screen. An empty "opens" means that only a message is expected.
  struct Press {
    const char *what, *opens, *says = "";
  };
  static constexpr Press all[] = {{"Heroes", "HeroPet"},
                                  {"Army", "FormationNew"},
                                  {"Forge", "EquipSystem"},
                                  {"Bag", "Bag"},
                                  {"Market", "ExchangeTab"},
                                  {"Guild", "GuildList"},
                                  {"March", "stages"},
                                  {"Missions", "Mission"},
                                  {"Mail", "Mail"},
                                  {"Trials", "NetBattleEntrance"},
                                  {"Ranking", "RankingEnter", "Nobody is ranked yet."},
                                  {"Fusion", "Forge"},
                                  {"Manor", "Manor"},
                                  {"Gift", "SignSevenDay"},
                                  {"Friends", "Social"},
                                  {"Notices", "NoticeAct"},
                                  {"Muster", "", "Not open yet."},
                                  {"Offers", "HandBuy"},
                                  {"FirstRecharge", "ActivityFirstImpulse"},
                                  {"Guide", "StrongToJump"},
                                  {"toSettings", "Options"},
                                  {"Main/Screen/Menu/Head/Task", "Mission"},
                                  {"Main/Screen/Menu/Head/Card/Face/0", "Options"},
                                  {"toChat", "Chat"},
                                  {"Main/Screen/Menu/Head/Money/Gold", "Exchange"},
                                  {"Main/Screen/Menu/Head/Money/Spar", "Charge"}};
  Town town;
  port<Port_mission>()->Load({{"id", 1}, {"mid", 107}, {"isReceive", true}});  // its goal is a daily mission, so "Task" opens "Mission"
  answers["Guild.openMain"] = {{"guildlist", Json::list()}};
  for (const Press& each : all) {
    INFO(std::string(each.what));
    // Empty for the names and paths that aren't entries of the menu. These are clicked as they
    // stand, while an entry's button has "to" before its name.
    const Ref<SceneObject> entry = town.main()->menu->entry(each.what);
    const Ref<Tabs> pages = town.main()->menu->pages;
    // An entry may sit on a page of the list of events. That list has to be open and turned to the
    // right page before the button can be touched.
    if (const auto page = std::ranges::find(pages->panels, entry ? entry->parent() : nullptr); page != pages->panels.end()) {
      if (!pages->object().active()) town.click("toEvents");
      pages->set(int(page - pages->panels.begin()));
    }
    town.click((entry ? "to" : "") + std::string(each.what),
               each.opens == std::string("Manor") || each.opens == std::string("GuildList") ? 2 : .9);
    CHECK(town.opened() == each.opens);
    // The last change of the layout must be more than a tenth of a second old, which is one frame
    // of pass().
    CHECK(loop.realTime - screen.lastChange > .1);  // an open page isn't laid out again in each frame
    CHECK(town.said() == each.says);
    town.goHome();
    CHECK(town.opened() == "");
    town.main()->hideActivBtn();  // closes the list of events, which would cover other buttons
  }
  // The requests in the order of the table above, so a new row there may need its request here.
  // Options asks twice because two buttons open it, and pages that aren't named, such as the bag,
  // ask for nothing.
  CHECK(
      asked ==
      "Exchange.open Guild.openMain Mail.MyMails Main.cityCopyBtn Ranking.getRanking Plan.open Homeland.init SignWeek.open Social.Get RechargePack.open Options.getSetInfo Options.getSetInfo Chat.getWorldChat ShopMall.open ");
}

TEST_CASE("a locked button says when it opens") {
  Town town(0, 2);
  // The player is at level 2 and the forge opens at 6, so the message names the 6 and no view
  // opens.
  town.click("toForge");
  CHECK(town.said() == say("Open/atLevelTold", 6));
  CHECK(town.opened() == "");
}

TEST_CASE("posters show only what is open to the player by now") {
  Town town(0, 3);
  tellPort("NoticeAct_port.LoadNoticeActList", {Json::parse(R"([{"id": 1, "pic": "market", "openlv": 4}])")});
  CHECK(!noticesThere());
  // The level is changed without loading the notices again, so the rule has to look at the present
  // level at each question.
  loadedPlayer()->lv = 4;
  CHECK(noticesThere());
}

TEST_CASE("the back key leads through the pages in their order and then home, and the town rests only behind pages") {
  Town town;
  // The main bar and the town itself have to agree; one without the other counts as not seen.
  const auto seen = [&] { return MainBarShowHide::instance->bar_Main->active() && TownStage::instance->object().active(); };
  town.click("toMissions");
  CHECK(!seen());
  town.open("Bag");
  CHECK(town.opened() == "Bag");
  town.back();
  CHECK(town.opened() == "Mission");
  // Bag was left with the back key, so it is no longer on the way: back from Charge leads to
  // Mission, not to Bag.
  town.open("Charge");
  town.back();
  CHECK(town.opened() == "Mission");
  town.back();
  CHECK(town.opened() == "");
  CHECK(seen());
  // While a loading sign exists the back key does nothing. Once it is gone, the same key opens the
  // options, as it does at home with no page open.
  const Ref<SceneObject> loading = create("loading");
  loading->add<LoadProgressUI>();
  town.back();
  CHECK(town.opened() == "");
  destroyNow(loading);
  town.back();
  CHECK(town.opened() == "Options");
}

TEST_CASE("the list of events closes at a tap beside it, and is the first to close at the back key") {
  Town town;
  const auto there = [&] { return town.main()->activBtnList->activeSelf(); };
  for (const bool back : {false, true}) {
    town.click("toEvents");
    CHECK(there());
    // The tap lands beside the list. Both ways wait equally long, so the checks after them are the
    // same.
    back ? town.back() : (town.play("tap 700 96"), town.pass(.6));
    CHECK(!there());
    // The back key is used up by closing the list. It must not also open the options.
    CHECK(town.opened() == "");
  }
}

TEST_CASE("the seals fold away at a tap, until this player unfolds them") {
  Town town;
  const auto folded = [&] { return !town.main()->menu->seals->activeSelf(); };
  town.click("toEvents");
  // Only a tenth of a second passes before the second tap. If that one counted, the seals would be
  // unfolded again and the next check would fail.
  town.click("Fold", .1);
  town.click("Fold");  // the second tap is too soon
  CHECK(folded());
  // Folding also closes the list of events, which belongs to one of the seals.
  CHECK(!town.main()->activBtnList->activeSelf());
  // Everything in the scene goes, so the state can't live in the menu's objects if the seals are
  // still folded in the new town.
  loop.clear();
  town.enter();
  MainBarShowHide::instance->updateUI();
  CHECK(folded());
  town.pass(1);
  town.click("Fold");
  CHECK(!folded());
  // During a lesson the arrow doesn't react, so the seals it may point to stay in view.
  teaching = true;
  town.pass(1);
  town.click("Fold");
  CHECK(!folded());
}

TEST_CASE("the seals appear one after the other, again after a return from the map") {
  Town town;
  // Events is the last seal to appear, so its scale shows whether the whole row has finished.
  const Ref<SceneObject> last = town.main()->menu->entry("Events");
  const auto scaled = [&] { return last->local.scale.x; };
  CHECK(scaled() == 1);
  town.open("Mail");
  // The key is pressed without the usual pause of back(), because after .6 seconds the movement
  // could be over unseen.
  backKey();
  town.pass(.2);
  CHECK(scaled() == 1);
  // The view without a name is the map of the stages. Only the return from there starts the seals
  // again; closing Mail above left them at full size.
  town.open("");
  backKey();
  town.pass(.2);
  CHECK(scaled() < 1);
  town.pass(1);
  CHECK(scaled() == 1);
}

TEST_CASE("a balloon with a gift drifts over the town, and leaves once it is touched") {
  Town town;
  randomReward = [] { return true; };
  MainCarScene::instance->OnRandomReward();
  const Ref<SceneObject> balloon = MainCarScene::instance->QIQIU;
  const float from = balloon->local.position.x;
  // The balloon waits before it sets off: it hasn't moved after 8 seconds and has after 11.
  town.pass(8);
  CHECK(balloon->local.position.x == from);
  town.pass(3);
  CHECK(balloon->local.position.x > from);
  town.click("Balloon");
  CHECK(town.opened() == "CityFightProfit");
  town.goHome();
  // Read only after the gift's page is closed. From here on the balloon has to stay where it was
  // touched, until it disappears within the next 20 seconds.
  const float touched = balloon->local.position.x;
  town.pass(3);
  CHECK(balloon->local.position.x == touched);
  town.pass(20);
  CHECK(!balloon->activeSelf());
  // The same balloon serves for each gift, so its place and its touched state have to be reset.
  // Otherwise it would appear where it was left and never drift.
  MainCarScene::instance->OnRandomReward();  // another gift
  CHECK(balloon->activeSelf());
  CHECK(balloon->local.position.x == from);
  town.pass(12);
  CHECK(balloon->local.position.x > from);
}

TEST_CASE("the settings show and keep the game's volume") {
  Town town(1280);
  town.open("Options");
  town.click("Options/tabBtns/1");
  town.shot("options");
  town.click("Options/sound/togBG");
  // Music and effects have separate switches, so turning the one off leaves the other on.
  CHECK(!GameSetting::MusicSwitch_BGM());
  CHECK(GameSetting::MusicSwitch_Eff());
  town.click("Options/sound/togBG");
  // Turning the music off must not lose its volume: back on, it is at .7 again and not at zero or
  // full.
  CHECK(GameSetting::MusicVolume() == .7f);  // as loud as before
  town.click("Options/btnLogout");
  CHECK(town.opened() == "Options TipDialog");
  town.shot("options-leave");
}

TEST_CASE("the bars follow the views that are open") {
  // Static, so that the hook for the joystick can write to it without a capture.
  static std::string joystick, there;
  struct Open {
    const char* view;
    bool back;
    const char* seen;
  };
  // Each row gives a view, whether it is a page that the back key leaves, and the bars that remain
  // while it is open. "walks" means that the joystick is on.
  static constexpr Open all[] = {{"TipItem", false, "main floor seals walks"},
                                 {"Anything", true, "top floor stands"},
                                 {"HeroPet", true, "top stands"},
                                 {"NpcTalkV2", false, "stands"},
                                 {"Options", true, "top floor stands"},
                                 {"TipOpenFunc", false, "main floor seals stands"},
                                 {"GuildDevoteList", false, "main floor seals walks"}};
  Town town;
  townJoystick = [](bool on) { joystick = on ? "walks" : "stands"; };
  const Ref<MainBarShowHide> bars = MainBarShowHide::instance;
  // Makes the bars call the joystick's hook once, so that its word is set before the first
  // comparison.
  bars->updateUI();
  const auto seen = [&] {
    std::string all;
    for (const auto& [name, bar] :
         {std::pair("main ", bars->bar_Main), {"top ", bars->bar_Top}, {"floor ", bars->bar_Floor}, {"seals ", bars->topBtnsObj}})
      all += bar->active() ? name : "";
    return all + joystick;
  };
  for (const Open& each : all) {
    INFO(std::string(each.view));
    // Reported open twice but closed only once: a view must be noted, not counted, or the bars
    // would never return.
    for (int i = 0; i < 2; ++i) MainBarShowHide::SetStatus(each.view, true, each.back);
    CHECK(seen() == each.seen);
    // Keeps the table true to the game: a row has to be marked as a page exactly when the view is
    // one. Anything is an invented name and is excepted.
    CHECK((kindOfView(each.view) == "page" || std::string(each.view) == "Anything") == each.back);
    MainBarShowHide::SetStatus(each.view, false, each.back);
    CHECK(seen() == "main floor seals walks");
  }
  // These views stay open from here on, so each check sees the sum of all before it. The last page
  // opened decides about the top bar.
  MainBarShowHide::SetStatus("GuildDevoteList", true, false);
  MainBarShowHide::SetStatus("Anything", true, true);
  CHECK(seen() == "floor stands");  // a guild's list over another page hides the top bar
  MainBarShowHide::SetStatus("GuildNotice", true, true);
  CHECK(seen() == "top floor stands");
}

TEST_CASE("the chat stays open under popups, and closes for pages") {
  Town town;
  town.click("toChat");
  CHECK(town.opened() == "Chat");
  tip()->ViewExplain(64);
  town.pass(.6);
  CHECK(town.opened() == "Chat TipExplain");
  town.back();
  CHECK(town.opened() == "Chat");
  town.open("Bag");
  CHECK(town.opened() == "Bag");
  // The page closed the chat for good, so the back key leads to the empty town and not to the chat
  // again.
  town.back();
  CHECK(town.opened() == "");
}

TEST_CASE("a key opens what its button would, and nothing under a popup, on a page or in a lesson") {
  struct Press {
    const char *key, *opens;
  };
  for (const Press& each : {Press{"f2", "HeroPet"}, Press{"space", "NpcTalkV2"}}) {
    INFO(std::string(each.key));
    Town town;
    // The space key stands for the button to talk to a person, so there has to be somebody near.
    town::MainMenuNpcTalkBtn::setNpcTalkBtn(npcRow(1));
    town.pass(.6);
    // Presses the key and tells whether the views changed. If they did, only the expected view may
    // be open, so a wrong page fails here already.
    const auto opens = [&](const std::string& there) {
      screen.key(each.key);
      town.pass(.6);
      const bool isPressed = town.opened() != there;
      CHECK(town.opened() == (isPressed ? each.opens : there));
      return isPressed;
    };
    teaching = true;
    CHECK(!opens(""));
    teaching = false;
    tip()->ViewExplain(64);
    town.pass(.6);
    CHECK(!opens("TipExplain"));
    town.back();
    town.open("Bag");
    CHECK(!opens("Bag"));
    town.back();
    // The same key works once nothing is in its way, which shows that the refusals above weren't
    // due to a dead key.
    CHECK(opens(""));
  }
}

TEST_CASE("a button whose page is refused or breaks leaves no loading sign") {
  Town town;
  const auto waits = [] { return loop.find("LoaderUI") && loop.find("LoaderUI")->active(); };
  town.open("HeroPet");
  // HeroPet is already open, so it is refused a second time. The loading sign must go even though
  // no page arrives to remove it.
  town.main()->OnClickFloorBtn("HeroPet");
  CHECK(!waits());
  // showGuild isn't among the hooks that Town keeps, so it is kept here.
  const Kept kept{showGuild};
  // The exception must not reach this test: it is caught on the way and logged, and the sign is
  // removed all the same.
  showGuild = [](const Any&) -> bool { throw std::runtime_error("broken"); };
  town.main()->OnClickFloorBtn("GuildTownUI");
  CHECK(!waits());
  CHECK(join(takeErrors()).find("broken") != std::string::npos);
}

TEST_CASE("the name of a page can carry the data that the page opens with") {
  Town town;
  // Tells apart three cases: data of the exchange, given as its typeOpen; other data, as "?"; and
  // none at all.
  const auto page = [](const Any& data) { return data.object ? data.as<ExchangeOpenVO>()->typeOpen : data.given() ? "?" : "none"; };
  CHECK(page(MainController::GetOpenData("ExchangeTab/ladder")) == "ladder");
  // Not every name takes data: what follows the stroke is ignored for this page.
  CHECK(page(MainController::GetOpenData("ActivityYY/7")) == "none");
  CHECK(!MainController::OpenUIJumpViewName(R"({"name":""})", {}));
  CHECK(MainController::OpenUIJumpViewName(R"({"name":"ExchangeTab","data":"Rank"})", {}));
  town.pass(.5);
  // The jump says "Rank", but the page gets "ranking", so the data are translated on the way and
  // not passed on as written.
  CHECK(page(UIViewPipeline::Get("ExchangeTab")) == "ranking");
  CHECK(!OpenUI("ExchangeTab"));  // the page is already open
  OpenUI("/");
  CHECK(join(takeErrors()) == "there is no view /");
  // The player is in no guild. The view is refused with a message to the player, while the unknown
  // view above goes to the log.
  CHECK(!OpenUI("GuildEnemyList"));
  town.pass(.2);
  CHECK(town.said() == say("Guild/inNone"));

  // The first isn't JSON at all, and the second is, but has data that its page can't use. Both are
  // refused and logged with their full text instead of raising an error.
  for (const char* unread : {"{name}", R"({"name":"ActivityYY","data":"soon"})"}) {
    CHECK(!MainController::OpenUIJumpViewName(unread, {}));
    CHECK(join(takeErrors()).starts_with(std::string("the jump ") + unread + " can't be read"));
  }

  // isAdd puts the view over the open page without closing it.
  OpenUI("FormationV4", {.parent = container(Layer::Middle), .isAdd = true});
  town.pass(.5);
  CHECK(town.opened() == "ExchangeTab FormationV4");
  town.open("LimitGift");
  CHECK(town.opened() == "ExchangeTab FormationV4 LimitGift");
  town.open("Bag");  // a new page also closes views of the middle layer, such as FormationV4
  CHECK(town.opened() == "LimitGift Bag");
  MainController::OpenUI_Jump("DressUp", {});
  town.pass(.9);
  // The jump to DressUp ends at the hero's page. Unlike the bag before, it also leaves LimitGift
  // closed.
  CHECK(town.opened() == "HeroUpgradeMainRole");
  MainController::OpenUI_Jump("Mail", {});
  town.pass(.9);  // Mail opens on a higher layer, so the page below stays
  CHECK(town.opened() == "HeroUpgradeMainRole Mail");
}

TEST_CASE("a fault while a page opens is logged, and the game continues") {
  Town town;
  exerciseOpen = [](const std::string&, bool) -> bool { throw std::runtime_error("broken"); };
  // This view doesn't ask exerciseOpen, so the hook that throws leaves no trace. Options does ask,
  // and its fault is logged while OpenUI still returns true.
  CHECK(OpenUI("NpcTalkV2"));
  CHECK(join(takeErrors()) == "");
  CHECK(OpenUI("Options"));
  CHECK(join(takeErrors()).find("broken") != std::string::npos);
  exerciseOpen = [](const std::string&, bool) { return true; };
  town.click("toMail");
  CHECK(town.opened() == "Mail");
}

TEST_CASE("a reloaded town opens the page that was asked for, once") {
  for (const bool teach : {false, true}) {
    Town town;
    teaching = teach;
    // Stores the page's name until the next main screen takes it up. During a lesson the wish is
    // dropped at this point: teaching is false again by the time the town is entered, and still
    // nothing opens.
    MainController::loadMainSceneF("Bag", {}, InCityType::FIGHT);
    loop.clear();
    teaching = false;
    town.enter();
    CHECK(town.opened() == (teach ? "" : "Bag"));
    // The name is used up in both rounds, or the page would open again with each new town.
    CHECK(MainController::READY_OPEN_NAME == "");
    CHECK(MainController::inCityType == InCityType::FIGHT);
    CHECK(town.main()->AddPopViewNameHandle("LimitGift"));
    // An offer that already waits in the line isn't added a second time.
    CHECK(!town.main()->AddPopViewNameHandle("LimitGift"));
    town.main()->PopViewNameHandle();
    town.pass(.5);
    CHECK(town.opened() == (teach ? "LimitGift" : "Bag"));  // the offer waits until the bag is closed
    // Only the round with the bag has something to close. In the other one LimitGift is open by
    // now and has to stay.
    if (!teach) town.goHome();
    town.pass(1.5);
    CHECK(town.main()->PopViewName.empty());
    CHECK(town.opened() == "LimitGift");
  }
}

TEST_CASE("a function that opens soon is announced once before a stage, and one that has opened meanwhile after a film") {
  Town town(0, 13);  // the manor opens at level 16, and is announced from two levels below, so not yet at 13
  lastStage = [] { return 4; };
  town.main()->StartDelayShowWeekTip();
  // At 13 the manor is still three levels away, so nothing is announced.
  town.pass(.5);
  CHECK(town.opened() == "");
  // Level 14 is the first from which the manor, at 16, is announced. oldLv moves along, so that
  // the two don't differ as after a rise in level.
  loadedPlayer()->lv = loadedPlayer()->oldLv = 14;
  town.main()->delayWeaktip();
  town.pass(.5);
  CHECK(town.opened() == "TipOpenFunc");
  town.goHome();
  // The same call a second time finds the manor already announced.
  town.main()->delayWeaktip();
  town.pass(.5);
  CHECK(town.opened() == "");
  // Without this hook there is no stage to announce anything for, and the functions noted in the
  // prefs come up instead. The note is emptied as soon as they are shown.
  lastStage = nullptr;
  prefs().set(OpenFunc::announcementKey(), "201,291");
  town.main()->delayWeaktip();
  town.pass(.5);
  CHECK(town.opened() == "TipOpenFunc");
  CHECK(prefs().get(OpenFunc::announcementKey()) == "");

  town.goHome();
  prefs().set(OpenFunc::announcementKey(), "201,291");
  // The request is made once, while the views are hidden. It has to wait, and appear by itself
  // when they are shown again.
  for (const bool seen : {false, true}) {
    UIController::SetShowHide(seen);
    if (!seen) town.main()->StartDelayShowWeekTip();
    town.pass(.5);
    CHECK(town.opened() == (seen ? "TipOpenFunc" : ""));
  }
}

TEST_CASE("clothes that end within a day are named, ended ones are taken off, and offers are only for missing ones") {
  Town town;
  // Loads the same piece each time, so every call changes its end and whether it is worn instead
  // of adding another.
  const auto dress = [](int validtime, bool worn) {
    port<DressPort>()->Load(Json{{"id", 70}, {"did", 2}, {"isgain", 1}, {"isequip", worn}, {"validtime", validtime}});
  };
  CHECK(!MainController::DressTip());
  const auto offer = [](int until) { port<DressPort>()->LoadUserLimit({{"discount", 1}, {"limittime", until}}); };
  // An offer that ended a minute ago doesn't count, and one with a minute left does.
  offer(1700000000 - 60);
  CHECK(!MainController::DressTip());
  offer(1700000000 + 60);
  CHECK(MainController::DressTip());
  dress(1700000000 + 86405, true);
  // The offer still runs, but the player now has the piece, so there is nothing to offer.
  CHECK(!MainController::DressTip());

  port<PetPort>()->Load({{"uid", 7}, {"pid", 1001}, {"lv", 1}});
  port<UserPort>()->Load({{"uid", 7}, {"roleId", 1001}});
  const Ref<Base_dress> row = DressPort::ListBaseDress.find(2);
  // The table's rows outlast the test, so the old value is put back below.
  const int lasts = std::exchange(row->expirydays, 7);
  // The limit is exact: with 86400 seconds left, a whole day, the piece isn't named yet, and with
  // one second less it is.
  dress(int(Singleton::curServerTime()) + 86400, true);
  CHECK(MainController::FashionIsOutOfDate() == "");
  dress(int(Singleton::curServerTime()) + 86399, true);
  CHECK(MainController::FashionIsOutOfDate() == "Watch cuirass  ");
  row->expirydays = lasts;

  CHECK(asked == "");
  // An end at the town's first second has passed by now. The piece is taken off with a single
  // request, the first that this test sends, and the player is told.
  dress(1700000000, true);
  town.pass(1);
  CHECK(asked == "Dress.drop ");
  CHECK(town.said() == say("Dress/hireOver"));
}

TEST_CASE("a timed offer is open only during its time") {
  Town town;
  struct Window {
    const char* name;
    int from, to;
    bool open, ended;
  };
  // The clock is near 1700000000. The first two rows have the same times but not the same answer,
  // so the name plays a part too. An end of 0 means that there is none: such an entry isn't open,
  // but hasn't ended either.
  static constexpr Window all[] = {{"plan", 1700000100, 1700000200, true, false},
                                   {"planBox", 1700000100, 1700000200, false, false},
                                   {"plan_1", 0, 0, false, false},
                                   {"plan_13", 0, 1600000000, false, true}};
  const Ref<Port_TipModule> modules = port<Port_TipModule>();
  for (const Window& each : all) {
    // The times are given as text here and as numbers in Town(), and the port has to read both.
    modules->LoadData({{each.name, {{"timeStart", text(each.from)}, {"timeEnd", text(each.to)}, {"pro", {{"3", 1}}}}}});
    CHECK(modules->IsModuleOpen(each.name) == each.open);
    CHECK(modules->IsModelOpen(each.name, "3") == each.open);
    CHECK(modules->GetTipModuleData(each.name)->IsTimeEnd() == each.ended);
  }
  // Of all entries only this one has ended, so it is the one to ask the server about.
  CHECK(modules->CheckForServer() == "plan_13");
  const Ref<SceneObject> gift = town.main()->menu->entry("Gift");
  CHECK(gift->active());  // the data in Town() opened it, and data of other offers doesn't change it
  // Moves the end to three seconds after the town's start. The entry has to disappear as the time
  // passes, with no further data.
  modules->LoadData({{"sign", {{"timeEnd", 1700000003}}}});
  town.pass(5);
  CHECK(!gift->active());
}

TEST_CASE("an event's entry is visible while its plan runs, and the sign-in opens by itself when it begins") {
  Town town;
  const Ref<SceneObject> treasure = town.main()->menu->entry("Treasure");
  CHECK(!treasure->activeSelf());
  // The plan ends four seconds from now: its entry is there after 1.2 seconds and gone five
  // seconds later, though nothing new was loaded.
  const Json plan{{"id", 5}, {"type", 11}, {"btntype", "2"}, {"time_e", text(Singleton::curServerTime() + 4)}};
  Json plans = Json::list();
  plans.add(plan);
  tellPort("Port_Activity.LoadBasePlan", {plans});
  town.pass(1.2);
  CHECK(treasure->activeSelf());
  town.pass(5);
  CHECK(!treasure->activeSelf());

  CHECK(town.opened() == "");
  // Town() has loaded the sign-in as already shown, so it is turned off first; the page opens at
  // the change from off to on.
  for (const bool begun : {false, true}) {
    port<Port_TipModule>()->LoadData({{"sign", {{"show", begun}}}});
    town.pass(2.5);
  }
  CHECK(town.opened() == "SignSevenDay");
  town.goHome();
  town.pass(2);
  // The sign-in is still on, but its page opened for the beginning only and doesn't come back
  // after it was closed.
  CHECK(town.opened() == "");
}
