// A hero's page: profile, skills, and every way to make the hero stronger.
#include "data/OpenFunc.h"
#include "data/heroes/growth.h"
#include "data/items/ItemPort.h"
#include "features/heroes/badges.h"
#include "features/heroes/growth/experience.h"
#include "features/heroes/openings.h"
#include "features/heroes/page/facts.h"
#include "features/heroes/page/widgets.h"
#include "features/heroes/ports/HeroBookPort.h"
#include "features/heroes/requests.h"
#include "services/Number2String.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/blocks/needs.h"
#include "ui/func/GameConstData.h"
#include "ui/popups/buying.h"
#include "ui/popups/pieces.h"
#include "ui/top/MainTopBtn.h"

namespace heroes {
namespace {

// Shows one hero at a time, kept in hero. UpdateData redraws the page for it. Books the player has
// chosen but not used yet are held by books, so most actions go through books->HasLvUp, which uses
// them first and then runs the action.
class HeroPanel : public ViewController {
 public:
  Ref<Text> txt_name, txtCareer, txtSSR, txtPower, txtcurLV, txtGrade, txtInfo, txtSkillName, txtSkillType, txtSkillInfo;
  Ref<Text> gradeBrings;  // what the next grade brings, beside its button
  Ref<Figure> portrait;
  Ref<HeroModel> heroModel;
  Ref<Stars> stars;
  Ref<Slider> slideCard, slideStar;  // both count the hero's shards
  Ref<Image> imgCareer, imgSkillIcon;
  Ref<CostLine> cost, gradePrice, hirePrice;
  Ref<TabController> tabs;
  Ref<SceneObject> statsPage, skillsPage, trainPage, storyPage, gearPage, ownSkill, skillsPlace;
  Ref<RedNodeController> redNodeCtr, redStars;  // red dots of the book and of the stars
  Ref<Button> btnReset, BtnChangeCard, btnGradeUp, btnLvUp, btnLvMax, btnBuy, btnSummon;
  Ref<HeroPropertyInfoController> stats;
  Ref<HeroPanelPropertyCTRL> propertyCtrl;
  Ref<HeroPanel_SkillBuffInfo> buffcell;
  Ref<HeroUpExpController> books;
  Ref<HeroUpLv> levels;
  Ref<HeroRadar> radar;
  Ref<HeroPetHeadListV2> headList;
  Ref<HeroPanelSkillPanel> skillPanel;
  Ref<HeroMutual> heroMutual;
  Ref<TipPropertyInfo> tipInfo;
  Ref<HeroNewTip> newTip;

  void OnBeforeShow() override {
    const Any given = GetPinelineData();
    const Ref<HeroAmongOthers> among = given.as<HeroAmongOthers>();
    const Ref<HeroPanelJumpVO> jump = given.as<HeroPanelJumpVO>();
    // The page may be opened with a list, a jump or a plain hero. With none of these first is
    // null, and the choice below falls to the first fighter if a mission asks for skills, then to
    // the hero shown last time, then to the leader.
    const Ref<User_pet> first = among ? among->hero : jump ? jump->up : given.as<User_pet>();
    listPetSort = among ? among->cards : std::vector<HeroPetCardSort>();
    levels->settled = {books.get(), &HeroUpExpController::HasLvUp};
    // Choosing books changes the level they will reach, and with it prices and buttons.
    books->onFed = {this, &HeroPanel::showButtons};
    // The buttons are named by their handlers. Level 0 stands for a hero that the player doesn't
    // own.
    for (const char* growth : {"OnClickFoster", "OnClickDrill", "OnClickAwaken"})
      needs(growth, this, [this](bool tell) { return hero->lv > 0 || unmet(tell, "Heroes/notOwned"); });
    needs(btnBuy, this, [this](bool tell) { return hirePrice->canPay(tell); });
    needs(BtnChangeCard, this, [this](bool tell) { return canPay(format("i_{0}:1", universalShard()->id), tell); });
    port<PetPort>()->onValueChanged.addOnce(this, &HeroPanel::ChangValuePet);
    port<UserPort>()->onValueChanged.addOnce(this, &HeroPanel::showButtons);
    const bool toSkills = given.json == "skills";  // a mission has opened the page to show the skills
    UpdateData(first ? first : toSkills ? firstInLine() : hero ? hero : port<PetPort>()->GetRoleMain());
    tabs->clickCB = {this, &HeroPanel::remember};
    const int tab = jump && jump->btnType == HeroPanelJumpVO::gear ? gearTab : toSkills ? skillsTab : among ? among->tab : 0;
    // Must come after UpdateData, because showGear decides there whether the gear tab exists for
    // this hero. A hidden tab is skipped, and the page stays where it is.
    if (tab && tabs->IsShow(tab)) tabs->OnSwitchTab(tab);
    if (!jump) weakNext("HeroPanelOpen");
    heroModel->onLoadModelComplete = {this, &HeroPanel::greet};
  }
  void OnBeforeHide() override {
    port<PetPort>()->onValueChanged.removeAll(this);
    port<UserPort>()->onValueChanged.removeAll(this);
    // Without a follow-up, this only uses the books that are still chosen when the page closes.
    books->HasLvUp();
  }

