/*
 * Creates one stand per cell and fits it to the box of its parent. put() resets the model's own
 * pose, while onLate() scales and shifts the stand around it each frame, so changes of the box are
 * followed.
 */
#include "stage/persons/ModelStand.h"

#include "engine/interface/arrangements.h"
#include "engine/world/skeleton.h"
#include "framework/Extensions.h"

DESCRIBE("ModelStand", ModelStand, void, facing);

static constexpr float largestMan = 330;  // units of the screen; in larger figures, pixels would show

Ref<SceneObject> ModelStand::below(SceneObject& cell) {
  if (const Ref<SceneObject> known = cell.child("stand")) return known;
  const Ref<SceneObject> stand = create("stand", &cell);
  stand->add<ModelStand>();
  return stand;
}

void ModelStand::put(SceneObject& model, Vec3 scale, float yaw, int layer) {
  model.local = {{}, Quat::euler({0, yaw, 0}), scale};
  SetLayerRecursively(&model, layer);
  // Fits the model at once instead of at the next onLate.
  if (const Ref<ModelStand> stand = model.getAbove<ModelStand>()) stand->onLate();
}

void ModelStand::onLate() {
  const Box* box = object().parent() ? object().parent()->box : nullptr;
  const Ref<Skeleton> figure = object().getBelow<Skeleton>(false);
  const float own = figure ? std::abs(figure->object().local.scale.y) : 0;
  if (!box || own == 0 || box->at.h <= 0) return;
  const auto* place = dynamic_cast<const FigurePlace*>(box);
  const float ground = place ? place->foot().y : box->at.bottom();
  const Vec2 room = figure->room();
  // A box 300 wide and 400 high, with its bottom as ground and a room of 1 by 2, gives min(200,
  // 300, 330) = 200. Dividing by the figure's own scale cancels personSize.
  const float unit = std::min({(ground - box->at.y) / room.y, box->at.w / room.x, largestMan}) / own;
  object().local = {{0, box->at.middle().y - ground, 0}, {}, {unit * facing, unit, unit}};
}
