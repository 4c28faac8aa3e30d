// Every bonus that a page, a card or an item promises must work in a fight. The player gets the bonus, and the same fight is run with and
// without it: the results have to differ. duel_test.cpp tests the damage of the skills themselves.
#include <cstdlib>
#include <set>

#include "battle/manager/sides.h"
#include "battle/moves/MoveSetScript.h"
#include "battle/objects/FightDataVo.h"
#include "battle/records/CharacterInfo.h"
#include "battle/records/MoveInfo.h"
#include "data/heroes/HeroTables.h"
#include "data/towers/Port_TowerBuild.h"
#include "tests/battle/battle.h"

namespace {

// What a fight left behind. The comparison is exact, floats included, so one changed field proves
// an effect. That works because the same fight, run twice, must end with the same numbers; if it
// didn't, a useless bonus would pass.
struct Facts {
  int dealt = 0;
  float wounds = 0, borne = 0, life = 0, guard = 0, waits = 0;  // the foes' wounds; the wagon's damage, life and guard; the cooldowns
  bool operator==(const Facts&) const = default;
};

// Keeps one game running through many fights. The order is: set the player up, call base() for a
// baseline, then keeps() for one bonus after another. The constructor takes no baseline, and
// without one the first bonus would be compared with a Facts full of zeros and pass for nothing.
class Proof : public BattleGame {
 public:
  explicit Proof(const std::string& crew = "1001,1003,1004,1011,1002") : BattleGame({}) {
    play("server call Start.keptUp with level = 40");
    play("server delete user_wartower");  // towers are tested one by one
    play("server set car = list(user_formation)[0][0], car.part_pos = \"0,0,0,0\", car.turret_pos = \"0,0,0,0\"");
    choose(crew);
    march();  // duels after a first fight differ from those before it
  }
  // Sets level 40 again after a change of crew, so that tests which go from hero to hero fight at
  // the level the constructor started with.
  void choose(const std::string& crew) {
    play("server call Start.crew with heroes = \"" + crew + "\"");
    play("server call Start.heroes with level = 40");
  }
  // Has to be called after a change made outside keeps(), or the next bonus gets the credit for
  // that change.
  void base() { before = duel(); }

  // Checks that a bonus changes the duel, or else a stage's fight. The bonus stays, so that the next one has to work beside it.
  void keeps(const std::string& promise, const std::string& with, const std::string& without) {
    // Adds the "server " prefix, so the two levers must come without it.
    keeps(promise, [&](bool has) { play("server " + (has ? with : without)); });
  }
  // Compares a duel that has the bonus with the baseline duel. If they are equal, it runs a stage
  // with and without the bonus, which finds effects that a duel can't show.
  void keeps(const std::string& promise, const std::function<void(bool)>& give) {
    give(true);
    const Facts now = duel();
    bool acts = now != before;
    if (!acts) {
      // The baseline comes from a duel, so it can't be compared with a stage. Both stage fights
      // are run here, the one with the bonus first, because the bonus is already on.
      const Facts there = march();
      give(false);
      acts = march() != there;
      // Puts the bonus back, since the new baseline was measured with it.
      give(true);
    }
    CHECK_MESSAGE(acts, promise, " changes nothing");
    // A change alone isn't enough, because a lever that pushes out an earlier bonus changes the
    // fight, too. Equal guard passes, as a bonus needn't touch it.
    CHECK_MESSAGE(now.guard >= before.guard, promise, " weakens the car");
    before = now;
  }
  Facts march() { return fought(14, {.stage = 683}); }  // after 14 s the foes have reached the wagon