  // --- growth

  void OnClickLvUP() { books->HasLvUp({this, &HeroPanel::ToApiOneLvUp}); }
  // The offer is worked out after the books are used, so it starts from the level they have
  // brought.
  void ToApiLvMax() { books->HasLvUp({this, &HeroPanel::offerLeap}); }
  void OnClickGradeUP() { books->HasLvUp({this, &HeroPanel::promote}); }
  void OnClickSummon() {
    // With too few shards, the button shows where to get them instead of sending a request that
    // can't succeed.
    if (!PetPort::IsPetCanCallUp(hero)) return tip()->ViewGetWayTo("pf_" + text(hero->pid) + ":1");
    CallPetToAPI(hero->pid, {this, [this] { newTip->setData(hero->BasePet()); }});
  }
  void OnClickBuy() { BuyPet(hero->BasePet(), {}); }
  void UseUniversalShard() {
    const Ref<TipCardpShowVo> offer = make<TipCardpShowVo>();
    offer->uPet = hero;
    offer->pet = hero->BasePet();
    offer->bItem = universalShard();
    OpenUI("TipCardpShow", {.parent = container(Layer::FrontTop), .data = Any(offer)});
  }

  // --- other screens

  void OnClickStars() { openWithHero("HeroPanel_RisingStar"); }
  void OnClickFoster() { openWithHero("HeroFoster"); }
  void OnClickAwaken() {
    tabs->OnSwitchTab(skillsTab);
    // The panel in skillsPlace belongs to another feature, so it may be absent or have no tabs of
    // its own.
    if (const Ref<TabController> kinds = skillsPlace->getBelow<TabController>()) kinds->OnSwitchTab(1);
  }
  void OnClickFetter() { openWithHero("HeroPanel_Fetter"); }
  void OnClickBook() { openWithHero("IllustratedBook"); }
  void OnClickDrill() {
    books->HasLvUp({this, [this] { OpenUI("SkillPages", {.data = hero->pid}); }});
  }
  void OnClickReset() {
    books->HasLvUp({this, [this] { openPopup("ResetHero", Any(hero)); }});
  }
  void OnClickMutual() { heroMutual->SetShow(); }
  void ClickOpenInfo() { tipInfo->SetData(hero->Property(), *hero->BasePet()); }
  void OnClick_SkillInfo() {
    weakNext("ClickSkill");
    skillPanel->open();
    // A hero that isn't owned has level 0, so both numbers are raised to 1 and the skill is
    // described as it would be at the start.
    const Summons summons{hero->BasePet()->summoned, std::max(hero->lv, 1), std::max(hero->pet_upgrade, 1)};
    skillPanel->SetData(mainSkillOf(hero->BasePet()->skillProperty), skillLevel(), summons);
  }
  void OnDoubleClickPlay() {
    // Keeps quick repeated taps from starting the sound and the movement over and over.
    if (!tooFast(doubleTime, .3)) {
      heroModel->PlaySound(PersonModel::IDLE2);
      heroModel->Play(PersonModel::IDLE2, true);
    }
  }

