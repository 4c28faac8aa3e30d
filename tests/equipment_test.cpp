/*
 * Plays the equipment features against the game's server rules. A fixture puts pieces into the
 * server's tables by command, sends requests through the client's API and waits for the answer, so
 * the checks that follow see the changed piece, gold and stats. Page logic such as previews,
 * filling, sorting and cells is called directly, and the strengthening preview is held against
 * what the server really charges.
 */
#include <doctest/doctest.h>

#include "data/stats/Formula.h"
#include "features/equipment/costs.h"
#include "features/equipment/forge/sides.h"
#include "features/equipment/growth/bars.h"
#include "features/equipment/growth/materials.h"
#include "features/equipment/pieces.h"
#include "spare/equipment/EquipRiseStoneListController.h"
#include "tests/game.h"
#include "ui/views/templates.h"

using namespace equipment;

namespace {
// A veteran whose leader, a knight of level 60, owns no equipment.
struct Smith : Game {
  Smith() : Game({.veteran = true}) {
    play("server call Start.hero with pid = 1001, level = 60, step = 21, many = 0");
    // Clears the tables of pieces, so that ownedPieces holds just what a test adds.
    play("server delete user_equip");
  }
  static Ref<User_pet> leader() { return port<PetPort>()->GetRoleMain(); }
  // The last digit of eid becomes evolv, so 110103 gets evolv 3. The new piece is taken from the
  // end of ownedPieces, which relies on the latest piece being listed last.
  Ref<User_equip> gets(int eid, const std::string& with = "lv = 1") {
    play(format("server add user_equip with eid = {0}, evolv = {1}, {2}", eid, eid % 10, with));
    return ownedPieces([](const User_equip&) { return true; }).back();
  }
  bool asks(const char* request, const Json& parameters) {
    // Stays empty until a callback has run, which keeps a refusal apart from a missing answer; the
    // latter ends the test.
    std::optional<bool> granted;
    api(request, parameters, {forever(), [&](const Json&) { granted = true; }},
        {forever(), [&](const Json&, const std::string&) { granted = false; }}, true);
    REQUIRE(drive.until([&] { return granted.has_value(); }, 5));
    return *granted;
  }
  bool wears(const Ref<User_equip>& piece) { return asks("Equip.equip", {{"pid", 1001}, {"eids", piece->id}}); }
  static Ref<EquipStrengthenMatCellVo> stones(int iid, int num) {
    return make<EquipStrengthenMatCellVo>(port<ItemPort>()->GetUserBag(iid), num);
  }
  static std::string idsOf(const Listing& entries) {
    std::vector<std::string> ids;
    for (const EquipsDisplayInfo& entry : entries) ids.push_back(format("{0}:{1}", entry.ue->eid, entry.type));
    return join(ids);
  }
};
}  // namespace

TEST_CASE_FIXTURE(Smith, "strengthening reaches the level and costs the gold that the page showed") {
  struct Case {
    // After num stones, a new sword has this lv and exp and has cost this gold. Seven stones of
    // 1052 and one of 2204 both cost 1232, so experience beyond the last level is free.
    int stone, num, lv, exp, gold;
  };
  // The sword stays at its level, rises by several, reaches the highest, and gets more experience than the table has.
  for (const Case& each : {Case{1051, 1, 1, 50, 50}, {1052, 2, 6, 20, 400}, {1052, 7, 12, 0, 1232}, {2204, 1, 12, 0, 1232}}) {
    CAPTURE(each.stone);
    const Ref<User_equip> sword = gets(110101);
    const Materials fed{stones(each.stone, each.num)};
    // The preview is taken before the request, because the grant changes the sword's record.
    const ExpPreview shown = EquipPort::GetInfoAddExp(*sword, expOf(*sword, fed));
    const int64_t had = player()->gold;
    REQUIRE(asks("Equip.UpdateLv", strengtheningRequest(*sword, fed, 1)));
    CHECK(std::tuple(sword->lv, sword->exp, had - player()->gold) == std::tuple(each.lv, each.exp, each.gold));
    CHECK(std::pair(shown.lv, shown.gold) == std::pair(each.lv, each.gold));
  }
  CHECK(EquipPort::GetInfoAddExp(*gets(110101, "exp = 16"), 30).gold == 30);  // only the new experience costs gold
}

