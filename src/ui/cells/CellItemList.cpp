/*
 * Turns an award text into a row of pooled cells. setData expands each entry, makes a record for
 * each result, sets what the records hide, sorts them if asked, and only then lets showCells fill
 * the cells. Frame, grey and callbacks are put on the cells afterwards.
 */
#include "ui/cells/CellItemList.h"

#include <algorithm>

#include "data/heroes/User_pet.h"
#include "data/items/DressPort.h"
#include "data/player/UserPort.h"
#include "ui/cells/CellItemListTD.h"

DESCRIBE("CellItemList", CellItemList, void, isShowNum, isShowBG, isShowBoarder, isShowStar, isSortQuality);

static bool fitsMainRole(const Ref<Base_dress>& dress) {
  // Without a loaded player, a main role or a row for the dress there is nothing to compare, so
  // the dress counts as fitting.
  const Ref<User_pet> role = loadedPlayer() ? port<UserPort>()->Role() : nullptr;
  return !dress || !role || !role->BasePet() || dress->sex == role->BasePet()->sex;
}

// An entry can name several dresses or their shards. Of dresses, only those are shown that the main role can wear.
std::vector<std::string> entriesShownFor(const std::string& entry) {
  const std::vector<std::string> halves = split(entry, ':');
  if (halves.empty()) return {};
  const std::vector<std::string> code = split(halves[0], '_');
  const std::string count = ":" + (halves.size() > 1 ? halves[1] : "1");
  // Other kinds stay one entry, and a missing count becomes 1: "i_1101" gives "i_1101:1".
  if (code.empty() || (code[0] != "d" && code[0] != "df")) return {halves[0] + count};
  std::vector<std::string> shown;
  // "df_11_12:3" gives "df_11:3" and "df_12:3"; with "d", an id is dropped if its dress is for the
  // other sex.
  for (size_t i = 1; i < code.size(); ++i)
    if (code[0] == "df" || fitsMainRole(DressPort::ListBaseDress.find(as<int>(Json(code[i])))))
      shown.push_back(code[0] + "_" + code[i] + count);
  return shown;
}

void CellItemList::setData(const std::string& awards, char at) {
  listIcoStrItem.clear();
  for (const std::string& entry : split(awards, at))
    for (const std::string& shown : entriesShownFor(entry)) listIcoStrItem.push_back(make<CommonCellData>(Any(shown)));
  // Must come before showCells, as the cells read these flags while they are filled.
  for (const Ref<CommonCellData>& cell : listIcoStrItem) {
    cell->hideNum = !isShowNum;
    cell->isHideStar = cell->isHideEvo = !isShowStar;
  }
  // Highest quality first; entries of equal quality keep the order of the text.
  if (isSortQuality)
    std::ranges::stable_sort(listIcoStrItem, std::ranges::greater(), [](const Ref<CommonCellData>& cell) { return cell->quality; });
  commList = showCells(&object(), listIcoStrItem);
  int index = 0;
  for (const Ref<CommonCell>& cell : commList) {
    cell->onPointerClick = OnClickCell;
    cell->SetBoarder(isShowBoarder && isShowBG);  // a cell has both or neither
    // Reused cells may still be grey from earlier, so the look is written even if the flag already
    // matches.
    cell->setGrey(isGrey, true);
    OnUpdateCommonCell(index++, cell);
  }
}
void CellItemList::setGrey(bool grey) {
  isGrey = grey;
  for (const Ref<CommonCell>& cell : commList) cell->setGrey(grey);
}
