// What mounts and beasts have in common.
#pragma once
#include "data/stats/Base_Property.h"

struct MountRow : Base_Property {
  int grade = 0, rare = 0, lvMax = 0, nextId = 0, shopId = 0, achvId = 0, activityId = 0, stone = 0, showMan = 0, vip = 0, sortId = 0,
      signId = 0, firstRecharge = 0, isPokedex = 0, isHatch = 0, isShow = 0;
  int groupId = 0;  // shared by all grades of one animal
  int exId = 0;     // the previous grade; 0: none
  int synnum = 0;   // chips that make one animal
  int tower = 0;    // the tower layer to pass before it is sold; -1: none
  float coin = 0, food = 0, move = 0;
  std::string typeinfo, propertyGradeUp, sound, getway, cam_pos, cost, upcost, jump, nobuyinfo, beast, skillid, skillProperty;
  std::string collectProperty;  // bonus for as long as it is owned
  Stats PropertyBase() const { return Stats(property); }
  Stats statsAt(int levelUps, int gradeUps) const;
  Json PropertyDataUp_JS() const { return columnDocument(propertyUp); }
  Json PropertyGradeUp_JS() const { return columnDocument(propertyGradeUp); }
};

// A step of growth and its price. For level 0, the price of the animal itself.
struct MountStep : Object {
  int grow = 0, lv = 0, rid = 0, rolelv = 0, isupgrade = 0, grade = 0, star = 0, exp = 0;
  std::string cost, cost_chip, property;
};

// A soul, which goes into an animal's slot.
struct MountSoulRow : Object {
  int id = 0, quality = 0;
  std::string name, info, property, propertyUp, urlPic, urlSwf;
  Json PropertyData() const { return columnDocument(property); }
  Json PropertyDataUp() const { return columnDocument(propertyUp); }
};

struct MountSoul : Object {
  int id = 0, uid = 0, bid = 0, lv = 0, exp = 0;
  int rid = 0;  // the animal that has it
  int pos = 0;  // its slot; 0: in the bag
};

struct MountChipRow : Object {
  int quality = 0, grade = 0;
  int rfid = 0;  // the animal that its chips make
  std::string name, info, urlpic, code;
};

// The player's attempts at taking chips from other players.
struct MountChallenge : Object {
  int id = 0, uid = 0, fight_num = 0, free_time = 0, explore_time = 0;
  int fight_num_time = 0;      // when the next attempt is restored; 0: none is missing
  int fight_num_recovery = 0;  // how often the player has bought attempts today
  std::string explore_records;
};
