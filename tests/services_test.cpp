/*
 * Runs the game's services without a server or a real clock. The cases on the Services fixture
 * start with an empty loop, empty preferences and no errors; their requests end up in a string,
 * and time passes only when a case steps the loop. The fixture's destructor then demands that no
 * unread error is left. The address, realm and device are global state, so cases that change them
 * put them back at their end.
 */
#include <doctest/doctest.h>

#include "data/GameConfig.h"
#include "engine/core/log.h"
#include "engine/io/device.h"
#include "engine/io/localisation.h"
#include "engine/io/prefs.h"
#include "engine/io/secrets.h"
#include "engine/scene/messages.h"
#include "framework/DataPort.h"
#include "framework/GameSetting.h"
#include "framework/VersionInit.h"
#include "services/GamePrefs.h"
#include "services/GameVO.h"
#include "services/Language.h"
#include "services/Number2String.h"
#include "services/PushMessage.h"
#include "services/Singleton.h"
#include "services/TimerGlobal.h"
#include "services/ids.h"
#include "spare/services/ByteBuffer.h"
#include "spare/services/ObjectPoolManager.h"
#include "tests/kept.h"

// Lives outside the fixture so that the capture-free handler in the constructor can append to it.
static std::string requests;
struct Services {
  // Member initializers run before the constructor's body, so this is built while tellServer still
  // holds its earlier handler.
  const Kept kept{tellServer};
  Services() {
    loop.clear();
    prefs().clear();
    takeErrors();
    requests.clear();
    setTermLanguage("en");
    // Writes a request as its name, its parameters if there are any, and a space, as in
    // "OnApp.onAppHold ". The callback is never called, so no case on this fixture gets a reply.
    tellServer = [](const char* request, const Json& parameters, Callback<const Json&>, bool) {
      requests += request + (parameters.size() ? parameters.dump() : "") + " ";
    };
  }
  ~Services() {
    loop.clear();
    TimeManager::ResetGameSpeed();
    loop.longest = 1.f / 3;
    loop.fixedStep = .02f;
    // A case that provokes an error has to fetch it with errors() before it ends, or it fails
    // here.
    CHECK(errors() == "");
  }
  static std::string errors() { return join(takeErrors(), "\n"); }
  // The small tolerance absorbs rounding, so run(70, .7) takes 100 steps and not 101. A time that
  // isn't a multiple of the step is overshot: run(1, .7) would take two steps.
  static void run(double seconds, double step = .125) {
    for (; seconds > 1e-6; seconds -= step) loop.step(step);
  }
  // Empties the record while returning it, so each check sees just the requests since the last
  // one.
  static std::string sent() { return std::exchange(requests, {}); }
};

TEST_CASE_FIXTURE(Services, "texts are found by id, and filled completely or not at all") {
  addTerms("en", {{"1", "Hello"},
                  {"2", "{0} of {1}"},
                  {"3", "one\\ntwo"},
                  {"4", "a#b#c"},
                  {"5", "only {1}"},
                  {"Cover/47", "{0} MB"},
                  {"Cover/48", "{1}"}});
  CHECK(say(TextId(1)) == "Hello");
  CHECK(say(TextId(2)) == "{0} of {1}");
  CHECK(say(TextId(2), 3, "ten") == "3 of ten");
  CHECK(say(TextId(3)) == "one\ntwo");
  CHECK(say(TextId(99), 1) == "");
  // One value can't fill {1}, so the whole text is dropped and an error is noted. The unknown id
  // 99 above gives an empty text too, but no error.
  CHECK(say(TextId(5), 1) == "");
  CHECK(errors() == "<color=red>Error LanguageID:5</color>");
  CHECK(Language::DebugGet("No such id") == "No such id");
  struct Case {
    std::vector<std::string> with;
    const char* text;
  };
  // The text is cut at each # into a, b and c, and one value goes behind each piece while values
  // last. So a third value lands behind c, a fourth is ignored, and an empty list just removes the
  // marks.
  for (const Case& each : {Case{{}, "abc"}, {{"1"}, "a1bc"}, {{"1", "2"}, "a1b2c"}, {{"1", "2", "3", "4"}, "a1b2c3"}})
    CHECK(Language::Get(TextId(4), each.with) == each.text);
  CHECK(Language::Get(TextId(4)) == "a#b#c");
  const std::string size[] = {"12.5"};
  CHECK(Language::GetCover(47) == "{0} MB");
  CHECK(Language::GetCover(47, size) == "12.5 MB");
  // Unlike say, GetCover returns the raw text if it can't be filled.
  CHECK(Language::GetCover(48, size) == "{1}");
  CHECK(errors() != "");
}

