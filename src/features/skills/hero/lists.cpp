/*
 * Shows one hero's skills as table rows and as icons in slots, and sends learning, raising and
 * slot changes to the server. SetData stores the hero; SetCurrentUI then fills the rows and slots
 * from it and gives each row its callbacks. A row judges whether its skill may rise and calls
 * back, the panel sends the request, and the reply leads to SetCurrentUI again, so the screen
 * follows the hero's data. The leader's row and panel reuse this path, but count the leader's own
 * points and have other conditions for the button. Dragging works through settings registered
 * under listDragTag, which exist while the panel is enabled.
 */
#include "features/skills/hero/lists.h"

#include "data/heroes/PetPort.h"
#include "data/player/UserPort.h"
#include "data/search.h"
#include "features/skills/hero/points.h"
#include "features/skills/raising.h"
#include "services/Language.h"
#include "ui/blocks.h"
#include "ui/popups/pieces.h"

namespace skills {

DESCRIBE("zelq.ui.hero.HeroSkillCell", HeroSkillCell, void, icon, txtName, txtLv, txt_coldDown, txtInfo, txtOpen, txtCost, btnUpgrade,
         canUpgrade, OnUpgradeClick);
DESCRIBE("zelq.ui.hero.HeroSkillCell_MainRole", HeroSkillCell_MainRole, HeroSkillCell);
DESCRIBE("zelq.ui.hero.HeroSkillController", HeroSkillController, void, model, txtName, txtSkillLeastInfo, tbView, transEquipedSkill,
         skillAdd, skillPoint, burster, OnClickAddSkillStudyPoint);
DESCRIBE("zelq.ui.hero.HeroSkillControllerMainRole", HeroSkillControllerMainRole, HeroSkillController, OnClickResetSkillPoint,
         OnClickResetEquipedSkill);

// Rows, slots and the drag settings must use the same tag, or an icon dragged from the list finds
// no slot to land in.
static constexpr int listDragTag = 2;
static int rolePointsOf(const User_pet& role) { return PetPort::GetCurrentSkillNumByPetID(role.pid); }

// --- a hero's row

Ref<Base_skill_open> HeroSkillCell::openRule() const { return openRuleOf(*userPet, *Data()->BSkill()); }

void HeroSkillCell::showSkill(bool draggable) {
  const User_skill& skill = *Data();
  const bool passive = skill.Type() == passiveSkill;
  icon->picture = iconOf(*skill.BSkill());
  icon->grey = skill.lv == 0;
  icon->corner = userPet->IsRole() && skill.pos > 0 ? "check-mark" : "";
  // The caller's wish is not enough: an unlearned or passive skill stays fixed in its row. The
  // call is made with false too, so that the icon's drag state follows the skill now shown.
  offerDrag(*icon, Data(), listDragTag, draggable && skill.lv > 0 && !passive);
  setText(txtName, skill.BSkill()->name + (passive ? " <color=#4df4ff>" + say("Skills/passive") + "</color>" : ""));
  setText(txtLv, "L" + text(skill.lv));
  setText(txtInfo, skill.Info());
  setText(txt_coldDown, passive ? "" : say("Skills/cooldown", decimals(skill.CD(), 2, 2)));
}

void HeroSkillCell::UpdateUI() {
  const int lv = Data()->lv;
  // With maxlv 10 this holds for levels 1 to 9. At other levels the button is hidden and the price
  // stays empty, so GoldGet is not asked for a level outside that range.
  const bool rises = lv > 0 && lv < Data()->BSkill()->maxlv;
  // A skill that already sits in a slot can't be dragged from a hero's list; a leader's row passes
  // true here instead.
  showSkill(Data()->pos == 0);
  show(btnUpgrade, rises);
  show(canUpgrade, false);
  needs(btnUpgrade, this, &HeroSkillCell::ready);
  const int gold = rises ? Data()->BSkill()->GoldGet(lv) : 0;
  sayPrice(txtCost, rises ? "gold:" + text(gold) : "", rises ? shortNumber(gold) : "");
  setText(txtOpen, lv == 0 && openRule() ? openRule()->InfoTip(userPet) : "");
}

// Without an opening rule the answer is false. With a rule for level 20, a hero of level 19 can't
// learn the skill and one of level 20 can.
bool HeroSkillCell::learns() const { return Data()->lv == 0 && openRule() && userPet->lv >= openRule()->lv; }

// The first condition that fails decides the message. A skill may not pass its hero: at hero level
// 30, a skill of level 29 can go on and one of level 30 can't. Learning returns before the tests
// for points and gold, so it needs neither. The gold is tested last and is the same GoldGet amount
// that UpdateUI shows.
bool HeroSkillCell::ready(bool tell) const {
  const int lv = Data()->lv;
  if (lv >= userPet->lv) return unmet(tell, "Skills/cappedByHero");
  if (learns()) return true;
  if (userPet->lv < heroLevelFor(lv)) return unmet(tell, userPet->tooYoungFor(heroLevelFor(lv)));
  return loadedPlayer()->skillCount < 1 ? unmet(tell, "Skills/noPoints") : canPay("gold:" + text(Data()->BSkill()->GoldGet(lv)), tell);
}

// Picks the request by the same learns() that ready() uses, so a skill let through as learnable is
// also sent as one. Points and gold are not tested again here.
void HeroSkillCell::OnUpgradeClick() { (learns() ? onLearn : onUpgrade)(this); }

// --- a leader's row

int HeroSkillCell_MainRole::levelNeeded() const {
  // An unlearned skill with no opening rule needs level 0, which leaves the points as the
  // remaining condition in ready(). A learned skill goes by heroLevelFor of its present level.
  if (Data()->lv == 0) return openRule() ? openRule()->lv : 0;
  return heroLevelFor(Data()->lv);
}

void HeroSkillCell_MainRole::UpdateUI() {
  // Level 0 counts as well, unlike in a hero's row, so the same button serves for learning and for
  // raising.
  const bool rises = Data()->lv < Data()->BSkill()->maxlv;
  showSkill(true);
  show(btnUpgrade, rises);
  needs(btnUpgrade, this, &HeroSkillCell_MainRole::ready);
  show(canUpgrade, ready(false));
}

// Points come from the leader's own count, not from the shared pool, and no gold is asked. The
// test for the highest level comes first, so a finished skill isn't reported as lacking points.
bool HeroSkillCell_MainRole::ready(bool tell) const {
  if (Data()->lv >= Data()->BSkill()->maxlv) return unmet(tell, "Skills/atHighest");
  if (rolePointsOf(*userPet) < 1) return unmet(tell, "Skills/noPoints");
  return userPet->lv >= levelNeeded() || unmet(tell, userPet->tooYoungFor(levelNeeded()));
}

void HeroSkillCell_MainRole::OnUpgradeClick() { (Data()->lv > 0 ? onUpgrade : onLearn)(this); }

// --- a hero's panel

void HeroSkillController::SetData(const Ref<User_pet>& userPet, bool isShow) {
  object().setActive(isShow);
  // A hidden panel neither reads nor stores userPet, so the hero set before stays in Data().
  if (!isShow) return;
  weakNext("clickSkillPanel");
  Data(userPet);
  setText(txtName, userPet->BasePet()->name);
  model->Data(userPet);
}

void HeroSkillController::onEnable() {
  using Res = Ref<FollowObjRes>;
  FollowObjVoSetting drags;
  drags.UseCollision = true;
  drags.onNewRes = fillsDragged(*this);
  drags.onMoveCurrentTraget = {this, [this](Res, Ref<FollowObjTarget> over) { markSlot(over); }};
  // A put onto a free slot displaces nothing, hence the null. The replace callback below goes to
  // the same method with both icons.
  drags.onPutRes = {this, [this](Ref<FollowObjTarget>, Res res) { OnPutSkillIcon(res, nullptr); }};
  drags.onReplaceRes = {this, &HeroSkillController::OnPutSkillIcon};
  // Taking an icon off slot 2 sends {"2": {"remove": 1}} plus the pid. The null target means that
  // no slot lights up after the reply.
  drags.onRemoveRes = {this, [this](Res res) { ChangeSkill(Json::members({{text(res->curTarget->index), {{"remove", 1}}}}), nullptr); }};
  FollowObjVo::AddSetting(listDragTag, drags);
  HeroSkillReNew::AddCompAction();
  // The label holds a countdown worked out from the server time, so it must be redrawn each
  // second. The method is virtual, so a leader's panel gets its own version called through this
  // pointer.
  every(1, &HeroSkillController::UpdateUISkillPoint, 0, Clock::real);
}

// The drag settings are kept by tag outside the panel, so they have to be taken out here; their
// callbacks point back to this panel.
void HeroSkillController::onDisable() {
  FollowObjVo::RemoveSetting(listDragTag);
  cancelAll();
}

void HeroSkillController::SetCurrentUI() {
  std::vector<Ref<User_skill>> dataList;
  for (const Ref<User_skill> skill : Data()->Skills())
    if (!isLeaders() || skill->Type() != ultimateSkill) dataList.push_back(skill);
  // The hero and the callbacks are set before cell.Data(skill), because drawing a row already
  // reads userPet.
  showList<HeroSkillCell>(tbView, dataList, [this](HeroSkillCell& cell, const Ref<User_skill>& skill, int) {
    cell.userPet = Data();
    cell.onLearn = {this, &HeroSkillController::OnLearnSkill};
    cell.onUpgrade = {this, &HeroSkillController::OnUpgradeSkill};
    cell.Data(skill);
  });
  UpdateUISkillPoint();
  SetEquipedSkill();
  SetBusterModel(*Data()->BasePet());
}

void HeroSkillController::UpdateUISkillPoint() {
  setText(txtSkillLeastInfo, poolLabel());
  show(skillAdd, loadedPlayer()->skillCount == 0);
}

void HeroSkillController::OnClickAddSkillStudyPoint() { offerPoolPoints({this, &HeroSkillController::UpdateUISkillPoint}); }

void HeroSkillController::SetBusterModel(const Base_pet& bp) {
  showCopies(skillPoint, Data()->ListBurstNeed(), [](SkillPointCell& cell, const User_skill_pointData& need, int) { cell.Data(need); });
  // An id that find() can't resolve ends as an empty picture name, since pointIcon tests for null.
  showCopies(burster, listOf<int>(bp.burstrequire),
             [](Image& image, int id, int) { image.picture = pointIcon(PetPort::ListBaseSkillPoint.find(id)); });
}

// Shared reply for learning and raising. The effect starts on the row's icon before SetCurrentUI
// refills the list, and afterRaising runs after that, so a subclass acts on the new rows. An empty
// guideKey skips the last weakNext.
Reply HeroSkillController::raised(const Ref<HeroSkillCell>& cell, const std::string& guideKey) {
  return {this, [this, cell, guideKey] {
            if (cell) burst(cell->icon);
            SetCurrentUI();
            playKeySound("SkillUp");
            afterRaising();
            if (!guideKey.empty()) weakNext(guideKey);
          }};
}

// Learning names the skill by its sort from the base table, while raising names it by pid and
// skillid.
void HeroSkillController::OnLearnSkill(const Ref<HeroSkillCell>& cell) {
  api("Skill.UnlockRoleSkill", {{"sort", cell->Data()->BSkill()->sort}}, raised(cell, "TskillEnd"));
}

void HeroSkillController::OnUpgradeSkill(const Ref<HeroSkillCell>& cell) {
  weakNext("XXOOa");
  api("Skill.UpdateSkillLv", {{"pid", cell->Data()->pid}, {"skillid", cell->Data()->skillid}}, raised(cell, ""));
}

// --- the hero's slots

void HeroSkillController::SetEquipedSkill() {
  // Slots count from 1 in the order of transEquipedSkill, to match User_skill::pos, where 0 stands
  // for a skill without a slot.
  int number = 0;
  for (const Ref<Cell>& cell : transEquipedSkill) {
    const Ref<SkillPutCell> slot = SkillPutCell::of(*cell, listDragTag, ++number);
    // The old icon goes first, so a slot whose skill has left ends up empty and the test below
    // sees a free slot. If two skills had the same pos, the first in the list would keep it.
    slot->removeFollow();
    for (const Ref<User_skill> skill : Data()->Skills())
      if (skill->pos == number && skill->Type() != ultimateSkill && !slot->skill()) slot->addFollow(skill);
  }
}

void HeroSkillController::markSlot(const Ref<FollowObjTarget>& over) {
  // Compares scene objects, as the target and the cell are different components. With a null
  // target the effect goes off on every slot.
  for (const Ref<Cell>& slot : transEquipedSkill) sparkle(slot, over && &over->object() == &slot->object());
}

// If the skill already has a slot, the displaced skill gets that one.
void HeroSkillController::OnPutSkillIcon(const Ref<FollowObjRes>& res, const Ref<FollowObjRes>& displaced) {
  const Ref<User_skill> skill = skillIconOf(res)->UserSkill();
  Json slots = Json::members({{text(res->curTarget->index), {{"skillid", skill->skillid}}}});
  // If A moves from slot 1 onto B in slot 2, the request holds slot 2 with A and slot 1 with B. If
  // A comes from the list, its pos is 0, so just slot 2 is sent and B gets no new place.
  if (displaced && skill->pos > 0 && skill->pos != res->curTarget->index)
    slots.set(text(skill->pos), {{"skillid", skillIconOf(displaced)->UserSkill()->skillid}});
  ChangeSkill(slots, res->curTarget);
}

void HeroSkillController::ChangeSkill(Json slots, const Ref<FollowObjTarget>& lit) {
  weakNext("XXOOa");
  // Slot numbers and the pid share one object. An empty object, as sent by the reset of the slots,
  // stays empty.
  if (slots.size()) slots.set("pid", Data()->pid);
  api(this, "Skill.ChangeSkill", slots, [this, lit] {
    // Slots are refilled before the effect, so it plays over the newly placed icon. Removal and
    // reset pass no target and thus make no sound.
    SetCurrentUI();
    if (lit) {
      playKeySound("SkillPut");
      burst(lit->object().get<Cell>());
      teachNext("");
    }
  });
}

// --- a leader's panel

void HeroSkillControllerMainRole::onCreate() {
  needs(skillAdd, this, mayOfferPoints);
  // This counts one point for each player level: at level 30 with 30 points left nothing has been
  // spent and the reset is refused, while with 29 left it is offered.
  needs("OnClickResetSkillPoint", this,
        [this](bool tell) { return rolePointsOf(*Data()) < loadedPlayer()->lv || unmet(tell, "Skills/noneSpent"); });
  needs("OnClickResetEquipedSkill", this, [this](bool tell) {
    return anyWhere(Data()->Skills(), [](const User_skill& skill) { return skill.pos > 0; }) || unmet(tell, "Skills/noneInSlots");
  });
}

void HeroSkillControllerMainRole::OnBeforeShow() {
  SetData(port<PetPort>()->GetRoleMain(), true);
  teachNext("");
}

void HeroSkillControllerMainRole::UpdateUI() {
  SetCurrentUI();
  tbView->ReloadData();
}

void HeroSkillControllerMainRole::UpdateUISkillPoint() {
  // The timer from onEnable calls this whether or not a hero has been set, hence the test for
  // null.
  if (Data() && Data()->IsRole()) setText(txtSkillLeastInfo, rolePointsLabel(*Data()));
}

void HeroSkillControllerMainRole::OnClickAddSkillStudyPoint() { offerPointsToLeader(*this); }
void HeroSkillControllerMainRole::OnClickResetSkillPoint() { offerPointReset({this, &HeroSkillControllerMainRole::UpdateUI}); }

void HeroSkillControllerMainRole::OnUpgradeSkill(const Ref<HeroSkillCell>& cell) {
  // Points are counted again at the moment of sending; without one the player gets a message and
  // no request goes out.
  if (rolePointsOf(*Data()) < 1) tip()->ViewSys(say("Skills/noPoints"));
  else HeroSkillController::OnUpgradeSkill(cell);
}

// The list can't be scrolled while the effect plays on a row.
void HeroSkillControllerMainRole::afterRaising() {
  tbView->movable = false;
  // Drops the thaw of an earlier raise. With raises at 0 and 1.5 seconds, the list is freed at
  // 3.5; the first thaw would otherwise free it at 2, in the middle of the second effect.
  cancel(&HeroSkillControllerMainRole::thaw);
  after(2, &HeroSkillControllerMainRole::thaw);
  teachNext("");
}

void HeroSkillControllerMainRole::onDisable() {
  HeroSkillController::onDisable();
  // The base class has just cancelled the delayed thaw, so it is done here at once; otherwise the
  // list would still be fixed when the panel opens again.
  if (tbView) thaw();
}

}  // namespace skills
