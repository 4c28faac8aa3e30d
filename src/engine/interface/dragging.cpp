/*
 * Carries a box to a drop target. draggable() lays a handle over the box; its touched() creates a
 * canvas at the start of a drag that paints the box a second time, shifted by the finger's way,
 * while the original stays in place, faded. Each further event looks for the target anew, and the
 * end of the drag reports it to the callback.
 */
#include "engine/interface/dragging.h"

#include "engine/interface/screen.h"

// Draws the dragged box at the finger, on top of everything, and a frame around the target there.
class Likeness : public Canvas {
 public:
  Ref<Box> of, target;
  Vec2 moved;
  void paint(Painter& to) override {
    if (target) paintKit(to, "sel", seenAt(*target));
    if (!of) return;
    const Painter::State before = to.now;
    to.now.move = to.now.move + moved;
    // paint() rather than paintAll(), so the faded alpha of the original doesn't apply to the
    // image.
    of->paint(to);
    to.now = before;
  }
};

DESCRIBE("DropTarget", DropTarget, void, group);
DESCRIBE("DragHandle", DragHandle, Box, group);

// Leaves the drag to a list around it that can scroll in this direction: in a long vertical list,
// only sideways drags carry the box.
bool DragHandle::dragsAlong(Vec2 by) const {
  const Ref<Scroll> around = object().getAbove<Scroll>();
  return !around || around->furthest() <= .5f || !around->dragsAlong(by);
}

Ref<Box> DragHandle::targetAt(Vec2 point) const {
  const Ref<Canvas> canvas = object().getAbove<Canvas>();
  Ref<Box> found;
  for (const Ref<DropTarget>& target : canvas->object().allBelow<DropTarget>(false)) {
    Box* const box = target->object().box;
    if (!box || box == parentBox() || target->group != group || !box->reallyShown() || !seenAt(*box).has(point)) continue;
    const Ref<Scroll> around = target->object().getAbove<Scroll>();
    // A target scrolled out of its list's visible part doesn't count.
    if (!around || !around->clips() || around->at.has(point)) found = box;  // of nested targets, the innermost comes last
  }
  return found;
}

// Also runs when the handle is disabled in mid-drag, so the box doesn't stay faded. The alpha
// becomes 1, whatever it was before.
void DragHandle::putDown() {
  if (!likeness) return;
  if (likeness->of) likeness->of->alpha = 1;
  destroy(Ref<SceneObject>(&likeness->object()));
}

void DragHandle::touched(const Touch& touch) {
  if (touch.kind == Touch::dragStart) {
    likeness = create("carried")->add<Likeness>();
    likeness->order = 1000;
    likeness->of = parentBox();
    likeness->of->alpha = .35f;
  }
  if (!likeness) return;
  const Ref<Box> target = likeness->target = targetAt(touch.at);
  likeness->moved = touch.at - touch.start;
  if (touch.kind != Touch::dragEnd) return;
  // Tidies up before the call, which may change the boxes.
  putDown();
  const Dropped then = dropped;  // the call may replace `dropped`
  then(object().parent(), target ? &target->object() : nullptr);
}

void dropTarget(const Ref<Component>& on, std::string group) {
  if (on) on->object().getOrAdd<DropTarget>()->group = std::move(group);
}

void draggable(const Ref<Component>& on, Dropped dropped, std::string group) {
  if (!on) return;
  const Ref<SceneObject> there = on->object().child("handle");
  const Ref<DragHandle> handle = there ? there->get<DragHandle>() : hang(put<DragHandle>(*on, "handle"), hangFull());
  // Without a callback, hit() passes over the handle. It stays, and a later call finds it by name
  // and uses it again.
  handle->blocksTouches = bool(dropped);
  handle->dropped = std::move(dropped);
  handle->group = std::move(group);
}
