// The player's gems.
#pragma once
#include "data/equipment/Base_gem.h"
#include "framework/port.h"

class Port_gem : public Port {
 public:
  using Answered = Callback<const Json&, const Json&>;  // the reply, and the parameters that were sent

  static inline const Table<Base_gem> ListBaseGem{"base_gem"};
  static inline const Table<Base_gem_hole> ListGemHole{"base_gem_hole"};
  static inline const Table<Base_gem_compose> ListBaseGemCompose{"base_gem_compose"};
  static inline const Table<Base_gem_change> ListBasegemChange{"base_gem_change"};

  void Load(const Json& json);
  const List<User_gem>& GetAllUserGem() const { return gems; }
  Ref<User_gem> GetUserGemByGid(int gid) const { return gems.find(gid); }
  int GetGemInBag(int gid) const;
  static Ref<User_gem> GetNewUserGem(int gid, int num, int uid);  // a new stack outside the bag; uid -1: the player's
  int GetGemAllNumByGid(int gid) const;                           // in the bag and in equipment
  List<User_gem> GetTypeUserGem(int type) const;
  static List<User_gem> GetUserGemByEquips(const List<User_equip>& equips);  // new stacks, one for each gid
  static int HeChengNum();                                                   // how many gems make one of the next level
  void RemoveUserBag(int gid) { gems.remove(gid); }
  void SortStone();  // highest level first, then by type

  // Requests of the page where a holy tower gets its gems. tid: the tower. If jd is given, it is sent instead of the numbers.
  static void ToApiPut(int gid, int tid, int index, Answered then, const Json& jd = {});
  static void ToApiDown(int tid, int index, Answered then, const Json& jd = {});
  static void ToApiChange(int tid, int index0, int index1, Answered then, const Json& jd = {});
  static void ToApi_ComposeGem(const Json& jd, Answered then);
  static void ToApi_OneKeyComposeGem(Answered then);
  static void OneKeyComposeGemAPI(Answered, bool /*isTip*/) {}  // switched off for equipment: sends nothing and never calls back

  Event<Ref<User_gem>> onValueChanged;

 private:
  void AddUserGem(const Json& json);
  Records<User_gem, &User_gem::gid> gems;
};