 private:
  // In a duel, two wagons face each other from the start, and no skill has to cool down first.
  Facts duel() {
    // The foe's wagon is made from the player's own building record as it is now, so the opponent
    // is built anew for each duel.
    const auto fight = make<FightStartArena>();
    fight->enemyUserTowerBuilding = Port_TowerBuild::UTBToUP(port<Port_TowerBuild>()->user_Tower_Building, "Brannoc");
    for (const int id : {1005, 1019, 1021}) {
      // The list grows with each turn, so the stations are 11, 12 and 13 for 1005, 1019 and 1021.
      const int station = 11 + int(fight->enemypetpostower.size());
      fight->enemypetpostower.push_back({.pos = station, .baseProperty = HeroTables::ListBaseAll.find(id)});
    }
    fight->OpponentName = "Brannoc";
    fight->OpponentIcon = "2101";
    fight->puid = "7";
    fight->time = 180;
    fight->Init();
    return fought(3, {.launch = [fight] { BattleLaunch::LoadArenaBattleScene(fight, {.name = "Brannoc", .rank = 12, .countries = 2}); }});
  }
  Facts fought(double seconds, BattleOptions options) {
    // The game is reused, so the battle of the last call has to go before the next begins. Nobody
    // presses a skill here, hence the auto mode.
    GameInfo::CloseBattleScene(true);
    options.onAuto = true;
    begin(options);
    run(seconds);
    const Ref<SiegeCar> car = manager().units.mine.car();
    const Ref<FightDataVo>& stats = car->FightRoleVo();
    // The life is kept beside the damage borne, so that a bonus to life shows even if the wagon
    // hasn't been hit and borne is 0.
    Facts facts{.dealt = manager().tally.totalDamage,
                .borne = car->LifePoints() - car->currentLifePoints(),
                .life = car->LifePoints(),
                .guard = stats->property.pDef + stats->guard.pDef + stats->property.mDef + stats->guard.mDef};
    // Counts the life that is missing at this moment, not the sum of all hits. Slots can be null.
    for (const Ref<Character>& foe : manager().units.all)
      if (foe && !isOwnSide(*foe)) facts.wounds += foe->LifePoints() - foe->currentLifePoints();
    // Adds up the cooldown of every move, used or not, so a shorter cooldown counts even if the
    // fight ends before it matters.
    for (const Ref<Character>& hero : manager().units.mine.fighters)
      for (const Ref<MoveInfo>& move : hero->moveSetScript()->moves) facts.waits += hero->characterInfo->GetCD(move->moveName);
    return facts;
  }
  Facts before;
};

// Checks the bonus of each selected row. In the levers, {0} is the row's first column, the id, and {1} the second.
void keepAll(Proof& fight, const std::string& rows, const std::string& had, const std::string& with, const std::string& without,
             bool together = true) {
  // Copies all rows before the first fight, so that no query is open while the levers write. Both
  // columns are read, which is why some queries select a constant such as 'research' as the name.
  std::vector<std::array<std::string, 2>> all;
  for (auto row = configuration().select(rows); row.next();) all.push_back({row[0].text(), row[1].text()});
  // A query that finds nothing would otherwise pass without a single fight.
  REQUIRE(!all.empty());
  for (const auto& [id, name] : all) {
    // Gives the player the thing itself, once. It is empty where the lever does that on its own.
    if (!had.empty()) fight.play("server " + format(had, id, name));
    fight.keeps(name + " " + id, format(with, id, name), format(without, id, name));
    // Bonuses that can stand together stay on. Otherwise this one is taken off and a new baseline
    // is measured, so that the next row starts without it.
    if (together) continue;
    fight.play("server " + format(without, id, name));
    fight.base();
  }
}
}  // namespace

TEST_CASE("research, statue equipment and wagon skins work in a fight, each beside the others") {
  Proof fight;
  fight.play("server call Homeland.found with grown = 3");
  // With crits in the fight, bonuses that depend on them have something to act on. This has to
  // come before the baseline.
  for (const int hero : {1001, 1003, 1004, 1011, 1002})
    fight.play(format("server set it = user_pet[{0}], it.bringup_attributes = words({crit = 0.5})", hero));
  fight.base();
  keepAll(fight, "SELECT id, 'research' FROM base_homeland_technology", "", "set it = user_homeland_technology[{0}], it.lv = 20",
          "set it = user_homeland_technology[{0}], it.lv = 0");
  // One item for each type, so that the items can be worn together.
  keepAll(fight, "SELECT min(id), skill_id FROM base_homeland_statue_equip GROUP BY type",
          "add user_homeland_statue_equip with id = {0}, seid = {0}, skill_property = \"{1}:10\"",
          "set it = user_homeland_statue_equip[{0}], it.isequip = 1", "set it = user_homeland_statue_equip[{0}], it.isequip = 0");
  fight.play("server set it = user_tower_building_skin[1], it.used = 0");  // the plain skin
  keepAll(fight, "SELECT id, 'paint' FROM base_tower_building_skin WHERE property != ''", "add user_tower_building_skin with sid = {0}",
          "set it = user_tower_building_skin[{0}], it.used = 1", "set it = user_tower_building_skin[{0}], it.used = 0", false);
}

TEST_CASE("stats, wagon parts, towers and garments work in a fight") {
  Proof fight;
  fight.base();
  for (const char* stat : {"atk = 500", "hp = 500", "pDef = 500", "mDef = 500", "crit = 0.5", "pArP = 0.2"}) {
    const std::string nothing = "set it = user_pet[1001], it.bringup_attributes = \"\"";
    fight.keeps(stat, "set it = user_pet[1001], it.bringup_attributes = words({" + std::string(stat) + "})", nothing);
    // keeps() left the stat on, so this is the stage with it. The stage is checked even if the
    // duel has already differed, as a stat must work in both.
    const Facts onStage = fight.march();  // where the foes strike only the wagon, not the hero
    fight.play("server " + nothing);
    CHECK_MESSAGE(fight.march() != onStage, stat, " changes nothing on a stage");
    fight.base();
  }
  keepAll(fight, "SELECT id, 'part' FROM base_pet WHERE card_type = 2", "", "call Start.parts with parts = \"{0}\"",
          "call Start.parts with parts = \"\"");
  // The position comes from the id: tower 3101 stands at 1, tower 3102 at 2. Position 0 takes a
  // tower off the field.
  keepAll(fight, "SELECT id, 'tower' FROM base_wartower", "add user_wartower with tid = {0}, lv = 10, star = 5",
          "set it = user_wartower[{0}], it.pos = number({0}) - 3100", "set it = user_wartower[{0}], it.pos = 0");
  keepAll(fight, "SELECT id, 'garment' FROM base_dress WHERE isopen = 1 AND sex < 2 AND collectProperty != '' AND expirydays = -1", "",
          "add user_dress with did = {0}", "delete user_dress where did == {0}");
}

