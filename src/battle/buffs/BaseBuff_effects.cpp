/*
 * Shows and ends the visual effects of a buff. One-shot effects go through showEffect, which picks
 * the node, the position and the parent and then tells the listener. Effects that last go through
 * showLoop, which also keeps the live object in a field of the buff so that there is one at a
 * time. CreateExitEff ends what is still running and either shows the exit effect or lets the
 * running one play its ending.
 */
#include "battle/buffs/BaseBuff.h"
#include "battle/hits/HitBoxesScript.h"
#include "battle/hits/effects.h"
#include "battle/objects/BattleStageObject.h"
#include "battle/objects/space.h"
#include "engine/core/space.h"
#include "stage/effects/EffectManager.h"

// The name of a template says where the effect goes. "#World…": stays where it appears; "…#top", "…#center", "…#root": a place on the unit.

Vec3 BaseBuff::GetEffectPos(const SceneObject& effect, const SceneObject& node) {
  const Unit unit = node.getAbove<BattleStageObject>();
  if (!unit) return node.position();
  // The offset follows the bar's own up direction, so the effect sits 0.1 below it even if the bar
  // is tilted. Without a bar, the node's position is used in the end.
  if (const Ref<SceneObject> bar = effect.name.ends_with("#top") ? unit->boodTr() : nullptr)
    return bar->position() - bar->world().rotation * space::up * 0.1f;
  if (effect.name.ends_with("#center")) return BattleUtility::GetBodyPartPosition(unit, BodyPart::upperTorso);
  const Ref<SceneObject> root = effect.name.ends_with("#root") ? unit->GetTransform(BodyPart::root) : nullptr;
  return root ? root->position() : node.position();
}

// Without a parent the effect doesn't follow the unit, but GetEffectPos still takes its starting
// point from the node.
Ref<SceneObject> BaseBuff::GetEffectParent(const SceneObject& effect, const Ref<SceneObject>& node) {
  return effect.name.starts_with("#World") ? nullptr : node;
}

// showEffect uses the effect and the owner without checking them, so this has to be asked first.
// CreateExitEff makes its own check, which leaves out whether the owner's object is active.
bool BaseBuff::canShow(const Ref<SceneObject>& effect) const { return effect && owner() && owner()->object().activeSelf(); }

Ref<SceneObject> BaseBuff::effectAnchor(const Unit& target) const {
  const Ref<HitBoxesScript> body = (target ? target : owner())->hitBoxesScript();
  return body ? body->GetTransform(BodyPart::buffEffect) : nullptr;
}

Ref<SceneObject> BaseBuff::showEffect(const Ref<SceneObject>& effect, const Ref<SceneObject>& at, const EffectCreated& tell) {
  // The given node comes first, then the owner's effect anchor, then the owner's transform for
  // units without hit boxes.
  const Ref<SceneObject> body = effectAnchor(nullptr), node = at ? at : body ? body : owner()->m_transform;
  const Pose pose{GetEffectPos(*effect, *node), node->world().rotation};
  const Ref<SceneObject> shown =
      &BattleUtility::showEffect(effect, {.pose = pose, .parent = GetEffectParent(*effect, node), .limited = false})->object();
  tell(*this, shown);
  return shown;
}

void BaseBuff::showLoop(const Ref<SceneObject>& effect, const Ref<SceneObject>& node, const EffectCreated& tell,
                        Ref<SceneObject> BaseBuff::*held) {
  // The listener is told inside showEffect, before the field is set, so it must use the object it
  // is given and not the field.
  this->*held = showEffect(effect, node, tell);
  if (!(this->*held)) return;
  const Ref<EffectController> controller = (this->*held)->get<EffectController>();
  controller->SetCheckLoop(true);
  // Emptying the field when the effect is destroyed lets the next call create a new one; otherwise
  // the old reference would block it.
  controller->OnEffectDestory = {this, [this, held] { this->*held = nullptr; }};
}

void BaseBuff::CreateEnterEff() {
  if (canShow(enterEffect)) showEffect(enterEffect, nullptr, onEnterEffectCreate);
}

void BaseBuff::CreateHitEff(const Ref<SceneObject>& node) {
  if (canShow(hitEffect)) showEffect(hitEffect, node, onHitEffectCreate);
}

void BaseBuff::CreateTriggerEff(const Ref<SceneObject>& node) {
  if (canShow(triggerEffect)) showEffect(triggerEffect, node, onTriggerEffectCreate);
}

void BaseBuff::CreateUpdateEff(const Unit& target) {
  if (!currentUpdateEffect && canShow(updateEffect))
    showLoop(updateEffect, effectAnchor(target), onUpdateEffectCreate, &BaseBuff::currentUpdateEffect);
}

void BaseBuff::CreateTriggerLoopEffect(const Ref<SceneObject>& node) {
  if (!currentTriggerLoopEffect && canShow(triggerLoopEffect))
    showLoop(triggerLoopEffect, node, onTriggerLoopEffectCreate, &BaseBuff::currentTriggerLoopEffect);
}

void BaseBuff::endEffect(Ref<SceneObject>& live) {
  // The field is emptied before DestroyEffect runs, so nothing called from there finds the dying
  // effect in it.
  if (live) EffectManager::I()->DestroyEffect(std::exchange(live, nullptr));
}

// If the lasting effect is also the exit effect, it goes on and plays its own ending.
void BaseBuff::CreateExitEff(const Unit& target) {
  if (updateEffect != exitEffect) endEffect(currentUpdateEffect);
  if (triggerLoopEffect != exitEffect) endEffect(currentTriggerLoopEffect);
  // Comes after the two endings above, so that lasting effects stop even when there is no exit
  // effect or no owner.
  if (!exitEffect || !owner()) return;
  // If the templates differ, endEffect has already emptied the field. It is still set only when
  // one template serves as both and its effect is alive.
  if (!currentUpdateEffect) return void(showEffect(exitEffect, effectAnchor(target), onExitEffectCreate));
  const Ref<EffectController> controller = currentUpdateEffect->get<EffectController>();
  controller->SetCheckLoop(false);
  controller->AnimatorPlay(false, Animator::StringToHash("Exit"), 0);
  onExitEffectCreate(*this, currentUpdateEffect);
}

// Shows the buff's hit effect, not its enter effect. It is placed at the unit itself and always
// attached to it, so the markers in the template's name don't count here, and no listener is told.
void BuffController::CreateEnterEff(const BaseBuff& buff, const Unit& unit) {
  if (buff.owner() && buff.hitEffect && unit->object().activeSelf())
    BattleUtility::showEffect(buff.hitEffect, {.pose = unit->object().world(), .parent = unit->m_transform, .limited = false});
}
