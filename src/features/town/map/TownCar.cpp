// The player's siege car with its crew, parked in his town. A tap on it leads to the line-up.
#include "data/OpenFunc.h"
#include "data/heroes/Port_Formation.h"
#include "features/heroes/lineup/CarWithCrew.h"
#include "features/towers/holy/Port_TowerWar.h"
#include "features/town/map/Town_Controller.h"
#include "shell/MainController.h"

namespace town {
namespace {

class TownCar : public Component, public Tappable {
 public:
  void onCreate() override { tapSize = {1.8f, 1.6f}; }
  void onEnable() override { after(.1, &TownCar::CreateCar); }  // whatever changes it happens behind a page
  void onStart() override { port<Port_Formation>()->onValueChanged.add(this, &TownCar::CreateCar); }
  void CreateCar() { heroes::CarWithCrew::in(&object())->CreateTowerHaveHero(); }
  void tapped() override {
    if (MainController::instance) MainController::instance->OnClickFormation();
  }
};

// One of the places around it. It is empty until a holy tower is lined up there.
class TownHolyTower : public Component, public Tappable {
 public:
  int index = 0;
  void onStart() override { holyTowers()->onChanged.add(this, &TownHolyTower::CreateTower), CreateTower(); }
  void CreateTower() {
    constexpr int holyTowerFunction = 309;
    const Ref<User_wartower> tower = OpenFunc::IsOpen(holyTowerFunction) ? holyTowers()->towerAt(index + 1) : nullptr;
    const std::string model = tower && tower->BaseData() ? tower->BaseData()->urlSwf : "";
    tapSize = model.empty() ? Vec2{0, 0} : Vec2{.8f, 1.2f};
    if (std::exchange(shown, model) == model) return;
    destroy(place);
    if (model.empty()) return;
    place = create("Model", &object());
    PersonModel::CreatePersonModel(make<PersonModelLoadVO>(*tower), place, {});
  }
  void tapped() override { OpenUI("TowerWarFormation", {.data = 0}); }

 private:
  std::string shown;
  Ref<SceneObject> place;
};

DESCRIBE("TownCar", TownCar, void, CreateCar);
DESCRIBE("TownHolyTower", TownHolyTower, void, index);

}  // namespace
}  // namespace town
