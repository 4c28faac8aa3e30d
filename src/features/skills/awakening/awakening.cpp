/*
 * Draws a hero's awakening slots and lets the player study, raise, keep or forget the skills in
 * them. The controller owns the hero, the forgetting mode and the locks by slot, and hands each
 * cell its share of them on every redraw. A cell doesn't change its own lock: it calls back, and
 * the controller flips the lock and redraws. A changed hero record passes through SetData, which
 * ends the forgetting mode and clears the locks.
 */
#include "features/skills/awakening/awakening.h"

#include "data/heroes/PetPort.h"
#include "data/items/ItemPort.h"
#include "data/player/UserPort.h"
#include "features/skills/SkillLvUpPanel.h"
#include "features/skills/raising.h"
#include "services/Language.h"
#include "ui/blocks.h"

namespace skills {

DESCRIBE("zelq.ui.hero.HeroSkillAwakeCell", HeroSkillAwakeCell, void, img_skill, txt_skillName, txt_skillLv, txt_openlv, txtLock, cost,
         btnUpgrade, btnStudy, btnLock, OnClickBtnStudy, OnClickBtnUpgrade, OnClickIconLvUp, OnClickBtnLockSkill);
DESCRIBE("zelq.ui.hero.HeroSkillAwakeController", HeroSkillAwakeController, void, obj_pref, obj_normal, obj_forget, cell_cost, cell_forget,
         cell_lock, txt_num, btn_reset, str_forget, str_lock, OnClickResetSkill, OnClickCancel, OnClickConfirm2ResetSkills);

static const Table<Base_skill_awake_back> forgetTerms{"base_skill_awake_back"};

Ref<Base_skill_awake_back> forgetTermsOf(int lv) {
  // There may be no row for a level, so callers test the result before they read a price.
  return forgetTerms.first([&](const Base_skill_awake_back& row) { return row.lv == lv; });
}

// --- a slot

Ref<SkillSystemCellVo> HeroSkillAwakeCell::skill() const {
  const Ref<User_skill> own = Data().slot.USkill();
  // A new object is made on each call, so two results can't be compared by pointer. An empty slot
  // gives null.
  return own && own->BSkill() ? make<SkillSystemCellVo>(Data().up, own, SkillSystemCellVo::normal, Data().up->base_Property()->career)
                              : nullptr;
}

void HeroSkillAwakeCell::UpdateUI() {
  const HeroSkillAwakeCellVo& row = Data();
  const Ref<SkillSystemCellVo> own = skill();
  const std::string closed = own ? "" : whyClosed();
  // rises needs the normal mode and terms needs the forgetting mode, so at most one of them sets
  // the price below. A skill at level 3 of 5 shows the price of raising it; in forgetting mode it
  // shows cost_lock if it is locked and cost_back if not.
  const bool rises = own && !row.forgetting && own->skillLv < own->bs->maxlv;
  const Ref<Base_skill_awake_back> terms = own && row.forgetting ? forgetTermsOf(own->skillLv) : nullptr;
  img_skill->picture = own ? iconOf(*own->bs) : "";
  img_skill->state = own ? Cell::normal : Cell::empty;
  img_skill->symbol = closed.empty() ? "spell-book" : "padlock";
  img_skill->corner = own && row.forgetting && row.isLock ? "padlock" : "";
  setText(txt_skillName, own ? say("Skills/awakened", own->bs->name) : closed.empty() ? say("Skills/emptySlot") : "");
  setText(txt_skillLv, own ? say("Skills/levelOfTop", own->skillLv, own->bs->maxlv) : "");
  setText(txt_openlv, own ? own->skillUser->Info() : closed);
  // The slot is read again when the condition is asked. Gold is looked at first, so when both are
  // short the materials are not checked.
  needs(btnUpgrade, this,
        [this](bool tell) { return canPay("gold:" + text(priceOf(*skill()).gold), tell) && holdsMaterials(*skill(), tell); });
  cost->set(rises ? priceOf(*own).all() : !terms ? "" : row.isLock ? terms->cost_lock : terms->cost_back);
  show(btnUpgrade, rises);
  show(btnStudy, !own && closed.empty() && !row.forgetting);
  show(btnLock, own && row.forgetting);
  setText(txtLock, say(row.isLock ? "Skills/kept" : "Skills/keep"));
  // For pid 12 the slot with pos 1 gets "root/hero/p_12/normal/awake/skill_0", as position()
  // counts from 0. A hero at level 0 gets no dot.
  redDot(img_skill, row.up->lv > 0 ? format("root/hero/p_{0}/normal/awake/skill_{1}", row.up->pid, row.position()) : "none");
}

void HeroSkillAwakeCell::OnClickBtnStudy() {
  OpenUI("HeroSkillAwakeStudy", {container(Layer::Front), Any(make<HeroSkillAwakeStudyOpenVo>(Data().position(), Data().up)), true});
}

void HeroSkillAwakeCell::OnClickIconLvUp() {
  // In forgetting mode a tap on the icon does nothing. Otherwise a filled slot opens its details,
  // an open empty one the choice of books, and a closed one nothing.
  if (Data().forgetting) return;
  if (skill()) SkillLvUpPanel::open(skill());
  else if (whyClosed().empty()) OnClickBtnStudy();
}

void HeroSkillAwakeCell::OnClickBtnUpgrade() {
  const Ref<SkillSystemCellVo> own = skill();
  // The callback keeps the skill that was raised, because the cell may have been given other data
  // before the reply comes.
  raise(*own, {this, [this, own](const Json& reply) {
                 if (celebrate(reply, *own->bs)) {
                   burst(img_skill);
                   burst(btnUpgrade);
                 }
               }});
  holdUntilAnswered(btnUpgrade);
}

// --- the panel

void HeroSkillAwakeController::onCreate() {
  needs("OnClickResetSkill", this, [this](bool tell) { return learned() > 0 || unmet(tell, "Skills/noneAwakened"); });
}

void HeroSkillAwakeController::SetData(const Ref<User_pet>& hero) {
  up = hero;
  forgetting = false;
  lockSkill = {};
  port<PetPort>()->onValueChanged.addOnce(this, &HeroSkillAwakeController::changeValue);
  UpdateUI();
}

void HeroSkillAwakeController::changeValue(const Ref<User_pet>& hero) {
  // A change without a hero counts as a change of this one and keeps the record at hand; changes
  // of other heroes are ignored.
  if (!hero || hero->pid == up->pid) SetData(hero ? hero : up);
}

int HeroSkillAwakeController::learned() const {
  return int(std::ranges::count_if(awakeSlotsOf(*up), [](const SkillAwakeVo& slot) { return bool(slot.USkill()); }));
}

void HeroSkillAwakeController::UpdateUI() {
  showCopies(obj_pref, awakeSlotsOf(*up), [this](HeroSkillAwakeCell& cell, const SkillAwakeVo& slot, int index) {
    // The index is bound for each copy here, so the position that the cell passes along is not
    // needed.
    cell.OnClickLockSkill = {this, [this, index] { OnclickLockSkill(index); }};
    // A slot beyond the end of the lock array counts as unlocked.
    cell.Data({slot, up, forgetting, size_t(index) < lockSkill.size() && lockSkill[size_t(index)]});
  });
  show(obj_normal, !forgetting);
  show(obj_forget, forgetting);
  if (forgetting) UpdateUIForget();
  const auto soul = make<CommonCellData>(Any(format("wh_{0}:1", up->pid)));
  // The 1 in the code only serves to show the icon; the true number of souls stands in txt_num.
  soul->hideNum = soul->hideLv = true;
  cell_cost->Data(soul);
  setText(txt_num, shortNumber(up->wh));
}

static void showMaterial(CommonCell& cell, const std::string& code) {
  const Ref<Base_item> item = ItemPort::ListBaseItem.first([&](const Base_item& row) { return row.code == code; });
  // With no item for the code the cell is left without one. An item that the player doesn't hold
  // is shown in grey.
  if (!item) return cell.setNormal();
  const int64_t held = ItemPort::GetUserHasNum(Any("i_" + text(item->id)));
  cell.Data(make<CommonCellData>(Any(format("i_{0}:{1}", item->id, held))));
  cell.setGrey(held < 1);
}

void HeroSkillAwakeController::UpdateUIForget() {
  showMaterial(*cell_forget, str_forget);
  showMaterial(*cell_lock, str_lock);
  // With three skills learned and all three locked there is nothing left to forget. Comparing
  // counts is enough because the lock button shows only on filled slots.
  setInteractable(btn_reset, learned() != std::ranges::count(lockSkill, true));
}

void HeroSkillAwakeController::OnClickResetSkill() {
  forgetting = true;
  // Locks left over from a cancelled round are cleared here, as OnClickCancel leaves them in
  // place.
  lockSkill = {};
  UpdateUI();
}

void HeroSkillAwakeController::OnclickLockSkill(int position) {
  if (size_t(position) < lockSkill.size()) lockSkill[size_t(position)] ^= true;
  UpdateUI();
}

void HeroSkillAwakeController::OnClickCancel() {
  forgetting = false;
  UpdateUI();
}

void HeroSkillAwakeController::OnClickConfirm2ResetSkills() {
  // The popup receives a copy of the locks, so later taps here don't change what it asks for.
  OpenUI("HeroSkillAwakeForget", {container(Layer::Front), Any(make<HeroSkillAwakeForgetVo>(up, lockSkill)), true});
}

}  // namespace skills
