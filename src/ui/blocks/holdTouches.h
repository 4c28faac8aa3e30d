#pragma once
#include "engine/scene/scene.h"
#include "net/refusal.h"

// held true: blocks all touches while this object shows a result, such as a turning wheel. false: ends that, and the top bar shows the
// money that was won.
void holdTouches(const Component& by, bool held);

// The amounts in the top bar don't change until holdTouches(by, false), or until this object is hidden.
void holdMoney(const Component& by);

// Put this before a request whose result is shown step by step. The amounts in the top bar don't change until the result was shown, the
// request was refused or the page has closed.
//   const HeldMoney untilShown(this);
//   api(this, "Plan.getWheelPrize", …);
class HeldMoney {
 public:
  explicit HeldMoney(Component* by);

 private:
  const OrElse refused;
};
