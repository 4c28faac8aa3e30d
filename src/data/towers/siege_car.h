// The wagon: its levels and skins, and the player's or an opponent's own.
#pragma once
#include "data/columns.h"
#include "data/stats/Base_Property.h"

// A level of the wagon, with its stats as a fighter.
struct Base_tower_building : Base_Property {
  static inline const Table<Base_tower_building> table{"base_tower_building"};
  int lv = 0, GodNum = 0;
  int upgrade_limit = 0;  // the story stage to pass before the next level
  int Isladder = 0;       // 0: a level of the player's wagon
  std::string cost, lvUpLimit, open;
  std::string modelNum;
  int places(int panel) const { return numberOf(modelNum, panel - 1); }  // number of places on the line-up's panel 1, 2 or 3
  static constexpr int card_type = 8;               // the wagon's type as a card. Base_Property has its type as a fighter
  static Ref<Base_tower_building> ofLevel(int lv);  // of the player's wagon
  Json openData() const { return columnDocument(open); }
  bool IstopOpen() const;       // whether this level opens the top part
  void afterRead(const Json&);  // derives picture and bundle from the model
};

struct Base_tower_building_skin : PropertyJson {
  static inline const Table<Base_tower_building_skin> table{"base_tower_building_skin"};
  int id = 0, quality = 0;
  int type = 0;  // 3: collected, 4: bought with a currency, 5: bought with money
  std::string name, price, openlock, iconurl, model, openlockinfo, info, fpid;
  std::string bundleName;  // the model's bundle; empty: the level's
  std::string PriceType() const { return kindOfEntry(price); }
  int PriceNum() const { return countOfEntry(price); }
  void SetFidData(const Json& json);  // takes the server's price and product id
};

// Returns a wagon's model. A skin without a model leaves the level's own.
std::string modelOf(const Ref<Base_tower_building>& level, const Ref<Base_tower_building_skin>& skin);

struct User_tower_building_skin : Object {
  int id = 0, uid = 0, sid = 0, isget = 0;
  int used = 0;  // 1: in use
  std::string numcur;
  Ref<Base_tower_building_skin> baseData() const { return Base_tower_building_skin::table.find(sid); }
  void afterRead(const Json&) { isget = 1; }
};

extern Question<Ref<User_tower_building_skin>()> wornCarSkin;

struct TowerbuildOpenList : Object {
  int open_pos = 0, open_type = 0;
  std::string open_part, open_id;
};

struct User_tower_building : Object {
  int id = 0, uid = 0, lv = 0, fight = 0, open_lv = 0, blood = 0, upgrade_blood = 0, pet_pos_num = 0, turret_pos_num = 0, top_part = 0,
      middle_1_part = 0, middle_2_part = 0, bottom_part = 0;
  int skinID = -1;  // another player's skin; -1: none
  bool isMaxLv = false;
  std::string name, unlock_parts_pos, cost, cost_gold, upgrade_limit;
  std::vector<Ref<TowerbuildOpenList>> towerbuildOpenLists;
  bool IsPlayer() const;
  Ref<Base_tower_building> BaseData() const { return Base_tower_building::ofLevel(lv); }
  Ref<Base_tower_building_skin> building_skin() const;
  std::string bundleName() const;
  std::string SkinModeUrl() const;  // its model
};
