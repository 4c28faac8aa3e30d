/*
 * Flattens a stage of the story or of a biography, together with the player's record of it, into
 * one object that a screen can read without knowing the source. The ports supply the player's
 * furthest stage, which isLastReached and isLocked compare with this one. The order objects turn a
 * stage id into the chapter and type that the map opens with.
 */
#include "data/stages/selection.h"

#include "data/stages/PortBiography.h"
#include "data/stages/Port_copy.h"
#include "data/stages/Port_copyActivity.h"

DESCRIBE("OrderCopyVo", OrderCopyVo, void, id_chapter, partType);
DESCRIBE("Vo_CopySelect", Vo_CopySelect, void, chapterID, typePass, isOpenReady);

void CopySelectChapterVO::SetDataCopy(const Ref<Base_copy>& row, const Ref<User_copy>& record) {
  dataBase_Copy = row;
  // Without a given record the port is asked for one; if it has none either, hasUser is false and
  // the stage counts as locked.
  dataUser_Copy = record ? record : port<Port_copy>()->GetCopyBuyID(row->id);
  hasUser = bool(dataUser_Copy);
  if (hasUser) {
    starNum = dataUser_Copy->starNum;
    isGetOverStart = dataUser_Copy->star_award;
    isPass = dataUser_Copy->isPass;
  }
  baseID = row->id;
  chapter = row->part;
  pass = row->pass;
  awardFullStar = row->awardFullStar;
  iconData = row->BaseCopyIconData();
  // If no stage was reached, both fields stay -1 and isLastReached finds no match.
  if (const Ref<User_copy> last = port<Port_copy>()->getLastCopy(row->type, false)) {
    lastUserBID = last->copyID;
    lastUserChapter = last->baseData()->part;
  }
}

// Leaves dataBase_Copy and dataUser_Copy null, so users of these must check type first.
void CopySelectChapterVO::SetDataBiography(const BiographyPassVo& stage) {
  type = biography;
  hasUser = bool(stage.userData);
  starNum = stage.starNum();
  isPass = stage.isPass;
  isGetOverStart = hasUser ? stage.userData->awardExtraGot : 0;
  baseID = stage.bioid;
  chapter = stage.chapter;
  pass = stage.baseData->pass;
  awardFullStar = stage.baseData->awardFullStar;
  iconData = stage.baseData->BaseCopyIconData();
  if (const Ref<BiographyPassVo> last = port<PortBiography>()->getLastCopyByChapter(chapter, false)) {
    lastUserBID = last->bioid;
    lastUserChapter = last->chapter;
  }
}

void OrderCopyVo::cid(int stage) {
  if (const Ref<Base_copy> row = Base_copy::table.find(stage)) {
    _cid = stage;
    id_chapter = row->part;
    partType = row->type;
  }
}

Vo_CopySelect::Vo_CopySelect(const Ref<OrderCopyVo>& order) : orderVo(order) {
  if (order) {
    chapterID = order->id_chapter;
    typePass = order->partType;
  }
}

// With an id of 0 or less the map keeps its defaults, chapter 1 and type 1.
Vo_CopySelect::Vo_CopySelect(int cid) : orderVo(make<OrderCopyVo>()) {
  orderVo->cid(cid);
  if (cid > 0) {
    chapterID = orderVo->id_chapter;
    typePass = orderVo->partType;
  }
}
