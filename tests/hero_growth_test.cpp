// The growth of heroes, with the game's own tables and the server's rules.
#include "battle/objects/FightDataVo.h"
#include "battle/session/fighters.h"
#include "data/fights/FightPlayerVO.h"
#include "data/heroes/HeroTables.h"
#include "data/heroes/PetPort.h"
#include "data/heroes/Port_Formation.h"
#include "data/heroes/restraints.h"
#include "data/items/DressPort.h"
#include "data/player/UserPort.h"
#include "engine/core/sorting.h"
#include "features/bag/guide/Port_guideStrengthen.h"
#include "features/heroes/ports/HeroBookPort.h"
#include "features/heroes/ports/HeroCostsPort.h"
#include "features/heroes/ports/Port_Fetter.h"
#include "features/heroes/ports/Port_Maid.h"
#include "features/heroes/requests.h"
#include "spare/heroes/SkillPort.h"
#include "tests/content.h"
#include "tests/guest.h"

namespace {

struct Commander {
  // Declared before guest, so that the content is in use when the guest is built.
  const bool packed = (useContent(), true);
  Guest guest;
  explicit Commander(int level = 30) { pull("call Start.level with level = " + text(level)); }
  // A command changes only the server's data. The request after it brings the changes to the
  // client, whose ports the tests then ask.
  void pull(const std::string& lever) {
    REQUIRE(guest.world.command(lever) == "ok");
    guest.ask("PetBook.init");
  }
  void become(int pid, int level, int step, int shards) {
    pull(format("call Start.hero with pid = {0}, level = {1}, step = {2}, many = {3}", pid, level, step, shards));
  }
  // Judges a request by its effect: heroes, items, line-up and gold are compared before and after
  // it. A request that isn't refused has really been carried out, so callers must expect the
  // changed state afterwards.
  bool refused(const char* request, const Json& parameters) {
    const std::string before = guest.world.command("get list(user_pet, user_item, user_formation, user.gold)");

    // The reply is ignored, as only the comparison decides.
    api(request, parameters, Reply());
    guest.ask("PetBook.init");
    return before == guest.world.command("get list(user_pet, user_item, user_formation, user.gold)");
  }
  static Ref<User_pet> hero(int pid = 1003) { return port<PetPort>()->GetUserPetPID(pid); }
};

}  // namespace

TEST_CASE("sorting keeps the order of equals, and loses nothing even if the rule contradicts itself") {
  std::vector<int> all = {31, 12, 35, 11, 20};
  // Only the tens are compared, so 12 stays before 11 and 31 before 35, as in the original order.
  sortBy(all, [](int a, int b) { return a / 10 < b / 10; });
  CHECK(all == std::vector{12, 11, 20, 31, 35});
  // This rule puts each element before every other, which std::sort doesn't allow. Only the
  // contents are checked, since no order would be right.
  sortBy(all, [](int, int) { return true; });
  CHECK(std::ranges::is_permutation(all, std::vector{11, 12, 20, 31, 35}));
}

TEST_CASE("books raise a hero to the grade's highest level only; a promotion needs that level and the hero's shards") {
  Commander player;
  player.pull("give i_1003:2");
  const Json him = {{"id", player.hero()->id}};
  player.become(1003, 1, 16, 9);
  // The hero is at level 1 and has shards enough, so only the level stands in the way.
  CHECK(player.refused("Pet.petUpGrade", him));
  // The player has two of item 1003 but asks to use three. The request is refused as a whole, and
  // the other item isn't used either.
  CHECK(player.refused("Pet.UpPetLv", {{"id", player.hero()->id}, {"iid", "1000,1003"}, {"num", "1,3"}}));
  player.guest.ask("Pet.UpPetLv", {{"id", player.hero()->id}, {"iid", "1000,1003"}, {"num", "1,2"}});
  // The books stop at level 10, the highest of this grade. From there neither gold nor the
  // client's own calculation offers another level.
  CHECK(player.hero()->lv == 10);
  CHECK(PetPort::CheckMaxLv(*player.hero()) == PetPort::needsGrade);
  CHECK(player.refused("Pet.UpPetLv", him));
  CHECK(!heroes::IsCandLvUpNum(*player.hero()));

  player.guest.ask("Pet.petUpGrade", him);
  player.pull("set user.gold = 1000000");
  // The promotion has used five of the nine shards.
  CHECK(player.hero()->card == 4);
  // The leap is calculated before the request, since the request changes the hero. The client must
  // predict exactly the gold that the server takes for the way from level 10 to 20.
  const std::optional<heroes::LevelLeap> leap = heroes::IsCandLvUpNum(*player.hero());
  REQUIRE(leap);
  player.guest.ask("Pet.UpPetLvMax", him);
  CHECK(player.hero()->lv == 20);
  CHECK("gold:" + text(1000000 - loadedPlayer()->gold) == leap->cost);
}

