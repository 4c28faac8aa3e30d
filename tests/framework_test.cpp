/*
 * Checks the framework under the game: its clocks, single managers, ports, settings, states,
 * collections, pools and log. Much of that is global, so the shared fixture clears the
 * preferences, the loop, the game speed and the pending errors before a case, and fails the case
 * if an error is left at its end. Time moves on only when a case steps the loop. Text collected
 * from callbacks, states and ports proves the order in which things happened. Globals that the
 * fixture doesn't reset are put back by the cases that change them.
 */
#include <doctest/doctest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>

#include "engine/core/callers.h"
#include "engine/core/log.h"
#include "engine/io/files.h"
#include "engine/io/localisation.h"
#include "engine/scene/messages.h"
#include "framework/AdaptiveScreenSetting.h"
#include "framework/ApplicationManager.h"
#include "framework/AsyncUploadTimeSlice.h"
#include "framework/DataPort.h"
#include "framework/DelayActionManager.h"
#include "framework/Extensions.h"
#include "framework/FileDebug.h"
#include "framework/FixedMirrorManager.h"
#include "framework/GameSetting.h"
#include "framework/PortLine.h"
#include "framework/SafeArea.h"
#include "framework/SettingGlobalCamera.h"
#include "framework/StateManager.h"
#include "framework/TimeManager.h"
#include "framework/Util.h"
#include "framework/pools.h"
#include "framework/start.h"
#include "spare/framework/PoolManage.h"
#include "spare/framework/Single.h"
#include "spare/framework/Util.h"
#include "spare/framework/collections.h"
#include "tests/kept.h"
#include "tests/standin.h"

struct Framework {
  Framework() {
    prefs().clear();
    loop.clear();
    TimeManager::ResetGameSpeed();
    // Throws away errors left by earlier cases, which would otherwise be blamed on this one.
    takeErrors();
  }
  ~Framework() {
    loop.clear();
    TimeManager::ResetGameSpeed();
    // Cases change the fixed step through TimeManager, so both values are set by hand for whatever
    // runs next.
    loop.longest = 1.f / 3;
    loop.fixedStep = .02f;
    // A case that expects an error has to take it with errors() before it ends, or this check
    // fails.
    CHECK(errors() == "");
  }
  static std::string errors() { return join(takeErrors(), "\n"); }
  void run(double seconds, double step = .03125) {
    // The default step is 1/32, which a double holds exactly, so run(3) makes 96 steps without
    // drift. Other lengths are rounded up to whole steps: run(.3) makes 10 and lasts .3125
    // seconds. The small limit keeps a rounding remainder from adding a step.
    for (; seconds > 1e-6; seconds -= step) loop.step(step);
  }
  std::string heard;
  std::string taken() { return std::exchange(heard, {}); }
  auto say(std::string text) {
    // The callback belongs to an owner that outlasts the case, but it holds this fixture, so it
    // mustn't run after the case.
    return Callback<>(forever(), [this, text] { heard += text + " "; });
  }
};

TEST_CASE_FIXTURE(Framework, "a pause or a hit pause slows game time, never stops it, and fixed steps keep their pace") {
  struct Case {
    float game, hit;
    bool pause;
    double scale;
    float step;
  };
  // The scale is the game speed times the hit speed, as in 2 * .1 = .2. The fixed step follows the
  // hit speed alone: a game speed of 2.5 leaves it at 1/30, and so does a pause. A hit speed of 0
  // counts as .0001 there, which keeps the step above 0.
  const Case cases[] = {
      {1, 1, true, 1e-5f, 1 / 30.f}, {2, .1f, false, .2f, .1f / 30}, {1, 0, false, 1e-5f, .0001f / 30}, {2.5f, 1, false, 2.5, 1 / 30.f}};
  for (const Case& each : cases) {
    TimeManager::ResetGameSpeed();
    TimeManager::GameSpeed(each.game);
    TimeManager::FixedMirrorSpeed(each.hit);
    TimeManager::GamePause(each.pause);
    CHECK(loop.scale == doctest::Approx(each.scale));
    CHECK(loop.fixedStep == doctest::Approx(each.step));
    CHECK(TimeManager::GamePause() == each.pause);
  }
  TimeManager::ResetGameSpeed();
  TimeManager::IsInScreenDirector(true);
  // A screen director makes the game report a pause while the loop still runs at full scale.
  CHECK(TimeManager::GamePause());
  CHECK(loop.scale == 1);
  TimeManager::IsInScreenDirector(false);
  // A rate of 0 can't give a step length, and the rate reads back as 30.
  TimeManager::targetFixedFrameRate(0);
  CHECK(TimeManager::targetFixedFrameRate() == 30);
}

