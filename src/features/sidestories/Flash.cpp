/*
 * Plays a burst on the pressed component and runs the action 0.3 seconds later, with touches
 * blocked in between.
 */
#include "features/sidestories/Flash.h"

#include "engine/interface/sparks.h"
#include "ui/tips/TipPort.h"

namespace {
class SwordsmanAnimEvent : public Component {
 public:
  void begin(Callback<> act) {
    constexpr double lasts = .3;
    // A second call while lit is dropped together with its action, so each block gets exactly one
    // unblock.
    if (std::exchange(isLit, true)) return;
    TipPort::ViewBlock();
    after(lasts, [this, act] {
      if (putOut()) act();
    });
  }
  // Lifts the block if the object is disabled early; putOut then returns false later, so the
  // action doesn't run.
  void onDisable() override { putOut(); }

 private:
  bool putOut() {
    if (isLit) TipPort::ViewUnblock();
    return std::exchange(isLit, false);
  }
  bool isLit = false;
};
}  // namespace

DESCRIBE("zelq.ui.swordman.SwordsmanAnimEvent", SwordsmanAnimEvent, void);

void sidestories::flashThen(const Ref<Component>& pressed, Callback<> then) {
  burst(pressed);
  pressed->object().getOrAdd<SwordsmanAnimEvent>()->begin(std::move(then));
}
