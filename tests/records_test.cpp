/*
 * Feeds small pieces of JSON, in the forms in which the server sends them, into the game's
 * records, and checks what the records work out from them: stats, levels, prices, opening times
 * and texts. Most tests first call playWith, because records look up their base rows in tables
 * that are shared by the whole program, as are the current player and the server's clock. A record
 * is then made with told, and often updated with tell to see what a partial update keeps. Where a
 * test replaces one of the global functions, such as ownGuild, a Kept made beforehand looks after
 * the old one.
 */
#include <doctest/doctest.h>

#include <set>

#include "data/FightProperty.h"
#include "data/GameConfig.h"
#include "data/OpenFunc.h"
#include "data/activities/Base_activity.h"
#include "data/activities/Base_plan.h"
#include "data/activities/chests.h"
#include "data/activities/games.h"
#include "data/activities/sign.h"
#include "data/collections/book.h"
#include "data/collections/maids.h"
#include "data/contests/Base_exercise.h"
#include "data/contests/ladder.h"
#include "data/contests/rankings.h"
#include "data/contests/siege.h"
#include "data/fights/FightPlayerVO.h"
#include "data/fights/drops.h"
#include "data/guild/User_guild.h"
#include "data/guild/boss.h"
#include "data/guild/pastimes.h"
#include "data/guild/war.h"
#include "data/manor/buildings.h"
#include "data/manor/camp.h"
#include "data/manor/raids.h"
#include "data/mounts/User_animal.h"
#include "data/mounts/User_ride.h"
#include "data/player/UserPort.h"
#include "data/player/User_options.h"
#include "data/player/vip.h"
#include "data/shops/offers.h"
#include "data/stages/Base_copy.h"
#include "data/stages/activity.h"
#include "data/stages/experience.h"
#include "data/stages/wanted.h"
#include "data/towers/User_wartower.h"
#include "data/towers/siege_car.h"
#include "engine/core/log.h"
#include "framework/DataPort.h"
#include "framework/Util.h"
#include "services/Singleton.h"
#include "tests/kept.h"
#include "tests/tables.h"

namespace {

using Numbers = std::vector<int>;

// Makes a new record, so fields that the JSON leaves out have their defaults.
template <class T> Ref<T> told(std::string_view json) { return makeFrom<T>(Json::parse(json)); }
// Updates a record that exists already, as a later message from the server would. What the JSON
// doesn't mention is meant to stay, apart from the fields for which a test below shows otherwise.
template <class T> void tell(const Ref<T>& record, std::string_view json) { fill(*record, Json::parse(json)); }

// Loads these tables, and player 7 of guild 3.
void playWith(std::string_view tables) {
  Json all = Json::parse(tables);
  // Gives each of these tables that a test left out a single row with the id -1, which no test
  // uses, so that a test need name just the tables it is about.
  for (const char* needed : {"base_avatar", "base_openfunc", "base_pet_bringup", "base_equip_suit", "base_phalanx_lv", "base_game_data"})
    if (!all.has(needed)) all.set(needed, Json::parse(R"([{"id": -1}])"));
  openTables(all.dump());
  // New ports take the place of those from the test before, so that its player and pets don't leak
  // into this one. They must exist before Load, which needs a UserPort to fill.
  for (const char* name : {"UserPort", "PetPort"}) DataPort::New(name);
  loop.destroyEnded();
  // Some results rest on these values: vip 1 picks the row of base_vip that allows 6 throws in the
  // guild's dice game.
  port<UserPort>()->Load({{"uid", 7}, {"lv", 40}, {"gid", 3}, {"vip", 1}});
  takeErrors();
}

}  // namespace

