/*
 * Fills a hero card from an owned hero or a bare table row, and hides it if the object is neither.
 */
#include "ui/blocks/showHero.h"

#include "data/heroes/User_pet.h"
#include "ui/cells/CommonCellData.h"
#include "ui/func/GameConstData.h"

void showHero(const Ref<HeroCard>& card, const Ref<Object>& hero) {
  const Ref<User_pet> owned = cast<User_pet>(hero);
  const Ref<Base_pet> row = owned ? owned->BasePet() : cast<Base_pet>(hero);
  show(card, bool(row));
  if (!card || !row) return;
  const CommonCellData shown{Any(hero)};
  // An owned record at level 0 is shown as missing, just like a table row.
  const bool found = owned && owned->lv > 0;
  card->portrait = shown.picture();
  card->name = shown.name;
  // Quality counts from 1 in the row and from 0 in the theme: 3 gives Quality(2).
  card->quality = theme::Quality(std::clamp(row->quality - 1, 0, 5));
  card->level = found ? text(shown.lv) : "";
  card->stars = found ? shown.star : 0;
  card->starColour = found ? theme::Quality(std::clamp(shown.quality, 0, 5)) : theme::Quality::none;
  card->role = row->career > 0 ? replaced(GameConstData::picture("cardCareer", row->career - 1), "symbols/", "") : "";
  card->state = found ? Cell::normal : Cell::missing;
}
