/*
 * Checks how the stats, fight power, looks and skills of heroes follow from table rows and server
 * replies. The fixture Heroes opens small tables, creates the ports, loads replies for player 7
 * into them and refreshes once, so that a test starts with calculated heroes. Tests of changes
 * then load a further reply, note a keyword with AddKeyWord, call refresh and compare with the
 * values from before. The tests at the end check the arithmetic of Property and Formula, with the
 * coefficients of the same tables.
 */
#include <doctest/doctest.h>

#include "data/equipment/EquipPort.h"
#include "data/equipment/Port_gem.h"
#include "data/heroes/PetPort.h"
#include "data/heroes/growth.h"
#include "data/items/DressPort.h"
#include "data/player/UserPort.h"
#include "data/stats/Formula.h"
#include "engine/core/log.h"
#include "framework/DataPort.h"
#include "services/Singleton.h"
#include "spare/data/Formula.h"
#include "tests/kept.h"
#include "tests/tables.h"

// Player 7 with the leader 1001, and the heroes 1101 and 1102 with their equipment.
struct Heroes {
  const Kept kept{ridesBonus, titlesBonus, sciencePersonBonus};
  Heroes() {
    // Some rows are there to be left out: hero 1103 has isShow 0, and dress 63 is for sex 2 while
    // the leader has sex 1, so its pAtk of 5000 would stand out in the exact stats. Changing a
    // number here changes what the tests below expect.
    openTables(R"({
      "base_avatar": [{"id": 1}],
      "base_game_data": [{"name": "propertyCoefficient3", "data": "0.1,1.5,1.2,1.5,1.2,2,2,100,90,12,80,70,60,50"}, {"name": "ratioSkillLvProperty", "data": "0.4"},
                         {"name": "ratioHPPer", "data": "2"}, {"name": "ratioSkillCD", "data": "1,0.001"}, {"name": "ratioAtk2", "data": "3"},
                         {"name": "ratioEquip", "data": "0.3,0.7"}, {"name": "equipLvMax", "data": "120"}],
      "base_pet": [
        {"id": 1001, "isShow": 1, "lead": 1, "sex": 1, "career": 1, "card_type": 4, "hp": 1000, "Attack": 10, "urlSwf": "Girl"},
        {"id": 1101, "isShow": 1, "career": 2, "card_type": 1, "quality": 3, "heroType": 1, "urlPic": "a,b,c", "hp": 1234.5, "energy": 100, "Attack": 98.7, "mAtk": 12.1,
         "pDef": 45.3, "mDef": 33.3, "pArP": 1.7, "crit": 0.05, "hit": 0.93, "mov": 3.3, "pResis": 0.11, "hpAdvanceRate": 61.7, "AttackUp": 7.3, "pDefUp": 2.1,
         "mDefUp": 1.9, "CritUp": 0.0013, "hitUp": 0.0007, "skillProperty": "2:501,502,503"},
        {"id": 1102, "isShow": 1, "career": 3, "card_type": 1, "hp": 500}, {"id": 1103, "isShow": 0}],
      "base_grow": [{"grow": 1, "phase": 1}],
      "base_skill": [{"id": 501, "type": 1, "SetLv": 1}, {"id": 502, "type": 5}, {"id": 503, "type": 4}],
      "base_equip": [{"id": 31, "type": 1, "career": 5, "quality_solve": 2, "property": {"atk": 55.5, "hp": 300.3}, "propertyUp": {"pAtk": 3.3, "crit": 0.0007}},
                     {"id": 32, "type": 2, "property": {"pDef": 21.9}, "propertyUp": {"pDef": 1.1}}],
      "base_enchant": [{"quality_solve": 1, "lv": 3, "attributes": 9}, {"quality_solve": 2, "lv": 3, "attributes": 0.15}],
      "base_gem": [{"id": 201, "property": {"hp": 41.3, "atk": 9.9}}, {"id": 202, "property": {"crit": 0.0123, "pDef": 7.7}}],
      "base_equip_suit": [{"id": 1, "eids": "31,32,33", "property": "2_{\"hp\":111.1}|3_{\"hp\":1000}"}],
      "base_pet_bringup": [{"id": 1, "quality": 3, "ispercent": 0}, {"id": 3, "quality": 3, "base_attributes": {"hp": 20.2}, "full_attributes": {"hp": 0.011}},
                           {"id": 4, "quality": 3, "base_attributes": {"hp": 30.3, "atk": 2.2}, "full_attributes": {"pAtk": 0.017}}],
      "base_power_award": [{"lv": 5, "award": {"hp": 99.9, "pDef": 3.7}}],
      "base_dress": [{"id": 61, "sex": 1, "expirydays": -1, "isopen": 1, "part": 2, "urlswf": "hat", "property": {"hp": 13.3, "hp%": 0.05, "pDef%": 0.021}},
                     {"id": 62, "sex": 1, "expirydays": -1, "collectProperty": {"pAtk": 4.4}}, {"id": 63, "sex": 2, "expirydays": -1, "collectProperty": {"pAtk": 5000}}]
    })");
    for (const char* name : {"UserPort", "PetPort", "EquipPort", "Port_gem", "DressPort"}) DataPort::New(name);
    loop.destroyEnded();
    port<UserPort>()->Load(
        {{"uid", 7}, {"name", "Ann"}, {"lv", 40}, {"roleId", 1001}, {"fightlv", 5}, {"adventureFormation", "1101,0,1102"}});
    // position holds the pid of the hero who wears the item, so 1101 starts with two items and
    // 1102 with one.
    port<EquipPort>()->Load(
        Json::parse(R"([{"id": 1, "uid": 7, "eid": 31, "lv": 12, "enchant_lv": 3, "position": 1101, "gem": "201,1,202", "skillLv": 6},
                                            {"id": 2, "uid": 7, "eid": 32, "lv": 5, "position": 1101, "gem": "201"},
                                            {"id": 3, "uid": 7, "eid": 31, "lv": 2, "position": 1102, "gem": "0"}])"));
    port<DressPort>()->Load(Json::parse(R"([{"did": 62, "isgain": true}, {"did": 61, "isequip": "True"}, {"did": 63, "isgain": 1}])"));
    port<PetPort>()->Load(Json::parse(R"([{"id": 1, "uid": 7, "pid": 1001, "lv": 40},
        {"id": 2, "uid": 7, "pid": 1101, "lv": 37, "position": 1, "bringup_activation": "3,4", "bringup_attributes": "{\"hp\":5.5}"},
        {"id": 3, "uid": 7, "pid": 1102, "lv": 5}, {"id": 4, "uid": 7, "pid": 1103, "lv": 5}])"));
    refresh();
  }
  // An error that is logged anywhere in a test fails it here, even if its own checks pass.
  ~Heroes() { CHECK(join(takeErrors(), "; ") == ""); }
  // The step after a reply: UpdateRolePet recalculates what the noted keywords ask for, then the
  // notes are cleared. The reverse order would lose the notes before they had any effect.
  static void refresh() {
    port<PetPort>()->UpdateRolePet();
    port<PetPort>()->KeyWordClear();
  }
  static Ref<User_pet> hero(int pid = 1101) { return port<PetPort>()->GetUserPetPID(pid); }
};

