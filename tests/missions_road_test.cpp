// Plays the main missions with a player who has only their prizes and what easy days bring, and counts the days of waiting for a mission's
// level. EVERY_STAGE=1 fights all stages: use it after a change of the balance.
#include <cstdlib>

#include "data/heroes/PetPort.h"
#include "data/missions/Port_missionDaily.h"
#include "data/player/UserPort.h"
#include "tests/battle/battle.h"
#include "ui/func/Func.h"

namespace {
class Road : public BattleGame {
 public:
  explicit Road(bool grows) : BattleGame({.player = {.target = Painter::Target::none}}), grows(grows) { leave(); }

  // Returns the mission that can't be finished; null: all are done.
  Ref<Base_mission> follow() {
    while (const Ref<User_mission> mission = port<Port_mission>()->currentMain()) {
      const Ref<Base_mission> row = mission->BaseMission();
      for (int days = 0; number("user.lv") < row->lv; longestWait = std::max(longestWait, ++days)) {
        if (!grows || days == 5) return row;
        liveDay();
      }
      ask("Mission.ReceiveMission", {{"mid", row->id}});
      if (mission->status == MissionStatus::open) work(*row);
      if (!ask("Mission.GetMissionAward", {{"mid", row->id}}).has("delectMissions")) return row;
    }
    return nullptr;
  }
  int longestWait = 0;  // the most days that the player had to wait for a mission's level

 private:
  static Ref<User_pet> hero(int pid) { return port<PetPort>()->GetUserPetPID(pid); }
  static std::string firstSkillOf(const User_pet& one) { return split(split(split(one.BasePet()->skillProperty, '|')[0], ':')[1])[0]; }
  // The strongest heroes that fit on the wagon.
  std::vector<int> crew() {
    std::vector<int> joined;
    const size_t places = size_t(number("number(split(base_tower_building[tower_building.lv].modelNum)[0])"));
    for (const int pid : {1001, 1030, 1031, 1003, 1002, 1011, 1004})
      if (joined.size() < places && number(format("user_pet[{0}].lv", pid)) > 0) joined.push_back(pid);
    return joined;
  }

  // Runs a request directly on the server, which takes no frames. Returns whether it was granted.
  bool does(const std::string& request) {
    try {
      return world.command(asLever(request)) == "ok";
    } catch (const std::runtime_error&) {
      return false;
    }
  }
  int number(const std::string& of) { return std::atoi(world.command("get " + of).c_str()); }

  // Does what the mission asks. A player who doesn't grow heroes does it for one hero only.
  void work(const Base_mission& row) {
    const int first = hero(1003)->id;
    switch (row.c_id) {
      case Mission_Copy: return fightThrough(as<int>(row.idictProperty()["cid"]));
      case Mission_Elite: return fightThrough(151);
      case Mission_HeroQuality: grow(); return void(ask("Pet.petUpGrade", {{"id", first}}));
      case Mission_HeroGrow: return void(ask("Pet.Upgrow", {{"pid", 1004}}));
      case Mission_StarBox: return void(ask("Copy.GetBoxPrize", {{"chapter", 1}, {"copyType", 1}, {"index", 1}}));
      case Mission_AddUpRaids: return void(ask("Raids.StartRaids", {{"cid", 101}, {"modifiedNum", 1}}));
      case Mission_AddUpEquip: return void(ask("Equip.equip", {{"pid", 1001}, {"eids", firstPiece()}}));
      case Mission_UpSkillLv: return void(ask("Skill.UpdateSkillLv", {{"pid", 1003}, {"skillid", firstSkillOf(*hero(1003))}}));
      case raiseLevel: return grows ? grow() : void(ask("Pet.UpPetLv", {{"id", first}}));
      case finishDaily: return void(ask("Mission.GetMissionDailyAward", {{"mid", 1}}));
      case changeCrew: return seatCrew();
      case bookPrize: ask("PetBook.init", {}); return void(ask("PetBook.getFirstAward", {{"pid", 1003}}));
      case Mission_ChangeName: return void(ask("Main.ResetName", {{"isInit", 1}, {"rename", loadedPlayer()->name}}));
      case CID_SelectCareer: return void(ask("Copy.getaward", {{"id", 1}}));
      case Mission_HatchEgg: play("pass 700"); return void(ask("Ride.hatchEnd", {{"rid", "5006"}}));
      default: tryFunction(row);
    }
  }

