#include "data/GiftPort.h"

DESCRIBE("User_gift", User_gift, void, id, uid, iid, num);
DESCRIBE("GiftPort", GiftPort, void, Load);

void GiftPort::Load(const Json& gifts) {
  for (const Ref<Object>& gift : queue.merge(gifts).changed) onValueChanged(cast<User_gift>(gift));
}
