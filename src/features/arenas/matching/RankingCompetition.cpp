// The screen of ranked matches: the player's level, score and run of wins, and the season's two boxes.
#include "data/general.h"
#include "data/heroes/User_pet.h"
#include "data/player/UserPort.h"
#include "engine/interface/sparks.h"
#include "engine/io/prefs.h"
#include "engine/motion/tween.h"
#include "features/arenas/matching/panels.h"
#include "features/arenas/shared/LastBout.h"
#include "features/arenas/shared/RulePage.h"
#include "features/stages/trials/hub.h"
#include "features/town/widgets/cells.h"
#include "net/api.h"
#include "services/Language.h"
#include "ui/popups/RankingCompetitionTip.h"
#include "ui/popups/pieces.h"
#include "ui/views/openings.h"

namespace arenas {
namespace {

// What the screen last showed to this player on this device.
int lastShown(const char* name) { return prefs().get(text(loadedPlayer()->uid) + name, 1); }
// The uid is part of the key, so accounts sharing a device don't overwrite each other's values.
// Until something is stored, lastShown gives 1.
void keepShown(const char* name, int value) { prefs().set(text(loadedPlayer()->uid) + name, value); }

// The first number keeps the label's own size, and the limit after it is drawn in the given size
// and a fixed colour: 12 and 30 read as 12/30.
std::string outOf(int have, int most, int size = 24) {
  return format("{0}<size={1}><color=#E7CA96>/{2}</color></size>", shortNumber(have), size, shortNumber(most));
}

// Opening the page subscribes to the port and sends Matching.open. Drawing happens in
// OnChangeValue, which compares the new record with the values stored on the device, so that a
// change of level or a lost protection is announced once.
class RankingCompetition : public UIViewController<> {
 public:
  Ref<Text> txt_score, txt_score_win, txt_award_win, txt_season_time, txt_season_time2, txt_score_info, txt_win_info;
  Ref<Button> btn_win_award, btn_season_award, btn_GoFight, btn_CancelFight;
  Ref<Image> img_win_box, img_season_box;
  Ref<RankingCompetitionStage> obj_stage;
  Ref<LastBout> lastBout;
  Ref<RankingCompetitionAdvance> obj_AdvancedStage;
  Ref<RankingCompetition_Rank> rankPanel;
  Ref<RulePage> obj_info;
  Ref<town::ProficiencyCell> practice;

  void renew() override;
  void OnAfterShow() override { story::backLeadsToHub(*this); }
  // Without this the port would go on calling a hidden page.
  void OnBeforeHide() override { matching()->OnChangeValue.removeAll(this); }

  void OnClickInfo(int eid) { obj_info->open(ruleChapters(*explanation(eid))); }
  void OnClickGetAward(int index);
  void OnClickBox(int index);
  void OnClickShop() { OpenUI("ExchangeTab", {.data = Any(make<ExchangeOpenVO>("ranking"))}); }
  void OnClickRank();
  void OnClickGoFight();
  void OnClickCancelFight();

