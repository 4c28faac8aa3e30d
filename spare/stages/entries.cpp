/*
 * Shows stages and heroes as small cells. Two helpers choose between the ordinary and the activity
 * data of an entry, so the stage cells read one StageRow and one StageProgress whichever it is.
 * For the line-up, Cell_CopyFormatVO joins a hero to its table row and gives the sorting order,
 * and Cell_CopyFormat draws it and passes on clicks.
 */
#include "spare/stages/entries.h"

#include <tuple>

#include "data/heroes/HeroTables.h"
#include "data/player/UserPort.h"
#include "data/stages/activity.h"
#include "services/Language.h"
#include "spare/data/records.h"

using namespace story;

DESCRIBE("zelq.ui.copy.Cell_CopyInfo", Cell_CopyInfo, void, txt_title, bossTip, txt_lockTip, stars);
DESCRIBE("zelq.ui.copy.Cell_CopyStarMission", Cell_CopyStarMission, void, txt_title, goals);
DESCRIBE("zelq.ui.copy.Cell_CopyAward", Cell_CopyAward, void, cellParent);
DESCRIBE("zelq.ui.copy.Cell_CopyFormat", Cell_CopyFormat, void, icon, imgLock, selectEff);

static Ref<StageRow> rowOfEntry(const Vo_CellCopy& entry, bool isActivity) {
  return isActivity ? Ref<StageRow>(entry.dataBaseActiv) : Ref<StageRow>(entry.dataBase);
}

static Ref<StageProgress> recordOfEntry(const Vo_CellCopy& entry, bool isActivity) {
  return isActivity ? Ref<StageProgress>(entry.dataUserActiv) : Ref<StageProgress>(entry.dataUser);
}

void Cell_CopyInfo::setData(const Ref<Vo_CellCopy>& entry, bool isActivity) {
  // Cleared before the early return, so a reused cell does not keep an old tip or old stars.
  setText(txt_lockTip, "");
  stars->have = 0;
  stars->most = 3;
  const Ref<StageRow> row = entry ? rowOfEntry(*entry, isActivity) : nullptr;
  if (!row) return;
  show(bossTip, row->isBoss == 1);
  show(txt_title, row->isBoss != 1);
  setText(txt_title, row->conditionInfo);
  // At level 29 with openLv 30 the tip takes the place of the stars; from 30 on they show, at 0 of
  // 3 if there is no record.
  const bool tooYoung = loadedPlayer()->lv < row->openLv;
  show(stars, !tooYoung);
  if (tooYoung) setText(txt_lockTip, say("Stage/needsLevel", row->openLv));
  else if (const Ref<StageProgress> mine = recordOfEntry(*entry, isActivity)) stars->have = mine->starNum;
}

void Cell_CopyStarMission::setData(const Vo_CellCopy& entry, bool isActiv) {
  const Ref<StageRow> row = rowOfEntry(entry, isActiv);
  const Ref<StageProgress> mine = recordOfEntry(entry, isActiv);
  setText(txt_title, row->name);
  // A stage without a record gets its goals with an empty status list.
  goals->setData({row->listStarMission(), mine ? mine->starMissionStatus : std::vector<std::string>()});
}

// --- a place of the line-up

Cell_CopyFormatVO::Cell_CopyFormatVO(Ref<User_pet> hero, int pvNum, Ref<Base_pet> row)
    : pet(hero), petBase(row || !hero ? row : HeroTables::ListBaseAll.find(hero->pid)), pvNum(pvNum), position(positionPetOld()) {}

bool Cell_CopyFormatVO::comesBefore(const Cell_CopyFormatVO& other) const {
  const auto key = [](const Cell_CopyFormatVO& place) {
    // False sorts before true, so places with a hero lead; the negated level puts 40 before 30,
    // and sortId settles ties. Every place compared needs its petBase.
    return std::tuple(!place.pet, place.pet ? -place.pet->lv : 0, place.petBase->sortId);
  };
  return key(*this) < key(other);
}

void Cell_CopyFormat::setData(const Ref<Cell_CopyFormatVO>& place, Callback<const Ref<Cell_CopyFormatVO>&> click) {
  data = place;
  onClick = click;
  show(imgLock, data && !data->isOwned());
  if (!data) return;
  const auto face = make<CommonCellData>(data->petBase);
  face->lv = face->quality = face->star = 0;
  icon->Data(face);
  icon->setGrey(!data->pet);
  icon->onPointerClick = {this, &Cell_CopyFormat::onClickCell};
  show(selectEff, data->position > 0);
}

void Cell_CopyFormat::onClickCell() {
  // The effect doubles as the mark of a hero already placed, set from position in setData;
  // clicking such a hero does nothing.
  if (selectEff->activeSelf()) return;
  if (data->isOwned()) onClick(data);
  else tip()->ViewSys(say("Stage/heroNotOwned"));
}