TEST_CASE("a hero's page offers a level or a promotion exactly when the server grants it") {
  Commander player(60);  // at lower levels no hero is held back by stars
  player.pull("call Start.veteran");
  // With this much gold, a refusal can't come from a lack of money.
  player.pull("give gold:1000000000");
  int risen = 0, promoted = 0, heldByStars = 0;
  for (const Ref<User_pet> hero : port<PetPort>()->GetAllUserPet()) {
    if (hero->lv < 1) continue;
    INFO(hero->pid, " at level ", hero->lv, ", grade ", hero->pet_upgrade);
    const Json him = {{"id", hero->id}};
    // Asked before the request, which really raises the hero if it is granted.
    const bool rises = heroes::risesNow(*hero);
    heldByStars += heroes::heldBy(*hero) == heroes::LevelHold::star;
    CHECK(player.refused("Pet.UpPetLv", him) != rises);
    // The hero is looked up again, because the request above may have changed the level on which a
    // promotion depends.
    const bool promotes = heroes::promotesNow(*player.hero(hero->pid));
    CHECK(player.refused("Pet.petUpGrade", him) != promotes);
    risen += rises;
    promoted += promotes;
  }
  // These three make sure that the loop met each situation; without them it could pass without
  // having tested any.
  CHECK(risen > 0);
  CHECK(heldByStars > 0);
  CHECK(promoted > 0);
}

TEST_CASE("a reset returns part of the gold paid for levels, and nothing for levels from books") {
  Commander player;
  // Brings the hero back to level 1 with a known amount of gold, raises it in the given way,
  // resets it and returns the gold paid. All three calls therefore start from the same state.
  const auto goldBack = [&](const Json& raise) {
    player.become(1003, 1, 6, 0);
    player.pull("set user.gold = 100000");
    player.guest.ask("Pet.UpPetLv", raise);
    // If the hero hadn't risen, the reset would prove nothing.
    REQUIRE(player.hero()->lv > 1);
    const int64_t paid = 100000 - loadedPlayer()->gold;
    CHECK(port<HeroCostsPort>()->paidFor(1003) == (paid ? "gold:" + text(paid) : ""));
    player.guest.ask("Pet.rebirth", {{"pid", 1003}});
    CHECK(player.hero()->lv == 1);
    // Eight tenths come back, rounded down by the integer division: of 105 paid, 84 return.
    CHECK(loadedPlayer()->gold == 100000 - paid + paid * 8 / 10);
    return paid;
  };
  player.pull("give i_1003:2");
  CHECK(goldBack({{"id", player.hero()->id}, {"iid", 1003}, {"num", 1}}) == 0);
  CHECK(goldBack({{"id", player.hero()->id}}) > 0);
  CHECK(goldBack({{"id", player.hero()->id}, {"iid", 1003}, {"num", 1}}) == 0);  // gold paid before the last reset doesn't count again
}

TEST_CASE("a hero's third skill opens at level 10, and works in battle from then on") {
  Commander player;
  player.pull("give p_1002:1,gold:100000");
  const auto third = [&] { return player.hero(1002)->Skills()[2]->lv; };
  // Counts the passive effects that the hero brings into battle, so a skill that is only shown as
  // open would not pass.
  const auto buffs = [&] { return GetFightData(player.hero(1002), false, false, true)->passiveBuffs.size(); };
  CHECK(third() == 0);
  const size_t before = buffs();
  for (int lv = 2; lv <= 10; ++lv) {
    // Checked before each step, so the skill must still be closed at level 9. The ninth step
    // reaches level 10.
    CHECK(third() == 0);
    player.guest.ask("Pet.UpPetLv", {{"id", player.hero(1002)->id}});
  }
  CHECK(third() == 1);
  CHECK(buffs() > before);
}

