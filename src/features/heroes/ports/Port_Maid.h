// The player's maids, their travels, and their bonuses for the heroes.
#pragma once
#include <array>

#include "data/collections/maids.h"
#include "data/memo.h"
#include "framework/port.h"

class Port_Maid : public Port {
 public:
  void Load(const Json& json);
  void LoadLog(const Json& json);
  void LoadTravel(const Json& json);
  void deleteTravel(const Json& json) { queueTravel.remove(as<int>(json["id"])); }
  void LoadFriend(const Json& json) { queueFriend.replace(json); }
  void AddUserDataFriend(const Json& json) { queueFriend.merge(json); }

  List<User_maid> GetDataAll() const;  // sorted by id
  Ref<User_maid> GetCurrMaid() const;  // the maid in training
  bool IsHasLeastOneMaid() const;
  bool IsHasLeasetOneCanLvUpMaid() const;

  const List<User_maidTravel>& GetDataAllTravel() const { return queueTravel; }
  int getNumTravelOver(int currNum) const;
  static std::array<std::string, 4> getAward(std::string_view award);  // gold, gifts, number of items, and a note
  static constexpr int travelMaxNum = 6;

  const Property& GetMaidProperty(bool mainRole) const;  // the bonus of the player's own maids. For others: User_maid::bonusOf

  Event<> onValueChanged;

  // --- not used by the game yet
  const List<User_maid>& getAllUserMaids() const { return queue; }
  Ref<User_maid> GetDataBuyBaseID(int id) const;
  Ref<User_maid> GetOutMaid() const;  // the travelling maid, else the one in training
  Ref<User_maid> GetBestNew() const;  // the next maid after the one in training; if not owned, the one in training
  const List<User_maidSnatchLog>& GetDataAllLog() const { return queueLog; }
  const List<User_maid>& getAllFirend() const { return queueFriend; }
  Ref<User_maidTravel> getOneSmallTravel() const;
  int getNumTravel(const User_maid& maid) const;  // journeys that the maid can make now

 private:
  Records<User_maid, &User_maid::id> queue, queueFriend;
  Records<User_maidSnatchLog, &User_maidSnatchLog::id> queueLog;
  Records<User_maidTravel, &User_maidTravel::id> queueTravel;
  Memo<Property> selfPro[2];
};
