// The bag's order, boxes, the furnace, the ways to get items and the guide's grades, tested with the server.
#include <set>

#include "data/columns.h"
#include "data/equipment/EquipPort.h"
#include "data/heroes/PetPort.h"
#include "data/items/ItemPort.h"
#include "data/items/holdings.h"
#include "data/stages/Base_copy.h"
#include "features/bag/boxes/opening.h"
#include "features/bag/furnace/Crucible.h"
#include "features/bag/guide/Port_guideStrengthen.h"
#include "features/bag/pages.h"
#include "features/bag/sources/GetWayPortV2.h"
#include "tests/content.h"
#include "tests/guest.h"
#include "ui/cells/CommonCellData.h"

using namespace bag;

namespace {
// A base class of its own, listed before Guest in Keeper: bases are constructed in the order of
// that list, so the content is in use before Guest's constructor runs.
struct WithContent {
  WithContent() { useContent(); }
};
// The fixture of the cases below. They change the world with give() and win(), or by commands, and
// send requests with ask(), whose reply holds "user_tip" when the server refuses.
struct Keeper : WithContent, Guest {
  void give(const std::string& awards) { lever("give " + awards); }
  int64_t has(const char* code) { return ItemPort::GetUserHasNum(code); }
  void win(int stage) {
    // A fight is two requests, and the start comes before the result. The result claims a win with
    // three stars, so no battle is played.
    ask("Copy.goFight", {{"cid", stage}});
    ask("Copy.endFight", {{"cid", stage}, {"win", 1}, {"star", "1,1,1"}});
  }
  // Errors that a case leaves behind fail it even if its own checks pass. They are joined into one
  // text, so the failure shows what they were.
  ~Keeper() { CHECK(join(takeErrors()) == ""); }
};
}  // namespace

TEST_CASE_FIXTURE(Keeper, "heroes that can be recruited come first among the shards, then the rarest") {
  give("pf_1011:200");
  const std::vector<Ref<Object>> shards = entriesOf(shardsPage);
  REQUIRE(shards.size() == 2);
  CHECK(cast<User_pet>(shards[0])->pid == 1011);
  // Hero 1011, with 200 shards, is the commoner of the two and still comes first, so being ready
  // to recruit counts for more than rarity.
  CHECK(cast<User_pet>(shards[0])->BasePet()->quality < cast<User_pet>(shards[1])->BasePet()->quality);
}

TEST_CASE_FIXTURE(Keeper, "each thing that the game says is in the bag is on one of its pages") {
  std::set<std::string> seen;
  // Choose-one boxes such as i_2001 are left out: they are on a page of their own, behind the button "Boxes".
  const std::vector<std::string> wares{"i_1000", "i_1010", "i_1110", "i_1205", "i_1301", "i_2003", "pf_1003", "e_110103", "g_101", "d_3"};
  for (const std::string& ware : wares) give(ware + ":1");
  for (const int page : {giftsPage, itemsPage, shardsPage, materialsPage})
    for (const Ref<Object>& entry : entriesOf(page)) {
      // Three sorts of entry are noted. A gem or another thing, such as g_101 or d_3, can't get
      // into the set, so the check below passes for it just when lists() denies it too.
      if (const Ref<User_item> stack = cast<User_item>(entry)) seen.insert(format("i_{0}", stack->iid));
      if (const Ref<User_pet> hero = cast<User_pet>(entry)) seen.insert(format("pf_{0}", hero->pid));
      if (const Ref<User_equip> piece = cast<User_equip>(entry)) seen.insert(format("e_{0}", piece->eid));
    }
  for (const std::string& ware : wares) CHECK_MESSAGE(lists(ware) == seen.contains(ware), ware);
}

TEST_CASE_FIXTURE(Keeper, "a choose-one box gives what was chosen, and nothing that it doesn't offer") {
  give("i_2001:3,i_2002:1");
  const auto open = [&](int iid, int num, int index) { return ask("Item.oneClick", {{"iid", iid}, {"num", num}, {"index", index}}); };
  // Two boxes with the same choice come back as one entry with the total, 20. The refused indexes
  // 5 and 0 below lie on both sides of the valid ones.
  CHECK(open(2001, 2, 3)["addWards"] == "i_1052:20");
  CHECK(open(2001, 1, 5).has("user_tip"));
  CHECK(open(2001, 2, 0).has("user_tip"));
  CHECK(open(2002, 1, 1011).has("user_tip"));  // this hero has another quality
  // For this box the index isn't a position that can be written down here, so it is taken from the
  // choice itself, along with the award that the server must then give.
  const Ref<OptionalBoxSelectCellVO> hero = choicesOf(*ItemPort::Find(2002)).at(0);
  CHECK(open(2002, 1, hero->index)["addWards"] == hero->userData);
  // Four boxes were given and three opened, so one is left: the three refused requests used up
  // none.
  CHECK(has("i_2001") + has("i_2002") == 1);
}

