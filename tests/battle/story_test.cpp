// The story's difficulty: who keeps up with it wins, who doesn't is stopped.
// Only the hardest stages are fought; after a change of the balance, EVERY_STAGE=1 fights them all, and EVERY_STAGE=10 each of them ten
// times.
#include <cstdlib>

#include "battle/session/FightMission.h"
#include "battle/session/launch.h"
#include "data/columns.h"
#include "data/heroes/User_pet.h"
#include "data/stages/CopyMission_Vo.h"
#include "data/stages/PortBiography.h"
#include "data/stages/activity.h"
#include "data/stages/campaign.h"
#include "tests/battle/battle.h"

namespace {
// Those whom a player has without paying, at that level: Wat joins at the ford, Ysolde in the Greywood. They wear nothing.
void train(BattleGame& fight, int level) {
  const char* crew = level <= 5 ? "1001,1003,1004" : level <= 10 ? "1001,1003,1004,1011" : "1001,1003,1004,1011,1002";
  fight.play(format("server call Start.level with level = {0}", level));
  fight.play(format("server call Start.crew with heroes = \"{0}\"", crew));
  fight.play(format("server call Start.heroes with level = {0}", level));
}

// A player comes to a stage with that share of the power that it advises. False: even those who have trained nobody are stronger.
bool arrives(BattleGame& fight, const Base_copy& stage, float share) {
  GameInfo::CloseBattleScene(true);
  fight.play(format("server call Start.before with stage = {0}, power = {1}", stage.id, toInt(share * float(stage.fightAdvice))));
  return float(User_pet::UserFightPower()) < (share + 0.05f) * float(stage.fightAdvice);
}

bool wins(BattleGame& fight, int stage, uint32_t seed = 7) {
  GameInfo::CloseBattleScene(true);
  fight.begin({.stage = stage, .seed = seed, .onAuto = true});
  const bool won = fight.outcome() == true;
  FightMission::OnFightEnd(won);
  return won;
}

// All stars, and a third of his car.
bool winsWell(BattleGame& fight, int stage, uint32_t seed) {
  GameInfo::CloseBattleScene(true);
  fight.begin({.stage = stage, .seed = seed, .onAuto = true});
  const Ref<SiegeCar> car = fight.manager().units.mine.car();
  const bool won = fight.outcome() == true && car->currentLifePoints() > car->LifePoints() / 3;
  FightMission::OnFightEnd(won);
  return won && FightMission::GetResult() == "1,1,1";
}

// The boss who stops the idle, and the last.
bool isHardest(const Base_copy& stage) { return stage.isBoss == 1 && (stage.part == 2 || stage.part == 6); }

template <class Record, class Row> Ref<Record> recordOf(const Row& stage, int Record::*key) {
  const Ref<Record> mine = make<Record>();
  (*mine).*key = stage.id;
  return mine;
}

// The stages beside the story, each by its own way into a battle.
void enter(const Ref<Base_biography>& stage) { GameInfo::LoadBattleScene(make<FightStartSanta>(make<BiographyPassVo>(stage), stage)); }
void enter(const Ref<Base_copyActivity>& stage) { BattleLaunch::LoadBattleScene(recordOf(*stage, &User_copyActivity::copyID), 0); }
void enter(const Ref<Base_copyactivity_campaign>& stage) {
  BattleLaunch::LoadBattleScene(recordOf<User_copyactivity_campaign>(*stage, &User_copyactivity_campaign::cid), 0);
}
void enter(const Ref<Base_copyactivity_outcast>& stage) {
  BattleLaunch::LoadBattleScene(recordOf<User_copyactivity_outcast>(*stage, &User_copyactivity_outcast::cid), 0);
}

// The stars for which he fought are those of the stage's page.
template <class Row> void checkGoals(const Row& stage) {
  std::vector<std::string> page, fought;
  for (const Ref<CopyMission_Vo> goal : stage.listStarMission()) page.push_back(goal->info);
  for (const FightMissionVo& mission : FightMission::listData) fought.push_back(mission.missionVo->info);
  CHECK_MESSAGE(fought == page, stage.id);
}
template <class Row> void checkStars(const Row& stage) {
  checkGoals(stage);
  CHECK_MESSAGE(FightMission::GetResult() == "1,1,1", stage.id, " asks ", stage.starMission);
}

template <class Row> void fightRoad() {
  BattleGame fight({});
  const List<Row> stages = Row::table.all();
  for (const Ref<Row> stage : stages) {
    if (!std::getenv("EVERY_STAGE") && stage != stages[stages.size() - 1]) continue;
    GameInfo::CloseBattleScene(true);
    train(fight, stage->battleLv);
    fight.begin({.onAuto = true, .launch = [&] { enter(stage); }});
    FightMission::OnFightEnd(fight.outcome() == true);
    checkStars(*stage);
  }
}

// The advised power wins well in nine fights of ten; three quarters of it lose.
void fightAllOf(int copyType) {
  BattleGame fight({});
  const int fights = std::getenv("EVERY_STAGE") ? std::max(1, atoi(std::getenv("EVERY_STAGE"))) : 1;
  for (const Ref<Base_copy> stage : Base_copy::table.where("type=?", {copyType})) {
    if (!std::getenv("EVERY_STAGE") && !isHardest(*stage)) continue;
    arrives(fight, *stage, 1);
    int good = 0, weak = 0;
    for (int seed = 1; seed <= fights; ++seed) good += winsWell(fight, stage->id, uint32_t(seed));
    checkGoals(*stage);
    CHECK_MESSAGE(10 * good >= 9 * fights, stage->id, " is won well in ", good, " of ", fights);
    if (!arrives(fight, *stage, 0.75f)) continue;
    for (int seed = 1; seed <= fights; ++seed) weak += wins(fight, stage->id, uint32_t(seed));
    CHECK_MESSAGE(10 * weak <= fights, stage->id, " is won by the weak in ", weak, " of ", fights);
  }
}
}  // namespace

