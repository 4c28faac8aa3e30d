/*
 * Merges the server's gift records into the player's list and raises onValueChanged for each
 * record that the merge reports as changed.
 */
#include "data/GiftPort.h"

#include "framework/PortLine.h"

DESCRIBE("User_gift", User_gift, void, id, uid, iid, num);
DESCRIBE("GiftPort", GiftPort, void, Load);
PORT(GiftPort, {102, "user_gift", "Load"});

void GiftPort::Load(const Json& gifts) {
  for (const Ref<Object>& gift : queue.merge(gifts).changed) onValueChanged(cast<User_gift>(gift));
}