TEST_CASE_FIXTURE(Keeper, "the first two chapters bring a piece of equipment of each kind, and soon the means to evolve the ring") {
  world.command("set user.lv = 10, user.action = 1000, user.teachID = 10");
  for (const Ref<Base_copy> stage : Base_copy::table.where("part<=2 AND type=1")) win(stage->id);
  std::set<int> kinds;
  Ref<User_equip> ring;
  for (const Ref<User_equip> piece : port<EquipPort>()->GetAllUserEquip()) {
    kinds.insert(piece->BaseEquip()->type);
    if (piece->BaseEquip()->type == 5) ring = piece;
  }
  CHECK(kinds == std::set{1, 2, 3, 4, 5, 6});

  // The stages are replayed until there are 25 of i_1051 and 2 of i_2201. The limit of 59 rounds
  // is what "soon" means: if it runs out first, the requests below lack their materials.
  for (int again = 1; again < 60 && (has("i_1051") < 25 || has("i_2201") < 2); ++again) {
    if (again % 9 == 0) world.command("time +86400");  // a day's attempts are limited
    win(101);
    win(203);
  }
  // The ring's level goes up first, and then it evolves. The same piece afterwards has another
  // base entry, which the name shows.
  ask("Equip.UpdateLv", {{"id", ring->id}, {"num", 1}, {"useid", "i_1051:25"}});
  ask("Equip.RiseLv", {{"id", ring->id}});
  CHECK(ring->BaseEquip()->name == "Watchman's ring");
}

TEST_CASE_FIXTURE(Keeper, "a hero won in the hard stages can awaken skills, and a ware of the market makes the hero forget them") {
  constexpr int wat = 1011, draught = 20;  // wat: the hero; draught: the ware that makes heroes forget skills
  // The hero is looked up at each use because there is no entry for it until its first shards are
  // won.
  const auto hero = [] { return port<PetPort>()->GetUserPetPID(wat); };
  world.command("set user.lv = 20, user.teachID = 10");
  for (int day = 0; day < 4 && (!hero() || hero()->card < 15); ++day, world.command("time +86400")) {
    world.command("set user.action = 900");
    // A stage that shows the hero's shards is fought three times a day. Any other stage is fought
    // once, on day 0: again starts at day * 3 + 2, which is 2 on that day but 5, 8 and 11 later,
    // so the loop ends at once.
    for (const Ref<Base_copy>& stage : Base_copy::table.where("type<=2 AND part<=2"))
      for (int again = stage->awardShow.find("pf_1011") == std::string::npos ? day * 3 + 2 : 0; again < 3; ++again) win(stage->id);
  }
  ask("Composite.SynthesisPet", {{"pid", wat}});
  REQUIRE(hero()->lv == 1);
  for (const char* book : {"i_1000", "i_1001"}) {
    // Adding 2 to the pointer skips "i_", so "i_1000" is sent as "1000". All books of that kind
    // are used in one request, and the upgrade follows before the next kind.
    ask("Pet.UpPetLv", {{"id", hero()->id}, {"iid", book + 2}, {"num", has(book)}});
    ask("Pet.petUpGrade", {{"id", hero()->id}});
  }
  // The starting level is read once, which fixes the number of requests, so a refused one can't
  // make this loop endless. The REQUIRE below tells whether they were enough.
  for (int lv = hero()->lv; lv < 15; ++lv) ask("Pet.UpPetLv", {{"id", hero()->id}});
  for (const Ref<User_item> stack : port<ItemPort>()->GetAllUserBag())
    if (stack->IsSkillBook()) ask("Skill.setSkillAwake", {{"item_id", stack->iid}, {"index", 0}, {"pid", wat}});
  REQUIRE(hero()->lv >= 15);
  CHECK(hero()->skillawakeid() != "0,0,0,0");
  ask("Exchange.buy", {{"type", 0}, {"id", draught}, {"num", 1}});
  ask("Skill.forgotten", {{"pid", wat}});
  CHECK(hero()->skillawakeid() == "0,0,0,0");
  CHECK(has("i_2121") == 0);
}

