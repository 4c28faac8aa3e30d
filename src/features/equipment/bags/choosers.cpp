/*
 * Runs the lists in which a tab or a drop-down picks the pieces to show. The base class turns a
 * choice into a filter and a page number, then calls UpdateCurStatus. The paged lists answer by
 * rebuilding the whole listing and cutting the current page out of it; turning a page only repeats
 * the cut. The list of all owned pieces reuses this flow, but replaces how the listing is made and
 * how a page is marked, so that its selection lasts across pages.
 */
#include "features/equipment/bags/choosers.h"

#include "engine/core/sorting.h"
#include "ui/blocks/needs.h"

namespace equipment {

DESCRIBE("zelq.ui.equip.EquipChooser", EquipChooser, ViewController, tabController, dropDown, OnClickSelectEquips, onChangDropDown,
         setType);
DESCRIBE("zelq.ui.equip.EquipBagSelectController", EquipBagSelectController, EquipChooser, pref_cell, txt_page, pages, btnPrevious, btnNext,
         OnClickPage, OnClickEquipsSolve);
DESCRIBE("zelq.ui.equip.EquipMainSelectController", EquipMainSelectController, EquipBagSelectController);

std::vector<std::string> slotOptions() {
  std::vector<std::string> options{say("Bag/all")};
  for (const char* slot :
       {"Equipment/weapon", "Equipment/shield", "Equipment/necklace", "Equipment/boots", "Equipment/armour", "Equipment/ring"})
    options.push_back(say("Bag/show", say(slot)));
  return options;
}

// Exactly one of the two controls is shown. The drop-down is filled and set back to its first
// entry only when it is the one in use.
void EquipChooser::setType(bool showTabs) {
  isShowTabCtrl = showTabs;
  show(tabController, showTabs);
  show(dropDown, !showTabs);
  if (showTabs) return;
  dropDown->options = slotOptions();
  dropDown->value = 0;
  isInitSort = true;
}

void EquipChooser::OnClickSelectEquips(int part) {
  // A new filter can have fewer pages, so it starts at the first one.
  curPage = 0;
  // The part counts only with tabs; otherwise the drop-down does the filtering.
  curSelectType = isShowTabCtrl ? part : allSlots;
  UpdateCurStatus();
}

void EquipChooser::onChangDropDown(int value) {
  if (!isShowTabCtrl) {
    isInitSort = value == 0;
    if (value == 0) curSelectType = allSlots;
    else currSortType = value - 1;
  }
  curPage = 0;
  UpdateCurStatus();
}

void EquipChooser::SelectEquipShowHandle(int part) {
  isInitSort = false;
  if (!isShowTabCtrl) currSortType = part;
  // Keeps the entry within the options: with seven of them, 3 gives entry 4, while 9 gives 6
  // instead of 10. Without options it is 0.
  dropDown->value = std::max(0, std::min(currSortType + 1, int(dropDown->options.size()) - 1));
  UpdateCurStatus();
}

// --- spare pieces, in pages

void EquipBagSelectController::UpdateUI() {
  if (Data()->equipList)
    Data()->equipList->onClickEquipCell = {this, [this](const Ref<User_equip>& piece) {
                                             openComparison(EquipInfoData::slot, EquipInfoData::plain, piece, hero(), OnEquipNewWeapon);
                                           }};
  UpdateCurStatus();
  // Taking the order out makes it work once, so a later refresh doesn't turn the page again. It
  // has to follow UpdateCurStatus, because turnTo searches the list built there.
  if (const Ref<EquipSystemVo> order = std::exchange(Data()->orderVO, nullptr); order && order->uEquip) turnTo(*order->uEquip);
}

// Returns the spare pieces in order. For heroes other than the leader, leaves out weapons of other classes.
Listing EquipBagSelectController::SetListData() const {
  const Ref<User_pet> wearer = hero();
  const Pieces offered = ownedPieces([&](const User_equip& piece) {
    const Base_equip& row = *piece.BaseEquip();
    return piece.position == 0 && (row.type != weaponSlot || !wearer || wearer->IsRole() || row.career == wearer->curCareer());
  });
  return SortEquips(offered, curSelectType, {wearer, isShowTabCtrl ? -1 : currSortType, isInitSort});
}

void EquipBagSelectController::UpdateCurStatus() {
  listInfoBase = SetListData();
  SetCurPageEquips();
}

void EquipBagSelectController::SetCurPageEquips() {
  // Pieces may have gone since the last draw: on the third page of what are now two, the index
  // drops from 2 to 1. An empty list gives 0. This also catches steps past either end.
  curPage = std::clamp(curPage, 0, std::max(maxPage() - 1, 0));
  const auto first = listInfoBase.begin() + curPage * pageEquipNum;
  CellRecords page = recordsOf({first, first + std::min<ptrdiff_t>(pageEquipNum, listInfoBase.end() - first)}, hero());
  // Must see the page before it is padded, since an override reads the piece of every record.
  SetLIstInfo(page);
  page.resize(pageEquipNum);
  showCopies(pref_cell, page, [this](EquipBagSelectCell& cell, const Ref<EquipBagSelectCellVo>& record, int) {
    cell.OnClickEquip = {this, [this](Ref<EquipBagSelectCellVo> tapped) { OnClickBagEquipCell(tapped); }};
    // Places beyond the last piece are null and get a blank record, which clears what the cell
    // showed before.
    cell.Data(record ? record : make<EquipBagSelectCellVo>());
  });
  setText(txt_page, format("{0}/{1}", curPage + 1, maxPage()));
  show(pages, maxPage() > 1);
  allow(btnPrevious, curPage > 0);
  allow(btnNext, curPage + 1 < maxPage());
}

void EquipBagSelectController::OnClickPage(int direction) {
  curPage += direction;
  SetCurPageEquips();
}

// Opens the page that holds the piece and acts as if it had been tapped. With eight to a page,
// index 17 is on page index 2. A piece that isn't listed leads to the first page, without a tap.
void EquipBagSelectController::turnTo(const User_equip& piece) {
  const auto found = std::ranges::find_if(listInfoBase, [&](const EquipsDisplayInfo& entry) { return entry.ue->id == piece.id; });
  curPage = found == listInfoBase.end() ? 0 : int(found - listInfoBase.begin()) / pageEquipNum;
  SetCurPageEquips();
  if (found != listInfoBase.end()) OnClickBagEquipCell(make<EquipBagSelectCellVo>(found->ue, hero(), found->type));
}

// --- all pieces

Listing EquipMainSelectController::SetListData() const {
  Pieces owned = ownedPieces([this](const User_equip& piece) {
    return piece.position >= 0 && (curSelectType == allSlots || piece.BaseEquip()->type == curSelectType);
  });
  // Worn pieces come first, ordered by slot; spare ones follow in the usual order of SortUser.
  sortBy(owned, [](const Ref<User_equip>& a, const Ref<User_equip>& b) {
    if ((a->position > 0) != (b->position > 0)) return a->position > 0;
    return a->position > 0 ? a->BaseEquip()->type < b->BaseEquip()->type : SortUser(*a, *b);
  });
  Listing entries;
  for (const Ref<User_equip>& piece : owned) entries.push_back({.ue = piece});
  return entries;
}

void EquipMainSelectController::SetLIstInfo(const CellRecords& page) {
  // Picks the first piece of the page if nothing is selected yet or the selected piece is no
  // longer owned. An empty page clears the description and leaves the choice open for the next
  // call.
  if (!firstEnter || !gear()->GeUserEquipByID(selectEquip)) {
    firstEnter = !page.empty();
    if (firstEnter) selectEquip = page[0]->ue->id;
    OnUpdateInfo(firstEnter ? page[0]->ue : nullptr);
  }
  // Compared by id, so a selected piece on another page stays selected but has no mark here.
  for (const Ref<EquipBagSelectCellVo>& record : page) record->isSelect = record->ue->id == selectEquip;
}

void EquipMainSelectController::OnClickBagEquipCell(const Ref<EquipBagSelectCellVo>& vo) {
  EquipBagSelectController::OnClickBagEquipCell(vo);
  selectEquip = vo->ue->id;
  // Draws the page again to move the mark; the listing itself hasn't changed.
  SetCurPageEquips();
}

}  // namespace equipment
