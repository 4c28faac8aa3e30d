/*
 * Fills small info panels and hands clicks back to their owners through callbacks. Tip_Hero keeps
 * the hero it was given and flips between two sides, asking its owner to fill the second one when
 * it is turned to. TipSelfOnly moves under another parent while it is shown and goes home when it
 * is closed.
 */
#include "spare/ui/thingTips.h"

#include "data/general.h"
#include "data/heroes/Base_pet.h"
#include "services/Language.h"
#include "ui/func/GameConstData.h"
#include "ui/popups/pieces.h"
#include "ui/views/shell.h"

DESCRIBE("TipDressInfo", TipDressInfo, void, cell, txt_name, txt_isEquiped, txt_info);
DESCRIBE("TipMaterialCell", TipMaterialCell, void, cCell, txtNum, btnClear, OnClearNumButtonClick);
DESCRIBE("Tip_BibleEquip", Tip_BibleEquip, void, imgRank, title, property, info);
DESCRIBE("Tip_Hero", Tip_Hero, void, baseContent, baseInfo, info, fetter, btn_HeroFetter, simpleSkillTip, OnClickFetter);
DESCRIBE("InfoList", InfoList, void, txt_info);
DESCRIBE("TipSelfOnly", TipSelfOnly, void, OnClickCloseTip_Parent);

void TipDressInfo::UpdateUI() {
  const Ref<CommonCellData> shown = showSubject(cell, Data()->ud);
  showName(txt_name, shown->name, shown->quality);
  setText(txt_info, shown->info);
  setText(txt_isEquiped, say(Data()->ud->isequip ? "Dress/worn" : "Dress/notWorn"));
  object().setActive(true);
  hangAbove(object().box, Data()->pos);
}

void TipMaterialCell::UpdateUI() {
  cCell->Data(Data());
  cCell->onPointerClick = {this, [this] {
                             if (!onAddNum) return;
                             teachNext("");
                             onAddNum(this);
                           }};
}

// Zero leaves the text empty and hides the clear button; 3 shows "3" and the button. The owner
// calls this after each change of its count.
void TipMaterialCell::SetSelectNumber(int num) {
  setText(txtNum, num ? text(num) : "");
  show(btnClear, num != 0);
}

// Ranks start at 1 and pictures at 0, so rank 1 takes picture 0.
void Tip_BibleEquip::SetRank(int rank) { setPicture(imgRank, rank ? GameConstData::picture("copyLevel_Color", rank - 1) : ""); }

void Tip_Hero::setEventNData(const Ref<Base_pet>& bp, std::string stars) {
  hero = bp;
  relation = std::move(stars);
  setText(baseInfo, bp->name);
  setText(info, bp->info);
  show(simpleSkillTip, false);
  // The panel may still show the last hero's bonds, so it returns to the first side. This doesn't
  // call onShowBonds.
  turn(false);
}

void Tip_Hero::turn(bool toBonds) {
  show(baseContent, !toBonds);
  show(fetter, toBonds);
  setText(btn_HeroFetter->label, say(toBonds ? "Popups/back" : "Popups/bonds"));
  if (toBonds) onShowBonds(hero, relation);
}

void TipSelfOnly::OnShowTip_Parent(const Ref<SceneObject>& trans) {
  // Kept from the first show on. A second show without a close would otherwise take the temporary
  // parent for home.
  if (!oldTrans) oldTrans = object().parent();
  object().setParent(trans);
  object().setActive(true);
  DoShow();
}

void TipSelfOnly::OnClickCloseTip_Parent() {
  if (oldTrans) object().setParent(oldTrans);
  object().setActive(false);
  DoHide();
}