// The values go into a Property because the loop walks the described members of that type. Each
// except hpNum is read through a float pointer, so a new described member of another type has to
// be skipped here too.
static std::string record(const StatValues& stats) {  // names and exact values of all stats that aren't 0
  Property all;
  static_cast<StatValues&>(all) = stats;
  std::string text;
  for (const Member& member : Described<Property>::type->members())
    if (member.name != "hpNum")
      if (const float value = *static_cast<const float*>(member.in(&all))) text += format("{0} {1} ", member.name, value);
  return text;
}
static Property stats(std::initializer_list<std::pair<float StatValues::*, float>> values) {
  Property stats;
  for (const auto& [stat, value] : values) stats.*stat = value;
  return stats;
}

using V = StatValues;

// The numbers can be traced by hand. mDef is 33.3 from the row, 36 steps of 1.9 up to level 37,
// and 1.23 from sciencePersonBonus: 102.93. crit is 0.05 + 36 * 0.0013, then 0.0123 from gem 202,
// 0.003 from the titles, and 11 steps of 0.0007 from the weapon at level 12, which its enchantment
// of 0.15 raises to 0.008855: together 0.120955.
TEST_CASE_FIXTURE(Heroes, "a hero's stats are exactly those that the server calculates") {
  ridesBonus = [] { return stats({{&V::hp, 77.7f}, {&V::pAtk, 8.1f}}); };
  titlesBonus = [] { return stats({{&V::hp, 10.1f}, {&V::crit, 0.003f}}); };
  // A nonzero addOrMul asks for rates, and zero for amounts to add.
  sciencePersonBonus = [](const Base_Property& row, int addOrMul) {
    if (row.id != 1101) return Property();
    return addOrMul ? stats({{&V::pAtk, 0.07f}, {&V::hp, 0.013f}}) : stats({{&V::hp, 12.5f}, {&V::mDef, 1.23f}});
  };
  hero()->UpdateData();
  hero()->coe = "1.1,1,1,1,0.9";
  // The hat's percentage doesn't apply to everything. For pDef, 45.3 + 36 * 2.1 from the hero,
  // 21.9 + 4 * 1.1 from item 32 and 7.7 from gem 202 make 154.9, which 0.021 raises to 158.1529.
  // The 3.7 from base_power_award comes after that: 161.8529. The comparison is exact, so even a
  // reordered sum can fail it.
  const Property all = hero()->Property();
  // calculated by a separate program, with each step rounded to 32 bits
  CHECK(record(all) == record(stats({{&V::hp, 4102.66113f},
                                     {&V::energy, 100},
                                     {&V::pAtk, 599.232666f},
                                     {&V::pResis, 0.11f},
                                     {&V::pDef, 161.85289f},
                                     {&V::mAtk, 12.1f},
                                     {&V::mDef, 102.93f},
                                     {&V::pArP, 1.7f},
                                     {&V::crit, 0.120954998f},
                                     {&V::hit, 0.955200016f},
                                     {&V::mov, 3.3f},
                                     {&V::moveSpd, 3.3f}})));
  CHECK(all.FightPower() == 1717.81213f);
  CHECK(hero()->FightPower() == 2245);
}

