// The high ladder's screen: the player's level and points, the boxes for matches and for wins, and the season's chest.
#include "data/general.h"
#include "data/heroes/PetPort.h"
#include "data/player/UserPort.h"
#include "engine/core/log.h"
#include "engine/interface/sparks.h"
#include "engine/scene/routine.h"
#include "features/arenas/high/panels.h"
#include "features/arenas/shared/Emblem.h"
#include "features/arenas/shared/LastBout.h"
#include "features/arenas/shared/RulePage.h"
#include "features/stages/trials/attempts.h"
#include "features/stages/trials/hub.h"
#include "features/town/map/LocalRoleCreater.h"
#include "net/api.h"
#include "services/Language.h"
#include "services/Singleton.h"
#include "ui/blocks/needs.h"
#include "ui/popups/RankingCompetitionTip.h"
#include "ui/views/WhenHidden.h"

namespace arenas {
namespace {

// The key of the attempts in CopyActivNumProt. The allowance, the check whether more can be bought
// and the offer to buy them must all use the same one.
constexpr const char* highLadderView = "LadderCompetition";

// The reward for every few matches, or for the day's wins, and how close the player is to it.
class DayRewardBox : public Component {
 public:
  Ref<Image> picture;
  Ref<Text> txtInfo;
  Ref<Slider> progress;
  Ref<Button> btnOpen;
  Callback<> collect;
  // Set by showProgress() from the player's record, and cleared when a reward has been paid out.
  // The collect callback tests it, so a tap without a waiting reward sends nothing.
  bool waits = false;

  void set(const std::string& sprite, const std::string& holds) {
    setPicture(picture, "icon/ladder/" + sprite);
    award = holds;
  }
  void showProgress(int have, int need, bool ready) {
    waits = ready;
    // A need of 0 gives an empty bar instead of a division by zero. With 3 of 5, the bar is at 0.6
    // and the text is "3/5".
    setPart(progress, need > 0 ? float(have) / float(need) : 0, format("{0}/{1}", have, need));
    Func::SetGrey(picture, !ready);
    sparkle(picture, ready);
    show(btnOpen, ready);
  }
  void OnClickOpen() { collect(); }
  void OnClickAwardTip() {
    const auto box = make<RankingCompetitionTipVo>();
    box->sprite = picture->picture;
    box->award = award;
    tip()->ShowPreviewLook(Any(box));
  }

 private:
  std::string award;
};
DESCRIBE("DayRewardBox", DayRewardBox, void, picture, txtInfo, progress, btnOpen, OnClickOpen, OnClickAwardTip);

// Drawing follows the data, not the request: renew() asks the server and uses its own reply just
// for the last bout. The rest is drawn by changeValue(), which runs when the port raises
// onValueChanged after loading. That call also restarts the clock and the loop of the tip, so each
// redraw begins from fresh data.
class LadderCompetitionH : public UIViewController<> {
 public:
  Ref<Image> img_level, img_box;
  Ref<Emblem> emblem;
  Ref<LastBout> lastBout;
  Ref<Text> txt_competition_lv, txt_integral, txt_fight_number, txt_my_score, txt_my_info, txt_info_season, txt_time, txt_tip;
  Ref<SceneObject> obj_tip, obj_box, obj_CancelFight;
  Ref<DayRewardBox> obj_reward_item, obj_reward_coin;
  Ref<Button> btn_Fight, btn_Cancel, btn_Box;
  Ref<LadderCompetitionMainInfo> obj_main_info;
  Ref<LadderCompetitionNote> obj_notes;
  Ref<LadderCompetitionTwoObj> obj_ranking;
  Ref<RulePage> obj_rules;

  void OnBeforeShow() override;
  void renew() override;
  void OnAfterShow() override { story::backLeadsToHub(*this); }
  void OnBeforeHide() override;

  void OnClickFight();
  void OnClickCancel() {}  // a line-up that has entered can't be withdrawn
  void OnClickSeasonReward();
  void OnClickDayRewardInfo() { showRules(18); }
  void OnClickRanking() {
    show(obj_ranking, true);
    obj_ranking->SetData();
  }
  void OnClickMainInfo() { obj_main_info->InitData(); }
  void OnClickNotes() {
    show(obj_notes, true);
    obj_notes->SetData();
  }
  void FormationClick();

