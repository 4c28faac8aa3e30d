// Puts skill panels into a hero's page and the leader's screen. The others are in a page of their own.
#include "engine/core/answer.h"
#include "features/heroes/openings.h"
#include "features/skills/awakening/awakening.h"
#include "features/skills/hero/HeroSkillPanel.h"
#include "features/skills/hero/SkillPanelV5.h"
#include "features/skills/hero/lists.h"
#include "features/skills/leader/pages.h"
#include "ui/blocks/needs.h"
#include "ui/panels/skillTips.h"
#include "ui/views/templates.h"

namespace skills {
namespace {

// Holds a hero's known skills on tab 0 and the awakenings on tab 1. The same instance serves one
// hero after another, so SetData has to undo what the last hero left behind.
class HeroSkills : public Component {
 public:
  Ref<TabController> tabs;
  Ref<SkillPanelV5> known;
  Ref<HeroSkillAwakeController> awakening;

  void SetData(const Ref<User_pet>& hero) {
    // The exchange remembers the new hero and tells whether it differs from the last one.
    // Awakenings need an owned hero, one with a level above 0, and at least one awakening slot for
    // its career.
    const bool another = std::exchange(shown, hero) != hero, awakens = hero->lv > 0 && !awakeSlotsOf(*hero).empty();
    // Tab 1 is about to be locked, so a page left on it by the previous hero goes back to tab 0.
    if (!awakens && tabs->curIndex != 0) tabs->OnSwitchTab(0);
    show(tabs, !hero->BasePet()->skillAwakeProperty.empty());
    const Ref<Button> closed = tabs->object().get<Tabs>()->tab(1);
    // A locked tab stays visible and explains itself when tapped. Heroes without any awakening
    // property don't see the tabs at all.
    closed->locked = !awakens;
    closed->onLocked.addOnce(this, &HeroSkills::tellWhose);
    known->SetData(make<SkillPanelV5_VO>(hero), another);
    // The known skills get a new record on every call, the awakenings just when the hero changes.
    if (another) awakening->SetData(hero);
  }

 private:
  void tellWhose() { unmet(true, "Heroes/notOwned"); }
  Ref<User_pet> shown;
};
DESCRIBE("HeroSkills", HeroSkills, void, tabs, known, awakening);

// Reuses the panel that is already below this place, so repeated answers refresh it and don't
// stack copies.
template <class Panel> Ref<Panel> panelIn(const Ref<SceneObject>& place) {
  const Ref<Panel> there = place->getBelow<Panel>();
  return there ? there : putPart<Panel>(place);
}

// The comma operator drops the result of the call and makes each lambda return true.
static const Answer answersHeroes[]{
    {heroes::heroSkillsPanel,
     [](const Ref<SceneObject>& place, const Ref<User_pet>& hero) { return panelIn<HeroSkills>(place)->SetData(hero), true; }},
    {heroes::roleSkillsPanel,
     [](const Ref<SceneObject>& place, const Ref<User_pet>& role) { return panelIn<SkillSystemRoleV4>(place)->Data(role), true; }},
};

// Explains a leader's skills and tactics.
class SkillNotes : public UIDataController<User_pet> {
 public:
  Ref<SkillDisplayerCell> held;
  Ref<HeroSpiritSkillCell> line;
  Ref<HeroPetSkillController> habits;
  Ref<Cell> tactic;
  Ref<SkillInfoController> bubble;
  Ref<TipTacticsInfo> tacticsInfo;

  void UpdateUI() override {
    for (const Ref<SkillDisplayerCell>& cell : showCopies(held, Data()->Skills())) cell->OnPointerHandler = {this, &SkillNotes::hold};
    showCopies(line, Data()->Skills(),
               [](HeroSpiritSkillCell& cell, const Ref<User_skill>& skill, int) { cell.setData(*skill->BSkill()); });
    habits->SetData(Data(), true);
    showCopies(tactic, Data()->BasePet()->TSkills(), [this](Cell& cell, const Ref<Base_skill_tactics>& row, int index) {
      cell.picture = "icon/tacticsskill/" + row->urlPic;
      // The click keeps a reference to its cell and asks for the middle when tapped, so the
      // explanation appears where the cell is then, even if the list has moved since it was built.
      cell.onClick.add(this, [this, row, index, at = Ref<Cell>(&cell)] { explain(row, index, at->at.middle()); });
    });
  }

 private:
  // Whatever is not a press hides the bubble, so it shows for as long as the finger is held down.
  void hold(int pointer, const Ref<User_skill>& skill, Vec2 at) {
    pointer == SkillDisplayerCell::pressed ? bubble->Show(*skill, at) : bubble->Hide();
  }
  void explain(const Ref<Base_skill_tactics>& row, int index, Vec2 at) {
    const auto vo = make<TipTacticsInfoVo>();
    vo->position = at;
    vo->up = Data();
    vo->bst = row;
    vo->tacticsIndex = index;
    tacticsInfo->Show(vo);
  }
};
DESCRIBE("SkillNotes", SkillNotes, void, held, line, habits, tactic, bubble, tacticsInfo);

// Opened with a hero's pid. Heroes and the player's leader have different tabs.
class SkillPages : public UIViewController<int> {
 public:
  Ref<TabController> tabs;
  Ref<SceneObject> place;

  // A pid that names no hero is treated like the leader's. Tabs 0 to 2 belong to heroes and 3 to 7
  // to the leader. If tab 5 is open and a hero comes, 5 is on the wrong side and the page goes to
  // tab 0; for the leader it stays on 5.
  void UpdateUI() override {
    constexpr int pages = 8, leaders = 3;  // tabs from number 3 on are a leader's
    const Ref<User_pet> hero = port<PetPort>()->GetUserPetPID(Data());
    const bool leads = !hero || hero->IsRole();
    for (int i = 0; i < pages; ++i) show(tabs->object().get<Tabs>()->tab(i), (i >= leaders) == leads);
    if ((tabs->curIndex >= leaders) != leads) tabs->OnSwitchTab(leads ? leaders : 0);
    // Needed even if the tab hasn't changed, because the same tab may now be for another hero.
    SwitchPage(tabs->curIndex);
  }
  // Without a pid the page is still drawn, by the same path.
  void UpdateUINull() override { UpdateUI(); }

  void SwitchPage(int page) {
    // The hero's pages fall back to the leader when the pid names nobody. The last three panels
    // before the notes, and the notes, take the leader in any case. Old panels are destroyed at
    // once, since the loop runs until the place has no children.
    const Ref<User_pet> role = port<PetPort>()->GetRoleMain(), named = port<PetPort>()->GetUserPetPID(Data()), hero = named ? named : role;
    while (!place->children().empty()) destroyNow(place->children().back());
    switch (page) {
      case 0: return putPart<HeroSkillController>(place)->SetData(hero, true);
      case 1: return putPart<HeroSkillPanel>(place)->SetData(make<SkillPanelV5_VO>(hero));
      case 2: return putPart<SkillPanelV5>(place)->SetData(make<SkillPanelV5_VO>(hero, SkillPanelV5_VO::JueXing), true);
      case 3: return putPart<HeroSkillControllerMainRole>(place)->OnBeforeShow();
      case 4: return putPart<SkillSystemController_MainRole>(place)->Data(role);
      case 5: return putPart<SkillSystemRoleV2>(place)->Data(role);
      case 6: return putPart<SkillSystemRoleV3>(place)->Data(role);
      default: return putPart<SkillNotes>(place)->Data(role);
    }
  }
};
DESCRIBE("SkillPages", SkillPages, ViewController, tabs, place, SwitchPage);

}  // namespace
}  // namespace skills
