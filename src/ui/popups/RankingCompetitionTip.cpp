/*
 * Fills the picture and the contents of a prize box, and lets a tap fold the contents away.
 */
#include "ui/popups/RankingCompetitionTip.h"

DESCRIBE("RankingCompetitionTipVo", RankingCompetitionTipVo, void, name, sprite, award, isShowNum);
DESCRIBE("zelq.ui.rankingcompetition.RankingCompetitionTip", RankingCompetitionTip, void, img_icon, obj_tip_two, OnClickPreview);

void RankingCompetitionTip::SetData(const RankingCompetitionTipVo& vo) {
  setPicture(img_icon, vo.sprite.empty() ? "items/chest" : vo.sprite);
  obj_tip_two->isShowNum = vo.isShowNum;
  obj_tip_two->setData(vo.award);
  // Shows the contents again, in case OnClickPreview hid them for the previous box.
  show(obj_tip_two, true);
}

void RankingCompetitionTip::OnClickPreview() { show(obj_tip_two, !obj_tip_two->object().activeSelf()); }
