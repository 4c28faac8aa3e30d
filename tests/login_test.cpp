// The way from the login's cover into the game, on a test server.
#include "tests/inTime.h"
#include "tests/kept.h"
#include "tests/stage.h"

#include <cctype>
#include <functional>

#include "assets/refusals.h"
#include "data/ViewSys.h"
#include "data/player/UserPort.h"
#include "engine/io/authored.h"
#include "engine/io/http.h"
#include "engine/io/httpserver.h"
#include "engine/io/prefs.h"
#include "engine/io/secrets.h"
#include "engine/scene/messages.h"
#include "engine/scene/scenes.h"
#include "framework/DataPort.h"
#include "framework/start.h"
#include "login/Cover.h"
#include "login/SDK.h"
#include "login/ZoneEntry.h"
#include "login/ownWorld.h"
#include "net/SocketController.h"
#include "platform/KestruneSDK.h"
#include "services/ConstUtility.h"
#include "services/GamePrefs.h"
#include "services/GameVO.h"
#include "services/Language.h"
#include "services/Singleton.h"
#include "ui/tips/TipPort.h"
#include "ui/views/Loader.h"
#include "world/world.h"

namespace {

// Drives the login from the cover scene into a realm by clicking its panels or calling SDK and
// Cover directly, against a World server that the fixture owns. Gate starts that server, empties
// the stored choices and accounts, and replaces the functions that show messages, so that the
// latest message lands in the shared string said. Tests act, let soon() turn the loop until the
// answer has come, and then look at panels, stored values or said. Refusals are staged with
// world.command, and odd replies by answering in the server's place.
struct Gate : Stage {
  const Kept kept{ViewSys, showDialog, askRetry, showLoading, hideLoading, mustRestart};
  explicit Gate(int width = 1280) : Stage(width) {
    world.start();
    GlobalData::I()->SetServer(ServerVo(world.url().substr(0, world.url().size() - 1), "127.0.0.1", world.worldPort()));
    prefs().clear();
    GlobalData::I()->currentLanguage(LanguageType::en);
    // The accounts lie in secrets(), apart from prefs(), so they are emptied key by key. Tests
    // that count the known accounts would otherwise find those of earlier tests.
    for (const std::string& key :
         {GamePrefs::AccountHistory(), GamePrefs::GameAccount(), GamePrefs::GamePassword(), GamePrefs::OpenId(), GamePrefs::SessionKey()})
      secrets().set(key, "");
    startManagers();
    SocketServer::Reset();
    DataPort::CreatPort_DataPort();
    // These flags are static and outlive a fixture, so a login from the test before must not carry
    // over.
    KestruneSDK::isLogin = KestruneSDK::isLogOut = false;
    create("sdk")->add<KestruneSDK>();
    KestruneSDK::Instance()->init({});
    ViewSys = [](const std::string& text) { said = text; };
    showDialog = [](const std::string& text) { said = text; };
    askRetry = [](const std::string& text, const std::string&) { said = text; };
    showLoading = [](float after) { Loader::Show(after); };
    hideLoading = [] { Loader::Hide(); };
    mustRestart = [] {};  // called because this test has no town to load
  }
  // The body runs before the member world is destroyed, so the connection is closed while its
  // server still exists. The SDK object goes at once, because the next fixture creates its own.
  ~Gate() {
    SocketServer::Reset();
    destroyNow(&KestruneSDK::Instance()->object());
  }
  // Loads the cover as a scene, so a second call within a test plays the player's return to it.
  Ref<Cover> cover() {
    scenes.loadNow("Scene_Pick", parseYaml(readFile("content/scenes/town/Scene_Pick.yaml")), false);
    settle();
    return Cover::instance;
  }
  // Turns the loop until done() holds or inTime gives up, and returns which of the two it was.
  // While a message is due or a web reply is awaited the loop steps by 0, so the game's clock
  // stands still and a slow reply doesn't use up game time; otherwise it advances by .01. Success
  // is followed by .4 seconds in which the panels can finish changing.
  template <class Done> bool soon(Done done) {
    return inTime([&] { return done() || (loop.step(SocketServer::isMessageDue() || isWebAwaited() ? 0 : .01), false); }) &&
           (wait(.4), true);
  }
  void click(const std::string& path) {  // clicks, and waits until the panels have changed
    play("click " + path);
    wait(.5);
  }
  // said is emptied first, so that an older message can't be taken for the answer. The result is
  // empty if no message came in time.
  std::string hears(const std::function<void()>& doing) {  // returns the message that the player gets
    said.clear();
    doing();
    soon([] { return !said.empty(); });
    return said;
  }
  static bool stands(const char* panel) { return UIViewManager::HasPanelActiv(panel); }
  World world;
  // Static, because the functions set in the constructor capture nothing and still have to write
  // here.
  static inline std::string said;
};

// --- stored accounts and choices

TEST_CASE_FIXTURE(Gate, "accounts used on this device are stored with their passwords, whatever characters these contain") {
  // The signs @ and # separate entries in the older format tested below, so they are the ones most
  // likely to tear an entry apart. "rider" comes twice: its second password replaces the first,
  // and the entry moves to the end.
  struct Case {
    const char *account, *password;
  } cases[] = {{"rider", "secret1"}, {"mail@wall.example", "a#b@c"}, {"%40", "100%#"}, {"rider", "secret2"}};
  for (const auto& [account, password] : cases) SDK::addHistory(account, password);
  CHECK(SDK::getHistory() == SDK::History{{"mail@wall.example", "a#b@c"}, {"%40", "100%#"}, {"rider", "secret2"}});
  CHECK(GamePrefs::secret(GamePrefs::GamePassword()) == "secret2");
  SDK::removeHistory("rider");
  CHECK(SDK::getHistory().back().first == "%40");
  // Removal touches the history alone; the account stored for the next login stays as it was.
  CHECK(GamePrefs::secret(GamePrefs::GameAccount()) == "rider");

  // The format of earlier versions.
  secrets().set(GamePrefs::AccountHistory(), "rider#100%@broken@guest%41#pass#more");
  // Here @ separates accounts and # the password from the name. "broken" has no password and is
  // dropped, what follows a second # is ignored, and %41 is kept as it stands.
  CHECK(SDK::getHistory() == SDK::History{{"rider", "100%"}, {"guest%41", "pass"}});
}

TEST_CASE_FIXTURE(Gate, "each account has to accept the agreement, and all of them again after a change of account") {
  const Ref<Cover> cover = this->cover();
  const auto accepts = [&](const char* openid) {
    UserVO::openid = openid;
    cover->UpdateUIToggleConfirm();
    return cover->toggle_confirm->isOn();
  };
  CHECK(!accepts("1"));
  cover->OnClickAgree();
  CHECK(!accepts("2"));
  CHECK(accepts("1"));
  // Merely showing the box for account 2 has stored a "0" for it, beside the "1" that agreeing
  // stored for account 1.
  CHECK(prefs().get("protocol") == R"({"uid_1":"1","uid_2":"0"})");
  cover->ChangeAccount();
  CHECK(!accepts("1"));
}

TEST_CASE_FIXTURE(Gate, "the news page is shown with its formatting, and not again on a day when the player has hidden it") {
  tellPort("NoticePort.Load",
           {Json::parse(R"({"baseNotice": {"title": "News", "content": "<p>A [color=#EC6A52]red[/color]</p><br /><p> <u>day</u></p>"}})")});
  const Ref<SceneObject> board = open("Notice");
  CHECK(play("text Notice/content") == "A red day");
  click("Notice/showToggle");
  click("Notice/onClickHide");
  CHECK(!stands("Notice"));
  CHECK(prefs().get(GamePrefs::NoticeShow(), 0) == 1);
}

// --- forms

TEST_CASE_FIXTURE(Gate, "a form reports missing and wrong entries before it asks the server") {
  const Ref<Cover> cover = this->cover();
  using Form = std::vector<Ref<FormField>> Cover::*;
  // form selects a group of fields in Cover, fields fills it from the left, press is the handler
  // to run, and says is the number of the expected message.
  struct Case {
    Form form;
    std::vector<const char*> fields;
    void (*press)(Cover&);
    int says;
  };
  const auto login = [](Cover& cover) { cover.OnClickAccountLogin(); };
  const auto named = [](Cover& cover) { cover.OnClickAccountRegister(true); };
  const auto mobile = [](Cover& cover) { cover.OnClickAccountRegister2(true); };
  const auto reset = [](Cover& cover) { cover.OnClickSubmitResetPwd(); };
  const auto bound = [](Cover& cover) { cover.OnClickBoundMobile(); };
  // The entries before the mistake are good, so the message shows which rule was met first: a name
  // of 3 letters, a password of 5, a repetition that differs, a code of 3 or 5 digits. The fourth
  // case for inputsRegister has good entries and is refused because of the argument false.
  const Case cases[] = {
      {&Cover::inputsLogin, {"abc", "secret"}, login, 49},
      {&Cover::inputsLogin, {"abcd", "short"}, login, 50},
      {&Cover::inputsRegister, {"abc", "secret"}, named, 49},
      {&Cover::inputsRegister, {"abcd", "short"}, named, 50},
      {&Cover::inputsRegister, {"abcd", "secret", "secrte"}, named, 56},
      {&Cover::inputsRegister, {"abcd", "secret", "secret"}, [](Cover& cover) { cover.OnClickAccountRegister(false); }, 52},
      {&Cover::inputsRegister2, {"12012345678", "1234", "secret"}, mobile, 74},
      {&Cover::inputsRegister2, {"13012345678", "1234", "short"}, mobile, 50},
      {&Cover::inputsRegister2, {"13012345678", "1234", "secret", "secrte"}, mobile, 56},
      {&Cover::inputsRegister2, {"13012345678", "123", "secret", "secret"}, mobile, 65},
      {&Cover::inputsForgetPwd, {"abc", "1234", "secret"}, reset, 64},
      {&Cover::inputsForgetPwd, {"abcd", "12345", "secret"}, reset, 65},
      {&Cover::inputsForgetPwd, {"abcdef", "1234", "short"}, reset, 50},
      {&Cover::inputsForgetPwd, {"abcdef", "1234", "secret", "secrte"}, reset, 56},
      {&Cover::boundMobileInputs, {"13012345678", "1234"}, bound, 75},
  };
  for (const Case& each : cases) {
    // Fields that a case doesn't name keep the text of the case before. This works as long as the
    // expected mistake is found before they are looked at.
    for (size_t i = 0; i < each.fields.size(); ++i) ((*cover).*each.form)[i]->text = each.fields[i];
    said.clear();
    each.press(*cover);
    // No soon() comes before this check: the message has to be there when the handler returns,
    // without waiting for a reply.
    CHECK_MESSAGE(said == Language::GetCover(each.says), each.says, " ", each.fields[0]);
  }
}

TEST_CASE_FIXTURE(Gate, "a bound mobile number replaces the account's name at login, until the number is released") {
  const Ref<Cover> cover = this->cover();
  bool done = false;
  const SDK::Done well{forever(), [&] { done = true; }};
  const Reply badly{forever(), [](const Json& error) { FAIL(error.dump()); }};
  const auto step = [&] { return soon([&] { return std::exchange(done, false); }); };
  // The server writes the code to its log, where it is the last word. So this has to be called
  // after the request for a code has been answered and before something else is logged.
  const auto code = [&] {
    const std::string log = world.command("log");
    return log.substr(log.rfind(' ') + 1);
  };
  // The signs &, =, #, @ and + and the space have meanings of their own in web addresses and
  // forms, so a slip in escaping them would change the name or the password.
  SDK::Register("m&ra=#@", "p+ss word", "", {forever(), [&](const std::string&, const std::string&) { done = true; }}, badly);
  REQUIRE(step());
  SDK::Login("m&ra=#@", "p+ss word", {forever(), [&](const std::string&, const std::string&) { done = true; }}, badly);
  REQUIRE(step());
  SDK::SendCode2("13012345678", well, badly);
  REQUIRE(step());
  SDK::BoundMobile("m&ra=#@", "p+ss word", "13012345678", code(), well, badly);
  REQUIRE(step());
  // The entry is replaced, not joined by a second one: the number stands where the name stood,
  // with the same password.
  CHECK(SDK::getHistory() == SDK::History{{"13012345678", "p+ss word"}});
  SDK::SendCode2("13012345678", well, badly);
  REQUIRE(step());
  SDK::UnBoundMobile("13012345678", code(), well, badly);
  REQUIRE(step());
  CHECK(!SDK::hasMobile());
  CHECK(SDK::getHistory() == SDK::History{{"m&ra=#@", "p+ss word"}});
}

TEST_CASE_FIXTURE(Gate, "after any change to a guest's account, the login form offers a login that works") {
  const Ref<Cover> cover = this->cover();
  int done = 0, guests = 0, passwords = 0;
  const SDK::Done well{forever(), [&] { ++done; }};
  const SDK::Entered entered{forever(), [&] { ++done; }};
  const Reply badly{forever(), [](const Json& error) { FAIL_CHECK(error.dump()); }};
  // The exchange sets the count back to 0, so the next wait can't be satisfied by an answer that
  // has already been counted.
  const auto await = [&] { REQUIRE(soon([&] { return std::exchange(done, 0); })); };
  const auto code = [&] {
    await();
    const std::string log = world.command("log");
    return log.substr(log.rfind(' ') + 1);
  };
  const auto newPassword = [&] { return "password" + text(++passwords); };
  // Gives each guest a number of 11 digits of its own: the first gets 1380013 followed by 8001.
  const auto number = [&] { return "1380013" + text(8000 + guests); };
  const auto act = [&](char deed) {
    // Copied before the deed, since the calls below need the old name and password even after SDK
    // holds new ones.
    const std::string account = SDK::account, password = SDK::pwInit;
    if (deed == 'l') {
      SDK::SendCode2(number(), well, badly);
      SDK::BoundMobile(account, password, number(), code(), well, badly);
    }
    if (deed == 'u') {
      SDK::SendCode2(number(), well, badly);
      SDK::UnBoundMobile(number(), code(), well, badly);
    }
    if (deed == 'r') SDK::ChangeName(account, password, "lord" + text(guests), newPassword(), "", well, badly);
    if (deed == 'c') SDK::ChangePassword(password, newPassword(), well, badly);
    if (deed == 'f') {
      // The code for a reset goes by way of a mail address, so the account gets one first, and
      // that has to be finished before the code is requested.
      SDK::BoundEmail(account, password, "lord@wall.com", well, badly);
      await();
      SDK::SendCode3(account, well, badly);
      std::string typed = account;  // as from a keyboard that begins with a capital
      typed[0] = char(std::toupper(typed[0]));
      SDK::ResetPassword(typed, code(), newPassword(), well, badly);
    }
    await();
  };
  // l binds a mobile number, u releases it, r gives the guest a name, c changes the password and f
  // resets a forgotten one. The orders differ because each deed alters the stored login that the
  // next one starts from.
  for (const std::string deeds : {"lu", "lurcf", "rlcuf", "flcur", "clrfu", "ulfcr"}) {
    ++guests;
    SDK::RegisterVisitor({forever(), [&] { ++done; }}, badly);
    await();
    const std::string uid = SDK::uid;
    for (const char deed : deeds) {
      INFO(deeds, " ", deed);
      // A release needs a bound number. "ulfcr", for instance, begins without one, so its u is
      // skipped.
      if (deed == 'u' && !SDK::hasMobile()) continue;
      act(deed);
      const std::vector<SDK::Known> all = SDK::known();
      // One entry for each guest so far: a deed has to alter the guest's entry and not add
      // another.
      CHECK(int(all.size()) == guests);
      SDK::Login(all.back().login, all.back().password, entered, badly);
      await();
      // The stored login must not merely be accepted but lead to the same account as before the
      // deed.
      CHECK(SDK::uid == uid);
    }
    // "lu" is the one order without r, so its guest is the one that never gets a name.
    CHECK(SDK::isVisitor == (deeds == "lu"));
  }
}

// --- the way into the game

TEST_CASE_FIXTURE(Gate, "a wrong password is reported, and another try gets in") {
  const Ref<Cover> cover = this->cover();
  REQUIRE(soon([] { return stands("Account.Select"); }));
  click("Account.Select/Account");
  const Ref<Button> button = Drive::there("Account.Login/Login").object->get<Button>();
  play("type Account.Login/Account nobody");
  wait(.1);
  // A name alone leaves the button grey; the password completes the form.
  CHECK(button->grey);
  play("type Account.Login/Password secret");
  wait(.1);
  CHECK(!button->grey);
  CHECK(hears([&] { click("Account.Login/Login"); }) == Language::GetCover(126));
  CHECK(stands("Account.Select"));
  click("Account.Select/Guest");
  CHECK(soon([] { return stands("Account.Servers"); }));
}

TEST_CASE_FIXTURE(Gate, "a logged-in player without a list of realms can log in again") {
  cover();
  REQUIRE(soon([] { return stands("Account.Select"); }));
  click("Account.Select/Guest");
  REQUIRE(soon([] { return stands("Account.Servers"); }));
  // Makes the server refuse a request with this text. One request uses the error up, so the login
  // after it works again.
  world.command("error The roll of realms is lost.");
  CHECK(hears([&] { cover(); }) == "The roll of realms is lost.");  // the player returns to the cover, and is still logged in
  CHECK(soon([] { return stands("Account.Select"); }));
}

TEST_CASE_FIXTURE(Gate, "a wrong reply in the account service's place logs nobody in, and the next try works") {
  cover();
  REQUIRE(soon([] { return stands("Account.Select"); }));
  HttpServer other;
  HttpAnswer answer;
  other.on("/", [&](const HttpCall&) { return answer; });
  const auto told = [&] {
    // Puts the real address back when the lambda returns; the clicks between and after these calls
    // rely on it.
    const Kept service{GlobalData::I()->authURL};
    GlobalData::I()->authURL = other.url();
    said.clear();
    click("Account.Select/Guest");
    // The other server answers when serve() is called, so each round of the wait has to call it.
    CHECK(soon([&] { return other.serve(), !said.empty(); }));
    return said;
  };
  for (const HttpAnswer& odd : {HttpAnswer{200, "{}"}, HttpAnswer{500, R"({"message": "no healthy upstream"})"},
                                HttpAnswer{200, R"({"uid": "7", "sessionkey": "x"})"}}) {  // no name and password for the next login
    answer = odd;
    CHECK(told() == Language::GetCover(124));
    CHECK(SDK::known().empty());
  }
  world.command("error The roll of realms is lost.");
  CHECK(hears([&] { click("Account.Select/Guest"); }) == "The roll of realms is lost.");
  answer = {200, R"({"err": "Who?", "code": 1001})"};  // the guest was created, but the service has lost the account
  CHECK(told() == Language::GetCover(126));
  // A guest is stored by now, so the press brings up a question first, and btn3 is the answer that
  // leads on to the realms.
  click("Account.Select/Guest");
  click("TipDialog/btn3");
  CHECK(soon([] { return stands("Account.Servers"); }));
}

TEST_CASE_FIXTURE(Gate, "only one guest account is created, however often the button is pressed") {
  cover();
  REQUIRE(soon([] { return stands("Account.Select"); }));
  // The place is looked up once and touched directly, because click() waits half a second and
  // would give the cover time to change between the presses.
  const Vec2 guest = Drive::find("Account.Select/Guest").object->box->at.middle();
  for (int i = 0; i < 3; ++i) {
    screen.down(guest);
    screen.up(guest);
  }
  REQUIRE(soon([] { return stands("Account.Servers"); }));
  // Leaves time for late replies, so that a second guest would be counted.
  wait(1);
  CHECK(SDK::getHistory().size() == 1);
}

TEST_CASE_FIXTURE(Gate, "the questions before continuing as a guest or removing an account name its player") {
  const Ref<Cover> cover = this->cover();
  REQUIRE(soon([] { return stands("Account.Select"); }));
  // Empties openid and waits until the reply has filled it, so that the names noted afterwards
  // belong to the new guest.
  const auto newGuest = [&] {
    UserVO::openid.clear();
    SDK::RegisterVisitor({forever(), [] { UserVO::openid = SDK::uid; }}, {});
    REQUIRE(soon([] { return !UserVO::openid.empty(); }));
  };
  const auto question = [&] {
    wait(.5);
    const std::string text = play("text TipDialog/txtContent");
    tip()->KillViewDialog();
    return text;
  };
  const auto offered = [&] {
    click("Account.Select/Guest");
    return question();
  };
  newGuest();
  CHECK(offered() == say("Cover/guestKnown"));  // no name is known yet
  SDK::noteLord("Anna", 7);
  CHECK(offered() == "This device already has a guest: Anna, Lv 7. Continue there, or start over?");
  newGuest();
  SDK::noteLord("Ben", 1);
  // The later note replaces the earlier one of the same guest, so the question has to say Benno,
  // Lv 2.
  SDK::noteLord("Benno", 2);
  CHECK(offered() ==
        "This device already has a guest: Benno, Lv 2. Continue there, or start over? Other guests on this device are under \"Log in\".");
  wait(1);
  CHECK(cover->btnChange->get<Seal>()->name == "Benno");
  cover->initDropDown();
  // The newest guest comes first, so options[1] below is Anna's.
  CHECK(cover->dropDownAccount->notes == std::vector<std::string>{"Benno, Lv 2", "Anna, Lv 7"});
  cover->removeAccount(cover->dropDownAccount->options[1]);
  CHECK(question().find("Anna, Lv 7") != std::string::npos);
}

TEST_CASE_FIXTURE(Gate, "a guest whose realm has moved is asked about it, and continues with the same player") {
  // The first round ties the guest to one address. The second comes with another, which brings up
  // the question, and that has to name the old address.
  for (const char* address : {"a.example:6080", "b.example:6080"}) {
    GamePrefs::belongTo(address, "a friend's", false);
    // The first round left the player logged in, and the second has to begin at Account.Select
    // again.
    KestruneSDK::isLogin = false;
    cover();
    REQUIRE(soon([] { return stands("Account.Select"); }));
    click("Account.Select/Guest");
    if (*address == 'b') {
      CHECK(play("text TipDialog/txtContent").find("a.example:6080") != std::string::npos);
      click("TipDialog/btnEnter");
    }
    REQUIRE(soon([] { return stands("Account.Servers"); }));
  }
  CHECK(SDK::getHistory().size() == 1);
  prefs().clear();
  GamePrefs::belongTo("", "", false);
}

TEST_CASE_FIXTURE(Gate, "after a visit to another app the login continues, or the publisher's kit is asked again") {
  const Kept kept{SDKConnector::IsShowSDKLogin};
  const Ref<Cover> cover = this->cover();
  REQUIRE(soon([] { return stands("Account.Select"); }));
  for (const bool ownScreen : {false, true}) {
    SDKConnector::IsShowSDKLogin = ownScreen;
    // Pausing and resuming plays the visit to another app. bgPressed must be active afterwards
    // exactly when IsShowSDKLogin is set.
    loop.pause(true);
    loop.pause(false);
    CHECK(cover->bgPressed->activeSelf() == ownScreen);
  }
}

TEST_CASE_FIXTURE(Gate, "a refusal by the publisher's kit is shown, and the player can try again") {
  const Ref<Cover> cover = this->cover();
  REQUIRE(soon([] { return stands("Account.Select"); }));
  // The loading sign is requested before the refusal arrives, and must not keep the player from
  // the dialog.
  showLoading(0);
  cover->OnSDKLoginSucceed("-1", "", "", "The gatekeeper sleeps.");
  wait(.5);
  CHECK(play("text TipDialog/txtContent") == "The gatekeeper sleeps.");
  click("TipDialog/btnEnter");
  CHECK(!stands("TipDialog"));
  CHECK(stands("Account.Select"));
}

TEST_CASE("an unreachable server is reported, and the player gets in once it is back") {
  Gate gate;
  // The port is remembered so that the server can return at the same one. Its web address may
  // differ after the new start, which is why SetServer is called again.
  const int port = gate.world.worldPort();
  gate.world.stop();
  CHECK(gate.hears([&] { gate.cover(); }) == Language::GetCover(96));
  gate.world.start({.worldPort = port});
  GlobalData::I()->SetServer(ServerVo(gate.world.url().substr(0, gate.world.url().size() - 1), "127.0.0.1", port));
  Singleton::Instance()->delayConnect();
  CHECK(gate.soon([] { return Gate::stands("Account.Select"); }));
}

TEST_CASE("the local server finds its player again on another port, and is never taken for another server") {
  struct {
    const char *address, *port;  // the server of the last login
    int own;                     // the local server's last port; 0: not stored yet
    bool taken;
    const char* after;
  } const cases[] = {{"127.0.0.1", "5001", 5001, false, "5001 5001"}, {"127.0.0.1", "5001", 5001, true, "7000 7000"},
                     {"127.0.0.1", "5001", 0, true, "7000 7000"},     {"127.0.0.1", "6001", 5001, true, "6001 7000"},
                     {"10.0.0.9", "5001", 5001, true, "5001 7000"},   {"", "", 0, false, " 7000"}};
  for (const auto& each : cases) {
    prefs().clear();
    if (*each.address) {
      prefs().set("WorldIP", each.address);
      prefs().set("WorldPort", each.port);
    }
    if (each.own) prefs().set("OwnWorldPort", each.own);
    // Port 0 leaves the choice to the server, which gets 7000 here; a particular port that is
    // taken throws.
    openOwnWorld([&](int port) { return port && each.taken ? throw std::runtime_error("taken") : port ? port : 7000; });
    CHECK(prefs().get("WorldPort") + " " + prefs().get("OwnWorldPort") == each.after);
  }
  prefs().clear();
}

TEST_CASE_FIXTURE(Gate, "if no realm is open the player is told so, and can ask again") {
  const Ref<Cover> cover = this->cover();
  REQUIRE(soon([] { return stands("Account.Select"); }));
  click("Account.Select/Guest");
  REQUIRE(soon([] { return stands("Account.Servers"); }));
  // Choosing a realm closes the list, so its return at the end proves that the realms were
  // requested again.
  click("Account.Servers/tbView/0");
  cover->ViewServers(Json::list({Json::members({}), 5}));  // neither of these is a realm
  // One error for each bad entry: they are reported and passed over, and the player still gets an
  // answer.
  CHECK(takeErrors().size() == 2);
  wait(.5);
  CHECK(play("text TipDialogTop/txtContent") == term("Cover/allClosed"));
  click("TipDialogTop/btnEnter");
  CHECK(soon([] { return stands("Account.Servers"); }));
}

TEST_CASE_FIXTURE(Gate, "the chosen zone is entered once, however often the button is pressed") {
  const Ref<Cover> cover = this->cover();
  REQUIRE(soon([] { return stands("Account.Select"); }));
  click("Account.Select/Guest");
  REQUIRE(soon([] { return stands("Account.Servers"); }));
  click("Account.Servers/tbView/1");
  CHECK(!stands("Account.Servers"));
  CHECK(hears([&] { click("Account.Start/Enter"); }) == say("Account/agreementFirst"));
  click("Account.Start/toggle_confirm");

  world.command("error The gates are shut.");
  CHECK(hears([&] { click("Account.Start/Enter"); }) == "The gates are shut.");

  static std::vector<Json> zones;
  zones.clear();
  messages.add(ConstUtility::MESSAGENETWORKSETTING, &*cover, [](const Message& message) { zones.push_back(message.data.json); });
  // The delay keeps the first request under way while the second and third press come.
  world.command("delay 0.3 3");
  for (int i = 0; i < 3; ++i) cover->OnClickEnterZone();
  CHECK(soon([] { return GameVO::status == GameStatus::OutGame; }));
  wait(1);
  CHECK(zones.size() == 1);
  CHECK(zones[0]["appPort"] == world.zonePort());
  CHECK(zones[0]["photonPort"] == -1);
  // has() is asked as well, so that a missing field isn't taken for one that is null.
  CHECK((zones[0].has("appLocalIp") && zones[0]["appLocalIp"].isNull()));
  CHECK(soon([] { return port<UserPort>()->GetUser() && GameVO::status == GameStatus::InGame; }));  // entering creates the first hero, too
  wait(1);
  CHECK(takeErrors()[1].find("scene_1") != std::string::npos);  // next comes the town, which this test doesn't have
}

TEST_CASE_FIXTURE(Gate, "a tap on the words beside the agreement's box ticks it, except on their links") {
  const Ref<Cover> cover = this->cover();
  REQUIRE(soon([] { return stands("Account.Select"); }));
  click("Account.Select/Guest");
  REQUIRE(soon([] { return stands("Account.Servers"); }));
  click("Account.Servers/tbView/1");
  const Rect words = cover->stxt_user_private->at;
  const auto ticked = [&](float part) {
    play(format("tap {0} {1}", words.x + part * words.w, words.middle().y));
    return cover->toggle_confirm->isOn();
  };
  CHECK(ticked(.02f));
  CHECK(ticked(.5f));  // this tap hits the link to the agreement
  // The box was still ticked after the tap on the link, so this tap on plain words unticks it.
  CHECK(!ticked(.02f));
}

TEST_CASE_FIXTURE(Gate, "a player refused by one realm can choose another") {
  const Ref<Cover> cover = this->cover();
  REQUIRE(soon([] { return stands("Account.Select"); }));
  click("Account.Select/Guest");
  REQUIRE(soon([] { return stands("Account.Servers"); }));
  click("Account.Servers/tbView/1");
  click("Account.Start/toggle_confirm");

  const Kept ask{answeredOffline};
  static std::string odd;  // the request that something other than the realm answers
  // Answers the one request named by odd and clears the name, so that later requests reach the
  // server. Returning false passes a request on.
  answeredOffline = [](const std::string& api, const Json&, const Reply& then, bool) {
    if (api != odd) return false;
    odd.clear();
    then({{"message", "upstream error"}});
    return true;
  };
  for (const char* request : {"World.enterZone", "Main.test"}) {
    odd = request;
    CHECK(hears([&] { click("Account.Start/Enter"); }) == Language::GetCover(164));
  }

  cover->startServerCell->data.set("port", 1);  // nothing answers there, so the list of realms is requested again
  CHECK(hears([&] { click("Account.Start/Enter"); }) == Language::GetCover(99));
  CHECK(soon([&] { return cover->startServerCell->data["port"] == world.zonePort(); }));

  bool full = false;
  // The message comes while the zone is being entered, so the refusal hits a request after it. The
  // exchange lets this happen once, which leaves the other realm free to accept the player.
  messages.add(ConstUtility::MESSAGENETWORKSETTING, &*cover, [&](const Message&) {
    if (!std::exchange(full, true)) world.command("error The realm is full.");
  });
  CHECK(hears([&] { click("Account.Start/Enter"); }) == "The realm is full.");
  // The refusal has to bring the player back to a connected world server before another realm can
  // be chosen.
  CHECK(soon([] { return GameVO::status == GameStatus::InWorld && SocketServer::connected(); }));
  click("Account.Start/startServerCell");
  click("Account.Servers/tbView/0");
  click("Account.Start/Enter");
  CHECK(soon([] { return GameVO::status == GameStatus::InGame; }));
  wait(1);
  takeErrors();  // drops the errors about the town, which this test doesn't have
}

TEST_CASE_FIXTURE(Gate, "if no first hero can be created, the player is told and starts again") {
  const Kept ask{answeredOffline, showSystemError};
  cover();
  REQUIRE(soon([] { return stands("Account.Select"); }));
  click("Account.Select/Guest");
  REQUIRE(soon([] { return stands("Account.Servers"); }));
  click("Account.Servers/tbView/1");
  click("Account.Start/toggle_confirm");
  static World* server;
  server = &world;
  // The refusal is ordered just as the request with a roleId passes by; returning false then sends
  // that request on to the server, which refuses it.
  answeredOffline = [](const std::string& api, const Json& parameters, const Reply&, bool) {
    if (api == "Main.test" && parameters.has("roleId")) server->command("error No lord today.");
    return api == "PointLog.log";  // answered here, so that this request doesn't use up the error
  };
  static std::string ended;
  showSystemError = [](const std::string& text) { ended = text; };
  click("Account.Start/Enter");
  CHECK(soon([] { return ended == "No lord today."; }));
  // Claims every request, so the server isn't asked, and the reply comes within the call. That is
  // why ended can be checked right after noSelectHero().
  answeredOffline = [](const std::string& api, const Json&, const Reply& then, bool) {
    if (api == "Main.test") then(Json::members({}));  // neither a hero nor a refusal
    return true;
  };
  ZoneEntry::I()->noSelectHero();
  CHECK(ended == Language::GetCover(164));
  takeErrors();  // drops the errors about the loading screen, which this test doesn't have
}

TEST_CASE_FIXTURE(Gate, "the realms are listed with the player's roles, and the last one is chosen") {
  const Ref<Cover> cover = this->cover();
  // The role in realm 3 has career 0 and isn't counted, so tab 0 below lists realm 2 alone.
  cover->accounts = {{2, {{"career", 3000}, {"lv", 12}}}, {3, {{"career", 0}, {"lv", 5}}}};
  UserVO::zoneid = "2";
  cover->ViewServers(Json::parse(R"([{"id":1,"name":"A","isNew":1},{"id":2,"name":"B","o":7},{"id":3,"name":"C","isNew":0}])"));
  wait(.5);
  CHECK(stands("Account.Start"));
  CHECK(play("text Account.Start/startServerCell/txtName") == "B");
  click("Account.Start/startServerCell");
  CHECK(cover->serverListUI->dataList.size() == 3);
  cover->serverListUI->tabCtrl->OnSwitchTab(0);
  REQUIRE(cover->serverListUI->dataList.size() == 1);
  // The 7 comes from the realm's "o" and not from its id, which is 2.
  CHECK(cover->serverListUI->dataList[0]->Zone == "7" + Language::GetCover(87));
  shot("login-realms");

  INFO("if the last realm is gone, the player chooses another");
  cover->OnClickCloseServers();
  // Realm 9 isn't in the new list, so no realm is chosen, and Enter has to say so instead of
  // entering the earlier one.
  UserVO::zoneid = "9";
  cover->ViewServers(Json::parse(R"([{"id":1,"name":"A"}])"));
  wait(.5);
  CHECK(hears([&] { click("Account.Start/Enter"); }) == term("Cover/noRealm"));
}

TEST_CASE_FIXTURE(Gate, "the phone's back key leaves each panel as its button does") {
  const Ref<Cover> cover = this->cover();
  REQUIRE(soon([] { return stands("Account.Select"); }));
  const auto back = [&] { screen.key("escape"), wait(.5); };
  click("Account.Select/Account");
  for (const char* panel : {"Register", "Forget", "Bound"}) {
    click("Account.Login/" + std::string(panel));
    back();
    CHECK_MESSAGE(stands("Account.Login"), panel);
  }
  back();
  CHECK(stands("Account.Select"));
  click("Account.Select/Guest");
  REQUIRE(soon([] { return stands("Account.Servers"); }));
  back();  // no realm is chosen yet
  CHECK(stands("Account.Servers"));
  click("Account.Servers/tbView/0");
  click("Account.Start/startServerCell");
  CHECK(stands("Account.Servers"));
  // A realm is chosen by now, so the back key closes the list, unlike the first time.
  back();
  CHECK(!stands("Account.Servers"));
  CHECK(stands("Account.Start"));
}

TEST_CASE_FIXTURE(Gate, "every panel of the cover can be reached and left") {
  const Ref<Cover> cover = this->cover();
  REQUIRE(soon([] { return stands("Account.Select"); }));
  shot("login-select");
  SDK::addHistory("riderOne", "secret1");
  SDK::addHistory("riderTwo", "secret2");
  // The cover was loaded before these accounts were added, so its choices are built again.
  cover->initDropDown();
  click("Account.Select/Account");
  shot("login-form");
  // Picks the second choice and returns the account that the form then holds. The newest account
  // comes first, so the second is riderOne.
  const auto chosen = [&] {
    click("Account.Login/dropDownAccount");
    click("choices/1");
    return play("text Account.Login/Account");
  };
  CHECK(chosen() == "riderOne");
  click("Account.Login/Back");
  click("Account.Select/Account");
  CHECK(chosen() == "riderOne");
  play("type Account.Login/Account somebody");
  CHECK(chosen() == "riderOne");
  click("Account.Login/dropDownAccount");
  shot("login-known");
  click("choices/1/remove");
  shot("login-remove");
  cover->deleteAccount();
  tip()->KillViewDialog();
  wait(.4);
  click("Account.Login/Register");
  shot("login-register");
  play("type Account.Register/Account abcd");
  play("type Account.Register/Password abcdef");
  play("type Account.Register/Again abcdeg");
  play("type Account.Register/Email nonsense");
  click("Account.Register/Dim");
  shot("login-registered");
  click("Account.Register/Back");
  click("Account.Login/Register");
  for (const Ref<FormField>& field : cover->inputsRegister) CHECK(field->text == "");  // somebody else may open it now
  click("Account.Register/Back");
  click("Account.Login/Forget");
  shot("login-forget");
  click("Account.Forget/Back");
  click("Account.Login/Bound");
  shot("login-bound");
  click("Account.Bound/Back");
  play("type Account.Login/Account riderTwo");
  play("type Account.Login/Password secret2");
  click("Account.Login/Back");
  CHECK(cover->inputsLogin[0]->text == "riderOne");  // a login that was only typed isn't kept
  CHECK(cover->inputsLogin[1]->text == "secret1");
  click("Cover/Health");
  shot("login-health");
  click("obj_child/Close");
  click("Cover/About");
  shot("login-about");
  click("notePanel/Close");
  click("Account.Select/Guest");
  REQUIRE(soon([] { return stands("Account.Servers"); }));
  click("Account.Servers/tbView/0");
  shot("login-start");
}

}  // namespace
