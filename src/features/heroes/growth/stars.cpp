// A hero's stars: the next one, the question before a new phase, the results, and the looks in each phase.
#include "data/equipment/EquipPort.h"
#include "data/heroes/PetPort.h"
#include "data/heroes/growth.h"
#include "features/heroes/growth/abilities.h"
#include "features/heroes/pieces.h"
#include "features/heroes/requests.h"
#include "framework/Util.h"
#include "services/Number2String.h"
#include "ui/panels/TipHeroChip.h"
#include "ui/popups/StockCell.h"
#include "ui/popups/heroes.h"

namespace heroes {

// A phase of 0 lifts the phase filter. Each matching row yields one entry per info in its list, so
// a row with three infos gives three abilities that share the row and differ in their index.
std::vector<Ability> abilitiesOf(int pid, int phase) {
  std::vector<Ability> all;
  for (const Ref<Base_grow_change> row : PetPort::ListBaseGrowChange.all())
    if (row->pid == pid && (phase == 0 || row->phase == phase))
      for (int i = 0; i < int(row->ListBaseGrowChangeInfo().size()); ++i) all.push_back({row, i});
  // The sort must be stable: within a phase, rows stay in table order and the infos of one row
  // stay in index order.
  std::ranges::stable_sort(all, {}, [](const Ability& ability) { return ability.change->phase; });
  return all;
}

DESCRIBE("zelq.ui.hero.CellGrowChange", CellGrowChange, void, cell, txtName, txtInfo);

// Here phase is the one the hero has reached. In phase 2, abilities of phases 1 and 2 look normal
// and those of phase 3 look locked. The copies are returned so that the caller can attach taps to
// them.
std::vector<Ref<CellGrowChange>> showAbilities(const Ref<CellGrowChange>& line, const std::vector<Ability>& abilities, int phase) {
  return showCopies(line, abilities, [phase](CellGrowChange& copy, const Ability& ability, int) {
    copy.cell->picture = "icon/growchange/" + ability.info().urlPic;
    copy.cell->state = phase < ability.change->phase ? Cell::locked : Cell::normal;
    setText(copy.txtName, ability.info().name);
    setText(copy.txtInfo, ability.info().info);
  });
}

namespace {

// Shows all abilities of a hero. A tap on one shows which phase of the stars brings it, and whether the hero has reached that. This holds
// for leaders, too, although their looks follow the gear.
void explainAbilities(const Ref<CellGrowChange>& line, const Ref<User_pet>& hero) {
  const std::vector<Ability> abilities = abilitiesOf(hero->pid);
  // Copies and abilities are paired by position, so showAbilities must return one copy for each
  // ability, in the same order, and i must step once per copy.
  for (size_t i = 0; const Ref<CellGrowChange>& copy : showAbilities(line, abilities, hero->BGrow()->phase)) {
    const auto told = make<TipGrowChangeInfoVo>();
    told->up = hero;
    told->bgc = abilities[i].change;
    told->index = abilities[i].index;
    told->at = &copy->cell->object();
    ++i;
    // Clearing first leaves exactly one handler. Without it, a second call for the same copy would
    // make one tap open the tip twice.
    copy->cell->onClick.clear();
    copy->cell->onClick.add(copy.get(), [told] { showGrowChange(told); });
  }
}

// Returns a hero's growth at one star and at another, and the highest levels that they allow.
std::vector<Fact> stepFacts(const User_pet& hero, const Ref<Base_grow>& from, const Ref<Base_grow>& to) {
  const Property rates(*hero.base_Property(), true);
  std::vector<Fact> facts;
  // A null target means that no star follows, and the second value is then left empty.
  if (!hero.IsRole())  // stars don't limit a leader's level
    facts.push_back({say("Heroes/levelCap"), text(from->pet_limit_lv), to ? text(to->pet_limit_lv) : "", "upgrade"});
  // The order must match that of mainStats, because the loop below pairs both by index. A stat
  // added there needs its rate here, too.
  const float growth[] = {attackOf(rates, *hero.base_Property()), rates.hp, rates.pDef, rates.mDef};
  // Multiplies a stat's rate by the factor of one star: a rate of 20 and a factor of 1.5 give 30.
  // Which factor applies depends on whether stars count in the stats. A null step gives an empty
  // text.
  const auto perLevel = [&](float rate, const Ref<Base_grow>& step) {
    return step ? decimals(rate * (countsInStats(Growth::stars) ? starFactor(*hero.base_Property(), step) : step->growUp), 1, 1) : "";
  };
  for (size_t i = 0; const Fact& stat : mainStats(rates, *hero.base_Property())) {
    facts.push_back({stat.caption + say("Heroes/growth"), perLevel(growth[i], from), perLevel(growth[i], to), stat.symbol});
    ++i;
  }
  return facts;
}

// Returns the hero's main stats, and what the latest star has added to them.
std::vector<Fact> starGains(const User_pet& hero) {
  // The gain is a difference: the stats of a copy at the current star minus those of a copy one
  // star lower. Lowering a copy leaves the real hero's star alone.
  const Ref<User_pet> now = hero.Copy(), before = hero.Copy();
  --before->grow;
  return mainStats(hero.Property(), *hero.base_Property(), now->Property() - before->Property());
}

// The result of a new star. For a leader it opens in a view of its own.
class HeroPanel_RisingStarUp : public Overlaid {
 public:
  Ref<HeroModel> heroModel;
  Ref<Text> txt_name, txtSkill;
  Ref<Stars> stars;
  Ref<StatLine> line;
  Ref<CellGrowChange> ability;
  // Visible when the table has no row for a further star.
  Ref<SceneObject> img_max;
  // Runs after the result is closed. The owner sets it to decide what follows.
  Callback<> closed;