TEST_CASE("a wave sorts its enemies into parts by their delay, and a boss brings music") {
  const auto fights = told<FightsData>(R"({"wave": [
    {"enemys": [{"eid": 1, "delay": 2, "num": 3, "RP": "1,2", "posOffsets": 3}, {"eid": 9, "boss": 1}, {"eid": 1, "delay": 2}, {"eid": 2, "delay": 1, "RP": "1,2,3"}]},
    {"waveInfo": {"bgm": "drums"}, "enemys": [{"eid": 8, "boss": 1}], "selfbuildings": [{"eid": 5}]}]})");
  REQUIRE(fights->listFights.size() == 1);
  const FightData& fight = *fights->listFights[0];
  const FightWave& first = *fight.listWave[0];
  Numbers parts, shown;
  for (const auto& enemy : first.listEnemy) parts.push_back(enemy->part);
  for (const auto& enemy : fight.enemiesToShow()) shown.push_back(enemy->eid);
  // A missing delay counts as 0, so the boss falls into part 0 although it is second in the list.
  CHECK(parts == Numbers{2, 0, 2, 1});
  // Enemy 1 comes twice in the wave but is shown once. Bosses stand last, 9 from the first wave
  // before 8 from the second.
  CHECK(shown == Numbers{1, 2, 9, 8});
  // Six enemies, as the first entry counts for 3 and the others for 1 each. The boss's music is a
  // default that gives way to a "bgm" of the wave's own, as in the second wave.
  CHECK((first.isFirst && first.numEnemy == 6 && first.bgm == "BgmBoss0" && fight.listWave[1]->bgm == "drums"));
  // Two numbers don't make a position: "1,2" leaves x infinite, which marks it as not given, while
  // "1,2,3" is read. A single number for posOffsets is taken as x.
  CHECK((std::isinf(first.listEnemy[0]->RP.x) && first.listEnemy[0]->posOffsets == Vec3(3, 0) && first.listEnemy[3]->RP == Vec3(1, 2, 3)));
  CHECK((fight.bossId() == 9 && !fight.isCameraLockEnemy));
  CHECK(told<FightsData>(R"({"fights": [{"wave": []}, {"wave": []}]})")->listFights.size() == 2);
  // Throws away what the lines above may have logged, so that the one error belongs to the wave
  // without enemies.
  takeErrors();
  told<FightsData>(R"({"wave": [{}]})");
  CHECK(takeErrors().size() == 1);
}

TEST_CASE("an enemy's kind decides what it attacks") {
  // Types 13 and 20 settle the target without a career. With type 2 the career decides: 1 gives
  // "1" and 3 gives "2".
  const std::pair<const char*, const char*> cases[] = {{R"({"monster_type": "13"})", "3"},
                                                       {R"({"monster_type": "20"})", "4"},
                                                       {R"({"monster_type": "1", "career": 2, "atk_type": 1})", "1,2"},
                                                       {R"({"monster_type": "2", "career": 1})", "1"},
                                                       {R"({"monster_type": "2", "career": 3})", "2"}};
  for (const auto& [row, target] : cases) CHECK(told<Base_enemy>(row)->Attack_target == target);
  // The skin is put together from urlSwf and phase, and replaces the one that came with the row.
  CHECK(told<Base_enemy>(R"({"urlSwf": "orc", "spineSkin": "other", "phase": 2})")->spineSkin == "orc_2");
}

