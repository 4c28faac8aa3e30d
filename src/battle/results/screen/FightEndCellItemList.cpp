/*
 * Fills a row of award cells from one string and tags the awards that came from a first kill or as
 * an extra. SetData_First has to be called first, because it stores the tag lists and the count of
 * the fight's awards before it draws through setData. A later setData fills the row again with the
 * same tags. MoveY animates the cells of the latest setData.
 */
#include "battle/results/screen/FightEndCellItemList.h"

#include "data/columns.h"
#include "data/heroes/PetPort.h"
#include "data/items/User_dress.h"
#include "engine/interface/sparks.h"
#include "engine/motion/tween.h"
#include "services/Language.h"
#include "ui/cells/CellItemListTD.h"
#include "ui/lists/showList.h"

DESCRIBE("FightEndCell", FightEndCell, void, prefa, txtNum, txtTip, bgTip, newBg);
DESCRIBE("zelq.ui.common.FightEndCellItemList", FightEndCellItemList, void, cellParent, isSortQuality);

void FightEndCell::Show(const std::string& award, const std::string& tag, bool isAdded) {
  entry = award;
  const auto data = make<CommonCellData>(Any(award));
  // txtNum shows the number in short form, so the cell must not draw its own as well.
  data->hideNum = true;
  prefa->Data(data);
  setText(txtNum, shortNumber(data->num));
  setText(txtTip, tag);
  show(bgTip, !tag.empty());
  show(newBg, isAdded);
  sparkle(prefa, isAdded);
}

void FightEndCellItemList::SetData_First(const std::string& awards, const std::string& firstKill, const std::string& extra) {
  awardLength_first = int(split(awards).size());
  if (!firstKill.empty()) firstKillAwards = split(firstKill);
  if (!extra.empty()) extraAwards = split(extra);
  setData(awards);
}

// Removes one matching entry, so that each entry tags only one cell: the same award may also have come for another reason.
static bool takeFrom(std::vector<std::string>& awards, const std::string& entry) {
  const auto found = std::ranges::find(awards, entry);
  if (found == awards.end()) return false;
  awards.erase(found);
  return true;
}

void FightEndCellItemList::setData(const std::string& awards) {
  std::vector<std::string> entries;
  for (const std::string& entry : split(awards)) std::ranges::copy(entriesShownFor(entry), std::back_inserter(entries));
  // The highest quality comes first, and entries of equal quality keep their order.
  if (isSortQuality)
    std::ranges::stable_sort(entries, std::ranges::greater(), [](const std::string& entry) { return CommonCellData(Any(entry)).quality; });
  const float side = entries.size() <= 6 ? 96 : entries.size() == 8 ? 70 : 80;  // eight cells fit; with more, the next is partly visible
  // takeFrom erases what it finds, so it gets copies, and the members stay whole for the next
  // setData. The first kill is asked before the extra: if an award comes twice and stands once in
  // each list, its first cell gets Result/first and its second Result/extra.
  std::vector<std::string> first = firstKillAwards, extra = extraAwards;
  _list = showCopies(cellParent, entries, [&](FightEndCell& cell, const std::string& entry, int index) {
    cell.prefa->object().get<Cell>()->side = side;
    cell.Show(entry,
              takeFrom(first, entry)   ? say("Result/first")
              : takeFrom(extra, entry) ? say("Result/extra")
                                       : "",
              index >= awardLength_first);
  });
}

void FightEndCellItemList::MoveY(int num, Callback<> then) {
  constexpr float down = 60;
  // Each cell starts 0.05 s after the one before, so the tween made last also ends last: with
  // three cells, at 0.1 + 0.3 = 0.4 s.
  Ref<Tween> last;
  for (int i = 0; i < std::min(num, int(_list.size())); ++i) {
    SceneObject& cell = _list[size_t(i)]->object();
    last = move(&cell, cell.local.position - Vec3{0, down, 0}, 0.3, {.ease = EaseType::easeOutExpo, .delay = i * 0.05});
    tween(Ref<Component>(cell.box), "alpha", 0, 0.3, {.delay = i * 0.05});
  }
  // With num 0 or an empty list there is no tween to wait for, so then runs at once.
  if (last) last->onComplete.add(then);
  else then();
}