TEST_CASE("hired clothes that were returned no longer belong to the player") {
  Commander player;
  player.pull("give d_14:1");
  REQUIRE(port<DressPort>()->IsContainDressId(14));
  port<DressPort>()->DelectDress(14);
  CHECK_FALSE(port<DressPort>()->IsContainDressId(14));
}

TEST_CASE("the wagon takes each of the player's heroes once, and only in the places that it has") {
  Commander player;
  // Builds a request with eight places for heroes and four each for parts and turrets; 0 leaves a
  // place empty.
  const auto lineup = [](const char* heroes, const char* parts = "0,0,0,0") {
    return Json{{"pidpos", heroes}, {"partpos", parts}, {"turretpos", "0,0,0,0"}, {"type", 2}};
  };
  for (const char* wrong : {"1003,1003,0,0,0,0,0,0", "1007,0,0,0,0,0,0,0", "0,0,0,0,0,0,0,1003"})
    CHECK_MESSAGE(player.refused("Formation.towerFormation", lineup(wrong)), wrong);
  // The heroes are in order here, and the entry among the parts is the fault.
  CHECK(player.refused("Formation.towerFormation", lineup("1003,0,0,0,0,0,0,0", "1004,0,0,0")));

  player.guest.ask("Formation.towerFormation", lineup("0,1004,0,0,0,0,0,0"));
  const Ref<Port_Formation> cars = port<Port_Formation>();
  CHECK(cars->CurFormation_type == 2);
  // Places are counted from 0, so the second entry has index 1.
  CHECK(cars->GetIndexByPid(1004, 1, -1) == 1);
  CHECK(cars->FormationHavePos(1, 0));
  CHECK(!cars->FormationHavePos(1, 0, 1));
  // Hero 1004 is alone in the line-up, so its power is the whole power.
  CHECK(User_pet::UserFightPower() == player.hero(1004)->FightPower());
  CHECK(!PetPort::InFormationBuyPID(100, FormationType::PIG));
  // A hero in the line-up comes first in the sorted list.
  CHECK(port<PetPort>()->GetPetSort(0, 0, false, false, FormationType::NORMAL)[0].sortBaseId == 1004);
  CHECK(port<PetPort>()->GetUserPetsForFight(FormationType::RANKING)[0]->pid == 1001);
}

TEST_CASE("the three records of the wagon's crew always agree") {
  const struct {
    const char* lever;
    std::vector<int> seats;
  } cases[] = {{"set user.lv = 30", {1001, 1003, 1004, 0, 0, 0, 0, 0}},
               {"call Start.crew with heroes = \"1003,0,1011\"", {1003, 0, 1011, 0, 0, 0, 0, 0}},
               {"call Start.keptUp with level = 16", {1001, 1030, 1003, 1002, 0, 0, 0, 0}},
               {"call Pet.exchangeRole with ask = {pid = 3000}", {3000, 1030, 1003, 1002, 0, 0, 0, 0}}};
  // One player goes through the cases in turn, so each starts from the crew of the one before. The
  // last case shows this: only the leader changes from 1001 to 3000, and the others keep their
  // seats.
  Commander player;
  for (const auto& [lever, seats] : cases) {
    INFO(std::string(lever));
    player.pull(lever);
    // The records are each hero's position, the player's own list and the stored line-up. The
    // player's list may be shorter than eight, so it is filled up with zeros before the
    // comparison.
    std::vector<int> seated(8), listed = listOf<int>(loadedPlayer()->adventureFormation);
    listed.resize(8);
    // Positions are counted from 1, and a hero without a seat has none above 0. A position beyond
    // the eighth makes at() throw instead of writing past the end.
    for (const Ref<User_pet> hero : port<PetPort>()->GetAllUserPet())
      if (hero->position > 0) seated.at(size_t(hero->position - 1)) = hero->pid;
    CHECK(seated == seats);
    CHECK(listed == seats);
    CHECK(listOf<int>(port<Port_Formation>()->GetFormationByType(-1)->pet_pos) == seats);
  }
}

