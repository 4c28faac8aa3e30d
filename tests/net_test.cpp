/*
 * Tests how the client's requests, replies and pushes behave over good and bad connections. A
 * scripted link stands in for the network, and a string collects what the player would see. A case
 * queues events on the link, steps the game loop in quarter seconds, and then compares two
 * transcripts: the names of the requests that left and the text that was shown. Reading a
 * transcript empties it, so a check covers what happened since the last reading. The loop, the
 * socket classes and the user interface's hooks are global, so the fixture Line sets them up and
 * clears them again around a case. The last case uses a real TCP connection on the local machine.
 */
#include <doctest/doctest.h>

#include <functional>

#include "assets/refusals.h"
#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/draw/window.h"
#include "engine/interface/screen.h"
#include "engine/io/device.h"
#include "engine/io/tcp.h"
#include "engine/scene/loop.h"
#include "framework/DataPort.h"
#include "framework/GlobalData.h"
#include "net/SocketController.h"
#include "net/codec.h"
#include "net/refusal.h"
#include "net/signature.h"
#include "services/GameVO.h"
#include "services/PushMessage.h"
#include "services/Singleton.h"
#include "services/TimerGlobal.h"
#include "tests/inTime.h"
#include "tests/kept.h"
#include "tests/standin.h"

namespace {
// A connection that the test can cut, slow down and double. The test also sets the answers.
struct TestLink : Link {
  // connect() leads only to `opening`; `open` is reached when news() hands over the opened event.
  enum { idle, opening, open } state = idle;
  // `reachable` is read when connect() is called, so changing it doesn't affect a try under way.
  // `drops` lets a connection open and lose it in the same moment. `silent` still notes requests
  // but answers none. `dead` makes ended() true while connected() stays true; connect() clears it.
  bool reachable = true, drops = false, silent = false, doubled = false, dead = false;
  // `delay` is the seconds between a request and its reply; `flushed` keeps the last wait that
  // flush() was given.
  double delay = 0, flushed = 0;
  int connects = 0;
  std::string place;
  std::vector<Request> requests;
  std::function<Json(const Request&)> answer = [](const Request&) { return Json::members({}); };
  // Pairs of due time and event, in the order of adding, not of time. They outlast the connection:
  // a reply queued before cut() or close() still arrives, so the client itself has to ignore it.
  std::vector<std::pair<double, LinkNews>> coming;

  void add(LinkNews event, double after = 0) { coming.emplace_back(loop.realTime + after, std::move(event)); }
  void say(const Json& message) { add({LinkNews::message, message}); }
  // The reply carries the request's own `sig` as its SIG, by which the client finds the call that
  // it belongs to.
  void reply(const Request& request, const Json& content) {
    add({LinkNews::message, {{"0", 8}, {"1", content}, {"SIG", request.parameters["sig"]}}}, delay);
  }
  // Ends the connection from outside. The state changes at once, but the client learns of it from
  // the next news(). The event's last field is false here, and true where the client closes or
  // replaces the connection itself.
  void cut() {
    if (state == open) add({LinkNews::closed, {}, false});
    state = idle;
  }

