/*
 * Shows one skill with its price, the effect of its next level and the button that raises it.
 * setData, a change in the heroes' records and the reply to a raise all go through follow(), which
 * replaces the held skill by its fresh state before drawing. The popup class at the end joins this
 * panel with the film that belongs to the hero's ultimate.
 */
#include "features/skills/SkillLvUpPanel.h"

#include "data/heroes/PetPort.h"
#include "features/skills/HeroPetMovieController.h"
#include "features/skills/raising.h"
#include "services/Language.h"
#include "ui/blocks.h"
#include "ui/screens.h"

namespace skills {

DESCRIBE("zelq.ui.hero.SkillLvUpPanel", SkillLvUpPanel, void, skillIcon, txtName, txtLV, txtCD, txtMP, txtInfo, txtNextTip, txtInfoNext,
         txtAddExp, txtBtn, cost, btnLvUp, btnPut, btnBack, ClickLeUp, ClickPutOn, ClickBack);

void SkillLvUpPanel::open(const Ref<SkillSystemCellVo>& skill) {
  OpenUI("SkillLvUp", {container(Layer::Front), Any(skill), true});
  teachNext("OpenSkillLvUp");
}

void SkillLvUpPanel::setData(const Ref<SkillSystemCellVo>& skill) {
  vo = skill;
  port<PetPort>()->onValueChanged.addOnce(this, &SkillLvUpPanel::follow);
  follow();  // the given data may be older than the last raise
}

void SkillLvUpPanel::follow() {
  // If there is no fresh state, the last known skill stays, so vo is not emptied here.
  if (const Ref<SkillSystemCellVo> now = vo->fresh()) vo = now;
  updateUI();
}

// Describes the next level; for a passive skill, its buffs.
static std::string nextLevelInfo(const SkillSystemCellVo& skill) {
  // A temporary record one level higher supplies the text: at level 3 it describes level 4. A
  // passive skill without buffs falls back to the general description. updateUI doesn't ask for
  // this at the top level.
  const User_skill next(skill.skillLv + 1, skill.up->pid, skill.bs->id, 1);
  return skill.bs->type == passiveSkill && !next.UserSkillBuffs().empty() ? next.BuffInfo() : next.Info();
}

void SkillLvUpPanel::updateUI() {
  const Base_skill& skill = *vo->bs;
  const int lv = vo->skillLv, gain = vo->up->IsRole() ? 0 : skill.ExpGet(lv);
  const bool atTop = lv == topLevelOf(*vo);
  const std::string closed = whyLocked(*vo);
  skillIcon->picture = iconOf(skill);
  setText(txtName, skill.name);
  // The top level wins over a lock, and a lock over the plain level number.
  setText(txtLV, atTop ? say("Popups/atHighestLevel") : !closed.empty() ? closed : say("Number/levelInFull", lv));
  setText(txtCD, skill.cd ? say("Skills/cooldown", skill.cd) : "");
  setText(txtMP, skill.cost_sp ? say("Skills/energy", skill.cost_sp) : "");
  // At level 0 there is no effect to describe yet.
  setText(txtInfo, lv ? vo->skillUser->Info() : say("Skills/notUnlocked"));
  setText(txtNextTip, atTop ? say("Skills/nothingToLearn") : say("Skills/next"));
  setText(txtInfoNext, atTop ? "" : nextLevelInfo(*vo));
  setText(txtAddExp, gain > 0 && !atTop ? say("Skills/gain", gain) : "");
  setText(txtBtn, say(skill.type == passiveSkill && lv == 0 ? "Skills/learn" : "Popups/levelUp"));
  cost->set(priceOf(*vo).all());
  setInteractable(btnLvUp, !atTop);
  // The condition reads vo when it is asked, so it judges the skill that follow() stored last and
  // not the one drawn here.
  needs(btnLvUp, this, [this](bool tell) { return mayRaise(*vo, tell); });
  // Only an ultimate that is learned and not yet in use can be put on.
  show(btnPut, skill.type == ultimateSkill && lv > 0 && !vo->isPutOn());
  show(btnBack, bool(onBack));
}

void SkillLvUpPanel::ClickLeUp() {
  raise(*vo, {this, [this](const Json& reply) {
                // Redrawing happens whatever celebrate() answers; the effects then play over the
                // new level and price.
                follow();
                if (celebrate(reply, *vo->bs)) {
                  burst(skillIcon);
                  burst(cost);
                  burst(btnLvUp);
                }
              }});
  holdUntilAnswered(btnLvUp);
}

void SkillLvUpPanel::ClickPutOn() {
  // The skill may have been put on since the button was drawn.
  if (vo->isPutOn()) return;
  api(this, "Skill.equipAoyi", {{"career", vo->career}, {"skillid", vo->bs->id}}, [] { tip()->ViewSys(say("Popups/putOn")); });
}

namespace {

class SkillLvUp : public UIViewController<SkillSystemCellVo> {
 public:
  Ref<HeroPetMovieController> videoPlay;
  Ref<SkillLvUpPanel> details;

  void UpdateUI() override {
    const Ref<Base_skill_aoyiopen> film = ultimateRuleOf(Data()->up->pid);
    // A hero may have no rule for an ultimate, or one that names no film; in both cases the film
    // is hidden. The first test also guards the second against null.
    videoPlay->SetData(film, film && !film->video.empty());
    details->setData(Data());
  }
};
DESCRIBE("zelq.ui.hero.SkillLvUp", SkillLvUp, ViewController, videoPlay, details);

}  // namespace
}  // namespace skills
