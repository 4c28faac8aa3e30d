// The editor in which the player moves the stick, the skill buttons and the rally bar.
#pragma once
#include "engine/interface/blocks.h"

// The handle of one block. Its object's position is how far the block is from its usual place.
class InGamePosDIR : public Ground {
 public:
  bool isLeft = true;  // the handle stays on the left half of the screen; false: on the right half
  void PointerDown(Vec2 pointer);
  void MoveObject(Vec2 pointer);
  Vec2 shift() const { return object().local.position.xy(); }
  void moveTo(Vec2 to) { object().local.position = to; }

  bool solid() const override { return true; }
  bool takes(Touch::Kind kind) const override { return kind < Touch::wheel && kind != Touch::click; }  // follows the finger
  void touched(const Touch& touch) override;

 private:
  Vec2 offsetPos;
};

class InGamePosDIRManage : public Box {
 public:
  Ref<InGamePosDIR> objDir, objSkill, objHelp;
  void ClickReset();
  void ClickClose();
  bool solid() const override { return true; }
  void onCreate() override;

 private:
  void store();
  void leave();
};
