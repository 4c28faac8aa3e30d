// Whatever a player pays for makes the heroes stronger: in power, as the game and the server calculate it, and in a fight.
#include "battle/hits/damage.h"
#include "battle/objects/BattleStageObject.h"
#include "battle/objects/FightDataVo.h"
#include "battle/records/CharacterInfo.h"
#include "battle/records/Hit.h"
#include "battle/records/MoveInfo.h"
#include "battle/session/GameInfo.h"
#include "battle/session/fighters.h"
#include "data/heroes/PetPort.h"
#include "tests/content.h"
#include "tests/guest.h"

namespace {

struct Veteran {
  // Members are initialised in the order of their declaration, so this comma expression runs
  // useContent() before the Guest below is constructed. Moving the field below guest would reverse
  // that.
  const bool packed = (useContent(), true);
  Guest guest;

  Veteran() {
    pull("call Start.level with level = 30");
    pull("give p_1004:1");
    pull("call Start.hero with pid = 1004, level = 15, step = 10, many = 60");
    pull("set h = user_pet[1004], h.position = 2");
  }
  // Runs one command on the server's world and ends the test with the command's text unless the
  // answer is "ok". The two requests then fetch the pets and the guild anew, because ownPower()
  // and standing() read the game's own copy, which the command itself doesn't touch.
  void pull(const std::string& lever) {
    REQUIRE_MESSAGE(guest.world.command(lever) == "ok", lever);
    guest.ask("PetBook.init");
    guest.ask("Guild.init");
  }
  // The power of all heroes, as the game's pages add it up.
  static double ownPower() {
    // Heroes at level 0 are left out of the sum.
    double power = 0;
    for (const Ref<User_pet> hero : port<PetPort>()->GetAllUserPet())
      if (hero->lv > 0) power += hero->FightPower();
    return power;
  }
  double worldsPower() { return as<double>(Json(guest.world.command("get powerOf(me, 1)"))); }
};

// Builds a unit from a clone of the record, so that nothing that happens to the unit reaches the
// record. The object is created inactive, since only its numbers are needed.
Ref<BattleStageObject> enter(const Ref<FightDataVo>& record) {
  const Ref<BattleStageObject> unit = create("unit", nullptr, false)->add<BattleStageObject>();
  unit->characterInfo = make<CharacterInfo>();
  unit->characterInfo->InitCharacterData(record->Clone());
  return unit;
}

// One blow worth a single point on paper; what GetHurt3 makes of it depends on the stats of the
// two units, which is what the callers compare.
float blow(const Ref<BattleStageObject>& by, const Ref<BattleStageObject>& on) {
  const Ref<Hit> hit = makeFrom<Hit>(Json::parse(R"({"damageValue": {"damageType": "Points", "damageOnHit": 1}})"));
  hit->currentMoveInfo = make<MoveInfo>();
  return BattleUtility::GetHurt3(*hit, by, on, false).damage;
}

// The damage that the hero deals before a foe wins.
float standing(int pid) {
  // Life divided by the foe's blow gives the number of blows that the hero withstands, and each is
  // answered with one of the hero's own. With 1000 life, 50 damage dealt and 100 taken, that is 10
  // blows and 500 damage. More attack, defence or life therefore all raise the result. The foe is
  // the same for each measurement.
  const Ref<BattleStageObject> hero = enter(GetFightData(port<PetPort>()->GetUserPetPID(pid), false, false, true));
  const Ref<BattleStageObject> foe = enter(GetFightData({.id = 20003, .lv = 15, .ignoreSuppress = true}));
  return blow(hero, foe) * hero->LifePoints() / blow(foe, hero);
}

}  // namespace

