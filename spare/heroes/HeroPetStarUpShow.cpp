/*
 * Celebrates a hero's new phase. UpdateUI fills both pages but shows the first, with the model
 * still in its former phase; a second later changeHero swaps the model, and cheer then keeps
 * repeating itself. The confirm button turns to the page of growth, and pressed there it closes
 * the screen.
 */
#include "features/heroes/growth/abilities.h"
#include "features/heroes/pieces.h"
#include "framework/Util.h"
#include "ui/popups/heroes.h"

namespace heroes {
namespace {

// His old looks give way to the new; a second page tells what comes with them.
class HeroPetStarUpShowController : public UIViewController<User_pet> {
 public:
  Ref<HeroModel> heroModel;
  Ref<Text> txt_evo, txt_fight;
  Ref<HeroCard> card_hero;
  Ref<CellGrowChange> ability;
  Ref<SceneObject> obj_succeed, obj_grow;

  void UpdateUI() override {
    show(obj_succeed, true);
    show(obj_grow, false);
    setText(txt_evo, say("Heroes/phase", Data()->curPhase()));
    setText(txt_fight, shortNumber(Data()->FightPower()));
    showHero(card_hero, Data());
    showAbilities(ability, abilitiesOf(Data()->pid, Data()->curPhase()), Data()->curPhase());
    // The model starts one phase back: phase 3 shows 2 first. Phase 1 has none before it and stays
    // at 1.
    heroModel->UpdateUI(Data()->BasePet(), std::max(Data()->curPhase() - 1, 1));
    // Drops the timers of an earlier filling; otherwise a second chain of cheers would run beside
    // the first.
    cancelAll();
    after(1, &HeroPetStarUpShowController::changeHero);
  }
  void OnClickBtnConfirm() {
    if (obj_grow->activeSelf()) return CloseUI("HeroPetStarUpShow");
    show(obj_succeed, false);
    show(obj_grow, true);
  }

 private:
  void changeHero() {
    burst(heroModel);
    heroModel->UpdateUI(Data()->BasePet(), Data()->curPhase(), nullptr, {this, &HeroPetStarUpShowController::cheer});
  }
  void cheer() {
    heroModel->Play(PersonModel::WIN, true);
    // Each cheer plans the next, 3 to about 5 seconds on. The divisor is a double, so 37 gives 3.7
    // and not 3.
    after(randomFrom(30, 51) / 10., &HeroPetStarUpShowController::cheer);
  }
};
DESCRIBE("zelq.ui.hero.HeroPetStarUpShowController", HeroPetStarUpShowController, UIViewController<User_pet>, heroModel, txt_evo, txt_fight,
         card_hero, ability, obj_succeed, obj_grow, OnClickBtnConfirm);

}  // namespace
}  // namespace heroes