TEST_CASE("a stage's stars are counted and described, whatever the server puts into their ids") {
  playWith(
      R"({"base_copy_mission": [{"id": 3, "info": "Slay {0} {1}"}, {"id": 7, "info": "Win {0}"}], "base_enemy": [{"id": 101, "name": "orcs"}]})");
  const auto stage =
      told<User_copyActivity>(R"({"starMissionStatus": "1,,0,1, 1", "starMission": "3:2,enemy_101#7#0 OR 1=1#3:1,enemy_0 OR 1"})");
  // Entries have to be exactly "1": the empty one, the 0 and the last, which has a space before
  // its 1, don't count.
  CHECK(stage->starNum == 2);
  std::vector<std::string> words;
  for (const Ref<CopyMission_Vo> mission : stage->listStartMission()) words.push_back(mission->info);
  // Missions are separated by "#", and a colon leads to the values for the text. "enemy_101"
  // becomes that enemy's name, while an enemy that isn't found stays as written. A mission without
  // values keeps its {0}, and an id without a row gives an empty text but holds its place.
  CHECK(join(words, "|") == "Slay 2 orcs|Win {0}||Slay 1 enemy_0 OR 1");

  Records<User_copy, &User_copy::copyID> stages;
  stages.merge(Json::parse(R"([{"copyID": 5, "starMissionStatus": "1,0,0"}, {"copyID": 5, "starMissionStatus": "1,1,1"}])"));
  // The second entry updates the record of the first, as both have the copyID 5. The stars are
  // counted anew: 3, not 1 + 3.
  CHECK(stages.find(5)->starNum == 3);
}

TEST_CASE("drops keep to their chances and counts") {
  playWith(
      R"({"base_drop_item": [{"id": 1, "mode": 2, "eid": 9, "amount": "2,5"}, {"id": 2, "mode": 1, "eid": 9}, {"id": 3, "mode": 2, "eid": 9, "amount": "3"}]})");
  const auto never = told<Base_drop_mode>(R"({"mode": 2})"), always = told<Base_drop_mode>(R"({"probability": 100})");
  const auto gold = told<Base_mobsdrop_mode>(R"({"num": "2,5"})");
  std::set<int> counts;
  // The draws are random, so it takes many to see every count. With three equally likely results,
  // missing one in 300 draws is practically impossible.
  for (int i = 0; i < 300; ++i) {
    REQUIRE((!never->CanDrop() && always->CanDrop()));
    counts.insert(gold->rand(randomFrom));
  }
  // The upper end is left out: "2,5" gives 2, 3 or 4.
  CHECK(counts == std::set{2, 3, 4});
  // Indexes count within the rows of the record's own mode. Row 2 is of mode 1 and is skipped, so
  // rows 1 and 3 have the indexes 0 and 1.
  CHECK(never->GetDropIndexByEid(9) == Numbers{0, 1});
  CHECK(never->GetDropItemByIndex(0)->Amounts() == Numbers{2, 5});
  // A single number isn't a range, so "3" gives no amounts. An id of another mode and an index
  // past the end both give null, which callers have to expect.
  CHECK((never->GetDropItemById(3)->Amounts().empty() && !never->GetDropItemById(2) && !never->GetDropItemByIndex(2)));
}

TEST_CASE("an opponent's side is read with its manor, statue, mount and sciences") {
  playWith(R"({"base_pet": [{"id": 11, "isShow": 1, "hp": 100, "card_type": 1, "atkHurtType": 3}, {"id": 12, "isShow": 1}, {"id": 13}],
    "base_homeland_lv": [{"hid": 7, "lv": 2, "urlSwf": "camp2", "property": {"timeOut": "15"}}],
    "base_ride": [{"id": 5, "isShow": 1, "skillid": "205L3", "collectProperty": {"hp": 7}}],
    "base_phalanx_lv": [{"phid": 2, "lv": 3, "restrain": "wedge"}],
    "base_guild_science_person": [{"sort": 0, "target": "0"}], "base_guild_science_person_lv": [{"id": 4, "property": {"hp": 30}}]})");
  const Json side =
      Json::parse(R"({"uid": 8, "fight": 900, "skin": "none", "splv": "4", "pets": [{"pid": 11, "lv": 1}, {"pid": 13}, {"pid": 12}],
    "homeList": [{"hid": 7, "lv": 2}, {"hid": 3, "lv": 1}, {"hid": 4, "lv": 5}], "rides": [{"rid": 4, "lv": 9}, {"rid": 5, "lv": 6, "equip": 1}],
    "phalanx": [{"phid": 2, "lv": 3}],
    "statueEquips": [{"isequip": 1, "skill_property": "12:3,,14:1"}, {"isequip": 0, "skill_property": "15:1"}]})");
  const auto foe = make<FightPlayerVO>(side);
  // Pet 13 is missing from the line-up because its row lacks isShow. A skin that isn't a number
  // becomes -1.
  CHECK((foe->formation == "11,12" && foe->fight == 900 && foe->skinID == -1 && foe->restrain == "wedge"));
  // Two buffs: the empty piece in "12:3,,14:1" is skipped, and so is the statue's equipment that
  // isn't worn.
  CHECK((foe->homeland_cap_outtime == 15 && foe->homeland_urlswf_camp == "camp2" && foe->GodEquipBuffs.size() == 2));
  CHECK(foe->homeland_m_tower_lv == 5);
  // The 137 are 100 of the pet's own, 30 from the science that splv 4 points to, and 7 that the
  // mount with rid 5 gives for being collected.
  CHECK(foe->listUserPets[0]->Property().hp == 137);
  // The mount at index 0 is rid 5, though rid 4 comes first in the data: rid 4 has no row in
  // base_ride and isn't worn. Of "205L3" the part before the L is the skill.
  CHECK(foe->UserRide_Pet[0]->Skills()[0]->skillid == 205);
  foe->SetData(side, FightStartTypeEnum::Ladder);
  // SetData adds to the pets that the object already holds. Whoever wants just the new line-up
  // needs a new object.
  CHECK(foe->formation == "11,12,11,12");

  FightPlayerVO two;
  two.SetData(
      Json::parse(
          R"({"fight": 1, "cars": [{"user_formation": {"pet_pos": "11,0"}, "pets": [{"pid": 11}]}, {"user_formation": {"pet_pos": "0,0"}, "pets": [{"pid": 12}]}]})"),
      FightStartTypeEnum::LadderSuper);
  // Here each car brings its own line-up. Zeros are empty places, so "11,0" leaves 11, and the
  // second car fields nobody although it has pet 12.
  CHECK((two.formation == "11" && two.listUserPets2.empty()));
}

