// The player's gifts, one record for each gift item.
#pragma once
#include "engine/core/records.h"
#include "framework/port.h"

struct User_gift : Object {
  int id = 0, uid = 0, iid = 0, num = 0;
};

class GiftPort : public Port {
 public:
  void Load(const Json& gifts);  // reply key "user_gift"
  Ref<User_gift> GetUserAchieve(int id) const { return queue.find(id); }
  const List<User_gift>& GetUserAchieves() const { return queue; }
  Event<Ref<User_gift>> onValueChanged;  // a record has changed; not raised for new records

 private:
  Records<User_gift, &User_gift::iid> queue;
};
