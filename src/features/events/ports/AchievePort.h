// The player's achievements.
#pragma once
#include "data/player/honours.h"
#include "framework/port.h"

namespace activities {

class AchievePort : public Port {
 public:
  Event<Ref<User_achieve>> onValueChanged;  // raised when a record changes, but not for a new one
  Event<bool> onValueChangedMsg;            // isAchieveComplete has changed
  bool isAchieveComplete = false;           // an achievement was completed since login, and a prize can be collected

  void Load(const Json& records);
  Ref<User_achieve> GetUserAchieve(int id) const { return queue.find(id); }
  Ref<User_achieve> GetUserAchieveIndex(int index) const {
    return index >= 0 && size_t(index) < queue.size() ? queue[size_t(index)] : nullptr;
  }
  const List<User_achieve>& GetUserAll() const { return queue; }

 private:
  void AddUserAchieve(const Json& record);
  Records<User_achieve, &User_achieve::id> queue;
};

}  // namespace activities
