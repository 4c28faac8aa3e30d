/*
 * Shows a skill's name, picture and description. A User_skill leads to its base row; a Base_skill
 * alone has no description here, so that text is emptied.
 */
#include "ui/panels/TipPetHeroSkillCell.h"

#include "ui/panels/skillTips.h"

DESCRIBE("TipPetHeroSkillCell", TipPetHeroSkillCell, void, img_skillIcon, txt_name, txt_info);

void TipPetHeroSkillCell::UpdateUI() {
  const Ref<User_skill> own = Data().as<User_skill>();
  const Ref<Base_skill> row = own ? own->BSkill() : Data().as<Base_skill>();
  if (!row) return;
  setText(txt_name, row->name);
  setText(txt_info, own ? own->Info() : "");
  setPicture(img_skillIcon, "icon/skill/" + row->urlPic);
}
