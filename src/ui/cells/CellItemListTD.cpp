/*
 * Expands an award text through entriesShownFor and shows each result in a copy of one template
 * cell.
 */
#include "ui/cells/CellItemListTD.h"

#include "ui/lists/showList.h"

DESCRIBE("zelq.ui.common.CellItemListTD", CellItemListTD, void, contCell, cell, isMiddle, numMiddle);

void CellItemListTD::setData(const std::string& awards, char at) {
  if (!object().active()) return;
  const std::vector<std::string> entries = split(awards, at);
  std::vector<Ref<CommonCellData>> shown;
  for (const std::string& entry : entries)
    for (const std::string& each : entriesShownFor(entry)) shown.push_back(make<CommonCellData>(Any(each)));
  showCopies(cell, shown, [](ListTDCell& copy, const Ref<CommonCellData>& award, int) { copy.SetData(award, {}); });
  // Counts the entries of the text, not the copies: one entry that gives two dresses counts once.
  contCell->wish.across = isMiddle && int(entries.size()) <= numMiddle ? .5f : 0;
}
