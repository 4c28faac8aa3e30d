/*
 * Runs the stage modes by sending their requests by name and comparing the replies with what the
 * game's ports, its tables and the server's records then say. A case makes a Game, puts the player
 * into some state with "server" commands, and turns replies into a bool with granted(), on which
 * win() builds a finished fight. A fight needs its start before its end, because the report is
 * checked against the fight that was started. What a case wins, spends or opens stays in its Game,
 * so the order of the steps within a case matters.
 */
#include <set>

#include "data/FightProperty.h"
#include "data/general.h"
#include "data/heroes/HeroTables.h"
#include "data/player/UserPort.h"
#include "data/player/vip.h"
#include "data/stages/PortBiography.h"
#include "data/stages/Port_copy.h"
#include "data/stages/StarBoxPort.h"
#include "features/stages/campaign/Port_copyCampaign.h"
#include "features/stages/sweep/RaidsPort.h"
#include "spare/data/records.h"
#include "spare/stages/BiographiesChoosePass.h"
#include "spare/stages/CopyChapterMap.h"
#include "spare/stages/entries.h"
#include "spare/stages/raids.h"
#include "tests/game.h"
#include "ui/stages/sweep.h"
#include "ui/views/templates.h"

namespace {
// Both callbacks write to one shared optional, which they hold by value, so it still exists if an
// answer comes after this function has returned. An empty optional means no answer yet. REQUIRE
// ends the case when none comes, so false always means a refusal and not silence.
bool granted(Game& game, const char* request, const Json& parameters) {
  const auto answer = std::make_shared<std::optional<bool>>();
  api(request, parameters, {forever(), [answer] { *answer = true; }}, {forever(), [answer] { *answer = false; }}, true);
  REQUIRE(game.drive.until([&] { return answer->has_value(); }, 20));
  return **answer;
}

// The && sends no report when the start is refused, so false can come from either request. The
// stars are three flags: "1,0,1" is a win with the first and third goals reached.
bool win(Game& game, int stage, const char* stars) {
  return granted(game, "Copy.goFight", {{"cid", stage}, {"frenzy", 0}}) &&
         granted(game, "Copy.endFight", {{"cid", stage}, {"win", 1}, {"star", stars}});
}
}  // namespace

TEST_CASE(
    "first victories alone carry a player through three chapters, later ones need a level, and they open the elite stages chapter by chapter") {
  Game game;
  const Ref<Port_copy> story = port<Port_copy>();
  // Nothing is won yet, so the second stage must be refused. Without this check the loop below
  // would pass even if the order of stages didn't matter.
  CHECK_FALSE(win(game, 102, "1,1,1"));
  for (const Ref<Base_copy> stage : Port_copy::GetNextNumCopy(101, 99)) {
    // A refill before each fight keeps the cost of earlier ones from stopping the run.
    game.play("server set user.action = 100, user.oldLv = 60");
    // Parts 1 to 3 get no help with the level, which is what the case claims. From part 4 on,
    // max() raises the level to what the stage asks and never lowers one that is already higher.
    if (stage->part > 3) game.play(format("server set user.lv = max(user.lv, {0})", stage->openLv));
    // Checked before the stage is won. While part 1 is being fought the elite stage 151 must be
    // shut, and at the first stage of part 2, with the whole of part 1 won, it must be open.
    CHECK(bool(story->GetCopyBuyID(151)) == (stage->part > 1));
    REQUIRE_MESSAGE(win(game, stage->id, "1,0,1"), stage->id);
  }
  CHECK(story->getLastCopy(Base_copy::TYPE_MAIN, true)->copyID == 608);
  CHECK(story->getLastCopy(Base_copy::TYPE_ELITE, false)->copyID == 151);
  CHECK((story->isPassChapterID(3, Base_copy::TYPE_MAIN) && story->isPassAll(6, Base_copy::TYPE_MAIN)));
  CHECK_FALSE(story->isPassAll(1, Base_copy::TYPE_ELITE));
  CHECK(story->isOpenCopyID(158));  // any lower id counts as open
  CHECK((Port_copy::IsLastInPart(108) && Port_copy::IsLastInPart(608) && !Port_copy::IsLastInPart(107)));

  // The level falls after the victories, so the next check shows that the level limits the result
  // too: stage 608 was won, yet the last main stage goes back to chapter 2 or lower.
  game.play("server set user.lv = 5");
  CHECK(story->getLastCopy(Base_copy::TYPE_MAIN, false)->chapter <= 2);
}

