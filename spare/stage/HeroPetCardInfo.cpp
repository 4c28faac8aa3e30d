/*
 * Fills the card from the row, leaving out the quality picture or the frame where the card has
 * none.
 */
#include "spare/stage/HeroPetCardInfo.h"

#include "spare/ui/displays.h"
#include "ui/func/GameConstData.h"

DESCRIBE("HeroPetCardInfo", HeroPetCardInfo, UIDataController<Base_pet>, img_petCard, img_quality, img_career, img_cardQua);

void HeroPetCardInfo::UpdateUI() {
  const Base_pet& row = *Data();
  // The row counts qualities from 1, the theme from 0: 1 gives 0, 0 gives 0 as well, and anything
  // beyond red stays red.
  const int quality = std::clamp(row.quality - 1, 0, int(theme::Quality::red));
  setPicture(img_petCard, "icon/herobighead/" + row.DefalutURLPic());
  if (img_quality) img_quality->object().getOrAdd<QualityImage>()->Quality(quality);
  setPicture(img_career, GameConstData::picture("cardCareer", row.career - 1));
  show(img_career, false);
  if (!img_cardQua) return;
  img_cardQua->picture = "kit/cell-line";
  img_cardQua->tint = theme::lineOf(theme::Quality(quality));
}