// Passive skills, arts, and skills from books. Each buff is tested once; with EVERY_ROW=1, on each hero that has it.
TEST_CASE("every skill that a hero has learned works in a fight") {
  Proof fight;
  // The buffIds that have been tested, shared by all heroes, so a buff is tested on the first hero
  // that has it.
  std::set<std::string> proven;
  for (const Ref<Base_pet> hero : HeroTables::ListBaseAll.all()) {
    if (hero->card_type != 1 || hero->id == 3000) continue;
    struct Learned {
      int skill;
      std::string with;
    };
    const std::string career = text(hero->career), name = hero->name;
    std::vector<Learned> learned;
    for (const Ref<Base_skill> skill : hero->GetListSkills(hero->career))
      if (skill->type == 5) learned.push_back({skill->id, "it.skillnormal = \"" + career + ":1,1,10#0,0,0\""});
    for (const Ref<Base_skill> art : hero->GetListAoyi(hero->career))
      learned.push_back({art->id, "it.skillaoyi = \"" + career + ":10#1\""});
    // Takes what follows the colon: "2:501,502" gives the books 501 and 502. Without a colon,
    // find() returns npos, npos + 1 is 0, and the whole text is read.
    for (const int book : listOf<int>(hero->skillAwakeProperty.substr(hero->skillAwakeProperty.find(':') + 1)))
      learned.push_back({book, format("it.skillawake = \"{0}:10,0,0,0#0,0,0,0\", it.skillawakeid = \"{1},0,0,0\"", career, book)});
    std::erase_if(learned, [&](const Learned& each) {
      const Ref<Base_skill> skill = HeroTables::ListBaseSkill.find(each.skill);
      return !proven.insert(skill->buffIds).second && !std::getenv("EVERY_ROW");
    });
    if (learned.empty()) continue;
    fight.choose(text(hero->id));
    const std::string his = format("set it = user_pet[{0}], ", hero->id);
    // Clears all the places a skill can be learned in, so that a lever, which fills just one of
    // them, tests its skill alone.
    const std::string nothing =
        his +
        format(
            "it.skillnormal = \"{0}:1,1,0#0,0,0\", it.skillaoyi = \"{0}:0#0\", it.skillawake = \"{0}:0,0,0,0#0,0,0,0\", it.skillawakeid = \"0,0,0,0\", it.bringup_attributes = words({crit = 0.5})",
            career);
    for (const auto& [skill, with] : learned) {
      // keeps() leaves the last skill on, so it is cleared before the new baseline.
      fight.play("server " + nothing);
      fight.base();
      fight.keeps(format("{0}'s skill {1}", name, skill), his + with, nothing);
    }
  }
}

TEST_CASE("every buff of a hero's grades works in a fight") {
  Proof fight;
  std::set<int> proven;
  // Lies above the pet_upgrade of 20 that the heroes get below, so a buff that asks for this grade
  // stays off.
  constexpr int never = 99;
  for (const Ref<Base_pet> hero : HeroTables::ListBaseAll.all()) {
    if (hero->card_type != 1 || hero->id == 3000) continue;
    std::vector<std::pair<Ref<Base_skill_buff>, int>> brought;
    // Switches the buff off in the shared table and remembers its real grade. All new buffs of the
    // hero are off before the baseline is taken, and keeps() ends with the bonus given, which puts
    // the real grade back.
    for (const int id : hero->BuffIds())
      if (const Ref<Base_skill_buff> buff = User_skill_buff(1, id).BaseSkillBuff(); proven.insert(id).second)
        brought.emplace_back(buff, std::exchange(buff->grade, never));
    if (brought.empty()) continue;
    fight.choose(text(hero->id));
    fight.play(format("server set it = user_pet[{0}], it.pet_upgrade = 20, it.bringup_attributes = words({crit = 0.5})", hero->id));
    fight.base();
    for (const auto& [buff, grade] : brought)
      fight.keeps(format("{0}'s grade {1}", hero->name, grade), [&](bool has) { buff->grade = has ? grade : never; });
  }
}
