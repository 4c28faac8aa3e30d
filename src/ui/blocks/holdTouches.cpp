#include "ui/blocks/holdTouches.h"

#include "ui/tips/TipPort.h"

namespace {
class HeldTouches : public Component {
 public:
  void set(bool to) {
    to = to && object().active();
    if (std::exchange(held, to) != to) to ? TipPort::ViewBlock() : TipPort::ViewUnblock();
  }
  void onDisable() override { set(false); }

 private:
  bool held = false;
};
}  // namespace
DESCRIBE("HeldTouches", HeldTouches, void);

void holdTouches(const Component& by, bool held) { by.object().getOrAdd<HeldTouches>()->set(held); }
