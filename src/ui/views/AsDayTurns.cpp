/*
 * After a new day begins, checks once a second until its page is on top, no Tip_Block is on and
 * the socket isn't waiting, and then calls then().
 */
#include "ui/views/AsDayTurns.h"

#include "net/SocketController.h"
#include "services/newDay.h"
#include "ui/screens.h"
#include "ui/tips/small.h"
#include "ui/views/UIController.h"
#include "ui/views/asking.h"

DESCRIBE("AsDayTurns", AsDayTurns, void);

void AsDayTurns::onCreate() {
  onNewDay.add(this, [this] { after(1, &AsDayTurns::look, Clock::real); });
}

void AsDayTurns::look() {
  if (!object().active()) return;  // it asks as it opens
  const Ref<UIView> page = object().getAbove<UIView>();
  if (topView() != page || Tip_Block::isOn() || SocketServer::isWaiting()) return void(after(1, &AsDayTurns::look, Clock::real));
  // Lives until then() has returned.
  const PageAsks own(page);
  then();
}
