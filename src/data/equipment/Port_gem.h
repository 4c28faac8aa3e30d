// The player's gems.
#pragma once
#include "data/equipment/Base_gem.h"
#include "framework/port.h"

class Port_gem : public Port {
 public:
  using Answered = Callback<const Json&, const Json&>;  // the reply, and what was asked

  static inline const Table<Base_gem> ListBaseGem{"base_gem"};
  static inline const Table<Base_gem_hole> ListGemHole{"base_gem_hole"};
  static inline const Table<Base_gem_compose> ListBaseGemCompose{"base_gem_compose"};
  static inline const Table<Base_gem_change> ListBasegemChange{"base_gem_change"};

  void Load(const Json& json);
  const List<User_gem>& GetAllUserGem() const { return gems; }
  Ref<User_gem> GetUserGemByGid(int gid) const { return gems.find(gid); }
  int GetGemInBag(int gid) const;
  static Ref<User_gem> GetNewUserGem(int gid, int num, int uid);  // held by nobody; uid -1: the player's
  int GetGemAllNumByGid(int gid) const;                           // in the bag and in equipment
  List<User_gem> GetTypeUserGem(int type) const;
  static List<User_gem> GetUserGemByEquips(const List<User_equip>& equips);  // copies, one stack of each gem
  static int HeChengNum();                                                   // so many make one of the next level
  void RemoveUserBag(int gid) { gems.remove(gid); }
  void SortStone();  // the highest first, then by kind

  // For the slots of a war tower. A given jd is sent in place of the numbers.
  static void ToApiPut(int gid, int tid, int index, Answered then, const Json& jd = {});
  static void ToApiDown(int tid, int index, Answered then, const Json& jd = {});
  static void ToApiChange(int tid, int index0, int index1, Answered then, const Json& jd = {});
  static void ToApi_ComposeGem(const Json& jd, Answered then);
  static void ToApi_OneKeyComposeGem(Answered then);
  static void OneKeyComposeGemAPI(Answered, bool /*isTip*/) {}  // switched off for equipment: nothing is sent, nobody is told

  Event<Ref<User_gem>> onValueChanged;

 private:
  void AddUserGem(const Json& json);
  Records<User_gem, &User_gem::gid> gems;
};
