// The book of heroes: cards, the levels of their entries, the bonuses of the whole book, and a page for each hero.
#include "data/heroes/HeroTables.h"
#include "data/heroes/growth.h"
#include "data/items/ItemPort.h"
#include "features/ads/Port_AD.h"
#include "features/heroes/pieces.h"
#include "features/heroes/ports/HeroBookPort.h"
#include "net/api.h"
#include "ui/popups/neighbours.h"

namespace heroes {
namespace {

Ref<HeroBookPort> book() { return port<HeroBookPort>(); }

// Drives both bonusText and entryFacts, so a stat added here appears in the texts and in the
// comparison of levels, in this order.
constexpr struct {
  float StatValues::*stat;
  PropertyField field;
  TextId entry;  // the text for a line of bonuses
} bookStats[] = {{&StatValues::hp, PropertyField::Hp, "Heroes/bookHealth"},
                 {&StatValues::pAtk, PropertyField::PAtk, "Heroes/bookAttack"},
                 {&StatValues::mAtk, PropertyField::MAtk, "Heroes/bookMagic"},
                 {&StatValues::pDef, PropertyField::PDef, "Heroes/bookDefence"},
                 {&StatValues::mDef, PropertyField::MDef, "Heroes/bookResistance"}};

// Lists percentages first, then flat values, and skips stats that are not above zero. If the book
// doesn't count in stats, or no entry is left, the text says that there is no bonus, so callers
// don't get an empty string.
std::string bonusText(const Property& percents, const Property& flat, std::string_view between = "  ") {
  std::vector<std::string> entries;
  if (!countsInStats(Growth::book)) return say("Heroes/noBonus");
  // Loops over addresses so that the comparison with &percents can tell which of the two is being
  // printed and whether a "%" belongs behind the number.
  for (const Property* stats : {&percents, &flat})
    for (const auto& each : bookStats)
      if (const float worth = stats->*each.stat; worth > 0)
        entries.push_back(stats == &percents ? say(each.entry, worth) + "%" : say(each.entry, figure(worth)));
  return entries.empty() ? say("Heroes/noBonus") : join(entries, between);
}
// Callers read the same string a second time without these options to get its flat values, so one
// table entry can carry both kinds.
Property percentsIn(const std::string& property) { return Property(property, {.keySub = "%", .isUpRate = true}); }

// Returns an entry's bonuses at this level and, if there is one, at the next.
std::vector<Fact> entryFacts(int quality, int lv) {
  // The row for lv must exist, as now is used without a test. HeroBookGradeSuccess passes the
  // level before the new one, so that includes level 0. At the top level next is null, and the
  // column for the next level stays empty.
  const Ref<Base_pet_illustration> now = Base_pet_illustration::of(lv, quality), next = Base_pet_illustration::of(lv + 1, quality);
  const auto bonusAt = [&](int lv) { return counted(Growth::book, Base_pet_illustration::totalOf(lv, quality)); };
  const Property from = bonusAt(lv), to = bonusAt(lv + 1);
  std::vector<Fact> facts = {{say("Caption/Level"), text(lv), next ? text(lv + 1) : ""},
                             {say("Heroes/bookPoints"), text(now->num), next ? text(next->num) : ""}};
  // A stat is listed if it has a bonus at either level, so one that first appears with the next
  // level is shown too.
  for (const auto& each : bookStats)
    if (from.*each.stat > 0 || to.*each.stat > 0)
      facts.push_back({Property::GetFieldName(each.field), figure(from.*each.stat), next ? figure(to.*each.stat) : ""});
  return facts;
}

class HeroBook_CardCell : public UIDataController<HeroBookCardSort> {
 public:
  Ref<HeroCard> card;
  Ref<Text> txt_lv_ill;
  Ref<SceneObject> arrStateTip;
  Callback<const HeroBookCardSort&> m_ac;