TEST_CASE_FIXTURE(Heroes, "a changed gem recalculates only its own hero") {
  const int before = hero()->FightPower(), other = hero(1102)->FightPower();
  CHECK(User_pet::UserFightPower() == before + other);
  hero(1102)->coe = "100,1,1,1,100";  // multiplies this hero's power as soon as it is calculated again
  int told = 0;
  port<PetPort>()->onValueChanged.add(forever(), [&] { ++told; });
  // The reply leaves out the position, and item 2 still belongs to 1101 afterwards: fields that a
  // reply doesn't name keep their values.
  port<EquipPort>()->Load(Json::parse(R"({"id": 2, "lv": 5, "eid": 32, "gem": "201,201"})"));
  port<PetPort>()->AddKeyWord("equip", 1);
  CHECK(hero()->FightPower() == before);  // the power stays the same until the reply has been processed
  refresh();
  CHECK(hero()->FightPower() > before);
  // The large coe would show at once, so an equal power proves that 1102 wasn't calculated again.
  CHECK(hero(1102)->FightPower() == other);
  CHECK(User_pet::UserFightPower() == hero()->FightPower() + other);
  CHECK(told == 3);
  port<PetPort>()->AddKeyWord("title", 1);  // titles count for all heroes
  refresh();
  CHECK(hero(1102)->FightPower() > other);
}

TEST_CASE_FIXTURE(Heroes, "equipment that is handed over strengthens its new owner") {
  const int weak = hero(1102)->FightPower(), strong = hero()->FightPower();
  // Item 1 moves from 1101 to 1102, and item 3, which 1102 wore, is removed. The reply names just
  // the new owner, but the former one must be recalculated too, or it would keep the power of a
  // weapon that it no longer has.
  port<EquipPort>()->Load(Json::parse(R"([{"id": 1, "lv": 12, "eid": 31, "position": 1102}, {"id": 3, "remove": 1}])"));
  port<PetPort>()->AddKeyWord("equip", 1);
  refresh();
  CHECK(hero(1102)->FightPower() > weak);
  CHECK(hero()->FightPower() < strong);
  CHECK(hero(1102)->Equips().size() == 1);
}

