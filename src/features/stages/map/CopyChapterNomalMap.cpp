/*
 * Fills the map of a chapter with its stages, either from the story or from a biography.
 * setCopyData and SetData build the list and choose the painting; UpdateUI_Cell then brings each
 * stage up to date and draws it, and can be called again whenever records change. The chosen stage
 * is kept by id in curCopyId, where -1 means none.
 */
#include "features/stages/map/CopyChapterNomalMap.h"

#include "data/stages/PortBiography.h"
#include "data/stages/Port_copy.h"

using namespace story;

DESCRIBE("base_copy_map", Base_copy_map, void, name, picture, places);
DESCRIBE("zelq.ui.copy.CopyChapterNomalMap", CopyChapterNomalMap, void, land, cellRes, boxes);

Ref<Base_copy_map> Base_copy_map::named(const std::string& name) {
  static const Table<Base_copy_map> maps{"base_copy_map"};
  const Ref<Base_copy_map> own = maps.first([&](const Base_copy_map& row) { return row.name == name; });
  return own ? own : maps.first([](const Base_copy_map& row) { return row.name == "Map_nomal"; });
}

void CopyChapterNomalMap::setCopyData(int copyType, int chapter) {
  const Ref<Base_copy> mapRow = Port_copy::GetMapDataInfoByChapter(chapter, copyType);
  map = Base_copy_map::named(mapRow ? mapRow->map : "");
  listVO.clear();
  for (const Ref<Base_copy> row : Port_copy::rowsOf(chapter, copyType)) listVO.push_back(make<CopySelectChapterVO>(row));
  curCopyId = -1;
  UpdateUI_Cell();
}

void CopyChapterNomalMap::SetData(const BiographyVo& part) {
  map = Base_copy_map::named(part.first().map);
  listVO.clear();
  for (const Ref<BiographyPassVo>& pass : part.listPassVo) listVO.push_back(make<CopySelectChapterVO>(*pass));
  curCopyId = -1;
  UpdateUI_Cell();
}

void CopyChapterNomalMap::updateSelect(const CopySelectChapterVO& stage) {
  curCopyId = stage.baseID;
  UpdateUI_Cell();
}

// Returns the furthest stage with attempts left, or else the furthest that the player has reached.
Ref<CopySelectChapterVO> CopyChapterNomalMap::nextToFight() const {
  // `open` follows the last stage with attempts. If stages 1 to 3 have 0, 2 and 0 attempts left
  // and stage 3 is the furthest, stage 2 is returned; if none has attempts, stage 3 is.
  Ref<CopySelectChapterVO> open;
  for (const Ref<CopySelectChapterVO>& stage : listVO) {
    if (stage->dataUser_Copy && stage->dataUser_Copy->num > 0) open = stage;
    if (stage->isLastReached()) return open ? open : stage;
  }
  return nullptr;
}

void CopyChapterNomalMap::UpdateUI_Cell() {
  if (!map) return;
  land->picture = map->picture;
  // Starts at -1 so that it ends as the index of the last stage with a record: three records give
  // 2. This takes the records to run from the first stage without gaps.
  land->reached = -1;
  for (const Ref<CopySelectChapterVO>& stage : listVO) {
    if (stage->dataBase_Copy) stage->SetDataCopy(stage->dataBase_Copy, nullptr);
    else stage->SetDataBiography(*port<PortBiography>()->GetPassVoBuyCID(stage->baseID));
    stage->isSelectTip = stage->baseID == curCopyId;
    // A stage's cell calls this after its prize is claimed, which redraws the whole map.
    stage->acUpdateUI = {this, &CopyChapterNomalMap::UpdateUI_Cell};
    land->reached += stage->hasUser;
  }
  showCopies(cellRes, listVO, [this](CopyPassPointCell& point, const auto& stage, int index) { drawPoint(point, stage, size_t(index)); });

  // Stages of a biography have no row of this kind, so their map shows no star boxes.
  const Ref<Base_copy> first = listVO.empty() ? nullptr : listVO[0]->dataBase_Copy;
  show(boxes, bool(first));
  if (first) boxes->setData(first->part, first->type);
}

// Draws a stage. Without a place in `map` it is arranged along the path.
void CopyChapterNomalMap::drawPoint(CopyPassPointCell& point, const Ref<CopySelectChapterVO>& stage, size_t index) {
  const std::vector<std::string> place = split(index < map->places.size() ? map->places[index] : "", '|');
  // Only a text with exactly three parts, such as "30|60|camp", places the stage. Any other leaves
  // it on the path with the camp picture.
  const bool isPlaced = place.size() == 3;
  point.object().box->wish.hung = false;
  if (isPlaced) land->put(&point, {as<float>(place[0]), as<float>(place[1])});
  setPicture(point.imgbg, "icon/landmarks/" + (isPlaced ? place[2] : "camp"));
  point.onChosen = onClickPass;
  point.Data(stage);
}
