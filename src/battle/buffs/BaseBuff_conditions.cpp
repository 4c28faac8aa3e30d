/*
 * Decides which units a buff applies to, using the conditions in its parameters. A TargetFilter is
 * built for each question; it reads the parameters once and then tests units against them.
 * IsCondition asks about a single target, while AllTargetCondition collects the units that carry a
 * side's tag and pass the same filter. Both deal with the siege and owner careers themselves
 * before they turn to the filter.
 */
#include "battle/buffs/BaseBuff.h"
#include "battle/buffs/sides.h"
#include "battle/objects/FightDataVo.h"
#include "battle/objects/TagManager.h"
#include "battle/records/CharacterInfo.h"
#include "battle/records/Hit.h"
#include "battle/units/Character.h"
#include "data/stats/Base_Property.h"

using namespace BuffRules;

namespace {
// Checks units against the conditions in a buff's parameters.
class TargetFilter {
 public:
  // A part or turret career also sets the card type, but only if cardType is absent or -1, so an
  // explicit card type wins.
  explicit TargetFilter(const BaseBuff& buff) : buff(buff) {
    if (card == -1 && career == partCareer) card = carPart;
    if (card == -1 && career == turretCareer) card = turret;
  }

  bool passes(const BattleStageObject& unit) const {
    const Ref<FightDataVo> record = unit.FightRoleVo();
    if (!record || !isAtPlace(record->pos) || !hasCareer(unit)) return false;
    // A unit without base properties counts as part type 0: a partType of 0 accepts it, a partType
    // of 3 doesn't.
    return fits(atkType, record->atk_type) && fits(atkHurtType, int(unit.attackHurtType())) && fits(defense, record->defense_attribute) &&
           fits(card, cardType(unit)) && fits(part, record->base_property() ? record->base_property()->part_type : 0);
  }

 private:
  // Has to be declared ahead of the fields below, because members are initialised in the order of
  // declaration and their initialisers read the parameters through it.
  const BaseBuff& buff;
  int asked(std::string_view key) const { return buff.TryGetValue<int>(key).value_or(-1); }
  static bool fits(int wanted, int value) { return wanted == -1 || wanted == value; }
  bool hasCareer(const BattleStageObject& unit) const {
    return career == anyCareer || (career == summoned && unit.IsTag(StageObjectTag::Summon)) || int(unit.characterInfo->job) == career;
  }
  bool isAtPlace(int pos) const {  // a single digit means a whole row
    // For an entry of 2, a unit at 23 gives 23 / 10 = 2 and matches, while an entry of 23 must
    // equal the position itself. An entry that can't be read as a number sets no limit.
    return std::ranges::all_of(places, [pos](const std::string& entry) {
      int place;
      return !read(Json(entry), place) || place == (place >= 0 && place <= 9 ? pos / 10 : pos);
    });
  }

 public:
  const int career = buff.TryGetValue<int>("career").value_or(anyCareer);

 private:
  const int atkType = asked("atkType"), atkHurtType = asked("atkHurtType"), defense = asked("defense"), part = asked("partType");
  int card = asked("cardType");
  const std::vector<std::string> places = split(buff.GetValue<std::string>("pos"));
};
}  // namespace

bool BaseBuff::IsCondition(const Unit& target) const {
  if (!target || !target->FightRoleVo()) return false;
  const TargetFilter filter(*this);
  // This career asks about the buff's owner; the target only has to exist and have a record.
  if (filter.career == siegeCareer) return owner() && owner()->isSiege();
  return filter.career == ownerOnly || filter.passes(*target);
}

BaseBuff::Units BaseBuff::AllTargetCondition(StageObjectTag side) const {
  if (!owner()) return {};
  const TargetFilter filter(*this);
  // The side is ignored here and for ownerOnly, as both start from the owner.
  if (filter.career == siegeCareer) return Team::of(*owner()).summons();
  Units found;
  if (filter.career == ownerOnly) {
    if (const Ref<Character> fighter = cast<Character>(owner())) found.push_back(fighter);
    return found;
  }
  for (const Ref<TagMark>& mark : TagManager::I()->GetTargets(side))
    if (const Ref<Character> fighter = mark ? cast<Character>(mark->owner) : nullptr; fighter && filter.passes(*fighter))
      found.push_back(fighter);
  return found;
}

BaseBuff::Units BaseBuff::AllFriendTargetCondition() const { return owner() ? AllTargetCondition(owner()->mainObjTag) : Units(); }

bool BaseBuff::IsInExcludeTypes(const Hit& hit) const {
  return std::ranges::count(GetValue<std::vector<int>>("excludeTypes"), hit.buffSkillType);
}