  // A call during a try is ignored, so whoever wants another server must close() first. An open
  // connection is replaced, and its closed event is queued ahead of the new one's outcome.
  // `connects` counts failed tries too.
  void connect(const std::string& host, int port) override {
    if (state == opening) return;
    if (state == open) add({LinkNews::closed, {}, true});
    ++connects;
    dead = false;
    place = host + ":" + text(port);
    state = opening;
    // The outcome is settled now and arrives a second later, which is four steps of pass().
    add({reachable ? LinkNews::opened : LinkNews::failed, {}}, 1);
  }
  bool connecting() const override { return state == opening; }
  bool connected() const override { return state == open; }
  bool ended() const override { return dead || state == idle; }
  // Plays the server: unpacks the bytes with the client's keys, notes the requests and queues the
  // answers. The FrameReader is new for each call, so the bytes must hold whole frames.
  bool send(std::string bytes) override {
    if (state != open) return false;
    std::vector<Json> messages;
    FrameReader().read(bytes, messages);
    for (const Json& message : messages) {
      requests.push_back(requestFrom(message, {GlobalData::I()->token, GlobalData::I()->publicKey}));
      // The request has been noted by now, so names() also lists the ones that get no reply.
      if (silent || requests.back().parameters.has("no_callback")) continue;
      reply(requests.back(), answer(requests.back()));
      if (doubled) reply(requests.back(), answer(requests.back()));
    }
    return true;
  }
  void flush(double seconds) override { flushed = seconds; }
  void close() override {
    if (state == open) add({LinkNews::closed, {}, true});
    // Takes back the outcome of the try that is given up; otherwise a later news() would still
    // report it and change the state. Messages stay in the queue.
    if (state == opening) std::erase_if(coming, [](const auto& event) { return event.second.kind != LinkNews::message; });
    state = idle;
  }
  // Hands over the events that are due and removes them; the others wait. The state changes here,
  // together with the news, so connected() can't be true before the client could have read of the
  // opening.
  std::vector<LinkNews> news() override {
    std::vector<LinkNews> due;
    std::erase_if(coming, [&](auto& event) {
      if (event.first > loop.realTime) return false;
      if (event.second.kind == LinkNews::opened) state = drops ? idle : open;
      if (event.second.kind == LinkNews::failed) state = idle;
      due.push_back(event.second);
      return true;
    });
    return due;
  }
  // Empties the list, so a second call gives just the requests sent in between. Each name is
  // followed by a space, the last one too.
  std::string names() {
    std::string all;
    for (const Request& request : std::exchange(requests, {})) all += request.name + " ";
    return all;
  }
};

std::string shown;  // what the player saw
std::string seen() { return std::exchange(shown, {}); }

// Stand-ins for the ports of features. They note what reaches them.
struct Pedlars : Port {
  void LoadBaseTD(const Json& tabs) {
    // Lets a case check that a port's failure doesn't keep the reply's other keys from their
    // ports.
    if (tabs["bad"] == 1) throw std::runtime_error("bad tabs");
    shown += "tabs:" + tabs.dump() + " ";
  }
};
struct Heralds : Port {
  void ClearWorldData() { shown += "clear "; }
  void Received(const std::string& channel, const Json& message) { shown += channel + ":" + message["text"].text() + " "; }
};
struct Fairs : Port {
  // Filled from the reply's key of the same name; the text "77" must arrive as the number 77.
  int sevenActEndTime = 0;
};
struct Tithes : Port {
  void LoadInit(const Json& init) { shown += "init:" + init.text() + " "; }
  // Would show up in the transcript if a reply that holds `init` were also passed on here.
  void LoadData(const Json&) { shown += "never "; }
};
}  // namespace
DESCRIBE("test.Pedlars", Pedlars, void, LoadBaseTD);
DESCRIBE("test.Heralds", Heralds, void, ClearWorldData, Received);
DESCRIBE("test.Fairs", Fairs, void, sevenActEndTime);
DESCRIBE("test.Tithes", Tithes, void, LoadInit, LoadData);

// The fixture: puts a TestLink under SocketServer and turns the hooks that would open dialogs into
// entries in `shown`. The constructor doesn't connect; a case calls connect() when it wants a
// connection.
struct Line {
  const StandIn<Pedlars> pedlars{"Port_Exchange"};
  const StandIn<Heralds> heralds{"Port_chat"};
  const StandIn<Fairs> fairs{"Port_Seven"};
  const StandIn<Tithes> tithes{"PortFirstChargeAward"};
  // Built before the constructor's body assigns these hooks, so it meets them with their former
  // values. A hook that the constructor replaces belongs in this list.
  const Kept kept{showDialog, showTip, showSystemError, mustRestart, returnToRealms, askRetry, showLoading, hideLoading, sendErrorReport};
  // SocketServer owns the link once Use() has been called. This pointer is just for the tests and
  // mustn't be used after another link is put in place.
  TestLink* link = new TestLink;
  Line() {
    loop.clear();
    SocketServer::Use(std::unique_ptr<Link>(link));
    SocketServer::Reset();
    showDialog = [](const std::string& text) { shown += "dialog:" + text + " "; };
    showTip = [](const std::string& text) { shown += "tip:" + text + " "; };
    showSystemError = [](const std::string& text) { shown += "system:" + text + " "; };
    mustRestart = [] { shown += "restart "; };
    // Notes the call and returns false. The transcripts then go on with "retry": the player is
    // asked instead.
    returnToRealms = [] { return shown += "gone ", false; };
    askRetry = [](const std::string&, const std::string&) { shown += "retry "; };
    showLoading = [](float) { shown += "loading "; };
    hideLoading = [] { shown += "hidden "; };
    sendErrorReport = [](const std::string&, const std::string&) { shown += "report "; };
    GameVO::isGaming = true;
    GameVO::IP = "zone";
    GameVO::Port = 7006;
    takeErrors();
  }
  // The link is still in place while Reset() runs, and seen() comes after it, so that nothing the
  // reset shows leaks into the next case.
  ~Line() {
    SocketServer::Reset();
    seen();
    SocketServer::Use(nullptr);
    takeErrors();
  }
  // Opening takes one second, so 1.5 is enough. seen() then discards the signs of this first
  // connection, and a case starts with an empty transcript.
  void connect() {
    SocketController::connectGame({});
    pass(1.5);
    seen();
  }
  // Rounds up to whole quarters: 1.5 gives six steps, and 0.1 would still give one. A quarter can
  // be added without rounding errors, so the number of steps is exact.
  void pass(double seconds) {
    for (double t = 0; t < seconds; t += 0.25) loop.step(0.25);
  }
  // Makes a request that the player waits for: the final `true` brings the loading signs, which
  // are absent where api() gets false. The name is copied into the callback, as that runs in a
  // later frame.
  void ask(const char* name, Json parameters = {}) {
    api(name, parameters, {forever(), [name = std::string(name)](const Json&) { shown += name + "! "; }}, true);
  }
};

