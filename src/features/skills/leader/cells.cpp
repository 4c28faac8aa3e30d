/*
 * Draws one cell of the leader's skill pages and handles the tap on it. A record with a base skill
 * is drawn as that skill; one without is taken as a master, and a master with no art to show
 * becomes an empty cell with a padlock. Taps on masters and opened skills go to OnClickCell, while
 * a closed skill answers with the condition that opens it.
 */
#include "features/skills/leader/cells.h"

#include "data/heroes/HeroTables.h"
#include "data/heroes/User_pet.h"
#include "data/player/UserPort.h"
#include "features/skills/raising.h"
#include "services/Language.h"
#include "ui/badges/RedNodeController.h"

namespace skills {

DESCRIBE("zelq.ui.hero.SkillSystemCell_MainRole", SkillSystemCell_MainRole, void, rimg_icon, txt_skillName, txtLv, txt_skillInfo, lvUpTip,
         OnClickBtnCell);

Question<std::string()> teachTarget;

// A secret art opens with a grade, all other skills with a level.
static std::string whenOpens(const SkillSystemCellVo& skill) {
  const Ref<Base_skill_open> rule = skill.bs->type == ultimateSkill ? nullptr : openRuleOf(*skill.up, *skill.bs);
  return rule ? say("Skills/atLeaderLevel", rule->lv) : whenUltimateOpens(skill.up->pid);
}

void SkillSystemCell_MainRole::UpdateUI() {
  const SkillSystemCellVo& skill = *Data();
  if (!skill.bs) return showMaster();
  const int lv = skill.skillLv;
  const bool atTop = lv >= topLevelOf(skill);
  rimg_icon->picture = iconOf(*skill.bs);
  // Locked comes before chosen, so an unlearned skill looks locked even while it is selected.
  rimg_icon->state = lv == 0 ? Cell::locked : skill.isSelect ? Cell::chosen : Cell::normal;
  rimg_icon->quality = skill.bs->type == ultimateSkill ? theme::Quality::purple : theme::Quality::white;
  // An unlearned skill, or one already put on, can't be dragged; the call is still made so that
  // the cell's drag state follows its present skill.
  if (dragsToSlots) offerDrag(*rimg_icon, skill.skillUser, pageDragTag, lv > 0 && !skill.isPutOn());
  redDot(rimg_icon, newsOf(skill));
  setText(txt_skillName, skill.bs->name);
  setText(txtLv, lv == 0 ? whenOpens(skill) : atTop ? say("Popups/atHighestLevel") : say("Number/levelInFull", lv));
  setText(txt_skillInfo, "");
  // Hidden as well when the skill has reached the player's level: at player level 30 a skill of
  // level 29 shows the mark and one of level 30 doesn't.
  show(lvUpTip, lv > 0 && !atTop && lv != loadedPlayer()->lv);
  lvUpTip->get<Image>()->tint = mayRaise(skill, false) ? Colour() : Colour(theme::ash, .5f);  // grey until the skill can be raised
}

// Shows a master with the secret art that this master teaches.
void SkillSystemCell_MainRole::showMaster() {
  const SkillSystemCellVo& master = *Data();
  const Ref<Base_skill> art = HeroTables::ListBaseSkill.find(master.bp->aoyi);
  if (!art || master.up->BasePet()->aoyi == 0) return UpdateUINull();
  const auto& states = master.up->DicAoyiStatus();
  // A career with no entry gets a default status, so the lookup can't throw.
  const AoyiStatus status = states.contains(master.career) ? states.at(master.career) : AoyiStatus();
  rimg_icon->picture = iconOf(*art);
  // A status of 0 means locked and is tested first; otherwise the master whose pos is stored in
  // the status is the chosen one.
  rimg_icon->state = status.GetCurStatus(master.pos) == 0 ? Cell::locked : status.pos == master.pos ? Cell::chosen : Cell::normal;
  setText(txt_skillName, art->name);
  setText(txtLv, "");
  setText(txt_skillInfo, say("Skills/master", master.bp->name));
  redDot(rimg_icon, "none");
  show(lvUpTip, false);
}

// Must undo whatever an earlier record left in the cell, including the drag offer, or the former
// skill could still be dragged from an empty cell.
void SkillSystemCell_MainRole::UpdateUINull() {
  rimg_icon->picture = "";
  rimg_icon->state = Cell::empty;
  rimg_icon->symbol = "padlock";
  if (dragsToSlots) offerDrag(*rimg_icon, nullptr, pageDragTag, false);
  for (const Ref<Text>& label : {txt_skillName, txtLv, txt_skillInfo}) setText(label, "");
  redDot(rimg_icon, "none");
  show(lvUpTip, false);
}

void SkillSystemCell_MainRole::OnClickBtnCell() {
  const Ref<SkillSystemCellVo> skill = Data();
  if (!skill) return;
  // During a lesson a tap counts just on a secret art, and just while the lesson points at
  // SkillCellInfoAoyi.
  if (isTeach() && (skill->type != SkillSystemCellVo::ultimate || teachTarget() != "skillCont/SkillCellInfoAoyi")) return;
  // Masters leave before the level test, because whenOpens needs a base skill.
  if (!skill->bs) return OnClickCell(skill);
  if (skill->skillLv == 0) {
    const std::string why = whenOpens(*skill);
    // A page that sets onClickLockSkill shows the reason itself; otherwise it appears as a tip.
    return onClickLockSkill ? onClickLockSkill(why) : tip()->ViewSys(why);
  }
  if (loadedPlayer()->teachID == 0) return;
  OnClickCell(skill);
  teachNext("ClickSkill");
}

}  // namespace skills
