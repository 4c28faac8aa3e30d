// The leaderboards: how rows are read, and what the server counts and pays.
#include "data/heroes/User_pet.h"
#include "features/ranking/Port_newRank.h"
#include "features/ranking/RankingVo.h"
#include "features/ranking/flowers.h"
#include "features/ranking/milestones.h"
#include "tests/content.h"
#include "tests/guest.h"

using namespace ranking;

namespace {
// Base classes are constructed in the order they are listed, so Contender has to name this one
// before Guest: that way useContent() has run before the guest's constructor starts.
struct WithContent {
  WithContent() { useContent(); }
};
struct Contender : WithContent, Guest {
  // The request is really sent, so one that isn't refused keeps its effects, and asking again may
  // give another answer. Either key in the reply, user_tip or err, counts as a refusal.
  bool refuses(const char* name, const Json& parameters = Json::members({})) {
    const Json reply = ask(name, parameters);
    return reply.has("user_tip") || reply.has("err");
  }
  Json board(const char* type) { return ask("Ranking.getRanking", {{"type", type}}); }
};
}  // namespace

TEST_CASE_FIXTURE(Contender, "a leaderboard's row reads what the server sends about a player") {
  RankingVo row;
  // ladderfight takes precedence over fight, a null lp reads as "0", and a skin that isn't a
  // number becomes -1.
  row.SetDataForUser(Json::parse(R"({"uid": "7", "fight": 5, "ladderfight": 9, "lp": null, "skin": "x", "pet_pos": "0,5"})"));
  CHECK((row.uid == 7 && row.fight == "9" && row.point == "0" && row.skin == -1 && !row.user_formation));
  // No uid is sent this time, and the row keeps the 7 from before. The 0 in pet_pos adds no pet,
  // so the list holds 5 and then 7 from part_pos.
  row.SetDataForUser(Json::parse(R"({"pet_pos": "0,5", "part_pos": "7"})"));
  REQUIRE(row.listPets.size() == 2);
  CHECK((row.uid == 7 && row.listPets[0]->pid == 5 && row.listPets[1]->pid == 7));

  // The formation inside cars wins over the outer pet_pos: pet 8 is listed, not 5.
  row.SetDataForEndLess(
      Json::parse(R"({"wave": 12, "timeMin": 0, "pet_pos": "5", "part_pos": "", "cars": [{"user_formation": {"pet_pos": "8"}}]})"));
  CHECK((row.info.empty() && row.listPets[0]->pid == 8));
  // The rank comes from the second argument, 3, and not from the 7 in the data.
  row.SetDataForGuildBoss(Json::parse(R"({"rank": 7, "gname": "Oaks", "count": 40})"), 3);
  CHECK((row.rank == 3 && row.info == "Guild: Oaks\nDamage: 40"));

  FlowerRankVO_My flowers;
  // Sorted by flowerRank, and by more flowers within the same rank: 9, 3, 5. The list is then
  // filled up to 50 places, numbered on from 4.
  flowers.setList(Json::parse(R"([{"flowerRank": 2, "flower": 5}, {"flowerRank": 1, "flower": 3}, {"flowerRank": 1, "flower": 9}])"));
  REQUIRE(flowers.rankList.size() == 50);
  CHECK((flowers.rankList[0].getNum == 9 && flowers.rankList[2].getNum == 5 && flowers.rankList[3].rank == 4));
}

TEST_CASE_FIXTURE(Contender, "a daily prize that the record doesn't name can be collected") {
  const Ref<Port_newRank> daily = port<Port_newRank>();
  // Without a loaded record nothing can be collected. That differs from a loaded record that
  // leaves a prize out, for which the same question about Flower is answered with yes.
  daily->Destroy();
  CHECK(!daily->IsRankTypeCanGetPrize(ActivityRankListType::Flower));
  daily->Load(Json::parse(R"({"status": "1,0"})"));
  CHECK(!daily->IsRankTypeCanGetPrize(ActivityRankListType::Fight));
  CHECK(daily->IsRankTypeCanGetPrize(ActivityRankListType::Flower));
}

TEST_CASE("a list of milestones begins with the reached ones") {
  List<User_ranking_arm> reached;
  for (const int stage : {10, 30}) {
    reached.add(make<User_ranking_arm>());
    reached[reached.size() - 1]->pro1 = stage;
  }
  std::vector<int> stages;
  // After the reached 10 and 30 the list goes on in steps of 10 up to 50. The 20 is left out, as
  // it lies below the highest one reached.
  for (const RankingAwards_Cell_VO& row : storyMilestones(reached, 10, 50)) stages.push_back(row.mark);
  CHECK(stages == std::vector{10, 30, 40, 50});
  // A step of 0 could never arrive at 50, so the list has to be empty.
  CHECK(storyMilestones(reached, 0, 50).empty());
  CHECK(endlessMilestones(reached, 2).size() == 1);
}

TEST_CASE_FIXTURE(Contender, "every leaderboard has entries, and a player climbs by playing") {
  for (const char* type : {"Fight", "Pk", "superSport", "lv", "Flower", "copy", "endless", "guildBoss"})
    CHECK_MESSAGE(!board(type)["ranking"].items().empty(), type);
  // A rank of 0 means that the player isn't on the board yet. One passed copy is enough to become
  // first.
  CHECK(board("copy")["myRank"] == 0);
  world.command("add user_copy with copyID = 608, copyType = 1, isPass = 1");
  CHECK(board("copy")["myRank"] == 1);
  const Json last = ask("Ranking.openAward", {{"type", 3}})["user_ranking_arm"].items().back();
  CHECK((last["pro1"] == 48 && last["name"] == "Aldwin"));
  CHECK(ask("Ranking.getAward", {{"aid", last["id"]}})["addWards"] == "spar:20");
  // The same id is asked for again: a prize is paid once.
  CHECK(refuses("Ranking.getAward", {{"aid", last["id"]}}));
}

TEST_CASE_FIXTURE(Contender, "cheers are limited by day, and flowers pay once a week, even after an absence") {
  for (int cheer = 0; cheer < 3; ++cheer) CHECK(!refuses("Ranking.clickPraise", {{"ouid", "15"}}));
  CHECK(refuses("Ranking.clickPraise", {{"ouid", "15"}}));
  CHECK(refuses("Social.GetAward"));
  // The flowers are set before the week ends (604800 seconds are 7 days), because the prize is for
  // the place held at that moment.
  world.command("set user.flower = 5000");
  world.command("time +604800");
  CHECK(!refuses("Ranking.clickPraise", {{"ouid", "15"}}));
  CHECK(ask("Social.GetAward")["boxaward"] == "spar:300");
  CHECK(refuses("Social.GetAward"));

  const auto hasLetter = [&] { return world.command("get has(join(user_mail, 'title'), 'Ranking/flowers')") == "true"; };
  CHECK_FALSE(hasLetter());
  // Two more weeks end during this absence. One prize arrives by letter, and another can still be
  // collected by request.
  world.command("time +1209600");
  CHECK(hasLetter());
  CHECK(ask("Social.GetAward")["boxaward"] == "spar:300");
}
