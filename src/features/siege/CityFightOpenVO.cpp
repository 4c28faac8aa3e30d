/*
 * Pairs a building with the player's record of it for the cells of the map, and turns the stocks
 * of a ProfitVo into an award text.
 */
#include "features/siege/CityFightOpenVO.h"

#include "features/siege/Port_CityFight.h"

namespace siege {

DESCRIBE("zelq.ui.cityfight.CityFightOpenVO", CityFightOpenVO, void, viewName, isOpen);
DESCRIBE("zelq.ui.cityfight.ProfitVo", ProfitVo, void, showType, gold, wood, jade, ironore, stone, awards);

Ref<CityFightCellVo> CityFightCellVo::of(const Ref<Base_siege>& building) {
  const Ref<CityFightCellVo> vo = make<CityFightCellVo>();
  vo->base_siege = building;
  if (building->siege_type == house) vo->user_occupy = sieges()->GetUserOccupyById(building->id);
  else vo->user_challenge = sieges()->challengeOf(building->id);
  return vo;
}

// Lists the stocks above zero as code:amount and leaves out the rest: gold 5, wood 0 and jade 2
// give the entries gold:5 and jade:2.
std::string ProfitVo::GetAward() const {
  const std::pair<const char*, int> stock[] = {{"gold", gold}, {"wood", wood}, {"jade", jade}, {"ironore", ironore}, {"stone", stone}};
  std::vector<std::string> entries;
  for (const auto& [code, amount] : stock)
    if (amount > 0) entries.push_back(code + (":" + text(amount)));
  return join(entries);
}

}  // namespace siege