TEST_CASE_FIXTURE(Framework, "the server's time follows real time, even while the battle is paused") {
  TimeManager::CurrentServerTime(1000);
  TimeManager::GamePause(true);
  // Game time hardly moves in these 3 seconds, so only real time can bring the clock to 1003.
  run(3);
  CHECK(TimeManager::CurrentServerTime() == 1003);
}

TEST_CASE_FIXTURE(Framework, "delayed actions follow their own clock and can be cancelled") {
  startManagers();
  auto& delays = *DelayActionManager::I();
  delays.DelayAction(say("now"), 0);
  // With a delay of 0 the action runs inside the call, before any step of the loop.
  CHECK(taken() == "now ");
  delays.DelayAction(say("scaled"), .3f);
  delays.DelayAction(say("unscaled"), .2f, true);
  // The first flag picks the unscaled clock and the second lets that clock run on in a pause.
  // Without the second, the action before this one waits although its .2 seconds have passed.
  delays.DelayAction(say("even paused"), .2f, true, true);
  TimeManager::GamePause(true);
  run(.5);
  CHECK(taken() == "even paused ");
  TimeManager::GamePause(false);
  run(.5);
  // The order follows the remaining delays, .2 before .3, and not the order of adding.
  CHECK(taken() == "unscaled scaled ");
  delays.DelayAction({forever(),
                      [&] {
                        heard += "first ";
                        // Adds an action while the manager is running one, so its list has to cope
                        // with growing in the middle of a pass.
                        delays.DelayAction(say("later"), .01f, true);
                      }},
                     .1f, true);
  // The exception ends in the log, and neither stops the loop nor keeps "later" from running.
  delays.DelayAction({forever(), [&] { throw std::runtime_error("oops"); }}, .1f, true);
  delays.DelayAction(7, say("never"), .1f, true);
  delays.RemoveDelayAction(7, true);
  run(.5);
  CHECK(taken() == "first later ");
  CHECK(errors() == "delayed action: oops");
}

TEST_CASE_FIXTURE(Framework, "a blow slows everything except its attacker, for its stated time") {
  startManagers();
  const auto hits = FixedMirrorManager::CreateInstance(true);
  const auto a = create("a"), b = create("b");
  const auto arm = a->add<Animator>();
  CHECK(hits->FixedMirror(a, arm, {.fixedMirrorSpeed = .2f, .duration = .4f}));
  CHECK(loop.scale == doctest::Approx(.2));
  // The attacker's animator runs at 1 / .2 = 5, and 5 times the loop's scale of .2 gives its
  // normal pace.
  CHECK(arm->speed == 5);
  // Another fighter's blow is refused while this one lasts.
  CHECK(!hits->FixedMirror(b, nullptr, {.fixedMirrorSpeed = .5f}));
  run(.3);
  CHECK(arm->speed == 5);
  // Together the runs last .625 real seconds, which is beyond .4. In game time slowed to .2 they
  // would be only .125, so the duration counts real time.
  run(.3);
  CHECK(arm->speed == 1);
  CHECK(loop.scale == 1);
  CHECK(!TimeManager::IsFixedMirror());

  // With a duration of 0 the blow is accepted, but slows nothing.
  CHECK(hits->FixedMirror(a, arm, {.fixedMirrorSpeed = .2f, .duration = 0.f}));
  CHECK(loop.scale == 1);
  // Without a stated duration the blow is still in force after a second, and ends when its
  // attacker is destroyed.
  CHECK(hits->FixedMirror(b, arm, {.fixedMirrorSpeed = .2f}));
  run(1);
  CHECK(arm->speed == 5);
  destroy(b);
  run(.1);
  CHECK(loop.scale == 1);
  CHECK(hits->isFreeFor(a));
}

