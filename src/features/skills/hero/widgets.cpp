/*
 * Fills the small cells and the tactic bubble of the skill pages, turning one record at a time
 * into texts and a picture. Most of them redraw in UpdateUI from Data(), while HeroSpiritSkillCell
 * is handed its table row directly. SkillDisplayerCell also passes touches to its owner through a
 * single callback.
 */
#include "features/skills/hero/widgets.h"

#include "data/heroes/PetPort.h"
#include "engine/interface/screen.h"
#include "features/heroes/requests.h"
#include "ui/panels/skillTips.h"

namespace skills {

DESCRIBE("zelq.ui.hero.SkillPointCell", SkillPointCell, void, img_icon, txt_num);
DESCRIBE("zelq.ui.hero.SkillDisplayerCell", SkillDisplayerCell, void, img_skill, txt_name);
DESCRIBE("zelq.ui.hero.HeroSpiritSkillCell", HeroSpiritSkillCell, void, icon, txtName, txtInfo);
DESCRIBE("zelq.ui.hero.HeroPetSkillCell", HeroPetSkillCell, void, txtName, txtInfo);
DESCRIBE("zelq.ui.hero.HeroPetSkillController", HeroPetSkillController, TableViewList<HeroPetSkillCell>);
DESCRIBE("zelq.ui.hero.TipTacticsInfo", TipTacticsInfo, void, txtSkillName, txtContent, txtMainCD, txtNextInfo, Hide);

void SkillPointCell::UpdateUI() {
  setPicture(img_icon, pointIcon(Data().BaseData()));
  setText(txt_num, "X" + text(Data().num));
}

void SkillDisplayerCell::UpdateUI() {
  setPicture(img_skill, iconOf(*Data()->BSkill()));
  setText(txt_name, Data()->BSkill()->name);
}

void SkillDisplayerCell::onCreate() {
  img_skill->stops = true;
  TouchEvents& touches = *img_skill->object().getOrAdd<TouchEvents>();
  // One handler serves three events and tells them apart by code. Data() is read at the time of
  // the touch, so a cell that has been given another skill reports the new one.
  for (const auto& [event, code] : {std::pair(&touches.onDown, pressed), {&touches.onUp, released}, {&touches.onExit, left}})
    event->add(this, [this, code] { OnPointerHandler(code, Data(), seenAt(*img_skill).middle()); });
}

void HeroSpiritSkillCell::setData(const Base_skill& data) {
  setText(txtName, data.name);
  // Info() belongs to User_skill, so a temporary one is built around the table row's id.
  setText(txtInfo, User_skill(1, 0, data.id, 0).Info());
  setPicture(icon, iconOf(data));
}

void HeroPetSkillController::SetData(const Ref<User_pet>& userPet, bool isShow) {
  object().setActive(isShow);
  if (!isShow) return;
  // The table's id is compared with the hero's pid, so a hero without a row gets an empty list.
  SetList(PetPort::ListBasePetskill.all(), [&](const Base_pet_skill& row) { return as<int>(row.id) == userPet->pid; });
  Reload();
}

void TipTacticsInfo::UpdateUI() {
  const TipTacticsInfoVo& vo = *Data();
  const int opensAt = heroes::tacticOpensAt(*vo.up, vo.tacticsIndex);
  const User_skill_tactics tactics(0, vo.bst->id);
  setText(txtSkillName, vo.bst->name);
  // With opensAt 40 the note shows up to level 39 and is blank from 40 on.
  setText(txtNextInfo, vo.up->lv < opensAt ? say("Leaders/opensAtLevel", opensAt) : "");
  // The text holds a backslash followed by n as two characters, which become a real line break
  // here.
  setText(txtContent, replaced(tactics.Info(), "\\n", "\n"));
  setText(txtMainCD, tactics.GetMainSkill() ? say("Skills/cooldown", tactics.GetMainSkill()->CD()) : "");
  // Hide() switches the object off, so drawing must switch it on again.
  object().setActive(true);
  hangAbove(object().box, vo.position);
}

}  // namespace skills
