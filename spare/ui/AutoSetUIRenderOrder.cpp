/*
 * Passes a drawing order down the tree: each component finds its source above, adds its increment
 * and writes the sum to the renderers below. Under a canvas of order 5, an increment of 2 gives 7,
 * and a nested one of 1 gives 8.
 */
#include "spare/ui/AutoSetUIRenderOrder.h"

#include "engine/interface/box.h"
#include "engine/world/camera.h"

DESCRIBE("AutoSetUIRenderOrder", AutoSetUIRenderOrder, void, overrideSorting, sortingOrder, incrementSortingOrder);

void AutoSetUIRenderOrder::UpdateRootParent() {
  parentCanvas = nullptr;
  parentAutoSetOrder = nullptr;
  // Disabled ones are passed over; on one object this component comes before a canvas.
  for (Ref<SceneObject> above = object().parent(); above && !parentCanvas && !parentAutoSetOrder; above = above->parent()) {
    if (const auto other = above->get<AutoSetUIRenderOrder>(); other && other->enabled()) parentAutoSetOrder = other;
    else if (const auto canvas = above->get<Canvas>(); canvas && canvas->enabled()) parentCanvas = canvas;
  }
}

void AutoSetUIRenderOrder::UpdateSetting() {
  if (std::exchange(parentChange, false)) UpdateRootParent();
  if (overrideSorting) return;
  // The one above settles first, so the result doesn't depend on which updates first.
  if (parentAutoSetOrder) parentAutoSetOrder->UpdateSetting();
  sortingOrder = parentAutoSetOrder ? parentAutoSetOrder->SortingOrder() : parentCanvas ? parentCanvas->order : 0;
}

void AutoSetUIRenderOrder::onUpdate() {
  UpdateSetting();
  if (const Ref<Canvas> own = object().get<Canvas>()) own->order = SortingOrder();
  // The exchange stands first so that the flag is cleared in any case.
  if (!std::exchange(childChange, false) && realSortingOrder == SortingOrder()) return;
  realSortingOrder = SortingOrder();
  applyTo(object());
}

void AutoSetUIRenderOrder::applyTo(const SceneObject& part) const {
  if (const Ref<Visible> renderer = part.get<Visible>()) renderer->order = realSortingOrder;
  // A child with its own component sets its branch itself.
  for (const SceneObject* child : part.children())
    if (!child->get<AutoSetUIRenderOrder>()) applyTo(*child);
}
