// The roster: a card for every hero of the game, the player's own first.
#include "data/heroes/Port_Formation.h"
#include "data/items/ItemPort.h"
#include "engine/core/sorting.h"
#include "features/heroes/badges.h"
#include "features/heroes/openings.h"
#include "features/heroes/pieces.h"
#include "features/heroes/requests.h"
#include "framework/GameSetting.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/func/GameConstData.h"
#include "ui/popups/ItemInfo.h"
#include "ui/top/MainTopBtn.h"
#include "ui/widgets/SortRow.h"

namespace heroes {
namespace {

// A card of the roster. UpdateUI fills it from one HeroPetCardSort, and showProgress decides
// isClickShowBtn, which OnClickCard reads later: if it is true, a click toggles the buttons on the
// card, otherwise it opens the hero's page through onClickCard.
class HeroPetCard : public UIDataController<HeroPetCardSort> {
 public:
  Ref<HeroCard> card;
  Ref<Slider> progressCard;
  Ref<Text> txtGrade, text_NotUsed;
  Ref<SceneObject> objOut, objBtn;
  Ref<Button> btnEnter, btnLvUp;
  Ref<RedNodeController> redNodeCtr;
  Ref<SceneObject> objNew;
  Callback<const HeroPetCardSort&> onClickCard;

  void UpdateUI() override {
    const Base_pet& row = *Data().basePet;
    showHero(card, Data().owned() ? Ref<Object>(Data().userPet) : Ref<Object>(Data().basePet));
    if (row.card_type == 2) card->role = replaced(GameConstData::picture("cardPart_type", row.part_type), "symbols/", "");
    setText(txtGrade,
            afterQuality(CommonCellData(Any(Data().basePet)), Data().owned() ? say("Heroes/grade", Data().userPet->pet_upgrade) : ""));
    show(objOut, Data().owned() && Data().sortFormation);
    // The card can be given another hero's data, so buttons that a click has opened are closed
    // again with each update.
    show(objBtn, false);
    setText(text_NotUsed, !Data().owned() && loadedPlayer()->lv < row.sourceNum ? row.source : "");
    showProgress();
    redNodeCtr->SetNodeName(cardDot(row));
    show(objNew, isRed(cardDot(row) + "/oneclick"));
  }

  void OnClickCard() {
    weakNext("Hero1102Click1");
    if (isTeach() && !Data().owned()) return;
    heroSeen(Data().basePet->id);
    updateRed("root/hero");
    show(objNew, false);
    if (!isClickShowBtn) return BtnEnterHero();
    // userPet can be dereferenced here: isClickShowBtn is true only if there is a next grade, and
    // showProgress looks that up for owned heroes only.
    setGrey(btnLvUp, !risesNow(*Data().userPet));
    show(objBtn, !objBtn->activeSelf());
    teachNext("HeroCardShowLvUpBtn");
  }
  void BtnEnterHero() { onClickCard(Data()); }
  void BtnLvUp() {
    // The callback keeps the hero instead of reading Data() later, since the card may show another
    // hero by the time it runs.
    ToApiLVUP(*Data().userPet, {tip().get(), [hero = Data().userPet] { tip()->ViewHeroUpGarde(gainOf(hero, false)); }});
  }

 private:
  // Shows the shards for the next grade or, if the hero is missing, for joining.
  void showProgress() {
    const Ref<User_pet> hero = Data().userPet;
    // Null for a hero who isn't owned and for one without a next grade. In both cases
    // isClickShowBtn ends up false.
    const Ref<Base_pet_grade> next = Data().owned() ? PetPort::GetPetGrade(hero->pet_upgrade + 1, Data().basePet->quality) : nullptr;
    const bool grows = !Data().owned() || hero->lv < GameConfig::PET_LV_MAX;
    show(progressCard, grows);
    card->foot = grows ? 48 : 22;
    const int need = next ? next->cost_card : 0;
    // For an owned hero the shards shown are capped: with 35 shards and a cost of 20 the bar gets
    // 20 of 20. Without a next grade the count goes in uncapped and the need is 0.
    if (Data().owned())
      showShards(progressCard, next ? std::min(hero->card, need) : hero->card, need,
                 "Heroes/shardsForGrade");  // the hero's page also shows spare ones
    else showShards(progressCard, hero ? hero->card : 0, Data().basePet->need);
    isClickShowBtn = grows && next && hero->card >= next->cost_card;
  }
  bool isClickShowBtn = false;
};
DESCRIBE("zelq.ui.hero.HeroPetCard", HeroPetCard, void, card, txtGrade, progressCard, text_NotUsed, objOut, objBtn, btnEnter, btnLvUp,
         redNodeCtr, objNew, OnClickCard, BtnEnterHero, BtnLvUp);

class HeroPetController : public DataListController<HeroPetCard> {
 public:
  Ref<TabController> tb1, tb2, tb3;  // filters: career, kind of card, kind of part
  Ref<Text> txtCount, txtPower;
  Ref<RedNodeController> redLeader, redSummon;
  Ref<QualityDropDown> qualities;
  std::vector<Ref<SceneObject>> lvLabs, qualityLabs;  // two arrows each: highest first, lowest first

