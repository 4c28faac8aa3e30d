// Banners. The battle waits for some of them, so if one is missing, the battle has to go on immediately.
#include "battle/camera/InGameCameraManager.h"
#include "battle/hud/BattleWatcher.h"
#include "battle/hud/InGameUIManager.h"
#include "battle/hud/panels/NewEnemyTipController.h"
#include "battle/hud/panels/notices.h"
#include "battle/hud/touch/InGameCharacterControlManager.h"
#include "battle/objects/messages.h"
#include "battle/records/casts.h"
#include "battle/session/GameInfo.h"
#include "engine/motion/animator.h"
#include "stage/sound/SoundManager.h"

// Plays the battle's banners and overlays as named states of animators; the helper here switches
// an animator on, starts the state and evaluates it with no time passed, so the state takes hold
// within the call. Banner messages carry a continuation, which a handler takes out and either runs
// at once or hands to a routine that runs it after the animation. Cinema bars, overtime, the kill
// effect and the black transition have no continuation; for the last two, other code can ask
// whether they are still playing.
void InGameUIManager::PlayUIAnimator(const Ref<Animator>& animator, const std::string& state) {
  if (!animator) return;
  show(animator, true);
  animator->Play(state);
  animator->advance(0);
}

// A missing animator, a hidden object and a state played through to 1 all count as not playing, so
// nobody waits for a banner that cannot end.
static bool isPlaying(const Ref<Animator>& animator) { return animator && animator->object().active() && animator->normalizedTime() < 1; }

// Takes the callback out of the message, so that it is called only once, however many receive the message.
static Callback<> takeContinuation(const Message& message) {
  // The message is const, but the banner it refers to is shared, so later receivers find the
  // emptied callback. A message with other data yields an empty callback too.
  const Ref<BannerMessage> banner = message.data.as<BannerMessage>();
  return banner ? std::exchange(banner->then, {}) : Callback<>();
}

static void allowSteering(bool allowed) {
  if (InGameCharacterControlManager::IsValid()) InGameCharacterControlManager::I()->canUseInput = allowed;
}

// --- banners that the battle waits for

void InGameUIManager::OnWarningTip(const Message& message) {
  if (!message.data.as<BannerMessage>()) return;
  const Callback<> then = takeContinuation(message);
  if (warningTipUI && !isOn(gameInfo.warningTip)) return run(watchWarning(then));
  then();
  ActiveMainUI(true);
}

// Takes the callback by value, because the routine outlives the handler and is now its only
// holder: every path here has to reach the call at the end.
Routine InGameUIManager::watchWarning(Callback<> then) {
  const Ref<Animator> animator = warningTipUI->get<Animator>();
  show(warningTipUI, true);
  SoundManager::PlayKeySound2D("WaveWarning", {.busName = "UI"});
  if (animator) {
    PlayUIAnimator(animator, "Start");
    // Steering is off only while the animation runs; the two calls belong together around the
    // wait, or the player would stay unable to steer.
    allowSteering(false);
    co_await playedThrough(animator, "Start");
    allowSteering(true);
  } else {
    co_await seconds(2);
  }
  show(warningTipUI, false);
  then();
}

void InGameUIManager::OnExterminate(const Message& message) {
  if (message.data.as<BannerMessage>()) run(watchExterminate(takeContinuation(message)));
}

Routine InGameUIManager::watchExterminate(Callback<> then) {
  if (exterminateUI) {
    ActiveMainUI(false);
    PlayUIAnimator(exterminateUI, "Start");
    co_await playedThrough(exterminateUI, "Start");
    show(exterminateUI, false);
  }
  // Runs while the main UI is still hidden, if the banner was shown.
  then();
  ActiveMainUI(true);
}

void InGameUIManager::ShowStartGameInfoUI(const Message& message) { takeContinuation(message)(); }
void InGameUIManager::ShowStartGameUI(const Message& message) { takeContinuation(message)(); }

// --- cinematics of moves

void InGameUIManager::ShowCinemaUI(const Message& message) {
  const Ref<InGameEventMessage> told = message.data.as<InGameEventMessage>();
  const Ref<InGameEvent> event = told ? told->ingameEvent : nullptr;
  // A true boolParameter opens the bars and needs a sender; a false one closes them and may come
  // without.
  if (!event || !cinemaUI || (event->boolParameter && !event->sender)) return;
  const Ref<SceneObject> owner = InGameCameraManager::IsValid() ? InGameCameraManager::I()->cinematicOwner : nullptr;
  // While the camera has a cinematic owner, events of other fighters neither open nor close the
  // bars.
  if (owner && owner != event->sender) return;
  const Ref<Animator> animator = cinemaUI->getBelow<Animator>();
  if (!animator || (!event->boolParameter && !isOn(cinemaUI))) return;
  show(cinemaUI, true);
  PlayUIAnimator(animator, event->boolParameter ? "open" : "out");  // its bars stay until the cinematic is over
  if (!event->boolParameter) run(watchCinema("out"));
}

Routine InGameUIManager::watchCinema(std::string state) {
  co_await frame(Phase::late);
  const Ref<Animator> animator = cinemaUI->getBelow<Animator>();
  co_await playedThrough(animator, state);
  // If a new cinematic played "open" during the wait, the animator has left "out", and the bars
  // must stay.
  if (animator->is(state)) show(cinemaUI, false);
}

// --- new enemies

void InGameUIManager::ShowNewEnemyTip() {
  const bool hasPassed = GameInfo::descriptor().isPass == 1;
  const std::string& enemies = GameInfo::descriptor().newEnemysTip;
  if (!hasPassed && !enemies.empty() && plots().isNew("cards of " + enemies)) messages.send(ConstUtility::MESSAGENEWENEMY, enemies);
}

void InGameUIManager::OnNewEnemyTip(const Message& message) {
  if (const std::string list = message.data.json.text(); !list.empty()) SetNewEnemyTip(list);
}

void InGameUIManager::SetNewEnemyTip(const std::string& idList) { NewEnemyTipController::Init(FightResultUI->parent(), idList); }

// --- overtime, the last blow, a change of place

void InGameUIManager::PlayCrazyTime(bool isPlay) {
  PlayUIAnimator(animCrazyTime, isPlay ? "加时赛_开启" : "加时赛");
  // Ends the earlier sound before its handle is overwritten, so a repeated start does not leave
  // two running.
  stopDrums();
  if (isPlay) drums = SoundManager::PlayKeySound2D("Overtime", {.busName = "UI"}).soundResult;
}

void InGameUIManager::SetKillEffect(bool active) {
  const Ref<BattleWatcher> watcher = active ? object().get<BattleWatcher>() : nullptr;
  if (watcher) watcher->topInfo->StepAside(true);  // the goal is decided, and the banner takes its place
  if (active) CleanAttackInfo();                   // the fight is decided, and the camera moves close
  // "out" is played only on a visible effect, since PlayUIAnimator would otherwise switch it on
  // just to close it.
  if (finalKillEffect && (active || isOn(finalKillEffect))) PlayUIAnimator(finalKillEffect->getBelow<Animator>(), active ? "open" : "out");
}

bool InGameUIManager::IsPlayingKillEffect() const { return finalKillEffect && isPlaying(finalKillEffect->getBelow<Animator>()); }
void InGameUIManager::PlayBlackTransition() { PlayUIAnimator(blackTransitionUI, "Start"); }
bool InGameUIManager::IsPlayingBlackTransition() const { return isPlaying(blackTransitionUI); }

void InGameUIManager::SetTopBgAlpha(float alpha) {
  if (topBg) topBg->alpha = alpha;
}
