// Panels over the high ladder's screen: the season's rewards, the list of past matches, the rankings.
#pragma once
#include "features/arenas/high/LadderCompetitionPort.h"
#include "features/arenas/shared/DuelRow.h"
#include "features/arenas/shared/RulePage.h"
#include "ui/blocks/Standings.h"

namespace arenas {

int emblemOfHighLevel(int level);

class LadderCompetitionMainInfo : public Component {
 public:
  Ref<TabController> tab;
  Ref<TableView> obj_view_reward;
  Ref<SceneObject> obj_txt_rule;
  Ref<RuleText> txt_rule;

  void InitData();
  void OnClickTab(int index);
};

std::vector<Duel> battleNotes(const std::string& battlelog);  // the latest first

class LadderCompetitionNote : public Component {
 public:
  Ref<TableView> tbView;
  void SetData();
};

class LadderCompetitionTwoObj : public Component {
 public:
  Ref<TabController> tab;
  Ref<Standings> ranks;
  Callback<int> showRules;  // gets the id of the rules for the season that is shown

  void SetData() {
    tab->OnSwitchTab(0);
    OnClickTab(0);
  }
  void OnClickTab(int index);
  void OnClickRankingInfo() { showRules(lastSeason ? 20 : 19); }

 private:
  bool lastSeason = false;
};

}  // namespace arenas
