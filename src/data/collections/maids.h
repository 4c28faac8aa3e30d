// Maids: companions whose levels strengthen the main role or the heroes, and who travel for awards.
#pragma once
#include "data/stats/Property.h"
#include "data/table.h"

class User_pet;

struct Base_maid : Object {
  static inline const Table<Base_maid> table{"base_maid"};
  int id = 0, preid = 0, nextid = 0, openGift = 0, giftNum = 0, spar = 0, highSpar = 0, conSpar = 0, exp = 0;
  int max = 0;  // the highest level
  std::string name, talk1, pic1, talk2, pic2, resName;
};

// A maid's bonus from this level on.
struct Base_maidExp : Object {
  static inline const Table<Base_maidExp> table{"base_maid_exp"};
  int id = 0, mid = 0, lv = 0, exp = 0, talentlv = 0;
  std::string proRole, proPet, info;
  bool isRole() const { return proPet.empty(); }  // true: for the main role, false: for the heroes
  Property GetProperty() const { return Property(isRole() ? proRole : proPet); }
  std::string getProInfo() const;
};

struct Base_maidOther : Object {
  static inline const Table<Base_maidOther> table{"base_maid_other"};
  int id = 0, openHigh = 0, openCon = 0;
  float speedup = 0;
};

struct Base_maidTalent : Object {
  int id = 0, lv = 0, gold = 0, gift = 0, box = 0;
  std::string award;
};

struct User_maid : Object {
  int id = 0, uid = 0, mid = 0, exp = 0, goldlv = 0, giftlv = 0, boxlv = 0, status = 0, fightST = 0, ouid = 0;
  int lv = 0;  // 0: not owned yet
  int ET = 0;  // when the journey ends
  bool train = false;
  std::string opponent;
  Ref<Base_maid> baseData() const { return Base_maid::table.find(mid); }
  static Property bonusOf(const List<User_maid>& maids, bool mainRole);
};

struct User_maidTravel : Object {
  int id = 0, uid = 0;
  int num = 0;  // the leg of the journey
  bool status = false;
  std::string allaward, award, name, snatch;
};

struct User_maidSnatchLog : Object {
  int id = 0, uid = 0, ouid = 0, num = 0, time = 0;
  std::string name, award;
};

struct User_maidSnatch : Object {
  int id = 0, uid = 0, ouid = 0, num = 0, fightST = 0;
  std::string name, award;
};

// Another player's maid on a journey, with her guards.
struct User_maidOut : Object {
  int lv = 0, fight = 0;
  std::string name;
  List<User_pet> queue;
  void LoadPet(const Json& heroes);
  void AddUserPet(const Json& hero);
  const List<User_pet>& getPets() const { return queue; }
};
