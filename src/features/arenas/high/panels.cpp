/*
 * Fills the panels of the high ladder from the data that LadderCompetitionPort holds; nothing here
 * sends a request. The rewards come from the table of levels, the past matches from a text in the
 * player's record, and the rankings from the lists of two seasons. Rows are built anew whenever a
 * tab or panel is opened, so a panel that stays open doesn't follow later changes by itself.
 */
#include "features/arenas/high/panels.h"

#include "data/general.h"
#include "data/heroes/User_pet.h"
#include "data/player/UserPort.h"
#include "features/arenas/shared/Emblem.h"
#include "services/Language.h"
#include "services/Singleton.h"

namespace arenas {

DESCRIBE("zelq.ui.laddercompetition.LadderCompetitionMainInfo", LadderCompetitionMainInfo, void, tab, obj_view_reward, obj_txt_rule,
         txt_rule, OnClickTab);
DESCRIBE("zelq.ui.laddercompetition.LadderCompetitionNote", LadderCompetitionNote, void, tbView);
DESCRIBE("zelq.ui.laddercompetition.LadderCompetitionTwoObj", LadderCompetitionTwoObj, void, tab, ranks, OnClickTab, OnClickRankingInfo);

// The highest level has the highest emblem.
int emblemOfHighLevel(int level) { return level + Emblem::highest - int(LadderCompetitionPort::listActive().size()); }

// --- the season's rewards

namespace {
class LadderCompetitionRewardCell : public UIDataController<Base_ladder_high> {
 public:
  Ref<Emblem> emblem;
  Ref<Text> txt_lvname;
  Ref<CellItemList> rewards;
  Ref<SceneObject> objOwn;

  void UpdateUI() override {
    emblem->set(emblemOfHighLevel(Data()->level));
    setText(txt_lvname, Data()->title);
    rewards->setData(Data()->SeasonReward);
    // Marks the player's own level. The port has no level before its first data, and then no row
    // is marked.
    show(objOwn, highLadder()->BaseLadderHigh && highLadder()->BaseLadderHigh->level == Data()->level);
  }
};
DESCRIBE("zelq.ui.laddercompetition.LadderCompetitionRewardCell", LadderCompetitionRewardCell, void, emblem, txt_lvname, rewards, objOwn);
}  // namespace

void LadderCompetitionMainInfo::InitData() {
  // The panel is made visible before it is filled. It opens at the rewards, whichever tab was used
  // last.
  object().setActive(true);
  tab->OnSwitchTab(0);
  OnClickTab(0);
}

void LadderCompetitionMainInfo::OnClickTab(int index) {
  show(obj_view_reward, index == 0);
  show(obj_txt_rule, index != 0);
  if (index == 0) showList<LadderCompetitionRewardCell>(obj_view_reward, LadderCompetitionPort::listActive(), GiveData(), true);
  else txt_rule->show(ruleSections(explanation(17)->content));
}

// --- past matches

std::vector<Duel> battleNotes(const std::string& battlelog) {
  // The order is that of the fields in a note, as the names serve as indices. The last name, all,
  // is their number: 7.
  enum Field { level, head, name, power, time, points, result, all };
  std::vector<Duel> notes;
  for (const std::string& note : split(battlelog, '|')) {
    const std::vector<std::string> fields = splitAll(note, ",");
    // A note that is too short is left out, since reading its fields by index would run past the
    // end.
    if (fields.size() < all) continue;
    const int change = as<int>(Json(fields[points]));
    // 1 is a win and 2 a loss; anything else gives 0 and counts as unknown.
    const int trend = fields[result] == "1" ? 1 : fields[result] == "2" ? -1 : 0;
    // At least one second, so a match that has just ended, or a clock slightly behind, gives no
    // zero or negative age.
    const int64_t age = std::max<int64_t>(Singleton::curServerTime() - as<int64_t>(Json(fields[time])), 1);
    // The sign comes from the result, not from the number: 12 points become "+12" after a win and
    // "-12" after a loss. With 0 points or an unknown result, no sign is added.
    notes.push_back({.result = trend > 0   ? Duel::won
                               : trend < 0 ? Duel::lost
                                           : Duel::unknown,
                     .picture = "icon/head/" + fields[head],
                     .name = fields[name],
                     .detail = say("Arena/levelAndPower", as<int>(Json(fields[level])), shortNumber(as<double>(Json(fields[power])))),
                     .outcome = say("Arena/points", (change == 0 || trend == 0 ? ""
                                                     : trend > 0               ? "+"
                                                                               : "-") +
                                                        text(change)),
                     .trend = trend,
                     .time = Func::dateFormat("about", age, true, true)});
  }
  // The notes were read in the order of the log, and the list must begin with its last one.
  std::ranges::reverse(notes);
  return notes;
}

void LadderCompetitionNote::SetData() {
  const Ref<User_ladder_high> mine = highLadder()->UserLadderHigh;
  // Before the player's record has arrived, this shows an empty list.
  showList<DuelRow>(tbView, battleNotes(mine ? mine->battlelog : ""), GiveData(), true);
}

// --- the rankings

static Standing standingOf(const User_ladder_high_rank& row, int place) {
  return {.rank = place,
          .name = row.name,
          .detail = say("Arena/levelAndPower", row.lv, shortNumber(row.fight)),
          .score = shortNumber(row.highCount),
          .caption = say("Arena/highLadderLevel", row.highLv),
          .own = row.uid == loadedPlayer()->uid};
}

void LadderCompetitionTwoObj::OnClickTab(int index) {
  // Remembered for OnClickRankingInfo(), which opens the rules of the season on display.
  lastSeason = index != 0;
  const LadderCompetitionPort& ladder = *highLadder();
  std::vector<Standing> rows;
  int ownPlace = 0;
  for (const Ref<User_ladder_high_rank> row : lastSeason ? ladder.OldUserLadderHighRankArray : ladder.UserLadderHighRankArray) {
    // The place is the position in the list, counted from 1, so the list must already be sorted.
    rows.push_back(standingOf(*row, int(rows.size()) + 1));
    // The first row with the player's id counts. If there is none, ownPlace stays 0, which means
    // unranked.
    if (rows.back().own && !ownPlace) ownPlace = rows.back().rank;
  }

  // A copy, because the lines below fill gaps in it and must not change the port's own record.
  const auto mine = make<User_ladder_high_rank>(lastSeason ? *ladder.MyOldUserLadderHighRank : *ladder.MyUserLadderHighRank);
  // An empty name means that the server has sent no row for the player. The current level and
  // power stand in, with the lowest ladder level and no points. The name itself is set after this
  // test, which it would otherwise defeat.
  if (mine->name.empty()) {
    mine->lv = loadedPlayer()->lv;
    mine->fight = User_pet::UserFightPower();
    mine->highLv = 1;
    mine->highCount = 0;
  }
  mine->name = loadedPlayer()->name;
  Standing own = standingOf(*mine, ownPlace);
  if (!ownPlace) own.detail = say("Ranking/unranked") + " · " + own.detail;
  ranks->show(rows, own);
}

}  // namespace arenas