TEST_CASE("sciences count in their kinds of fight, and the guild's courage against its boss") {
  const Kept kept{ownGuild};
  playWith(R"({"base_pet": [{"id": 11, "isShow": 1, "Attack": 100, "heroType": 1, "card_type": 1, "atkHurtType": 3}],
    "base_guild_science": [{"id": 3, "count": "0,25,50"}], "base_guild_science_person": [{"sort": 0, "target": "1#0#20|5"}],
    "base_guild_science_person_lv": [{"id": 2, "property": {"pAtk": 20}, "property2": {"pAtk%": 0.5}}]})");
  ownGuild = [] { return told<User_guild>(R"({"slv": "0,0,1", "sexp": "0,0,0"})"); };
  // Makes a new hero for each builder, as Work changes the hero it is given and a second bonus
  // would pile up on the first. SetData has to come before Work, since it brings the levels of the
  // sciences.
  const auto attackBy = [](const Ref<FightBasePropertyData>& builder) {
    const auto hero = make<User_pet>(Json{{"uid", 8}, {"pid", 11}, {"lv", 1}});
    builder->SetData(Json{{"plv", "2"}});
    builder->Work(hero);
    return hero->FightProperty().pAtk;
  };
  CHECK(attackBy(make<FightCommonPropertyData>()) == 100);
  // The fixed bonus comes before the percentage: (100 + 20) * 1.5 = 180. The other order would
  // give 170.
  CHECK(attackBy(make<FightLadderPropertyData>()) == 180);
  // The guild's third science is at level 1, which picks 25 from "0,25,50" and raises 100 to 125.
  // The personal science stays out of this kind of fight.
  CHECK(attackBy(make<FightGuildBossPropertyData>()) == 125);
}

TEST_CASE("a siege car's life and a mount's attack follow their level") {
  playWith(
      R"({"base_tower_building": [{"id": 1, "lv": 1, "hp": 500, "urlSwf": "Car_1"}, {"id": 1, "lv": 2, "hp": 800, "open": "[{\"part\":\"top\"}]"}],
    "base_tower_building_skin": [{"id": 4, "model": "Gilded", "property": {"buffs": [{"id": 6, "target": "10"}, {"id": 7, "target": "20"}]}}],
    "base_ride": [{"id": 1, "isShow": 1, "heroType": 2}], "base_ride_exp": [{"lv": 1, "attack": 10}, {"lv": 2, "attack": 14}]})");
  User_pet car(User_pet::DataType::SiegeCar), mount(User_pet::DataType::Idol);
  car.pid = mount.pid = car.lv = mount.lv = 1;
  // The table's plain "attack" arrives as mAtk, since the mount's heroType is 2; in the test of
  // sciences, a pet of heroType 1 gets pAtk.
  CHECK((car.Property().hp == 500 && mount.Get(User_pet::RideV3Property).mAtk == 10));
  // Changes the level of the same two objects, so stats remembered from level 1 would show up
  // here.
  car.lv = mount.lv = 2;
  CHECK((car.Property().hp == 800 && mount.Get(User_pet::RideV3Property).mAtk == 14));
  CHECK((!Base_tower_building::ofLevel(1)->IstopOpen() && Base_tower_building::ofLevel(2)->IstopOpen()));

  const auto foe = told<User_tower_building>(R"({"uid": 8, "lv": 1})");
  CHECK(foe->SkinModeUrl() == "Car_1");
  foe->skinID = 4;
  // A skin changes the model but not the bundle, which still follows the urlSwf of the car's
  // level, in small letters.
  CHECK((foe->SkinModeUrl() == "Gilded" && foe->bundleName() == "battle/siegecar/car_1"));
  // Both buffs belong to the skin, but their targets differ, and just the first fits this car.
  CHECK(siegeCarSkinBuffs(4, car) == Numbers{6});
}

