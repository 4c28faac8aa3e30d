/*
 * Checks that the game and the server agree on how skills are raised, awakened and used. Most
 * cases put a hero into an exact state with server commands, send the game's own request and read
 * the result from the game's records. Where a rule exists on both sides, the game's verdict is
 * taken first and the request is sent whatever it says, so the server must come to the same result
 * by itself.
 */
#include <doctest/doctest.h>

#include "battle/objects/FightDataVo.h"
#include "battle/session/GameInfo.h"
#include "battle/session/fighters.h"
#include "data/equipment/EquipPort.h"
#include "data/heroes/PetPort.h"
#include "data/player/UserPort.h"
#include "engine/io/files.h"
#include "features/skills/HeroPetMovieController.h"
#include "features/skills/hero/points.h"
#include "features/skills/hero/widgets.h"
#include "features/skills/raising.h"
#include "spare/skills/TacticsSkillProperty.h"
#include "tests/game.h"
#include "ui/tips/TipPort.h"
#include "ui/views/templates.h"

using namespace skills;

namespace {
// A veteran with the archer 1003 at level 30.
struct Student : Game {
  Student() : Game({.veteran = true}) { play("server call Start.hero with pid = 1003, level = 30, step = 16, many = 0"); }
  static Ref<User_pet> archer() { return port<PetPort>()->GetUserPetPID(1003); }
  // Sends a request and runs the game until the reply comes, for at most 2 seconds. True means
  // just that there was a reply: the caller has to look at the hero to see whether the step was
  // taken.
  bool asks(const char* request, const Json& parameters) {
    answered = false;
    api(forever(), request, parameters, [this] { answered = true; });
    return drive.until([&] { return answered; }, 2);
  }
  // A member and not a local of asks, because a reply may still arrive after asks has given up
  // waiting.
  bool answered = false;
};
}  // namespace

TEST_CASE_FIXTURE(Student, "raised, awakened and opened skills count in the next battle and in the hero's power") {
  const int power = archer()->FightPower();
  REQUIRE(asks("Skill.UpdateSkillLv", {{"pid", 1003}, {"skillid", 10032}, {"career", 2}}));
  CHECK(archer()->FightPower() > power);
  // The book 1301 brings the skill 901, which has to be awakened before the next request can raise
  // it to level 2.
  REQUIRE(asks("Skill.setSkillAwake", {{"pid", 1003}, {"item_id", 1301}, {"index", 1}}));
  REQUIRE(asks("Skill.UpdateSkillLv", {{"pid", 1003}, {"skillid", 901}, {"career", 2}}));

  // Built after the requests, as the fighter is made from the hero's state at this moment.
  const Ref<FightDataVo> fighter = GetFightData(archer(), false, false, true);
  CHECK(fighter->skills.find("10032")->us->Data() == doctest::Approx(2.66));
  std::map<int, int> levels;
  for (const Ref<User_skill_buff> buff : fighter->passiveBuffs) levels[buff->bid] = buff->lv;
  CHECK(levels[101411] == 1);       // the passive skill
  CHECK(levels[102013] == 1);       // the secret art
  CHECK(levels[220512] == 2);       // the awakened skill
  CHECK(!levels.contains(101812));  // of the skill 903, which isn't awakened
}

TEST_CASE_FIXTURE(Student, "the talents of a hero's grades and the abilities of the phase count in the next battle") {
  const Ref<FightDataVo> fighter = GetFightData(archer(), false, false, true);
  std::vector<int> talents;
  // A grade above 0 marks a talent, which keeps the hero's other passive buffs out of the list.
  for (const Ref<User_skill_buff> buff : fighter->passiveBuffs)
    if (buff->BaseSkillBuff()->grade > 0) talents.push_back(buff->BaseSkillBuff()->grade);
  CHECK(talents == std::vector{2, 3});
  REQUIRE(fighter->currentGrowChange());
  const std::vector<BuffData>& abilities = fighter->currentGrowChange()->blindBuffDic().at("Passive");
  REQUIRE(abilities.size() == 1);
  CHECK(abilities[0].skillBuff()->BaseSkillBuff()->name == "Yew and Horn");
}

