// The player's titles and achievements.
#pragma once
#include "data/table.h"

struct Base_title : Object {
  static inline const Table<Base_title> table{"base_title"};
  int id = 0, sort = 0, timeType = 0, condition = 0, num = 0, prevId = 0, nextId = 0, orderfunc = 0;
  int type = 0;   // a TitleType, such as 1: can be worn
  int genre = 0;  // its group, such as 1002: titles for VIP levels
  std::string name, info, property, urlPic, eff;
};

struct Base_title_order : Object {
  static inline const Table<Base_title_order> table{"base_title_order"};
  int id = 0, genre = 0;
  int orderfunc = 0;  // order of the titles by `sort`. 1: rising, -1: falling
};

struct User_title : Object {
  int uid = 0, timeType = 0, progress = 0, id = 0, tid = 0, endTime = 0, isGet = 0;
  int status = 0;  // 1: active
  Ref<Base_title> baseTitle() const { return Base_title::table.find(tid); }
};

struct User_Title_Data : Object {
  int uid = 0, timeType = 0, progress = 0, id = 0, tid = 0, status = 0;
  int equip = 0;  // 1: worn
  Ref<Base_title> BaseTitle() const { return Base_title::table.find(tid); }
};

struct Base_achieve : Object {
  static inline const Table<Base_achieve> table{"base_achieve"};
  int id = 0, lv = 0, type = 0, goal = 0;
  std::string name, prizes, url_pic;
  std::string nameRep() const { return replaced(name, "#", text(goal)); }
};

struct User_achieve : Object {
  int id = 0, uid = 0, aid = 0, type = 0, progress = 0;
  int status = 0;  // 0: in progress, 1: the prize can be collected, others: collected
  Ref<Base_achieve> baseData() const { return Base_achieve::table.find(aid); }
};
