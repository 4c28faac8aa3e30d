// Buffs that hang on a move, or on what the target bears.
#pragma once
#include "battle/buffs/BaseBuff.h"

// While its owner plays a certain move, he has another buff.
class Buff_ExistsMove : public BaseBuff {
 public:
  Buff_ExistsMove() { updateType = updateType | UpdateType::MoveUpdate; }
  bool OnMoveUpdate(const Ref<Character>& character, const Ref<MoveInfo>& move) override;

 protected:
  virtual void DoOnMoveUpdate(BuffController& holder, const MoveInfo& move);
  std::vector<Ref<BaseBuff>> addBuffs;
};

// Acts before a hit on somebody who has one of certain buffs.
class Buff_ExistsBuff_BeforeHit : public BaseBuff {
 public:
  Buff_ExistsBuff_BeforeHit() { updateType = UpdateType::BeforeHitUpdate; }
  Callback<const Unit&, const Unit&> beforeHitAction;
  bool BeforeHitUpdate(const Unit& hit, const Unit& hurt, const Hit& hitInfo) override;
};