 private:
  // The values go to the server as the reward's type: 0, 1 and 2. Changing the order would request
  // the wrong reward.
  enum Reward { participation, win, season };
  static Ref<Base_copyactivity_num> baseNum() { return port<story::CopyActivNumProt>()->GetBaseByType(highLadderView); }
  // While the player's record or the table row is absent, this returns true, so mayEnter() doesn't
  // report used-up attempts before they are known. With 5 allowed and 5 made, it returns false.
  static bool hasAttempts() {
    const Ref<User_ladder_high> mine = highLadder()->UserLadderHigh;
    return !mine || !baseNum() || baseNum()->num != mine->challengesNumber;
  }
  bool mayEnter(bool tell) const;
  void changeValue(const Ref<User_ladder_high>& mine);
  void showBoxes(const User_ladder_high& mine, const Base_ladder_high& level);
  void showEntered(bool entered) {
    show(obj_CancelFight, entered);
    show(btn_Cancel, entered);
    show(btn_Fight, !entered);
  }
  void updataTime();
  Routine LoopShowTip();
  void showRules(int eid) { obj_rules->open(ruleSections(explanation(eid)->content)); }
  void getReward(Reward type);
  // The line-up may have changed in the editor, so whether the player may enter is checked again,
  // without a message.
  void FormationClose() {
    show(obj_box, true);
    showEntered(mayEnter(false));
    weakNext("CloseFormation");
  }

