/*
 * Notices that appear over the battle: kills, a kill counter, a line of text, red edges at low
 * life, and the entrance of a fighter. They share no state. The kill lines and the entrance are
 * driven by calls and end by themselves, through an animation's callback or a timer, while the red
 * edges are worked out anew each frame. The counter and the text line must be given their contents
 * by Init before they show anything useful.
 */
#include "battle/hud/panels/notices.h"

#include "battle/manager/InGameManager_Base.h"
#include "battle/objects/FightDataVo.h"
#include "battle/units/Character.h"
#include "battle/units/kinds.h"
#include "engine/motion/animator.h"
#include "framework/Extensions.h"
#include "framework/TimeManager.h"

DESCRIBE("killTip", killTip, Flow);
DESCRIBE("KillInfoTipUI", KillInfoTipUI, Flow, textTip1, textValue, textTip2, Init, SetValue);
DESCRIBE("FUITopInfo", FUITopInfo, Button, Init, OnClick);
DESCRIBE("FlashRedUIController", FlashRedUIController, Box, midHpPercent, highHpPercent, state);
DESCRIBE("IntroduceUIController", IntroduceUIController, Box, HideAll);

// --- kills

void killTip::AddObject(const std::string& beKill, Side beKillSide, const std::string& kill, Side killSide) {
  // Indexed by Side, so the order must match its values: 0 is neutral, 1 good, 2 bad.
  constexpr uint32_t colours[] = {theme::vellum, theme::good, theme::bad};
  constexpr size_t mostLines = 2;  // a third line would cover the skill buttons of the upper crew
  // Removing one line is enough, because each call adds just one: with two present, the first goes
  // and the new one makes two again.
  if (const auto lines = object().allBelow<Cue>(); lines.size() >= mostLines) destroyNow(objectOf(lines[0]));
  const Ref<Cue> entry = putCue(*this, "KillTipObject", "feed");
  // Puts the entry into the flow, so that the lines stack up and don't cover each other.
  entry->wish.hung = false;
  entry->wish.w = 384;
  entry->wish.h = 24;
  entry->from = {60, 0};
  const Ref<Flow> line = hang(putRow(*entry, "line", 8), hangAt(0, .5f));
  setName(putText(*line, "Kill", overScene(theme::strong(20, 24, colours[killSide]))), kill);
  putSymbol(*line, "crossed-swords", 22)->wish.hung = false;
  setName(putText(*line, "BeKill", overScene(theme::strong(20, 24, colours[beKillSide]))), beKill);
  show(entry, true);
  // The line removes itself when its animation ends, so callers have nothing to clean up.
  entry->object().get<Animator>()->Play("now_bu", {entry.get(), [entry] { destroy(objectOf(entry)); }});
}

void KillInfoTipUI::onCreate() {
  gap = 8;
  side = .5f;
  textTip1 = putText(*this, "textTip1", theme::text(24, 28, theme::ash));
  textValue = putText(*this, "textValue", theme::number(26, 32, theme::brassLight));
  textTip2 = putText(*this, "textTip2", theme::text(24, 28, theme::ash));
}

void KillInfoTipUI::Init(const std::string& tip, int most) {
  // The underscore marks the place of the number: "Defeat_enemies" with a most of 10 reads
  // "Defeat", "0/10", "enemies". Without an underscore the second text is empty.
  const std::vector<std::string> words = split(tip, '_');
  // Unusable input leaves the former texts and maxNum as they were.
  if (most < 1 || words.empty()) return;
  setText(textTip1, words[0]);
  setText(textTip2, words.size() > 1 ? words[1] : "");
  maxNum = most;
  SetValue(0);
}

void KillInfoTipUI::SetValue(int curNum) {
  // Until a valid Init has set maxNum there is no total to show, and the call does nothing.
  if (maxNum >= 1) setText(textValue, format("{0}/{1}", curNum, maxNum));
}

// --- the line under the clock

void FUITopInfo::onCreate() {
  bare = true;
  ground = "tip";
  pad(20, 6, 20, 6);
  label = putText(*this, "textMesh", theme::text(24, 28));
  onClick.add(this, &FUITopInfo::OnClick);
  show(Ref<Component>(this), false);
}

void FUITopInfo::Init(const std::string& words) {
  show(Ref<Component>(this), true);
  setText(label, words);
  // Starts invisible and switched off, so that the OnClick below switches it on and fades it in
  // from nothing.
  alpha = 0;
  isInOut = false;
  OnClick();
}

// Changes the words without fading or showing the line, so a hidden or dimmed one stays so.
void FUITopInfo::Say(const std::string& words) { setText(label, words); }