  // Expects the hero after the rise, since the state before is derived by going back one star.
  void SetData(const Ref<User_pet>& hero) {
    open();
    // Star 6 is compared with row 5. At star 1 the lower bound makes both rows the same, so no
    // change of phase is found.
    const Ref<Base_grow> now = hero->BGrow(), before = PetPort::GetBaseGrow(std::max(hero->grow - 1, 1));
    heroModel->Data(hero);
    showName(txt_name, hero->BasePet()->name + (hero->upgrade > 0 ? "  +" + text(hero->upgrade) : ""), now->star_type - 1);
    show(img_max, !PetPort::GetBaseGrow(hero->grow + 1));
    std::vector<Fact> facts = stepFacts(*hero, before, now);
    for (const Fact& stat : starGains(*hero)) facts.push_back(stat);
    showFacts(line, facts);
    // Abilities come with a phase, not with each star. An empty list is passed when the phase
    // stayed the same. Passing the new phase shows the new abilities as unlocked.
    showAbilities(ability, before->phase < now->phase ? abilitiesOf(hero->pid, now->phase) : std::vector<Ability>(), now->phase);
    showOpenedSkill(*hero);
    showGrow(stars, hero->grow);
    // Holds the new star back until the delayed call below adds it with a burst. With four stars
    // reached, three are lit at first.
    --stars->have;
    // Drops the delayed call of an earlier showing, which would otherwise add a star too many to
    // this one.
    cancelAll();
    after(1, [this] { ++stars->have, burst(stars), heroModel->Play(PersonModel::WIN); });
    playKeySound("StarUp");
  }
  // Closes itself before telling the owner, because the callback may close the whole view around
  // it.
  void OnClickClose() override {
    Overlaid::OnClickClose();
    closed();
  }

 private:
  void showOpenedSkill(const User_pet& hero) {
    // Finds the first row of type 1 that belongs to exactly this star. Rows without a star are
    // ruled out by the check for a value above 0.
    const auto opens = PetPort::ListBaseSkillOpen.first(
        [&](const Base_skill_open& row) { return row.grow > 0 && row.grow == hero.grow && row.type == 1; });
    // The row's sort counts from 1, so a sort of 2 names the skill at index 1. It is checked to be
    // at least 1 before the cast, as a negative number would turn into a huge one. Leaders get no
    // such line.
    const bool any = opens && !hero.IsRole() && opens->sort >= 1 && size_t(opens->sort) <= hero.Skills().size();
    setText(txtSkill, any ? say("Heroes/newSkill", hero.Skills()[size_t(opens->sort - 1)]->BSkill()->name) : "");
  }
};
DESCRIBE("zelq.ui.hero.HeroPanel_RisingStarUp", HeroPanel_RisingStarUp, Overlaid, heroModel, txt_name, txtSkill, stars, line, ability,
         img_max);

class HeroUpFosterSucceed : public UIViewController<User_pet> {
 public:
  Ref<HeroPanel_RisingStarUp> result;
  void UpdateUI() override {
    // The result is all that this popup holds, so closing the one closes the other. This is set
    // before SetData opens the result.
    result->closed = {this, [] { CloseUI("HeroUpFosterSucceed"); }};
    result->SetData(Data());
  }
};
DESCRIBE("zelq.ui.hero.HeroUpFosterSucceed", HeroUpFosterSucceed, UIViewController<User_pet>, result);

// --- a new phase

struct HeroPetStarUpConfirmVo : Object {
  HeroPetStarUpConfirmVo(Ref<User_pet> up, Callback<> confirm) : up(std::move(up)), OnClickHeroConfirm(std::move(confirm)) {}
  // The hero before the rise. The popup works out the next star and phase from it.
  Ref<User_pet> up;
  // Runs when the player agrees. It sends the request, which the popup itself doesn't do.
  Callback<> OnClickHeroConfirm;
};

// Returns the looks that come with a phase. A leader's looks follow the gear instead.
static int looksOf(const User_pet& hero, int phase) { return hero.IsRole() ? hero.curPhase() : phase; }

// Sets the current star and looks beside the next ones and lets the player confirm once the price
// can be paid. It is opened just when the next star starts another phase.
class HeroPetStarUpConfirmController : public UIViewController<HeroPetStarUpConfirmVo> {
 public:
  Ref<HeroModel> heroModel_before, heroModel_after;
  Ref<Stars> starImage_before, starImage_after;
  Ref<MaterialExpend> shards;
  Ref<CostLine> cost;