  void OnBeforeShow() override {
    beginSorting();
    const Any given = UIViewPipeline::Get("HeroPet", true);
    filter = given.as<HeroPetData>() ? given.as<HeroPetData>() : make<HeroPetData>();
    // A copy, so that the tabs below are set from the requested values even if switching one of
    // them writes to filter through choose.
    const HeroPetData wanted = *filter;
    tb1->OnSwitchTab(std::max(wanted.career, 0));
    tb3->OnSwitchTab(std::max(wanted.partType, 0));
    tb2->OnSwitchTab(std::max(wanted.cardType - 1, 0));
    port<PetPort>()->onUpdateUserFightPower.addOnce(this, &HeroPetController::refresh);
    UpdateUI(true);
    // Set after UpdateUI(true), which moves the list to its top and would undo it.
    tbView->scroll = wanted.scroll;
    teachNext("OpenHeroPetList");
    weakNext("HeroPetAwake");
    followGuide(given.json.str());
  }
  void OnBeforeHide() override { port<PetPort>()->onUpdateUserFightPower.removeAll(this); }

  void OnClickCareer(int career) { choose(filter->career, career); }
  void OnClickNation(int cardType) { choose(filter->cardType, cardType); }
  void OnClickPartType(int partType) { choose(filter->partType, partType); }
  void OnClickSortLv() { sortRow()->ClickSortLv(); }
  void OnClickSortQuality() { sortRow()->ClickSortQuality2(); }
  void OpenShop() { OpenUI("Exchange"); }
  void OnClickLeader() { OpenUI("HeroUpgradeMainRole"); }
  void OnClickBook() { OpenUI("HeroBook"); }
  void OnClickArtifacts() { OpenUI("SuperEquip"); }
  void OnClickFusion() { OpenUI("Forge"); }
  // Opens the page of a hero who can join. If there is none, shows where to get shards of the one that lacks the fewest.
  void OnClickSummon() {
    const Ref<Base_pet> next = nextToJoin();
    if (!next) return tip()->ViewSys(say("Heroes/allHere"));
    // The text for the shortfall pairs the item with the number needed: hero 12 with a need of 30
    // gives "pf_12:30".
    PetPort::IsPetCanCallUp(ownOrEmpty(next->id)) ? openPage(next->id) : tellShortfall("pf_" + text(next->id) + ":" + text(next->need));
  }

  void OnUpdateCell(const Ref<SceneObject>& cell, int index) override {
    cell->get<HeroPetCard>()->onClickCard = {this, &HeroPetController::OnClickCard};
    DataListController::OnUpdateCell(cell, index);
  }

 private:
  // Returns the first hero in table order who can join now. Otherwise it picks, among those at
  // level 0, the one lacking the fewest shards: with 12, 5 and 5 missing, the first of the two
  // fives wins, as only a smaller number replaces it. Null means that neither kind is left.
  static Ref<Base_pet> nextToJoin() {
    Ref<Base_pet> next;
    const auto lacking = [](const Base_pet& row) { return row.need - shardsOf(row.id); };
    for (const Ref<Base_pet> row : PetPort::ListBaseAll.where("isShow=1 AND lead<>1")) {
      const Ref<User_pet> hero = ownOrEmpty(row->id);
      if (PetPort::IsPetCanCallUp(hero)) return row;
      if (hero->lv == 0 && (!next || lacking(*row) < lacking(*next))) next = row;
    }
    return next;
  }
  void choose(int& which, int value) {
    // exchange stores the new value and returns the old one, so choosing the current filter again
    // doesn't reload the list or lose its scroll position.
    if (std::exchange(which, value) != value) UpdateUI(true);
  }
  void refresh() { UpdateUI(false); }

  Ref<SortRow> sortRow() { return object().getOrAdd<SortRow>(); }
  void beginSorting() {
    order = {};
    const Ref<SortRow> row = sortRow();
    row->qulaityDropdown = qualities;
    row->lvLabs = lvLabs;
    row->qualityLabs = qualityLabs;
    row->EvtSortClickAll = {this, &HeroPetController::sortCards};
    row->startSorting();
  }
  void sortCards(int, int quality, bool lowLevelsFirst, bool lowQualitiesFirst) {
    // The row reports the state of both arrows, not which button was pressed, so the press is
    // found by comparing with the last order. If lowLevelsFirst flips, byLevel becomes true; if
    // only lowQualitiesFirst flips, it becomes false; a new choice of quality alone leaves it as
    // it was.
    const bool levelPressed = lowLevelsFirst != order.lowLevelsFirst, qualityPressed = lowQualitiesFirst != order.lowQualitiesFirst;
    order = {quality, lowLevelsFirst, lowQualitiesFirst, levelPressed || (order.byLevel && !qualityPressed)};
    UpdateUI(true);
  }

