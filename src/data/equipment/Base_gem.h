// Rows of the gem tables, and the player's gems: a stack, or one set in equipment.
#pragma once
#include "data/equipment/User_equip.h"
#include "data/stats/PropertyJson.h"

struct Base_gem : PropertyJson, IPropertyJson {
  int id = 0, quality = 0, type = 0, prevStoneID = 0, nextStoneID = 0, lv = 0;
  std::string name, info, urlPic, red_info, price;
  bool IsTargetToProperty(int _type) const override { return _type == 20; }
  // The stats that the gem adds to equipment.
  const Property& BaseStats() const {
    return stats([&] { return Property(property); });
  }
  Json PropertyData() const { return columnDocument(property); }
  Json RedJsonData() const { return columnDocument(red_info); }
  void afterRead(const Json&) { info += "\n" + BaseStats().inALine(); }  // adds the stats below the text
  bool IsRedCareerCanDress(int career) const;                            // red dots suggest the gem to this career

 private:
  Memo<Property> stats;
};

struct Base_gem_hole : Object {
  int hole = 0, open_lv = 0;
};

struct Base_gem_punching : Object {
  int id = 0, pos = 0, quality = 0;
  float rate = 0;
  std::string cost;
};

// The result of fusing a gem with one of another kind.
struct GemComposeData {
  int point = 0;  // the other gem's kind
  int get = 0;
};

struct Base_gem_compose : Object {
  int type = 0, glv = 0, composable = 0;
  std::string gpoint;
  std::map<int, ::GemComposeData> GemComposeData() const;  // by the other gem's kind
};

struct Base_gem_change : Object {
  int lv = 0;
  std::string award, cost;
};

struct User_gem : ISell {
  int id = 0, uid = 0, gid = 0, num = 0;
  User_gem() = default;
  User_gem(int uid, int gid, int num) : uid(uid), gid(gid), num(num) {}
  Ref<Base_gem> BaseGem() const;
  std::string price() const override { return BaseGem()->price; }
  std::string sellValue() const override { return ""; }  // gems can't be sold
};