TEST_CASE("heroes at their highest level have the power that the first chapter advises") {
  Game game;
  // Pairs of a stage and the level at which it is tried. Player and heroes get the same level, and
  // the power of these three heroes must reach the stage's advice.
  for (const auto& [stage, level] : {std::pair(103, 3), {104, 3}, {105, 3}, {106, 4}, {107, 5}, {108, 5}}) {
    game.play(format("server set user.lv = {0}", level));
    for (const int pid : {1001, 1003, 1004}) game.play(format("server set hero = user_pet[{0}], hero.lv = {1}", pid, level));
    CAPTURE(stage);
    CHECK(std::stoi(game.play("server get powerOf(me)")) >= Base_copy::table.find(stage)->fightAdvice);
  }
}

TEST_CASE("a day's provisions spent on a later stage bring no more books than five heroes use in two levels") {
  Game game;
  for (const Ref<Base_copy> stage : Port_copy::GetNextNumCopy(301, 99)) {
    double each = 0;
    // Adds up the experience in one victory's books. awardShow lists prizes as "id:amount", so
    // "i_1000:2,i_1001:1" gives 2 * 100 + 500 = 700. The colon in the prefix keeps a longer id
    // that starts with the same digits from matching.
    for (const auto& [book, teaches] : {std::pair{"i_1000:", 100}, {"i_1001:", 500}, {"i_1002:", 2000}})
      for (const std::string& prize : split(stage->awardShow))
        if (prize.starts_with(book)) each += teaches * as<int>(Json(split(prize, ':')[1]));
    // 60 fights with a chance of .6 bring 36 prizes on average, and the limit is five heroes times
    // two levels. If the next level took 2000 experience, a prize would have to stay below 20000 /
    // 36, about 555.
    const double fights = 60, chance = .6,
                 level = as<double>(Json(game.world.command(format("get base_exp[{0}].pexp", stage->openLv + 1))));
    CHECK_MESSAGE(fights * chance * each < 2 * 5 * level, stage->id);
  }
}

TEST_CASE("stars are kept, and each prize for them is paid once") {
  Game game({.level = 10});
  // The same parameters are used for each attempt at the box, so a changed reply comes from the
  // player's progress and not from the request.
  const Json firstBox{{"index", 1}, {"chapter", 1}, {"copyType", 1}};
  // Two stars in each of three stages make 6, too few for the first box.
  for (const int stage : {101, 102, 103}) REQUIRE(win(game, stage, "1,0,1"));
  CHECK_FALSE(port<StarBoxPort>()->HasGetStarBox(1, 1));
  CHECK_FALSE(granted(game, "Copy.GetBoxPrize", firstBox));
  CHECK_FALSE(granted(game, "Raids.StartRaids", {{"cid", 101}, {"modifiedNum", 1}}));

  // This win brings the first and second stars of stage 104, so its award is still refused.
  REQUIRE(win(game, 104, "1,1,0"));
  CHECK_FALSE(granted(game, "Copy.getStarAward", {{"cid", 104}}));
  // The stars of both wins are joined: "1,1,0" and "1,0,1" make all three. With the 6 from the
  // other stages that is 9, which opens the box, though neither win had three stars by itself.
  REQUIRE(win(game, 104, "1,0,1"));
  CHECK(port<Port_copy>()->GetAllStar(1, 1) == 9);
  CHECK(port<StarBoxPort>()->HasGetStarBox(1, 1));
  // The same two requests are sent twice. The first round must be paid and the second refused.
  for (const bool isFirst : {true, false}) {
    CHECK(granted(game, "Copy.getStarAward", {{"cid", 104}}) == isFirst);
    CHECK(granted(game, "Copy.GetBoxPrize", firstBox) == isFirst);
  }
  CHECK_FALSE(port<StarBoxPort>()->HasGetStarBox(1, 1));
  CHECK_FALSE(granted(game, "Raids.StartRaids", {{"cid", 104}, {"modifiedNum", 2}}));  // sweeping opens later in the story
  game.play("server set user.mid = '1|304'");
  CHECK_FALSE(granted(game, "Raids.StartRaids", {{"cid", 104}, {"modifiedNum", 9}}));  // eight fights are left
  CHECK(granted(game, "Raids.StartRaids", {{"cid", 104}, {"modifiedNum", 2}}));
  // The refused sweep of nine must not have used any fights: 8 - 2 leaves 6.
  CHECK(port<Port_copy>()->GetCopyBuyID(104)->num == 6);
}

