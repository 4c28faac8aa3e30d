// Sieges on the world map: places to occupy or challenge, what they produce, and bosses that come for a while.
#pragma once
#include "data/fights/Base_enemy.h"

// A product of a place: `rate` pieces every `ratetime` seconds, up to `max`.
struct BaseSiegeOccupyLvJSON : Object {
  int rate = 0, ratetime = 0, max = 0;
  std::string mark;
};

// The production that a hero of this quality adds.
struct CityFightDispatchJsVO_P : Object {
  int quality = 0, maxLv = 0, rate = 0;
  float rateLv = 0;
  int GetRate(int plv, bool isMax) const;  // for a hero of level plv: the added rate or, with isMax, the added limit
};

struct CityFightDispatchJsVO : Object {
  int card_type = 0;  // cards that can be sent. 1: heroes, 2: wagon parts
  int pdid = 0;       // index of the product that they raise
  Json produces;
  std::vector<Ref<CityFightDispatchJsVO_P>> listProduces;
  Ref<CityFightDispatchJsVO_P> QualityProduces(int quality) const;
};

struct Base_siege : Object {
  static inline const Table<Base_siege> table{"base_siege"};
  int id = 0, area = 0, sort = 0, imgtype = 0, open = 0, open_lv = 0, cooling_time = 0;
  int siege_type = 0;  // 1: to occupy, 2: to challenge
  int difficulty = 0;  // id of its SiegeFight
  std::string name, info, producesDispatch;
  std::string open_next;                                  // ids of the places that it opens; "0": none
  Ref<CityFightDispatchJsVO> producesDispatchVO() const;  // null: no hero can be sent
};

struct SiegeFight : Object {
  int id = 0, sid = 0, lv = 0;
  int pet_career = 0;  // the career whose line-up must fight; 0: any
  std::string cost, scenebg, award_win_fixed, award_win_rand, award_fail_fixed, award_fail_rand, battleData, enemyData, battleDataSetting,
      BGM;
};

struct Base_siege_difficulty_occupy : SiegeFight {
  static inline const Table<Base_siege_difficulty_occupy> table{"base_siege_difficulty_occupy"};
};

struct Base_siege_difficulty_challenge : SiegeFight {
  static inline const Table<Base_siege_difficulty_challenge> table{"base_siege_difficulty_challenge"};
};

struct Base_siege_occupy_lv : Object {
  static inline const Table<Base_siege_occupy_lv> table{"base_siege_occupy_lv"};
  int id = 0, lv = 0;
  int bsid = 0;  // id of its Base_siege
  std::string produces, cost;
  std::string cost2;  // the other price for the same level; "ad": by watching an advertisement
  List<BaseSiegeOccupyLvJSON> listProduces() const;
};

struct Base_siege_chest : Object {
  static inline const Table<Base_siege_chest> table{"base_siege_chest"};
  int id = 0, lv = 0, type = 0;
  std::string cost, award_fixed;
};

struct Base_siege_boss : Object {
  static inline const Table<Base_siege_boss> table{"base_siege_boss"};
  int id = 0, type = 0, lvMin = 0, lvMax = 0, passTime = 0;
  std::string battleScene, battleData, enemyData, battleDataSetting, backgroundPic, awardShow, award, headPic;
  Ref<Base_enemy> GetEnemy() const { return Base_enemy::table.find(as<int>(headPic)); }
};

struct User_siege_occupy : Object {
  int id = 0, uid = 0, sid = 0, lv = 0, isoccupy = 0, produce = 0;
  int pid = 0;  // the hero sent there
  int64_t harvest_time = 0, upgrade_time = 0;
};

struct User_siege_occupy_produce : Object {
  int id = 0, uid = 0, sid = 0, pdid = 0;
  int64_t harvest_time = 0;
};

struct User_siege_challenge : Object {
  int id = 0, uid = 0, sid = 0, difficulty_lv = 0, cooling_time = 0;
};

struct User_siege_chest : Object {
  int id = 0, uid = 0, type = 0, lv = 0;
};

struct User_siege_boss : Object {
  int id = 0, uid = 0, win = 0, tid = 0, type = 0, bid = 0;
  int64_t tNext = 0;
  Ref<Base_siege_boss> BaseData() const { return Base_siege_boss::table.find(bid); }
};