// When the line comes back it appears only if it has words. An empty one would show a bare
// background.
void FUITopInfo::StepAside(bool aside) { show(Ref<Component>(this), !aside && !label->text.empty()); }

void FUITopInfo::OnClick() {
  isInOut = !isInOut;
  // The line is dimmed and not hidden, so the player can still see where to tap to bring it back.
  fade(this, isInOut ? 1 : .15f, .25f);
}

// --- danger

void FlashRedUIController::onCreate() {
  effectMidRisk = putCue(*this, "effectMidRisk", "danger");
  effectHighRisk = putCue(*this, "effectHighRisk", "danger");
  hang(put<Vignette>(*effectMidRisk, "edges"), hangFull())->colour = Colour(theme::enemy, .3f);
  hang(put<Vignette>(*effectHighRisk, "edges"), hangFull())->colour = Colour(theme::enemy, .6f);
}

void FlashRedUIController::onUpdate() {
  const Ref<Character> own = battleManager() ? battleManager()->mainstay() : nullptr;
  if (!own) return;
  // A dead fighter or a finished battle counts as full life, which turns both effects off.
  const float life = own->IsDied || battleManager()->isGameEnd ? 1 : own->GetHpPercent();
  // Needs highHpPercent to be below midHpPercent. With .25 and .5, a life of .3 gives 1 and a life
  // of .2 gives 2, so at most one effect is on.
  state = life > midHpPercent ? 0 : life > highHpPercent ? 1 : 2;
  show(effectMidRisk, state == 1);
  show(effectHighRisk, state == 2);
}

// --- entrances

void IntroduceUIController::onCreate() {
  // The order matters: StartIntroduce takes the first band for the player's side and the second
  // for the other.
  for (const uint32_t colour : {theme::good, theme::bad}) {
    const Ref<Cue> band = IntroduceUI.emplace_back(putBanner(*this, "introduce", "", colour));
    band->wish.hang.top += 24;
    band->zoom = 1;
    band->from = {colour == theme::bad ? 240.f : -240.f, 0};
    band->object().child("text")->box->wish.hang = {{.5f, .5f}, {.5f, .5f}, {0, .5f}, -110};
    putHead(*band, "Name_T", hangAt(.5f, .5f, -180, 0), 100, colour, "crown");
    hang(put<Image>(*band, "Name_N"), hangAt(.5f, .5f, 70, 0), 360, 64);
  }
}

bool IntroduceUIController::StartIntroduce(const Ref<Character>& owner, float duration, Callback<> then) {
  // Entrances don't queue. On false nothing is stored, so the caller's callback won't be called
  // and it has to try again itself.
  if (currentIntroduceUI) return false;
  // The player's own fighter counts as a friend even without the tag.
  const bool own = owner->IsTag(StageObjectTag::Friend) || (battleManager() && battleManager()->player.get() == owner.get());
  const Ref<FightDataVo> record = owner->FightRoleVo();
  currentIntroduceUI = IntroduceUI[!own];
  SceneObject& band = currentIntroduceUI->object();
  setName(band.getBelow<Text>(), record ? record->nameInfo : owner->currentCharacterName());
  setPicture(band.getBelow<Image>(), record ? "icon/head/" + record->urlPic : "");
  showLettering(band.child("Name_N")->get<Image>(), band.getBelow<Text>(), owner->currentCharacterName());
  band.setActive(true);
  band.get<Animator>()->Play(duration == untilItEnds ? "Start" : "open");
  timeCounter = duration;
  onCompleted = std::move(then);
  return true;
}

bool IntroduceUIController::IsPlaying() const {
  if (!currentIntroduceUI) return false;
  // With untilItEnds the progress of the animation decides, otherwise the seconds left in
  // timeCounter.
  return timeCounter == untilItEnds ? currentIntroduceUI->object().get<Animator>()->normalizedTime() < 1 : timeCounter > 0;
}

void IntroduceUIController::onUpdate() {
  // Real time multiplied by the game speed keeps the entrance in step with the battle: at speed 2,
  // three seconds are over after one and a half.
  if (currentIntroduceUI) UpdateEffect(loop.realDelta * TimeManager::GameSpeed());
}

void IntroduceUIController::UpdateEffect(float deltaTime) {
  timeCounter -= deltaTime;
  if (IsPlaying()) return;
  // Copied because HideAll clears it. It is called last, when currentIntroduceUI is null again, so
  // that the callback can start the next entrance at once.
  const Callback<> then = onCompleted;
  HideAll();
  then();
}

// Called directly, it breaks the entrance off and drops the callback without calling it.
void IntroduceUIController::HideAll() {
  show(std::exchange(currentIntroduceUI, nullptr), false);
  onCompleted = {};
}