  void UpdateUI() override {
    const User_pet& hero = *Data()->up;
    const StarCost price(hero);
    // The price is written as an entry of code and count: hero 12 with 30 shards gives pf_12:30.
    shards->Data(format("pf_{0}:{1}", hero.pid, price.shards));
    cost->set(price.others);
    // The shards aren't checked if the other costs already fail, so the player is told of one
    // shortage at a time.
    needs("OnClickBtnEvo", this, [this](bool tell) { return cost->canPay(tell) && canPay(shards->Data(), tell); });
    showGrow(starImage_before, hero.grow);
    showGrow(starImage_after, hero.grow + 1);
    heroModel_before->UpdateUI(hero.BasePet(), looksOf(hero, hero.BGrow()->phase));
    // Relies on phases being numbered without gaps. For a leader both figures look the same, as
    // looksOf ignores the phase passed in.
    heroModel_after->UpdateUI(hero.BasePet(), looksOf(hero, hero.BGrow()->phase + 1));
  }
  void OnClickBtnEvo() {
    Data()->OnClickHeroConfirm();
    CloseUI("HeroPetStarUpConfirm");
  }
};
DESCRIBE("zelq.ui.petstar.HeroPetStarUpConfirmController", HeroPetStarUpConfirmController, ViewController, heroModel_before,
         heroModel_after, starImage_before, starImage_after, shards, cost, OnClickBtnEvo);

// Shows how the hero's looks change. All other gains are shown with the star.
class HeroPetStarUpShow : public Overlaid {
 public:
  Ref<HeroModel> heroModel;
  Ref<Text> txt_evo;
  // Runs after closing. HeroPanel_RisingStar uses it to go on to the result of the star.
  Callback<> closed;

  // Expects the hero after the rise: its phase is the new one, and the old looks are those of the
  // phase before.
  void SetData(const Ref<User_pet>& hero) {
    open();
    const int phase = hero->BGrow()->phase;
    setText(txt_evo, say("Heroes/phase", phase));
    heroModel->UpdateUI(hero->BasePet(), looksOf(*hero, phase - 1));
    // Stops a change still pending from an earlier showing, which would put the wrong looks on
    // this hero.
    cancelAll();
    // The phase is captured as a number, so the delayed change shows the looks announced in the
    // text even if the hero changes meanwhile.
    after(1, [this, hero, phase] {
      burst(heroModel);
      playKeySound("StarUp");
      heroModel->UpdateUI(hero->BasePet(), looksOf(*hero, phase), nullptr, {this, [this] { heroModel->Play(PersonModel::WIN); }});
    });
  }
  void OnClickClose() override {
    Overlaid::OnClickClose();
    closed();
  }
};
DESCRIBE("zelq.ui.hero.HeroPetStarUpShow", HeroPetStarUpShow, Overlaid, heroModel, txt_evo);

class HeroPetEvolution : public UIViewController<User_pet> {
 public:
  // One figure for each phase, with the first at index 0. The texts run parallel, so there must be
  // at least as many of them.
  std::vector<Ref<HeroModel>> model;
  std::vector<Ref<Text>> txtHero;
  Ref<Text> txtInfo;

  void UpdateUI() override {
    const bool leads = Data()->BasePet()->lead == 1;
    setText(txtInfo, leads ? say("Heroes/leadersLooks") : say("Heroes/heroesLooks"));
    for (size_t i = 0; i < model.size(); ++i) {
      const int phase = int(i) + 1;
      model[i]->UpdateUI(Data()->BasePet(), phase);
      setText(txtHero[i], leads ? say("Heroes/mastery", masteryOf(phase)) : coloursOf(phase) + say("Heroes/stars"));
    }
  }