TEST_CASE_FIXTURE(Smith, "one-tap filling takes the material that suits the slot first, and no more than can be chosen") {
  const Ref<User_equip> sword = gets(110103);
  // With 19 of item 1053 spent, the fill takes one of it and goes on to item 1051 for the rest of
  // the 860.
  play("server pay \"i_1053:19\"");
  const Materials chosen = oneKeyFill(*sword, oneKeyCandidates(*sword), 860);
  CHECK(strengtheningRequest(*sword, chosen, 1)["useid"].text() == "i_1053:1,i_1051:3");
  CHECK(oneKeyFill(*sword, oneKeyCandidates(*sword), 10'000'000).size() == maxSelectNum);
  CHECK(expInReach(*gets(110101, "exp = 16"), 2) == 176);
  CHECK(!expInReach(*gets(110103, "lv = 20"), 10));
}

TEST_CASE("a grid of slots is filled up to a whole row, and no further") {
  // Rows of 4, at least 2 of them: 1 piece still gives 8 places, 9 pieces open a third row, and 12
  // fill it exactly.
  for (const auto& [held, places] : {std::pair(1, 8), {8, 8}, {9, 12}, {12, 12}}) CHECK(filledUp(size_t(held), 4, 2) == size_t(places));
}

TEST_CASE_FIXTURE(Smith, "equipment, enchantments, sets and mastery raise the leader's stats, and mastery changes the leader's looks") {
  const Ref<User_equip> sword = gets(110104, "lv = 25");
  const float bare = leader()->Property().pAtk;
  REQUIRE(wears(sword));
  // Level 25 is 24 levels above the first, at 22 each: 241 + 528 = 769.
  CHECK(leader()->Get(User_pet::EquipProperty).pAtk == 241 + 24 * 22);
  CHECK(leader()->Property().pAtk >= bare + 241 + 24 * 22);
  REQUIRE(asks("Equip.enchant", {{"eid", sword->id}, {"items", "i_2183:1"}}));
  // 769 raised by 5% is 807.45; the tolerance leaves room for a rounded value.
  CHECK(leader()->Get(User_pet::EquipProperty).pAtk == doctest::Approx((241 + 24 * 22) * 1.05).epsilon(.002));

  // Five pieces are worn after this, enough for the set's hp but not for its pDef, nor for
  // mastery, which waits for the sixth.
  for (const int eid : {100904, 100304, 100504, 100704}) REQUIRE(wears(gets(eid, "lv = 31")));
  CHECK(leader()->Get(User_pet::EquipPropertySuit).hp == 2400);
  CHECK(leader()->Get(User_pet::EquipPropertySuit).pDef == 0);
  CHECK(leader()->Get(User_pet::EquipMasterProperty).hp == 0);
  REQUIRE(wears(gets(100804, "lv = 40")));
  CHECK(leader()->Get(User_pet::EquipPropertySuit).pDef == 160);
  // The lowest level among the six is the sword's 25, and it earns the mastery of level 20.
  CHECK(leader()->Get(User_pet::EquipMasterProperty).hp == Formula::Formula_equipMasterStrengthenProperty(20).hp);
  // Keeps the comparison above from passing with 0 on both sides.
  CHECK(leader()->Get(User_pet::EquipMasterProperty).hp > 0);

  CHECK(leader()->curPhase() == 1);
  // Lifts the sword, the one piece below 30, so that the whole outfit reaches the next phase;
  // taking the sword off undoes it.
  REQUIRE(asks("Equip.UpdateLv", {{"id", sword->id}, {"num", 1}, {"useid", "i_2204:5"}}));
  REQUIRE(sword->lv >= 30);
  CHECK(leader()->curPhase() == 2);
  REQUIRE(asks("Equip.unEquip", {{"eid", sword->id}}));
  CHECK(leader()->curPhase() == 1);
}