TEST_CASE_FIXTURE(Line, "a request is sent signed, and its reply reaches the caller") {
  connect();
  CHECK(link->place == "zone:7006");
  UserVO::uid = 42;
  const Json mine{{"id", "7"}};
  // The name given twice must be sent once, in the order of first mention.
  SocketController::AddGetDbData({"base_item", "base_pet", "base_item"});
  link->answer = [](const Request& request) { return Json{{"got", request.parameters["id"]}}; };
  api(forever(), "Mail.GetPrize", mine, [](const Json& reply) { shown += reply["got"].text() + " "; });
  api(forever(), "Mail.MyMails", {}, [] { shown += "mails "; });
  pass(0.25);
  REQUIRE(link->requests.size() == 1);  // one is sent in each frame
  const Json sent = link->requests[0].parameters;
  // The uid travels as a string, and Json still finds it equal to the number 42.
  CHECK(sent["uid"].kind() == Json::string);
  CHECK(sent["uid"] == 42);
  CHECK(sent["clientVersion"] == device().version());
  CHECK(sent["getDbs"] == "base_item,base_pet");
  CHECK(sent["signP"] == signP(sent, GlobalData::I()->k4signP));
  CHECK(sent["sig"].text().starts_with("t_6"));
  // The fields that are added for sending mustn't end up in the caller's own object.
  CHECK(mine.size() == 1);
  pass(0.5);
  CHECK(link->names() == "Mail.GetPrize Mail.MyMails ");
  CHECK(seen() == "loading hidden 7 loading hidden mails ");
}

