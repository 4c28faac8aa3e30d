#include "tests/battle/story.h"

TEST_CASE("biographies can be won on auto by a player of their level") { StoryGame().fightRoad<Base_biography>(); }

TEST_CASE("each star goal in use is met in one real fight and missed in another") {
  struct Asked {
    std::string goal;
    int level;
    BattleOptions way;
  };
  StoryGame fight;
  std::map<int, Asked> asked;
  // For each goal, the last stage that has it: a beginner can't meet it there.
  const auto ask = [&asked]<class Row>(const Table<Row>& road) {
    for (const Ref<Row> stage : road.all())
      for (const std::string& goal : split(stage->starMission, '#'))
        asked[numberOf(goal, 0, ':')] = {goal, stage->battleLv, StoryGame::wayInto(stage)};
  };
  ask(Base_copyactivity_campaign::table);
  ask(Base_biography::table);
  constexpr int combo = 9;  // even a lost fight has long combos, so the beginner gives up immediately
  for (auto& [kind, at] : asked)
    for (const bool isEqual : {true, false}) {
      fight.keepsUp(isEqual ? at.level : 1);
      at.way.onAuto = true;
      fight.begin(at.way);
      FightMission::InitData(CopyMission_Vo::allOf(at.goal));
      FightMission::OnFightEnd((isEqual || kind != combo) && fight.outcome() == true);
      CHECK_MESSAGE(FightMission::HasPassAll() == isEqual, at.goal);
    }
}