TEST_CASE_FIXTURE(Heroes, "other players' heroes have the values that the server sent") {
  const Ref<User_pet> other =
      make<User_pet>(Json::parse(R"({"uid": 8, "pid": 1101, "lv": 1, "dressid": "0,61", "equips": [{"id": 9, "eid": 32, "lv": 1}]})"));
  CHECK(!other->IsPlayer());
  CHECK(other->Equips().size() == 1);
  CHECK(other->UserDresses()[0]->did == 61);
  const float plain = other->Property().hp;
  // This is the bare value of the table row: item 32 gives pDef alone, and the player's own
  // bonuses to hp don't count for others.
  CHECK(plain == 1234.5f);
  other->Set(User_pet::RideProperty, stats({{&V::hp, 100}}));
  other->Set(User_pet::SciencePersonPropertyMul, stats({{&V::hp, 1}}));
  // A rate of 1 adds the whole value once more, and the ride's 100 isn't multiplied: 2 * 1234.5 +
  // 100 = 2569.
  CHECK(other->Property().hp == 2 * plain + 100);
  other->Property(stats({{&V::hp, 3}}));  // replaces all stats, as for holy towers, which have their own
  CHECK(other->Property().hp == 3);
  CHECK(make<User_pet>(Json::parse(R"({"uid": 8, "pid": 424242, "lv": 1})"))->FightPower() == 0);  // a hero of a newer version
}

TEST_CASE_FIXTURE(Heroes, "the leader's looks follow the leader's clothes and weapon") {
  const Ref<User> user = port<UserPort>()->GetUser();
  CHECK(port<UserPort>()->Role()->pid == 1001);
  CHECK(user->pet == "2");
  port<EquipPort>()->Load(Json::parse(R"({"id": 3, "lv": 2, "eid": 31, "position": 1001})"));
  port<PetPort>()->AddKeyWord("equip", 1);
  refresh();
  CHECK(hero(1001)->UserDresses().size() == 1);
  // The hat has part 2 in its row and stands in the second of the four places.
  CHECK(user->dress == ",hat,,0");
  CHECK(user->equip == "31");
  CHECK(hero(1001)->curCareer() == 5);  // the weapon's career
  // 1101 wears a weapon of the same row, with career 5, but keeps the career 2 of its own row.
  CHECK(hero()->curCareer() == 2);
}

TEST_CASE_FIXTURE(Heroes, "replies add heroes, announce them and note what has changed") {
  const Ref<PetPort> heroes = port<PetPort>();
  CHECK(heroes->GetAllUserPet().size() == 3);  // 1103 isn't in the game
  int fresh = 0;
  heroes->onPetNewChanged.add(forever(), [&] { ++fresh; });
  // Taken before the reply, so the next checks also show that the reply changes the existing
  // object and doesn't replace it.
  const Ref<User_pet> same = hero();
  heroes->Load(Json::parse(R"({"pid": 1101, "lv": 38, "skill": "1,2"})"));
  CHECK(same->lv == 38);
  CHECK(same->position == 1);
  CHECK(heroes->UpdateKeyWord == KeyWords{{"pet1101", 1}, {"skill1101", 1}});
  CHECK(fresh == 0);
  heroes->AddKeyWord("equip", 5);
  // A smaller value doesn't overwrite a greater one that was noted before.
  heroes->AddKeyWord("equip", 1);
  CHECK(heroes->UpdateKeyWord["equip"] == 5);
}