TEST_CASE_FIXTURE(Keeper, "game and server count everything that a player can own alike") {
  give("pf_1001:3,pf_1003:7,wh_1003:4,g_201:5,ef_110103:6,df_8:8,rf_5005:2,i_1001:9,e_110101:1,d_3:1,r_5003:1,wtf_3104:12,gold:5,chip:11");
  // Not all of these were given above: pf_1099 and wtf_3105 compare the two counts for things that
  // weren't handed out.
  const std::vector<std::string> codes{"pf_1001", "pf_1003",  "pf_1099", "wh_1003", "g_201",    "ef_110103", "df_8", "rf_5005",
                                       "i_1001",  "e_110101", "d_3",     "r_5003",  "wtf_3104", "wtf_3105",  "gold", "chip"};
  for (const std::string& code : codes) {
    CAPTURE(code);
    CHECK(text(heldOf(code)) == lever("get owned(\"" + code + "\")"));
  }
  // Heroes (p) aren't counted, and the things of the egg game (ei) are used only there.
  for (const std::string& kind : split(Json::parse(world.command("get join(goods, \"id\")")).text())) {
    // Each kind in the server's goods needs a code in the list above, so a new kind fails here
    // until one is added. The underscore keeps "e" from matching "ef_110103".
    const bool isHeld = std::ranges::any_of(codes, [&](const std::string& code) { return code.starts_with(kind + "_"); });
    CHECK_MESSAGE((isHeld || kind == "p" || kind == "ei"), kind);
  }
}

TEST_CASE_FIXTURE(Keeper, "equipment sold by kind is the weakest piece, and its gems stay in the bag") {
  // The weakest is the piece at level 1, neither the first nor the last one added. Its gem 105
  // must come back to the bag, and gem 205 must stay in the piece at level 22.
  for (const char* piece : {"lv = 22, gem = \"205,0,0,0\"", "lv = 1, gem = \"105,0,0,0\"", "lv = 9"})
    world.command(std::string("add user_equip with eid = 110103, ") + piece);
  ask("Item.sell", {{"ids", "e_110103:1"}});
  CHECK(world.command("get owned(\"g_105\")") == "1");
  CHECK(world.command("get owned(\"g_205\")") == "0");
}

TEST_CASE_FIXTURE(Keeper, "luck in the furnace doubles what pieces of a kind leave, but not what was spent on their levels") {
  for (int i = 0; i < 2; ++i) world.command("add user_equip with eid = 110105, lv = 60");
  const std::vector<std::string> ids = split(Json::parse(world.command("get join(user_equip, \"id\")")).text());
  const int64_t fed = has("i_1052"), left = has("i_1053");
  // The player may own other equipment, so the two new pieces are taken from the end of the list
  // of ids.
  const std::string both = format("ue_{0}:1,ue_{1}:1", ids[ids.size() - 2], ids.back());
  lever("set user.mid = '1|308'");
  const std::vector<std::string> told = split(ask("Composite.Decomposite", {{"sub", both}})["addWards"].text());
  std::set<std::string> kinds;
  for (const std::string& entry : told) kinds.insert(kindOfEntry(entry));
  // Two equal pieces leave the same things, and each kind must be told in one entry with its
  // total, not once for each piece.
  CHECK(kinds.size() == told.size());
  // Both pieces give back the 295 spent on their levels, so 590 in all without doubling. What the
  // pieces themselves leave, 10 each, is doubled from 20 to 40.
  CHECK(has("i_1052") == fed + 2 * 295);
  CHECK(has("i_1053") == left + 2 * 2 * 10);
}

TEST_CASE_FIXTURE(Keeper, "a box of cards is opened once, and the player gets its cards") {
  give("i_2003:1");
  const std::vector<std::string> cards = split(ask("Item.openBox", {{"id", 2003}, {"num", 1}})["awards"].text());
  REQUIRE(cards.size() == 3);
  const AwardEntry first = Award2Dict(cards[0]);
  // The count may be higher than the first card says, because the player may have had shards of
  // this hero before, or another of the three cards may bring more.
  CHECK(port<PetPort>()->GetUserPetPID(as<int>(Json(first.id)))->card >= as<int>(Json(first.num)));
  CHECK(ask("Item.openBox", {{"id", 2003}, {"num", 1}}).has("user_tip"));
  give("i_2003:9,i_1046:1");
  ask("Item.openBox", {{"id", 2003}, {"num", 9}});
  CHECK(split(ask("ADS.adEnd", {{"typeAd", 13}, {"id", 2003}})["addWards"].text()).size() == 3);  // an ad repeats the cards of one box
}

