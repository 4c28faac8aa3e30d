// The tutorial's stored replies are recordings of the server's replies. RECORD=1 records them again; the next run packs and tests them.
#include <cstdlib>

#include "data/NewBieNoServer.h"
#include "data/heroes/PetPort.h"
#include "data/heroes/Port_Formation.h"
#include "data/player/UserPort.h"
#include "data/stages/Port_copyActivity.h"
#include "engine/io/files.h"
#include "engine/io/prefs.h"
#include "features/events/games/disc/Port_PlanBetting.h"
#include "features/events/games/treasurePorts.h"
#include "features/events/ports/Port_ActivityYY.h"
#include "features/shops/Port_Exchange.h"
#include "tests/guest.h"
#include "tests/stage.h"

namespace {

// Only the presence of the variable counts, so RECORD=0 records as well.
const bool isRecording = std::getenv("RECORD");

struct Lesson {
  const char *api, *ask;
  bool isResumed;  // true: after a restart the tutorial continues behind this request; false: it repeats the request
};
// The order is the order of play, and a request's place, counted from 1, is its step in the table.
// Changing, adding or moving an entry therefore calls for a new recording.
constexpr Lesson lessons[] = {
    {"Teach.getFirstPet", R"({"index":0})", true},
    {"Formation.towerFormation", R"({"type":1,"pidpos":"1001,1003,0,0,0,0,0,0","partpos":"0,0,0,0","turretpos":"0,0,0,0"})", true},
    {"Main.UpOldLv", "{}", true},
    {"Copy.goFight", R"({"cid":101})", false},
    {"Copy.endFight", R"({"cid":101,"win":1,"star":"1,1,1"})", true},
    {"Main.UpOldLv", "{}", true},
    {"TowerBuilding.open", "{}", false},
    {"TowerBuilding.lvup", "{}", true},
    {"Formation.towerFormation", R"({"type":1,"pidpos":"1001,1003,1004,0,0,0,0,0","partpos":"0,0,0,0","turretpos":"0,0,0,0"})", true},
    {"Copy.goFight", R"({"cid":102})", false},
    {"Copy.endFight", R"({"cid":102,"win":1,"star":"1,1,1"})", true},
    {"Main.UpOldLv", "{}", true},
    {"TowerBuilding.open", "{}", false},
    {"TowerBuilding.lvup", "{}", true},
    {"Formation.towerFormation", R"({"type":1,"pidpos":"1001,1003,1004,0,0,0,0,0","partpos":"1101,0,0,0","turretpos":"0,0,0,0"})", true},
    {"Teach.TeachNumAdd", "{}", false}};

// A new player. The lessons run on the server, or on the stored replies if `online` is false.
struct Pupil {
  // This member comes first because its initializer switches the mode before the stage and the
  // guest are built. A test that wants the stored replies passes its own value, which replaces the
  // initializer, so the assignment to true never runs.
  const bool online = NewBieNoServer::isServerMode = true;
  Stage stage{1280, 720, Painter::Target::none};  // opens the game's tables
  Guest guest{{.tutorial = true}};
  ~Pupil() { NewBieNoServer::isServerMode = false; }

