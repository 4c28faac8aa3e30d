/*
 * Registers the objects that carry a piece, a hero and a choice of tab into the equipment screens,
 * and defines the questions through which this feature reaches gems, the statue and mounts.
 */
#include "features/equipment/EquipOpenVo.h"

#include "data/equipment/EquipPort.h"

namespace equipment {

DESCRIBE("zelq.ui.equip.EquipOpenVo", EquipOpenVo, void, isGem, isEnchant, uEquip, up);
DESCRIBE("zelq.ui.equip.EquipSystemVo", EquipSystemVo, void, openChild, uEquip);
DESCRIBE("zelq.ui.bag.EquipBagSelectCellVo", EquipBagSelectCellVo, void, ue, up, type);
DESCRIBE("zelq.ui.hero.HeroEquipSkillInfoVo", HeroEquipSkillInfoVo, void, ue);

Question<bool(const Ref<SceneObject>&, const Ref<User_equip>&)> gemPanel;
Question<bool(const User_equip&)> takesGem, takesHole;
Question<List<User_homeland_statue_equip>()> statueEquipment;
Question<List<User_ride_chip>()> mountShards;

}  // namespace equipment