TEST_CASE_FIXTURE(Student, "the game and the server refuse the same steps of a skill") {
  struct Case {
    const char* why;
    int skillLv, heroLv, gold;
    bool allowed;
  };
  // The first two cases differ by one coin: 1800 is exactly the price from level 4 to 5 and leaves
  // 0. The others have gold to spare, so that only the level can be the reason for a refusal.
  for (const Case& step : {Case{"all is there", 4, 10, 1800, true},
                           {"a coin short", 4, 10, 1799, false},
                           {"too young for this level", 4, 9, 9999, false},
                           {"as high as the hero", 1, 1, 9999, false},
                           {"at max level", 20, 60, 99999, false}}) {
    CAPTURE(step.why);
    play(format("server call Start.hero with pid = 1003, level = {0}, step = 16, many = 0", step.heroLv));
    play(format(
        "server call Skills.write with hero = user_pet[1003], kind = 0, ids = list(), levels = list(1, {0}, 1), slots = list(0, 0, 0)",
        step.skillLv));
    play(format("server set user.gold = {0}", step.gold));
    // Index 1 is the skill 10032, whose level was written as the middle one of the three above.
    CHECK(mayRaise(*normalSkillsOf(archer(), 2)[1]) == step.allowed);
    asks("Skill.UpdateSkillLv", {{"pid", 1003}, {"skillid", 10032}, {"career", 2}});
    // The bool counts as 1, so the level rises by one if the step is allowed and stays otherwise.
    CHECK(archer()->Skills()[1]->lv == step.skillLv + step.allowed);
    CHECK(loadedPlayer()->gold == (step.allowed ? 0 : step.gold));
  }
}

TEST_CASE_FIXTURE(Student, "souls awaken a skill only if its page allows it") {
  struct Case {
    const char* why;
    int heroLv, grade;
    int known;  // the skill on the first page
    int knownLv, page;
    bool allowed;
  };
  // Plenty of gold, so that it never decides a case.
  play("server set user.gold = 900000");
  // The first page opens at hero level 15 and grade 2: 14 or grade 1 is refused. The second takes
  // hero level 25 and a skill of level 3 on the first page. The last case differs from the allowed
  // one just in the known skill, 901 in place of 903.
  for (const Case& step : {Case{"all is there", 15, 2, 0, 0, 0, true},
                           {"too young", 14, 2, 0, 0, 0, false},
                           {"of too low a grade", 15, 1, 0, 0, 0, false},
                           {"the one before it is too low", 25, 3, 903, 2, 1, false},
                           {"the one before it is high enough", 25, 3, 903, 3, 1, true},
                           {"too young for the second", 24, 3, 903, 3, 1, false},
                           {"known from a book", 25, 3, 901, 3, 1, false}}) {
    CAPTURE(step.why);
    play(format("server set h = user_pet[1003], h.lv = {0}, h.pet_upgrade = {1}, h.wh = 99", step.heroLv, step.grade));
    play(format(
        "server call Skills.write with hero = user_pet[1003], kind = 2, ids = list({0}, 0, 0, 0), levels = list({1}, 0, 0, 0), slots = list(1, 2, 3, 4)",
        step.known, step.knownLv));
    // Fetched anew at each use, since the request in between changes the hero.
    const auto skill = [&] { return awakeningsOf(archer(), 2)[size_t(step.page)]; };
    CHECK(mayRaise(*skill()) == step.allowed);
    asks("Skill.UpdateSkillLv", {{"pid", 1003}, {"skillid", skill()->bs->id}, {"career", 2}, {"type", 2}});
    CHECK(skill()->skillLv == int(step.allowed));
  }
}

TEST_CASE_FIXTURE(Student, "a book goes only into an open, empty slot, and only once") {
  // Returns all four slots, so a refused book must also leave the others as they were.
  const auto study = [this](int book, int slot) {
    asks("Skill.setSkillAwake", {{"pid", 1003}, {"item_id", book}, {"index", slot}});
    return archer()->skillawakeid();
  };
  CHECK(study(1301, 2) == "0,0,0,0");
  CHECK(study(1301, 0) == "901,0,0,0");
  CHECK(study(1302, 0) == "901,0,0,0");
  // Slot 1 is open, as the first case puts this same book there. It is refused here because slot 0
  // already holds its skill.
  CHECK(study(1301, 1) == "901,0,0,0");
  // Item 1022 isn't a book: it is what raising a weapon's skill costs, as the next case shows.
  CHECK(study(1022, 1) == "901,0,0,0");
}