  void UpdateUI() override {
    const HeroBookCardSort& entry = Data();
    // An entry in the state cannot is drawn from its table row, others from the player's hero.
    // Both are converted to Ref<Object> because the two branches need a common type.
    showHero(card, entry.activeState != entry.cannot ? Ref<Object>(entry.m_userPet) : Ref<Object>(entry.m_basePet));
    card->level = entry.lv > 0 ? text(entry.lv) : "";
    // An entry with a level shows its points, one that can be entered shows the invitation, and
    // the rest show nothing, which also takes the foot off the card below.
    const std::string line = entry.lv > 0                             ? say("Heroes/entryPoints", shortNumber(entry.bexp))
                             : entry.activeState == entry.canActivate ? say("Heroes/enter")
                                                                      : "";
    setText(txt_lv_ill, line);
    card->foot = line.empty() ? 0 : 26;
    show(arrStateTip, entry.activeState == entry.canActivate || entry.gradeState);
  }
  void OnClickCard() { m_ac(Data()); }
};
DESCRIBE("zelq.ui.herobook.HeroBook_CardCell", HeroBook_CardCell, void, card, txt_lv_ill, arrStateTip, OnClickCard);

// Shows what a new entry, or a new level of one, has brought.
class HeroBookGradeSuccess : public Overlaid {
 public:
  Ref<Text> txtTitle;
  Ref<HeroBook_CardCell> card;
  Ref<StatLine> line;
  void Show(const HeroBookCardSort& entry) {
    open();
    setText(txtTitle, entry.lv == 1 ? say("Heroes/entered") : say("Heroes/entryLevel", entry.lv));
    card->Data(entry);
    // The entry has already been raised here, so the comparison starts one level lower: an entry
    // now at level 3 shows 2 beside 3.
    showFacts(line, entryFacts(entry.m_basePet->quality, entry.lv - 1));
  }
};
DESCRIBE("zelq.ui.herobook.HeroBookGradeSuccess", HeroBookGradeSuccess, Overlaid, txtTitle, card, line);

class HeroBook_GradeTip : public Overlaid {
 public:
  Ref<HeroCard> card;
  Ref<StatLine> line;
  Ref<SceneObject> tfomCondition;
  Ref<Stars> starsNeeded;
  Ref<CostLine> cost;
  Ref<Button> btnUp;

  void Show(Callback<int> raise, const HeroBookCardSort& shown) {
    open();
    // The callback comes in by value, so Refresh can pass raise_ itself and have the copy moved
    // back into place.
    raise_ = std::move(raise);
    entry = shown;
    const bool full = entry.noGradeReason == entry.atTheTop;
    const Ref<Base_pet_illustration> level = Base_pet_illustration::of(entry.lv, entry.m_basePet->quality);
    showHero(card, entry.m_userPet);
    showFacts(line, entryFacts(entry.m_basePet->quality, entry.lv));
    show(tfomCondition, !full);
    // Stars and price are those of the current level's row, not of the next: an entry at level 2
    // is raised on the terms of row 2.
    showGrow(starsNeeded, level->grow);
    cost->set(level->cost);
    setText(btnUp->label, full ? say("Heroes/entryAtTop") : say("Heroes/raiseEntry"));
    setGrey(btnUp, !entry.gradeState);
  }
  void Refresh() {
    // m_basePet is null until the first Show, so a tip that was never filled is left alone.
    // Otherwise the entry is fetched again, because the stored one is a copy from the time it was
    // shown.
    if (object().activeSelf() && entry.m_basePet) Show(raise_, book()->cardOf(entry.m_basePet));
  }
  // Raises the entry if it can be raised. Otherwise it tells why not: the top level is tested
  // first, then missing materials, and what remains is put down to the stars.
  void OnClickUpGrade() {
    if (entry.gradeState) return raise_(entry.m_basePet->id);
    if (entry.noGradeReason == entry.atTheTop) return tip()->ViewSys(say("Popups/noHigherLevel"));
    tip()->ViewSys(entry.noGradeReason == entry.tooPoor ? say("Purse/fewMaterials") : say("Heroes/entryNeedsStars"));
  }