TEST_CASE_FIXTURE(Smith, "the server refuses forbidden requests for equipment, and takes nothing for them") {
  const Ref<User_equip> worn = gets(110101), ripe = gets(110104, "lv = 48"), bow = gets(120101);
  REQUIRE(wears(worn));
  // Among these are a negative amount, a worn piece offered as material, and a list in which the
  // bow is free but the other piece is worn: one forbidden entry has to refuse the whole list.
  const std::pair<const char*, Json> forbidden[] = {{"Equip.equip", {{"pid", 1001}, {"eids", bow->id}}},
                                                    {"Equip.RiseLv", {{"id", worn->id}}},
                                                    {"Equip.RiseLv", {{"id", ripe->id}}},
                                                    {"Equip.UpdateLv", {{"id", ripe->id}, {"num", 1}, {"useid", "i_1051:1"}}},
                                                    {"Equip.UpdateLv", {{"id", worn->id}, {"num", 1}, {"useid", "i_1051:-5"}}},
                                                    {"Equip.UpdateLv", {{"id", worn->id}, {"num", 1}, {"useid", "i_1051:999"}}},
                                                    {"Equip.UpdateLv", {{"id", bow->id}, {"num", 1}, {"stuffid", text(worn->id) + ":1"}}},
                                                    {"Equip.enchant", {{"eid", worn->id}, {"items", "i_1051:1"}}},
                                                    {"Equip.Recast", {{"id", ripe->id}, {"lock", "1,1,1,1"}}},
                                                    {"Equip.updateGrowth", {{"id", ripe->id}, {"type", 1}}},
                                                    {"Equip.sellEquip", {{"id", worn->id}, {"issell", 1}}},
                                                    {"Equip.disintegration", {{"id", format("{0},{1}", bow->id, worn->id)}}},
                                                    {"Composite.SynthesisEquip", {{"eid", 110105}, {"type", 0}}}};
  const int64_t had = player()->gold;
  for (const auto& [request, parameters] : forbidden) {
    CAPTURE(request + parameters.dump());
    CHECK(!asks(request, parameters));
  }
  CHECK(player()->gold == had);
  // The ripe sword and the bow are left, so the mixed list above hasn't cost the bow either.
  CHECK(sparePieces().size() == 2);
}

TEST_CASE_FIXTURE(Smith, "the forge suggests gems for a piece that takes one, or whose next hole can be paid") {
  play("server set user.lv = 20");
  play("server delete user_gem");
  play("server give g_101:1");
  const Ref<User_equip> sword = gets(110103, "lv = 36, position = 1001");
  // In holes, 0 has to be opened for gold, 1 is open and empty, and 101 is a gem already set. In
  // the last case the bag's one gem is of the kind that the piece holds, so nothing is suggested
  // although holes are open.
  const struct {
    const char* holes;
    int gold;
    bool suggested;
  } cases[] = {{"0,0,0,0", 0, false}, {"0,0,0,0", 1000000, true}, {"1,1,1,1", 0, true}, {"101,1,1,1", 0, false}};
  for (const auto& [holes, gold, suggested] : cases) {
    play(format("server set user.gold = {0}, piece = user_equip[{1}], piece.gem = \"{2}\"", gold, sword->id, holes));
    CHECK_MESSAGE((Equip_BagHero::SetWhichPage(sword) == Equip_BagHero::gem) == suggested, format("{0} with {1} gold", holes, gold));
  }
}

TEST_CASE_FIXTURE(Smith, "recasting a piece keeps locked properties and charges for the lock") {
  // Two properties, divided by "|"; the third number of each is its lock. Of the four locks
  // requested below, the last two therefore have no property to hold.
  const Ref<User_equip> sword = gets(110103, "growth = \"2,7,0|0,9,0\"");
  const int64_t had = player()->spar;
  REQUIRE(asks("Equip.Recast", {{"id", sword->id}, {"lock", "1,0,1,1"}}));
  CHECK(had - player()->spar == 10);
  CHECK(sword->growth == "2,7,1|0,9,0");
  CHECK(sword->growthnew.starts_with("2,7,1|"));
  // Copied before the roll is accepted, because accepting moves it into growth and clears the
  // pending one.
  const std::string rolled = sword->growthnew;
  REQUIRE(asks("Equip.updateGrowth", {{"id", sword->id}, {"type", 1}}));
  CHECK(sword->growth == rolled);
  CHECK(sword->DicUserEquipGrowNew().empty());
}