 private:
  // The first fighter in the normal line-up who isn't the leader, or the leader when he fights
  // alone.
  static Ref<User_pet> firstInLine() {
    for (const Ref<User_pet> pet : port<PetPort>()->GetUserPetsForFight(FormationType::NORMAL))
      if (!pet->IsRole()) return pet;
    return port<PetPort>()->GetRoleMain();
  }
  // Makes "Back" return to this hero and tab.
  void remember(int tab) { MainTopBtn::AddVoToBackView("HeroPanel", Any(make<HeroAmongOthers>(listPetSort, hero, tab))); }

  // Takes the player's own record for this pid, or an empty one, whatever object was passed in.
  // hero is set first because every step below reads it, and remember stores it for the way back.
  void UpdateData(const Ref<User_pet>& shown) {
    hero = ownOrEmpty(shown->pid);
    remember(tabs->curIndex);
    showPerson();
    showLevel();
    showSkills();
    showGear();
    books->setData(hero);  // updates the buttons, too
    showOthers();
    // The mark is cleared once each time another owned hero comes up, not at every refresh. For a
    // missing hero the first test fails, so seenPid keeps its value.
    if (hero->lv > 0 && std::exchange(seenPid, hero->pid) != hero->pid) {
      heroSeen(hero->pid);
      updateRed("root/hero");
    }
  }
  void ChangValuePet(const Ref<User_pet>& changed) {
    // Changes to other heroes don't touch the page.
    if (changed->pid == hero->pid) UpdateData(changed);
  }

  void showPerson() {
    const Base_pet& row = *hero->BasePet();
    setText(txt_name, row.name);
    setText(txtCareer, callingOf(row));
    showName(txtSSR, Number2String::QUALITY(row.quality), row.quality - 1);
    setText(txtInfo, row.story1 + grudgeOf(row));
    setText(txtPower, shortNumber(hero->FightPower()));
    // Careers count from 1 and their pictures from 0, so career 2 takes picture 1.
    setPicture(imgCareer, row.card_type == 2 ? GameConstData::picture("cardPart_type", row.part_type)
                                             : GameConstData::picture("cardCareer", row.career - 1));
    portrait->who = CommonCellData(Any(hero)).picture();
    portrait->alpha = hero->lv > 0 ? 1 : .6f;
    heroModel->Data(hero);
    show(heroModel, row.card_type == 1);  // parts and turrets have no figure, only a portrait
    showGrow(stars, hero->grow);
    radar->Data(hero->BasePet());
    propertyCtrl->SetData(HeroPanel_PropertyCellVO(*hero));
  }

  // Describes the hero's old enemies, and who gets stronger or weaker when they meet on the ladder.
  static std::string grudgeOf(const Base_pet& row) {
    // The id is read as a number through Json. A hero without such a rule gets an empty string,
    // which adds nothing to the story.
    const Ref<Base_fetters_restraint> rule = PetPort::ListFettersRestraint.find(as<int>(Json(row.restraintid)));
    if (!rule) return "";
    std::vector<std::string> others;
    // The rule lists everyone it concerns, so the hero is left out of the names of the others.
    for (const Ref<Base_pet> other : PetPort::GetListBasePetByString(rule->pid))
      if (other->id != row.id) others.push_back(other->name);
    const Property rates(rule->prop, {.keySub = "%", .isUpRate = true});
    const std::string told = format("\n\n<color=#8A2418>{0}</color>\n{1}\n", rule->name, rule->info);
    // For rules that weaken, the rates change sign, because the minus comes from the text: a rate
    // of -10 is passed on as 10.
    if (rule->type2 == 1)
      return told + say("Heroes/grudgeWeakens", join(others, " / "), join((rates * -1).ToStringArray(" -", true), "  "));
    return told + say(rule->type == 1 ? "Heroes/grudgeOfAll" : "Heroes/grudge", join(others, " / "), rates.inALine(true));
  }