  bool passes(const Base_pet& row) const {
    constexpr int linesOfOne = 2;  // each choice in the filter covers two qualities
    // Qualities 1 and 2 give 0, 3 and 4 give 1, and so on: choice 1 lets through qualities 3 and
    // 4.
    if (order.quality >= 0 && (row.quality - 1) / linesOfOne != order.quality) return false;
    // Without a chosen card type, career and part type are ignored. Otherwise career narrows only
    // type 1, and part type only type 2.
    if (filter->cardType == -1) return row.card_type != 4;
    if (row.card_type != filter->cardType) return false;
    if (row.card_type == 1) return filter->career == -1 || row.career == filter->career;
    return row.card_type != 2 || filter->partType == -1 || row.part_type == filter->partType;
  }

  void UpdateUI(bool fromTop) {
    dataList = port<PetPort>()->GetPetSort(0, 0, order.lowLevelsFirst, order.lowQualitiesFirst, FormationType::Null);
    std::erase_if(dataList, [this](const HeroPetCardSort& card) { return !passes(*card.basePet); });
    const Ref<User_formation> car = port<Port_Formation>()->GetFormationByType(-1);
    // Must come before sortBy, since place reads sortFormation. Without a formation no card is
    // marked.
    for (HeroPetCardSort& card : dataList) card.sortFormation = car && car->IsInFormation(card.basePet->id);
    const auto place = [this](const HeroPetCardSort& card) {
      // The sort is descending, so lowest first needs negated levels: 10 and 30 become -10 and
      // -30, and -10 comes first.
      const int lv = order.lowLevelsFirst ? -card.sortLV : card.sortLV;
      return order.byLevel ? std::tuple(card.owned(), card.sortFormation, lv, card.sortQuality)
                           : std::tuple(card.owned(), card.sortFormation, card.sortQuality, lv);
    };
    sortBy(dataList, [&](const HeroPetCardSort& a, const HeroPetCardSort& b) { return place(a) > place(b); });

    const Ref<Base_pet> next = nextToJoin();
    setGrey(buttonOf(*this, "OnClickSummon"), !next || !PetPort::IsPetCanCallUp(ownOrEmpty(next->id)));
    const int owned = int(std::ranges::count_if(dataList, &HeroPetCardSort::owned));
    tbView->sections.clear();
    // Owned cards sort first, so their number is also the index of the first missing hero. With 3
    // owned of 5, the heading goes in before index 3; if all are owned, there is none.
    if (owned < itemCount()) tbView->sections.push_back({owned, say("Heroes/notYet")});
    tbView->movable = !isTeach();
    fromTop ? ReloadToTop() : Reload();
    show(tb1, filter->cardType == 1);
    show(tb3, filter->cardType == 2);
    setText(txtCount, format("{0}/{1}", owned, itemCount()));
    int power = 0;
    // Sums over the heroes from the port, not over dataList, so the filter doesn't change the
    // power shown.
    for (const Ref<User_pet> hero : port<PetPort>()->GetAllUserPetCalled(true)) power += hero->FightPower();
    setText(txtPower, shortNumber(power));
    redSummon->SetNodeName("root/hero/summon");
    redLeader->SetNodeName(format("root/hero/p_{0},root/hero/leader,root/role,root/ride", loadedPlayer()->roleId));
    updateRed("root/hero");
  }

  void OnClickCard(const HeroPetCardSort& card) {
    teachNext("ClickPetCard" + text(card.basePet->id));
    openPage(card.basePet->id);
  }
  void openPage(int pid) {
    // The scroll position goes into the filter before that is stored for the view "HeroPet", the
    // name under which OnBeforeShow asks for its data.
    filter->scroll = tbView->scroll;
    MainTopBtn::AddVoToBackView("HeroPet", Any(filter));
    OpenUI("HeroPanel", {.data = Any(make<HeroAmongOthers>(dataList, ownOrEmpty(pid)))});
  }

  // Starts the guide to the heroes' levels if the popup "Get stronger" has asked for it.
  void followGuide(const std::string& data) {
    // A plain search spares parsing the data when the word isn't in it.
    if (data.find("toGuide") == std::string::npos) return;
    for (const Json& each : pieces(documentIn(data))) {
      if (!each.has("toGuide")) continue;
      prefs().set(GameSetting::key() + "_" + each["toGuide"].text(), 1);
      return weakNext("HeroPetOpen");
    }
  }

  struct Order {
    int quality = -1;  // -1: all
    bool lowLevelsFirst = false, lowQualitiesFirst = false;
    bool byLevel = false;  // by level first, as that button was pressed last
  };
  Order order;
  Ref<HeroPetData> filter = make<HeroPetData>();
};
DESCRIBE("zelq.ui.hero.HeroPetController", HeroPetController, DataListController<HeroPetCard>, tb1, tb2, tb3, txtCount, txtPower, redSummon,
         redLeader, qualities, lvLabs, qualityLabs, OnClickSortLv, OnClickSortQuality, OnClickCareer, OnClickNation, OnClickPartType,
         OpenShop, OnClickLeader, OnClickBook, OnClickFusion, OnClickArtifacts, OnClickSummon);

}  // namespace
}  // namespace heroes
