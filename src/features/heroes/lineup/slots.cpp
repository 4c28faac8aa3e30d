/*
 * Decides what a slot of the wagon shows and which cards it accepts. SetData stores the card in up
 * and draws it, and setCarried and PutOnOff read up afterwards, so it has to run first. isOpen
 * feeds both the locked look and takes, so a locked slot refuses every card.
 */
#include "features/heroes/lineup/slots.h"

#include "data/heroes/Port_Formation.h"
#include "features/heroes/requests.h"

namespace heroes {

DESCRIBE("zelq.ui.formation.PrefTowerCell", PrefTowerCell, void, token, txt_lv, figure, objTipLvUp, BtnClick);

void PrefTowerCell::SetData(const Ref<User_pet>& card) {
  up = card;
  token->picture = card ? CommonCellData(Any(card)).picture() : "";
  // Qualities count from 1 and the theme's from 0, so quality 3 becomes 2.
  token->quality = theme::Quality(card ? std::clamp(card->BasePet()->quality - 1, 0, 5) : 0);
  token->state = card ? Cell::normal : isOpen() ? Cell::empty : Cell::locked;
  setText(txt_lv, card ? say("Number/level", card->lv) : "");
  show(objTipLvUp, card && risesNow(*card));
  setCarried(false);
}

void PrefTowerCell::PutOnOff(bool value) {
  sparkle(token, value);
  sparkle(figure, value && up);
}
// The card itself is hidden while its figure stands in the slot, and appears when it is carried,
// when the slot is empty, and for turrets.
void PrefTowerCell::setCarried(bool carried) { show(token, carried || !up || VoType == 3); }
// Only the first slot for wagon parts can be closed.
bool PrefTowerCell::isOpen() const { return VoType != 2 || index != 0 || Port_Formation::CheckTopOpen(); }
bool PrefTowerCell::takes(const Base_pet& card) const {
  return isOpen() && card.card_type == VoType && (VoType != 2 || card.part_type == Port_Formation::partTypeOfSlot[index]);
}

}  // namespace heroes
