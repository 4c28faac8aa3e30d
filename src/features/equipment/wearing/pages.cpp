// The equipment pages of the heroes' and the leader's screens.
#include "engine/core/answer.h"
#include "features/equipment/info/sections.h"
#include "features/equipment/wearing/slots.h"
#include "features/heroes/openings.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/views/templates.h"

namespace equipment {
namespace {

// The leader's weapon, and the skill that the leader's equipment brings.
class HeroEquipMainSkill : public Component {
 public:
  Ref<CommonCell> cell;
  Ref<SceneObject> obj_skillIcon;
  Ref<Image> skillIcon, img_skillstate;

  void setData(const Ref<User_pet>& role) {
    const Ref<User_equip> weapon = wornIn(role, weaponSlot);
    show(cell, bool(weapon));
    if (weapon) showSubject(cell, Any(weapon));
    // Set on each call, so that a click opens the present weapon and role. Without a weapon the
    // cell is hidden.
    cell->onPointerClick = {this, [weapon, role] { openComparison(EquipInfoData::slot, EquipInfoData::plain, weapon, role); }};

    // Cleared first, or a role without such a piece would keep the one from the last call, and a
    // click on the icon would open it. The loop then keeps the first piece that brings a skill and
    // ignores later ones.
    uWeaponSkillEquip = nullptr;
    for (const Ref<User_equip> piece : role->Equips())
      if (!uWeaponSkillEquip && !piece->BaseEquip()->skillid.empty()) uWeaponSkillEquip = piece;
    const Ref<Base_skill> skill = skillOf(uWeaponSkillEquip);
    // A skill without a picture hides the icon as well.
    show(obj_skillIcon, skill && !skill->urlPic.empty());
    if (!skill || skill->urlPic.empty()) return;
    setPicture(skillIcon, "icon/skill/" + skill->urlPic);
    setPicture(img_skillstate, skill->state.empty() ? "symbols/laurel-crown" : "symbols/sparkles");
  }

  void OnClickBtnSkillIcon() {
    if (uWeaponSkillEquip) openOver("HeroEquipSkillInfo", Any(make<HeroEquipSkillInfoVo>(uWeaponSkillEquip)));
  }

 private:
  Ref<User_equip> uWeaponSkillEquip;
};

class HeroEquipsSelectController : public UIDataController<User_pet> {
 public:
  Ref<HeroEquipsPutDown> slots;
  Ref<HeroEquipMainSkill> weapon;
  Ref<Text> txt_fightpower;

  void onCreate() override {
    watch(*this, ofHeroes | ofEquipment, {this, &HeroEquipsSelectController::UpdateUI});
    // The condition is tied to the operation by a string, so renaming OnClickMaster means changing
    // it here too.
    needs("OnClickMaster", this, &HeroEquipsSelectController::hasMastery);
  }

  void UpdateUI() override {
    // The watch on heroes and equipment also leads here, so a change may come while the page has
    // no hero.
    if (!Data()) return;
    slots->Data(Data());
    weapon->setData(Data());
    setText(txt_fightpower, shortNumber(User_pet::UserFightPower()));
    updateRed("root/role/equip");
  }

  void OnClickMaster() { openOver("EquipMaster", given(Data()->Equips())); }
  void OnClickSpare() { OpenUI("BagSelectPanelV2", {.data = 1}); }

 private:
  bool hasMastery(bool tell) const {
    // The level is tested first: a leader who is too low is told the level, and only then does the
    // number of pieces matter.
    if (!Port_EquipMaster::IsLvOpen(Data()->lv)) return unmet(tell, say("Equipment/masterFrom", Port_EquipMaster::OPEN_LV));
    return Port_EquipMaster::IsEquipsEnough(Data()->Equips()) || unmet(tell, "Equipment/masterNeeds");
  }
};

// Takes the page that is already below the place, if there is one, and only gives it the new hero.
// Otherwise it makes the page first.
template <class Page> bool putPage(const Ref<SceneObject>& place, const Ref<User_pet>& hero) {
  const Ref<Page> there = place->getBelow<Page>();
  (there ? there : putPart<Page>(place))->Data(hero);
  return true;
}

// The leader's panel gets the page with weapon, skill and power, a hero's panel only the slots.
static const Answer pagesOffered[]{
    {heroes::roleEquipPanel, putPage<HeroEquipsSelectController>},
    {heroes::heroEquipPanel, putPage<HeroEquipsPutDown>},
};

}  // namespace

DESCRIBE("zelq.ui.hero.HeroEquipMainSkill", HeroEquipMainSkill, void, cell, obj_skillIcon, skillIcon, img_skillstate, OnClickBtnSkillIcon);
DESCRIBE("zelq.ui.equip.HeroEquipsSelectController", HeroEquipsSelectController, void, slots, weapon, txt_fightpower, OnClickMaster,
         OnClickSpare);

}  // namespace equipment
