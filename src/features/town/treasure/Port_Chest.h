// The chests of the treasure gulf, for which all players there compete, and the player's own record.
#pragma once
#include "data/activities/chests.h"
#include "framework/port.h"

namespace town {

class Port_Chest : public Port {
 public:
  List<User_chest_common> queueNotSort;  // in order of arrival
  Ref<User_chest> userChest = make<User_chest>();
  int chestET = 0, buyChestET = 0;  // server times: when new chests come; when a bought rain of chests ends
  Event<Ref<User_chest_common>> onValueChanged;
  Event<> onValueChangedUserChest;
  Event<const std::string&> onRain;  // a player has bought a rain for all

  int left() const { return mostInADay - userChest->num; }  // chests that the player may still open today

  void LoadUserChestCommon(const std::vector<std::string>& fields);
  void LoadUserChest(const Json& json);
  void LoadRain(const std::vector<std::string>& fields);  // the end of the rain and, if it has just begun, the buyer
  void ClearData() { queueNotSort = {}; }
  void open(const Ref<User_chest_common>& chest);  // opens it, or fights its guards, if nobody was quicker
 private:
  static constexpr int mostInADay = 50;
};

}  // namespace town
