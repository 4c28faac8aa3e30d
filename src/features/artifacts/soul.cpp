// The player's soul points come back with time, and are fed to an artifact whose points are all activated.
#include <span>

#include "data/Base_init.h"
#include "data/player/UserPort.h"
#include "data/player/VipPort.h"
#include "engine/interface/screen.h"
#include "features/artifacts/panels.h"
#include "services/Singleton.h"
#include "ui/blocks/needs.h"

namespace superequip {

// Runs the feeding of soul points as a local forecast that the server confirms later. A press
// starts a timer, keepFeeding repeats RequestAddSoul, and each feed changes only this panel's
// level, points and counters. Ending the press sends the number of feeds; new presses are then
// refused until the answer is in and onUpdate has loaded the records again. Apart from this,
// RevertSoul adds the points that return with time, and SuperEquipGetSoul sells back the saved
// ones.
DESCRIBE("zelq.ui.superequip.SuperEquipSoul", SuperEquipSoul, void, txtInfoLv, txtProperty1, txtPropertyUp1, txtProperty2, txtPropertyUp2,
         uiSliderController, txtHow, txtSoul, btnAdd, pointDownUp, OnClickAdd);
DESCRIBE("zelq.ui.superequip.SuperEquipGetSoul", SuperEquipGetSoul, void, txtInfo, txtSoul, txtGetPrice, btnGetPrice, OnClickVip,
         OnClickGet, OnClickCloseUI);

// countStep paces both the rising bar and the repeated feeds, so a change affects the two
// together.
static constexpr double countStep = .01, untilFirst = .5;  // seconds

static User& keeper() { return *port<UserPort>()->GetUser(); }
static int soulStep() { return port<Base_init>()->gainSoulSpeed; }

// Depends on the order of shownStats: the magic attack has to stay behind the first three.
static constexpr std::span soulStats = std::span(shownStats).first(3);  // souls don't raise the magic attack

// Shows what a soul adds to the leader or the heroes and, beside it, what its next level adds. Leaves out stats without either.
static void drawSide(const Ref<Text>& present, const Ref<Text>& gain, bool isLeader, const Property& stats, const Property& added) {
  const std::string whose = say(isLeader ? "Artifact/leader" : "Artifact/heroes");
  std::vector<std::string> lines, gains;
  for (const ShownStat& stat : soulStats) {
    if (stats.*stat.value <= 0 && added.*stat.value <= 0) continue;
    lines.push_back(format("{0}{1}{2}{3}", whose, Property::GetFieldName(stat.field), say("Number/colon"), stats.*stat.value));
    gains.push_back(added.*stat.value > 0 ? format("<color=green>+{0}↑</color>", added.*stat.value) : "");
  }
  if (lines.empty()) lines.push_back(say(isLeader ? "Artifact/leaderBonus" : "Artifact/heroesBonus", say("Artifact/nothingYet")));
  setText(present, join(lines, "\n"));
  setText(gain, join(gains, "\n"));
}

void SuperEquipSoul::onCreate() {
  const Ref<TouchEvents> touches = pointDownUp->object().getOrAdd<TouchEvents>();
  touches->onDown.add(this, &SuperEquipSoul::OnPointerDown);
  touches->onUp.add(this, &SuperEquipSoul::OnPointerUp);
  touches->onExit.add(this, &SuperEquipSoul::onDisable);
  port<UserPort>()->onValueChanged.add(this, &SuperEquipSoul::UpdateUserSoul);
}

// Feeds made before the panel was hidden are still sent. Clearing isPressed at the same time keeps
// a later OnPointerUp from sending again.
void SuperEquipSoul::onDisable() {
  cancelAll();
  if (std::exchange(isPressed, false)) SendApi();
}

// Shows the server's records again once it has answered, even with a refusal.
void SuperEquipSoul::onUpdate() {
  if (isReported && !pointDownUp->held) SetData(userArtifact);
  // Zero means that the bar is at rest.
  if (curNeedSoul == 0) return;
  sinceFeed += loop.delta;
  drawBar();
}

void SuperEquipSoul::SetData(const Ref<User_artifact>& ua) {
  // A refresh during a press would overwrite the forecast and drop the feeds that haven't been
  // sent.
  if (isPressed && ua == userArtifact) return;
  // Compared before the fields are overwritten. If the record agrees with the forecast, the bar
  // may go on rising; otherwise it jumps to the true value.
  if (ua != userArtifact || ua->soul != soul) curNeedSoul = 0;
  userArtifact = ua;
  slv = ua->slv;
  soul = ua->soul;
  clickNum = spent = 0;
  isReported = false;
  draw();
}

void SuperEquipSoul::draw() {
  const int aid = userArtifact->aid;
  // The current level must have a row, as it is used without a check. Only the next row may be
  // absent, which marks the highest level.
  const Ref<Base_artifact_soul> present = Port_Artifact::SelectFirstBaseSoul(aid, slv),
                                next = Port_Artifact::SelectFirstBaseSoul(aid, slv + 1);
  const Ref<Base_artifact_soul> stronger = Port_Artifact::SelectFirstBaseSoulSp(aid, present->sp);
  if (next && stronger) setText(txtInfoLv, say("Artifact/soulLevel", slv, present->sp, stronger->lv, stronger->sp));
  else setText(txtInfoLv, next ? say("Artifact/soul", slv, present->sp) : say("Artifact/soulTop", slv, present->sp));

  const StatPair bonus = Port_Artifact::GetArtifactPropertySoul(aid, slv);
  // A level adds its stats times its own factor: 10 hp with a factor of 1.5 gives +15. At the
  // highest level the empty pair leaves the gains blank.
  const StatPair added = next ? StatPair{Property(next->property_role) * next->sp, Property(next->property_pet) * next->sp} : StatPair();
  drawSide(txtProperty1, txtPropertyUp1, true, bonus.role, added.role);
  drawSide(txtProperty2, txtPropertyUp2, false, bonus.heroes, added.heroes);
  drawBar();
  const bool asleep = !artifacts()->IsSoulActived(aid);
  setText(txtHow, say(asleep ? "Artifact/soulAsleep" : next ? "Artifact/howToFeed" : "Artifact/soulHighest"));
  UpdateUserSoul();
}

// Raises the bar in ten steps after a feed.
void SuperEquipSoul::drawBar() {
  constexpr int steps = 10;
  const int step = toInt(float(sinceFeed / countStep));
  if (step > steps) curNeedSoul = 0;
  // With 130 points after a feed of 50, step 4 shows 130 - 50 + 5 * 4 = 100. The division drops
  // the remainder, so a feed of 25 rises by 2 a step and reaches only 125; clearing curNeedSoul
  // after step 10 brings the bar to the exact 130.
  const int shown = soul - curNeedSoul + curNeedSoul / steps * step;
  const int needed = Port_Artifact::SelectFirstBaseSoul(userArtifact->aid, slv)->soul;
  if (!Port_Artifact::SelectFirstBaseSoul(userArtifact->aid, slv + 1)) setPart(uiSliderController, 1);
  else setPart(uiSliderController, float(shown) / float(needed), format("{0}/{1}", shown, needed));
}

// Also called whenever the player's data changes, which can be before an artifact was set; hence
// the check of userArtifact below. Unconfirmed feeds are subtracted here for display, while the
// player's record keeps its value.
void SuperEquipSoul::UpdateUserSoul() {
  const bool isUseful = artifacts()->TakesSoul();
  setText(txtSoul, isUseful ? say("Artifact/soulPoints", keeper().soul - spent, Base_vip::ofPlayer()->soulMax) : "");
  show(btnAdd, isUseful);
  dotOn(*btnAdd)->news = Port_Artifact::IsCheckSoulSave();
  const int aid = userArtifact ? userArtifact->aid : 0;
  setGrey(pointDownUp, keeper().soul <= spent || !Port_Artifact::SelectFirstBaseSoul(aid, slv + 1) || !artifacts()->IsSoulActived(aid));
}

// Gives back soul points as time passes. soulTime: when the last ones came back.
void SuperEquipSoul::RevertSoul() {
  User& user = keeper();
  const Ref<Base_vip> vip = Base_vip::ofPlayer();
  if (user.soulTime == 0 || user.soul >= vip->soulMax || Singleton::curServerTime() < user.soulTime + soulStep()) return;
  // Moves on by one full step instead of to the present, so no started interval is lost. After a
  // long pause each call catches up one step: 1000 seconds at 360 a step take two calls.
  user.soulTime += soulStep();
  // With 98 of 100 points and 5 coming back, the result is 100.
  user.soul = std::min(user.soul + vip->soulSP, vip->soulMax);
  UpdateUserSoul();
}

void SuperEquipSoul::OnPointerDown() {
  // The last feeds are still waiting to be confirmed, and new ones would build on an outdated
  // record.
  if (isReported) return;
  if (!artifacts()->IsSoulActived(userArtifact->aid)) return tip()->ViewSys(say("Artifact/soulAsleep"));
  isPressed = true;
  // Stays false until the timer has fired, which is how OnPointerUp recognises a short tap.
  isDelayAdd = false;
  after(untilFirst, &SuperEquipSoul::keepFeeding, Clock::real);
}

void SuperEquipSoul::keepFeeding() {
  const int before = slv;
  const bool isFirst = !std::exchange(isDelayAdd, true);
  if (!RequestAddSoul()) return;
  // The second feed comes slowTap seconds after the press began. Later ones follow after .11
  // seconds, just over the bar's ten steps, or after .2 seconds when a level was gained. The chain
  // ends when a feed is refused.
  after(isFirst ? screen.slowTap - untilFirst : slv > before ? .2 : 11 * countStep, &SuperEquipSoul::keepFeeding, Clock::real);
}

void SuperEquipSoul::OnPointerUp() {
  if (!std::exchange(isPressed, false)) return;
  cancel(&SuperEquipSoul::keepFeeding);
  // A tap that ended before the timer fired still counts as one feed.
  if (!isDelayAdd) RequestAddSoul();
  SendApi();
}

bool SuperEquipSoul::RequestAddSoul() {
  const int aid = userArtifact->aid, left = keeper().soul - spent;
  const Ref<Base_artifact_soul> present = Port_Artifact::SelectFirstBaseSoul(aid, slv),
                                next = Port_Artifact::SelectFirstBaseSoul(aid, slv + 1);
  if (left < 1 || !next) {
    tip()->ViewSys(left < 1 ? say("Artifact/noSoul") : say("Artifact/soulHighest"));
    return false;
  }
  // The last feed may be smaller than the usual cost: with a cost of 10 and 4 points left, it
  // gives 4.
  const int fed = std::min(present->cost, left);
  ++clickNum;
  spent += fed;
  soul += fed;
  curNeedSoul = fed;
  sinceFeed = 0;
  // One feed raises at most one level, and the surplus carries over: 95 + 10 with 100 needed
  // leaves 5.
  if (soul >= present->soul) {
    ++slv;
    soul -= present->soul;
    // Without this the bar would start below zero, in that example at 5 - 10.
    curNeedSoul = 0;
    onSoulUp(next->sp > present->sp ? next->sp : 0);
  }
  draw();
  return true;
}

void SuperEquipSoul::SendApi() {
  if (clickNum == 0) return;
  // Sends the number of feeds, not the points. The callback is empty because onUpdate reloads the
  // records after any answer.
  api(this, "Artifact.update_soul", {{"aid", userArtifact->aid}, {"number", clickNum}}, [] {});
  holdUntilAnswered(pointDownUp);
  isReported = true;
}

// --- buying back

void SuperEquipGetSoul::SetData() {
  const Ref<Base_vip> vip = Base_vip::ofPlayer();
  const Ref<Base_vip> faster = VipPort::SelectFirstBaseSoulSP(vip->soulSP);
  // The step is in seconds; a part of a minute is dropped.
  const int minutes = soulStep() / 60, saved = keeper().saveSoul;
  object().setActive(true);
  setText(txtInfo, faster ? say("Artifact/pointsReturnVip", minutes, vip->soulSP, faster->lv, faster->soulSP, vip->soulSP)
                          : say("Artifact/pointsReturn", minutes, vip->soulSP));
  setText(txtSoul, say("Artifact/saved", saved, 2 * vip->soulMax));
  // The price grows by 1 for each full 24 saved points: 0 to 23 cost 1, 24 cost 2 and 50 cost 3.
  txtGetPrice->set("spar:" + text(saved / 24 + 1));
  needs(btnGetPrice, this, [](bool tell) { return keeper().saveSoul > 0 || unmet(tell, "Artifact/noneSaved"); });
}

void SuperEquipGetSoul::OnClickGet() {
  if (!txtGetPrice->canPay()) return;
  api(this, "Artifact.buyback_soul", Json::members({}), [this] {
    tip()->ViewSys(say("Artifact/boughtBack"));
    // Redraws the saved points and the price that follows from them.
    SetData();
  });
}

void SuperEquipGetSoul::OnClickVip() {
  OnClickCloseUI();
  OpenUI("VIP");
}

}  // namespace superequip
