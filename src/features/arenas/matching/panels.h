// Parts of the screen of ranked matches: a level, the announcement of a new level, and the rankings.
#pragma once
#include "engine/interface/blocks.h"
#include "features/arenas/matching/RankingCompetitionPort.h"
#include "features/arenas/shared/Emblem.h"
#include "ui/blocks/Standings.h"
#include "ui/screens.h"

namespace arenas {

inline int GetRankingStage(int lv) { return (lv + 2) / 3; }  // three levels make a stage
std::string levelCaption(int lvId);

class RankingCompetitionStage : public Component {
 public:
  Ref<Emblem> img_stage;
  Ref<Text> img_lv;
  Ref<Stars> obj_gemstone;
  void SetData();
};

class RankingCompetitionAdvance : public Component {
 public:
  Ref<RankingCompetitionStage> stage;
  Ref<SceneObject> obj_txt;
  void open(bool risen);
};

struct RankingCompetition_RankVO : Object {
  int uid = 0, matchLv = 0, showScore = 0, fight = 0, lv = 0;
  std::string name;
};

class RankingCompetition_Rank : public Component {
 public:
  Ref<TabController> tab;
  Ref<Standings> ranks;
  Callback<> showRules;

  void SetData(const Json& current, const Json& previous);
  void OnClickPage(int page);
  void OnClickRule() { showRules(); }

 private:
  Json listCurr, listOld;
};

}  // namespace arenas
