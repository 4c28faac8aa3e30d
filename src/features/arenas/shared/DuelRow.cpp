/*
 * Fills one row of a list of fights from its Duel. An unknown result gets an empty text, so the
 * colour chosen for it isn't seen.
 */
#include "features/arenas/shared/DuelRow.h"

#include "data/player/UserPort.h"

namespace arenas {

DESCRIBE("DuelRow", DuelRow, void, txtWinOrLost, playerIcon, txtName, txtDetail, txtOutcome, txtTime);

void DuelRow::UpdateUI() {
  const Duel& duel = Data();
  setText(txtWinOrLost, duel.result == Duel::won ? say("Arena/won") : duel.result == Duel::lost ? say("Arena/lost") : "");
  txtWinOrLost->look.colour = duel.result == Duel::won ? theme::good : theme::bad;
  playerIcon->picture = duel.picture;
  playerIcon->quality = theme::Quality::none;
  setName(txtName, duel.name);
  setText(txtDetail, duel.detail);
  setText(txtOutcome, duel.outcome);
  // A trend of 0 keeps the neutral colour, for a fight that changed nothing.
  txtOutcome->look.colour = duel.trend > 0 ? theme::good : duel.trend < 0 ? theme::bad : theme::vellum;
  setText(txtTime, duel.time);
}

}  // namespace arenas
