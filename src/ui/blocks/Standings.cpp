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
void StandingRow::OnClick() { Callback<>(Data().pressed)(); }

void Standings::show(const std::vector<Standing>& rows, std::optional<Standing> mine) {
  showList<StandingRow>(list, rows);
  if (const auto listed = std::ranges::find_if(rows, &Standing::own); !mine && listed != rows.end()) mine = *listed;
  ::show(own, bool(mine));
  if (mine) {
    mine->own = true;
    own->Data(*mine);
  }
}