  // 0 gives the row of the present grade and 1 that of the next. There is no row past the highest
  // grade, so the result is checked before use.
  Ref<Base_pet_grade> grade(int ahead) const { return PetPort::GetPetGrade(hero->pet_upgrade + ahead, hero->BasePet()->quality); }
  // Needs a next grade. For pid 12 and a cost of 30 it gives "pf_12:30".
  std::string priceOfGrade() const { return format("pf_{0}:{1}", hero->pid, grade(1)->cost_card); }
  // Empty for a hero that isn't owned, at the highest level, or when no cost is known. It takes
  // the hero as an argument so that showButtons can ask about the level the books will reach.
  static std::optional<std::string> nextCost(const User_pet& of) {
    return of.lv > 0 && of.lv < GameConfig::PET_LV_MAX ? PetPort::costOfLevel(of, of.lv + 1) : std::nullopt;
  }

  // Says what the next grade brings. The second line is the level that it needs, or a reminder that stars cost the same shards.
  std::string nextGradeTold() const {
    std::vector<std::string> brings;
    // The leader has no level limit from his grade, as showLevel also assumes, so a higher limit
    // is no gain for him.
    if (!hero->IsRole()) brings.push_back(say("Heroes/gradeRaises", grade(1)->lv));
    for (const Ref<Base_skill_buff>& talent : talentsOf(*hero->BasePet()))
      if (talent->grade == hero->pet_upgrade + 1) brings.push_back(say("Heroes/gradeTeaches", talent->name));
    // The present grade's lv is both its level limit and the level needed for promotion. If it is
    // 20, a hero of level 18 is early, but not once the chosen books would bring him to 20.
    const bool early = grade(0) && books->reached()->lv < grade(0)->lv;
    const std::string gain =
        brings.empty() ? "" : say("Heroes/gradeBrings", hero->pet_upgrade + 1, join(brings, say("Heroes/gradeAnd"))) + "\n";
    return gain + (early ? say("Heroes/gradeFrom", grade(0)->lv) : say("Heroes/shardsShared"));
  }

  void showLevel() {
    const bool owned = hero->lv > 0;
    // The second number is the limit of the grade, as in 12/20. The leader and heroes without a
    // grade row get the overall maximum.
    setText(txtcurLV,
            owned ? say("Number/level", format("{0}/{1}", hero->lv, hero->IsRole() || !grade(0) ? GameConfig::PET_LV_MAX : grade(0)->lv))
                  : say("Heroes/notYet"));
    setText(txtGrade, !owned ? "" : grade(1) ? say("Heroes/grade", hero->pet_upgrade) : say("Heroes/highestGrade"));
    // The same shards count towards the next grade for an owned hero, with 0 as the goal at the
    // highest grade, and towards hiring for a missing one.
    if (owned) showShards(slideCard, hero->card, grade(1) ? grade(1)->cost_card : 0, "Heroes/shardsForGrade");
    else showShards(slideCard, hero->card, hero->BasePet()->need);
    show(slideStar, owned && PetPort::GetBaseGrow(hero->grow + 1));
    showShards(slideStar, hero->card, StarCost(*hero).shards, "Heroes/shardsForStar");
    // The gain of the next level is shown only if there is one to buy. Otherwise an empty Property
    // adds nothing.
    stats->UpdateUI(hero->Property(), *hero->BasePet(), nextCost(*hero) ? gainOfLevel(*hero) : Property());
  }

  // Never below 1, so the texts have a level to describe even when the hero is missing or hasn't
  // learnt the skill.
  int skillLevel() const {
    const Ref<Base_skill> own = mainSkillOf(hero->BasePet()->skillProperty);
    for (const Ref<User_skill> skill : hero->Skills())
      if (own && skill->skillid == own->id) return std::max(skill->lv, 1);
    return 1;
  }

  void showSkills() {
    const Ref<Base_skill> skill = mainSkillOf(hero->BasePet()->skillProperty);
    show(ownSkill, bool(skill));
    // The call both fills the place and tells whether there is a panel to show.
    show(skillsPlace, heroSkillsPanel(skillsPlace, hero));
    const auto showTalent = [this](HeroPanel_SkillBuffInfo& cell, const Ref<Base_skill_buff>& talent, int) {
      cell.SetData(talent, hero->pet_upgrade, hero->lv);
    };
    showCopies(buffcell, talentsOf(*hero->BasePet()), showTalent);
    // Comes after the panel and the talents, which are drawn for heroes without a main skill as
    // well.
    if (!skill) return;
    setPicture(imgSkillIcon, "icon/skill/" + skill->urlPic);
    setText(txtSkillName, skill->name);
    setText(txtSkillType, PetPort::GetSkillType(skill->name2));
    // This User_skill is made only to get the text for the right level and isn't kept.
    setText(txtSkillInfo, make<User_skill>(skillLevel(), hero->pid, skill->id, 0)->Info());
  }

