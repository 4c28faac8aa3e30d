// The leader's screen: a figure beside pages for gear, skills, wardrobe and stats.
#include "features/heroes/badges.h"
#include "features/heroes/growth/experience.h"
#include "features/heroes/leader/LeaderScreen.h"
#include "features/heroes/openings.h"
#include "features/heroes/page/widgets.h"
#include "features/heroes/ports/Port_Maid.h"
#include "features/heroes/requests.h"
#include "framework/Util.h"
#include "net/api.h"
#include "net/ports.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/top/CurrencyPill.h"
#include "ui/top/MainTopBtn.h"
#include "ui/views/openings.h"

namespace heroes {
namespace {

// The tactics that the leader knows. At most one of them is in use.
class TacticsController_MainRole : public Component {
 public:
  Ref<Cell> preCell;
  Ref<Text> txtName, txtNextInfo, txtInfo;
  Ref<Button> btnlock;
  Ref<SceneObject> objInUse;

  void SetBaseData(const Ref<User_pet>& role) {
    // Tells a new role from a mere redraw. A new one moves the choice to the tactic in use, while
    // a redraw keeps what the player has tapped.
    const bool another = pet != role;
    pet = role;
    const List<Base_skill_tactics>& known = role->BasePet()->TSkills();
    show(Ref<SceneObject>(&object()), !known.empty());
    // Must come before the clamp below, where size() - 1 would wrap around to a huge number for an
    // empty list.
    if (known.empty()) return;
    for (size_t i = 0; another && i < known.size(); ++i)
      if (known[i]->id == followed()) tipPostion = i;
    // The choice may stem from a leader who knows more tactics: position 3 becomes 1 when there
    // are just two.
    tipPostion = std::min(tipPostion, known.size() - 1);
    cells = showCopies(preCell, known, [this](Cell& cell, const Ref<Base_skill_tactics>& tactic, int index) {
      const int opensAt = tacticOpensAt(*pet, index);
      cell.picture = "icon/tacticsskill/" + tactic->urlPic;
      cell.corner = tactic->id == followed() ? "check-mark" : "";
      cell.level = pet->lv < opensAt ? say("Number/level", opensAt) : "";
      cell.state = size_t(index) == tipPostion ? Cell::chosen : Cell::normal;
      // Removes the handler of an earlier draw, so that one tap doesn't redraw several times.
      cell.onClick.removeAll(this);
      // A tap chooses the tactic for viewing and redraws with the same role. It isn't put to use
      // until OnClickBtnLockTactics.
      cell.onClick.add(this, [this, index] { tipPostion = size_t(index), SetBaseData(pet); });
    });
    setText(txtName, known[tipPostion]->name);
    setText(txtInfo, make<User_skill_tactics>(role->pid, known[tipPostion]->id)->Info());
    const int opensAt = tacticOpensAt(*role, int(tipPostion));
    const bool inUse = known[tipPostion]->id == followed();
    setText(txtNextInfo, role->lv < opensAt ? say("Leaders/opensAtLevel", opensAt) : inUse ? "" : say("Leaders/notInUse"));
    show(btnlock, !inUse);
    show(objInUse, inUse);
    // Set anew with each draw, because the level needed belongs to the tactic chosen at that time.
    needs(btnlock, this, [this, opensAt](bool tell) { return pet->lv >= opensAt || unmet(tell, pet->tooYoungFor(opensAt)); });
  }

  void OnClickBtnLockTactics() {
    // Kept for the answer, as the player may choose another tactic in the meantime and the burst
    // belongs on the one requested.
    const int index = int(tipPostion);
    api(this, "Skill.selectTactics", {{"pid", pet->pid}, {"id", pet->BasePet()->TSkills()[tipPostion]->id}, {"index", index}},
        [this, index] { burst(cells[size_t(index)]), playKeySound("HeroExpUp"); });
  }