TEST_CASE_FIXTURE(Student, "a leader's weapon has a skill that can be raised") {
  play("server give e_110105:1");
  play("server call Start.hero with pid = 1001, level = 60, step = 21, many = 0");
  int sword = 0;
  // The request to equip wants the id of the piece itself, which is known only once the piece
  // exists, and not its kind, 110105.
  for (const Ref<User_equip> piece : port<EquipPort>()->GetAllUserEquip())
    if (piece->eid == 110105) sword = piece->id;
  REQUIRE(asks("Equip.equip", {{"pid", 1001}, {"eids", text(sword)}}));
  const Ref<SkillSystemCellVo> skill = equipSkillOf(port<PetPort>()->GetRoleMain(), 1);
  REQUIRE(skill);
  CHECK(priceOf(*skill).all() == "gold:5000,i_1022:1");
  raise(*skill, {});
  // skill keeps the values from before the raise, so the new level is read through fresh().
  CHECK(drive.until([&] { return skill->fresh()->skillLv == 2; }, 2));
}

TEST_CASE_FIXTURE(Student, "the game asks for a skill point once it is due") {
  play("server set user.skillCount = 3, user.skillCountET = now + 3");
  // Compared only up to the last digit of the countdown, as a second may have passed since the
  // command.
  CHECK(poolLabel().starts_with("Skill points: <color=#ffe50aFF>3</color> (00:0"));
  play("server set user.skillCountET = now - 1");
  HeroSkillReNew::AddCompAction();
  CHECK(drive.until([] { return loadedPlayer()->skillCount == 4; }, 5));
  play("server set user.skillCountET = now - 1");
  CHECK(!drive.until([] { return loadedPlayer()->skillCount == 5; }, 6));  // the game asks at most once a minute
}

TEST_CASE_FIXTURE(Student, "only a film that can be played is kept on the device") {
  const auto shows = [this](const std::string& video) {
    const auto row = make<Base_skill_aoyiopen>();
    row->video = video;
    const Ref<HeroPetMovieController> film = putPart<HeroPetMovieController>(container(Layer::Front));
    film->SetData(row, true);
    // Without a playable film the slider never gets a range above 3, so this waits in vain and
    // returns false.
    return drive.until([&] { return film->movieSlider->most > 3; }, 3);
  };
  const std::string copy = HeroPetMovieController::localCopy("mage");
  // Puts a broken copy of 11 bytes in place. If the game trusted any file it finds, the film
  // wouldn't play and the size below would stay tiny.
  writeFile(copy, "half a film");
  CHECK(shows("mage"));  // fetched again
  CHECK(fileSize(copy) > 1000);
  CHECK(!shows("nobody"));
  CHECK(!isFile(HeroPetMovieController::localCopy("nobody")));
  // A name that leads out of the folder gets no path at all.
  CHECK(HeroPetMovieController::localCopy("../prefs").empty());
  // Whole seconds, a colon, then the tenths padded to two digits: 75.34 gives 75 and 03. The
  // seconds aren't turned into minutes.
  CHECK(HeroPetMovieController::timeText(75.34) == "75:03");
}

TEST_CASE("a tactic's stats are flat or percentages, by their keys") {
  const TacticsSkillProperty tactic(Json::parse(R"({"target": "1|3", "atk": 20, "hp%": 0.1})"));
  CHECK(tactic.ListTarget() == std::vector{1, 3});
  CHECK(tactic.GetAddProperty().pAtk == 20);
  // "atk" without a percent sign goes to the flat stats alone, while "hp%" goes to the
  // multipliers.
  CHECK(tactic.GetMulProperty().pAtk == 0);
  CHECK(tactic.GetMulProperty().hp > 0);
}
