/*
 * Describes the siege tables and records, and unpacks the JSON that some columns hold. A place's
 * products come from its level row through listProduces; what a hero adds comes from
 * producesDispatchVO, then QualityProduces for the hero's quality, then GetRate for the level. The
 * middle two steps may give null, so check before going on.
 */
#include "data/contests/siege.h"

#include <cmath>

DESCRIBE("BaseSiegeOccupyLvJSON", BaseSiegeOccupyLvJSON, void, mark, rate, ratetime, max);
DESCRIBE("CityFightDispatchJsVO_P", CityFightDispatchJsVO_P, void, quality, rateLv, maxLv, rate);
// The same JSON is read twice: once kept as it is, once converted into the bonuses that
// QualityProduces searches.
DESCRIBE("CityFightDispatchJsVO", CityFightDispatchJsVO, void, card_type, pdid, produces, (listProduces, "produces"));
DESCRIBE("base_siege", Base_siege, void, id, name, info, area, sort, imgtype, siege_type, open, open_next, open_lv, difficulty,
         cooling_time, producesDispatch);
DESCRIBE("SiegeFight", SiegeFight, void, id, sid, lv, pet_career, cost, scenebg, award_win_fixed, award_win_rand, award_fail_fixed,
         award_fail_rand, battleData, enemyData, battleDataSetting, BGM);
// Naming SiegeFight as the base brings in the columns described for it above, so both difficulty
// tables share one list.
DESCRIBE("base_siege_difficulty_occupy", Base_siege_difficulty_occupy, SiegeFight);
DESCRIBE("base_siege_difficulty_challenge", Base_siege_difficulty_challenge, SiegeFight);
DESCRIBE("base_siege_occupy_lv", Base_siege_occupy_lv, void, id, bsid, lv, produces, cost, cost2);
DESCRIBE("base_siege_chest", Base_siege_chest, void, id, lv, type, cost, award_fixed);
DESCRIBE("base_siege_boss", Base_siege_boss, void, id, type, lvMin, lvMax, battleScene, battleData, enemyData, battleDataSetting, passTime,
         backgroundPic, awardShow, award, headPic);
DESCRIBE("User_siege_occupy", User_siege_occupy, void, id, uid, sid, lv, isoccupy, produce, harvest_time, upgrade_time, pid);
DESCRIBE("User_siege_occupy_produce", User_siege_occupy_produce, void, id, uid, sid, pdid, harvest_time);
DESCRIBE("User_siege_challenge", User_siege_challenge, void, id, uid, sid, difficulty_lv, cooling_time);
DESCRIBE("User_siege_chest", User_siege_chest, void, id, uid, type, lv);
DESCRIBE("User_siege_boss", User_siege_boss, void, id, uid, win, tid, type, bid, tNext);

int CityFightDispatchJsVO_P::GetRate(int plv, bool isMax) const {
  // The added limit grows with the hero's level and ignores both rates.
  if (isMax) return plv * maxLv;
  // A rate of 1 or more is fixed for all levels. Otherwise it is rounded up: rateLv 0.5 at level 5
  // gives 2.5, so 3. The product stays in float because in double a 0.1f times 10 would land just
  // above 1 and round up to 2.
  return rate < 1 ? toInt(std::ceil(rateLv * float(plv))) : rate;
}

Ref<CityFightDispatchJsVO_P> CityFightDispatchJsVO::QualityProduces(int quality) const {
  for (const Ref<CityFightDispatchJsVO_P>& bonus : listProduces)
    if (bonus && bonus->quality == quality) return bonus;
  return nullptr;
}

Ref<CityFightDispatchJsVO> Base_siege::producesDispatchVO() const {
  // An empty column means that nothing can be sent. Text that is not valid JSON throws to the
  // caller, since the exception is not caught here as it is in documentIn.
  return producesDispatch.empty() ? nullptr : makeFrom<CityFightDispatchJsVO>(Json::parse(producesDispatch));
}

List<BaseSiegeOccupyLvJSON> Base_siege_occupy_lv::listProduces() const {
  List<BaseSiegeOccupyLvJSON> products;
  for (const Json& each : pieces(columnDocument(produces))) products.add(makeFrom<BaseSiegeOccupyLvJSON>(each));
  return products;
}
