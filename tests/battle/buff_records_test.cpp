/*
 * Checks how a buff's row turns into numbers and text at a given level. SetBuffDataValues adds
 * increments to a JSON object, User_skill_buff serves one row at its level, and Info and
 * GetIntroduce fill the placeholders of its description. The tables are shared, so each test that
 * reads them fills them first.
 */
#include <doctest/doctest.h>

#include "data/heroes/HeroTables.h"
#include "data/heroes/PetPort.h"
#include "data/heroes/User_skill.h"
#include "data/mounts/User_ride.h"
#include "tests/content.h"
#include "tests/tables.h"

// A number becomes value + steps * increment: atk is 10 + 3 * 2 = 16. The expected texts also fix
// the rounding, to four decimals for a plain number (0.3142) but two within a list (1.5 + 3 *
// 0.125 = 1.875 gives 1.88). Booleans, nulls and empty lists are dropped.
TEST_CASE("a buff's parameters grow with its level") {
  const struct {
    const char *data, *up;
    int steps;
    const char* expected;
  } cases[] = {
      {"", "", 1, "{}"},
      {R"({"a":true,"b":null,"l":[]})", "", 1, "{}"},
      {R"({"n":5,"t":"x","l":[1,2]})", "", 4, R"({"n":5,"t":"x","l":[1,2]})"},
      {R"({"x":0.31416})", R"({"x":0})", 1, R"({"x":0.3142})"},
      {R"({"atk":10,"rate":[1.5,2],"data":{"hp":100}})", R"({"atk":2,"rate":[0.125,0.1]})", 3,
       R"({"atk":16.0,"rate":[1.88,2.3],"data":{"hp":100}})"},
      {R"({"all":[{"hp":1},{"hp":2}]})", R"({"all":[{"hp":0.5},{}]})", 3, R"({"all":[{"hp":2.5},{"hp":2}]})"},
  };
  for (const auto& each : cases) CHECK(SetBuffDataValues(each.data, each.up, each.steps).dump() == Json::parse(each.expected).dump());

  CHECK_THROWS(SetBuffDataValues("[1]", "", 1));
  CHECK_THROWS(SetBuffDataValues(R"({"n":1})", R"({"n":"much"})", 1));
  CHECK_THROWS(SetBuffDataValues(R"({"l":[1,2]})", R"({"l":[1]})", 1));
}

static void openBuffTables() {
  openTables(R"({
    "base_skill_buff": [{"id": 1, "type": 1002, "ratio": 35, "ratio_up": 5, "cd": 2.1, "duration": "3", "duration_up": "0.5",
                         "data": {"hp": 0.2567, "n": 5, "atk": 10, "data": {"deep": 4}}, "data_up": {"atk": 2}, "info": "#n# for #duration# s"}],
    "base_skill": [{"id": 7, "damageIds": "70"}],
    "base_skill_damage": [{"id": 70, "Percentage": 2, "data": "3"}]})");
}

// Ratio and Duration grow from the second level on, the entries of data from the first: the ratio
// is 35 at level 1 and 35 + 2 * 5 = 45 at level 3, but atk is already 10 + 2 = 12 at level 1.
TEST_CASE("a buff's numbers come from its row at its level, unless they were set") {
  openBuffTables();
  User_skill_buff first(1, 1), third(3, 1), unknown(1, 2);
  CHECK(first.Ratio() == 35);
  CHECK(first.Values()["atk"].text() == "12");
  CHECK(first.Frequence() == -1);
  CHECK(third.Ratio() == 45);
  CHECK(third.Duration() == 4);
  third.ratio = 100;
  CHECK(third.Ratio() == 100);
  CHECK(unknown.Type() == -1);
  CHECK(unknown.Info() == "");
}

TEST_CASE("a buff's description replaces its placeholders") {
  openBuffTables();
  const User_skill_buff buff(1, 1);
  const std::pair<const char*, const char*> cases[] = {{"#ratio#", "35"},  {"#cd,FU0#", "3"},     {"#hp,*,100,FD1#", "25.6"},
                                                       {"#n,*,100#", "5"}, {"#deep,/,8#", "0.5"}, {"#nothing#", "0"}};
  for (const auto& [placeholder, expected] : cases) {
    buff.BaseSkillBuff()->info = format("No. # 1: {0}!", placeholder);
    CHECK(buff.Info() == format("No. # 1: <color=#FF6400FF>{0}</color>!", expected));
  }
}

TEST_CASE("a buff's description uses the attack of the hero or mount that has it") {
  openBuffTables();
  const Ref<Base_skill_buff> row = HeroTables::ListBaseSkillBuffs.find(1);
  CHECK(row->GetIntroduce() == "<color=#57A64A>5</color> for <color=#57A64A>3</color> s");

  const Ref<Base_ride> ride = make<Base_ride>();
  ride->mAtk = 10.5f;
  ride->mAtkUp = 2.5f;
  ride->skillid = "7L1";
  CHECK(row->GetIntroduce(ride, "#s_atk# #percentage#", 3) == "<color=#57A64A>28</color> <color=#57A64A>93</color>");
  CHECK(row->GetIntroduce(ride, "#s_atk#", 0) == row->GetIntroduce(ride, "#s_atk#", 1));
}

TEST_CASE("every skill and buff of the game has a whole description, and parameters that can be read") {
  useContent();
  for (const Ref<Base_skill>& row : PetPort::ListBaseSkill.all()) {
    CAPTURE(row->id);
    // Colour tags have a # of their own, so they are taken out first. One that is left belongs to
    // a placeholder that nothing replaced.
    CHECK(replaced(User_skill(5, 0, row->id, 0).Info(), "color=#", "").find('#') == std::string::npos);
  }
  for (const Ref<Base_skill_buff>& row : HeroTables::ListBaseSkillBuffs.all()) {
    CAPTURE(row->id);
    CHECK(User_skill_buff(5, row->id).Values().isObject());
    CHECK(replaced(row->GetIntroduce(), "color=#", "").find('#') == std::string::npos);
  }
}