  // Puts the answers to a fixed set of questions into one text, so that two players can be
  // compared with ==. Whatever isn't asked for here may differ unnoticed.
  std::string belongings() {
    std::string all;
    for (const char* what :
         {"only(user, \"teachID,lv,exp,gold,spar,action,adventureFormation\")", "tower_building.lv", "join(user_pet, \"pid\")",
          "join(user_item, \"num\")", "join(user_formation, \"part_pos\")", "join(user_copy, \"isPass\")"})
      all += guest.world.command("get " + std::string(what)) + "\n";
    return all;
  }
};

// The reply as the table keeps it, without what belongs to the day or to the player of the recording.
std::string stored(const Json& reply) {
  constexpr std::string_view leftOut[] = {"mailInfo",        "worldchat",         "dayZero",   "timezone",  "openServerTime", "serverTime",
                                          "sevenActEndTime", "sevenActAwardTime", "tipModule", "user_note", "NoticeActList",  "push",
                                          "pushType"};
  Json kept = Json::members({});
  for (const auto& [key, value] : reply.members())
    if (std::ranges::find(leftOut, key) == std::end(leftOut)) kept.set(key, value);
  // Puts marks in place of the recorded player's own values; storedReply sends the text through
  // ReplaceJson before it parses it. The keys are part of the search, so the same number under
  // another key stays as it is.
  std::string json = replaced(kept.dump(), "\"uid\":" + text(UserVO::uid), "\"uid\":#uid#");
  json = replaced(replaced(json, "\"name\":\"Aldwin\"", "\"name\":\"#name#\""), "\"roleId\":1001", "\"roleId\":#roleid#");
  // A field of the table is quoted and the quotes within it are doubled: {"a":1} becomes
  // "{""a"":1}". Without this the commas of the reply would split the row.
  return '"' + replaced(json, "\"", "\"\"") + '"';
}

// Without what differs from player to player: ids, the name, moments.
Json bare(const Json& value) {
  Json kept = value.isArray() ? Json::list() : Json::members({});
  // Works through lists and records at every depth. A plain value above 100000 is taken for a
  // moment and replaced by a word, so two replies recorded at different times compare equal;
  // 100000 itself is still compared.
  if (value.isArray())
    for (const Json& item : value.items()) kept.add(bare(item));
  else if (!value.isObject()) return as<double>(value, 0) > 1e5 ? Json("moment") : value;
  else
    for (const auto& [key, field] : value.members())
      if (key != "id" && key != "uid" && key != "name" && key != "roleId") kept.set(key, bare(field));
  return kept;
}

// Step 0 is the reply to Main.test, and step n is the reply to the nth entry of lessons.
Json storedReply(int step) {
  return Json::parse(NewBieNoServer::ReplaceJson(Table<Base_newbie>("base_newbie").first("step=" + text(step))->reJson));
}

}  // namespace

TEST_CASE("Teach.End gives what all lessons together would have given, and only once") {
  std::string taught;
  {
    // The inner block ends this pupil before the next one is built. The other way round, its
    // destructor would switch the server mode off under the new pupil.
    Pupil pupil;
    std::string table = "id,step,stepForLogin,api,reJson\n1,0,0,Main.test," + stored(pupil.guest.ask("Main.test", {{"name", ""}})) + "\n";
    int step = 0, resumed = 0;
    for (const Lesson& lesson : lessons) {
      ++step;
      // An entry that can't be resumed keeps the number of the last one that can. The fourth
      // entry, Copy.goFight, gets id 5, step 4 and stepForLogin 3, so a player who stops there
      // sends it again.
      if (lesson.isResumed) resumed = step;
      const Json reply = pupil.guest.ask(lesson.api, Json::parse(lesson.ask));
      table += format("{0},{1},{2},{3},", step + 1, step, resumed, lesson.api) + stored(reply) + "\n";
      // While recording, the stored replies are the ones about to be replaced, so they aren't
      // compared.
      if (!isRecording)
        CHECK_MESSAGE(bare(storedReply(step)["updateUser"]).dump() == bare(reply["updateUser"]).dump(), std::string(lesson.api));
    }
    // Writes the table only after every request has been answered, and leaves the test here.
    if (isRecording) return writeFile("content/tables/guides/base_newbie.csv", table);
    CHECK(pupil.guest.world.command("get user.teachID") == "10");
    taught = pupil.belongings();
  }
  Pupil pupil;
  // The second round must leave everything as the first did, so the prizes can't be collected
  // twice.
  for (int times = 0; times < 2; ++times) {
    pupil.guest.ask("Teach.End", {{"career", 1}});
    CHECK(pupil.belongings() == taught);
  }
}

// The tests up to the end of the suite read the stored table, which a recording run is just
// replacing.
TEST_SUITE_BEGIN("what is stored" * doctest::skip(isRecording));

TEST_CASE("the stored lessons begin with a new player's records") {
  Pupil pupil;
  const Json role = pupil.guest.ask("Main.test", {{"name", ""}});
  const Json stored = storedReply(0);
  for (const char* what : {"user", "user_pet", "user_item", "user_equip", "user_gem", "user_formation", "user_phalanx", "tower_building",
                           "user_copy", "user_mission"}) {
    // Stops here if the server's reply lacks the record, so that the comparison can't be one of
    // nothing with nothing.
    REQUIRE_MESSAGE(role.has(what), what);
    CHECK_MESSAGE(bare(stored[what]).dump() == bare(role[what]).dump(), what);
  }
}

