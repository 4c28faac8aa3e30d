// The main line played out with what it pays, and the days that its levels take. EVERY_STAGE=1 fights all stages, for a change of the
// balance.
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

  // The mission at which he can't go on; null: he has done them all.
  Ref<Base_mission> follow() {
    while (const Ref<User_mission> mission = port<Port_mission>()->currentMain()) {
      const Ref<Base_mission> row = mission->BaseMission();
      for (int days = 0; loadedPlayer()->lv < row->lv; longestWait = std::max(longestWait, ++days)) {
        if (!grows || days == 5) return row;
        liveDay();
      }
      ask("Mission.ReceiveMission", {{"mid", row->id}});
      if (mission->status == MissionStatus::open) work(*row);
      if (!ask("Mission.GetMissionAward", {{"mid", row->id}}).has("delectMissions")) return row;
    }
    return nullptr;
  }
  int longestWait = 0;  // days before he had a mission's level

 private:
  static Ref<User_pet> hero(int pid) { return port<PetPort>()->GetUserPetPID(pid); }
  static std::string firstSkillOf(const User_pet& one) { return split(split(split(one.BasePet()->skillProperty, '|')[0], ':')[1])[0]; }
  static std::vector<int> crew() {
    std::vector<int> joined;
    for (const int pid : {1001, 1003, 1004, 1011, 1002})
      if (hero(pid) && hero(pid)->lv) joined.push_back(pid);
    return joined;
  }

  // One who doesn't grow his heroes does what a mission asks, and only to one of them.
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

  // An easy day: its tasks, and a hundred provisions.
  void liveDay() {
    world.command("time +86400");
    ask("Raids.StartRaids", {{"cid", 101}, {"modifiedNum", 5}});
    for (int fights = 0; fights < 11; ++fights) report("Copy.goFight", "Copy.endFight", "cid", fights < 9 ? 102 : 151);
    for (const int easy : {11, 21, 31, 41, 51}) report("CopyDaily.startfight", "CopyDaily.endfight", "cid", easy);  // of his weekday
    for (int task = 1; task <= 8; ++task) ask("Mission.GetMissionDailyAward", {{"mid", task}});
  }

  void report(const char* start, const char* end, const char* key, int id) {
    ask(start, {{key, id}});
    ask(end, {{key, id}, {"win", 1}, {"star", "1,1,1"}});
  }

  // What has just opened is used once.
  void tryFunction(const Base_mission& row) {
    switch (row.c_id) {
      case Mission_AddUpSign: return void(ask("Sign.signMonthDays", {{"addSign", 0}}));
      case Mission_UpEquipLv: return void(ask("Equip.UpdateLv", {{"id", firstPiece()}, {"num", 1}, {"useid", "i_1051:1"}}));
      case buy: return void(ask("Exchange.buy", {{"type", 0}, {"id", 5}, {"num", 1}}));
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
    seats.resize(
        std::min(seats.size(), size_t(world.command("get number(split(base_tower_building[tower_building.lv].modelNum)[0])")[0] - '0')));
    seats.resize(8, "0");
    ask("Formation.towerFormation", {{"type", 1}, {"pidpos", join(seats)}, {"partpos", "0,0,0,0"}, {"turretpos", "0,0,0,0"}});
  }

  // What he has won is worn; shards become ranks and stars. The lowest rises first, with books while they last and then with gold, and what
  // gold is left buys skills.
  void grow() {
    for (const int pid : crew()) {
      ask("Equip.oneKeyEquip", {{"pid", pid}});
      while (helps("Pet.Upgrow", {{"pid", pid}})) {}
    }
    raiseLevels();
    for (bool learns = true; learns;) {
      learns = false;
      for (const int pid : crew())
        for (const std::string& skill : split(split(hero(pid)->BasePet()->skillProperty, ':')[1]))
          learns |= helps("Skill.UpdateSkillLv", {{"pid", pid}, {"skillid", skill}});
    }
  }
  bool helps(const char* request, const Json& parameters) {
    const int before = User_pet::UserFightPower();
    ask(request, parameters);
    return User_pet::UserFightPower() > before;
  }
  void raiseLevels() {
    std::vector<int> rising = crew();
    while (!rising.empty()) {
      const int pid = std::ranges::min(rising, {}, [](int each) { return hero(each)->lv; });
      if (hero(pid)->lv >= loadedPlayer()->lv || !raise(*hero(pid))) std::erase(rising, pid);
    }
  }
  bool raise(const User_pet& one) {
    if (one.lv >= one.pet_upgrade * 10) return !ask("Pet.petUpGrade", {{"id", one.id}}).has("user_tip");
    for (const int book : {1002, 1001, 1000})
      if (Func::GetUserHasNum("i_" + text(book))) return !ask("Pet.UpPetLv", {{"id", one.id}, {"iid", book}, {"num", 1}}).has("user_tip");
    return !ask("Pet.UpPetLv", {{"id", one.id}}).has("user_tip");
  }

  // Fights take their time, so only those that decide are fought out; the others are reported as won.
  bool isFought(int cid) const {
    if (!grows) return cid >= 206;
    return Base_copy::table.find(cid)->isBoss == 1 || std::getenv("EVERY_STAGE");
  }

  void fightThrough(int cid) {
    if (grows) {
      seatCrew();
      grow();
    }
    int days = 0;
    for (; grows && User_pet::UserFightPower() < Base_copy::table.find(cid)->fightAdvice && days < 14; ++days) {
      liveDay();
      grow();
    }
    if (days) world.command("time +7200");  // the day has eaten his provisions
    const Json started = ask("Copy.goFight", {{"cid", cid}, {"frenzy", 0}});
    if (started.has("user_tip")) return;
    if (!isFought(cid)) return void(ask("Copy.endFight", {{"cid", cid}, {"win", 1}, {"star", "1,1,1"}}));
    begin({.onAuto = true, .launch = [&] { port<Port_copy>()->ToFightCB(started, cid); }});
    const bool won = outcome() == true;
    if (won) drive.until([cid] { return port<Port_copy>()->GetCopyBuyID(cid)->isPass == 1; }, 30);
    leave();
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
};
}  // namespace

TEST_CASE("who follows the missions and grows his heroes with what he wins is never stuck") {
  Road road(true);
  const Ref<Base_mission> stuckAt = road.follow();
  CHECK((stuckAt ? stuckAt->name : "") == "");
  CHECK(road.longestWait <= 3);
  CHECK(port<Port_copy>()->isPassAll(6, Base_copy::TYPE_MAIN));
}

TEST_CASE("who doesn't grow them is stopped in the second chapter") {
  Road road(false);
  const Ref<Base_mission> stuckAt = road.follow();
  REQUIRE(stuckAt);
  CHECK(as<int>(stuckAt->idictProperty()["cid"]) / 100 == 2);
}
