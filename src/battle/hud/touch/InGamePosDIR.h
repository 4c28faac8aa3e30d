// The editor in which the player drags the stick, the skills and the rally bar to where his thumbs are.
#pragma once
#include "engine/interface/blocks.h"

// One block. How far it is from where it was laid out is its object's position.
class InGamePosDIR : public Ground {
 public:
  bool isLeft = true;  // it keeps to that half of the screen
  void PointerDown(Vec2 pointer);
  void MoveObject(Vec2 pointer);
  Vec2 shift() const { return object().local.position.xy(); }
  void moveTo(Vec2 to) { object().local.position = to; }

  bool solid() const override { return true; }
  bool takes(Touch::Kind kind) const override { return kind < Touch::wheel && kind != Touch::click; }  // it follows at once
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