 private:
  // Reads the first of the numbers separated by bars: 12|3 gives 12.
  int followed() const { return numberOf(pet->tactics, 0, '|'); }
  Ref<User_pet> pet;
  std::vector<Ref<Cell>> cells;
  // Index of the tactic being viewed, which needn't be the one in use.
  size_t tipPostion = 0;
};
DESCRIBE("zelq.ui.hero.TacticsController_MainRole", TacticsController_MainRole, void, preCell, txtName, txtNextInfo, txtInfo, btnlock,
         objInUse, OnClickBtnLockTactics);

class HeroPropertyController_MainRole : public UIDataController<User_pet> {
 public:
  Ref<HeroExpProg> expProg;
  Ref<CostLine> cost;
  Ref<HeroPropertyInfoController> heroPropertyInfoController;
  Ref<TacticsController_MainRole> tacticsController;
  Ref<Slider> slider_card;
  Ref<RedNodeController> redStar;

  void UpdateUI() override {
    const StarCost price(*Data());
    expProg->Data(Data());
    // Follows expProg->Data so that this text is the one that stays. It is capped: with a highest
    // level of 100, level 103 reads as 100.
    setText(expProg->txtLv, say("Leaders/level") + text(std::min(Data()->lv, GameConfig::PET_LV_MAX)));
    cost->set(price.others);
    heroPropertyInfoController->UpdateUI(Data()->Property(), *Data()->BasePet());
    showShards(slider_card, Data()->card, price.shards);
    redStar->SetNodeName(starDot(Data()->pid));
    tacticsController->SetBaseData(Data());
    needs("OnClickOpenHeroUpgradeFoster", this, [this](bool tell) { return refusal().empty() || unmet(tell, refusal()); });
  }

  // A leader rises without the question before a new phase, and the result opens in its own popup
  // once the request is answered.
  void OnClickOpenHeroUpgradeFoster() {
    api(this, "Pet.Upgrow", {{"pid", Data()->pid}}, [this] { openPopup("HeroUpFosterSucceed", Any(Data())); });
  }

 private:
  std::string refusal() const {
    // The level limit is read from the row of the next star, so a missing row has to be handled
    // first. An empty text means that the star can be taken.
    const Ref<Base_grow> next = PetPort::GetBaseGrow(Data()->grow + 1);
    if (!next) return say("Leaders/noStarLeft");
    if (Data()->lv < next->lvLimit) return Data()->tooYoungFor(next->lvLimit);
    return PetPort::IsPetCanRiseUp2(*Data()) ? "" : say("Leaders/starNeedsMore");
  }
};
DESCRIBE("zelq.ui.hero.HeroPropertyController_MainRole", HeroPropertyController_MainRole, void, expProg, cost, heroPropertyInfoController,
         tacticsController, slider_card, redStar, OnClickOpenHeroUpgradeFoster);

class HeroUpgrade_MainRole : public ViewController {
 public:
  // The order is shared by pages, kinds and the fillers in OnClickAfterSwitchPage. himself must
  // stay last, since every page before it is filled by a panel of another feature.
  enum Page { gear, skills, wardrobe, himself };
  Ref<Text> txtName, txtLevel, txtFight, titleName;
  Ref<Figure> portrait;
  Ref<HeroModel> heroModel;
  Ref<Stars> star;
  Ref<Button> btnMaid;
  Ref<TabController> tabController;
  std::vector<Ref<SceneObject>> pages;
  Ref<HeroPropertyController_MainRole> property;
  Ref<TipPropertyInfo> tipInfo;

