/*
 * Sets the game's time scale, and separately keeps animators and particles on real time.
 * AnimatorUnScaledTime collects both kinds on creation, switches the animators to UnscaledTime
 * once and steps the particles by hand in each update; onDestroy gives back the old modes and lets
 * the particles play on.
 */
#include "spare/stage/pace.h"

#include "engine/scene/loop.h"
#include "engine/world/particles.h"

DESCRIBE("AnimationTimeScale", AnimationTimeScale, void, SetTime, Reset);
DESCRIBE("AnimatorUnScaledTime", AnimatorUnScaledTime, void, SetDataAnimator, SetDataParticle);

// Zero and below become a millionth, so the scale set here stays above zero.
void AnimationTimeScale::SetTime(float time) { loop.scale = time > 0 ? time : .000001; }

void AnimatorUnScaledTime::onCreate() {
  SetDataAnimator();
  SetDataParticle();
}

void AnimatorUnScaledTime::SetDataAnimator() {
  ans.clear();
  for (const Ref<Animator>& animator : object().allBelow<Animator>())
    ans.emplace_back(animator, std::exchange(animator->updateMode, AnimatorUpdateMode::UnscaledTime));
}

void AnimatorUnScaledTime::SetDataParticle() {
  particles.clear();
  for (const Ref<Particles>& each : object().allBelow<Particles>()) {
    particles.push_back({each, each->object().active()});
    each->Play();
  }
}

void AnimatorUnScaledTime::ResetParitcle(Particles& particles) { particles.Restart(); }

void AnimatorUnScaledTime::onUpdate() {
  for (ParticleVo& each : particles) {
    if (!each.p) continue;
    const bool active = each.p->object().active();
    // A change either way restarts it, so an effect that is shown again begins from its start.
    if (std::exchange(each.activeInHierarchy, active) != active) ResetParitcle(*each.p);
    if (!active) continue;
    each.p->Pause();  // or game time would move it as well
    each.p->Simulate(loop.realDelta);
  }
}

void AnimatorUnScaledTime::onDestroy() {
  for (const auto& [animator, mode] : ans)
    if (animator && animator->running()) animator->updateMode = mode;
  for (const ParticleVo& each : particles)
    if (each.p) each.p->Play();
}