TEST_CASE_FIXTURE(Heroes, "each bonus applies to its own kind of unit") {
  // posBuff decides for the targets 11 to 13: 39 fits 11, 20 fits 12 and 10 fits 13, while 40
  // doesn't fit 13.
  struct Case {
    int target;
    User_pet::DataType kind;
    int posBuff;
    bool hit;
  };
  using enum User_pet::DataType;
  for (const auto& [target, kind, posBuff, hit] : {Case{1, SiegeCar, -1, true},
                                                   {10, SiegeCar, -1, true},
                                                   {2, SiegeCar, -1, false},
                                                   {20, DefensiveTower, -1, true},
                                                   {2, BasePet, -1, true},
                                                   {3, BasePet, -1, false},
                                                   {5, BasePet, -1, true},
                                                   {11, BasePet, 39, true},
                                                   {12, BasePet, 20, true},
                                                   {13, BasePet, 10, true},
                                                   {13, BasePet, 40, false},
                                                   {14, BasePet, 0, false},
                                                   {7, BasePet, 10, false}}) {
    const Ref<User_pet> unit = make<User_pet>(kind);
    // The row of 1101 has career 2. As a BasePet the unit is hit by target 2 and not by 3, but as
    // a SiegeCar not even by 2.
    unit->pid = 1101;
    unit->posBuff = posBuff;
    CAPTURE(target);
    CHECK(unit->IsTargetToProperty(target) == hit);
  }
}

TEST_CASE_FIXTURE(Heroes, "the skill texts of table rows and records are read") {
  // Each skill id becomes a 0, and the list is repeated after the #: two ids in group 1 give
  // 0,0#0,0. A group without ids keeps its number and the colon.
  CHECK(User_pet::BaseSkill2User("1:101,102|2:201", 0) == "1:0,0#0,0|2:0#0");
  CHECK(User_pet::BaseSkill2User("7", 0) == "7:");
  CHECK(hero()->Skills().size() == 3);
  CHECK(hero()->Skills()[0]->lv == 37);
  CHECK(hero()->PassiveSkills().size() == 1);
  CHECK(hero()->CurUrlPic() == "a");
  CHECK(AoyiStatus("2:1,0,1:-1").GetCurStatus(2) == 1);
  CHECK(AoyiStatus("2:1,0,1:-1").GetCurStatus(3) == 0);
}

// --- the arithmetic of stats

TEST_CASE_FIXTURE(Heroes, "stats are read from texts") {
  // herotype 2 turns atk into mAtk, without a type it gives way to the pAtk in the same text, and
  // equipment keeps it as atk. A keySub of % picks the keys with that ending, so one text yields
  // hp as the amount 500 or as the rate 0.1.
  struct Case {
    const char* text;
    StatText how;
    const char* stats;
  };
  for (const auto& [text, how, expected] : {Case{R"({"atk":50,"pAtk":70})", {}, "pAtk 70 "},
                                            {R"({"atk":50,"pAtk":70})", {.herotype = 2}, "pAtk 70 mAtk 50 "},
                                            {R"({"atk":50,"pAtk":"70"})", {.isEquip = true}, "atk 50 pAtk 70 "},
                                            {R"({"mov":3})", {}, "moveSpd 3 "},
                                            {R"({"hp%":0.1,"hp":500})", {}, "hp 500 "},
                                            {R"({"hp%":0.1,"hp":500})", {.keySub = "%"}, "hp 0.1 "},
                                            {"", {}, ""}})
    CHECK(record(Property(text, how)) == expected);
  CHECK(Property(R"({"mov":3})").GetValue("mov") == 0);
}

TEST_CASE_FIXTURE(Heroes, "only rates scale beyond the eight main stats") {
  Property a = stats({{&V::hp, 1000}, {&V::crit, 0.5f}, {&V::mov, 3}, {&V::moveSpd, 4}, {&V::atkSpeed, 2}, {&V::atk, 30}});
  CHECK(record(a * 2.f) == "hp 2000 crit 0.5 mov 3 moveSpd 4 atkSpeed 2 ");
  Property b = stats({{&V::hp, 0.25f}, {&V::mov, 1}, {&V::moveSpd, 1}});
  // Without _isUpRate, b is a plain factor: 1000 * 0.25 = 250, and crit and atkSpeed vanish
  // because b has 0 there.
  CHECK(record(a * b) == "hp 250 mov 3 moveSpd 4 ");
  b._isUpRate = true;
  // As a rate, b is added to 1 first: 1000 * 1.25 = 1250 and 4 * 2 = 8, while a 0 in b changes
  // nothing.
  CHECK(record(a * b) == "hp 1250 crit 0.5 mov 3 moveSpd 8 atkSpeed 2 ");
  a._isUpRate = true;
  // With a rate on the left, crit is scaled too, and atkSpeed is multiplied by 1 plus the factor:
  // 2 * (1 + 2) = 6.
  CHECK(record(a * 2.f) == "hp 2000 crit 1 mov 3 moveSpd 4 atkSpeed 6 ");
  CHECK(record(a + a) == "hp 2000 crit 1 mov 6 moveSpd 8 atkSpeed 4 ");
}

