/*
 * Turns numbers into stars and crowns. A growth number is looked up in the table of growth rows,
 * whose star_type gives the colour and whose star gives the count; the kit's Stars on the same
 * object then hold and show them. The crown takes its colour directly from the quality.
 */
#include "spare/ui/displays.h"

#include "data/heroes/HeroTables.h"

DESCRIBE("StarImageV2", StarImageV2, void);
DESCRIBE("StarImageV3", StarImageV3, StarImageV2, txt_num);
DESCRIBE("QualityImage", QualityImage, void);

// Keeps the colour within the six of the theme: 7 becomes 5, and -1 becomes 0.
static theme::Quality colourOf(int type) { return theme::Quality(std::clamp(type, 0, 5)); }
static Ref<Base_grow> rowOf(int grow) {
  return HeroTables::ListBaseGrow.first([&](const Base_grow& each) { return each.grow == grow; });
}
// Adds the stars on first use, so the setters can be called in any order.
static Stars& starsOf(const Component& self) { return *self.object().getOrAdd<Stars>(); }

void StarImageV2::Star(int count) { starsOf(*this).have = count; }
void StarImageV2::StarNumBG(int count) { starsOf(*this).most = count; }
void StarImageV2::SetGrey(bool grey) { starsOf(*this).grey = grey; }
void StarImageV2::Grow(int grow) {
  const Ref<Base_grow> row = rowOf(grow);
  // star_type counts from 1, colours from 0.
  if (row) starsOf(*this).colour = colourOf(row->star_type - 1);
  // An unknown growth shows no stars and keeps the last colour.
  Star(row ? row->star : 0);
}

void StarImageV3::Grow(int grow) {
  const Ref<Base_grow> row = rowOf(grow);
  // Unlike the base class, an unknown growth leaves star and number as they were.
  if (!row) return;
  starsOf(*this).colour = colourOf(row->star_type - 1);
  Star(1);
  setText(txt_num, text(row->star));
  if (txt_num) txt_num->look.colour = nameOf(colourOf(row->star_type - 1));
}

void QualityImage::Quality(int index) {
  qualityIndex = index;
  // Below 0 the whole object is hidden; the colour set further down is then not seen.
  object().setActive(index >= 0);
  const Ref<Image> image = object().getOrAdd<Image>();
  image->picture = "symbols/crown";
  image->tint = lineOf(colourOf(index));
}