struct Abroad : Device {
  std::string coin;
  std::string currency() override { return coin; }
  std::string shown;
  void notify(int id, double seconds, const std::string& title, const std::string&, double) override {
    shown += text(id) + title + text(seconds) + " ";
  }
  void cancelNotifications() override { shown += "none "; }
};

TEST_CASE_FIXTURE(Services, "the game starts in the language that the player chose, or else in the device's") {
  Abroad abroad;
  setDevice(&abroad);
  const auto build = VersionInit::versionVo();
  build->listVo = {{"English", "en"}, {"中文", "zh-TW"}, {"ไทย", "th", 0, false}};
  struct Case {
    const char *coin, *stored, *now;
  };
  // A stored language wins over the currency, as USD with zh-TW shows. A currency without a match
  // (CHF) and a stored language whose entry is switched off (th) both end at zh_CN, which isn't
  // even in the list. The result is written back to the preferences.
  for (const Case& each :
       {Case{"TWD", "", "zh-TW"}, {"USD", "zh-TW", "zh-TW"}, {"USD", "", "en"}, {"CHF", "", "zh_CN"}, {"USD", "th", "zh_CN"}}) {
    INFO(each.coin << " " << each.stored);
    abroad.coin = each.coin;
    prefs().set(GlobalData::PlayerLanguageKey(), each.stored);
    VersionInit::Init();
    CHECK(prefs().get(GlobalData::PlayerLanguageKey()) == each.now);
    CHECK(GlobalData::I()->DefalutLanguage == languageOf(each.now));
  }
  // The device is a local of this case, so the global pointer must let go of it before it is
  // destroyed.
  setDevice(nullptr);
}

TEST_CASE_FIXTURE(Services, "a server's address works in all usual forms, and comes before the package's own server") {
  const Kept kept{namedServer, GlobalData::I()->ServerVos};
  GlobalData::I()->ServerVos = {ServerVo("https://company.example", "company.example", 6001)};
  VersionInit::Init();
  CHECK(GlobalData::I()->worldIP == "company.example");
  // Plain http without a port gets 6080, while https gets none. Spaces, capitals in the scheme, a
  // path, a trailing dot or comma and whatever follows the address are dropped.
  for (const auto& [typed, address] : std::map<std::string, std::string>{{"192.168.1.5", "http://192.168.1.5:6080"},
                                                                         {"192.168.1.5:6081", "http://192.168.1.5:6081"},
                                                                         {" HTTP://192.168.1.5:6080/, lines", "http://192.168.1.5:6080"},
                                                                         {"http://192.168.1.5:6080,", "http://192.168.1.5:6080"},
                                                                         {"http://my-realm.example.", "http://my-realm.example:6080"},
                                                                         {"https://realm.example/play", "https://realm.example"}}) {
    nameServer(typed, 0);
    VersionInit::Init();
    CHECK(GlobalData::I()->authURL == address + "/auth/amfphp/Services/Orvel.php");
    CHECK(address.find("//" + GlobalData::I()->worldIP) != std::string::npos);
  }
  // Input without a host, or with a colon but no port, must throw.
  for (const char* typed : {"", "/", "http://", "http:///", "host:"}) CHECK_THROWS_AS(nameServer(typed, 0), std::runtime_error);
  GlobalData::I()->SetServer(ServerVo());
}

TEST_CASE_FIXTURE(Services, "countdowns run on real time and make room for the next") {
  std::string heard;
  const auto timers = Singleton::globalTimer();
  const TimerClass::Handler tell{forever(), [&](float left, const std::string& key) { heard += key + text(left) + " "; }};
  CHECK(!timers->AddTimer("a", 2.5f, tell));
  CHECK(!timers->AddTimer("b", 60, tell));
  // When this event fires, the timer is already out of the list, so its key can be used again from
  // inside the handler.
  timers->GetTimer("a")->TimeAfterEndEvent.add(forever(), [&] { heard += timers->GetTimer("a") ? "still " : "free "; });
  TimeManager::GamePause(true);
  run(3.125);
  CHECK(heard == "a1.5 b59 a0.5 b58 a0 free b56.875 ");  // b is one frame late after the end of a
  // b still has 56.875 seconds left. AddTimer returns true if the key was in use, and false for a
  // new key as above.
  CHECK(timers->AddTimer("b", 3, tell));
  timers->CancelTimer("b");
  CHECK(!timers->GetTimer("b"));
  timers->AddTimer("season", 1e6, {});
  run(70, .7);
  // Near a million, floats are 0.0625 apart, so taking .7 off a float 100 times would remove 68.75
  // and not 70. The tolerance here is about 0.1, which catches that.
  CHECK(timers->GetTimer("season")->time == doctest::Approx(999930).epsilon(1e-7));
}