  // An easy day: the daily tasks, and all provisions spent on stages, first on those with shards of heroes.
  void liveDay() {
    world.command("time +79200");
    for (const char* free : {"Mail.OneKeyGetAll", "Sign.signMonthDays {addSign = 0}", "Action.buy"}) does(free);
    for (const int easy : {11, 21, 31, 41, 51}) wins("CopyDaily.startfight", "CopyDaily.endfight", easy);  // those open on this weekday
    const int power = number("powerOf(me)");
    for (int elite = 151; elite <= 158; ++elite)
      if (power >= Base_copy::table.find(elite)->fightAdvice && !number(format("user_copy[{0}].isPass", elite)))
        wins("Copy.goFight", "Copy.endFight", elite);
    for (const int shards : {156, 158}) does(format("Raids.StartRaids {cid = {0}, modifiedNum = 3}", shards));
    does(format("Raids.StartRaids {cid = {0}, modifiedNum = 5}", latest));
    while (wins("Copy.goFight", "Copy.endFight", latest)) {}
    for (int task = 1; task <= 8; ++task) does(format("Mission.GetMissionDailyAward {mid = {0}}", task));
    world.command("time +7200");
  }
  bool wins(const char* start, const char* end, int id) {
    return does(format("{0} {cid = {1}}", start, id)) && does(format("{0} {cid = {1}, win = 1, star = \"1,1,1\"}", end, id));
  }

  void report(const char* start, const char* end, const char* key, int id) {
    ask(start, {{key, id}});
    ask(end, {{key, id}, {"win", 1}, {"star", "1,1,1"}});
  }

  void tryFunction(const Base_mission& row) {
    switch (row.c_id) {
      case Mission_AddUpSign: return void(ask("Sign.signMonthDays", {{"addSign", 0}}));
      case Mission_UpEquipLv: return void(ask("Equip.UpdateLv", {{"id", firstPiece()}, {"num", 1}, {"useid", "i_1051:1"}}));
      case buy: return void(ask("Exchange.buy", {{"type", 0}, {"id", 1}, {"num", 1}}));
      case biography: ask("Biography.open", {}); return report("Biography.startFight", "Biography.endfight", "bioid", 101);
      case dailyStage: return report("CopyDaily.startfight", "CopyDaily.endfight", "cid", 41);
      case raid: ask("Experience.init", {}); return report("Experience.startfight", "Experience.endfight", "exid", 201);
      case alarm: return report("CopyActivity.goFight", "CopyActivity.endFight", "cid", 9011);
      case breakDown: return void(ask("Composite.Decomposite", {{"sub", "i_1051:1"}}));
      case campaign:
        ask("CopyActivityCombat.start", {{"type", 2}, {"cid", 101}});
        return void(ask("CopyActivityCombat.endFight", {{"type", 2}, {"cid", 101}, {"win", 1}}));
      case setGem: ask("Equip.Punch", {{"id", firstPiece()}}); return void(ask("Gem.Mosaic", {{"equipid", firstPiece()}, {"gid", 101}}));
      case enchant: return void(ask("Equip.enchant", {{"eid", firstPiece()}, {"items", "i_2183:1"}}));
      default: FAIL("nobody knows how to do mission ", row.id);
    }
  }
  Json firstPiece() { return Json::parse(world.command("get user_equip"))[0]["id"]; }

  void seatCrew() {
    std::vector<std::string> seats;
    for (const int pid : crew()) seats.push_back(text(pid));
    seats.resize(8, "0");
    ask("Formation.towerFormation", {{"type", 1}, {"pidpos", join(seats)}, {"partpos", "0,0,0,0"}, {"turretpos", "0,0,0,0"}});
  }