TEST_CASE("every way to grow raises the power, and helps in a fight") {
  constexpr int leader = 1001, hero = 1004, turret = 1201;
  // A bar separates commands that are pulled one after another.
  const char* const wellDressed =
      "give e_110103:1,e_100903:1,e_100303:1,e_100503:1,e_100703:1,e_100803:1|set h = user_pet[1001], h.lv = 30|"
      "call Equip.dress with hero = user_pet[1001]";
  // The commands in first prepare the player before anything is measured; the one in then is the
  // growth under test.
  const struct {
    const char* way;
    int pid;
    const char *first, *then;
    int least = 1;     // least gain in power
    double rates = 0;  // power that the server leaves out
  } ways[] = {
      {"level", hero, "", "set h = user_pet[1004], h.lv = h.lv + 1"},
      {"star", hero, "", "set h = user_pet[1004], h.grow = h.grow + 1"},
      {"fostering", hero, "", R"(set h = user_pet[1004], h.bringup_attributes = words({hp = 20, atk = 5, pDef = 3, mDef = 3}))"},
      {"bond", hero, "", R"(set user_fetters.lv = "3,0,3")"},
      {"book", hero, "", "set b = book_entry[1004], b.lv = 2"},
      {"piece", hero, "", "add user_equip with eid = 140103, position = 1004"},
      {"piece's level", hero, "", "set p = user_equip[PIECE], p.lv = 9"},
      {"enchantment", hero, "", "set p = user_equip[PIECE], p.enchant_lv = 3"},
      {"gem", hero, "", R"(set p = user_equip[PIECE], p.gem = "101,1,1,0")"},
      {"roll", hero, "", R"(set p = user_equip[PIECE], p.growth = "2,30,0")"},
      {"artifact", leader, "add user_artifact with aid = 1", R"(set a = user_artifact[1], a.spec = "2,0,0,0,0,0,0,0")"},
      {"dress", hero, "", "give d_1:1"},
      {"mount", hero, "", "give r_5001:1"},
      {"beast", hero, "", "add user_animal with rid = 5101, lv = 1"},
      {"fight level", hero, "", "set user.fightlv = user.fightlv + 1, h = user_pet[1004], h.exp = 1"},
      {"turret", turret, "give p_1201:1", "set h = user_pet[1201], h.lv = h.lv + 1"},
      {"mastery", leader, wellDressed, "set p = user_equip[PIECE], p.lv = 10", 40},
      {"science", hero, "add guild_members with uid = me", R"(set m = guild_members[me], m.splv = "0,0,0,0,0,0,3", user.plv = m.splv)", 1,
       60},
  };
  // One player goes through all rows, so growth adds up and the order of the rows matters: "piece"
  // has to come before the rows that change the piece that hero 1004 wears.
  Veteran player;
  for (const auto& [way, pid, first, then, least, rates] : ways) {
    INFO(std::string(way));
    for (const std::string& lever : split(first, '|')) player.pull(lever);
    // Looked up only after the preparation, because a row such as "turret" first has to give the
    // player this hero.
    const Ref<User_pet> grown = port<PetPort>()->GetUserPetPID(pid);
    const List<User_equip> worn = grown->Equips();
    const std::string piece = worn.empty() ? "0" : text(worn[0]->id);
    // The first piece stays at 9 while the others go to 10, so the measured command, which lifts
    // that piece to 10, completes the set.
    if (least > 1)  // mastery comes when the last piece reaches level 10
      for (const Ref<User_equip> each : worn)
        player.pull(format("set p = user_equip[{0}], p.lv = {1}", each->id, text(each->id) == piece ? 9 : 10));
    const int power = grown->FightPower();
    const double known = player.worldsPower();
    const float stood = standing(pid);
    // PIECE becomes the id of the first worn piece, known only at run time.
    player.pull(replaced(then, "PIECE", piece));
    // With rates at 0 the game and the server must agree exactly; only "science" may differ, by up
    // to 60.
    CHECK(std::abs(player.ownPower() - player.worldsPower()) <= rates);
    // The reference was taken before the command, so this also needs the refresh to update the
    // same hero object.
    CHECK(grown->FightPower() >= power + least);
    CHECK(player.worldsPower() > known);
    CHECK(standing(pid) > stood);
  }
}

TEST_CASE("holy towers strengthen the player's heroes, but not other players' heroes") {
  Veteran player;
  player.pull("add user_wartower with tid = 3101, lv = 60, pos = 1");
  const Ref<User_pet> hero = port<PetPort>()->GetUserPetPID(1004);
  // Sets how many towers the coming battle has, then builds the hero's fight data afresh, since
  // the bonus is worked out while that data is built.
  const auto strength = [&hero](size_t towers) {
    GameInfo::descriptor().defensiveTowers.resize(towers);
    return GetFightData(hero, false, false, true)->property.pAtk;
  };
  CHECK(strength(1) > strength(0));
  // With another owner's id, the hero must gain nothing from the same tower.
  hero->uid = 0;
  CHECK(strength(1) == strength(0));
}