TEST_CASE_FIXTURE(Services, "the game keeps an idle connection open, even in a paused battle") {
  TimerGlobal::SEVER_TIME(1000);
  TimerGlobal::SERVER_TIME_HOLD_LINK(1000);
  TimerGlobal::restart();
  // A second restart must replace the first: the check below expects one request and not two.
  TimerGlobal::restart();
  TimeManager::GamePause(true);
  run(118);
  CHECK(sent() == "");
  run(4);
  CHECK(sent() == "OnApp.onAppHold ");
  run(110);
  CHECK(sent() == "");
  TimeManager::GamePause(false);
}

TEST_CASE_FIXTURE(Services, "the server is told when the player leaves and returns, and reminders are set meanwhile") {
  Abroad abroad;
  setDevice(&abroad);
  Singleton::Instance();
  CHECK(Singleton::Instance() == Singleton::Instance());
  DataPort::New("PushMessage")->Destroy();
  port<PushMessage>()->LoadPushMessage(
      Json::parse(R"([[1, 2, 60, "A", "b"], {"id": "3", "ptype": "1", "time": "5", "title": "B", "info": ""}])"));
  loop.pause(true);
  loop.pause(false);
  loop.quit();
  // Both forms of a row are read, arrays by position and objects by key, with numbers also as
  // strings. The single "none " comes last, so no reminder is set again after the return or the
  // quit.
  CHECK(abroad.shown == "1A60 3B5 none ");
  CHECK(sent() == R"(OnApp.onAppPause{"nowApi":1} OnApp.onAppPause{"nowApi":1} OnApp.onAppQuit{"nowApi":1} )");
  CHECK_THROWS(port<PushMessage>()->LoadPushMessage(Json::parse("[[1, 2]]")));
  setDevice(nullptr);
}

TEST_CASE_FIXTURE(Services, "copies fly into place and return by themselves") {
  const auto original = create("coin"), view = create("view");
  const int pool = ObjectPoolManager::CreatePool(original, 2);
  // The same original gives the same pool, and the new size is ignored: the shelf still holds two
  // copies.
  CHECK(ObjectPoolManager::CreatePool(original, 9) == pool);
  const auto shelf = ObjectPoolManager::GetOPMTransform();
  CHECK(shelf->children().size() == 2);
  const auto timed = ObjectPoolManager::Spawn(original, view, {1, 2}, {2, 2, 2}, .5f);
  CHECK(timed->parent() == view);
  CHECK(timed->local.scale.x == 2);
  run(1);
  CHECK(timed->parent() == shelf);
  CHECK(!timed->get<ObjectDestroyInPool>());
  const auto early = ObjectPoolManager::Spawn(original, view, {}, {1, 1, 1}, .5f);
  run(.25);
  view->setActive(false);  // hidden before its time
  run(.25);
  // early is const, so the Ref itself turns false once its object is gone. A copy that is hidden
  // before its time isn't put back on the shelf.
  CHECK(!early);
  const auto copy = ObjectPoolManager::Spawn(pool, {3, 0});
  CHECK(copy->position().x == 3);
  messages.send("m_001");
  run(.125);
  CHECK(!copy);
  // The message took back the copy that was out, but the pool still works until ClearAll.
  CHECK(ObjectPoolManager::Spawn(pool));
  ObjectPoolManager::ClearAll();
  CHECK(!ObjectPoolManager::Spawn(pool));
  CHECK(errors() == "Pool ID does not exist");
}

TEST_CASE("frames are written and read in network order") {
  ByteBuffer frame = ByteBuffer::Allocate(8 + 3);
  frame.WriteInt(10);
  frame.WriteInt(3);
  frame.WriteBytes({'a', 'b', 'c', 'd'}, 3);
  CHECK(frame.ToArray() == ByteBuffer::Bytes{0, 0, 0, 10, 0, 0, 0, 3, 'a', 'b', 'c'});
  CHECK(frame.GetCapacity() == 11);
  // Reads both ints as one number, with the 10 in the upper half and the 3 in the lower one. The
  // eight bytes are then discarded and the three letters stay.
  CHECK(frame.ReadLong() == (10LL << 32 | 3));
  frame.DiscardReadBytes();
  CHECK(frame.ReadableBytes() == 3);
  ByteBuffer numbers = ByteBuffer::Allocate(10);
  numbers.WriteInt(-2);
  numbers.WriteDouble(1.5);
  // An int and a double need 12 bytes, more than the 10 allocated, so the buffer grew, and to 32.
  CHECK(numbers.GetCapacity() == 32);
  CHECK(numbers.ReadInt() == -2);
  CHECK(numbers.ReadDouble() == 1.5);
  CHECK_THROWS(numbers.WriteBytes({1, 2}, 0, 3));
}