TEST_CASE_FIXTURE(Line, "requests survive a silent, slow or vanished server") {
  // A mark for the rows where the exact number of tries doesn't matter; the check below then asks
  // for more than three.
  constexpr int several = 0;
  struct Case {
    const char* name;
    std::function<void(Line&)> happens;
    std::string sent, seen;
    // Includes the connection made by connect() before the row begins, so 1 means that it was
    // kept.
    int connects;  // the number of connections, or `several`
  };
  const Case cases[] = {
      {"a reply just before the time-out",
       [](Line& line) {
         // This reply comes in time, while the 13 seconds of the next row bring a second sending.
         // The time-out lies between the two.
         line.link->delay = 11.5;
         line.ask("A.a");
         line.pass(14);
       },
       "A.a ", "loading hidden A.a! ", 1},
      {"a slow reply: the request is sent twice, and counts once",
       [](Line& line) {
         // The first reply comes after the request was sent again. The 30 seconds also cover the
         // second reply, so a callback that ran twice would show.
         line.link->delay = 13;
         line.ask("A.a");
         line.pass(30);
       },
       "A.a A.a ", "loading hidden loading hidden A.a! ", 1},
      {"a doubled reply counts once",
       [](Line& line) {
         // The answer has a tip as well, to show that the second reply is dropped as a whole and
         // not just kept from the callback.
         line.link->doubled = true;
         line.link->answer = [](const Request&) { return Json{{"tipC", "a"}}; };
         line.ask("A.a");
         line.pass(1);
       },
       "A.a ", "loading hidden tip:a A.a! ", 1},
      {"no reply: the request is sent again, then over a new connection, then the player is asked",
       [](Line& line) {
         // Two sendings on the first connection and two on the second make four, but there are
         // five pairs of signs: the wait for the new connection shows its own.
         line.link->silent = true;
         line.ask("A.a");
         line.pass(60);
       },
       "A.a A.a A.a A.a ", "loading hidden loading hidden loading hidden loading hidden loading hidden retry ", 2},
      {"a server that sends pushes but no replies counts as silent",
       [](Line& line) {
         line.link->silent = true;
         line.ask("A.a");
         for (int i = 0; i < 12; ++i) {
           // Something arrives every 5 seconds, well within the time-out. If pushes, or a message
           // with the call's SIG but no content, counted as a sign of life, the request wouldn't
           // be sent again. The result must equal the row above.
           line.link->say({{"0", 8}, {"1", {{"d", "x"}}}, {"SIG", "SR"}});
           line.link->say({{"0", 8}, {"SIG", SocketServer::lastCall()}});
           line.pass(5);
         }
       },
       "A.a A.a A.a A.a ", "loading hidden loading hidden loading hidden loading hidden loading hidden retry ", 2},
      {"each new connection is dropped: the player is asked, and the question stays",
       [](Line& line) {
         // The client is told of an opening, but can't send anything, so no request is noted. No
         // "hidden" follows "retry": further tries mustn't take the question away.
         line.link->drops = true;
         line.link->cut();
         line.ask("A.a");
         line.pass(60);
       },
       "", "loading hidden loading hidden loading hidden loading hidden gone retry ", several},
      {"the server answers again on the new connection",
       [](Line& line) {
         line.link->silent = true;
         line.ask("A.a");
         // Two time-outs of about 12 seconds bring the client to the point of replacing the
         // connection. The server speaks again before the new one opens, so the third sending is
         // answered.
         line.pass(24);
         line.link->silent = false;
         line.pass(5);
       },
       "A.a A.a A.a ", "loading hidden loading hidden loading hidden loading hidden A.a! ", 2},
      {"the same after an interruption that the player didn't notice",
       [](Line& line) {
         // This interruption ends before any request is made. The silence that follows must run
         // exactly as in the row above, so the earlier tries mustn't count against it.
         line.link->reachable = false;
         line.link->cut();
         line.pass(3);
         line.link->reachable = true;
         line.pass(10);
         line.ask("X.x");
         line.pass(1);
         line.link->silent = true;
         line.ask("A.a");
         line.pass(24);
         line.link->silent = false;
         line.pass(5);
       },
       "X.x A.a A.a A.a ", "loading hidden X.x! loading hidden loading hidden loading hidden loading hidden A.a! ", several},
      {"silent a second time: the player is asked before another connection is tried",
       [](Line& line) {
         // The first silence uses up the replacement, and the reply to A.a doesn't grant another.
         // So B.b is sent twice on the same connection, and then the player is asked; the count
         // stays at 2.
         line.link->silent = true;
         line.ask("A.a");
         line.pass(24);
         line.link->silent = false;
         line.pass(5);
         line.link->silent = true;
         line.ask("B.b");
         line.pass(30);
       },
       "A.a A.a A.a B.b B.b ", "loading hidden loading hidden loading hidden loading hidden A.a! loading hidden loading hidden retry ", 2},
      {"a request is made while one of the rare tries after a long interruption fails",
       [](Line& line) {
         line.link->reachable = false;
         line.link->cut();
         // After 90 seconds the tries are far apart, so the loop steps on until one begins. A.a is
         // then asked for in the middle of it, and the try still fails. The reply must come within
         // the next 10 seconds: a waiting request mustn't be left to the rare tries.
         line.pass(90);
         while (!line.link->connecting()) line.pass(.25);
         line.ask("A.a");
         line.pass(1);
         line.link->reachable = true;
         line.pass(10);
       },
       "A.a ", "loading loading hidden A.a! ", several},
      {"the connection is cut again and again: each time the next request brings another",
       [](Line& line) {
         // One first connection and three replacements make 4. The first pair of signs is for the
         // wait for the connection, the second for the request.
         for (const char* name : {"A.a", "B.b", "C.c"}) {
           line.link->cut();
           line.ask(name);
           line.pass(4);
         }
       },
       "A.a B.b C.c ", "loading hidden loading hidden A.a! loading hidden loading hidden B.b! loading hidden loading hidden C.c! ", 4},
      {"the player waits for nothing: the connection is replaced without a sign",
       [](Line& line) {
         // The second cut happens with no request waiting, and the connection must still be
         // replaced: 1 + 2 = 3.
         line.link->cut();
         api("A.a", {}, {forever(), [](const Json&) {}}, false);
         line.pass(4);
         line.link->cut();
         line.pass(4);
       },
       "A.a ", "", 3},
      {"the connection died unnoticed, as the device changed its network twice",
       [](Line& line) {
         for (const char* name : {"A.a", "B.b"}) {
           // No closed event comes and connected() stays true, so only ended() gives the loss
           // away. connect() clears the flag, hence it is set anew for each name.
           line.link->dead = true;
           line.ask(name);
           line.pass(4);
         }
       },
       "A.a B.b ", "loading hidden loading hidden A.a! loading hidden loading hidden B.b! ", 3},
      {"no server for long: the player is asked, and then the connection returns by itself",
       [](Line& line) {
         // Nobody calls ReConnectE() here: once the server is reachable, the waiting request has
         // to go out after the question without the player's help.
         line.link->cut();
         line.link->reachable = false;
         line.ask("A.a");
         line.pass(20);
         line.link->reachable = true;
         line.pass(10);
       },
       "A.a ", "loading hidden gone retry loading hidden A.a! ", several},
      {"two requests wait, and the player presses before the next try",
       [](Line& line) {
         // ReConnectE() takes the part of the player's press. In the expected text A.a's callback
         // comes before "hidden", because B.b is still waiting: the sign goes away with the last
         // wait.
         line.link->cut();
         line.link->reachable = false;
         line.ask("A.a");
         line.ask("B.b");
         line.pass(40);
         line.link->reachable = true;
         SocketServer::ReConnectE();
         line.pass(3);
       },
       "A.a B.b ", "loading loading hidden gone retry loading hidden loading loading A.a! hidden B.b! ", several},
      {"a request that the player isn't waiting for is repeated without a sign",
       [](Line& line) {
         // With a time-out of about 12 seconds, 40 seconds hold four sendings. Unlike a request
         // that the player waits for, this one neither replaces the connection nor leads to a
         // question.
         line.link->silent = true;
         api("A.a", {}, {forever(), [](const Json&) {}}, false);
         line.pass(40);
       },
       "A.a A.a A.a A.a ", "", 1},
      {"a request while the game is paused",
       [](Line& line) {
         // Game time almost stands still, yet the request is sent again within 13 seconds: the
         // time-out must follow real time. The scale is put back because the next rows share the
         // loop.
         loop.scale = 0.00001;
         line.link->silent = true;
         line.ask("A.a");
         line.pass(13);
         loop.scale = 1;
       },
       "A.a A.a ", "loading hidden loading ", 1},
      {"a long load isn't a silent server",
       [](Line& line) {
         // The reply is already due when one single step of 20 seconds, longer than the time-out,
         // takes place. It must be read before the wait is judged, or A.a would be sent twice.
         line.ask("A.a");
         line.pass(0.25);
         loop.step(20);
       },
       "A.a ", "loading hidden A.a! ", 1},
  };
  for (const Case& each : cases) {
    INFO(each.name);
    // Each row gets its own fixture inside the outer one. Its link takes the place of the outer
    // link, so use `line.link` here, not `link`. The checks must come before `line` ends, as its
    // destructor empties the transcript.
    Line line;
    line.connect();
    each.happens(line);
    CHECK(line.link->names() == each.sent);
    CHECK(seen() == each.seen);
    CHECK((each.connects == several ? line.link->connects > 3 : line.link->connects == each.connects));
  }
}

