// Things that are carried from one place to another by a finger.
//   dropTarget(slot);   draggable(card, {this, [this](Ref<SceneObject> carried, Ref<SceneObject> target) { … }});
#pragma once
#include "engine/interface/blocks.h"

using Dropped = Callback<Ref<SceneObject>, Ref<SceneObject>>;  // what was carried, and where it was let go; null: over no target

// Beside a box. Only things of its group are dropped on it.
class DropTarget : public Component {
 public:
  std::string group;
};

// Covers its box, whose likeness follows the finger. Taps, and drags along a list that it stands in, go through to those.
class DragHandle : public Box {
 public:
  std::string group;
  Dropped dropped;

  bool solid() const override { return true; }
  bool takes(Touch::Kind kind) const override { return dropped && kind >= Touch::dragStart && kind <= Touch::dragEnd; }
  bool dragsAlong(Vec2 by) const override;
  void touched(const Touch& touch) override;
  void onDisable() override { putDown(); }

 protected:
  virtual Ref<Box> targetAt(Vec2 point) const;

 private:
  void putDown();
  Ref<class Likeness> likeness;
};

void dropTarget(const Ref<Component>& on, std::string group = {});
void draggable(const Ref<Component>& on, Dropped dropped, std::string group = {});  // without a callback: no more