TEST_CASE_FIXTURE(Services, "each realm has its own accounts at whatever address, and shares them only if the player agrees") {
  const auto keep = [](const std::string& who) {
    secrets().set(GamePrefs::AccountHistory(), who);
    prefs().set("newbieID_2107", who);
  };
  GlobalData::I()->worldIP = "a.example";
  keep("old");
  secrets().set("older a.examplegpf_14", "between");  // an older version of the game was used for a while
  // The visits build on each other, so their order matters. Accounts are kept by realm and
  // address, but the preference by realm alone: "new" at a.example:2 finds no account, yet still
  // the preference "new". A visit checks what it finds before it stores keeps.
  struct Visit {
    const char *address, *realm, *finds, *elsewhere = "", *keeps = nullptr;
    bool takesAlong = false;
  } visits[] = {
      {"a.example:1", "new", " ", "", "new"},  // a new realm at the address of another one
      {"a.example:1", "older", "old@between old", "", "now"},
      {"a.example:2", "new", " new", "a.example:1"},  // a server may only claim this name, so it gets no accounts
      {"b.example:1", "older", "there now", "a.example:1", "there#2"},
      {"b.example:1", "older", "there#2 there#2", "a.example:1", nullptr, true},
      {"b.example:1", "older", "there#2@now there#2"},                    // the player is asked once
      {"a.example:1", "older", "now there#2", "b.example:1", "there#1"},  // nothing was copied back from b.example
      {"b.example:1", "older", "there#2@now there#1", "a.example:1", nullptr, true},
      {"b.example:1", "older", "there#2@now there#1"},  // the account "there" of a.example isn't copied, as this place has one
      {"a.example:1", "new", "new new"},
      {"c.example:1", "oldest", " ", "d.example", nullptr, true},  // this server moved before it had a name, so the player is asked
      {"c.example:2", "oldest", " old", "c.example:1"},
      {"c.example:1", "oldest", "lost old"},
      {"a.example:1", "", "old@between old"},
  };
  // AccountHistory() builds its key from worldIP, so the address has to be set before the account
  // is stored.
  GlobalData::I()->worldIP = "b.example";
  secrets().set(GamePrefs::AccountHistory(), "there");
  secrets().set("d.examplegpf_14", "lost");
  for (const auto& [address, realm, finds, elsewhere, keeps, takesAlong] : visits) {
    INFO(address << " " << realm);
    GlobalData::I()->worldIP = split(address, ':')[0];
    GamePrefs::belongTo(address, realm, *realm == 'o');
    CHECK(GamePrefs::secret(GamePrefs::AccountHistory()) + " " + prefs().get("newbieID_2107") == finds);
    // The list is taken before takeAlong, so it still names the place just accepted. What was
    // copied shows at the next visit.
    std::vector<std::string> places = GamePrefs::elsewhere();
    if (takesAlong) GamePrefs::takeAlong(places.back());
    for (std::string& place : places) place = GamePrefs::addressOf(place);
    CHECK(join(places, ",") == elsewhere);
    if (keeps) keep(keeps);
  }
  GlobalData::I()->worldIP = "127.0.0.1";
}

TEST_CASE("accounts of different servers stay apart, and the channel's switches decide what is allowed") {
  GlobalData::I()->worldIP = "a.example";
  const std::string key = GamePrefs::GameAccount();
  GlobalData::I()->worldIP = "b.example";
  CHECK(key == "a.examplegpf_2");
  // The key is built from worldIP at each call, so a key that was fetched earlier stays with the
  // earlier server.
  CHECK(GamePrefs::GameAccount() != key);
  GlobalData::I()->worldIP = "127.0.0.1";
  GameVO::channelC = {{"1", 1}, {"4", 1}};
  CHECK(GameConfig::canCharge());
  CHECK(GameConfig::canCDKey());
  CHECK(!GameConfig::canShowBtnKeFu());
  GameVO::channelC.clear();
  CHECK(BaseIDSet::IndexOfID(BaseIDSet::ITEM_EXP_BOTTLE, 1002) == 2);
  CHECK(BaseIDSet::IndexOfID(BaseIDSet::ITEM_EXP_BOTTLE, 7) == 5);
  // All the weight is on index 2, which leaves one possible result.
  CHECK(GetIdWeight({0, 0, 1}) == 2);
}
