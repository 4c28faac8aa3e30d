// The player's maids, their travels, and what they add to his heroes.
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

  List<User_maid> GetDataAll() const;  // by id
  Ref<User_maid> GetCurrMaid() const;  // who is in training
  bool IsHasLeastOneMaid() const;
  bool IsHasLeasetOneCanLvUpMaid() const;

  const List<User_maidTravel>& GetDataAllTravel() const { return queueTravel; }
  int getNumTravelOver(int currNum) const;
  static std::array<std::string, 4> getAward(std::string_view award);  // gold, gifts, how many things, and a note
  static constexpr int travelMaxNum = 6;

  const Property& GetMaidProperty(bool mainRole) const;  // of others' maids: User_maid::bonusOf

  Event<> onValueChanged;

  // --- nothing in the game asks these yet
  const List<User_maid>& getAllUserMaids() const { return queue; }
  Ref<User_maid> GetDataBuyBaseID(int id) const;
  Ref<User_maid> GetOutMaid() const;  // who travels, else she
  Ref<User_maid> GetBestNew() const;  // to be shown
  const List<User_maidSnatchLog>& GetDataAllLog() const { return queueLog; }
  const List<User_maid>& getAllFirend() const { return queueFriend; }
  Ref<User_maidTravel> getOneSmallTravel() const;
  int getNumTravel(const User_maid& maid) const;  // that she has in store

 private:
  Records<User_maid, &User_maid::id> queue, queueFriend;
  Records<User_maidSnatchLog, &User_maidSnatchLog::id> queueLog;
  Records<User_maidTravel, &User_maidTravel::id> queueTravel;
  Memo<Property> selfPro[2];
};
