#pragma once
#include "engine/scene/scene.h"
#include "net/refusal.h"

// Nothing can be touched while it plays out a result, or until it is put away. With its end the purses tell what was won.
void holdTouches(const Component& by, bool held);

// No purse changes until it is put away.
void holdMoney(const Component& by);

// Stands while a result that is played out is asked for. Until then, a refusal, or the page's end no purse changes.
//   const HeldMoney untilShown(this);
//   api(this, "Plan.getWheelPrize", …);
class HeldMoney {
 public:
  explicit HeldMoney(Component* by);

 private:
  const OrElse refused;
};