TEST_CASE("a sweep that isn't possible says why") {
  using Sweep = CopySweepBtnStatusVO;
  // The inputs of one sweep, then the status and the highest count expected. Enough tickets are
  // given by default, so they limit a case only where it names its own number.
  struct Case {
    int stars, provisions, cost, fights, resets, status, most, orders = 20;
  };
  // The highest count is the least of what provisions, fights and tickets allow: 12 provisions at
  // 5 each give 2, and 4 tickets give 4 although provisions would do for 10. A cost of 0 leaves
  // the 9 fights as the limit. Two rows with 2 stars fix the order of the reasons: missing
  // provisions or fights are named before missing stars. A stage without enough stars still shows
  // its count.
  static constexpr Case all[] = {{3, 12, 5, 9, 0, Sweep::allowed, 2},     {3, 0, 0, 9, 0, Sweep::allowed, 9},
                                 {2, 50, 5, 9, 0, Sweep::notMastered, 9}, {2, 4, 5, 9, 0, Sweep::noProvisions, 0},
                                 {2, 50, 5, 0, 0, Sweep::canReset, 0},    {3, 50, 5, 0, 1, Sweep::usedUp, 0},
                                 {3, 50, 5, 9, 0, Sweep::allowed, 4, 4},  {3, 50, 5, 9, 0, Sweep::noTicket, 0, 0}};
  Game game({.level = 10});
  // Sets how far the story has come. The cases below show the border: at 305 stage 101 can be
  // swept, and at 304 it is locked.
  const auto reachStage = [&](int mission) { game.play(format("server set user.mid = \"0|{0}\"", mission)); };
  reachStage(305);
  Sweep sweep(101, storyStage);
  for (const Case& each : all) {
    // Giving adds to what is there, so the tickets of the case before must go first. With orders
    // at 0 none are given, which is the case without a ticket.
    game.play(format("server delete user_item where iid == {0}", Sweep::ticket));
    if (each.orders) game.play(format("server give i_{0}:{1}", Sweep::ticket, each.orders));
    loadedPlayer()->action = each.provisions;
    sweep.starNum = each.stars;
    sweep.needAction = each.cost;
    sweep.fightNum = each.fights;
    sweep.resetNum = each.resets;
    // Works out status and sweepMax from the fields just set. One object serves all the cases, so
    // each field must be set again before this call, or a value from the previous case would
    // count.
    sweep.SetData();
    CHECK(sweep.status == each.status);
    CHECK(sweep.sweepMax == each.most);
    // The refusals whose message is checked. Rows that end in another status, such as allowed or
    // noTicket, match none of these and skip the message.
    for (const auto& [status, words] : {std::pair(Sweep::notMastered, "Stage/threeStarsToSweep"),
                                        {Sweep::noProvisions, "Purse/fewProvisions"},
                                        {Sweep::usedUp, "Stage/usedUp"},
                                        {Sweep::canReset, "Stage/canReset"}})
      if (sweep.status == status) {
        sweep.TipSys();
        game.play("soon " + say(words) + " = text TipSys");
      }
  }
  CHECK(Sweep(102, storyStage).status == Sweep::locked);
  reachStage(304);
  game.play("server set user.action = 50");
  CHECK(Sweep(101, storyStage).status == Sweep::locked);
  // The story still stands at 304, which locks stage 101 of the story. The biography stage with
  // the same number gives notMastered instead, so that limit doesn't hold for it.
  CHECK(Sweep(101, biographyStage).status == Sweep::notMastered);
  // Sorts prizes by kind and leaves out the pexp_ entry, so six go in and five come out.
  CHECK(story::inOrderOfRank("pexp_7:10,i_1000:2,g_101:1,gold:50,pf_1003:1,exp:5") == "exp:5,gold:50,pf_1003:1,g_101:1,i_1000:2");
}

