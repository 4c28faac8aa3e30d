// Small helpers for the units of a battle.
#pragma once
#include "battle/units/Character.h"

inline bool isOwnSide(const StageObject& unit) { return unit.IsTag(StageObjectTag::Friend) || unit.IsTag(StageObjectTag::Player); }
inline bool isLivingOpponent(const Ref<Character>& unit) { return unit && !unit->IsDied && unit->IsTag(StageObjectTag::Opponent); }

template <class T, class U> bool isAmong(const std::vector<Ref<T>>& units, const Ref<U>& unit) {
  return unit && std::ranges::any_of(units, [&](const Ref<T>& each) { return each.object() == unit.object(); });
}
template <class T> void enlist(std::vector<Ref<T>>& units, const std::type_identity_t<Ref<T>>& unit) {
  if (!isAmong(units, unit)) units.push_back(unit);
}

void showNoBar(Character& unit);  // the HUD makes no life bar for this unit

// These introduce a unit. They show or hide a frame as in films, the HUD, and the unit's name.
void showCinemaFrame(const Ref<Character>& unit, bool on);
void showMainUI(const Ref<Character>& unit, bool on);
void showIntroduction(const Ref<Character>& unit, bool on);

void showEffectAt(const Ref<SceneObject>& effect, const Pose& at, float scale);  // effect: a template; null: shows nothing
