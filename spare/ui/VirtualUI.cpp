/*
 * Starts the overlay hidden and lets it fade when the key goes up. KeyUp is static and works on
 * the one instance that onCreate accepted, whose animators run on unscaled time.
 */
#include "spare/ui/VirtualUI.h"

DESCRIBE("VirtualUI", VirtualUI, void, bg, sprint);

void VirtualUI::onCreate() {
  if (!CheckInstance()) return;
  show(bg, false);
  anBg = bg ? bg->getBelow<Animator>() : nullptr;
  anSprint = sprint ? sprint->getBelow<Animator>() : nullptr;
  for (const Ref<Animator>& each : {anBg, anSprint})
    if (each) each->updateMode = AnimatorUpdateMode::UnscaledTime;
}

void VirtualUI::onDisable() {
  show(anBg, false);
  show(anSprint, false);
}

void VirtualUI::KeyUp() {
  const Ref<Animator> overlay = instance ? instance->anBg : nullptr;
  if (!overlay || !overlay->object().active()) return;
  // Released when 30% has appeared, it begins "Disappear" at .7 and hides after the remaining .3
  // of its length. From "Hold" the whole clip plays.
  const float from = overlay->is("Hold") ? 0 : std::max(1 - overlay->normalizedTime(), 0.f);  // it leaves as far as it has come
  overlay->Play("Disappear", from);
  // The real clock matches the animators' unscaled time, so hiding and animation stay together
  // when the game's time is slowed.
  instance->after((1 - from) * overlay->GetCurrentAnimatorStateInfo().length, [] { show(instance->bg, false); }, Clock::real);
}