 private:
  // Returns the colours of the stars in a phase, such as "Blue / Purple". A hero gets five stars of one colour, then one of the next.
  static std::string coloursOf(int phase) {
    std::vector<std::string> colours;
    // Rows with star 1 mark where a colour begins, so each colour is named once and not once per
    // star.
    for (const Ref<Base_grow> row : PetPort::ListBaseGrow.all())
      if (row->phase == phase && row->star == 1) colours.push_back(Number2String::QUALITY(row->star_type));
    return join(colours, " / ");
  }
  static std::string masteryOf(int phase) {
    // Builds a list with a single 0 for phase 1 and an empty list for later phases, as the first
    // phase starts before any mastery. Rows 1 to 4 then read 0-4 in phase 1, while rows 5 to 9
    // read 5-9 in phase 2. The rows must come in rising order, since just the first and last are
    // used.
    std::vector<int> levels(phase == 1);
    for (const Ref<Base_equip_master> row : Port_EquipMaster::ListBaseEquipMaster.all())
      if (row->type == 0 && row->phase == phase) levels.push_back(row->id);
    return levels.empty() ? "-" : format("{0}-{1}", levels.front(), levels.back());
  }
};
DESCRIBE("zelq.ui.hero.HeroPetEvolution", HeroPetEvolution, UIViewController<User_pet>, model, txtHero, txtInfo);

// --- the next star

class HeroPanel_RisingStar : public UIViewController<User_pet> {
 public:
  Ref<HeroModel> heroModel;
  Ref<Text> txtName, txt_info, txtYoung;
  Ref<Stars> starsNow, starsNext;
  Ref<SceneObject> contNext;
  Ref<StatLine> line;
  Ref<Slider> shards;
  Ref<CellGrowChange> ability;
  Ref<CostLine> cost;
  Ref<Button> btnLooks, btnRise;
  Ref<TipHeroChip> chip;
  Ref<HeroPetStarUpShow> newPhase;
  Ref<HeroPanel_RisingStarUp> result;

  // Links the steps after a rise: closing the new looks opens the result, and closing the result
  // ends in CloseCallBack. Both callbacks read the hero when they run, so they show the one
  // updated by then.
  void OnBeforeShow() override {
    UIViewController::OnBeforeShow();
    port<PetPort>()->onValueChanged.addOnce(this, &HeroPanel_RisingStar::ChangeUser);
    newPhase->closed = {this, [this] { result->SetData(Data()); }};
    result->closed = {this, &HeroPanel_RisingStar::CloseCallBack};
    needs(btnRise, this, &HeroPanel_RisingStar::ready);
    // Shards can be exchanged just while the next star still lacks some. This keeps the number of
    // missing shards in ClickAllClip above 0.
    needs("ClickAllClip", this, [this](bool tell) { return Data()->card < price().shards || unmet(tell, "Heroes/enoughShards"); });
    teachNext("OpenRisingStar");
  }
  void OnBeforeHide() override {
    port<PetPort>()->onValueChanged.removeAll(this);
    teachNext("CloseRisingStar");
  }

  // Redraws everything from the current hero. At the last star next() is null: the parts about the
  // next star are hidden, and 0 shards and an empty cost take the place of a price.
  void UpdateUI() override {
    const User_pet& hero = *Data();
    heroModel->Data(Data());
    setText(txtName, hero.BasePet()->name);
    showGrow(starsNow, hero.grow);
    showGrow(starsNext, hero.grow + 1);
    show(contNext, bool(next()));
    showFacts(line, stepFacts(hero, hero.BGrow(), next()));
    showShards(shards, hero.card, next() ? price().shards : 0);
    for (const char* more : {"OnClickGetRoad", "ClickAllClip"}) show(buttonOf(*this, more), bool(next()));
    explainAbilities(ability, Data());
    cost->set(next() ? price().others : "");
    setText(txt_info, outlook());
    // The level needed to rise stands in the row of the current star, not of the next one.
    // refusal() reads the same field, so text and button agree.
    setText(txtYoung, next() ? hero.tooYoungFor(hero.BGrow()->pet_lv) : "");
    show(btnLooks, hero.BasePet()->SpineSkins().size() > 1);
  }

