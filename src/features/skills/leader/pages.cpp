/*
 * Draws a leader's skills for one career at a time and sends what the player changes there.
 * UpdateUI settles the career first and then calls showSkills, which every page overrides to turn
 * hero data into records and pass them to fill. A tap goes from the cell through tapped to
 * onClickSkill, which opens a panel or, on the last page, moves the selection. While a page is
 * enabled, PetPort's change event draws it again, so requests need not patch the cells themselves.
 */
#include "features/skills/leader/pages.h"

#include "data/heroes/PetPort.h"
#include "engine/motion/animator.h"
#include "features/skills/raising.h"
#include "services/Language.h"
#include "services/readingTime.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/badges/looks.h"
#include "ui/blocks.h"
#include "ui/popups/pieces.h"
#include "ui/top/MainTopBtn.h"

namespace skills {

DESCRIBE("RoleSkillPage", RoleSkillPage, void, tabController, aoyiSkillCells, OnClickChangePage, UpdateAoyiUI);
DESCRIBE("RoleSkillPageWithPanel", RoleSkillPageWithPanel, RoleSkillPage, panelSkill, panelLvUp);
DESCRIBE("zelq.ui.hero.SkillUIAnimEvent", SkillUIAnimEvent, void, skillEnd, aoyiEnd, bgAlphaEvent);
DESCRIBE("zelq.ui.hero.SkillSystemController_MainRole", SkillSystemController_MainRole, RoleSkillPage, rimg_normalAttack, normalSkillCells);
DESCRIBE("zelq.ui.hero.SkillSystemRoleV2", SkillSystemRoleV2, RoleSkillPageWithPanel, bgload, animRun, contSkillNormal, contSkillAoyi,
         txtTipOpen, normalSkillCells, onClickChangSkillAoyi);
DESCRIBE("zelq.ui.hero.SkillSystemRoleV3", SkillSystemRoleV3, RoleSkillPageWithPanel, skillPuts, onClickDownAllSkill);
DESCRIBE("zelq.ui.hero.SkillSystemRoleV4", SkillSystemRoleV4, RoleSkillPage, aoyiIconCell, txtName, txtLv, txtInfo, txtInfo2, cost,
         OnClickSkillLvUp);

// --- all pages

void RoleSkillPage::UpdateUI() {
  // A career of 0 means that none is chosen yet. resetUI sets at least 1 before it calls UpdateUI
  // again, so this detour is taken once and can't loop.
  if (career == 0) return resetUI();
  show(tabController, hasSeveralCareers(*Data()));
  showSkills();
}

// Careers count from 1 and tabs from 0, so career 3 selects tab 2. The career is stored before the
// tab switches: if the switch reports back through OnClickChangePage(2), that call finds career 3
// already set and does nothing.
void RoleSkillPage::resetUI() {
  career = std::max(1, Data()->curCareer());
  if (hasSeveralCareers(*Data())) tabController->OnSwitchTab(career - 1);
  UpdateUI();
}

// The port is checked first because it may be gone by the time the page closes.
void RoleSkillPage::onDisable() {
  if (port<PetPort>()) port<PetPort>()->onValueChanged.removeAll(this);
  cancelAll();
}

void RoleSkillPage::changeValue() {
  if (Data()) UpdateUI();
}

void RoleSkillPage::OnClickChangePage(int page) {
  // The exchange stores the new career and compares the old one in a single step: with career 2,
  // page 1 gives 2 again and nothing is redrawn. Data is tested first, so a page without a hero
  // keeps its career as it was.
  if (!Data() || std::exchange(career, page + 1) == page + 1) return;
  // Must come before UpdateUI. The page with details drops its selection here; otherwise
  // showSkills would look for a skill of the career just left.
  careerChanged();
  UpdateUI();
}

// Cells decide how much is shown: skills beyond the last cell are left out, and cells beyond the
// last skill get null. The tap handler is set anew on every draw, so a page may rely on tapped for
// whatever it passes in here.
void RoleSkillPage::fill(const Cells& cells, const SkillCells& skills) {
  for (size_t i = 0; i < cells.size(); ++i) {
    cells[i]->OnClickCell = {this, &RoleSkillPage::tapped};
    cells[i]->Data(i < skills.size() ? skills[i] : nullptr);
  }
}

// A newly opened skill loses its red dot.
void RoleSkillPage::tapped(const Ref<SkillSystemCellVo>& skill) {
  if (RoleSkillLook::OnClickRoleSkill(skill->type, skill->career, skill->index)) updateRed("root/role");
  onClickSkill(skill);
}

// Masters have no User_skill, so these records are built without one and their bs and level stay
// unset. The constructor fills bp with the leader's own base data, which is then replaced by the
// master's. The pos is the master's place in the list for this career, and OnClickChangeCell sends
// it as the index.
void RoleSkillPage::UpdateAoyiUI() {
  const HeroesByKey& masters = Data()->BasePet()->ListAoyiFrom();
  for (size_t i = 0; i < aoyiSkillCells.size(); ++i) {
    Ref<SkillSystemCellVo> master;
    if (masters.contains(career) && i < masters.at(career).size()) {
      master = make<SkillSystemCellVo>(Data(), nullptr, SkillSystemCellVo::ultimate, career);
      master->bp = masters.at(career)[i];
      master->pos = int(i);
    }
    aoyiSkillCells[i]->OnClickCell = {this, &RoleSkillPage::OnClickChangeCell};
    showData(aoyiSkillCells[i], master);
  }
}

void RoleSkillPage::OnClickChangeCell(const Ref<SkillSystemCellVo>& master) {
  const auto status = Data()->DicAoyiStatus().find(career);
  if (status == Data()->DicAoyiStatus().end() || status->second.GetCurStatus(master->pos) == 0)
    return tip()->ViewSys(say("Skills/noMaster"));
  // The type is 0 for a tap on the master at the current position and 1 for another. With status
  // pos 1, tapping master 1 sends 0 and tapping master 0 sends 1. The reply redraws just the
  // masters.
  api(this, "Pet.equipAoyi", {{"career", career}, {"index", master->pos}, {"type", int(status->second.pos != master->pos)}},
      [this] { UpdateAoyiUI(); });
}

// Closes the details first, so that a page opened again starts with its list and not with the
// panel of a skill seen earlier.
void RoleSkillPageWithPanel::resetUI() {
  onClickSkillBack();
  RoleSkillPage::resetUI();
}

void RoleSkillPageWithPanel::onClickSkill(const Ref<SkillSystemCellVo>& skill) {
  // There are two ways back, the main back button and the panel's own onBack. Both lead to
  // onClickSkillBack, so the list returns whichever is used.
  panelLvUp->object().getOrAdd<MainBackView>()->clickBackFunc.evt.addOnce(this, &RoleSkillPageWithPanel::onClickSkillBack);
  show(panelSkill, false);
  show(panelLvUp, true);
  panelLvUp->onBack = {this, &RoleSkillPageWithPanel::onClickSkillBack};
  panelLvUp->setData(skill);
}

// --- the page with masters

void SkillSystemController_MainRole::showSkills() {
  // The first normal skill is taken as the attack, by its place in the list and not by its type.
  // It goes to the picture and is erased, so the cells start with the second skill. The check for
  // an empty list matters because erasing begin() of an empty vector is undefined.
  SkillCells skills = normalSkillsOf(Data(), career);
  setPicture(rimg_normalAttack, skills.empty() ? "" : iconOf(*skills[0]->bs));
  if (!skills.empty()) skills.erase(skills.begin());
  fill(normalSkillCells, skills);
  UpdateAoyiUI();
}

// --- the page that turns

void SkillSystemRoleV2::resetUI() {
  // The flag goes back before the base class draws, and settle runs after it because loadBG needs
  // the career that the base class has just set.
  showsArts = false;
  RoleSkillPageWithPanel::resetUI();
  settle();
}

void SkillSystemRoleV2::showSkills() {
  fill(normalSkillCells, normalSkillsOf(Data(), career));
  fill(aoyiSkillCells, ultimatesOf(Data(), career));
  for (const Ref<SkillSystemCell_MainRole>& cell : aoyiSkillCells) cell->onClickLockSkill = {this, &SkillSystemRoleV2::onClickLockSkill};
}

// Starts the turn and leaves the switch of the two containers to settle, which both end events
// call. The background changes earlier, on bgAlphaEvent, and showsArts is flipped before that so
// loadBG already sees the new side. The clip skillNormal plays on the way to the arts, skillAoyi
// on the way back.
void SkillSystemRoleV2::onClickChangSkillAoyi() {
  SkillUIAnimEvent& events = *animRun->get<SkillUIAnimEvent>();
  events.skillEndCB = events.aoyiEndCB = {this, &SkillSystemRoleV2::settle};
  events.bgAlphaCB = {this, &SkillSystemRoleV2::loadBG};
  TipPort::ViewBlock();
  turning = true;
  showsArts = !showsArts;
  animRun->get<Animator>()->Play(showsArts ? "skillNormal" : "skillAoyi");
  burst(animRun->get<Box>());
}

// Also called when no turn is running, from resetUI and onDisable. The exchange on turning makes
// sure that one ViewBlock is answered by one ViewUnblock.
void SkillSystemRoleV2::settle() {
  if (std::exchange(turning, false)) TipPort::ViewUnblock();
  show(contSkillNormal, !showsArts);
  show(contSkillAoyi, showsArts);
  loadBG();
}

// Arts have a background for their career, such as icon/skillcareer/2 for career 2. The skills
// side passes an empty name.
void SkillSystemRoleV2::loadBG() { setPicture(bgload, showsArts ? "icon/skillcareer/" + text(career) : ""); }

void SkillSystemRoleV2::onClickLockSkill(const std::string& why) {
  setText(txtTipOpen, why);
  // Drops the timer of an earlier tap, which would otherwise clear the new text before it could be
  // read.
  cancel(&SkillSystemRoleV2::tipOpenHide);
  after(readingTime(why), &SkillSystemRoleV2::tipOpenHide);
}

void SkillSystemRoleV2::onDisable() {
  RoleSkillPage::onDisable();
  // If the page closes in mid-turn, the end event may not arrive. Without this call the screen
  // would stay blocked.
  settle();
  tipOpenHide();
}

// --- the page with slots

static SkillCells withoutAttacks(SkillCells skills, bool withChildren) {
  std::erase_if(skills, [&](const auto& skill) { return skill->bs->type == attackSkill || (!withChildren && skill->bs->parent_id); });
  return skills;
}

void SkillSystemRoleV3::onCreate() {
  // The condition reads listVo when it is asked, so it follows the latest draw. One skill in a
  // slot is enough.
  needs("onClickDownAllSkill", this, [this](bool tell) {
    return std::ranges::any_of(listVo, [](const auto& skill) { return skill->isPutOn(); }) || unmet(tell, "Skills/noneInSlots");
  });
}

// The drag setting is shared under pageDragTag, the tag that slot() also uses, and lasts while the
// page is enabled. Putting, replacing and removing all end in toApi, which works out the
// difference itself and needs no details of the drag.
void SkillSystemRoleV3::onEnable() {
  RoleSkillPage::onEnable();
  FollowObjVoSetting drags;
  drags.onNewRes = fillsDragged(*this);
  drags.onPutRes = {this, &SkillSystemRoleV3::toApi};
  drags.onReplaceRes = {this, &SkillSystemRoleV3::toApi};
  drags.onRemoveRes = {this, &SkillSystemRoleV3::toApi};
  FollowObjVo::AddSetting(pageDragTag, drags);
}

void SkillSystemRoleV3::onDisable() {
  RoleSkillPage::onDisable();
  FollowObjVo::RemoveSetting(pageDragTag);
}

// listVo keeps skills and arts in one list, which the slots, the request and the button's
// condition read later. Child skills stay in. The cells learn that they can be dragged before fill
// gives them data.
void SkillSystemRoleV3::showSkills() {
  listVo = withoutAttacks(normalSkillsOf(Data(), career), true);
  for (const Ref<SkillSystemCellVo>& art : ultimatesOf(Data(), career)) listVo.push_back(art);
  for (const Ref<SkillSystemCell_MainRole>& cell : aoyiSkillCells) cell->dragsToSlots = true;
  fill(aoyiSkillCells, listVo);
  initSkillPut();
}

// Empties each slot before filling it, so a skill that has moved leaves no copy behind. Slots are
// numbered from 1 in putPos, so slot 0 here takes the skill with putPos 1. During the tutorial the
// first two slots are disabled.
void SkillSystemRoleV3::initSkillPut() {
  constexpr size_t closedInTutorial = 2;
  for (size_t i = 0; i < skillPuts.size(); ++i) {
    slot(i)->removeFollow();
    slot(i)->target()->enable(i >= closedInTutorial || !isTeach());
    for (const Ref<SkillSystemCellVo>& skill : listVo)
      if (skill->putPos == int(i) + 1) slot(i)->addFollow(skill->skillUser);
  }
}

// Sends changes that follow each other quickly in one request.
void SkillSystemRoleV3::toApi() {
  // Each change restarts the wait, so toApi2 compares the slots once they have come to rest.
  cancel(&SkillSystemRoleV3::toApi2);
  after(.1, &SkillSystemRoleV3::toApi2);
}

// Compares what the slots hold now with the positions in the records and asks for the differences;
// an id of 0 means an empty slot. If skill 11 moves from slot 1 to slot 3, before is 11,0,0 and
// now is 0,0,11. Slot 3 sends skillid 11, while slot 1 sends nothing because 11 is still in use.
// Had 11 been taken out altogether, slot 1 would send remove.
void SkillSystemRoleV3::toApi2() {
  std::vector<int> now(skillPuts.size()), before(skillPuts.size());
  for (size_t i = 0; i < now.size(); ++i) now[i] = slot(i)->skill() ? slot(i)->skill()->skillid : 0;
  // A putPos of 0 means that the skill is in no slot, and one past the last slot has no place in
  // the vector, so both are passed over.
  for (const Ref<SkillSystemCellVo>& skill : listVo)
    if (skill->putPos > 0 && size_t(skill->putPos) <= before.size()) before[size_t(skill->putPos) - 1] = skill->bs->id;

  Json ask{{"career", career}};
  bool anyPut = false;
  for (size_t i = 0; i < now.size(); ++i) {
    if (now[i] == before[i]) continue;
    if (now[i]) {
      ask.set(text(i + 1), {{"skillid", now[i]}});
      burst(skillPuts[i]);
      anyPut = true;
    } else if (!std::ranges::count(now, before[i])) ask.set(text(i + 1), {{"remove", "1"}});
  }
  if (anyPut) playKeySound("SkillPut");
  api(this, "Skill.equipSKillOrAoyi", ask, [] { teachNext("SkillPut"); });
}

void SkillSystemRoleV3::onClickDownAllSkill() {
  if (tooFast(ctTime, 1)) return;
  // Several slots may call toApi here, but its delay turns them into one request.
  for (size_t i = 0; i < skillPuts.size(); ++i)
    if (slot(i)->removeFollow()) toApi();
}

// --- the page with details

void SkillSystemRoleV4::showSkills() {
  SkillCells skills = normalSkillsOf(Data(), career);
  // Child skills get no cell of their own. setTextInfo adds their text to that of the parent.
  std::erase_if(skills, [](const auto& skill) { return skill->bs->parent_id != 0; });
  const SkillCells arts = ultimatesOf(Data(), career);
  const Ref<SkillSystemCellVo> art = arts.empty() ? nullptr : arts.back();

  // The records are built anew on each draw, so the selection is carried over by its bs. The
  // matching new record replaces the old one, which brings the current level after a raise.
  // Without a selection the first skill is chosen, provided it has been learned.
  Ref<Base_skill> chosen = currSelectSkill ? currSelectSkill->bs : nullptr;
  if (!chosen && !skills.empty() && skills[0]->skillLv > 0) chosen = skills[0]->bs;
  for (const SkillCells& kind : {skills, arts})
    for (const Ref<SkillSystemCellVo>& skill : kind)
      if (skill->bs == chosen) {
        currSelectSkill = skill;
        skill->isSelect = true;
      }

  // Comes after the loop, so that the cells are drawn with isSelect already set.
  fill(aoyiSkillCells, skills);
  fill({aoyiIconCell}, {art});
  setTextInfo();
}

void SkillSystemRoleV4::onClickSkill(const Ref<SkillSystemCellVo>& skill) {
  currSelectSkill = skill;
  showSkills();
}

void SkillSystemRoleV4::setTextInfo() {
  // Switching the button off without a selection keeps OnClickSkillLvUp from opening the panel
  // with null.
  allow(buttonOf(*this, "OnClickSkillLvUp"), bool(currSelectSkill));
  if (!currSelectSkill) return;
  // Reads the full list again, because showSkills has removed the child skills from its own. A
  // child is found by a parent_id equal to the chosen skill's id, and its info goes on a new line.
  const SkillCells all = normalSkillsOf(Data(), career);
  const auto child = std::ranges::find(all, currSelectSkill->bs->id, [](const auto& skill) { return skill->bs->parent_id; });
  setText(txtName, currSelectSkill->bs->name);
  setText(txtLv, say("Number/levelInFull", currSelectSkill->skillLv));
  setText(txtInfo, currSelectSkill->skillUser->Info() + (child == all.end() ? "" : "\n" + (*child)->skillUser->Info()));
  setText(txtInfo2, currSelectSkill->bs->info2);
  cost->set(priceOf(*currSelectSkill).all());
}

void SkillSystemRoleV4::OnClickSkillLvUp() { SkillLvUpPanel::open(currSelectSkill); }

}  // namespace skills