TEST_CASE_FIXTURE(Line, "the game tries less and less often to reach a server that is down") {
  connect();
  link->reachable = false;
  link->cut();
  pass(600);
  // In 600 seconds, these bounds allow an average gap between about 13 and 60 seconds.
  CHECK(link->connects > 10);
  CHECK(link->connects < 45);
}

TEST_CASE_FIXTURE(Line, "no reply for the old account arrives after a logout") {
  connect();
  link->delay = 1;
  // Old.one leaves at once and its reply is still on the way; Old.two hasn't left yet. Both kinds
  // must be dropped. doctest runs this part again for each SUBCASE.
  ask("Old.one");
  pass(0.5);
  ask("Old.two");
  // The link still delivers the reply to Old.one, as its queue isn't emptied. The client has to
  // recognise that nobody waits for it.
  SUBCASE("the connection stays if only the account changes") {
    SocketServer::DropCalls();
    CHECK(link->connected());
    ask("New.one");
    pass(4);
    CHECK(link->names() == "Old.one New.one ");
    CHECK(seen() == "loading hidden loading hidden New.one! ");
  }
  SUBCASE("the connection is closed at re-entry") {
    SocketController::isUpdateBlock = true;
    DataPort::Reset();
    CHECK_FALSE(link->connected());
    CHECK_FALSE(SocketController::isUpdateBlock);
    CHECK(GameVO::status == GameStatus::OutWorld);
    pass(30);
    CHECK(seen() == "loading hidden ");
  }
}

TEST_CASE_FIXTURE(Line, "the game reaches another server even while the connection to the last one is being replaced") {
  GameVO::isGaming = false;
  SocketController::connectWorld({});
  pass(2);
  link->cut();
  pass(0.5);
  // Makes sure that the next call meets a try under way. TestLink ignores connect() in that state,
  // so `place` changes only if the client closes the old try first.
  REQUIRE(link->connecting());
  GameVO::isGaming = true;
  SocketController::connectGame({forever(), [] { shown += "entered "; }});
  pass(2);
  CHECK(link->place == "zone:7006");
  CHECK(seen().ends_with("entered "));
}

