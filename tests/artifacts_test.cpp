/*
 * Plays a player's artifacts and gems against a test server, and compares the game's sums and
 * records with the server's. Levers and commands prepare the state, requests do what the player
 * would do, and a command that moves the clock stands in for waiting. After a plain command the
 * game's own records are old until the next request brings the new ones, so the order of these
 * steps matters.
 */
#include <doctest/doctest.h>

#include "data/equipment/EquipPort.h"
#include "data/equipment/Port_gem.h"
#include "data/heroes/PetPort.h"
#include "data/player/UserPort.h"
#include "data/player/vip.h"
#include "features/artifacts/Port_Artifact.h"
#include "net/api.h"
#include "tests/game.h"

namespace {

// A player of level 30 with their first artifact.
struct Keeper : Game {
  Keeper() : Game({.level = 30}) { ask("Artifact.init"); }
  std::string get(const std::string& expression) { return world.command("get " + expression); }
  // The whole bonus is made of three separate sums; a check of one alone would miss the points,
  // the stars or the soul.
  StatPair bonus() {
    const List<User_artifact>& all = artifacts()->queueNotSort;
    return artifacts()->GetArtifactPropertyAll(all, true) + artifacts()->GetUserDiskProperty(all, true) +
           artifacts()->GetUserDiskUpgradeProperty(all, true);
  }
};

}  // namespace

TEST_CASE_FIXTURE(Keeper, "an artifact's points, soul, stars and grades add up in the leader's stats") {
  // From the third row on, each sum includes the 260 of a completed first grade, which stays when
  // the next grade begins with fresh points.
  const struct {
    const char* spec;
    int lv, slv;
    float roleHp, heroesHp;
  } cases[] = {{"2,1,0,0,0,0,0,0", 1, 0, 200, 0},
               {"2,2,2,2,2,0,0,0", 1, 0, 220, 220},                            // four points or more: a tenth more
               {"2,2,2,2,2,2,2,2", 1, 0, 260, 260},                            // all eight: three tenths
               {"2,2,2,2,2,2,2,2", 1, 8, 260 + 120, 260 + 120},                // the soul's 80, times 1.5
               {"2,0,0,0,0,0,0,0", 2, 0, 260 + 400 + 200, 260 + 300},          // a grade and one star
               {"0,0,0,0,0,0,0,0", 3, 0, 260 + 1000 + 200, 260 + 300 + 200}};  // all stars of the previous grade
  for (const auto& each : cases) {
    CAPTURE(std::string(each.spec));
    // Only one artifact may exist in each round, or the bonus of the round before would be added.
    // The lever after it fetches both changes at once.
    world.command("delete user_artifact");
    lever(format("add user_artifact with aid = 1, spec = \"{0}\", lv = {1}, slv = {2}", each.spec, each.lv, each.slv));
    CHECK(bonus().role.hp == doctest::Approx(each.roleHp));
    CHECK(bonus().heroes.hp == doctest::Approx(each.heroesHp));
    const Ref<User_pet> leader = port<PetPort>()->GetRoleMain();
    // The leader keeps the three parts as separate properties. Their sum shows that the stats were
    // worked out again when the records came.
    CHECK(leader->Get(User_pet::ArtifactProperty).hp + leader->Get(User_pet::ArtifactDiskProperty).hp +
              leader->Get(User_pet::ArtifactUpgradeProperty).hp ==
          doctest::Approx(each.roleHp));
  }
}

TEST_CASE_FIXTURE(Keeper, "the server refuses upgrades and wishes that an artifact isn't ready for") {
  lever("give i_2251:500,i_2253:9");
  // None of these five requests may succeed. The points, the soul and the 500 items are compared
  // afterwards, so one that was wrongly accepted would show.
  ask("Artifact.add_artifact_spec", {{"aid", 1}, {"num", 1}});
  ask("Artifact.artifact_star_upgrade", {{"aid", 1}});
  ask("Artifact.artifact_star_lvup", {{"aid", 1}});
  ask("Artifact.update_soul", {{"aid", 1}, {"number", 3}});
  ask("Artifact.artifact_wish", {{"aid", 11}});
  CHECK(join(artifacts()->GetUserAritfact(1)->spec) == "1,0,1,0,0,0,0,0");
  CHECK(get("user_artifact[1].soul") == "0");
  CHECK(get("owned(\"i_2251\")") == "500");
  CHECK(!artifacts()->GetUserArtifactWishOnWishing());

  ask("Artifact.artifact_wish", {{"aid", 10}});
  ask("Artifact.artifact_wish", {{"aid", 10}});
  // Claimed too early: the wish is still there afterwards, and nothing is paid until two hours
  // have passed.
  ask("Artifact.artifact_wish_award", {{"aid", 10}});
  CHECK(artifacts()->FreeWishesLeft(*Base_artifact_wish::table.find(10)) == 1);
  CHECK(artifacts()->GetUserArtifactWishByID(10));
  world.command("time +7200");
  ask("Artifact.init");
  ask("Artifact.artifact_wish_award", {{"aid", 10}});
  CHECK(!artifacts()->GetUserArtifactWishByID(10));
  // The first wish gives 10, from 500 to 510. At level 3 the well gives 11, which makes 521.
  CHECK(get("owned(\"i_2251\")") == "510");

  INFO("a wishing well of a higher level gives more");
  lever("set user_artifact_wish.lv = 3");
  ask("Artifact.artifact_wish", {{"aid", 10}});
  world.command("time +7200");
  ask("Artifact.artifact_wish_award", {{"aid", 10}});
  CHECK(get("owned(\"i_2251\")") == "521");

  INFO("each kind of wish has its own free ones");
  // Wish 11 was refused above; with the artifact at grade 2 it is granted.
  lever("set artifact = user_artifact[1], artifact.lv = 2");
  ask("Artifact.artifact_wish", {{"aid", 11}});
  CHECK(artifacts()->FreeWishesLeft(*Base_artifact_wish::table.find(11)) == 0);
}

