/*
 * Both buffs let BaseBuff judge first and pass a refusal on, so a true result does not mean that
 * their own condition held. One gives its owner a further buff while a matching move plays, the
 * other runs its callback before a hit if the target qualifies.
 */
#include "spare/battle/passives.h"

#include "battle/buffs/passives.h"
#include "battle/records/MoveInfo.h"
#include "battle/units/Character.h"

bool Buff_ExistsMove::OnMoveUpdate(const Ref<Character>& character, const Ref<MoveInfo>& move) {
  if (!BaseBuff::OnMoveUpdate(character, move)) return false;
  // Either the name or the id is enough. For another move, the exchange empties addBuffs before
  // the first removal, so the next such update finds nothing left to take back.
  if (TryGetValue<std::string>("existsMove") == move->moveName || TryGetValue<std::string>("existsMoveId") == move->CurrentDataID1())
    DoOnMoveUpdate(*character->buff, *move);
  else
    for (const Ref<BaseBuff>& added : std::exchange(addBuffs, {})) character->buff->RemoveBuff(added);
  return true;
}

void Buff_ExistsMove::DoOnMoveUpdate(BuffController& holder, const MoveInfo&) {
  // This runs at each update of the matching move; the ExistsBuff test keeps a buff that is
  // already there from being added again.
  if (!has("buffId") || holder.ExistsBuff(GetValue<int>("buffId"), sId)) return;
  if (const Ref<BaseBuff> added = holder.AddBuff(releaser, attackType, sourceType | SourceType::Passive, childOf(*this), nullptr))
    addBuffs.push_back(added);
}

bool Buff_ExistsBuff_BeforeHit::BeforeHitUpdate(const Unit& hit, const Unit& hurt, const Hit& hitInfo) {
  if (!BaseBuff::BeforeHitUpdate(hit, hurt, hitInfo)) return false;
  if (hurt->buff->ExistsBuff(GetValue<std::vector<int>>("existsBuffs"))) beforeHitAction(hit, hurt);
  return true;
}
