/*
 * Drives the offline lessons of NewBieNoServer against a small base_newbie table. A login goes
 * through SocketController::before, then ask() hands requests to OnApi, which returns true when
 * the request is dealt with locally and false when it is left to the server. Replies come from the
 * table's reJson and also change the user that user() reads. Progress outlives DataPort::Reset, so
 * the fixture removes its saved keys before each case, and a fresh UserPort plus login() stands
 * for a restart.
 */
#include <doctest/doctest.h>

#include "data/NewBieNoServer.h"
#include "data/database.h"
#include "data/player/UserPort.h"
#include "engine/core/log.h"
#include "engine/io/prefs.h"
#include "framework/DataPort.h"
#include "net/SocketController.h"
#include "services/GameVO.h"
#include "tests/kept.h"

struct FirstSteps {
  const Kept kept{NewBieNoServer::newBieUnusedInit};
  FirstSteps() {
    NewBieNoServer::newBieUnusedInit = -1;
    openConfiguration("");
    for (const char* statement :
         {"CREATE TABLE base_newbie (id INTEGER, step INTEGER, stepForLogin INTEGER, api TEXT, reJson TEXT)",
          R"(INSERT INTO base_newbie VALUES (1, 0, 0, 'Main.test', '{"user":{"uid":#uid#,"name":"#name#","lv":1,"teachID":0}}'),
                (2, 1, 0, 'Plot.update', '{"user":{"lv":2}}'), (3, 2, 2, 'Copy.fight', '{"user":{"lv":3},"equip":"#equip1#"}'),
                (4, 3, 2, 'Copy.getaward', '{"user":{"gold":7},"equip":"#equip1#,#equip2#"}'), (5, 4, 4, 'Teach.last', '{"user":{"teachID":10}}'))"})
      configuration().rows(statement);
    DataPort::Reset();
    DataPort::New("UserPort");
    UserVO::uid = 5001;
    prefs().remove("newbieID_5001");
    prefs().remove("newbieCareer_5001");
  }
  ~FirstSteps() {
    DataPort::Reset();
    openConfiguration("");
    takeErrors();
  }
  Ref<User> user() { return port<UserPort>()->GetUser(); }
  void login(int teachID) {
    SocketController::before({{"baseInit", Json{{"newBieUnused", 0}}},
                              {"user", {{"uid", 5001}, {"name", "Wat \"the\" Bold"}, {"lv", 9}, {"teachID", teachID}}}});
  }
  bool ask(const char* name, Json parameters = {}, bool wait = true) {
    // A marker for no reply: afterwards "none" means that the callback hasn't run, while "null"
    // means that it ran with a JSON null.
    answer = "none";
    return NewBieNoServer::OnApi(name, parameters, {forever(), [this](const Json& reply) { answer = reply.dump(); }}, wait);
  }
  std::string answer;
};

TEST_CASE_FIXTURE(FirstSteps, "a new player's first steps are answered without the server") {
  login(3);
  CHECK(user()->name == "Wat \"the\" Bold");
  CHECK(user()->lv == 1);
  CHECK(ask("OnApp.onAppHold", {}, false));
  CHECK(ask("Some.poller", {}, false));
  CHECK(answer == "none");
  CHECK(NewBieNoServer::newbieID() == 0);
  CHECK(ask("W.CL"));
  CHECK(answer == "null");
  CHECK(ask("Plot.update"));
  CHECK(user()->lv == 2);
  user()->lv = 5;
  CHECK(ask("Plot.update"));  // the request comes again: it gets the same reply, and nothing happens
  CHECK(answer == R"({"user":{"lv":2}})");
  CHECK(user()->lv == 5);
  CHECK(ask("Options.open"));  // not part of the lessons
  CHECK(answer == "null");
  CHECK(NewBieNoServer::newbieID() == 1);

  SUBCASE("skipped lessons give the same") {
    // Has to apply the steps left after step 1 in one go: gold 7 comes from step 3 and teachID 10
    // from step 4. The return keeps the checks below from running on finished lessons.
    CHECK(ask("Teach.skip"));
    CHECK(user()->gold == 7);
    CHECK(user()->teachID == 10);
    return;
  }
  CHECK(ask("Copy.getaward", {{"id", 3}}));  // the fight was skipped
  CHECK(user()->lv == 3);
  CHECK(user()->gold == 7);
  CHECK(answer == R"({"user":{"gold":7},"equip":"130101,130901"})");
  CHECK(NewBieNoServer::newbieID() == 3);

  SUBCASE("a returning player continues at the stepForLogin of the last step") {
    DataPort::Reset();
    DataPort::New("UserPort");
    login(3);
    // Step 3 was done and its stepForLogin is 2, so the player is back at step 2: lv 3 is there
    // again, but the gold of step 3 has to be earned once more.
    CHECK(NewBieNoServer::newbieID() == 2);
    CHECK(user()->gold == 0);
    CHECK(user()->lv == 3);
  }
  SUBCASE("the server answers after the tutorial") {
    CHECK(ask("Teach.last"));
    CHECK(user()->teachID == 10);
    CHECK_FALSE(ask("Mail.MyMails"));
    CHECK(UserVO::uid == 5001);
  }
}

TEST_CASE_FIXTURE(FirstSteps, "a player past the early steps plays online") {
  for (const int teachID : {9, 10}) {
    DataPort::Reset();
    DataPort::New("UserPort");
    login(teachID);
    // The login data says lv 9 and the reply of step 0 says lv 1, so lv 9 shows that no lesson
    // reply was applied.
    CHECK(user()->lv == 9);
    CHECK_FALSE(ask("Copy.fight"));
  }
}