TEST_CASE("the recommended power of a level is that of a player with regular progress") {
  Commander player;
  for (const int level : {5, 12, 20, 28, 34, 40, 47, 60}) {
    player.pull(format("call Start.keptUp with level = {0}", level));
    using Guide = bag::Port_guideStrengthen;
    // The power comes from the server's calculation, the recommendation from the client, so the
    // two sides are compared.
    const double power = as<double>(Json::parse(player.guest.world.command("get powerOf(me)")));
    const double part = power / double(Guide::GetRecommendGradePower(bag::GuideStrengthenType::strengthen, level));
    // A tenth of deviation is allowed on either side: for a recommendation of 10000, the power
    // must lie between 9000 and 11000.
    CHECK_MESSAGE((part > .9 && part < 1.1), format("at level {0} the player has {1} of it", level, part));
  }
}

TEST_CASE("a new leader counts for the fight level immediately") {
  Commander player;
  player.pull("call Start.keptUp with level = 40");
  // The fight level is put to 0, so a higher value can only come from the exchange that follows.
  player.pull("set user.fightlv = 0");
  player.guest.ask("Pet.exchangeRole", {{"pid", 3000}});
  CHECK(loadedPlayer()->fightlv > 0);
}

TEST_CASE("a bond has the level of its weakest hero, and the book counts its entries") {
  Commander player;
  player.become(1004, 20, 10, 20);
  player.pull("give gold:100000,i_1010:9");
  CHECK(port<Port_Fetter>()->GetUserFetterLv(1) == 1);
  CHECK(port<Port_Fetter>()->GetUserFetterLv(2) == 0);
  player.guest.ask("Pet.Upgrow", {{"pid", 1004}});
  // A bond gives 200 health and 80 more for each level. The promotion of 1004 has brought this one
  // to level 2, hence 360.
  CHECK(Port_Fetter::GetFetterProperty(*player.hero(1004), port<Port_Fetter>()->Fetteres()).hp == 200 + 2 * 80);

  CHECK(port<HeroBookPort>()->IsCanActive());
  player.guest.ask("PetBook.upgrade", {{"pid", 1004}});
  CHECK(port<HeroBookPort>()->TotalSchedule() == 10);
  // After the first entry the materials for the next are missing. Five of item 2107 are given
  // then, and the upgrade takes two of them.
  CHECK(port<HeroBookPort>()->cardOf(player.hero(1004)->BasePet()).noGradeReason == HeroBookCardSort::tooPoor);
  CHECK(port<HeroBookPort>()->GetPetIllustration(1003));
  player.pull("give i_2107:5");
  player.guest.ask("PetBook.upgrade", {{"pid", 1004}});
  CHECK(player.guest.world.command("get owned(\"i_2107\")") == "3");
}

TEST_CASE("a star, a bond and an entry in the book each raise a hero's health and power") {
  Commander player;
  player.become(1004, 20, 9, 60);
  player.pull("give gold:100000,i_1010:9");
  player.pull("set user.fightlv = count(base_power_award)");  // the highest fight level, as each new one raises health, too
  // Sends a request for hero 1004 and measures the gain of any hero, so that effects on the rest
  // of the crew can be seen too. The hero is fetched anew for each value.
  const auto healthGained = [&](int pid, const char* request) {
    const float health = player.hero(pid)->Property().hp;
    const int power = player.hero(pid)->FightPower();
    player.guest.ask(request, {{"pid", 1004}});
    CHECK(player.hero(pid)->FightPower() > power);
    return player.hero(pid)->Property().hp - health;
  };
  const float perLevel = player.hero(1004)->BasePet()->hpAdvanceRate;
  // The hero is at level 20, so 19 levels above the first gain from the higher rate.
  CHECK(healthGained(1004, "Pet.Upgrow") == doctest::Approx(19 * perLevel * 0.04 / 1.2).epsilon(.01));
  CHECK(healthGained(1003, "Pet.Upgrow") == doctest::Approx(80));  // both heroes share a bond, which reaches its second level
  // The entry belongs to 1004, but the gain is measured on 1003: the book helps the other heroes
  // as well.
  const float byBook = healthGained(1003, "PetBook.upgrade");
  CHECK(byBook == doctest::Approx(port<HeroBookPort>()->HeroBookProperty(1004).hp));
}

