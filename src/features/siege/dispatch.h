// Who can be sent to a building, and the words for what he would add.
#pragma once
#include "data/contests/siege.h"
#include "data/heroes/User_pet.h"

namespace siege {

struct CityFightDispatchCell_VO : Object {
  Ref<User_pet> up;
  bool isSelect = false;
  bool isFightOutOther = false;  // he works in another building
};

using Candidates = std::vector<Ref<CityFightDispatchCell_VO>>;

// The idle ones first, the one who works here last; the best first among each.
Candidates candidatesFor(const User_siege_occupy& building, int cardType);

// isOneUI: of one hero, else a line of the overview, which also tells what each level brings.
std::string GetOneInfo(const CityFightDispatchJsVO_P& entry, int cardType, const std::string& product, int level, bool isOneUI);

}  // namespace siege
