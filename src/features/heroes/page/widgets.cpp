/*
 * Lets the player pick a hero from portraits, shows a hero's figures as lines and as a radar, and
 * presents a hero who has just joined. In HeroPetHeadListV2, portrait clicks and arrows both end
 * in pick, which asks OnClickBefore, moves the mark and then reports through SelectHeadEvent.
 * HeroIconList holds no choice of its own and only passes clicks on. HeroNewTip is filled by
 * setData and calls closed at the end, which CallHero uses to close its own view.
 */
#include "features/heroes/page/widgets.h"

#include <numbers>

#include "data/heroes/HeroTables.h"
#include "engine/scene/loop.h"
#include "net/ports.h"

namespace heroes {

DESCRIBE("zelq.ui.common.HeroPetHeadCellV2", HeroPetHeadCellV2, void, cell, selectObj, redNode);
DESCRIBE("zelq.ui.common.HeroPetHeadListV2", HeroPetHeadListV2, void, tbView, btnL, btnR, OnClick_L_R);
DESCRIBE("zelq.ui.hero.HeroIconList", HeroIconList, void, cellRes);
DESCRIBE("zelq.ui.hero.TipPropertyInfo", TipPropertyInfo, Overlaid, line);
DESCRIBE("zelq.ui.hero.HeroPropertyInfoController", HeroPropertyInfoController, void, line);
DESCRIBE("zelq.ui.hero.HeroRadar", HeroRadar, Box);
DESCRIBE("zelq.ui.hero.HeroNewTip", HeroNewTip, Overlaid, heroModel, txtHeroName, txtHeroCareer, star, skillLine);

// --- heads

void HeroPetHeadCellV2::SetData(const Ref<User_pet>& hero, bool isSelect, Callback<> pressed) {
  Data(hero);
  // A click on the chosen portrait does nothing, so callers aren't told of the same hero twice.
  showHead(cell, Any(hero), {this, [isSelect, pressed] {
                               if (!isSelect) pressed();
                             }});
  show(selectObj, isSelect);
  redNode->SetNodeName("root/hero/p_" + text(hero->pid) + "/normal");
}

// The list must be stored before SetCurrSelect searches it. The first choice is not reported
// through picked.
void HeroPetHeadListV2::SetData(const Ref<User_pet>& select, std::vector<Ref<User_pet>> heroes, Callback<const Ref<User_pet>&> picked) {
  list = std::move(heroes);
  SelectHeadEvent = std::move(picked);
  SetCurrSelect(select);
}

void HeroPetHeadListV2::SetCurrSelect(const Ref<User_pet>& select) {
  // Compares pids, so another record of the same hero is still found. If select is null or not in
  // the list, current becomes -1, no portrait is marked and both arrows are grey.
  const auto found = std::ranges::find_if(list, [&](const Ref<User_pet>& hero) { return select && hero->pid == select->pid; });
  current = found == list.end() ? -1 : int(found - list.begin());
  showList<HeroPetHeadCellV2>(tbView, list, [this](HeroPetHeadCellV2& cell, const Ref<User_pet>& hero, int index) {
    cell.SetData(hero, index == current, {this, [this, index] { pick(index); }});
  });
  if (current >= 0) tbView->showItem(current);
  setGrey(btnL, current <= 0);
  setGrey(btnR, current < 0 || current + 1 == int(list.size()));
}

void HeroPetHeadListV2::OnClick_L_R(bool isLeft) {
  const int next = current + (isLeft ? -1 : 1);
  if (current < 0 || next < 0 || next >= int(list.size())) return;
  // The right arrow won't go from an owned hero to one at level 0. Moving left, or between heroes
  // the player lacks, is allowed, and a tap on a portrait skips this check.
  if (!isLeft && list[size_t(next)]->lv == 0 && list[size_t(current)]->lv > 0) return tip()->ViewSys(say("Heroes/notOwned"));
  pick(next);
}

void HeroPetHeadListV2::pick(int index) {
  // Holds its own Ref, because a handler may call SetData and replace the list. A handler refuses
  // by setting allowed to false; otherwise the mark has moved before SelectHeadEvent runs.
  const Ref<User_pet> hero = list[size_t(index)];
  bool allowed = true;
  OnClickBefore(hero, allowed);
  if (allowed) {
    SetCurrSelect(hero);
    SelectHeadEvent(hero);
  }
}

void HeroIconList::setData(const std::vector<Ref<User_pet>>& heroes, const Ref<User_pet>& chosen, Callback<const Ref<User_pet>&> selectCB) {
  showCopies(cellRes, heroes, [&](HeroPetHeadCellV2& cell, const Ref<User_pet>& hero, int) {
    // Compares the Refs, not the pids as the strip does, so chosen should be taken from heroes
    // itself.
    cell.SetData(hero, hero == chosen, {this, [hero, selectCB] { selectCB(hero); }});
    show(cell.redNode, false);
  });
}

// --- figures

void HeroPropertyInfoController::UpdateUI(const Property& stats, const Base_Property& hero, const Property& gains) {
  const std::vector<Fact> before = std::exchange(shown, mainStats(stats, hero, gains));
  const std::vector<Ref<StatLine>> lines = showFacts(line, shown);
  // For a new hero nothing lights up. This also keeps before[i] in range: before is empty on the
  // first call, and later holds the same four facts in the same order. onDisable resets the id, so
  // reopening lights nothing.
  if (std::exchange(shownHero, hero.id) != hero.id) return;
  for (size_t i = 0; i < lines.size(); ++i)
    if (before[i].now != shown[i].now) lines[i]->lightUp();
}

void HeroRadar::paint(Painter& to) {
  static constexpr const char* axes[] = {"crossed-swords", "hearts", "shield", "sprint", "wizard-staff"};
  // Axis 0 points straight up and the others follow clockwise, 72 degrees apart. In a box of 220
  // by 220 a full value reaches 110 - 34 = 76 from the middle. Symbols sit at 1.25 of that, 95,
  // and with half their size of 13 end at 108, just inside the box.
  const auto along = [&](size_t axis, float part) {
    const float turn = float(axis % 5) * 2 * std::numbers::pi_v<float> / 5;
    return at.middle() + Vec2{std::sin(turn), -std::cos(turn)} * (part * (std::min(at.w, at.h) / 2 - 34));
  };
  const auto corner = [&](size_t axis) { return along(axis, std::clamp(profile[axis % 5], 0.f, 1.f)); };
  // corners takes four points, so the middle is given twice to make a triangle.
  const auto wedge = [&](Vec2 a, Vec2 b, Colour colour) { to.corners(to.white, {a, b, at.middle(), at.middle()}, colour, colour); };
  for (size_t i = 0; i < 5; ++i) {
    wedge(along(i, 1), along(i + 1, 1), Colour(theme::night, .6f));
    wedge(corner(i), corner(i + 1), Colour(theme::brass, .8f));
    paintSymbol(to, axes[i], {along(i, 1.25f).x - 13, along(i, 1.25f).y - 13, 26, 26});
  }
}

// --- popups

void HeroNewTip::setData(const Ref<Base_pet>& hero) {
  open();
  shownAt = loop.realTime;
  showName(txtHeroName, hero->name, CommonCellData(Any(hero)).quality);
  showGrow(star, hero->grow);
  setText(txtHeroCareer, callingOf(*hero));
  std::vector<Ref<Base_skill>> skills;
  for (const Ref<Base_skill> skill : hero->GetListSkills(hero->career))
    if (skills.size() < 2) skills.push_back(skill);
  showCopies(skillLine, skills, [&](HeroPanel_SkillBuffInfo& line, const Ref<Base_skill>& skill, int) { line.SetSkill(*skill, hero->id); });
  const Ref<Base_grow> joins = HeroTables::GetBaseGrow(hero->grow);
  heroModel->UpdateUI(hero, joins ? joins->phase : 1, nullptr, {this, [this] { heroModel->Play(PersonModel::START); }});
  playKeySound("StarUp");
}

void HeroNewTip::OnClickClose() {
  if (loop.realTime - shownAt < 1) return;  // the player may still be tapping the button that recruited the hero
  Overlaid::OnClickClose();
  // closed must come last, since in CallHero its handler closes the view that holds this tip.
  tellPort("Port_TitleRecevie.Open");
  tellPort("Port_TitleRecevie.NextStep");
  closed();
}

namespace {
// Shows HeroNewTip for heroes who are recruited outside their own page.
class CallHero : public UIViewController<int> {
 public:
  Ref<HeroNewTip> newTip;
  void UpdateUI() override {
    // Set before setData, which opens the tip, so that the handler is in place once it can be
    // closed.
    newTip->closed = {this, [] { CloseUI("CallHero", true); }};
    newTip->setData(HeroTables::ListBaseAll.find(Data()));
  }
};
DESCRIBE("zelq.ui.card.CallHero", CallHero, ViewController, newTip);
}  // namespace

}  // namespace heroes