TEST_CASE("the trials count their attempts, and sell a few more") {
  Game game({.level = 40, .veteran = true});
  // The pass's type is its dcid plus 15: 19 for dcid 4. It is bought and used in one request, so
  // the sweep after it can follow at once.
  const Json daily{{"cid", 41}}, dailyPass{{"type", 19}, {"num", 1}, {"isbuy", 1}, {"isuse", 1}, {"dcid", 4}};
  // Two sweeps use up the day's attempts and the third is refused. One pass then allows one more.
  for (const bool isLeft : {true, true, false}) CHECK(granted(game, "CopyDaily.sweep", daily) == isLeft);
  CHECK(granted(game, "Item.buyOrUsePropsAddNum", dailyPass));
  CHECK(granted(game, "CopyDaily.sweep", daily));
  CHECK_FALSE(granted(game, "CopyDaily.sweep", {{"cid", 31}}));  // not won yet

  // With no tickets the campaign can't be fought. Four purchases are granted and the fifth
  // refused, after which it can be fought again.
  game.play("server set user.ticket = 0");
  CHECK_FALSE(story::Port_copyCampaign::isCanFight(101, false, false));
  for (const bool isSold : {true, true, true, true, false})
    CHECK(granted(game, "CopyActivityCombat.buy", {{"type", "Campaign"}}) == isSold);
  CHECK(story::Port_copyCampaign::isCanFight(101, false, false));
  // Tickets are there now, but stage 101 hasn't been won in this case, and that victory is what
  // opens 102.
  CHECK_FALSE(granted(game, "CopyActivityCombat.start", {{"cid", 102}, {"type", 2}}));

  CHECK_FALSE(granted(game, "CopyActivity.goFight", {{"cid", 9012}}));
  // Winning 9011 opens 9012, which was refused just before. The third start goes back to 9011: a
  // stage already won can be fought again, but it uses an attempt as well.
  for (const int stage : {9011, 9012, 9011}) {
    CHECK(granted(game, "CopyActivity.goFight", {{"cid", stage}}));
    CHECK(granted(game, "CopyActivity.endFight", {{"cid", stage}, {"win", 1}}));
  }
  CHECK_FALSE(granted(game, "CopyActivity.goFight", {{"cid", 9013}}));  // open, but the activity's attempts are spent

  const Ref<PortBiography> biographies = port<PortBiography>();
  CHECK(biographies->getLastCopy(false)->bioid == 201);
  CHECK(biographies->getLastCopy(true)->bioid == 105);
  // Three raids use up the stage's attempts, and a reset gives them back. Two resets are sold. The
  // third is refused, and the stage then stays without attempts.
  for (const bool isSold : {true, true, false}) {
    CHECK(granted(game, "Biography.raids", {{"bioid", 101}, {"modifiedNum", 3}}));
    CHECK_FALSE(biographies->CanFightCount(101));
    CHECK(granted(game, "Biography.buyReset", {{"bioid", 101}}) == isSold);
    CHECK(biographies->CanFightCount(101) == isSold);
  }
}

TEST_CASE("no mode gives another attempt for nothing") {
  static const Table<Base_cost_get> steps{"base_cost_get"};
  Game game({.level = 40, .veteran = true});
  for (const char* mode : {"Experience.init", "ExperienceHunt.init", "EquipTower.init", "RewardOrder.init", "Dart.init"})
    REQUIRE_MESSAGE(granted(game, mode, Json::members({})), mode);
  std::set<int> passes;
  for (const Ref<Base_cost_get> step : steps.all()) {
    CAPTURE(step->id);
    // An empty column means that the popup has no price for this type, so a purchase must be
    // refused and not granted free.
    if (Base_vip::columnOfCost(step->type).empty()) {  // not sold by the popup
      CHECK_FALSE(granted(game, "Item.buyOrUsePropsAddNum", {{"type", step->type}, {"num", step->num}, {"isbuy", 1}, {"isuse", 0}}));
      continue;
    }
    CHECK((step->costIid() > 0 && step->propsCostSpar() > 0));
    // Later steps of a type have their prices checked but aren't bought. Leaving here also keeps
    // them out of the set of passes, so a type with several steps isn't taken for a duplicate.
    if (step->num > 1) continue;
    CHECK(passes.insert(step->costIid()).second);  // a pass for two modes would open both beyond their limits
    // Types 16 to 20 belong to dcid 1 to 5, so 19 gives 4. The balance is read before the
    // purchase, since the check below compares it with what is left.
    const int daily = step->type - 15, before = loadedPlayer()->spar;
    if (daily > 0 && daily <= 5) granted(game, "CopyDaily.init", {{"dcid", daily}});
    CHECK(granted(game, "Item.buyOrUsePropsAddNum", {{"type", step->type}, {"num", 1}, {"isbuy", 1}, {"isuse", 0}}));
    CHECK(loadedPlayer()->spar == before - step->propsCostSpar());
  }
}

