/*
 * Answers questions about a side of the battle and about the kind of a unit. A Team is only a flag
 * for the side; each call reads the battle manager's current lists afresh and returns a copy, so
 * results shouldn't be kept across steps. The unit checks read the unit's fight record instead.
 */
#include "battle/buffs/sides.h"

#include "battle/manager/InGameManager_Base.h"
#include "battle/objects/FightDataVo.h"
#include "battle/units/Character.h"
#include "battle/units/SiegeCar.h"
#include "data/stats/Base_Property.h"

namespace BuffRules {

// The member pointer picks one list of the side's Troops. Empty references are dropped, so callers
// can use each entry without a check.
template <class List> static Team::Units listed(const Team& team, List Troops::*which) {
  Team::Units all;
  if (!InGameManager_Base::IsValid()) return all;
  for (const auto& unit : InGameManager_Base::I()->units.of(team.mine).*which)
    if (unit) all.push_back(unit);
  return all;
}

// Whatever isn't tagged Opponent counts as the player's side, including units with other tags.
Team Team::of(const BattleStageObject& unit) { return {unit.mainObjTag != StageObjectTag::Opponent}; }
Team::Units Team::fighters() const { return listed(*this, &Troops::fighters); }
Team::Units Team::summons() const {
  Units all = listed(*this, &Troops::called);
  std::ranges::copy(listed(*this, &Troops::summoned), std::back_inserter(all));
  return all;
}

// Returns the side's cars. On foot there is none, so the player's hero takes its place.
Team::Units Team::cars() const {
  Units all = listed(*this, &Troops::cars);
  if (const Ref<Character> hero = all.empty() ? currentCar() : nullptr) all.push_back(hero);
  return all;
}

Ref<Character> Team::currentCar() const {
  if (!InGameManager_Base::IsValid()) return nullptr;
  const InGameManager_Base& battle = *InGameManager_Base::I();
  return mine ? battle.mainstay() : Ref<Character>(battle.units.theirs.car());
}

float Team::attackOf(int heroId) const {
  // Fighters are searched first, then all units of the same side. A unit may be in both lists;
  // this does no harm, as the first match ends the search.
  Units known = fighters();
  if (InGameManager_Base::IsValid())
    std::ranges::copy_if(InGameManager_Base::I()->units.all, std::back_inserter(known),
                         [this](const Ref<Character>& unit) { return unit && of(*unit).mine == mine; });
  for (const Ref<Character>& fighter : known)
    if (const Ref<FightDataVo> record = fighter->FightRoleVo(); record && record->base_property() && record->base_property()->id == heroId)
      return fighter->currentAttack();
  return 0;
}

int cardType(const BattleStageObject& unit) {
  const Ref<FightDataVo> record = unit.FightRoleVo();
  return record && record->base_property() ? record->base_property()->card_type : 0;
}

bool isSiege(const BattleStageObject& unit) { return unit.FightRoleVo() && unit.FightRoleVo()->isSiege; }

}  // namespace BuffRules