  void onCreate() override {
    ViewController::onCreate();
    // Remembers the figure's place and glow before showFigure changes them, so that leaving the
    // wardrobe can restore them.
    beside = figurePlace()->wish.hang;
    shade = figurePlace()->glow;
  }
  void OnBeforeShow() override {
    std::vector<Ref<MainRoleOpenVo>> asked;
    take(UIViewPipeline::Get("HeroUpgradeMainRole", true), asked);
    // Without a request, or with a type that isn't in kinds, the search ends past the last entry
    // and the gear page opens. SKILL stands at index 1 and opens page 1.
    const auto type = std::ranges::find(kinds, asked.empty() ? MainRoleOpenType::NONE : asked[0]->openType);
    // Has to be set before the pages are filled below, since the panels reach the figure through
    // it.
    LeaderScreen::heroModel = heroModel;
    heroModel->onLoadModelComplete = {this, &HeroUpgrade_MainRole::greet};
    port<PetPort>()->OnMainRoleValueChanged.addOnce(this, &HeroUpgrade_MainRole::UpdateProperty);
    port<UserPort>()->onValueChanged.addOnce(this, &HeroUpgrade_MainRole::UpdateProperty);
    // Calls the redraw directly, because SwitchPage would do nothing if the screen reopens on the
    // page it last showed.
    OnClickAfterSwitchPage(type == std::end(kinds) ? int(gear) : int(type - std::begin(kinds)));
    // idle() renews itself, so a chain still running must end before another starts. Two of them
    // would interrupt each other's moves.
    cancel(&HeroUpgrade_MainRole::idle);
    after(2, &HeroUpgrade_MainRole::idle);
    teachNext("MainRoleStart");
  }
  void OnAfterShow() override {
    updateRed("root/role");
    weakNext("MainRole");
  }
  void OnBeforeHide() override {
    // Other features read null as a closed screen, so this must not keep pointing to the figure.
    LeaderScreen::heroModel = nullptr;
    port<PetPort>()->OnMainRoleValueChanged.removeAll(this);
    port<UserPort>()->onValueChanged.removeAll(this);
    cancelAll();
    teachNext("");
  }

  // The switch may be put off until a panel's changes are saved or dropped. The page number is
  // captured for that later call.
  void SwitchPage(int page) {
    if (page == _curPage) return;
    unlessUnsaved({this, [this, page] {
                     OnClickAfterSwitchPage(page);
                     if (page == skills) teachNext("RoleSkillBtn");
                   }});
  }
  void OnClickChangeRole() {
    LeaderScreen::before();
    unlessUnsaved({this, [] { OpenUI("ChangeMainRole"); }});
  }
  void OnClickTrain() { OpenUI("HeroPanel", {.data = Any(role())}); }
  void OnClickOpenRole() { openPopup("HeroPetEvolution", Any(role())); }
  void OpenPropertyDetailView() { tipInfo->SetData(role()->Property(), *role()->BasePet()); }
  void OnClickOpenTitle() {
    tellPort("Port_RedMessage.onUpdateTitleRec", {Json("role/property/title"), Json(0)});
    OpenUI("title", {.data = "special"});
  }
  void OnClickOpenRide() { OpenUI("RideDressUpV2"); }
  void OnClickOpenMaid() { OpenUI("MaidLive2D"); }
  void OnClickOpenBag() { OpenUI("Bag"); }

 private:
  static Ref<User_pet> role() { return port<PetPort>()->GetRoleMain(); }

  static void unlessUnsaved(Callback<> then) {
    // A panel with unsaved changes sets this and keeps the callback to run it later. If it stays
    // false, the callback runs here at once. Doing both would run the action twice.
    bool waits = false;
    LeaderScreen::beforeChange(then, waits);
    if (!waits) then();
  }