TEST_CASE_FIXTURE(Line, "requests don't pile up while new connections keep dropping") {
  connect();
  // Makes a request at each new connection. More than five connections come and go before one
  // holds, but no more than two requests may be left to send then.
  SocketServer::handlers("local_connect").add(forever(), [] { api("What.isNew", {}, {forever(), [](const Json&) {}}, false); });
  link->drops = true;
  link->cut();
  pass(60);
  REQUIRE(link->connects > 5);
  link->drops = false;
  pass(35);
  SocketServer::RemoveAll("local_connect");
  CHECK(link->names() == "What.isNew What.isNew ");
}

TEST_CASE_FIXTURE(Line, "pages learn of a new connection, though the last one was silent and its request was dropped") {
  connect();
  int times = 0;
  // Added after connect(), so the first connection isn't counted. The callback refers to a local
  // variable and is tied to no page, so RemoveAll() must take it away before the case ends.
  SocketServer::handlers("local_connect").add(forever(), [&] { ++times; });
  link->silent = true;
  link->cut();
  ask("A.a");
  pass(4);
  CHECK(times == 1);
  SocketServer::Drop("A.a");
  link->cut();
  pass(4);
  SocketServer::RemoveAll("local_connect");
  CHECK(times == 2);
}

TEST_CASE_FIXTURE(Line, "requests that must leave before the game sleeps are sent at once") {
  connect();
  ask("A.a");
  ask("B.b");
  // No frame passes before the check: the last argument sends the whole queue within this call,
  // older requests first, instead of one in each frame.
  tellServer("OnApp.onAppPause", {{"nowApi", 1}}, {}, true);
  CHECK(link->names() == "A.a B.b OnApp.onAppPause ");
  CHECK(link->flushed == 0.5);
}

TEST_CASE_FIXTURE(Line, "a game that wakes up without a connection gets another one, and the player is never asked") {
  Singleton::Instance();
  connect();
  // Each round must look the same: one report before the sleep and one after waking, on a new
  // connection. The extra pause of the second round adds nothing.
  for (int times = 0; times < 3; ++times) {
    loop.pause(true);
    link->cut();
    if (times == 1) loop.pause(true);  // without a connection, this pause can't be reported
    loop.pause(false);
    pass(2);
    CHECK(link->names() == "OnApp.onAppPause OnApp.onAppPause ");
    CHECK(seen() == "loading hidden ");
  }
  link->cut();
  ask("A.a");
  pass(4);  // the lost connections above haven't changed the waiting times
  CHECK(link->names() == "A.a ");
  CHECK(seen() == "loading hidden loading hidden A.a! ");
}

TEST_CASE_FIXTURE(Line, "pushes reach their listeners and set the server's time") {
  connect();
  SocketServer::handlers("SE").add(forever(), [](const Json& content) { shown += content["who"].text() + " "; });
  // This message reaches the listener without a "0" field. The next has 9 there, the third has no
  // content and the last is null; none of these may show anything or disturb the rest.
  link->say({{"SIG", "SE"}, {"1", {{"who", "Ysolde"}, {"serverTime", 5000}}}});
  link->say({{"0", 9}, {"SIG", "SE"}, {"1", {{"who", "nobody"}}}});
  link->say({{"SIG", "SE"}});
  link->say(nullptr);
  pass(0.25);
  SocketServer::RemoveAll("SE");
  CHECK(seen() == "Ysolde ");
  CHECK(TimerGlobal::SEVER_TIME() == 5000);
  for (const char* sig : {"SG", "SR"}) {  // SR comes with every step in the town, so its faults aren't reported
    SocketServer::handlers(sig).add(forever(), [](const Json&) { throw std::runtime_error("oops"); });
    link->say({{"SIG", sig}, {"1", {{"who", "Ysolde"}}}});
    pass(0.25);
    SocketServer::RemoveAll(sig);
  }
  CHECK(seen() == "report ");
  // The reply takes 4.5 seconds. Half of that in whole seconds is 2, which is added to the
  // server's 9000 to give 9002.
  link->delay = 4.5;
  link->answer = [](const Request&) { return Json{{"serverTime", 9000}}; };
  ask("A.a");
  pass(6);
  CHECK(GameVO::LAST_NETWORK_LATENCY == 2);
  CHECK(GameVO::TIME_SERVER_TIMESTAMP == 9002);
}

