/*
 * Finds the scene object a guide should point at, searching afresh on each call and giving null
 * while nothing fitting is in sight. targetAt turns a path into an object by way of the
 * guide_target rows. cellIn takes the list found that way and picks a cell from it, and heroCard
 * uses cellIn to pick a card by the hero's id.
 */
#include "features/guides/targets.h"

#include "data/heroes/PetPort.h"
#include "engine/interface/list.h"
#include "shell/MainBtnAnimCtrl.h"
#include "ui/views/UIViewController.h"
#include "ui/views/places.h"

namespace guides {

DESCRIBE("guide_target", Guide_target, void, id, path, field);

Ref<SceneObject> targetAt(const std::string& path) {
  // A path without a row is searched for as a place itself.
  const Ref<Guide_target> row = Guide_target::table.first([&](const Guide_target& each) { return each.path == path; });
  const Ref<MainBtnAnimCtrl> side = MainBtnAnimCtrl::instance;
  const bool isFolded = side && side->mainBtn && side->btnMiddle && !side->btnMiddle->activeSelf();
  Ref<SceneObject> arrow;  // the button that unfolds the menu with the target
  // With "a|b", b is tried if a isn't in sight.
  for (const std::string& field : split(row ? row->field : path, '|')) {
    const Ref<SceneObject> found = findPlace(field).object;
    if (found && found->active() && found->box && found->box->reallyShown()) return found;
    // The target itself is switched on, so the folded menu is what hides it. The search still goes
    // on, because a later field in plain sight wins over the menu's button.
    if (isFolded && found && found->activeSelf() && found->below(*side->btnMiddle)) arrow = &side->mainBtn->object();
  }
  return arrow && arrow->active() && arrow->box->reallyShown() ? arrow : nullptr;
}

Ref<SceneObject> cellIn(const std::string& list, const std::function<bool(const SceneObject&)>& wanted) {
  const Ref<SceneObject> place = targetAt(list);
  const Ref<ListView> cells = place ? place->getBelow<ListView>(false) : nullptr;
  if (!cells) return nullptr;
  for (const Ref<SceneObject>& cell : cells->shownCells()) {
    if (wanted && !wanted(*cell)) continue;
    // A cell whose middle already lies within the list isn't scrolled.
    if (!cells->at.has(cell->box->at.middle())) cells->showItem(cells->itemOf(*cell));
    return cell;
  }
  return nullptr;
}

Ref<SceneObject> heroCard(int pid) {
  return cellIn("HeroPet/cont/VerticalTableView/Content", [pid](const SceneObject& cell) {
    const auto card = cell.get<UIDataController<HeroPetCardSort>>();
    return card && card->Data().basePet && card->Data().basePet->id == pid;
  });
}

}  // namespace guides
