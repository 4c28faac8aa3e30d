// How the stats of equipment and skills grow with the level.
#pragma once
#include "data/stats/Property.h"

struct Base_equip;

namespace Formula {
Property Formula_equipMasterStrengthenProperty(const Property& data, int lv);
Property Formula_equipMasterStrengthenProperty(int lv);
Property Formula_equipMasterRefineProperty(const Property& data, int lv);
Property Formula_equipMasterRefineProperty(int lv);
Property Formula_PRO(Property& data, int lv, int roleType);  // marks `data` as rates
Property Formula_equipProperty(const Base_equip& be, int lv);
}  // namespace Formula