TEST_CASE_FIXTURE(Heroes, "fight power is never negative, and calculated only once") {
  Property p = stats({{&V::hp, 10}, {&V::evd, -100}});
  CHECK(p.FightPower() == 0);
  CHECK(p.FightPowerNonPerson() == 1);
  p.hp = 1e9f;
  // The first call stored its result, a tenth of hp, so later changes to the stats don't reach it.
  // A Copy calculates afresh: 1e9 / 10 = 1e8.
  CHECK(p.FightPowerNonPerson() == 1);
  CHECK(p.Copy().FightPowerNonPerson() == 1e8f);
}

TEST_CASE_FIXTURE(Heroes, "values grow by their formulas") {
  using namespace Formula;
  CHECK(Formula_Skill_HP(100, 1, true) == 200);
  CHECK(Formula_Skill_HP(100, 20, true) == 100);
  CHECK(Formula_Skill_HP(100, 2, false) == 197.664093f);
  CHECK(Formula_Skill_HP(100, 60, false) == 99.9999161f);
  CHECK(Formula_CD(10, 1) == 10);
  // Level 3 of 210 is 1.4 %, which counts as 1 and saves a thousandth: 9.99, cut down to 9.
  CHECK(Formula_CD(10, 3) == 9);
  CHECK(Formula_CD(1000, 21) == 990);  // level 21 of 210 is 10 %, and each per cent saves a thousandth
  CHECK(Formula_ATK(100, 5, 0) == 100);
  CHECK(Formula_ATK(100, 5, 3) == 110);
  CHECK(Formula_ATK2(100, 9, 2) == 300);
  Property skill = stats({{&V::hp, 100.1f}, {&V::crit, 0.3f}, {&V::atkSpeed, 0.5f}, {&V::mov, 2}});
  // ratioSkillLvProperty is 0.4, hence 100.1 * 0.4 = 40.04 at level 1. atkSpeed fits two rate
  // products: 0.5 * (1 + 0.4) = 0.7, then 0.7 * (1 + 1) = 1.4.
  CHECK(record(Formula_PRO(skill, 1, 0)) ==
        record(stats({{&V::hp, 40.0400009f}, {&V::crit, 0.120000005f}, {&V::mov, 2}, {&V::atkSpeed, 1.39999998f}})));
  // The call marks its argument as a rate, and the mark stays for the calls below.
  CHECK(skill._isUpRate);
  CHECK(record(Formula_PRO(skill, 7, 0)) ==
        record(stats({{&V::hp, 53.4760513f}, {&V::crit, 0.160267889f}, {&V::mov, 2}, {&V::atkSpeed, 1.63489592f}})));
  CHECK(record(Formula_PRO(skill, 7, 1)) ==
        record(stats({{&V::hp, 43.9503708f}, {&V::crit, 0.131719396f}, {&V::mov, 2}, {&V::atkSpeed, 1.46836305f}})));
  // The factor comes from ratioEquip and equipLvMax: 0.3 + 0.7 * 33 / 120 = 0.4925, and 100.1 *
  // 0.4925 = 49.29925.
  CHECK(record(Formula_equipProperty(stats({{&V::hp, 100.1f}, {&V::crit, 0.3f}}), 33)) ==
        record(stats({{&V::hp, 49.2992477f}, {&V::crit, 0.600000024f}})));
}