TEST_CASE("a tutorial interrupted at any step continues from its stepForLogin and ends with the same prizes") {
  int uid = 0;
  std::string taught;
  {
    Pupil pupil;
    pupil.guest.ask("Teach.End", {{"career", 1}});
    // The saved step is filed under the player's uid, so this counts on every later pupil getting
    // the same uid as this one.
    uid = UserVO::uid;
    taught = pupil.belongings();
  }
  int resumed = 0;
  // Runs from 0, nothing answered yet, to the number of lessons, all answered. Killed at 7, after
  // TowerBuilding.open, the tutorial resumes at 6 and asks for that again; killed at 16 it resumes
  // at 15 and has one request left.
  for (int killedAt = 0; killedAt <= int(std::size(lessons)); ++killedAt) {
    CAPTURE(killedAt);
    if (killedAt && lessons[killedAt - 1].isResumed) resumed = killedAt;
    // The step has to be saved before the pupil is built, because that is when the tutorial picks
    // up its place.
    prefs().set("newbieID_" + text(uid), killedAt);
    Pupil pupil{.online = NewBieNoServer::isServerMode = false};
    REQUIRE(NewBieNoServer::newbieID() == resumed);
    for (const Lesson& lesson : std::span(lessons).subspan(size_t(resumed))) pupil.guest.ask(lesson.api, Json::parse(lesson.ask));
    // Gold is noted before the server's records are awaited, to show that they don't take away
    // what the player already saw.
    const auto offline = loadedPlayer()->gold;
    REQUIRE(pupil.guest.until([] { return bool(port<PetPort>()->GetUserPetPID(1101)); }));
    CHECK(pupil.belongings() == taught);
    CHECK(loadedPlayer()->gold >= offline);
  }
}

// Joins the ids with commas, in the form of the server's join, so the two can be compared as text.
// No records give an empty text.
template <class All> static std::string idsOf(const All& records) {
  std::string ids;
  for (const auto& record : records) ids += (ids.empty() ? "" : ",") + text(record->id);
  return ids;
}

TEST_CASE("after the lessons no page keeps the records that they were played with") {
  Pupil pupil{.online = NewBieNoServer::isServerMode = false};
  for (const Lesson& lesson : lessons) pupil.guest.ask(lesson.api, Json::parse(lesson.ask));
  // Waits for hero 1101 to arrive, since until then the ports may still hold what the lessons were
  // played with.
  REQUIRE(pupil.guest.until([] { return bool(port<PetPort>()->GetUserPetPID(1101)); }));
  using namespace activities;
  const Port_Formation& lineups = *port<Port_Formation>();
  const std::vector used{lineups.GetFormationByType(Port_Formation::fTypeN1), lineups.GetFormationByType(Port_Formation::fTypeN2)};
  // Each pair holds the ids that a page's port has now and the question that makes the server name
  // its own. Equal ids show that the port's record is the server's and not one from the stored
  // replies.
  const std::pair<std::string, std::string> held[] = {
      {idsOf(used), "join(user_formation, \"id\")"},
      {idsOf(port<Port_copyActivity>()->GetCopyAllNum()), "join(user_copyActNum, \"id\")"},
      {idsOf(port<Port_PlanBetting>()->GetAll()), "user_plan_betting.id"},
      {idsOf(port<Port_ActivityYY>()->planTreasure->GetListData(411)), "user_plan_treasure.id"},
      {idsOf(std::vector{port<Port_ActivityTreasure>()->GetUserOne()}), "user_activity_treasure.id"},
      {text(port<shops::Port_Exchange>()->GetBuyShopID(5)->buylv), "shop_rows[5].buylv"}};
  for (const auto& [ids, his] : held) CHECK_MESSAGE(ids == Json::parse(pupil.guest.world.command("get " + his)).text(), his);
}

TEST_SUITE_END();