// A bare manager that counts its Init calls. Later cases also use it as a component that owns data
// or states.
class Lonely : public BaseISingleton<Lonely> {
 public:
  int inits = 0;
  void Init() override { ++inits; }
};
DESCRIBE("M.Test.Lonely", Lonely, void);

TEST_CASE_FIXTURE(Framework, "there is one manager of each kind, and a missing one is reported") {
  CHECK(!Lonely::I());
  CHECK(errors() == "M.Test.Lonely is nothing");
  const auto first = create("one")->add<Lonely>();
  const auto second = create("two")->add<Lonely>();
  // The surplus manager is gone after this step, so the references are checked only then.
  loop.step(.1);
  CHECK(Lonely::I() == first);
  CHECK(!second);
  CHECK(Lonely::CreateInstance(true) == first);
  CHECK(first->inits == 1);
  destroy(Ref<SceneObject>(&first->object()));
  loop.step(.1);
  // IsValid asks without reporting, unlike I(), whose error would fail the fixture's last check.
  CHECK(!Lonely::IsValid());
}

class Lodger : public Single<Lodger> {};
DESCRIBE("M.Test.Lodger", Lodger, void);

TEST_CASE_FIXTURE(Framework, "a second component of a single kind is removed, and its object stays") {
  const auto first = create("one")->add<Lodger>();
  const Ref<SceneObject> house = create("two");
  const auto second = house->add<Lodger>();
  // Only the component goes here, and the object that held it has to survive, as it may carry
  // others.
  loop.step(.1);
  CHECK(Lodger::I() == first);
  CHECK(!second);
  CHECK(house);
  destroy(Ref<Component>(first));
  loop.step(.1);
  CHECK(!Lodger::IsValid());
}

TEST_CASE_FIXTURE(Framework, "the launch's data is read by name, and a key that is taken stays with its owner") {
  startManagers();
  CHECK(!DataBindManager::GetBindStringValue(DataSources::ApplicationManager, "langList"));
  ApplicationManager::I()->launchData(Json::parse(R"({"langList": "en,ko", "up": "3"})"));
  CHECK(DataBindManager::GetBindStringValue(DataSources::ApplicationManager, "langList") == "en,ko");
  // The value arrives as the text "3" and is read as a number. Text that isn't a number, such as
  // "en,ko", gives nothing instead of 0.
  CHECK(DataBindManager::GetBindIntValue(DataSources::ApplicationManager, "up") == 3);
  CHECK(!DataBindManager::GetBindIntValue(DataSources::ApplicationManager, "langList"));
  const auto other = create("other")->add<Lonely>();
  // The manager already holds this key, so the claim is refused with an error.
  other->AddDataBind(DataSources::ApplicationManager);
  CHECK(errors() == "AddBindData Error hashCode: 1, You Must Remove Old Data");
  // The refused component never owned the key, so its end mustn't remove the manager's data.
  destroy(Ref<Component>(other));
  loop.step(.1);
  CHECK(DataBindManager::GetBindIntValue(DataSources::ApplicationManager, "up") == 3);
}

// --- ports

static std::string ports;
namespace {
// Notes its birth and its end, so that the order of a reset can be read from one string.
struct Lodge : Port {
  Lodge() { ports += "+guild "; }
  void Destroy() override { ports += "-guild "; }
};
struct Jousts : Port {};
// This kind is emptied by Reset and lives on, where a Lodge is destroyed and made anew.
struct Vigils : ClassDataBind {
  void Reset() override { ports += "endless emptied "; }
};
}  // namespace
DESCRIBE("test.Lodge", Lodge, void);
DESCRIBE("test.Jousts", Jousts, void);
DESCRIBE("test.Vigils", Vigils, void);
// Registers itself when the program starts, and is run by DataPort::Reset below.
static const AtReentry forgetTest{[] { ports += "forgotten "; }};