TEST_CASE_FIXTURE(Line, "the server's messages are shown, and decide which callback runs") {
  struct Case {
    Json reply;
    const char* seen;
  };
  // An error field beats the others: `err` replaces the dialog's text, and `err1` the tip. A
  // dialog or `tipC` alone still counts as success, unless `apiFalseCB` is there too. An empty
  // dialog isn't shown, and `otherTables` fails with an empty error.
  const Case cases[] = {
      {Json::members({}), "yes "},
      {{{"err", "full"}, {"dialog", "x"}}, "dialog:full no:full "},
      {{{"dialog", "hello"}}, "dialog:hello yes "},
      {{{"dialog", ""}}, "yes "},
      {{{"tipC", "a"}, {"user_tip", 7}}, "tip:a tip:7 no:7 "},
      {{{"err1", "b"}, {"tipC", "a"}}, "tip:b no:b "},
      {{{"syserr", "c"}}, "system:c no:c "},
      {{{"otherTables", 1}}, "restart no: "},
      {{{"apiFalseCB", 1}, {"dialog", "d"}}, "dialog:d no:d "},
  };
  for (const Case& each : cases) {
    connect();
    link->answer = [&](const Request&) { return each.reply; };
    api("A.a", {}, {forever(), [](const Json&) { shown += "yes "; }},
        {forever(), [](const Json&, const std::string& error) { shown += "no:" + error + " "; }}, false);
    pass(0.5);
    CHECK(seen() == each.seen);
  }
}

TEST_CASE_FIXTURE(Line, "a device drops the player's reminders after a login elsewhere") {
  const Ref<Port> reminders = DataPort::New("PushMessage");
  port<PushMessage>()->LoadPushMessage(Json::parse(R"([[1, 2, 60, "Your caravan", "has arrived"]])"));
  connect();
  // A `syserr` is the answer that must empty the list of reminders, whatever request it belongs
  // to.
  link->answer = [](const Request&) { return Json{{"syserr", "elsewhere"}}; };
  ask("A.a");
  pass(0.5);
  CHECK(port<PushMessage>()->listPushMessageBack.empty());
  reminders->Destroy();
}

TEST_CASE_FIXTURE(Line, "an Asking applies to all requests made in its scope, and to none later") {
  const Kept before{beforeAsked};
  // A static needs no capture in the hook. The hook starts the text afresh at each request, so
  // nothing remains from the one before.
  static std::string how;
  beforeAsked = [](Asked& asked) {
    how = asked.page ? "page " : "";
    if (asked.unseen) how += "unseen ";
    if (asked.insists) how += "insists ";
    if (asked.orElse) how += "orElse ";
  };
  const auto asks = [] {
    api("A.a", {}, {forever(), [](const Json&) {}}, false);
    return how;
  };
  const Ref<SceneObject> page = create("page");
  {
    // An Asking works from its declaration to the end of its block. Inner ones add to outer ones:
    // `late` sets just `unseen`, and the page of `own` still applies.
    const Asking own{.page = page.get()};
    CHECK(asks() == "page ");
    {
      const Asking late{.unseen = true};
      CHECK(asks() == "page unseen ");
      const Asking paid{.insists = true};
      const OrElse refused{page.get(), [] {}};
      CHECK(asks() == "page unseen insists orElse ");
    }
    {
      // An empty Watch is a value of its own here: it hides the outer page instead of inheriting
      // it, until the block ends.
      const Asking pressed{.page = Watch()};
      CHECK(asks() == "");
    }
    CHECK(asks() == "page ");
  }
  CHECK(asks() == "");
}

TEST_CASE_FIXTURE(Line, "each key of a reply reaches its port in the protocol's order, and a bad key stops no other") {
  for (const char* name : {"Port_Exchange", "Port_chat", "Port_Seven"}) DataPort::New(name);
  connect();
  SocketController::SetHandler("superSport", {forever(), [](const Json& value) { shown += "handler:" + value.text() + " "; }});
  // The keys are deliberately in another order than the expected calls: `worldchat` stands first
  // but is handled last. Its entries are strings that hold JSON themselves and must be parsed once
  // more.
  link->answer = [](const Request&) {
    return Json::parse(
        R"({"worldchat": ["{\"text\":\"hi\"}", "{\"text\":\"ho\"}"], "user_maze": {}, "sevenActEndTime": "77", "rechargeFirst": {"init": "3"},
                          "shop_mall": {"tabs": [1]}, "superSport": 5, "serverTime": 4000, "dayZero": 3000, "sessionkey": "secret"})");
  };
  ask("A.a");
  pass(0.5);
  CHECK(seen() == "loading hidden handler:5 tabs:[1] init:3 clear worldChat:hi worldChat:ho A.a! ");
  CHECK(port<Fairs>()->sevenActEndTime == 77);
  CHECK(Singleton::curServerTime() == 4000);
  CHECK(Singleton::dayZero() == 3000);

  // Three keys fail here: the handler and the port throw, and the chat entry isn't valid JSON.
  // `sevenActEndTime` must still arrive and the caller's callback still run, with a single report
  // for all three. The errors are listed in the order of handling.
  link->answer = [](const Request&) {
    return Json::parse(R"({"shop_mall": {"tabs": {"bad": 1}}, "sevenActEndTime": 78, "worldchat": ["{"], "superSport": 6})");
  };
  SocketController::SetHandler("superSport", {forever(), [](const Json&) { throw std::runtime_error("oops"); }});
  takeErrors();
  ask("A.a");
  pass(0.5);
  SocketController::RemoveHandler("superSport");
  CHECK(seen() == "loading hidden clear A.a! report ");
  CHECK(port<Fairs>()->sevenActEndTime == 78);
  const std::vector<std::string> errors = takeErrors();
  REQUIRE(errors.size() == 3);
  CHECK(errors[0] == "superSport: oops");
  CHECK(errors[1] == "shop_mall: bad tabs");
  CHECK(errors[2].starts_with("worldchat: "));
}