  void showGear() {
    // The gear panel is asked for last, so it is never built for missing heroes, parts or turrets.
    const bool wears = hero->lv > 0 && hero->BasePet()->card_type == 1 && heroEquipPanel(gearPage, hero);
    // Leaves the gear tab before its button is hidden, or the player would be stuck on a page
    // without a tab.
    if (!wears && tabs->curIndex == gearTab) tabs->OnSwitchTab(0);
    show(tabs->object().get<Tabs>()->tab(gearTab), wears);
  }

  // Updates the buttons for the level that the chosen books will bring, as pressing a button first uses the books.
  void showButtons() {
    constexpr int resetting = 1115;
    const Ref<User_pet> reached = books->reached();
    const bool owned = hero->lv > 0;
    const std::string page = "root/hero/p_" + text(hero->pid);
    // Priced from the level the books will reach: if they bring level 10 to 12, this is the cost
    // of level 13. A missing hero has no price here.
    cost->set(owned ? nextCost(*reached).value_or("") : "");
    gradePrice->set(grade(1) ? priceOfGrade() : "");
    hirePrice->set(hero->BasePet()->price);
    show(btnLvUp, bool(nextCost(*reached)));
    // The button stays visible as long as a next level exists, and is only grey while the hero
    // can't rise now.
    setGrey(btnLvUp, !risesNow(*reached));
    show(btnLvMax, owned && IsCandLvUpNum(*reached));
    levels->SetData(reached);
    show(btnGradeUp, owned && grade(1));
    setGrey(btnGradeUp, !promotesNow(*reached));
    setText(gradeBrings, owned && grade(1) ? nextGradeTold() : "");
    show(btnSummon, !owned);
    setGrey(btnSummon, !PetPort::IsPetCanCallUp(hero));
    // Buying is offered only for heroes that have a price, and only while the shards don't suffice
    // to summon them.
    show(btnBuy, !owned && !hero->BasePet()->price.empty() && !PetPort::IsPetCanCallUp(hero));
    show(buttonOf(*this, "OnClickAwaken"), !hero->BasePet()->skillAwakeProperty.empty());
    show(btnReset, hero->lv > 1 && OpenFunc::IsOpen(resetting));
    show(BtnChangeCard, owned && universalShard());
    redNodeCtr->SetNodeName(cardDot(*hero->BasePet()) + "/bookaward");
    redStars->SetNodeName(starDot(hero->pid));
    redDot(btnGradeUp, page + "/grade");
    redDot(btnSummon, page + "/summon");
    redDot(btnLvUp, risesNow(*reached) ? cardDot(*hero->BasePet()) + "/summon" : "none");
    redDot(tabs->object().get<Tabs>()->tab(trainTab), trainingDot(hero->pid));
    redDot(tabs->object().get<Tabs>()->tab(gearTab), gearDot(hero->pid));
  }

  // From an owned hero the player pages through owned ones, otherwise through missing ones.
  void showOthers() {
    std::vector<Ref<User_pet>> others;
    // If the page was opened without a list, there is nobody to page through, and the row of heads
    // is hidden below.
    for (const HeroPetCardSort& card : listPetSort)
      if (const Ref<User_pet> other = ownOrEmpty(card.basePet->id); (other->lv > 0) == (hero->lv > 0)) others.push_back(other);
    show(headList, others.size() > 1);
    headList->SetData(hero, others, {this, &HeroPanel::UpdateData});
  }

  Ref<Base_item> universalShard() const {
    // The item matches the hero's quality, not the hero. Null when no such item exists, which
    // hides BtnChangeCard.
    return ItemPort::ListBaseItem.first([&](const Base_item& item) { return item.type == 18 && item.quality == hero->BasePet()->quality; });
  }

