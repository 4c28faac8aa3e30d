/*
 * Ties the records of the equipment towers and their shop to JSON, picks the line-up for each
 * tower, and unpacks the goods of an offer.
 */
#include "data/towers/equip_tower.h"

DESCRIBE("base_equip_tower", Base_equip_tower, void, id, name, conditionInfo, type, formationpos, eid, large_layer, layers, open_lv, cost,
         award, extra_award, awards_show, battleLv, battleData, enemyData, battleDataSetting, passIndex, passTime, fight_advice, istop,
         buffs_self, buffs_enemy, buffs_boss);
DESCRIBE("base_equiptower_area", Base_equiptower_area, void, area, name);
DESCRIBE("Base_equipTower_Shop_Data", Base_equipTower_Shop_Data, void, ind, item, cost, discount);
DESCRIBE("Base_equip_tower_shop", Base_equip_tower_shop, void, id, info, type, large_layer, time, pass_layer, lost_num, items);
DESCRIBE("User_equip_tower", User_equip_tower, void, id, uid, type, layers, challenge, dare_num, ispass);
DESCRIBE("User_equip_tower_num", User_equip_tower_num, void, id, uid, num, dare_num, buy_num);
DESCRIBE("User_equip_tower_shop", User_equip_tower_shop, void, id, uid, tsid, end_time, isbuy, isopen);

// Any type other than 2 and 3 gets the first tower's line-up.
FormationType equipTowerLineup(int type) {
  if (type == 2) return FormationType::TOWER_EQUIP_2;
  return type == 3 ? FormationType::TOWER_EQUIP_3 : FormationType::TOWER_EQUIP_1;
}

List<Base_equipTower_Shop_Data> Base_equip_tower_shop::ListBaseEquipShopData() const {
  List<Base_equipTower_Shop_Data> goods;
  // Each piece between the bars is a document of its own that describes one article.
  for (const std::string& piece : split(items, '|')) {
    const auto good = makeFrom<Base_equipTower_Shop_Data>(documentIn(piece));
    // Set before the article is added, so numbers start at 0 and follow the order in the text.
    // This overwrites any number read from the piece.
    good->ind = int(goods.size());
    goods.add(good);
  }
  return goods;
}
