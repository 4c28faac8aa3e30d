// Small configuration tables for the whole game.
#pragma once
#include "data/memo.h"
#include "data/table.h"

// A step of a price that rises with each purchase or reset.
struct Base_cost_get : Object {
  int id = 0, type = 0, num = 0;  // num: the first purchase at this price, from 1
  std::string cost;               // "spar:50", or an item, "i_1001:5"
  int get = 0, getpercent = 0;
  std::string props_cost;
  int costIid() const;   // the item's id, or -1
  int costSpar() const;  // the amount of a currency, or -1
  int propsCostSpar() const;
  static Ref<Base_cost_get> GetBase(int type, int currResetNum);  // the price after so many purchases
};

// A screen where the player can get a thing.
struct Base_getway : Object {
  int id = 0, type = 0;
  std::string name, iconurl, viewname, data;
  int isShow = 0, view = 0;
  Json Data() const;
  std::string GetData() const { return Data()["data"].text(); }
  bool opensOver() const { return view == 1; }  // on top of the current screen, which stays
  std::string HasValue(std::string_view value) const;
};

// The recommended state at a level, for each category of the strengthen guide.
struct Base_guide_grade : Object {
  int lv = 0, strengthen = 0;
  std::string roleStarUpgrade, equipStrengthen, equipRefine, roleSkill, heroLevelUpgrade, heroRune, heroStarUpgrade, heroSkill, heroGod,
      roleGem, heroGem, ride, maid;
};
struct Base_guide_node : Object {
  int id = 0, orderNum = 0, index = 0, type = 0, sort = 0, parent = 0, openid = 0, isShow = 0;
  std::string name, info, icon, param, wayTo;
};
struct Base_explain : Object {
  int id = 0, zoneid = 0, eid = 0;
  std::string name, content;  // "|" separates the sections of long rules
};
struct Base_countries : Object {
  int id = 0;
  std::string name, picUrl;
};
struct Base_game_data : Object {
  int id = 0;
  std::string name, keyValue, data, dataFormat, info;
  Memo<std::vector<float>> numbers;
};
// The parts of random names.
struct Base_name : Object {
  int id = 0;
  std::string name1, name2, name3;
};
struct Base_name_filter : Object {
  int id = 0;
  std::string fname;
};
struct Base_action_init : Object {
  int id = 0, actionMax = 0, renewActionTime = 0, buyMax = 0, buyAction = 0;
};
struct Base_count : Object {
  int count = 0;
};
struct Base_loadInfo : Object {
  int id = 0, openLv = 0;
  std::string info;
};
struct Base_loadScene : Object {
  std::string pic, name;
};
struct Base_plot : Object {
  int id = 0;
  std::string name;
};
struct Base_share : Object {
  int id = 0;
  std::string info, picPath, picName, awards;
};
struct Base_up_stronger : Object {
  int id = 0, type = 0;
  std::string icon, title, info, childid, jump;
};
struct Base_GMData : Object {
  int id = 0, type = 0;
  std::string content, param, value;
};
struct Base_language : Object {
  int id = 0;
  std::string ch, language;
};
struct base_corner : Object {
  int id = 0, max = 0;
  std::string name, prizes, ratio;
};
struct Base_face : Object {
  int id = 0, type = 0, sex = 0;
  std::string info, anim, iconurl, urlSwf;
};
struct Base_rule : Object {
  int id = 0;
  std::string title, info;
};