TEST_CASE("a holy tower's stats include its levels, gems and stars, and what the placed towers give") {
  const Kept kept{playerTowers};
  playWith(
      R"({"base_wartower": [{"id": 1, "hp": 100, "Attack": 9, "starGroups": 2, "property": {"hp_20": 10}, "propertyUp": {"hp": 5}}, {"id": 2, "property": {"hp_20": 1000, "hp": 7}}],
    "base_wartower_star": [{"groups": 2, "star": 1, "pro": {"hp_20": 3}}], "base_gem": [{"id": 305, "property": {"hp": 2, "hp%": 0.5}}]})");
  playerTowers = [] {
    // Towers 1 and 2 have a place, while the third, a second copy of tower 2, has none and must
    // give nothing.
    return List<User_wartower>{{told<User_wartower>(R"({"tid": 1, "lv": 1, "pos": 1})"),
                                told<User_wartower>(R"({"tid": 2, "lv": 1, "pos": 2})"), told<User_wartower>(R"({"tid": 2, "lv": 1})")}};
  };
  const auto tower = told<User_wartower>(R"({"tid": 1, "gem": ",,305,1"})");
  // Without a level the tower shows its base row alone, 100 + 10. Neither the gem nor the other
  // towers count yet.
  CHECK((tower->Property().hp == 110 && tower->Property().pAtk == 9));
  tell(tower, R"({"lv": 3, "star": 1})");
  // Two levels above the first add 5 each, and the gem's 0.5 multiplies what the tower has by
  // then. The gem's 2 and the star's 3 come after that, unmultiplied. The 1000 are the hp_20 of
  // the placed tower 2: its plain hp of 7 stays its own, and this tower's hp_20 isn't added twice.
  CHECK(tower->Property().hp == doctest::Approx((110 + 2 * 5) * 1.5 + 2 + 3 + 1000));
  CHECK(tower->Property().pAtk == 0);
  REQUIRE(tower->UI_GetProperty(false).size() == 1);
  // Lists what the tower gives to the others: 10 from its row and 3 from its star.
  CHECK(tower->UI_GetProperty(false)[0].value == 13);
}

TEST_CASE("mounts and beasts grow by levels, and after each tenth by a grade") {
  const std::string row =
      R"([{"id": 1, "isShow": 1, "skillid": "101,205L3", "property": {"hp": 1000}, "propertyUp": {"hp": 10}, "propertyGradeUp": {"hp": 100}}])";
  const std::string steps = R"([{"grow": 1, "lv": 20, "rid": 1, "cost_chip": "rf_112:5"}, {"grow": 2, "lv": 21}])";
  playWith(R"({"base_ride": )" + row + R"(, "base_animal": )" + row + R"(, "base_ride_exp": )" + steps + R"(, "base_animal_exp": )" +
           steps + "}");
  const struct {
    int lv, grow, mount, mountNext, beast, beastNext;
  } cases[] = {
      {5, 0, 1240, 1250, 1140, 1150}, {20, 0, 1390, 1490, 1290, 1290}, {20, 1, 1390, 1500, 1290, 1300}, {20, 2, 1390, 1490, 1290, 1290}};
  for (const auto& each : cases) {
    const Json record = {{"rid", 1}, {"lv", each.lv}, {"grow", each.grow}, {"starAdd", 2}};
    const auto mount = makeFrom<User_ride>(record);
    const auto beast = makeFrom<User_animal>(record);
    CHECK(Numbers{toInt(mount->Property().hp), toInt(mount->PropertyNextLV().hp), toInt(beast->Property().hp),
                  toInt(beast->PropertyNextLV().hp)} == Numbers{each.mount, each.mountNext, each.beast, each.beastNext});
  }
  CHECK(Base_animal::shown(1)->skillId() == 205);
  // A chip doesn't name its mount. The way leads back through base_ride_exp, where the step that
  // costs "rf_112" belongs to rid 1.
  CHECK(told<User_ride_chip>(R"({"rfid": 12})")->BaseRide() == Base_ride::shown(1));
}

TEST_CASE("a guild knows its sciences, its inspired members and its waiting awards") {
  const Kept kept{ownGuildBoss};
  playWith(R"({"base_guild_boss": [{"id": 4, "sort": 1, "blood": "30,60,100"}], "base_guild_craps": [{"type": "CRAPS_TIMES", "value": "5"}],
    "base_vip": [{"lv": 1, "crapsNum": 6}]})");
  const auto guild =
      told<User_guild>(R"({"slv": "3,,5", "sexp": "10,20", "embrave": "312,5", "manitoTime": 1700000000999, "bossblood": "0,35"})");
  // The server sends milliseconds here and the record keeps seconds. Members are compared as whole
  // numbers, so 12 isn't found inside 312.
  CHECK((guild->manitoTime == 1700000000 && guild->hasInspired(312) && !guild->hasInspired(12)));
  CHECK((guild->GetUserGuildScience(2)->exp == 20 && !guild->GetUserGuildScience(GuildScienceType::MEMBER)));
  ownGuildBoss = [] { return told<User_guild_boss>(R"({"bossaward": "0|1,0,0"})"); };
  // The boss's sort picks the second entry, 35 left. So 65 are gone, which passes the marks 30 and
  // 60, and as the first award is already taken, one waits. With 45 left, as below, just the first
  // mark is passed and nothing waits.
  CHECK(guild->GetAwardInfo(4) == 1);
  tell(guild, R"({"slv": "3,6", "bossblood": "0,45"})");
  CHECK((guild->GetAwardInfo(4) == 0 && guild->GetUserGuildScience(2)->lv == 6));

  const auto hits = told<User_guild_boss>(R"({"count2": 500, "hitBoss": 0, "bossnum": "0,1"})");
  tell(hits, R"({"bossnum": ""})");
  // hitBoss isn't kept like other fields: an update that doesn't mention it sets it to -1.
  CHECK((hits->GetBossHit(1) == 500 && hits->hitBoss == -1 && hits->ISHitBoss(1)));
  CHECK(told<User_guild_member>(R"({"score": "1,2,0"})")->scoreShow() == 0.3);
  const auto dice = told<User_gameGuess>(R"({"extraNum": 2, "num": 9})");
  // Nine throws are more than the 5 allowed, which counts as 0 left, not as -4, so the 2 extra
  // ones remain. Of the 6 that vip 1 allows, 2 are used and 4 remain.
  CHECK((dice->GetLeastCount() == 2 && dice->GetVipLeastCount() == 4 && Base_vip::ofPlayer()->privilege("crapsNum") == 6));
}

