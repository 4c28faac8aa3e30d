#pragma once
#include "engine/scene/scene.h"
#include "net/refusal.h"

// held: blocks all touches while this object plays out a result. false: ends that, and the top bar shows the money that was won.
void holdTouches(const Component& by, bool held);

// The amounts in the top bar don't change until holdTouches(by, false), or until this object is hidden.
void holdMoney(const Component& by);

// Put this before a request whose result is played out. The amounts in the top bar then don't change before that has ended, the request is
// refused, or the page closes.
//   const HeldMoney untilShown(this);
//   api(this, "Plan.getWheelPrize", …);
class HeldMoney {
 public:
  explicit HeldMoney(Component* by);

 private:
  const OrElse refused;
};