TEST_CASE_FIXTURE(Framework, "after a logout the next player gets new ports, except for those that stay") {
  const StandIn<Lodge> lodge{"Port_Guild"};
  const StandIn<Jousts> jousts{"RankingCompetitionPort"};
  const StandIn<Vigils> vigils{"Port_Endless"};
  DataPort::CreatPort_DataPort();
  const auto guild = port<Lodge>();
  const auto ranking = port<Jousts>();
  const auto endless = port<Vigils>();
  REQUIRE(guild);
  REQUIRE(endless);
  // Drops the "+guild" from the creation above, so that only the reset is compared.
  ports.clear();
  DataPort::isFirstLogin = true;
  DataPort::Reset();
  // Data is emptied and the re-entry actions run before the old port is destroyed, and the new one
  // is made last.
  CHECK(ports == "endless emptied forgotten -guild +guild ");
  CHECK(!guild);  // the port is gone, so replies to its requests never arrive
  CHECK(port<Lodge>());
  // Jousts writes nothing, so the unchanged reference is the proof that it stayed.
  CHECK(port<Jousts>() == ranking);
  CHECK(port<Vigils>() == endless);
  CHECK(!DataPort::isFirstLogin);
}

TEST_CASE("a port's line with an unknown name is reported with the reason") {
  const struct {
    const char* path;
    int arguments;
    const char* wrong;
  } cases[] = {{"Load", 1, ""},
               {"data.firstLoginDay", 1, ""},
               {"Lode", 1, "UserPort has no Lode"},
               {"Load", 2, "Load takes 1 arguments"},
               {"date.SetData", 1, "UserPort has no port or record called date"}};
  for (const auto& each : cases) CHECK(misnamed(*Type::find("UserPort"), each.path, each.arguments) == each.wrong);
}

// --- settings

TEST_CASE_FIXTURE(Framework, "an update replaces the settings, except those set while the game ran") {
  const Kept kept{bundledData};
  // Static, so that the function below can read it without a capture and later assignments reach
  // it.
  static Json bundled;
  bundledData = [](std::string_view, std::string_view) { return bundled; };
  const auto before = GlobalData::I();
  // The bundle is still empty, so nothing is replaced and the answer is false.
  CHECK(!GlobalData::ChangeBundleData());
  before->channelID(7);
  before->SetLaunchData(Json::parse(R"({"bplc": 4, "ep": 0, "download": 3.5})"));
  CHECK(!before->EnemyPool());
  // The bundle disagrees on purpose with two values set above: it has 3 for the channel, where 7
  // was set, and 2 for the preload count, where the launch gave 4. MaxEnemyPreload was not set, so
  // its 9 is taken.
  bundled = Json::parse(
      R"({"BattlePreLoadCount": 2, "MaxEnemyPreload": 9, "m_channelID": 3, "useLocalConfig": true, "m_photonLobby": "L", "m_punCodeVersion": "7"})");
  CHECK(GlobalData::ChangeBundleData());
  const auto now = GlobalData::I();
  CHECK(now != before);
  CHECK(now->channelID() == 7);
  CHECK(now->BattlePreLoadCount() == 4);
  CHECK(now->MaxEnemyPreload() == 9);
  // The lobby's name has the code version added to it: "L" and "7".
  CHECK(now->photonLobby() == "L7");
  now->SetLaunchData(Json::parse(R"({"ep": 1, "download": 5})"));  // with useLocalConfig, only "download" still counts
  CHECK(!now->EnemyPool());
  CHECK(now->DownSizeTip == 5);
  now->appIp("");
  now->photonIP("");
  CHECK(now->appIp() == "");
  // An empty photonIP reads back as the local machine, while an empty appIp stays empty.
  CHECK(now->photonIP() == "127.0.0.1");
  bundled = {};
  // One call both stores the choice and switches the language of the terms, each under the tag
  // "zh-TW".
  now->currentLanguage(LanguageType::zh_TW);
  CHECK(prefs().get("Wallmarch_LanguageKey") == "zh-TW");
  CHECK(termLanguage() == "zh-TW");
  // The fixture doesn't reset these settings, so later cases would inherit the language and the
  // flag.
  now->currentLanguage(LanguageType::en);
  now->useLocalConfig = false;
}