TEST_CASE("a bond is active once the player has all its heroes, and each leader has separate bonds") {
  Commander player;
  // Gives the player each hero that takes part in a bond, so no bond is inactive merely because a
  // hero is missing.
  for (const Ref<Base_pet> row : PetPort::ListBase())
    if (!row->fettersid.empty()) {
      player.pull(format("give p_{0}:1", row->id));
      player.become(row->id, 10, row->grow, 0);
    }
  for (const auto& [leader, other] : {std::pair(1001, 3000), {3000, 1001}}) {
    player.pull("call Pet.exchangeRole with ask = {pid = " + text(leader) + "}");
    // With everyone present, a bond must be active exactly when the other leader isn't among its
    // heroes.
    for (const Ref<Base_fetters> bond : PetPort::ListFetters.all())
      CHECK_MESSAGE((port<Port_Fetter>()->GetUserFetterLv(bond->id) > 0) == !PetPort::IsPetInFormation(other, bond->hero), bond->name);
  }
}

TEST_CASE("the server sends robots' line-ups, and a single hero of another player") {
  Commander player;
  const Json robots = player.guest.ask("PK.getRobotData", {{"type", 0}, {"num", 3}})["player"];
  REQUIRE(robots.size() == 3);
  FightPlayerVO side;
  side.SetData(robots[0], FightStartTypeEnum::Ladder);
  // The second hero is used below, so there must be at least two.
  REQUIRE(side.listUserPets.size() > 1);
  CHECK(side.fight > 0);
  // Asking for the second hero matters: an answer that simply held the first one would not pass.
  const Json one = player.guest.ask("PK.getPlayersData", {{"fid", side.uid}, {"pid", side.listUserPets[1]->pid}})["player"]["pets"];
  REQUIRE(one.size() == 1);
  CHECK(one[0]["pid"] == side.listUserPets[1]->pid);
}

TEST_CASE("another player's heroes wear only their own equipment") {
  Commander player;
  // The row with pid 77 yields no hero, so two of the three rows remain.
  const Json pets = Json::parse(R"([{"uid": 99, "pid": 1003, "lv": 5}, {"uid": 99, "pid": 77}, {"uid": 99, "pid": 1004, "lv": 5}])");
  // The position of a piece of equipment is the pid of its wearer, here 1003.
  const Json side = Json::parse(R"({"equips": [{"id": 1, "eid": 110101, "lv": 1, "position": 1003}]})");
  const List<User_pet> heroes = GetUserPetsFromJson(pets, side, FightPlayerVO());
  REQUIRE(heroes.size() == 2);
  CHECK(heroes[0]->Get(User_pet::EquipProperty).FightPower() > 0);
  CHECK(heroes[1]->Get(User_pet::EquipProperty).FightPower() == 0);
}

TEST_CASE("another player's heroes gain from clothes collected for their own leader, not for the other one") {
  Commander player;
  const auto health = [](const char* heroes, const char* side) {
    // Only the health from clothes is read, and only that of the first hero in the list.
    return GetUserPetsFromJson(Json::parse(heroes), Json::parse(side), FightPlayerVO())[0]->Get(User_pet::DressProperty).hp;
  };
  constexpr const char *lord = R"([{"uid": 99, "pid": 1001}, {"uid": 99, "pid": 1004}])",
                       *lady = R"([{"uid": 99, "pid": 3000}, {"uid": 99, "pid": 1004}])", *hero = R"([{"uid": 99, "pid": 1004}])";
  constexpr const char* clothes = R"({"dresses": [{"did": 1, "isgain": true}, {"did": 5, "isgain": true}]})";
  CHECK(health(lord, clothes) == 160);
  CHECK(health(lady, clothes) == 240);
  // No leader is among these heroes, so roleId names one. Dress 1 gives nothing under 3000, so the
  // 240 above come from dress 5.
  CHECK(health(hero, R"({"roleId": 3000, "dresses": [{"did": 1, "isgain": true}]})") == 0);
}