 private:
  Callback<int> raise_;
  HeroBookCardSort entry;
};
DESCRIBE("zelq.ui.herobook.HeroBook_GradeTip", HeroBook_GradeTip, Overlaid, card, line, tfomCondition, starsNeeded, cost, btnUp,
         OnClickUpGrade);

class HeroBook_TotalAddition : public Overlaid {
 public:
  Ref<StatLine> line;
  void Show(int points) {
    open();
    std::vector<Fact> levels;
    // A level counts as reached when the points equal its threshold: with 100 points, a level at
    // 100 gets the check mark and one at 101 the padlock.
    for (const HeroBookTotalAdditionSort& level : HeroBookPort::GetAdditionSort())
      levels.push_back({say("Heroes/entryPoints", shortNumber(level.schedule)), bonusText(level.pPct, level.pNum), "",
                        points >= level.schedule ? "check-mark" : "padlock"});
    showFacts(line, levels);
  }
};
DESCRIBE("zelq.ui.herobook.HeroBook_TotalAddition", HeroBook_TotalAddition, Overlaid, line);

class HeroBook_AdditionResult : public Overlaid {
 public:
  Ref<Text> txtHeroes, txt_reslut;
  void Show(int points) {
    open();
    Property percents, flat;
    // Adds up the bonuses of the levels listed for these points. Percentages and flat values are
    // summed apart, because bonusText prints them differently.
    for (const Ref<Base_pet_illustration_lv> level : HeroBookPort::GetList_BPI_lv(points)) {
      percents = percents + percentsIn(level->property);
      flat = flat + Property(level->property);
    }
    // The total of the single heroes goes in as flat values with empty percentages, so none of its
    // lines ends in "%".
    setText(txtHeroes, bonusText({}, book()->AllHeroIllustrationProperty(), "\n"));
    setText(txt_reslut, bonusText(percents, flat, "\n"));
  }
};
DESCRIBE("zelq.ui.herobook.HeroBook_AdditionResult", HeroBook_AdditionResult, Overlaid, txtHeroes, txt_reslut);

// Item changes, replies from the server and a change of nation all end in UpdateUI, which fetches
// the whole list again and redraws it instead of patching single cards.
class HeroBookController : public DataListController<HeroBook_CardCell> {
 public:
  Ref<Text> txt_Collect, txt_schedule_totalExp, txtTip_targetProperty;
  Ref<Slider> schedule;
  Ref<HeroBook_GradeTip> goGradeTip;
  Ref<HeroBookGradeSuccess> goGradeSuccess;
  Ref<HeroBook_TotalAddition> goAddition;
  Ref<HeroBook_AdditionResult> goAddReslut;

  // Shows what is known at once and draws again when the server has answered. The item handler
  // added here is taken off in OnBeforeHide, so a hidden book doesn't react to items.
  void renew() override {
    port<ItemPort>()->OnItemValueChange.addOnce(this, &HeroBookController::UpdateUI);
    UpdateUI();
    ReloadToTop();
    api(this, "PetBook.init", Json::members({}), [this] { UpdateUI(); });
  }
  void OnBeforeHide() override { port<ItemPort>()->OnItemValueChange.removeAll(this); }
  void ShowCardType(int nation) {
    nCurNation = nation;
    UpdateUI();
  }
  void ShowAdditionInfo() { goAddition->Show(book()->TotalSchedule()); }
  void ShowAdditionReslut() { goAddReslut->Show(book()->TotalSchedule()); }
  void OnUpdateCell(const Ref<SceneObject>& cell, int index) override {
    cell->get<HeroBook_CardCell>()->m_ac = {this, &HeroBookController::OnClickCard};
    DataListController::OnUpdateCell(cell, index);
  }

 private:
  void UpdateUI() {
    dataList = book()->GetBookSortList();
    // Both numbers are taken before the filter below, so they cover the whole book whichever
    // nation is selected.
    setText(txt_Collect,
            format("{0}/{1}", std::ranges::count(dataList, HeroBookCardSort::activated, &HeroBookCardSort::activeState), itemCount()));
    std::erase_if(dataList, [this](const HeroBookCardSort& card) { return nCurNation != -1 && card.m_basePet->nation != nCurNation; });
    // Tuples compare from the left, and std::greater puts true before false. A hero of quality 1
    // who can be entered thus stands before an entry of quality 5 that can be raised. The id comes
    // last and settles ties, which keeps the order the same between redraws.
    std::ranges::sort(dataList, std::greater(), [](const HeroBookCardSort& card) {
      return std::tuple(card.activeState == card.canActivate, card.gradeState, card.lv > 0, card.m_basePet->quality, card.lv,
                        card.m_basePet->id);
    });
    Reload();
    SetSchedule();
    // The tip holds a copy of its entry, so it has to be renewed after the list.
    goGradeTip->Refresh();
  }