  // Redraws the whole screen for a page. It serves tab changes, opening, and each change of the
  // leader or the user, where UpdateProperty passes the current page.
  void OnClickAfterSwitchPage(int page) {
    if (!role()) return;
    redDot(tabController->object().get<Tabs>()->tab(gear), gearDot(role()->pid));
    redDot(tabController->object().get<Tabs>()->tab(skills), "root/role/skill");
    redDot(tabController->object().get<Tabs>()->tab(himself), starDot(role()->pid));
    const HeroPanelOf* const fillers[] = {&roleEquipPanel, &roleSkillsPanel, &roleDressUpPanel};
    // If a panel's filler returns false, the page of the leader's stats takes its place. The test
    // for page < himself comes first, as fillers has no entry for the last page.
    _curPage = page < himself && (*fillers[page])(pages[size_t(page)], role()) ? page : himself;
    for (int i = gear; i < himself; ++i) show(pages[size_t(i)], i == _curPage);
    // The loop above leaves out the last page. It is controlled here by giving it the role or
    // null.
    showData(property, _curPage == himself ? role() : nullptr);
    // _curPage is already set at this point, so if the tab reports the change to SwitchPage, that
    // call returns at once instead of looping.
    if (tabController->curIndex != _curPage) tabController->OnSwitchTab(_curPage);
    // Leaves the current page with the way back, so that returning opens this page again.
    MainTopBtn::AddVoToBackView("HeroUpgradeMainRole", MainRoleOpenVo::GetOpenList({kinds[_curPage]}));
    for (const Ref<CurrencyPill>& pill : object().allBelow<CurrencyPill>())
      if (pill->code == "chip") show(pill, _curPage == wardrobe);
    portrait->who = CommonCellData(Any(role())).picture();
    showFigure(_curPage == wardrobe);
    heroModel->Data(role());
    showGrow(star, role()->grow);
    show(btnMaid, port<Port_Maid>()->IsHasLeastOneMaid());
    buttonOf(*this, "OnClickTrain")->kind = role()->lv < GameConfig::PET_LV_MAX ? "gold" : "plain";
    setText(txtName, role()->BasePet()->name);
    setText(txtLevel, say("Number/level", role()->lv));
    setText(txtFight, shortNumber(role()->FightPower()));
    const std::string title = LeaderScreen::specialTitle();
    setText(titleName, title.empty() ? say("Record/noTitle") : title);
  }
  void UpdateProperty() { OnClickAfterSwitchPage(_curPage); }

  // Shows the figure small beside the portrait or, on the wardrobe page, instead of it.
  void showFigure(bool alone) {
    show(portrait, !alone);
    figurePlace()->wish.hang = alone ? hangFull(0, 0, 0, 112) : beside;
    figurePlace()->glow = alone ? Colour(0xEE9030, .28f) : shade;
  }
  Ref<FigurePlace> figurePlace() { return heroModel->object().get<FigurePlace>(); }

  void greet() {
    // Greets once for each change of leader. Redraws load the same pid again and stay silent.
    if (std::exchange(greeted, role()->pid) != role()->pid) heroModel->PlaySound("Win");
  }
  void idle() {
    // Of the numbers 0 to 99, the 35 below 35 choose IDLE and the other 65 choose IDLE2.
    heroModel->Play(randomBelow(100) < 35 ? PersonModel::IDLE : PersonModel::IDLE2, true);
    // Draws tenths and divides by 10. with a point, which keeps the fraction: 95 waits 9.5. Each
    // run orders the next one until OnBeforeHide cancels it.
    after(randomFrom(80, 131) / 10., &HeroUpgrade_MainRole::idle);
  }

  // Turns a request into a page by position and a page back into a request. It must keep the order
  // of Page.
  static constexpr MainRoleOpenType kinds[] = {MainRoleOpenType::EQUIP, MainRoleOpenType::SKILL, MainRoleOpenType::DRESS_UP,
                                               MainRoleOpenType::PROPERTY};  // one for each page
  // Place and glow of the figure beside the portrait.
  Hang beside;
  Colour shade;
  int _curPage = -1;
  int greeted = 0;
};
DESCRIBE("zelq.ui.role.HeroUpgrade_MainRole", HeroUpgrade_MainRole, ViewController, txtName, txtLevel, txtFight, titleName, portrait,
         heroModel, star, tabController, pages, property, tipInfo, SwitchPage, OnClickChangeRole, OnClickTrain, OnClickOpenRole,
         OpenPropertyDetailView, OnClickOpenTitle, OnClickOpenRide, btnMaid, OnClickOpenMaid, OnClickOpenBag);

}  // namespace
}  // namespace heroes
