// The guild's research, and the sciences that members learn for their own heroes.
#pragma once
#include "data/memo.h"
#include "data/stats/Property.h"
#include "data/table.h"

enum class GuildScienceType { MEMBER = -1, ATTEND = 1, GUESS = -1, PRICE = 2, COURAGE = 3 };

// Lists have an entry for each level, from 0.
struct Base_guild_science : Object {
  static inline const Table<Base_guild_science> table{"base_guild_science"};
  int id = 0, sort = 0;
  std::string name, type, nextInfo, urlPic, cost, exp, guildLv, count, quality;
  std::string info;  // "#i" is replaced by the effect
  std::vector<std::string> ListExp() const { return split(exp); }
  std::vector<std::string> ListGuildLv() const { return split(guildLv); }
  std::vector<std::string> ListCount() const { return split(count); }  // the effect at each level
  std::vector<std::string> ListQuility() const { return split(quality); }
};

struct Base_guild_science_list : Object {
  int id = 0, type = 0;
  std::string name, info, urlPic;
};

struct User_guild_science : Object {
  int sid = 0, lv = 0, exp = 0;
  explicit User_guild_science(int sid = 0, int lv = 0, int exp = 0) : sid(sid), lv(lv), exp(exp) {}
  Ref<Base_guild_science> BaseGuildScience() const { return Base_guild_science::table.find(sid); }
  int Count() const;  // the effect at this level; after the end of the list, its last entry
  bool IsLvTop() const;
};

struct Base_guild_science_person : Object {
  static inline const Table<Base_guild_science_person> table{"base_guild_science_person"};
  int id = 0, type = 0;
  int sort = 0;  // its index in a player's list of levels
  std::string name, info, urlPic;
  std::string target;  // "0": always counts; "1#0#10|20": only in fights of kinds 10 and 20
  static Ref<Base_guild_science_person> ofSort(int sort);
  bool IsPropertyTrue(const Base_Property& unit) const;  // whether it strengthens this unit
};

struct Base_guild_science_person_lv : Object {
  static inline const Table<Base_guild_science_person_lv> table{"base_guild_science_person_lv"};
  int id = 0;        // the level
  int splvMain = 0;  // the main level that this level needs
  std::string cost, property, property2;
  std::string propertyData(int index, int sort) const;  // stats of one science; index 1: as rates
};

struct Base_guild_science_person_main_lv : Object {
  static inline const Table<Base_guild_science_person_main_lv> table{"base_guild_science_person_main_lv"};
  int id = 0;
  std::string cost;
};

struct User_sciencePersonData : Object {
  int sort = 0, lv = 0;
  explicit User_sciencePersonData(int sort = 0, int lv = 0) : sort(sort), lv(lv) {}
  Ref<Base_guild_science_person> BaseData() const { return Base_guild_science_person::ofSort(sort); }
};

// A player's own sciences.
struct User_sciencePerson : Object {
  std::string data;  // levels: "3,0,5"
  explicit User_sciencePerson(std::string levels = "") : data(std::move(levels)) {}
  List<User_sciencePersonData> ListUserPerson() const;

  // A unit's permanent bonuses, and its bonuses in one kind of fight. addOrMul 0: flat, 1: rates.
  Property GetProperty(const Base_Property& unit, int addOrMul) const;
  Property GetFightProperty(const Base_Property& unit, int fightType, int addOrMul) const;

 private:
  template <class Counts> Property bonus(const Base_Property& unit, int addOrMul, Counts counts) const;
};
