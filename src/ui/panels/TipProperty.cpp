/*
 * Shows each stat on a copy of a template line. showStats drops the stats that are 0 and gives the
 * rest to the panel, whose UpdateUI draws them.
 */
#include "ui/panels/TipProperty.h"

#include "engine/interface/sparks.h"
#include "engine/motion/tween.h"
#include "ui/lists/showList.h"

DESCRIBE("TipProperty", TipProperty, void, main, line, mainNon, lower, upper);

// Other fields become Hp, which matches the default in statOf, so name and value belong together.
static PropertyField shownField(PropertyField field) {
  return field == PropertyField::PAtk || field == PropertyField::PDef || field == PropertyField::MAtk ? field : PropertyField::Hp;
}

static float statOf(const Property& stats, PropertyField field) {
  switch (field) {
    case PropertyField::PAtk: return stats.pAtk;
    case PropertyField::PDef: return stats.pDef;
    case PropertyField::MAtk: return stats.mAtk;
    default: return stats.hp;
  }
}

void TipProperty::UpdateUI() {
  showCopies(line, Data()->propertyfield, [this](StatLine& shown, PropertyField field, int) {
    // Values are rounded up: 12.1 appears as 13.
    shown.set(Property::GetFieldName(shownField(field)), text(toInt(std::ceil(statOf(Data()->propData, field)))));
    if (Data()->animationPlay) burst(&shown);
  });
}

void TipProperty::setDirection(int value) {
  if (!value) return;
  // A slide that is still running is stopped, so that two don't pull the panel to different
  // heights.
  killTweens(&object());
  const Vec3 at = object().local.position;
  move(&object(), {at.x, value > 0 ? upper : lower, at.z}, .22, {.ease = EaseType::linear});
}

void TipProperty::SetVisible(bool value) {
  show(main, value);
  show(mainNon, !value);
}

void showStats(const Ref<TipProperty>& panel, const Property& stats) {
  const Ref<TipPropertyVo> vo = make<TipPropertyVo>(stats);
  // Only an exact 0 is dropped: 0.4 stays and appears as 1.
  std::erase_if(vo->propertyfield, [&](PropertyField field) { return statOf(stats, field) == 0; });
  panel->Data(vo);
}
