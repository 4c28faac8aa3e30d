// The player's farm, the farm of the friend visited last, and visitors to the player's farm.
#pragma once
#include "data/manor/farm.h"
#include "framework/port.h"

class User_pet;

class FarmPort : public Port {
 public:
  Ref<User_wish> wishData;    // null until the server has sent one
  Event<int> onValueChanged;  // raised after each plot that was read, with the number of plots
  Event<Ref<User_wish>> onValueChangedWish;

  void Load(const Json& json);
  void LoadFriendFarm(const Json& json);  // a list replaces the whole farm
  void LoadWish(const Json& json);
  void LoadFriend(const Json& json);
  void LoadSocialVisit(const Json& json);
  void DelUserFarmFriends(const std::string& fid) { friendqueue.remove(as<int>(Json(fid))); }

  int GetUserFarmNum() const { return int(queue.size()); }

  // --- not used by the game yet
  List<User_farm> GetAllUserFarm() const { return queue; }
  Ref<User_farm> GetUserFarm(int id) const { return queue.find(id); }
  Ref<User_farm> GetUserFarmLandId(int landId) const { return GetUserFarmLandId(landId, queue); }
  static Ref<User_farm> GetUserFarmLandId(int landId, const List<User_farm>& plots);
  List<User_farm> GetFriendFarms() const { return friendFarmqueue; }
  Ref<User_farm> GetFriendFarm(int id) const { return friendFarmqueue.find(id); }
  List<Friend> GetAllUserFarmFriends() const { return friendqueue; }
  List<User_social_visit> GetAllUserSocialVisit() const { return socialvisitqueue; }
  List<User_social_visit> GetAllSocialVisit() const { return socialvisitqueue; }
  int isCanPlant() const;  // 0: a plot is ripe; 1: none is ripe, but one is empty; -1: neither
  bool isCanGaher() const { return isCanPlant() == 0; }

 private:
  Records<User_farm, &User_farm::id> queue, friendFarmqueue;
  Records<Friend, &Friend::uid> friendqueue;
  Records<User_social_visit, &User_social_visit::uid> socialvisitqueue;
};
