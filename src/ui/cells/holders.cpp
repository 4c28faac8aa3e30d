/*
 * Fills the parts of rows and slots with cells, pictures and texts. Each part gets its data from
 * outside and passes the drawing of full cells on to the shared cell code. ListTDCell also keeps
 * its data, as the click that reports it comes later.
 */
#include "ui/cells/holders.h"

#include "data/fights/Base_enemy.h"
#include "data/towers/climbing.h"
#include "services/Language.h"
#include "ui/blocks/ranks.h"
#include "ui/func/Func.h"
#include "ui/func/GameConstData.h"

DESCRIBE("AwardCell", AwardCell, CommonCellContainer);
DESCRIBE("ListTDCell", ListTDCell, void, imgIcon, txtInfo, OnClickCell);
DESCRIBE("AwardListCell", AwardListCell, void, txt_title, listAward);
DESCRIBE("CellEmenyList", CellEmenyList, void);

void AwardCell::ClearData() {
  // The member is emptied before Clear() runs, so a second call finds nothing to clear.
  if (commonCell) std::exchange(commonCell, nullptr)->Clear();
}

void ListTDCell::SetData(const Ref<CommonCellData>& vo, Callback<const Ref<CommonCellData>&> callback) {
  Vo = vo;
  pressed = std::move(callback);
  setText(txtInfo, Func::NumAddUint(vo->num));
  setPicture(imgIcon, vo->picture());
}
void ListTDCell::OnClickCell() {
  if (Vo) pressed(Vo);
}

AwardListCellVo::AwardListCellVo(const Base_copyActivityTower& floor)
    : title(say("Tower/floor", floor.layer)), award(floor.intervalAward) {}
AwardListCellVo::AwardListCellVo(const Base_towerRanking& ranks) : title(ranksInWords(ranks.minRank, ranks.maxRank)), award(ranks.show) {}

void AwardListCell::UpdateUI() {
  setText(txt_title, Data()->title);
  listAward->setData(Data()->award);
}

void CellEmenyList::SetData(const std::vector<Ref<Base_enemy>>& arrEmeny) {
  std::vector<Ref<CommonCellData>> shown;
  for (const Ref<Base_enemy>& enemy : arrEmeny) shown.push_back(make<CommonCellData>(Any(enemy)));
  commList = showCells(&object(), shown);
  // Cells and enemies are matched by index, so showCells must return the cells in the order of
  // arrEmeny.
  for (size_t i = 0; i < commList.size(); ++i) {
    // -1 stands for an attribute that can't be read; such an enemy gets an empty corner.
    const int defence = as<int>(Json(arrEmeny[i]->defense_attribute), -1);
    const std::string sign = defence < 0 ? "" : GameConstData::picture("defense_attribute", defence);
    commList[i]->object().get<Cell>()->corner = replaced(sign, "symbols/", "");
  }
}
