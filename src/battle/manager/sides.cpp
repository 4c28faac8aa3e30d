/*
 * Fires the in-game events that switch the parts of an introduction on and off, gives a unit a
 * life bar that draws nothing, and starts effects from a template through EffectManager.
 */
#include "battle/manager/sides.h"

#include "battle/moves/FightHub.h"
#include "battle/records/CharacterInfo.h"
#include "stage/effects/EffectManager.h"

namespace {
struct NoBar : IBloodInfo {
  void Despawn() override {}
};
}  // namespace

// A second call for the same unit finds the NoBar it already has, so these never pile up.
void showNoBar(Character& unit) { unit.bloodInfo = unit.object().getOrAdd<NoBar>(); }

static InGameEvent switchEvent(InGameEvent::EventType type, bool on, std::string about = "") {
  InGameEvent event;
  event.eventType = type;
  event.boolParameter = on;
  event.stringParameter = std::move(about);
  return event;
}

void showCinemaFrame(const Ref<Character>& unit, bool on) {
  FightHub::FireInGameEvent(unit, switchEvent(InGameEvent::EventType::ShowCinemaFadeInUI, on, "FadeIn"));
}
void showMainUI(const Ref<Character>& unit, bool on) {
  FightHub::FireInGameEvent(unit, switchEvent(InGameEvent::EventType::ShowMainUI, on));
}

// The event is fired even for a null unit or one without characterInfo. The name is then empty and
// intParameter keeps its default.
void showIntroduction(const Ref<Character>& unit, bool on) {
  const Ref<CharacterInfo> who = unit ? unit->characterInfo : nullptr;
  InGameEvent event = switchEvent(InGameEvent::EventType::ShowIntroduceUI, on, who ? who->currentCharacterName() : "");
  if (who) event.intParameter = int(who->job);
  FightHub::FireInGameEvent(unit, event);
}

void showEffectAt(const Ref<SceneObject>& effect, const Pose& at, float scale) {
  if (!effect) return;
  const Ref<EffectManager> effects = EffectManager::CreateInstance(true);
  const BoolEnum pooled = GlobalData::I()->UseEffectPool() ? BoolEnum::Pool : BoolEnum::None;
  // Create gets only the template's id, so the template itself is registered first.
  effects->RegisterAssetPool(effect, "");
  effects->Create(effect->id(), at.position, at.rotation, scale, BoolEnum::AutoInit | BoolEnum::AutoDestroy | pooled);
}
