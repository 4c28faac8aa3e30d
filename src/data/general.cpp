/*
 * Binds the small configuration tables to their types and interprets the few columns that need
 * more than plain reading. GetBase picks the price step for the next purchase, and the cost
 * methods then take its text apart as either an item or a currency. Base_getway keeps its extra
 * data as a document inside one column, which is parsed anew at each request.
 */
#include "data/general.h"

DESCRIBE("base_cost_get", Base_cost_get, void, id, type, num, cost, get, getpercent, props_cost);
DESCRIBE("base_getway", Base_getway, void, id, name, type, iconurl, viewname, data, isShow, view);
DESCRIBE("base_guide_grade", Base_guide_grade, void, lv, strengthen, roleStarUpgrade, equipStrengthen, equipRefine, roleSkill,
         heroLevelUpgrade, heroRune, heroStarUpgrade, heroSkill, heroGod, roleGem, heroGem, ride, maid);
DESCRIBE("base_guide_node", Base_guide_node, void, id, name, orderNum, index, type, sort, parent, info, icon, openid, param, wayTo, isShow);
DESCRIBE("base_explain", Base_explain, void, id, zoneid, eid, name, content);
DESCRIBE("base_countries", Base_countries, void, id, name, picUrl);
DESCRIBE("base_game_data", Base_game_data, void, id, name, keyValue, data, dataFormat, info);
DESCRIBE("base_name", Base_name, void, id, name1, name2, name3);
DESCRIBE("base_name_filter", Base_name_filter, void, id, fname);
DESCRIBE("base_action_init", Base_action_init, void, id, actionMax, renewActionTime, buyMax, buyAction);
DESCRIBE("base_count", Base_count, void, count);
DESCRIBE("base_loadInfo", Base_loadInfo, void, id, info, openLv);
DESCRIBE("base_loadscene", Base_loadScene, void, pic, name);
DESCRIBE("base_plot", Base_plot, void, id, name);
DESCRIBE("base_share", Base_share, void, id, info, picPath, picName, awards);
DESCRIBE("base_up_stronger", Base_up_stronger, void, id, type, icon, title, info, childid, jump);
DESCRIBE("base_GMData", Base_GMData, void, id, content, type, param, value);
DESCRIBE("base_language", Base_language, void, id, ch, language);
DESCRIBE("base_corner", base_corner, void, id, name, prizes, ratio, max);
DESCRIBE("base_face", Base_face, void, id, type, sex, info, anim, iconurl, urlSwf);
DESCRIBE("base_rule", Base_rule, void, id, title, info);

// currResetNum counts purchases already made, so the next one has number currResetNum + 1. The
// steps come in rising order and the last one that has begun wins: with steps from 1, 3 and 6, two
// purchases made lead to the step from 3. Null if the type has no step that has begun.
Ref<Base_cost_get> Base_cost_get::GetBase(int type, int currResetNum) {
  static const Table<Base_cost_get> steps{"base_cost_get"};
  Ref<Base_cost_get> best;
  for (const Ref<Base_cost_get>& step : steps.where("type=" + text(type) + " ORDER BY num"))
    if (step->num <= currResetNum + 1) best = step;
  return best;
}

// The underscore marks an item: "i_1001:5" gives 1001, while "spar:50" has no second part before
// the colon and gives -1.
int Base_cost_get::costIid() const {
  const std::vector<std::string> price = split(cost, ':'), kind = split(price.empty() ? "" : price[0], '_');
  return kind.size() > 1 ? as<int>(kind[1], -1) : -1;
}
// The counterpart of costIid: "spar:50" gives 50, and "i_1001:5" gives -1 because its amount
// counts items.
static int currencyAmount(const std::string& cost) {
  const std::vector<std::string> price = split(cost, ':');
  return price.size() > 1 && split(price[0], '_').size() < 2 ? as<int>(price[1], -1) : -1;
}
int Base_cost_get::costSpar() const { return currencyAmount(cost); }
int Base_cost_get::propsCostSpar() const { return currencyAmount(props_cost); }

Json Base_getway::Data() const { return columnDocument(data); }
// The value serves twice: it must equal the entry "data", and it is then the key of the entry
// whose text is returned. Otherwise the result is empty.
std::string Base_getway::HasValue(std::string_view value) const {
  const Json all = Data();
  return all["data"] == value ? all[value].text() : "";
}