TEST_CASE("the story's stages are won on auto with the power that they advise") { fightAllOf(Base_copy::TYPE_MAIN); }
TEST_CASE("elite stages are won on auto with the power that they advise") { fightAllOf(Base_copy::TYPE_ELITE); }
TEST_CASE("hard stages are won on auto with the power that they advise") { fightAllOf(Base_copy::TYPE_HARD); }
TEST_CASE("biographies are won on auto at their level") { fightRoad<Base_biography>(); }
TEST_CASE("alarms are won on auto at their level") { fightRoad<Base_copyActivity>(); }
TEST_CASE("campaigns are won on auto at their level") { fightRoad<Base_copyactivity_campaign>(); }
TEST_CASE("side stories are won on auto at their level") { fightRoad<Base_copyactivity_outcast>(); }

TEST_CASE("the first chapter's boss is beaten by skills; who looks on loses his car, or nearly") {
  BattleGame fight({});
  for (const uint32_t seed : {1, 2})
    for (const bool usesSkills : {false, true}) {
      GameInfo::CloseBattleScene(true);
      train(fight, 5);
      fight.begin({.stage = 108, .seed = seed, .onAuto = usesSkills});
      const Ref<SiegeCar> car = fight.manager().units.mine.car();
      const bool won = fight.outcome() == true;
      if (usesSkills) CHECK(won);
      else CHECK((!won || car->currentLifePoints() < car->LifePoints() / 4));
    }
}

TEST_CASE("who never trains his heroes is stopped by the second chapter's boss") {
  BattleGame fight({});
  fight.leave();
  CHECK(wins(fight, 102));
  fight.leave();
  CHECK_FALSE(wins(fight, 208));
}

TEST_CASE("each star goal in use is met in one real fight and missed in another") {
  struct Asked {
    std::string goal;
    int level;
    std::function<void()> launch;
  };
  std::map<int, Asked> asked;
  // The last stage that asks for it: there nobody is equal to it who has just begun.
  const auto ask = [&asked]<class Row>(const Table<Row>& road) {
    for (const Ref<Row> stage : road.all())
      for (const std::string& goal : split(stage->starMission, '#'))
        asked[numberOf(goal, 0, ':')] = {goal, stage->battleLv, [stage] { enter(stage); }};
  };
  ask(Base_copyactivity_campaign::table), ask(Base_biography::table);
  constexpr int combo = 9;  // even who loses strikes often in a row, but for who gives up at once
  BattleGame fight({});
  for (const auto& [kind, at] : asked)
    for (const bool isEqual : {true, false}) {
      GameInfo::CloseBattleScene(true);
      train(fight, isEqual ? at.level : 1);
      fight.begin({.onAuto = true, .launch = at.launch});
      FightMission::InitData(CopyMission_Vo::allOf(at.goal));
      FightMission::OnFightEnd((isEqual || kind != combo) && fight.outcome() == true);
      CHECK_MESSAGE(FightMission::HasPassAll() == isEqual, at.goal);
    }
}
