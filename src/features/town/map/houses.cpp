// What stands on a map: ways lead around it, and some of it is the door to a screen.
#include "data/OpenFunc.h"
#include "engine/navigation/navigation.h"
#include "engine/world/sprite_view.h"
#include "features/town/map/Town_Controller.h"
#include "ui/views/shell.h"

namespace town {
namespace {

class TownHouse : public SpriteView {
 public:
  Vec2 plot{1.2f, 1};  // the ground that it covers, from its front wall back
  void onCreate() override {
    const Ref<NavObstacle> walls = object().add<NavObstacle>();
    walls->size = {plot.x, 2, plot.y};
    walls->center = {0, 0, plot.y / 2 + .15f};
  }
};

// A house that opens a screen. It gives a little under the finger; a locked one tells what opens it.
class CityCtrl : public Component, public Tappable {
 public:
  std::string viewName;
  void onCreate() override { tapSize = {1.3f, 1.6f}; }
  void tapped() override {
    if (waiting(&CityCtrl::AnimPlayEnd) || !OpenFunc::IsOpen(viewName, {}, true)) return;
    object().local.scale = {1.06f, 1.06f, 1};
    after(.12, &CityCtrl::AnimPlayEnd);
  }
  void AnimPlayEnd() {
    object().local.scale = {1, 1, 1};
    OpenUI(viewName);
  }
};

DESCRIBE("TownHouse", TownHouse, SpriteView, plot);
DESCRIBE("CityCtrl", CityCtrl, void, viewName);

}  // namespace
}  // namespace town