TEST_CASE("timed records begin and end on the second") {
  playWith(R"({"base_guild_fight": [{"id": 1, "readytime": 900}], "base_experience_ore": [{"id": 1, "dig_time": 1000, "money": 501}]})");
  const auto war = told<User_guild_fight_period>(R"({"city": 1, "fight_stime": 5000, "fight_etime": 6000, "prize_time": 7000})");
  const auto plan = told<Base_plan>(R"({"time_s": 5000, "time_e": "6000"})");
  const auto mine = told<User_experience_ore>(R"({"eoid": 1, "end_time": 6000, "robbed_gold": 10})");
  const struct {
    int now, phase;
    bool open;
  } cases[] = {{4099, 2, false}, {4100, 3, false}, {5000, 4, false}, {6000, 5, false}, {7000, 0, false}, {5500, 4, true}};
  // The war gets ready 900 seconds before 5000, thus at 4100, and its phases include their first
  // second. The plan leaves out both ends: it is still closed at 5000 and closed again at 6000.
  // The case of 5500 must stay last, as the checks after the loop use the time it sets.
  for (const auto& [now, phase, open] : cases) {
    Singleton::curServerTime(now);
    CHECK(int(war->statusTime()) == phase);
    CHECK(plan->IsOpen() == open);
  }
  // At 5500 half of the 1000 seconds are over. Half of 501 is cut to 250, and the 10 that were
  // robbed go off.
  CHECK(mine->gold_get() == 240);
  const auto sweeps = told<User_Raids>(R"({"recoveryET": 5600})");
  tell(sweeps, R"({"raidsNum": 2})");
  // The record turns the end time into the time left, 5600 - 5500. An update that brings no new
  // end must not subtract the clock a second time.
  CHECK(sweeps->recoveryET == 100);
}

TEST_CASE("a trial's view opens on its days and hours, also across midnight") {
  playWith(
      R"({"base_exercise": [{"sort": 1, "jump": "Night", "show": 1, "week": "1,7", "starttime": "22.00,14.00", "endtime": "2.00,14.30"}]})");
  // The first day of Unix time was a Thursday, so three days later it is Sunday. Taking off the
  // time zone makes it midnight by the game's clock.
  const int sunday = 3 * 86400 - GameConfig::TIMEZONE * 3600;
  const struct {
    int hour, minute;
    bool open;
  } cases[] = {{23, 30, true}, {1, 15, true}, {12, 0, false}, {14, 5, true}, {14, 30, true}, {14, 31, false}, {-1, 0, false}};
  for (const auto& [hour, minute, open] : cases) {
    Singleton::curServerTime(sunday + hour * 3600 + minute * 60);
    CHECK(OpenFunc::IsOpen("Night", {}, false) == open);
  }
}

TEST_CASE("a plan's parts follow its latest property, and a bank's parts its first") {
  const auto plan = told<Base_plan>(R"({"property": "NULL"})");
  const auto bank = make<User_activityBank>();
  CHECK(plan->propertyDataSeven().isObject());
  CHECK(plan->propertyDataOnce().isNull());
  for (const char* property : {R"({"0": 1, "1": 2})", R"({"0": 3, "1": 4})"}) {
    fill(*plan, {{"property", property}});
    fill(*bank, {{"property", property}});
    // The bank stays with the 1 of its first property, even after the second has been filled in.
    CHECK(bank->propertyDataOnce() == 1);
  }
  // Reads the part "1" of the second property. The plan had already been asked once, for "NULL",
  // so an answer remembered from then would be wrong.
  CHECK(plan->propertyDataSeven() == 4);
  // Comparing two times makes the time zone cancel out. Extra spaces before and within a time are
  // tolerated.
  CHECK(Base_plan::changeTimer("2024-05-01 18:00:05") - Base_plan::changeTimer(" 2024-05-01  17:59:00") == 65);
}