TEST_CASE_FIXTURE(Line, "the login's reply can wait for the download") {
  DataPort::New("Port_Seven");
  connect();
  // While this is set, the callback runs but the ports get nothing. updateData() later delivers
  // what was held back, which turns the 0 into 5.
  SocketController::isUpdateBlock = true;
  link->answer = [](const Request&) { return Json{{"sevenActEndTime", 5}}; };
  ask("Main.test");
  pass(0.5);
  CHECK(seen() == "loading hidden Main.test! ");
  CHECK(port<Fairs>()->sevenActEndTime == 0);
  CHECK(SocketController::before(SocketController::updateData).success);
  CHECK(port<Fairs>()->sevenActEndTime == 5);
}

TEST_CASE("session keys stay out of logs and reports") {
  // Keys are found inside arrays and nested objects too, and a number is replaced just as a string
  // is.
  CHECK(masked(Json::parse(R"({"a": [{"sessionkey": "x", "b": 1}], "dsessionkey": 5})")).dump() ==
        R"({"a":[{"sessionkey":"***","b":1}],"dsessionkey":"***"})");
}

TEST_CASE_FIXTURE(Line, "requests survive a real connection whose server breaks off or sends a wrong length") {
  SocketServer::Use(nullptr);
  // The TestLink has been given up by the line above, so the pointer mustn't be used any more.
  link = nullptr;
  TcpServer server;
  GameVO::IP = "127.0.0.1";
  GameVO::Port = server.port();
  std::unique_ptr<TcpLink> line;
  FrameReader reader;
  std::vector<Json> messages;
  // Runs client and server in turn on one thread until `done` holds. A new connection gets a new
  // reader, so half a frame from the old one can't spoil it. `messages` is kept, so its size
  // counts over all connections.
  const auto until = [&](const std::function<bool()>& done) {
    return inTime([&] {
      loop.step(0.001);
      if (std::unique_ptr<TcpLink> next = server.accept()) {
        line = std::move(next);
        reader = FrameReader();
      }
      while (std::optional<TcpNews> event = line ? line->next() : std::nullopt)
        if (event->kind == TcpNews::bytes) reader.read(event->text, messages);
      return done();
    });
  };
  SocketController::connectGame({});
  ask("A.a");
  REQUIRE(until([&] { return messages.size() == 1; }));
  const Scrambling scrambling{GlobalData::I()->token, GlobalData::I()->publicKey};
  // Built from the first message but also sent after the third, so a request must keep its `sig`
  // when it is repeated.
  const std::string reply =
      framed(Json{{"0", 8}, {"1", Json::members({})}, {"SIG", requestFrom(messages[0], scrambling).parameters["sig"]}}.dump());
  // Breaks off in the middle of the frame. The client must forget these 20 bytes, or they would be
  // joined to the next connection's data.
  line->send(reply.substr(0, 20));
  line->close();
  REQUIRE(until([] { return !SocketServer::connected(); }));
  SocketServer::ReConnectE();
  REQUIRE(until([&] { return messages.size() == 2; }));
  // The length 8 has to be given, as the string would otherwise end at its first zero byte. The
  // third message must come without another ReConnectE(): the client gives up this connection by
  // itself.
  line->send(std::string("\0\0\0\x0a\x7f\xff\xff\xff", 8));  // announces two gigabytes
  REQUIRE(until([&] { return messages.size() == 3; }));
  seen();
  line->send(reply);
  CHECK(until([] { return shown.find("A.a!") != std::string::npos; }));

  Singleton::Instance();
  ask("B.b");
  REQUIRE(until([&] { return messages.size() == 4; }));
  // Keeps the old socket open, since closing it would tell the client of the loss. It has to
  // conclude from the long sleep alone that it needs a new connection, on which B.b is sent again.
  const std::unique_ptr<TcpLink> dead = std::move(line);  // the player closes the lid, and opens it in another network
  pretendSleep(36000);
  pump([](const InputEvent& event) { screen.input(event); });
  REQUIRE(until([&] { return messages.size() == 6; }));
  CHECK(requestFrom(messages[5], scrambling).name == "B.b");
}
