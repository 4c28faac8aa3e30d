/*
 * Runs timed effects. WaitPlay's Reset starts the routine play, which waits, starts animators and
 * particles, and calls Close once they are done; onUpdate drives it by adding to m_deltaTime,
 * which stands still during a pause. WaitPlayNextState works apart from these: each state its
 * animator enters drops the pending timer for goOn and may set a new one.
 */
#include "spare/stage/sequencers.h"

#include <algorithm>
#include <random>

#include "engine/motion/animator.h"
#include "engine/scene/loop.h"
#include "engine/world/particles.h"

DESCRIBE("WaitPlay", WaitPlay, void, m_WaitTime, m_Animation, m_Particle, m_Remove, RunTime, Reset, Pause, Resume, SetSpeed);
DESCRIBE("WaitRePlay", WaitRePlay, WaitPlay);
DESCRIBE("WaitPlayNextState", WaitPlayNextState, void, state, triggerName, nextState, transitionDuration, waitTime, offset, minRandom,
         maxRandom);

void WaitPlay::Reset() {
  object().setActive(true);
  enable(true);
  // The old routine and its RunTime timer have to go first, or they could close the new run.
  stopRoutines();
  cancelAll();
  m_bRun = true;
  m_deltaTime = 0;
  StopAllAnim();
  CleanAllParticle();
  run(play());
}

void WaitPlay::onUpdate() {
  if (m_bRun && !m_bPause) m_deltaTime += loop.delta;
}

Routine WaitPlay::play() {
  constexpr float leastTime = .5f;
  while (m_deltaTime * m_Speed < m_WaitTime) co_await frame();
  // Counted from the end of the wait. Pause holds back m_deltaTime, not this timer.
  if (RunTime > 0) after(RunTime, [this] { Close(); });
  const float animationsEnd = m_deltaTime + (m_Animation ? PlayAllAnim() : 0);
  if (m_Particle) PlayAllParticle();
  // Without this, a component with neither animations nor particles would close as soon as it
  // began to play.
  co_await seconds(leastTime);
  while (m_bRun && (m_deltaTime < animationsEnd || (m_Particle && CheckIsAlive()))) co_await frame();
  if (m_bRun) Close();
}

void WaitPlay::Close() {
  m_bRun = false;
  cancelAll();
  m_Remove ? object().setActive(false) : enable(false);
}

float WaitPlay::PlayAllAnim(const std::string& animName) {
  float longest = 0;
  for (const Ref<Animator>& animator : object().allBelow<Animator>(false)) {
    if (!animator->animation) continue;
    // Reset has stopped the animators with speed 0. The length is read at speed 1 and divided by
    // m_Speed: 3 seconds at 2 last 1.5.
    animator->speed = 1;
    animator->Play(animName.empty() ? animator->animation->start : animName);
    longest = std::max(longest, animator->GetCurrentAnimatorStateInfo().length / m_Speed);
    animator->speed = m_Speed;
  }
  return longest;
}

void WaitPlay::StopAllAnim() {
  for (const Ref<Animator>& animator : object().allBelow<Animator>(false)) animator->speed = 0;
}
void WaitPlay::PlayAllParticle() {
  for (const Ref<Particles>& particles : object().allBelow<Particles>(false)) {
    particles->Restart();
    particles->Play();
  }
}
void WaitPlay::StopAllParticle() {
  for (const Ref<Particles>& particles : object().allBelow<Particles>(false)) particles->Stop();
}
void WaitPlay::CleanAllParticle() {
  for (const Ref<Particles>& particles : object().allBelow<Particles>(false)) {
    particles->Clear();
    particles->Stop();
  }
}
bool WaitPlay::CheckIsAlive() const {
  return std::ranges::any_of(object().allBelow<Particles>(false), [](const Ref<Particles>& particles) { return particles->alive(); });
}

void WaitPlayNextState::onCreate() {
  const Ref<Animator> animator = object().get<Animator>();
  animator->onStateEnter.add(this, &WaitPlayNextState::entered);
  // The animator may already be in a state, whose entry the listener has missed.
  if (!animator->state().empty()) entered(animator->state());
}

void WaitPlayNextState::entered(const std::string& name) {
  static std::minstd_rand chance;
  // Done before the check, so that entering any other state also drops the pending jump.
  cancel(&WaitPlayNextState::goOn);
  if (!state.empty() && name != state) return;
  const float spread = minRandom + (maxRandom - minRandom) * std::generate_canonical<float, 24>(chance);
  const bool unscaled = object().get<Animator>()->updateMode == AnimatorUpdateMode::UnscaledTime;
  // With waitTime 2, offset 3 and chances from 0.5 to 1 it waits 3.5 to 5 seconds.
  after(waitTime + spread * offset, &WaitPlayNextState::goOn, unscaled ? Clock::real : Clock::game);
}

void WaitPlayNextState::goOn() {
  const Ref<Animator> animator = object().get<Animator>();
  if (!triggerName.empty()) animator->SetTrigger(triggerName);
  else if (!nextState.empty()) animator->CrossFadeInFixedTime(nextState, transitionDuration);
}
