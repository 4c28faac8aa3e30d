// The player's wagon with its crew, parked in town. A tap opens the line-up.
#include "data/OpenFunc.h"
#include "data/columns.h"
#include "data/heroes/PetPort.h"
#include "data/heroes/Port_Formation.h"
#include "data/player/UserPort.h"
#include "engine/interface/theme.h"
#include "engine/world/sprite_view.h"
#include "features/heroes/lineup/CarWithCrew.h"
#include "features/towers/holy/Port_TowerWar.h"
#include "features/town/map/Town_Controller.h"
#include "services/Language.h"
#include "shell/MainController.h"
#include "ui/popups/pieces.h"
#include "ui/tips/TipPort.h"

namespace town {
namespace {

// CreateCar runs from two sides, shortly after the object is enabled and when Port_Formation
// reports a change. It must therefore bear being called again on a wagon that already has its
// crew.
class TownCar : public Component, public Tappable {
 public:
  void onCreate() override { tapSize = {1.8f, 1.6f}; }
  void onEnable() override { after(.1, &TownCar::CreateCar); }  // the wagon changes only while a page covers the town
  void onStart() override {
    port<Port_Formation>()->onValueChanged.add(this, &TownCar::CreateCar);
    putSign(&object(), 2.7f, "FormationNew");
  }
  void CreateCar() { heroes::CarWithCrew::in(&object())->CreateTowerHaveHero(); }
  void tapped() override {
    playKeySound("Click3");
    if (MainController::instance) MainController::instance->OnClickFormation();
  }
};

// A turret of the line-up, beside the wagon. A tap opens the line-up, too.
class TownTurret : public Component, public Tappable {
 public:
  // Selects the piece of turret_pos that belongs to this turret.
  int index = 0;
  void onEnable() override { after(.1, &TownTurret::CreateTurret); }
  void onStart() override { port<Port_Formation>()->onValueChanged.add(this, &TownTurret::CreateTurret); }
  void CreateTurret() {
    const Ref<User_formation> lineup = port<Port_Formation>()->GetFormationByType(-1);
    // Without a line-up, the search gets an empty text instead of a piece. The first pet found
    // counts. If there is none, the place stays empty and its tap size is zero.
    const List<User_pet> found =
        port<PetPort>()->GetListUserPetByString(lineup ? pieceOf(lineup->turret_pos, index) : "", port<PetPort>()->GetAllUserPet());
    const Ref<User_pet> turret = found.empty() ? nullptr : found[0];
    tapSize = turret ? Vec2{.7f, 1} : Vec2{0, 0};
    // exchange stores the new model and hands back the old one, so this line both remembers and
    // compares. An event that leaves the model as it was keeps the figure. When a model gives way
    // to none, the old figure goes and nothing replaces it.
    if (const std::string model = turret ? turret->CurUrlSwf() : ""; std::exchange(shown, model) == model) return;
    destroy(place);
    if (turret) PersonModel::CreatePersonModel(turret, place = create("Model", &object()), false, {});
  }
  void tapped() override {
    playKeySound("Click3");
    if (MainController::instance) MainController::instance->OnClickFormation();
  }

 private:
  std::string shown;
  Ref<SceneObject> place;
};

// A place for a holy tower, near the wagon. A tap opens the holy towers, or says when a locked place opens. The first place has the sign.
class TownHolyTower : public Component, public Tappable {
 public:
  int index = 0;
  std::string foundation;  // the picture while there is no tower
  void onEnable() override { CreateTower(); }
  void onStart() override {
    holyTowers()->onChanged.add(this, &TownHolyTower::CreateTower);
    port<UserPort>()->onValueChanged.add(this, &TownHolyTower::CreateTower);
    if (index == 0) putSign(&object(), 0, "TowerWarController");
    // putSign has just made the sign at height 0, and an earlier CreateTower had no sign to move,
    // so the height is set here.
    raiseSign();
  }
  void CreateTower() {
    constexpr int holyTowerFunction = 309;
    const bool hasPlaces = OpenFunc::IsOpen(holyTowerFunction);
    // Places count from 0 here and from 1 in towerAt, so index 0 asks for tower 1. While the place
    // is locked or the function is closed, there is no tower.
    const Ref<User_wartower> tower = hasPlaces && !opensAt() ? holyTowers()->towerAt(index + 1) : nullptr;
    // This can also be a mere state: "locked" and "free" name no model, but they make shown
    // differ, so the foundation is rebuilt with the other symbol when the place opens. Empty text
    // means that nothing stands here.
    const std::string model = tower && tower->BaseData() ? tower->BaseData()->urlSwf : !hasPlaces ? "" : opensAt() ? "locked" : "free";
    tapSize = model.empty() ? Vec2{0, 0} : tower ? Vec2{.9f, 1.5f} : Vec2{.8f, .8f};
    raiseSign();
    if (std::exchange(shown, model) == model) return;
    destroy(place);
    if (model.empty()) return;
    place = create("Model", &object());
    if (tower) PersonModel::CreatePersonModel(make<PersonModelLoadVO>(*tower), place, {});
    else showFoundation();
  }
  void tapped() override {
    playKeySound("Click3");
    // Zero from opensAt() means that the place is open. Another number is the level that goes into
    // the tip.
    if (const int level = opensAt()) tip()->ViewSys(say("Tower/placeOpensAt", level));
    else if (holyTowers()->GetSortListVO(false).empty()) OpenUI("TowerWarController");
    else OpenUI("TowerWarFormation", {.data = index});
  }

 private:
  int opensAt() const { return Port_TowerWar::placeOpensAt(index); }
  // Keeps the sign .1 above the tap area: at 1.6 for a tower, whose tapSize.y is 1.5, and at .9
  // for a foundation of .8. A height of 0 hides it.
  void raiseSign() {
    const Ref<SceneObject> sign = object().child("Sign");
    if (!sign) return;
    sign->local.position.y = tapSize.y + .1f;
    show(sign, tapSize.y > 0);
  }
  void showFoundation() {
    const Ref<SpriteView> stones = place->add<SpriteView>();
    stones->picture = foundation;
    stones->pixel = .0035f;
    // The symbol hangs under place, so destroy(place) in CreateTower takes it away with the
    // stones.
    const Ref<SpriteView> sign = create("Sign", place)->add<SpriteView>();
    sign->object().local.position = {0, .5f, -.02f};
    sign->picture = opensAt() ? "symbols/padlock" : "symbols/stone-tower";
    sign->pixel = .003f;
    sign->tint = opensAt() ? theme::ash : theme::brassLight;
  }

  // The model or state that the last CreateTower chose.
  std::string shown;
  Ref<SceneObject> place;
};

DESCRIBE("TownCar", TownCar, void, CreateCar);
DESCRIBE("TownTurret", TownTurret, void, index);
DESCRIBE("TownHolyTower", TownHolyTower, void, index, foundation);

}  // namespace
}  // namespace town