TEST_CASE("a trial takes its attempt at the start, and gives only what its report has won") {
  struct Trial {
    const char *start, *end;
    Json fight;                           // sent at the start and with the report
    const char *tries, *opens;            // what it costs, and the stage that a victory opens
    const char* pays[3] = {"", "0", ""};  // the prize, how many for a fight given up or lost, and for a victory
  };
  // Reports 170 gold in each combat, so a case can tell whether the prize follows the report or
  // the game's own tables.
  const auto combat = [](int type, int cid) { return Json{{"type", type}, {"cid", cid}, {"star", "1,0,1"}, {"gold", 170}}; };
  // Campaign 201 pays its item for a victory alone, while 101 pays the 170 gold reported, even
  // after a defeat. Outcast 103 gets the same report but pays 430, so there the reported gold
  // doesn't count.
  const Trial all[] = {
      {"CopyActivityCombat.start",
       "CopyActivityCombat.endFight",
       combat(2, 201),
       "user.ticket",
       "user_copyactivity_campaign[202]",
       {"i_1010", "0", "1"}},
      {"CopyActivityCombat.start",
       "CopyActivityCombat.endFight",
       combat(2, 101),
       "user.ticket",
       "user_copyactivity_campaign[102]",
       {"gold", "170", "170"}},
      {"CopyActivityCombat.start",
       "CopyActivityCombat.endFight",
       combat(0, 103),
       "user.action",
       "user_copyactivity_outcast[104]",
       {"gold", "0", "430"}},
      {"Experience.startfight",
       "Experience.endfight",
       {{"exid", 203}},
       "user_experience_num[2].num",
       "user_experience[204]",
       {"i_1001", "0", "3"}},
  };
  Game game({.level = 40, .veteran = true});
  // Each trial is started three times, so the stocks must last for all the rounds.
  game.play("server set user.ticket = 9, user.action = 500, user.actionTime = now, raids = user_experience_num[2], raids.num = 9");
  const auto number = [&game](const std::string& what) { return as<int>(Json::parse(game.world.command("get number(" + what + ")"))); };
  for (const Trial& trial : all) {
    INFO(trial.fight.dump());
    // Expressions for number(): how much of the prize the player owns, and 1 or 0 for whether the
    // next stage's record exists.
    const std::string purse = format("owned(\"{0}\")", trial.pays[0]), opened = format("when({0}, 1, 0)", trial.opens);
    // No fight is running yet, so a report by itself must be refused.
    CHECK_FALSE(granted(game, trial.end, trial.fight));
    // Given up, lost, won. The victory must come last: it opens the next stage for good, and the
    // checks of the other two rounds need that stage still closed.
    for (const int outcome : {-1, 0, 1}) {
      const int tries = number(trial.tries), owned = number(purse);
      REQUIRE(granted(game, trial.start, trial.fight));
      // Between start and report the attempt is already gone, but nothing has been paid or opened.
      // Leaving a fight therefore doesn't give the attempt back.
      CHECK((number(trial.tries) < tries && number(purse) == owned && number(opened) == 0));
      Json report = trial.fight.copy();
      report.set("win", outcome);
      CHECK(granted(game, trial.end, report));
      // Place 0 of pays is the prize's name, so a victory reads place 2 and the other outcomes
      // place 1. Winning campaign 201 must add "1".
      CHECK(text(number(purse) - owned) == trial.pays[outcome == 1 ? 2 : 1]);
      CHECK(number(opened) == (outcome == 1));
      // The first report has ended the fight, so the same one can't be paid again.
      CHECK_FALSE(granted(game, trial.end, report));
    }
  }
  CHECK(game.world.command("get user_copyactivity_outcast[103].starMissionStatus") == "\"1,0,1\"");

  // The first campaign can't be lost, but here no enemy has fallen, so it isn't passed.
  const Json idle{{"type", 2}, {"cid", 102}, {"star", "1,0,0"}, {"gold", 0}, {"win", 1}};
  // Both requests are granted although the stage isn't passed: the report is accepted, and its
  // stars decide what it is worth.
  CHECK((granted(game, "CopyActivityCombat.start", idle) && granted(game, "CopyActivityCombat.endFight", idle)));
  CHECK(number("when(user_copyactivity_campaign[102].ispass, 1, 0)") == 0);

  // The salt pans pay for the life that was taken, and are mastered when none is left.
  const int before = number("count(user_copy_daily)");
  // Share of the life taken, items paid, and new records. Half pays 2 and the whole pays 3.
  for (const auto& [share, paid, mastered] : {std::tuple{"0.5", 2, 0}, {"1", 3, 1}}) {
    const int owned = number("owned(\"i_1013\")");
    const Json report{{"cid", 51}, {"win", 1}, {"winratio", share}};
    CHECK((granted(game, "CopyDaily.startfight", report) && granted(game, "CopyDaily.endfight", report)));
    CHECK(number("owned(\"i_1013\")") == owned + paid);
    CHECK(number("count(user_copy_daily)") - before == mastered);
  }
}