TEST_CASE_FIXTURE(Keeper, "an artifact's point is ready as soon as its condition is met") {
  CHECK(join(artifacts()->GetUserAritfact(1)->spec) == "1,0,1,0,0,0,0,0");
  // These five together meet the condition of the seventh point, which turns from 0 to 1 without a
  // request for it.
  lever("give p_1005:1,p_1012:1,p_1013:1,p_1014:1,p_1015:1");
  CHECK(join(artifacts()->GetUserAritfact(1)->spec) == "1,0,1,0,0,0,1,0");

  // Takes the story up to 207, so that 208 can be fought. Its victory readies the second point.
  lever("call Start.story with to = 207");
  ask("Copy.goFight", {{"cid", 208}});
  ask("Copy.endFight", {{"cid", 208}, {"win", 1}, {"star", "1,1,1"}});
  CHECK(join(artifacts()->GetUserAritfact(1)->spec) == "1,1,1,0,0,0,1,0");
}

TEST_CASE_FIXTURE(Keeper, "soul points come back up to the cap, and the rest is saved") {
  const Ref<Base_vip> vip = Base_vip::ofPlayer();
  lever(format("set user.soul = {0}", vip->soulMax - 2));
  world.command("time +1200");
  ask("Artifact.init");
  CHECK(port<UserPort>()->GetUser()->soul == vip->soulMax);
  // Two portions of soulSP arrive in 1200 seconds. The first 2 points fill the gap up to the cap,
  // and the remainder goes to saveSoul.
  CHECK(port<UserPort>()->GetUser()->saveSoul == 2 * vip->soulSP - 2);
}

TEST_CASE_FIXTURE(Keeper, "a piece of equipment takes one gem of each kind, in the slots that the player's level allows") {
  lever("delete user_gem");
  lever("give g_101:4,g_102:1,g_201:1,g_301:1,g_401:1");
  lever("add user_equip with eid = 110103, gem = \"1,1,1,1\"");
  const Ref<User_equip> piece = port<EquipPort>()->GetAllUserEquip()[port<EquipPort>()->GetAllUserEquip().size() - 1];
  ask("Gem.onekeyMosaic", {{"equipid", piece->id}});
  // A 1 stands for an empty slot. Of 101 and 102, which are of the same kind, the better one is
  // taken, and 401 finds no slot at this level.
  CHECK(piece->gem == "102,201,301,1");
  ask("Gem.TakeOff", {{"id", piece->id}, {"type", 0}, {"index", 1}});
  // 102 is still in the piece, so a second gem of its kind is refused, although the slot just
  // emptied is free.
  ask("Gem.Mosaic", {{"equipid", piece->id}, {"gid", 101}});
  CHECK(piece->gem == "102,1,301,1");
  ask("Gem.Fusion", {{"gid", "101,201"}});  // fails without a fusion stone
  CHECK(port<Port_gem>()->GetGemInBag(101) == 4);
  ask("Gem.composite");
  // Three of the four become one 102. With the one in the piece, that makes two of 102.
  CHECK(port<Port_gem>()->GetGemInBag(101) == 1);
  CHECK(port<Port_gem>()->GetGemAllNumByGid(102) == 2);

  List<User_equip> twice;
  twice.add(piece);
  twice.add(piece);
  // The same piece counts twice, so its two gems come back as two entries of 2 each, not as four
  // entries.
  const List<User_gem> inlaid = Port_gem::GetUserGemByEquips(twice);
  REQUIRE(inlaid.size() == 2);
  CHECK(inlaid[0]->num == 2);
}