  void SetSchedule() {
    const int points = book()->TotalSchedule(), from = HeroBookPort::GetCurrSchedule(points), to = HeroBookPort::GetNextSchedule(points);
    const std::string next = book()->GetBook_Property(true);
    setText(txt_schedule_totalExp, say("Heroes/entryPoints", shortNumber(points)));
    // -1 means that no further level follows, and the bar is full without numbers. Otherwise it
    // shows the way from the last threshold to the next: 130 points between 100 and 200 give
    // "30/100" and a fill of 0.3. The casts to float prevent an integer division, which would give
    // 0.
    if (to == -1) setPart(schedule, 1);
    else setPart(schedule, float(points - from) / float(to - from), format("{0}/{1}", points - from, to - from));
    setText(txtTip_targetProperty, to == -1 ? say("Heroes/entryAtTop") : bonusText(percentsIn(next), Property(next)));
  }

  // A hero who can be entered is entered at once, without a question. An existing entry opens the
  // tip, where raising it takes another click.
  void OnClickCard(const HeroBookCardSort& card) {
    if (card.activeState == card.canActivate) return UpGrade(card.m_basePet->id);
    if (card.activeState == card.activated) return goGradeTip->Show({this, &HeroBookController::UpGrade}, card);
    tip()->ViewData(Any(card.m_basePet));
    tip()->ViewSys(say("Heroes/entryNotOwned"));
  }

  // Serves both for entering a hero and for raising an entry. The reply's content isn't used: the
  // new state is read from the book again.
  void UpGrade(int pid) {
    api(this, "PetBook.upgrade", {{"pid", pid}}, [this, pid] {
      const HeroBookCardSort card = book()->cardOf(HeroTables::SelectFirstBase(pid));
      playKeySound("HeroExpUp");
      UpdateUI();
      // After a raise the tip is filled with the new entry, ready for the next level. A first
      // entry, at level 1, opens no tip.
      if (card.lv > 1) OnClickCard(card);
      goGradeSuccess->Show(card);
    });
  }

  int nCurNation = -1;
};
DESCRIBE("zelq.ui.herobook.HeroBookController", HeroBookController, DataListController<HeroBook_CardCell>, txt_Collect,
         txt_schedule_totalExp, txtTip_targetProperty, schedule, goGradeTip, goGradeSuccess, goAddition, goAddReslut, ShowCardType,
         ShowAdditionInfo, ShowAdditionReslut);

class IllustratedBook : public UIViewController<User_pet> {
 public:
  Ref<Text> txt_name, txt_info, txt_left;
  Ref<Figure> portrait;
  Ref<SceneObject> CellObj;
  Ref<CellItemList> award;
  Ref<Button> btnGet, btnAD;

  void UpdateUI() override {
    const Base_pet& row = *Data()->BasePet();
    const bool waits = book()->firstAwardWaits(row.id);
    const Ref<ads::ModelADVo> ad = port<ads::Port_AD>()->GetModeAdVo(ads::ModelADType::Book);
    setText(txt_name, row.name);
    setText(txt_info, row.info);
    setText(txt_left, row.story1);
    portrait->who = CommonCellData(Any(Data()->BasePet())).picture();
    award->setData(row.guide_award);
    show(CellObj, waits);
    show(btnGet, waits);
    // There may be no ad record, so ad is tested here and again for the label, which falls back to
    // a text without a ratio.
    show(btnAD, waits && ad && ad->open);
    needs(btnAD, this, [](bool tell) { return mayWatchAd("book", tell); });
    setText(btnAD->label, ad ? say("Ads/watchFor", ad->ratio) : say("Heroes/watchAd"));
  }
  void OnGetAward() { api("PetBook.getFirstAward", {{"pid", Data()->pid}}, {this, &IllustratedBook::granted}); }
  void OnGetAward_AD() { watchAd("book", {{"pid", Data()->pid}}, {this, &IllustratedBook::granted}); }

 private:
  // Both ways to the award end here. The redraw asks firstAwardWaits again, which hides the
  // buttons once the award is taken.
  void granted(const Json& reply) {
    showGained(reply);
    UpdateUI();
  }
};
DESCRIBE("zelq.ui.herobook.IllustratedBook", IllustratedBook, UIViewController<User_pet>, txt_name, txt_info, txt_left, portrait, CellObj,
         award, btnGet, btnAD, OnGetAward, OnGetAward_AD);

}  // namespace
}  // namespace heroes