  // bSeasonReward: the chest can be opened. bGetSeasonReward: it has been emptied. bSeasonEnd: the
  // season's end was noticed and new data requested; until a later end arrives, the clock stands
  // still and nobody may enter.
  bool bGetSeasonReward = false, bSeasonReward = false, bSeasonEnd = false;
  double serverTime = 0, currTime_btn = 0;  // when a reward was last requested, and when the fight button was last tapped
};
DESCRIBE("zelq.ui.laddercompetition.LadderCompetitionH", LadderCompetitionH, ViewController, img_level, img_box, emblem, lastBout,
         txt_competition_lv, txt_integral, txt_fight_number, txt_my_score, txt_my_info, txt_info_season, txt_time, txt_tip, obj_tip,
         obj_box, obj_CancelFight, obj_reward_item, obj_reward_coin, btn_Fight, btn_Cancel, btn_Box, obj_main_info, obj_notes, obj_ranking,
         obj_rules, OnClickFight, OnClickCancel, OnClickSeasonReward, OnClickDayRewardInfo, OnClickRanking, OnClickMainInfo, OnClickNotes,
         FormationClick);

void LadderCompetitionH::OnBeforeShow() {
  highLadder()->onValueChanged.addOnce(this, &LadderCompetitionH::changeValue);
  obj_ranking->showRules = {this, &LadderCompetitionH::showRules};
  for (const Reward type : {participation, win}) {
    const Ref<DayRewardBox> box = type == win ? obj_reward_coin : obj_reward_item;
    // The box and the type are captured by value, as both are gone after this pass of the loop.
    // The flag is read at the tap, not now.
    box->collect = {this, [this, box, type] {
                      if (box->waits) getReward(type);
                    }};
  }
  show(obj_box, true);
  needs(btn_Fight, this, &LadderCompetitionH::mayEnter);
  setGrey(btn_Cancel, true);
  // A neutral start: changeValue() decides whether the player has entered, once there is data.
  showEntered(false);
  renew();
}

// Undoes what showing the screen set up. Otherwise the clock would go on ticking, and new data
// would still redraw a hidden screen.
void LadderCompetitionH::OnBeforeHide() {
  cancelAll();
  highLadder()->onValueChanged.removeAll(this);
}

void LadderCompetitionH::renew() {
  const User& player = *loadedPlayer();
  const std::string icon = port<PetPort>()->getMainRoleHeadIconName();
  api(this, "LadderHigh.open", {{"lv", player.lv}, {"vip", player.vip}, {"name", player.name}, {"icon", icon}},
      [this](const Json& reply) { lastBout->set(reply["lastBout"]); });
}

// --- drawing

void LadderCompetitionH::changeValue(const Ref<User_ladder_high>& mine) {
  const Ref<Base_ladder_high> level = highLadder()->BaseLadderHigh;
  // The port's AddUserAchieve() raises the event with null, and the level is null if the table has
  // no row for it. In both cases the screen stays as it was.
  if (!mine || !level) return;
  setPicture(img_level, "icon/ladder/" + level->ScenePic);
  emblem->appear(emblemOfHighLevel(level->level));
  setText(txt_competition_lv, level->title);
  setText(txt_integral, say("Arena/pointsRange", shortNumber(numberOf(level->CRange, 0)), shortNumber(numberOf(level->CRange, 1))));
  setText(txt_my_score, shortNumber(mine->highCount));
  const int allowed = baseNum() ? baseNum()->num : 0;
  // The first number is what is left: with 5 allowed and 2 made, it shows "3/5".
  setText(txt_fight_number, say("Popups/attempts", format("{0}/{1}", allowed - mine->challengesNumber, allowed)));
  const auto lit = [](int number) { return "<color=#FFEA00>" + text(number) + "</color>"; };
  // Before the first match the rate is 0, which avoids a division by zero. With 3 wins in 4
  // matches it is 75.
  const int winRate = mine->gametimes ? toInt(float(mine->allWins) / float(mine->gametimes) * 100) : 0;
  setText(txt_my_info, say("Arena/bouts", lit(mine->gametimes), lit(winRate)));
  setText(txt_tip, highLadder()->BaseLadderHighAdd->BubbleTxt);
  showBoxes(*mine, *level);
  showEntered(mayEnter(false));  // a player who may enter takes part without a tap

  // Cleared as soon as the server names an end that lies in the future. If the end is still past,
  // the flag stays, or the clock would request the data again after every reply.
  bSeasonEnd = bSeasonEnd && highLadder()->BaseLadderHighAdd->SeasonReset < Singleton::curServerTime();
  // Every change of the data comes through here, so the old timer is cancelled first. Otherwise
  // the timers would add up. The same goes for the tip's loop below.
  cancel(&LadderCompetitionH::updataTime);
  every(1, &LadderCompetitionH::updataTime, 0);
  stopRoutines();
  if (object().active()) run(LoopShowTip());
}

void LadderCompetitionH::showBoxes(const User_ladder_high& mine, const Base_ladder_high& level) {
  const int each = level.GameRewardTerm;
  const bool earned = !mine.gameReward.empty();
  obj_reward_item->set(level.GameRewardPic, level.GameReward);
  // An uncollected reward shows a full bar. With a reward every 5 matches, 12 matches give "2/5",
  // but 10 would give "0/5" just when the reward is earned; so "5/5" is shown while it waits. A
  // term of 0 skips the remainder, which would divide by zero.
  obj_reward_item->showProgress(earned ? each : each > 0 ? mine.gametimes % each : 0, each, earned);
  setText(obj_reward_item->txtInfo, say("Arena/everyBouts", each));

  obj_reward_coin->set(level.WinRewardPic, level.WinReward);
  // Whether the box can be opened depends on the reward in the player's record, not on the count
  // of wins.
  obj_reward_coin->showProgress(mine.wintimes, level.WinRewardTerm, !mine.winReward.empty());
  setText(obj_reward_coin->txtInfo, say("Arena/winToday", level.WinRewardTerm));

  bSeasonReward = mine.seasonAwardWaits();
  // A season's reward that is in the record but no longer waits has been collected. If both flags
  // are false, there is none yet.
  bGetSeasonReward = !bSeasonReward && !mine.seasonReward.empty();
  sparkle(img_box, bSeasonReward);
  show(btn_Box, bSeasonReward);
}

// Runs every second, and once at the start. While time is left it just updates the texts; from two
// seconds past the end it requests new data once and stops itself. changeValue() starts it again.
void LadderCompetitionH::updataTime() {
  if (bSeasonEnd) return;
  const int left = highLadder()->BaseLadderHighAdd->SeasonReset - Singleton::curServerTime();
  if (left == -1) return;  // the server gets one more second to end the season
  constexpr int day = 86400;
  // The time is held at zero, as this line is also reached after the end, with -2 or less.
  setText(txt_time, say("Arena/seasonEnds", Func::dateFormat("xx:xx:xx", std::max(left, 0))));
  show(txt_time, left < day);  // before the last day, the line beside the chest shows the days left
  if (left >= 0) return setText(txt_info_season, say("Time/endsIn", Func::dateFormatDay(left)));
  renew();
  // Stops further requests and closes the entry until changeValue() sees a new end of the season.
  bSeasonEnd = true;
  cancel(&LadderCompetitionH::updataTime);
}

// Hides and shows the tip in turn, for the seconds given by the level's messagetime: the first
// number is the time hidden, the second the time shown. With 10 and 5, the tip appears after 10
// seconds and stays for 5. The numbers are read anew in each round.
Routine LadderCompetitionH::LoopShowTip() {
  for (;;) {
    show(obj_tip, false);
    const std::string times = highLadder()->BaseLadderHigh ? highLadder()->BaseLadderHigh->messagetime : "";
    const int hidden = numberOf(times, 0), shown = numberOf(times, 1);
    // Ends with the tip hidden if a number is absent or the first isn't above 0. Without a real
    // wait, the loop could spin without giving way to the rest of the game.
    if (split(times).size() < 2 || hidden <= 0) co_return;
    co_await seconds(hidden);
    show(obj_tip, true);
    co_await seconds(shown);
  }
}

// --- taps

bool LadderCompetitionH::mayEnter(bool tell) const {
  if (!PetPort::HasPetInFormation(FormationType::TIAN_TI, 3)) return unmet(tell, "Arena/threeHeroes");
  if (bSeasonEnd) return unmet(tell, "Arena/seasonOver");
  if (hasAttempts()) return true;
  if (!port<story::CopyActivNumProt>()->mayBuy(highLadderView)) return unmet(tell, "Popups/noAttemptsToday");
  // Just offers the purchase. The answer is still false, because no attempt has been bought at
  // this point.
  if (tell) port<story::CopyActivNumProt>()->tipBuy(highLadderView);
  return false;
}

void LadderCompetitionH::OnClickFight() {
  // The pause is checked last, so a tap that comes before the data has loaded doesn't start it.
  if (!highLadder()->UserLadderHigh || !baseNum() || tooFast(currTime_btn, 1)) return;
  town::LocalRoleCreater::SavePos(false);
  // Changes the buttons at once, without waiting for a reply. The next changeValue() sets them
  // again by mayEnter().
  showEntered(true);
  burst(emblem);
  logInfo("LadderCompetitionH:::OnClickFight");
}

// Requests a reward. For the next three seconds, no other reward can be requested.
void LadderCompetitionH::getReward(Reward type) {
  if (tooFast(serverTime, 3)) return;
  api(this, "LadderHigh.getReward", {{"type", int(type)}}, [this, type](const Json& reply) {
    // The flags stay set in this case, so the player can request the reward again after the pause.
    if (!reply.has("addWards")) return logError("奖励物品为空!!!!!");
    if (type == season) burst(img_box);
    tip()->ViewAwardList(reply["addWards"].text());
    (type == season ? bSeasonReward : type == win ? obj_reward_coin->waits : obj_reward_item->waits) = false;
    // The flag of this reward is cleared before the new request, so taps can't ask for it again
    // while the reply is on its way. The new data then sets all flags afresh.
    renew();
  });
}

void LadderCompetitionH::OnClickSeasonReward() {
  // A tap collects a waiting reward. Otherwise it opens the list of season rewards and says
  // whether the chest was already emptied or comes later.
  if (bSeasonReward) return getReward(season);
  OnClickMainInfo();
  tip()->ViewSys(bGetSeasonReward ? say("Arena/seasonCollected") : say("Arena/chestLater"));
}

// Opens the line-up of the player's wagon, whose crew fights in the high ladder.
void LadderCompetitionH::FormationClick() {
  const auto opened = [this](const Ref<SceneObject>& editor) {
    // If the editor didn't open, nothing would call FormationClose() to bring obj_box back, so it
    // must stay visible.
    if (!editor) return;
    show(obj_box, false);
    // The helper is reused and its callback replaced, so opening the line-up repeatedly still
    // leads to one call at its closing.
    editor->getOrAdd<WhenHidden>()->then = {this, &LadderCompetitionH::FormationClose};
  };
  OpenUI("FormationNew", {.callBack = {this, opened}});
}

}  // namespace
}  // namespace arenas
