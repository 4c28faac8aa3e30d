#include "data/stats/Formula.h"

#include "data/equipment/EquipPort.h"

static constexpr float masterLevels = 12;

static Property masterRow(int type, int lv) {
  const Ref<Base_equip_master> row =
      Port_EquipMaster::ListBaseEquipMaster.first([&](const Base_equip_master& row) { return row.type == type && row.level == lv; });
  return row ? Property(row->property) : Property();
}
Property Formula::Formula_equipMasterStrengthenProperty(const Property& data, int lv) { return data * (float(lv) / masterLevels); }
Property Formula::Formula_equipMasterRefineProperty(const Property& data, int lv) { return data * (float(lv) / masterLevels); }
Property Formula::Formula_equipMasterStrengthenProperty(int lv) { return masterRow(0, lv); }
Property Formula::Formula_equipMasterRefineProperty(int lv) { return masterRow(1, lv); }