TEST_CASE_FIXTURE(Framework, "settings belong to an account, and report only changes") {
  int told = 0;
  const auto count = [&](const Message&) { ++told; };
  const Ref<Object> ears = make<Object>();  // owns the callbacks, so that they end with this test
  messages.add("m_003", ears.get(), count);
  messages.add("m_36", ears.get(), count);
  GameSetting::UID = 1;
  // These two values are already in force for a new account, so setting them sends no message.
  GameSetting::IsHDR(true);
  GameSetting::CameraRadius(47);
  CHECK(told == 0);
  GameSetting::IsHDR(false);
  GameSetting::CameraRadius(50);
  CHECK(told == 2);
  GameSetting::GameSpeed(2);
  GameSetting::FightHelpBtnPos({12.5f, -3});
  // 5 is outside the modes, and reads back as 0.
  GameSetting::AutoAiMode(5);
  CHECK(GameSetting::AutoAiMode() == 0);
  GameSetting::AutoAiMode(1);
  // From here the same getters read another account, which has nothing stored and so shows the
  // defaults.
  GameSetting::UID = 1001;
  CHECK(GameSetting::IsHDR());
  CHECK(GameSetting::GameSpeed() == 1);
  CHECK(GameSetting::AutoAiMode() == 0);
  CHECK(GameSetting::FightHelpBtnPos().x == -388);
  GameSetting::UID = 1;
  CHECK(GameSetting::GameSpeed() == 2);
  CHECK(GameSetting::AutoAiMode() == 1);
  CHECK(GameSetting::FightHelpBtnPos() == Vec2{12.5f, -3});
  CHECK(prefs().get("Wallmarch_1_playerprefs_26", 0.f) == 0);
}

TEST_CASE("the drawn resolution follows the quality within its limits") {
  struct Case {
    int width, height;
    float scale;
    int w, h;
  };
  // A width above 1920 is brought down to it first, so 2400 by 1080 becomes 1920 by 864. The
  // quality then scales both sides, and fractions are cut: 864 * .8 = 691.2 gives 691. The width
  // doesn't fall below 1280, which is why 1600 at .7 gives 1280 and not 1120.
  const Case cases[] = {{2400, 1080, 1, 1920, 864},   {2400, 1080, .9f, 1727, 777}, {2400, 1080, .8f, 1536, 691},
                        {2400, 1080, .7f, 1344, 604}, {1600, 720, .7f, 1280, 576},  {1280, 720, .7f, 1280, 720}};
  const ScreenState before = screenState;
  for (const Case& each : cases) {
    screenState.displayWidth = each.width;
    screenState.displayHeight = each.height;
    GameSetting::SetResolution(each.scale);
    CHECK(screenState.width == each.w);
    CHECK(screenState.height == each.h);
  }
  screenState = before;
}

TEST_CASE("the interface avoids notches, and stays within its greatest width and height") {
  struct Case {
    Rect safe;
    float w, h, limit;
    Rect to;
  };
  // At 16:9 a width of 2048 allows a height of 1152, and half of the spare 384 goes to each side,
  // hence 192. The upright screen does the same with its width. A screen wider than the limit, as
  // in the fourth row, loses only its notch, and a limit of -1 switches the limit off.
  const Case cases[] = {{{0, 0, 2048, 1536}, 2048, 1536, 16 / 9.f, {0, 192, 2048, 1152}},
                        {{0, 200, 2048, 1336}, 2048, 1536, 16 / 9.f, {0, 200, 2048, 1328}},
                        {{0, 0, 1536, 2048}, 1536, 2048, 9 / 16.f, {192, 0, 1152, 2048}},
                        {{80, 0, 2240, 1080}, 2400, 1080, 16 / 9.f, {80, 0, 2240, 1080}},
                        {{0, 0, 2048, 1536}, 2048, 1536, -1, {0, 0, 2048, 1536}}};
  for (const Case& each : cases) CHECK(SafeArea::within(each.safe, each.w, each.h, each.limit) == each.to);
  const ScreenState before = screenState;
  struct Notch {
    ScreenMargins margins;
    float black, side;  // black: width beside the picture; side: distance that the interface keeps
  };
  // A margin of 90 pixels at a scale of 1.5 gives 60. Black bars of 80 already cover most of the
  // notch, and the 10 left would give less than 7, so the minimum of 24 applies.
  for (const auto& [margins, black, side] : {Notch{{}, 0, 24}, {{90, 0, 0, 30}, 0, 60}, {{0, 0, 90, 0}, 0, 60}, {{90, 0, 0, 0}, 80, 24}}) {
    screenState.margins = margins;
    GameSetting::SetDisplay(2400, 1080, {black, 0});
    CHECK(SafeArea::sides(1.5f) == side);
  }
  screenState = before;
}