 private:
  void OnChangeValue(const Ref<User_matching>& mine);
  void showLevelChange(const User_matching& mine, bool seasonGoesOn);
  void showProtection(const User_matching& mine, const Base_matching& level, bool seasonGoesOn);
  void showBoxes(bool winBoxWaits, bool seasonBoxWaits);
  void showQueued(bool queued) {
    show(btn_GoFight, !queued);
    show(btn_CancelFight, queued);
  }
};
DESCRIBE("zelq.ui.rankingcompetition.RankingCompetition", RankingCompetition, ViewController, txt_score, txt_score_win, txt_award_win,
         txt_season_time, txt_season_time2, txt_score_info, txt_win_info, btn_win_award, btn_season_award, btn_GoFight, btn_CancelFight,
         img_win_box, img_season_box, obj_stage, lastBout, obj_AdvancedStage, rankPanel, obj_info, practice, OnClickInfo, OnClickGetAward,
         OnClickBox, OnClickShop, OnClickRank, OnClickGoFight, OnClickCancelFight);

void RankingCompetition::renew() {
  matching()->OnChangeValue.addOnce(this, &RankingCompetition::OnChangeValue);
  // The rank panel has no rules page of its own, so it borrows this screen's.
  rankPanel->showRules = {this, [this] { obj_info->open(ruleSections(explanation(41)->content)); }};
  for (const Ref<Button>& button : {btn_GoFight, btn_CancelFight}) show(button, false);  // matches begin without a tap
  show(practice->btns, false);  // they choose a career, but the leader has only one
  api(this, "Matching.open", Json::members({}), [this](const Json& reply) {
    lastBout->set(reply["lastBout"]);
    practice->setData(port<UserPort>()->Role(), port<UserPort>()->GetExpProficiency(-1));
  });
}

// --- drawing

void RankingCompetition::OnChangeValue(const Ref<User_matching>& mine) {
  const Ref<Base_matching> level = matching()->GetBaseMatching();
  const Ref<Base_matching_add> season = matching()->GetBaseMatchIngAdd();
  // Without the rows for the level and the season nothing is drawn, and the stored values stay as
  // they were, so a change can still be announced later.
  if (!level || !season) return;
  obj_stage->SetData();
  // This must be read before showLevelChange, which stores the new season. showProtection needs
  // the same answer, so it is passed on instead of being read again.
  const bool seasonGoesOn = lastShown("seasontime") == mine->seasontime;
  showLevelChange(*mine, seasonGoesOn);
  // The highest level is the one with no level numbered one above it. It has no target, so its
  // score is shown alone.
  const bool isHighest = !RankingCompetitionPort::levelOf(level->lvId + 1);
  setText(txt_score, isHighest ? shortNumber(mine->showScore) : outOf(mine->showScore, level->showCount));
  setText(txt_score_win, outOf(mine->consVictory, mine->history_victory));
  setText(txt_award_win, outOf(mine->victoryTimes, season->winCount, 22));
  showProtection(*mine, *level, seasonGoesOn);
  // showProtection writes to the same label, so this has to come after it to win.
  if (isHighest) setText(txt_score_info, say("Arena/highestTier"));

  const auto bonuses = matching()->GetBaseMatchingConsVitory();
  // Only the first bonus is announced. If it needs 5 wins in a row and the player has 3, the text
  // says 2 more.
  setText(txt_win_info, bonuses.empty() ? "" : say("Arena/winsForBonus", bonuses[0]->cons - mine->consVictory, bonuses[0]->addCount));
  showBoxes(!mine->seasonWinReward.empty(), !mine->seasonReward.empty());
  for (const Ref<Text>& label : {txt_season_time, txt_season_time2})
    countdown(label, mine->seasonReset, renewsPage,
              [](int64_t left) { return left < 1 ? say("Arena/seasonOver") : say("Time/endsIn", Func::dateFormatDay(left)); });
}

// Announces a change of level, except when a new season has reset it.
void RankingCompetition::showLevelChange(const User_matching& mine, bool seasonGoesOn) {
  // The old level is read before the new one is stored below; in the other order no change would
  // ever be seen.
  const int oldLv = lastShown("oldLv");
  // The argument is true for a rise and false for a fall.
  if (oldLv != mine.matchLv && seasonGoesOn) obj_AdvancedStage->open(oldLv < mine.matchLv);
  keepShown("seasontime", mine.seasontime);
  keepShown("oldLv", mine.matchLv);
}

void RankingCompetition::showProtection(const User_matching& mine, const Base_matching& level, bool seasonGoesOn) {
  setText(txt_score_info, level.IsProtect == 1 && mine.IsProtect == 1 ? say("Arena/protectedAt", shortNumber(mine.showScore)) : "");
  // A level without protection leaves the stored flag alone, so passing through one isn't taken
  // for a loss.
  if (level.IsProtect != 1) return;
  // Only a step from 1 to 0 within the same season counts as a loss. Storing the new value below
  // keeps the next drawing from repeating the message.
  if (seasonGoesOn && lastShown("IsProtect") == 1 && mine.IsProtect == 0) {
    shake(&obj_stage->img_stage->object(), {12, 4, 0}, .6);
    tip()->ViewSys(say("Arena/protectionLost"));
  }
  keepShown("IsProtect", mine.IsProtect);
}

// The win box's button and its progress text take turns: while the box waits to be opened, the
// count is hidden.
void RankingCompetition::showBoxes(bool winBoxWaits, bool seasonBoxWaits) {
  show(btn_win_award, winBoxWaits);
  show(txt_award_win, !winBoxWaits);
  show(btn_season_award, seasonBoxWaits);
  sparkle(img_win_box, winBoxWaits);
  sparkle(img_season_box, seasonBoxWaits);
}

// --- taps

void RankingCompetition::OnClickGetAward(int index) {
  api(this, "Matching.getReward", {{"type", index ? 1 : 0}}, [this, index](const Json& reply) {
    if (!showGained(reply)) return;
    // The box just opened is switched off, and the other keeps the state its button has now. With
    // index 1, the win box stays as it is and the season box goes dark.
    showBoxes(index && btn_win_award->on(), !index && btn_season_award->on());
  });
}

void RankingCompetition::OnClickBox(int index) {
  const Ref<Base_matching> level = matching()->GetBaseMatching();
  // Both rewards come from the current level's row, so without one there is nothing to preview.
  if (!level) return;
  const auto box = make<RankingCompetitionTipVo>();
  box->sprite = (index ? img_season_box : img_win_box)->picture;
  box->award = index ? level->seasonReward : level->winTimesReward;
  tip()->ShowPreviewLook(Any(box));
}

void RankingCompetition::OnClickRank() {
  api(this, "Matching.getRank", Json::members({}), [this](const Json& reply) {
    show(rankPanel, true);
    rankPanel->SetData(reply["ranklist"], reply["oldranklist"]);
  });
}

// This only swaps the buttons and tells the player that the line-up waits; no request is sent from
// here.
void RankingCompetition::OnClickGoFight() {
  weakNext("ClickPiPei");
  showQueued(true);
  tip()->ViewSys(say("Arena/lineupWaits"));
}

void RankingCompetition::OnClickCancelFight() {
  const auto question = make<TipDialogVo>();
  question->title = say("Popups/notice");
  question->content = say("Arena/askStopWaiting");
  question->enterBtnName = say("Popups/confirm");
  question->cancelBtnName = say("Popups/cancel");
  question->isAnswer = true;
  // The buttons change back only when the player confirms; the question alone leaves the waiting
  // state as it is.
  question->onEnter = {this, [this] { showQueued(false); }};
  tip()->ViewAnswerVO(question);
}

}  // namespace
}  // namespace arenas