TEST_CASE("another player's heroes have that player's bonds, which the server sends") {
  Commander player;
  const Json pets = Json::parse(R"([{"uid": 99, "pid": 1004, "lv": 5}])");
  // The same hero is built twice, with and without bonds, so the difference contains nothing but
  // the bonds.
  const auto health = [&](const char* side) { return GetUserPetsFromJson(pets, Json::parse(side), FightPlayerVO())[0]->Property().hp; };
  // The list holds one level for each bond: the first is at level 2 and gives 360, the second is
  // inactive.
  CHECK(health(R"({"userFetter": {"lv": "2,0"}})") - health("{}") == doctest::Approx(200 + 2 * 80));
  const Json own = player.guest.ask("PK.getPlayersData", {{"fid", loadedPlayer()->uid}, {"pid", 1004}})["player"];
  CHECK(own["userFetter"]["lv"].text().starts_with("1,0"));
}

TEST_CASE("a restraint is applied once, and only to the heroes that its rule names") {
  Commander player;
  const Ref<Base_pet> row = player.hero()->BasePet();
  // The table row is shared by all tests, so its old value is kept and put back below. CHECK goes
  // on after a failure, so the restoration is reached in that case, too.
  const std::string own = std::exchange(row->restraintid, "1");
  const List<User_pet> foes = GetUserPetsFromJson(Json::parse(R"([{"pid": 1006}, {"pid": 1008}])"), {}, FightPlayerVO());
  const List<User_pet> crew = port<PetPort>()->GetListUserPetByString("1003,1004");
  restraints::Bonuses bonuses = restraints::GetLadderPosAddProperty(crew, foes);
  // Both foes match the rule, but the bonus remains .05 and isn't added once for each of them.
  CHECK(bonuses["L1004"].pDef == doctest::Approx(.05));
  CHECK(restraints::GetRestraint(crew, foes)["L"] == std::vector<std::string>{"1003,1006,1008"});
  const Ref<Base_fetters_restraint> rule = HeroTables::ListFettersRestraint.find(1);
  // "100" occurs in 1008 and "6" in 1006. A search in the text would find them, so the ids must be
  // compared as whole numbers.
  const std::string rivals = std::exchange(rule->pid, "100,6");  // parts of the foes' ids
  CHECK(!restraints::GetLadderPosAddProperty(crew, foes).contains("L1004"));
  rule->pid = rivals;
  row->restraintid = own;

  const auto line = [](const char* pets) { return GetUserPetsFromJson(Json::parse(pets), {}, FightPlayerVO()); };
  bonuses = restraints::GetLadderPosAddProperty(line(R"([{"pid": 1025}])"), line(R"([{"pid": 1016}])"));
  // The keys have L for the own side and R for the foes. This restraint weakens the foe by .08 and
  // gives the own hero no entry.
  CHECK(bonuses["R1016"].pAtk == doctest::Approx(-.08));
  CHECK(!bonuses.contains("L1025"));
}

TEST_CASE("only a maid's new level updates the heroes, and the maids' log keeps the newest fifty entries") {
  Commander player;
  const Ref<Port_Maid> maids = port<Port_Maid>();
  // A first load and a higher level count as news, while the same level sent again doesn't.
  for (const auto& [lv, touches] : {std::pair(1, true), {1, false}, {2, true}}) {
    maids->Load({{"id", 4}, {"lv", lv}});
    CHECK(port<PetPort>()->UpdateKeyWord.contains("maid") == touches);
    // Cleared after each round, so that the next one sees only its own effect.
    port<PetPort>()->KeyWordClear();
  }
  for (int id = 1; id <= 60; ++id) maids->LoadLog({{"id", id}});
  CHECK(maids->GetDataAllLog().size() == 50);
  // The newest entry stands first: of the ids 1 to 60 the first ten are dropped, and the last
  // place holds 60 - 49 = 11.
  CHECK(maids->GetDataAllLog()[49]->id == 11);
  CHECK(Port_Maid::getAward("gold:10,gift:5,i_7:1") == std::array<std::string, 4>{"10", "5", "1", "i_7:1"});

  SkillPort skills;
  // The same skill comes twice in one message, and the later row replaces the earlier one.
  skills.Load(Json::parse(R"([{"skillid": 5, "lv": 1}, {"skillid": 5, "lv": 2}])"));
  REQUIRE(skills.GetAllUserSkills().size() == 1);
  CHECK(skills.GetAllUserSkills()[0]->lv == 2);
}