  // next() must not be null here; ready() refuses in that case. Within a phase the request goes
  // out at once, while a new phase first asks the player and sends it from the popup's callback.
  void OnClickRisingStar() {
    if (next()->phase == Data()->BGrow()->phase) return DirectUpgradeStar();
    const Callback<> confirm{this, &HeroPanel_RisingStar::DirectUpgradeStar};
    openPopup("HeroPetStarUpConfirm", Any(make<HeroPetStarUpConfirmVo>(Data(), confirm)));
  }
  void OnClickGetRoad() { tip()->ViewData("pf_" + text(Data()->pid) + ":1"); }
  void OnClickShowAv() { openPopup("HeroPetEvolution", Any(Data())); }
  void ClickAllClip() {
    const Ref<TipHeroChipVo> offer = make<TipHeroChipVo>();
    offer->title = say("Heroes/exchangeShards");
    offer->info = say("Heroes/wildShards", Data()->BasePet()->name);
    // With a price of 30 and 12 shards in hand, this names 18.
    offer->info2 = say("Heroes/moreForStar", price().shards - Data()->card);
    offer->cdA = Data()->BasePet()->convert_card;
    offer->cdB = "pf_" + text(Data()->pid) + ":1";
    offer->numStep = countOfEntry(offer->cdA);
    // The upper limit comes from shardsToGrow and not from the price of the next star, less what
    // the hero already has.
    offer->most = shardsToGrow(*Data()) - Data()->card;
    offer->onEnter = {this, &HeroPanel_RisingStar::ToAPIChip};
    // A hero without an entry to convert gets no offer.
    if (!offer->cdA.empty()) {
      chip->SetData(offer);
      show(chip, true);
    }
  }

 private:
  Ref<Base_grow> next() const { return PetPort::GetBaseGrow(Data()->grow + 1); }
  StarCost price() const { return StarCost(*Data()); }

  // Returns the first reason that forbids a star, or an empty text if there is none. Level 0 marks
  // a hero that isn't owned. Costs are left to ready().
  std::string refusal() const {
    if (Data()->lv == 0) return say("Heroes/notOwned");
    if (const std::string young = Data()->tooYoungFor(Data()->BGrow()->pet_lv); !young.empty()) return young;
    return !next() ? say("Heroes/noStarLeft") : "";
  }
  // Reasons come before costs, and the first failure ends the check, so the player gets a single
  // message.
  bool ready(bool tell) const {
    if (!refusal().empty()) return unmet(tell, refusal());
    return canPay(format("pf_{0}:{1}", Data()->pid, price().shards), tell) && cost->canPay(tell);
  }

  // Looks for a row of the next colour: from star_type 3 it searches for 4. In the last colour,
  // stars may remain while no colour follows, and the text is then empty.
  std::string outlook() const {
    if (!next()) return say("Heroes/noStarLeft");
    const int colour = Data()->BGrow()->star_type + 1;
    const bool comes = bool(PetPort::ListBaseGrow.first([&](const Base_grow& row) { return row.star_type == colour; }));
    return comes ? say("Heroes/nextColour", Number2String::QUALITY(colour)) : "";
  }

  void DirectUpgradeStar() {
    // The phase is captured before the request and compared with the hero's phase on the answer.
    // If it rose, the new looks come first and lead on to the result when closed; otherwise the
    // result opens directly.
    api(this, "Pet.Upgrow", {{"pid", Data()->pid}},
        [this, phase = Data()->BGrow()->phase] { Data()->BGrow()->phase > phase ? newPhase->SetData(Data()) : result->SetData(Data()); });
    // Blocks a second tap, which would ask for another star while the first request is still
    // running.
    holdUntilAnswered(btnRise);
  }
  void ToAPIChip(int num) {
    api(this, "Pet.convert", {{"pid", Data()->pid}, {"num", num}}, [this](const Json& reply) { show(chip, false), showGained(reply); });
  }
  // Changes of other heroes are ignored. The hero is fetched again by its pid, and the check for
  // null covers a view that has no hero yet.
  void ChangeUser(const Ref<User_pet>& hero) {
    if (Data() && hero->pid == Data()->pid) Data(ownOrEmpty(hero->pid));
  }
  // After the last star there is nothing left to do here, so the view closes. Otherwise it stays
  // open for the next star.
  void CloseCallBack() {
    if (!next()) view->Close();
    teachNext("");
  }
};
DESCRIBE("zelq.ui.hero.HeroPanel_RisingStar", HeroPanel_RisingStar, UIViewController<User_pet>, heroModel, txtName, txt_info, txtYoung,
         starsNow, starsNext, contNext, line, shards, ability, cost, btnLooks, btnRise, chip, newPhase, result, OnClickRisingStar,
         OnClickGetRoad, OnClickShowAv, ClickAllClip);

}  // namespace
}  // namespace heroes