TEST_CASE("a late report doesn't end the next fight of the same stage") {
  Game game;
  std::vector<int> fights;
  // The second start comes without a report for the first and takes its place. The number is read
  // after each start, before the next one overwrites it.
  for (int i = 0; i < 2; ++i) {
    REQUIRE(granted(game, "Copy.goFight", {{"cid", 101}}));
    fights.push_back(port<FightProperty>()->fightNo);
    game.play("server time +5");
  }
  // The old report comes first on purpose: its refusal must leave the running fight as it is, or
  // the right report after it would fail too.
  CHECK_FALSE(granted(game, "Copy.endFight", {{"cid", 101}, {"win", 1}, {"fightNo", fights[0]}}));
  CHECK(granted(game, "Copy.endFight", {{"cid", 101}, {"win", 1}, {"fightNo", fights[1]}}));
}

TEST_CASE("the older parts of stage pages show what they are given") {
  using namespace story;
  Game game({.level = 39, .veteran = true});
  const Ref<SceneObject> place = container(Layer::Top);
  const auto passed = make<Vo_CellCopy>(101, false);

  const Ref<Cell_CopyInfo> entry = putPart<Cell_CopyInfo>(place);
  entry->setData(passed, false);
  CHECK(entry->stars->have == 3);
  // The player is at level 39, one below what this stage needs, so the cell shows the lock text.
  entry->setData(make<Vo_CellCopy>(Base_copy::table.find(683)), false);
  CHECK(entry->txt_lockTip->text == "Needs level 40");

  const Ref<Cell_CopyStarMission> goals = putPart<Cell_CopyStarMission>(place);
  goals->setData(*passed, false);
  CHECK(goals->goals->texts[0]->text == "Win the fight");

  const Ref<CopyChapterMap> map = putPart<CopyChapterMap>(place);
  map->setData(Base_copy::TYPE_MAIN, 3);
  CHECK(map->lineOpen->reached == 3);

  // Counts the callback's calls. The slot's hero is locked, so a click must leave this at 0.
  int chosen = 0;
  const Ref<Cell_CopyFormat> slot = putPart<Cell_CopyFormat>(place);
  slot->setData(make<Cell_CopyFormatVO>(nullptr, 1, HeroTables::ListBaseAll.find(1007)), {forever(), [&chosen] { ++chosen; }});
  slot->onClickCell();
  CHECK((chosen == 0 && slot->imgLock->activeSelf()));

  const Ref<BiographiesChoosePass> passes = putPart<BiographiesChoosePass>(place);
  passes->SetData(*port<PortBiography>()->GetIndexVO(1), {});
  CHECK((passes->tbView->rows == 5 && passes->imgSchedule->text == "100% done"));

  const Ref<RaidsInfoCell> line = putPart<RaidsInfoCell>(place);
  // Four prizes, but one cell: the gold goes to the money text as "x5", the item gets the cell,
  // and the other two add none.
  line->Show(2, "gold:5,spar:5,i_1000:1,zz_3:1");
  CHECK((line->listCell->commList.size() == 1 && line->txtMoney->text.ends_with("x5")));

  const Ref<RaidsHeroExp> heroes = putPart<RaidsHeroExp>(place);
  game.play("step 0.1");
  // A hero's experience is summed over the lists: 10 + 5 gives "Exp +15" for 1003. The item
  // doesn't count, and a hero without a gain has an empty text.
  heroes->UpdatUI({"pexp_1003:10,i_1000:1", "pexp_1003:5"});
  REQUIRE(heroes->listCell.size() >= 2);
  CHECK(heroes->listCell[0]->txtAddExp->text == "");
  CHECK(heroes->listCell[1]->txtAddExp->text == "Exp +15");
}
