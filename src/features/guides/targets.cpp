#include "features/guides/targets.h"

#include "data/heroes/PetPort.h"
#include "engine/interface/list.h"
#include "ui/views/UIViewController.h"
#include "ui/views/places.h"

namespace guides {

DESCRIBE("guide_target", Guide_target, void, id, path, field);

Ref<SceneObject> targetAt(const std::string& path) {
  const Ref<Guide_target> row = Guide_target::table.first([&](const Guide_target& each) { return each.path == path; });
  for (const std::string& field : split(row ? row->field : path, '|')) {
    const Ref<SceneObject> found = findPlace(field).object;
    if (found && found->active() && found->box && found->box->reallyShown()) return found;
  }
  return nullptr;
}

Ref<SceneObject> cellIn(const std::string& list, const std::function<bool(const SceneObject&)>& wanted) {
  const Ref<SceneObject> place = targetAt(list);
  const Ref<ListView> cells = place ? place->getBelow<ListView>(false) : nullptr;
  if (!cells) return nullptr;
  for (const Ref<SceneObject>& cell : cells->shownCells()) {
    if (wanted && !wanted(*cell)) continue;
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
