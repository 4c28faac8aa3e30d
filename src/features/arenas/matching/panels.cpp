/*
 * Shows a ranked level with its emblem and stars, announces a level, and lists the rankings.
 * Levels and captions come from the table through RankingCompetitionPort. For the rankings,
 * SetData has to run first, because it stores the two lists that OnClickPage reads. Each JSON
 * entry then becomes a Standing, and the player's own is found by uid.
 */
#include "features/arenas/matching/panels.h"

#include "data/heroes/User_pet.h"
#include "data/player/UserPort.h"
#include "engine/interface/sparks.h"
#include "services/Language.h"

namespace arenas {

DESCRIBE("zelq.ui.rankingcompetition.RankingCompetitionStage", RankingCompetitionStage, void, img_stage, img_lv, obj_gemstone);
DESCRIBE("RankingCompetitionAdvance", RankingCompetitionAdvance, void, stage, obj_txt);
DESCRIBE("RankingCompetition_RankVO", RankingCompetition_RankVO, void, uid, matchLv, showScore, fight, name, lv);
DESCRIBE("zelq.ui.rankingcompetition.RankingCompetition_Rank", RankingCompetition_Rank, void, tab, ranks, OnClickPage, OnClickRule);

std::string levelCaption(int lvId) {
  const Ref<Base_matching> level = RankingCompetitionPort::levelOf(lvId);
  return level ? say("Arena/rankedLevel", level->LvName + " " + text(level->Lv)) : "";
}

void RankingCompetitionStage::SetData() {
  const Ref<Base_matching> level = matching()->GetBaseMatching();
  if (!level) return;
  // Uses only the odd emblem numbers, one for each stage: level 7 is in stage 3 and gets emblem 5.
  // Emblem::highest is 9, which is reached with levels 13 to 15.
  img_stage->appear(GetRankingStage(level->lvId) * 2 - 1);
  setText(img_lv, levelCaption(level->lvId));
  obj_gemstone->have = level->Lv;
  obj_gemstone->most = 3;
}

void RankingCompetitionAdvance::open(bool risen) {
  object().setActive(true);
  show(obj_txt, risen);
  stage->SetData();
  sparkle(stage->img_stage, risen);
}

// --- the rankings

static Standing standingOf(const RankingCompetition_RankVO& row, int place) {
  return {.rank = place,
          .name = row.name,
          .detail = say("Arena/levelAndPower", row.lv, shortNumber(row.fight)),
          .score = text(row.showScore),
          .caption = levelCaption(row.matchLv),
          .own = row.uid == loadedPlayer()->uid};
}

static Standing unrankedPlayer() {
  RankingCompetition_RankVO row;
  row.name = loadedPlayer()->name;
  row.lv = loadedPlayer()->lv;
  row.fight = User_pet::UserFightPower();
  // Level 1 gives a player without a ranking a caption too.
  row.matchLv = 1;
  Standing own = standingOf(row, 0);
  own.detail = say("Ranking/unranked") + " · " + own.detail;
  return own;
}

void RankingCompetition_Rank::SetData(const Json& current, const Json& previous) {
  listCurr = current;
  listOld = previous;
  tab->OnSwitchTab(0);
  OnClickPage(0);
}

void RankingCompetition_Rank::OnClickPage(int page) {
  std::vector<Standing> rows;
  // Page 0 reads the current list, any other page the previous one. The place is the entry's
  // position from 1, so the lists have to arrive in order.
  for (const Json& each : (page ? listOld : listCurr).items())
    rows.push_back(standingOf(*makeFrom<RankingCompetition_RankVO>(each), int(rows.size()) + 1));
  const auto own = std::ranges::find_if(rows, &Standing::own);
  ranks->show(rows, own != rows.end() ? *own : unrankedPlayer());
}

}  // namespace arenas