TEST_CASE_FIXTURE(Keeper, "the crucible takes only owned shards of one quality, and never fills itself with equipment") {
  const Ref<Object> common = port<PetPort>()->GetUserPetPID(1011), rare = port<PetPort>()->GetUserPetPID(1002);
  Crucible shards(true);
  CHECK(shards.add(common));
  CHECK_FALSE(shards.add(rare));
  CHECK_FALSE(shards.isReady());
  shards.fillUp();
  // left() foretells what remains after the request: one shard here, and the player's count is 1
  // as well once the server has taken the others.
  CHECK(shards.left(common) == 1);
  REQUIRE(shards.isReady());
  const int64_t gold = has("gold");
  lever("set user.mid = '1|308'");  // this mission opens the furnace
  CHECK(ask("Composite.Composite", {{"type", "0"}, {"sub", shards.request()}})["reason"] == 1);
  CHECK(cast<User_pet>(common)->card == 1);
  CHECK(has("gold") == gold - shards.rule()->need_gold);
  // The request is the same as before, but its shards are gone, so the server must refuse it.
  CHECK(ask("Composite.Composite", {{"type", "0"}, {"sub", shards.request()}}).has("user_tip"));

  Crucible scrap(false);
  scrap.fillUp();
  // All four places are filled, yet the request has no "ue_" entry: fillUp() takes other scrap and
  // leaves whole pieces to the player's own choice.
  CHECK(scrap.chosen.size() == 4);
  CHECK(scrap.request().find("ue_") == std::string::npos);
}

TEST_CASE_FIXTURE(Keeper, "loading the shops' ways twice doubles none, and equipment of other careers is left out") {
  // The count after the code is ignored in the lookup: "i_1051:3" finds the same ways as "i_1051".
  // The number of stages is kept to show that loading shops leaves them alone.
  const size_t stages = getWay()->GetData("i_1051:3")->all(GoToType::Copy).size();
  CHECK(stages > 0);
  const Json shops = Json::parse(R"({"way_silver": [{"award": "i_1051:5,pf_0:1"}]})");
  getWay()->Load(shops);
  getWay()->Load(shops);
  CHECK(getWay()->GetData("i_1051")->all(GoToType::Copy).size() == stages);
  CHECK(getWay()->GetData("i_1051")->all(GoToType::Shop).size() == 1);
  CHECK(getWay()->IsHaveWay("pf_1001"));
  CHECK_FALSE(getWay()->IsHaveWay("i_1104"));
  // The part after the dash is a career. The player's is 1, so e_1 stays and loses its suffix, e_2
  // is dropped, and i_3, which has no suffix, passes unchanged.
  CHECK(GetWayPortV2::filterEquip("e_1:1-1,e_2:1-2,i_3:1") == "e_1:1,i_3:1");
}

TEST_CASE("the guide grades by ratios with two decimals, and only the line-up can reach the fifth grade") {
  using enum GuideStrengthenType;
  // Grades count from 0, so 4 is the fifth. 596 of 1000 rounds to 0.60 and gets grade 1, while
  // 0.59 gets 0. A ratio of 1.10 gives strengthen grade 4, but ride stays at 3 even at 2.00. With
  // nothing recommended the grade is 0, and there is no division by zero.
  const std::tuple<GuideStrengthenType, float, float, int> cases[] = {
      {ride, 59, 100, 0},        {ride, 596, 1000, 1},      {ride, 95, 100, 3}, {ride, 200, 100, 3},
      {strengthen, 109, 100, 3}, {strengthen, 110, 100, 4}, {ride, 5, 0, 0}};
  for (const auto& [area, power, recommended, grade] : cases) CHECK(Port_guideStrengthen::GetGrade(area, power, recommended) == grade);
  // The price is the number after the second #, not the 30 that follows the name.
  CHECK(offerPrice("#spar|30#50") == "spar:50");
}
