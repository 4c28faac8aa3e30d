/*
 * Builds entries of a stage list from what the caller has: the player's record, the table row or
 * an id. Each constructor fills only the story pair or only the activity pair, so a reader has to
 * check which one is set.
 */
#include "spare/data/records.h"

#include "data/stages/Port_copy.h"
#include "data/stages/Port_copyActivity.h"

DESCRIBE("FightPlayerInfo", FightPlayerInfo, void, career, phase, dressHead);

Vo_CellCopy::Vo_CellCopy(const Ref<User_copy>& record, bool isSelect)
    : dataUser(record), dataBase(record->baseData()), isSelect(isSelect) {}
Vo_CellCopy::Vo_CellCopy(const Ref<Base_copy>& row) : dataUser(port<Port_copy>()->GetCopyBuyID(row->id)), dataBase(row) {}
Vo_CellCopy::Vo_CellCopy(const Ref<User_copyActivity>& record) : dataUserActiv(record), dataBaseActiv(record->baseData()) {}
Vo_CellCopy::Vo_CellCopy(const Ref<Base_copyActivity>& row)
    : dataUserActiv(port<Port_copyActivity>()->GetCopyBuyID(row->id)), dataBaseActiv(row) {}

// The row is reached through the player's record, so an id without a record leaves both null.
Vo_CellCopy::Vo_CellCopy(int cid, bool isActivity) {
  if (isActivity) dataUserActiv = port<Port_copyActivity>()->GetCopyBuyID(cid);
  else dataUser = port<Port_copy>()->GetCopyBuyID(cid);
  if (dataUserActiv) dataBaseActiv = dataUserActiv->baseData();
  if (dataUser) dataBase = dataUser->baseData();
}
