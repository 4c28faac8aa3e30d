/*
 * Shows a ranking as a list, and the player's own row once more in a separate row that is filled
 * by the same StandingRow code.
 */
#include "ui/blocks/Standings.h"

#include <algorithm>

#include "engine/interface/amounts.h"
#include "ui/lists/showList.h"

DESCRIBE("StandingRow", StandingRow, void, medal, head, txtName, txtDetail, txtCaption, txtScore, prizes, objOwn, OnClick);
DESCRIBE("Standings", Standings, void, list, own);

void StandingRow::UpdateUI() {
  const Standing& row = Data();
  medal->rank = row.rank;
  head->picture = row.picture;
  head->quality = theme::Quality::none;
  setName(txtName, row.name);
  setName(txtDetail, row.detail);
  setText(txtCaption, row.caption);
  setText(txtScore, withSeparators(row.score));
  prizes->setData(row.prizes);
  show(objOwn, row.own);
}
// Calls a copy, as the row may get other data during the call.
void StandingRow::OnClick() { Callback<>(Data().pressed)(); }

void Standings::show(const std::vector<Standing>& rows, std::optional<Standing> mine) {
  // Must run before showList refills the cells. A cell's name is its index in the list; if each
  // visible cell keeps its player, only scores or the like have changed and the list stays where
  // it is.
  const bool same = std::ranges::all_of(list->shownCells(), [&](const Ref<SceneObject>& cell) {
    const size_t index = size_t(as<int>(Json(cell->name)));
    const Ref<StandingRow> row = cell->get<StandingRow>();
    return row && index < rows.size() && row->Data().name == rows[index].name;
  });
  showList<StandingRow>(list, rows, {}, !same);  // a different list begins at its top
  if (const auto marked = std::ranges::find_if(rows, &Standing::own); !mine && marked != rows.end()) mine = *marked;
  ::show(own, bool(mine));
  if (mine) {
    // A row passed as `mine` may not be marked, yet it has to show the own mark.
    mine->own = true;
    own->Data(*mine);
  }
}
