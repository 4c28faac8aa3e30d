// The heroes that can be sent to a building, and the texts for their bonus.
#pragma once
#include "data/contests/siege.h"
#include "data/heroes/User_pet.h"

namespace siege {

struct CityFightDispatchCell_VO : Object {
  Ref<User_pet> up;
  bool isSelect = false;
  bool isFightOutOther = false;  // works in another building
};

using Candidates = std::vector<Ref<CityFightDispatchCell_VO>>;

// Idle heroes come first, then those that work elsewhere, then the one that works here. In each group, the best come first.
Candidates candidatesFor(const User_siege_occupy& building, int cardType);

// Describes the bonus of one hero (isOneUI) or, for the overview, of all heroes of a quality, with what each level adds.
std::string GetOneInfo(const CityFightDispatchJsVO_P& entry, int cardType, const std::string& product, int level, bool isOneUI);

}  // namespace siege
