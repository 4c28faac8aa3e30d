/*
 * Shows a hero's active skills and awakenings as two rows of icons, with the details of the
 * selected one. Every redraw builds new entries, and addEntry carries the selection over by
 * comparing the skills' base records. A tap on another icon stores its entry and redraws, and
 * UpdataLvUpInfo then fills in the details. Raising works on the selected entry.
 */
#include "features/skills/hero/HeroSkillPanel.h"

#include "data/heroes/PetPort.h"
#include "features/skills/raising.h"
#include "services/Language.h"
#include "ui/blocks.h"

namespace skills {

DESCRIBE("zelq.ui.hero.SkillIconCell", SkillIconCell, void, icon, txtskilltype, ClickSelect);
DESCRIBE("zelq.ui.hero.HeroSkillPanel", HeroSkillPanel, void, skillCellRes, passiveCellRes, txt_skillname, txt_lv, txt_cd, txt_costen,
         txtInfo, txtLockTip, tipSkillInfo, cost, btnLvUp, ClickLuUp);

void SkillIconCell::UpdateUI() {
  const SkillSystemCellVo& skill = *Data()->svo;
  icon->picture = iconOf(*skill.bs);
  // addEntry lifts a locked skill to level 1, so the number is hidden here; it would claim a level
  // that the hero doesn't have.
  icon->level = Data()->isLockBD ? "" : text(skill.skillLv);
  // Being chosen hides the locked look; the details below the icons still tell that the skill is
  // locked.
  icon->state = skill.isSelect ? Cell::chosen : Data()->isLockBD ? Cell::locked : Cell::normal;
  icon->quality = skill.type == SkillSystemCellVo::ultimate ? theme::Quality::purple : theme::Quality::white;
  setText(txtskilltype, say(Data()->type == ultimateSkill  ? "Skills/art"
                            : Data()->type == passiveSkill ? "Skills/awakening"
                                                           : "Skills/skill"));
}

void HeroSkillPanel::SetData(const Ref<SkillPanelV5_VO>& vo) {
  SetTipOn(false);
  // The old selection has to go before the new data is set, so that the first entry of the new
  // hero is selected.
  currSelectSkill = nullptr;
  IsShowInfo = true;
  port<PetPort>()->onValueChanged.addOnce(this, &HeroSkillPanel::changeValue);
  Data(vo);
}

void HeroSkillPanel::changeValue(const Ref<User_pet>& hero) {
  // Compares the records themselves, not their pid: only a change to the very object on display
  // redraws.
  if (hero == Data()->up) UpdateUI();
}

void HeroSkillPanel::addEntry(Entries& to, const Ref<SkillSystemCellVo>& skill) {
  // The lock is taken from level 0 before the next line lifts the level to 1. A skill at level 0
  // is thus marked as locked, yet described with level 1.
  const Ref<SkillPanelV5_CellVO> entry = to.emplace_back(make<SkillPanelV5_CellVO>(skill, skill->bs->type, skill->skillLv == 0));
  skill->skillLv = std::max(skill->skillLv, 1);
  // With nothing selected the first entry takes the selection, and later ones are compared with
  // it. currSelectSkill then moves to the new entry, as the old one belongs to the previous
  // redraw.
  skill->isSelect = !currSelectSkill || currSelectSkill->svo->bs == skill->bs;
  if (skill->isSelect) currSelectSkill = entry;
}

void HeroSkillPanel::UpdateUI() {
  const Ref<User_pet> hero = Data()->up;
  const int career = careerOf(*hero);
  Entries actives, passives;
  // Skills with a parent_id get no icon of their own. Ultimates are added first, so one of them is
  // selected by default if there is any.
  for (const Ref<SkillSystemCellVo>& skill : ultimatesOf(hero, career))
    if (skill->bs->type == ultimateSkill && !skill->bs->parent_id) addEntry(actives, skill);
  for (const Ref<SkillSystemCellVo>& skill : normalSkillsOf(hero, career))
    if (skill->index > 0 && skill->bs->type <= activeSkill && !skill->bs->parent_id) addEntry(actives, skill);
  for (const Ref<SkillSystemCellVo>& skill : awakeningsOf(hero, career)) addEntry(passives, skill);
  ListCell = showCopies(skillCellRes, actives);
  for (const Ref<SkillIconCell>& cell : showCopies(passiveCellRes, passives)) ListCell.push_back(cell);
  for (const Ref<SkillIconCell>& cell : ListCell) cell->clickCB = {this, &HeroSkillPanel::ClickSelect};
  UpdataLvUpInfo();
}

static std::string unlockRuleOf(const SkillPanelV5_CellVO& entry) {
  const std::string closed = whyLocked(*entry.svo);
  // An awakening at level 0 is marked as locked even if no rule holds it back; then souls are
  // named as the way to it.
  return closed.empty() && entry.type == passiveSkill ? say("Skills/bySouls") : closed;
}

void HeroSkillPanel::UpdataLvUpInfo() {
  const bool open = currSelectSkill && !currSelectSkill->isLockBD;
  show(btnLvUp, open);
  needs(btnLvUp, this, [this](bool tell) { return mayRaise(*currSelectSkill->svo, tell); });
  cost->set(open ? priceOf(*currSelectSkill->svo).all() : "");
  if (!currSelectSkill) return setText(txtInfo, "");
  const SkillSystemCellVo& skill = *currSelectSkill->svo;
  const bool cast = currSelectSkill->type != passiveSkill;
  setText(txt_skillname, skill.bs->name);
  setText(txtInfo, skill.skillUser->Info());
  // Passive skills are not cast, so they show neither cooldown nor cost; a value of 0 is left out
  // too.
  setText(txt_cd, cast && skill.bs->cd ? say("Skills/cooldown", skill.bs->cd) : "");
  setText(txt_costen, cast && skill.bs->cost_sp ? say("Skills/cost") + text(skill.bs->cost_sp) : "");
  setText(txt_lv, open ? say("Number/levelInFull", skill.skillUser->lv) : "<color=#FF6400FF>" + say("Skills/notUnlocked") + "</color>");
  setText(txtLockTip, open ? "" : unlockRuleOf(*currSelectSkill));
}

void HeroSkillPanel::ClickSelect(const Ref<SkillPanelV5_CellVO>& entry) {
  // IsShowInfo holds what the next tap on the selected icon does. It starts as true with the tip
  // closed: the first tap opens the tip and stores false, the second closes it and stores true.
  if (entry->svo->isSelect) return SetTipOn(std::exchange(IsShowInfo, !IsShowInfo));
  currSelectSkill = entry;
  UpdateUI();
}

// Raises the chosen skill. A locked one has no button for it.
void HeroSkillPanel::ClickLuUp() {
  if (!currSelectSkill || currSelectSkill->isLockBD) return;
  // The selection may move on before the reply comes, so the raised skill is held here.
  const Ref<SkillSystemCellVo> skill = currSelectSkill->svo;
  raise(*skill, {this, [this, skill](const Json& reply) {
                   if (!celebrate(reply, *skill->bs)) return;
                   // The cells are searched at the time of the reply, because a redraw in between
                   // gives them new entries.
                   for (const Ref<SkillIconCell>& cell : ListCell)
                     if (cell->Data()->svo->isSelect) burst(cell->icon);
                 }});
}

}  // namespace skills
