/*
 * Works out which milestones to list and runs the window where their prizes are collected. The
 * window keeps the server's records in listUser; rows() hands them to storyMilestones or
 * endlessMilestones, and UpdateUI draws the result. Collecting a prize merges the reply into
 * listUser and draws again, so a row's status always follows from its record. Each redraw also
 * calls onMilestonesChanged, which lets other screens update their red dots.
 */
#include "features/ranking/milestones.h"

#include "data/Base_init.h"
#include "features/ranking/Board.h"
#include "net/api.h"
#include "ui/FuncPort.h"
#include "ui/blocks/needs.h"
#include "ui/popups/pieces.h"

namespace ranking {

std::string RankingAwards_Cell_VO::goal() const {
  if (type == byStages) return say("Ranking/firstToClear", mark);
  // Modes 2 and 3 become 1 and 2, and all others 0. Mode 3 thus reads text 72021 if reached and
  // 72024 if not.
  const int mode = mark == 2 || mark == 3 ? mark - 1 : 0;
  return dataUser ? say(TextId(72019 + mode), dataUser->pro2) : say(TextId(72022 + mode));
}

Milestones storyMilestones(const List<User_ranking_arm>& reached, int eachCid, int maxCopyId) {
  Milestones rows;
  // The test of eachCid comes first because it guards the division. With a step of 10 and 45
  // stages there are four slots: 10, 20, 30 and 40.
  for (int slot = 0; eachCid > 0 && slot < maxCopyId / eachCid; ++slot) {
    const int stage = eachCid * (slot + 1);
    // Records fill the first slots in their own order and bring their own stage. With 10 and 20
    // reached, the other slots add 30 and 40. The count below keeps a stage that a record already
    // shows from being listed twice.
    if (slot < int(reached.size())) rows.push_back({byStages, reached[size_t(slot)]->pro1, reached[size_t(slot)]});
    else if (std::ranges::count(rows, stage, &RankingAwards_Cell_VO::mark) == 0) rows.push_back({byStages, stage, nullptr});
  }
  return rows;
}

Milestones endlessMilestones(const List<User_ranking_arm>& reached, int mode) {
  Milestones rows;
  for (const Ref<User_ranking_arm> record : reached)
    if (record->pro1 == mode) rows.push_back({byEndless, mode, record});
  // The row without a record is the next goal, and it is there even if nobody has reached anything
  // in this mode.
  rows.push_back({byEndless, mode, nullptr});
  return rows;
}

namespace {

class RankingAwards_Cell : public Component {
 public:
  Ref<Cell> imgHead;
  Ref<Text> txtGoal, txtName, txtBtn;
  Ref<CellItemList> cellItemlist;
  Ref<Button> btnGet;
  Ref<SceneObject> stxtComplete;

  void SetData(const RankingAwards_Cell_VO& row, const std::string& award, Callback<> collect) {
    const bool ready = row.status() == row.collectable, taken = row.status() == row.collected;
    // Set on every call, so that a cell filled again doesn't keep the callback of its former row.
    cbClick = ready ? collect : Callback<>();
    setText(txtGoal, row.goal());
    setName(txtName, row.dataUser ? row.dataUser->name : say("Ranking/notDoneYet"));
    imgHead->picture = row.dataUser ? headInRanking(row.dataUser->avatar) : "";
    imgHead->state = row.dataUser ? Cell::normal : Cell::empty;
    imgHead->quality = theme::Quality::none;
    cellItemlist->setData(award);
    setText(txtBtn, say(ready ? "Popups/collect" : "Ranking/notYet"));
    show(btnGet, !taken);
    show(stxtComplete, taken);
    allow(btnGet, ready);
  }
  void OnClickGet() { cbClick(); }

 private:
  Callback<> cbClick;
};

class RankingAwards : public UIViewController<> {
 public:
  Ref<TabController> tab;
  std::vector<Ref<SceneObject>> endlessReds;
  Ref<TableView> tbView;

  void OnBeforeShow() override {
    if (!take(GetPinelineData(), type)) return show(tab, false);
    // Records of an earlier opening must go before the tab switches, or they could be drawn under
    // the new type until the reply comes.
    listUser.clear();
    show(tab, type == byEndless);
    tab->OnSwitchTab(0);
    renew();
  }
  void renew() override {
    api(this, "Ranking.openAward", {{"type", type}}, [this](const Json& reply) {
      // Either part may be absent from the reply; the earlier value then stays.
      if (reply.has("base_ranking_init")) baseInit = makeFrom<Base_ranking_init>(reply["base_ranking_init"]);
      if (!reply["user_ranking_arm"].isNull()) listUser.replace(reply["user_ranking_arm"]);
      UpdateUI();
    });
  }
  void OnClickTable_Endless(int mode) {
    typeEndless = mode;
    UpdateUI();
  }

 private:
  Milestones rows() const {
    // Without records nothing is listed, not even the unreached milestones.
    if (listUser.empty()) return {};
    if (type == byEndless) return endlessMilestones(listUser, typeEndless);
    return type == byStages ? storyMilestones(listUser, baseInit->eachCid, port<Base_init>()->maxCopyId) : Milestones();
  }
  void UpdateUI() {
    const Milestones all = rows();
    showList<RankingAwards_Cell>(tbView, all, [this](RankingAwards_Cell& cell, const RankingAwards_Cell_VO& row, int) {
      // An unreached row has a null record here. That does no harm as long as SetData keeps the
      // callback for collectable rows only, since the callback reads record->id.
      cell.SetData(row, baseInit->award, {this, [this, record = row.dataUser] { CB_ClickGetBack(record->id); }});
    });
    // The list opens at the first prize that can be collected, or at the top if there is none.
    const auto ready = std::ranges::find(all, RankingAwards_Cell_VO::collectable, &RankingAwards_Cell_VO::status);
    tbView->ReloadData(ready == all.end() ? 0 : int(ready - all.begin()));
    UpdateRed();
  }
  void UpdateRed() {
    onMilestonesChanged();
    for (const Ref<SceneObject>& dot : endlessReds) show(dot, false);
    // In endless records pro1 is the mode, counted from 1, so mode 2 lights the second dot. In
    // story records it is a stage, and the range check keeps large ones from reaching past the
    // dots.
    for (const Ref<User_ranking_arm> record : listUser)
      if (!record->got && record->pro1 >= 1 && record->pro1 <= std::ssize(endlessReds)) show(endlessReds[size_t(record->pro1 - 1)], true);
  }
  void CB_ClickGetBack(int id) {
    // Drops a second press within half a second, before it can send another request.
    if (port<FuncPort>()->NoTimeToNext("getRankAward", .5f)) return;
    api(this, "Ranking.getAward", {{"aid", id}}, [this](const Json& reply) {
      showGained(reply);
      if (reply.has("user_ranking_arm")) listUser.merge(reply["user_ranking_arm"]);
      UpdateUI();
    });
  }

  int type = -1, typeEndless = 1;
  Ref<Base_ranking_init> baseInit = make<Base_ranking_init>();
  Records<User_ranking_arm, &User_ranking_arm::id> listUser;
};

DESCRIBE("zelq.ui.rank.RankingAwards_Cell", RankingAwards_Cell, void, imgHead, txtGoal, txtName, cellItemlist, btnGet, txtBtn, stxtComplete,
         OnClickGet);
DESCRIBE("zelq.ui.rank.RankingAwards", RankingAwards, ViewController, tab, endlessReds, tbView, OnClickTable_Endless);

}  // namespace
}  // namespace ranking
