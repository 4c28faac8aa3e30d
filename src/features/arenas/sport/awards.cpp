// The tournament's rewards: for daily missions, for reaching a level, and for holding one by day and by season.
#include "features/arenas/shared/Emblem.h"
#include "features/arenas/sport/Port_LadderSuper.h"
#include "ui/blocks/GoalRow.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"

namespace arenas {
namespace {

// Any status other than 1 and 2 counts as still open.
Goal::State stateOfAward(int status) { return status == 1 ? Goal::ready : status == 2 ? Goal::taken : Goal::open; }

// A page of rewards to collect.
class SportAwardPage : public Component {
 public:
  Ref<TableView> tbView;
  // Draws the page from what sport() holds. The window calls it when a tab is opened or data
  // arrives, and ToApiCB after a reward was collected.
  virtual void SetData() {}

 protected:
  // Shows what was gained, then draws the page again so that the states of its rows follow the
  // data.
  void ToApiCB(const Json& reply) {
    showGained(reply);
    SetData();
  }
  Reply collected() { return {this, &SportAwardPage::ToApiCB}; }
};
DESCRIBE("SportAwardPage", SportAwardPage, void, tbView);

class LadderSuperAward_Day : public SportAwardPage {
 public:
  void SetData() override {
    // A copy, so sorting doesn't change the order in sport().
    std::vector<Ref<User_LadderSuper_Mission>> missions = sport()->ListMission;
    std::ranges::stable_sort(missions, {}, [](const auto& mission) { return mission->mid; });
    std::vector<Goal> goals;
    for (const Ref<User_LadderSuper_Mission>& mission : missions) {
      const Ref<Base_LadderSuper_Mission> row = Base_LadderSuper_Mission::table.find(mission->mid);
      // A mission without a row in the table is still listed, just without prizes. The claim keeps
      // its own copy of mid, because it runs after the loop's reference is gone.
      goals.push_back({.title = mission->name,
                       .detail = say("Popups/progress", format("{0}/{1}", mission->cur, mission->max)),
                       .picture = "symbols/crossed-swords",
                       .prizes = row ? row->awards : "",
                       .state = stateOfAward(mission->status),
                       .claim = {this, [this, mid = mission->mid] { Port_LadderSuper::ToApiGetMissionAward(mid, collected()); }}});
    }
    showGoals(tbView, goals);
  }
};
DESCRIBE("zelq.ui.LadderSuper.LadderSuperAward_Day", LadderSuperAward_Day, SportAwardPage);

class LS_CellLevel : public GoalRow {
 public:
  Ref<Emblem> emblem;
};
DESCRIBE("zelq.ui.LadderSuper.LS_CellLevel", LS_CellLevel, GoalRow, emblem);

class LadderSuperAward_Level : public SportAwardPage {
 public:
  void SetData() override {
    std::vector<Ref<Base_LadderSuper_Lv>> levels;
    // Until the server has sent LevelAward, the list stays empty.
    if (sport()->LevelAward)
      for (const Ref<Base_LadderSuper_Lv> level : Port_LadderSuper::ListBaseLv()) levels.push_back(level);
    // False sorts before true, so the order is ready, open, taken, and by id within each. With
    // lvAw 3 and a player of level 4, five levels come as 3, 4, 5, 1, 2.
    std::ranges::stable_sort(levels, {}, [](const auto& level) {
      const Goal::State state = stateOf(*level);
      return std::tuple(state != Goal::ready, state == Goal::taken, level->id);
    });
    const auto draw = [this](LS_CellLevel& cell, const Ref<Base_LadderSuper_Lv>& level, int) {
      cell.emblem->set(level->id);
      // The claim names no level. Only the one equal to lvAw can be ready, so there is nothing to
      // choose.
      cell.Data({.title = level->name,
                 .detail = say("Arena/sportPoints", shortNumber(level->point)),
                 .prizes = level->awardsLv,
                 .state = stateOf(*level),
                 .claim = {this, [this] { Port_LadderSuper::ToApiGetLevelAward(collected()); }}});
    };
    showList<LS_CellLevel>(tbView, levels, draw, true);
  }

 private:
  // lvAw is the level whose reward is next. Those below it are taken; it is ready itself once the
  // player's lv has reached it, and the higher ones are open. With lvAw 3 and lv 2, level 3 is
  // still open.
  static Goal::State stateOf(const Base_LadderSuper_Lv& level) {
    const Ref<User_LadderSuper_LevelAward> mine = sport()->LevelAward;
    if (!mine) return Goal::open;
    return level.id == mine->lvAw && mine->lv >= level.id ? Goal::ready : level.id < mine->lvAw ? Goal::taken : Goal::open;
  }
};
DESCRIBE("zelq.ui.LadderSuper.LadderSuperAward_Level", LadderSuperAward_Level, SportAwardPage);

// --- rewards for holding a level

struct LS_CellRank_VO {
  Ref<Base_LadderSuper_Lv> dataLevel;
  List<Base_LadderSuper_Awards> dataDay;  // the level's daily rewards, such as for its best 30 per cent; empty: the row shows the season's
  // Daily rows go by the id of their first reward, season rows by the level's id. One page never
  // mixes the two kinds.
  int sort() const { return dataDay.empty() ? dataLevel->id : dataDay[0]->id; }
};

class LS_CellRank_ViewListCell : public UIDataController<Base_LadderSuper_Awards> {
 public:
  Ref<Text> txtPer;
  Ref<CellItemList> itemlist;
  void UpdateUI() override {
    setText(txtPer, say("Arena/topShare", Data()->rankMax + "%"));
    itemlist->setData(Data()->awards);
  }
};
DESCRIBE("zelq.ui.LadderSuper.LS_CellRank_ViewListCell", LS_CellRank_ViewListCell, void, txtPer, itemlist);

class LS_CellRank : public UIDataController<LS_CellRank_VO> {
 public:
  Ref<Emblem> emblem;
  Ref<Text> txtName, txtPoint;
  Ref<CellItemList> viewGrid;
  Ref<LS_CellRank_ViewListCell> viewList;
  Ref<SceneObject> objNoGet;

