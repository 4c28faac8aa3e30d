// A holy tower has gained a star: the spent cards count down, then the star's bonus appears.
#include "data/heroes/HeroTables.h"
#include "features/heroes/page/facts.h"
#include "features/towers/holy/Port_TowerWar.h"
#include "features/towers/holy/cards.h"

namespace {

// UpdateUI first draws the tower as it was, with one star less and no bonus. StartSub then counts
// the cards down over a number of frames and ends by showing the new state. The data already holds
// the new star from the start.
class TipUpGradeTowerWar : public UIViewController<User_wartower> {
 public:
  Ref<Image> cardIcon;
  Ref<Text> txtName, txtWas, txtgrade;
  Ref<Stars> objStar;
  Ref<Slider> cards;
  Ref<StatLine> cellTowerRes;

  void UpdateUI() override;
  void OnClickClose();

 private:
  Routine StartSub();
  std::vector<heroes::Fact> gains() const;
  bool mayClose = true;
};

}  // namespace

DESCRIBE("zelq.ui.tip.TipUpGradeTowerWar", TipUpGradeTowerWar, UIViewController<User_wartower>, cardIcon, txtName, txtWas, txtgrade,
         objStar, cards, cellTowerRes, OnClickClose);

void TipUpGradeTowerWar::UpdateUI() {
  setPicture(cardIcon, "icon/head/" + Data()->BaseData()->urlPic);
  showName(txtName, Data()->BaseData()->name, Data()->BaseData()->quality - 1);
  setText(txtWas, say("Heroes/grade", Data()->star - 1));
  setText(txtgrade, say("Heroes/grade", Data()->star));
  showTowerStars(*objStar, *Data());
  // showTowerStars has just filled in the new count, so this must come after it. The last star
  // returns in StartSub, together with the burst.
  objStar->have = Data()->star - 1;
  heroes::showFacts(cellTowerRes, {});
  // Blocks closing for 1.2 on the real clock, so that a stray press doesn't skip the countdown at
  // its start.
  mayClose = false;
  after(
      1.2, [this] { mayClose = true; }, Clock::real);
  run(StartSub());
}

Routine TipUpGradeTowerWar::StartSub() {
  constexpr int steps = 50;
  // Without a star row the cost counts as 0, and the countdown reads "0/0".
  const int paid = Data()->BaseStar() ? Data()->BaseStar()->costCard : 0;
  for (int left = steps; left > 0; --left) {
    // Multiplies before dividing, as whole numbers would otherwise drop to 0 at once. With 20
    // paid, left = 50 gives 20/20, left = 25 gives 10/20 and left = 1 gives 0/20.
    setPart(cards, float(left) / steps, format("{0}/{1}", paid * left / steps, paid));
    co_await frame();
  }
  // From here the text shows the cost of the next star instead of the one just paid.
  setPart(cards, 0, format("0/{0}", Port_TowerWar::cardsNeeded(*Data())));
  objStar->have = Data()->star;
  heroes::showFacts(cellTowerRes, gains());
  burst(objStar);
}

// Returns what the star brings. If the tower summons a unit, these are the unit's stats.
std::vector<heroes::Fact> TipUpGradeTowerWar::gains() const {
  const Ref<Base_pet> unit = HeroTables::GetBasePetByID(as<int>(Data()->BaseData()->summoned));
  // Without a unit, the bonus comes from the star's own gifts.
  if (!unit) return giftFacts(Data()->UI_GetPropertyStar(true));
  const heroes::HeroPanel_PropertyCellVO worth(unit, Data()->lv);
  std::vector<heroes::Fact> facts;
  // A stat that doesn't grow with the star is left out, so the list may be empty.
  if (unit->AttackUp != 0)
    facts.push_back({Property::GetAtkTypeName(unit->atkHurtType), heroes::figure(worth.Attack), heroes::gain(unit->AttackUp)});
  if (unit->hpAdvanceRate != 0) facts.push_back({say("Stat/health"), heroes::figure(worth.hp), heroes::gain(unit->hpAdvanceRate)});
  return facts;
}

void TipUpGradeTowerWar::OnClickClose() {
  if (mayClose) CloseUI("TipUpGradeTowerWar");
}
