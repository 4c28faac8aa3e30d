// The chests of the treasure gulf, for which all who are there race, and what the player has got out of them.
#pragma once
#include "data/activities/chests.h"
#include "framework/port.h"

namespace town {

class Port_Chest : public Port {
 public:
  List<User_chest_common> queueNotSort;  // as they first came
  Ref<User_chest> userChest = make<User_chest>();
  int chestET = 0, buyChestET = 0;  // server time at which new ones are washed up; at which a bought rain ends
  Event<Ref<User_chest_common>> onValueChanged;
  Event<> onValueChangedUserChest;
  Event<const std::string&> onRain;  // somebody has bought one for all

  int left() const { return mostInADay - userChest->num; }  // that he may open today

  void LoadUserChestCommon(const std::vector<std::string>& fields);
  void LoadUserChest(const Json& json);
  void LoadRain(const std::vector<std::string>& fields);  // when it ends, and whose it is if it has just begun
  void ClearData() { queueNotSort = {}; }
  void open(const Ref<User_chest_common>& chest);  // takes it for the player, if nobody was quicker
 private:
  static constexpr int mostInADay = 50;
};

}  // namespace town