  void UpdateUI() override {
    const auto& [level, brackets] = Data();
    emblem->set(level->id);
    setText(txtName, level->name);
    setText(txtPoint, say("Arena/sportPoints", shortNumber(level->point)));
    // Two or more brackets are listed one below another, each with its share. An empty list
    // otherwise clears copies left from an earlier row.
    showCopies(viewList, brackets.size() > 1 ? brackets : List<Base_LadderSuper_Awards>());
    // The grid has the season's rewards if there are no brackets, and the daily ones if there is a
    // single bracket. With more it is empty, since viewList shows them.
    viewGrid->setData(brackets.empty() ? level->awardsSeason : brackets.size() == 1 ? brackets[0]->awards : "");
    // Marks only season rows above the player's level; their own level isn't marked.
    show(objNoGet, brackets.empty() && sport()->userData && sport()->userData->lv < level->id);
  }
};
DESCRIBE("zelq.ui.LadderSuper.LS_CellRank", LS_CellRank, void, emblem, txtName, txtPoint, viewGrid, viewList, objNoGet);

class LadderSuperAward_Rank : public SportAwardPage {
 public:
  Ref<TabController> tab;
  Ref<Text> txtTip;

  // Draws the current tab again, whether days or season.
  void SetData() override { OnClickTab(tab->curIndex); }
  void OnClickTab(int page) {
    const bool daily = page == 0;
    setText(txtTip, daily ? say("Arena/dailyByMail", sport()->timeAward) : say("Arena/seasonByMail"));
    std::vector<LS_CellRank_VO> rows;
    for (const Ref<Base_LadderSuper_Lv> level : Port_LadderSuper::ListBaseLv()) {
      const LS_CellRank_VO row{level, daily ? Base_LadderSuper_Awards::table.where("lv=?", {level->id}) : List<Base_LadderSuper_Awards>()};
      // A level without daily rewards must be left out here, because LS_CellRank takes an empty
      // dataDay for a season row and would show the wrong rewards.
      if (!daily || !row.dataDay.empty()) rows.push_back(row);
    }
    std::ranges::stable_sort(rows, {}, &LS_CellRank_VO::sort);
    showList<LS_CellRank>(tbView, rows, GiveData(), true);
  }
};
DESCRIBE("zelq.ui.LadderSuper.LadderSuperAward_Rank", LadderSuperAward_Rank, SportAwardPage, tab, txtTip, OnClickTab);

// --- the window

class LadderSuperAwardCTRL : public UIViewController<> {
 public:
  Ref<TabController> tab;
  Ref<Text> txtScore, txtRank;
  Ref<LadderSuperAward_Day> panelDay;
  Ref<LadderSuperAward_Level> panelLevel;
  Ref<LadderSuperAward_Rank> panelRank;

  void OnBeforeShow() override {
    // The first page, unless the caller has passed another.
    int currPage = 0;
    take(GetPinelineData(), currPage);
    tab->OnSwitchTab(currPage);
    renew();
  }
  // Only asks the server; UpdataUI draws when the reply is there.
  void renew() override { Port_LadderSuper::ToApiOpenAward({this, &LadderSuperAwardCTRL::UpdataUI}); }
  void OnAfterHide() override {
    // The next opening then doesn't begin with old missions while it waits for the reply.
    if (sport()) sport()->ListMission.clear();
  }
  void OnClickTab(int index) {
    // The order has to match that of the tabs, as the index picks the page.
    const Ref<SportAwardPage> pages[] = {panelDay, panelLevel, panelRank};
    for (int i = 0; i < 3; ++i) show(pages[i], i == index);
    // An index outside 0 to 2 hides all three pages and draws none.
    if (index >= 0 && index < 3) pages[index]->SetData();
  }

 private:
  void UpdataUI() {
    // The tab may have been drawn before the data came, so it is drawn again.
    OnClickTab(tab->curIndex);
    const Ref<User_LadderSuper> mine = sport()->userData;
    const Ref<Base_LadderSuper_Lv> level = mine ? Port_LadderSuper::GetBaseLvBuyID(mine->lv) : nullptr;
    setText(txtScore, mine ? say("Arena/sportPoints", shortNumber(mine->point)) : "");
    // Stays empty without player data or if the table has no row for the level.
    setText(txtRank, level ? say("Arena/sportLevel", level->name) : "");
  }
};
DESCRIBE("zelq.ui.LadderSuper.LadderSuperAwardCTRL", LadderSuperAwardCTRL, ViewController, tab, txtScore, txtRank, panelDay, panelLevel,
         panelRank, OnClickTab);

}  // namespace
}  // namespace arenas