TEST_CASE_FIXTURE(Smith, "parts in the bag can be combined into a piece of equipment") {
  REQUIRE(asks("Composite.SynthesisEquip", {{"iid", 2205}}));
  CHECK(gear()->GeUserEquipByEid(100302));
  CHECK(Func::GetUserHasNum("i_2205") == 10);
}

TEST_CASE_FIXTURE(Smith, "spare pieces are sorted by slot or by worth, and those better than the worn one are marked") {
  REQUIRE(wears(gets(110102, "lv = 5")));
  gets(100705);
  gets(110102, "lv = 5");
  gets(110103);
  gets(100301);
  // Mark 1 is for a piece that beats the worn one or suits an empty slot; the twin of the worn
  // sword gets 2.
  CHECK(idsOf(SortEquips(sparePieces(), weaponSlot, {leader()})) == "110103:1,110102:2");
  CHECK(idsOf(SortEquips(sparePieces(), allSlots, {leader()})) == "110103:1,110102:2,100301:1,100705:1");
  // The piece with evolv 1 moves to the front and the others keep their order. Without a wearer to
  // compare with, the marks are 1.
  CHECK(idsOf(SortEquips(sparePieces(), allSlots, {.promoted = 1})) == "100301:1,110103:1,110102:1,100705:1");
  // Sorted by evolv from 5 down to 1, whatever the slot.
  CHECK(idsOf(SortEquips(sparePieces(), allSlots, {.isInitSort = true})) == "100705:1,110103:1,110102:1,100301:1");
}

TEST_CASE_FIXTURE(Smith, "the experience bar fills up one level before it continues in the next") {
  const Ref<EquipExpProg> bar = create("bar")->add<EquipExpProg>();
  std::vector<std::string> told;
  bar->OnProgress = {bar.get(), [&](int lv, int exp, int span) { told.push_back(format("{0} {1}/{2}", lv, exp, span)); }};
  // The listener has to supply the span of the new level, here 200, before the bar goes on.
  bar->OnLevelUp = {bar.get(), [bar](int) { bar->_curExpTotal = 200; }};
  bar->OnLevelComplete = {bar.get(), [&] { told.push_back("done"); }};
  // Goes from level 3 with 80 of 100 to level 4 with 30. The bar moves by a tenth of the span:
  // from 80 to 90 and 100, then to 20 and, cut off at the goal, 30 of 200.
  bar->SetData(3, 80, 100, 30, 4);
  bar->Play();
  play("step .5");
  CHECK(join(told) == "3 90/100,4 100/100,4 20/200,4 30/200,done");
}

TEST_CASE_FIXTURE(Smith, "a cost's cell shows what the player has and what is needed") {
  const Ref<SceneObject> place = create("place");
  const Ref<MaterialExpend> cost = putPart<MaterialExpend>(place);
  cost->Data("i_2201:5");
  CHECK(cost->txtNum->text == "20/5");
  cost->Data("i_2201:21");
  CHECK(cost->txtNum->text == "<color=red>20</color>/21");
  CHECK(!cost->isNumEnough);

  const Ref<EquipRiseStoneCell> stone = putPart<EquipRiseStoneCell>(place);
  // Makes 20 + 130 = 150, more than the cell writes out, so it shows "99+".
  play("server give i_2201:130");
  stone->Data(make<EquipRiseStoneCellVo>("i_2201:5"));
  CHECK(stone->txtNum->text == "99+/5");
}

TEST_CASE_FIXTURE(Smith, "an equipment record without a table row is left out, and the others arrive") {
  gear()->Load(Json::parse(R"([{"id": 1, "eid": 7, "lv": 1}, {"id": 2, "eid": 110101, "lv": 1}])"));
  REQUIRE(sparePieces().size() == 1);
  CHECK(sparePieces()[0]->id == 2);
}