TEST_CASE("the manor reads line-ups, tasks and cells in all forms that the server sends") {
  playWith(R"({"base_homeland_camp_task_info": [{"key_info": "runeCon", "info": "{0} of rank {1}"}]})");
  const auto camp = told<User_homeland_camp>(R"({"formation": "2#1,2,3,4"})");
  tell(camp, R"({"fight_num": 1})");
  // The number before "#" goes to formation_phid, and the four places are filled up to five with a
  // 0. The update in between doesn't mention the formation and must not take it apart again.
  CHECK((camp->formation == "1,2,3,4,0" && camp->formation_phid == "2"));
  CHECK(told<User_homeland_goldore>(R"([{"total": 5}])")->total == 5);
  const auto cell = told<User_homeland_cell>(R"({"name": "Ann", "avatar": 4})");
  tell(cell, R"({"name": null})");
  // A null name leaves the old one in place without an error, while the avatar ends up as 1, not
  // as the 4 that was sent first.
  CHECK((cell->name == "Ann" && cell->avatar == 1 && takeErrors().empty()));
  const auto task = makeFrom<User_homeland_camp_task>({{"basic_condition", R"({"fightCon": 900}#{"runeCon": "2,3"})"}});
  // The conditions are separate JSON objects joined by "#", so the text can't be parsed as one.
  // The second gives its two numbers to the info of "runeCon".
  CHECK(task->taskBaseInfo()[1]->FormationInfo() == "2 of rank 3");
  const auto row = told<Base_homeland_camp_task>(R"({"finish": "600|spar:10"})");
  // Each 600 seconds begun cost 10, so 601 cost 20. There is a minimum of one such step, even with
  // no time left.
  CHECK((row->finishPrice(601) == 20 && row->finishPrice(0) == 10));
}

TEST_CASE("ranks, levels and points find their rows") {
  playWith(R"({"base_ladder_rank": [{"id": 1, "limitRank": "1,1"}, {"id": 2, "limitRank": "2,10"}, {"id": 3, "limitRank": "5001,9000"}],
    "base_pk_match_exp": [{"lv": 1, "exp": 0}, {"lv": 2, "exp": 100}, {"lv": 3, "exp": 300}], "base_pet": [{"id": 5, "isShow": 1, "quality": 4}],
    "base_pet_illustration": [{"quality": 4, "lv": 1, "property": {"hp": 1}}, {"quality": 4, "lv": 2, "num": 9, "property": {"hp": 2}}, {"quality": 3, "lv": 1, "property": {"hp": 50}}],
    "base_maid_exp": [{"mid": 1, "lv": 1, "proPet": {"hp": 1}}, {"mid": 1, "lv": 3, "proPet": {"hp": 2}}, {"mid": 1, "lv": 4, "proPet": {"hp": 4}}]})");
  // Rank 11 falls into the gap between 10 and 5001, and 99999 lies beyond the last row. Both get
  // the last division.
  for (const auto& [rank, division] : {std::pair{1, 1}, {10, 2}, {11, 3}, {99999, 3}})
    CHECK(Base_ladder_rank::ofRank(rank)->id == division);
  const auto practice = told<User_pk_match>(R"({"exp": "21:5,2:150,3:1000"})");
  // Career 1 has no entry, as 21 is another number, and starts at level 1. 150 lies between the
  // marks 100 and 300, and 1000 stays at the highest level there is.
  CHECK(Numbers{practice->CurrBaseByCareer(1)->lv, practice->CurrBaseByCareer(2)->lv, practice->CurrBaseByCareer(3)->lv} ==
        Numbers{1, 2, 3});
  const auto [lv, cur, max] = User_pk_match::GetExpInfo(150);
  // The 50 are counted from the start of level 2, but the 300 is the next level's mark as it
  // stands in the table, not the 200 between the two.
  CHECK(Numbers{lv, cur, max} == Numbers{2, 50, 300});
  const auto entry = told<User_HeroBook>(R"({"pid": 5, "lv": 2})");
  // The page adds up the rows of the pet's quality up to its level, 1 + 2. The row of quality 3
  // stays out.
  CHECK((entry->num == 9 && entry->property.hp == 3));
  CHECK(User_maid::bonusOf({{told<User_maid>(R"({"mid": 1, "lv": 3})"), told<User_maid>(R"({"mid": 1, "lv": 2})")}}, false).hp == 3);
}

