// Checks how hard the stages are: with the recommended power a stage is won well, with much less it is lost.
// Only the hardest are fought. After a change of the balance, EVERY_STAGE=1 fights all of them, and EVERY_STAGE=10 each one ten times.
#pragma once
#include <cstdlib>

#include "battle/session/FightMission.h"
#include "data/columns.h"
#include "data/heroes/User_pet.h"
#include "data/stages/CopyMission_Vo.h"
#include "data/stages/PortBiography.h"
#include "data/stages/activity.h"
#include "data/stages/campaign.h"
#include "tests/battle/battle.h"

class StoryGame : public BattleGame {
 public:
  StoryGame() : BattleGame({.player = {.target = Painter::Target::none}}) {
    play("server call Start.story with to = 105");  // the stage before it opens auto
  }

  // Gives the player this level, and what regular play without payments brings.
  void keepsUp(int level) {
    GameInfo::CloseBattleScene(true);
    play(format("server call Start.keptUp with level = {0}", level));
  }

  // Whether the fight is won with more than this share of the wagon's life. Also compares its goals with those on the stage's page.
  template <class Row> bool wins(const Ref<Row>& stage, uint32_t seed = 7, float life = 0) {
    GameInfo::CloseBattleScene(true);
    BattleOptions way = wayInto(stage);
    way.seed = seed;
    way.onAuto = true;
    begin(way);
    const Kept seen{display};
    display = nullptr;                                     // without drawing it takes half the time
    const Ref<SiegeCar> car = manager().units.mine.car();  // null: on foot
    const bool won = outcome() == true && (!car || car->currentLifePoints() > car->LifePoints() * life);
    std::vector<std::string> page, fought;
    for (const Ref<CopyMission_Vo> goal : stage->listStarMission()) page.push_back(goal->info);
    for (const FightMissionVo& mission : FightMission::listData) fought.push_back(mission.missionVo->info);
    CHECK_MESSAGE(fought == page, stage->id);
    FightMission::OnFightEnd(won);
    return won;
  }
  template <class Row> bool winsWell(const Ref<Row>& stage, uint32_t seed) {
    return wins(stage, seed, 1 / 4.f) && FightMission::GetResult() == "1,1,1";
  }

  // With the recommended power, nine of ten fights bring all stars and leave a quarter of the wagon's life. With 70 % of that power, nine
  // are lost.
  template <class Row> void fightRoad(const List<Row>& stages, const std::function<bool(const Row&)>& isHardest) {
    const char* every = std::getenv("EVERY_STAGE");
    const int fights = every ? std::max(1, atoi(every)) : 1;
    for (const Ref<Row> stage : stages) {
      if (!every && !isHardest(*stage)) continue;
      arrives(*stage, 1);
      for (const bool again : {false, true}) {
        if (again && !hasAlly(*stage)) continue;
        const auto [good, all] = count(fights, true, [&](uint32_t seed) {
          setPassed(*stage, again);
          return winsWell(stage, seed);
        });
        CHECK_MESSAGE(10 * good >= 9 * all, stage->id, std::string(again ? " is won again" : " is won"), " well in ", good, " of ", all);
      }
      if (!canBeLost(*stage) || !arrives(*stage, 0.7f)) continue;
      setPassed(*stage, true);
      const auto [weak, tried] = count(fights, false, [&](uint32_t seed) { return wins(stage, seed); });
      CHECK_MESSAGE(10 * weak <= tried, stage->id, " is won by the weak in ", weak, " of ", tried);
    }
  }
  template <class Row> void fightRoad() {
    const List<Row> stages = Row::table.all();
    fightRoad<Row>(stages, [&stages](const Row& stage) { return stage.id == stages[stages.size() - 1]->id; });
  }
  // Fights the boss of chapter 2, which stops untrained heroes, and that of the last chapter.
  void fightAllOf(int copyType) {
    fightRoad<Base_copy>(Base_copy::table.where("type=?", {copyType}),
                         [](const Base_copy& stage) { return stage.isBoss == 1 && (stage.part == 2 || stage.part == 6); });
  }

  // How a battle of each kind of stage starts.
  static BattleOptions wayInto(const Ref<Base_copy>& stage) { return {.stage = stage->id}; }
  static BattleOptions wayInto(const Ref<Base_biography>& stage) {
    return {.launch = [stage] { GameInfo::LoadBattleScene(make<FightStartSanta>(make<BiographyPassVo>(stage), stage)); }};
  }
  static BattleOptions wayInto(const Ref<Base_copyActivity>& stage) {
    return byRecord<User_copyActivity>(stage, &User_copyActivity::copyID);
  }
  static BattleOptions wayInto(const Ref<Base_copyactivity_campaign>& stage) {
    return byRecord<User_copyactivity_campaign>(stage, &User_copyactivity_campaign::cid);
  }
  static BattleOptions wayInto(const Ref<Base_copyactivity_outcast>& stage) {
    return byRecord<User_copyactivity_outcast>(stage, &User_copyactivity_outcast::cid);
  }

 private:
  // Returns how many fights were won, and how many were fought. After a single fight with the rare result, ten are fought.
  template <class Fight> static std::pair<int, int> count(int fights, bool usually, Fight wins) {
    int won = 0, fought = 0;
    const auto fight = [&](int until) {
      while (fought < until) won += wins(uint32_t(++fought));
    };
    fight(fights);
    if (fights == 1 && won != int(usually)) fight(10);
    return {won, fought};
  }
  template <class Record, class Row> static BattleOptions byRecord(const Ref<Row>& stage, int Record::*key) {
    return {.launch = [stage, key] {
      const Ref<Record> mine = make<Record>();
      (*mine).*key = stage->id;
      BattleLaunch::LoadBattleScene(mine, 0);
    }};
  }

  // Gives the player this share of the recommended power. False: even untrained heroes are stronger.
  template <class Row> bool arrives(const Row& stage, float share) {
    GameInfo::CloseBattleScene(true);
    const int power = toInt(share * float(stage.fightAdvice));
    if constexpr (std::is_same_v<Row, Base_copy>) play(format("server call Start.before with stage = {0}, power = {1}", stage.id, power));
    else play(format("server call Start.ofPower with level = {0}, car = 0, power = {1}", stage.openLv, power));
    return float(User_pet::UserFightPower()) < (share + 0.05f) * float(stage.fightAdvice);
  }
  // Biographies recommend no power, so the player gets the power of one who keeps up, at the stage's level.
  bool arrives(const Base_biography& stage, float) {
    keepsUp(stage.battleLv);
    return true;
  }

  // Until some stages are passed, an ally fights there in place of the player's crew.
  template <class Row> static bool hasAlly(const Row&) { return false; }
  static bool hasAlly(const Base_copy& stage) { return !stage.frontData.empty(); }
  template <class Row> static void setPassed(const Row&, bool) {}
  static void setPassed(const Base_copy& stage, bool isPass) {
    if (const Ref<User_copy> mine = port<Port_copy>()->GetSection(stage.id)) mine->isPass = isPass;
  }

  // Whether weak heroes must lose the stage. Biographies recommend no power, and a convoy (dropMode 2) counts as won even if it gets away.
  template <class Row> static bool canBeLost(const Row&) { return true; }
  static bool canBeLost(const Base_biography&) { return false; }
  static bool canBeLost(const Base_copyactivity_campaign& stage) { return stage.dropMode != 2; }
};
