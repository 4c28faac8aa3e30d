/*
 * Lists a hero's skills, or the awakenings when the data's type asks for them, as rows with a
 * level, a price and a button to raise them. UpdateUI settles which career is on view, empties
 * dataList and lets one of two methods refill it, and the rows are copied from that list. Each row
 * judges its own conditions and sends its own raise. Resetting the awakenings is the panel's task,
 * and its condition reads the same dataList.
 */
#include "features/skills/hero/SkillPanelV5.h"

#include "data/Base_init.h"
#include "data/general.h"
#include "data/heroes/PetPort.h"
#include "data/player/vip.h"
#include "features/skills/SkillLvUpPanel.h"
#include "features/skills/raising.h"
#include "services/Language.h"
#include "ui/blocks.h"
#include "ui/popups/pieces.h"

namespace skills {

DESCRIBE("zelq.ui.hero.SkillPanelV5_Cell", SkillPanelV5_Cell, void, skillIcon, txtName, txt_skillType, txtLv, txtNoSkillTip, txtBtn, cost,
         btnLvUp, ClickIconLvUp, ClickBtnLvUp);
DESCRIBE("zelq.ui.hero.SkillPanelV5", SkillPanelV5, void, tabController, redNodeControllers, cellRes, cellAoYi, wuHunCellObj, commonWuHun,
         txtWuHunNum, txtWuHunMaxTip, otherWay, OnClickDrill, OnClickChangePage, OnClickReset);

// --- a row

static std::string kindLabel(const SkillPanelV5_CellVO& row) {
  if (row.type == ultimateSkill) return say("Skills/secretArt");
  if (row.type == weaponSkill) return say("Skills/weapon");
  if (row.type == passiveSkill) return say("Skills/awakening");
  // listSkills gives all its rows the type activeSkill, whatever the skill is, so the skill's own
  // type has to tell them apart here.
  return row.svo->bs->type == passiveSkill  ? say("Skills/passive")
         : row.svo->bs->type == attackSkill ? say("Skills/attack")
                                            : say("Skills/skill");
}

std::string SkillPanelV5_Cell::whyClosed() const {
  const auto& [skill, kind] = std::pair(Data()->svo, Data()->type);
  // The order matters: a row may have no skill at all, which must be settled before anything is
  // read from it. An ultimate at level 0 is explained even if its row isn't marked as locked. An
  // empty result means that nothing holds the skill back.
  if (!skill) return say("Skills/swordsBring");
  if (kind == ultimateSkill && skill->skillLv == 0) return whenUltimateOpens(skill->up->pid);
  if (!Data()->isLockBD) return "";
  if (kind == passiveSkill) return whyLocked(*skill);
  const Ref<Base_skill_open> rule = openRuleOf(*skill->up, *skill->bs);
  return rule ? rule->InfoTip(nullptr) : "";
}

void SkillPanelV5_Cell::UpdateUI() {
  const Ref<SkillSystemCellVo> skill = Data()->svo;
  // An awakening counts as learned even at level 0, because its first raise is what teaches it: at
  // level 0 of 5 the button shows, labelled "learn". Testing skill first also keeps rises from
  // reading a missing one.
  const bool awakens = Data()->type == passiveSkill, learned = skill && (skill->skillLv > 0 || awakens),
             rises = learned && skill->skillLv < topLevelOf(*skill);
  skillIcon->picture = skill ? iconOf(*skill->bs) : "";
  skillIcon->state = !skill ? Cell::empty : Data()->isLockBD || !learned ? Cell::locked : Cell::normal;
  skillIcon->quality = Data()->type == activeSkill ? theme::Quality::white : theme::Quality::purple;
  setText(txtName, skill ? skill->bs->name : say("Skills/noWeaponSkill"));
  setText(txt_skillType, kindLabel(*Data()));
  // listSkills lifts a locked skill to level 1, so level and price are held back while the row is
  // locked.
  setText(txtLv, learned && (awakens || !Data()->isLockBD) ? say("Skills/levelOfTop", skill->skillLv, topLevelOf(*skill)) : "");
  setText(txtNoSkillTip, whyClosed());
  cost->set(rises && !Data()->isLockBD ? priceOf(*skill).all() : "");
  show(btnLvUp, rises);
  setText(txtBtn, say(skill && skill->skillLv == 0 ? "Skills/learn" : "Popups/levelUp"));
  needs(btnLvUp, this, &SkillPanelV5_Cell::ready);
}

// For an awakening, the button only opens its popup, which says what is missing.
bool SkillPanelV5_Cell::ready(bool tell) const {
  const SkillSystemCellVo& skill = *Data()->svo;
  // A locked awakening of a hero at level 0 is not stopped here; it goes on to the checks of
  // materials and of raising.
  if (Data()->isLockBD && (Data()->type == activeSkill || skill.up->lv > 0)) return unmet(tell, whyClosed());
  // Without tell the same awakening goes on to the real checks, so the two ways of asking can give
  // different answers.
  if (tell && Data()->type == passiveSkill && skill.up->lv > 0) return true;
  return holdsMaterials(skill, tell) && mayRaise(skill, tell);
}

void SkillPanelV5_Cell::ClickIconLvUp() {
  // The weapon row can stand without a skill, and then has no details to open.
  if (Data()->svo) SkillLvUpPanel::open(Data()->svo);
  else tip()->ViewSys(say("Skills/notOpen"));
}

void SkillPanelV5_Cell::ClickBtnLvUp() {
  if (Data()->type == passiveSkill) return ClickIconLvUp();
  // A redraw may give this row another entry before the reply comes, so the raised skill is held
  // here.
  const Ref<SkillSystemCellVo> skill = Data()->svo;
  raise(*skill, {this, [this, skill](const Json& reply) {
                   if (celebrate(reply, *skill->bs)) {
                     burst(skillIcon);
                     burst(btnLvUp);
                   }
                 }});
  holdUntilAnswered(btnLvUp);
}

// --- the panel

void SkillPanelV5::onCreate() { needs("OnClickReset", this, &SkillPanelV5::mayReset); }

void SkillPanelV5::SetData(const Ref<SkillPanelV5_VO>& data, bool isSwitch) {
  // 0 stands for "not chosen yet" and makes UpdateUI start from the hero's own career. Without
  // isSwitch the page on view stays. This must be set before the data.
  if (isSwitch) curCareer = 0;
  Data(data);
}

void SkillPanelV5::onDisable() {
  if (port<PetPort>()) port<PetPort>()->onValueChanged.removeAll(this);
}

void SkillPanelV5::changeValue(const Ref<User_pet>& hero) {
  // A change can arrive before there is any data. Only the very record on display counts.
  if (Data() && hero == Data()->up) UpdateUI();
}

void SkillPanelV5::UpdateUI() {
  const User_pet& hero = *Data()->up;
  const bool awakening = Data()->type == SkillPanelV5_VO::JueXing, chooses = !awakening && hasSeveralCareers(hero);
  if (!chooses || curCareer == 0) curCareer = careerOf(hero);
  show(tabController, chooses);
  // Careers count from 1 and tabs from 0: career 2 is tab 1. If the switch leads back to
  // OnClickChangePage, the page already matches curCareer and no second redraw starts.
  if (chooses && tabController->curIndex != curCareer - 1) tabController->OnSwitchTab(curCareer - 1);
  for (size_t i = 0; i < redNodeControllers.size(); ++i)
    redNodeControllers[i]->SetNodeName(hero.IsRole() ? format("root/hero/p_{0}/normal/skill/career_{1}", hero.pid, i + 1) : "none");
  show(wuHunCellObj, awakening);
  show(otherWay, !awakening && !hero.IsRole() && hero.lv > 0);
  // The list must be emptied first, since both methods below only append to it.
  dataList.clear();
  awakening ? listAwakenings() : listSkills();
  showCopies(cellRes, dataList);
}

void SkillPanelV5::listSkills() {
  const Ref<User_pet> hero = Data()->up;
  for (const Ref<SkillSystemCellVo>& skill : normalSkillsOf(hero, curCareer)) {
    if (skill->bs->parent_id) continue;
    // The lock is read from level 0 before the next line lifts the level to 1; the other way round
    // no row would be locked.
    dataList.push_back(make<SkillPanelV5_CellVO>(skill, activeSkill, skill->skillLv == 0));
    skill->skillLv = std::max(skill->skillLv, 1);
  }
  const SkillCells arts = ultimatesOf(hero, curCareer);
  // A leading hero's extra cell is for the weapon's skill, and the entry may be empty there. Other
  // heroes show the last of their ultimates, if they have one.
  if (hero->IsRole()) showData(cellAoYi, make<SkillPanelV5_CellVO>(equipSkillOf(hero, curCareer), weaponSkill));
  else showData(cellAoYi, arts.empty() ? nullptr : make<SkillPanelV5_CellVO>(arts.back(), arts.back()->bs->type));
}

void SkillPanelV5::listAwakenings() {
  const Ref<User_pet> hero = Data()->up;
  const Base_init& constants = *port<Base_init>();
  // Here the lock comes from whyLocked and the level stays as it is. An awakening at level 0 can
  // therefore be open and ready to learn, and mayReset can tell learned ones by their level.
  for (const Ref<SkillSystemCellVo>& skill : awakeningsOf(hero, curCareer))
    if (skill->bs->type == passiveSkill && !skill->bs->parent_id)
      dataList.push_back(make<SkillPanelV5_CellVO>(skill, passiveSkill, !whyLocked(*skill).empty()));
  show(cellAoYi, false);
  const auto soul = make<CommonCellData>(Any(format("wh_{0}:1", hero->pid)));
  soul->hideNum = true;
  commonWuHun->Data(soul);
  setText(txtWuHunNum, format("{0}/{1}", hero->wh, constants.wh_max));
  setText(txtWuHunMaxTip, say("Skills/soulsAtMost", constants.wh_max));
}

void SkillPanelV5::OnClickChangePage(int page) {
  // Page 1 is career 2. Tapping the page already on view changes nothing and draws nothing.
  if (Data() && std::exchange(curCareer, page + 1) != page + 1) UpdateUI();
}

static Ref<Base_cost_get> nextReset(const User_pet& hero) {
  constexpr int awakeningResets = 5;
  const Ref<Base_vip> vip = Base_vip::ofPlayer();
  // resetwhnum counts the resets already made and also picks the price. With 3 allowed and 2 made,
  // the price is looked up with 2; with 3 made there is none, and the result is null.
  return vip && vip->wh_restTimes > hero.resetwhnum ? Base_cost_get::GetBase(awakeningResets, hero.resetwhnum) : nullptr;
}

bool SkillPanelV5::mayReset(bool tell) const {
  // Having nothing to reset is reported before having no resets left.
  if (std::ranges::none_of(dataList, [](const auto& row) { return row->svo->skillLv > 0; })) return unmet(tell, "Skills/noneAwakened");
  return nextReset(*Data()->up) || unmet(tell, "Skills/noResets");
}

void SkillPanelV5::OnClickReset() {
  // Relies on mayReset having found a next reset. Price and pid are fixed before the question, so
  // the answer applies to the hero and the price that the player was shown.
  const int price = nextReset(*Data()->up)->costSpar(), pid = Data()->up->pid;
  const auto reset = [this, price, pid] {
    // Rubies are checked only after the answer, because the player's stock may change while the
    // question is open.
    if (hasRubies(price)) api(this, "Skill.ResetAwakeSkillNum", {{"pid", pid}}, [] { tip()->ViewSys(say("Skills/wasReset")); });
  };
  tip()->ViewAnswer(say("Skills/askReset", Func::MoneyItemToIcon("spar:" + text(price), 40, {}, true)), {this, reset});
}

}  // namespace skills
