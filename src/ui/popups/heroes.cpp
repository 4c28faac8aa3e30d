/*
 * Prepares the data of popups about heroes and holy towers. Both constructors of TipHeroGetVo
 * combine the player's own record, which gives level and card, with the table row behind it, which
 * gives picture, texts, career and quality.
 */
#include "ui/popups/heroes.h"

#include "data/heroes/User_pet.h"
#include "data/towers/User_wartower.h"
#include "ui/tips/TipPort.h"

DESCRIBE("TipHeroGetVo", TipHeroGetVo, void, urlPic, name, info, career, quality, lv, cardHas, type);
DESCRIBE("TipHeroUpGradeVo", TipHeroUpGradeVo, void, userPet, Type);
DESCRIBE("TipGrowChangeInfoVo", TipGrowChangeInfoVo, void, type, bgc, up, index);
DESCRIBE("TipEquipCompareVo", TipEquipCompareVo, void, from, ue, up, fromType);
DESCRIBE("EquipEvoMatCellVo", EquipEvoMatCellVo, void, cost, data, isUseEquip);

// Takes a CardUnit, so that the rows of heroes and of towers fill the same fields.
static void takeRow(TipHeroGetVo& vo, const CardUnit& row) {
  vo.urlPic = row.DefalutURLPic();
  vo.name = row.name;
  vo.info = row.info;
  vo.career = row.career;
  vo.quality = row.quality;
}

// The hero and its row must exist, since both are dereferenced. The type stays at its default,
// hero.
TipHeroGetVo::TipHeroGetVo(const Ref<User_pet>& joined, Callback<> then) : lv(joined->lv), cardHas(joined->card), closeCallback(then) {
  takeRow(*this, *joined->BasePet());
}

TipHeroGetVo::TipHeroGetVo(const Ref<User_wartower>& tower, Callback<> then)
    : lv(tower->lv), cardHas(tower->card), starTowerGroup(tower->BaseData()->starGroups), type(holyTower), closeCallback(then) {
  takeRow(*this, *tower->BaseData());
}

void showGrowChange(const Ref<TipGrowChangeInfoVo>& vo) {
  tellOrOpen("TipGrowChangeInfo", {.parent = TipPort::tipCanvasTf(), .data = vo, .isAdd = true});
}
