/*
 * Lets an object block touches and hold back the purse amounts while it plays something out.
 * PlaysOut remembers both states per object, and releases them when the object is disabled, so
 * neither hold outlasts it.
 */
#include "ui/blocks/holdTouches.h"

#include "engine/core/log.h"
#include "ui/tips/TipPort.h"
#include "ui/top/MainTop.h"

namespace {
class PlaysOut : public Component {
 public:
  void setTouches(bool to) {
    to = to && object().active();
    if (to && !money && !wasClosed) logError(object().name + " plays out what the purses have told already");
    // Acts only on a change, so each ViewBlock is matched by one ViewUnblock however often this is
    // called.
    if (std::exchange(touches, to) != to) to ? TipPort::ViewBlock() : TipPort::ViewUnblock();
  }
  void setMoney(bool to) {
    to = to && object().active();
    if (std::exchange(money, to) != to) MainTop::SetDelayMoney(to);
    wasClosed = false;
  }
  void onDisable() override {
    const bool waited = money;
    setTouches(false);
    setMoney(false);
    // Comes last, since setMoney clears it.
    wasClosed = waited;
  }

 private:
  bool touches = false, money = false;
  bool wasClosed = false;  // this object was hidden while the amounts were held
};
}  // namespace
DESCRIBE("PlaysOut", PlaysOut, void);

void holdTouches(const Component& by, bool held) {
  const Ref<PlaysOut> result = by.object().getOrAdd<PlaysOut>();
  result->setTouches(held);
  if (!held) result->setMoney(false);
}

void holdMoney(const Component& by) { by.object().getOrAdd<PlaysOut>()->setMoney(true); }

// If the request is refused, both holds end.
HeldMoney::HeldMoney(Component* by) : refused(by, [by] { holdTouches(*by, false); }) { holdMoney(*by); }