TEST_CASE("the interface's scale follows the first screen shape that is at least as wide") {
  const Kept kept{bundledData};
  bundledData = [](std::string_view, std::string_view) {
    return Json::parse(
        R"({"screenMatchModeDatas": [{"aspectRatio": 1.4, "match": 0}, {"aspectRatio": 1.8, "match": 0.6}, {"aspectRatio": 2, "match": 1}]})");
  };
  CHECK(AdaptiveScreenSetting::ChangeBundleData());
  // 5 / 3 is about 1.67, so the entry for 1.8 is the first that is wide enough and gives .6. A
  // ratio of 3 is beyond them all and takes the last entry.
  for (const auto& [width, match] : {std::pair{4.f, 0.f}, {5.f, .6f}, {5.5f, 1.f}, {9.f, 1.f}})
    CHECK(AdaptiveScreenSetting::GetCurrentScreenMatch(width, 3) == match);
}

TEST_CASE_FIXTURE(Framework, "a camera follows the player's settings, and stays within its aspect ratio") {
  const ScreenState before = screenState;
  GameSetting::SetDisplay(2048, 1536);
  // Created inactive, so that the fields are set before the component first runs.
  const Ref<SceneObject> object = create("camera", nullptr, false);
  const Ref<Camera> camera = object->add<Camera>();
  const Ref<SettingGlobalCamera> settings = object->add<SettingGlobalCamera>();
  settings->regulateViewPort = true;
  settings->m_viewPortAspectRatio = 16 / 9.f;
  object->setActive(true);
  loop.step(.02);
  CHECK(camera->allowHDR);
  // At 16:9 a width of 2048 needs a height of 1152, which is .75 of 1536. The rest is split into
  // .125 above and below.
  CHECK(camera->viewport == Rect{0, .125f, 1, .75f});
  CHECK(camera->area().middle() == camera->toScreen({0, 0, 1}));
  GameSetting::IsHDR(false);
  loop.step(.02);
  CHECK_FALSE(camera->allowHDR);
  GameSetting::IsHDR(true);
  screenState = before;
}

// --- states

enum class Duel { Start, Fight, Gone };
DESCRIBE_ENUM("Duel", Duel, Start, Fight, Gone);
static std::string duel;
// The sign is written before the base enters and after it exits, so the parallel states' signs
// nest inside, as in "+1 +3 -3 -1". The number makes each state a type of its own.
template <int number> struct Bout : State<Lonely> {
  void OnEnter() override {
    duel += "+" + text(number) + " ";
    State::OnEnter();
  }
  void OnExit() override {
    State::OnExit();
    duel += "-" + text(number) + " ";
  }
};

TEST_CASE_FIXTURE(Framework, "a state and its parallel states end before the next one begins") {
  const auto owner = create("battle")->add<Lonely>();
  StateManager<Duel, Lonely> states;
  states.AddState<Bout<1>>(Duel::Start, owner)->AddParallelState(owner->object().add<Bout<3>>());
  states.AddState<Bout<2>>(Duel::Fight, owner);
  states.Change(Duel::Start);
  states.Change(Duel::Fight);
  // No state was added for Gone. The running state is left, as "-2" shows, but the current number
  // stays at Fight and an error is logged.
  states.Change(Duel::Gone);
  CHECK(duel == "+1 +3 -3 -1 +2 -2 ");
  CHECK(states.CurrentStateNo == Duel::Fight);
  CHECK(errors() == "Illegal State : Gone");
  CHECK_THROWS(states.SetState<Bout<1>>(Duel::Start, owner));
}

// --- collections and copies

TEST_CASE("a dictionary keeps its order, even through a file") {
  UDictionary<std::string, int> all;
  for (const char* key : {"a", "b", "c"}) all.Add(key, int(all.Count()));
  all.Remove("b");
  all["d"] = 7;  // takes the place of the removed entry
  std::string order;
  for (const auto& [key, value] : all) order += key + text(value);
  CHECK(order == "a0d7c2");
  UDictionary<std::string, int> again;
  CHECK(read(write(all), again));
  // The hole left by "b" isn't part of the order, and "d" must still come second after reading,
  // not last.
  CHECK(again.begin()->first == "a");
  CHECK(again.at("d") == 7);
  CHECK_THROWS_AS(all.Add("a", 1), std::invalid_argument);
  CHECK_THROWS_AS(all.at("x"), std::out_of_range);
  // Removing an entry during a loop would upset the iterator, so the loop throws instead of going
  // on.
  CHECK_THROWS_AS(
      [&] {
        for (const auto& pair : all) all.Remove(pair.first);
      }(),
      std::logic_error);
}