  // The crew wears what was won, and strengthens it. Shards go into ranks first, then into stars. The hero with the lowest level rises
  // first, with books, then with gold. The gold left over buys skills.
  void grow() {
    for (const int great : {1030, 1031}) {  // the second is hired once the first has a promotion
      const int reached = number(format("user_pet[{0}].lv", great));
      if (!reached) does(format("Pet.buyPet {pid = {0}}", great));
      if (reached <= 10) break;
    }
    seatCrew();
    const std::vector<int> aboard = crew();
    for (const int pid : aboard) does(format("Equip.oneKeyEquip {pid = {0}}", pid));
    for (std::vector<int> rising = aboard; !rising.empty();) {
      const int youngest = std::ranges::min(rising, {}, [this](int pid) { return number(format("user_pet[{0}].lv", pid)); });
      if (number(format("user_pet[{0}].lv", youngest)) >= number("user.lv") || !rises(youngest)) std::erase(rising, youngest);
    }
    hone();
    for (const int pid : aboard)
      while (number(format("user_pet[{0}].card", pid)) > dearestRank && does(format("Pet.Upgrow {pid = {0}}", pid))) {}
    for (bool learn = true; learn;) {
      learn = false;
      for (const int pid : aboard)
        for (const std::string& skill : split(split(hero(pid)->BasePet()->skillProperty, ':')[1]))
          learn |= does(format("Skill.UpdateSkillLv {pid = {0}, skillid = {1}}", pid, skill));
    }
    ask("OnApp.onAppHold");
  }
  bool rises(int pid) {
    const std::string promotion = format("Pet.petUpGrade {id = user_pet[{0}].id}", pid);
    if (number(format("user_pet[{0}].lv", pid)) >= 10 * number(format("user_pet[{0}].pet_upgrade", pid)) && !does(promotion) &&
        does(format("Pet.buyPet {pid = {0}}", pid)))
      does(promotion);
    for (const int book : {1003, 1002, 1001, 1000})
      if (does(format("Pet.UpPetLv {id = user_pet[{0}].id, iid = {1}, num = 1}", pid, book))) return true;
    return does(format("Pet.UpPetLv {id = user_pet[{0}].id}", pid));
  }
  void hone() {
    std::vector<Json> worn = Json::parse(world.command("get user_equip")).items();
    std::erase_if(worn, [](const Json& piece) { return !as<int>(piece["position"]); });
    if (const int spare = number("user.gold") - 50000; spare > 0) does(format("Item.BuyItem {iid = 1051, num = {0}}", spare / 1000));
    for (const int stone : {1012, 1051, 1013, 1052})
      if (const int each = worn.empty() ? 0 : number(format("owned(\"i_{0}\")", stone)) / int(worn.size()))
        for (const Json& piece : worn)
          does(format("Equip.UpdateLv {id = {0}, num = {1}, useid = \"i_{2}:1\"}", as<int>(piece["id"]), each, stone));
  }

  // Fights take time, so only the decisive ones are fought. The others are reported as won.
  bool isFought(int cid) const {
    if (!grows) return cid >= 206;
    return Base_copy::table.find(cid)->isBoss == 1 || std::getenv("EVERY_STAGE");
  }

  void fightThrough(int cid) {
    if (grows) {
      for (int box = 1; box <= 3; ++box) does(format("Copy.GetBoxPrize {chapter = {0}, copyType = 1, index = {1}}", cid / 100, box));
      grow();
      for (int days = 0; number("powerOf(me)") < Base_copy::table.find(cid)->fightAdvice && days < 14; ++days) {
        liveDay();
        grow();
      }
    }
    for (int evenings = 1; !passes(cid) && grows && evenings < 3; ++evenings) {  // after a defeat, try again when stronger
      liveDay();
      grow();
    }
  }
  bool passes(int cid) {
    const Json started = ask("Copy.goFight", {{"cid", cid}, {"frenzy", 0}});
    if (started.has("user_tip")) return false;
    latest = cid;
    if (!isFought(cid)) {
      ask("Copy.endFight", {{"cid", cid}, {"win", 1}, {"star", "1,1,1"}});
      return true;
    }
    begin({.onAuto = true, .launch = [&] { port<Port_copy>()->ToFightCB(started, cid); }});
    const bool won = outcome() == true;
    if (won) drive.until([cid] { return port<Port_copy>()->GetCopyBuyID(cid)->isPass == 1; }, 30);
    leave();
    return won;
  }

  enum {
    raiseLevel = 14,
    finishDaily = 30,
    changeCrew,
    bookPrize,
    dailyStage = 37,
    biography,
    buy,
    raid,
    alarm,
    breakDown,
    campaign,
    setGem,
    enchant
  };
  const bool grows;
  int latest = 101;                       // the latest stage reached
  static constexpr int dearestRank = 20;  // so many shards are kept for the next rank, and not spent on stars
};
}  // namespace

TEST_CASE("the main missions never get a player stuck if the heroes grow with the prizes") {
  Road road(true);
  const Ref<Base_mission> stuckAt = road.follow();
  CHECK((stuckAt ? stuckAt->name : "") == "");
  CHECK(road.longestWait <= 3);
  CHECK(port<Port_copy>()->isPassAll(6, Base_copy::TYPE_MAIN));
}

TEST_CASE("the main missions get a player stuck in the second chapter if the heroes don't grow") {
  Road road(false);
  const Ref<Base_mission> stuckAt = road.follow();
  REQUIRE(stuckAt);
  CHECK(as<int>(stuckAt->idictProperty()["cid"]) / 100 == 2);
}