  void ToApiOneLvUp() {
    ToApiLVUP(*hero, {this, &HeroPanel::CB_ToApiLvUp}, {this, [] { weakNext("HeroLvUpC"); }});
  }
  void offerLeap() {
    // Asked again here, since using the books may have changed what the hero can reach. With no
    // leap left, nothing opens.
    if (const std::optional<LevelLeap> leap = IsCandLvUpNum(*hero))
      OpenUI("TipLvUp", {.parent = container(Layer::FrontTop),
                         .data = make<TipLvUpVO>(leap->from, leap->to, Func::StrToIconTxt(leap->cost),
                                                 Callback<>{this, [this] {
                                                              // The levels are bought only after the player agrees
                                                              // in the popup.
                                                              ToApiLvUpMax(*hero, {this, &HeroPanel::CB_ToApiLvUp});
                                                            }})});
  }
  // Only effects and hints for the player. The new level is drawn by ChangValuePet when the port
  // reports it.
  void CB_ToApiLvUp() {
    burst(heroModel);
    heroModel->Play(PersonModel::WIN, true);
    playKeySound("HeroExpUp");
    teachNext("");
    weakNext("HeroLvUpC");
  }

  // Names the first thing that is missing, in this order: a next grade, the level, the shards. It
  // runs after the books are used, so the level they brought counts.
  void promote() {
    if (!grade(1)) return tip()->ViewSys(say("Heroes/highestGrade"));
    if (grade(0) && hero->lv < grade(0)->lv) return tip()->ViewSys(hero->tooYoungFor(grade(0)->lv));
    if (grade(0) && hero->card < grade(1)->cost_card) return tellShortfall(priceOfGrade());
    // The hero is captured because the player may have paged to another one before the reply
    // comes, and the popup must describe the one that was promoted.
    api(this, "Pet.petUpGrade", {{"id", hero->id}},
        [promoted = hero](const Json& reply) { tip()->ViewHeroUpGarde2(gainOf(promoted, true, reply["promotionGift"].text())); });
  }

  void greet() {
    // The model may load several times for one hero, as after a change, but the greeting sounds
    // only when a different hero appears.
    if (std::exchange(greeted, hero->pid) != hero->pid) heroModel->PlaySound("Win");
  }

  // The view opens only after the books are used, so it starts with the hero's new level.
  void openWithHero(const char* view) {
    books->HasLvUp({this, [this, view] { OpenUI(view, {.data = Any(hero)}); }});
  }

  // Positions in tabs, counted from 0.
  static constexpr int skillsTab = 1, trainTab = 2, gearTab = 4;
  Ref<User_pet> hero;
  int seenPid = 0;  // the last hero whose "New" mark was cleared
  std::vector<HeroPetCardSort> listPetSort;
  double doubleTime = -2;
  int greeted = 0;
};
DESCRIBE("zelq.ui.hero.HeroPanel", HeroPanel, ViewController, txt_name, txtCareer, txtSSR, txtPower, txtcurLV, txtGrade, txtInfo,
         txtSkillName, gradeBrings, txtSkillType, txtSkillInfo, portrait, heroModel, stars, slideCard, slideStar, imgCareer, imgSkillIcon,
         cost, gradePrice, hirePrice, tabs, statsPage, skillsPage, trainPage, storyPage, gearPage, ownSkill, skillsPlace, redNodeCtr,
         redStars, btnReset, BtnChangeCard, btnGradeUp, btnLvUp, btnLvMax, btnBuy, btnSummon, stats, propertyCtrl, buffcell, books, levels,
         radar, headList, skillPanel, heroMutual, tipInfo, newTip, OnClickLvUP, ToApiLvMax, OnClickGradeUP, OnClickSummon, OnClickBuy,
         UseUniversalShard, OnClickStars, OnClickFoster, OnClickAwaken, OnClickFetter, OnClickBook, OnClickDrill, OnClickReset,
         OnClickMutual, ClickOpenInfo, OnClick_SkillInfo, OnDoubleClickPlay);

}  // namespace
}  // namespace heroes