TEST_CASE("small records calculate what their pages show") {
  // The first placeholder takes the first word although its number is 5. The {#2} inside that word
  // isn't filled in again.
  CHECK(told<Base_ranking_note>(R"({"info": "{#5} beat {{#1}} {x}"})")->GetInfo(std::vector<std::string>{"{#2}"}) == "{#2} beat #1#} {x}");
  const auto sign = told<User_sign>(R"({"statusWeek": "1,0,3,2,,1", "statusMonth": "1,0,3"})");
  // Days marked 1 or 3 count as signed, those with 0, 2 or nothing don't.
  CHECK((sign->weekSignNum == 3 && sign->mthSignNum == 2 && !sign->GetHasBuLingBuyMth() && sign->GetStatusWeekBuyDay(0) == -1));
  tell(sign, R"({"statusMonth": "1,1,3,0"})");
  CHECK(sign->GetHasBuLingBuyMth());
  const auto attempts = told<Base_copyactivity_num>(R"({"cost": "spar:10,spar:20"})");
  // Attempts beyond the list cost as much as its last entry.
  CHECK((attempts->moneyNum(0) == 10 && attempts->moneyNum(5) == 20));
  // Three levels of 1.5 make 4.5, which becomes 5.
  CHECK(told<CityFightDispatchJsVO>(R"({"produces": [{"quality": 2, "rateLv": 1.5}]})")->QualityProduces(2)->GetRate(3, false) == 5);
  const auto ladder = told<User_ladder>(R"({"two_matches": 3, "players": [{"uid": 1}, null, {"uid": 2}]})");
  CHECK((ladder->two_matches == 1 && ladder->two_matches2 == 3 && ladder->players.size() == 2));

  const auto weekend = told<UserWeekendPlan>(R"({"list": [{"id": 3}, {"id": 1, "name": "Small"}]})");
  tell(weekend, R"({"list": {"id": 1, "cur": 2}})");
  // The awards are sorted by id, which puts 1 first. The update sends a single award instead of a
  // list, and it is merged into the old one: cur is new and the name stays.
  CHECK((weekend->listAwards.size() == 2 && weekend->listAwards[0]->name == "Small" && weekend->listAwards[0]->cur == 2));
  const auto eggs = told<EggGameData>(R"({"pid": 2})");
  eggs->SetBaseData(Json::parse(
      R"([{"pid": 2, "type": 2, "cost1": "1_1001:5,gold"}, {"pid": 2, "type": 1, "cost1": "1_7:1"}, {"pid": 3, "type": 2, "cost1": "1_8:1"}])"));
  // Rows of other pids are left out. The costs come from type 2, and "gold" is skipped as it has
  // no amount.
  CHECK((eggs->ListBaseData.size() == 2 && eggs->costDic == std::map<int, int>{{1001, 5}}));
  User_copyactivity_reward orders;
  for (const char* enemies : {"", "[1]", "[2]"}) orders.baseEnemyList.add(makeFrom<Base_rewardorder_enemy>({{"enemyData", enemies}}));
  // The keys are the places in the list. The enemy without data is left out but keeps its number,
  // so the next one is still 1.
  CHECK(orders.enemyDataJsonStr() == R"({"1":[[1]],"2":[[2]]})");
  User_chest_common chest;
  // A list with something that isn't a number is refused as a whole: the id is still 4 from the
  // first call, although the 5 came before the bad entry.
  CHECK((chest.SetData(split("4,2,1.5,0,3,9,1")) && !chest.SetData(split("5,2,x,0,3,9,1")) && chest.id == 4));
}

TEST_CASE("a sound switch works only in its own place, and not while all sound is off") {
  const Kept kept{soundPlace, setSoundStatus};
  // Static so that the function below can reach it without a capture. It is emptied at the start
  // because it outlives a run of the test.
  static std::string heard;
  heard = "";
  setSoundStatus = [](SoundPlace place, bool on) { heard += format("{0}{1} ", int(place), on ? "+" : "-"); };
  User_options options;
  soundPlace = [] { return SoundPlace::Fight; };
  options.isPlayTownsMusic(true);
  options.isPlayUiMusic(true);
  options.isPlayFightMusic(true);
  soundPlace = [] { return SoundPlace::Town; };
  options.isStopAllMusic(true);
  options.isStopAllMusic(false);
  // In the fight one of the three switches is heard, as 1+. In town, stopping all sound turns 0
  // and 2 off and the release turns them on again, while 1 stays silent because its place is
  // elsewhere.
  CHECK(heard == "1+ 0- 2- 0+ 2+ ");
}