TEST_CASE("a serializable dictionary is sorted by its keys, and incomplete data doesn't change it") {
  SerializableDictionary<int, std::string> all;
  for (const int key : {3, 1, 2}) all.Add(key, text(key));
  std::string order;
  for (const auto& [key, value] : all) {
    order += value;
    // Assigning to a key that exists doesn't count as a change of the collection, so the loop may
    // go on. Removing one does, as the last check shows.
    all[key] = value;
  }
  CHECK(order == "123");
  SerializableDictionary<int, std::string> again;
  CHECK(read(write(all), again));
  CHECK(again.at(2) == "2");
  // Keys without values are accepted by read, but the three entries from before are kept.
  CHECK(read(Json{{"keys", Json::list({7})}}, again));
  CHECK(again.Count() == 3);
  CHECK_THROWS_WITH(
      [&] {
        for (const auto& pair : all) all.Remove(pair.first);
      }(),
      "Collection was modified.");
}

TEST_CASE_FIXTURE(Framework, "a cell's record returns to its pool only once") {
  PoolManage<int> pool([] { return 5; });
  // Nothing has been popped yet, so there is no current cell and the answer is 0.
  CHECK(pool.GetData() == 0);
  const int cell = pool.Pop();
  CHECK(pool.GetData() == cell);
  pool.Push(cell);
  // Accepting this would put one record into the free list twice, and two cells could then share
  // it. It is refused with an error.
  pool.Push(cell);
  CHECK(errors() == "item is in listUnUsed");
  CHECK((pool.listUsed.empty() && pool.listUnUsed.size() == 1));
}

TEST_CASE("a loop over a list sees the list as it was, even if it changes meanwhile") {
  // Made for 2 items, so the third Add below has no effect on the length.
  CacheObjectSimpleArray<int> list(2, -1);
  for (int i = 1; i < 4; ++i) list.Add(i);
  CHECK(list.Length() == 2);
  const auto before = list.ToArray();
  // While the list is unchanged, both calls give the same array, so no copy is made per call.
  CHECK(before.id() == list.ToArray().id());
  // The loop walks the array taken at its start. The list empties under it, and the array held in
  // before still has its 2.
  for (int value : list.ToArray()) list.Remove(value);
  CHECK(list.Length() == 0);
  CHECK(before[1] == 2);
}

struct Knock : PoolObjectData<Knock> {
  int power = 5;
  std::vector<int> hits{1, 2};
};
DESCRIBE("Knock", Knock, void, power, hits);

TEST_CASE_FIXTURE(Framework, "each fighter gets a separate copy of a definition, and a reused copy is reset") {
  const Ref<Knock> blow = make<Knock>();
  const Ref<Knock> a = blow->Allocate(2);
  // Each TryDestroy below gives back one of these two references, and the copy returns to the pool
  // only when none is left.
  a->AddReferenceCount(2);
  a->power = 9;
  a->hits.clear();
  a->TryDestroy(1, false);
  CHECK(a->power == 9);
  a->TryDestroy(1, false);
  const Ref<Knock> b = blow->Allocate();
  // The same object comes back, so the changed power and the emptied hits must have been restored
  // from the definition.
  CHECK(b == a);
  CHECK(b->power == 5);
  CHECK(b->hits.size() == 2);
  b->AddReferenceCount(1);
  // With true the copy is really destroyed and doesn't go back to the pool, so the next Allocate
  // gives another object.
  b->TryDestroy(1, true);
  CHECK(blow->Allocate() != a);
}

// --- helper functions and the log

