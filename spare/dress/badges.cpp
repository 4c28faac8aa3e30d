/*
 * Looks for a dress that the lord could unlock now: an open row of his sex, not yet owned, that he
 * can pay for or sew. If there is none the server's flag decides, but without a lord or with the
 * function closed there is no dot at all.
 */
#include "spare/dress/badges.h"

#include "data/heroes/PetPort.h"
#include "data/items/DressPort.h"
#include "data/items/ItemPort.h"
#include "ui/badges/Port_RedMessageV2.h"

namespace dress {

static bool canUnlockNow(const Base_dress& row) {
  const Ref<DressPort> dresses = port<DressPort>();
  if (dresses->IsContainDressId(row.id) || dresses->IsUserHaveSameDresses(row)) return false;
  if ((row.gain_buy.starts_with("spar") || row.gain_buy.starts_with("gold")) && ItemPort::Holds(row.gain_buy)) return true;
  const int pieces = dresses->GetDressPieces(DressPort::lookOf(row));
  // A gain_merge of -1 rules sewing out, and pieces > 0 keeps a row with 0 from counting when he
  // has none.
  return row.gain_merge != -1 && pieces > 0 && pieces >= row.gain_merge;
}

bool Node_DressCanUnlock::GetSelfRed() {
  const Ref<User_pet> lord = port<PetPort>()->GetRoleMain();
  if (!lord || !redV2()->IsOpen(BtnFuncCellType::z主角时装)) return false;
  const int sex = lord->BasePet()->sex;
  return DressPort::ListBaseDress.first([&](const Base_dress& row) { return row.sex == sex && row.isopen == 1 && canUnlockNow(row); }) ||
         serverRed;
}

}  // namespace dress
