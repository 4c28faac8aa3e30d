// The player's siege car with its crew, parked in his town. A tap on it leads to the line-up.
#include "data/heroes/Port_Formation.h"
#include "features/heroes/lineup/CarWithCrew.h"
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

DESCRIBE("TownCar", TownCar, void, CreateCar);

}  // namespace
}  // namespace town