TEST_CASE("helper functions clean texts, intersect ranges and decode characters") {
  CHECK(CleanRichText("<color=#ff0000><b>Hit</b></color> x<size=20>2</size>") == "Hit x2");
  // A tag that is never closed isn't a tag, and stays as text.
  CHECK(CleanRichText("a<color=#ff") == "a<color=#ff");
  // The parts are trimmed, and the empty one after the last comma is kept.
  CHECK(join(ToArray(" a, b ,", ',', false, true), "|") == "a|b|");
  // The ranges are given as start and end, but the result is start and length: 5 to 10 gives {5,
  // 5}. Ranges that don't meet give a negative length, here 4 - 6 = -2.
  CHECK(IntersectionRange({3, 10}, {5, 12}) == Vec2{5, 5});
  CHECK(IntersectionRange({0, 4}, {6, 9}) == Vec2{6, -2});
  // Only the long form with a capital U is decoded, and the short one is left alone.
  CHECK(Util::DecodeUTF32("a\\U0001F600\\u0041") == "a😀\\u0041");
  CHECK(Util::DecompressString(Util::CompressString("Größe")) == "Größe");
  CHECK_THROWS(Util::DecompressString("AAAA"));
}

TEST_CASE_FIXTURE(Framework, "children are found by name") {
  const auto root = create("root"), arm = create("arm", root), hand = create("Hand", arm, false), other = create("Hand", root);
  // Upper and lower case don't matter here. The flag admits inactive objects, so the hidden hand
  // under the arm is found first with it, and skipped without it.
  CHECK(FindInChildren(root, "hand", true) == hand);
  CHECK(FindInChildren(root, "hand", false) == other);
  CHECK(FindDeepChild(root, "Hand") == other);
  SetLayerRecursively(root, 5);
  CHECK(hand->layer == 5);
}

TEST_CASE_FIXTURE(Framework, "the log is written at once, and a folder that can't be written to costs only the log") {
  const auto log = FileDebug::CreateDebugFile("Run", false, FileType::TSV, false);
  // Asking again for the same file gives the same log, not a second one that writes over it.
  CHECK(FileDebug::CreateDebugFile("Run", false, FileType::TSV, false) == log);
  logWarning("one\ttwo\nthree");
  const std::string text = readFile(log->filePathFull());
  CHECK(text.starts_with("type\ttime\tlog\tstack\nWarning\t"));
  // A tab or a line break in the message would split the row, so the tab becomes a space and the
  // break is dropped. The empty last column is the stack, which a warning lacks.
  CHECK(text.ends_with("\tone twothree\t\n"));
  logError("broken");
  // The stack comes after the message, and names the caller.
  CHECK(readFile(log->filePathFull()).find("\tbroken\t") < readFile(log->filePathFull()).find("framework_test.cpp:"));
  // Takes the error logged above, which would otherwise fail the fixture's last check.
  CHECK(takeErrors().size() == 1);
  const auto plain = FileDebug::CreateDebugFile("Plain", false, FileType::TXT, false);
  // The crash happens in a child process, which inherits the open log, so that the test itself
  // lives on to read what was written.
  const pid_t other = fork();
  if (other == 0) {
    signal(SIGSEGV, SIG_DFL);  // no sanitizer report, as this crash is intended
    reportCrashes(&FileDebug::lastWords);
    raise(SIGSEGV);
  }
  int end = 0;
  waitpid(other, &end, 0);
  CHECK(WTERMSIG(end) == SIGSEGV);  // the crash is logged, and still ends the process
  const std::string last = readFile(plain->filePathFull());
  CHECK(last.find("(Segmentation fault)\nStack: tests/framework_test.cpp:") != std::string::npos);
  using std::filesystem::perms;
  // Only the owner may read or write the log, as it can hold a player's data.
  CHECK(std::filesystem::status(log->filePathFull()).permissions() == (perms::owner_read | perms::owner_write));
  const auto json = FileDebug::CreateDebugFile("Json", false, FileType::JSON, false);
  logInfo("a \"word\"");
  logInfo("b");
  // The log is turned off before the file is read back as one JSON array.
  json->enable(false);
  CHECK(Json::parse(readFile(json->filePathFull()))[0]["l"] == "a \"word\"");
  const auto nowhere = create("nowhere")->add<FileDebug>();
  writeFile(dataFile("file"), "");
  // The path leads below a plain file, so no folder can be made there. Init and the next message
  // mustn't throw or report an error, which the fixture would notice.
  nowhere->absolutePath = dataFile("file") + "/below";
  nowhere->Init("x", true, FileType::TXT);
  logInfo("goes on");
}
