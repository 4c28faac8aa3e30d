// Drag and drop: the player drags a box to a target.
//   dropTarget(slot);   draggable(card, {this, [this](Ref<SceneObject> carried, Ref<SceneObject> target) { … }});
#pragma once
#include "engine/interface/blocks.h"

using Dropped = Callback<Ref<SceneObject>, Ref<SceneObject>>;  // the dragged object and its target; null: dropped on no target

// Makes the box on the same object a target for dragged boxes of this group.
class DropTarget : public Component {
 public:
  std::string group;
};

// Covers a box, so that the player can drag it: its image follows the finger. Taps reach the box, and drags can scroll a list around it.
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
void draggable(const Ref<Component>& on, Dropped dropped, std::string group = {});  // an empty callback: the box can't be dragged any more
