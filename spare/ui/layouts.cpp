/*
 * Stretches a bar to show a share, lines up children along one axis, and turns a thing's position
 * into coordinates around the middle of the screen. The bar works in stages: onCreate measures the
 * full length and pins one edge, onStart applies the stored share, and later changes apply at
 * once. The line of children is measured by want and laid out by place, which must skip the same
 * children and add the same gaps for the two to agree.
 */
#include "spare/ui/layouts.h"

#include "engine/interface/screen.h"
#include "engine/world/camera.h"

DESCRIBE("UISliderController", UISliderController, void, isHorizontal, isDownToUp, (fillAmount, overload<void(float)>));
DESCRIBE("GridLayerRect", GridLayerRect, Box, m_StartAxis, m_EmptyNum, m_activityChild);

void UISliderController::onCreate() {
  if (!object().box) return;
  Wish& wish = object().box->wish;
  fullLength = isHorizontal ? wish.w : wish.h;
  float& pivot = isHorizontal ? wish.hang.pivot.x : wish.hang.pivot.y;
  // 1 pins the bottom edge of an upright bar that fills upwards; otherwise the left or top edge
  // stays put.
  const float fixedEdge = !isHorizontal && isDownToUp ? 1 : 0;
  (isHorizontal ? wish.hang.left : wish.hang.top) += (fixedEdge - pivot) * fullLength;
  pivot = fixedEdge;
}

void UISliderController::onStart() {
  isFristStart = false;
  setFillAmount();
}

void UISliderController::fillAmount(float share) {
  _fillAmount = share;
  // Before onStart the share is just stored. A resize before onCreate would make the shortened bar
  // pass for the full length.
  if (!isFristStart) setFillAmount();
}

void UISliderController::setFillAmount() {
  constexpr float nothing = .001f;  // a length of 0 would be that of its content
  if (Box* bar = object().box) (isHorizontal ? bar->wish.w : bar->wish.h) = std::max(nothing, fullLength * _fillAmount);
}

Vec2 GridLayerRect::want(float width) {
  Vec2 all;
  eachChild([&](Box& child) {
    if (!counts(child)) return;
    const Vec2 size = child.size(width);
    // The last child adds its gap too: three children 30 high with a gap of 10 want 120.
    if (m_StartAxis) all = {std::max(all.x, size.x), all.y + size.y + float(m_EmptyNum)};
    else all = {all.x + size.x + float(m_EmptyNum), std::max(all.y, size.y)};
  });
  return all;
}

void GridLayerRect::place(Rect rect) {
  at = rect;
  float offset = 0;
  eachChild([&](Box& child) {
    if (!counts(child)) return;
    const Vec2 size = child.size(rect.w);
    if (m_StartAxis) child.place({rect.middle().x - size.x / 2, rect.y + offset, size.x, size.y});
    else child.place({rect.x + offset, rect.middle().y - size.y / 2, size.x, size.y});
    // Advances exactly as want counts, trailing gap included.
    offset += (m_StartAxis ? size.y : size.x) + float(m_EmptyNum);
  });
}

static Vec2 pointOnScreen(const SceneObject& thing) {
  // A box needs no camera. Anything else takes the first camera that sees it, and with none the
  // middle of the screen, which ends up as {0, 0}.
  if (thing.box) return seenAt(*thing.box).middle();
  for (const Ref<Camera>& camera : Camera::all())
    if (camera->sees(thing)) return camera->toScreen(thing.position());
  return display->painter.screen * .5f;
}

Vec2 TransformToCanvasLocalPosition(const SceneObject& current) {
  const Vec2 point = pointOnScreen(current), middle = display->painter.screen * .5f;
  // On a screen of 1280 by 720, the point {740, 260} becomes {100, 100}: the subtraction for y is
  // reversed because screen y grows downwards.
  return {point.x - middle.x, middle.y - point.y};
}
